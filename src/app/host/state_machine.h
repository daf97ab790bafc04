// A tree of named states of which one chain is active, from the root down to a leaf. Every state of the chain
// is ticked and hears events, the outermost first; the first to name another state ends the tick, and the
// machine goes there: it leaves what is not common to both places, deepest first, and enters what is new from
// the top.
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

  std::string name;                                               // set by addState, as are all of these
  std::string father_name;                                        // only the root has none
  std::function<State_C*(const std::string& name)> getCurrState;  // the active state of that name, or null

  virtual void constructed() {}  // it joins the machine; it has no name yet
  // The name of the state to go to, or nothing to stay.
  virtual std::string update(float /*d*/) { return {}; }
  virtual std::string postPublicEvent(const FSMEvent_C&) { return {}; }  // asked first
  virtual std::string postEvent(const FSMEvent_C&) { return {}; }
  // It becomes active, and ceases to be. No transition may begin in here.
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

  // Replaces a state of that name. Fathers come first; without one, the root is the father.
  void addState(const std::string& state_name, std::shared_ptr<State_C> state,
                const std::string& father_name = {});
  void init(const std::string& state_name) { translation(state_name); }

  // A transition to the leaf restarts it; to another active state, it ends all below that one. Unknown names
  // change nothing.
  void translation(const std::string& name);
  void update(float d);
  void post(const std::string& msg) { postEvent({msg}); }
  void postEvent(const FSMEvent_C& evt);
  void shutdown();  // ends every active state; the machine is not used afterwards

  State_C* myGetCurrState(const std::string& name) const;  // when active, else null

 private:
  using Chain = std::vector<std::shared_ptr<State_C>>;

  Dictionary<std::string, std::shared_ptr<State_C>> states;
  Chain curr_state;  // from the root to the leaf
  bool changing_ = false;
};

}  // namespace QVFw
