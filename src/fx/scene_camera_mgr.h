// The camera of the game's scene. It follows the character that the player controls, never looks beyond the room, and
// does what event scripts ask of it.
//
// It looks along +z at the room's plane, which lies QVConfig::mapZ away. Moving it back shows more.
#pragma once

#include <optional>
#include <set>

#include "data/story/event_data.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/material.h"
#include "story/host/game_facade.h"

namespace QV {

class CameraBlackWhite;
class OutlinePostEffect;
class RoleCharacter;
class ShadowOnRolePostEffect;
class VirtualCamera;

NAMED_ENUM(ECameraMoveType, None = 0, Move)

class SceneCameraMgr : public SubMgr {
 public:
  // --- The rig, below "AllCamera"
  Ref<Object> mainCameraTrans, virtualCameraTrans, timeStopGo, invertCameraTrans;
  Ref<Camera> mainCamera, roleCamera, fxCamera, invertCamera;
  Ref<VirtualCamera> virtualCamera;  // drives the main camera
  Ref<OutlinePostEffect> outlinePostEffect;
  Ref<ShadowOnRolePostEffect> shadowOnRolePostEffect;
  Ref<CameraBlackWhite> comic;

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
  void MoveByTarget(Vec3 targetPos, float seconds);  // at once when `seconds` is 0
  void Arrive();

  // --- Following somebody
  void SetBind(int characterId, RoleCharacter* role);  // finds the role by its id when none is given
  void SetUnBind();

  // --- The look of a room. All of it is drawn in one pass.
  void OpenScreenCircle(float size, float smooth);  // dark corners
  void CloseScreenCircle();
  void OpenSaturation(float brightness, float saturation, float contrast);
  void CloseSaturation();
  void OpenFilmColor();
  void CloseFilmColor();
  void OpenShadow();  // the room's shade falls on people too
  void CloseShadow();
  void CloseMapEffect();  // closes all of these

  // --- Effects
  void FlatView();  // black bars slide in above and below
  void UnFlatView();
  // Effects of event scripts, each a row in screen_effects.cpp. They stay until they are closed.
  // currentOperationList has the operations that opened them.
  std::vector<std::shared_ptr<CameraOperation>> currentOperationList;
  void OpenEffect(const std::shared_ptr<CameraOperation>& operation);
  void CloseEffect(ECameraEffect effect);
  void OpenBlur();  // blurs the scene behind a screen
  void CloseBlur();
  void ShowEdges(const Color& color);  // for the next picture only; colours of several callers mix
  // Stopped time, like a printed page: whatever is gray gets dots, from the middle outwards. Colours stay.
  void OpenTimeStop();
  void CloseTimeStop();
  void OpenComic();
  void CloseComic();

  SceneCameraMgr();
  ~SceneCameraMgr() override;
  void OnAwake() override;
  void OnUpdate() override;
  void OnFixedUpdate() override;

 private:
  void SetCameraRange(float posZ, bool setStretch);
  void HandleHero();
  void HandleMove();

  void BindLooks();
  void Show(const std::string& part, bool on);
  void Arrange();
  void MoveBars();
  void FadeBlur();
  std::set<std::string> parts;  // the effects over the picture now
  std::shared_ptr<Material> screen = std::make_shared<Material>(), blur = std::make_shared<Material>("blur");
  std::set<ECameraEffect> effectCompDic;
  bool blurMovie = false;
  Color edges{0, 0, 0, 0};
  float bars = 0, barsTarget = 0;  // height of each bar, as a share of the screen's
  float movieBlur = 0;
  std::optional<float> blurNext;   // next strength of the movie blur; empty once it stays
  float blurTo = 0, blurTime = 0;  // its final strength, and the time since the last change
  Vec3 MoveVect3;
  float costTime = 0, now = 0;
  bool isStop = false;
  float cameraZ = 0, offsetCameraZ = 0, minStretchZ = 0;
  float cameraQx = 0, cameraQy = 0;  // half the width and height that it sees of the plane
  float minX = 0, maxX = 0, minY = 0, maxY = 0;
};

}  // namespace QV
