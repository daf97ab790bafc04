// A tree of named states. One chain of states is active, from the root down to a leaf. Its states are updated and get
// events, the root first. When one returns the name of another state, the machine goes there: it ends the states that
// only the old chain has, deepest first, then starts those that only the new chain has, from the top.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "framework/names.h"

namespace QVFw {

struct FSMEvent_C {
  std::string msg;
};

class State_C {
 public:
  virtual ~State_C() = default;

  std::string name;                                               // set by addState, like the next two
  std::string father_name;                                        // only the root has none
  std::function<State_C*(const std::string& name)> getCurrState;  // the active state of that name, or null

  virtual void constructed() {}  // called by addState, before the name is set
  // Returns the name of the state to go to, or an empty text to stay.
  virtual std::string update(float /*d*/) { return {}; }
  virtual std::string postPublicEvent(const FSMEvent_C&) { return {}; }  // called before postEvent
  virtual std::string postEvent(const FSMEvent_C&) { return {}; }
  // Called when the state becomes active, and when it ends. No transition may begin in here.
  virtual void start() {}
  virtual void over() {}
};

// A state that does its work in start and moves on with the next update.
class GameState : public State_C {
 public:
  bool allowNextState = false;
};

class FSM_C {
 public:
  FSM_C();

  // Adds a state, or replaces one of that name. Without a father's name, the root is the father.
  void addState(const std::string& state_name, std::shared_ptr<State_C> state,
                const std::string& father_name = {});
  void init(const std::string& state_name) { translation(state_name); }

  // Goes to a state. If it is the active leaf, it is restarted; if it is another active state, all below it end.
  // Ignores unknown names.
  void translation(const std::string& name);
  void update(float d);
  void post(const std::string& msg) { postEvent({msg}); }
  void postEvent(const FSMEvent_C& evt);
  void shutdown();  // ends every active state; must be the last call

  State_C* myGetCurrState(const std::string& name) const;  // null when it is not active

 private:
  using Chain = std::vector<std::shared_ptr<State_C>>;

  Dictionary<std::string, std::shared_ptr<State_C>> states;
  Chain curr_state;  // from the root to the leaf
  bool changing_ = false;
};

}  // namespace QVFw
