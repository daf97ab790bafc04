// Scripts can follow and change the states of a fight.
#include "actors/character_model.h"
#include "data/enums/states.h"
#include "engine/script/environment.h"
#include "tests/actors/room.h"

using namespace room;

struct RoleScriptsTest : RoomTest {
  ScriptEnvironment lua;
};

TEST_F(RoleScriptsTest, ReadWhatTheReplacedOperationReads) {
  Fighter* role = AddFighter("Enemy", {}, 1007);
  Fighter* target = AddFighter("Player", {1, 0}, 1);
  role->rows[ERoleState::技能1] = Box(2, 1);
  role->ATKTarget = target;
  Steps(1);
  lua.Run(R"(
    onSkill = patch("QV.StateCombat", "OnSkill", function(self)
      local role = self.roleCharacter
      seen = role.sequentState == self.currentState and role.sequentStateHandler == self
        and role.ATKTarget.sequentState == QV.ERoleState["闲置"] and self.attackData.attackRangeA == 2
      onSkill(self)
      if self.timeCount > 0.1 then self.enableCombat = false end
    end)
    patch("QV.StateSequent", "OnClipEvent", function(self, name, angle) event = name .. angle end))",
          "test.lua");
  role->SetSequentState(ERoleState::技能1);
  auto* skill = dynamic_cast<StateCombat*>(role->sequentStateHandler);
  skill->EnableCombat(true);
  Steps(3);
  EXPECT_TRUE(skill->enableCombat);
  Steps(4);
  EXPECT_FALSE(skill->enableCombat);
  EXPECT_TRUE(lua.Run("return seen", "test.lua").As<bool>());

  auto* model = NewObject("model", &role->object())->Add<CharacterModel>();
  model->Init(*role);
  model->object().Send("SwordmanArrow", 15);
  EXPECT_EQ(lua.Run("return event", "test.lua").As<std::string>(), "SwordmanArrow15.0");
}
