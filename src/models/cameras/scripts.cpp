// What scripts reach of the framework's cameras.
#include "engine/core/makeable.h"
#include "engine/core/reachable.h"
#include "models/cameras/cam_ctrl_mgr.h"
#include "models/cameras/camera_actions.h"
#include "models/cameras/camera_setting_view.h"

namespace Lodra {

REACHABLE(LDCamera, mCamera, mEntityRelativeObj, mMainObj)
REACHABLE(CamCtrlMgr, IsDragging, mCurCamCtrl, mCamera, mAnimCamCtrl, mFreeCamCtrl, mGameCamCtrl,
          mHomeCamCtrl, mLoginCamCtrl, mLockViewAngleCamera, mFixedPositionCamCtrl, mMainCamTrans, _camTarge,
          halfFieldOfView, planeAspect, halfPlaneHeight, halfPlaneWidth, layerMask)
REACHABLE(CameraCtrl, CtrlType, mCntRotate, mCntTrans, mPosEnd, mPosStart, mQuatEnd, mQuaternion, mQuatStart,
          mRotate, mTrans)
REACHABLE(GameCamCtrl, _minDistance, _maxDistance, _zoomDistanceRate, _lookHeight, _camMinPitchSpeed,
          _camMaxPitchSpeed, _camMinYawSpeed, _camMaxYawSpeed, _minMovePitchAngle, _maxMovePitchAngleLow,
          _maxMovePitchAngleHigh, _cameraOffsetSpeed, _defaultmCameraRotationSpeed, _followCamSpeedMin,
          _lockParam, _RecoverParam, _defaultPitch, _defaultDistance, mAutoOrientMask, mDistanceCur,
          mDistanceDes, mIsAutoSetCamForFight, mIsLimitedByHostBuff, mIsLockCamForFight, mIsQuickRecover,
          mIsRecover, mPitch, mPitchDes, mQuickRecoverSpeed, mSkillCtrlCamOffsetSpeed, mViewPos, mYaw,
          mYawDes, mCameraRotationSpeed, mCamOffsetSpeed)
REACHABLE(GameCamCtrl::LockParam, cnt, pos)
REACHABLE(GameCamCtrl::RecoverParam, isValid, mDistanceDes, mPitchDes)
REACHABLE(FreeCamCtrl, CAM_MOVE_SPEED, mPitch, mYaw)
REACHABLE(HomeCamCtrl, CAM_MOVE_SPEED, limitMaxX, limitMaxZ, limitMinX, limitMinZ, mPitch, mYaw, state)
REACHABLE(LoginCamCtrl, mCurWatch, mWatchState)
REACHABLE(LockViewAngleCamera, mPos, mDir, mLastPos, mLastDir, cacheDis, cacheAngle)
REACHABLE(CamAnimPlay, AnimPathName, HideElsePlayer, RelativeObject, ShowCoverDlg)
REACHABLE(ActionBase, LocalTime, PlayTriggerTime, mTriggered)
REACHABLE(CameraAnimationAction, Pos, RelativeObj, RotWithM, _mainCamTrans, _quaternion, HeroObj,
          mCurCameraAni, mQueAnimation, RelativeP)
REACHABLE(LoginCamCtrl::WatchParam, CamAnim, CamDir, CamPos)
REACHABLE(LDMsg, id, param1, param2, param3, param4, subID)
REACHABLE(AnimCamCtrl, mCurCameraAni, mQueAnimation)
REACHABLE(CameraSettingView, lastPos, lastCameraType)

MAKEABLE(LDMsg)
MAKEABLE(CamCtrlMgr)
MAKEABLE(CamAnimPlay)
MAKEABLE(LDCamAnimPlay)
MAKEABLE(CameraAnimationAction)
MAKEABLE(CameraShakeAction)
MAKEABLE(LoginCamCtrl::WatchParam)

}  // namespace Lodra
