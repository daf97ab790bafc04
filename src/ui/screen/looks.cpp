#include "ui/screen/looks.h"

#include "engine/ui/bars.h"
#include "engine/ui/label.h"
#include "engine/ui/picture.h"
#include "engine/ui/pointer.h"
#include "ui/screen/ui_service.h"

namespace QVFw {

namespace {

constexpr float kFrameMargin = 12;  // layout units around a widget that has the focus

template <class T, class Change>
void Each(const Object* obj, Change change) {
  if (!obj) return;
  for (T* widget : obj->InChildren<T>(true)) change(*widget);
}

template <class Change>
void EachPicture(const Object* obj, Change change) {
  Each<Widget>(obj, [&](Widget& widget) {
    if (!dynamic_cast<Label*>(&widget)) change(widget);
  });
}

// True for the usual colours of texts, false for a colour with a meaning of its own.
bool IsPlain(const Color& c) {
  return c == ScreenConfig::uiWindowNormalColor || c == ScreenConfig::uiNormalColor ||
         c == ScreenConfig::uiFocusColor;
}

}  // namespace

void SetPictureColor(const Object* obj, const Color& color) {
  EachPicture(obj, [&](Widget& picture) { picture.color = color; });
}
void SetTextColor(const Object* obj, const Color& color) {
  Each<Label>(obj, [&](Label& label) { label.color = color; });
}
void SetPictureAlpha(const Object* obj, float alpha) {
  EachPicture(obj, [&](Widget& picture) { picture.color.a = alpha; });
}
void SetTextAlpha(const Object* obj, float alpha) {
  Each<Label>(obj, [&](Label& label) { label.color.a = alpha; });
}

bool ShowFocusBackground(const Object& obj, bool shown) {
  Object* background = obj.Find("bgPickOn");
  if (!background) return false;
  background->SetActive(shown);
  const Color color = shown ? ScreenConfig::uiWindowNormalColor : ScreenConfig::uiNormalColor;
  Each<Label>(&obj, [&](Label& label) {
    if (IsPlain(label.color)) label.color = color;
  });
  Each<SpriteWidget>(&obj, [&](SpriteWidget& sprite) {
    if (!IsPlain(sprite.color) && &sprite.object() != background) sprite.color = color;
  });
  return true;
}

void FocusFrame::Show(Object* obj) {
  const Widget* widget = obj ? obj->Get<Widget>() : nullptr;
  if (!widget || (frame_ && frame_->parent() == obj)) return;
  Destroy(frame_.get());
  frame_ = QV::UIService::Instance()->CreatePart("UIFocus", obj);
  if (!frame_) return;
  // A slider's knob stands out of its track: the area that can be pressed has room for it.
  const auto* target = obj->Get<Slider>() ? obj->Get<PointerTarget>() : nullptr;
  const bool isRoomy = target && target->size != Vec2{};
  const Rect box = isRoomy ? target->Area() : widget->Box();
  const float room = isRoomy ? 0 : 2 * kFrameMargin;
  frame_->SetLocalPosition(box.Center());
  if (auto* frame = frame_->Get<Widget>()) frame->SetSize(box.width + room, box.height + room);
}

void FocusFrame::Hide(const Object* obj) {
  if (frame_ && frame_->parent() == obj) Destroy(frame_.get());
}

void SetEntryLook(Object& entry, EntryLook look) {
  const bool focused = look == EntryLook::Focus, disabled = look == EntryLook::Disabled;
  if (Object* focus = entry.Find("focus")) focus->SetActive(focused);
  if (Object* normal = entry.Find("normal")) normal->SetActive(!focused);
  const Color picture = disabled ? ScreenConfig::uiDiableColor : ScreenConfig::uiNormalColor;
  Each<SpriteWidget>(&entry, [&](SpriteWidget& sprite) { sprite.color = picture; });
  SetTextColor(&entry, focused ? ScreenConfig::uiWindowNormalColor : picture);
}

}  // namespace QVFw
