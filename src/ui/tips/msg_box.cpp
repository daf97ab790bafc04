/*
 * Shows a box with one to three answers and runs the callback of the one chosen. The overloads of
 * Show differ in the answers they allow; Open wraps the box in a shared pointer and passes it to
 * the screen as its data. The screen takes it over in Init, and from then on a click or a key
 * leads to Answer. The table kAnswers ties each answer to its key, its button and its callback.
 */
#include "ui/tips/msg_box.h"

#include "app/input/input_service.h"
#include "data/enums/screens.h"
#include "engine/core/run.h"
#include "engine/ui/layout.h"
#include "ui/screen/ui_service.h"

namespace QV {

static const PerRun perRun(MsgBox::isuse);

namespace {

// Each answer is given by its key or pad button, or by a click on the box's child of that name.
struct AnswerRow {
  MsgBoxKey key;
  bool (*pressed)();
  MsgBox::Action MsgBox::*callback;
};
constexpr AnswerRow kAnswers[] = {
    {MsgBoxKey::yes, &InputService::CheckUIOK, &MsgBox::callback1},
    {MsgBoxKey::no, &InputService::CheckUICancel, &MsgBox::callback2},
    {MsgBoxKey::cancel, &InputService::CheckUIHandleXDown, &MsgBox::callback3},
};
// Sums of MsgBoxKey: yes is 1, yes and no are 1 + 2 = 3, all three are 1 + 2 + 4 = 7.
constexpr int kYes = 1, kYesNo = 3, kAll = 7;

}  // namespace

using Text = const std::string&;

void MsgBox::Show(int imgid, Text title, Text content, Text bottom, Action ka1) {
  Open({imgid, title, content, bottom, kYes, std::move(ka1), nullptr, nullptr});
}

void MsgBox::Show(int imgid, Text title, Text content, Text bottom, Action ka1, Action ka2) {
  Open({imgid, title, content, bottom, kYesNo, std::move(ka1), std::move(ka2), nullptr});
}

void MsgBox::Show(int imgid, Text title, Text content, Text bottom, Action ka1, Action ka2, Action ka3) {
  Open({imgid, title, content, bottom, kAll, std::move(ka1), std::move(ka2), std::move(ka3)});
}

void MsgBox::Open(MsgBox box) {
  // A box that closed itself in Init, for lack of data, gives null here and is not counted.
  if (UIService::Instance()->OpenUI(UIName::UIMsgBox, {std::make_shared<MsgBox>(std::move(box))})) ++isuse;
}

void UIMsgBox::Init(const Value::List& data) {
  CurMediator = std::make_shared<UIMsgBoxMediator>(UIMsgBoxMediator::NAME, this);
  UIBase::Init(data);
  if (data.empty() || !data[0].To(mb) || !mb) return Close(nullptr);
  title->text = mb->title;
  content->text = mb->content;
  bottom->text = mb->bottom;
  for (const AnswerRow& answer : kAnswers) {
    Object* button = object().Find(nameOf(answer.key));
    if (!button) continue;
    // With mk 3, cancel gives 3 & 4 = 0 and is hidden.
    button->SetActive(mb->mk & static_cast<int>(answer.key));
    RegisterMouseHover(button);
    // The captured reference stays valid, since kAnswers lives for the whole run.
    RigisterButtonObjectEvent(button->name, [this, &answer] { Answer(answer.key); });
  }
  if (auto* row = object().Find<Grid>("answers")) row->Reposition();
}

// Not in HandleKeys, which is not called in touch mode.
void UIMsgBox::OnUpdate() {
  if (!UIService::Instance()->IsInFront(*this)) return;
  for (const AnswerRow& answer : kAnswers)
    if (mb->mk & static_cast<int>(answer.key) && answer.pressed()) return Answer(answer.key);
}

void UIMsgBox::Answer(MsgBoxKey key) {
  if (IsClosed() || !CanBeAnswered()) return;
  // This copy keeps the box and its callbacks alive when the screen goes.
  const auto box = mb;
  // Closes before the action runs: the action may open the next box, whose count in isuse OnClosed
  // would set back to 0.
  UIService::Instance()->CloseUI(this);
  for (const AnswerRow& answer : kAnswers)
    if (const auto& action = (*box).*answer.callback; answer.key == key && action) action();
}

void UIMsgBox::OnClosed() { MsgBox::isuse = 0; }

UIMsgBox* UIMsgBoxMediator::_Ui() const { return View<UIMsgBox>(); }

}  // namespace QV
