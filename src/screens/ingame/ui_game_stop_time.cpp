#include "screens/ingame/ui_game_stop_time.h"

#include <cstdio>

#include "actors/character_model.h"
#include "app/audio/audio_system.h"
#include "app/host/game.h"
#include "data/config/qv_config.h"
#include "data/enums/game.h"
#include "data/save/save_data.h"
#include "data/tables/table_service.h"
#include "enemies/enemy_service.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/particle_system.h"
#include "engine/ui/screen_root.h"
#include "engine/ui/tween.h"
#include "framework/event_types.h"
#include "framework/geometry/qv_graphic.h"
#include "framework/helper/text.h"
#include "fx/frame_animations.h"
#include "fx/go_cache_service.h"
#include "fx/scene_camera_mgr.h"
#include "player/hero/hero.h"
#include "player/partner/vod_eziz.h"
#include "player/player_service.h"
#include "screens/ingame/ui_game.h"
#include "screens/ingame/ui_game_info.h"
#include "screens/ingame/ui_game_item.h"
#include "screens/ingame/ui_game_role.h"
#include "screens/ingame/ui_game_skill.h"
#include "screens/ingame/ui_game_touch.h"
#include "story/world/scene_proxy.h"
#include "ui/hud/over_fight.h"
#include "ui/screen/widgets.h"
#include "ui/tips/tip_records.h"
#include "world/map.h"
#include "world/map_mgr.h"

namespace QV {

namespace {

constexpr std::uint32_t kStoppedSound = 124, kCollectSound = 126;
constexpr float kGlassHeight = 185;
constexpr float kRiseSeconds = 0.5f, kSliderSeconds = 0.1f;
constexpr int kDrops = 5;
constexpr float kDropInterval = 0.05f;
constexpr int kFlightPoints = 50;  // of a drop's way; one per physics step
constexpr float kKeScale = 0.8f;
constexpr float kFreezeDelay = 0.1f;
constexpr float kHurrySeconds = 2;  // before the end, while the edges pulse

}  // namespace

void UIGameStopTime::Init(UIGame& screen) {
  uiGame = &screen;
  slotLQPos = slotLQ->localPosition();
  PlayerService::Instance()->UpdateKeMax();  // first, because KeRefresh cuts off what is above the maximum
}

void UIGameStopTime::Display(bool flag) {
  slotParent->SetActive(flag && !QVConfig::IsTouchMode());
  sliderParent->SetActive(flag && QVConfig::IsTouchMode());
  if (flag) KeRefresh();
}

// --- Ke

void UIGameStopTime::KeRefresh() {
  SaveData* save = SceneProxy::CurrentSave();
  const auto most = static_cast<float>(PlayerService::Instance()->keMax);
  float share = 0;
  if (save && most > 0) {
    float& ke = save->playerData.keCount;
    ke = std::min(ke, most);  // the maximum may have become smaller
    share = std::max(0.0f, ke / most);
  }
  if (QVConfig::IsTouchMode()) {
    if (slider->value() != share) gauge_.Run(this, SliderCange(share));
  } else {
    if (auto* surface = slotLQ->Get<TextureArrayAnimation>()) surface->Play();
    TweenTo<PositionTween>(*slotLQ, slotLQPos + Vec3{0, kGlassHeight * share, 0}, kRiseSeconds);
    if (share < 1 && !shown) SetGlow(Glow::None);
  }
  if (shown) ShowTimeLeft();
}

void UIGameStopTime::ShowTimeLeft() {
  const float left = PlayerService::Instance()->stoppedTime.secondsLeft;
  if (left <= 0) return;
  char text[16];
  std::snprintf(text, sizeof text, "%.1f", left);
  Notify(QVEventType::CV_GAME_INFOCENTER, TextInfo{.text = text, .size = 100, .bgStyle = 1});
  const bool plain = uiGame->maskTexture[static_cast<int>(EMaskTyple::时停)]->object().activeSelf();
  if (left <= kHurrySeconds)
    uiGame->MaskMgr(true, plain ? EMaskTyple::时停 : EMaskTyple::超时停, 1 + kHurrySeconds - left);
}

Routine UIGameStopTime::SliderCange(float to) {
  const float from = slider->value();
  co_await Animate(Clock::Game, kSliderSeconds,
                   [this, from, to](float k) { slider->SetValue(from + (to - from) * k); });
}

void UIGameStopTime::AddKe(float amount) { PlayerService::Instance()->AddKe(amount); }

void UIGameStopTime::TimeStopMax() {
  if (!QVConfig::IsTouchMode() && !shown) SetGlow(Glow::Full);
}

void UIGameStopTime::SetGlow(Glow glow) {
  full->SetActive(glow == Glow::Full);
  running->SetActive(glow == Glow::Running);
}

void UIGameStopTime::KeCollect(const SVector3& from, float amount) {
  if (const SaveData* save = SceneProxy::CurrentSave(); !save || !save->openData.openTimeStop) return;
  Run(KeGet(from.V3(), amount));
  PlayEffect(kCollectSound);
}

Routine UIGameStopTime::KeGet(Vec3 from, float amount) {
  for (int i = 0; i < kDrops; ++i) {
    Run(KeMove(from, amount / kDrops));
    co_await Seconds{kDropInterval};
  }
  AddKe(amount);
}

// The drop flies through the room, to the place where the gauge appears.
Routine UIGameStopTime::KeMove(Vec3 from, float part) {
  const Ref<Object> drop = GoCacheService::Instance()->GetKe();
  const Camera* eye = Camera::Main();
  const ScreenRoot* screens = ScreenRoot::Get();
  if (!drop || !eye || !screens) co_return;
  const Object& gauge = QVConfig::IsTouchMode() ? *sliderParent : *slotParent;
  const Vec3 to = eye->ScreenToPlane(screens->ToPixel(gauge.position()), from.z);
  SetScale(*drop, kKeScale);
  drop->SetPosition(from);
  const float unit = TableService::Instance()->GetKeHpRate();
  for (auto* spray : drop->InChildren<ParticleSystem>(true))
    spray->maxParticles = std::max(1, unit > 0 ? static_cast<int>(part / unit) : 1);
  drop->SetActive(true);
  for (const Vec3& point : QVGraphic::GetBeizerList(from, {to.x, from.y + 1.5f, from.z}, to, kFlightPoints)) {
    if (!drop) co_return;
    drop->SetPosition(point);
    co_await FixedStep{};
  }
  if (drop) drop->SetActive(false);
}

// --- Time stop

void UIGameStopTime::TimeStopStart() {
  Log("-----------------时停开始");
  ShowStoppedTime(true);
  uiGame->uiRole->RefreshDiruState(EDiruState::时停);
  if (SceneCameraMgr* camera = GameFacade::GetCameraMgr()) camera->OpenTimeStop();
  look_.Run(this, FreezeSoon());
}

// The partner's controls take the place of the hero's.
void UIGameStopTime::ShowStoppedTime(bool stopped) {
  shown = stopped;
  uiGame->RefitPanel->SetActive(!stopped);
  uiGame->StatePanel->SetActive(!stopped);
  if (QVConfig::IsTouchMode()) {
    uiGame->uiTouch->DisplayStopTime(stopped);
  } else {
    SetGlow(stopped ? Glow::Running : Glow::None);
    uiGame->uiItem->Display(!stopped);
    uiGame->uiSkill->object().SetActive(stopped);
    Notify(QVEventType::UI_MINIMAP_DISPLAY, !stopped, OverFight::kStoppedTime);
  }
  uiGame->uiInfo->Missions().Show(!stopped, OverFight::kStoppedTime);
  SwitchSound(stopped);
}

// The sound of stopped time replaces the music.
void UIGameStopTime::SwitchSound(bool on) {
  AudioSystem* audio = AudioSystem::Get();
  if (!on) {
    if (stopTimeSound) stopTimeSound->Stop();
    return audio->SilenceBgm(false);
  }
  audio->SilenceBgm(true);
  if (stopTimeSound) return stopTimeSound->Play();
  stopTimeSound = audio->PlayClipByVolumePercent(kStoppedSound, 1, true, EAudioType::音效, -1);
  if (stopTimeSound) stopTimeSound->object().name = "时停过程音效";
}

// A screen that is destroyed with the whole scene was not closed before.
void UIGameStopTime::OnDestroy() {
  if (std::exchange(shown, false)) SwitchSound(false);
}

Routine UIGameStopTime::FreezeSoon() {
  const SaveData* save = SceneProxy::CurrentSave();
  const bool full = save && save->playerData.keCount >= static_cast<float>(PlayerService::Instance()->keMax);
  co_await Seconds{kFreezeDelay};
  if (!StoppedTime::IsPartnerHidden()) Freeze();
  DisplayHit(true);
  if (StoppedTime::IsForced())
    uiGame->MaskMgr(true, EMaskTyple::时停, 1);
  else
    uiGame->ShowMask(full ? EMaskTyple::超时停 : EMaskTyple::时停, true);
}

// Turns all pictures of the room gray, and those of enemies that are not models. Hero and partner keep their colours.
void UIGameStopTime::Freeze() {
  const auto& gray = Material::Plain("gray");
  MapMgr* map = GameFacade::GetMapMgr();
  if (map && map->mapComponent) map->mapComponent->EnableAnimation(false);
  const auto fade = [&](const Object& below) {
    for (auto* picture : below.InChildren<SpriteRenderer>(true)) {
      if (picture->material == gray || picture->object().InParents<Player>()) continue;
      replaceShaderlistmap.push_back({picture, picture->material});
      picture->material = gray;
    }
  };
  if (map && map->nowMapTrans) fade(*map->nowMapTrans);
  for (const auto& enemy : EnemyService::Instance()->enemyList)
    if (enemy) fade(enemy->object());
}

void UIGameStopTime::Thaw() {
  for (const Replaced& one : std::exchange(replaceShaderlistmap, {}))
    if (one.picture && one.picture->material == Material::Plain("gray")) one.picture->material = one.material;
  MapMgr* map = GameFacade::GetMapMgr();
  if (map && map->mapComponent) map->mapComponent->EnableAnimation(true);
  if (SceneCameraMgr* camera = GameFacade::GetCameraMgr()) camera->CloseTimeStop();
}

void UIGameStopTime::TimeStopEnd() {
  if (!shown) return;
  look_.Stop();
  DisplayHit(false);
  uiGame->ShowMask(EMaskTyple::时停, false);
  uiGame->ShowMask(EMaskTyple::超时停, false);
  uiGame->uiInfo->HideInfoCenter();
  Thaw();
}

void UIGameStopTime::TimeStopClose() {
  if (!shown || StoppedTime::IsOn()) return;
  TimeStopEnd();  // not called yet when the room is left during a time stop
  ShowStoppedTime(false);
  KeRefresh();
  Log("-----------------时停结束");
}

// --- Hits

void UIGameStopTime::DisplayHit(bool flag) {
  if (flag) {
    hitCount = 0;
    HitNumberChange();
  }
  hitNum->object().SetActive(flag);
}

void UIGameStopTime::HitNumberChange() { hitNum->text = FormatText(Say("{0}连击"), {hitCount}); }

void UIGameStopTime::TimeStopHitAddOrReduce(bool add) {
  hitCount += add ? 1 : -1;
  if (hitCount <= 0) return DisplayHit(false);
  HitNumberChange();
}

}  // namespace QV
