// The thugs of the antelope guild. The boy dashes around his target and strikes from five sides; the girl throws a
// dart that hovers over the target and returns to her.
#include "actors/prop_character.h"
#include "data/enums/states.h"
#include "enemies/enemy.h"
#include "enemies/enemy_ai.h"
#include "enemies/enemy_states.h"
#include "engine/core/random.h"
#include "engine/core/world.h"
#include "fx/go_cache_service.h"
#include "player/stopped_time.h"

namespace QV {

namespace {
constexpr float kAngles[] = {60, -60, 30, -30, 0};  // degrees from the line between the target and him
constexpr Vec3 kHoverOffset{0, 0.6f, 0};

// The dart.
constexpr float kHarmRadius = 2, kHarmInterval = 0.5f;  // units, seconds
constexpr int kHitsToRepel = 4;
constexpr float kRepelDistance = 20, kArrivalDistance = 0.01f;
}  // namespace

// --- The boy

class AntelopeBoyStateCombat : public EnemyStateSkill {
 public:
  void OnStart() override {
    EnemyStateSkill::OnStart();
    PassOthers();
    targetPos = ShortOfTarget(1);
  }

  void OnParam(const StartData& data) override { Take(data, 0, targetPos); }

  void EnableCombat(bool flag) override {
    EnemyStateSkill::EnableCombat(flag);
    if (flag) DashTo(targetPos, {.seconds = 2 * kFrameSeconds, .passes = true});
  }

  bool HandleHit() override {
    EnableCombat(false);
    FaceAttackTarget();
    attackAngle = roleCharacter->GetTargetAngle();
    return EnemyStateSkill::HandleHit();
  }

 private:
  Vec3 targetPos;
};

class AntelopeBoyAIPolicy : public EnemyAttackAIPolicy {
 public:
  AntelopeBoyAIPolicy() { autoStatic = false; }

  // Does not interrupt his series of strikes.
  void AIDecision(Character* nowTarget) override {
    PATCHABLE(AntelopeBoyAIPolicy::AIDecision, nowTarget);
    if (enemy->aiState != EAIBehaviour::战斗) EnemyAttackAIPolicy::AIDecision(nowTarget);
  }
};

class AntelopeBoyAICombat : public AICombat {
 public:
  void OnStart() override {
    AICombat::OnStart();
    posArr.clear();
    const auto target = aiRole->GetTargetPos();
    if (!target) return aiRole->SetAI(EAIBehaviour::静止);
    const float toSelf = AngleOf(-aiRole->Towards(*target).XY());
    for (const float side : kAngles) posArr.insert(posArr.begin(), *target + Vec3(Direction(toSelf + side)));
    second = Random(0, 2);
  }

  void MyUpdate() override {
    AICombat::MyUpdate();
    if (!aiRole->IsFree()) return;
    if (posArr.empty()) return aiRole->SetAI(EAIBehaviour::静止);
    const Vec3 from = posArr.back();
    posArr.pop_back();
    second = !second;
    aiRole->SetSequentState(second ? ERoleState::技能2 : ERoleState::技能1, {from});
  }

  void OnEnd() override {
    AICombat::OnEnd();
    posArr.clear();
  }

 private:
  std::vector<Vec3> posArr;  // places still to strike from; the next one is the last
  bool second = false;       // the next strike is 技能2
};

class AntelopeBoy : public Enemy {
 public:
  RECORD(AntelopeBoy)
  const StateTable& States() const override {
    static const StateTable kStates = {
        Enemy::kBaseStates,
        {41, "技能1", New<AntelopeBoyStateCombat>, Motion::BySlant(41), {.sound = kWindUp, .unturned = true}},
        {42, "技能2", New<AntelopeBoyStateCombat>, Motion::BySlant(42), {.sound = kWindUp, .unturned = true}},
        {EAIBehaviour::战斗, New<AntelopeBoyAICombat>},
        {New<AntelopeBoyAIPolicy>},
    };
    return kStates;
  }
};

// --- The dart. Four hits during time stop send it away.

class AntelopeDart : public PropCharacter {
 public:
  RECORD(AntelopeDart)

  void Shooting(Enemy& who, Vec3 targetPos, const EnemySkill& enemySkill,
                const std::shared_ptr<BeAttackParam>& hit) {
    shooter = &who;
    aim = targetPos;
    liveTime = enemySkill.stayTime;
    moveSpeed = enemySkill.propSpeed;
    beAttackParam = hit;
    PlayMotion(static_cast<EMotion>(1), 1);
  }

  void OnAwake() override {
    PropCharacter::OnAwake();
    arrowGo = object().Find("箭头");
  }

  void OnUpdate() override {
    PropCharacter::OnUpdate();
    if (beAttackCount >= kHitsToRepel) way = Way::Off;
    if (way != Way::Off) Hurt();  // also during time stop
    if (StoppedTime::IsOn()) return;
    if (way == Way::Out && liveTimeCount > liveTime) way = Way::Back;
    if (way == Way::Back) {
      if (!shooter) return object().SetActive(false);
      aim = shooter->object().position();
    }
    object().SetPosition(MoveToward(object().position(), aim, moveSpeed * FrameTime()));
    if (way != Way::Out && Distance(object().position(), aim) <= kArrivalDistance) object().SetActive(false);
  }

  void BeATK(const std::shared_ptr<BeAttackParam>& hit) override {
    if (!StoppedTime::IsOn() || ++beAttackCount != kHitsToRepel) return;
    const Vec3 direction = hit->attacker ? hit->attacker->Towards(object().position()) : Vec3{1, 0, 0};
    aim = object().position() + direction * kRepelDistance;
    if (!arrowGo) return;
    arrowGo->SetActive(true);
    arrowGo->SetAngle(AngleOf(direction.XY()));
  }

  void DifferentCamp(Character& character) override {}
  void Other(const std::string& tag, Object& node) override {}

 private:
  void Hurt() {
    harmInterval += FrameTime();
    if (harmInterval <= kHarmInterval || !beAttackParam) return;
    harmInterval = 0;
    for (RoleCharacter* player : PlayersAround(object().position(), kHarmRadius))
      player->DirectHarm(beAttackParam->attackValue, CharacterId());
  }

  enum class Way { Out, Back, Off };
  Way way = Way::Out;
  Vec3 aim;
  Ref<Enemy> shooter;
  Ref<Object> arrowGo;  // shows the direction after it was struck away
  float moveSpeed = 0, harmInterval = 0;
  int beAttackCount = 0;
};

// --- The girl

class AntelopeGirlStateSkill1 : public EnemyStateSkill {
 public:
  bool HandleHit() override {
    const Character* target = roleCharacter->ATKTarget.get();
    if (!target) return false;
    roleCharacter->FaceToRole(target);
    Sound();
    Object* dart = ShowAt(GoCacheService::Instance()->GetAntelopeDart(), PartPlace("辅助位置"));
    if (auto* flies = dart ? dart->Get<AntelopeDart>() : nullptr)
      flies->Shooting(static_cast<Enemy&>(*roleCharacter), target->object().position() + kHoverOffset, *skill,
                      FixedHarm());
    return false;
  }
};

class AntelopeGirl : public Enemy {
 public:
  RECORD(AntelopeGirl)
  const StateTable& States() const override {
    static const StateTable kStates = {
        Enemy::kBaseStates,
        {41, "技能1", New<AntelopeGirlStateSkill1>, Motion::ByFacing(41), {.sound = kWindUp}}};
    return kStates;
  }
};

}  // namespace QV
