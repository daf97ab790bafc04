// What scripts reach of framework objects.
#include "engine/core/makeable.h"
#include "engine/core/reachable.h"
#include "models/objects/ld_object_mgr.h"
#include "models/objects/object_animation.h"
#include "models/objects/transform_move.h"

namespace Lodra {

REACHABLE(LDObject, BornInSight, BornStamp, ClassID, DistToCameraH, DistToHost, DistToHostH, GroundNormal,
          InfoChange, LoadTime, TouchRadius, UseGroundNormal, mCntLockFace, mCntObjScale, mCntPateText,
          mCntRotate, mCntTranslate, mGroundNormal, mHideCounter, mIDLockFaceTo, mIDSelTarget, mObjScale,
          mObjScaleEnd, mObjScaleStart, mQuatEnd, mQuatStart, mResReadyFlag, mRotate, mServerDir, mServerPos,
          mTransform, mTranslateEnd, mTranslateStart, mVisible, mGUID)
REACHABLE(BaseComponent, mEnable, LifeOver, Owner, mGUID)
REACHABLE(ComponentOperation, mListComponent)
REACHABLE(LDObjectResource, OnResLoaded, ResStatus, mObject, mPathName)
REACHABLE(SceneObjectResource, mSceneObject)
REACHABLE(Entity, ID, LoadType, DelayCreateTime, OnLoadResource, UpdateHeadName, Animation, MeshCollider,
          mAABB, mCallBackLst, mDirection, mLayer, mLocalPosition, mParent, mPosition, mRendererVisible,
          mRotation, mScale, mVisible)
REACHABLE(LDEntityMessageParam, LoadType, Path, IsAllLoaded, HangerName, LoadSuccess)
REACHABLE(LDObjectMgr, _objects, _objectsAddList_, _objectsRemoveList)
REACHABLE(LDObjectAnimation, _CacheLst, mPlayLst)
REACHABLE(LDAnimTemp, ClipName, ID, Obj, PathName)
REACHABLE(LDTransformMove, InUse, Parent, CurDir, CurPos, mTargetPos, mMinHeight, mNameHeight, mMoveTrans,
          mSpinTrans)

MAKEABLE(LDObject)
MAKEABLE(LDObjectMgr)
MAKEABLE(LDObjectResource)
MAKEABLE(SceneObjectResource)
MAKEABLE(Entity)
MAKEABLE(Entity, std::string)

}  // namespace Lodra
