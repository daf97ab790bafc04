#include "data/enums/maps.h"
#include "data/enums/rooms.h"
#include "data/tables/config_data.h"
#include "data/tables/table_service.h"
#include "player/stopped_time.h"
#include "tests/menus/items.h"
#include "tests/world/recorder.h"
#include "world/hazards.h"
#include "world/stairs.h"

using namespace QV;

struct ThingsTest : RoomsTest {
  ThingsTest() {
    const auto file = std::make_shared<TextAsset>();
    file->bytes = ItemsTest::Packed("Config/ConfigData/ValueTable.bytes");
    LoadConfig(findType("ValueTable")).DataCallBackHandler(file);
    TableService::Instance()->LoadValueTable();
    for (const char* model : {"可破坏点/酒桶群", "陷阱/炸药桶单个", "陷阱/地刺"})
      PutTemplate(std::string("Animation/地图/资源点/") + model,
                  R"({"tag": "ResourcePoint", "BoxCollider": {"size": [1, 1], "trigger": true}})");
    PutRoom(EGameMap::酒馆);
    Begin();
    Maps().ChangeMap(EGameMap::酒馆);
    MapMgr::MapIsValid = true;
    Frame();
  }
  ~ThingsTest() override { StoppedTime::Enter(StoppedTime::Phase::Runs); }

  static std::shared_ptr<MapResourcePoint> Point(int id, EResourceType type, Vec2 place) {
    auto point = std::make_shared<MapResourcePoint>();
    point->resourceId = static_cast<EResouceId>(id);
    point->resourceType = type;
    point->position = SVector2(place);
    point->scale = SVector2(Vec2{1, 1});
    return point;
  }
  static ResourceCharacter* Put(const std::shared_ptr<MapResourcePoint>& point) {
    MapMgr::CreateResource(point);
    Frame();
    return dynamic_cast<ResourceCharacter*>(Maps().FoundCharacter(static_cast<int>(point->resourceId)));
  }
};

TEST_F(ThingsTest, CasksHoldThreeBlows) {
  const auto point = Point(3201, EResourceType::可破坏点, {0, 0});
  point->brokenMaterial = EBrokenMaterial::酒桶群;
  point->allowBroken = true;
  ResourceCharacter* casks = Put(point);
  ASSERT_TRUE(casks && casks->resourcePoint);
  const auto hit = BeAttackParam::Create(nullptr, 1, 0);
  for (int blow = 0; blow < 2; ++blow) {
    casks->BeATK(hit);
    casks->BeATK(hit);  // no effect while they still shake
    Frame(90);
    EXPECT_TRUE(casks->IsShown());
  }
  casks->BeATK(hit);
  EXPECT_FALSE(casks->IsShown());
  EXPECT_EQ(casks->Status(), EResourceStatus::已交互);
}

TEST_F(ThingsTest, BarrelsSetOffTheirNeighbours) {
  const auto barrel = [&](int id, Vec2 place) {
    const auto point = Point(id, EResourceType::陷阱, place);
    point->trapType = ETrapType::炸药桶;
    return Put(point);
  };
  ResourceCharacter *first = barrel(3201, {0, 0}), *second = barrel(3202, {1, -0.4f});
  ASSERT_TRUE(first && second);
  const RoleCharacter *near = Add(kGuest, {0.5f, -0.5f, 0}), *far = Add(kOther, {8, 0, 0});
  Frame();
  Recorder<std::shared_ptr<BeAttackParam>> hits("QV.Character.BeATK");
  first->BeATK(BeAttackParam::Create(nullptr, 1, 0));
  Frame(90);
  StoppedTime::Enter(StoppedTime::Phase::Stands);
  Frame(120);
  StoppedTime::Enter(StoppedTime::Phase::Runs);
  ASSERT_EQ(hits.calls.size(), 1u);
  EXPECT_EQ(hits.calls[0]->GetAttackerId(), 3201);
  EXPECT_EQ(hits.calls[0]->attackValue, TableService::Instance()->GetBombBarrelHarm());
  Frame(110);
  ASSERT_EQ(hits.calls.size(), 2u);
  EXPECT_EQ(hits.calls[1]->GetAttackerId(), 3202);
  Frame(40);
  EXPECT_FALSE(first->object().active() || second->object().active());
  EXPECT_TRUE(near && far);
}

TEST_F(ThingsTest, ThornsStabWhoStandsThere) {
  const auto point = Point(3201, EResourceType::陷阱, {0, 0});
  point->trapType = ETrapType::地刺;
  ASSERT_TRUE(Put(point));
  RoleCharacter* guest = Add(kGuest, {0, 0, 0});
  Recorder<std::shared_ptr<BeAttackParam>> hits("QV.Character.BeATK");
  const int cycle = 30 + static_cast<int>(TableService::Instance()->GetGroundThornInterval() * 60);
  Frame(40);
  EXPECT_EQ(hits.calls.size(), 1u);
  Frame(cycle);
  EXPECT_EQ(hits.calls.size(), 2u);
  RoleCharacter* other = Add(kOther, {0, 0, 0});
  // In stopped time, a role that steps off is hit once more; one that steps on is not hit.
  StoppedTime::Enter(StoppedTime::Phase::Stands);
  Frame(5);
  guest->object().SetPosition(guest->object().position() + Vec3{5, 0, 0});
  Frame(5);
  StoppedTime::Enter(StoppedTime::Phase::Runs);
  Frame(cycle);
  EXPECT_EQ(hits.calls.size(), 3u);
  other->object().SetPosition(guest->object().position());
  Frame(2 * cycle);
  EXPECT_EQ(hits.calls.size(), 3u);
  other->object().SetPosition({});
  Frame(2 * cycle);
  EXPECT_EQ(hits.calls.size(), 5u);
}

TEST_F(ThingsTest, HerbsGrowAgainButChestsStayEmpty) {
  const auto herb = Point(3201, EResourceType::采集点, {0, 0}),
             chest = Point(3202, EResourceType::宝箱, {2, 0});
  QVConfig::mapData->data[EGameMap::酒馆]->resource.points = {herb, chest};
  for (const auto& point : {herb, chest}) {
    const ResourceCharacter* thing = Put(point);
    ASSERT_TRUE(thing);
    Maps().mapComponent->HandleResource(thing->CharacterId());
    EXPECT_EQ(thing->Status(), EResourceStatus::已交互);
    state->saveData->ClearTemporaryResourceStatus();  // he has been in the town
    EXPECT_EQ(thing->Status() == EResourceStatus::已交互, point == chest);
  }
}

struct StairsTest : ItemsTest {
  Object* foot = NewObject("stairs");
  Object *upper = NewObject("upper"), *lower = NewObject("lower");
  Stairs* stairs = nullptr;

  StairsTest() {
    NewObject("上", foot)->SetLocalPosition({0, 2});
    NewObject("下", foot)->SetLocalPosition({0, -2});
    stairs = foot->Add<Stairs>();
    stairs->wallUp = {upper};
    stairs->wallDown = {lower};
    upper->SetActive(false);
  }
  Collider& HeroAt(float y) {
    hero->object().SetPosition({0, y, foot->position().z});
    return *hero->object().Get<Collider>();
  }
};

TEST_F(StairsTest, TheFloorsAreSolidWhereTheHeroIs) {
  Recorder<Object*> sent("QV.PlayerService.DiruClimbStair");
  stairs->OnTriggerEnter(HeroAt(-2));
  EXPECT_EQ(hero->nowStair, stairs);
  EXPECT_TRUE(upper->active() && !lower->active());
  stairs->OnTriggerExit(HeroAt(-2.2f));  // he turns back
  EXPECT_FALSE(hero->nowStair);
  Frame(30);
  EXPECT_TRUE(!upper->active() && lower->active());

  upper->SetActive(true);
  stairs->OnTriggerEnter(HeroAt(2));
  EXPECT_FALSE(lower->active()) << "who was saved upstairs cannot get down: both floors are solid then";

  stairs->OnTriggerEnter(HeroAt(-2));
  Collider& onHisWay = HeroAt(2.2f);
  onHisWay.SetTrigger(true);  // as when a script moves him
  stairs->OnTriggerExit(onHisWay);
  EXPECT_FALSE(hero->nowStair);
  Frame(30);
  EXPECT_TRUE(upper->active() && !lower->active());
  EXPECT_EQ(sent.calls.size(), 1u);
}
