#include "fx/go_cache_service.h"

#include <optional>

#include "app/host/game.h"
#include "app/resources/resource_mgr.h"
#include "app/scenes/scene_manager.h"
#include "data/config/qv_config.h"
#include "data/enums/characters.h"
#include "data/enums/players.h"
#include "data/enums/screens.h"
#include "engine/assets/assets.h"
#include "engine/assets/template.h"
#include "engine/core/log.h"
#include "engine/core/world.h"
#include "framework/geometry/qv_graphic.h"
#include "framework/helper/qv_helper.h"
#include "framework/timer_service.h"
#include "fx/pool.h"
#include "player/hero/doll.h"
#include "ui/screen/ui_service.h"
#include "world/map_mgr.h"

namespace QV {

// On every lent object: destroys it when it is deactivated.
class DestroyedWhenInactive : public Component {
 public:
  RECORD(DestroyedWhenInactive)
  void OnDisable() override {
    if (!object().activeSelf()) Destroy(&object());
  }
};

namespace {

// The parent of new objects: a folder below the scene's "GoCache", or one of these.
enum Place { UiRoot = -3, MapRoot, NoParent };

struct Size : Vec3 {
  constexpr Size(float all) : Vec3(all, all, all) {}
  constexpr Size(Vec3 sides) : Vec3(sides) {}
};

struct PoolSetup {
  const char* path;
  int folder;
  Size size;
  std::optional<Vec3> place = {};
};

using enum ECacheFolder;
constexpr PoolSetup kSetups[] = {
#define POOL(getter, folder, path, component, ...) {path, static_cast<int>(folder), __VA_ARGS__},
    POOLS(POOL)
#undef POOL
};

PoolSetup SetupOf(std::size_t pool) {
  if (pool < std::size(kSetups)) return kSetups[pool];
  return {AllPools().at(pool - std::size(kSetups))->path.c_str(), static_cast<int>(道具夹), 0};
}

// Templates of all that may appear in the middle of play: lent objects, loot and the box that presents it, screens.
std::vector<std::string> PathsShownInPlay() {
  std::vector<std::string> paths{"Animation/地图/物品/掉落物", "Prefabs/UI/UIMask", "Prefabs/UI/RadarBig",
                                 "Prefabs/UI/RadarSmall"};
  for (std::size_t pool = 0; pool < std::size(kSetups) + AllPools().size(); ++pool)
    paths.push_back(SetupOf(pool).path);
  for (const auto& screen : enumNames(UIName()).Members()) paths.push_back("Prefabs/UI/" + screen.name);
  return paths;
}

}  // namespace

std::shared_ptr<Template> PatternOf(const std::string& path) {
  auto pattern = ResourceMgr::Load<Template>(path);
  if (!pattern) LogOnce("没有缓存资源：" + path);
  return pattern;
}

// --- FollowTarget

void FollowTarget::Follow(Object* target, Vec3 offset) {
  target_ = target;
  offset_ = offset;
  OnLateUpdate();
}

void FollowTarget::OnLateUpdate() {
  if (target_) object().SetPosition(target_->position() + offset_);
}

// --- Pools

#define POOL(getter, ...)              \
  Object* GoCacheService::getter() {   \
    PATCHABLE(GoCacheService::getter); \
    return Get(k##getter);             \
  }
POOLS(POOL)
#undef POOL

GoCacheService::Store& GoCacheService::StoreOf(std::size_t pool) {
  if (stores.empty()) stores.resize(std::size(kSetups) + AllPools().size());
  return stores.at(pool);
}

Object* GoCacheService::Get(std::size_t pool) {
  MakeAhead(pool, 1);
  auto& [ahead, lent, pattern] = StoreOf(pool);
  if (ahead.empty()) return nullptr;
  std::erase_if(lent, [](const Ref<Object>& one) { return !one; });
  lent.push_back(ahead.back());
  ahead.pop_back();
  return lent.back().get();
}

void GoCacheService::MakeAhead(std::size_t pool, int count) {
  auto& [ahead, lent, pattern] = StoreOf(pool);
  std::erase_if(ahead, [](const Ref<Object>& one) { return !one; });
  if (!pattern) pattern = PatternOf(SetupOf(pool).path);
  while (pattern && std::ssize(ahead) < count) {
    Object* fresh = pattern->Make(nullptr, false);
    fresh->Add<DestroyedWhenInactive>();
    Place(*fresh, pool);
    ahead.push_back(fresh);
  }
}

void GoCacheService::Place(Object& fresh, std::size_t pool) {
  const PoolSetup setup = SetupOf(pool);
  if (setup.folder == MapRoot) {
    if (MapMgr* map = GameFacade::GetMapMgr()) fresh.SetParent(map->nowMapTrans.get());
  } else if (setup.folder == UiRoot) {
    fresh.SetParent(UIService::Instance()->UiRoot());
  } else if (setup.folder != NoParent) {
    fresh.SetParent(GetCacheParent(static_cast<ECacheFolder>(setup.folder)));
  }
  if (setup.size != Vec3()) fresh.SetLocalScale(setup.size);
  if (setup.place) fresh.SetLocalPosition(*setup.place);
}

Object* GoCacheService::GetCacheGo(List& list) {
  for (auto one = list.begin(); one != list.end();) {
    if (!*one)
      one = list.erase(one);
    else if ((*one)->activeSelf())
      ++one;
    else
      return one->get();
  }
  return nullptr;
}

void GoCacheService::ClearAndDestroyList(List& list) {
  for (const Ref<Object>& one : std::exchange(list, {}))
    if (one) Destroy(one.get());
}

Object* GoCacheService::GetCacheParent(ECacheFolder folder) {
  const auto* manager = Game::Get()->RetrieveMediator<GameSceneManager>(SceneManager::NAME);
  Object* root = manager ? manager->goCacheParent.get() : nullptr;
  if (!root || folder == ECacheFolder::None) return root;
  Object* known = root->Find(nameOf(folder));
  return known ? known : NewObject(nameOf(folder), root);
}

void GoCacheService::RecycleGo(Object* go) {
  if (go) go->SetActive(false);
}

void GoCacheService::ClearAll() {
  if (!ahead) ahead = assets::LoadAhead(PathsShownInPlay());
  for (Store& store : stores) {
    ClearAndDestroyList(store.ahead);
    ClearAndDestroyList(store.lent);
  }
  for (const Doll* doll : Dolls()) Destroy(&doll->object());
  dollList.clear();
}

// --- Pools that a creature's own file declares

static std::vector<const Pool*>& Registered() {
  static std::vector<const Pool*> all;
  return all;
}

Pool::Pool(std::string path, std::string component)
    : path(std::move(path)),
      component(std::move(component)),
      number(std::size(kSetups) + Registered().size()) {
  Registered().push_back(this);
  PATCHABLE_NEW(Pool, this->path, this->component);
}

Object* Pool::Get() const { return GoCacheService::Instance()->Get(number); }

const std::vector<const Pool*>& AllPools() { return Registered(); }

// --- Dolls

std::vector<Doll*> GoCacheService::Dolls() {
  std::vector<Doll*> dolls;
  for (const Ref<Doll>& doll : dollList)
    if (doll) dolls.push_back(doll.get());
  return dolls;
}

void GoCacheService::InitDoll(int index) {
  if (GetDollByIndex(index)) return;
  const auto pattern = PatternOf("Prefabs/Characters/Prop/娃娃");
  if (!pattern) return;
  Object* made = pattern->Make(GetCacheParent(ECacheFolder::娃娃夹), false);
  made->name = "娃娃" + std::to_string(index);
  dollList.push_back(made->GetOrAdd<Doll>());
  dollList.back()->dollIndex = index;
}

bool GoCacheService::CheckDollAvailable() { return std::ranges::any_of(Dolls(), &Doll::usable); }

Doll* GoCacheService::GetDoll() {
  Doll* last = nullptr;
  for (Doll* doll : Dolls()) {
    const bool ready = doll->usable && !doll->object().activeSelf();
    if (ready && doll->dollIndex > (last ? last->dollIndex : 0)) last = doll;
  }
  return last;
}

Doll* GoCacheService::GetDollByIndex(int index) {
  const auto dolls = Dolls();
  const auto found = std::ranges::find(dolls, index, &Doll::dollIndex);
  return found == dolls.end() ? nullptr : *found;
}

std::vector<Doll*> GoCacheService::GetDollActive() {
  auto dolls = Dolls();
  std::erase_if(dolls, [](const Doll* doll) { return !doll->object().activeSelf(); });
  return dolls;
}

// --- Chosen by what it is for

Object* GoCacheService::GetBeAttackEffect(EBeAttackEffect effectType, Object* followTarget,
                                          Vec3 followOffset) {
  const auto pick = [&]() -> Object* {
    switch (effectType) {
      case EBeAttackEffect::飞鸟:
        return GetBeAttackByFeiNiao();
      case EBeAttackEffect::疾风:
        return GetBeAttackByJiFeng();
      case EBeAttackEffect::锁链:
        return GetBeAttackByChain();
      case EBeAttackEffect::气剑:
        return GetBeAttackByQiJian();
      case EBeAttackEffect::狙击:
        return GetBeAttackByJuJi();
      case EBeAttackEffect::钉枪:
        return GetBeAttackByNailGun();
      default:
        return GetBeAttackDefault();
    }
  };
  Object* effect = pick();
  if (effect) effect->GetOrAdd<FollowTarget>()->Follow(followTarget, followOffset);
  return effect;
}

Object* GoCacheService::GetSkillRange(int characterId) {
  return characterId == static_cast<int>(EPropId::娃娃) || QVHelper::IsPlayer(characterId)
             ? GetIndicatorPlayer()
             : GetIndicatorEnemy();
}

Object* GoCacheService::GetSmokeShell(int type) {
  return type == 1 ? GetSmokeBomb1() : type == 2 ? GetSmokeBomb2() : nullptr;
}

Object* GoCacheService::GetDollRange(int line) {
  return line == 1 ? GetDollRangeA() : line == 2 ? GetDollRangeB() : nullptr;
}

void GoCacheService::InitPlayerGo(int playerId) {
  if (playerId == static_cast<int>(EPlayerId::红莲)) {
    for (const PoolNumber pool : {kGetAttackJiFeng, kGetAttackFeiNiaoCharge, kGetAttackFeiNiao})
      MakeAhead(pool, 1);
  } else if (playerId == static_cast<int>(EPlayerId::瓦德)) {
    // The first hit must not wait for these.
    for (const PoolNumber pool : {kGetShootingEffectGun, kGetBeAttackByNailGun, kGetNumber})
      MakeAhead(pool, 1);
  }
}

void GoCacheService::InitEnemyGo(int enemies) {
  enemies = std::min(enemies, 200);
  MakeAhead(kGetBeAttackDefault, enemies);
  MakeAhead(kGetNumber, 2 * enemies);
  MakeAhead(kGetKe, enemies);
}

// --- In one line

Object* ShowAt(Object* effect, Vec3 place, float angle, float size) {
  if (!effect) return nullptr;
  effect->SetPosition(place);
  effect->SetLocalRotation(Quat::AboutZ(angle));
  if (size != 0) effect->SetLocalScale({size, size, size});
  effect->SetActive(true);
  return effect;
}

Object* OutlineOval(const std::string& name, Vec3 center, float radiusX, float radiusY, const Color& color) {
  if (!QVConfig::chartEnable) return nullptr;
  return QVGraphic::DrawMeshOval(GoCacheService::Instance()->GetCacheParent(ECacheFolder::None), name, center,
                                 radiusX, radiusY, color);
}

Object* OutlineBox(const std::string& name, Vec3 start, Vec2 size, float angle, const Color& color) {
  if (!QVConfig::chartEnable) return nullptr;
  return QVGraphic::DrawMeshRectangle(GoCacheService::Instance()->GetCacheParent(ECacheFolder::None), name,
                                      start, size.x, size.y, angle, color);
}

Object* ShowOn(Object* effect, Object* target, Vec3 offset, float angle, float size) {
  if (!effect || !target) return nullptr;
  effect->GetOrAdd<FollowTarget>()->Follow(target, offset);
  return ShowAt(effect, target->position() + offset, angle, size);
}

void PutAway(Ref<Object>& effect) {
  if (const Ref<Object> shown = std::exchange(effect, nullptr)) shown->SetActive(false);
}

}  // namespace QV
