// The events that animation clips of models send to their roles.
#include "actors/character_model.h"
#include "actors/model_event.h"
#include "actors/motion_normal.h"
#include "data/characters/weapons.h"
#include "data/enums/fighting.h"
#include "data/enums/rooms.h"
#include "data/enums/states.h"
#include "engine/graphics/material.h"
#include "engine/graphics/sprite_renderer.h"
#include "tests/actors/room.h"

using namespace room;

namespace {

struct ClipsTest : RoomTest {
  Fighter* role = AddFighter("Enemy", {}, 1007);
  CharacterModel* model = nullptr;
  ClipsTest() {
    Object* body = NewObject("model", &role->object());
    body->Add<Animator>();
    NewObject("帧", body)->Add<SpriteRenderer>();
    role->characterModel = model = body->Add<CharacterModel>();
    role->rows[ERoleState::技能1] = Box(2, 1);
  }
  StateCombat& Skill() {
    role->SetSequentState(ERoleState::技能1);
    return *dynamic_cast<StateCombat*>(role->sequentStateHandler);
  }
  void Mark(const char* name, const Value& argument = {}) { model->object().Send(name, argument); }
};

}  // namespace

TEST_F(ClipsTest, AnAttackIsDrawnBackThenLiveThenOver) {
  Fighter* target = AddFighter("Player", {1, 0}, 1);
  Steps(1);
  role->ATKTarget = target;
  for (const float wait : {0.0f, 0.15f, 0.4f}) {
    StateCombat& skill = Skill();
    skill.attackData->attackAnimation = wait;
    Mark("MotionAnimation", "0,0");
    EXPECT_EQ(skill.enableCombat, wait == 0);
    EXPECT_EQ(model->IsPause(), wait > 0);
    Steps(static_cast<int>(wait / kFixedStep) + 2);
    EXPECT_TRUE(skill.enableCombat);
    EXPECT_FALSE(model->IsPause());
    const std::size_t before = target->hits.size();
    Mark("AttackHit");
    EXPECT_EQ(target->hits.size(), before + 1);
    Mark("AttackEnd", 0);
    Steps(7);
    EXPECT_EQ(role->sequentState, ERoleState::技能1);
    Steps(4);  // two frames at 12 per second
    EXPECT_EQ(role->sequentState, ERoleState::闲置);
    Mark("AttackHit");  // outside of an attack, the event hits nobody
    EXPECT_EQ(target->hits.size(), before + 1);
    target->SetSequentState(ERoleState::闲置);
    target->object().SetPosition({1, 0});
  }
}

TEST_F(ClipsTest, AHitEndsThePauseAndWhatWasToFollow) {
  Steps(1);
  role->rows[ERoleState::技能1]->attackAnimation = 0.3f;
  StateCombat& skill = Skill();
  Mark("MotionAnimation", "");
  Steps(2);
  role->BeATK(BeAttackParam::Create(nullptr, 1, 0));
  Steps(2);
  EXPECT_FALSE(model->IsPause());
  Steps(14);
  EXPECT_FALSE(skill.enableCombat);

  // In stopped time, the model keeps its pose.
  Steps(30);
  StateCombat& again = Skill();
  StopTime(true);
  model->StandStill(true);
  Mark("MotionAnimation", "");
  Steps(100);
  EXPECT_TRUE(model->IsPause());
  StopTime(false);
  model->StandStill(false);
  Steps(10);
  EXPECT_TRUE(model->IsPause());
  Steps(8);
  EXPECT_TRUE(again.enableCombat);
}

TEST_F(ClipsTest, ASwordGlowsWhileTheButtonIsHeld) {
  struct Listener : Mediator {
    std::vector<MotionNormal> heard;
    std::vector<std::string> ListNotificationInterests() const override { return {"CV_GAME_MOTION"}; }
    void HandleNotification(const Notification& n) override { heard.push_back(n.body.As<MotionNormal>()); }
  };
  const auto listener = std::make_shared<Listener>();
  Game::Get()->RegisterMediator(listener);
  input::LoadBindings(R"({"deadZone": 0, "axes": {}, "buttons": {"JoystickButton2": "K"}})");
  const auto hold = [](bool down) { input::Send({.name = "K", .down = down}); };

  auto sword = std::make_shared<PlayerPhysics>();
  sword->weaponType = EWeaponType::剑;
  sword->chargeTime = 2;
  role->weaponConfigRefit = std::make_shared<WeaponConfig>();
  role->weaponConfigRefit->weaponAttackList = {sword};
  role->id = 1;
  Steps(1);
  Skill();
  using enum MotionNormal;
  const struct {
    int frames;  // until the button is released
    std::vector<MotionNormal> told;
  } cases[] = {{10, {None}}, {20, {蓄力中, None}}};
  for (const auto& [frames, told] : cases) {
    listener->heard.clear();
    hold(true);
    Steps(1);
    Mark("AttackCharge");
    Steps(frames);
    EXPECT_TRUE(model->IsPause());
    const Material* look = model->mainSprite->material.get();
    EXPECT_EQ(look && look->shader == "tint" && look->Float("strength") < 0.5f, told.size() > 1);
    hold(false);
    Steps(2);
    EXPECT_FALSE(model->IsPause());
    EXPECT_EQ(listener->heard, told);
  }
}

TEST_F(ClipsTest, LiftsAreSortedByWhereTheyStand) {
  QVConfig::mapZ = 1.5f;
  MapMgr::nowMapId = EGameMap::关卡1_9;
  const auto picture = [](const char* name, Object* parent) {
    return NewObject(name, parent)->Add<SpriteRenderer>();
  };
  Object *shaft = NewObject("shaft", root), *parts = NewObject("组件", root);
  auto* lift = NewObject("lift", NewObject("rail", shaft))->Add<ModelEvent>();
  const SpriteRenderer *outside = picture("升降机外层", &lift->object()),
                       *open = picture("折叠门开启状态1", &lift->object()),
                       *frame = picture("挡住升降梯的铁架", shaft), *wall = picture("墙", parts),
                       *ground = picture("地面", parts);
  const struct {
    const char* mark;
    int outside, open, frame, wall, ground;
  } cases[] = {{"Change_SpriteRendering_Layer_Reduce", 48, 150, 50, 100, 6},
               {"Change_SpriteRendering_Layer_Add", 102, 101, 104, 105, 6},
               {"Change_SpriteRendering_Layer_Add2", 102, 101, 104, 107, 106}};
  for (const auto& row : cases) {
    lift->object().Send(row.mark, {});
    const int depth = 150;
    EXPECT_EQ(outside->sortingOrder, row.outside - depth);
    EXPECT_EQ(open->sortingOrder, row.open - depth);
    EXPECT_EQ(frame->sortingOrder, row.frame - depth);
    EXPECT_EQ(wall->sortingOrder, row.wall - depth);
    EXPECT_EQ(ground->sortingOrder, row.ground - depth);
  }
  lift->object().Send("DeactiveOnStop", {});
  EXPECT_FALSE(lift->object().active());
}
