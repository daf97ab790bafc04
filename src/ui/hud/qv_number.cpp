/*
 * Shows one sprite from a list of glyphs and starts its animation. Show picks the list by colour
 * and SpecialShow takes the list of signs; both leave the check of the index and the display to
 * Pop.
 */
#include "ui/hud/qv_number.h"

#include "engine/animation/animator.h"
#include "engine/core/log.h"
#include "engine/graphics/sprite_renderer.h"

namespace QV {

void QVNumber::Show(EBloodColor bloodColor, int num) {
  switch (bloodColor) {
    case EBloodColor::白色:
      return Pop(whiteArr, num);
    case EBloodColor::红色:
      return Pop(redArr, num);
    case EBloodColor::绿色:
      return Pop(greenArr, num);
    case EBloodColor::浅蓝:
      return Pop(blueBorderArr, num);
    case EBloodColor::浅红:
      return Pop(redBorderArr, num);
    case EBloodColor::英雄暴击:
      return Pop(vadCRITArr, num);
    case EBloodColor::时灵暴击:
      return Pop(diruCRITArr, num);
  }
}

void QVNumber::SpecialShow(ESpecialCharacter specialCharacter) {
  // None has no glyph, so the signs start at index 0 with the value 1: Miss, whose value is 2,
  // takes specialArr[1].
  if (specialCharacter != ESpecialCharacter::None) Pop(specialArr, static_cast<int>(specialCharacter) - 1);
}

// Without a glyph nothing shows, but the animation still plays: at its end it puts the object away.
void QVNumber::Pop(const Glyphs& glyphs, int index) {
  // A negative index is rejected here, before the cast to an unsigned type below could turn it
  // into a huge one.
  const bool known = index >= 0 && index < static_cast<int>(glyphs.size());
  if (!known) LogOnce("A floating number has no glyph " + std::to_string(index) + ".");
  const Object* picture = object().Child("帧/Sprite");
  // An unknown index clears the sprite, so that no earlier picture is shown in its place.
  if (auto* shown = picture ? picture->Get<SpriteRenderer>() : nullptr)
    shown->sprite = known ? glyphs[static_cast<std::size_t>(index)] : nullptr;
  if (auto* animator = object().Get<Animator>()) animator->SetInt("EMotion", 1);
}

}  // namespace QV
