#include "ui/windows/guide.h"

#include "engine/core/patch.h"
#include "engine/core/world.h"
#include "engine/ui/pointer.h"

namespace Lodra {

REGISTER(Message, GuideObject, GuideStepView)

std::string Message::getObjectType() const {
  PATCHABLE(Message::getObjectType);
  return _objectType;
}

void GuideObject::OnStart() {
  PATCHABLE(GuideObject::OnStart);
  _objectType = "GuideObject";
  Listen(this, PointerEvent::Click, &GuideObject::Clicked);
}

void GuideObject::Clicked() {
  PATCHABLE(GuideObject::Clicked);
  const auto global = World::Get().WithTag("Global");
  if (global.empty()) return;
  for (Component* part : global.front()->components()) part->Receive("processMsg", Value(&object()));
}

void GuideStepView::begin(const std::string& para) { PATCHABLE(GuideStepView::begin, para); }
void GuideStepView::end() { PATCHABLE(GuideStepView::end); }
void GuideStepView::showArrow(const std::string& text) { PATCHABLE(GuideStepView::showArrow, text); }
bool GuideStepView::update() {
  PATCHABLE(GuideStepView::update);
  return false;
}
bool GuideStepView::processEvent(const std::string& triggerType, const std::string& para) {
  PATCHABLE(GuideStepView::processEvent, triggerType, para);
  return false;
}

// --- Steps

void GuideStep::begin() {
  PATCHABLE(GuideStep::begin);
  const RecordType* kind = findTypeByShortName(_guideShowName);
  const bool fits = kind && kind->Is(GuideStepView::description());
  _guideView = fits ? std::static_pointer_cast<GuideStepView>(kind->Make()) : nullptr;
  if (_guideView) _guideView->begin(_step_para);
  _isActive = true;
}

bool GuideStep::update() {
  PATCHABLE(GuideStep::update);
  if (!_guideView || _guideView->update()) return _isActive;
  std::exchange(_guideView, nullptr)->end();
  return false;
}

// "*" ends every step that waits for that type.
bool GuideStep::process(const std::string& triggerType, const std::string& para) {
  PATCHABLE(GuideStep::process, triggerType, para);
  const bool awaited = triggerType == _end_trigger_type && (para == _end_trigger_para || para == "*");
  if (!(_guideView && _guideView->processEvent(triggerType, para)) && !awaited) return true;
  end();
  return false;
}

void GuideStep::end() {
  PATCHABLE(GuideStep::end);
  if (const auto view = std::exchange(_guideView, nullptr)) view->end();
  _isActive = false;
}

// --- Groups

bool GuideGroup::parse(const std::string& triggerType, const std::string& para) {
  PATCHABLE(GuideGroup::parse, triggerType, para);
  return true;
}

std::shared_ptr<GuideStep> GuideGroup::nextStep() const {
  PATCHABLE(GuideGroup::nextStep);
  const auto next = _guideSteps.find(_curStep ? _curStep->_id + 1 : 1);
  return next == _guideSteps.end() ? nullptr : next->second;
}

bool GuideGroup::begin(const std::string& para) {
  PATCHABLE(GuideGroup::begin, para);
  _curStep = nextStep();
  if (_curStep) _curStep->begin();
  _isActive = true;
  return true;
}

bool GuideGroup::process(const std::string& triggerType, const std::string& para) {
  PATCHABLE(GuideGroup::process, triggerType, para);
  if (!_curStep) return false;
  return _curStep->process(triggerType, para) || endCurStep();
}

bool GuideGroup::update() {
  PATCHABLE(GuideGroup::update);
  return !_curStep || _curStep->update() ? _isActive : endCurStep();
}

bool GuideGroup::endCurStep() {
  PATCHABLE(GuideGroup::endCurStep);
  if (!_curStep) return _isActive;
  _curStep->end();
  _curStep = nextStep();
  if (_curStep)
    _curStep->begin();
  else
    end();
  return _isActive;
}

void GuideGroup::end() {
  PATCHABLE(GuideGroup::end);
  if (const auto last = std::exchange(_curStep, nullptr)) last->end();
  _isActive = false;
}

}  // namespace Lodra
