// Murmurs: the lines that characters say at events, and the bubbles that show them.
#include "data/tables/texts.h"
#include "engine/animation/animator.h"
#include "engine/graphics/sprite_renderer.h"
#include "engine/ui/label.h"
#include "story/dialogue/bubble_dialog.h"
#include "story/dialogue/dialogue_mgr.h"
#include "story/dialogue/free_place.h"
#include "story/dialogue/trigger_rows.h"
#include "tests/actors/room.h"

using namespace room;

namespace {

MurmurConditionTable Row(std::uint32_t id, std::uint32_t weight, float probability) {
  MurmurConditionTable row;
  row.id = id;
  row.weight = weight;
  row.probability = probability;
  return row;
}

struct Bubble {
  BubbleDialog* words;
  Bubble(Object* head, RoleCharacter* role) {
    Object* object = NewObject("BubbleDialog", head);
    object->SetActive(false);
    words = object->Add<BubbleDialog>();
    for (const char* size : {"1", "5", "10", "20"}) {
      Object* child = NewObject(std::string("叙述") + size, object);
      child->Add<Animator>();
      NewObject("tail", child)->Add<SpriteRenderer>();
      NewObject("back", child)->Add<SpriteRenderer>();
      NewObject("text", child)->Add<Label>();
    }
    words->Init(role);
  }
  void Say(const std::string& text, std::uint32_t express = 0) const {
    auto line = std::make_shared<MurmurInfo>();
    line->content = text;
    line->characterExpress = express;
    words->Show(line, BubbleDialogType::叙述);
  }
  bool Shows(const std::string& text, const std::string& child) const {
    return words->object().Child(child + "/text")->Get<Label>()->text == text;
  }
  bool active() const { return words->object().active(); }
};

}  // namespace

TEST(MurmurRows, TheKeyIsTheFirstTwoPieces) {
  EXPECT_EQ(TriggerKey("108"), "108");
  EXPECT_EQ(TriggerKey("3,1001"), "3,1001");
  EXPECT_EQ(TriggerKey("6,2001,201|202"), "6,2001");
}

TEST(MurmurRows, OneIsDrawnByWeightBesideThoseWithout) {
  const auto always = Row(1, 0, 0), seldom = Row(2, 3, 1), often = Row(3, 7, 1), never = Row(4, 5, 0);
  EXPECT_THAT(Draw<MurmurConditionTable>({&never}), testing::ElementsAre(&never));  // a single row always is
  int counts[2] = {};
  for (int i = 0; i < 2000; ++i) {
    const auto drawn = Draw<MurmurConditionTable>({&always, &seldom, &often});
    ASSERT_EQ(drawn.size(), 2u);
    EXPECT_EQ(drawn[0], &always);
    ++counts[drawn[1] == &often];
  }
  EXPECT_NEAR(counts[1], 1400, 120);
  EXPECT_THAT(Draw<MurmurConditionTable>({&always, &never}), testing::ElementsAre(&always));
}

TEST(FreePlace, StaysNearTheSpeakerWhenOtherBubblesAndTheScreenAreInTheWay) {
  const Rect view{0, 0, 16, 9}, map{13, 0, 3, 2}, bubble{6, 7, 5, 1};
  const Vec2 free = FreePlace(bubble, view, 6, {map, bubble});
  EXPECT_EQ(free.x, bubble.x);
  EXPECT_NEAR(free.y, 8, 0.2f);  // above the other bubble
  const Vec2 below = FreePlace(bubble, view, 6, {map, {6, 7, 5, 2}});
  EXPECT_NEAR(below.y, 6, 0.2f);  // there is no space above: not down at the map, but just below
}

TEST_F(RoomTest, TheBubbleFitsTheLineAndGoesByItself) {
  Fighter* role = AddFighter("Player", {0, 0}, 2);  // the partner
  Object* head = NewObject("Head", &role->object());
  const Bubble first(head, role), second(head, role);

  first.Say("啊");
  EXPECT_TRUE(first.Shows("啊", "叙述1"));
  first.Say("一二三四五六");
  EXPECT_TRUE(first.Shows("一二三四五六", "叙述10"));
  EXPECT_TRUE(first.active());

  // A new line replaces the old one.
  second.Say("一二三四五六七八九十一");
  EXPECT_TRUE(second.Shows("一二三四五六七八九十一", "叙述20"));
  EXPECT_FALSE(first.active());
  Steps(120);
  EXPECT_TRUE(second.active());
  Steps(8);
  EXPECT_FALSE(second.active());

  // Where two characters' bubbles overlap, the new one covers all of the other.
  const Bubble other(NewObject("Head", &AddFighter("Enemy", {1, 0}, 3)->object()), role);
  first.Say("啊");
  other.Say("哦");
  const auto order = [](const Bubble& bubble, const char* part) {
    return bubble.words->object().Child(part)->Get<SpriteRenderer>()->sortingOrder;
  };
  EXPECT_GT(order(other, "叙述1/back"), order(first, "叙述1/tail") + 1);

  Steps(160);

  // A bubble returns to its pool when its speaker disappears.
  first.Say("啊");
  role->object().SetActive(false);
  EXPECT_FALSE(first.words->object().activeSelf());
  const Ref<BubbleDialog> spare = other.words;
  other.Say("哼", 5);  // shown beside a portrait instead
  EXPECT_FALSE(spare);
}
