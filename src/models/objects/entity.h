// An object in the scene. Position, scale, layer and visibility can be set before its scene object is loaded, and apply
// to that object afterwards. The parts of its model call SendModelLoaded when they are loaded.
#pragma once

#include "engine/animation/animation.h"
#include "engine/graphics/renderer.h"
#include "engine/physics/mesh_collider.h"
#include "framework/geometry/aabb.h"
#include "models/objects/object_resource.h"

namespace Lodra {

// Kinds of loaded data: the parts of a model; the whole entity; SKIN_LOAD: the assets of a skin, which is not shown yet.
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
  void BoardCast();  // calls CallBack, only the first time
};

// Destroy also destroys the scene object; the destructor does not.
class Entity : public SceneObjectResource {
 public:
  Entity();
  explicit Entity(const std::string& name);  // the path of its asset

  // Position of entities that were never placed, out of sight.
  static constexpr Vec3 DEFAULT_POSITION{0, -100, 0};

  std::int64_t ID;  // the first entity has 1
  LDENTITY_LOAD_TYPE LoadType = LDENTITY_LOAD_TYPE::WAITING;
  int DelayCreateTime = 200;
  LDEntityCallBack OnLoadResource;  // called in the tick after the entity, a skin or an attachment was loaded
  bool UpdateHeadName = false;      // the model keeps the name above the head
  Ref<engine::Animation> Animation;
  Ref<engine::MeshCollider> MeshCollider;

  // --- Position and direction of the scene object, also before it is loaded. The functions of the same names in
  // LDObject move the object's own transform.
  Vec3 GetPos() const;
  void SetPos(Vec3 pos);
  Vec3 GetLocalPos() const;
  void SetLocalPos(Vec3 pos);
  Quat GetRotation() const;
  void SetRotation(const Quat& rotation);
  Vec3 GetDirection() const;
  void SetDirection(Vec3 ori);  // a direction of length 0 changes nothing
  Object* GetParent() const;
  // Moves the entity to the parent's position and rotation. A scene object that is loaded later gets the local position
  // instead.
  virtual void SetParent(Object* parent);
  virtual void OnLoadSetParent();

  Vec3 GetScale() const;          // of the scene object
  virtual Vec3 GetEntityScale();  // the scale that was set
  virtual void SetScale(Vec3 scale);
  void ResetEntityScale();

  Object* transform() const;
  // Returns the first object of that name in the hierarchy; for "default" or a missing name the scene object.
  Object* GetBindPoint(const std::string& name) const;

  // --- Visibility
  int Layer() const;
  void SetLayer(int nlayer);  // 0: the layer of its asset
  void SetVisible(bool bVisible);
  void ResetRenderVisible();
  bool GlobalVisible() const;
  bool RendererVisible() const;
  virtual std::vector<Renderer*> GetActiveRenderer();  // also those of hidden objects
  virtual void SetRenderLayer(int layer, const std::string& excepthang);

  // --- Size
  AABB mAABB;      // around its origin
  void SetAABB();  // makes the base square and places it on the origin
  AABB GetAABBInWorld();
  virtual void UpdateModelAABB();
  void SetSceneObjectState() override;

  // --- Loading
  using SceneObjectResource::OnLoadRes;
  bool Load() override;
  bool IsLoaded() override;
  bool OnLoadRes(const std::string& name) override;
  // Calls `action` at once; for ENTITY, in the next tick. For skins and attachments, also calls OnLoadResource in the
  // next tick.
  void SendModelLoaded(LDMODEL_TYPE type, const std::string& path, const LDEntityCallBack& action,
                       const std::string& hangname, bool loadSuccess);
  void BoardCastAction();  // calls the waiting callbacks, also those added meanwhile

  void Tick(std::uint32_t deltime) override;
  // Ends the components, which removes a model, and drops waiting callbacks. The object of the entity's own file stays
  // until Destroy.
  void SetDestroyState();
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
  bool mRendererVisible = true;  // as last applied to the scene object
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
