// Look, music and sounds of rooms, by region and time of day.
#include <initializer_list>

#include "actors/character_model.h"
#include "app/audio/audio_system.h"
#include "data/enums/game.h"
#include "data/enums/maps.h"
#include "data/enums/rooms.h"
#include "data/enums/story.h"
#include "data/save/save_data.h"
#include "framework/helper/qv_helper.h"
#include "fx/scene_camera_mgr.h"
#include "story/world/scene_proxy.h"
#include "world/map.h"
#include "world/map_decoration.h"
#include "world/map_mgr.h"

namespace QV {

namespace {

enum class When { Always, Night, Day };
enum Extra { kNone, kFilm, kShadow };

// The first row that fits the room is used.
struct Look {
  bool (*region)(EGameMap map);
  When when;
  std::initializer_list<EGameMap> maps;  // empty: all rooms of the region
  float circle, smooth;                  // dark corners; 0: none
  float brightness, saturation, contrast;
  Extra extra = kNone;
};
using enum EGameMap;
#define IN(Region) [](EGameMap map) { return QVHelper::Region(map); }
const Look kLooks[] = {
    {IN(IsUnderground), When::Always, {}, 0.7f, 0.4f, 0.9f, 1, 1.2f},
    {IN(IsTownIndoor), When::Night, {}, 0.75f, 0.4f, 0.8f, 1.1f, 1.2f},
    {IN(IsTownIndoor), When::Day, {工坊, 工坊二楼}, 0.75f, 0.4f, 0.85f, 1.2f, 1.2f},
    {IN(IsTownIndoor), When::Day, {酒馆二楼}, 0.75f, 0.4f, 0.9f, 1.1f, 1.2f},
    {IN(IsTownIndoor), When::Day, {总督办公室, 总督府酒窖}, 0.75f, 0.4f, 0.85f, 1.1f, 1.1f},
    {IN(IsTownIndoor), When::Day, {}, 0.75f, 0.4f, 0.9f, 1.2f, 1.2f},
    {IN(IsTownOutdoor), When::Night, {}, 0.75f, 0.2f, 0.9f, 1.2f, 1.1f},
    {IN(IsTownOutdoor), When::Day, {码头}, 0, 0, 0.95f, 1.1f, 1.15f, kShadow},
    {IN(IsTownOutdoor), When::Day, {}, 0, 0, 0.9f, 1.1f, 1.3f, kShadow},
    {IN(IsLuShanHu), When::Always, {}, 0, 0, 0.95f, 1.1f, 1.3f},
    {IN(IsHongShanLin), When::Always, {}, 0.7f, 0.2f, 1, 1.2f, 1.1f, kFilm},
    {IN(IsSwamp), When::Always, {}, 0, 0, 0.95f, 1.1f, 1.3f},
    {IN(IsIsland), When::Day, {}, 0, 0, 0.95f, 1.1f, 1.3f, kShadow},
    {IN(IsIsland), When::Night, {}, 0.75f, 0.2f, 0.9f, 1.2f, 1.1f},
    {IN(IsSecretTunnel), When::Always, {}, 0.7f, 0.4f, 0.95f, 1.1f, 1.3f},
    {IN(IsBambooForest), When::Day, {}, 0, 0, 0.85f, 1.3f, 1.3f, kShadow},
    {IN(IsBambooForest), When::Night, {}, 0.7f, 0.4f, 0.9f, 1.2f, 1.1f},
    {IN(IsGovernorResidence), When::Always, {}, 0, 0, 0.85f, 1.1f, 1.1f},
};
#undef IN

bool IsAmong(EGameMap map, std::initializer_list<EGameMap> maps) {
  return std::find(maps.begin(), maps.end(), map) != maps.end();
}

// --- Music and sounds

enum Sound : std::uint32_t {
  kSilence = 0,
  kDungeon = 15,
  kBoss = 5,
  kBossCoral = 17,
  kTown = 6,
  kTownNight = 8,
  kTavernNight = 10,
  kUnderground = 11,
  kStreetNight = 133,
  kShoreNight = 9
};
constexpr int kTavernMission = 99105004;

std::uint32_t MusicOfTown(EGameMap map) {
  const SceneProxy* scene = SceneProxy::Get();
  if (!QVHelper::IsTown(map)) return QVHelper::IsUnderground(map) ? kUnderground : kSilence;
  if (!scene) return kSilence;
  if (scene->CurrentTimePeriod() == ETimePeriod::白天) return kTown;
  if (!SceneProxy::IsNight()) return kSilence;
  const bool inTavern = IsAmong(map, {酒馆, 酒馆二楼});
  if (inTavern && scene->CheckMissionFinished(kTavernMission)) return kTavernNight;
  return scene->CurrentChapter() == EChapter::序章 ? kSilence : kTownNight;
}

}  // namespace

void MapMgr::UpdateCamera() {
  SceneCameraMgr* camera = GameFacade::GetCameraMgr();
  const When now = SceneProxy::IsNight() ? When::Night : When::Day;
  const auto look = std::ranges::find_if(kLooks, [&](const Look& each) {
    return each.region(nowMapId) && (each.when == When::Always || each.when == now) &&
           (each.maps.size() == 0 || IsAmong(nowMapId, each.maps));
  });
  if (!camera || look == std::end(kLooks)) return;
  if (look->circle > 0) camera->OpenScreenCircle(look->circle, look->smooth);
  camera->OpenSaturation(look->brightness, look->saturation, look->contrast);
  if (look->extra == kFilm) camera->OpenFilmColor();
  if (look->extra == kShadow) camera->OpenShadow();
}

void MapMgr::UpdateWeather() {
  const SaveData* save = SceneProxy::CurrentSave();
  if (!mapComponent || !save) return;
  const OpenData& opened = save->openData;
  const auto replay = [this](EMapMotion saved) {
    if (saved != EMapMotion::None) mapComponent->PlayAnimation(saved);
  };
  if (QVHelper::IsUnderground(nowMapId)) return replay(opened.mapMotionUnderground);
  if (QVHelper::IsPassage(nowMapId)) return replay(opened.mapMotionPassage);
  if (!SceneProxy::IsNight()) return;
  mapComponent->PlayAnimation(EMapMotion::夜晚);
  if (!QVHelper::IsTownOutdoor(nowMapId)) return;
  for (auto* picture : mapComponent->object().InChildren<MapBigTexture>()) picture->UpdateWeather();
}

void MapMgr::UpdateMapBgm() {
  std::uint32_t music = kSilence;
  if (currentMapType == EMapType::主城) music = MusicOfTown(nowMapId);
  if (currentMapType == EMapType::副本)
    music = nowMapId == Boss关卡下水道 ? kBoss : nowMapId == Boss关卡陆珊瑚 ? kBossCoral : kDungeon;
  if (music == kSilence) return AudioSystem::Get()->StopAllBgm();
  AudioSystem::Get()->UpdateBgm(music, music == kTavernNight && nowMapId == 酒馆二楼 ? -0.3f : 0);
}

void MapMgr::ChangeSoundEffect(EGameMap mapId) {
  std::uint32_t sound = kSilence;
  if (IsAmong(mapId, {城镇广场, 岚烟街, 平民区战斗场景, 平民区, 广场战斗场景, 岚烟街战斗场景}))
    sound = kStreetNight;
  if (IsAmong(mapId, {码头, 海滩, 星陨桥})) sound = kShoreNight;
  if (sound == kSilence || !SceneProxy::IsNight()) return;
  if (AudioSource* source = AudioSystem::Get()->PlayClipByVolumeOffset(sound, 0, true, EAudioType::音效, -1))
    mapEffectList.emplace_back(source);
}

}  // namespace QV
