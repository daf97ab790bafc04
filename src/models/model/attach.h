// An attachment of a model: a weapon, a hat, another entity. One of its points, the child hang point, is placed on a
// bone of the skeleton, the parent hang point. The hanger name identifies the attachment.
#pragma once

#include "models/model/model_component.h"

namespace Lodra {

NAMED_ENUM(ATTACH_FOLLOW_TYPE, NONE = 0, SURROUND = 1, FLOAT = 2)

class LDModelAttach : public LDModelComponent {
 public:
  static inline const LDDisplayNameAttribute DisplayName{"模型挂件"};
  LDModelAttach();

  std::string HangerName;
  std::string ParentHangPoint, ChildHangPoint;
  std::shared_ptr<Entity> ChildEntity;  // the attached entity; null for an object of its own
  ATTACH_FOLLOW_TYPE FollowType = ATTACH_FOLLOW_TYPE::NONE;
  Vec3 CurPos, CurDir;  // as they were last set
  float FloatMoveAcceleration = 0;

  // --- Attaching. The skeleton's object replaces a missing bone, the attachment's origin a missing point.
  bool AttachToSkeleton(bool needboardcast);  // false when there is nothing to attach
  bool BindToSkeleton() override;
  void RemoveFromSkeleton() override;  // keeps the object, but hides it
  bool IsCompMatchSkeleton() const override;
  void ChangeAttacherHangPoint(ATTACH_FOLLOW_TYPE type);
  void ResetFloatTrans();
  void BeginMove();  // a hook; it does nothing

  // Makes the object a child of `attached`, with its point `attach` at the same place. With setScale, or when it was a
  // child of `attached` before, it keeps its local scale; else the scale becomes 1.
  static bool DoAttach(Object* attachObj, Object* attach, Object* attached, bool setScale);
  // The same, but instead of a scale of 1 the object keeps its size in the world.
  static bool AttachNodeInOffset(Object* attachObj, Object* attach, Object* attached, bool setScale);
  static void Coincide(Object* attachObj, Object* attach, Object* attached);

  // True when it is already attached like this.
  bool IsTheSameHanger(const std::string& hangername, const std::string& parenthang,
                       const std::string& childhang, const std::string& pathname,
                       ATTACH_FOLLOW_TYPE type) const;
  bool IsTheSameEntityAttach(const std::string& hhhang, const std::string& cchang,
                             const Entity* entity) const;

  // --- Position of the attached entity or object. Without either, it is zero and cannot be set.
  void SetAttachPos(Vec3 pos);
  Vec3 GetAttachPos() const;
  void SetAttachDir(Vec3 dir);
  Vec3 GetAttachDir() const;  // for an object: its rotation in degrees
  void SetAttachRotate(Vec3 axe, float degree);
  Vec3 GetFloatTargetPos() const;
  Vec3 GetSurroundTargetPos(bool random) const;

  void SetRenderLayer(int layer, const std::string& excepthang) override;
  void SetVisible(bool bv) override;  // only for an object; an entity has its own visibility
  std::vector<Renderer*> GetActiveRenderer() const override;

  // --- Loading
  bool LoadModelPart(const LoadedAction& OnLoaded, const std::string& name) override;
  bool OnLoadModelAsset(const std::string& name, const std::shared_ptr<Asset>& obj) override;
  bool IsLoaded() const override;
  // Called when the entity reports that it was loaded.
  void OnLoadedEntityInEditor(const LDEntityMessageParam& param);
  void LoadEntityInEditor();  // a hook

  using LDModelComponent::Load;
  bool Load(UEBinaryFile* fs, std::uint32_t version) override;
  bool Save(UEBinaryFile* fs) const override;
  bool CloneData(const LDModelComponent* comp) override;
  void Destroy(bool delobj) override;  // also destroys an attached entity

  void Tick(std::uint32_t deltime) override;
  void LateUpdate(std::uint32_t deltime) override;  // keeps an entity at its hang point

 private:
  Object* HungObject() const;

  Ref<Object> mCCTrans, mHHTrans;  // the child and the parent hang point
  Ref<Object> mFloatTrans;         // the bone that a floating attachment follows
  float mCurTime = 0;
  std::string mLastHangerName, mLastParentHangPoint, mLastChildHangPoint;  // as it is attached now
};

}  // namespace Lodra
