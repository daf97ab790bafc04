// The first part of every model: the bones that hold all other parts, the renderer that shows the skins, and the
// component that plays the clips.
#pragma once

#include "models/model/model_component.h"

namespace Lodra {

NAMED_ENUM(UEActionMixType, None = 0, UpMix = 1, DownMix = 2)

// The bones of the upper and the lower half of a body, for clips that move only one half.
class LDModelMixBoneData : public Lent {
 public:
  std::vector<std::string> UpBoneList, DownBoneList;
  std::string UpName, DownName;

  void Clear();
  bool Clone(const LDModelMixBoneData& data);  // copies the bones, not the names; returns true
  // Do nothing: the file only has the number of these records.
  bool Load(UEBinaryFile* fs, std::uint32_t version);
  bool Save(UEBinaryFile* fs) const;
};
std::vector<LDModelMixBoneData> LoadMixData(UEBinaryFile* fs, std::uint32_t version);
void SaveMixData(const std::vector<LDModelMixBoneData>& list, UEBinaryFile* fs);

class LDModelSkeleton : public LDModelComponent {
 public:
  static inline const LDDisplayNameAttribute DisplayName{"模型骨骼"};
  LDModelSkeleton();

  std::vector<LDModelMixBoneData> MixBoneData{1};
  Ref<SkinnedMeshRenderer> SkeletonRender;  // exists while there are skins

  bool IsObjectExist() const;
  std::vector<Object*> GetSkeletonTransform() const;  // its object and all objects below, hidden ones too

  // Makes SkeletonRender unless it exists. Does nothing without the skeleton's object.
  void SetSkinRenderer();
  void RemoveSkinRenderer();
  std::vector<Renderer*> GetActiveRenderer() const override;
  void SetVisible(bool bv) override;

  engine::Animation* GetAnimation() const;
  engine::Animation* GetSkeletonAnimation() const;  // null without an object
  void ResetAnimation();                            // restarts the animation

  // The bones of the first MixBoneData; empty without one.
  std::vector<std::string> GetUpMixBoneList() const;
  std::vector<std::string> GetDownMixBoneList() const;
  std::vector<std::string> GetMixBoneLstByType(UEActionMixType type) const;
  // Lets the clip move only these bones; without any, the clip moves all.
  void SetAnimMixTransform(AnimationState* state, UEActionMixType type) const;

  using LDModelComponent::Load;
  bool Load(UEBinaryFile* fs, std::uint32_t version) override;
  bool Save(UEBinaryFile* fs) const override;
  bool CloneData(const LDModelComponent* comp) override;
  bool LoadModelPart(const LoadedAction& OnLoaded, const std::string& name) override;
  // The object stays hidden until the model passes it to its entity.
  bool OnLoadModelAsset(const std::string& name, const std::shared_ptr<Asset>& obj) override;
  void DestoryObject() override;  // detaches the entities that hang on it first

 private:
  Ref<engine::Animation> innerAnimation;
};

}  // namespace Lodra
