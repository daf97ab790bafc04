// The gang of smugglers.
#include "actors/character_model.h"
#include "data/enums/bearing.h"
#include "data/enums/states.h"
#include "data/save/save_data.h"
#include "enemies/enemy.h"
#include "enemies/enemy_ai.h"
#include "enemies/enemy_states.h"
#include "enemies/thrown.h"
#include "engine/core/random.h"
#include "framework/helper/qv_helper.h"
#include "fx/go_cache_service.h"
#include "story/operations/express_mgr.h"
#include "story/world/scene_proxy.h"

namespace QV {

namespace {
constexpr float kLungeLength = 1;
constexpr float kOffsetUnit = 0.02f;  // on each axis, a throw lands 10 to 14 of these beside its target
constexpr float kPipeDelay = 1;
constexpr auto kPipeThrow = ERoleState::技能3;
constexpr StateRules kBlow{.sound = kWindUp, .near = 50, .far = 50};
}  // namespace

// --- Strikes with a pipe, and throws it after a miss.

class SmugglePipeStateSkill1 : public EnemyStateSkill {
 public:
  void HandleHarm(const std::vector<Character*>& targets) override {
    EnemyStateSkill::HandleHarm(targets);
    for (Character* target : targets) {
      auto* role = dynamic_cast<RoleCharacter*>(target);
      if (role && role->sequentState == ERoleState::被攻击 && !role->CheckInvicible() &&
          Random(0.0f, 1.0f) < skill->attackProbability)
        Stun(*role, 0);
    }
  }
};

class SmugglePipeStateSkill2 : public EnemyStateDash {
 public:
  void OnStart() override {
    EnemyStateSkill::OnStart();
    const Vec3 way = roleCharacter->Towards(TargetPlace()) * kLungeLength;
    DashTo(roleCharacter->object().position() + way,
           {.seconds = 2 * kFrameSeconds, .passes = true, .idleAfter = true});
  }
};

class SmugglePipeStateSkill3 : public EnemyStateSkill {
 public:
  void OnStart() override {
    EnemyStateSkill::OnStart();
    releaseFlag = false;
    roleCharacter->ShowExpress(ECharacterExpress::感叹号红);
  }

  // Starts the motion after a short wait.
  void OnMotion() override {
    if (releaseFlag) EnemyStateSkill::OnMotion();
  }

  void MyUpdate() override {
    EnemyStateSkill::MyUpdate();
    if (releaseFlag || timeCount <= kPipeDelay) return;
    releaseFlag = true;
    FaceAttackTarget();
    OnMotion();
  }

  void OnClipEvent(std::string_view name, const Value& argument) override {
    if (name == "ThrowPipe") DropPipe(argument.As<std::string>());
  }

  void DropPipe(const std::string& posStr) {
    const CharacterModel* model = roleCharacter->characterModel.get();
    if (!model) return;
    const Vec3 offset = QVHelper::TranslatePosString(posStr, static_cast<int>(roleCharacter->directionX));
    Object* pipe = GoCacheService::Instance()->GetPipe();
    if (pipe) pipe->SetLocalScale(Vec3{1, 1, 1} * model->modelScale);
    Shoot(pipe, model->object().position() + offset * model->modelScale, roleCharacter->GetTargetAngle(),
          FixedHarm());
  }

 private:
  bool releaseFlag = false;
};

// True when his last blow with the pipe hit nobody.
static bool HasMissed(const RoleCharacter& man) {
  const bool struck = man.lastSkill == ERoleState::技能1 || man.lastSkill == ERoleState::技能2;
  return struck && !man.lastHitFlag;
}

class SmugglePipeAIPolicy : public EnemyRestlessAIPolicy {
 public:
  void AIDecision(Character* nowTarget) override {
    PATCHABLE(SmugglePipeAIPolicy::AIDecision, nowTarget);
    if (!HasMissed(*enemy)) return EnemyRestlessAIPolicy::AIDecision(nowTarget);
    enemy->SetAI(EAIBehaviour::战斗);
    SetAttackInterval(0, true);
  }
};

class SmugglePipeAICombat : public EnemyAICombat {
 public:
  ERoleState ChooseSkill() override { return HasMissed(*aiRole) ? kPipeThrow : EnemyAICombat::ChooseSkill(); }
};

class SmugglePipe : public Enemy {
 public:
  RECORD(SmugglePipe)
  const StateTable& States() const override {
    static const StateTable kStates = {
        Enemy::kBaseStates,
        {41, "技能1", New<SmugglePipeStateSkill1>, Motion::ByFacing(41), kBlow},
        {42, "技能2", New<SmugglePipeStateSkill2>, Motion::ByFacing(42), kBlow},
        {43, "技能3", New<SmugglePipeStateSkill3>, Motion::ByFacing(43), {.sound = kWindUp, .hitSound = 137}},
        {EAIBehaviour::战斗, New<SmugglePipeAICombat>},
        {New<SmugglePipeAIPolicy>},
    };
    return kStates;
  }
};

// --- With a wooden shield; its second skill stuns.

class SmuggleShieldStateSkill2 : public EnemyStateSkill {
 public:
  void HandleHarm(const std::vector<Character*>& targets) override {
    EnemyStateSkill::HandleHarm(targets);
    for (Character* target : targets)
      if (auto* role = dynamic_cast<RoleCharacter*>(target)) Stun(*role, skill->harmTime);
  }
};

// Stands with the shield raised.
class SmuggleShieldStateIdle : public StateIdle {
 public:
  void OnMotion() override { PlayMotion(row->motion); }
};

class SmuggleShield : public Enemy {
 public:
  RECORD(SmuggleShield)
  const StateTable& States() const override {
    static const StateTable kStates = {
        Enemy::kBaseStates,
        {1, "闲置", New<SmuggleShieldStateIdle>, Motion::BySlant(11)},
        {41, "技能1", New<EnemyStateSkill>, Motion::ByFacing(41), kBlow},
        {42, "技能2", New<SmuggleShieldStateSkill2>, Motion::ByFacing(42), kBlow},
    };
    return kStates;
  }
};

// --- Throwers: a bomb near a target, or medicine near another enemy.

class SmuggleThrow : public EnemyStateSkill {
 public:
  void OnStart() override {
    const Character* whom = Whom();
    targetPos.reset();
    if (whom) targetPos = QVHelper::GetPosWithOffset(whom->GetColliderPos(), kOffsetUnit);
    if (targetPos) roleCharacter->UpdateMoveDirection(*targetPos);
    EnemyStateSkill::OnStart();
  }

  // Called by the clip at the moment of the throw.
  void EnableCombat(bool flag) override {
    if (!flag || !targetPos) return;
    HandleChart(false);
    Sound();
    Throw(*targetPos);
  }

  void HandleChart(bool hitFlag) override { DrawWay(skill->hitRange, {1, 0, 0, 1}); }

 protected:
  virtual Character* Whom() const = 0;
  virtual void Throw(Vec3 to) = 0;

  // Draws the range for debugging.
  void DrawWay(float length, const Color& color) const {
    constexpr float kWidth = 0.1f;
    OutlineBox(roleCharacter->object().name + StateName(), roleCharacter->object().position(),
               {length, kWidth}, attackAngle, color);
  }

 private:
  std::optional<Vec3> targetPos;
};

class SmuggleBombStateSkill1 : public SmuggleThrow {
  Character* Whom() const override { return roleCharacter->ATKTarget.get(); }
  void Throw(Vec3 to) override {
    Object* bomb = ShowAt(GoCacheService::Instance()->GetBomb(), roleCharacter->object().position());
    if (bomb) bomb->GetOrAdd<EnemyBomb>()->Init(to, *roleCharacter, *skill);
  }
};

class SmuggleSupportStateSkill1 : public SmuggleThrow {
  void HandleChart(bool hitFlag) override { DrawWay(5, {0, 1, 0, 1}); }
  Character* Whom() const override { return roleCharacter->SupportTarget.get(); }
  void Throw(Vec3 to) override {
    Object* bottle =
        ShowAt(GoCacheService::Instance()->GetMedicalBottle(), roleCharacter->object().position());
    if (bottle) bottle->GetOrAdd<MedicalBottle>()->Init(to, *skill);
  }
};

// The healer comments when a player comes near.
class SmuggleSupportAIConfront : public AIConfront {
 public:
  void OnStart() override {
    AIConfront::OnStart();
    if (ExpressMgr* faces = GameFacade::GetExpressMgr())
      faces->HitMurmurExpress(EMurmurExpressOpenType::治疗走私犯触发逃脱逻辑时触发, {&aiRole->object()});
  }
};

class SmuggleBomb : public Enemy {
 public:
  RECORD(SmuggleBomb)
  const StateTable& States() const override {
    static const StateTable kStates = {
        Enemy::kBaseStates,
        {41, "技能1", New<SmuggleBombStateSkill1>, Motion::ByFacing(41), {.sound = kWindUp}}};
    return kStates;
  }
};

class SmuggleSupport : public Enemy {
 public:
  RECORD(SmuggleSupport)
  const StateTable& States() const override {
    static const StateTable kStates = {
        Enemy::kBaseStates,
        {41, "技能1", New<SmuggleSupportStateSkill1>, Motion::ByFacing(41), {.sound = kWindUp}},
        {EAIBehaviour::对峙, New<SmuggleSupportAIConfront>},
        {New<EnemySupportAIPolicy>},
    };
    return kStates;
  }
};

// Their captain. His death is stored for the story.
class MiSiTe : public Enemy {
 public:
  RECORD(MiSiTe)

  void Die(int attackerId) override {
    if (SaveData* save = SceneProxy::CurrentSave()) save->openData.miSiTeDead = true;
    Enemy::Die(attackerId);
  }
};

}  // namespace QV
