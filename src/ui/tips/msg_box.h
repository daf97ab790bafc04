// A message with up to three answers:
//
//   MsgBox::Show(0, "离开", "不保存就离开吗？", "", [] { Leave(); }, [] { Stay(); });
#pragma once

#include <functional>
#include <string>

#include "engine/types/enum.h"
#include "engine/ui/label.h"
#include "ui/screen/ui_base.h"

namespace QV {

NAMED_ENUM(MsgBoxKey, yes = 1, no = 2, cancel = 4)  // can be added up

struct MsgBox {
  using Action = std::function<void()>;

  static inline int isuse = 0;  // boxes that wait for an answer

  int imgid = 0;
  std::string title, content, bottom;
  int mk = 0;  // the answers allowed, MsgBoxKey
  Action callback1, callback2, callback3;

  // With one, two or three answers.
  static void Show(int imgid, const std::string& title, const std::string& content, const std::string& bottom,
                   Action ka1);
  static void Show(int imgid, const std::string& title, const std::string& content, const std::string& bottom,
                   Action ka1, Action ka2);
  static void Show(int imgid, const std::string& title, const std::string& content, const std::string& bottom,
                   Action ka1, Action ka2, Action ka3);

 private:
  static void Open(MsgBox box);
};

class UIMsgBox : public UIBase {
 public:
  Ref<Label> title, content, bottom;
  RECORD(UIMsgBox, title, content, bottom)

  std::shared_ptr<MsgBox> mb;

  void Init(const Value::List& data) override;
  void OnUpdate() override;
  void OnClosed() override;

 private:
  void Answer(MsgBoxKey key);
};

class UIMsgBoxMediator : public Mediator {
 public:
  static constexpr const char* NAME = "UIMsgBoxMediator";
  using Mediator::Mediator;
  UIMsgBox* _Ui() const;
};

}  // namespace QV
