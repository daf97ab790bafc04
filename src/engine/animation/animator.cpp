#include "engine/animation/animator.h"

#include "engine/core/log.h"
#include "engine/core/world.h"

namespace engine {

static void AdvanceAll(AnimationTime time, float seconds) {
  Animator::EachEnabled([=](Animator& animator) {
    if (animator.time == time) animator.Advance(seconds);
  });
}
static const Token eachStep =
    World::Get().Join(Phase::FixedAnimate, [] { AdvanceAll(AnimationTime::Physics, kFixedStep); });
static const Token eachFrame = World::Get().Join(Phase::Animate, [] {
  AdvanceAll(AnimationTime::Game, FrameTime());
  AdvanceAll(AnimationTime::Real, World::Get().RealFrameTime());
  Animator::EachEnabled([](Animator& animator) { animator.ShowChosen(); });
});

int Animator::Int(const std::string& parameter) const {
  const std::string* value = parameters_.find(parameter);
  return value ? std::atoi(value->c_str()) : 0;
}

void Animator::Set(const std::string& parameter, const std::string& value) {
  std::string& known = parameters_[parameter];
  const bool same = known == value;
  known = value;
  const auto* clips = rig ? rig->play.find(parameter) : nullptr;
  const std::string* clip = clips ? clips->find(value) : nullptr;
  // The same value plays its clip again when that clip has given way to its next one: a second shot must be
  // seen, too.
  if (same && (!clip || change_ || clip_ == *clip || rig->clips.find(*clip)->next != clip_)) return;
  if (clip)
    Play(*clip);
  else if (rig && value != "false" && value != "0")
    LogOnce("The rig " + rig->path + " has no clip for " + parameter + " = " + value + ".");
}

void Animator::Trigger(const std::string& parameter) {
  parameters_.erase(parameter);
  Set(parameter, "true");
  parameters_.erase(parameter);
}

void Animator::Play(const std::string& clip) {
  wanted_ = clip;
  change_ = true;
}

void Animator::OnEnable() {
  Listed::OnEnable();
  if (!std::exchange(slept_, false)) return;
  pose_.Bind(object(), rig);
  if (!rig) return;
  ease_ = -1;
  if (!change_) Begin(rig->start);
  ShowPose(0);
}

void Animator::OnDisable() {
  Listed::OnDisable();
  if (object().active()) return;
  slept_ = true;
  change_ = false;
  parameters_.clear();
}

void Animator::Begin(const std::string& clip) {
  clip_ = clip;
  frame_ = 0;
  fresh_ = true;
  const AnimationClip* known = rig->clips.find(clip);
  if (ease_ >= 0) ease_ = known && known->loop ? rig->ease : 0;
  if (!clip.empty() && !known) LogOnce("The rig " + rig->path + " has no clip " + clip + ".");
}

// The start clip waits for its step: often another one follows at once, and a rest between two blows would flicker.
void Animator::ShowChosen() {
  if (!rig || wanted_ == rig->start || !std::exchange(change_, false)) return;
  pose_.Bind(object(), rig);
  Begin(wanted_);
  ShowPose(0);
}

void Animator::Advance(float seconds) {
  pose_.Bind(object(), rig);
  if (!rig) return;
  if (std::exchange(change_, false)) Begin(wanted_);
  float left = seconds * speed * FrameRate();
  for (int clips = 0; clips < 8; ++clips) {  // short clips may follow one another within one frame
    const AnimationClip* clip = rig->clips.find(clip_);
    if (!clip || speed == 0) break;
    if (left < 0) {  // backwards, without events
      frame_ += left;
      frame_ -= std::floor(frame_ / clip->frames) * clip->frames;
      break;
    }
    const float from = frame_, to = std::min(from + left, clip->frames);
    left -= to - from;
    if (!SendEvents(*clip, from, to, std::exchange(fresh_, false))) break;
    frame_ = to;
    if (to < clip->frames) break;
    if (clip->loop) {
      frame_ = 0;
      fresh_ = true;
    } else if (!clip->next.empty()) {
      Begin(clip->next);
    } else {
      break;
    }
  }
  if (Alive()) ShowPose(seconds);
}

float Animator::FrameRate() const {
  const AnimationClip* clip = rig->clips.find(clip_);
  if (!clip || clip->stride <= 0 || pace == 0) return rig->frameRate;
  return pace / (clip->stride * std::max(std::abs(object().scale().y), 0.01f)) * clip->frames;
}

// Sends the events between two frames. Returns false when one of them paused the clip, chose another clip or
// disabled the animator; the clip then stays at that event's frame.
bool Animator::SendEvents(const AnimationClip& clip, float from, float to, bool withFirst) {
  if (clip.events.empty()) return true;
  const std::shared_ptr<Rig> keep = rig;  // an event may change the rig
  for (std::size_t i = 0; i < clip.events.size(); ++i) {
    const AnimationEvent& event = clip.events[i];
    if (event.frame > to || (withFirst ? event.frame < from : event.frame <= from)) continue;
    frame_ = event.frame;
    object().Send(event.call, event.with);
    if (!Active() || change_ || rig != keep) return false;
    const bool more = i + 1 < clip.events.size() && clip.events[i + 1].frame == event.frame;
    if (speed == 0 && !more) return false;
  }
  return true;
}

void Animator::ShowPose(float seconds) {
  if (!rig || pose_.rig() != rig) return;
  const float share = seconds >= ease_ ? 1 : seconds / ease_;  // of the way that is left
  if (seconds > 0) ease_ = std::max(ease_ - seconds, 0.0f);
  if (const AnimationClip* clip = rig->clips.find(clip_)) pose_.Show(*clip, frame_, share);
}

}  // namespace engine
