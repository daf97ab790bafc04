#include "engine/animation/animator.h"

#include "engine/core/world.h"

using namespace engine;

namespace testanimation {

struct Model : Component {
  Color tint;
  std::string face = "plain";
  std::string heard;
  RECORD(Model, tint, face)
  void OnMessage(std::string_view name, const Value& argument) override {
    heard += std::string(name) + argument.ToText() + " ";
    if (name == "Pause") object().Get<Animator>()->speed = 0;
    if (name == "Hide") object().SetActive(false);
  }
};
REGISTER(Model)

constexpr const char* kRig = R"({
  "frameRate": 10, "start": "idle",
  "clips": {
    "idle": { "frames": 4, "loop": true },
    "walk": { "frames": 4, "loop": true,
      "tracks": [
        { "of": "arm", "field": "angle", "keys": [[0, 0], [2, 90], [4, 0]] },
        { "of": ":Model", "field": "tint", "keys": [[0, "#FF0000"], [4, "#0000FF"]] },
        { "of": ":Model", "field": "face", "keys": [[0, "left"], [2, "right"]] } ],
      "events": [ { "frame": 3, "call": "Step", "with": 7 }, { "frame": 0, "call": "Begin" } ] },
    "hit": { "frames": 2, "next": "idle", "events": [ { "frame": 1, "call": "Pause" }, { "frame": 2, "call": "End" } ] },
    "run": { "frames": 8, "loop": true, "stride": 2,
      "tracks": [ { "of": "arm", "field": "angle", "keys": [[0, -170]] } ] },
    "end": { "frames": 2, "events": [ { "frame": 1, "call": "Hide" }, { "frame": 1, "call": "Never" } ] } },
  "play": { "EMotion": { "1": "idle", "2": "walk", "3": "end", "4": "hit" }, "Hit": { "true": "hit" } } })";

}  // namespace testanimation
using namespace testanimation;

struct AnimatorTest : testing::Test {
  Object* root = NewObject("root");
  Object* arm = NewObject("arm", root);
  Model* model = root->Add<Model>();
  Animator* animator = nullptr;
  AnimatorTest() {
    root->SetActive(false);
    animator = root->Add<Animator>();
    animator->rig = Rig::Parse(kRig);
    root->SetActive(true);
  }
  void Frames(int count) {
    for (int i = 0; i < count; ++i) World::Get().Step(0.1);
  }
};

TEST_F(AnimatorTest, BlendsHoldsAndReturnsToRest) {
  animator->SetInt("EMotion", 1);
  animator->SetInt("EMotion", 2);  // the last one wins
  Frames(1);
  EXPECT_NEAR(arm->angle(), 45, 1e-3);
  EXPECT_EQ(model->face, "left");
  EXPECT_NEAR(model->tint.b, 0.25, 1e-5);
  Frames(1);
  EXPECT_EQ(model->face, "right");
  animator->SetInt("EMotion", 2);  // the same value does not restart the clip
  Frames(1);
  EXPECT_NEAR(arm->angle(), 45, 1e-3);
  animator->SetInt("EMotion", 99);  // no clip: logged
  EXPECT_EQ(animator->clip(), "walk");
  animator->SetInt("EMotion", 1);
  Frames(1);
  EXPECT_NEAR(arm->angle(), 0, 1e-3);
  EXPECT_EQ(model->face, "plain");
}

TEST_F(AnimatorTest, StepsFitThePaceAndPosesGoOver) {
  animator->rig->ease = 0.2f;
  Frames(1);
  arm->SetAngle(170);
  animator->Play("run");
  animator->pace = 0.5f;  // a round in 4 seconds
  Frames(1);
  EXPECT_NEAR(animator->frame(), 0.2, 1e-3);
  EXPECT_NEAR(std::abs(arm->angle()), 180, 1e-3);  // the shorter way round
  Frames(1);
  EXPECT_NEAR(arm->angle(), -170, 1e-3);
  root->SetLocalScale({-2, 2, 2});
  animator->pace = -3;  // backwards, a round in 4/3 seconds
  Frames(1);
  EXPECT_NEAR(animator->frame(), 7.8, 1e-3);
}

TEST_F(AnimatorTest, SendsEventsOnceAndStopsWhereTheyPause) {
  animator->SetInt("EMotion", 2);
  Frames(8);
  EXPECT_EQ(model->heard, "Begin Step7 Begin Step7 Begin ");
  model->heard.clear();
  animator->Trigger("Hit");
  Frames(5);
  EXPECT_EQ(model->heard, "Pause ");
  EXPECT_EQ(animator->frame(), 1);
  animator->speed = 1;
  Frames(2);
  EXPECT_EQ(model->heard, "Pause End ");
  EXPECT_EQ(animator->clip(), "idle");
  model->heard.clear();
  animator->SetInt("EMotion", 3);
  Frames(3);
  EXPECT_EQ(model->heard, "Hide ");
  root->SetActive(true);
  EXPECT_EQ(animator->clip(), "idle");
  EXPECT_EQ(animator->Int("EMotion"), 0);
}

TEST_F(AnimatorTest, AShotAfterTheNextFollowedIsSeenAgain) {
  animator->SetInt("EMotion", 4);
  Frames(1);
  animator->SetInt("EMotion", 4);
  animator->speed = 1;
  Frames(2);
  EXPECT_EQ(animator->clip(), "idle");
  animator->SetInt("EMotion", 4);
  Frames(1);
  EXPECT_EQ(animator->clip(), "hit");
}

TEST(Rigs, SayWhatIsWrong) {
  const std::pair<const char*, const char*> cases[] = {
      {R"({"clips": {"a": {"tracks": [{"of": ":Modle", "field": "x", "keys": [[0, 1]]}]}}})", "Modle"},
      {R"({"clips": {"a": {"tracks": [{"of": "", "field": "x", "keys": [[0, 1]]}]}}})", "field x"},
      {R"({"clips": {"a": {"next": "b"}}})", "clip b"},
      {R"({"play": {"EMotion": {"1": "walk"}}})", "play.EMotion.1: there is no clip walk"},
      {R"({"clips": {"a": {"loops": true}}})", "loops"},
  };
  for (const auto& [json, message] : cases) try {
      Rig::Parse(json);
      ADD_FAILURE() << json;
    } catch (const std::exception& error) {
      EXPECT_THAT(error.what(), testing::HasSubstr(message));
    }
}
