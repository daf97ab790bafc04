/*
 * Moves the bars and their shadows by coroutines, one slot for each of the four sprites. Each
 * change goes through Slide, which starts ChangeSlider from the sprite's present fill, so a bar
 * hit again in mid-move goes on from where it stands. Init brings all bars to their starting
 * values and then lays the marks.
 */
#include "ui/hud/hp_shield_slider.h"

#include "data/tables/table_service.h"
#include "engine/assets/template.h"
#include "ui/screen/widgets.h"

namespace QV {

static const CanBeEmpty optional(HPShieldSlider::description(), {"dead", "splitTemplate", "lv"});

namespace {

constexpr float kBarSeconds = 0.1f;  // of a bar's move
// Seconds before its shadow moves, and of that move.
constexpr float kShadowDelay = 0.5f, kShadowSeconds = 0.5f;
constexpr int kBarLength = 128;  // layout units

void Slide(HPShieldSlider& bars, RoutineSlot& slot, const Ref<SpriteWidget>& slider, float rate,
           float seconds, float delay = 0) {
  if (bars.object().active()) slot.Run(&bars, bars.ChangeSlider(slider->fill, rate, slider, seconds, delay));
}

}  // namespace

void HPShieldSlider::Init(int hpMax, int shieldMax, int level) {
  if (lv) lv->text = std::to_string(level);
  UpdateHPValue(1);
  const float shielded = shieldMax > 0 ? 1 : 0;
  shield->fill = shieldDelay->fill = shielded;  // at once: the enemy is seen already
  UpdateShieldValue(shielded);
  ReturnShieldDelay(shielded);
  const int unit = TableService::Instance()->GetHPKeSplitUnit();
  // SetSplit only adds marks and removes none, so a second Init would lay another set over the
  // first.
  SetSplit(hpMax, unit, kBarLength, &hp->object());
  SetSplit(shieldMax, unit, kBarLength, &shield->object());
}

void HPShieldSlider::UpdateHPValue(float rate) {
  Slide(*this, hpRoutine, hp, rate, kBarSeconds);
  // The object appears as soon as the rate reaches 0, while the bar still takes its 0.1 seconds to
  // empty.
  if (rate <= 0 && dead && object().active()) dead->SetActive(true);
}

void HPShieldSlider::UpdateShieldValue(float rate) { Slide(*this, shieldRoutine, shield, rate, kBarSeconds); }

void HPShieldSlider::ReduceHpDelay(float ratio) {
  Slide(*this, hpDelayRoutine, hpDelay, ratio, kShadowSeconds, kShadowDelay);
}

void HPShieldSlider::ReduceShieldDelay(float rate) {
  Slide(*this, shieldDelayRoutine, shieldDelay, rate, kShadowSeconds, kShadowDelay);
}

void HPShieldSlider::ReturnShieldDelay(float rate) {
  // Growth leaves no loss to show, so the shadow keeps pace with the bar, without the delay.
  Slide(*this, shieldDelayRoutine, shieldDelay, rate, kBarSeconds);
}

void HPShieldSlider::SetSplit(int max, int splitUnit, int spriteLen, Object* parent) {
  PATCHABLE(HPShieldSlider::SetSplit, max, splitUnit, spriteLen, parent);
  const auto* bar = parent->Get<Widget>();
  if (splitUnit <= 0 || !splitTemplate || !bar) return;
  // At 128 units, a maximum of 1000 split by 10 passes with 100, while 1280 gives 128 and gets no
  // marks.
  if (max / splitUnit >= spriteLen) return;  // too many marks for the bar's length
  // A maximum of 1000 with a unit of 250 gets marks at 250, 500 and 750, which lie at -32, 0 and
  // 32 on a bar of 128. The end itself gets none.
  for (int amount = splitUnit; amount < max; amount += splitUnit) {
    const float share = static_cast<float>(amount) / static_cast<float>(max);
    Object* mark = CloneEntry(*splitTemplate, parent);
    mark->SetLocalPosition({(share - 0.5f) * static_cast<float>(spriteLen), 0, 0});
    if (auto* line = mark->Get<Widget>()) line->SetHeight(bar->Height());
  }
}

// The arguments are taken by value because the coroutine outlives the call that started it. The
// sprite may vanish meanwhile, hence the check at each step.
Routine HPShieldSlider::ChangeSlider(float rateStart, float rateEnd, Ref<SpriteWidget> slider, float clipTime,
                                     float delay) {
  if (delay > 0) co_await Seconds{delay};
  co_await Animate(Clock::Game, clipTime, [rateStart, rateEnd, slider](float k) {
    if (slider) slider->fill = rateStart + (rateEnd - rateStart) * k;
  });
}

}  // namespace QV
