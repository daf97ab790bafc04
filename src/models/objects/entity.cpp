/*
 * Gives an entity its place, visibility, size and load state, whether or not its scene object
 * exists yet. Setters store the value and also apply it to an existing object; most getters prefer
 * the object's value. OnLoadRes applies the stored values once the object is there, then tells the
 * components and queues the load callback. Tick runs the components, applies visibility changes
 * and then calls the queued callbacks.
 */
#include "models/objects/entity.h"

#include "engine/core/world.h"
#include "models/objects/scene_object_util.h"

namespace Lodra {

void LDEntityCallBackData::BoardCast() {
  // The callback is taken out before it is called, so it runs at most once even if it leads back
  // here.
  if (const auto callback = std::exchange(CallBack, nullptr)) callback(Param);
}

const PerRun Entity::perRun_(mEntityDebugCount);

Entity::Entity() : ID(++mEntityDebugCount) {}

Entity::Entity(const std::string& name) : ID(0) {
  SetFileName(name);
  ID = ++mEntityDebugCount;
}

// --- Position

Vec3 Entity::GetPos() const { return transform() ? transform()->position() : mPosition; }
void Entity::SetPos(Vec3 pos) {
  mPosition = pos;
  if (transform()) transform()->SetPosition(pos);
}

Vec3 Entity::GetLocalPos() const { return transform() ? transform()->localPosition() : mLocalPosition; }
void Entity::SetLocalPos(Vec3 pos) {
  mLocalPosition = pos;
  if (transform()) transform()->SetLocalPosition(pos);
}

Quat Entity::GetRotation() const { return transform() ? transform()->rotation() : mRotation; }
void Entity::SetRotation(const Quat& rotation) {
  mRotation = rotation;
  if (transform()) transform()->SetRotation(rotation);
}

Vec3 Entity::GetDirection() const { return transform() ? transform()->forward() : mDirection; }
void Entity::SetDirection(Vec3 ori) {
  // A zero vector gives no direction to look in, so the old rotation stays.
  if (AlmostEqual(ori, {})) return;
  mDirection = ori;
  SetRotation(Quat::Look(ori, kWorldUp));
}

Object* Entity::GetParent() const { return transform() ? transform()->parent() : mParent.get(); }

void Entity::SetParent(Object* parent) {
  mParent = parent;
  // Without an object the parent is just remembered, and OnLoadSetParent attaches the object
  // later.
  if (Object* shown = transform()) {
    shown->SetParent(parent);
    shown->SetLocalPosition(mLocalPosition);
    shown->SetLocalRotation({});
    shown->SetLocalScale(GetEntityScale());
  }
  if (!mParent) return;
  // Moves the entity to the parent's own place, which replaces the local position set above. A
  // caller that needs the offset must set it again, as OnLoadSetParent does.
  SetPos(mParent->position());
  SetRotation(mParent->rotation());
}

void Entity::OnLoadSetParent() {
  if (!mParent) {
    // The world position is set last and wins: with a local position of (0, 0, 0) and a world
    // position of (5, 0, 2), the entity stands at (5, 0, 2).
    SetLocalPos(mLocalPosition);
    SetPos(mPosition);
    SetRotation(mRotation);
    return;
  }
  SetParent(mParent.get());
  transform()->SetLocalPosition(mLocalPosition);
  transform()->SetLocalRotation({});
}

Vec3 Entity::GetScale() const { return transform() ? transform()->localScale() : mScale; }
Vec3 Entity::GetEntityScale() { return mScale; }
void Entity::SetScale(Vec3 scale) {
  mScale = scale;
  ResetEntityScale();
}
void Entity::ResetEntityScale() {
  if (transform()) transform()->SetLocalScale(GetEntityScale());
}

Object* Entity::transform() const { return SceneObject(); }

Object* Entity::GetBindPoint(const std::string& name) const {
  return IsReady() ? LDSceneObjectUtil::GetBindPoint(SceneObject(), name) : nullptr;
}

// --- Visibility

int Entity::Layer() const { return mLayer; }
void Entity::SetLayer(int nlayer) {
  mLayer = nlayer;
  if (transform()) setLayer(nlayer, transform());
}

void Entity::SetVisible(bool bVisible) {
  mVisible = bVisible;
  if (!transform() || transform()->activeSelf() == bVisible) return;
  transform()->SetActive(bVisible);
  if (!bVisible || !Animation) return;
  Animation->SetEnabled(false);
  Animation->SetEnabled(true);
}

void Entity::ResetRenderVisible() {
  // mRendererVisible is the state applied last. This carries over changes that set mVisible
  // without going through Entity::SetVisible.
  if (mRendererVisible == mVisible) return;
  mRendererVisible = mVisible;
  SetVisible(mVisible);
}

bool Entity::GlobalVisible() const { return transform() && transform()->active(); }
bool Entity::RendererVisible() const { return transform() ? transform()->activeSelf() : mRendererVisible; }

std::vector<Renderer*> Entity::GetActiveRenderer() {
  return transform() ? transform()->InChildren<Renderer>(true) : std::vector<Renderer*>();
}

// --- Size

void Entity::SetAABB() {
  // Makes the base square and puts the bottom at height 0, so turning the entity does not change
  // its box. Extents (0.3, 0.9, 0.5) become (0.5, 0.9, 0.5) with the center at (0, 0.9, 0).
  const float wide = std::max(mAABB.Extents.x, mAABB.Extents.z);
  mAABB.Extents = {wide, mAABB.Extents.y, wide};
  mAABB.Center = {0, mAABB.Extents.y, 0};
  mAABB.CompleteMinsMaxs();
}

AABB Entity::GetAABBInWorld() {
  AABB box = mAABB;
  // The x scale is used for all axes, and a scale of 0 or less leaves the size as it is. A center
  // height of 0.9 at scale 2 and position height 10 becomes 11.8.
  if (const float scale = GetEntityScale().x; scale > 0) {
    box.Center *= scale;
    box.Extents *= scale;
  }
  box.Center += GetPos();
  box.CompleteMinsMaxs();
  return box;
}

void Entity::UpdateModelAABB() {
  if (SceneObject()) SetAABB();
}
void Entity::SetSceneObjectState() { UpdateModelAABB(); }

// --- Loading

bool Entity::Load() {
  // Set before the request, so that a result that arrives during the call is not overwritten.
  LoadType = LDENTITY_LOAD_TYPE::LOADING;
  return SceneObjectResource::Load();
}

bool Entity::IsLoaded() { return ID >= 0 && SceneObjectResource::IsLoaded(); }

bool Entity::OnLoadRes(const std::string& name) {
  if (!SceneObjectResource::OnLoadRes(name)) {
    LoadType = LDENTITY_LOAD_TYPE::LOADING_FAILED;
    return false;
  }
  LoadType = LDENTITY_LOAD_TYPE::LOADED;
  // Hidden while it is scaled and placed; SetVisible below shows it if it is wanted.
  transform()->SetActive(false);
  transform()->SetLocalScale(GetEntityScale());
  OnLoadSetParent();
  // A position of exactly zero counts as not placed.
  if (GetPos() == Vec3()) SetPos(DEFAULT_POSITION);
  SetVisible(mVisible);
  mRendererVisible = mVisible;
  // A layer of 0 or less means that none was chosen, so the object's own layer is taken over.
  if (mLayer <= 0)
    mLayer = transform()->layer;
  else
    setLayer(mLayer, transform());
  for (std::size_t i = 0; i < mListComponent.size(); ++i) {  // a component may add others
    const auto component = mListComponent[i];
    if (auto* ours = dynamic_cast<LDEntityComponent*>(component.get())) ours->OnLoadSceneObject();
  }
  SetAutoDestory();
  // Queued last, so OnLoadResource runs from BoardCastAction when the components already know the
  // object.
  SendModelLoaded(LDMODEL_TYPE::ENTITY, FileName(), OnLoadResource, "", true);
  return true;
}

// For the entity itself, the action waits in the queue. For other types it is called at once, and
// a skin or attachment also queues OnLoadResource. Further types queue an entry without a
// callback, which does nothing.
void Entity::SendModelLoaded(LDMODEL_TYPE type, const std::string& path, const LDEntityCallBack& action,
                             const std::string& hangname, bool loadSuccess) {
  LDEntityCallBackData waiting{action, {type, path, type == LDMODEL_TYPE::ENTITY, hangname, loadSuccess}};
  if (type != LDMODEL_TYPE::ENTITY) {
    // Calls a copy, because the action is a reference and the callback may replace the function
    // behind it.
    if (const auto callback = action) callback(waiting.Param);
    waiting.CallBack = nullptr;
    if (type == LDMODEL_TYPE::SKIN || type == LDMODEL_TYPE::ATTACH) {
      waiting.CallBack = OnLoadResource;
      ResetMaterial();
    }
  }
  mCallBackLst.push_back(std::move(waiting));
}

void Entity::BoardCastAction() {
  if (LoadType == LDENTITY_LOAD_TYPE::WAITING_DELETE) mCallBackLst.clear();
  for (std::size_t i = 0; i < mCallBackLst.size(); ++i) {
    // Moved out before the call, since a callback may add entries and so relocate the list.
    // Entries added meanwhile are handled in this same loop.
    LDEntityCallBackData now = std::exchange(mCallBackLst[i], {});
    now.BoardCast();
  }
  mCallBackLst.clear();
}

void Entity::Tick(std::uint32_t deltime) {
  // Components tick first, so their visibility changes and queued callbacks take effect in the
  // same tick.
  SceneObjectResource::Tick(deltime);
  ResetRenderVisible();
  BoardCastAction();
  UpdateDebugAABB();
}

void Entity::SetDestroyState() {
  mCallBackLst.clear();
  OnDestroy();
  LDObject::SetVisible(false);
  ResetRenderVisible();
  // The object still exists until Destroy. From here on, BoardCastAction drops callbacks,
  // including those queued during OnDestroy above.
  LoadType = LDENTITY_LOAD_TYPE::WAITING_DELETE;
}

void Entity::Destroy() {
  SetParent(nullptr);
  if (MeshCollider) MeshCollider->mesh = nullptr;
  MeshCollider = nullptr;
  ReleaseDebugAABB();
  // After SetDestroyState the component list is already empty, so components are not told twice.
  OnDestroy();
  SceneObjectResource::Destroy();
}

void Entity::OnDestroyEffect() { Destroy(); }

// --- Hooks

void Entity::SetRenderLayer(int layer, const std::string& excepthang) {}
void Entity::ResetMaterial() {}
void Entity::SetSoundProperty(const std::string& name, float volume, float pitch, float level3d) {}
void Entity::ShakeEntity() {}
void Entity::StopAllMaterialChanges() {}
void Entity::ReleaseDebugAABB() {}
void Entity::DebugShowAABBBox(bool showLine) {
  if (!showLine) ReleaseDebugAABB();
}
void Entity::UpdateDebugAABB() {}
void Entity::SetAutoDestory() {}

// --- LDEntityComponent

Entity* LDEntityComponent::GetEntity() const { return dynamic_cast<Entity*>(Owner); }
void LDEntityComponent::OnDestroy() {}
void LDEntityComponent::OnLoadSceneObject() {}

}  // namespace Lodra
