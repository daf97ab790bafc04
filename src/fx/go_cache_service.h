// Lends the short-lived objects that fights show: sparks, words, markers, arrows (all are in pool_catalogue.h).
//
//   if (Object* spark = GoCacheService::Instance()->GetAttackHold()) {
//     spark->SetPosition(place);
//     spark->SetActive(true);
//   }
//
// or, in one line,
//
//   ShowAt(GoCacheService::Instance()->GetAttackHold(), place);
//
// A lent object has one holder. It comes inactive, as its template and the catalogue define it, and is destroyed when
// it is deactivated: every Ref to it is empty then. When a template cannot be loaded, this is logged once, and the
// getter returns null.
#pragma once

#include <string>
#include <vector>

#include "actors/be_attack_param.h"
#include "engine/math/vector.h"
#include "framework/singleton.h"
#include "fx/pool_catalogue.h"

namespace engine {
class Template;
}

namespace QV {

class Doll;

// Folders below the scene's "GoCache".
NAMED_ENUM(ECacheFolder, None = 0, 攻击夹, 受击夹, 射击夹, Buff夹, 血刻夹, 道具夹, UI夹, 物理夹, 环境夹,
           时灵夹, 娃娃夹, 罗贝尔夹, 角色夹)

enum PoolNumber : std::size_t {
#define POOL(getter, ...) k##getter,
  POOLS(POOL)
#undef POOL
};

// Keeps its object at the place of another one.
class FollowTarget : public Component {
 public:
  RECORD(FollowTarget)
  void Follow(Object* target, Vec3 offset);
  void OnLateUpdate() override;

 private:
  Ref<Object> target_;
  Vec3 offset_;
};

// Shows a lent effect and returns it; does nothing for null. Size 0 keeps the effect's own size.
Object* ShowAt(Object* effect, Vec3 place, float angle = 0, float size = 0);
// The same, but the effect follows the target.
Object* ShowOn(Object* effect, Object* target, Vec3 offset = {}, float angle = 0, float size = 0);
// Deactivates a lent effect and clears the reference, which may be empty.
void PutAway(Ref<Object>& effect);

// Draws a range for testers; null unless QVConfig::chartEnable is set.
Object* OutlineOval(const std::string& name, Vec3 center, float radiusX, float radiusY,
                    const Color& color = {0, 0, 1, 1});
// The same for a rectangle that begins at `start`, size.x long in the direction of the angle and size.y wide.
Object* OutlineBox(const std::string& name, Vec3 start, Vec2 size, float angle, const Color& color);

// Loads the template of a lent object; null, and logged once, when that fails.
std::shared_ptr<engine::Template> PatternOf(const std::string& path);

class GoCacheService : public SingletonComponent<GoCacheService> {
 public:
  RECORD(GoCacheService)

#define POOL(getter, ...) Object* getter();
  POOLS(POOL)
#undef POOL

  Object* GetBeAttackEffect(EBeAttackEffect effectType, Object* followTarget, Vec3 followOffset);
  Object* GetSkillRange(int characterId);  // the player's marker or the enemies'
  Object* GetSmokeShell(int type);         // 1 or 2
  Object* GetDollRange(int line);          // 1 or 2
  void InitPlayerGo(int playerId);         // makes the effects of that player's weapons ahead
  void InitEnemyGo(int enemies);           // makes sparks and numbers ahead, for hits on so many enemies
  // Makes objects until `count` are ready to be lent: MakeAhead(kGetBomb, 3).
  void MakeAhead(std::size_t pool, int count);

  // --- The hero's dolls, by their numbers
  void InitDoll(int index);  // makes the doll unless it exists
  bool CheckDollAvailable();
  Doll* GetDoll();  // the next one to throw, or null
  Doll* GetDollByIndex(int index);
  std::vector<Doll*> GetDollActive();

  Object* Get(std::size_t pool);  // called by the getters of the catalogue
  // Null without a game scene.
  Object* GetCacheParent(ECacheFolder folder);
  void RecycleGo(Object* go);
  void ClearAll();  // destroys all lent and ready objects, but keeps the templates for the next room

  // --- For a caller's own list: GetCacheGo returns the first inactive object, or null, and removes destroyed ones.
  using List = std::vector<Ref<Object>>;
  Object* GetCacheGo(List& list);
  void ClearAndDestroyList(List& list);

 private:
  struct Store {  // one for each row of the catalogue, then one for each Pool
    List ahead, lent;
    std::shared_ptr<Template> pattern;
  };
  Store& StoreOf(std::size_t pool);
  void Place(Object& fresh, std::size_t pool);
  std::vector<Store> stores;
  std::shared_ptr<void> ahead;  // keeps the assets that were loaded ahead
  std::vector<Ref<Doll>> dollList;
  std::vector<Doll*> Dolls();  // that still exist
};
extern template class SingletonComponent<GoCacheService>;

}  // namespace QV
