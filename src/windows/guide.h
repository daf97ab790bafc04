// Tutorials for windows, in steps. A step may have a view, created by its class name. The step ends when its view ends
// or its trigger arrives. The host chooses the groups, calls begin and update, and passes on all triggers:
//
//   group.begin("");
//   group.process("click", "bag");   // false once the group is over
#pragma once

#include <map>
#include <memory>
#include <string>

#include "framework/names.h"

namespace Lodra {

class Message : public Component {
 public:
  std::string _objectType;
  RECORD(Message, _objectType)
  std::string getObjectType() const;
};

// An object that a step points at. A click on it calls processMsg on the object tagged "Global".
class GuideObject : public Message {
 public:
  std::string _name;
  bool _isCopy = false;  // a copy, which findGuideObject ignores
  RECORD(GuideObject, _name, _isCopy)
  void OnStart() override;

 private:
  void Clicked();
};

class GuideStepView : public Record {
 public:
  RECORD(GuideStepView)
  virtual void begin(const std::string& para);
  virtual bool update();  // returns false when the view has ended
  virtual void end();
  virtual void showArrow(const std::string& text);
  // Returns true when the step has ended.
  virtual bool processEvent(const std::string& triggerType, const std::string& para);
};

class GuideStep {
 public:
  virtual ~GuideStep() = default;
  std::uint32_t _id = 0;
  std::string _guideShowName, _step_para;  // class name of the view, and its parameter
  std::string _end_trigger_type, _end_trigger_para;
  std::string _guideArrowPos, _arrow_tip_text = "请点击";  // for the view
  std::shared_ptr<GuideStepView> _guideView;
  bool _isActive = true;

  virtual void begin();
  virtual bool update();  // update and process return false once the step has ended
  virtual bool process(const std::string& triggerType, const std::string& para);
  virtual void end();
};

class GuideGroup {
 public:
  virtual ~GuideGroup() = default;
  std::string _name;
  // For hosts that choose among groups
  int _priority = 0, _minLevel = 0, _maxLevel = 0, _gameStartCheck = -1;
  std::string _begin_trigger_type, _begin_trigger_para;
  std::map<std::uint32_t, std::shared_ptr<GuideStep>> _guideSteps;  // ids from 1, without gaps
  std::shared_ptr<GuideStep> _curStep;
  bool _isActive = false;

  virtual bool parse(const std::string& triggerType, const std::string& para);
  virtual bool begin(const std::string& para);
  virtual bool process(const std::string& triggerType, const std::string& para);
  virtual bool update();
  virtual void end();
  bool endCurStep();
  std::shared_ptr<GuideStep> nextStep() const;
};

}  // namespace Lodra
