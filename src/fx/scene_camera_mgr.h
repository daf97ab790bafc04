// The camera of the game's scene. It follows the character that the player controls, never looks beyond the room, and
// does what event scripts ask of it.
//
// It looks along +z at the room's plane, which lies QVConfig::mapZ away. Moving it back shows more.
#pragma once

#include "data/story/event_data.h"
#include "engine/graphics/camera.h"
#include "story/host/game_facade.h"

namespace QV {

class RoleCharacter;
class VirtualCamera;

NAMED_ENUM(ECameraMoveType, None = 0, Move)

class SceneCameraMgr : public SubMgr {
 public:
  // --- The rig, below "AllCamera"
  Ref<Object> mainCameraTrans, virtualCameraTrans, timeStopGo, invertCameraTrans;
  Ref<Camera> mainCamera, roleCamera, fxCamera, invertCamera;
  Ref<VirtualCamera> virtualCamera;  // drives the main camera

  // --- Place
  void SetCameraPos(Vec3 pos, bool checkLimit);
  Vec3 LimitCameraPos(Vec3 cameraPos);
  void ResetCameraRange();  // for the room that was just loaded
  bool IsInView(Vec3 worldPos) const;
  Vec3 RadomWordPosInView() const;

  // --- Moves of event scripts; until one ends the camera follows nobody
  ECameraMoveType moveType = {};
  void MoveBySpeed(Vec3 mov, float seconds);
  void MoveByDistance(Vec3 mov, float seconds);
  void MoveByTarget(Vec3 targetPos, float seconds);  // at once without a time
  void Arrive();

  // --- Following somebody
  void SetBind(int characterId, RoleCharacter* role);  // by his number when no role is given
  void SetUnBind();

  // --- Effects
  void OpenEffect(const std::shared_ptr<CameraOperation>& operation);
  void CloseEffect(const std::shared_ptr<CameraOperation>& operation);
  void CloseMapEffect();
  void FlatView();  // black bars above and below
  void UnFlatView();
  void OpenBlur();  // behind a screen
  void CloseBlur();
  // Stopped time, like a printed page: whatever is gray gets dots, from the middle outwards. Colours stay.
  void OpenTimeStop();
  void CloseTimeStop();

  SceneCameraMgr();
  void OnAwake() override;
  void OnUpdate() override;
  void OnFixedUpdate() override;

 private:
  void SetCameraRange(float posZ, bool setStretch);
  void HandleHero();
  void HandleMove();

  std::shared_ptr<Material> blurMovie, comic;
  Vec3 MoveVect3;
  float costTime = 0, now = 0;
  bool isStop = false;
  float cameraZ = 0, offsetCameraZ = 0, minStretchZ = 0;
  float cameraQx = 0, cameraQy = 0;  // half of what it sees of the plane
  float minX = 0, maxX = 0, minY = 0, maxY = 0;
};

}  // namespace QV
