#include "enemies/enemy_service.h"

#include <algorithm>

#include "engine/core/log.h"

namespace QV {

REGISTER(EnemyService)

void EnemyService::InitEnemy(const MapEnemyConfig& config) {
  PATCHABLE(EnemyService::InitEnemy, config);
  NotBuilt("EnemyService::InitEnemy");
}

void EnemyService::Resetting() {
  PATCHABLE(EnemyService::Resetting);
  enemyList.clear();
  totalEnemyCout = 0;
}

void EnemyService::ClearEnemyCache() {
  PATCHABLE(EnemyService::ClearEnemyCache);
  NotBuilt("EnemyService::ClearEnemyCache");
}

void EnemyService::AddEnemy(Enemy& enemy) {
  PATCHABLE(EnemyService::AddEnemy, enemy);
  enemyList.push_back(&enemy);
  ++totalEnemyCout;
}

void EnemyService::RemoveEnemy(Enemy& enemy) {
  PATCHABLE(EnemyService::RemoveEnemy, enemy);
  std::erase_if(enemyList, [&](const Ref<Enemy>& one) { return !one || one == &enemy; });
}

bool EnemyService::CheckEnemyAllDead() {
  PATCHABLE(EnemyService::CheckEnemyAllDead);
  return std::none_of(enemyList.begin(), enemyList.end(), [](const Ref<Enemy>& one) { return bool(one); });
}

Enemy* EnemyService::GetNearestEnemy(const Object* node) {
  PATCHABLE_OVERLOAD(Enemy * (EnemyService::*)(const Object*), EnemyService::GetNearestEnemy, node);
  return node ? Nearest(node->position(), node) : nullptr;
}

Enemy* EnemyService::GetNearestEnemy(Vec3 pos) {
  PATCHABLE_OVERLOAD(Enemy * (EnemyService::*)(Vec3), EnemyService::GetNearestEnemy, pos);
  return Nearest(pos, nullptr);
}

Enemy* EnemyService::Nearest(Vec3 place, const Object* except) const {
  Enemy* nearest = nullptr;
  float least = 0;
  for (const Ref<Enemy>& one : enemyList) {
    if (!one || &one->object() == except) continue;
    const float distance = (one->object().position() - place).Length();
    if (nearest && distance >= least) continue;
    nearest = one.get();
    least = distance;
  }
  return nearest;
}

}  // namespace QV
