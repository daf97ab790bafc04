// Changes the looks of widgets by their state: enabled or not, under the pointer, with the focus.
#pragma once

#include "data/config/screen_config.h"
#include "engine/core/object.h"
#include "framework/names.h"

namespace QVFw {

using QV::ScreenConfig;

// These change the object and all below it; null is allowed. Pictures are sprites and textures.
void SetPictureColor(const Object* obj, const Color& color);
void SetTextColor(const Object* obj, const Color& color);
void SetPictureAlpha(const Object* obj, float alpha);
void SetTextAlpha(const Object* obj, float alpha);

// Shows or hides the child "bgPickOn", with dark texts on it. False when there is none.
bool ShowFocusBackground(const Object& obj, bool shown);

// A frame around one widget at a time.
class FocusFrame {
 public:
  void Show(Object* obj);
  void Hide(const Object* obj);  // if the frame is around that object

 private:
  Ref<Object> frame_;
};

// How a row of a list looks: its child "focus" or "normal" is its background. A disabled one still keeps
// clicks from what is behind it; its screen ignores them.
enum class EntryLook { Normal, Focus, Disabled };
void SetEntryLook(Object& entry, EntryLook look);

}  // namespace QVFw
