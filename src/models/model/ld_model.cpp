// Parts of a model, and their loading. ld_model_file.cpp reads and writes the model file; ld_model_dress.cpp has
// attachments, skins and queries.
#include "models/model/ld_model.h"

#include "framework/logger.h"

namespace Lodra {

LDModel::LDModel() {}

LDModel::~LDModel() {
  // Before the other parts are loaded, the entity does not own the skeleton's object yet.
  if (LoadingState == MODEL_LOAD_STATE::LOADING_SKIN_ATTACH_ANIM && Skeleton()) Skeleton()->DestoryObject();
  for (const auto& part : parts_) part->LeaveModel();  // others may still hold the part
}

// --- Parts

LDModelSkeleton* LDModel::Skeleton() const { return static_cast<LDModelSkeleton*>(mSkeleton.lock().get()); }
// The cast relies on AddUEModelComponent, which files a part here by its type flag. The weak
// pointer gives null once the part is gone, so callers must check.
UEModelAnimation* LDModel::ModelAnimation() const {
  return static_cast<UEModelAnimation*>(mAnimation.lock().get());
}
LDModelDynCov* LDModel::ModelDynCov() const { return static_cast<LDModelDynCov*>(mDynCov.lock().get()); }
const std::vector<std::shared_ptr<LDModelComponent>>& LDModel::ListComponent() const { return parts_; }
int LDModel::GetUEModelComponentCount() const { return static_cast<int>(parts_.size()); }
LDModelComponent* LDModel::GetUEModelComponentByIndex(int index) const {
  return index >= 0 && index < GetUEModelComponentCount() ? parts_[static_cast<std::size_t>(index)].get()
                                                          : nullptr;
}

// parts_ owns the part; the weak pointers are shortcuts to it. With two parts of one of these
// kinds, the shortcut leads to the one added last.
void LDModel::AddUEModelComponent(std::shared_ptr<LDModelComponent> comp) {
  comp->Owner = this;
  switch (LDModelTypeNameAttributeAttribute::GetTypeFlag(comp.get())) {
    case LDMODEL_TYPE::SKELETON:
      mSkeleton = comp;
      break;
    case LDMODEL_TYPE::ANIMATION:
      mAnimation = comp;
      break;
    case LDMODEL_TYPE::DYNCOV:
      mDynCov = comp;
      break;
    default:
      break;
  }
  parts_.push_back(std::move(comp));
}

// Compares exact classes, so a part of a derived class does not block its base class. Null gives
// false.
bool LDModel::CanAddComponent(const LDModelComponent* comp) const {
  return comp && (comp->CanMulity() || std::none_of(parts_.begin(), parts_.end(), [&](const auto& part) {
                    return typeid(*part) == typeid(*comp);
                  }));
}

void LDModel::RemovePart(const LDModelComponent* part) {
  PATCHABLE(LDModel::RemovePart, part);
  const auto at = std::find_if(parts_.begin(), parts_.end(), [&](const auto& p) { return p.get() == part; });
  if (at == parts_.end()) return;
  // The erase may drop the last owner; this copy keeps the part alive for LeaveModel and the
  // comparison below.
  const auto held = *at;
  parts_.erase(at);
  held->LeaveModel();  // others may hold the part longer than the model lives
  for (auto* named : {&mSkeleton, &mAnimation, &mDynCov})
    if (named->lock() == held) named->reset();
}

void LDModel::DestroyPart(LDModelComponent* part) {
  PATCHABLE(LDModel::DestroyPart, part);
  // Destroy runs while the part is still in the model, and RemovePart needs the pointer
  // afterwards, so the part is held across both.
  const auto held = part->shared_from_this();
  part->Destroy(true);
  RemovePart(part);
}

void LDModel::DelUEModelComponentByIndex(int index) {
  if (LDModelComponent* part = GetUEModelComponentByIndex(index)) DestroyPart(part);
}

std::shared_ptr<LDModelComponent> LDModel::RemoveComps(LDMODEL_TYPE type) {
  const auto last = std::find_if(parts_.rbegin(), parts_.rend(),
                                 [&](const auto& part) { return part->ModelType() == type; });
  if (last == parts_.rend()) return nullptr;
  // A copy, not a reference: RemovePart erases the entry that `last` points to, and the caller
  // gets the part.
  const auto part = *last;
  part->ReleaseData();
  RemovePart(part.get());
  return part;
}

bool LDModel::HasChildExceptSkeleton() const { return parts_.size() > 1; }

// --- Loading. Listeners may destroy the model: `held` keeps it until the function ends, and the entity is read again.

void LDModel::LoadModel(const std::string& name) { LoadingState = MODEL_LOAD_STATE::LOADING_MODEL_DATA; }

void LDModel::SetSkeleton() {
  const auto held = weak_from_this().lock();
  LoadingState = MODEL_LOAD_STATE::LOADING_SKELETON;
  if (LDModelSkeleton* skeleton = Skeleton()) {
    // State and listener are in place before Load, in case it reports before it returns. If Load
    // returns true, OnSkeletonLoaded carries on; if it returns false, or without a skeleton, the
    // error is reported below.
    skeleton->AddLoadedAction({[this](const auto& param) { OnSkeletonLoaded(param); }, this});
    if (skeleton->Load()) return;
  } else {
    const Object* object = GetEntity() ? GetEntity()->SceneObject() : nullptr;
    QV::LDLog::LogError("SetSkeleton error mSkeleton == null pathname:" + ModelName +
                        " objname: " + (object ? object->name : ""));
  }
  LoadingState = MODEL_LOAD_STATE::LOADING_SKELETON_ERROR;
  SendLoadCallBack();
}

void LDModel::OnSkeletonLoaded(const LDEntityMessageParam& param) {
  const auto held = weak_from_this().lock();
  if (!Skeleton() || !Skeleton()->IsObjectExist()) {
    QV::LDLog::LogError("load skeleton object error name: " + (Skeleton() ? Skeleton()->Name() : "null"));
    LoadingState = MODEL_LOAD_STATE::LOADING_SKELETON_ERROR;
    return SendLoadCallBack();
  }
  // The bone tables are filled before the parts start, so that bones can be looked up by name
  // while they load. The state must be LOADING_SKIN_ATTACH_ANIM before OnCompLoaded, which takes
  // it as the sign of a first load.
  SetupTransforms();
  LoadingState = MODEL_LOAD_STATE::LOADING_SKIN_ATTACH_ANIM;
  LoadParts();
  OnCompLoaded(param);  // some parts may be loaded already, or have failed
}

void LDModel::OnPreCacheSkeletonLoaded() {
  const auto held = weak_from_this().lock();
  // LoadingState is left as it is, so with a skeleton the load callback goes out only if the state
  // already is LOADING_SKIN_ATTACH_ANIM.
  LoadParts();
  OnCompLoaded({});
}

void LDModel::LoadParts() {
  // Some parts report from within LoadModelPart, as LDModelDynCov does. The flag makes
  // OnCompLoaded ignore these calls until all parts have been started; the caller then checks
  // once.
  starting_ = true;
  // Loops over a copy, because a listener may add or remove parts.
  for (const auto& part : std::vector(parts_))
    if (part->ModelType() != LDMODEL_TYPE::SKELETON)
      part->LoadModelPart(CompLoaded(), part->GetLoadPathName());
  starting_ = false;
}

LoadedAction LDModel::CompLoaded() {
  return {[this](const auto& param) { OnCompLoaded(param); }, this};
}

// The model is complete once every part is loaded or has failed.
void LDModel::OnCompLoaded(const LDEntityMessageParam& param) {
  const auto held = weak_from_this().lock();
  bool needcombine = false, ignored = false;
  // Skins are combined as soon as none of them is loading, even while attachments or animations
  // still are. A failed part counts as settled, so it does not hold up the model.
  if (starting_ || !IsAllCompLoaded<LDModelSkin>(needcombine)) return;
  if (needcombine) CombineSkins();
  if (!IsAllCompLoaded<LDModelAttach>(ignored)) return;
  isHideWeapon = false;
  if (!IsAllCompLoaded<UEModelAnimation>(ignored) || !IsAllCompLoaded<LDModelDynCov>(ignored)) return;
  if (!Skeleton()) return SendLoadCallBack();
  // For a skin added to a finished model the state is LOADING_SUCCED: the entity is set up again,
  // but its load listener is not called a second time.
  const bool first = LoadingState == MODEL_LOAD_STATE::LOADING_SKIN_ATTACH_ANIM;
  if (first)
    LoadingState =
        std::any_of(parts_.begin(), parts_.end(), [](const auto& part) { return part->HasFailed(); })
            ? MODEL_LOAD_STATE::LOADING_SKIN_ATTACH_ANIM_ERROR
            : MODEL_LOAD_STATE::LOADING_SUCCED;
  ShowSkeleton();
  if (first) SendLoadCallBack();
}

void LDModel::ShowSkeleton() {
  Entity* entity = GetEntity();
  if (!entity) return;
  // SetSceneObject would call OnLoadResource. SendLoadCallBack does so once, when the model is complete.
  const auto callback = std::exchange(entity->OnLoadResource, {});
  entity->SetSceneObject(Skeleton()->CompObject());
  entity->OnLoadResource = callback;
  entity->Animation = Skeleton()->GetSkeletonAnimation();
  entity->SetSceneObjectState();
}

void LDModel::SendLoadCallBack() {
  Entity* entity = GetEntity();
  if (!entity) return;
  // A missing part counts as a failure here, although ShowSkeleton has already put the rest on the
  // entity.
  const bool failed = LoadingState == MODEL_LOAD_STATE::LOADING_MODEL_DATA_ERROR ||
                      LoadingState == MODEL_LOAD_STATE::LOADING_SKELETON_ERROR ||
                      LoadingState == MODEL_LOAD_STATE::LOADING_SKIN_ATTACH_ANIM_ERROR;
  entity->SetSceneObjectState();
  entity->SendModelLoaded(LDMODEL_TYPE::ENTITY, entity->FileName(), entity->OnLoadResource, "", !failed);
}

void LDModel::SetupTransforms() {
  // Cleared before the check, so that without a skeleton no bone of an earlier one stays.
  mDictSkeletonTransforms.clear();
  mListBJHangPointTransforms.clear();
  if (!Skeleton()) return;
  for (Object* bone : Skeleton()->GetSkeletonTransform()) {
    if (!mDictSkeletonTransforms.contains(bone->name)) mDictSkeletonTransforms[bone->name] = bone;
    if (bone->name.find("BJ_") != std::string::npos) mListBJHangPointTransforms.emplace_back(bone);
  }
  if (mNameMove) FollowName();  // with the bones and the height of this skeleton
}

// --- Skins share the skeleton's renderer

void LDModel::CombineSkins() {
  if (Skeleton()) Skeleton()->SetSkinRenderer();
  if (!Skeleton() || !Skeleton()->SkeletonRender)
    return QV::LDLog::LogError("Combine Skin error of Skeleton.SkeletonRender is Null");
  // Comes before the early return below: when the last skin is gone, the renderer is left without
  // materials.
  DestroyRenderMesh();
  LDModelCombineData all;
  std::vector<LDModelSkin*> worn;
  std::vector<std::shared_ptr<LDModelComponent>> fresh;
  for (LDModelSkin* skin : GetUEModelComponents<LDModelSkin>()) {
    // Held by shared_ptr, because a listener called by SendSetSkin may remove skins.
    if (std::exchange(skin->NeedCombine, false)) fresh.push_back(skin->shared_from_this());
    if (!skin->ModelData.IsValid()) continue;
    all.CombineData(skin->ModelData);
    worn.push_back(skin);
  }
  // A single skin uses its own data, whose SkinRender may supply the mesh unchanged; `all` has
  // none, since CombineData does not copy it. Two skins of 2 and 3 pieces are merged into one mesh
  // from 5 pieces.
  if (worn.empty()) return;
  (worn.size() == 1 ? worn.front()->ModelData : all).SetSkinRender(*Skeleton()->SkeletonRender);
  for (const auto& skin : fresh) SendSetSkin(static_cast<LDModelSkin*>(skin.get()));
}

void LDModel::DestroyRenderMesh() {
  if (Skeleton() && Skeleton()->SkeletonRender) Skeleton()->SkeletonRender->materials.clear();
}

void LDModel::SendSetSkin(LDModelSkin* skin) {
  PATCHABLE(LDModel::SendSetSkin, skin);
  if (Entity* entity = GetEntity())
    entity->SendModelLoaded(LDMODEL_TYPE::SKIN, skin->Name(), skin->OnResLoaded.All(this), "", true);
}

// --- Updates and destruction

void LDModel::Tick(std::uint32_t deltime) {
  for (const auto& part : std::vector(parts_)) part->Tick(deltime);
}
void LDModel::LateUpdate(std::uint32_t deltime) {
  for (const auto& part : std::vector(parts_)) part->LateUpdate(deltime);
  UpdateSpecialHanger();
}

void LDModel::Reset() {
  LoadingState = MODEL_LOAD_STATE::INIT;
  ActionMan.Destroy();
  AABBInfo.Destroy();
  // Taken out first, because the loop below would call Destroy(true) on it instead of
  // Destroy(false).
  if (UEModelAnimation* animation = GetUEModelComponent<UEModelAnimation>()) {
    animation->Destroy(false);
    RemovePart(animation);
  }
  for (const auto& attacher : DefaultAttachers) attacher->ReleaseData();
  DefaultAttachers.clear();
  HasDefaultSkin = false;
  SkinPath.clear();
  while (!parts_.empty()) DestroyPart(parts_.front().get());
  mDictSkeletonTransforms.clear();
  mListBJHangPointTransforms.clear();
}

void LDModel::OnDestroy() {
  LDSkeletonOwner::OnDestroy();
  Reset();
  // Reset leaves mNameMove alone, so that a name keeps following when SetupTransforms runs for a
  // new skeleton; on destruction it goes too.
  if (mNameMove) mNameMove->Reset();
  mNameMove = nullptr;
}

void LDModel::OnLoadData(const std::string& name, const std::shared_ptr<Asset>& obj) {
  PATCHABLE(LDModel::OnLoadData, name, maybe(obj));
}
void LDModel::ApplyAnim() {}
void LDModel::ApplyAttach() {}
void LDModel::ApplyModel() {}
void LDModel::ApplySkin() {}

}  // namespace Lodra
