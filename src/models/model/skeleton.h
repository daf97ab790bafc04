// The first part of every model: the bones that all others hang on, the renderer that shows the skins, and the
// component that plays the clips.
#pragma once

#include "models/model/model_component.h"

namespace Lodra {

NAMED_ENUM(UEActionMixType, None = 0, UpMix = 1, DownMix = 2)

// The bones of the upper and of the lower half of a body, so that a clip can move one of them alone.
class LDModelMixBoneData : public Lent {
 public:
  std::vector<std::string> UpBoneList, DownBoneList;
  std::string UpName, DownName;

  void Clear();
  bool Clone(const LDModelMixBoneData& data);  // the bones, not the names; true
  // The file has nothing of it but how many there are.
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
  Ref<SkinnedMeshRenderer> SkeletonRender;  // there while there are skins

  bool IsObjectExist() const;
  std::vector<Object*> GetSkeletonTransform() const;  // itself and everything below it, hidden ones too

  // Makes the renderer when there is none; without an object there is none.
  void SetSkinRenderer();
  void RemoveSkinRenderer();
  std::vector<Renderer*> GetActiveRenderer() const override;
  void SetVisible(bool bv) override;

  engine::Animation* GetAnimation() const;
  engine::Animation* GetSkeletonAnimation() const;  // null without an object
  void ResetAnimation();                            // from its beginning

  // Of the first mix data; none of them when there is none.
  std::vector<std::string> GetUpMixBoneList() const;
  std::vector<std::string> GetDownMixBoneList() const;
  std::vector<std::string> GetMixBoneLstByType(UEActionMixType type) const;
  // From then on the clip moves only those bones. Without any, it moves what it did.
  void SetAnimMixTransform(AnimationState* state, UEActionMixType type) const;

  using LDModelComponent::Load;
  bool Load(UEBinaryFile* fs, std::uint32_t version) override;
  bool Save(UEBinaryFile* fs) const override;
  bool CloneData(const LDModelComponent* comp) override;
  bool LoadModelPart(const LoadedAction& OnLoaded, const std::string& name) override;
  // Hidden until the model hands it to its entity.
  bool OnLoadModelAsset(const std::string& name, const std::shared_ptr<Asset>& obj) override;
  void DestoryObject() override;  // entities that hang on it live on

 private:
  Ref<engine::Animation> innerAnimation;
};

}  // namespace Lodra
