// Plays the clips of an entity by name, also with fading, speed and start time.
#pragma once

#include "models/objects/entity.h"

namespace Lodra {

// Settings for playing a clip.
struct UEAnimationParam {
  explicit UEAnimationParam(const std::string& clipname = {}) : ClipName(clipname) {
    PATCHABLE_NEW(UEAnimationParam, clipname);
  }

  std::string ClipName;
  float FadeLength = 0.3f;  // seconds in which the other clips fade out
  float Weight = 1;         // used when between 0 and 1
  float PlayTime = 0;       // duration in seconds; used when above 0 and PlaySpeed is 1
  float Cliptime = 0;       // start, as a fraction of the clip
  float PlaySpeed = 1;
  bool IsLoop = false;  // not used: the clip decides
  PlayMode mode = PlayMode::StopSameLayer;
  QueueMode queue = QueueMode::PlayNow;  // not used

  void UpdateAnimState(AnimationState& state) const;
  static void ResetState(AnimationState& state);
};

// A clip started by PlayAnimationByParam that still plays.
class LDAnimationMotion : public Lent {
 public:
  explicit LDAnimationMotion(const std::string& clipname = {},
                             std::shared_ptr<AnimationState> animstate = nullptr);

  static constexpr float STOP_TIME = 0.2f;
  bool IsLoop = false;

  const std::shared_ptr<AnimationState>& GetAnimState() const;
  bool IsPlaying() const;
  bool IsStoped() const;
  void ResetState(std::shared_ptr<AnimationState> stat);
  void SetSpeed(float speed);
  void Release();

  // --- Hooks; here they do nothing
  void StopAnimation();
  void Update();

 private:
  std::shared_ptr<AnimationState> mActiveState;
  float mBeginTime = 0;
  std::string mClipName;
};

class LDEntityAnimationComponent : public LDEntityComponent {
 public:
  LDEntityAnimationComponent();

  engine::Animation* EntityAnimation() const;
  bool IsAnimValid() const;  // true when the entity is loaded and has an Animation
  bool IsClipAnimVaild(const std::string& name) const;
  bool IsPlaying(const std::string& name) const;  // an empty name: any clip
  std::shared_ptr<AnimationState> Item(const std::string& name) const;
  const Dictionary<std::string, LDAnimationMotion>& AnimMotion() const;

  bool PlayAnimation(const std::string& clipname, PlayMode mode = PlayMode::StopSameLayer);
  bool PlayAnimationByParam(const UEAnimationParam& param);
  // Plays an animation of the entity's model, once for each clip in its list.
  bool PlayActionAnimation(const UEAnimationParam& param);
  bool StopAnimation(const std::string& clipname);

  // Sets the speed so that the clip takes `time` seconds. Returns the length of the clip, or 0 when it is missing.
  float SetClipSpeed(const std::string& name, float time);

  // --- Only return whether the model has such an animation
  bool SynchronousMotion(const UEAnimationParam& param) const;
  bool ResetActionAnimSpeed(const std::string& clipname, float speed) const;
  bool StopActionAnimation(const std::string& clipname) const;  // true for a model with any animation
  void StopLoopAnim(const std::string& clipname);

  void UpdateStopAnim();  // removes clips that have ended
  void LateUpdate(std::uint32_t deltime) override;
  void OnDestroy() override;

 protected:
  bool mPause = false;  // PlayAnimation does nothing, and ended clips stay in the list

 private:
  Dictionary<std::string, LDAnimationMotion> mStopList;
};

}  // namespace Lodra
