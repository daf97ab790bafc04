// Base of the parts of a model: skeleton, skins, attachments, animations and convex bodies.
//
// The name of a part is the path of its asset, which LoadModelPart loads. Then its listeners and the model's entity are
// called, also after a failure. The model file keeps a few numbers of each part, but no names of assets.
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
// How urgent an asset is, and how long it stays loaded: while in use, for the scene, or for the game. Neither has an
// effect.
NAMED_ENUM(LOADPRIORITY, LOW = 0, NORMAL = 1, HIGH = 2, HIGHEST = 3)
NAMED_ENUM(ASSET_STAY_TYPE, USE_LIFE = 0, SCENE_LIEF = 1, GAME_LIFE = 2, GAME_LIEF_HIGH_PERFORMANCE = 3)

// A listener that is called when a part was loaded. Adding another one with the same `Who` replaces it.
struct LoadedAction {
  LDEntityCallBack Call;
  const void* Who = nullptr;
};
class LoadedActions {
 public:
  void Add(LoadedAction action);
  void Remove(const void* who);
  // Returns one callback that calls all present listeners except `but`; an empty one without listeners.
  LDEntityCallBack All(const void* but = nullptr) const;

 private:
  std::vector<LoadedAction> actions_;
};

// Limits of one list in a file. Some records take no bytes, so without a limit a damaged file could create any number of
// objects.
inline constexpr std::int32_t kMaxRecords = 1024, kMaxParts = 64;
// Reads the number of records that follow; a negative one counts as 0. Throws above `most` and at the end of the file.
std::int32_t ReadCount(BinaryReader& reader, std::int32_t most = kMaxRecords);
void WriteCount(BinaryWriter& writer, std::size_t count, std::int32_t most = kMaxRecords);
// Runs code that reads or writes a file. Logs an exception, such as for a file that ends too early, and returns false.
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
  // Makes a part of that kind; null for a kind that is not a part.
  static std::shared_ptr<LDModelComponent> CreateComponent(LDMODEL_TYPE type);

  LDModelCombineData ModelData;
  bool NeedCombine = false;  // for skins: the meshes are not in the skeleton's renderer yet
  LOADPRIORITY LoadPriority = LOADPRIORITY::LOW;
  float LoadTime = 0;  // real time in seconds of the latest load
  MODEL_PART_LOAD_STATE State = MODEL_PART_LOAD_STATE::INIT;
  LoadedActions OnResLoaded;

  LDMODEL_TYPE ModelType() const;
  bool CanMulity() const;  // a model may have several
  std::int32_t UserID() const;
  LDModel* Model() const;      // null without one
  Object* CompObject() const;  // the object made from its asset
  virtual const std::string& Name() const;
  virtual void SetName(const std::string& name);
  // Sets the name. A model source ("Fbx") is not an asset: it only clears a present name of that kind.
  void CheckName(const std::string& name);

  // --- Loading
  void AddLoadedAction(LoadedAction action);
  // Restarts loading, with this listener. Skins and attachments take over a name that is not empty. Returns false when
  // nothing was started.
  virtual bool LoadModelPart(const LoadedAction& OnLoaded, const std::string& name);
  virtual bool Load();
  void OnLoaded(const std::string& name, const std::shared_ptr<Asset>& obj);
  virtual bool OnLoadModelAsset(const std::string& name, const std::shared_ptr<Asset>& obj);
  virtual std::string GetLoadPathName() const;
  virtual bool IsLoaded() const;  // false after a failure, except for skins
  bool HasFailed() const;

  // --- The model file
  virtual bool Load(UEBinaryFile* fs, std::uint32_t version);
  virtual bool Save(UEBinaryFile* fs) const;
  virtual bool CloneData(const LDModelComponent* comp);  // copies name and numbers, not what is loaded

  // --- On the skeleton
  virtual bool IsCompMatchSkeleton() const;
  virtual bool BindToSkeleton();
  virtual void RemoveFromSkeleton();
  Object* GetModelTransformByName(const std::string& name) const;
  virtual std::vector<Renderer*> GetActiveRenderer() const;
  virtual void SetRenderLayer(int layer, const std::string& excepthang);
  virtual void SetVisible(bool bv);

  // --- Destruction
  virtual void DestoryObject();
  virtual void Destroy(bool delobj);  // false: keeps the object in the scene
  void ReleaseData();
  void LeaveModel();  // cancels loading; the model is not called any more

  // --- Hooks; here they do nothing
  virtual void ClearCallBack();
  virtual void PreLoadAsset();

 protected:
  // Calls the entity and the listeners, which may destroy the part.
  void SendLoaded(LDMODEL_TYPE type, bool success, const std::string& hangname = {});
  void SetObject(Object* object);
  void Fail(MODEL_PART_LOAD_STATE state = MODEL_PART_LOAD_STATE::LOADING_FAILED);
  // After a success, remembers `path`. After a failure, sets `path` back to what was loaded last.
  void KeepOrRestore(std::string& path, bool loaded);

  bool mMultiple = false;
  std::string mName;
  bool mResOK = false;  // everything it needs is loaded
  std::int32_t mUserID = -1;

 private:
  const LDMODEL_TYPE _Type;
  Ref<Object> mCompObj;
  std::string loadedPath_;  // path of what was loaded last
  AssetRequest asset_;
};

// The kind of part for a class.
struct LDModelTypeNameAttributeAttribute {
  LDMODEL_TYPE ActTypeName = LDMODEL_TYPE::NONE;
  static LDMODEL_TYPE GetTypeFlag(const LDModelComponent* obj);
  // NONE for all other classes, also derived ones.
  static LDMODEL_TYPE GetTypeFlagByType(const std::type_info& type);
};

}  // namespace Lodra
