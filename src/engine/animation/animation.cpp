/*
 * Keeps a state for each named clip and blends the playing ones onto the object every frame. Play
 * and CrossFade both go through Begin, which puts a state into playing_ and sets how fast its
 * weight changes. Advance then orders the states by layer, moves their time and weight, shows
 * their poses and stops those that are over. The order of playing_ matters, since later states
 * cover earlier ones.
 */
#include "engine/animation/animation.h"

#include "engine/core/world.h"

namespace engine {

// --- One clip

AnimationState::AnimationState(std::string name, std::shared_ptr<Rig> clip)
    : name(std::move(name)), clip(std::move(clip)) {}

const AnimationClip* AnimationState::playable() const { return clip->clips.find(clip->start); }

float AnimationState::length() const {
  const AnimationClip* played = playable();
  return played ? played->frames / clip->frameRate : 0;
}

bool AnimationState::loops() const {
  const AnimationClip* played = playable();
  return wrapMode == WrapMode::Default ? played && played->loop : wrapMode == WrapMode::Loop;
}

void AnimationState::AddMixingTransform(Object* bone, bool recursive) {
  mixing_.push_back({bone, recursive});
}

bool AnimationState::CanMove(const Object& object) const {
  if (mixing_.empty()) return true;
  // A recursive entry is tested against the object and all its parents, so a bone added for an arm
  // also admits the hand below it; otherwise the object itself must match.
  for (const Mixing& mixing : mixing_)
    for (const Object* o = &object; o; o = mixing.recursive ? o->parent() : nullptr)
      if (mixing.bone == o) return true;
  return false;
}

// --- All of them

static const Token animationUpdate = World::Get().Join(Phase::Animate, [] {
  Animation::EachEnabled([](Animation& animation) { animation.Advance(FrameTime()); });
});

void Animation::OnCreate() {
  if (clip) AddClip(clip, clip->name);
}

void Animation::OnEnable() {
  Listed::OnEnable();
  if (playAutomatically && clip) Play(clip->name);
}

void Animation::OnDisable() {
  Listed::OnDisable();
  Stop();
}

// --- Its clips

void Animation::AddClip(std::shared_ptr<Rig> added, const std::string& name) {
  if (!added) return;
  RemoveClip(name);
  states_.push_back(std::make_shared<AnimationState>(name, std::move(added)));
}

void Animation::RemoveClip(const std::string& name) {
  // playing_ shares ownership of the state, so erasing it from states_ alone would let it play on.
  Stop(name);
  std::erase_if(states_, [&](const auto& state) { return state->name == name; });
}

std::shared_ptr<AnimationState> Animation::State(const std::string& name) const {
  for (const auto& state : states_)
    if (state->name == name) return state;
  return nullptr;
}

std::shared_ptr<Rig> Animation::GetClip(const std::string& name) const {
  const auto state = State(name);
  return state ? state->clip : nullptr;
}

// --- Playing

bool Animation::Play(const std::string& name, PlayMode mode) { return Begin(name, mode, 0); }

bool Animation::CrossFade(const std::string& name, float seconds, PlayMode mode) {
  return Begin(name, mode, seconds);
}

bool Animation::Begin(const std::string& name, PlayMode mode, float seconds) {
  const auto state = State(name);
  if (!state) return false;
  // Loops over a copy, because Stop erases from playing_.
  for (const auto& other : std::vector(playing_)) {
    if (other == state || (mode == PlayMode::StopSameLayer && other->layer != state->layer)) continue;
    if (seconds > 0)
      other->fade_ = -1 / seconds;
    else
      Stop(other->name);
  }
  if (!state->enabled) {
    state->enabled = true;
    state->time = 0;
    // A fade starts from 0 only if other clips are playing; with nothing to blend from, the clip
    // begins at full weight.
    state->weight = seconds > 0 && !playing_.empty() ? 0 : 1;
    playing_.push_back(state);
  }
  state->fade_ = seconds > 0 ? 1 / seconds : 0;
  if (seconds <= 0) state->weight = 1;
  return true;
}

void Animation::Stop() {
  for (const auto& state : std::exchange(playing_, {})) state->enabled = false;
}

void Animation::Stop(const std::string& name) {
  std::erase_if(playing_, [&](const auto& state) {
    if (state->name == name) state->enabled = false;
    return !state->enabled;
  });
}

bool Animation::IsPlaying() const { return !playing_.empty(); }

bool Animation::IsPlaying(const std::string& name) const {
  const auto state = State(name);
  return state && state->enabled;
}

void Animation::Advance(float seconds) {
  // The sort is stable, so within a layer the clip that started later stays on top.
  std::stable_sort(playing_.begin(), playing_.end(),
                   [](const auto& a, const auto& b) { return a->layer < b->layer; });
  for (const auto& state : std::vector(playing_)) {
    const AnimationClip* played = state->playable();
    const float length = state->length();
    state->time += seconds * state->speed;
    state->weight = std::clamp(state->weight + state->fade_ * seconds, 0.0f, 1.0f);
    // Requires a falling fade, so a clip whose weight was set to 0 by SetWeight keeps running.
    const bool faded = state->fade_ < 0 && state->weight == 0;
    const bool over = !played || faded || (!state->loops() && (state->time >= length || state->time < 0));
    if (played && !faded) {
      state->pose_.Bind(object(), state->clip);
      // Rounding down also wraps backward play: with a length of 2, a time of 5 becomes 1, and
      // -0.5 becomes 1.5. Clips that don't loop are held at their ends.
      const float at = state->loops() ? state->time - std::floor(state->time / length) * length
                                      : std::clamp(state->time, 0.0f, length);
      state->pose_.Blend(*played, at * state->clip->frameRate, state->weight,
                         [&](const Object& moved) { return state->CanMove(moved); });
    }
    // Stops after the pose was shown, so a clip that runs out still leaves its last frame on the
    // object.
    if (over) Stop(state->name);
  }
}

}  // namespace engine
