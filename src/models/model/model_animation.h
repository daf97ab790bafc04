// The animations of a model. Each has the path of its clip, such as "Model&guard&walk"; the last piece is its name. When
// the part is loaded, the skeleton can play the clips by name.
#pragma once

#include "models/model/model_component.h"

namespace Lodra {

class LDModelAnimationData;
class LDModelSkeleton;
class UEModelAnimation;

class LDModelAnimationClipData : public Lent {
 public:
  static inline const LDDisplayNameAttribute DisplayName{"模型动作片段数据"};
  explicit LDModelAnimationClipData(LDModelAnimationData* parent = nullptr);

  std::string mAnimClipName;
  float mFadeTime = 0.3f;
  LDModelAnimationData* mParent;
  float mWeight = 1;

  void Clear();  // a hook; it does nothing
};

class LDModelAnimationData : public Lent {
 public:
  static inline const LDDisplayNameAttribute DisplayName{"模型动作数据"};
  explicit LDModelAnimationData(UEModelAnimation* parent);
  LDModelAnimationData(const LDModelAnimationData&) = delete;
  LDModelAnimationData& operator=(const LDModelAnimationData&) = delete;

  float AnimLength = 0;
  std::vector<LDModelAnimationClipData> AnimList;

  const std::string& AnimDataClipName() const;
  const std::string& AnimName() const;
  std::string GetAnimNamePath() const;
  // Sets the path, and the clip name from its last piece. SetAnimName and SetPathName change nothing.
  void SetAnimClipName(const std::string& pathname);
  void SetAnimName(const std::string& pathname);
  void SetPathName(const std::string& pathname);
  bool NeedRelativeName(const std::string& path) const;  // true for paths of models and of maps' assets

  bool IsSplitAnim() const;
  void SetIsSplitAnim(bool split);
  bool IsClipNameValid(const std::string& clipname) const;  // true for the name of a split animation
  UEModelAnimation* Parent() const;

  // Returns whether it can be played: it is split or has clips in its list, and there is a skeleton.
  bool SetAnimDataState();
  bool SetSplitState(engine::Animation* owneranim, LDModelSkeleton* sken);
  bool SetNotSplitState(engine::Animation* owneranim, LDModelSkeleton* sken);

  void SearchName(const std::string& searchpar);  // searchpar must be in lower case
  bool isShow() const;                            // whether the last search found it

  bool Clone(const LDModelAnimationData& data);  // without the list of clips; returns true
  void Clear();                                  // clears the list of clips

  // --- Hooks; here they do nothing. The model file has no data of single animations.
  void CreateClipData(bool issplit);
  void PlayAnim();
  void SetClipLength();
  bool Load(UEBinaryFile* fs, std::uint32_t version);
  bool Save(UEBinaryFile* fs) const;

 private:
  std::string mAnimDataClipName, mAnimName;
  bool mIsSplitAnim = false;
  UEModelAnimation* mParent;
  bool mSearchDisplay = true;
};

class UEModelAnimation : public LDModelComponent {
 public:
  static inline const LDDisplayNameAttribute DisplayName{"模型动作"};
  UEModelAnimation();

  std::vector<std::shared_ptr<LDModelAnimationData>> ClipData;

  const std::string& Name() const override;
  void SetName(const std::string& name) override;
  LDModelAnimationData* GetAnimDataByClipName(const std::string& clipname) const;  // null when there is none
  LDModelAnimationData* CreateAnimationData();

  // --- Loading of all clips
  bool LoadModelPart(const LoadedAction& OnLoaded, const std::string& name) override;
  bool Load() override;  // false without a skeleton to play on
  void PreLoad();
  void LoadAllClips();
  void OnLoadAnimRes(const std::string& name, const std::shared_ptr<Asset>& obj);
  bool IsLoaded() const override;  // true when no clip is still loading
  void ResetAllClipsInGame();
  void DestroyLoadedAnims();  // forgets the loaded clips

  engine::Animation* GetParasitiferAnimation() const;  // the skeleton's
  LDModelSkeleton* GetSkeleton() const;
  // Adds the loaded clips to the skeleton. Returns false without a skeleton.
  bool SetAnimDataState();
  void SetAnimationClip(engine::Animation* anim, const std::shared_ptr<Rig>& clip,
                        LDModelAnimationData* clipdata, LDModelSkeleton* sken);
  bool IsAnimClipExist(engine::Animation* anim, LDModelAnimationData* data) const;  // always true

  void SetSearchText(const std::string& text);
  const std::string& GetSearchText() const;
  void SearchName();

  bool Load(UEBinaryFile* fs, std::uint32_t version) override;
  bool Save(UEBinaryFile* fs) const override;
  bool CloneData(const LDModelComponent* comp) override;
  void Destroy(bool delobj) override;

 private:
  void Finish();

  // Loaded clips by path; null when the asset is missing.
  Dictionary<std::string, std::shared_ptr<Rig>> mAnimDic;
  std::vector<std::string> mLoadNameList;  // paths of the requested clips
  std::vector<std::unique_ptr<AssetRequest>> requests_;
  std::string mSearchText;
};

}  // namespace Lodra
