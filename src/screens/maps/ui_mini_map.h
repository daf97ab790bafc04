// The small map beside the game: the room's name, the time of day, and the room around the hero, which a camera of its own
// sees from further away. It stays open as long as the game goes on; notifications show, hide and renew it.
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
  float cityRate = 0.4f, roomRate = 0.4f;  // sizes of the picture: with a camera, and before there is one
  float mobileScale = 2;                   // for fingers
  int textureWidth = 960;
  int downSample = 1;  // halvings of the picture's resolution
  RECORD(UIMiniMap, miniMapMode, mapName, timePriod, cityRate, roomRate, mobileScale, textureWidth,
         downSample)

  Dictionary<std::uint32_t, std::string> mapDic;  // names of maps
  Ref<Object> mapCenter, mapParent, miniMapTrans;
  Ref<Camera> minimapCamera;  // lives until the next room or until the screen closes
  std::shared_ptr<Texture> renderTexture;

  void Init(const Value::List& data) override;
  void InitMobile() override;
  void OnUpdate() override;
  void OnClosed() override;

  OverFight& Part();  // itself, as others hide it
  void DisplayMap(bool flag);
  void UpdateMapName();
  void UpdateTimePeriod();
  void ChangeMapSize();  // there or not
  void LoadMiniMap();    // another room
  void ResetCameraRange();
  Vec3 LimitPosition(float x, float y, float z) const;  // the camera sees nothing beyond the room

  static float CameraDistance(EGameMap map);  // where on z it stands

 private:
  void InstanceMap();
  void CameraMap();
  void ReleaseCamera();
  Token listening_;  // to the language
  float minX = 0, maxX = 0, minY = 0, maxY = 0;
};

}  // namespace QV
