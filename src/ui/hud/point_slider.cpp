/*
 * Sets the width and the texture coordinates of a bar together, so that its picture repeats
 * instead of stretching. Updates of all three kinds end in SetValue, which also remembers the
 * value. KnifeSlider first derives the full length from its picture, and HPSlider first chooses a
 * picture by the share of life.
 */
#include "ui/hud/point_slider.h"

#include "app/resources/texture_service.h"

namespace QV {

constexpr float kLowShare = 0.3f, kMediumShare = 0.6f;  // shares of life; below each, the colour changes

void PointSlider::OnCreate() {
  if (texture) texture->repeat = true;
  SetValue(value_);  // it may have been set while the bar was hidden
}

void PointSlider::SetValue(float value) {
  value_ = value;
  // At a value of 3 the picture runs from 0 to 3 across the bar and is drawn three times, which
  // needs the texture's repeat.
  uv = {0, 0, value, 1};
  // A maximum of 0 gives no width instead of a division by zero.
  SetWidth(maxValue > 0 ? length * std::clamp(value / maxValue, 0.0f, 1.0f) : 0);
}

void PointSlider::UpdateValue(int point) { SetValue(static_cast<float>(point)); }

void KnifeSlider::UpdateValue(int max, int num) {
  maxValue = static_cast<float>(max);
  // Each knife keeps the picture's proportions: 5 knives at height 20 with a picture of 32 by 64
  // make 5 * 20 * 32 / 64 = 50.
  if (texture) length = maxValue * Height() * texture->width() / texture->height();
  SetValue(static_cast<float>(num));
}

void HPSlider::OnCreate() {
  const char* kind = hasBorder && hasSection ? "Border.png" : "NoneBorder.png";
  const char* colors[] = {"red", hasSection ? "orange" : "red", hasSection ? "green" : "red"};
  for (std::size_t i = 0; i < pictures_.size(); ++i) {
    pictures_[i] =
        TextureService::Instance()->LoadTextureFullPath("Texture\\进度条\\" + std::string(colors[i]) + kind);
    if (pictures_[i]) pictures_[i]->repeat = true;
  }
  PointSlider::OnCreate();
}

void HPSlider::Init() {
  const bool isLong = sliderType == HPSliderType::UI长条;
  length = isLong ? 470.0f : hasBorder ? 80.0f : 60.0f;
  SetHeight(isLong || hasBorder ? 20 : 15);
  UpdateValue(1);
}

void HPSlider::UpdateValue(float ratio) {
  // A share of exactly 0.3 already takes the middle picture. At 0 or less there is none.
  texture = ratio <= 0 ? nullptr : pictures_[ratio < kLowShare ? 0 : ratio < kMediumShare ? 1 : 2];
  SetValue(maxValue * ratio);
}

}  // namespace QV
