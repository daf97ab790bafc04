// Plays single clips by name, several at once: a clip can fade in over others, or move some bones only. Such
// a clip is a rig of which only the start clip is played, without its events; rigs with parameters need an
// Animator.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/animation/pose.h"
#include "engine/core/listed.h"

namespace engine {

NAMED_ENUM(PlayMode, StopSameLayer = 0, StopAll = 4)  // which of the playing clips to stop
NAMED_ENUM(QueueMode, CompleteOthers = 0, PlayNow = 2)
NAMED_ENUM(WrapMode, Default = 0, Once = 1, Loop = 2)  // Default: as the clip says
NAMED_ENUM(AnimationBlendMode, Blend = 0, Additive = 1)

// One clip of an Animation, playing or not.
class AnimationState {
 public:
  AnimationState(std::string name, std::shared_ptr<Rig> clip);

  const std::string name;
  const std::shared_ptr<Rig> clip;
  bool enabled = false;  // true while it plays
  float weight = 1;      // from 0 to 1: how much it covers the clips beneath it
  float speed = 1;
  float time = 0;  // seconds
  int layer = 0;
  WrapMode wrapMode = WrapMode::Default;
  AnimationBlendMode blendMode = AnimationBlendMode::Blend;  // Additive is stored, but works like Blend

  float length() const;  // seconds at speed 1
  bool loops() const;
  void SetNormalizedTime(float part) { time = part * length(); }
  void SetWeight(float to) {  // also ends a fade, which would go on to 0 or 1
    weight = to;
    fade_ = 0;
  }

  // Limits the clip to the added bones; with `recursive`, also to everything below them.
  void AddMixingTransform(Object* bone, bool recursive = true);

 private:
  friend class Animation;
  const AnimationClip* playable() const;
  bool CanMove(const Object& object) const;

  Pose pose_;
  struct Mixing {
    Ref<Object> bone;
    bool recursive;
  };
  std::vector<Mixing> mixing_;
  float fade_ = 0;  // change of the weight per second; a clip that has faded to 0 stops
};

class Animation : public Listed<Animation> {
 public:
  bool playAutomatically = true;  // plays `clip` whenever the component is enabled
  bool alwaysAnimates = false;    // stored only: all clips also play out of sight
  std::shared_ptr<Rig> clip;
  RECORD(Animation, playAutomatically, alwaysAnimates, clip)

  void AddClip(std::shared_ptr<Rig> clip, const std::string& name);  // replaces one of that name
  void RemoveClip(const std::string& name);
  std::shared_ptr<Rig> GetClip(const std::string& name) const;
  std::shared_ptr<AnimationState> State(const std::string& name) const;  // null when there is none

  // Starts a clip; one that is already playing plays on. Returns false when there is no clip of that name.
  bool Play(const std::string& name, PlayMode mode = PlayMode::StopSameLayer);
  bool CrossFade(const std::string& name, float seconds = 0.3f, PlayMode mode = PlayMode::StopSameLayer);
  void Stop();  // the pose stays
  void Stop(const std::string& name);
  bool IsPlaying() const;
  bool IsPlaying(const std::string& name) const;
  void Advance(float seconds);  // every frame

 protected:
  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;

 private:
  bool Begin(const std::string& name, PlayMode mode, float seconds);
  std::vector<std::shared_ptr<AnimationState>> states_;
  std::vector<std::shared_ptr<AnimationState>> playing_;  // later ones cover earlier ones
};

}  // namespace engine
