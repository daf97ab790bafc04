#include "models/cameras/cam_animation.h"

#include "models/cameras/cam_ctrl_mgr.h"
#include "models/objects/object_animation.h"

namespace Lodra {
namespace {

Object* Root() { return CamCtrlMgr::haveInstance() ? CamCtrlMgr::Get()->GetCamera().CameraMain() : nullptr; }

}  // namespace

CamAnimPlay::CamAnimPlay() { PATCHABLE_NEW(CamAnimPlay); }

Object* CamAnimPlay::GetCamAnimPlayObj() const {
  PATCHABLE(CamAnimPlay::GetCamAnimPlayObj);
  if (!RelativeObject || !CamCtrlMgr::haveInstance()) return Root();
  return CamCtrlMgr::Get()->GetCamera().GetEntityRelativeObj();
}

LDCamAnimPlay::LDCamAnimPlay() { PATCHABLE_NEW(LDCamAnimPlay); }

Object* LDCamAnimPlay::GetCamAnimPlayObj() const {
  PATCHABLE(LDCamAnimPlay::GetCamAnimPlayObj);
  return Root();
}

void CamAnimPlay::PlayAnim(bool restart) {
  PATCHABLE(CamAnimPlay::PlayAnim, restart);
  if (!AnimPathName.empty())
    LDObjectAnimation::PlayAnimByPathName(AnimPathName, GetCamAnimPlayObj(), restart);
}

void CamAnimPlay::StopAnim() {
  PATCHABLE(CamAnimPlay::StopAnim);
  if (!AnimPathName.empty()) LDObjectAnimation::StopAnimByPathName(AnimPathName, GetCamAnimPlayObj());
}

bool CamAnimPlay::IsAnimPlaying() const {
  PATCHABLE(CamAnimPlay::IsAnimPlaying);
  return LDObjectAnimation::IsAnimationPlay(GetCamAnimPlayObj(), AnimPathName);
}

void CamAnimPlay::Reset() {
  PATCHABLE(CamAnimPlay::Reset);
  RelativeObject = nullptr;
  AnimPathName.clear();
}

void CamAnimPlay::GetCamPosDir(Vec3& pos, Vec3& dir) const {
  PATCHABLE(CamAnimPlay::GetCamPosDir, &pos, &dir);
  if (!IsAnimPlaying()) return;
  if (!RelativeObject) {
    pos = Root()->position();
    dir = Root()->forward();
    return;
  }
  const Object* moved = GetCamAnimPlayObj();
  const Quat heading = Quat::Euler(0, RelativeObject->ObjTransform()->rotation().ToEuler().y, 0);
  pos = RelativeObject->GetPos() + heading * moved->position();
  dir = (heading * moved->forward()).Normalized();
}

// --- AnimCamCtrl

AnimCamCtrl::AnimCamCtrl() : CameraCtrl(CTRL_TYPE::ANIM) { PATCHABLE_NEW(AnimCamCtrl); }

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
  if (const Object* root = Root()) {  // where it stands until the first clip moves it
    SetPos(root->position());
    SetDir(root->forward());
  }
}

bool AnimCamCtrl::Reset() {
  PATCHABLE(AnimCamCtrl::Reset);
  CameraCtrl::Reset();
  ShowCamCover(false);
  mQueAnimation.clear();
  StopCurAnim();
  mCurCameraAni.reset();
  return true;
}

void AnimCamCtrl::Tick(std::uint32_t deltime) {
  PATCHABLE(AnimCamCtrl::Tick, deltime);
  if (!Root()) return;
  if (mCurCameraAni) {
    if (mCurCameraAni->IsAnimPlaying()) return Follow(*mCurCameraAni);
    mCurCameraAni.reset();
    ShowCamCover(false);
  }
  if (mQueAnimation.empty()) return;
  mCurCameraAni = mQueAnimation.front();
  mQueAnimation.pop_front();
  mCurCameraAni->PlayAnim(false);
  ShowCamCover(mCurCameraAni->ShowCoverDlg);
}

bool AnimCamCtrl::CheckEndCamAni() const {
  PATCHABLE(AnimCamCtrl::CheckEndCamAni);
  return !mCurCameraAni;
}
bool AnimCamCtrl::HideElsePlayer() const {
  PATCHABLE(AnimCamCtrl::HideElsePlayer);
  return mCurCameraAni && mCurCameraAni->HideElsePlayer;
}
void AnimCamCtrl::StopCurAnim() {
  PATCHABLE(AnimCamCtrl::StopCurAnim);
  if (mCurCameraAni) mCurCameraAni->StopAnim();
}
void AnimCamCtrl::ShowCamCover(bool show) { PATCHABLE(AnimCamCtrl::ShowCamCover, show); }

}  // namespace Lodra
