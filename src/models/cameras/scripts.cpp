// What scripts reach of the framework's cameras.
#include "engine/core/reachable.h"
#include "models/cameras/cam_ctrl_mgr.h"
#include "models/cameras/camera_actions.h"

namespace Lodra {

REACHABLE(CamCtrlMgr, IsDragging, mCurCamCtrl, mCamera, mAnimCamCtrl, mFreeCamCtrl, mGameCamCtrl,
          mHomeCamCtrl, mLoginCamCtrl, mLockViewAngleCamera, mFixedPositionCamCtrl, layerMask)
REACHABLE(CameraCtrl, CtrlType, mRotate, mTrans)
REACHABLE(GameCamCtrl, _lockParam, _defaultPitch, _defaultDistance, mAutoOrientMask, mDistanceCur,
          mDistanceDes, mIsAutoSetCamForFight, mIsLimitedByHostBuff, mIsLockCamForFight, mIsQuickRecover,
          mIsRecover, mPitch, mPitchDes, mViewPos, mYaw, mYawDes, mCameraRotationSpeed, mCamOffsetSpeed)
REACHABLE(GameCamCtrl::LockParam, cnt, pos)
REACHABLE(FreeCamCtrl, mPitch, mYaw)
REACHABLE(HomeCamCtrl, mPitch, mYaw, state)
REACHABLE(LoginCamCtrl, mWatchState)
REACHABLE(LockViewAngleCamera, mPos, mDir, mLastPos, mLastDir)
REACHABLE(CamAnimPlay, AnimPathName, HideElsePlayer, RelativeObject, ShowCoverDlg)
REACHABLE(ActionBase, LocalTime, PlayTriggerTime, mTriggered)

}  // namespace Lodra
