// The framework's camera: a root that the controllers place, and below it the engine's camera, which can lag behind.
// Both survive scene changes.
#pragma once

#include "engine/graphics/camera.h"
#include "models/objects/component_operation.h"

namespace Lodra {

class LDCamera;

class CameraComponent : public BaseComponent {
 public:
  LDCamera* GetCamera() const;  // null while its owner is none
  virtual void EnterScene();
  virtual void LeaveScene();
};

// The engine's camera follows the root softly.
class CameraSmoothComponent : public CameraComponent {
 public:
  void OnDestroy() override;
  void OnDisabled() override;
  void Tick(std::uint32_t deltime) override;
};

struct CameraShakeParam {
  std::uint32_t Time = 0;
  Vec3 OneSize, WeakValue;  // how far to one side, and how much less each time
  bool Loop = false;
  RECORD(CameraShakeParam, Time, OneSize, WeakValue, Loop)
};

// Stands for a shake; it moves nothing.
class CameraShakeComponent : public CameraComponent {
 public:
  void OnDestroy() override;
  void OnDisabled() override;
  void Tick(std::uint32_t deltime) override;
  void BeginShake(const CameraShakeParam& param);
};

class LDCamera : public ComponentOperation {
 public:
  // Where a point lies outside the view.
  enum Clip : int {
    CLIP_NONE = 0,
    CLIP_LEFT = 1,
    CLIP_RIGHT = 2,
    CLIP_TOP = 4,
    CLIP_BOTTOM = 8,
    CLIP_FAR = 16,
    CLIP_NEAR = 32
  };

  LDCamera();
  ~LDCamera() override;

  void CreateMainCamera();
  engine::Camera* GetCamera() const;
  // Adopts it where it stands, and destroys the one it had. None leaves it without.
  void SetCamera(engine::Camera* value);
  Object* CameraMain() const;  // the root

  Vec3 MainPosition() const;
  void SetMainPosition(Vec3 pos);
  Vec3 Position() const;  // of the engine's camera
  void SetPosition(Vec3 pos);
  float Near() const;
  void SetNear(float value);
  float Far() const;
  void SetFar(float value);
  float Fov() const;  // vertical degrees
  void SetFov(float value);
  void Enabled(bool isEnable);
  void LookAt(Vec3 pos, Vec3 up);

  Vec3 WorldToViewportPoint(Vec3 point) const;
  int ClipWorldPos(Vec3 pos) const;
  bool IsPosVisible(Vec3 pos) const;
  bool IsPosZVisible(Vec3 pos) const;  // between the upper and the lower edge

  Object* GetEntityRelativeObj();  // on which clips are played that belong to an object
  void createSmoothComponent();
  CameraShakeComponent* ShakeComp() const;  // null before the first shake
  void CameraShake(std::uint32_t time, Vec3 oneside, Vec3 weakvalue, bool loop, bool bshake);

  void Leave();  // sees nothing any more, and ends
  void OnDestroy() override;
  void Destroy();

  // --- Hooks; here they do nothing
  void OnLeaveScene();
  void ResetCamLayers();
  void SetCullingDistance();
  void OnlyLookTerAndBlds();

 private:
  Ref<engine::Camera> mCamera;
  Ref<Object> mEntityRelativeObj, mMainObj;
};

}  // namespace Lodra
