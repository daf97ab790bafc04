/*
 * Fits widgets to the screen. The base class compares the screen size at creation and late in each
 * frame, and hands a changed one to the virtual SetSize, where each adapter works out its own
 * size. Texture adapters start from the designed size they read at creation, so repeated changes
 * do not add up.
 */
#include "ui/adapters/size_adapters.h"

#include "data/config/screen_config.h"
#include "engine/graphics/screen.h"
#include "engine/math/rounded.h"

namespace QVFw {

void SizeAdapter::OnCreate() { Fit(); }
void SizeAdapter::OnLateUpdate() { Fit(); }

void SizeAdapter::Fit() {
  const Vec2 now = ScreenSize();
  if (now == lastScreen_) return;
  lastScreen_ = now;
  SetSize(static_cast<int>(now.x), static_cast<int>(now.y));
}

}  // namespace QVFw

namespace QV {

// a · b / c to the nearest whole number, halves to the even one.
static int Scaled(int a, int b, int c) { return Rounded(1.0 * a * b / std::max(c, 1)); }

void AdapterUITexture::OnCreate() {
  uiTexture = object().Get<TextureWidget>();
  if (!uiTexture) return SetEnabled(false);
  textureWidth = static_cast<int>(uiTexture->Width());
  textureHeight = static_cast<int>(uiTexture->Height());
  // The base class calls SetSize at once, so the designed size must have been read before.
  SizeAdapter::OnCreate();
}

void AdapterUITexture::SetSize(int newScreenWidth, int newScreenHeight) {
  // A 1920 by 1080 texture on a 2400 by 1080 screen gives height 864 and width 2400. The height
  // suffices, the width does not, so the texture becomes 2400 by 1350.
  const int height = Scaled(newScreenHeight, textureWidth, newScreenWidth);
  const int width = Scaled(newScreenWidth, textureHeight, newScreenHeight);
  if (textureHeight < height)
    uiTexture->SetSize(Scaled(height, textureWidth, textureHeight), height);
  else if (textureWidth < width)
    uiTexture->SetSize(width, Scaled(width, textureHeight, textureWidth));
  else
    uiTexture->SetSize(textureWidth, textureHeight);
}

void AdapterUITextureCustom::SetSize(int newScreenWidth, int newScreenHeight) {
  const int height =
      std::max(ScreenConfig::screenFullH, Scaled(newScreenHeight, ScreenConfig::screenFullW, newScreenWidth));
  // On a screen wider than the picture, the width follows the screen and the picture's proportions
  // give way.
  uiTexture->SetSize(
      std::max(Scaled(newScreenWidth, height, newScreenHeight), Scaled(height, textureWidth, textureHeight)),
      height);
}

void AdapterUITextureW::SetSize(int newScreenWidth, int newScreenHeight) {
  constexpr int kFullWidth = ScreenConfig::screenFullW;
  // Dividing last matters, as the screen's share of the full width would be cut to a whole number.
  uiTexture->SetWidth(std::max(kFullWidth, textureWidth * newScreenWidth / kFullWidth));
}

void AdapterRectSize::SetSize(int newScreenWidth, int newScreenHeight) {
  auto* rect = object().Get<Widget>();
  if (!rect) return;
  rect->SetSize(std::max(defaultWidth, Scaled(newScreenWidth, defaultHeight, newScreenHeight)),
                std::max(defaultHeight, Scaled(newScreenHeight, defaultWidth, newScreenWidth)));
}

}  // namespace QV
