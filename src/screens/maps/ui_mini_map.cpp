#include "screens/maps/ui_mini_map.h"

#include <cmath>

#include "data/config/qv_config.h"
#include "data/enums/rooms.h"
#include "data/enums/story.h"
#include "data/tables/config_data.h"
#include "data/tables/world.h"
#include "data/text/localization_service.h"
#include "engine/core/world.h"
#include "engine/graphics/screen.h"
#include "engine/ui/layout.h"
#include "engine/ui/screen_root.h"
#include "framework/event_types.h"
#include "framework/helper/qv_helper.h"
#include "fx/layer_camera.h"
#include "fx/mini_map_post_effect.h"
#include "player/hero/hero.h"
#include "player/player_service.h"
#include "story/world/scene_proxy.h"
#include "ui/hud/over_fight.h"
#include "ui/screen/answers.h"
#include "ui/screen/ui_service.h"
#include "world/map_mgr.h"

namespace QV {

namespace {

constexpr float kTouchX = -260;       // from the right edge, in touch mode
constexpr float kUsualZ = -25;        // of the camera, in rooms that no row names
constexpr int kFramesPerPicture = 3;  // the map is drawn once in so many frames

// The camera's z by kind of room. The last row that fits counts.
struct KindDistance {
  bool (*fits)(int map);
  float z;
};
constexpr KindDistance kKindDistances[] = {
    {QVHelper::IsTownIndoor, 0},     {QVHelper::IsUnderground, -14}, {QVHelper::IsGovernorResidence, -10},
    {QVHelper::IsBambooForest, -10}, {QVHelper::IsLuShanHu, -12},    {QVHelper::IsHongShanLin, -16},
    {QVHelper::IsSecretTunnel, -12}, {QVHelper::IsSwamp, -18},       {QVHelper::IsSnowMountainTower, -12},
};

// Single maps, which are looked up before their kinds.
struct MapDistance {
  int first, last;
  float z;
};
constexpr MapDistance kMapDistances[] = {
    {13, 13, -10},   {20, 20, -3},    {36, 36, -3},    {52, 52, -33},    {101, 101, -32}, {103, 103, -18},
    {104, 104, -4},  {105, 105, -7},  {106, 106, -5},  {108, 108, -4},   {109, 109, -5},  {110, 110, -2},
    {111, 111, -5},  {114, 114, -4},  {115, 115, -17}, {116, 116, -20},  {117, 117, -10}, {118, 118, -19},
    {119, 119, -4},  {131, 131, -5},  {135, 135, -7},  {138, 138, -8},   {139, 139, -6},  {141, 141, -2},
    {146, 147, -16}, {148, 148, -7},  {149, 149, -4},  {251, 251, -43},  {253, 253, -20}, {302, 302, -10},
    {305, 305, -10}, {312, 312, -22}, {314, 314, -5},  {358, 362, -8},   {365, 365, -2},  {369, 370, -8},
    {507, 507, -10}, {609, 609, -10}, {701, 701, -18}, {1001, 1001, -3},
};

// Limits the camera on one axis, so that it sees nothing beyond the room. In a room smaller than its view, it stays at
// 0.
void LimitRange(MapMgr::Range room, float half, float& low, float& high) {
  low = room.low + half;
  high = room.high - half;
  if (low > high) low = high = 0;
}

// Reasons to hide the map. Requests without a reason, such as a tap on its button, use "".
constexpr const char* kNoRoom = "没有房间";
constexpr const char* kFolded = "收起";

constexpr Answer<UIMiniMap> kAnswers[] = {
    {QVEventType::UI_MINIMAP_DISPLAY,
     [](UIMiniMap& ui, const Notification& told) { ui.Part().Show(told.body.As<bool>(), told.kind); }},
    {QVEventType::UI_MINIMAP_TIMEPERIOD, Tell<&UIMiniMap::UpdateTimePeriod>},
    {QVEventType::UI_MINIMAP_CHANGE, Tell<&UIMiniMap::ChangeMapSize>},
    {QVEventType::UI_MINIMAP_UPDATE, Tell<&UIMiniMap::LoadMiniMap>},
};

}  // namespace

void UIMiniMap::Init(const Value::List& data) {
  for (const MapTable* row : ConfigDataManager::GetDataArrByName<MapTable>()) mapDic[row->id] = row->mapName;
  CurMediator = std::make_shared<Listener<UIMiniMap, kAnswers>>("UIMiniMapMediator", this);
  UIBase::Init(data);
  listening_ = LocalizationService::onLanguageChanged.Add([this] {
    UpdateMapName();
    UpdateTimePeriod();
  });
  Part().Show(false, kNoRoom);
}

void UIMiniMap::InitMobile() {
  DisplayMap(false);
  ShowPart(&object(), "panel/border", false);
  ShowPart(&object(), "map/solid", true);
  Object* part = object().Find("scale");
  if (!part) return;
  SetScale(*part, mobileScale);
  auto* anchor = part->Get<Anchor>();
  const ScreenRoot* screens = ScreenRoot::Get();
  if (!anchor || !screens) return;
  anchor->offset.x = kTouchX;
  // At this scale the map is at the top. Counted from the bottom, it would lie over the hero on tablets.
  if (anchor->side == Side::BottomRight) {
    anchor->side = Side::TopRight;
    anchor->offset.y -= screens->layout.y;
  }
}

void UIMiniMap::OnClosed() {
  UIBase::OnClosed();
  listening_.Remove();
  ReleaseCamera();
  renderTexture = nullptr;
}

// --- Shown and hidden

OverFight& UIMiniMap::Part() { return *object().GetOrAdd<OverFight>(); }

void UIMiniMap::DisplayMap(bool flag) { Part().Show(flag); }

void UIMiniMap::ChangeMapSize() {
  const bool isMini = miniMapMode == EMiniMapMode::mini;
  if (!isMini && miniMapMode != EMiniMapMode::mid) return;
  Part().Show(isMini, kFolded);
  miniMapMode = isMini ? EMiniMapMode::mid : EMiniMapMode::mini;
}

void UIMiniMap::UpdateMapName() {
  const std::string* name = mapDic.find(static_cast<std::uint32_t>(MapMgr::nowMapId));
  mapName->text = name ? Say(*name) : "";
}

void UIMiniMap::UpdateTimePeriod() {
  const ETimePeriod now = sceneProxy ? sceneProxy->CurrentTimePeriod() : ETimePeriod::None;
  timePriod->text = Say(nameOf(now));
}

// --- Another room

void UIMiniMap::LoadMiniMap() {
  const EGameMap map = MapMgr::nowMapId;
  if (map == EGameMap::None) return;
  UpdateMapName();
  UpdateTimePeriod();
  CameraMap();
  QVConfig::miniCameraZ = CameraDistance(map);
  ResetCameraRange();
  Part().Show(true, kNoRoom);
}

float UIMiniMap::CameraDistance(EGameMap map) {
  const int number = static_cast<int>(map);
  for (const MapDistance& one : kMapDistances)
    if (number >= one.first && number <= one.last) return one.z;
  float z = kUsualZ;
  for (const KindDistance& kind : kKindDistances)
    if (kind.fits(number)) z = kind.z;
  return z;
}

void UIMiniMap::InstanceMap() {
  DestroyChildren(*mapParent);
  miniMapTrans = UIService::Instance()->CreatePart("小地图\\MiniMap", mapParent.get());
  if (miniMapTrans) SetScale(*miniMapTrans, roomRate);
  mapParent->SetLocalPosition(mapCenter->localPosition());
}

void UIMiniMap::CameraMap() {
  InstanceMap();
  ReleaseCamera();
  const Camera* main = Camera::Main();
  if (!main) return;
  minimapCamera = NewObject("MinimapCam")->Add<Camera>();
  minimapCamera->SeeLike(*main);
  minimapCamera->background = {0, 0, 0, 0};
  minimapCamera->layers = LayerMask("Default") | LayerMask("Addtional");
  minimapCamera->depth = -99;
  minimapCamera->object().Add<MiniMapPostEffect>();

  const Vec2 pixels = ScreenSize();
  minimapCamera->target = renderTexture;
  FitTarget(*minimapCamera, downSample);  // the screen may have changed its shape since the last room
  renderTexture = minimapCamera->target;
  auto* picture = miniMapTrans ? miniMapTrans->Get<TextureWidget>() : nullptr;
  if (!picture) return;
  const float width = static_cast<float>(textureWidth);
  picture->texture = renderTexture;
  picture->SetSize(width, std::nearbyint(pixels.y * width / pixels.x));
  picture->depth = 1;
  SetScale(*miniMapTrans, cityRate);
}

void UIMiniMap::ReleaseCamera() {
  if (minimapCamera) Destroy(&minimapCamera->object());
  minimapCamera = nullptr;
}

// --- Following the hero

void UIMiniMap::ResetCameraRange() {
  MapMgr* map = GameFacade::GetMapMgr();
  if (!map) return;
  const MapMgr::Range x = map->GetMapRangeX(), y = map->GetMapRangeY();
  const Vec2 screen = ScreenSize();
  const float high =
      (QVConfig::mapZ - QVConfig::miniCameraZ) * std::tan(QVConfig::cameraDeg * 0.5f * kDegrees);
  LimitRange(x, high * screen.x / screen.y, minX, maxX);
  LimitRange(y, high, minY, maxY);
}

Vec3 UIMiniMap::LimitPosition(float x, float y, float z) const {
  return {std::clamp(x, minX, maxX), std::clamp(y, minY, maxY), z};
}

void UIMiniMap::OnUpdate() {
  UIBase::OnUpdate();
  if (!minimapCamera) return;
  // Drawn only while the map is visible, and not in every frame: it is small.
  minimapCamera->SetEnabled(!IsFlat(object()) && World::Get().FrameCount() % kFramesPerPicture == 0);
  if (const Hero* hero = PlayerService::Instance()->Hero.get()) {
    const Vec3 place = hero->object().position();
    minimapCamera->object().SetPosition(LimitPosition(place.x, place.y, QVConfig::miniCameraZ));
  }
}

}  // namespace QV
