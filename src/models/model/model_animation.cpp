#include "models/model/model_animation.h"

#include <algorithm>

#include "engine/core/answer.h"
#include "engine/core/world.h"
#include "framework/helper/text.h"
#include "models/model/ld_model.h"
#include "models/model/skeleton.h"

namespace Lodra {

// --- LDModelAnimationClipData

LDModelAnimationClipData::LDModelAnimationClipData(LDModelAnimationData* parent) : mParent(parent) {
  PATCHABLE_NEW(LDModelAnimationClipData, maybe(parent));
}
void LDModelAnimationClipData::Clear() { PATCHABLE(LDModelAnimationClipData::Clear); }

// --- LDModelAnimationData

LDModelAnimationData::LDModelAnimationData(UEModelAnimation* parent) : mParent(parent) {
  PATCHABLE_NEW(LDModelAnimationData, maybe(parent));
}

MEMBER_ANSWER(const std::string&, LDModelAnimationData::AnimDataClipName, mAnimDataClipName)
MEMBER_ANSWER(const std::string&, LDModelAnimationData::AnimName, mAnimName)
MEMBER_ANSWER(std::string, LDModelAnimationData::GetAnimNamePath, mAnimName)

void LDModelAnimationData::SetAnimClipName(const std::string& pathname) {
  PATCHABLE(LDModelAnimationData::SetAnimClipName, pathname);
  mAnimName = pathname;
  for (const std::string_view piece : QV::Split(pathname, '&'))
    if (!piece.empty()) mAnimDataClipName = piece;
}
void LDModelAnimationData::SetAnimName(const std::string& pathname) {
  PATCHABLE(LDModelAnimationData::SetAnimName, pathname);
  SetPathName(pathname);
}
void LDModelAnimationData::SetPathName(const std::string& pathname) {
  PATCHABLE(LDModelAnimationData::SetPathName, pathname);
}
bool LDModelAnimationData::NeedRelativeName(const std::string& path) const {
  PATCHABLE(LDModelAnimationData::NeedRelativeName, path);
  return path.find("Model&") != std::string::npos || path.find("MapRes&") != std::string::npos;
}

bool LDModelAnimationData::IsSplitAnim() const {
  PATCHABLE(LDModelAnimationData::IsSplitAnim);
  return mIsSplitAnim;
}
void LDModelAnimationData::SetIsSplitAnim(bool split) {
  PATCHABLE(LDModelAnimationData::SetIsSplitAnim, split);
  if (split == mIsSplitAnim) return;
  mIsSplitAnim = split;
  CreateClipData(split);
  SetPathName(mAnimName);
}
bool LDModelAnimationData::IsClipNameValid(const std::string& clipname) const {
  PATCHABLE(LDModelAnimationData::IsClipNameValid, clipname);
  return mIsSplitAnim && mAnimDataClipName == clipname;
}
UEModelAnimation* LDModelAnimationData::Parent() const {
  PATCHABLE(LDModelAnimationData::Parent);
  return mParent;
}

bool LDModelAnimationData::SetAnimDataState() {
  PATCHABLE(LDModelAnimationData::SetAnimDataState);
  engine::Animation* animation = mParent ? mParent->GetParasitiferAnimation() : nullptr;
  if (mAnimName.empty() || !animation) return false;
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

void LDModelAnimationData::SearchName(const std::string& searchpar) {
  PATCHABLE(LDModelAnimationData::SearchName, searchpar);
  std::string name = mAnimDataClipName;
  for (char& letter : name)
    if (letter >= 'A' && letter <= 'Z') letter = static_cast<char>(letter + 32);
  mSearchDisplay = name.find(searchpar) != std::string::npos;
}
bool LDModelAnimationData::isShow() const {
  PATCHABLE(LDModelAnimationData::isShow);
  return mSearchDisplay;
}

bool LDModelAnimationData::Clone(const LDModelAnimationData& data) {
  PATCHABLE(LDModelAnimationData::Clone, data);
  mAnimName = data.mAnimName;
  mAnimDataClipName = data.mAnimDataClipName;
  mIsSplitAnim = data.mIsSplitAnim;
  AnimLength = data.AnimLength;
  AnimList.clear();
  return true;
}
void LDModelAnimationData::Clear() {
  PATCHABLE(LDModelAnimationData::Clear);
  AnimList.clear();
}

void LDModelAnimationData::CreateClipData(bool issplit) {
  PATCHABLE(LDModelAnimationData::CreateClipData, issplit);
}
void LDModelAnimationData::PlayAnim() { PATCHABLE(LDModelAnimationData::PlayAnim); }
void LDModelAnimationData::SetClipLength() { PATCHABLE(LDModelAnimationData::SetClipLength); }
bool LDModelAnimationData::Load(UEBinaryFile* fs, std::uint32_t version) {
  PATCHABLE(LDModelAnimationData::Load, maybe(fs), version);
  return true;
}
bool LDModelAnimationData::Save(UEBinaryFile* fs) const {
  PATCHABLE(LDModelAnimationData::Save, maybe(fs));
  return true;
}

// --- UEModelAnimation

UEModelAnimation::UEModelAnimation() : LDModelComponent(LDMODEL_TYPE::ANIMATION) {
  PATCHABLE_NEW(UEModelAnimation);
}

const std::string& UEModelAnimation::Name() const {
  PATCHABLE(UEModelAnimation::Name);
  return mName;
}
void UEModelAnimation::SetName(const std::string& name) {
  PATCHABLE(UEModelAnimation::SetName, name);
  mName = name;
}

LDModelAnimationData* UEModelAnimation::GetAnimDataByClipName(const std::string& clipname) const {
  PATCHABLE(UEModelAnimation::GetAnimDataByClipName, clipname);
  for (const auto& data : ClipData)
    if (data->AnimDataClipName() == clipname) return data.get();
  return nullptr;
}
LDModelAnimationData* UEModelAnimation::CreateAnimationData() {
  PATCHABLE(UEModelAnimation::CreateAnimationData);
  auto data = std::make_shared<LDModelAnimationData>(this);
  data->CreateClipData(false);
  return ClipData.emplace_back(std::move(data)).get();
}

// --- Loading

bool UEModelAnimation::LoadModelPart(const LoadedAction& OnLoaded, const std::string& name) {
  PATCHABLE(UEModelAnimation::LoadModelPart, OnLoaded, name);
  LDModelComponent::LoadModelPart(OnLoaded, name);
  return Load();
}

bool UEModelAnimation::Load() {
  PATCHABLE_OVERLOAD(bool(UEModelAnimation::*)(), UEModelAnimation::Load);
  ResetAllClipsInGame();
  const bool playable = GetParasitiferAnimation();
  if (playable)
    for (const auto& data : ClipData)
      if (!data->AnimName().empty() &&
          std::find(mLoadNameList.begin(), mLoadNameList.end(), data->AnimName()) == mLoadNameList.end())
        mLoadNameList.push_back(data->AnimName());
  PreLoad();
  return playable;
}

void UEModelAnimation::PreLoad() {
  PATCHABLE(UEModelAnimation::PreLoad);
  mResOK = true;
  if (mLoadNameList.empty())
    Finish();
  else
    LoadAllClips();
}

void UEModelAnimation::LoadAllClips() {
  PATCHABLE(UEModelAnimation::LoadAllClips);
  LoadTime = static_cast<float>(World::Get().RealTime());
  const std::vector<std::string> names = mLoadNameList;
  for (const std::string& name : names) {
    std::string path = name;
    std::replace(path.begin(), path.end(), '&', '/');
    const auto arrived = [this, name](const auto&, const auto& asset) {
      const auto held = weak_from_this().lock();
      OnLoadAnimRes(name, asset);
    };
    AssetRequest& request = *requests_.emplace_back(std::make_unique<AssetRequest>());
    if (!request.Start(path, arrived)) OnLoadAnimRes(name, nullptr);
  }
}

void UEModelAnimation::OnLoadAnimRes(const std::string& name, const std::shared_ptr<Asset>& obj) {
  PATCHABLE(UEModelAnimation::OnLoadAnimRes, name, maybe(obj));
  if (!mAnimDic.contains(name)) mAnimDic[name] = AssetAs<Rig>(obj);
  if (IsLoaded()) Finish();
}

void UEModelAnimation::Finish() {
  PATCHABLE(UEModelAnimation::Finish);
  SetAnimDataState();
  const bool whole =
      std::all_of(mAnimDic.begin(), mAnimDic.end(), [](const auto& clip) { return clip.value; });
  State = whole ? MODEL_PART_LOAD_STATE::LOADING_SUCCED : MODEL_PART_LOAD_STATE::LOADING_FAILED;
  SendLoaded(ModelType(), whole);
}

bool UEModelAnimation::IsLoaded() const {
  PATCHABLE(UEModelAnimation::IsLoaded);
  return mResOK && mAnimDic.size() == mLoadNameList.size();
}

void UEModelAnimation::ResetAllClipsInGame() {
  PATCHABLE(UEModelAnimation::ResetAllClipsInGame);
  DestroyLoadedAnims();
  requests_.clear();
  mResOK = false;
}
void UEModelAnimation::DestroyLoadedAnims() {
  PATCHABLE(UEModelAnimation::DestroyLoadedAnims);
  mLoadNameList.clear();
  mAnimDic.clear();
}

LDModelSkeleton* UEModelAnimation::GetSkeleton() const {
  PATCHABLE(UEModelAnimation::GetSkeleton);
  return Model() ? Model()->Skeleton() : nullptr;
}
engine::Animation* UEModelAnimation::GetParasitiferAnimation() const {
  PATCHABLE(UEModelAnimation::GetParasitiferAnimation);
  return GetSkeleton() ? GetSkeleton()->GetSkeletonAnimation() : nullptr;
}

bool UEModelAnimation::SetAnimDataState() {
  PATCHABLE(UEModelAnimation::SetAnimDataState);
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
  if (clip) anim->AddClip(clip, clipdata->AnimDataClipName());
}
bool UEModelAnimation::IsAnimClipExist(engine::Animation* anim, LDModelAnimationData* data) const {
  PATCHABLE(UEModelAnimation::IsAnimClipExist, maybe(anim), maybe(data));
  return true;
}

// --- Searching

void UEModelAnimation::SetSearchText(const std::string& text) {
  PATCHABLE(UEModelAnimation::SetSearchText, text);
  mSearchText = text;
}
const std::string& UEModelAnimation::GetSearchText() const {
  PATCHABLE(UEModelAnimation::GetSearchText);
  return mSearchText;
}
void UEModelAnimation::SearchName() {
  PATCHABLE(UEModelAnimation::SearchName);
  for (const auto& data : ClipData) data->SearchName(mSearchText);
}

// --- The model file, and its end

bool UEModelAnimation::Load(UEBinaryFile* fs, std::uint32_t version) {
  PATCHABLE_OVERLOAD(bool(UEModelAnimation::*)(UEBinaryFile*, std::uint32_t), UEModelAnimation::Load,
                     maybe(fs), version);
  if (!fs || !fs->Reader) return false;
  ClipData.clear();
  for (std::int32_t count = ReadCount(*fs->Reader); count > 0; --count)
    CreateAnimationData()->Load(fs, version);
  return true;
}
bool UEModelAnimation::Save(UEBinaryFile* fs) const {
  PATCHABLE(UEModelAnimation::Save, maybe(fs));
  if (!fs || !fs->Writer) return false;
  WriteCount(*fs->Writer, ClipData.size());
  for (const auto& data : ClipData) data->Save(fs);
  return true;
}
bool UEModelAnimation::CloneData(const LDModelComponent* comp) {
  PATCHABLE(UEModelAnimation::CloneData, maybe(comp));
  if (!LDModelComponent::CloneData(comp)) return false;
  ClipData.clear();
  const auto* other = dynamic_cast<const UEModelAnimation*>(comp);
  if (!other) return false;
  for (const auto& data : other->ClipData) CreateAnimationData()->Clone(*data);
  return true;
}
void UEModelAnimation::Destroy(bool delobj) {
  PATCHABLE(UEModelAnimation::Destroy, delobj);
  LDModelComponent::Destroy(delobj);
  ResetAllClipsInGame();
  ClipData.clear();
}

}  // namespace Lodra
