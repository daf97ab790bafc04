// Kian: opens with a leap. After two swings of his chain or spins, he pulls all players to him or leaps again.
#include "enemies/boss.h"
#include "enemies/enemy_ai.h"
#include "enemies/enemy_states.h"
#include "engine/core/world.h"
#include "framework/helper/qv_helper.h"

namespace QV {

namespace {
constexpr ERoleState kChain{201}, kPull{202}, kLandslide{203}, kWindmill{204};
constexpr float kPullGap = 2, kPullSeconds = 0.3f;
constexpr double kSpinHitInterval = 1;  // seconds between two hits on the same player
enum Spin { kStarts = 511, kSpins, kEnds };
}  // namespace

class KianStateChainPull : public EnemyStateSkill {
 public:
  void OnStart() override {
    EnemyStateSkill::OnStart();
    pulls = true;
  }

  void HandleHarm(const std::vector<Character*>& targets) override {
    if (!pulls) return EnemyStateSkill::HandleHarm(targets);
    const Vec3 to = roleCharacter->object().position() + Vec3(Direction(attackAngle) * kPullGap);
    for (Character* target : targets)
      if (QVHelper::IsPlayer(target->CharacterId())) roleCharacter->Run(PullPlayer(target, to));
  }

  void NextState() override {
    if (!std::exchange(pulls, false)) return EnemyStateSkill::NextState();
    Show(44);
  }

 private:
  Routine PullPlayer(Ref<Character> player, Vec3 to) {
    const Vec3 from = player->object().position();
    const std::function<void(float)> move = [player, from, to](float share) {
      if (player) player->Carry(Lerp(from, to, share));
    };
    co_await Animate(Clock::Game, kPullSeconds, move);
  }

  bool pulls = true;  // false: he strikes after the pull
};

class KianStateLandslideAttack : public EnemyStateLeap {
 public:
  void OnStart() override {
    EnemyStateLeap::OnStart();
    motion = 41;
  }

  void NextState() override {
    if (motion == 43) return EnemyStateLeap::NextState();
    Show(++motion);
  }

 private:
  int motion = 41;  // of the take-off, the fall and the strike
};

// Spins to the place that the target had at the start, and hits players near him.
class KianStateWindMill : public EnemyStateSkill {
 public:
  void OnStart() override {
    EnemyStateSkill::OnStart();
    spin = kStarts;
    hitDic.clear();
  }

  void NextState() override {
    if (spin == kEnds) return EnemyStateSkill::NextState();
    if (spin != kStarts) return;
    spin = kSpins;
    skillTimeCount = 0;
    Show(kSpins);
    DashTo(TargetPlace(), {.seconds = std::max(skill->attackDuration, kFixedStep), .flies = true});
    EnableCombat(true);
  }

  void OnSkill() override {
    EnemyStateSkill::OnSkill();
    if (spin != kSpins) return;
    if (skillTimeCount > skill->attackDuration) Show(spin = kEnds);
    MoveHit();
  }

  void MoveHit() {
    const double now = World::Get().GameTime();
    std::erase_if(hitDic, [now](const auto& hit) { return now - hit.second >= kSpinHitInterval; });
    for (RoleCharacter* player : PlayersAround(roleCharacter->object().position(), attackRange))
      if (hitDic.try_emplace(player->CharacterId(), now).second) HandleHarm({player});
  }

 private:
  Spin spin = kStarts;
  std::map<int, double> hitDic;  // game time of the last hit, by character
};

class KianAICombat : public EnemyAICombat {
 public:
  ERoleState ChooseSkill() override {
    const bool either = QVHelper::Probability(50);
    if (combatCount == 0 || combatCount == 1) {
      ++combatCount;
      return either ? kChain : kWindmill;
    }
    return std::exchange(combatCount, 0) > 0 && either ? kPull : kLandslide;
  }

 private:
  int combatCount = -1;
};

class Kian : public Boss {
 public:
  RECORD(Kian)
  const StateTable& States() const override {
    static const StateTable kStates = {
        Enemy::kBaseStates,
        {kChain, "锁链攻击", New<EnemyStateSkill>, Motion::BySlant(46), {.sound = kWindUp}},
        {kPull, "锁链拉取", New<KianStateChainPull>, Motion::BySlant(45), {.sound = kWindUp}},
        {kLandslide, "崩山击", New<KianStateLandslideAttack>, Motion::BySlant(41), {.sound = kHeavyWindUp}},
        {kWindmill,
         "大风车",
         New<KianStateWindMill>,
         Motion::Always(EMotion(kStarts)),
         {.sound = kHeavyWindUp}},
        {EAIBehaviour::战斗, New<KianAICombat>},
        {New<EnemyPacedAIPolicy, EAIBehaviour::跑位>},
    };
    return kStates;
  }
};

}  // namespace QV
