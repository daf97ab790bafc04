/*
 * Plays clips on the entity's Animation and keeps track of those started with settings.
 * PlayAnimationByParam fades to a clip, writes the settings into its state and files an
 * LDAnimationMotion under the clip name in mStopList. LateUpdate then walks that list, unless
 * mPause is set, and stops and drops motions whose state is no longer enabled. PlayAnimation
 * starts a clip without an entry in the list. Until the entity is loaded and has its Animation,
 * the play methods return false.
 */
#include "models/model/entity_animation.h"

#include <cmath>

#include "framework/logger.h"
#include "models/model/ld_model.h"

namespace Lodra {

// --- UEAnimationParam

void UEAnimationParam::UpdateAnimState(AnimationState& state) const {
  state.blendMode = AnimationBlendMode::Blend;
  // Clears what an earlier play left in the state; the settings below then write only values that
  // differ from the defaults. A Weight of 0 or above 1 leaves the weight at 1.
  ResetState(state);
  if (Weight > 0 && Weight < 1) state.SetWeight(Weight);
  if (Cliptime > 0) state.SetNormalizedTime(Cliptime);
  // PlaySpeed wins over PlayTime. With PlaySpeed 1 and PlayTime 4, a clip of 2 seconds gets speed
  // 2 / 4 = 0.5.
  if (PlaySpeed != 1)
    state.speed = PlaySpeed;
  else if (PlayTime > 0)
    state.speed = state.length() / PlayTime;
}
void UEAnimationParam::ResetState(AnimationState& state) {
  state.weight = state.speed = 1;
  state.SetNormalizedTime(0);
}

// --- LDAnimationMotion

LDAnimationMotion::LDAnimationMotion(const std::string& clipname, std::shared_ptr<AnimationState> animstate)
    : mActiveState(std::move(animstate)), mClipName(clipname) {
  PATCHABLE_NEW(LDAnimationMotion, clipname, maybe(mActiveState));
}

const std::shared_ptr<AnimationState>& LDAnimationMotion::GetAnimState() const { return mActiveState; }
// Without a state, as after Release, the motion counts as stopped, and UpdateStopAnim drops it.
bool LDAnimationMotion::IsPlaying() const { return mActiveState && mActiveState->enabled; }
bool LDAnimationMotion::IsStoped() const { return !IsPlaying(); }

void LDAnimationMotion::ResetState(std::shared_ptr<AnimationState> stat) {
  PATCHABLE(LDAnimationMotion::ResetState, maybe(stat));
  Release();
  mActiveState = std::move(stat);
}
void LDAnimationMotion::SetSpeed(float speed) {
  if (mActiveState) mActiveState->speed = speed;
}
void LDAnimationMotion::Release() {
  mActiveState = nullptr;
  mBeginTime = 0;
}
void LDAnimationMotion::StopAnimation() {}
void LDAnimationMotion::Update() {}

// --- LDEntityAnimationComponent

LDEntityAnimationComponent::LDEntityAnimationComponent() {}

static LDModel* ModelOf(const LDEntityComponent& component) {
  return component.GetEntity() ? component.GetEntity()->GetComponent<LDModel>() : nullptr;
}

engine::Animation* LDEntityAnimationComponent::EntityAnimation() const {
  return GetEntity() ? GetEntity()->Animation.get() : nullptr;
}
bool LDEntityAnimationComponent::IsAnimValid() const {
  return EntityAnimation() && GetEntity()->ResStatus == ResStatus::OK;
}
bool LDEntityAnimationComponent::IsClipAnimVaild(const std::string& name) const {
  return IsAnimValid() && Item(name);
}
bool LDEntityAnimationComponent::IsPlaying(const std::string& name) const {
  if (!IsAnimValid()) return false;
  return name.empty() ? EntityAnimation()->IsPlaying() : EntityAnimation()->IsPlaying(name);
}
std::shared_ptr<AnimationState> LDEntityAnimationComponent::Item(const std::string& name) const {
  return EntityAnimation() ? EntityAnimation()->State(name) : nullptr;
}
const Dictionary<std::string, LDAnimationMotion>& LDEntityAnimationComponent::AnimMotion() const {
  return mStopList;
}

// mPause holds back this method but not PlayAnimationByParam, whose clips then stay listed until
// the pause ends.
bool LDEntityAnimationComponent::PlayAnimation(const std::string& clipname, PlayMode mode) {
  return !clipname.empty() && !mPause && IsClipAnimVaild(clipname) && EntityAnimation()->Play(clipname, mode);
}

bool LDEntityAnimationComponent::PlayAnimationByParam(const UEAnimationParam& param) {
  if (!IsClipAnimVaild(param.ClipName)) return false;
  EntityAnimation()->CrossFade(param.ClipName, param.FadeLength, param.mode);
  const auto state = Item(param.ClipName);
  if (!state) return false;
  param.UpdateAnimState(*state);
  // Playing a clip again renews its entry, so mStopList has one per clip name.
  if (LDAnimationMotion* motion = mStopList.find(param.ClipName))
    motion->ResetState(state);
  else
    mStopList.insert(param.ClipName, LDAnimationMotion(param.ClipName, state));
  mStopList.find(param.ClipName)->IsLoop = state->loops();
  return true;
}

bool LDEntityAnimationComponent::PlayActionAnimation(const UEAnimationParam& param) {
  if (!SynchronousMotion(param)) return false;
  // SynchronousMotion has just found the model and this data, so neither pointer is checked again.
  LDModelAnimationData* data = ModelOf(*this)->GetAnimDataByName(param.ClipName);
  if (!data->SetAnimDataState()) {
    QV::LDLog::LogMsg("set anim error: " + param.ClipName);
    return false;
  }
  bool played = true;
  // `&=` does not stop at a failure: the remaining rounds still run. An empty AnimList gives true.
  for (std::size_t clips = data->AnimList.size(); clips > 0; --clips) played &= PlayAnimationByParam(param);
  return played;
}

bool LDEntityAnimationComponent::StopAnimation(const std::string& clipname) {
  if (clipname.empty() || !IsClipAnimVaild(clipname)) return false;
  EntityAnimation()->Stop(clipname);
  return true;
}

float LDEntityAnimationComponent::SetClipSpeed(const std::string& name, float time) {
  const auto state = Item(name);
  // `!(time > 0)` also turns away NaN, and keeps zero out of the division. A clip of 3 seconds
  // with time 1.5 gets speed 2, and 3 is returned.
  if (!state || !(time > 0)) return 0;
  state->speed = state->length() / time;
  return state->length();
}

bool LDEntityAnimationComponent::SynchronousMotion(const UEAnimationParam& param) const {
  const LDModel* model = ModelOf(*this);
  return !param.ClipName.empty() && model && model->GetAnimDataByName(param.ClipName);
}
bool LDEntityAnimationComponent::ResetActionAnimSpeed(const std::string& clipname, float speed) const {
  const LDModel* model = ModelOf(*this);
  const UEModelAnimation* animation = model ? model->ModelAnimation() : nullptr;
  return !clipname.empty() && !std::isinf(speed) && animation && animation->GetAnimDataByClipName(clipname);
}
bool LDEntityAnimationComponent::StopActionAnimation(const std::string& clipname) const {
  const LDModel* model = ModelOf(*this);
  return !clipname.empty() && model && model->GetUEModelComponent<UEModelAnimation>();
}
void LDEntityAnimationComponent::StopLoopAnim(const std::string& clipname) {
  if (LDAnimationMotion* motion = mStopList.find(clipname)) motion->StopAnimation();
}

void LDEntityAnimationComponent::UpdateStopAnim() {
  // Names are collected first, because erasing from mStopList inside the loop would disturb the
  // iteration.
  std::vector<std::string> over;
  for (auto& [name, motion] : mStopList) {
    motion.Update();
    if (motion.IsStoped()) over.push_back(name);
  }
  for (const std::string& name : over) {
    StopAnimation(name);
    // Erased even if StopAnimation returned false, as it does for an entity that is not loaded.
    mStopList.erase(name);
  }
}
void LDEntityAnimationComponent::LateUpdate(std::uint32_t deltime) {
  LDEntityComponent::LateUpdate(deltime);
  if (!mPause) UpdateStopAnim();
}
void LDEntityAnimationComponent::OnDestroy() {
  LDEntityComponent::OnDestroy();
  mStopList.clear();
}

}  // namespace Lodra
