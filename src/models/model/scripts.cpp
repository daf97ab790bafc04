// What scripts reach of models.
#include "engine/core/makeable.h"
#include "engine/core/reachable.h"
#include "framework/helper/text.h"
#include "models/model/entity_animation.h"
#include "models/model/ld_model.h"
#include "models/model/model_data.h"

namespace Lodra {

REACHABLE(LDModel, AABBInfo, ActionMan, DefaultAttachers, HasDefaultSkin, LoadingState, ModelName, SkinPath,
          Scale, parts_, mDictSkeletonTransforms, mListBJHangPointTransforms, isHideWeapon, mVersion)
REACHABLE(UEModelAABBInfo, Parent, mCurHeight, mCurRadio)
REACHABLE(UEActionMan, Parent, mCurSearchText, mSearchText, searchIndexToRealIndex)
REACHABLE(UELogicActionBarMan, Parent, mActionChanged)
REACHABLE(LDModelComponent, ModelData, NeedCombine, LoadPriority, LoadTime, State, mMultiple, mName, mResOK,
          mUserID, mCompObj)
REACHABLE(LDModelCombineData, Materials, Bones, SharedMesh, ModelSkin, SkinRender, CombineInstances)
REACHABLE(LDModelSkeleton, SkeletonRender, innerAnimation, MixBoneData)
REACHABLE(LDModelMixBoneData, UpBoneList, DownBoneList, UpName, DownName)
REACHABLE(LDModelSkin, SkinData, SkinPath, mSkinType, mskinlt, BoneNameList)
REACHABLE(LDModelSkinData, SkinModelName, mVersion, BoneNameList)
REACHABLE(LDModelSkinBoneName, Name, BoneList)
REACHABLE(LDModelAttach, HangerName, ParentHangPoint, ChildHangPoint, FollowType, CurPos, CurDir,
          FloatMoveAcceleration, mCCTrans, mHHTrans, mFloatTrans, mCurTime, mLastHangerName,
          mLastParentHangPoint, mLastChildHangPoint, ChildEntity)
REACHABLE(LDModelDynCov, DynCovName, DynCovTrans)
REACHABLE(UEModelAnimation, ClipData, mAnimDic, mLoadNameList, mSearchText)
REACHABLE(LDModelAnimationData, AnimLength, mAnimDataClipName, mAnimName, mIsSplitAnim, mSearchDisplay,
          AnimList, mParent)
REACHABLE(LDModelAnimationClipData, mAnimClipName, mFadeTime, mWeight)
REACHABLE(LDEntityAnimationComponent, mPause, mStopList)
REACHABLE(LDAnimationMotion, IsLoop, mBeginTime, mClipName)
REACHABLE(engine::AnimationState, enabled, weight, speed, time, layer, wrapMode, blendMode)
REACHABLE(UEAnimationParam, ClipName, FadeLength, Weight, PlayTime, Cliptime, PlaySpeed, IsLoop, mode, queue)
REACHABLE(LDModelCompData, LoadPriority, State, StayType, mLastName, mName)
REACHABLE(UESkinData, mModelSkinData, mSkinPath, mSkinType)
REACHABLE(LDModelData, ListObjectComponent, mSkeleton, mVersion, mScale, OnFinishedCallBack, _ModelName)

// Only arguments are of this kind.
[[maybe_unused]] static const Type& kMixType = typeOf<UEActionMixType>();

MAKEABLE(LDModel)
MAKEABLE(LDModelData)
MAKEABLE(LDModelSkeleton)
MAKEABLE(LDModelSkin)
MAKEABLE(LDModelAttach)
MAKEABLE(LDModelDynCov)
MAKEABLE(UEModelAnimation)
MAKEABLE(UESkeletonData)
MAKEABLE(UESkinData)
MAKEABLE(LDEntityAnimationComponent)
MAKEABLE(UEAnimationParam, std::string)
MAKEABLE(LDModelAnimationClipData)

// A letter is a text to scripts.
static std::int32_t SpellOf(const std::string& letter) {
  const std::u16string units = QV::Utf16(letter);
  return units.empty() ? 0 : UELogicActionBarMan::GetSpellByOneChar(units.front());
}
static const Operation kSpellOf = callable<&SpellOf>("Lodra.UELogicActionBarMan.GetSpellByOneChar");

}  // namespace Lodra
