// Slimes. Every hit throws a small slime out of them. That of a common slime explodes after a while, that of a
// poisonous one is a puddle that slows and burns.
#include "actors/skill_range.h"
#include "app/audio/audio_system.h"
#include "data/config/qv_config.h"
#include "data/enums/bearing.h"
#include "data/enums/fighting.h"
#include "data/enums/head_words.h"
#include "data/enums/states.h"
#include "enemies/enemy.h"
#include "enemies/enemy_service.h"
#include "enemies/enemy_states.h"
#include "engine/core/random.h"
#include "engine/core/world.h"
#include "engine/math/rounded.h"
#include "framework/geometry/qv_graphic.h"
#include "fx/go_cache_service.h"
#include "player/stopped_time.h"

namespace QV {

namespace {

constexpr float kThrowSeconds = 2 / QVConfig::FrameRate;
constexpr float kMinThrow = 2, kMaxThrow = 3.5f;  // units from the parent
constexpr float kTickInterval = 0.1f, kBurnInterval = 0.5f;
constexpr std::uint32_t kExplosionSound = 129;

// The nearest of eight directions; those to the sides cover narrow angles.
EDirection FacingTo(float angle) {
  constexpr float kLimits[] = {15, 75, 105, 165, 195, 255, 285, 345};
  constexpr EDirection kFacings[] = {EDirection::向上, EDirection::上右, EDirection::向右,
                                     EDirection::下右, EDirection::向下, EDirection::下左,
                                     EDirection::向左, EDirection::上左, EDirection::向上};
  const float bearing = std::fmod(90 - angle + 720, 360.0f);
  return kFacings[std::ranges::lower_bound(kLimits, bearing) - std::begin(kLimits)];
}

}  // namespace

class MiniLimer : public Enemy {
 public:
  bool poisonous = false;
  RECORD(MiniLimer, poisonous)

  const StateTable& States() const override;

  // `angle` leads to the character that hit the parent.
  void Throw(Enemy& parent, float angle) {
    attackData = parent.GetAttackData(ERoleState::被攻击, EWeaponMode::None);
    if (attackData) {
      burst = parent.CalculateHarm(
          {.attackBuff = attackData->attackBuff, .beAttackedMove = attackData->beAttackedMove});
      burn = Rounded((attackData->harmRate + 1) * parent.GetAttackValue());
    }
    start = parent.GetTipPos();
    landing = parent.BeforeCollder(static_cast<float>(Random(0, 360)), Random(kMinThrow, kMaxThrow));
    SetDirection(FacingTo(angle));
    SetSequentState(ERoleState::抛掷);
  }

  // Called after landing.
  void ActiveRole() {
    harmInterval = 0;
    const float range = attackData ? attackData->hitRange : 0;
    skillRange = poisonous ? nullptr : ShowReach(CharacterId(), object().position(), range);
    if (poisonous && attackData)
      meshGo = OutlineOval(object().name + "毒液范围", object().position(), range,
                           range / QVConfig::ovalLWColliderRatio);
    StartIdle();
    Run(KeepAlive());
  }

  void HideRange() {
    if (meshGo) Destroy(meshGo.get());
  }

  Vec3 start, landing;  // of the throw

  void OnAwake() override {
    setInitState = isSwitchTarget = false;
    ignoreCounting = true;
    Enemy::OnAwake();
  }

  // Small slimes are reused: a dead one can be thrown again.
  bool ForbiddenStateChange(ERoleState newState) override {
    if (sequentState == ERoleState::死亡) return newState != ERoleState::抛掷;
    return Enemy::ForbiddenStateChange(newState);
  }

  // It has no life and no AI.
  void HandleTriggerEnter(Collider& other) override {}
  void BeATK(const std::shared_ptr<BeAttackParam>& hit) override {}
  void InitAttribute() override {}
  void InitAI() override {}
  void StartAI() override {}
  void InitHpSlider() override {}
  void InitBuff() override {}

  bool CheckDie(Character* attacker) override { return false; }

  bool AllowsDefaultTarget() const override { return false; }

 private:
  Routine KeepAlive() {
    const float life = attackData ? attackData->liveTime : 0;
    for (float lived = 0; lived < life;) {
      co_await Seconds{kTickInterval};
      if (StoppedTime::IsOn()) continue;
      lived += kTickInterval;
      if (!poisonous) continue;
      harmInterval += kTickInterval;
      SlowdownPlayer();
    }
    if (poisonous)
      Die(0);
    else
      co_await Explode();
  }

  Routine Explode() {
    const Ref<Object> effect =
        ShowAt(GoCacheService::Instance()->GetDollExplode(), object().position() + Vec3{0, 0.5f, 0});
    PlayEffect(kExplosionSound);
    co_await Seconds{0.2f};
    object().SetLocalScale({});
    if (skillRange) skillRange->Deactive();
    ExplodeHarm();
    co_await Seconds{0.3f};
    HeadWord(EHeadWord::噗, object().position(), 0.2f);
    if (effect) effect->SetActive(false);
    Die(0);
  }

  void ExplodeHarm() {
    if (!burst || attackData->liveTime == 0 || EnemyService::Instance()->FightIsWon()) return;
    const float range = attackData->hitRange;
    for (Character* character : QVGraphic::GetColliderCharacterInOval(
             object().position(), range, range / QVConfig::ovalLWColliderRatio, {"Player", "ResourcePoint"}))
      character->BeATK(burst);
  }

  void SlowdownPlayer() {
    const auto players = PlayersAround(object().position(), attackData->hitRange);
    if (players.empty() || EnemyService::Instance()->FightIsWon()) return;
    const bool burns = harmInterval > kBurnInterval;
    if (burns) harmInterval = 0;
    for (RoleCharacter* player : players) {
      Afflict(*player, EBuff::减速);
      if (burns) player->DirectHarm(burn, CharacterId());
    }
  }

  // The parent's row for hit reactions; null: the slime dies when it lands.
  std::shared_ptr<BasicAttack> attackData;
  std::shared_ptr<BeAttackParam> burst;  // created at once, since the parent may die earlier
  int burn = 0;                          // harm of one burn
  float harmInterval = 0;
  Ref<SkillRange> skillRange;
  Ref<Object> meshGo;  // outline of the puddle for debugging
};

// --- States

class MiniLimerStateThrow : public StateSequent {
 public:
  void OnStart() override {
    StateSequent::OnStart();
    const auto* mini = static_cast<MiniLimer*>(roleCharacter);
    Run(IEMotion(mini->start, mini->landing));
  }

 private:
  Routine IEMotion(Vec3 from, Vec3 to) {
    roleCharacter->TriggerCollider(true);
    const std::function<void(float)> fly = [role = Ref(roleCharacter), from, to](float share) {
      if (role) role->object().SetPosition(Lerp(from, to, share));
    };
    co_await Animate(Clock::Game, kThrowSeconds, fly);
    roleCharacter->TriggerCollider(false);
    static_cast<MiniLimer*>(roleCharacter)->ActiveRole();
  }
};

class MiniLimerStateDead : public EnemyStateDead {
 public:
  void OnStart() override {
    roleCharacter->Log("切换到" + StateName() + "状态");
    static_cast<MiniLimer*>(roleCharacter)->HideRange();
    roleCharacter->object().SetActive(false);
  }
};

const StateTable& MiniLimer::States() const {
  static const StateTable kStates = {
      Enemy::kBaseStates,
      {8, "死亡", New<MiniLimerStateDead>},
      {12, "抛掷", New<MiniLimerStateThrow>, Motion::ByFacing(41)},
  };
  return kStates;
}

// --- The large slime

class Limer : public Enemy {
 public:
  bool poisonous = false;
  RECORD(Limer, poisonous)
  const StateTable& States() const override {
    static const StateTable kStates = {Enemy::kBaseStates,
                                       {8, "死亡", New<EnemyStateDead>, Motion::BySlant(8), {.sound = 140}}};
    return kStates;
  }

  // Creates one small slime in advance, so that the first hit does not stall the game.
  void OnAwake() override {
    Enemy::OnAwake();
    Object* made = GetMini();
    if (!made) return;
    made->SetActive(true);
    made->SetActive(false);
  }

  void BeATK(const std::shared_ptr<BeAttackParam>& hit) override {
    Enemy::BeATK(hit);
    if (!StoppedTime::IsOn()) ThrowMiniSlimer(*hit);
  }

  void ThrowMiniSlimer(const BeAttackParam& hit) {
    Object* made = GetMini();
    if (!ShowAt(made, object().position(), 0, 1)) return;
    const Vec3 to = hit.attacker ? hit.attacker->object().position() - object().position() : Vec3{};
    if (auto* mini = made->Get<MiniLimer>()) mini->Throw(*this, AngleOf(to.XY()));
  }

 private:
  Object* GetMini() const {
    GoCacheService& pools = *GoCacheService::Instance();
    return poisonous ? pools.GetMiniPlimer() : pools.GetMiniSlimer();
  }
};

}  // namespace QV
