#include "player/weapon_mgr.h"

#include "app/host/game.h"
#include "data/characters/weapons.h"
#include "data/config/qv_config.h"
#include "data/enums/fighting.h"
#include "data/enums/items.h"
#include "data/enums/states.h"
#include "engine/animation/animator.h"
#include "engine/core/random.h"
#include "engine/core/world.h"
#include "engine/graphics/material.h"
#include "engine/physics/collider.h"
#include "framework/event_types.h"
#include "fx/go_cache_service.h"
#include "player/hero/hero.h"
#include "player/hero/hero_states.h"
#include "player/partner/vod_eziz.h"
#include "player/player_service.h"
#include "story/world/scene_proxy.h"
#include "ui/screen/ui_service.h"
#include "world/map_mgr.h"

namespace QV {

const PerRun WeaponMgr::perRun_(forbiddenChain, chainAttacking);

namespace {
constexpr Vec3 kHands{0, 0.4f, 0};
constexpr int kPartnerAttackBonus = 10;
}  // namespace

void WeaponMgr::OnStart() {
  for (int i = 0; i < MAX; ++i) ss[i] = (100 - (10 - i) * (10 - i)) * 0.05f;
}

// --- Reloading

void WeaponMgr::OnUpdate() {
  Hero* hero = PlayerService::Instance()->Hero.get();
  if (hero && hero->weaponConfigRefit && hero->weaponInfoRefit) HandleJuJi(*hero, *hero->weaponConfigRefit);
}

// The attack row with the reload time; null when the weapon does not reload by itself.
static std::shared_ptr<PlayerPhysics> ReloadRow(const WeaponConfig& weapon) {
  const auto row = weapon.GetMagazineAttack();
  return row && row->bulletAutoLoad ? row : nullptr;
}

void WeaponMgr::Choose(const WeaponConfig& weapon) {
  const std::uint32_t item = weapon.weaponItemId;
  if (ReloadRow(weapon) && std::exchange(reloadingItem, item) != item) bulletReloadTimeRefit = 0;
}

float WeaponMgr::SecondsToLoad(const Player& vad) const {
  if (!vad.weaponConfigRefit || !vad.weaponInfoRefit || vad.weaponInfoRefit->bulletCount > 0) return 0;
  const auto row = ReloadRow(*vad.weaponConfigRefit);
  return row ? row->bulletReloadTime - bulletReloadTimeRefit : 0;
}

// Rifle and nail gun are topped up when they are put away. The oath is not: it reloads with bullets left, too, unless
// the hero is using it.
static bool IsReloading(const Player& vad) {
  const WeaponInfo& weapon = *vad.weaponInfoRefit;
  if (weapon.bulletCount <= 0) return true;
  return weapon.weaponItemId == EItemId::守护之誓改装 && weapon.bulletCount < weapon.bulletCapacity &&
         vad.sequentState != kGuardianOath;
}

void WeaponMgr::HandleJuJi(Player& vad, const WeaponConfig& weaponConfig) {
  const auto row = ReloadRow(weaponConfig);
  const bool wasEmpty = std::exchange(isEmpty_, vad.weaponInfoRefit->bulletCount <= 0);
  if (!row || !IsReloading(vad)) return;
  if (isEmpty_ && !wasEmpty) Notify(QVEventType::CV_VAD_CD_JUJIFULL, SecondsToLoad(vad));
  bulletReloadTimeRefit += FrameTime();
  if (bulletReloadTimeRefit <= row->bulletReloadTime) return;
  bulletReloadTimeRefit = 0;
  sceneProxy->UpdateBulletCount(vad.CharacterId(), weaponConfig.weaponItemId,
                                vad.weaponInfoRefit->bulletCapacity);
  Notify(QVEventType::CV_HERO_REFIT_INIT);
}

// --- The chain

void WeaponMgr::HandleChain(Player& vad) {
  const auto* partner = PlayerService::Instance()->VodEziz.get();
  if (!partner) return;
  if (MapMgr::gameStatus != GameStatus::战斗) return DestroyChain();
  if (!chainLine) {
    Object* chain = GoCacheService::Instance()->GetChainsLine();
    if (!chain) return;
    chain->SetActive(true);
    chainLine = chain->Find<LineRenderer>("line");
    if (!chainLine) return;
    chainLine->sortingOrder = vad.roleSortingOrder;
    ChangeChainShader(false);
  }
  const Vec3 from = vad.object().position() + kHands, to = partner->object().position() + kHands;
  linePosList.clear();
  AddPos(from, to);
  linePosList.push_back(to);
  chainLine->points = linePosList;
  const Vec3 place = chainLine->object().position();
  const auto feet = [place](const Player& player) { return (player.Middle().position() - place).XY(); };
  if (auto* edge = chainLine->object().Find<EdgeCollider>("collider"))
    edge->SetPoints({feet(vad), feet(*partner)});
  const ERoleState state = vad.sequentState;
  if (state < ERoleState::攻击1 || state > ERoleState::攻击3) BindPartner(!forbiddenChain);
}

void WeaponMgr::BindPartner(bool bound) {
  auto* partner = PlayerService::Instance()->VodEziz.get();
  if (bound == chainAttacking || !partner || !partner->info) return;
  chainAttacking = bound;
  partner->info->attr.ATKAddition += bound ? kPartnerAttackBonus : -kPartnerAttackBonus;
  if (QVConfig::showDebug)
    UIService::Instance()->ShowFloatText(bound ? "迪鲁攻击力强化" : "迪鲁攻击力恢复", 0);
  ChangeChainShader(bound);
}

void WeaponMgr::ChangeOffsets() {
  for (int i = 1; i < MAX; ++i)
    linePosListSave[i] = Vec3{0, (Random(0.0f, 1.0f) - 0.5f) * 0.02f + 0.1f, 0} * ss[i];
}

void WeaponMgr::AddPos(Vec3 startPos, Vec3 destPos) {
  for (int i = 0; i < MAX; ++i)
    linePosList.push_back(Lerp(startPos, destPos, i / static_cast<float>(MAX)) + linePosListSave[i]);
  if (!chainLine->material) return;
  const float angle = SignedAngle((destPos - startPos).XY(), {1, 0});
  chainLine->material->SetVector("_Center", (startPos + destPos) / 2);
  chainLine->material->SetFloat("_XiShu2", Distance(startPos, destPos) / 2);
  chainLine->material->SetFloat("_Angle", (angle <= 0 ? angle + 360 : angle) / 57.3f);
}

void WeaponMgr::ChangeChainShader(bool isActive) {
  if (!chainLine) return;
  if (auto* animator = chainLine->object().Get<Animator>()) animator->SetBool("Active", isActive);
  if (auto* blow = chainLine->object().Find<ChainAttack>("collider")) blow->isActive = isActive;
}

void WeaponMgr::DestroyChain() {
  BindPartner(false);  // takes back the partner's extra attack
  if (const auto line = std::exchange(chainLine, nullptr); line && line->object().parent())
    line->object().parent()->SetActive(false);
}

void ChainAttack::OnTriggerEnter(Collider& other) {
  Hero* hero = PlayerService::Instance()->Hero.get();
  auto* enemy = other.object().tag == "Enemy" ? other.object().Get<RoleCharacter>() : nullptr;
  if (isActive && hero && enemy) hero->AttackHarm({enemy}, {.effectType = EBeAttackEffect::锁链});
}

}  // namespace QV
