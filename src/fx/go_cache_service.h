// Hands out the short-lived things that fights show: sparks, words, markers, arrows (all of them in pool_catalogue.h).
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
// What is lent has one holder: it comes inactive and as its template and the catalogue say, and is gone for good when it
// is switched off. From then on every Ref to it tests empty. What cannot be loaded is logged once, and the answer is null.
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

// Stays at another object's place.
class FollowTarget : public Component {
 public:
  RECORD(FollowTarget)
  void Follow(Object* target, Vec3 offset);
  void OnLateUpdate() override;

 private:
  Ref<Object> target_;
  Vec3 offset_;
};

// Shows an effect that was lent; null, it does nothing. Size 0 leaves it as it came. Both give the effect back.
Object* ShowAt(Object* effect, Vec3 place, float angle = 0, float size = 0);
// It stays with that object.
Object* ShowOn(Object* effect, Object* target, Vec3 offset = {}, float angle = 0, float size = 0);
// It goes back, and whoever had it forgets it. There may be none.
void PutAway(Ref<Object>& effect);

// The reach of something, as testers see it; null while they look at no outlines.
Object* OutlineOval(const std::string& name, Vec3 center, float radiusX, float radiusY,
                    const Color& color = {0, 0, 1, 1});

// What such things are made from; null, logged once, when it cannot be loaded.
std::shared_ptr<engine::Template> PatternOf(const std::string& path);

class GoCacheService : public SingletonComponent<GoCacheService> {
 public:
  RECORD(GoCacheService)

#define POOL(getter, ...) Object* getter();
  POOLS(POOL)
#undef POOL

  Object* GetBeAttackEffect(EBeAttackEffect effectType, Object* followTarget, Vec3 followOffset);
  Object* GetSkillRange(int characterId);       // the player's marker or the enemies'
  Object* GetSmokeShell(int type);              // 1 or 2
  Object* GetDollRange(int line);               // 1 or 2
  void InitPlayerGo(int playerId);              // makes what that player's weapons show
  void InitEnemyGo(int enemies);                // and the numbers and plain sparks of a blow on so many
  void MakeAhead(std::size_t pool, int count);  // until so many wait to be lent: MakeAhead(kGetBomb, 3)

  // --- The hero's dolls, by their numbers
  void InitDoll(int index);  // makes it, unless it is there
  bool CheckDollAvailable();
  Doll* GetDoll();  // the next one to throw, or null
  Doll* GetDollByIndex(int index);
  std::vector<Doll*> GetDollActive();

  Object* Get(std::size_t pool);  // what the getters of the catalogue call
  // Null without a game scene.
  Object* GetCacheParent(ECacheFolder folder);
  void RecycleGo(Object* go);
  void ClearAll();  // whatever is lent or waits; templates stay, so that no room has to read them again

  // --- For lists of one's own: the first that nobody uses, or null; the destroyed ones leave the list.
  using List = std::vector<Ref<Object>>;
  Object* GetCacheGo(List& list);
  void ClearAndDestroyList(List& list);

 private:
  struct Store {  // one a row of the catalogue, then one a Pool
    List ahead, lent;
    std::shared_ptr<Template> pattern;
  };
  Store& StoreOf(std::size_t pool);
  void Place(Object& fresh, std::size_t pool);
  std::vector<Store> stores;
  std::shared_ptr<void> ahead;  // assets that play must not wait for
  std::vector<Ref<Doll>> dollList;
  std::vector<Doll*> Dolls();  // that still exist
};

}  // namespace QV
