// A digit or a word that floats up where somebody was hurt or healed. It goes by itself.
#pragma once

#include "engine/core/component.h"
#include "engine/core/patch.h"
#include "framework/names.h"

namespace QV {

// The colour of a number.
NAMED_ENUM(EBloodColor, 白色 = 0, 红色, 绿色, 浅蓝, 浅红, 英雄暴击, 时灵暴击)
// Words in place of one.
NAMED_ENUM(ESpecialCharacter, None = 0, 感叹号, Miss, 招架, 处决, 红刃, 暴击回血, 回避回血, 回避反击, 刻收集,
           嗜血代码, 满刻爆发)

class QVNumber : public Component {
 public:
  RECORD(QVNumber)
  void Show(EBloodColor bloodColor, int num);  // 0 to 9
  void SpecialShow(ESpecialCharacter specialCharacter);
};

}  // namespace QV
