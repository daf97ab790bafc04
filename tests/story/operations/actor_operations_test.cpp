#include "data/enums/bearing.h"
#include "data/enums/characters.h"
#include "data/enums/rooms.h"
#include "data/enums/story.h"
#include "data/story/npc_data.h"
#include "engine/script/environment.h"
#include "story/npc/npc.h"
#include "tests/world/rooms.h"

using namespace QV;

struct ActorOperationsTest : RoomsTest {
  RoleCharacter *guest = nullptr, *other = nullptr;

  void Enter() {
    PutTemplate("Prefabs/Characters/Enemy/木头人", R"({"Body": {}, "Enemy": {"enemyId": "木头人"}})");
    PutRoom(EGameMap::酒馆, R"({"tag": "Map", "position": [0, 0], "BoxCollider": {"size": [1, 4]}})");
    Begin();
    Maps().ChangeMap(EGameMap::酒馆);
    MapMgr::MapIsValid = true;
    MapMgr::Cells& blocked = Maps().mapObstacleDic[EGameMap::酒馆];
    for (int x = -2; x < 2; ++x)
      for (int y = -3; y < 3; ++y) blocked.insert({x, y, 0});
    guest = Add(kGuest, {-5, 0});
    other = Add(kOther, {5, 0});
    Frame(2);
  }
  static std::shared_ptr<CharacterOperation> Do(EActorOperation what,
                                                const std::function<void(CharacterOperation&)>& set = {}) {
    auto operation = std::make_shared<CharacterOperation>();
    operation->eActorOperation = what;
    operation->characterId = kGuest;
    operation->aimCharacterId = kOther;
    if (set) set(*operation);
    Events().ActorEvt(operation);
    return operation;
  }
  static Vec2 At(const RoleCharacter* role) { return role->object().position().XY(); }
};

TEST_F(ActorOperationsTest, MakesEachCharacterOnce) {
  Enter();
  EXPECT_FALSE(Add(kGuest, {}));                                        // he is already here
  EXPECT_FALSE(Add(110, {}));                                           // the player does not know him
  const RoleCharacter *first = Add(1000, {}), *second = Add(1000, {});  // there may be many of them
  ASSERT_TRUE(first && second);
  EXPECT_EQ(first->object().name, "木头人1");
  EXPECT_EQ(second->object().name, "木头人2");
}

// Residents look the same whether the room, a save or a script creates them.
TEST_F(ActorOperationsTest, ResidentsStandAsTheirPlaceSays) {
  constexpr auto kWho = ENpcId::凡妮莎;
  constexpr int kId = static_cast<int>(kWho);
  PutTemplate("Prefabs/Characters/Npc/" + nameOf(kWho), R"({"Body": {}, "NPC": {"npcId": )" +
                                                            std::to_string(kId) +
                                                            R"(}, "children": [{"name": "AnimatorP"}]})");
  Enter();
  const auto place = std::make_shared<NpcPosition>();
  place->characterId = kId;
  place->id = 1;
  place->timePeriod = state->CurrentTimePeriod();
  place->defaultOrder = 300;
  place->autoFaceHero = true;
  const auto person = state->saveData->GetNpcInfo(kId);
  person->npcConfig = std::make_shared<NpcConfig>();
  person->npcConfig->pos = {place};
  person->currentPosDic[place->timePeriod] = place->id;
  state->saveData->openData.OpenCharacter(kId);
  const auto* resident = dynamic_cast<NPC*>(Add(kId, {}));
  ASSERT_TRUE(resident);
  EXPECT_TRUE(resident->autoFaceHero);
  EXPECT_EQ(resident->roleSortingOrder, 300 - 1300);
}

TEST_F(ActorOperationsTest, MovesCharacters) {
  Enter();
  using enum EActorOperation;
  auto moved = Do(移动到位置, [](CharacterOperation& move) {
    move.MoveVector = {-8, 3};
    move.ignoreY = true;
    move.moveMode = EMoveMode::瞬时;
  });
  EXPECT_EQ(At(guest), (Vec2{-8, 0}));
  EXPECT_EQ(moved->RunTime, 0);
  moved = Do(移动一段距离, [](CharacterOperation& move) {
    move.MoveVector = {3, 3};
    move.setX = true;
    move.MoveTime = 0.5f;
    move.moveType = EMoveType::不动;  // slides
  });
  EXPECT_EQ(moved->RunTime, 0.5f);
  Frame(40);
  EXPECT_LT(Distance(At(guest), {-5, 0}), 0.01f);

  Do(移动到角色);  // runs round the wall
  float aside = 0;
  for (int i = 0; i < 600 && guest->IsMoving(); ++i) {
    Frame();
    aside = std::max(aside, std::abs(At(guest).y));
  }
  EXPECT_GT(aside, 2);
  EXPECT_LT(Distance(At(guest), {4, 0}), 1);
}

TEST_F(ActorOperationsTest, ChangesCharacters) {
  Enter();
  using enum EActorOperation;
  Do(角色缩放, [](CharacterOperation& change) { change.scale = 2; });
  EXPECT_EQ(guest->object().localScale(), (Vec3{2, 2, 1}));
  Do(木头人);
  EXPECT_TRUE(guest->woodenChild);
  Do(角色碰撞, [](CharacterOperation& change) { change.onOff = EOnOff::关闭; });
  EXPECT_FALSE(guest->object().Get<CircleCollider>()->enabled());
  Do(角色朝向, [](CharacterOperation& change) {
    change.aimCharacterId = 0;
    change.direction = EDirection::向右;
  });
  EXPECT_EQ(guest->currentDirection, EDirection::向右);
  // The player does not know character 110.
  Do(角色变身, [](CharacterOperation& change) { change.aimCharacterId = 110; });
  EXPECT_EQ(Maps().FoundRole(kGuest), guest);
  Do(角色变身, [](CharacterOperation& change) { change.aimCharacterId = 1000; });
  EXPECT_FALSE(Maps().FoundRole(kGuest));
  const RoleCharacter* enemy = Maps().FoundRole(1000);
  ASSERT_TRUE(enemy);
  EXPECT_EQ(At(enemy), (Vec2{-5, 0}));
  EXPECT_EQ(enemy->defaultDirection, EDirection::向右);
  Do(角色销毁, [](CharacterOperation& change) { change.characterId = kOther; });
  EXPECT_FALSE(Maps().FoundRole(kOther));
}

TEST_F(ActorOperationsTest, HaveTheirNamesForScripts) {
  const std::pair<const char*, const char*> kNames[] = {
      {"Scene", "ChangeMap AnimateMap ChangeWeather RefreshWeather ChangeRoleSkin"},
      {"Character",
       "Create CreateInteractiveCharacter Controllable DirectionCharacter ShowCharacter FollowCharacter "
       "ScaleCharacter DestroyRole Transformation ReleaseSkill PlayMotion MoveToCharacter MoveToPos "
       "MoveByPos "
       "PlayCharacterExpress WoodenChildCharacter Collider2DCharacter SetStateCharacter ControlMotion "
       "GetCharacter GetRoleCharacter GetAimCharacter"},
      {"Camera", "Fade Effect MoveByTarget MoveBySpeed MoveByDistance Bind MoveToCharacter"},
      {"Audio", "PlayIn PlayOut PlayEffect MapEffect"},
      {"Dialog", "ShowDialogue ShowText"},
      {"UI", "ShowTexture PlayMotion DisplayQTE SaveMainBG OpenUI DisplayUI"},
      {"System", "NextChapter TimeStop GetItem SetTimePeriod OpenTimeStop"}};
  for (const auto& [family, names] : kNames) {
    std::istringstream list(names);
    for (std::string name; list >> name;)
      EXPECT_FALSE(findOperations("QV." + std::string(family) + "Operation." + name).empty()) << name;
  }
}

// Rooms, saves and scripts all create characters by the same operation.
TEST_F(ActorOperationsTest, CanBeReplacedByScripts) {
  Enter();
  ScriptEnvironment lua;
  lua.Run(R"(
    local create
    create = patch("QV.CharacterOperation", "Create", function(self, id)
      self.scale = 3
      return create(self, id)
    end)
    patch("QV.CharacterOperation", "ScaleCharacter", function(self)
      self:GetCharacter():object():SetActive(false)
    end))",
          "test.lua");
  const RoleCharacter* enemy = Add(1000, {});
  ASSERT_TRUE(enemy);
  EXPECT_EQ(enemy->object().localScale(), (Vec3{3, 3, 1}));
  Do(EActorOperation::角色缩放);
  EXPECT_FALSE(guest->object().active());
}
