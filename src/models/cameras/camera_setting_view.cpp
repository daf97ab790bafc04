/*
 * Sets up and drives the camera manager for one object, which is also the camera's target. OnStart
 * finds or creates the manager, registers the object, chooses the controller and hands over the
 * main camera. OnUpdate then moves the object, passes on changed settings and updates the manager,
 * in that order. The texts pos and rot carry camera values between getPara, ApplyPara and the lock
 * controller.
 */
#include "models/cameras/camera_setting_view.h"

#include "engine/assets/template.h"
#include "engine/core/run.h"
#include "engine/core/world.h"
#include "engine/input/input.h"
#include "framework/math/math_util.h"

namespace Lodra {

namespace {

const CanBeEmpty kOptional(CameraSettingView::description(), {"descText", "image"});

// Also serves as the state of the help: F1 shows the whole text only when the label holds exactly
// this hint.
constexpr const char* kHint = "F1 Help";
constexpr const char* kHelp =
    "摄像机参数设置：\n"
    "选择场景中CameraTarget,查看CameraSettingView脚本。\n"
    "CameraType:摄像机类型,目前仅支持Lock和Game类型\n"
    "IsMoving:控制人物是否自动移动\n"
    "MoveSpeed:移动速度\n"
    "IsAutoRotate：是否自动旋转\n"
    "RotateSpeed：旋转速度\n"
    "Cp/DefaultPitch:俯仰参数(仅Game类型)\n"
    "Cp/DefaultDistance:摄像机离人物距离(仅Game类型)\n"
    "Cp/DefaultmCameraRotationSpeed;水平旋转跟随速度(仅Game类型)\n"
    "Pos:输出摄像机相对位置(仅Lock类型)\n"
    "Rot:输出摄像机相对旋转角(仅Lock类型)\n";

std::shared_ptr<CamCtrlMgr> ownManager;  // null when another manager was there before
const PerRun managerPerRun(ownManager);

std::string ShowVector(Vec3 v) {
  char text[96];
  // One decimal is kept, so 1.26 is stored as 1.3. snprintf cuts a text that is too long for the
  // buffer.
  std::snprintf(text, sizeof text, "%.1f, %.1f, %.1f", v.x, v.y, v.z);
  return text;
}

}  // namespace

void CameraSettingView::OnStart() {
  // Without this the first update would see a change of type and switch again.
  lastCameraType = CameraType;
  if (!CamCtrlMgr::haveInstance()) ownManager = std::make_shared<CamCtrlMgr>();
  CamCtrlMgr& manager = *CamCtrlMgr::Get();
  manager.init();
  manager.setCamTarget(this);
  manager.SetCurCamCtrl(CameraType, false);
  manager.Enabled(true);
  // Must come before the lock controller reads pos and rot below. Without a main camera both keep
  // the values they had.
  getPara();
  manager.GetCamera().SetCamera(engine::Camera::Main());
  if (CameraType == CTRL_TYPE::LOCK)
    manager.getLockViewAngleCamera().setCameraPos(GetVec3ByString(pos), GetVec3ByString(rot));
  ShowHelp(false);
}

// Also destroys the camera, which belongs to this scene.
void CameraSettingView::OnDestroy() {
  // Another target may have replaced this one; its registration and camera must then stay.
  if (!CamCtrlMgr::haveInstance() || CamCtrlMgr::Get()->GetCamTarget() != this) return;
  CamCtrlMgr::Get()->setCamTarget(nullptr);
  CamCtrlMgr::Get()->GetCamera().SetCamera(nullptr);
}

void CameraSettingView::OnUpdate() {
  if (!CamCtrlMgr::haveInstance()) return;
  CamCtrlMgr& manager = *CamCtrlMgr::Get();
  if (_isMoving) object().SetPosition(object().position() + kWorldForward * (FrameTime() * _moveSpeed));
  if (CameraType != lastCameraType) Switch(CameraType);
  // Edits of _cp show at once this way. GameCamCtrl::setCamPara also sets the pitch and the wanted
  // distance, so a vertical drag or a zoom does not last while _cp has a value.
  if (_cp) manager.setCamPara(*_cp);
  manager.update(FrameTime());
  // Stored after the update, so that during it GetPos() - GetLastPos() is the step of this frame.
  // Stored earlier, the step would be zero and the game camera would use GetDir instead.
  lastPos = GetPos();

  if (input::Released("G")) getPara();
  if (input::Released("H")) ApplyPara();
  if (input::Released("F1")) ShowHelp(descText && descText->text == kHint);

  if (!_isAutoRotate) return;
  if (CameraType == CTRL_TYPE::GAME && _isMoving)
    object().SetRotation({});
  else
    object().SetRotation(object().rotation() * Quat::Euler(0, _rotateSpeed, 0));
}

CameraCtrl* CameraSettingView::Switch(CTRL_TYPE type) {
  // Setting both keeps OnUpdate from switching a second time.
  CameraType = lastCameraType = type;
  CamCtrlMgr::Get()->SetCurCamCtrl(type, true);
  CameraCtrl* now = CamCtrlMgr::Get()->GetCurCameraCtrl();
  if (now) now->Cut();
  return now;
}

void CameraSettingView::StartController(CTRL_TYPE type) {
  const Object* root = CamCtrlMgr::haveInstance() ? CamCtrlMgr::Get()->GetMainCamTransform() : nullptr;
  if (!root) return;
  // Read before the switch, while the transform still shows the view of the old controller.
  const Vec3 place = root->position(), sight = root->forward();
  CameraCtrl* now = Switch(type);
  if (!now) return;
  // The game controller calculates its position from the target in its ticks, so a position handed
  // to it would not last.
  if (type != CTRL_TYPE::GAME && type != CTRL_TYPE::LOCK) {
    now->SetPos(place);
    now->SetDir(sight);
    now->Cut();
  }
  if (AnimCamCtrl* player = CamCtrlMgr::Get()->GetCurCtrlAsAnim())
    player->PlayCamAnimation({clip}, nullptr, true, false, false);
  if (auto* login = dynamic_cast<LoginCamCtrl*>(now)) {
    const auto watch = std::make_shared<LoginCamCtrl::WatchParam>();
    watch->CamAnim = std::make_shared<CamAnimPlay>();
    watch->CamAnim->AnimPathName = clip;
    // Behind and above the target, looking along the world's forward: a target at (10, 0, 5) is
    // watched from (10, 1.5, 2).
    watch->CamPos = GetPos() + Vec3{0, 1.5f, -3};
    watch->CamDir = kWorldForward;
    login->StartWatch(watch);
  }
}

void CameraSettingView::getPara() {
  const auto* camera = engine::Camera::Main();
  if (!camera) return;
  pos = ShowVector(camera->object().position());
  rot = ShowVector(camera->object().rotation().ToEuler());
  Log("pos = " + pos);
  Log("rotation = " + rot);
}

void CameraSettingView::ApplyPara() {
  const auto* camera = engine::Camera::Main();
  if (!camera) return;
  const Quat turn = object().rotation();
  // Here pos counts from this object and turns with it: for an unrotated object at (10, 0, 0),
  // "0.0, 2.0, -4.0" puts the camera at (10, 2, -4).
  camera->object().SetPosition(GetPos() + turn * GetVec3ByString(pos));
  // Only the direction of rot is used; the world's up replaces its roll.
  camera->object().SetRotation(
      Quat::Look(turn * Quat::Euler(GetVec3ByString(rot)) * kWorldForward, kWorldUp));
}

void CameraSettingView::ShowHelp(bool whole) {
  if (!descText) return;
  descText->text = whole ? kHelp : kHint;
  if (image) image->SetActive(whole);
}

Vec3 CameraSettingView::GetVec3ByString(const std::string& p_sVec3) {
  return MathUtil::GetVec3ByString(p_sVec3);
}

Vec3 CameraSettingView::Parse(const std::string& name) {
  std::string numbers = name;
  // Accepts the form with brackets too: "(1, 2, 3)" becomes "1, 2, 3".
  std::erase_if(numbers, [](char c) { return c == '(' || c == ')'; });
  return MathUtil::ToVector3(numbers);
}

// --- The camera's target

Vec3 CameraSettingView::GetPos() { return object().position(); }
Vec3 CameraSettingView::GetDir() { return object().forward(); }
bool CameraSettingView::LockingFace() { return false; }
// True even when _isMoving is off. The game camera follows the yaw of a moving target only, and
// without a step it uses GetDir, so it can also follow the automatic rotation.
bool CameraSettingView::IsMoving() { return true; }
float CameraSettingView::GetMoveSpeed() { return _moveSpeed; }
Vec3 CameraSettingView::GetLastPos() { return lastPos; }
Vec3 CameraSettingView::GetVelocity() { return {}; }

}  // namespace Lodra
