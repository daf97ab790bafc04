/*
 * Checks how many particles live over time: by rate and limit, from bursts, and while paused. The
 * world is stepped by hand at 0.02 seconds, so counts can be worked out from rate, lifetime and
 * elapsed time.
 */
#include "engine/graphics/particle_system.h"

#include "engine/core/world.h"

using namespace engine;

namespace {

struct ParticleSystemTest : testing::Test {
  World& world = World::Get();
  Object* object = NewObject("sparks");
  ParticleSystem* system = object->Add<ParticleSystem>();

  void Run(float seconds) {
    // Rounds, so that a float slightly off a whole number of steps does no harm: 1.1 seconds are
    // 55 steps.
    for (int i = 0; i < std::lround(seconds * 50); ++i) world.Step(0.02);
  }
};

}  // namespace

TEST_F(ParticleSystemTest, KeepsItsRateAndItsLimit) {
  system->rate = 50;
  system->lifetime = {1, 1};
  Run(3);
  EXPECT_NEAR(static_cast<double>(system->Count()), 50, 1);
  system->maxParticles = 20;
  // Longer than a lifetime, so the particles from before the lower limit are gone.
  Run(1.1f);
  EXPECT_EQ(system->Count(), 20u);
  system->Stop();
  EXPECT_FALSE(system->IsStopped());  // the last ones still fly
  Run(1.1f);
  EXPECT_TRUE(system->IsStopped());
}

TEST_F(ParticleSystemTest, OneRoundOfBurstsEndsByItself) {
  system->rate = 0;
  system->loop = false;
  system->duration = 0.5f;
  system->lifetime = {0.2f, 0.2f};
  system->bursts = {{0, 7}, {0.3f, 2}};
  world.Step(0.02);
  EXPECT_EQ(system->Count(), 7u);
  // At 0.32 seconds the first 7, which live 0.2, are gone, and the 2 from 0.3 still fly.
  Run(0.3f);
  EXPECT_EQ(system->Count(), 2u);
  EXPECT_FALSE(system->IsStopped());
  Run(0.4f);
  EXPECT_TRUE(system->IsStopped());
  system->Pause();
  EXPECT_FALSE(system->IsPaused());  // without particles, it does not pause

  object->SetActive(false);  // as a pool does between two uses
  object->SetActive(true);
  world.Step(0.02);
  // Switching the object on again starts the round from its beginning, with the first burst.
  EXPECT_EQ(system->Count(), 7u);
}

TEST_F(ParticleSystemTest, StandsStillWhilePaused) {
  Run(0.5f);
  const auto count = system->Count();
  EXPECT_GT(count, 0u);
  system->Pause();
  Run(5);
  EXPECT_EQ(system->Count(), count);
  EXPECT_TRUE(system->IsPaused());
  system->Play();
  world.Step(0.02);
  EXPECT_EQ(system->Count(), count);  // continues with the same particles
  EXPECT_FALSE(system->IsPaused());
}
