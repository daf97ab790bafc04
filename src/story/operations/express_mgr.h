// Little faces over heads, as far as fights ask for them.
#pragma once

#include "story/host/game_facade.h"

namespace QV {

// What makes a character pull a face.
NAMED_ENUM(EMurmurExpressOpenType, None = 0, 怪物血量低于百分之五十, 怪物造成伤害时,
           迪鲁血量进入黄色状态时 = 101, 迪鲁击杀目标时触发, 治疗走私犯触发逃脱逻辑时触发,
           角色进入眩晕状态时触发)

class ExpressMgr : public SubMgr {
 public:
  void HitMurmurExpress(EMurmurExpressOpenType type, const Value::List& data = {});
};

}  // namespace QV
