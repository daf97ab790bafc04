// In which order the governors and the manta strike, and how they wait for each other.
#include "actors/character_model.h"
#include "data/characters/character_config.h"
#include "data/config/qv_config.h"
#include "data/save/save_data.h"
#include "enemies/boss.h"
#include "enemies/enemy_service.h"
#include "story/world/scene_proxy.h"
#include "tests/actors/room.h"

using namespace room;

namespace {

struct GovernorsTest : RoomTest {
  GovernorsTest() {
    Game::Get()->RegisterProxy(std::make_unique<SceneProxy>());
    SceneProxy::Get()->saveData = std::make_shared<SaveData>();
    AddFighter("Player", {-3, 0}, 1);
    QVConfig::characterData = std::make_shared<CharacterConfig>();
  }
  ~GovernorsTest() override { QVConfig::characterData = nullptr; }

  Boss* NewBoss(const char* kind, EEnemyId id) {
    QVConfig::characterData->enemy.data[static_cast<int>(id)] = std::make_shared<EnemyConfigItem>();
    Object* object = World::Get().Create(kind, root, false);
    object->tag = "Enemy";
    object->Add<CircleCollider>()->SetRadius(0.3f);
    object->Add<Body>();
    auto* boss = static_cast<Boss*>(object->Add(*findTypeByShortName(kind)));
    boss->enemyId = id;
    object->SetActive(true);
    Steps(1);
    boss->aiPolicy = nullptr;
    boss->info->attr.HP = boss->info->attr.HPBase = 1000;
    return boss;
  }

  // What it does in its next turns. An "a" is one of its two ordinary strikes, a "-" nothing.
  std::string Turns(Boss* boss, int count) {
    std::string all;
    for (int i = 0; i < count; ++i) {
      boss->SetAI(EAIBehaviour::战斗);
      const int skill = static_cast<int>(boss->sequentState);
      const bool ordinary = boss->enemyId == EEnemyId::普通总督   ? skill == 202 || skill == 203
                            : boss->enemyId == EEnemyId::长枪总督 ? skill == 201 || skill == 202
                                                                  : false;
      all += skill < 200 ? '-' : ordinary ? 'a' : static_cast<char>('0' + skill - 200);
      boss->StartIdle();
      boss->SetAI(EAIBehaviour::静止);
    }
    return all;
  }
};

}  // namespace

TEST_F(GovernorsTest, TheGovernorAndTheMantaWaitForEachOther) {
  Boss* governor = NewBoss("GovernorNormal", EEnemyId::普通总督);
  Boss* manta = NewBoss("MantaHuman", EEnemyId::蝠鲼人形);
  EXPECT_EQ(Turns(governor, 5), "1aaaa") << "as long as the manta has not finished";
  EXPECT_EQ(Turns(manta, 5), "12121");
  EXPECT_EQ(Turns(governor, 3), "4--");
  EXPECT_EQ(Turns(manta, 1), "3") << "it protects him";
  EXPECT_EQ(Turns(governor, 2), "1a");

  manta->BeATK(BeAttackParam::Create(governor, 10, 0));
  EXPECT_EQ(manta->info->attr.HP, 1000) << "in the air";
}

TEST_F(GovernorsTest, TheSpearHasThreeArts) {
  EXPECT_EQ(Turns(NewBoss("GovernorSpear", EEnemyId::长枪总督), 12), "5aa435aa435a");
}
