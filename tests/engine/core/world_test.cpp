/*
 * Checks the order in which a world calls its components, how objects are destroyed, cloned and
 * placed, and how routines follow the clock. Witness adds its id and a letter for each callback to
 * the shared `notes`; Taken returns them and clears them, so each check sees only what happened
 * since the last one. Time moves only through Step, which makes the expected frames and fixed
 * steps exact.
 */
#include "engine/core/world.h"

using namespace engine;

namespace testworld {

std::string notes;

struct Witness : Component {
  std::string id;
  Ref<Object> friendly;
  RECORD(Witness, id, friendly)
  void Note(const char* what) { notes += id + what + " "; }
  void OnCreate() override { Note("C"); }
  void OnEnable() override { Note("E"); }
  void OnStart() override { Note("S"); }
  void OnFixedUpdate() override { Note("f"); }
  void OnUpdate() override { Note("u"); }
  void OnLateUpdate() override { Note("l"); }
  void OnDisable() override { Note("D"); }
  void OnDestroy() override { Note("X"); }
};
struct Bare : Component {};
struct Thrower : Component {
  void OnUpdate() override { throw std::runtime_error("broken"); }
};
struct OtherThrower : Component {
  void OnUpdate() override { throw std::runtime_error("broken"); }
};
// Moves by kWay in each fixed step, or by kJump once after `jumps` is set.
struct Walker : Component {
  static constexpr float kWay = 0.1f, kJump = 10;
  bool jumps = false;
  // `seen` is the position during OnLateUpdate, where the smoothed place shows; `isAt` is the real
  // one from OnUpdate.
  float seen = 0, isAt = 0;
  void OnFixedUpdate() override {
    object().SetPosition(object().position() + Vec3{std::exchange(jumps, false) ? kJump : kWay, 0, 0});
  }
  void OnUpdate() override { isAt = object().position().x; }
  void OnLateUpdate() override { seen = object().position().x; }
};
REGISTER(Witness)

Witness* Make(const char* id, Object* on) {
  // On an active object, Add calls OnCreate and OnEnable before the id is set, so they are noted
  // as `C E ` with no name. On an inactive object they wait for activation, and the id is there.
  Witness* w = on->Add<Witness>();
  w->id = id;
  return w;
}
std::string Taken() { return std::exchange(notes, {}); }

}  // namespace testworld
using namespace testworld;

struct WorldTest : testing::Test {
  World& world = World::Get();
  WorldTest() { notes.clear(); }
};

TEST_F(WorldTest, RunsAFrameInOrder) {
  Object* parent = world.Create("parent", nullptr, false);
  Object* child = world.Create("child", parent);
  Make("b", child);
  Make("a", parent);
  EXPECT_EQ(Taken(), "");
  parent->SetActive(true);
  // Activation goes from parent to child and creates all before it enables any. Frames go by
  // creation instead, so `b` comes first below, and each component starts right before its first
  // fixed step.
  EXPECT_EQ(Taken(), "aC bC aE bE ");
  world.Step(0.02);
  EXPECT_EQ(Taken(), "bS bf aS af bu au bl al ");  // in creation order
  world.SetTimeScale(0);
  world.Step(0.02);
  EXPECT_EQ(Taken(), "bu au bl al ");
  EXPECT_EQ(world.FrameTime(), 0);
  parent->SetActive(false);
  EXPECT_EQ(Taken(), "aD bD ");

  Object* late = world.Create("late", nullptr, false);
  Make("c", late);
  Make("d", world.Create("other"));
  world.Step(0.02);
  late->SetActive(true);
  world.Step(0.02);
  Taken();
  world.Step(0.02);
  EXPECT_EQ(Taken(), "cu du cl dl ");  // also when the first one begins later
}

TEST_F(WorldTest, KeepsTheRestOfFixedSteps) {
  for (int i = 0; i < 60; ++i) world.Step(1.0 / 60);
  // One second holds 50 fixed steps of 0.02. Frames of 1/60 are shorter, so the remainder must
  // carry over; rounding may shift the count by one.
  EXPECT_NEAR(static_cast<double>(world.StepCount()), 50, 1);
  EXPECT_NEAR(world.GameTime(), 1, 1e-6);
}

// Objects that move in fixed steps are drawn with an even movement at each frame rate.
TEST_F(WorldTest, WhatMovesInStepsGlides) {
  for (const int rate : {60, 90, 120, 144}) {
    auto* walker = world.Create("walker")->Add<Walker>();
    for (int frame = 0; frame < 3 * rate; ++frame) {
      const float before = walker->seen;
      world.Step(1.0 / rate);
      EXPECT_EQ(walker->object().position().x, walker->isAt);  // outside of OnLateUpdate: the real position
      EXPECT_LE(std::abs(walker->isAt - walker->seen), Walker::kWay * 1.001f);
      // 50 steps of 0.1 make 5 units a second, so at 144 frames each must move about 0.035, though
      // many frames have no fixed step. The first frames are skipped while nothing has moved.
      if (before > 0) EXPECT_NEAR(walker->seen - before, 50 * Walker::kWay / rate, 1e-4) << rate;
    }
    walker->jumps = true;
    world.Step(0.02);
    // After a jump the object must be drawn where it is, not sliding over the 10 units.
    EXPECT_EQ(walker->seen, walker->isAt);
    Destroy(&walker->object());
  }
}

TEST_F(WorldTest, DestroyingTakesEffectAtOnceAndFreesLater) {
  Object* object = world.Create("o");
  Ref<Witness> w = Make("w", object);
  Witness* raw = w.get();
  Taken();
  // OnDisable runs and the Ref goes empty at once. OnDestroy and the freeing wait for the next
  // Step, even one of length 0, so `raw` stays valid until then.
  Destroy(object);
  EXPECT_FALSE(w);
  EXPECT_FALSE(world.Find("o"));
  EXPECT_EQ(Taken(), "wD ");
  EXPECT_EQ(raw->id, "w");  // a method that destroyed its own object may finish
  EXPECT_EQ(raw->object().Get<Witness>(), raw);
  world.Step(0);
  EXPECT_EQ(Taken(), "wX ");

  Object* kept = world.Create("kept");
  Destroy(Make("v", kept));
  EXPECT_FALSE(kept->Get<Witness>());
  world.Step(0);
  EXPECT_EQ(Taken(), "C E vD vX ");
  Object *other = world.Create("other"), *now = world.Create("now");
  const Witness* later = Make("later", other);
  Make("now", now);
  Taken();
  Destroy(other);
  world.DestroyNow(now);
  // DestroyNow finishes only its own object; `later` is disabled but still waits to be freed.
  EXPECT_EQ(Taken(), "laterD nowD nowX ");
  EXPECT_EQ(later->id, "later");
  world.Destroy(Ref<Object>(kept), 0.5f);
  world.Step(0.4);
  EXPECT_TRUE(world.Find("kept"));
  world.Step(0.2);
  EXPECT_FALSE(world.Find("kept"));
}

TEST_F(WorldTest, ClonesATreeWithItsReferences) {
  Object* source = world.Create("source", nullptr, false);
  Object* below = world.Create("below", source);
  Object* outside = world.Create("outside");
  Make("in", source)->friendly = below;
  Make("out", below)->friendly = outside;
  below->SetLocalPosition({1, 2, 3});
  // References within the tree must point into the copy, and those to outside stay as they are.
  // The copy is active although its source is not, and its ids are in place before OnCreate.
  Object* copy = world.Clone(*source, nullptr, true);
  EXPECT_EQ(Taken(), "inC outC inE outE ");
  EXPECT_EQ(copy->Get<Witness>()->friendly, copy->Child("below"));
  EXPECT_EQ(copy->Child("below")->Get<Witness>()->friendly, outside);
  EXPECT_EQ(copy->Child("below")->position(), (Vec3{1, 2, 3}));
}

TEST_F(WorldTest, PlacesFollowParents) {
  Object* parent = world.Create("parent");
  Object* child = world.Create("child", parent);
  parent->SetPosition({1, 0});
  parent->SetAngle(90);
  parent->SetLocalScale({2, 2, 1});
  child->SetLocalPosition({1, 0});
  // The local (1, 0) is scaled to (2, 0), turned by 90 degrees to (0, 2) and moved by (1, 0),
  // which gives (1, 2). Leaving the parent keeps this place, angle and size.
  EXPECT_NEAR(child->position().x, 1, 1e-5);
  EXPECT_NEAR(child->position().y, 2, 1e-5);
  child->SetParent(nullptr);
  EXPECT_NEAR(child->position().y, 2, 1e-5);
  EXPECT_NEAR(child->angle(), 90, 1e-3);
  EXPECT_NEAR(child->localScale().x, 2, 1e-5);
}

TEST_F(WorldTest, AnErrorInOneComponentLeavesTheOthersRunning) {
  std::string heard;
  std::set<std::string> throwers;
  Token token = LogWritten().Add([&](const LogEntry& e) {
    heard += e.message;
    throwers.insert(e.stackTrace);
  });
  Object* object = world.Create("o");
  object->Add<Thrower>();
  object->Add<OtherThrower>();
  Make("w", object);
  Taken();
  // Too short for a fixed step, so no `f` is noted. The witness was added last and must still run
  // after both throw.
  world.Step(0.001);
  token.Remove();
  EXPECT_EQ(Taken(), "wS wu wl ");
  EXPECT_THAT(heard, testing::HasSubstr("broken"));
  EXPECT_EQ(throwers.size(), 2u) << "each tells where it was thrown";
}

// --- Routines

namespace {

Routine Child(std::string* out) {
  *out += "(";
  co_await NextFrame{};
  *out += ")";
}
Routine Parent(std::string* out) {
  *out += "a";
  co_await Child(out);
  *out += "b";
  co_await Seconds{0.05f};
  *out += "c";
  co_await FixedStep{};
  *out += "d";
}
Routine Forever(int* count) {
  for (;; co_await NextFrame{}) ++*count;
}
Routine AfterItself(Ref<Object> object, int* count) {
  // Checking the condition destroys the owner of the very routine that waits for it, so the line
  // after co_await must not be reached.
  const std::function<bool()> over = [object] {
    Destroy(object.get());
    return true;
  };
  co_await Until{over};
  ++*count;
}
Routine Failing() {
  co_await NextFrame{};
  throw std::runtime_error("routine");
}

}  // namespace

TEST_F(WorldTest, RoutinesStartAtOnceAndFollowTheClock) {
  std::string out;
  Component* owner = world.Create("o")->Add<Bare>();
  Running running = owner->Run(Parent(&out));
  EXPECT_EQ(out, "a(");
  world.Step(0.01);
  EXPECT_EQ(out, "a()b");
  // The wait of 0.05 began in the first frame, at 0.01, so it ends at 0.06 and not yet here.
  world.Step(0.04);
  EXPECT_EQ(out, "a()b");
  world.Step(0.01);
  EXPECT_EQ(out, "a()bc");
  world.Step(0.02);
  EXPECT_EQ(out, "a()bcd");
  EXPECT_TRUE(running.Done());
}

TEST_F(WorldTest, RoutinesEndWithTheirOwner) {
  int count = 0;
  Object* object = world.Create("o");
  Component* owner = object->Add<Bare>();
  owner->Run(Forever(&count));
  owner->SetEnabled(false);
  world.Step(0.01);
  EXPECT_EQ(count, 2);  // the routines of a disabled component go on
  object->SetActive(false);
  object->SetActive(true);
  world.Step(0.01);
  EXPECT_EQ(count, 2);
  owner->Run(Forever(&count)).Stop();
  owner->Run(Failing());
  owner->Run(Forever(&count));
  Destroy(object);
  world.Step(0.01);
  // Forever counts once as soon as it starts, even when stopped right after: 2 + 1 + 1 = 4.
  // Destroying the object ends what is left before the frame runs.
  EXPECT_EQ(count, 4);
  EXPECT_EQ(world.routines().Count(), 0u);
}

TEST_F(WorldTest, AConditionMayEndTheRoutineThatWaitsForIt) {
  int count = 0;
  Object* object = world.Create("o");
  object->Add<Bare>()->Run(AfterItself(object, &count));
  world.Step(0.01);
  world.Step(0.01);
  EXPECT_EQ(count, 0);
  EXPECT_EQ(world.routines().Count(), 0u);
}

TEST_F(WorldTest, AnimationsEndExactly) {
  std::vector<float> seen;
  Component* owner = world.Create("o")->Add<Bare>();
  owner->Run(Animate(Clock::Real, 0.1f, [&](float k) { seen.push_back(k); }));
  world.SetTimeScale(0);
  for (int i = 0; i < 4; ++i) world.Step(0.04);
  // Steps of 0.04 in 0.1 seconds give 0, 0.4, 0.8 and then 1 instead of 1.2. The fourth step adds
  // nothing.
  ASSERT_EQ(seen.size(), 4u);
  EXPECT_EQ(seen.front(), 0);
  EXPECT_NEAR(seen[1], 0.4, 1e-5);
  EXPECT_EQ(seen.back(), 1);
}
