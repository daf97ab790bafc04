// What is said and shown as words, as far as rooms and fights ask for it.
#pragma once

#include "data/enums/story.h"
#include "story/host/game_facade.h"

namespace QV {

// The colour of a number that floats up.
NAMED_ENUM(EBloodColor, 白色 = 0, 红色, 绿色, 浅蓝, 浅红, 英雄暴击, 时灵暴击)

struct MurmurInfo : Record {
  std::string content, dubName;
  std::uint32_t characterExpress = 0;
  RECORD(MurmurInfo, content, dubName, characterExpress)
};

class DialogueMgr : public SubMgr {
 public:
  void HitMurmurCondition(EMurmurOpenType kind, const Value::List& data = {});
  void ShowNumbers(int number, Vec3 point, EBloodColor color, float spacing, float offsetY);
  void UpdateMurmurRandom();
};

}  // namespace QV
