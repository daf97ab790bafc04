// A thing that stands in the scene: it has its place, size, layer and visibility before its scene object is loaded, and
// hands them on to it. Parts of its model report here what they have loaded.
#pragma once

#include "engine/animation/animation.h"
#include "engine/graphics/renderer.h"
#include "engine/physics/mesh_collider.h"
#include "framework/geometry/aabb.h"
#include "models/objects/object_resource.h"

namespace Lodra {

// The parts of a model, and what else is reported as loaded.
// Kinds of parts; ENTITY tells of the whole, SKIN_LOAD of what a skin needs to be bound.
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
  void BoardCast();  // once
};

// Destroy takes its scene object along; an entity that only goes leaves it behind.
class Entity : public SceneObjectResource {
 public:
  Entity();
  explicit Entity(const std::string& name);  // the path of its asset

  static constexpr Vec3 DEFAULT_POSITION{0, -100, 0};  // of those that nobody placed: out of sight

  std::int64_t ID;  // the first entity has 1
  LDENTITY_LOAD_TYPE LoadType = LDENTITY_LOAD_TYPE::WAITING;
  int DelayCreateTime = 200;
  LDEntityCallBack OnLoadResource;  // every report, in the next tick
  bool UpdateHeadName = false;      // its model keeps the name above the head
  Ref<engine::Animation> Animation;
  Ref<engine::MeshCollider> MeshCollider;

  // --- Its place: that of the scene object, or the one that it will have. The operations of these names in LDObject go
  // on placing the object's own transform.
  Vec3 GetPos() const;
  void SetPos(Vec3 pos);
  Vec3 GetLocalPos() const;
  void SetLocalPos(Vec3 pos);
  Quat GetRotation() const;
  void SetRotation(const Quat& rotation);
  Vec3 GetDirection() const;
  void SetDirection(Vec3 ori);  // a direction of no length changes nothing
  Object* GetParent() const;
  // At the parent's place and turn; once it is loaded, at its own local position below it.
  virtual void SetParent(Object* parent);
  virtual void OnLoadSetParent();

  Vec3 GetScale() const;          // of the scene object
  virtual Vec3 GetEntityScale();  // what it is meant to be
  virtual void SetScale(Vec3 scale);
  void ResetEntityScale();

  Object* transform() const;
  // The first one of that name in the hierarchy; for "default", and when there is none, the scene object.
  Object* GetBindPoint(const std::string& name) const;

  // --- To be seen
  int Layer() const;
  void SetLayer(int nlayer);  // 0: the one that its asset has
  void SetVisible(bool bVisible);
  void ResetRenderVisible();
  bool GlobalVisible() const;
  bool RendererVisible() const;
  virtual std::vector<Renderer*> GetActiveRenderer();  // of hidden objects, too
  virtual void SetRenderLayer(int layer, const std::string& excepthang);

  // --- The space it takes
  AABB mAABB;      // around its origin
  void SetAABB();  // makes it square, and stand on the origin
  AABB GetAABBInWorld();
  virtual void UpdateModelAABB();
  void SetSceneObjectState() override;

  // --- Loading
  using SceneObjectResource::OnLoadRes;
  bool Load() override;
  bool IsLoaded() override;
  bool OnLoadRes(const std::string& name) override;
  // The action is called at once, except for the whole entity's; OnLoadResource hears of it in the next tick.
  void SendModelLoaded(LDMODEL_TYPE type, const std::string& path, const LDEntityCallBack& action,
                       const std::string& hangname, bool loadSuccess);
  void BoardCastAction();  // tells what is waiting, and what comes in meanwhile

  void Tick(std::uint32_t deltime) override;
  void SetDestroyState();  // hidden and silent, for whoever takes it away later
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
  bool mRendererVisible = true;  // as the scene object was last told
  Quat mRotation;
  Vec3 mScale{1, 1, 1};
  bool mVisible = true;
  static inline std::int64_t mEntityDebugCount = 0;
  static const PerRun perRun_;
};

// A component that belongs to an entity.
class LDEntityComponent : public BaseComponent {
 public:
  Entity* GetEntity() const;  // null while its owner is none
  void OnDestroy() override;
  virtual void OnLoadSceneObject();  // the entity's scene object is there
};

}  // namespace Lodra
