/*
 * Looks after the object that holds a model's bones. When its asset arrives, the base class makes
 * the object, and this class gives it an Animation, hides it and reports the result. Other parts
 * find bones through it, and a skinned renderer is added to it on request. The mix lists name the
 * bones that are assigned to an animation state for an upper or lower body action.
 */
#include "models/model/skeleton.h"

#include "engine/core/world.h"
#include "models/model/ld_model.h"

namespace Lodra {

// --- LDModelMixBoneData

void LDModelMixBoneData::Clear() {
  UpBoneList.clear();
  DownBoneList.clear();
}
bool LDModelMixBoneData::Clone(const LDModelMixBoneData& data) {
  UpBoneList = data.UpBoneList;
  DownBoneList = data.DownBoneList;
  return true;
}
// An entry takes no bytes in the file, so Load leaves its lists empty and only the number of
// entries survives saving. Names get in through Clone or by filling the lists directly.
bool LDModelMixBoneData::Load(UEBinaryFile* fs, std::uint32_t version) { return true; }
bool LDModelMixBoneData::Save(UEBinaryFile* fs) const { return true; }

// The caller must have checked fs and its Reader. A count of 2 gives two empty entries.
std::vector<LDModelMixBoneData> LoadMixData(UEBinaryFile* fs, std::uint32_t version) {
  std::vector<LDModelMixBoneData> list;
  for (std::int32_t count = ReadCount(*fs->Reader); count > 0; --count) list.emplace_back().Load(fs, version);
  return list;
}
void SaveMixData(const std::vector<LDModelMixBoneData>& list, UEBinaryFile* fs) {
  WriteCount(*fs->Writer, list.size());
  for (const LDModelMixBoneData& data : list) data.Save(fs);
}

// --- LDModelSkeleton

LDModelSkeleton::LDModelSkeleton() : LDModelComponent(LDMODEL_TYPE::SKELETON) {}

bool LDModelSkeleton::IsObjectExist() const { return CompObject(); }

// Lists a parent before its children, branch by branch: a root with children A and B, where A has
// a child A1, gives root, A, A1, B.
static void Gather(Object* object, std::vector<Object*>& all) {
  all.push_back(object);
  for (Object* child : object->children()) Gather(child, all);
}

std::vector<Object*> LDModelSkeleton::GetSkeletonTransform() const {
  std::vector<Object*> all;
  if (CompObject()) Gather(CompObject(), all);
  return all;
}

void LDModelSkeleton::SetSkinRenderer() {
  // Does nothing before the object exists, so call it after loading; a second call keeps the
  // present renderer.
  if (SkeletonRender || !CompObject()) return;
  SkeletonRender = CompObject()->Add<SkinnedMeshRenderer>();
  SkeletonRender->castsShadows = SkeletonRender->receivesShadows = false;
}

void LDModelSkeleton::RemoveSkinRenderer() {
  // The reference is emptied first, so GetActiveRenderer reports none from here on and
  // SetSkinRenderer can add a new one.
  if (SkinnedMeshRenderer* renderer = std::exchange(SkeletonRender, {}).get()) engine::Destroy(renderer);
}

std::vector<Renderer*> LDModelSkeleton::GetActiveRenderer() const {
  return SkeletonRender ? std::vector<Renderer*>{SkeletonRender.get()} : std::vector<Renderer*>();
}

void LDModelSkeleton::SetVisible(bool bv) {
  if (CompObject()) CompObject()->SetActive(bv);
}

engine::Animation* LDModelSkeleton::GetAnimation() const { return innerAnimation.get(); }
engine::Animation* LDModelSkeleton::GetSkeletonAnimation() const {
  return CompObject() ? GetAnimation() : nullptr;
}

void LDModelSkeleton::ResetAnimation() {
  if (!GetSkeletonAnimation()) return;
  // Switching off and on again leaves the animation enabled, even if it was disabled before.
  innerAnimation->SetEnabled(false);
  innerAnimation->SetEnabled(true);
}

std::vector<std::string> LDModelSkeleton::GetUpMixBoneList() const {
  // Only the first entry is used, however many the file declares.
  return MixBoneData.empty() ? std::vector<std::string>() : MixBoneData.front().UpBoneList;
}
std::vector<std::string> LDModelSkeleton::GetDownMixBoneList() const {
  return MixBoneData.empty() ? std::vector<std::string>() : MixBoneData.front().DownBoneList;
}
std::vector<std::string> LDModelSkeleton::GetMixBoneLstByType(UEActionMixType type) const {
  if (type == UEActionMixType::UpMix) return GetUpMixBoneList();
  return type == UEActionMixType::DownMix ? GetDownMixBoneList() : std::vector<std::string>();
}

void LDModelSkeleton::SetAnimMixTransform(AnimationState* state, UEActionMixType type) const {
  if (!state) return;
  // Names without a matching bone are skipped, and so are all of them while the part has no model.
  // Other mix types give an empty list and leave the state unchanged.
  for (const std::string& name : GetMixBoneLstByType(type))
    if (Object* bone = GetModelTransformByName(name)) state->AddMixingTransform(bone, false);
}

// --- The model file

bool LDModelSkeleton::Load(UEBinaryFile* fs, std::uint32_t version) {
  if (!LDModelComponent::Load(fs, version)) return false;
  // Assigned only after the whole list was read, so an exception from a bad count leaves the old
  // lists in place.
  MixBoneData = LoadMixData(fs, version);
  return true;
}

bool LDModelSkeleton::Save(UEBinaryFile* fs) const {
  if (!LDModelComponent::Save(fs)) return false;
  SaveMixData(MixBoneData, fs);
  return true;
}

bool LDModelSkeleton::CloneData(const LDModelComponent* comp) {
  if (!LDModelComponent::CloneData(comp)) return false;
  // The source must be another part, since its lists would be emptied here before they are copied.
  // If it is not a skeleton, the result is false, but name and user id are already taken over.
  MixBoneData.clear();
  const auto* skeleton = dynamic_cast<const LDModelSkeleton*>(comp);
  if (!skeleton) return false;
  for (const LDModelMixBoneData& data : skeleton->MixBoneData) MixBoneData.emplace_back().Clone(data);
  return true;
}

// --- Loading

bool LDModelSkeleton::LoadModelPart(const LoadedAction& OnLoaded, const std::string& name) {
  LDModelComponent::LoadModelPart(OnLoaded, name);
  return Load();
}

bool LDModelSkeleton::OnLoadModelAsset(const std::string& name, const std::shared_ptr<Asset>& obj) {
  PATCHABLE(LDModelSkeleton::OnLoadModelAsset, name, maybe(obj));
  // Only compared, never followed: the base method may destroy this object. An unchanged object
  // keeps its animation and its visibility.
  const Object* had = CompObject();
  const bool loaded = LDModelComponent::OnLoadModelAsset(name, obj);
  if (loaded && !CompObject()) return false;  // a listener has destroyed the object
  if (loaded && CompObject() != had) {
    innerAnimation = CompObject()->Get<engine::Animation>();
    if (!innerAnimation) {
      innerAnimation = CompObject()->Add<engine::Animation>();
      innerAnimation->playAutomatically = false;
    }
    innerAnimation->alwaysAnimates = true;
    // A new object stays hidden until SetVisible(true).
    CompObject()->SetActive(false);
  }
  // Comes last, so that listeners find the animation ready. They may destroy this part's object,
  // so nothing after this touches it.
  SendLoaded(ModelType(), loaded);
  return loaded;
}

void LDModelSkeleton::DestoryObject() {
  // Attachments with a ChildEntity are taken off first, so that they do not go down with the bones
  // they hang on. This also happens for Destroy(false), where the object itself stays.
  if (Model())
    for (LDModelAttach* attacher : Model()->GetUEModelComponents<LDModelAttach>())
      if (attacher->ChildEntity) attacher->RemoveFromSkeleton();
  LDModelComponent::DestoryObject();
}

}  // namespace Lodra
