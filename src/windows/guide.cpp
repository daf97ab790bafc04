#include "windows/guide.h"

#include "engine/core/world.h"
#include "engine/ui/pointer.h"

namespace Lodra {

std::string Message::getObjectType() const { return _objectType; }

void GuideObject::OnStart() {
  _objectType = "GuideObject";
  Listen(this, PointerEvent::Click, &GuideObject::Clicked);
}

void GuideObject::Clicked() {
  const auto global = World::Get().WithTag("Global");
  if (global.empty()) return;
  for (Component* part : global.front()->components()) part->Receive("processMsg", Value(&object()));
}

void GuideStepView::begin(const std::string& para) {}
void GuideStepView::end() {}
void GuideStepView::showArrow(const std::string& text) {}
bool GuideStepView::update() { return false; }
bool GuideStepView::processEvent(const std::string& triggerType, const std::string& para) { return false; }

// --- Steps

void GuideStep::begin() {
  const RecordType* kind = findTypeByShortName(_guideShowName);
  const bool fits = kind && kind->Is(GuideStepView::description());
  _guideView = fits ? std::static_pointer_cast<GuideStepView>(kind->Make()) : nullptr;
  if (_guideView) _guideView->begin(_step_para);
  _isActive = true;
}

bool GuideStep::update() {
  if (!_guideView || _guideView->update()) return _isActive;
  std::exchange(_guideView, nullptr)->end();
  return false;
}

// The parameter "*" ends every step that waits for that type.
bool GuideStep::process(const std::string& triggerType, const std::string& para) {
  const bool awaited = triggerType == _end_trigger_type && (para == _end_trigger_para || para == "*");
  if (!(_guideView && _guideView->processEvent(triggerType, para)) && !awaited) return true;
  end();
  return false;
}

void GuideStep::end() {
  if (const auto view = std::exchange(_guideView, nullptr)) view->end();
  _isActive = false;
}

// --- Groups

bool GuideGroup::parse(const std::string& triggerType, const std::string& para) { return true; }

std::shared_ptr<GuideStep> GuideGroup::nextStep() const {
  const auto next = _guideSteps.find(_curStep ? _curStep->_id + 1 : 1);
  return next == _guideSteps.end() ? nullptr : next->second;
}

bool GuideGroup::begin(const std::string& para) {
  _curStep = nextStep();
  if (_curStep) _curStep->begin();
  _isActive = true;
  return true;
}

bool GuideGroup::process(const std::string& triggerType, const std::string& para) {
  if (!_curStep) return false;
  return _curStep->process(triggerType, para) || endCurStep();
}

bool GuideGroup::update() { return !_curStep || _curStep->update() ? _isActive : endCurStep(); }

bool GuideGroup::endCurStep() {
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
  if (const auto last = std::exchange(_curStep, nullptr)) last->end();
  _isActive = false;
}

}  // namespace Lodra
