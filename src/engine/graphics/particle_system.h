// Many short-lived sprites: sparks, smoke, dust, rain.
#pragma once

#include "engine/graphics/renderer.h"
#include "engine/math/curve.h"

namespace engine {

// Each particle gets a value in between by chance.
struct Range {
  float from = 0, to = 0;
  RECORD(Range, from, to)
  Range operator*(float k) const { return {from * k, to * k}; }
  float Pick() const;
};

struct Burst {
  float time = 0;  // since the beginning of a round
  int count = 0;
  RECORD(Burst, time, count)
};

class ParticleSystem : public Renderer {
 public:
  // --- When they come
  float duration = 5;  // of a round
  bool loop = true;    // else one round is all
  bool playOnEnable = true;
  float rate = 10;  // a second
  std::vector<Burst> bursts;
  int maxParticles = 1000;  // at one time

  // --- How they start: anywhere in a box, flying up or up to so many degrees to either side
  Vec2 shapePosition, shapeScale;
  float shapeAngle = 25;
  Range lifetime{1, 1}, speed{1, 1};
  Vec2 size{0.2f, 0.2f};
  Range scale{1, 1};  // of the size
  Range angle, spin;  // degrees, and degrees a second

  // --- How they go on
  bool worldSpace = true;          // else they move with the object
  float gravity = 0;               // units a second, each second
  std::shared_ptr<Sprite> sprite;  // null: plain squares
  Color color;
  Gradient colorOverLife;  // over 0..1, times the colour
  Curve sizeOverLife;      // over 0..1, times the size; empty: stays
  RECORD(ParticleSystem, duration, loop, playOnEnable, rate, bursts, maxParticles, shapePosition, shapeScale,
         shapeAngle, lifetime, speed, size, scale, angle, spin, worldSpace, gravity, sprite, color,
         colorOverLife, sizeOverLife)

  void Play();   // goes on after a pause, else begins a new round
  void Pause();  // everything stands still
  void Stop();   // no new ones come
  void Clear() { particles_.clear(); }
  void Emit(int count);
  bool IsPaused() const { return paused_; }
  bool IsStopped() const { return !emitting_ && particles_.empty(); }  // none is left and none will come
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
  float time_ = 0;  // in the round
  float rest_ = 0;  // the part of a particle that is due
  bool emitting_ = false, paused_ = false;
};

}  // namespace engine
