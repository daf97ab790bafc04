#include "fx/go_cache_service.h"

#include "app/scenes/scene_manager.h"
#include "data/enums/rooms.h"
#include "player/hero/doll.h"
#include "tests/world/rooms.h"

using namespace QV;

struct GoCacheServiceTest : RoomsTest {
  GoCacheService& cache = *GoCacheService::Instance();

  void Enter() {
    for (const char* path :
         {"Animation/特效/火花/火花", "Animation/特效/雷击/雷击", "Animation/特效/浮叶守护/浮叶守护",
          "Animation/特效/Particle/手枪打中", "Animation/特效/Particle/狙击打中",
          "Prefabs/Characters/Enemy/迷你史莱姆", "Animation/UI/玩家技能区", "Animation/UI/怪物技能区",
          "Prefabs/UI/UIOperationProgress", "Prefabs/Characters/Prop/娃娃"})
      PutTemplate(path, R"({"position": [3, 0]})");
    PutRoom(EGameMap::酒馆);
    Begin();
    auto scene = std::make_shared<GameSceneManager>();
    scene->goCacheParent = World::Get().Find("GoCache");
    game.RegisterMediator(scene);
    Maps().ChangeMap(EGameMap::酒馆);
  }
};

TEST_F(GoCacheServiceTest, LendsEachThingToOne) {
  Enter();
  const Ref<Object> first = cache.GetAttackThunder(), second = cache.GetAttackThunder();
  ASSERT_TRUE(first);
  EXPECT_NE(first, second);  // the first one is taken, even before it is shown
  EXPECT_FALSE(first->activeSelf());
  EXPECT_EQ(first->localScale(), (Vec3{0.5f, 0.5f, 0.5f}));
  EXPECT_EQ(first->parent(), cache.GetCacheParent(ECacheFolder::攻击夹));
  first->SetLocalScale({3, 3, 3});
  first->SetActive(true);
  EXPECT_TRUE(first);
  cache.RecycleGo(first.get());
  EXPECT_FALSE(first);
  EXPECT_EQ(cache.GetAttackThunder()->localScale().x, 0.5f);
  cache.ClearAll();
  EXPECT_FALSE(second);
  EXPECT_TRUE(cache.GetAttackThunder());
  EXPECT_TRUE(World::Get().Find("GoCache/攻击夹"));

  errors.clear();
  EXPECT_FALSE(cache.GetDustRun());  // its template does not exist
  EXPECT_FALSE(cache.GetDustRun());
  EXPECT_EQ(std::count(errors.begin(), errors.end(), '\n'), 1) << errors;
}

TEST_F(GoCacheServiceTest, PutsEachWhereItBelongs) {
  Enter();
  EXPECT_EQ(cache.GetFuYeSupportDrop()->localScale(), (Vec3{0.3f, 0.4f, 1}));
  EXPECT_EQ(cache.GetOperationProgress()->localPosition(), (Vec3{0, -300, 0}));
  EXPECT_EQ(cache.GetOperationProgress()->parent(), UIService::Instance()->UiRoot());
  EXPECT_EQ(cache.GetSkillRange(2)->name, "玩家技能区");
  EXPECT_EQ(cache.GetSkillRange(3502)->name, "玩家技能区");
  EXPECT_EQ(cache.GetSkillRange(1003)->name, "怪物技能区");
  EXPECT_EQ(cache.GetIndicatorEnemy()->localPosition(), Vec3());
  const Ref<Object> slime = cache.GetMiniSlimer();
  EXPECT_EQ(slime->parent(), Maps().nowMapTrans.get());
  Maps().ChangeMap(EGameMap::酒馆);
  EXPECT_FALSE(slime);
  EXPECT_EQ(cache.GetMiniSlimer()->parent(), Maps().nowMapTrans.get());
}

TEST_F(GoCacheServiceTest, HasWhatABlowShowsBeforeItFalls) {
  PutTemplate("Animation/UI/数字/数字", "{}");
  Enter();
  for (const int enemies : {1, 2, 3, 1}) cache.InitEnemyGo(enemies);
  const Object* digits = cache.GetCacheParent(ECacheFolder::UI夹);
  for (int i = 0; i < 6; ++i) {
    EXPECT_EQ(digits->children().size(), 6u);
    cache.GetNumber()->SetActive(true);
  }
  EXPECT_EQ(digits->children().size(), 6u);
}

TEST_F(GoCacheServiceTest, HitsFollowWhomTheyHit) {
  Enter();
  Object* target = NewObject("target");
  Object* hit = cache.GetBeAttackEffect(EBeAttackEffect::狙击, target, {0, 1, 0});
  EXPECT_EQ(hit->name, "狙击打中");
  EXPECT_EQ(cache.GetBeAttackEffect(static_cast<EBeAttackEffect>(7), target, {})->name, "手枪打中");
  hit->SetActive(true);
  target->SetPosition({5, 5, 0});
  Frame();
  EXPECT_EQ(hit->position(), (Vec3{5, 6, 0}));
}

TEST_F(GoCacheServiceTest, KeepsDollsByNumber) {
  Enter();
  EXPECT_FALSE(cache.CheckDollAvailable());
  for (const int index : {1, 2, 2, 3}) cache.InitDoll(index);
  EXPECT_EQ(cache.GetCacheParent(ECacheFolder::娃娃夹)->children().size(), 3u);
  Doll* last = cache.GetDoll();
  ASSERT_TRUE(last);
  EXPECT_EQ(last->object().name, "娃娃3");
  last->object().SetActive(true);
  EXPECT_EQ(cache.GetDollActive(), std::vector{last});
  EXPECT_EQ(cache.GetDoll(), cache.GetDollByIndex(2));
  last->object().SetActive(false);
  EXPECT_EQ(cache.GetDoll(), cache.GetDollByIndex(2));  // not `last`, which was thrown most recently
  Destroy(&cache.GetDollByIndex(2)->object());
  EXPECT_EQ(cache.GetDoll(), cache.GetDollByIndex(1));
  cache.ClearAll();
  EXPECT_FALSE(cache.GetDoll());
}
