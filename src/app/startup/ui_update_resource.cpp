/*
 * Shows how the resource update is going, driven by notifications: the mediator listens for three
 * events and turns each into one call on the screen. SetStrByte stores the total size, and
 * UpdateProgress works out the finished amount from it, so the size has to arrive before the
 * progress. UpdateState chooses the text and which parts are visible.
 */
#include "app/startup/ui_update_resource.h"

#include "data/config/qv_config.h"
#include "data/text/localization_service.h"
#include "framework/event_types.h"
#include "framework/helper/qv_helper.h"

namespace QV {

// Divides by 1024 at most twice, so 120000 bytes become 117 K, while 5 GB, counted in steps of
// 1024, stay 5120 M.
ByteSize ReadableSize(float bytes) {
  ByteSize size;
  for (const char* larger : {"K", "M"}) {
    if (bytes < 1024) break;
    bytes /= 1024;
    size.unit = larger;
  }
  size.number = static_cast<int>(bytes);
  return size;
}

void UIUpdateResource::Init(const Value::List& data) {
  // Set before the base Init runs, so the base finds the mediator in place.
  CurMediator = std::make_shared<UIUpdateResourceMediator>(this);
  UIBase::Init(data);
  versonLbl->text = "App v" + QVConfig::setupConfig->versionId;
  resVLbl->text = "Res v" + UpdateSystem::ResourceVersion();
  UpdateState(EUpdateState::Check);
}

void UIUpdateResource::UpdateState(EUpdateState state) {
  const bool downloads = state == EUpdateState::Download;
  // Clears what an earlier attempt left on the bar before it is shown again.
  if (downloads) UpdateProgress(0);
  slider->object().parent()->SetActive(downloads);
  mbLbl->object().SetActive(downloads);
  perLbl->object().SetActive(downloads);
  tipLbl->text.clear();
  static const Dictionary<EUpdateState, std::uint32_t> kTexts{{EUpdateState::Check, 88},
                                                              {EUpdateState::Download, 89},
                                                              {EUpdateState::Load, 90},
                                                              {EUpdateState::Complete, 91}};
  // A state without an entry keeps the previous text.
  if (const std::uint32_t* text = kTexts.find(state))
    stateLbl->text = QVHelper::BoldText(LocalizationService::Instance()->GetUIText(*text));
}

void UIUpdateResource::UpdateProgress(float per) {
  per = std::min(per, 1.0f);
  const std::string all = std::to_string(size.number) + size.unit;
  char done[32];
  std::snprintf(done, sizeof done, "%.1f", static_cast<float>(size.number) * per);
  perLbl->text = std::to_string(static_cast<int>(std::ceil(per * 100))) + "%";
  mbLbl->text = (per < 1 ? done + size.unit : all) + "/" + all;
  slider->SetValue(per);
}

void UIUpdateResource::SetStrByte(float b) {
  size = ReadableSize(b);
  UpdateProgress(0);
}

// --- UIUpdateResourceMediator

std::vector<std::string> UIUpdateResourceMediator::ListNotificationInterests() const {
  return {QVEventType::UPDATE_STATE, QVEventType::UPDATE_PROGRESS, QVEventType::UPDATE_SRCBYTE};
}

void UIUpdateResourceMediator::HandleNotification(const Notification& notification) {
  auto* screen = View<UIUpdateResource>();
  // Notifications that arrive without a screen are ignored.
  if (!screen) return;
  if (notification.name == QVEventType::UPDATE_STATE)
    screen->UpdateState(notification.body.As<EUpdateState>());
  if (notification.name == QVEventType::UPDATE_PROGRESS)
    screen->UpdateProgress(notification.body.As<float>());
  if (notification.name == QVEventType::UPDATE_SRCBYTE) screen->SetStrByte(notification.body.As<float>());
}

}  // namespace QV
