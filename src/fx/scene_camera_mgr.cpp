#include "fx/scene_camera_mgr.h"

#include "data/config/qv_config.h"
#include "data/enums/rooms.h"
#include "engine/core/log.h"
#include "engine/core/random.h"
#include "engine/core/world.h"
#include "engine/graphics/screen.h"
#include "fx/virtual_camera.h"
#include "player/player_service.h"
#include "world/map_mgr.h"

namespace QV {

bool QVConfig::cameraLock = false;
float QVConfig::miniCameraZ = 0;
static const PerRun perRun(QVConfig::cameraLock, QVConfig::miniCameraZ);

namespace {

constexpr float kRestDistance = 0.1f;         // from its goal
constexpr float kRoundingTolerance = 0.001f;  // a room that the view just fills is not too small
constexpr float kMinPlaneDistance = 1;
constexpr float kShootingRangeOffset = 4;  // to the left, to show the targets

float HalfWidth(float halfHeight) { return halfHeight * ScreenSize().x / ScreenSize().y; }

Camera* CameraOf(const Ref<Object>& object) { return object ? object->Get<Camera>() : nullptr; }

}  // namespace

SceneCameraMgr::SceneCameraMgr() : cameraZ(QVConfig::mapZ) {}

SceneCameraMgr::~SceneCameraMgr() {
  if (mainCamera) mainCamera->beforeDraw = nullptr;
  if (virtualCamera) virtualCamera->limit = nullptr;
}

void SceneCameraMgr::OnAwake() {
  SubMgr::OnAwake();
  const Object* rig = World::Get().Find("AllCamera");
  if (!rig) return LogError("AllCamera");
  mainCameraTrans = rig->Find("Camera");
  timeStopGo = rig->Find("TimeStop");
  invertCameraTrans = timeStopGo ? timeStopGo->Find("InvertCamera") : nullptr;
  mainCamera = CameraOf(mainCameraTrans);
  for (const char* layer : {"ShowOnMiniMap", "MiniMapMask", "ShadowOnRole"})
    if (mainCamera) mainCamera->layers &= ~LayerMask(layer);
  if (mainCameraTrans) {
    roleCamera = mainCameraTrans->Find<Camera>("RoleCamera");
    fxCamera = mainCameraTrans->Find<Camera>("EffectCamera");
  }
  if (invertCameraTrans) invertCamera = invertCameraTrans->GetOrAdd<Camera>();
  virtualCamera = rig->FirstInChildren<VirtualCamera>(true);
  if (virtualCamera) {
    virtualCameraTrans = &virtualCamera->object();
    virtualCamera->limit = [this](Vec3 place) { return LimitCameraPos(place); };
  }
  BindLooks();
}

// Adapts to the shape of the window, which may change at any time, even while the game is paused.
void SceneCameraMgr::OnUpdate() {
  edges = {0, 0, 0, 0};  // ShowEdges is called again in every frame
  const float half = HalfWidth(cameraQy);
  if (half == cameraQx || !virtualCameraTrans) return;
  cameraQx = half;
  SetCameraRange(0, true);
  SetCameraPos(virtualCameraTrans->position(), true);
}

void SceneCameraMgr::OnFixedUpdate() {
  MoveBars();
  FadeBlur();
  if (!virtualCameraTrans) return;
  if (moveType == ECameraMoveType::Move)
    HandleMove();
  else
    HandleHero();
}

// --- Place

void SceneCameraMgr::ResetCameraRange() {
  cameraZ = QVConfig::mapZ;
  offsetCameraZ = 0;
  cameraQy = std::tan(QVConfig::cameraDeg / 2 * kDegrees) * QVConfig::mapZ;
  cameraQx = HalfWidth(cameraQy);
  SetCameraRange(0, true);
  if (virtualCamera) virtualCamera->cameraDistance = cameraZ;
}

void SceneCameraMgr::SetCameraRange(float posZ, bool setStretch) {
  MapMgr* map = GameFacade::GetMapMgr();
  if (!map || QVConfig::mapZ == 0) return;
  const MapMgr::Range x = map->GetMapRangeX(), y = map->GetMapRangeY();
  const auto limit = [&](MapMgr::Range room, float half, float& low, float& high) {
    const float seen = half / QVConfig::mapZ * (cameraZ - posZ);
    low = room.low + seen;
    high = room.high - seen;
    if (low > high + kRoundingTolerance) low = high = 0;  // the room is smaller than the view
    if (low > high) low = high = (low + high) / 2;
  };
  limit(x, cameraQx, minX, maxX);
  limit(y, cameraQy, minY, maxY);
  if (!setStretch || cameraQx <= 0) return;
  const float wide = (x.high - x.low) / (2 * cameraQx), high = (y.high - y.low) / (2 * cameraQy);
  const float filling = std::min(wide, high);  // a room without sides does not hold the camera
  minStretchZ = filling > 0 ? cameraZ - QVConfig::mapZ * filling : 0;
}

Vec3 SceneCameraMgr::LimitCameraPos(Vec3 cameraPos) {
  const float z = std::max(std::min(cameraPos.z, QVConfig::mapZ - kMinPlaneDistance), minStretchZ);
  SetCameraRange(z, false);
  return {std::clamp(cameraPos.x, minX, maxX), std::clamp(cameraPos.y, minY, maxY), z};
}

void SceneCameraMgr::SetCameraPos(Vec3 pos, bool checkLimit) {
  if (!virtualCameraTrans) return;
  if (checkLimit) pos = LimitCameraPos(pos);
  virtualCameraTrans->SetPosition(pos);
  if (fxCamera && QVConfig::mapZ != 0) fxCamera->size = cameraQy * (QVConfig::mapZ - pos.z) / QVConfig::mapZ;
  isStop = false;
}

bool SceneCameraMgr::IsInView(Vec3 worldPos) const {
  if (!mainCamera) return false;
  const Vec3 seen = mainCamera->WorldToViewport(worldPos);
  return seen.z > 0 && seen.x >= 0 && seen.x <= 1 && seen.y >= 0 && seen.y <= 1;
}

Vec3 SceneCameraMgr::RadomWordPosInView() const {
  if (!mainCamera) return {};
  const float x = Random(0.0f, 0.9f), y = Random(0.0f, 0.9f);
  return mainCamera->ViewportToWorld({x, y, QVConfig::mapZ});
}

// --- Following

void SceneCameraMgr::HandleHero() {
  if (!MapMgr::MapIsValid || StoppedTime::IsChangingPlaces() || QVConfig::cameraLock) return;
  PlayerService& players = *PlayerService::Instance();
  const auto place = players.GetControllerPos();
  if (!place) return;
  Vec3 target = LimitCameraPos({place->x, place->y, place->z + offsetCameraZ + QVConfig::mapZ - cameraZ});
  if (MapMgr::nowMapId == EGameMap::射击场地) target.x -= kShootingRangeOffset;

  if (virtualCamera->follow) {  // bound to a role: ends when the player controls that role
    if (!players.characterControlled || !(virtualCamera->follow == players.characterControlled->modelFollow))
      return;
    SetUnBind();
    return SetCameraPos(target, false);
  }
  const Vec3 now = virtualCameraTrans->position();
  const float apart = (target - now).SquaredLength();
  if (apart <= kRestDistance * kRestDistance)
    isStop = true;
  else
    SetCameraPos(MoveToward(now, target, apart * kFixedStep * 2), false);
}

void SceneCameraMgr::SetBind(int characterId, RoleCharacter* role) {
  MapMgr* map = GameFacade::GetMapMgr();
  if (!role && map) role = map->FoundRole(characterId);
  if (!role || !role->modelFollow || !virtualCamera) return;
  moveType = ECameraMoveType::None;
  role->modelFollow->SetLocalPosition({});
  virtualCamera->follow = role->modelFollow;
}

void SceneCameraMgr::SetUnBind() {
  moveType = ECameraMoveType::None;
  if (virtualCamera) virtualCamera->follow = nullptr;
}

// --- Moves

void SceneCameraMgr::MoveBySpeed(Vec3 mov, float seconds) {
  SetUnBind();
  MoveVect3 = mov;
  costTime = seconds;
  now = 0;
  isStop = false;
  moveType = ECameraMoveType::Move;
}

void SceneCameraMgr::MoveByDistance(Vec3 mov, float seconds) {
  if (seconds > 0) return MoveBySpeed(mov / seconds, seconds);
  if (virtualCameraTrans) SetCameraPos(virtualCameraTrans->position() + mov, true);
  Arrive();
}

void SceneCameraMgr::MoveByTarget(Vec3 targetPos, float seconds) {
  if (virtualCameraTrans) MoveByDistance(targetPos - virtualCameraTrans->position(), seconds);
}

void SceneCameraMgr::Arrive() {
  isStop = true;
  moveType = ECameraMoveType::None;
}

void SceneCameraMgr::HandleMove() {
  if (now >= costTime) return Arrive();
  const Vec3 place = virtualCameraTrans->position();
  if (place.z < minStretchZ || place.z > QVConfig::mapZ) Arrive();
  now += kFixedStep;
  SetCameraPos(place + MoveVect3 * kFixedStep, true);
}

}  // namespace QV
