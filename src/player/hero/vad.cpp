/*
 * Gives the hero his table of states, runs his chain of four blows and reloads his nail gun.
 * During a blow the button only writes nextState; the blow goes on to that state when it ends, and
 * the cooldown is put on the first blow, so it holds back a new chain and not the next link.
 * Reloading runs in its own routine slot, apart from the states. FullBasicBullet starts it,
 * LoadBasic counts leftBulletReloadTime down, and FullBasicBulletImmediately cuts it short by
 * zeroing that same field.
 */
#include "player/hero/vad.h"

#include "app/audio/audio_system.h"
#include "app/host/game.h"
#include "data/characters/weapons.h"
#include "data/enums/fighting.h"
#include "data/enums/head_words.h"
#include "data/enums/items.h"
#include "data/enums/motions.h"
#include "data/enums/states.h"
#include "engine/animation/animator.h"
#include "engine/core/world.h"
#include "framework/event_types.h"
#include "player/hero/shooting.h"
#include "player/player_service.h"

namespace QV {

namespace {

constexpr int kFirstBlow = 81, kLastBlow = 84;
constexpr float kMaxBlowSeconds = 2;
constexpr float kCameraStretch = 1.5f;
constexpr Vec3 kGroundShake{0, -1, 0};
constexpr float kReloadFrames = 27;  // frames of the turning mark's clip

constexpr Motion kOathMotion = Motion::Always(static_cast<EMotion>(MotionVad::守护之誓));

constexpr StateRules Blow(std::uint32_t sound) {
  return {.sound = sound, .word = EHeadWord::啪, .weapon = EWeaponMode::基础武器, .ownCooldown = true};
}
// The item goes into startedWith as a number, which tells apart the rows that share one state
// number.
constexpr StateRules Weapon(EItemId item, EWeaponMode mode, std::uint32_t sound = 0) {
  return {.sound = sound, .weapon = mode, .ownCooldown = true, .startedWith = static_cast<int>(item)};
}

}  // namespace

// A chain of four blows, each with a step forward. Pressing the button during a blow adds the next one.
class VadStateAttack : public HeroStateCombat {
 public:
  // The first blow looks for the nearest enemy; the later ones keep to the attack target, so the
  // chain does not jump between enemies.
  void OnStart() override {
    if (static_cast<int>(currentState) == kFirstBlow)
      FaceNearestEnemy(false, false);
    else
      FaceAttackTarget();
    HeroStateCombat::OnStart();
    cameraReset = false;
  }

  // A blow that lasts longer than 2 seconds ends in idle, and the early return skips the step
  // forward in that frame.
  void MyUpdate() override {
    HeroStateCombat::MyUpdate();
    if (timeCount > kMaxBlowSeconds) return Idle();
    AttackMove();
  }

  // A hit that HandleVadHit turns down returns early, so it neither moves nor shakes the camera.
  bool HandleHit() override {
    if (!HandleVadHit()) return false;
    PlayerService& players = *PlayerService::Instance();
    if (static_cast<int>(currentState) == kFirstBlow) players.DiruDefaultATKTarget(nullptr);
    if (static_cast<int>(currentState) == kLastBlow) {
      cameraReset = true;
      players.StretchCamera(kCameraStretch);
      hero->VibrateScreen(kGroundShake);
    }
    return true;
  }

  // Also runs when the blow is broken off, so the camera stretch is taken back by the same amount
  // and the cooldown after the last blow is not lost.
  void OnStop() override {
    HeroStateCombat::OnStop();
    ChangeInputDirection();
    if (static_cast<int>(currentState) == kLastBlow) hero->SetAttackCD(ERoleState::攻击1);
    if (cameraReset) PlayerService::Instance()->StretchCamera(-kCameraStretch);
  }

  // A chain that ends early in idle gets its cooldown here; with another blow waiting, nextState
  // is not idle and none is set.
  void NextState() override {
    if (nextState == ERoleState::闲置) hero->SetAttackCD(ERoleState::攻击1);
    HeroStateCombat::NextState();
  }

  bool OnAttackButton(bool pressed) override {
    if (pressed) AddNextBlow();
    return true;
  }

  // Continues with the next blow after this one.
  void AddNextBlow() {
    // In blow 81 a press sets 82, and more presses set 82 again, so one blow at most is waiting.
    // In blow 84 the result 85 is past the end and nextState stays as it is.
    const int next = static_cast<int>(currentState) + 1;
    if (next <= kLastBlow) nextState = static_cast<ERoleState>(next);
  }

 private:
  bool cameraReset = false;  // the last blow moved the camera closer
};

// Four rows share number 91. They differ in the item in startedWith and in the weapon mode, so a
// new weapon needs its own pair.
const StateTable Vad::kStates = {
    Hero::kBaseStates,
    {81, "攻击1", New<VadStateAttack>, Motion::ByFacing(85), Blow(104)},
    {82, "攻击2", New<VadStateAttack>, Motion::ByFacing(81), Blow(105)},
    {83, "攻击3", New<VadStateAttack>, Motion::ByFacing(83), Blow(106)},
    {84, "攻击4", New<VadStateAttack>, Motion::ByFacing(82), Blow(106)},
    {91, "射击", NailGun, {}, Weapon(EItemId::钉枪, EWeaponMode::基础武器)},
    {101, "守护之誓", GuardianOath, kOathMotion, {.sound = 159, .weapon = EWeaponMode::改装武器}},
    {202, "特殊攻击", SpecialAttack, {}, {.sound = 126, .weapon = EWeaponMode::改装武器}},
    {91, "射击", Rifle, {}, Weapon(EItemId::狙击改装, EWeaponMode::改装武器)},
    {91, "射击", Shield, {}, Weapon(EItemId::盾牌改装, EWeaponMode::改装武器, 108)},
    {91, "射击", DollThrow, {}, Weapon(EItemId::娃娃改装, EWeaponMode::改装武器)},
    {201, "救助", New<HeroStateCombat>, Motion::ByFacing(9)},
};

const StateTable& Vad::States() const { return kStates; }

void Vad::OnAwake() {
  Hero::OnAwake();
  modelBullet = modelBottom ? modelBottom->Find("弹药") : nullptr;
  reloadMark = modelBullet ? modelBullet->Find("full") : nullptr;
  SetSpriteOrder(modelBullet.get(), -50);
}

// The rows for the basic weapon replace what the base class stored for these two states; when a
// row is missing, the stored one stays.
void Vad::InitSkill() {
  Hero::InitSkill();
  for (const ERoleState state : {ERoleState::射击, ERoleState::攻击1})
    if (const auto row = GetAttackData(state, EWeaponMode::基础武器)) allAttacks[state] = row;
}

// --- Reloading the nail gun

void Vad::FullBasicBullet() {
  // A call during a running reload is ignored, so repeated calls do not start the countdown again.
  const auto shot = weaponConfigBasic ? weaponConfigBasic->GetMagazineAttack() : nullptr;
  if (shot && shot->bulletAutoLoad && loading_.Done()) loading_.Run(this, LoadBasic(shot->bulletReloadTime));
}

// With 0 seconds the loop is skipped and the magazine is filled without mark, event or sound.
Routine Vad::LoadBasic(float seconds) {
  if (seconds > 0) {
    Notify(QVEventType::CV_VAD_CD_NAILGUN, seconds);
    if (reloadMark) reloadMark->SetActive(true);
    // Fits the clip to the reload time, with the frame rate rounded to a whole number: 1.5 seconds
    // give 27 / 1.5 = 18, and 18 / 12 is a speed of 1.5.
    if (auto* clip = reloadMark ? reloadMark->Get<Animator>() : nullptr)
      clip->speed = std::nearbyint(kReloadFrames / seconds) / 12;
  }
  // The countdown is the public field itself, so that setting it to 0 from outside ends the loop.
  for (leftBulletReloadTime = seconds; leftBulletReloadTime > 0; leftBulletReloadTime -= FrameTime())
    co_await NextFrame{};
  if (reloadMark) reloadMark->SetActive(false);
  weaponInfoBasic->FullBullet();
  if (seconds > 0) PlayEffect(kLoadedSound);
}

// Only ends the countdown. LoadBasic fills the magazine when it next resumes, so the gun is not
// yet loaded when this returns true.
bool Vad::FullBasicBulletImmediately() {
  if (leftBulletReloadTime <= 0) return false;
  leftBulletReloadTime = 0;
  Notify(QVEventType::CV_VAD_CD_NAILGUN, 0.0f);
  return true;
}

}  // namespace QV
