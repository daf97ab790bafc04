#include "fx/effect_parts.h"

#include "engine/core/world.h"
#include "engine/graphics/light.h"
#include "engine/graphics/line_renderer.h"
#include "engine/graphics/material.h"
#include "engine/graphics/particle_system.h"
#include "engine/graphics/sprite_renderer.h"
#include "engine/physics/body.h"
#include "framework/timer_service.h"
#include "player/hero/hero.h"
#include "player/player_service.h"

namespace QV {

namespace {
constexpr float kGrowSeconds = 0.2f;
constexpr int kRiseSteps = 11;
constexpr float kStepHeight = 0.1f, kStepSeconds = 0.1f;
constexpr float kMaxRotateSpeed = 15, kRestSeconds = 1.5f;  // the boulder
}  // namespace

// --- Particles

void ParticleSize::Init(float newScale) {
  if (newScale <= 0 || newScale == particleScale) return;
  const float factor = particleScale > 0 ? newScale / particleScale : newScale;
  particleScale = newScale;
  if (alsoScaleObject) object().SetLocalScale({newScale, newScale, newScale});
  for (auto* particles : object().InChildren<ParticleSystem>(true)) {
    particles->speed = particles->speed * factor;
    particles->size *= factor;
    particles->gravity *= factor;
  }
  for (auto* trail : object().InChildren<TrailRenderer>()) {
    trail->startWidth *= factor;
    trail->endWidth *= factor;
  }
}

void ParticleSortingOrder::OnCreate() {
  for (const auto* particles : object().InChildren<ParticleSystem>(true))
    selfnum.push_back(particles->sortingOrder);
}

void ParticleSortingOrder::OnEnable() { Set(sorting); }

void ParticleSortingOrder::Set(int order) {
  const auto all = object().InChildren<ParticleSystem>(true);
  for (std::size_t i = 0; i < std::min(all.size(), selfnum.size()); ++i)
    all[i]->sortingOrder = order + selfnum[i];
}

void ParticleDeactive::OnUpdate() {
  bool over = true;
  for (auto* particles : object().InChildren<ParticleSystem>()) {
    over = over && particles->IsStopped();
    if (!stopWhenTimeStop || particles->IsPaused() == StoppedTime::IsOn()) continue;
    if (StoppedTime::IsOn())
      particles->Pause();
    else
      particles->Play();
  }
  if (over) object().SetActive(false);
}

void FireGunAdjust::OnEnable() { Adjust(0); }

void FireGunAdjust::Adjust(float newAngleRate) {
  if (newAngleRate > 0) angleRate = newAngleRate;
  const auto set = [this](ParticleSystem* particles, float angle, float count) {
    if (!particles) return;
    particles->shapeAngle = angle * angleRate;
    particles->bursts = {{.time = 0, .count = static_cast<int>(count * angleRate)}};
  };
  const auto below = [this](const char* name) { return object().Find<ParticleSystem>(name); };
  set(object().Get<ParticleSystem>(), fixedangle1, burstCount1);
  set(below("Slash Opposite"), fixedangle1, burstCount1);
  set(below("Sparks"), fixedangle2, burstCount2);
  set(below("Sparks Opposite"), fixedangle2, burstCount2);
}

void ParticleMove::OnUpdate() {
  const auto* particles = object().Get<ParticleSystem>();
  if (!particles || !particles->IsPaused()) return;
  Log("攻击加成特效");
  object().SetPosition({});
  rising.Run(this, Rise());
}

Routine ParticleMove::Rise() {
  for (int i = 0; i < kRiseSteps; ++i) {
    co_await Seconds{kStepSeconds};
    object().SetPosition(object().position() + object().up() * kStepHeight);
  }
}

void ShouHuAni::Play() {
  timer = 0;
  play = true;
}

// --- Things

void ObjectScale::Scale(Vec3 value) {
  growth.Run(this, Animate(Clock::Game, kGrowSeconds, [self = Ref<Object>(&object()), value](float share) {
               if (self) self->SetLocalScale(value * share);
             }));
}

void AutoHide::OnEnable() { timeCount = 0; }

void AutoHide::OnUpdate() {
  timeCount += FrameTime();
  if (timeCount >= activeTime) object().SetActive(false);
}

void DestroyLater::OnCreate() {
  After(lifetime, this, [this] { Destroy(&object()); });
}

void dynamicShadow::OnUpdate() {
  const Hero* hero = PlayerService::Instance()->Hero.get();
  auto* light = object().Get<Light2D>();
  if (!hero || !light) return;
  light->radius =
      std::min(Distance(hero->object().position(), object().position()), maxDistance) + modiRadius;
}

void HaiLangShiTing::OnStart() {
  if (auto* picture = object().Get<SpriteRenderer>()) num = picture->OwnMaterial().Float("_Speed");
}

// --- The boulder

Vec2 GunShiAni::Towards(const Ref<Object>& point) const {
  return oPoint && point ? (point->position() - oPoint->position()).XY().Normalized() : Vec2{};
}

void GunShiAni::OnFixedUpdate() {
  auto* body = object().Get<Body>();
  if (StoppedTime::IsOn()) {
    if (body) held_ += std::exchange(body->velocity, {});
    return;
  }
  if (body) body->velocity += std::exchange(held_, {});
  if (rest_ > 0 && (rest_ -= kFixedStep) <= 0) Restart();
  object().SetAngle(object().angle() + angle * rotateSpeed);
  rotateSpeed = std::min(rotateSpeed + angularAcceleration, kMaxRotateSpeed);
  if (!body) return;
  body->velocity += Towards(xPoint) * (axScale * kFixedStep);
  if (isFalling) body->velocity += Towards(yPoint) * (ayScale * kFixedStep);
}

void GunShiAni::OnTriggerEnter(Collider& other) {
  const std::string& zone = other.object().name;
  if (zone == "停止点") rest_ = kRestSeconds;
  if (zone == "起落点") isFalling = true;
  if (zone != "地面") return;
  isFalling = false;
  const Vec2 slope = Towards(xPoint);
  if (auto* body = object().Get<Body>()) body->velocity = slope * Dot(body->velocity, slope);
}

void GunShiAni::Restart() {
  if (bornPoint) object().SetPosition(bornPoint->position());
  if (auto* body = object().Get<Body>()) body->velocity = {};
  rotateSpeed = 0;
}

}  // namespace QV
