// The framework's camera: a root object that the controllers move, and below it the engine's camera, which can follow
// smoothly. Both survive scene changes.
#pragma once

#include "engine/graphics/camera.h"
#include "models/objects/component_operation.h"

namespace Lodra {

class LDCamera;

class CameraComponent : public BaseComponent {
 public:
  LDCamera* GetCamera() const;  // null unless its owner is a camera
  virtual void EnterScene();
  virtual void LeaveScene();
};

// Lets the engine's camera follow the root smoothly.
class CameraSmoothComponent : public CameraComponent {
 public:
  void OnDestroy() override;
  void OnDisabled() override;
  void Tick(std::uint32_t deltime) override;
};

struct CameraShakeParam {
  std::uint32_t Time = 0;
  Vec3 OneSize, WeakValue;  // distance to one side, and how much it shrinks each time
  bool Loop = false;
  RECORD(CameraShakeParam, Time, OneSize, WeakValue, Loop)
};

// Only enabled and disabled; it moves nothing.
class CameraShakeComponent : public CameraComponent {
 public:
  void OnDestroy() override;
  void OnDisabled() override;
  void Tick(std::uint32_t deltime) override;
  void BeginShake(const CameraShakeParam& param);
};

class LDCamera : public ComponentOperation {
 public:
  // The sides of the view beyond which a point lies.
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
  // Replaces and destroys the old camera. The new one keeps its position. Null is allowed.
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

  Object* GetEntityRelativeObj();  // moved by clips that play around an object
  void createSmoothComponent();
  CameraShakeComponent* ShakeComp() const;  // null before the first shake
  void CameraShake(std::uint32_t time, Vec3 oneside, Vec3 weakvalue, bool loop, bool bshake);

  void Leave();  // hides everything and destroys the camera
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
