/*
 * Moves a ball in one of three ways, depending on which method starts it. Shooting waits briefly
 * and then hands a fixed velocity to Fly, whereas Tracking and Protecting store a target through
 * Follow and leave the movement to OnUpdate. Whether ward is set decides what contacts and hits
 * do: without it the ball bursts on a player, with it the ball absorbs hits until it reaches its
 * ward or breaks.
 */
#include "enemies/thunder.h"

#include "engine/core/world.h"
#include "framework/helper/qv_helper.h"
#include "fx/go_cache_service.h"
#include "player/stopped_time.h"

namespace QV {

namespace {
constexpr float kDefaultLifetime = 1000;  // seconds
constexpr float kDelay = 0.1f;            // before a shot flies and can hit
constexpr float kTrackInterval = 0.5f, kCarryInterval = 0.1f;
constexpr float kInitialSize = 0.6f, kGrowth = 0.1f;  // size added by each hit
}  // namespace

// --- Starting

std::string ThunderBall::GetModelPath() const {
  return "Animation\\角色\\Prop\\" + CharacterName() + "\\model";
}

void ThunderBall::OnAwake() {
  // The base goes first, so that the values below are the ones that remain.
  PropCharacter::OnAwake();
  autoDestroy = true;
  validFlag = false;
  liveTime = kDefaultLifetime;
}

void ThunderBall::Shooting(float trackAngle, float speed, float time,
                           const std::shared_ptr<BeAttackParam>& hit) {
  liveTime = time;
  beAttackParam = hit;
  Run(SetOff(Direction(trackAngle) * speed));
}

Routine ThunderBall::SetOff(Vec3 speed) {
  co_await Seconds{kDelay};
  Fly(speed);
  validFlag = true;
}

void ThunderBall::Follow(Object& target, float speed, float interval) {
  trackTarget = &target;
  trackTargetPos = target.position();
  moveSpeed = speed;
  trackTimeInterval = interval;
  updateTrackTime = 0;
  validFlag = true;
}

void ThunderBall::Tracking(Object& target, float speed, float time,
                           const std::shared_ptr<BeAttackParam>& hit) {
  liveTime = time;
  beAttackParam = hit;
  Follow(target, speed, kTrackInterval);
}

void ThunderBall::Protecting(Character& whom, float speed, int hits, std::function<void()> onArrival,
                             std::function<void()> onBreak) {
  ward = &whom;
  protectMax = hits;
  arrived = std::move(onArrival);
  broken = std::move(onBreak);
  Follow(whom.Middle(), speed, kCarryInterval);
  Resize();
}

// --- Flying

void ThunderBall::OnUpdate() {
  PropCharacter::OnUpdate();
  if (!validFlag || moveSpeed == 0 || StoppedTime::IsOn() || !trackTarget) return;
  updateTrackTime += FrameTime();
  // Between refreshes the ball heads for the target's last known position, so an attacking ball
  // can lag about half a second behind a moving player; a carrying one refreshes every 0.1 s.
  if (updateTrackTime > trackTimeInterval) {
    trackTargetPos = trackTarget->position();
    updateTrackTime = 0;
  }
  object().SetPosition(MoveToward(object().position(), trackTargetPos, moveSpeed * FrameTime()));
}

void ThunderBall::DifferentCamp(Character& character) {
  if (ward || !QVHelper::IsPlayer(character.CharacterId())) return;
  Explode();
  PropCharacter::DifferentCamp(character);
}

void ThunderBall::SameCamp(Character& character) {
  if (!ward || ward != &character) return;
  // The callback is taken out of its field before anything else happens, so a second contact finds
  // null and cannot call it again.
  const auto done = std::exchange(arrived, nullptr);
  object().SetActive(false);
  if (done) done();
}

void ThunderBall::BeATK(const std::shared_ptr<BeAttackParam>& hit) {
  if (!ward) return PropCharacter::BeATK(hit);
  // With protectMax 3, hits one to three are absorbed and the size grows from 0.6 to 0.7, 0.8 and
  // 0.9; the fourth breaks the ball.
  if (++protectCount <= protectMax) {
    Object* effect = GoCacheService::Instance()->GetBeAttackEffect(hit->effectType, modelParent.get(), {});
    if (effect) effect->SetActive(true);
    return Resize();
  }
  Explode();
  const auto done = std::exchange(broken, nullptr);
  object().SetActive(false);
  if (done) done();
}

void ThunderBall::Resize() {
  const float size = kInitialSize + kGrowth * protectCount;
  if (modelParent) modelParent->SetLocalScale({size, size, size});
}

void ThunderBall::Explode() {
  ShowAt(GoCacheService::Instance()->GetExplodeThunderBall(), object().position());
}

}  // namespace QV
