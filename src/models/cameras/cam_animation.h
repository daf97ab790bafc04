// Clips that move the camera, one after another.
#pragma once

#include <deque>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "models/cameras/camera_ctrl.h"
#include "models/objects/ld_object.h"

namespace Lodra {

// One clip, relative to the world's origin and forward axis or, if set, to RelativeObject.
class CamAnimPlay {
 public:
  CamAnimPlay();
  virtual ~CamAnimPlay() = default;

  std::string AnimPathName;
  bool HideElsePlayer = false;
  std::shared_ptr<LDObject> RelativeObject;
  bool ShowCoverDlg = false;

  virtual Object* GetCamAnimPlayObj() const;  // the object that the clip moves; null without a camera
  void PlayAnim(bool restart);
  void StopAnim();
  bool IsAnimPlaying() const;
  void Reset();
  void GetCamPosDir(Vec3& pos, Vec3& dir) const;  // changes nothing unless the clip plays
};

// Always moves the camera's root.
class LDCamAnimPlay : public CamAnimPlay {
 public:
  LDCamAnimPlay();
  Object* GetCamAnimPlayObj() const override;
};

// Plays a queue of clips. After the last one, the manager returns to the game camera.
class AnimCamCtrl : public CameraCtrl {
 public:
  AnimCamCtrl();

  // An empty list changes nothing. `reset` first ends the current clip and clears the queue.
  void PlayCamAnimation(const std::vector<std::string>& lstAni, const std::shared_ptr<LDObject>& obj,
                        bool reset, bool showcover, bool hideelse);
  bool Reset() override;
  void Tick(std::uint32_t deltime) override;
  bool CheckEndCamAni() const;
  bool HideElsePlayer() const;  // true when the clip hides the other players
  void StopCurAnim();           // the next one follows
  void ShowCamCover(bool show);

 private:
  std::optional<CamAnimPlay> mCurCameraAni;
  std::deque<CamAnimPlay> mQueAnimation;
};

}  // namespace Lodra
