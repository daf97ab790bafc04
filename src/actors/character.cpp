/*
 * Gives the map's characters their shared behaviour: finding their parts, changing their looks,
 * placing them and handling their collider. OnCreate looks up the parts and computes the sorting
 * order before it calls OnAwake, and the component's trigger and destroy callbacks are passed on
 * to the Handle functions that subclasses override. Placement takes the body's size from
 * bottomCollider, which InitCollider must have found; until then the radius is 0. Highlighting
 * works on a recorded list of sprite layers, which RecoverLayer needs to put them back.
 */
#include "actors/character.h"

#include "actors/character_model.h"
#include "actors/head_word.h"
#include "app/audio/audio_system.h"
#include "app/diagnostics/log_output_service.h"
#include "data/enums/game.h"
#include "engine/core/layers.h"
#include "engine/core/random.h"
#include "engine/core/world.h"
#include "engine/graphics/sprite_renderer.h"
#include "engine/physics/physics.h"
#include "framework/geometry/map_plane.h"
#include "fx/frame_animations.h"
#include "fx/sorting.h"
#include "story/interaction/interactive_event.h"
#include "story/world/scene_proxy.h"

namespace QV {

namespace {
constexpr float kColliderSpace = 0.03f;
constexpr float kWordSize = 0.2f;
}  // namespace

// The order matters: OnAwake runs last, so that a subclass finds the parts, sceneProxy, the
// sorting order and the sound already set.
void Character::OnCreate() {
  modelParent = object().Find("AnimatorP");
  modelBottom = object().Find("底部");
  modelChart = object().Find("Chart");
  modelHead = modelParent ? modelParent->Find("Head") : nullptr;
  if (modelHead) {
    // Read once, before any offset is applied. OffsetHead adds to this value and not to the
    // current position, so repeated offsets do not pile up.
    headPos = modelHead->localPosition();
    modelHead->layer = Layer("UI");
    if (auto* mark = modelHead->Get<SpriteRenderer>()) mark->SetEnabled(false);
  }
  sceneProxy = SceneProxy::Get();
  roleSortingOrder = MapPlane::Order(defaultSortingOrder);
  if (bgmId) bgm = AudioSystem::Get()->PlayClipByVolumePercent(bgmId, 1, true, EAudioType::音效, -1);
  OnAwake();
}

// The sound lives on an object of its own, which has to be destroyed separately. This happens
// before HandleDestroy, so a subclass must not use bgm there.
void Character::OnDestroy() {
  if (bgm) Destroy(&bgm->object());
  HandleDestroy();
}

// --- Who it is

int Character::CharacterId() const { return 0; }

std::string Character::CharacterName() const { return ""; }

// Goes through the virtual CharacterName, so a subclass that overrides the name gets a matching
// path without overriding this.
std::string Character::GetModelPath() const { return "Animation\\角色\\" + CharacterName() + "\\vantri"; }

// --- What can happen to it

void Character::TimeStop(bool isStop) {
  // Reaches SpriteArrayAnimation components and no Animator; CharacterModel::StandStill holds the
  // animator of a model.
  for (auto* frames : object().InChildren<SpriteArrayAnimation>()) frames->stop = isStop;
}

InteractiveEvent* Character::CreateInteractiveIcon(Object* icon, bool addEvent) { return nullptr; }

// --- Looks

void Character::PlayMotion(EMotion state, float speed) {
  Log("vantri动作：" + std::to_string(static_cast<int>(state)));
  // Without an animator of its own the call ends up as a log line. The speed is written directly,
  // without the Halt bits that CharacterModel keeps.
  if (!animator) return;
  animator->SetInt("EMotion", static_cast<int>(state));
  animator->speed = speed;
}

void Character::OffsetHead(float offsetY) {
  if (modelHead) modelHead->SetLocalPosition(headPos + Vec3{0, offsetY, 0});
}

void Character::HeadWord(EHeadWord word) {
  // Draws of -2 and 2 put the word 0.4 to the left of the head and 0.6 above it.
  const Vec3 aside{Random(-3, 3) * 0.2f, Random(1, 3) * 0.3f, 0};
  HeadWord(word, GetTipPos() + aside, kWordSize);
}

void Character::HeadWord(EHeadWord word, Vec3 position, float scale) { ShowWord(word, position, scale); }

void Character::SetSpriteOrder(Object* parent, int offset) {
  if (parent) SetOrder(*parent, roleSortingOrder + offset);
}

void Character::InitHightLight() { RecordLayers(&object()); }

void Character::RecordLayers(const Object* parent) {
  // Starts afresh, so the list describes one parent at a time. With a null parent it stays empty,
  // and the next HightLightLayer calls InitHightLight again.
  hightLightRenders.clear();
  if (!parent) return;
  for (auto* sprite : parent->InChildren<SpriteRenderer>(true))
    hightLightRenders.push_back({&sprite->object(), sprite->object().layer});
}

void Character::HightLightLayer(const std::string& layerName) {
  // Records once, while the sprites still have their own layers. A second highlight without a
  // recovery between them would otherwise record the first highlight's layer as the original.
  // Sprites added after the recording are not moved.
  if (hightLightRenders.empty()) InitHightLight();
  for (const RenderLayerMsg& one : hightLightRenders)
    if (one.go) one.go->layer = Layer(layerName);
}

// The list is kept, so later highlights reuse the layers of the first recording.
void Character::RecoverLayer() {
  for (const RenderLayerMsg& one : hightLightRenders)
    if (one.go) one.go->layer = one.layer;
}

// --- Place

float Character::GetDefaultAngle() const { return 0; }

Object& Character::Middle() const { return modelParent ? *modelParent : object(); }

Vec3 Character::GetTipPos() const { return (modelHead ? *modelHead : object()).position(); }

Vec3 Character::GetColliderPos() const { return object().position(); }

// A zero vector after normalizing means that the place is its own position; the default angle then
// supplies a usable direction.
Vec3 Character::Towards(Vec3 place) const {
  const Vec3 way = (place - object().position()).Normalized();
  return way == Vec3{} ? Vec3(Direction(GetDefaultAngle())) : way;
}

BeAttackedDirection Character::GetBeAttackedDirection(const Character* attacker) const {
  if (!attacker) return BeAttackedDirection::正面;
  // Angle 0 looks along +x. An attacker 2 to the right and 5 above gives a dot product of 2, the
  // front; one straight above gives 0, which counts as the back. Without an attacker the answer is
  // the front.
  const Vec3 facing = Quat::AboutZ(GetDefaultAngle()) * Vec3{1, 0, 0};
  const Vec3 toAttacker = attacker->object().position() - object().position();
  return Dot(toAttacker, facing) <= 0 ? BeAttackedDirection::背面 : BeAttackedDirection::正面;
}

void Character::UniformToTarget(Vec3 target, float moveTime) { Run(MoveEvenly(target, moveTime)); }

Routine Character::MoveEvenly(Vec3 target, float moveTime) {
  // The distance is measured once, which keeps the speed constant: 6 units in 2 seconds make steps
  // of 0.3 at a frame time of 0.1. Positions are set directly, without the wall checks of
  // PlaceBeside.
  const float distance = (target - object().position()).Length();
  TriggerCollider(true);
  // With moveTime 0 the comparison by <= still allows one pass, whose step is the whole distance.
  for (float elapsed = 0; elapsed <= moveTime; elapsed += FrameTime()) {
    const float step = moveTime > 0 ? distance / moveTime * FrameTime() : distance;
    object().SetPosition(MoveToward(object().position(), target, step));
    co_await NextFrame{};
  }
  TriggerCollider(false);
}

// Walls are checked in x and y; z is passed through unchanged.
Vec3 Character::PlaceFor(Vec3 place) const {
  return Vec3(MoveCircle(place.XY(), GetColliderRadius(false)), place.z);
}

// Unlike PlaceFor, this hands MoveCircle the start and the displacement, so walls on the way count
// as well. The z part of the move is added without a check.
Vec3 Character::PlaceBeside(Vec3 away) const {
  const Vec3 place = object().position();
  return Vec3(MoveCircle(place.XY(), GetColliderRadius(false), away.XY()), place.z + away.z);
}

bool Character::CanBeMoved() const { return true; }

// Turns the target into a displacement from the current position, so the character may end short
// of the target when a wall is in the way.
void Character::Carry(Vec3 to) {
  if (CanBeMoved()) object().SetPosition(PlaceBeside(to - object().position()));
}

// --- Collider

void Character::InitCollider() {
  // Cleared first, so that a search without a result leaves null and a radius of 0. Triggers are
  // skipped: call this while the circle is solid, not between TriggerCollider(true) and
  // TriggerCollider(false).
  bottomCollider = nullptr;
  for (Component* component : object().components()) {
    auto* circle = dynamic_cast<CircleCollider*>(component);
    if (!circle || circle->trigger()) continue;
    bottomCollider = circle;
    return;
  }
}

void Character::EnableCollider(bool flag) {
  if (bottomCollider) bottomCollider->SetEnabled(flag);
}

void Character::TriggerCollider(bool flag) {
  if (bottomCollider) bottomCollider->SetTrigger(flag);
}

// A radius of 0.5 gives 0.47 with space. The placement functions and IsInCircle use the full
// radius.
float Character::GetColliderRadius(bool hasSpace) const {
  if (!bottomCollider) return 0;
  return bottomCollider->radius() - (hasSpace ? kColliderSpace : 0);
}

// trackLog overrides the level that the caller passes.
void Character::Log(const std::string& text, LogType level) const {
  LogOutputService::Instance()->LogInfo(object().name + text, trackLog ? LogType::Error : level);
}

// --- Left to subclasses

void Character::OnAwake() {}

void Character::HandleTriggerEnter(Collider& other) {}

void Character::HandleTriggerExit(Collider& other) {}

void Character::HandleDestroy() {}

bool Character::CanBeReached() const { return true; }

void Character::BeATK(const std::shared_ptr<BeAttackParam>& hit) {}

void Character::OnTriggerEnter(Collider& other) { HandleTriggerEnter(other); }

void Character::OnTriggerExit(Collider& other) { HandleTriggerExit(other); }

}  // namespace QV
