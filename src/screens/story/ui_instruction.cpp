#include "screens/story/ui_instruction.h"

#include "app/input/input_service.h"
#include "app/input/input_sources.h"
#include "data/enums/story.h"
#include "engine/core/world.h"
#include "engine/input/input.h"
#include "fx/flip_service.h"
#include "story/host/event_mgr.h"
#include "ui/screen/ui_service.h"

namespace QV {

constexpr float kHintSeconds = 2;

void UIInstruction::Init(const Value::List& data) {
  if (!data.empty()) instructionType = data[0].As<EInstructionType>();
  UIBase::Init(data);
  ShowHint(false);
}

void UIInstruction::ShowHint(bool shown) {
  skipTip->object().SetActive(shown);
  if (!shown) return;
  hideTimeCount = 0;
  if (!skipTip->inited)
    for (Object* hint : skipTip->object().children()) RegisterMouseEvent(hint);
  skipTip->Init();
}

void UIInstruction::OnUpdate() {
  UIBase::OnUpdate();
  if (instructionType != EInstructionType::跳过 || IsClosed()) return;
  if (!skipTip->object().active()) {
    if (InputService::CheckHandleKeyDown() || input::AnyPressed()) ShowHint(true);  // also notes the pad
    return;
  }
  hideTimeCount += World::Get().RealFrameTime();
  if (hideTimeCount > kHintSeconds) return ShowHint(false);
  if (!HearsKeys()) return;
  if (KBMouseInput::GetSpaceDown() || KBMouseInput::GetEscDown() || HandleInput::GetStartDown()) SkipMovie();
}

void UIInstruction::OnClick(Object* obj) { SkipMovie(); }

void UIInstruction::SkipMovie() {
  if (EventMgr* events = GameFacade::GetEventMgr()) events->skipMovie = true;
  UIService::Instance()->CloseUI(this);
}

}  // namespace QV
