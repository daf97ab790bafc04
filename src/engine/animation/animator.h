// Plays the clips of a rig on its object and the objects below.
#pragma once

#include <memory>
#include <string>

#include "engine/animation/pose.h"
#include "engine/core/listed.h"

namespace engine {

NAMED_ENUM(AnimationTime, Game = 0, Real = 1, Physics = 2)  // Physics: in fixed steps, before the bodies move

// A clip's events call the named operation of the object's components, with at most one argument.
class Animator : public Listed<Animator> {
 public:
  std::shared_ptr<Rig> rig;
  float speed = 1;  // 0 pauses
  // Units a second that the object walks; below 0, backwards. A clip with a stride then plays so fast that its feet
  // don't slide.
  float pace = 0;
  AnimationTime time = AnimationTime::Game;
  RECORD(Animator, rig, speed, time)

  // Sets a parameter. A new value starts the clip that the rig's `play` names for it when this frame's callbacks have
  // run; of several changes before that, the last one counts. The same value again lets the clip play on, but
  // restarts one that has given way to its `next`. A value without a clip changes nothing.
  void SetInt(const std::string& parameter, int value) { Set(parameter, std::to_string(value)); }
  void SetBool(const std::string& parameter, bool value) { Set(parameter, value ? "true" : "false"); }
  int Int(const std::string& parameter) const;  // 0 when never set
  void Trigger(const std::string& parameter);   // plays the clip for "true" from its beginning

  void Play(const std::string& clip);  // from the beginning, even if it is playing already
  const std::string& clip() const { return clip_; }
  float frame() const { return frame_; }
  void Advance(float seconds);  // by the time that has passed on its clock
  void ShowChosen();            // begins a clip that was chosen since, without waiting for that time

 protected:
  void OnEnable() override;  // starts afresh if the object was inactive: from the rig's start clip
  void OnDisable() override;

 private:
  void Set(const std::string& parameter, const std::string& value);
  void Begin(const std::string& clip);
  bool SendEvents(const AnimationClip& clip, float from, float to, bool withFirst);
  float FrameRate() const;       // of the present clip
  void ShowPose(float seconds);  // that have passed since it was last shown

  Pose pose_;
  Dictionary<std::string, std::string> parameters_;
  std::string clip_, wanted_;
  bool change_ = false;  // wanted_ starts after this frame's callbacks
  bool fresh_ = false;   // events of the clip's first frame were not sent yet
  bool slept_ = true;
  float frame_ = 0;
  float ease_ = 0;  // seconds until the pose is that of the clip; below 0 while nobody has seen one yet
};

}  // namespace engine
