/*
 * Hangs a model part, either the component's own object or a whole child entity, on a bone of the
 * model's skeleton. Loading ends in AttachToSkeleton, which detaches, binds anew and tells the
 * model; BindToSkeleton looks up the two hang points, and DoAttach lays one on the other. The
 * wanted names, such as HangerName, are separate from the mLast names, which describe the last
 * bind and serve the comparisons. For an entity, LateUpdate repeats the placing and also makes up
 * for a bind that came too early.
 */
#include "models/model/attach.h"

#include "engine/core/world.h"
#include "framework/logger.h"
#include "models/model/ld_model.h"
#include "models/model/skeleton.h"
#include "models/objects/scene_object_util.h"

namespace Lodra {

LDModelAttach::LDModelAttach() : LDModelComponent(LDMODEL_TYPE::ATTACH) { mMultiple = true; }

// --- Attaching

Object* LDModelAttach::HungObject() const { return ChildEntity ? ChildEntity->SceneObject() : CompObject(); }

bool LDModelAttach::AttachToSkeleton(bool needboardcast) {
  const bool hangs = IsCompMatchSkeleton();
  if (hangs) {
    RemoveFromSkeleton();
    BindToSkeleton();
    mResOK = true;
  }
  if (!needboardcast) return hangs;
  // Keeps this object alive, since a listener may release it during SendLoaded and Model() is used
  // afterwards. lock gives null instead of throwing when no shared_ptr owns the object.
  const auto held = weak_from_this().lock();
  SendLoaded(ModelType(), hangs, mLastHangerName);
  if (Model()) Model()->DoChangeHanger();
  return hangs;
}

bool LDModelAttach::BindToSkeleton() {
  if (!Model() || !Model()->Skeleton() || !IsCompMatchSkeleton()) return false;
  ResetFloatTrans();
  mHHTrans = GetModelTransformByName(ParentHangPoint);
  // A missing bone is no failure: the part then hangs on the skeleton's own object.
  if (!mHHTrans) mHHTrans = Model()->Skeleton()->CompObject();
  Object* hung = HungObject();
  const auto entity = ChildEntity;
  // Undoes the SetActive(false) of RemoveFromSkeleton.
  if (!entity) hung->SetActive(true);
  mCCTrans = LDSceneObjectUtil::GetSceneObjectTransform(hung, ChildHangPoint);
  // Without the child point, the object's own origin is used. An entity that is still loading has
  // no scene object, so mCCTrans stays null, DoAttach refuses and LateUpdate tries again later.
  if (!mCCTrans) {
    mCCTrans = hung;
    QV::LDLog::LogError("cant find point: " + ChildHangPoint + " in attach: " + (hung ? hung->name : ""));
  }
  if (!DoAttach(hung, mCCTrans.get(), mHHTrans.get(), false)) {
    QV::LDLog::LogError("AttachNodeInOffset error of attachname: " + HangerName + " modelname:" + Name() +
                        " attached bone: " + ParentHangPoint + " attach bone: " + ChildHangPoint);
    return false;
  }
  if (entity) entity->ResetEntityScale();
  mLastHangerName = HangerName;
  mLastParentHangPoint = ParentHangPoint;
  mLastChildHangPoint = ChildHangPoint;
  // Comes after the placing, which would overwrite it. A CurPos of zero counts as not set.
  if (!AlmostEqual(CurPos, {}) && FollowType != ATTACH_FOLLOW_TYPE::NONE) hung->SetPosition(CurPos);
  return true;
}

void LDModelAttach::RemoveFromSkeleton() {
  // The empty name alone marks the part as detached; IsTheSameHanger then answers false whatever
  // the other names say.
  mLastHangerName.clear();
  if (const auto entity = ChildEntity) entity->SetParent(nullptr);
  if (!CompObject()) return;
  CompObject()->SetParent(nullptr);
  CompObject()->SetActive(false);
}

bool LDModelAttach::IsCompMatchSkeleton() const { return ChildEntity || CompObject(); }

void LDModelAttach::ChangeAttacherHangPoint(ATTACH_FOLLOW_TYPE type) {
  // Set first, because ResetFloatTrans and BindToSkeleton read it. Floating needs no new bind,
  // just a bone to aim at; a part that surrounds and last hung at CC_Stand keeps its bind too.
  FollowType = type;
  if (type == ATTACH_FOLLOW_TYPE::FLOAT)
    ResetFloatTrans();
  else if (type != ATTACH_FOLLOW_TYPE::SURROUND || mLastParentHangPoint != "CC_Stand")
    AttachToSkeleton(false);
  if (type == ATTACH_FOLLOW_TYPE::FLOAT || type == ATTACH_FOLLOW_TYPE::SURROUND) BeginMove();
}

void LDModelAttach::ResetFloatTrans() {
  const bool floats = FollowType == ATTACH_FOLLOW_TYPE::FLOAT;
  if (Object* bone = GetModelTransformByName(floats ? ParentHangPoint : "HH_RightHandWeapon"))
    mFloatTrans = bone;
}
void LDModelAttach::BeginMove() {}

// Turns and moves the object so that its point gets position and rotation of the goal.
static void Place(Object& object, const Object& point, const Object& goal) {
  const Quat turn = goal.rotation() * point.rotation().Inverse();
  // Must be read before the object turns, as a point below it turns with it. Without a turn, an
  // object at (5, 0, 0) with its point at (5, 1, 0) and the goal at (0, 2, 0) goes to (0, 1, 0).
  const Vec3 way = turn * (object.position() - point.position());
  object.SetRotation(turn * object.rotation());
  object.SetPosition(goal.position() + way);
}

bool LDModelAttach::DoAttach(Object* attachObj, Object* attach, Object* attached, bool setScale) {
  if (!attachObj || !attach || !attached) return false;
  // Under a new parent the local scale becomes 1, unless setScale is true. LateUpdate calls this
  // again for the same parent, and there a scale set in the meantime has to survive.
  const bool keepsScale = setScale || attachObj->parent() == attached;
  const Vec3 scale = keepsScale ? attachObj->localScale() : Vec3{1, 1, 1};
  attachObj->SetParent(attached);
  attachObj->SetLocalScale(scale);
  Place(*attachObj, *attach, *attached);
  return true;
}

bool LDModelAttach::AttachNodeInOffset(Object* attachObj, Object* attach, Object* attached, bool setScale) {
  if (!attachObj || !attach || !attached) return false;
  const Vec3 scale = attachObj->localScale();
  // Where DoAttach would set the scale to 1, this leaves it as SetParent makes it. That includes
  // an object placed by its own origin, even if setScale is true.
  const bool keepsScale = attachObj != attach && (setScale || attachObj->parent() == attached);
  attachObj->SetParent(attached);
  if (keepsScale) attachObj->SetLocalScale(scale);
  Place(*attachObj, *attach, *attached);
  return true;
}

void LDModelAttach::Coincide(Object* attachObj, Object* attach, Object* attached) {
  if (!attachObj || !attach || !attached) return;
  attachObj->SetRotation(attached->rotation());
  attachObj->SetPosition(attached->position());
}

bool LDModelAttach::IsTheSameHanger(const std::string& hangername, const std::string& parenthang,
                                    const std::string& childhang, const std::string& pathname,
                                    ATTACH_FOLLOW_TYPE type) const {
  // Compares with the last bind, since the wanted names may have changed without one.
  return type == FollowType && !mLastHangerName.empty() && CompObject() && pathname == Name() &&
         hangername == mLastHangerName && parenthang == mLastParentHangPoint &&
         childhang == mLastChildHangPoint;
}
bool LDModelAttach::IsTheSameEntityAttach(const std::string& hhhang, const std::string& cchang,
                                          const Entity* entity) const {
  return !entity ||
         (hhhang == mLastParentHangPoint && cchang == mLastChildHangPoint && entity == ChildEntity.get());
}

// --- Position

void LDModelAttach::SetAttachPos(Vec3 pos) {
  if (const auto entity = ChildEntity)
    entity->SetPos(pos);
  else if (CompObject())
    CompObject()->SetPosition(pos);
  else
    return;
  // Kept for the next BindToSkeleton, but not when there was nothing to move.
  CurPos = pos;
}
Vec3 LDModelAttach::GetAttachPos() const {
  if (const auto entity = ChildEntity) return entity->GetPos();
  return CompObject() ? CompObject()->position() : Vec3();
}

void LDModelAttach::SetAttachDir(Vec3 dir) {
  CurDir = dir;
  if (const auto entity = ChildEntity)
    entity->SetDirection(dir);
  else if (CompObject())
    CompObject()->SetLocalRotation(Quat::Look(dir, {1, 0, 0}));
}
Vec3 LDModelAttach::GetAttachDir() const {
  if (const auto entity = ChildEntity) return entity->GetDirection();
  return CompObject() ? CompObject()->rotation().ToEuler() : Vec3();
}

void LDModelAttach::SetAttachRotate(Vec3 axe, float degree) {
  const auto entity = ChildEntity;
  Object* turned = CompObject() ? CompObject() : entity ? entity->transform() : nullptr;
  if (!turned || axe.Normalized() == Vec3{}) return;
  // A quaternion holds half the angle: 90 degrees about (0, 2, 0) give (0, 0.707, 0, 0.707). It is
  // multiplied on the right, so the turn is about the object's own axes and adds to the present
  // one.
  const Vec3 part = axe.Normalized() * std::sin(degree * kDegrees / 2);
  turned->SetLocalRotation(turned->localRotation() *
                           Quat{part.x, part.y, part.z, std::cos(degree * kDegrees / 2)});
}

Vec3 LDModelAttach::GetFloatTargetPos() const { return mFloatTrans ? mFloatTrans->position() : Vec3(); }
Vec3 LDModelAttach::GetSurroundTargetPos(bool random) const {
  return mHHTrans ? mHHTrans->position() : Vec3();
}

void LDModelAttach::SetRenderLayer(int layer, const std::string& excepthang) {
  if (!excepthang.empty() && excepthang == HangerName) return;
  if (const auto entity = ChildEntity)
    entity->SetRenderLayer(layer, excepthang);
  else if (CompObject())
    LDSceneObjectUtil::SetLayer(CompObject(), layer, false);
}
void LDModelAttach::SetVisible(bool bv) {
  if (CompObject()) CompObject()->SetActive(bv);
}
std::vector<Renderer*> LDModelAttach::GetActiveRenderer() const {
  return LDSceneObjectUtil::GetSceneObjectRenderer(CompObject());
}

// --- Loading

bool LDModelAttach::LoadModelPart(const LoadedAction& OnLoaded, const std::string& name) {
  LDModelComponent::LoadModelPart(OnLoaded, name);
  ModelData.Clear();
  if (!name.empty()) SetName(name);
  if (!ChildEntity) return Load();
  // With an entity this component has no asset of its own to wait for, so Load is skipped.
  State = MODEL_PART_LOAD_STATE::LOADING_SUCCED;
  return AttachToSkeleton(true);
}

bool LDModelAttach::OnLoadModelAsset(const std::string& name, const std::shared_ptr<Asset>& obj) {
  PATCHABLE(LDModelAttach::OnLoadModelAsset, name, maybe(obj));
  const bool loaded = LDModelComponent::OnLoadModelAsset(name, obj);
  KeepOrRestore(mName, loaded);
  if (loaded)
    AttachToSkeleton(true);
  else
    SendLoaded(ModelType(), false, HangerName);  // so that the model stops waiting
  return loaded;
}

bool LDModelAttach::IsLoaded() const { return mResOK; }

void LDModelAttach::OnLoadedEntityInEditor(const LDEntityMessageParam& param) {
  const auto entity = ChildEntity;
  if (param.LoadType == LDMODEL_TYPE::ENTITY && entity && entity->SceneObject()) AttachToSkeleton(true);
}
void LDModelAttach::LoadEntityInEditor() {}

// --- The model file, and destruction

bool LDModelAttach::Load(UEBinaryFile* fs, std::uint32_t version) {
  if (!LDModelComponent::Load(fs, version)) return false;
  // Files up to version 12 lack this value, and reading it would use up the bytes that follow.
  if (static_cast<std::int32_t>(version) > 12) FloatMoveAcceleration = fs->Reader->Read<float>();
  return true;
}
bool LDModelAttach::Save(UEBinaryFile* fs) const {
  if (!LDModelComponent::Save(fs)) return false;
  fs->Writer->Write(FloatMoveAcceleration);
  return true;
}
bool LDModelAttach::CloneData(const LDModelComponent* comp) {
  const auto* other = dynamic_cast<const LDModelAttach*>(comp);
  // The base part is copied before the type is checked, so it may have changed even when this
  // returns false.
  if (!LDModelComponent::CloneData(comp) || !other) return false;
  HangerName = other->HangerName;
  ParentHangPoint = other->ParentHangPoint;
  ChildHangPoint = other->ChildHangPoint;
  return true;
}

void LDModelAttach::Destroy(bool delobj) {
  LDModelComponent::Destroy(delobj);
  // Happens whatever delobj says, which goes to the base class alone.
  if (const auto entity = ChildEntity) entity->Destroy();
  ChildEntity.reset();
  for (std::string* name :
       {&ParentHangPoint, &ChildHangPoint, &mLastHangerName, &mLastParentHangPoint, &mLastChildHangPoint})
    name->clear();
  mFloatTrans = mCCTrans = mHHTrans = nullptr;
}

// --- Updates

void LDModelAttach::Tick(std::uint32_t deltime) { mCurTime = static_cast<float>(World::Get().RealTime()); }
void LDModelAttach::LateUpdate(std::uint32_t deltime) {
  const auto entity = ChildEntity;
  if (!entity || !entity->IsLoaded() || !entity->SceneObject()) return;
  // Repeated because the entity's own animation can move its hang point away from the bone.
  if (mCCTrans)
    DoAttach(entity->SceneObject(), mCCTrans.get(), mHHTrans.get(), false);
  else
    BindToSkeleton();  // its object has been loaded since
}

}  // namespace Lodra
