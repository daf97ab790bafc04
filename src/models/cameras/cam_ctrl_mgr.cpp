/*
 * Runs the current camera controller and copies its position and direction to the camera's root on
 * every tick. Input notifications become commands, which pack their values into messages;
 * ProcessMessage then hands these to a controller. When the clip controller has nothing left to
 * play, control goes back to the game controller. The static wall checks work apart from this loop
 * and rely on the near plane's size, which SetCollisionPara must store beforehand.
 */
#include "models/cameras/cam_ctrl_mgr.h"

#include "app/host/game.h"
#include "engine/physics/mesh_collider.h"
#include "framework/event_types.h"
#include "framework/math/math_util.h"

namespace Lodra {

using QV::LDMsgType;
using QV::QVEventType;

// mMainCamTrans is taken from mCamera, so mCamera has to stay declared before it in the class.
CamCtrlMgr::CamCtrlMgr() : mMainCamTrans(mCamera.CameraMain()) {
  // Colliders on these two layers never block the camera. The mask is static, but clearing bits
  // twice changes nothing, so constructing another manager does no harm.
  layerMask &= ~(LayerMask("Player") | LayerMask("UI"));
}

void CamCtrlMgr::init() {
  // Done even without a game. OnJumpToInstance and SwichTarget enable the camera again.
  Enabled(false);
  Game* game = Game::Get();
  if (!game) return;
  game->RegisterCommand<CamRotateCommand>(QVEventType::CAM_ROTATE);
  game->RegisterCommand<CamZoomingCommand>(QVEventType::CAM_ZOOMING);
  game->RegisterCommand<CamRotateEnd>(QVEventType::CAM_ROTATE_END);
  game->RegisterCommand<CamRotateBegin>(QVEventType::CAM_ROTATE_BEGIN);
}

// Mirrors init: a command registered there needs its removal here.
void CamCtrlMgr::shutdown() {
  Game* game = Game::Get();
  if (!game) return;
  game->RemoveCommand(QVEventType::CAM_ROTATE);
  game->RemoveCommand(QVEventType::CAM_ZOOMING);
  game->RemoveCommand(QVEventType::CAM_ROTATE_END);
  game->RemoveCommand(QVEventType::CAM_ROTATE_BEGIN);
}

// The controllers count in whole milliseconds, so 0.5 seconds becomes 500.
void CamCtrlMgr::update(float deltaTime) { Tick(Milliseconds(deltaTime)); }

bool CamCtrlMgr::Tick(std::uint32_t deltime) {
  if (mCurCamCtrl) {
    mCurCamCtrl->Tick(deltime);
    ApplyCamTrans(mCurCamCtrl->Pos(), mCurCamCtrl->Dir());
  }
  // Has to follow the controller's tick, which starts the first queued clip; checked earlier, a
  // freshly filled queue would look finished. The camera keeps the pose applied above, and the
  // game controller places it from the next tick on.
  if (GetCurCtrlAsAnim() && mAnimCamCtrl.CheckEndCamAni()) SetCurCamCtrl(CTRL_TYPE::GAME, false);
  mCamera.Tick(deltime);
  return true;
}

void CamCtrlMgr::ApplyCamTrans(Vec3 pos, Vec3 dir) {
  if (!mMainCamTrans) return;
  mMainCamTrans->SetPosition(pos);
  mMainCamTrans->SetRotation(Quat::Look(dir, kWorldUp));
}

// --- The current controller

CameraCtrl* CamCtrlMgr::Find(CTRL_TYPE type) {
  // A new controller must be added to this list, or SetCurCamCtrl cannot select it. A type that
  // matches none, such as INVALID, gives null.
  for (CameraCtrl* ctrl :
       std::initializer_list<CameraCtrl*>{&mAnimCamCtrl, &mFreeCamCtrl, &mGameCamCtrl, &mHomeCamCtrl,
                                          &mLoginCamCtrl, &mLockViewAngleCamera, &mFixedPositionCamCtrl})
    if (ctrl->CtrlType == type) return ctrl;
  return nullptr;
}

void CamCtrlMgr::SetCurCamCtrl(CTRL_TYPE type, bool isReset) {
  CameraCtrl* next = Find(type);
  if (!next) {
    mCurCamCtrl = nullptr;
    return;
  }
  // The cleanup runs only on a real change. Leaving the clip controller empties its queue, so old
  // clips do not resume when it is selected again.
  if (next != mCurCamCtrl) {
    if (mCurCamCtrl == &mLoginCamCtrl) mLoginCamCtrl.EndCurWatch();
    if (mCurCamCtrl == &mAnimCamCtrl) mAnimCamCtrl.Reset();
    mCurCamCtrl = next;
  }
  // For the clip controller this also clears the queue, so clips must be queued after a call with
  // isReset, not before.
  if (isReset) next->Reset();
}

CameraCtrl* CamCtrlMgr::GetCurCameraCtrl() const { return mCurCamCtrl; }
AnimCamCtrl* CamCtrlMgr::GetCurCtrlAsAnim() { return mCurCamCtrl == &mAnimCamCtrl ? &mAnimCamCtrl : nullptr; }
FreeCamCtrl* CamCtrlMgr::GetCurCtrlAsFree() { return mCurCamCtrl == &mFreeCamCtrl ? &mFreeCamCtrl : nullptr; }
HomeCamCtrl* CamCtrlMgr::GetCurCtrlAsHome() { return mCurCamCtrl == &mHomeCamCtrl ? &mHomeCamCtrl : nullptr; }
GameCamCtrl& CamCtrlMgr::GetGameCamCtrl() { return mGameCamCtrl; }
LockViewAngleCamera& CamCtrlMgr::getLockViewAngleCamera() { return mLockViewAngleCamera; }

LDCamera& CamCtrlMgr::GetCamera() { return mCamera; }
Object* CamCtrlMgr::GetMainCamTransform() const { return mMainCamTrans.get(); }
ICamTarget* CamCtrlMgr::GetCamTarget() const { return _camTarge; }
void CamCtrlMgr::setCamTarget(ICamTarget* player) { _camTarge = player; }
void CamCtrlMgr::Enabled(bool isEnable) { mCamera.Enabled(isEnable); }

// Does not choose another controller. Unless the caller does, the next Tick finds no clip and
// selects the game controller.
void CamCtrlMgr::StopCamAnimation() {
  if (GetCurCtrlAsAnim()) mAnimCamCtrl.Reset();
}

void CamCtrlMgr::OnJumpToInstance() {
  StopCamAnimation();
  SetCurCamCtrl(CTRL_TYPE::GAME, true);
  Enabled(true);
}

void CamCtrlMgr::SwichTarget() {
  StopCamAnimation();
  SetCurCamCtrl(CTRL_TYPE::GAME, false);
  mGameCamCtrl.Reset();
  Enabled(true);
}

void CamCtrlMgr::setCamPara(const CameraParameter& cp) {
  if (mCurCamCtrl) mCurCamCtrl->setCamPara(cp);
}

// Ticks at once with a nominal frame, so that the camera is moved now instead of at the next
// update.
void CamCtrlMgr::cut() {
  constexpr std::uint32_t kFrameMilliseconds = 33;
  if (mCurCamCtrl) mCurCamCtrl->Cut();
  Tick(kFrameMilliseconds);
}

// Only a rotation goes to the current controller. The other messages go to a fixed one, so a zoom
// reaches the game controller even while a clip plays. The result is true for unknown messages
// too.
bool CamCtrlMgr::ProcessMessage(const LDMsg& msg) {
  switch (msg.id) {
    case LDMsgType::MSG_CAM_ROTATE:
      if (mCurCamCtrl) mCurCamCtrl->OnCamRotate(msg);
      break;
    case LDMsgType::MSG_CAM_ZOOMING:
      mGameCamCtrl.OnCamZooming(msg);
      break;
    case LDMsgType::MSG_CAM_QUICKRECOVER:
      mGameCamCtrl.OnQuickRecover(msg.param1 != 0, msg.param2 != 0);
      break;
    case LDMsgType::MSG_CAM_PUSH:
      mFreeCamCtrl.OnCameraPush(msg);
      break;
    case LDMsgType::MSG_CAM_HOME_MOVE:
      mHomeCamCtrl.OnCameraPush(msg);
      break;
    default:
      break;
  }
  return true;
}

// --- Walls

namespace {

// Returns the first collider between the two points, unless it is the player.
std::optional<SpaceHit> FindObstacle(Vec3 from, Vec3 to, std::uint32_t layers) {
  auto hit = CastLine(from, to, layers);
  if (hit && hit->collider->object().tag == "Player") hit.reset();
  return hit;
}

}  // namespace

void CamCtrlMgr::SetCollisionPara() {
  const auto* camera = engine::Camera::Main();
  if (!camera) return;
  halfFieldOfView = MathUtil::DegreeToRadian(camera->fieldOfView * 0.5f);
  planeAspect = camera->Aspect();
  halfPlaneHeight = camera->near * std::tan(halfFieldOfView);
  halfPlaneWidth = halfPlaneHeight * planeAspect;
}

// Gives the corners as if the camera stood at pos with its present rotation.
CamCtrlMgr::ClipPlaneVertexes CamCtrlMgr::GetClipPlaneAt(Vec3 pos) {
  const auto* camera = engine::Camera::Main();
  if (!camera) return {};
  const Vec3 right = camera->object().right() * halfPlaneWidth, up = camera->object().up() * halfPlaneHeight;
  const Vec3 middle = pos + camera->object().forward() * camera->near;
  return {middle - right + up, middle + right + up, middle - right - up, middle + right - up};
}

// Casts one line through the middle and four toward the near plane's corners, and keeps the
// shortest free distance. The middle line alone would miss a wall that only cuts into an edge of
// the view.
float CamCtrlMgr::CheckCameraClipPlane(Vec3 from, Vec3 to) {
  const Object* root = haveInstance() ? Get()->GetMainCamTransform() : nullptr;
  if (!root || !engine::Camera::Main()) return -1;
  float free = -1;
  if (const auto hit = FindObstacle(from, to, layerMask)) free = hit->distance;
  const Vec3 right = root->right() * halfPlaneWidth, up = root->up() * halfPlaneHeight;
  const ClipPlaneVertexes corners = GetClipPlaneAt(to);
  // Each offset must be paired with the corner on its own side, or the line would cross the view.
  const std::pair<Vec3, Vec3> casts[] = {{up - right, corners.UpperLeft},
                                         {up + right, corners.UpperRight},
                                         {-up - right, corners.LowerLeft},
                                         {right - up, corners.LowerRight}};
  for (const auto& [offset, corner] : casts) {
    const auto hit = FindObstacle(from + offset, corner, layerMask);
    // The test for -1 is needed because no distance is below it, so corner hits would be lost
    // whenever the middle is free. Subtracting the offset measures from the line's own start: with
    // from at (0, 0, 0), offset (1, 1, 0) and a hit at (1, 1, 4), the result is 4.
    if (hit && (free == -1 || hit->distance < free)) free = Distance(hit->point - offset, from);
  }
  return free;
}

// --- Commands

namespace {

// Sends to the manager registered with the game, or else to the singleton, as in the scene for tuning cameras.
void Send(const LDMsg& msg) {
  CamCtrlMgr* manager = Game::Get() ? Game::Get()->findObject<CamCtrlMgr>() : nullptr;
  if (!manager && CamCtrlMgr::haveInstance()) manager = CamCtrlMgr::Get();
  if (manager) manager->ProcessMessage(msg);
}

void SetDragging(bool dragging) try {
  CamCtrlMgr::Get()->IsDragging = dragging;
} catch (const std::runtime_error&) {
  // There is no manager, and the log says so.
}

}  // namespace

// Only sets the flag, which then stays true until CAM_ROTATE_END arrives; the turning itself comes
// from CamRotateCommand.
void CamRotateBegin::Execute(const Notification& notification) { SetDragging(true); }

void CamRotateCommand::Execute(const Notification& notification) {
  const Vec2 drag = notification.body.As<Vec2>();
  // The drag travels in fixed-point form, x in param1 and y in param2, so the receiving controller
  // must read it that way.
  Send({.id = LDMsgType::MSG_CAM_ROTATE,
        .param1 = MathUtil::FloatToFix16(drag.x),
        .param2 = MathUtil::FloatToFix16(drag.y)});
}

void CamRotateEnd::Execute(const Notification& notification) { SetDragging(false); }

void CamZoomingCommand::Execute(const Notification& notification) {
  Send({.id = LDMsgType::MSG_CAM_ZOOMING, .param1 = MathUtil::FloatToFix16(notification.body.As<float>())});
}

}  // namespace Lodra
