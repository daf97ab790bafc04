// Base of the parts that a model is put together from: its skeleton, skins, attachments, animations and convex bodies.
//
// A part is named by an asset, which LoadModelPart brings. When that has arrived, or failed to, its listeners and the
// model's entity are told. The model file keeps a few numbers of each part, not the names of assets.
#pragma once

#include "framework/helper/binary_file.h"
#include "framework/helper/object_util.h"
#include "framework/logger.h"
#include "models/model/asset_request.h"
#include "models/model/combine_data.h"
#include "models/objects/entity.h"

namespace Lodra {

class LDModel;

NAMED_ENUM(MODEL_PART_LOAD_STATE, INIT = 0, LOADING_DATA = 1, LOADING_COMPONENT = 2, LOADING_DATA_FAILED = 3,
           LOADING_FAILED = 4, LOADING_SUCCED = 5)
// How urgent an asset is, and how long it stays: in use, for the scene, for the game. Every asset is treated alike so far.
NAMED_ENUM(LOADPRIORITY, LOW = 0, NORMAL = 1, HIGH = 2, HIGHEST = 3)
NAMED_ENUM(ASSET_STAY_TYPE, USE_LIFE = 0, SCENE_LIEF = 1, GAME_LIFE = 2, GAME_LIEF_HIGH_PERFORMANCE = 3)

// Who is told that a part was loaded. Somebody who is named is told once, by what he said last.
struct LoadedAction {
  LDEntityCallBack Call;
  const void* Who = nullptr;
};
class LoadedActions {
 public:
  void Add(LoadedAction action);
  void Remove(const void* who);
  LDEntityCallBack All(
      const void* but = nullptr) const;  // all of this moment in one; empty when there is nobody

 private:
  std::vector<LoadedAction> actions_;
};

// More than this in one list of a file is a sign of damage: some records take no bytes at all, and would make any number
// of objects out of nothing.
inline constexpr std::int32_t kMostRecords = 1024, kMostParts = 64;
// The number of records that follow; one below 0 is none. Throws when there are too many, or no number.
std::int32_t ReadCount(BinaryReader& reader, std::int32_t most = kMostRecords);
void WriteCount(BinaryWriter& writer, std::size_t count, std::int32_t most = kMostRecords);
// Reads or writes a file. One that ends too early, or has no room, is logged and gives false.
template <class Work>
bool Guarded(Work work) {
  try {
    return work();
  } catch (const std::exception& error) {
    QV::LDLog::LogException(&error);
    return false;
  }
}

class LDModelComponent : public BaseComponent, public std::enable_shared_from_this<LDModelComponent> {
 public:
  explicit LDModelComponent(LDMODEL_TYPE type);
  // A new part of that kind; null for what is no part.
  static std::shared_ptr<LDModelComponent> CreateComponent(LDMODEL_TYPE type);

  LDModelCombineData ModelData;
  bool NeedCombine = false;  // its meshes are still to be joined to the skeleton's
  LOADPRIORITY LoadPriority = LOADPRIORITY::LOW;
  float LoadTime = 0;  // when its asset was last asked for, in real seconds
  MODEL_PART_LOAD_STATE State = MODEL_PART_LOAD_STATE::INIT;
  LoadedActions OnResLoaded;

  LDMODEL_TYPE ModelType() const;
  bool CanMulity() const;  // a model may have several
  std::int32_t UserID() const;
  LDModel* Model() const;      // null without one
  Object* CompObject() const;  // made from its asset
  virtual const std::string& Name() const;
  virtual void SetName(const std::string& name);
  // A name of a model source ("Fbx") is no asset: it is refused, and takes such a name away.
  void CheckName(const std::string& name);

  // --- Loading
  void AddLoadedAction(LoadedAction action);
  // Forgets how it went before. Skins and attachments take a name that is not empty as their new one. False when
  // nothing was started.
  virtual bool LoadModelPart(const LoadedAction& OnLoaded, const std::string& name);
  virtual bool Load();
  void OnLoaded(const std::string& name, const std::shared_ptr<Asset>& obj);
  virtual bool OnLoadModelAsset(const std::string& name, const std::shared_ptr<Asset>& obj);
  virtual std::string GetLoadPathName() const;
  virtual bool IsLoaded() const;
  bool HasFailed() const;

  // --- The model file
  virtual bool Load(UEBinaryFile* fs, std::uint32_t version);
  virtual bool Save(UEBinaryFile* fs) const;
  virtual bool CloneData(const LDModelComponent* comp);  // its name and numbers, not what it has loaded

  // --- On the skeleton
  virtual bool IsCompMatchSkeleton() const;
  virtual bool BindToSkeleton();
  virtual void RemoveFromSkeleton();
  Object* GetModelTransformByName(const std::string& name) const;
  virtual std::vector<Renderer*> GetActiveRenderer() const;
  virtual void SetRenderLayer(int layer, const std::string& excepthang);
  virtual void SetVisible(bool bv);

  // --- Its end
  virtual void DestoryObject();
  virtual void Destroy(bool delobj);  // else the object stays, and belongs to somebody else
  void ReleaseData();
  void LeaveModel();  // which hears no more of it, and gets nothing that is still on its way

  // --- Hooks; here they do nothing
  virtual void ClearCallBack();
  virtual void PreLoadAsset();

 protected:
  // Tells the entity and the listeners. The part may be gone afterwards.
  void SendLoaded(LDMODEL_TYPE type, bool success, const std::string& hangname = {});
  void SetObject(Object* object);
  void Fail(MODEL_PART_LOAD_STATE state = MODEL_PART_LOAD_STATE::LOADING_FAILED);
  // What was loaded last stays on when the next one cannot be had: the path leads back to it.
  void KeepWorn(std::string& path, bool loaded);

  bool mMultiple = false;
  std::string mName;
  bool mResOK = false;  // what it needs is there
  std::int32_t mUserID = -1;

 private:
  const LDMODEL_TYPE _Type;
  Ref<Object> mCompObj;
  std::string worn_;  // what was loaded last
  AssetRequest asset_;
};

// Which kind of part a class is.
struct LDModelTypeNameAttributeAttribute {
  LDMODEL_TYPE ActTypeName = LDMODEL_TYPE::NONE;
  static LDMODEL_TYPE GetTypeFlag(const LDModelComponent* obj);
  static LDMODEL_TYPE GetTypeFlagByType(const std::type_info& type);  // NONE for derived classes, too
};

}  // namespace Lodra
