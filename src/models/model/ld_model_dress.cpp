/*
 * Dresses a model by hanging entities and loaded objects on its skeleton and by changing its
 * skins, and looks up its bones, animations and renderers. Attachments are found by hanger name
 * and skins by type, so adding one first looks for an existing component to reuse or refuse. The
 * skeleton must be loaded before anything is added; otherwise the call logs a message and returns
 * false. False can also mean that nothing had to change. The weapon switch and the entity's
 * visibility share isHideWeapon.
 */
#include <limits>

#include "framework/logger.h"
#include "models/model/ld_model.h"

namespace Lodra {

static constexpr const char* kWeaponPoint = "CC_Weapon";

// The fixed false result lets a caller log the reason and leave in one statement.
static bool Refuse(const std::string& message) {
  QV::LDLog::LogMsg(message);
  return false;
}

// --- Attachments

LDModelAttach* LDModel::GetUEModelAttachByHangerName(const std::string& name) const {
  // The first match wins, so a second attachment with the same hanger name could not be reached by
  // name. Callers that add one look here first.
  for (LDModelAttach* attacher : GetUEModelComponents<LDModelAttach>())
    if (attacher->HangerName == name) return attacher;
  return nullptr;
}

bool LDModel::CanHang(const std::string& hanger) const {
  if (Skeleton() && Skeleton()->IsLoaded()) return true;
  return Refuse("Add attacher error of name: " + hanger + ", Skeleton is null!");
}

static bool RefusePoints(const std::string& hanger, const std::string& hh, const std::string& cc) {
  return Refuse("Add attach error of attachname: " + hanger + " hhbind: " + hh + " ccbind: " + cc);
}

// Does not check for an existing hanger name, so the caller must have done that. The attachment
// already belongs to the model when it is returned, before it holds an entity or object.
LDModelAttach* LDModel::NewAttacher(const std::string& hanger, const std::string& hh, const std::string& cc) {
  LDModelAttach* attacher = AddUEModelComponent<LDModelAttach>();
  attacher->HangerName = hanger;
  attacher->ParentHangPoint = hh;
  attacher->ChildHangPoint = cc;
  return attacher;
}

// Puts an entity on a hanger, reusing the attachment of that name if there is one. All refusals
// come before the first change, so a refused call leaves the present attachment as it was.
bool LDModel::AddEntityAttacher(const std::string& hanger, std::shared_ptr<Entity> entity,
                                const std::string& hh, const std::string& cc) {
  PATCHABLE(LDModel::AddEntityAttacher, hanger, maybe(entity), hh, cc);
  if (!CanHang(hanger)) return false;
  if (!entity) return Refuse("Add attacher error of name: " + hanger + ", attcher entity is null!");
  if (hanger.empty() || hh.empty() || cc.empty()) return RefusePoints(hanger, hh, cc);
  LDModelAttach* attacher = GetUEModelAttachByHangerName(hanger);
  // The same entity at the same points is left alone. This false is not an error, and nothing is
  // logged.
  if (attacher && attacher->IsTheSameEntityAttach(hh, cc, entity.get())) return false;
  if (!attacher) attacher = NewAttacher(hanger, hh, cc);
  attacher->RemoveFromSkeleton();  // detaches the last entity or object
  attacher->ParentHangPoint = hh;
  attacher->ChildHangPoint = cc;
  // The parameter is empty after the move, so checks that need the entity must stay above this
  // line.
  attacher->ChildEntity = std::move(entity);
  attacher->AttachToSkeleton(true);
  return true;
}

// Unlike EquipAttacher, refuses a hanger name that is already in use. True means that the
// attachment was created and its load requested; the result of LoadModelPart is not passed on.
bool LDModel::AddObjectAttacher(const std::string& hanger, const std::string& file, const std::string& hh,
                                const std::string& cc) {
  if (!CanHang(hanger)) return false;
  if (file.empty()) return Refuse("Add attacher error of name: " + hanger + ", attcher file is null!");
  if (GetUEModelAttachByHangerName(hanger))
    return Refuse("Add attacher error, hanger name: " + hanger + " conflict!");
  if (hh.empty() || cc.empty()) return RefusePoints(hanger, hh, cc);
  LDModelAttach* attacher = NewAttacher(hanger, hh, cc);
  attacher->SetName(file);
  attacher->LoadModelPart(CompLoaded(), "");
  return true;
}

// Puts a file's object on a hanger, reusing the attachment of that name if there is one. Returns
// false without loading when IsTheSameHanger finds a match, so false need not mean a failure.
bool LDModel::EquipAttacher(const std::string& hanger, const std::string& file, const std::string& hh,
                            const std::string& cc) {
  if (!CanHang(hanger)) return false;
  if (file.empty()) return Refuse("Add attacher error of name: " + hanger + ", attcher file is null!");
  LDModelAttach* attacher = GetUEModelAttachByHangerName(hanger);
  if (!attacher) attacher = NewAttacher(hanger, hh, cc);
  // A hanger holds either an entity or a file's object. The entity has to go first, also because
  // GetAttacher prefers it to the object.
  if (attacher->ChildEntity) DettachEntityHanger(hanger);
  if (attacher->IsTheSameHanger(hanger, hh, cc, file, attacher->FollowType)) return false;
  attacher->SetName(file);
  return attacher->LoadModelPart(CompLoaded(), "");
}

// Empties the hanger but keeps its attachment component for later use. An unknown hanger name
// still gives true. Without a skeleton, CanHang logs the message and supplies the false.
bool LDModel::DettachEntityHanger(const std::string& hanger) {
  if (!Skeleton()) return CanHang(hanger);
  if (LDModelAttach* attacher = GetUEModelAttachByHangerName(hanger)) {
    attacher->RemoveFromSkeleton();
    attacher->ChildEntity.reset();
  }
  return true;
}

void LDModel::RemoveAttachByHangerName(const std::string& name) {
  LDModelAttach* attacher = GetUEModelAttachByHangerName(name);
  if (attacher) DestroyPart(attacher);
}
void LDModel::RemoveAttacher(const std::string& hanger) { RemoveAttachByHangerName(hanger); }

bool LDModel::SetDefaultAttacher() {
  bool equipped = true;
  // The loop runs over a copy, so changes to DefaultAttachers during the calls cannot invalidate
  // it. The &= does not short-circuit: with three defaults and a failure at the first, the other
  // two are still equipped and the result is false.
  for (const auto& a : std::vector(DefaultAttachers))
    equipped &= EquipAttacher(a->HangerName, a->GetLoadPathName(), a->ParentHangPoint, a->ChildHangPoint);
  return equipped;
}
void LDModel::RemoveDefaultAttacher() {
  for (const auto& attacher : std::vector(DefaultAttachers)) RemoveAttacher(attacher->HangerName);
}

// Gives the entity if the hanger has one, otherwise the attachment's own object, and an empty
// Value when the hanger name is unknown.
Value LDModel::GetAttacher(const std::string& hanger) const {
  const LDModelAttach* attacher = GetUEModelAttachByHangerName(hanger);
  if (!attacher) return {};
  if (attacher->ChildEntity) return attacher->ChildEntity;
  return attacher->CompObject();
}

void LDModel::SetIsHideWeapon(bool hideWeapon) {
  for (LDModelAttach* attacher : GetUEModelComponents<LDModelAttach>()) {
    if (attacher->ChildHangPoint != kWeaponPoint) continue;
    // Set inside the loop, so the flag changes only when the model has an attachment at the weapon
    // point.
    isHideWeapon = hideWeapon;
    attacher->SetVisible(!hideWeapon);
  }
}
void LDModel::DoChangeHanger() { ActionMan.DoChangeHanger(); }

// --- Skins

LDModelSkin* LDModel::GetUESkinModelCompByType(SkinModelType type) const {
  for (LDModelSkin* skin : GetUEModelComponents<LDModelSkin>())
    if (skin->IsSkinType(type)) return skin;
  return nullptr;
}

// An empty path removes the skin of this type. Otherwise a component of the same type is reused,
// or created when there is none, and then loads the new path.
bool LDModel::SetModelSkin(const std::string& skinpathname, SkinModelType type) {
  if (skinpathname.empty()) return RemoveSkin(type);
  if (!Skeleton() || !Skeleton()->IsLoaded())
    return Refuse("Add skin error of name: " + skinpathname + " Skeleton is null !");
  LDModelSkin* skin = GetUESkinModelCompByType(type);
  // Whether the skin is loaded or still loading.
  const bool has = skin && (skin->ModelData.IsValid() || !skin->HasFailed());
  // Repeating the path of a loaded or loading skin does nothing. After a failed load, the same
  // path passes this check and is tried again.
  if (has && skin->SkinPath == skinpathname) return false;
  if (!skin) {
    skin = AddUEModelComponent<LDModelSkin>();
    skin->SetSkinType(nameOf(type));
  }
  return skin->LoadModelPart(CompLoaded(), skinpathname);
}

// The check for an empty SkinPath matters: SetModelSkin would take an empty path as an order to
// remove the skin.
bool LDModel::SetDefaultSkin(SkinModelType type) { return !SkinPath.empty() && SetModelSkin(SkinPath, type); }

// The skin is destroyed before CombineSkins runs, so that only the remaining skins are combined.
// Returns false when there is no skin of this type.
bool LDModel::RemoveSkin(SkinModelType type) {
  LDModelSkin* skin = GetUESkinModelCompByType(type);
  if (!skin) return false;
  if (Entity* entity = GetEntity()) entity->StopAllMaterialChanges();
  if (Skeleton()) Skeleton()->RemoveSkinRenderer();
  DestroyPart(skin);
  if (GetUEModelComponent<LDModelSkin>()) CombineSkins();  // shows the other skins again
  return true;
}

// --- The skeleton

Object* LDModel::GetSkeletonTransform(const std::string& name) {
  const Ref<Object>* bone = mDictSkeletonTransforms.find(name);
  return bone ? bone->get() : nullptr;
}
const Dictionary<std::string, Ref<Object>>& LDModel::GetSkeletonTransforms() const {
  return mDictSkeletonTransforms;
}
// Matches the text anywhere in the name, not only at its start: "Arm" also finds "L_Arm". An empty
// text matches all bones.
std::vector<std::string> LDModel::GetBoneListByPreName(const std::string& prename) const {
  std::vector<std::string> names;
  for (const auto& [name, bone] : mDictSkeletonTransforms)
    if (name.find(prename) != std::string::npos) names.push_back(name);
  return names;
}

// Falls back to the model's own object when there is no usable hang point, and returns null
// without a skeleton. Squared distances are enough for comparing and avoid a square root.
Object* LDModel::GetNearestBJHangPoint(Vec3 curPos) const {
  Object* nearest = ModelTransform();
  if (!nearest) return nullptr;
  float least = std::numeric_limits<float>::max();
  for (const Ref<Object>& point : mListBJHangPointTransforms) {
    // An empty point gets the current least distance, so the next line skips it. Ties keep the
    // earlier point: with squared distances 9, 4 and 4, the second is chosen.
    const float distance = point ? (point->position() - curPos).SquaredLength() : least;
    if (distance >= least) continue;
    least = distance;
    nearest = point.get();
  }
  return nearest;
}
Object* LDModel::ModelTransform() const { return Skeleton() ? Skeleton()->CompObject() : nullptr; }

// --- Animations

LDModelAnimationData* LDModel::GetAnimDataByName(const std::string& clipname) const {
  return GetAnimDataByClipName(clipname);
}
LDModelAnimationData* LDModel::GetAnimDataByClipName(const std::string& clipname) const {
  const auto* animation = GetUEModelComponent<UEModelAnimation>();
  return animation ? animation->GetAnimDataByClipName(clipname) : nullptr;
}
std::vector<LDModelAnimationClipData>* LDModel::GetAnimClipDataListByClipName(
    const std::string& clipname) const {
  // The returned list still belongs to the animation data, so the pointer must not outlive it.
  LDModelAnimationData* data = GetAnimDataByClipName(clipname);
  return data ? &data->AnimList : nullptr;
}

// Returns an empty list before the entity has its object.
static std::vector<std::string> NamesOf(const LDModel& model,
                                        const std::string& (LDModelAnimationData::*name)() const) {
  std::vector<std::string> names;
  const auto* animation = model.GetUEModelComponent<UEModelAnimation>();
  if (animation && model.GetEntity() && model.GetEntity()->SceneObject())
    for (const auto& data : animation->ClipData) names.push_back((*data.*name)());
  return names;
}
std::vector<std::string> LDModel::GetAnimationClipList() const {
  return NamesOf(*this, &LDModelAnimationData::AnimDataClipName);
}
std::vector<std::string> LDModel::GetAnimationClipPathNameList() const {
  return NamesOf(*this, &LDModelAnimationData::AnimName);
}

// --- Visibility

void LDModel::SetVisibleWithEntity(bool bv) {
  // Showing the entity must not bring back a hidden weapon. With bv true and isHideWeapon true, an
  // attachment at CC_Weapon stays hidden and the others are shown.
  for (LDModelAttach* attacher : GetUEModelComponents<LDModelAttach>())
    attacher->SetVisible(bv && !(isHideWeapon && attacher->ChildHangPoint == kWeaponPoint));
}
void LDModel::SetRenderLayer(int layer, const std::string& excepthang) {
  for (const auto& part : parts_) part->SetRenderLayer(layer, excepthang);
}
std::vector<Renderer*> LDModel::GetActiveRenderer() const {
  std::vector<Renderer*> all;
  for (const auto& part : parts_)
    for (Renderer* renderer : part->GetActiveRenderer()) all.push_back(renderer);
  return all;
}
int LDModel::GetEntityLayer() const { return GetEntity() ? GetEntity()->Layer() : 0; }
bool LDModel::GetEntityVisible() const { return GetEntity() && GetEntity()->Visible(); }

// Needs an entity with UpdateHeadName set. The mover is created on the first such call and ticked
// in that same call.
void LDModel::UpdateSpecialHanger() {
  if (!GetEntity() || !GetEntity()->UpdateHeadName) return;
  if (!mNameMove) FollowName();
  mNameMove->TickMove();
}

void LDModel::FollowName() {
  mNameMove = std::make_unique<LDTransformMove>(this);
  mNameMove->Begin();
}

}  // namespace Lodra
