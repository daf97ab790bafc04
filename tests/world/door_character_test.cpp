#include "world/door_character.h"

#include "data/enums/characters.h"
#include "data/enums/rooms.h"
#include "data/enums/story.h"
#include "engine/graphics/sprite_renderer.h"
#include "story/interaction/player_event_listener.h"
#include "story/interaction/scene_trigger_event.h"
#include "tests/world/rooms.h"
#include "tests/world/visitor.h"

using namespace QV;

struct DoorTest : RoomsTest {
  static constexpr int kGate = static_cast<int>(EDoorId::关卡1_7到boss巨鼠门);

  DoorCharacter* Enter(const std::string& door) {
    PutTemplate("Prefabs/MapObject/通用出入口",
                R"({"position": [0, 1], "scale": 2, "angle": 30, "SpriteRenderer": {}})");
    PutTemplate("Animation/UI/提示/InteractiveOk", "{}");
    PutRoom(EGameMap::酒馆, door);
    Begin();
    Maps().ChangeMap(EGameMap::酒馆);
    return Maps().nowMapTrans->FirstInChildren<DoorCharacter>(true);
  }
};

TEST_F(DoorTest, LooksLikeAnyExitWithoutAModelOfItsOwn) {
  const DoorCharacter* door =
      Enter(R"({"DoorCharacter": {"doorId": "电梯"}, "BoxCollider": {"size": [2, 4], "offset": [0, 1]}})");
  ASSERT_TRUE(door && door->modelGo);
  EXPECT_EQ(door->modelGo->localPosition(), (Vec3{0, 1, 0}));
  EXPECT_EQ(door->modelGo->localScale().x, 2);
  EXPECT_NEAR(door->modelGo->angle(), 0, 1e-3f);
  EXPECT_EQ(door->modelGo->Get<SpriteRenderer>()->sortingOrder, 40 - 1300);
  EXPECT_EQ(Maps().FoundCharacter(4101), door);
  Object* icon = NewObject("icon");
  const_cast<DoorCharacter*>(door)->CreateInteractiveIcon(icon, false);
  EXPECT_EQ(icon->localPosition(), (Vec3{0, 3, 0}));
}

TEST_F(DoorTest, TheGateStaysOpenUntilTheWildsAreLeft) {
  DoorCharacter* gate = Enter(R"({"DoorCharacter": {"doorId": )" + std::to_string(kGate) + "}}");
  PlayerEventListener::AddObserver({EGameMap::酒馆, kGate, EPlayerEvent::按键点击},
                                   std::make_shared<NormalTask>());
  const auto icon = [&] { return gate->modelGo->Get<SceneTriggerEvent>()->CreateInteractiveIcon(true); };
  EXPECT_FALSE(gate->isOpen);
  EXPECT_FALSE(icon());
  gate->OpenMouseDoor();
  EXPECT_TRUE(gate->isOpen);
  EXPECT_TRUE(icon());
  const auto again = [&] {
    Maps().ChangeMap(EGameMap::酒馆);
    return Maps().nowMapTrans->FirstInChildren<DoorCharacter>(true)->isOpen;
  };
  EXPECT_TRUE(again());
  state->saveData->ClearTemporaryResourceStatus();
  EXPECT_FALSE(again());
}

TEST_F(DoorTest, TheWorkshopClosesAfterTheHero) {
  Start();
  Object* frame = NewObject("door");
  Object *open = NewObject("开的门左", frame), *shut = NewObject("关闭的门", frame);
  auto* door = frame->Add<GongFangDoorControl>();
  auto& hero = *NewObject("hero")->Add<CircleCollider>();
  hero.object().Add<Visitor>();
  auto& rat = *NewObject("老鼠")->Add<CircleCollider>();
  open->SetActive(false);
  door->OnTriggerEnter(rat);
  EXPECT_FALSE(open->active());
  door->OnTriggerEnter(hero);
  EXPECT_TRUE(open->active() && !shut->active());
  door->OnTriggerExit(hero);
  Frame(30);
  door->OnTriggerEnter(hero);
  Frame(60);
  EXPECT_TRUE(open->active());
  door->OnTriggerExit(hero);
  Frame(65);
  EXPECT_TRUE(!open->active() && shut->active());
}
