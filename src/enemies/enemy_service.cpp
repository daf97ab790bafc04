#include "enemies/enemy_service.h"

#include <algorithm>

#include "actors/camp_attack.h"
#include "actors/character_model.h"
#include "actors/prop_character.h"
#include "app/input/input_service.h"
#include "app/input/input_sources.h"
#include "data/config/qv_config.h"
#include "data/enums/bearing.h"
#include "data/enums/characters.h"
#include "data/enums/enemies.h"
#include "data/enums/game.h"
#include "data/enums/maps.h"
#include "data/enums/rooms.h"
#include "data/enums/states.h"
#include "data/enums/story.h"
#include "data/save/save_data.h"
#include "data/save/save_service.h"
#include "data/save/setting_data.h"
#include "data/story/event_data.h"
#include "engine/assets/assets.h"
#include "engine/core/random.h"
#include "engine/core/world.h"
#include "engine/input/input.h"
#include "engine/physics/physics.h"
#include "engine/ui/pointer.h"
#include "framework/geometry/qv_graphic.h"
#include "fx/go_cache_service.h"
#include "player/hero/doll.h"
#include "player/partner/vod_eziz.h"
#include "player/player_service.h"
#include "story/flow/track_mgr.h"
#include "story/host/event_mgr.h"
#include "story/host/game_facade.h"
#include "story/world/scene_proxy.h"
#include "world/map_mgr.h"

namespace QV {

namespace {

// Seconds
constexpr float kBatchInterval = 0.5f, kCountdown = 2;
constexpr float kWatchInterval = 0.05f;
constexpr int kWatchesPerScan = 7;

}  // namespace

// --- The room's enemies

void EnemyService::InitEnemy(const MapEnemyConfig& roomConfig) {
  if (QVConfig::edittingMap || QVConfig::edittingSkill || QVConfig::edittingNpc) return;
  config = roomConfig;
  const EGameMap map = MapMgr::nowMapId;
  const bool revisit = enemyDic.contains(map) && QVConfig::runningMode != ERunningMode::测试演出;
  enemyDic[map];  // marks the room as visited
  const SaveData* save = SceneProxy::CurrentSave();
  if (map == EGameMap::Boss关卡巨鼠 && save && save->openData.mouseBossDead) return;
  if (FirstBatchEnemy(revisit)) secondBatch.Run(this, SecondBatchEnemy(revisit));
  if (config.isCycle) cycleBatch.Run(this, CycleBatchEnemy());
  monitor.Run(this, IEMonitor());
}

bool EnemyService::FirstBatchEnemy(bool revisit) {
  bool others = false;
  for (int i = 0; i < config.GetAllCount(); ++i) {
    const MapEnemyPoint& point = config.movePoints[i];
    if (point.enemyId == EEnemyId::None || (revisit && !IsRemembered(i))) continue;
    Remember(i);
    if (point.defaultBatch)
      LoadSingleEnemy(i, false);
    else
      others = true;
  }
  return others;
}

// Enemies of the second batch that had not appeared when the room was left still come on the next visit.
Routine EnemyService::SecondBatchEnemy(bool revisit) {
  std::vector<std::string> wanted;
  for (const MapEnemyPoint& point : config.movePoints)
    if (!point.defaultBatch)
      std::ranges::move(CharacterAssets(static_cast<int>(point.enemyId)), std::back_inserter(wanted));
  // Loads their assets in advance, so that the fight does not stall.
  const auto ahead = assets::LoadAhead(wanted);
  while (!MapMgr::MapIsValid || !CheckEnemyAllDead()) co_await Seconds{kBatchInterval};
  for (int i = 0; i < config.GetAllCount(); ++i) {
    const MapEnemyPoint& point = config.movePoints[i];
    if (point.enemyId == EEnemyId::None || point.defaultBatch || !IsRemembered(i)) continue;
    LoadSingleEnemy(i, true);
  }
}

Routine EnemyService::CycleBatchEnemy() {
  for (;; co_await Seconds{kBatchInterval})
    if (MapMgr::MapIsValid && CheckEnemyAllDead()) LoadBatchEnemy();
}

void EnemyService::LoadBatchEnemy() {
  for (int i = 0; i < config.GetAllCount(); ++i)
    if (config.movePoints[i].enemyId != EEnemyId::None) LoadSingleEnemy(i, true);
}

void EnemyService::LoadSingleEnemy(int movePoint, bool loadDelay) {
  if (movePoint < 0 || movePoint >= std::ssize(config.movePoints)) return;
  const MapEnemyPoint& point = config.movePoints[movePoint];
  Enemy* enemy = CreateEnemy(static_cast<int>(point.enemyId),
                             {point.position.x, point.position.y, QVConfig::mapZ}, movePoint);
  if (enemy && loadDelay) Run(LoadEnemyDelay(enemy));
}

Enemy* EnemyService::CreateEnemy(int enemyId, Vec3 place, std::optional<int> inList) {
  const int movePoint = inList.value_or(-1);
  if (movePoint >= std::ssize(config.movePoints)) return nullptr;
  auto operation = std::make_shared<CharacterOperation>();
  operation->characterId = enemyId;
  operation->direction = EDirection::下左;
  operation->level = movePoint < 0 ? 1 : std::max(config.movePoints[movePoint].level, 1);
  auto* enemy = dynamic_cast<Enemy*>(operation->Create(enemyId));
  if (!enemy) return nullptr;
  enemy->movePoint = movePoint;
  enemy->object().SetPosition(place);
  return enemy;
}

// Shows a countdown at the enemy's place before the enemy appears.
Routine EnemyService::LoadEnemyDelay(Ref<Enemy> enemy) {
  enemy->object().SetActive(false);
  const Ref<Object> countdown = GoCacheService::Instance()->GetEnemyCountDown();
  if (countdown) {
    countdown->SetPosition(enemy->object().position());
    countdown->SetActive(true);
  }
  co_await Seconds{kCountdown};
  if (enemy && enemy->sequentState != ERoleState::死亡) enemy->object().SetActive(true);
  if (countdown) countdown->SetActive(false);
}

bool EnemyService::IsRemembered(int movePoint) const {
  const auto* points = enemyDic.find(MapMgr::nowMapId);
  return points && std::find(points->begin(), points->end(), movePoint) != points->end();
}

void EnemyService::Remember(int movePoint) {
  if (!IsRemembered(movePoint)) enemyDic[MapMgr::nowMapId].push_back(movePoint);
}

const MapEnemyPoint* EnemyService::GetMovePoint(const Enemy& enemy) const {
  const bool known = enemy.movePoint >= 0 && enemy.movePoint < config.GetAllCount();
  return known ? &config.movePoints[enemy.movePoint] : nullptr;
}

void EnemyService::Resetting() {
  for (RoutineSlot* routine : {&secondBatch, &cycleBatch, &monitor}) routine->Stop();
  config = {};
  enemyList.clear();
  goldenSnitchList.clear();
  attackTargets.clear();
  governorNormal = mantaHuman = nullptr;
  totalEnemyCout = deadEnemyCount = diruAtkTargetIndex = 0;
  allowLockEnemy = SaveService::Instance()->settingData->autoLockEnemy;
}

// Keeps the enemies of one room while its story goes on there.
void EnemyService::ClearEnemyCache() {
  constexpr EGameMap kMiSiTeRoom = EGameMap::关卡2_5;
  const SaveData* save = SceneProxy::CurrentSave();
  const bool goesOn = save && !save->openData.miSiTeTransform &&
                      save->openData.CheckCharacterOpen(static_cast<int>(ENpcId::米斯特));
  const auto before = std::exchange(enemyDic, {});
  if (const auto* kept = goesOn ? before.find(kMiSiTeRoom) : nullptr) enemyDic[kMiSiTeRoom] = *kept;
}

// --- The battle area

Routine EnemyService::IEMonitor() {
  for (int watches = 0;; ++watches) {
    if (watches >= kWatchesPerScan && MapMgr::MapIsValid) {
      watches = 0;
      FindAttackTargets();
    }
    co_await Seconds{kWatchInterval};
  }
}

void EnemyService::FindAttackTargets() {
  attackTargets.clear();
  const auto hits = CastCircle(config.battleCenter.V2(), config.battleRange);
  for (RoleCharacter* role : QVGraphic::GetColliderRole(hits, {"Player"}))
    if (!role->isDead) attackTargets.push_back(role);
}

// --- Adding and removing

void EnemyService::AddEnemy(Enemy& enemy) {
  if (enemy.IsBonus()) return goldenSnitchList.push_back(&enemy);
  if (enemy.ignoreCounting) return;
  enemyList.push_back(&enemy);
  ++totalEnemyCout;
  if (MapMgr::currentMapType == EMapType::副本)
    GoCacheService::Instance()->InitEnemyGo(static_cast<int>(enemyList.size()));
}

// Ends what enemies have thrown or called down: it must not strike when the fight is over.
static void EndBlows() {
  for (CampAttack* blow : World::Get().All<CampAttack>())
    if (blow->object().tag != "Player") blow->Shatter();
  for (const PropCharacter* thrown : World::Get().All<PropCharacter>())
    if (thrown->object().tag != "Player") thrown->object().SetActive(false);
}

void EnemyService::RemoveEnemy(Enemy& enemy) {
  if (auto* points = enemyDic.find(MapMgr::nowMapId)) std::erase(*points, enemy.movePoint);
  if (std::erase(enemyList, &enemy) > 0) ++deadEnemyCount;
  const bool allDead = CheckEnemyAllDead();
  if (allDead) EndBlows();
  for (Enemy* other : Enemies())
    if (other->SupportTarget == &enemy) other->ChangeSupportTarget(nullptr);

  PlayerService& players = *PlayerService::Instance();
  for (Player* player : players.GetAllPlayer()) {
    if (player->ATKTarget != &enemy) continue;
    player->ChangeATKTarget(nullptr, true, true);
    const bool next = !allDead && allowLockEnemy && SaveService::Instance()->settingData->autoLockEnemy;
    if (next && player == players.VodEziz.get()) players.DiruDefaultATKTarget(nullptr);
  }

  TrackMgr* track = GameFacade::GetTrackMgr();
  if (!track) return;
  track->CheckMission(EMissionCondition::击杀某个怪物, {enemy.CharacterId()});
  if (!allDead || !secondBatch.Done()) return;
  track->CheckMission(EMissionCondition::击杀全部怪物, {});
  track->CheckFlow();
  GameFacade::GetMapMgr()->SetAllowLeaving();
}

void EnemyService::RemoveGolderSnitch(Enemy& enemy) { std::erase(goldenSnitchList, &enemy); }

void EnemyService::DeadAll() {
  for (const auto& enemy : std::vector(enemyList))
    if (enemy) enemy->Die(0);
  enemyList.clear();
}

// References to enemies that a story removed are null, and count as dead.
bool EnemyService::CheckEnemyAllDead() {
  return std::none_of(enemyList.begin(), enemyList.end(), [](const Ref<Enemy>& one) { return bool(one); });
}

bool EnemyService::FightIsWon() { return deadEnemyCount > 0 && CheckEnemyAllDead(); }

bool EnemyService::FightGoesOn() { return MapMgr::gameStatus == GameStatus::战斗 && !CheckEnemyAllDead(); }

void EnemyService::TimeStop(bool isStop) {
  MapMgr* map = GameFacade::GetMapMgr();
  if (!map) return;
  for (RoleCharacter* role : map->GetAllRole()) {
    auto* enemy = dynamic_cast<Enemy*>(role);
    if (!enemy) continue;
    if (enemy->Active())
      enemy->TimeStop(isStop);
    else if (!isStop && enemy->characterModel)
      enemy->characterModel->StandStill(false);  // it died during time stop, and still has to fall
  }
}

// --- Queries

Enemy* EnemyService::GetNearestEnemy(const Object* node) {
  return node ? Nearest(node->position(), node) : nullptr;
}

Enemy* EnemyService::GetNearestEnemy(Vec3 pos) { return Nearest(pos, nullptr); }

Enemy* EnemyService::Nearest(Vec3 place, const Object* except) const {
  Enemy* nearest = nullptr;
  float least = 0;
  for (const Ref<Enemy>& one : enemyList) {
    if (!one || !one->info || &one->object() == except) continue;
    const float distance = (one->object().position() - place).Length();
    if (nearest && distance >= least) continue;
    nearest = one.get();
    least = distance;
  }
  return nearest;
}

std::vector<Enemy*> EnemyService::Enemies() const {
  std::vector<Enemy*> enemies;
  for (const Ref<Enemy>& one : enemyList)
    if (one && one->info) enemies.push_back(one.get());
  return enemies;
}

std::vector<DistanceEnemy> EnemyService::GetSortedDistanceEnemyList(Vec3 center) {
  std::vector<DistanceEnemy> sorted;
  for (Enemy* enemy : Enemies()) sorted.push_back({Distance(enemy->object().position(), center), enemy});
  std::stable_sort(sorted.begin(), sorted.end(),
                   [](const DistanceEnemy& a, const DistanceEnemy& b) { return a.distance < b.distance; });
  return sorted;
}

Enemy* EnemyService::GetRandomEnemy(const Object* except) {
  std::vector<Enemy*> enemies = Enemies();
  std::erase_if(enemies, [except](const Enemy* one) { return &one->object() == except; });
  return enemies.empty() ? nullptr : RandomItem(enemies);
}

Enemy* EnemyService::GetLowestHPEnemy() {
  Enemy* lowest = nullptr;
  for (Enemy* enemy : Enemies())
    if (!lowest || enemy->info->attr.HP < lowest->info->attr.HP) lowest = enemy;
  return lowest;
}

int EnemyService::GetEnemyIndex(const Enemy* enemy) const {
  const auto enemies = Enemies();
  const auto found = std::find(enemies.begin(), enemies.end(), enemy);
  return found == enemies.end() ? -1 : static_cast<int>(found - enemies.begin());
}

bool EnemyService::CheckEnemyEffective(const Character* enemy) const {
  return enemy && GetEnemyIndex(dynamic_cast<const Enemy*>(enemy)) >= 0;
}

bool EnemyService::CheckTargetEffective(const Character* target) const {
  if (!target || dynamic_cast<const Doll*>(target)) return target;
  return std::any_of(attackTargets.begin(), attackTargets.end(),
                     [target](const Ref<RoleCharacter>& one) { return one.get() == target; });
}

std::vector<Enemy*> EnemyService::GetGoldenThiefes() const {
  MapMgr* map = GameFacade::GetMapMgr();
  std::vector<Enemy*> thieves;
  for (RoleCharacter* role : map ? map->GetAllRole() : std::vector<RoleCharacter*>{})
    if (auto* enemy = dynamic_cast<Enemy*>(role); enemy && enemy->IsBonus()) thieves.push_back(enemy);
  return thieves;
}

// --- Targets

Enemy* EnemyService::Step(int& index, int by) const {
  const auto enemies = Enemies();
  const int count = static_cast<int>(enemies.size());
  if (count == 0) return nullptr;
  index += by;
  if (index < 0 || index >= count) index = by > 0 ? 0 : count - 1;
  return enemies[index];
}

Enemy* EnemyService::GetNextDiruATK() { return Step(diruAtkTargetIndex, 1); }
Enemy* EnemyService::GetLastDiruATK() { return Step(diruAtkTargetIndex, -1); }
Enemy* EnemyService::GetNextVadATK() { return Step(vadAtkTargetIndex, 1); }
Enemy* EnemyService::GetLastVadATK() { return Step(vadAtkTargetIndex, -1); }

void EnemyService::ClearLocked() {
  for (Enemy* enemy : Enemies()) enemy->BeLocked(false);
}

void EnemyService::BeLocked(Enemy* enemy) {
  ClearLocked();
  if (!enemy) return;
  enemy->BeLocked(true);
  diruAtkTargetIndex = GetEnemyIndex(enemy);
}

void EnemyService::BeAimed(Enemy* enemy) {
  if (enemy) vadAtkTargetIndex = GetEnemyIndex(enemy);
}

// --- Mouse and touch

// Returns the nearest one within `reach`.
static Enemy* EnemyAt(Vec2 pixel, float reach) {
  const auto hits = CastCircle(QVConfig::ChangeScreenWordPos(pixel).XY(), reach);
  const auto enemies = QVGraphic::GetColliderCharacter(hits, {"Enemy"});
  return enemies.empty() ? nullptr : dynamic_cast<Enemy*>(enemies.front());
}

void EnemyService::OnUpdate() {
  if (enemyList.empty() && goldenSnitchList.empty()) return;
  if (!QVConfig::IsTouchMode()) return Point(EnemyAt(input::MousePosition(), 0));
  for (const input::Pointer& finger : input::Touches())
    if (finger.pressed && !pointers::FrontAt(finger.position)) Touch(finger.position);
}

void EnemyService::Touch(Vec2 pixel) {
  constexpr float kReach = 0.5f;  // enemies are narrower than thumbs
  if (Enemy* enemy = EnemyAt(pixel, kReach)) enemy->TouchBeTarget();
}

// While R is held, marks the enemy as a possible target.
void EnemyService::Point(Enemy* enemy) {
  if (enemy == pointed.get() || InputService::DisablePlayerInput()) return;
  const Ref<Enemy> left = std::exchange(pointed, enemy);
  if (left) left->BeLockedTip(false);
  if (enemy && KBMouseInput::GetR()) enemy->BeLockedTip(true);
}

}  // namespace QV
