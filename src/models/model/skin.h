// A skin: meshes that the model's skeleton moves, for the whole body or a part of it.
//
// A skin has two assets: the skin data at SkinPath + ".skin.bytes", and the template "…_Android" with the renderers.
// Bones without a name in the skin data get the names of the template's bones, which are also those of the skeleton.
#pragma once

#include "models/model/model_component.h"
#include "models/model/skin_data.h"

namespace Lodra {

NAMED_ENUM(SkinModelType, Body = 0, Hair = 1, Head = 2, All = 3)

class LDModelSkin : public LDModelComponent {
 public:
  static inline const LDDisplayNameAttribute DisplayName{"模型蒙皮"};
  LDModelSkin();

  std::vector<LDModelSkinBoneName> BoneNameList;  // not used: BindToSkeleton reads SkinData
  LDModelSkinData SkinData;
  std::string SkinPath;

  std::string SkinType() const;               // "Body", "Hair", "Head", "All"
  void SetSkinType(const std::string& type);  // throws for any other name
  bool IsSkinType(SkinModelType type) const;
  const std::string& Name() const override;
  void SetName(const std::string& name) override;
  void AddBoneNameList(const LDModelSkinBoneName& data);

  // --- Loading: the skin data, then the template with its pictures
  bool LoadModelPart(const LoadedAction& OnLoaded, const std::string& name) override;
  bool LoadSkinModelData();
  void OnLoadSkinData(const std::string& name, const std::shared_ptr<Asset>& obj);
  bool OnLoadModelAsset(const std::string& name, const std::shared_ptr<Asset>& obj) override;
  void SendTexLoaded();
  void SendSkinLoad();
  std::string GetLoadPathName() const override;
  bool IsLoaded() const override;  // true also when it has failed

  // --- Binding
  struct BoundRenderer {
    SkinnedMeshRenderer* renderer;
    std::vector<Ref<Object>> bones;  // of the skeleton
  };
  // Copies meshes, materials and bones of its renderers to ModelData. Returns false and logs when a bone is missing.
  bool BindToSkeleton() override;
  bool BuildSkinBoneList(LDModel* model, Object* skinObj, const std::vector<SkinnedMeshRenderer*>& smrs,
                         std::vector<BoundRenderer>& boneListMap);
  // Null when there is none.
  const std::vector<std::string>* GetBoneListInObject(const std::string& name) const;
  void SetSkinMapData(const std::vector<BoundRenderer>& boneListMap);
  void SetSkinData(SkinnedMeshRenderer* smr, const std::vector<Ref<Object>>& partbones);

  using LDModelComponent::Load;
  bool Load(UEBinaryFile* fs, std::uint32_t version) override;
  bool Save(UEBinaryFile* fs) const override;
  bool CloneData(const LDModelComponent* comp) override;
  void DestoryObject() override;
  void Destroy(bool delobj) override;
  void ClearCallBack() override;

 private:
  void NameBones(const std::vector<SkinnedMeshRenderer*>& renderers);
  void FailLoading();

  float mskinlt = 0;  // real time in seconds when the skin data was requested
  SkinModelType mSkinType = SkinModelType::All;
  AssetRequest skinData_;
  std::shared_ptr<Asset> template_;  // keeps its renderers loaded
};

}  // namespace Lodra
