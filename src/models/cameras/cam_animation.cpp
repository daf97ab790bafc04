/*
 * Queues camera clips and turns the one that plays into a position and direction for the camera.
 * PlayCamAnimation fills the queue, and each later Tick either follows the running clip or starts
 * the next one. A clip with a RelativeObject moves a separate object, whose pose is then placed
 * around the target's position and heading.
 */
#include "models/cameras/cam_animation.h"

#include "models/cameras/cam_ctrl_mgr.h"
#include "models/objects/object_animation.h"

namespace Lodra {
namespace {

Object* Root() { return CamCtrlMgr::haveInstance() ? CamCtrlMgr::Get()->GetCamera().CameraMain() : nullptr; }

}  // namespace

CamAnimPlay::CamAnimPlay() {}

Object* CamAnimPlay::GetCamAnimPlayObj() const {
  if (!RelativeObject || !CamCtrlMgr::haveInstance()) return Root();
  return CamCtrlMgr::Get()->GetCamera().GetEntityRelativeObj();
}

LDCamAnimPlay::LDCamAnimPlay() {}

Object* LDCamAnimPlay::GetCamAnimPlayObj() const { return Root(); }

void CamAnimPlay::PlayAnim(bool restart) {
  if (!AnimPathName.empty())
    LDObjectAnimation::PlayAnimByPathName(AnimPathName, GetCamAnimPlayObj(), restart);
}

void CamAnimPlay::StopAnim() {
  if (!AnimPathName.empty()) LDObjectAnimation::StopAnimByPathName(AnimPathName, GetCamAnimPlayObj());
}

bool CamAnimPlay::IsAnimPlaying() const {
  return LDObjectAnimation::IsAnimationPlay(GetCamAnimPlayObj(), AnimPathName);
}

// Does not stop the clip. StopAnim needs the path that is cleared here, so it has to be called
// first.
void CamAnimPlay::Reset() {
  RelativeObject = nullptr;
  AnimPathName.clear();
}

void CamAnimPlay::GetCamPosDir(Vec3& pos, Vec3& dir) const {
  if (!IsAnimPlaying()) return;
  if (!RelativeObject) {
    pos = Root()->position();
    dir = Root()->forward();
    return;
  }
  const Object* moved = GetCamAnimPlayObj();
  // Only the turn about the y axis counts, so a tilted target does not tip the view. With the
  // target at (10, 0, 5), turned half way round, a moved object at (0, 1, 2) gives (10, 1, 3).
  const Quat heading = Quat::Euler(0, RelativeObject->ObjTransform()->rotation().ToEuler().y, 0);
  pos = RelativeObject->GetPos() + heading * moved->position();
  dir = (heading * moved->forward()).Normalized();
}

// --- AnimCamCtrl

AnimCamCtrl::AnimCamCtrl() : CameraCtrl(CTRL_TYPE::ANIM) {}

void AnimCamCtrl::PlayCamAnimation(const std::vector<std::string>& lstAni,
                                   const std::shared_ptr<LDObject>& obj, bool reset, bool showcover,
                                   bool hideelse) {
  PATCHABLE(AnimCamCtrl::PlayCamAnimation, lstAni, maybe(obj), reset, showcover, hideelse);
  if (lstAni.empty()) return;
  if (reset) Reset();
  for (const std::string& path : lstAni) {
    CamAnimPlay& play = mQueAnimation.emplace_back();
    play.AnimPathName = path;
    play.RelativeObject = obj;
    play.ShowCoverDlg = showcover;
    play.HideElsePlayer = hideelse;
  }
  if (const Object* root = Root()) {  // stays there until the first clip starts
    SetPos(root->position());
    SetDir(root->forward());
  }
}

bool AnimCamCtrl::Reset() {
  CameraCtrl::Reset();
  ShowCamCover(false);
  mQueAnimation.clear();
  // Must come before mCurCameraAni is emptied, because the clip's path is needed to stop it.
  StopCurAnim();
  mCurCameraAni.reset();
  return true;
}

void AnimCamCtrl::Tick(std::uint32_t deltime) {
  if (!Root()) return;
  if (mCurCameraAni) {
    if (mCurCameraAni->IsAnimPlaying()) return Follow(*mCurCameraAni);
    mCurCameraAni.reset();
    ShowCamCover(false);
  }
  // A finished clip falls through to here, so the next one starts in the same tick and
  // CheckEndCamAni sees no gap between them.
  if (mQueAnimation.empty()) return;
  mCurCameraAni = mQueAnimation.front();
  mQueAnimation.pop_front();
  mCurCameraAni->PlayAnim(false);
  ShowCamCover(mCurCameraAni->ShowCoverDlg);
}

// Ignores the queue, so it is also true between PlayCamAnimation and the next Tick.
bool AnimCamCtrl::CheckEndCamAni() const { return !mCurCameraAni; }
bool AnimCamCtrl::HideElsePlayer() const { return mCurCameraAni && mCurCameraAni->HideElsePlayer; }
// Keeps mCurCameraAni, so the next Tick finds a clip that no longer plays and moves on.
void AnimCamCtrl::StopCurAnim() {
  if (mCurCameraAni) mCurCameraAni->StopAnim();
}
void AnimCamCtrl::ShowCamCover(bool show) {}

}  // namespace Lodra
