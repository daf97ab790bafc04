#include "enemies/roster/manta_stones.h"

#include "actors/role_character.h"
#include "actors/running_time.h"
#include "app/audio/audio_system.h"
#include "data/config/qv_config.h"
#include "engine/animation/animator.h"
#include "engine/core/world.h"
#include "framework/geometry/qv_graphic.h"
#include "fx/go_cache_service.h"
#include "player/stopped_time.h"

namespace QV {

namespace {
constexpr float kLandingSeconds = 1;  // from the start of the fall
constexpr std::uint32_t kBurstSound = 128;

Vec2 RangeOf(float radius) { return QVConfig::GetHitRangeByRadius(radius); }
}  // namespace

// --- The stone

void StoneAttack::Show(Motion motion) {
  if (auto* animator = object().Get<Animator>()) animator->SetInt("EMotion", static_cast<int>(motion));
}

void StoneAttack::Init(RoleCharacter& who, const EnemySkill& skill) {
  attacker = &who;
  enemySkill = skill;
  lands = bursts = false;
  RangeAttack::Init(who.CalculateHarm({.attackBuff = skill.attackBuff}));
  Show(Motion::Falls);
  skillRange = ShowReach(who.CharacterId(), object().position(), skill.hitRange);
  meshHit = DrawRange("岩突攻击范围", skill.hitRange, {0, 0, 1, 1});
  meshExplode = DrawRange("岩突爆炸范围", skill.explodeRange, {1, 1, 0, 1});
  Run(Deactive());
}

Object* StoneAttack::DrawRange(const std::string& name, float reach, const Color& color) const {
  const Vec2 size = RangeOf(reach);
  return OutlineBox(name + object().name, object().position() - Vec3{size.x / 2, 0, 0}, size, 0, color);
}

Routine StoneAttack::Deactive() {
  for (float time = 0; time < enemySkill.stayTime;) {
    co_await NextFrame{};
    if (auto* animator = object().Get<Animator>()) animator->speed = StoppedTime::IsOn() ? 0 : 1;
    time += RunningStep(FrameTime());
    if (time <= kLandingSeconds || !skillRange) continue;
    skillRange->Deactive();
    lands = true;
  }
  DestroySelf(true);
}

void StoneAttack::Explode() {
  bursts = true;
  Show(Motion::Bursts);
  PlayEffect(kBurstSound);
  const auto near = CastBox(object().position().XY(), RangeOf(enemySkill.explodeRange), 0);
  const auto roles = QVGraphic::GetColliderRole(near, {"Player", "Enemy"});
  if (attacker)
    attacker->AttackHarm({roles.begin(), roles.end()},
                         {.attackBuff = enemySkill.harmRate, .beAttackedMove = enemySkill.beAttackedMove});
  DestroySelf(false);
}

void StoneAttack::DestroySelf(bool setActive) {
  if (skillRange) skillRange->Deactive();
  for (const Ref<Object>& mesh : {meshHit, meshExplode})
    if (mesh) Destroy(mesh.get());
  if (setActive) object().SetActive(false);
}

// A stone that bursts is seen to the end, but hurts nobody any more.
void StoneAttack::Shatter() {
  if (!bursts) return DestroySelf(true);
  lands = false;
}

// --- The laser

void FuFenLazer::Init(Vec3 posStart, Vec3 posEnd) { Run(SwipLaser(posStart, posEnd)); }

Routine FuFenLazer::SwipLaser(Vec3 posStart, Vec3 posEnd) {
  constexpr float kArrivalDistance = 0.05f, kAcceleration = 0.5f;  // units per second, added every frame
  Object* aim = object().Child("aim");
  if (aim) aim->SetPosition(posStart);
  UpdateShape();
  for (float speed = kAcceleration; aim && Distance(aim->position(), posEnd) > kArrivalDistance;) {
    co_await NextFrame{};
    aim->SetPosition(MoveToward(aim->position(), posEnd, FrameTime() * speed));
    speed += kAcceleration;
    UpdateShape();
  }
  object().SetActive(false);
}

void FuFenLazer::UpdateShape() {
  const Object* aim = object().Child("aim");
  Object* beam = object().Child("shootObj");
  if (!aim || !beam) return;
  const Vec2 way = (aim->localPosition() - beam->localPosition()).XY();
  beam->SetLocalRotation(Quat::AboutZ(AngleOf(way)));
  beam->SetLocalScale({way.Length(), 1, 1});
}

}  // namespace QV
