// Many short-lived sprites: sparks, smoke, dust, rain.
#pragma once

#include "engine/graphics/renderer.h"
#include "engine/math/curve.h"

namespace engine {

// Each particle gets a random value between `from` and `to`.
struct Range {
  float from = 0, to = 0;
  RECORD(Range, from, to)
  Range operator*(float k) const { return {from * k, to * k}; }
  float Pick() const;
};

struct Burst {
  float time = 0;  // seconds since the start of a cycle
  int count = 0;
  RECORD(Burst, time, count)
};

class ParticleSystem : public Renderer {
 public:
  // --- Emission
  float duration = 5;  // of a cycle, in seconds
  bool loop = true;    // false: one cycle only
  bool playOnEnable = true;
  float rate = 10;  // particles per second
  std::vector<Burst> bursts;
  int maxParticles = 1000;  // at one time

  // --- Start: at a random place in a box, flying up, or up to shapeAngle degrees to either side
  Vec2 shapePosition, shapeScale;
  float shapeAngle = 25;
  Range lifetime{1, 1}, speed{1, 1};
  Vec2 size{0.2f, 0.2f};
  Range scale{1, 1};  // multiplies the size
  Range angle, spin;  // degrees, and degrees a second

  // --- Movement and appearance
  bool worldSpace = true;          // false: particles move with the object
  float gravity = 0;               // downwards, units per second squared
  std::shared_ptr<Sprite> sprite;  // null: plain squares
  Color color;
  Gradient colorOverLife;  // over the lifetime, 0..1; multiplies the colour
  Curve sizeOverLife;      // over the lifetime, 0..1; multiplies the size; empty: constant
  RECORD(ParticleSystem, duration, loop, playOnEnable, rate, bursts, maxParticles, shapePosition, shapeScale,
         shapeAngle, lifetime, speed, size, scale, angle, spin, worldSpace, gravity, sprite, color,
         colorOverLife, sizeOverLife)

  void Play();   // resumes after Pause, else starts a new cycle
  void Pause();  // freezes all particles
  void Stop();   // emits no more; existing particles live on
  void Clear() { particles_.clear(); }
  void Emit(int count);
  bool IsPaused() const { return paused_; }
  // True when no particle is left and none will come.
  bool IsStopped() const { return !emitting_ && particles_.empty(); }
  std::size_t Count() const { return particles_.size(); }

  void Draw(DrawList& list, const Camera& camera) override;
  void OnEnable() override;
  void OnUpdate() override;

 private:
  struct Particle {
    Vec3 start, velocity;
    Vec2 size;
    float angle, spin, lifetime;
    float age = 0;
  };
  int Due(float seconds);
  Vec3 Place(const Particle& particle, float age) const;

  std::vector<Particle> particles_;
  float time_ = 0;  // seconds since the start of the cycle
  float rest_ = 0;  // fraction of the next particle that is due
  bool emitting_ = false, paused_ = false;
};

}  // namespace engine
