// The rat of the sewers: dashes through everybody on its way. In the giant rat's room, dead rats are replaced as long
// as she lives.
#include "actors/running_time.h"
#include "data/enums/enemies.h"
#include "data/enums/rooms.h"
#include "data/save/save_data.h"
#include "enemies/enemy.h"
#include "enemies/enemy_service.h"
#include "enemies/enemy_states.h"
#include "engine/graphics/sprite_renderer.h"
#include "story/world/scene_proxy.h"
#include "world/map_mgr.h"

namespace QV {

class MouseStateSkill1 : public EnemyStateSkill {
 public:
  void OnStart() override {
    EnemyStateSkill::OnStart();
    Lunge({.seconds = skill->attackDuration, .idleAfter = true});
  }

  void EnableCombat(bool flag) override {
    EnemyStateSkill::EnableCombat(flag);
    if (flag) HandleChart(false);
  }
};

class Mouse : public Enemy {
 public:
  RECORD(Mouse)
  const StateTable& States() const override {
    static const StateTable kStates = {
        Enemy::kBaseStates,
        {8, "死亡", New<EnemyStateDead>, Motion::BySlant(8), {.sound = kFall}},
        {41, "技能1", New<MouseStateSkill1>, Motion::ByFacing(41), {.sound = 146}},
    };
    return kStates;
  }

  void Die(int attackerId) override {
    Enemy::Die(attackerId);
    SaveData* save = SceneProxy::CurrentSave();
    if (MapMgr::nowMapId != EGameMap::Boss关卡巨鼠 || !save || save->openData.mouseBossDead) return;
    Run(FadeAway());
    const auto isRat = [](const Ref<Enemy>& one) { return one && one->enemyId != EEnemyId::巨鼠; };
    EnemyService& enemies = *EnemyService::Instance();
    if (std::ranges::none_of(enemies.enemyList, isRat)) enemies.LoadBatchEnemy();
  }

 private:
  // Removes the body, since many bodies would hide the living rats.
  Routine FadeAway() {
    constexpr float kLyingSeconds = 5, kFadeSeconds = 1;
    co_await RunningTime(kLyingSeconds);
    std::vector<Ref<SpriteRenderer>> parts;
    for (auto* part : object().InChildren<SpriteRenderer>()) parts.emplace_back(part);
    const std::function<void(float)> fade = [parts](float share) {
      for (const auto& part : parts)
        if (part) part->color.a = 1 - share;
    };
    co_await RunningTime(kFadeSeconds, fade);
    object().SetActive(false);
  }
};

}  // namespace QV
