// A convex body of the model. Code that creates its object sets DynCovTrans.
#pragma once

#include "models/model/model_component.h"

namespace Lodra {

class LDModelDynCov : public LDModelComponent {
 public:
  static inline const LDDisplayNameAttribute DisplayName{"动态凸包"};
  LDModelDynCov();

  std::string DynCovName;
  Ref<Object> DynCovTrans;

  const std::string& Name() const override;
  void SetName(const std::string& name) override;
  Object* GetTransformByName(const std::string& name) const;  // null for any other name

  bool LoadModelPart(const LoadedAction& OnLoaded, const std::string& name) override;
  bool Load() override;
  bool LoadConvex();  // true when it has a name; it is complete at once
  void UnLoadConvex();
  bool IsLoaded() const override;

  bool Load(UEBinaryFile* fs, std::uint32_t version) override;
  bool Save(UEBinaryFile* fs) const override;
  bool CloneData(const LDModelComponent* comp) override;
  void DestoryObject() override;

  // --- Hooks; here they do nothing
  void OnLoadConvex(const std::string& name, const std::shared_ptr<Asset>& obj);
  void OnReleaseConvex(const std::string& name, const std::shared_ptr<Asset>& obj);
  void SetTransform(const Mat4& mat, std::uint32_t id);
};

}  // namespace Lodra
