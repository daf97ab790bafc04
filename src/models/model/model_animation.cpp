/*
 * Loads the clips of a model's animations and adds them to the skeleton under their clip names.
 * Load collects the distinct paths, LoadAllClips requests them, and OnLoadAnimRes records each
 * answer, with null for a missing clip. When there are as many answers as paths, Finish hands the
 * clips to the skeleton, sets the state and reports the result. The skeleton's animation must
 * exist before Load, since otherwise no path is collected.
 */
#include "models/model/model_animation.h"

#include <algorithm>

#include "engine/core/world.h"
#include "framework/helper/text.h"
#include "models/model/ld_model.h"
#include "models/model/skeleton.h"

namespace Lodra {

// --- LDModelAnimationClipData

LDModelAnimationClipData::LDModelAnimationClipData(LDModelAnimationData* parent) : mParent(parent) {}
void LDModelAnimationClipData::Clear() {}

// --- LDModelAnimationData

LDModelAnimationData::LDModelAnimationData(UEModelAnimation* parent) : mParent(parent) {}

const std::string& LDModelAnimationData::AnimDataClipName() const { return mAnimDataClipName; }
const std::string& LDModelAnimationData::AnimName() const { return mAnimName; }
std::string LDModelAnimationData::GetAnimNamePath() const { return mAnimName; }

// Empty pieces are skipped, so "Model&guard&walk&" also gives "walk". A path without any piece
// replaces mAnimName but leaves the earlier clip name in place.
void LDModelAnimationData::SetAnimClipName(const std::string& pathname) {
  mAnimName = pathname;
  for (const std::string_view piece : QV::Split(pathname, '&'))
    if (!piece.empty()) mAnimDataClipName = piece;
}
void LDModelAnimationData::SetAnimName(const std::string& pathname) { SetPathName(pathname); }
void LDModelAnimationData::SetPathName(const std::string& pathname) {}
bool LDModelAnimationData::NeedRelativeName(const std::string& path) const {
  return path.find("Model&") != std::string::npos || path.find("MapRes&") != std::string::npos;
}

bool LDModelAnimationData::IsSplitAnim() const { return mIsSplitAnim; }
void LDModelAnimationData::SetIsSplitAnim(bool split) {
  if (split == mIsSplitAnim) return;
  mIsSplitAnim = split;
  CreateClipData(split);
  SetPathName(mAnimName);
}
bool LDModelAnimationData::IsClipNameValid(const std::string& clipname) const {
  return mIsSplitAnim && mAnimDataClipName == clipname;
}
UEModelAnimation* LDModelAnimationData::Parent() const { return mParent; }

bool LDModelAnimationData::SetAnimDataState() {
  engine::Animation* animation = mParent ? mParent->GetParasitiferAnimation() : nullptr;
  if (mAnimName.empty() || !animation) return false;
  // mParent cannot be null here: the animation was obtained through it and has just been checked.
  LDModelSkeleton* skeleton = mParent->GetSkeleton();
  return mIsSplitAnim ? SetSplitState(animation, skeleton) : SetNotSplitState(animation, skeleton);
}
bool LDModelAnimationData::SetSplitState(engine::Animation* owneranim, LDModelSkeleton* sken) {
  PATCHABLE(LDModelAnimationData::SetSplitState, owneranim, sken);
  return true;
}
bool LDModelAnimationData::SetNotSplitState(engine::Animation* owneranim, LDModelSkeleton* sken) {
  PATCHABLE(LDModelAnimationData::SetNotSplitState, owneranim, sken);
  return !AnimList.empty();
}

// Only the letters A to Z are lowered, by adding 32: 'W' is 87 and becomes 'w', 119. An empty
// search text matches, so it shows all animations again.
void LDModelAnimationData::SearchName(const std::string& searchpar) {
  std::string name = mAnimDataClipName;
  for (char& letter : name)
    if (letter >= 'A' && letter <= 'Z') letter = static_cast<char>(letter + 32);
  mSearchDisplay = name.find(searchpar) != std::string::npos;
}
bool LDModelAnimationData::isShow() const { return mSearchDisplay; }

// The parent is not copied: this object stays with the component that created it.
bool LDModelAnimationData::Clone(const LDModelAnimationData& data) {
  mAnimName = data.mAnimName;
  mAnimDataClipName = data.mAnimDataClipName;
  mIsSplitAnim = data.mIsSplitAnim;
  AnimLength = data.AnimLength;
  AnimList.clear();
  return true;
}
void LDModelAnimationData::Clear() { AnimList.clear(); }

void LDModelAnimationData::CreateClipData(bool issplit) {}
void LDModelAnimationData::PlayAnim() {}
void LDModelAnimationData::SetClipLength() {}
bool LDModelAnimationData::Load(UEBinaryFile* fs, std::uint32_t version) { return true; }
bool LDModelAnimationData::Save(UEBinaryFile* fs) const { return true; }

// --- UEModelAnimation

UEModelAnimation::UEModelAnimation() : LDModelComponent(LDMODEL_TYPE::ANIMATION) {}

const std::string& UEModelAnimation::Name() const { return mName; }
void UEModelAnimation::SetName(const std::string& name) { mName = name; }

LDModelAnimationData* UEModelAnimation::GetAnimDataByClipName(const std::string& clipname) const {
  for (const auto& data : ClipData)
    if (data->AnimDataClipName() == clipname) return data.get();
  return nullptr;
}
// ClipData owns the new object. The returned pointer survives growth of the vector, which moves
// only the shared pointers, but not the clearing of ClipData.
LDModelAnimationData* UEModelAnimation::CreateAnimationData() {
  auto data = std::make_shared<LDModelAnimationData>(this);
  data->CreateClipData(false);
  return ClipData.emplace_back(std::move(data)).get();
}

// --- Loading

bool UEModelAnimation::LoadModelPart(const LoadedAction& OnLoaded, const std::string& name) {
  LDModelComponent::LoadModelPart(OnLoaded, name);
  return Load();
}

// Starts afresh, dropping earlier clips and requests. Without an animation to play on, it returns
// false, yet PreLoad still runs and reaches Finish, so that listeners get their call.
bool UEModelAnimation::Load() {
  ResetAllClipsInGame();
  const bool playable = GetParasitiferAnimation();
  // Each path is listed once, because IsLoaded compares the number of paths with the number of
  // answers. If two animations shared a path and it were listed twice, there would be 2 paths but
  // 1 answer, and loading would never finish.
  if (playable)
    for (const auto& data : ClipData)
      if (!data->AnimName().empty() &&
          std::find(mLoadNameList.begin(), mLoadNameList.end(), data->AnimName()) == mLoadNameList.end())
        mLoadNameList.push_back(data->AnimName());
  PreLoad();
  return playable;
}

void UEModelAnimation::PreLoad() {
  // Must be set before the requests start, because a request that fails to start is answered
  // inside LoadAllClips and IsLoaded would not count it.
  mResOK = true;
  if (mLoadNameList.empty())
    Finish();
  else
    LoadAllClips();
}

void UEModelAnimation::LoadAllClips() {
  LoadTime = static_cast<float>(World::Get().RealTime());
  // A copy, so that the loop stays valid if mLoadNameList changes while answers are handled.
  const std::vector<std::string> names = mLoadNameList;
  for (const std::string& name : names) {
    std::string path = name;
    // The asset path uses slashes: "Model&guard&walk" is requested as "Model/guard/walk". The
    // answer is still filed under the original name, which SetAnimDataState looks up.
    std::replace(path.begin(), path.end(), '&', '/');
    const auto arrived = [this, name](const auto&, const auto& asset) {
      // Keeps this component alive until OnLoadAnimRes returns, even if a listener releases the
      // last other reference to it.
      const auto held = weak_from_this().lock();
      OnLoadAnimRes(name, asset);
    };
    // Each request has its own allocation, so the reference stays valid when the vector grows.
    AssetRequest& request = *requests_.emplace_back(std::make_unique<AssetRequest>());
    // A request that cannot start counts as a missing clip. Without this answer the count would
    // stay short and Finish would not run.
    if (!request.Start(path, arrived)) OnLoadAnimRes(name, nullptr);
  }
}

void UEModelAnimation::OnLoadAnimRes(const std::string& name, const std::shared_ptr<Asset>& obj) {
  PATCHABLE(UEModelAnimation::OnLoadAnimRes, name, maybe(obj));
  // The first answer for a path is kept. A null entry counts as an answer too, so a missing clip
  // does not hold up the rest.
  if (!mAnimDic.contains(name)) mAnimDic[name] = AssetAs<Rig>(obj);
  if (IsLoaded()) Finish();
}

// Clips go to the skeleton before listeners are told, so they can play them at once. One missing
// clip makes the whole part fail, though the others have been added. With no paths at all, the
// result is success.
void UEModelAnimation::Finish() {
  SetAnimDataState();
  const bool whole =
      std::all_of(mAnimDic.begin(), mAnimDic.end(), [](const auto& clip) { return clip.value; });
  State = whole ? MODEL_PART_LOAD_STATE::LOADING_SUCCED : MODEL_PART_LOAD_STATE::LOADING_FAILED;
  SendLoaded(ModelType(), whole);
}

bool UEModelAnimation::IsLoaded() const { return mResOK && mAnimDic.size() == mLoadNameList.size(); }

void UEModelAnimation::ResetAllClipsInGame() {
  DestroyLoadedAnims();
  requests_.clear();
  // Keeps IsLoaded false until PreLoad runs; the two emptied containers have equal sizes, 0 and 0,
  // and would otherwise pass as loaded.
  mResOK = false;
}
void UEModelAnimation::DestroyLoadedAnims() {
  mLoadNameList.clear();
  mAnimDic.clear();
}

LDModelSkeleton* UEModelAnimation::GetSkeleton() const { return Model() ? Model()->Skeleton() : nullptr; }
engine::Animation* UEModelAnimation::GetParasitiferAnimation() const {
  return GetSkeleton() ? GetSkeleton()->GetSkeletonAnimation() : nullptr;
}

bool UEModelAnimation::SetAnimDataState() {
  engine::Animation* animation = GetParasitiferAnimation();
  if (!animation) return false;
  for (const auto& data : ClipData)
    if (const auto* clip = mAnimDic.find(data->AnimName()))
      SetAnimationClip(animation, *clip, data.get(), GetSkeleton());
  return true;
}
void UEModelAnimation::SetAnimationClip(engine::Animation* anim, const std::shared_ptr<Rig>& clip,
                                        LDModelAnimationData* clipdata, LDModelSkeleton* sken) {
  PATCHABLE(UEModelAnimation::SetAnimationClip, anim, maybe(clip), clipdata, sken);
  // Null stands for a missing clip and is skipped. The clip is added under the last piece of its
  // path, not under the full path.
  if (clip) anim->AddClip(clip, clipdata->AnimDataClipName());
}
bool UEModelAnimation::IsAnimClipExist(engine::Animation* anim, LDModelAnimationData* data) const {
  return true;
}

// --- Searching

void UEModelAnimation::SetSearchText(const std::string& text) { mSearchText = text; }
const std::string& UEModelAnimation::GetSearchText() const { return mSearchText; }
void UEModelAnimation::SearchName() {
  for (const auto& data : ClipData) data->SearchName(mSearchText);
}

// --- The model file, and destruction

bool UEModelAnimation::Load(UEBinaryFile* fs, std::uint32_t version) {
  if (!fs || !fs->Reader) return false;
  ClipData.clear();
  for (std::int32_t count = ReadCount(*fs->Reader); count > 0; --count)
    CreateAnimationData()->Load(fs, version);
  return true;
}
bool UEModelAnimation::Save(UEBinaryFile* fs) const {
  if (!fs || !fs->Writer) return false;
  WriteCount(*fs->Writer, ClipData.size());
  for (const auto& data : ClipData) data->Save(fs);
  return true;
}
// The copies are made by CreateAnimationData, so their parent is this component and not the
// source. Loaded clips are not copied; the new component has to load its own.
bool UEModelAnimation::CloneData(const LDModelComponent* comp) {
  if (!LDModelComponent::CloneData(comp)) return false;
  ClipData.clear();
  const auto* other = dynamic_cast<const UEModelAnimation*>(comp);
  if (!other) return false;
  for (const auto& data : other->ClipData) CreateAnimationData()->Clone(*data);
  return true;
}
// Clears the requests together with the loaded clips. Pointers from GetAnimDataByClipName must not
// be used after this.
void UEModelAnimation::Destroy(bool delobj) {
  LDModelComponent::Destroy(delobj);
  ResetAllClipsInGame();
  ClipData.clear();
}

}  // namespace Lodra
