/*
 * Moves between named states by rebuilding the active chain. update and postEvent ask the active
 * states for a next name and hand the first one given to translation. Fathers are looked up by
 * name during a transition, so a father may be added after its children.
 */
#include "app/host/state_machine.h"

#include <algorithm>
#include <cassert>

namespace QVFw {
namespace {

const std::string kRoot = "root";

// Sets the flag during a transition.
class Changing {
 public:
  explicit Changing(bool& flag) : flag_(flag) { flag_ = true; }
  ~Changing() { flag_ = false; }

 private:
  bool& flag_;
};

}  // namespace

FSM_C::FSM_C() {
  const auto root = std::make_shared<State_C>();
  root->name = kRoot;
  states[kRoot] = root;
  curr_state = {root};
}

void FSM_C::addState(const std::string& state_name, std::shared_ptr<State_C> state,
                     const std::string& father_name) {
  state->constructed();
  state->name = state_name;
  state->father_name = father_name.empty() ? kRoot : father_name;
  // Captures this, so the machine must stay at its address while a state can still call
  // getCurrState.
  state->getCurrState = [this](const std::string& name) { return myGetCurrState(name); };
  states[state_name] = std::move(state);
}

void FSM_C::translation(const std::string& name) {
  assert(!changing_ && "a transition inside a state's start or over");
  const auto* target = states.find(name);
  if (!target || curr_state.empty()) return;

  // Goes up from the target to the first state that is active. The chain keeps all states down to that one.
  Chain entering;
  std::size_t kept = 0;
  // With root, menu and options active and a target whose father is menu, the walk collects the
  // target, finds menu at index 1 and sets kept to 2: options ends, the target starts.
  for (const auto* state = target; kept == 0; state = states.find((*state)->father_name)) {
    if (!state) return;  // a father is missing
    const auto active = std::find(curr_state.begin(), curr_state.end(), *state);
    if (active == curr_state.end())
      entering.insert(entering.begin(), *state);
    else
      kept = active - curr_state.begin() + 1;
  }
  // For the active leaf, entering is empty and kept is the full size; lowering kept makes it end
  // and start again.
  if (*target == curr_state.back()) {
    entering = {*target};
    --kept;
  }

  const Changing changing(changing_);
  // curr_state stays the old chain until the last line, so myGetCurrState still finds the old
  // states during over and start.
  Chain next(curr_state.begin(), curr_state.begin() + kept);
  for (std::size_t i = curr_state.size(); i-- > kept;) curr_state[i]->over();
  for (const auto& state : entering) {
    state->start();
    next.push_back(state);
  }
  curr_state = std::move(next);
}

void FSM_C::update(float d) {
  for (const auto& state : curr_state)
    if (const std::string next = state->update(d); !next.empty()) return translation(next);
}

void FSM_C::postEvent(const FSMEvent_C& evt) {
  for (const auto& state : curr_state) {
    std::string next = state->postPublicEvent(evt);
    if (next.empty()) next = state->postEvent(evt);
    // Returns at once, because translation replaces the chain that this loop walks.
    if (!next.empty()) return translation(next);
  }
}

void FSM_C::shutdown() {
  for (std::size_t i = curr_state.size(); i-- > 0;) curr_state[i]->over();
  curr_state.clear();
}

State_C* FSM_C::myGetCurrState(const std::string& name) const {
  for (const auto& state : curr_state)
    if (state->name == name) return state.get();
  return nullptr;
}

}  // namespace QVFw
