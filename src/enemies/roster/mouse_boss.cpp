// The giant rat: jumps and shakes the ground around her. When she dies, her rats die too, and none come back.
#include "data/save/save_data.h"
#include "enemies/boss.h"
#include "enemies/enemy_service.h"
#include "enemies/enemy_states.h"
#include "fx/go_cache_service.h"
#include "story/world/scene_proxy.h"

namespace QV {

namespace {
constexpr float kSmashSize = 3;  // size of the effect per unit of attack range
}

class MouseBossStateJump : public EnemyStateSkill {
 public:
  bool HandleHit() override {
    ShowAt(GoCacheService::Instance()->GetAttackMouseGround(), roleCharacter->object().position(), 0,
           attackRange * kSmashSize);
    return EnemyStateSkill::HandleHit();
  }
};

class MouseBoss : public Boss {
 public:
  RECORD(MouseBoss)
  const StateTable& States() const override {
    static const StateTable kStates = {
        Enemy::kBaseStates,
        {8, "死亡", New<EnemyStateDead>, Motion::BySlant(8), {.sound = kFall}},
        {201,
         "跳砸",
         New<MouseBossStateJump>,
         Motion::BySlant(41),
         {.sound = kHeavyWindUp, .near = 1, .far = 1}},
    };
    return kStates;
  }

  // Characters can never pass through her.
  void TriggerCollider(bool flag) override {}

  void Die(int attackerId) override {
    Boss::Die(attackerId);
    if (SaveData* save = SceneProxy::CurrentSave()) save->openData.mouseBossDead = true;
    EnemyService::Instance()->DeadAll();
  }
};

}  // namespace QV
