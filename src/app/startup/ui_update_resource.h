// The screen of the resource update: shows the current step and its progress.
#pragma once

#include <string>

#include "app/resources/update_system.h"
#include "engine/ui/bars.h"
#include "engine/ui/label.h"
#include "ui/screen/ui_base.h"

namespace QV {

// A size as players read it: 3 M, 117 K.
struct ByteSize {
  int number = 0;  // rounded down
  std::string unit = "B";
};
ByteSize ReadableSize(float bytes);

class UIUpdateResource : public UIBase {
 public:
  Ref<Slider> slider;  // shown and hidden with its parent
  Ref<Label> stateLbl, perLbl, mbLbl, tipLbl, versonLbl, resVLbl;
  RECORD(UIUpdateResource, slider, stateLbl, perLbl, mbLbl, tipLbl, versonLbl, resVLbl)

  void Init(const Value::List& data) override;
  void UpdateState(EUpdateState state);
  void UpdateProgress(float per);
  void SetStrByte(float b);  // size of the download

 private:
  ByteSize size;
};

class UIUpdateResourceMediator : public Mediator {
 public:
  static constexpr const char* NAME = "UIUpdateResourceMediator";
  explicit UIUpdateResourceMediator(UIUpdateResource* view) : Mediator(NAME, view) {
    PATCHABLE_NEW(UIUpdateResourceMediator, view);
  }
  std::vector<std::string> ListNotificationInterests() const override;
  void HandleNotification(const Notification& notification) override;
};

}  // namespace QV
