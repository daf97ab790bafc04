#include "enemies/boss.h"

#include "actors/running_time.h"
#include "app/host/game.h"
#include "data/characters/player_info.h"
#include "data/config/qv_config.h"
#include "data/enums/maps.h"
#include "data/enums/players.h"
#include "data/enums/screens.h"
#include "engine/core/world.h"
#include "framework/event_types.h"
#include "player/partner/vod_eziz.h"
#include "player/player_service.h"
#include "player/stopped_time.h"
#include "story/world/scene_proxy.h"
#include "ui/hud/ui_boss.h"
#include "ui/screen/ui_service.h"
#include "world/map.h"
#include "world/map_mgr.h"

namespace QV {

namespace {
constexpr float kNoticeInterval = 0.1f;  // seconds between two updates of the growing shield
}  // namespace

void Boss::OnAwake() {
  buffPosX = 0;
  miniMapIconPath = "Prefabs\\MapIco\\Boss";
  Enemy::OnAwake();
}

void Boss::InitAttribute() {
  Enemy::InitAttribute();
  UpdateKe(info->attr.GetKeRatio());
}

void Boss::InitHpSlider() {
  if (MapMgr::currentMapType == EMapType::副本) UIService::Instance()->OpenUI(UIName::UIBoss, {this});
}

// --- The bar

bool Boss::HasBar() const {
  const auto* bar = dynamic_cast<UIBoss*>(UIService::Instance()->GetUIBaseByName(UIName::UIBoss));
  return !bar || !bar->boss || bar->boss == this;
}

void Boss::UpdateHP() {
  if (HasBar()) Notify(QVEventType::CV_BOSSHP_UPDATE, GetHpRate());
  if (!StoppedTime::IsOn()) ShowDelayedHP(GetHpRate());
}

void Boss::ShowDelayedHP(float rate) {
  if (HasBar()) Notify(QVEventType::CV_BOSSHPDELAY_UPDATE, rate);
}

void Boss::UpdateKe(float rate) {
  if (HasBar()) Notify(QVEventType::CV_BOSSSHIELD_UPDATE, rate);
}

void Boss::CreateBuffUI(const std::shared_ptr<BuffInfo>& buffInfo) {
  if (HasBar()) Notify(QVEventType::CV_BOSSBUFF_ADD, buffInfo);
  if (QVConfig::showDebug) UIService::Instance()->ShowFloatText("Boss受到Buff", 0);
}

// --- The shield

int Boss::ReduceKe(int attackerId, int harm) {
  const int taken = Enemy::ReduceKe(attackerId, harm);
  if (taken > 0 && info->attr.Ke <= 0) Run(ReturnKe());
  return taken;
}

Routine Boss::ReturnKe() {
  const float interval = info->table ? static_cast<float>(info->table->keReturnInterval) : 0;
  for (float elapsed = 0, unseen = 0; elapsed <= interval;) {
    co_await NextFrame{};
    if (isDead) co_return;
    const float step = RunningStep(FrameTime());
    elapsed += step;
    unseen += step;
    if (unseen < kNoticeInterval || elapsed > interval) continue;
    unseen = 0;
    if (HasBar()) Notify(QVEventType::CV_BOSSSHIELD_RETURN, elapsed / interval);
  }
  if (HasBar()) Notify(QVEventType::CV_BOSSSHIELD_RETURN, 1.0f);
  info->attr.FullKe();
}

// --- Effects on the room and the partner

void Boss::ChangeMapMotion(EMapMotion motion) {
  const MapMgr* map = GameFacade::GetMapMgr();
  if (changeMapMotion || GetHpRate() >= 0.5f || !map || !map->mapComponent) return;
  changeMapMotion = true;
  map->mapComponent->PlayAnimation(motion);
}

void Boss::Teach(RoleStateHongLian skill, int levels) {
  const SceneProxy* scene = SceneProxy::Get();
  const auto partner = scene ? scene->GetPlayerInfo(EPlayerId::红莲) : nullptr;
  if (!partner || !partner->skill) return;
  for (int i = 0; i < levels; ++i) partner->skill->AddStrengthen(static_cast<int>(skill), 0);
  if (VodEziz* present = PlayerService::Instance()->VodEziz.get()) present->Settle();
}

// --- Death

void Boss::Die(int attackerId) {
  Enemy::Die(attackerId);
  CloseBar();
}

void Boss::HandleDestroy() {
  Enemy::HandleDestroy();
  if (!World::Get().quitting()) CloseBar();
}

void Boss::CloseBar() {
  if (HasBar()) UIService::Instance()->CloseUI(UIName::UIBoss);
}

}  // namespace QV
