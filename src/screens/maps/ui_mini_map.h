// The small map beside the game: the room's name, the time of day, and the room around the hero, seen from farther away
// by a camera of its own. It stays open during the whole game; notifications show, hide and update it.
#pragma once

#include "data/enums/names.h"
#include "engine/ui/label.h"
#include "engine/ui/picture.h"
#include "ui/screen/ui_base.h"

namespace QV {

class OverFight;

NAMED_ENUM(EMiniMapMode, mini = 0, mid, large, window)

class UIMiniMap : public UIBase {
 public:
  EMiniMapMode miniMapMode = EMiniMapMode::mid;
  Ref<Label> mapName, timePriod;
  float cityRate = 0.4f, roomRate = 0.4f;  // scales of the map: with a camera, and before it has one
  float mobileScale = 2;                   // scale in touch mode
  int textureWidth = 960;
  int downSample = 1;  // how often the picture's resolution is halved
  Ref<Object> mapCenter, mapParent;
  RECORD(UIMiniMap, miniMapMode, mapName, timePriod, cityRate, roomRate, mobileScale, textureWidth,
         downSample, mapCenter, mapParent)

  Dictionary<std::uint32_t, std::string> mapDic;  // names of maps
  Ref<Object> miniMapTrans;
  Ref<Camera> minimapCamera;  // exists until the next room, or until the screen closes
  std::shared_ptr<Texture> renderTexture;

  void Init(const Value::List& data) override;
  void InitMobile() override;
  void OnUpdate() override;
  void OnClosed() override;

  OverFight& Part();  // hides the map for named reasons
  void DisplayMap(bool flag);
  void UpdateMapName();
  void UpdateTimePeriod();
  void ChangeMapSize();  // folds the map away, or unfolds it
  void LoadMiniMap();    // called in a new room
  void ResetCameraRange();
  Vec3 LimitPosition(float x, float y, float z) const;  // limits a position to what the room allows

  static float CameraDistance(EGameMap map);  // the camera's z in that room

 private:
  void InstanceMap();
  void CameraMap();
  void ReleaseCamera();
  Token listening_;  // to changes of language
  float minX = 0, maxX = 0, minY = 0, maxY = 0;
};

}  // namespace QV
