// A digit or a sign that pops up where a character was hurt or healed. It disappears by itself.
#pragma once

#include <memory>
#include <vector>

#include "engine/core/component.h"
#include "framework/names.h"

namespace engine {
class Sprite;
}

namespace QV {

// The colour of a number.
NAMED_ENUM(EBloodColor, 白色 = 0, 红色, 绿色, 浅蓝, 浅红, 英雄暴击, 时灵暴击)
// Signs shown in place of a number.
NAMED_ENUM(ESpecialCharacter, None = 0, 感叹号, Miss, 招架, 处决, 红刃, 暴击回血, 回避回血, 回避反击, 刻收集,
           嗜血代码, 满刻爆发)

class QVNumber : public Component {
 public:
  using Glyphs = std::vector<std::shared_ptr<Sprite>>;
  // The digits by value, then the two marks of a critical hit.
  Glyphs redArr, whiteArr, greenArr, redBorderArr, blueBorderArr;
  Glyphs specialArr;
  Glyphs vadCRITArr, diruCRITArr;
  RECORD(QVNumber, redArr, whiteArr, greenArr, redBorderArr, blueBorderArr, specialArr, vadCRITArr,
         diruCRITArr)

  void Show(EBloodColor bloodColor, int num);
  void SpecialShow(ESpecialCharacter specialCharacter);

 private:
  void Pop(const Glyphs& glyphs, int index);
};

}  // namespace QV
