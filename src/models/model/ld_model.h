// The model of an entity, assembled from parts:
//
//   auto* model = entity.AddComponent<LDModel>();
//   model->LoadDataFromBytes(path, assets::Load<TextAsset>(path));     creates the parts
//   model->Skeleton()->SetName("Model/guard");                         the caller chooses the assets
//   model->SetSkeleton();                                              loads the skeleton, then all other parts
//
// When all parts are loaded, the entity shows the skeleton's object and calls its listener. Afterwards, skins and
// attachments can be added and removed at any time.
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
           LOADING_SKIN_ATTACH_ANIM_ERROR = 6,  // a part is missing; the others are shown
           LOADING_SUCCED = 7)

class LDModel : public LDSkeletonOwner, public std::enable_shared_from_this<LDModel> {
 public:
  LDModel();
  ~LDModel() override;

  UEModelAABBInfo AABBInfo{this};
  UEActionMan ActionMan{this};
  std::vector<std::shared_ptr<LDModelAttach>> DefaultAttachers;  // for SetDefaultAttacher
  bool HasDefaultSkin = false;                                   // the model file has a skin
  MODEL_LOAD_STATE LoadingState = MODEL_LOAD_STATE::INIT;
  std::string ModelName;  // for messages
  std::string SkinPath;   // for SetDefaultSkin
  float Scale = 1;        // from the model file

  // --- Parts. ListComponent returns all of them.
  LDModelSkeleton* Skeleton() const;
  UEModelAnimation* ModelAnimation() const;
  LDModelDynCov* ModelDynCov() const;
  const std::vector<std::shared_ptr<LDModelComponent>>& ListComponent() const;
  int GetUEModelComponentCount() const;
  LDModelComponent* GetUEModelComponentByIndex(int index) const;  // null when there is none

  // Adds a new part. Except for the skeleton, the model listens for the end of its loading.
  template <std::derived_from<LDModelComponent> T>
  T* AddUEModelComponent() {
    const auto made = std::make_shared<T>();
    AddUEModelComponent(made);
    if constexpr (!std::is_same_v<T, LDModelSkeleton>) made->AddLoadedAction(CompLoaded());
    return made.get();
  }
  // The same for an existing part, but without listening: loading the model does that.
  void AddUEModelComponent(std::shared_ptr<LDModelComponent> comp);
  // True when a model may have several parts of that class, or has none yet.
  bool CanAddComponent(const LDModelComponent* comp) const;
  // The first part of exactly that class.
  template <class T>
  T* GetUEModelComponent() const {
    for (const auto& part : parts_)
      if (typeid(*part) == typeid(T)) return static_cast<T*>(part.get());
    return nullptr;
  }
  // All parts of that class or a derived one.
  template <class T>
  std::vector<T*> GetUEModelComponents() const {
    std::vector<T*> all;
    for (const auto& part : parts_)
      if (T* fits = dynamic_cast<T*>(part.get())) all.push_back(fits);
    return all;
  }
  void DelUEModelComponentByIndex(int index);
  // Removes the last part of that kind and destroys its object. Returns the part; null when there is none.
  std::shared_ptr<LDModelComponent> RemoveComps(LDMODEL_TYPE type);
  bool HasChildExceptSkeleton() const;

  // --- The model file. Load returns false for a damaged file, and keeps the parts read so far.
  static constexpr std::int32_t kVersion = 15;
  bool Save(UEBinaryFile* fs) const;
  bool Load(UEBinaryFile* fs);
  bool LoadData(std::span<char> data);
  bool LoadDataFromBytes(const std::string& name,
                         const std::shared_ptr<Asset>& databytes);  // replaces all parts
  bool SaveData(const std::string& name);                           // a hook; returns true
  bool CloneData(const LDModel* model);                             // adds copies of that model's parts
  std::int32_t Version() const;                                     // of the last file read; 0 before
  bool GetModelAABB(AABB& aabb) const;

  // --- Loading
  // Only sets LoadingState: the caller loads the file and passes it to LoadDataFromBytes.
  void LoadModel(const std::string& name);
  void SetSkeleton();
  void OnSkeletonLoaded(const LDEntityMessageParam& param);
  void OnPreCacheSkeletonLoaded();
  void OnCompLoaded(const LDEntityMessageParam& param);
  // True when no part of that class is still loading. Sets needcombine when one of them is not combined yet.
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

  // --- Attachments, by hanger name. hh: the parent hang point, a bone; cc: the child hang point.
  LDModelAttach* GetUEModelAttachByHangerName(const std::string& name) const;
  bool AddEntityAttacher(const std::string& hanger, std::shared_ptr<Entity> entity, const std::string& hh,
                         const std::string& cc);
  bool AddObjectAttacher(const std::string& hanger, const std::string& file, const std::string& hh,
                         const std::string& cc);
  // Shows another file on that hanger. An existing attachment keeps its hang points. Returns false for the same file.
  bool EquipAttacher(const std::string& hanger, const std::string& file, const std::string& hh,
                     const std::string& cc);
  bool DettachEntityHanger(const std::string& hanger);  // the attachment stays, without its entity
  void RemoveAttachByHangerName(const std::string& name);
  void RemoveAttacher(const std::string& hanger);
  bool SetDefaultAttacher();
  void RemoveDefaultAttacher();
  Value GetAttacher(const std::string& hanger) const;  // the entity or the object
  void SetIsHideWeapon(bool hideWeapon);  // for attachments whose child hang point is "CC_Weapon"
  void DoChangeHanger();

  // --- Skins, one of each type. An empty path removes the skin; the same path changes nothing and returns false. When a
  // skin cannot be loaded, the last one stays.
  LDModelSkin* GetUESkinModelCompByType(SkinModelType type) const;
  bool SetModelSkin(const std::string& skinpathname, SkinModelType type);
  bool SetDefaultSkin(SkinModelType type);
  bool RemoveSkin(SkinModelType type);

  // --- The skeleton
  Object* GetSkeletonTransform(const std::string& name) override;
  const Dictionary<std::string, Ref<Object>>& GetSkeletonTransforms() const;
  // Names that contain `prename`.
  std::vector<std::string> GetBoneListByPreName(const std::string& prename) const;
  Object* GetNearestBJHangPoint(Vec3 curPos) const;  // the skeleton's object when there are no such points
  Object* ModelTransform() const;

  // --- Animations. Null when there is none of that name.
  LDModelAnimationData* GetAnimDataByName(const std::string& clipname) const;
  LDModelAnimationData* GetAnimDataByClipName(const std::string& clipname) const;
  std::vector<LDModelAnimationClipData>* GetAnimClipDataListByClipName(const std::string& clipname) const;
  std::vector<std::string> GetAnimationClipList() const;          // empty before the entity has its object
  std::vector<std::string> GetAnimationClipPathNameList() const;  // the same

  // --- Visibility
  void SetVisibleWithEntity(bool bv);  // of attachments; a hidden weapon stays hidden
  void SetRenderLayer(int layer, const std::string& excepthang);
  std::vector<Renderer*> GetActiveRenderer() const;
  int GetEntityLayer() const;
  bool GetEntityVisible() const;
  void UpdateSpecialHanger();  // moves the name above the head, if the entity's UpdateHeadName is set

  void Reset();  // destroys all parts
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
  void FollowName();
  bool CanHang(const std::string& hanger) const;
  LDModelAttach* NewAttacher(const std::string& hanger, const std::string& hh, const std::string& cc);
  void RemovePart(const LDModelComponent* part);
  void DestroyPart(LDModelComponent* part);  // destroys the part and removes it
  template <class T>
  bool LoadComp(UEBinaryFile* fs, std::uint32_t version);
  template <class T>
  bool SaveComp(UEBinaryFile* fs) const;

  std::vector<std::shared_ptr<LDModelComponent>> parts_;
  std::weak_ptr<LDModelComponent> mSkeleton, mAnimation, mDynCov;
  // Bones by name; the first of each name.
  Dictionary<std::string, Ref<Object>> mDictSkeletonTransforms;
  std::vector<Ref<Object>> mListBJHangPointTransforms;  // bones with "BJ_" in their names
  std::unique_ptr<LDTransformMove> mNameMove;
  bool isHideWeapon = false;
  bool starting_ = false;  // true while LoadParts runs
  std::int32_t mVersion = 0;
};

}  // namespace Lodra
