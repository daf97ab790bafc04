// A panel that says what is being loaded. Scenes and scripts create it; UIService does not know it.
//
//   panel->DisPlay();  panel->SetTip("…");  panel->Hiding();
#pragma once

#include "data/save/save_data.h"
#include "engine/ui/label.h"
#include "ui/screen/ui_base.h"

namespace QV {

struct UILoadingModel : SaveData {
  std::string Desc;
  float Progress = 0;
  RECORD(UILoadingModel, Desc, Progress)
};

// What is being loaded, for any display. Exists for the whole run.
class UILoadingProxy : public Proxy {
 public:
  static constexpr const char* Name = "UILoadingProxy";
  UILoadingProxy();

  const std::string _NifiName = "LoadingState";  // a notification; scripts can replace its command
  std::shared_ptr<UILoadingModel> Model = std::make_shared<UILoadingModel>();

  const std::string& LoadingDesc() const;
  void SetLoadingDesc(const std::string& text);
  float Progress() const;
  void SetProgress(float value);
};

class UILoading : public UIBase {
 public:
  Ref<Object> HLoading, VLoading;  // for landscape and portrait screens
  Ref<Label> lblTest, lbltttt;     // their texts
  RECORD(UILoading, HLoading, VLoading, lblTest, lbltttt)

  bool IsVertical = false;

  void OnCreate() override;
  void OnStart() override;  // does nothing: the panel is not opened by UIService
  void OnDestroy() override;
  void Init(const Value::List& data) override;

  void DisPlay();  // chooses the panel for the screen's orientation
  void Hiding();
  void SetTip(const std::string& text);
  void SetDesc(const std::string& text);  // this and SetProgress show nothing
  void SetProgress(float value);
};

// Receives "updateDesc" and "progress" for the panel.
class UILoadingMediator : public Mediator {
 public:
  static constexpr const char* NAME = "UILoadingMediator";
  explicit UILoadingMediator(Component* view);
  std::vector<std::string> ListNotificationInterests() const override;
  void HandleNotification(const Notification& notification) override;
  void OnRegister() override;

  UILoading* _UILoading() const;
  UILoadingProxy* _Proxy = nullptr;
};

class UILoadingCommand : public Command {
 public:
  void Execute(const Notification& notification) override;
};
class UILoadingProgress : public Command {
 public:
  void Execute(const Notification& notification) override;
};

}  // namespace QV
