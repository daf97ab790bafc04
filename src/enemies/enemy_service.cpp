#include "enemies/enemy_service.h"

#include <algorithm>

#include "data/config/qv_config.h"
#include "data/save/save_service.h"
#include "data/save/setting_data.h"
#include "data/story/event_data.h"
#include "engine/core/random.h"
#include "engine/core/world.h"
#include "fx/go_cache_service.h"
#include "player/player_service.h"
#include "story/flow/track_mgr.h"
#include "story/host/event_mgr.h"
#include "world/map_mgr.h"

namespace QV {

REGISTER(EnemyService)

namespace {
constexpr float kBatchInterval = 0.5f, kCountdown = 2;  // seconds
}

void EnemyService::InitEnemy(const MapEnemyConfig& config) {
  PATCHABLE(EnemyService::InitEnemy, config);
  if (QVConfig::edittingMap || QVConfig::edittingSkill || QVConfig::edittingNpc) return;
  if (LoadBatch(config.movePoints, true)) secondBatch.Run(this, SecondBatchEnemy(config.movePoints));
}

bool EnemyService::LoadBatch(const Points& points, bool first) {
  PATCHABLE(EnemyService::LoadBatch, points, first);
  bool others = false;
  for (int i = 0; i < static_cast<int>(points.size()); ++i) {
    const MapEnemyPoint& point = points[i];
    if (point.enemyId == EEnemyId::None || killed[MapMgr::nowMapId].contains(i)) continue;
    if (point.defaultBatch != first) {
      others = true;
      continue;
    }
    Enemy* enemy = CreateEnemy(point);
    if (!enemy) continue;
    enemy->movePoint = i;
    if (!first) Run(LoadEnemyDelay(enemy));
  }
  return others;
}

Routine EnemyService::SecondBatchEnemy(Points points) {
  PATCHABLE_ROUTINE(EnemyService::SecondBatchEnemy, points);
  while (!MapMgr::MapIsValid || !CheckEnemyAllDead()) co_await Seconds{kBatchInterval};
  LoadBatch(points, false);
}

Enemy* EnemyService::CreateEnemy(const MapEnemyPoint& point) {
  PATCHABLE(EnemyService::CreateEnemy, point);
  auto operation = NewEvent<CharacterOperation>();
  operation->characterId = static_cast<int>(point.enemyId);
  operation->direction = EDirection::下左;
  operation->level = std::max(point.level, 1);
  operation->InitPosition = SVector3(point.position.x, point.position.y, 0);
  return dynamic_cast<Enemy*>(GameFacade::GetEventMgr()->CreateCharacter(*operation));
}

// A countdown stands in its place first.
Routine EnemyService::LoadEnemyDelay(Ref<Enemy> enemy) {
  PATCHABLE_ROUTINE(EnemyService::LoadEnemyDelay, enemy);
  enemy->object().SetActive(false);
  const Ref<Object> countdown = GoCacheService::Instance()->GetEnemyCountDown();
  if (countdown) {
    countdown->SetPosition(enemy->object().position());
    countdown->SetActive(true);
  }
  co_await Seconds{kCountdown};
  if (enemy) enemy->object().SetActive(true);
  if (countdown) countdown->SetActive(false);
}

void EnemyService::Resetting() {
  PATCHABLE(EnemyService::Resetting);
  secondBatch.Stop();
  enemyList.clear();
  totalEnemyCout = diruAtkTargetIndex = 0;
  allowLockEnemy = SaveService::Instance()->settingData->autoLockEnemy;
}

void EnemyService::ClearEnemyCache() {
  PATCHABLE(EnemyService::ClearEnemyCache);
  killed.clear();
}

void EnemyService::AddEnemy(Enemy& enemy) {
  PATCHABLE(EnemyService::AddEnemy, enemy);
  enemyList.push_back(&enemy);
  ++totalEnemyCout;
}

void EnemyService::RemoveEnemy(Enemy& enemy) {
  PATCHABLE(EnemyService::RemoveEnemy, enemy);
  std::erase_if(enemyList, [&](const Ref<Enemy>& one) { return !one || one == &enemy; });
  if (enemy.movePoint >= 0) killed[MapMgr::nowMapId].insert(enemy.movePoint);
  for (Player* player : PlayerService::Instance()->GetAllPlayer())
    if (player->ATKTarget == &enemy) player->ChangeATKTarget(nullptr, true, true);
  TrackMgr* track = GameFacade::GetTrackMgr();
  if (!track) return;
  track->CheckMission(EMissionCondition::击杀某个怪物, {enemy.CharacterId()});
  if (!CheckEnemyAllDead() || !secondBatch.Done()) return;
  track->CheckMission(EMissionCondition::击杀全部怪物, {});
  track->CheckFlow();
  GameFacade::GetMapMgr()->SetAllowLeaving();
}

void EnemyService::DeadAll() {
  PATCHABLE(EnemyService::DeadAll);
  for (const auto& enemy : std::vector(enemyList))
    if (enemy) enemy->Die(0);
  enemyList.clear();
}

bool EnemyService::CheckEnemyAllDead() {
  PATCHABLE(EnemyService::CheckEnemyAllDead);
  return std::none_of(enemyList.begin(), enemyList.end(), [](const Ref<Enemy>& one) { return bool(one); });
}

Enemy* EnemyService::GetNearestEnemy(const Object* node) {
  PATCHABLE_OVERLOAD(Enemy * (EnemyService::*)(const Object*), EnemyService::GetNearestEnemy, maybe(node));
  return node ? Nearest(node->position(), node) : nullptr;
}

Enemy* EnemyService::GetNearestEnemy(Vec3 pos) {
  PATCHABLE_OVERLOAD(Enemy * (EnemyService::*)(Vec3), EnemyService::GetNearestEnemy, pos);
  return Nearest(pos, nullptr);
}

Enemy* EnemyService::Nearest(Vec3 place, const Object* except) const {
  PATCHABLE(EnemyService::Nearest, place, maybe(except));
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

std::vector<Enemy*> EnemyService::Enemies() const {
  PATCHABLE(EnemyService::Enemies);
  std::vector<Enemy*> enemies;
  for (const Ref<Enemy>& one : enemyList)
    if (one) enemies.push_back(one.get());
  return enemies;
}

std::vector<DistanceEnemy> EnemyService::GetSortedDistanceEnemyList(Vec3 center) {
  PATCHABLE(EnemyService::GetSortedDistanceEnemyList, center);
  std::vector<DistanceEnemy> sorted;
  for (Enemy* enemy : Enemies()) sorted.push_back({Distance(enemy->object().position(), center), enemy});
  std::stable_sort(sorted.begin(), sorted.end(),
                   [](const DistanceEnemy& a, const DistanceEnemy& b) { return a.distance < b.distance; });
  return sorted;
}

Enemy* EnemyService::GetRandomEnemy(const Object* except) {
  PATCHABLE(EnemyService::GetRandomEnemy, maybe(except));
  std::vector<Enemy*> enemies = Enemies();
  std::erase_if(enemies, [except](const Enemy* one) { return &one->object() == except; });
  return enemies.empty() ? nullptr : enemies[Random(0, static_cast<int>(enemies.size()))];
}

Enemy* EnemyService::GetLowestHPEnemy() {
  PATCHABLE(EnemyService::GetLowestHPEnemy);
  Enemy* lowest = nullptr;
  for (Enemy* enemy : Enemies())
    if (enemy->info && (!lowest || enemy->info->attr.HP < lowest->info->attr.HP)) lowest = enemy;
  return lowest;
}

int EnemyService::GetEnemyIndex(const Enemy* enemy) const {
  PATCHABLE(EnemyService::GetEnemyIndex, maybe(enemy));
  const auto enemies = Enemies();
  const auto found = std::find(enemies.begin(), enemies.end(), enemy);
  return found == enemies.end() ? -1 : static_cast<int>(found - enemies.begin());
}

bool EnemyService::CheckEnemyEffective(const Character* enemy) const {
  PATCHABLE(EnemyService::CheckEnemyEffective, maybe(enemy));
  return enemy && GetEnemyIndex(dynamic_cast<const Enemy*>(enemy)) >= 0;
}

void EnemyService::TimeStop(bool isStop) {
  PATCHABLE(EnemyService::TimeStop, isStop);
  for (const Ref<Enemy>& one : std::vector(enemyList))  // released, some die
    if (one) one->TimeStop(isStop);
}

// --- Targets

Enemy* EnemyService::Step(int& index, int by) const {
  PATCHABLE(EnemyService::Step, index, by);
  const auto enemies = Enemies();
  const int count = static_cast<int>(enemies.size());
  if (count == 0) return nullptr;
  index += by;
  if (index < 0 || index >= count) index = by > 0 ? 0 : count - 1;
  return enemies[index];
}

#define STEP(Name, index, by)      \
  Enemy* EnemyService::Name() {    \
    PATCHABLE(EnemyService::Name); \
    return Step(index, by);        \
  }
STEP(GetNextDiruATK, diruAtkTargetIndex, 1)
STEP(GetLastDiruATK, diruAtkTargetIndex, -1)
STEP(GetNextVadATK, vadAtkTargetIndex, 1)
STEP(GetLastVadATK, vadAtkTargetIndex, -1)
#undef STEP

void EnemyService::ClearLocked() {
  PATCHABLE(EnemyService::ClearLocked);
  for (Enemy* enemy : Enemies()) enemy->BeLocked(false);
}

void EnemyService::BeLocked(Enemy* enemy) {
  PATCHABLE(EnemyService::BeLocked, maybe(enemy));
  ClearLocked();
  if (!enemy) return;
  enemy->BeLocked(true);
  diruAtkTargetIndex = GetEnemyIndex(enemy);
}

void EnemyService::BeAimed(Enemy* enemy) {
  PATCHABLE(EnemyService::BeAimed, maybe(enemy));
  if (enemy) vadAtkTargetIndex = GetEnemyIndex(enemy);
}

}  // namespace QV
