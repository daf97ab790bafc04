#include "screens/journal/ui_guide_info.h"

#include "screens/journal/guide_picture.h"
#include "story/world/scene_proxy.h"
#include "ui/menu/row_list.h"

namespace QV {

constexpr int kLastLesson = 100;
constexpr Vec3 kPicturePlace{-10, 20, 0};

// The rows are created once.
void UIGuideInfo::Init(UIBase& parent) {
  UITabListChild::Init(parent);
  const Object* pattern = textureParent->Find("guideTemplate");
  const auto* save = parent.sceneProxy ? parent.sceneProxy->saveData.get() : nullptr;
  if (!pattern || !save) return;
  for (const EGameGuide guide : save->openData.guideOpenList) {
    if (static_cast<int>(guide) > kLastLesson) continue;
    Object* picture = CloneEntry(*pattern, textureParent.get(), false);
    if (!ShowGuide(*picture, guide)) {
      Destroy(picture);
      continue;
    }
    picture->name = nameOf(guide);
    picture->SetLocalPosition(kPicturePlace);
    guideDic[guide] = picture;
    InitGridItem(Say(nameOf(guide)), static_cast<std::uint32_t>(guide),
                 static_cast<int>(gridInteractives.size()));
  }
  ShowPart(panel.get(), "none", gridInteractives.empty());
}

void UIGuideInfo::ShowPicture(const Object* row, bool shown) {
  const auto* cell = row ? row->Get<UIInteractive>() : nullptr;
  const auto* picture = cell ? guideDic.find(static_cast<EGameGuide>(cell->id)) : nullptr;
  if (!picture || !*picture) return;
  if (shown) ShowGuide(**picture, static_cast<EGameGuide>(cell->id));  // for the device in use now
  (*picture)->SetActive(shown);
}

void UIGuideInfo::PickOn(Object* obj) {
  UITabListChild::PickOn(obj);
  if (obj) ScrollToShow(*obj);
  ShowPicture(obj, true);
}

void UIGuideInfo::EndPickOn(Object* obj) {
  UITabListChild::EndPickOn(obj);
  ShowPicture(obj, false);
}

}  // namespace QV
