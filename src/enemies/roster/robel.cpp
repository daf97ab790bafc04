// Robel: guards between his attacks. A hit on his guard starts a counterattack that reaches everywhere, after which
// he moves to his other stand. The places of his attacks depend on the stand.
#include "data/enums/equipment.h"
#include "data/enums/states.h"
#include "enemies/boss.h"
#include "enemies/enemy_ai.h"
#include "enemies/enemy_states.h"
#include "engine/core/random.h"
#include "framework/helper/qv_helper.h"
#include "fx/go_cache_service.h"

namespace QV {

namespace {

constexpr ERoleState kParried{103}, kRaiseGuard{104}, kGuard{105}, kCounter{202};

// A place where he stands, and the directions and distances of his attacks from there, in degrees and units.
struct Stand {
  Vec3 place;
  float triangle, triangleTurn;
  float flowers, flowersTurn, flowersSide;
};
constexpr Stand kStands[] = {{{-4.7f, 1.7f, 0}, -25, 0, -30, 0, 1},
                             {{7.5f, -5.5f, 0}, 155, 180, 150, -60, -1}};
constexpr float kTriangleDistance = 8, kFlowersDistance = 7;
constexpr float kFlowerRow[] = {-7, -4.3f, -1.6f, 1.1f, 3.8f};  // places along a line
constexpr float kFlowerLine = 30;                               // degrees: direction of that line
constexpr float kFlowerSize = 1.7f;

}  // namespace

class Robel : public Boss {
 public:
  RECORD(Robel)
  int stand = 0;  // index in kStands

  Vec3 FromStand(float angle, float distance) const {
    const Vec3 place = kStands[stand].place + Vec3(Direction(angle) * distance);
    const Object* room = object().parent();
    return room ? room->ToWorld(place) : place;
  }

  void ChangePos() {
    stand = 1 - stand;
    object().SetLocalPosition(kStands[stand].place);
  }

  // He is pushed by hits, but nothing pulls or carries him.
  void Carry(Vec3 to) override {}

  const StateTable& States() const override;

  void OnAwake() override {
    Boss::OnAwake();
    object().SetLocalPosition(kStands[stand].place);
  }

  bool IsFree() const override { return Boss::IsFree() || sequentState == kGuard; }

  bool ForbiddenStateChange(ERoleState newState) override {
    if (sequentState != kGuard) return Boss::ForbiddenStateChange(newState);
    return !QVHelper::IsSkill(newState) && newState != ERoleState::闲置 && newState != ERoleState::死亡 &&
           newState != ERoleState::被攻击 && newState != kParried;
  }

  BeAttackedDirection HandleDefend(const Character* attacker) override {
    if (sequentState != kGuard) return Boss::HandleDefend(attacker);
    SetSequentState(kParried);
    return BeAttackedDirection::None;
  }
};

// --- Guard

class RobelStateWXCounterAttack : public EnemyStateSkill {
 public:
  void NextState() override { roleCharacter->Run(ShowEffect()); }

 private:
  Routine ShowEffect() {
    Blast(GoCacheService::Instance()->GetWuXinCounterAttack(), {0, 0, roleCharacter->object().position().z});
    co_await Seconds{0.2f};
    if (roleCharacter->isDead) co_return;
    static_cast<Robel*>(roleCharacter)->ChangePos();
    Idle();
  }
};

class RobelAIDefend : public AIDefend {
 public:
  void OnStart() override {
    AIDefend::OnStart();
    aiRole->SetSequentState(kRaiseGuard);
  }
};

// --- Attacks

// An attack at a distance; it goes on when he is hit meanwhile, and ends with his death.
class RobelStateAfar : public EnemyStateSkill {
 public:
  void OnStart() override {
    EnemyStateSkill::OnStart();
    roleCharacter->Run(ShowRange());
  }

 private:
  virtual Routine ShowRange() = 0;
};

class RobelStateTriangle : public RobelStateAfar {
  Routine ShowRange() override {
    const auto& robel = static_cast<const Robel&>(*roleCharacter);
    const Stand& stand = kStands[robel.stand];
    const Vec3 place = robel.FromStand(stand.triangle, kTriangleDistance);
    co_await Seconds{0.5f};
    if (roleCharacter->isDead) co_return;
    Blast(GoCacheService::Instance()->GetTriangleAttack(), place, stand.triangleTurn);
    co_await Seconds{0.5f};
    Idle();
  }
};

// Hits four of five places in a row; one is safe.
class RobelStateHuaLiu : public RobelStateAfar {
  Routine ShowRange() override {
    const auto& robel = static_cast<const Robel&>(*roleCharacter);
    const Stand& stand = kStands[robel.stand];
    const Vec3 middle = robel.FromStand(stand.flowers, kFlowersDistance);
    std::vector<Vec3> places;
    for (const float along : kFlowerRow) places.push_back(middle + Vec3(Direction(kFlowerLine) * along));
    places.erase(places.begin() + Random(0, static_cast<int>(places.size())));
    GoCacheService& pools = *GoCacheService::Instance();
    for (const Vec3 place : places) ShowAt(pools.GetHuaLiuRange(), place);
    co_await Seconds{1};
    if (roleCharacter->isDead) co_return;
    for (const Vec3 place : places)
      if (Object* flower = Blast(pools.GetHuaLiuAttack(), place, stand.flowersTurn))
        flower->SetLocalScale(Vec3{stand.flowersSide, 1, 1} * kFlowerSize);
    Idle();
  }
};

class RobelStateDead : public EnemyStateDead {
 public:
  void OnStart() override {
    if (!roleCharacter->isDead) Boss::Teach(RoleStateHongLian::疾风, 1);
    EnemyStateDead::OnStart();
  }
};

const StateTable& Robel::States() const {
  static const StateTable kStates = {
      Enemy::kBaseStates,
      {8, "死亡", New<RobelStateDead>, Motion::BySlant(13), {.sound = kFall}},
      {101, "虚弱", New<EnemyStateSkill>, Motion::ByAttackAngle(13), {.endless = true}},
      {102, "时停", New<EnemyStateSkill>, Motion::ByAttackAngle(12)},
      {kParried,
       "无心受击",
       New<EnemyStateSkill>,
       Motion::ByAttackAngle(11),
       {.sound = 114, .next = kCounter}},
      {kRaiseGuard,
       "无心入防",
       New<EnemyStateSkill>,
       Motion::ByAttackAngle(41),
       {.sound = 108, .next = kGuard}},
      {kGuard, "无心防御", New<EnemyStateSkill>, Motion::ByAttackAngle(14), {.endless = true}},
      {kCounter, "无心反击", New<RobelStateWXCounterAttack>, Motion::ByAttackAngle(42), {.sound = kWindUp}},
      {204, "三角", New<RobelStateTriangle>, Motion::ByAttackAngle(43), {.sound = kHeavyWindUp, .far = 50}},
      {205, "花流", New<RobelStateHuaLiu>, Motion::ByAttackAngle(44), {.sound = kHeavyWindUp, .far = 50}},
      {206, "半月", New<EnemyStateSkill>, Motion::ByAttackAngle(45), {.sound = kWindUp, .near = 1}},
      {EAIBehaviour::防御, New<RobelAIDefend>},
      {New<EnemyPacedAIPolicy, EAIBehaviour::防御>},
  };
  return kStates;
}

}  // namespace QV
