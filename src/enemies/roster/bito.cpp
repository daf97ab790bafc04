// Bito: shoots from afar and leaves a trap, jumps back from near players, and sometimes marks the weakest player.
#include "actors/character_model.h"
#include "data/enums/fighting.h"
#include "data/enums/maps.h"
#include "data/enums/states.h"
#include "data/world/map_data.h"
#include "enemies/boss.h"
#include "enemies/enemy_ai.h"
#include "enemies/enemy_states.h"
#include "engine/core/random.h"
#include "framework/helper/qv_helper.h"
#include "framework/helper/text.h"
#include "fx/go_cache_service.h"
#include "player/player.h"
#include "player/player_service.h"
#include "world/map_mgr.h"

namespace QV {

namespace {
constexpr ERoleState kLock{101}, kTrap{102}, kVolley{202};
constexpr Vec3 kChestOffset{0, 0.6f, 0};
constexpr int kTrapSpread = 30;               // degrees
constexpr float kTrapNear = 2, kTrapFar = 3;  // units from him
}  // namespace

class Bito : public Boss {
 public:
  RECORD(Bito)
  Ref<Player> lockPlayer;  // the marked player: takes more harm, and is his target
  float lockStayTime = 0;

  void SetLock(Player* target, float lockTime) {
    RoleInfo* book = lockPlayer ? lockPlayer->GetInfo() : nullptr;
    if (book && target != lockPlayer.get()) book->DeleteBuff(EBuff::加伤, *lockPlayer);
    if (target) Afflict(*target, EBuff::加伤);
    lockPlayer = target;
    lockStayTime = lockTime;
  }

  const StateTable& States() const override;

  // He may use a skill during a jump.
  bool ForbiddenStateChange(ERoleState newState) override {
    if (sequentState == ERoleState::闪避 && QVHelper::IsSkill(newState)) return false;
    return Boss::ForbiddenStateChange(newState);
  }

  RoleCharacter* GetATKTarget(bool excludeNowTarget) override {
    return lockPlayer ? lockPlayer.get() : Boss::GetATKTarget(excludeNowTarget);
  }
};

// --- Skills

class BitoStateDodge : public EnemyStateSkill {
 public:
  void OnStart() override {
    EnemyStateSkill::OnStart();
    Dodge(roleCharacter->GetDefaultAngle() + 180, {.idleAtWalls = false, .halts = true});
  }

  void NextState() override {
    if (Random(0.0f, 1.0f) <= skill->attackProbability) return roleCharacter->SetSequentState(kVolley);
    EnemyStateSkill::NextState();
  }
};

// Fires the shots listed in its clip's event: "x,y;angle|x,y;angle".
class BitoStateShootingRandom : public EnemyStateSkill {
 public:
  void OnClipEvent(std::string_view name, const Value& argument) override {
    if (name != "BitoShooting" || !roleCharacter->characterModel) return;
    const auto hit = Harm();
    const CharacterModel& model = *roleCharacter->characterModel;
    const auto shots = argument.As<std::string>();
    if (shots.empty()) return;
    for (const std::string_view shot : Split(shots, '|')) {
      const auto parts = Split(shot, ';');
      const Vec3 offset = QVHelper::TransVector3(std::string(parts[0]));
      const float angle = parts.size() > 1 ? QVHelper::TransVector3(std::string(parts[1])).x : 0;
      Shoot(GoCacheService::Instance()->GetShootingBullet(),
            model.object().position() + offset * model.modelScale, angle, hit);
    }
  }
};

// A sight follows the target; he fires at its place.
class BitoStateShootingSingle : public EnemyStateSkill {
 public:
  void OnStart() override {
    EnemyStateSkill::OnStart();
    roleCharacter->SetInvincible(true);
  }

  void OnClipEvent(std::string_view name, const Value& argument) override {
    const Character* target = roleCharacter->ATKTarget.get();
    if (name == "BitoAim" && target)
      aimGo = ShowOn(GoCacheService::Instance()->GetAimNormal(), &target->object(), kChestOffset);
  }

  bool HandleHit() override {
    const Vec3 from = PartPlace("辅助位置");
    const float angle = aimGo ? AngleOf((aimGo->position() - from).XY()) : attackAngle;
    Shoot(GoCacheService::Instance()->GetShootingBullet(), from, angle, Harm());
    return false;
  }

  void NextState() override { roleCharacter->SetSequentState(kTrap); }

  void OnStop() override {
    EnemyStateSkill::OnStop();
    roleCharacter->SetInvincible(false);
    PutAway(aimGo);
  }

 private:
  Ref<Object> aimGo;
};

class BitoStateTrap : public EnemyStateSkill {
 public:
  void NextState() override {
    const float angle = attackAngle + static_cast<float>(Random(-kTrapSpread, kTrapSpread));
    const auto trap = std::make_shared<MapResourcePoint>();
    trap->resourceType = EResourceType::陷阱;
    trap->trapType = ETrapType::赤纹陷阱;
    trap->position =
        SVector2(roleCharacter->object().position().XY() + Direction(angle) * Random(kTrapNear, kTrapFar));
    MapMgr::CreateResource(trap);
    EnemyStateSkill::NextState();
  }
};

class BitoStateLock : public EnemyStateSkill {
 public:
  void NextState() override {
    static_cast<Bito*>(roleCharacter)
        ->SetLock(PlayerService::Instance()->GetLowerHpPlayer(), skill->stayTime);
    EnemyStateSkill::NextState();
  }
};

// --- AI

class BitoAIPolicy : public EnemyPacedAIPolicy {
 public:
  BitoAIPolicy() : EnemyPacedAIPolicy(EAIBehaviour::跑位) {}

  void ThinkFunction() override {
    EnemyPacedAIPolicy::ThinkFunction();
    auto& bito = static_cast<Bito&>(*enemy);
    if (bito.lockPlayer) {
      bito.lockStayTime -= timeBar;
      if (bito.lockStayTime >= 0) return;
      bito.SetLock(nullptr, 0);
      lockTimeCount = 0;
      return;
    }
    lockTimeCount += timeBar;
    if (lockTimeCount <= aiSetting.stayTime || !bito.IsAIFree()) return;
    bito.SetSequentState(kLock);
    lockTimeCount = 0;
  }

 private:
  float lockTimeCount = 0;  // seconds since the last mark ended
};

const StateTable& Bito::States() const {
  static const StateTable kStates = {
      Enemy::kBaseStates,
      {46, "闪避", New<BitoStateDodge>, Motion::BySlant(10), {.sound = 107, .near = 1}},
      {kLock, "锁敌", New<BitoStateLock>, Motion::BySlant(11), {.sound = kHeavyWindUp}},
      {kTrap, "设陷", New<BitoStateTrap>, Motion::BySlant(12)},
      {201, "单射", New<BitoStateShootingSingle>, Motion::BySlant(41), {.far = 1}},
      {kVolley, "乱射", New<BitoStateShootingRandom>, Motion::Always(EMotion(511)), {.sound = kHeavyWindUp}},
      {New<BitoAIPolicy>},
  };
  return kStates;
}

}  // namespace QV
