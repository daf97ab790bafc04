// Widgets that follow the size of the player's screen. Each works on its own object.
#pragma once

#include "engine/ui/picture.h"
#include "framework/names.h"

namespace QVFw {

// Calls SetSize when it is created, and whenever the size of the screen has changed.
class SizeAdapter : public Component {
 public:
  RECORD(SizeAdapter)
  virtual void SetSize(int /*newScreenWidth*/, int /*newScreenHeight*/) {}  // pixels

  void OnCreate() override;
  void OnLateUpdate() override;

 private:
  void Fit();
  Vec2 lastScreen_;
};

}  // namespace QVFw

namespace QV {

// Makes a texture cover the whole screen, in its own proportions.
class AdapterUITexture : public SizeAdapter {
 public:
  RECORD(AdapterUITexture)
  void SetSize(int newScreenWidth, int newScreenHeight) override;
  void OnCreate() override;

 protected:
  Ref<TextureWidget> uiTexture;
  int textureWidth = 0, textureHeight = 0;  // as designed
};

// For pictures of the story: they fill the height of the screen.
class AdapterUITextureCustom : public AdapterUITexture {
 public:
  RECORD(AdapterUITextureCustom)
  void SetSize(int newScreenWidth, int newScreenHeight) override;
};

// Adapts only the width to the screen.
class AdapterUITextureW : public AdapterUITexture {
 public:
  RECORD(AdapterUITextureW)
  void SetSize(int newScreenWidth, int newScreenHeight) override;
};

// Makes any widget cover the whole screen.
class AdapterRectSize : public SizeAdapter {
 public:
  int defaultWidth = 1920, defaultHeight = 1080;
  RECORD(AdapterRectSize, defaultWidth, defaultHeight)
  void SetSize(int newScreenWidth, int newScreenHeight) override;
};

}  // namespace QV
