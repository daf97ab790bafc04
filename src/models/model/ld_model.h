// The model of an entity, put together from parts:
//
//   auto* model = entity.AddComponent<LDModel>();
//   model->LoadDataFromBytes(path, assets::Load<TextAsset>(path));     which parts there are
//   model->Skeleton()->SetName("Model/guard");                         the assets that show them are the caller's choice
//   model->SetSkeleton();                                              loads it, and then all others
//
// The entity tells when all of it is there, and shows the skeleton's object then. Later skins and attachments may come and
// go at any time.
#pragma once

#include "models/model/aabb_info.h"
#include "models/model/action_man.h"
#include "models/model/attach.h"
#include "models/model/dyn_cov.h"
#include "models/model/model_animation.h"
#include "models/model/skeleton.h"
#include "models/model/skin.h"
#include "models/objects/transform_move.h"

namespace Lodra {

NAMED_ENUM(MODEL_LOAD_STATE, INIT = 0, LOADING_MODEL_DATA = 1, LOADING_MODEL_DATA_ERROR = 2,
           LOADING_SKELETON = 3, LOADING_SKELETON_ERROR = 4, LOADING_SKIN_ATTACH_ANIM = 5,
           LOADING_SKIN_ATTACH_ANIM_ERROR = 6,  // some part is missing; the others are shown
           LOADING_SUCCED = 7)

class LDModel : public LDSkeletonOwner, public std::enable_shared_from_this<LDModel> {
 public:
  LDModel();
  ~LDModel() override;

  UEModelAABBInfo AABBInfo{this};
  UEActionMan ActionMan{this};
  std::vector<std::shared_ptr<LDModelAttach>> DefaultAttachers;  // for SetDefaultAttacher
  bool HasDefaultSkin = false;                                   // its file has one
  MODEL_LOAD_STATE LoadingState = MODEL_LOAD_STATE::INIT;
  std::string ModelName;  // for messages
  std::string SkinPath;   // for SetDefaultSkin
  float Scale = 1;        // as its file says

  // --- Its parts. Those that it holds by name are in the list, too.
  LDModelSkeleton* Skeleton() const;
  UEModelAnimation* ModelAnimation() const;
  LDModelDynCov* ModelDynCov() const;
  const std::vector<std::shared_ptr<LDModelComponent>>& ListComponent() const;
  int GetUEModelComponentCount() const;
  LDModelComponent* GetUEModelComponentByIndex(int index) const;  // null when there is none

  // A new part. All but the skeleton tell the model when they are loaded.
  template <std::derived_from<LDModelComponent> T>
  T* AddUEModelComponent() {
    const auto made = std::make_shared<T>();
    AddUEModelComponent(made);
    if constexpr (!std::is_same_v<T, LDModelSkeleton>) made->AddLoadedAction(CompLoaded());
    return made.get();
  }
  void AddUEModelComponent(std::shared_ptr<LDModelComponent> comp);
  bool CanAddComponent(const LDModelComponent* comp) const;  // there may be several, or there is none yet
  // The first part of exactly that class.
  template <class T>
  T* GetUEModelComponent() const {
    for (const auto& part : parts_)
      if (typeid(*part) == typeid(T)) return static_cast<T*>(part.get());
    return nullptr;
  }
  // Derived classes, too.
  template <class T>
  std::vector<T*> GetUEModelComponents() const {
    std::vector<T*> all;
    for (const auto& part : parts_)
      if (T* fits = dynamic_cast<T*>(part.get())) all.push_back(fits);
    return all;
  }
  void DelUEModelComponentByIndex(int index);
  // Takes out the last part of that kind, and its object away. Null when there is none.
  std::shared_ptr<LDModelComponent> RemoveComps(LDMODEL_TYPE type);
  bool HasChildExceptSkeleton() const;

  // --- Its file: numbers of its parts, little-endian. A damaged file gives false; what could be read stays.
  static constexpr std::int32_t kVersion = 15;
  bool Save(UEBinaryFile* fs) const;
  bool Load(UEBinaryFile* fs);
  bool LoadData(std::span<char> data);
  bool LoadDataFromBytes(const std::string& name,
                         const std::shared_ptr<Asset>& databytes);  // in place of all parts
  bool SaveData(const std::string& name);                           // a hook; true
  bool CloneData(const LDModel* model);                             // its parts are added
  std::int32_t Version() const;  // of the file that was read last; 0 before
  bool GetModelAABB(AABB& aabb) const;

  // --- Loading
  void LoadModel(
      const std::string& name);  // notes that its file is on the way; that comes with LoadDataFromBytes
  void SetSkeleton();
  void OnSkeletonLoaded(const LDEntityMessageParam& param);
  void OnPreCacheSkeletonLoaded();
  void OnCompLoaded(const LDEntityMessageParam& param);
  // Whether nothing of that class is on its way, and whether some of it is still to be combined.
  template <class T>
  bool IsAllCompLoaded(bool& needcombine) const {
    needcombine = false;
    for (const T* part : GetUEModelComponents<T>()) {
      if (!part->IsLoaded() && !part->HasFailed()) return false;
      needcombine |= part->NeedCombine;
    }
    return true;
  }
  void SetupTransforms();
  void CombineSkins();
  void DestroyRenderMesh();
  void SendSetSkin(LDModelSkin* skin);
  void SendLoadCallBack();

  // --- Attachments, each known by its hanger. hh: the bone; cc: the point of what hangs there.
  LDModelAttach* GetUEModelAttachByHangerName(const std::string& name) const;
  bool AddEntityAttacher(const std::string& hanger, std::shared_ptr<Entity> entity, const std::string& hh,
                         const std::string& cc);
  bool AddObjectAttacher(const std::string& hanger, const std::string& file, const std::string& hh,
                         const std::string& cc);
  // In the place of what hangs there, which keeps its points. False when it is the same.
  bool EquipAttacher(const std::string& hanger, const std::string& file, const std::string& hh,
                     const std::string& cc);
  bool DettachEntityHanger(const std::string& hanger);  // the hanger stays
  void RemoveAttachByHangerName(const std::string& name);
  void RemoveAttacher(const std::string& hanger);
  bool SetDefaultAttacher();
  void RemoveDefaultAttacher();
  Value GetAttacher(const std::string& hanger) const;  // the entity or the object
  void SetIsHideWeapon(bool hideWeapon);               // what hangs by "CC_Weapon"
  void DoChangeHanger();

  // --- Skins, one of each type. An empty path takes it off; the same path again changes nothing, and gives false. One
  // that cannot be had leaves on what was worn.
  LDModelSkin* GetUESkinModelCompByType(SkinModelType type) const;
  bool SetModelSkin(const std::string& skinpathname, SkinModelType type);
  bool SetDefaultSkin(SkinModelType type);
  bool RemoveSkin(SkinModelType type);

  // --- The skeleton
  Object* GetSkeletonTransform(const std::string& name) override;
  const Dictionary<std::string, Ref<Object>>& GetSkeletonTransforms() const;
  std::vector<std::string> GetBoneListByPreName(const std::string& prename) const;  // that have it anywhere
  Object* GetNearestBJHangPoint(Vec3 curPos) const;  // the skeleton's object when there are no such points
  Object* ModelTransform() const;

  // --- Animations; null without one of that name
  LDModelAnimationData* GetAnimDataByName(const std::string& clipname) const;
  LDModelAnimationData* GetAnimDataByClipName(const std::string& clipname) const;
  std::vector<LDModelAnimationClipData>* GetAnimClipDataListByClipName(const std::string& clipname) const;
  std::vector<std::string> GetAnimationClipList() const;          // once the entity is shown
  std::vector<std::string> GetAnimationClipPathNameList() const;  // the same

  // --- To be seen
  void SetVisibleWithEntity(bool bv);  // attachments; a hidden weapon stays hidden
  void SetRenderLayer(int layer, const std::string& excepthang);
  std::vector<Renderer*> GetActiveRenderer() const;
  int GetEntityLayer() const;
  bool GetEntityVisible() const;
  void UpdateSpecialHanger();  // keeps the name above the head, when the entity asks for it

  void Reset();  // ends every part
  void Tick(std::uint32_t deltime) override;
  void LateUpdate(std::uint32_t deltime) override;
  void OnDestroy() override;

  // --- Hooks; here they do nothing
  void OnLoadData(const std::string& name, const std::shared_ptr<Asset>& obj);
  void ApplyAnim();
  void ApplyAttach();
  void ApplyModel();
  void ApplySkin();

 private:
  LoadedAction CompLoaded();
  void LoadParts();
  void ShowSkeleton();
  bool CanHang(const std::string& hanger) const;
  LDModelAttach* NewAttacher(const std::string& hanger, const std::string& hh, const std::string& cc);
  void Remove(const LDModelComponent* part);
  void End(LDModelComponent* part);  // and remove it
  template <class T>
  bool LoadComp(UEBinaryFile* fs, std::uint32_t version);
  template <class T>
  bool SaveComp(UEBinaryFile* fs) const;

  std::vector<std::shared_ptr<LDModelComponent>> parts_;
  std::weak_ptr<LDModelComponent> mSkeleton, mAnimation, mDynCov;
  Dictionary<std::string, Ref<Object>> mDictSkeletonTransforms;  // by name, the first of each
  std::vector<Ref<Object>> mListBJHangPointTransforms;           // with "BJ_" in their names
  std::unique_ptr<LDTransformMove> mNameMove;
  bool isHideWeapon = false;
  bool starting_ = false;  // LoadParts has not asked for all of them yet
  std::int32_t mVersion = 0;
};

}  // namespace Lodra
