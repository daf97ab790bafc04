// Shows little faces over heads at turns of a fight. The rows of MurmurExpressionTable say which, and how often.
#pragma once

#include <vector>

#include "story/dialogue/trigger_rows.h"
#include "story/host/game_facade.h"

struct MurmurExpressionTable;

namespace QV {

// What makes a character pull a face.
NAMED_ENUM(EMurmurExpressOpenType, None = 0, 怪物血量低于百分之五十, 怪物造成伤害时,
           迪鲁血量进入黄色状态时 = 101, 迪鲁击杀目标时触发, 治疗走私犯触发逃脱逻辑时触发,
           角色进入眩晕状态时触发)

class ExpressMgr : public SubMgr {
 public:
  // The last item of the data is the object below the face. For the first two kinds, the enemy's id comes before it.
  void HitMurmurExpress(EMurmurExpressOpenType type, const Value::List& data = {});
  void PlayExpress(std::uint32_t expressId, Object* go, float lifeTime);  // 0 seconds: until it is hidden
  void PlayExpress(std::uint32_t murmurId);                               // a row, for all characters in it

  void OnAwake() override;

 private:
  // Returns the rows that answer this time.
  std::vector<const MurmurExpressionTable*> GetMurmurExpressions(EMurmurExpressOpenType type,
                                                                 const std::string& triggerIn);
  bool IsFresh(std::uint32_t triggerOut, const std::string& key);
  Dictionary<std::string, std::vector<const MurmurExpressionTable*>> murmurExpressionDic;  // by trigger key
};

}  // namespace QV
