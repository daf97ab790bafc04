// Preloads the data of a model: the header of its file, and the assets of the records that the caller adds. Calls
// OnFinishedCallBack once all of them are loaded or have failed.
//
//   data.LoadModel(path);
//   data.mSkeleton = skeleton;                          its name is the path of its asset
//   data.ListObjectComponent = {skeleton, skin};
//   data.OnLoadData(path, asset);                       loads the assets, the skeleton first
#pragma once

#include "models/model/skin.h"

namespace Lodra {

class LDModelMixBoneData;

class LDModelCompData : public Lent {
 public:
  explicit LDModelCompData(LDMODEL_TYPE type);
  LDModelCompData(const LDModelCompData&) = delete;
  virtual ~LDModelCompData() = default;

  LDModelCombineData ModelData;
  LoadedActions OnResLoaded;
  LOADPRIORITY LoadPriority = LOADPRIORITY::NORMAL;
  MODEL_PART_LOAD_STATE State = MODEL_PART_LOAD_STATE::INIT;
  ASSET_STAY_TYPE StayType = ASSET_STAY_TYPE::USE_LIFE;

  LDMODEL_TYPE ModelType() const;
  virtual const std::string& Name() const;
  virtual void SetName(const std::string& name);

  void AddLoadedAction(LoadedAction action);
  virtual bool LoadModelPart(const LoadedAction& OnLoaded);
  virtual bool Load();
  virtual void OnDataLoaded(const std::string& name, const std::shared_ptr<Asset>& obj);
  virtual void SendOnLoaded();
  virtual bool IsLoaded() const;  // true also when it has failed
  virtual void ReleaseData();

  // Reads or writes the record of its part in a model file, without the user id.
  virtual bool Load(UEBinaryFile* fs, std::uint32_t version);
  virtual bool Save(UEBinaryFile* fs) const;

 protected:
  std::string mLastName;  // the name that was loaded last
  AssetRequest asset_;
  std::shared_ptr<Asset> kept_;  // keeps the asset loaded until a model asks for it

 private:
  const LDMODEL_TYPE _Type;
  std::string mName;
};

class UESkeletonData : public LDModelCompData {
 public:
  UESkeletonData();
  std::vector<LDModelMixBoneData> mMixData;

  using LDModelCompData::Load;
  bool Load(UEBinaryFile* fs, std::uint32_t version) override;
  bool Save(UEBinaryFile* fs) const override;
};

class UESkinData : public LDModelCompData {
 public:
  UESkinData();
  LDModelSkinData mModelSkinData;
  std::string mSkinPath;
  SkinModelType mSkinType = SkinModelType::All;

  // For the name of a skin data file, loads this file, then the skin's template.
  bool Load() override;
  void OnLoadSkinData(const std::string& name, const std::shared_ptr<Asset>& obj);
  bool Load(UEBinaryFile* fs, std::uint32_t version) override;
  bool Save(UEBinaryFile* fs) const override;
  void ReleaseData() override;
};

class LDModelData : public Lent {
 public:
  LDModelData();
  LDModelData(const LDModelData&) = delete;
  ~LDModelData();

  std::vector<std::shared_ptr<LDModelCompData>> ListObjectComponent;
  std::shared_ptr<UESkeletonData> mSkeleton;  // is loaded first
  std::int32_t mVersion = 0;
  float mScale = 1;
  LOADPRIORITY LoadPriority = LOADPRIORITY::LOW;
  ASSET_STAY_TYPE StayType = ASSET_STAY_TYPE::USE_LIFE;
  std::function<void()> OnFinishedCallBack;

  bool LoadModel(const std::string& name);  // only stores the name: the caller passes the file to OnLoadData
  void OnLoadData(const std::string& name, const std::shared_ptr<Asset>& obj);
  void OnSkeletonLoaded(const LDEntityMessageParam& param);
  void OnPreCacheSkeletonLoaded();
  void OnCompLoaded(const LDEntityMessageParam& param);
  bool IsAllCompLoaded() const;
  bool HasChildExceptSkeleton() const;
  void SendCallBack();
  void Release();

  // The first record of exactly that class.
  template <class T>
  T* GetCompData() const {
    for (const auto& record : ListObjectComponent)
      if (typeid(*record) == typeid(T)) return static_cast<T*>(record.get());
    return nullptr;
  }

  bool Load(UEBinaryFile* fs);  // reads version and scale, and clears the list
  bool LoadData(std::span<char> data);
  bool LoadModelByPath(const std::string& pathname);
  // Reads one block of records, for callers that read the rest of the file themselves.
  template <std::derived_from<LDModelCompData> T>
  bool LoadComp(UEBinaryFile* fs, std::uint32_t version) {
    if (!fs || !fs->Reader) return false;
    bool loaded = true;
    for (std::int32_t count = ReadCount(*fs->Reader, kMaxParts); count > 0; --count) {
      const auto record = std::make_shared<T>();
      loaded &= record->Load(fs, version);
      ListObjectComponent.push_back(record);
    }
    return loaded;
  }

 private:
  std::string _ModelName;
};

}  // namespace Lodra
