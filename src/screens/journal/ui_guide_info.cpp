#include "screens/journal/ui_guide_info.h"

#include "app/resources/texture_service.h"
#include "data/config/qv_config.h"
#include "data/text/localization_service.h"
#include "engine/core/patch.h"
#include "engine/ui/label.h"
#include "engine/ui/picture.h"
#include "framework/helper/qv_helper.h"
#include "story/world/scene_proxy.h"
#include "ui/menu/row_list.h"

namespace QV {

REGISTER(UIGuideInfo)

namespace {
constexpr int kLastLesson = 100;
constexpr Vec3 kPicturePlace{-10, 20, 0};
constexpr std::uint32_t kFirstWords = 313100;  // of the lesson 0; the others follow
}  // namespace

bool ShowGuide(Object& picture, EGameGuide guide) {
  const std::string path = QVConfig::GetGuideTexturePath(guide);
  const auto texture = path.empty() ? nullptr : TextureService::Instance()->LoadTextureFullPath(path);
  if (auto* widget = picture.Get<TextureWidget>()) widget->texture = texture;
  if (auto* words = QVHelper::FindChildNodeComponent<Label>(&picture, "words"))
    words->text =
        texture ? LocalizationService::Instance()->GetUIText(kFirstWords + static_cast<std::uint32_t>(guide))
                : "";
  return texture != nullptr;
}

// The rows are made once.
void UIGuideInfo::Init(UIBase& parent) {
  PATCHABLE(UIGuideInfo::Init, parent);
  UITabListChild::Init(parent);
  const Object* pattern = textureParent ? textureParent->Find("guideTemplate") : nullptr;
  const auto* save = parent.sceneProxy ? parent.sceneProxy->saveData.get() : nullptr;
  if (!Has(parent, pattern != nullptr, "guideTemplate") || !save) return;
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
    InitGridItem(LocalizationService::Instance()->Translate(nameOf(guide)), static_cast<std::uint32_t>(guide),
                 static_cast<int>(gridInteractives.size()));
  }
  if (Object* none = panel ? panel->Find("none") : nullptr) none->SetActive(gridInteractives.empty());
  if (tabGrid) tabGrid->Reposition();
  if (scrollView) scrollView->ResetPosition();
}

void UIGuideInfo::ShowPicture(const Object* row, bool shown) {
  PATCHABLE(UIGuideInfo::ShowPicture, maybe(row), shown);
  const auto* cell = row ? row->Get<UIInteractive>() : nullptr;
  const auto* picture = cell ? guideDic.find(static_cast<EGameGuide>(cell->id)) : nullptr;
  if (picture && *picture) (*picture)->SetActive(shown);
}

void UIGuideInfo::PickOn(Object* obj) {
  PATCHABLE(UIGuideInfo::PickOn, maybe(obj));
  UITabListChild::PickOn(obj);
  if (obj) ScrollToShow(*obj);
  ShowPicture(obj, true);
}

void UIGuideInfo::EndPickOn(Object* obj) {
  PATCHABLE(UIGuideInfo::EndPickOn, maybe(obj));
  UITabListChild::EndPickOn(obj);
  ShowPicture(obj, false);
}

}  // namespace QV
