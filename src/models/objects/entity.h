// An object in the scene. It has its place, size, layer and visibility before its scene object is loaded, and then
// passes them on. The parts of its model report here when they are loaded.
#pragma once

#include "engine/animation/animation.h"
#include "engine/graphics/renderer.h"
#include "engine/physics/mesh_collider.h"
#include "framework/geometry/aabb.h"
#include "models/objects/object_resource.h"

namespace Lodra {

// What is reported as loaded: the parts of a model; ENTITY: the whole; SKIN_LOAD: what a skin needs to be bound.
NAMED_ENUM(LDMODEL_TYPE, NONE = 0, SKELETON = 1, SKIN = 2, ATTACH = 3, ANIMATION = 4, DYNCOV = 5, ENTITY = 6,
           SKIN_LOAD = 7)

NAMED_ENUM(LDENTITY_LOAD_TYPE, WAITING = 0, NO_WAITING = 1, LOADING = 2, LOADING_FAILED = 3, LOADED = 4,
           WAITING_DELETE = 5, DELETE = 6, LOADING_NO_WAITING = 7)

struct LDEntityMessageParam {
  LDMODEL_TYPE LoadType = LDMODEL_TYPE::NONE;
  std::string Path;
  bool IsAllLoaded = false;
  std::string HangerName;
  bool LoadSuccess = false;
};
using LDEntityCallBack = std::function<void(const LDEntityMessageParam&)>;

struct LDEntityCallBackData {
  LDEntityCallBack CallBack;
  LDEntityMessageParam Param;
  void BoardCast();  // calls CallBack, but only once
};

// Destroy also destroys its scene object. The destructor leaves that in the scene.
class Entity : public SceneObjectResource {
 public:
  Entity();
  explicit Entity(const std::string& name);  // the path of its asset

  // For entities that were never placed: out of sight.
  static constexpr Vec3 DEFAULT_POSITION{0, -100, 0};

  std::int64_t ID;  // the first entity has 1
  LDENTITY_LOAD_TYPE LoadType = LDENTITY_LOAD_TYPE::WAITING;
  int DelayCreateTime = 200;
  LDEntityCallBack OnLoadResource;  // told of the whole entity, skins and attachments, in the next tick
  bool UpdateHeadName = false;      // its model keeps the name above the head
  Ref<engine::Animation> Animation;
  Ref<engine::MeshCollider> MeshCollider;

  // --- The place of its scene object, or the one that this will have. The functions of these names in LDObject still
  // place the object's own transform.
  Vec3 GetPos() const;
  void SetPos(Vec3 pos);
  Vec3 GetLocalPos() const;
  void SetLocalPos(Vec3 pos);
  Quat GetRotation() const;
  void SetRotation(const Quat& rotation);
  Vec3 GetDirection() const;
  void SetDirection(Vec3 ori);  // a direction of length 0 changes nothing
  Object* GetParent() const;
  // Moves it to the parent's position and rotation. When the scene object is loaded later, it gets its local position
  // below the parent.
  virtual void SetParent(Object* parent);
  virtual void OnLoadSetParent();

  Vec3 GetScale() const;          // of the scene object
  virtual Vec3 GetEntityScale();  // the scale that was set
  virtual void SetScale(Vec3 scale);
  void ResetEntityScale();

  Object* transform() const;
  // The first object of that name in the hierarchy; the scene object for "default", and when there is none.
  Object* GetBindPoint(const std::string& name) const;

  // --- To be seen
  int Layer() const;
  void SetLayer(int nlayer);  // 0: the layer of its asset
  void SetVisible(bool bVisible);
  void ResetRenderVisible();
  bool GlobalVisible() const;
  bool RendererVisible() const;
  virtual std::vector<Renderer*> GetActiveRenderer();  // also those of hidden objects
  virtual void SetRenderLayer(int layer, const std::string& excepthang);

  // --- The space it takes
  AABB mAABB;      // around its origin
  void SetAABB();  // makes its base square, and puts it on the origin
  AABB GetAABBInWorld();
  virtual void UpdateModelAABB();
  void SetSceneObjectState() override;

  // --- Loading
  using SceneObjectResource::OnLoadRes;
  bool Load() override;
  bool IsLoaded() override;
  bool OnLoadRes(const std::string& name) override;
  // Calls the action at once, for ENTITY in the next tick. OnLoadResource is told of skins and attachments in the next
  // tick.
  void SendModelLoaded(LDMODEL_TYPE type, const std::string& path, const LDEntityCallBack& action,
                       const std::string& hangname, bool loadSuccess);
  void BoardCastAction();  // calls the waiting callbacks, also those that are added meanwhile

  void Tick(std::uint32_t deltime) override;
  void SetDestroyState();  // hides it and drops its callbacks, so that it can be destroyed later
  void Destroy() override;
  virtual void OnDestroyEffect();

  // --- Hooks; here they do nothing
  void ResetMaterial();
  void SetSoundProperty(const std::string& name, float volume, float pitch, float level3d);
  void ShakeEntity();
  void StopAllMaterialChanges();
  void ReleaseDebugAABB();
  void DebugShowAABBBox(bool showLine);
  virtual void UpdateDebugAABB();
  virtual void SetAutoDestory();

 private:
  std::vector<LDEntityCallBackData> mCallBackLst;
  Vec3 mDirection = kWorldForward;
  int mLayer = 0;
  Vec3 mLocalPosition;
  Ref<Object> mParent;
  Vec3 mPosition;
  bool mRendererVisible = true;  // as last passed on to the scene object
  Quat mRotation;
  Vec3 mScale{1, 1, 1};
  bool mVisible = true;
  static inline std::int64_t mEntityDebugCount = 0;
  static const PerRun perRun_;
};

// A component that belongs to an entity.
class LDEntityComponent : public BaseComponent {
 public:
  Entity* GetEntity() const;  // null unless its owner is an entity
  void OnDestroy() override;
  virtual void OnLoadSceneObject();  // called when the entity's scene object is loaded
};

}  // namespace Lodra
