/*
 * Emits, ages and draws particles. OnUpdate ages them, removes the expired ones and then emits as
 * many as Due counts, so new ones start at age 0. Random values are picked once, in Emit; Draw
 * computes place, angle, size and colour from the age alone. While paused, OnUpdate does nothing,
 * which freezes the picture.
 */
#include "engine/graphics/particle_system.h"

#include "engine/core/random.h"
#include "engine/core/world.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/draw_list.h"

namespace engine {

namespace {

// Each particle takes four vertices: 16,000 make 64,000, which still fits below 65,536.
constexpr int kMaxParticles = 16'000;  // vertices are counted with 16 bits
// Keeps the loop in Due moving forward and the division by the lifetime in Draw away from 0.
constexpr float kMinSeconds = 0.01f;   // of a cycle or lifetime

}  // namespace

float Range::Pick() const { return from == to ? from : Random(from, to); }

// --- Life

void ParticleSystem::Play() {
  // After a pause only the flag changes, so the cycle goes on where it was. Otherwise the cycle
  // restarts, even in the middle of one.
  if (std::exchange(paused_, false)) return;
  time_ = rest_ = 0;
  emitting_ = true;
}

// A stopped system must not become paused, or the next Play would only clear the flag and emit
// nothing.
void ParticleSystem::Pause() { paused_ = !IsStopped(); }

void ParticleSystem::Stop() { emitting_ = paused_ = false; }

void ParticleSystem::OnEnable() {
  Renderer::OnEnable();
  Clear();
  // Clears a leftover pause too, so that Play starts a new cycle instead of resuming.
  Stop();
  if (playOnEnable) Play();
}

void ParticleSystem::OnUpdate() {
  if (paused_) return;
  const float time = World::Get().FrameTime();
  for (Particle& p : particles_) p.age += time;
  std::erase_if(particles_, [](const Particle& p) { return p.age >= p.lifetime; });
  Emit(Due(time));
}

// Advances the cycle and returns how many particles to emit.
int ParticleSystem::Due(float seconds) {
  const float round = std::max(duration, kMinSeconds);
  float due = 0;
  // Splits a frame at the end of the cycle. With duration 5, time_ 4.9, 0.3 seconds and rate 10,
  // the parts 0.1 and 0.2 give 1 + 2 particles.
  while (emitting_ && seconds > 0) {
    const float until = std::min(time_ + seconds, round);
    due += rate * (until - time_);
    // The end is excluded, so a burst on the border between two frames counts once.
    for (const Burst& burst : bursts)
      if (burst.time >= time_ && burst.time < until) due += static_cast<float>(burst.count);
    seconds -= until - time_;
    time_ = until;
    if (time_ < round) break;
    time_ = 0;
    emitting_ = loop;
  }
  // Carries the fraction over: at rate 10 and 60 frames a second, about every sixth frame emits
  // one.
  rest_ += due;
  const float whole = std::floor(rest_);
  rest_ -= whole;
  return static_cast<int>(whole);
}

void ParticleSystem::Emit(int count) {
  // Negative after maxParticles was lowered below the current count; the loop then does not run.
  const int room = std::min(maxParticles, kMaxParticles) - static_cast<int>(particles_.size());
  // In world space the object's placement is applied once, here; otherwise Draw applies it each
  // frame.
  const Mat4 place = worldSpace ? object().LocalToWorld() : Mat4{};
  const Vec2 stretch{place.Vector({1, 0, 0}).Length(), place.Vector({0, 1, 0}).Length()};
  for (int i = std::min(count, room); i > 0; --i) {
    const Vec2 corner = shapeScale * 0.5f;
    const Vec2 start =
        shapePosition + Vec2{Range{-corner.x, corner.x}.Pick(), Range{-corner.y, corner.y}.Pick()};
    const Vec2 way = Direction(90 + Range{-shapeAngle, shapeAngle}.Pick()) * speed.Pick();
    particles_.push_back({place.Point(start), place.Vector(way), size * stretch * scale.Pick(), angle.Pick(),
                          spin.Pick(), std::max(lifetime.Pick(), kMinSeconds)});
  }
}

// --- Picture

Vec3 ParticleSystem::Place(const Particle& p, float age) const {
  // Depends only on the age, not on the frame rate: gravity 10 at age 2 gives a drop of 20.
  return p.start + p.velocity * age + Vec3{0, -gravity * age * age / 2};
}

void ParticleSystem::Draw(DrawList& list, const Camera& camera) {
  const Mat4 place = worldSpace ? Mat4{} : object().LocalToWorld();
  const Rect uv = sprite ? sprite->Uv() : Rect{0, 0, 1, 1};
  std::vector<Vertex> vertices;
  std::vector<std::uint16_t> triangles;
  vertices.reserve(particles_.size() * 4);
  triangles.reserve(particles_.size() * 6);
  for (const Particle& p : particles_) {
    const float k = p.age / p.lifetime;
    const Vec2 half = p.size * (sizeOverLife.empty() ? 0.5f : sizeOverLife.At(k) / 2);
    const Vec3 center = place.Point(Place(p, p.age));
    const Vec2 turned = Direction(p.angle + p.spin * p.age);
    const Vec3 right = place.Vector(turned * half.x), up = place.Vector(Vec2{-turned.y, turned.x} * half.y);
    // No corner is farther from the centre than the two half axes together.
    if (!camera.CanSee(center, right.Length() + up.Length())) continue;
    const std::uint32_t shown = (color * colorOverLife.At(k)).Packed();
    // Must come before the vertices are added, because vertices.size() is still the index of the
    // first corner.
    for (const int corner : {0, 1, 2, 0, 2, 3})
      triangles.push_back(static_cast<std::uint16_t>(vertices.size() + corner));
    vertices.push_back({center - right - up, {uv.x, uv.y}, shown});
    vertices.push_back({center + right - up, {uv.x + uv.width, uv.y}, shown});
    vertices.push_back({center + right + up, {uv.x + uv.width, uv.y + uv.height}, shown});
    vertices.push_back({center - right + up, {uv.x, uv.y + uv.height}, shown});
  }
  list.Add(Order(camera), sprite ? sprite->texture : nullptr, material, vertices, triangles);
}

}  // namespace engine
