/*
 * Common ground of the hero's weapon states: it reads the weapon's row, spends and refills
 * bullets, plays the motion and recoil of a shot, and runs the aiming of weapons that fire on
 * release. InitTarget places the sight and starts the draw motion once per use; the clip event
 * MotionAim then sets firstAimFinished, and until that the stick and mouse do not move the aim.
 * targetFocus ties the sight to targetEnemy until AimMove unties it, and finishShooting marks the
 * end of aiming. What happens on release is left to the weapons, through hooks that are empty
 * here.
 */
#include "player/hero/shooting.h"

#include <utility>

#include "app/audio/audio_system.h"
#include "app/host/game.h"
#include "app/input/input_service.h"
#include "data/characters/weapons.h"
#include "data/config/qv_config.h"
#include "data/enums/bearing.h"
#include "data/enums/fighting.h"
#include "data/enums/items.h"
#include "data/enums/states.h"
#include "data/tables/config_data.h"
#include "data/tables/items.h"
#include "enemies/enemy_service.h"
#include "engine/animation/animator.h"
#include "engine/core/world.h"
#include "framework/event_types.h"
#include "framework/geometry/qv_graphic.h"
#include "framework/helper/text.h"
#include "fx/go_cache_service.h"
#include "fx/scene_camera_mgr.h"
#include "player/hero/hero.h"
#include "player/player_service.h"
#include "story/world/scene_proxy.h"
#include "ui/hud/over_fight.h"

namespace QV {

// Keeps its flash at the muzzle, from the first picture of the shot on and while the gun recoils.
class AtMuzzle : public Component {
 public:
  RECORD(AtMuzzle)
  Ref<Object> muzzle;
  void OnLateUpdate() override {
    constexpr Vec3 kAhead{-1, 0, 0};  // guns are drawn pointing to the left
    if (!muzzle) return;
    // Subtracting the muzzle's position from the transformed point leaves the barrel's direction
    // in the world. Once the muzzle is gone, the flash stays where it last was.
    const Vec3 end = muzzle->position();
    object().SetPosition(end);
    object().SetAngle(AngleOf((muzzle->ToWorld(kAhead) - end).XY()));
  }
};

namespace {

constexpr float kAimSpeed = 12, kCameraSpeed = 0.6f;  // units per second
constexpr Vec2 kCameraReach{2.5f, 1.5f};
constexpr float kHideSeconds = 0.2f, kPutAwaySeconds = 0.1f;

}  // namespace

void VadStateShooting::SetAttackData() {
  HeroStateCombat::SetAttackData();
  weaponItemId = static_cast<std::uint32_t>(Shot().weaponItemId);
  equipTable = weaponItemId ? ConfigDataManager::GetDataById<EquipTable>(weaponItemId) : nullptr;
}

// Falls back to a static default row when attackData is null or of another type, so callers read
// its fields without a null check.
const PlayerPhysics& VadStateShooting::Shot() const {
  static const PlayerPhysics kNone;
  const auto* shot = dynamic_cast<const PlayerPhysics*>(attackData.get());
  return shot ? *shot : kNone;
}

void VadStateShooting::OnStart() {
  HeroStateCombat::OnStart();
  firstAimFinished = false;
  lastAimDirection = EDirection::None;
}

void VadStateShooting::OnClipEvent(std::string_view name, const Value& argument) {
  if (name == "MotionAim") AimMotion(true);
  if (name == "MotionBasicShooting") DirectShooting(true);
}

// Called with true by the clip event and with false by AimMove. Overrides need this base call, or
// AimStickMove and AimMoveMouse stay blocked.
void VadStateShooting::AimMotion(bool motionEnd) {
  if (motionEnd) firstAimFinished = true;
}

void VadStateShooting::PlayAction(int action) { PlayMotion(Motion::ByFacing(action)); }

bool VadStateShooting::OnAttackButton(bool pressed) {
  // While the basic weapon has bullets, press and release both go to DirectShooting(false), which
  // is not told which one it was. Without bullets, only a press in basic mode has an effect.
  if (hero->weaponInfoBasic->bulletCount > 0)
    DirectShooting(false);
  else if (pressed && weaponMode == EWeaponMode::基础武器)
    hero->ReleaseAttack(ERoleState::攻击1);  // strikes while the nail gun reloads
  return true;
}

// --- Bullets

std::shared_ptr<WeaponInfo> VadStateShooting::Gun() const {
  return weaponMode == EWeaponMode::基础武器 ? hero->weaponInfoBasic : hero->weaponInfoRefit;
}

bool VadStateShooting::CheckBullet(int need) const {
  const auto gun = Gun();
  return gun && gun->bulletCount >= need;
}

void VadStateShooting::ConsumeBullet(int bulletNum) {
  sceneProxy->ConsumeBullet(hero->CharacterId(), weaponMode, weaponItemId, bulletNum);
}

void VadStateShooting::TopUp(float time) {
  if (const auto gun = Gun()) fullBulletRoutine.Run(hero, FullBullet(time, gun->bulletCapacity));
}

Routine VadStateShooting::FullBullet(float time, int bulletCapacity) {
  // An empty weapon is left alone; one with at least one bullet is filled to capacity after the
  // wait. Only the rifle reports the start and end of the wait.
  if (!CheckBullet(1)) co_return;
  const bool rifle = weaponItemId == EItemId::狙击改装;
  if (rifle) Notify(QVEventType::CV_VAD_CD_JUJIBULLET, time);
  co_await Seconds{time};
  sceneProxy->UpdateBulletCount(hero->CharacterId(), weaponItemId, bulletCapacity);
  if (!rifle) co_return;
  Notify(QVEventType::CV_HERO_REFIT_INIT);
  PlayEffect(kLoadedSound);
}

bool VadStateShooting::CheckShootingCD(const BasicAttack& attack) const {
  return attack.nowCooldownDuration <= 0;
}

void VadStateShooting::RecoilForce() {
  const float force = Shot().recoilForce;
  if (force <= 0) return;
  // Recoil runs opposite to the shot: an attackAngle of 30 pushes him towards 210. The dust
  // appears on the same line behind him.
  const Vec3 back = Vec3(Direction(attackAngle + 180));
  hero->PhysicMove(back, force, true, PhysicMoveType::后坐力);
  ShowAt(GoCacheService::Instance()->GetDustRun(), hero->object().position() + back * force,
         90 - hero->GetDefaultAngle());
}

void VadStateShooting::HoldAim(int action, bool again) {
  // The exchange stands before `again` so that the direction is stored on every call. Swapped, a
  // call with `again` would skip it, and the next one could replay the motion without a turn.
  if (std::exchange(lastAimDirection, hero->currentDirection) != hero->currentDirection || again)
    PlayAction(action);
}

void VadStateShooting::ShootingMotion(int action) {
  PlayAction(action);
  RecoilForce();
  InputService::Instance()->Viberate();
}

void MuzzleFlash(Object* flash, const RoleCharacter& role, const std::string& gun) {
  if (!flash) return;
  flash->SetActive(true);
  if (auto* clip = flash->Get<Animator>()) clip->SetInt("EMotion", static_cast<int>(EDirection::向右));
  const Object* barrel = role.modelParent ? role.modelParent->Find(gun) : nullptr;
  if (barrel) flash->GetOrAdd<AtMuzzle>()->muzzle = barrel->Find("muzzle");
}

// --- Harm

float VadStateShooting::AttackBonus(const std::string& name, float strengthen) {
  // The three shares are added, not multiplied: 0.5 from upgrades, 0.2 from the weapon and 0.1
  // from the state give 0.8. `name` only goes into the log.
  const float basic = equipTable ? equipTable->attackBuff : 0, skill = Shot().attackBuff;
  const float bonus = strengthen + basic + skill;
  hero->Log(name + FormatText("攻击加成{0}=基础加成{1}+强化攻击加成{2}+技能攻击加成{3}",
                              {bonus, basic, strengthen, skill}));
  return bonus;
}

void HarmAndShake(RoleCharacter& shooter, const std::vector<Character*>& targets, const AttackParam& attack,
                  float shake) {
  bool enemies = false;
  for (Character* target : targets) {
    auto* enemy = dynamic_cast<Enemy*>(target);
    if (!enemy) continue;
    enemies = true;
    enemy->VibrateScreen(shooter.Towards(enemy->object().position()) * shake);
  }
  shooter.AttackHarm(targets, attack);
  if (enemies) PlayerService::Instance()->DiruDefaultATKTarget(nullptr);
}

// --- Aiming

Seen SeenTarget(const Hero& hero) {
  Seen seen;
  if (QVConfig::handlerActive || QVConfig::IsTouchMode()) {
    seen.enemy = EnemyService::Instance()->GetNearestEnemy(&hero.object());
    // An enemy without a modelParent has no place to aim at. Past this branch `place` is set,
    // which the last line relies on when it dereferences it.
    if (!seen.enemy || !seen.enemy->modelParent) return {};
    seen.place = seen.enemy->modelParent->position();
  } else {
    seen.place = QVConfig::GetMouseWordPos();
  }
  const SceneCameraMgr* camera = GameFacade::GetCameraMgr();
  // A target out of view, or a missing camera, gives neither enemy nor place, so callers need a
  // fallback of their own.
  return camera && camera->IsInView(*seen.place) ? seen : Seen{};
}

void VadStateAim::OnStart() {
  VadStateShooting::OnStart();
  initAim = targetFocus = finishShooting = hideUI = false;
  cameraOffset = {};
  releasedSeconds = 0;
}

// Puts the weapon away when the release of the button was missed: during screens, talks or time stop.
void VadStateAim::MyUpdate() {
  VadStateShooting::MyUpdate();
  releasedSeconds = finishShooting || InputService::CheckY() ? 0 : releasedSeconds + kFixedStep;
  if (releasedSeconds <= kPutAwaySeconds) return;
  // Set before the call, this zeroes the counter at the next update, so AimTarget(false) is not
  // repeated on each step.
  finishShooting = true;
  AimTarget(false);
}

void VadStateAim::OnStop() {
  VadStateShooting::OnStop();
  EndAim();
}

void VadStateAim::OnDestroy() {
  VadStateShooting::OnDestroy();
  EndAim();
}

void VadStateAim::EndAim() {
  HideTarget();
  // OnStop and OnDestroy both come here; the exchange shows the parts again once, and only if
  // HideUILater hid them.
  if (std::exchange(hideUI, false)) ShowUI(true);
}

void VadStateAim::InitTarget() {
  if (!targetIcon) CreateTarget();
  if (std::exchange(initAim, true)) return;
  // This also turns the hero, so it has to precede DrawMotion, which plays the motion of his
  // direction. Storing the pointer below keeps AimMoveMouse from seeing a jump since the last use.
  const Vec3 place = GetTargetPos(true);
  if (targetIcon) targetIcon->SetPosition(place);
  lastMousePos = InputService::GetScreenClickPosition();
  EnableTargetIcon();
  DrawMotion();
}

void VadStateAim::TakeTarget(Object* sight) {
  targetIcon = sight;
  if (sight) sight->SetActive(true);
  if (const SceneCameraMgr* camera = GameFacade::GetCameraMgr(); camera && camera->virtualCameraTrans)
    cameraPosOrigin = camera->virtualCameraTrans->position().XY();
}

void VadStateAim::ShowState(int state) {
  if (auto* clip = targetIcon ? targetIcon->Get<Animator>() : nullptr) clip->SetInt("state", state);
}

Vec3 VadStateAim::GetTargetPos(bool checkEnemy) {
  auto [nearest, found] = SeenTarget(*hero);
  if (nearest && checkEnemy) {
    const bool known = EnemyService::Instance()->CheckEnemyEffective(targetEnemy.get());
    ChangeTargetEnemy(known ? targetEnemy.get() : nearest);
  }
  const SceneCameraMgr* camera = GameFacade::GetCameraMgr();
  // Without a target in view, the middle of the camera's view is used, and without a camera the
  // hero's own position.
  if (!found && camera && camera->virtualCameraTrans)
    found = Vec3(camera->virtualCameraTrans->position().XY(), QVConfig::mapZ);
  const Vec3 place = found.value_or(hero->object().position());
  TurnTo(place);
  return place;
}

void VadStateAim::TurnTo(Vec3 place) {
  hero->UpdateMoveDirection(place);
  attackAngle = QVGraphic::LineToStartXAngle(hero->object().position(), place);
}

void VadStateAim::ChangeTargetEnemy(Enemy* enemy) {
  PATCHABLE(VadStateAim::ChangeTargetEnemy, enemy);
  targetFocus = true;
  targetEnemy = enemy;
  hero->ChangeATKTarget(enemy, false, true);
  EnemyService::Instance()->BeAimed(enemy);
}

void VadStateAim::AimMove(Vec2 posOffset, Vec3 newPos) {
  // Returning before targetFocus is cleared lets a resting stick or mouse leave the sight on its
  // enemy.
  if (finishShooting || posOffset == Vec2{}) return;
  targetFocus = false;
  if (SceneCameraMgr* camera = GameFacade::GetCameraMgr(); camera && targetIcon) {
    // Normalising makes the shift independent of how far the stick is pushed: held to the right,
    // 0.6 units per second reach the limit of 2.5 after about 4.2 seconds.
    cameraOffset += posOffset.Normalized() * (kCameraSpeed * FrameTime());
    cameraOffset = {std::clamp(cameraOffset.x, -kCameraReach.x, kCameraReach.x),
                    std::clamp(cameraOffset.y, -kCameraReach.y, kCameraReach.y)};
    camera->SetCameraPos(Vec3(cameraPosOrigin + cameraOffset, camera->virtualCameraTrans->position().z),
                         true);
    if (camera->IsInView(newPos)) targetIcon->SetPosition(newPos);
  }
  attackAngle = QVGraphic::LineToStartXAngle(hero->object().position(), newPos);
  hero->ChangeStateDirection(attackAngle, false);
  AimMotion(false);
  EnableTargetIcon();
}

void VadStateAim::AimStickMove(float hl, float vl) {
  if (!firstAimFinished || !targetIcon) return;
  const Vec2 way = Vec2{hl, vl}.Normalized() * (kAimSpeed * FrameTime());
  AimMove({hl, vl}, targetIcon->position() + Vec3(way));
}

void VadStateAim::AimMoveMouse() {
  if (!firstAimFinished) return;
  const Vec2 pointer = InputService::GetScreenClickPosition();
  const Vec2 moved = pointer - std::exchange(lastMousePos, pointer);
  AimMove(moved, QVConfig::GetMouseWordPos());
}

// --- Hiding the screen's parts while aiming

void VadStateAim::HideUI() {
  if (!hideUI) Run(HideUILater());
}

Routine VadStateAim::HideUILater() {
  co_await Seconds{kHideSeconds};
  // Several of these may be waiting, since hideUI is set only here; the exchange lets one of them
  // hide the parts. If aiming ends during the wait, nothing is hidden.
  if (finishShooting || std::exchange(hideUI, true)) co_return;
  ShowUI(false);
}

void VadStateAim::ShowUI(bool shown) {
  if (!QVConfig::IsTouchMode()) Notify(QVEventType::UI_MINIMAP_DISPLAY, shown, OverFight::kAiming);
  Notify(QVEventType::UI_MISSION_DISPLAY, shown, OverFight::kAiming);
}

void VadStateAim::HideTarget() { PutAway(targetIcon); }

// --- Defined by the weapons

void VadStateShooting::DirectShooting(bool motionShooting) {}
// Without an override targetIcon stays null, and the base class allows for it: AimStickMove does
// nothing, and AimMove turns the hero but leaves the camera still.
void VadStateAim::CreateTarget() {}
void VadStateAim::EnableTargetIcon() {}
void VadStateAim::DrawMotion() {}
void VadStateAim::AimTarget(bool active) {}
void VadStateAim::AimShooting() {}
void VadStateAim::AimChange() {}
void VadStateAim::BeAttacked() {}

}  // namespace QV
