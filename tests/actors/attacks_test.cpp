// Attacks: whom they hit, how often, and with what effect.
#include "actors/attack_listener.h"
#include "actors/camp_attack.h"
#include "actors/prop_service.h"
#include "actors/skill_range.h"
#include "actors/states/state_combat.h"
#include "data/enums/fighting.h"
#include "data/tables/config_data.h"
#include "player/hero/doll.h"
#include "tests/actors/room.h"

using namespace room;

namespace {

struct AttacksTest : RoomTest {
  Fighter* attacker = AddFighter("Player", {}, 1);

  // An object with a round trigger.
  Object* NewTrigger(const std::string& tag, Vec3 place) {
    Object* object = World::Get().Create("attack", root, false);
    object->tag = tag;
    object->SetPosition(place);
    auto* circle = object->Add<CircleCollider>();
    circle->SetTrigger(true);
    circle->SetRadius(1);
    object->Add<Body>()->kind = BodyKind::Kinematic;
    return object;
  }
};

}  // namespace

TEST_F(AttacksTest, OnlyWhoStandsInTheShapeIsHit) {
  const struct {
    std::shared_ptr<BasicAttack> row;
    float angle;
    Vec3 place;
    bool hit;
  } cases[] = {
      {Box(3, 1), 90, {0, 2.9f}, true},
      {Box(3, 1), 90, {0, 3.4f}, false},
      {Box(3, 1), 90, {0.7f, 1.5f}, true},  // the target's edge is 0.3 from its centre
      {Box(3, 1), 90, {0.9f, 1.5f}, false},
      {Box(3, 1), 90, {0, -1}, false},
      {Fan(3, 90), 0, {2, 2}, true},
      {Fan(3, 90), 0, {0.6428f, 0.7660f}, true},   // beyond 45 degrees, a near target still reaches in
      {Fan(5, 90), 0, {2.8925f, 3.4472f}, false},  // a far one does not
      {Fan(3, 360), 0, {-2, -1}, true},
      {Fan(3, 360), 0, {-3.4f, 0}, false},
  };
  Fighter *enemy = AddFighter("Enemy", {}), *friendly = AddFighter("Player", {0.1f, 0.1f}, 2);
  for (const auto& [row, angle, place, hit] : cases) {
    SCOPED_TRACE(std::to_string(place.x) + ", " + std::to_string(place.y));
    enemy->object().SetPosition(place);
    friendly->object().SetPosition(place);
    const auto targets = attacker->RayGroupAtkRange(*row, angle, 0);
    EXPECT_EQ(targets, hit ? RoleCharacter::Targets{enemy} : RoleCharacter::Targets{});
  }
  EXPECT_TRUE(attacker->RayGroupAtkRange(BasicAttack(), 0, 1).empty());

  // A round attack of an enemy must reach the collider at a role's feet, not the larger one of its body.
  for (Fighter* away : {attacker, friendly}) away->object().SetPosition({20, 0});
  enemy->object().SetPosition({});
  Fighter* tall = AddFighter("Player", {}, 1);
  tall->object().Add<CircleCollider>()->SetRadius(1);
  for (const auto& [below, hit] : {std::pair(-3.2f, true), {-3.5f, false}}) {
    tall->object().SetPosition({0, below});
    EXPECT_EQ(enemy->RayGroupAtkRange(*Fan(3, 360), 0, 0).empty(), !hit);
  }
}

TEST_F(AttacksTest, TheMarkOnTheGroundIsAsWideAsTheAttack) {
  Object* mark = World::Get().Create("mark", root, false);
  Object *oval = NewObject("作用区域", mark), *arrow = NewObject("尾部", NewObject("箭头指示", mark));
  const struct {
    std::shared_ptr<BasicAttack> row;
    float width;  // of the arrow; 0: shows an oval instead
  } cases[] = {{Box(3, 1.5f), 1.5f}, {Fan(3, 60), 3}, {Fan(3, 270), 6}, {Fan(3, 360), 0}};
  for (const auto& [row, width] : cases) {
    StateCombat state;
    state.roleCharacter = attacker;
    state.attackData = row;
    state.skillRange = mark->GetOrAdd<SkillRange>();
    state.ShowAttackIndicator(3);
    EXPECT_EQ(arrow->activeSelf(), width > 0);
    EXPECT_EQ(oval->activeSelf(), width == 0);
    if (width > 0) {
      EXPECT_NEAR(arrow->localScale().y, width, 0.001f);
    }
  }
}

TEST_F(AttacksTest, AnAttackGoesOnWhenATargetDies) {
  Fighter *weak = AddFighter("Enemy", {1, 0}), *strong = AddFighter("Enemy", {2, 0});
  weak->hp = 15;
  weak->vanishes = true;
  weak->attr.ToughnessBase = 1000;  // no hit reaction delays its death
  Steps(1);
  Ref<Fighter> dying = weak;
  attacker->AttackHarm({weak, strong}, {.damageTime = 3, .attackBuff = 0.25f});
  EXPECT_EQ(weak->hp, 3);  // 12.5 is rounded to the even number
  EXPECT_EQ(strong->hits.size(), 1u);
  Steps(6);
  EXPECT_FALSE(dying);
  EXPECT_EQ(strong->hits.size(), 2u);
  Steps(20);
  ASSERT_EQ(strong->hits.size(), 3u);
  EXPECT_EQ(strong->hits[0], strong->hits[2]);

  // Damage that depends on the target is calculated once, for the first target.
  const struct {
    std::vector<Character*> targets;
    AttackParam attack;
    int value;
  } cases[] = {{{strong}, {.distanceBuff = 0.5f, .distance = 3}, 15},
               {{strong}, {.distanceBuff = 0.5f, .distance = 1}, 10},
               {{strong}, {.attackEnemyDebuff = 0.3f}, 7},
               {{attacker, strong}, {.attackEnemyDebuff = 0.3f}, 10}};
  for (const auto& [targets, attack, value] : cases) {
    attacker->AttackHarm(targets, attack);
    EXPECT_EQ(strong->hits.back()->attackValue, value);
  }

  // When the attacker is destroyed, the remaining hits of his attack do not happen.
  strong->hits.clear();
  attacker->AttackHarm({strong}, {.damageTime = 3});
  Destroy(&attacker->object());
  Steps(20);
  EXPECT_EQ(strong->hits.size(), 1u);
}

TEST_F(AttacksTest, BuffsStackUntilTheyAreFullAndThenLastLonger) {
  const auto row = [](EBuff buff, float time, int stackCount, float atkBuff) {
    auto made = std::make_shared<BuffTable>();
    made->id = static_cast<std::uint32_t>(buff);
    made->time = time;
    made->stackCount = stackCount;
    made->atkBuff = atkBuff;
    return made;
  };
  ConfigDataManager::addConfigData(
      &BuffTable::description(),
      {row(EBuff::减速, 10, 3, 0.1f), row(EBuff::剧毒, -1, 1, 0), row(EBuff::加伤, 5, 1, 0.2f)});
  Steps(1);
  RoleInfo& book = attacker->book;
  const auto first = book.AddBuff(EBuff::减速, *attacker, true);
  ASSERT_TRUE(first);
  first->leftTime = 1;
  EXPECT_TRUE(book.AddBuff(EBuff::减速, *attacker, true));
  EXPECT_TRUE(book.AddBuff(EBuff::减速, *attacker, true));
  EXPECT_FALSE(book.AddBuff(EBuff::减速, *attacker, true));
  EXPECT_EQ(book.GetBuffCount(EBuff::减速), 3);
  EXPECT_EQ(attacker->extended.size(), 3u);
  EXPECT_EQ(first->leftTime, 10);

  EXPECT_TRUE(book.AddBuff(EBuff::剧毒, *attacker, true));
  EXPECT_FALSE(book.AddBuff(EBuff::剧毒, *attacker, true));
  EXPECT_EQ(attacker->extended.size(), 3u);  // buffs without an end are not extended
  EXPECT_TRUE(book.AddBuff(EBuff::剧毒, *attacker, false));
  EXPECT_EQ(book.GetBuffCount(EBuff::剧毒), 2);
  EXPECT_FALSE(book.AddBuff(EBuff::影, *attacker, true));  // has no row in the buff table

  EXPECT_TRUE(book.AddBuff(EBuff::加伤, *attacker, true));
  EXPECT_NEAR(book.GetBuffAttack(), 0.5f, 1e-6f);
  Steps(3);
  book.DeleteBuff(EBuff::减速, *attacker);
  EXPECT_FALSE(book.HasBuff(EBuff::减速));
  attacker->BuffClear();
  EXPECT_EQ(book.GetBuffCount(EBuff::剧毒), 2);  // BuffClear removes only its visual effect
}

TEST_F(AttacksTest, PoisonHurtsUntilItIsOver) {
  const auto row = [](EBuff buff, float time) {
    auto made = std::make_shared<BuffTable>();
    made->id = static_cast<std::uint32_t>(buff);
    made->time = time;
    made->stackCount = 1;
    made->interval = 1;
    made->hp = 7;
    made->harmBuff = -0.5f;
    made->strengthenInterval = 2;
    made->strengthenRate = 2;
    made->strengthenCount = 1;
    return made;
  };
  ConfigDataManager::addConfigData(
      &BuffTable::description(),
      {row(EBuff::中毒, 2.5f), row(EBuff::剧毒, -1), row(EBuff::毒雾, 1.5f), row(EBuff::微毒免疫, 9)});
  Steps(1);
  const struct {
    std::vector<EBuff> buffs;
    int harm;  // in 4.5 seconds, with one second of stopped time
  } cases[] = {{{EBuff::中毒}, 14},
               {{EBuff::中毒, EBuff::微毒免疫}, 8},  // 3.5 is rounded to the even number
               {{EBuff::毒雾}, 14},
               {{EBuff::剧毒}, 28}};
  for (const auto& [buffs, harm] : cases) {
    attacker->hp = 100;
    for (const EBuff buff : buffs) attacker->book.AddBuff(buff, *attacker, true);
    Steps(60);
    StopTime(true);
    Steps(50);
    StopTime(false);
    Steps(115);
    EXPECT_EQ(100 - attacker->hp, harm) << nameOf(buffs.front());
    EXPECT_EQ(attacker->book.HasBuff(buffs.front()), buffs.front() == EBuff::剧毒);
    for (const EBuff buff : buffs) attacker->book.DeleteBuff(buff, *attacker);
  }
}

TEST_F(AttacksTest, InvincibilityEndsWithWhicheverCallIsOverFirst) {
  Steps(1);
  attacker->AutoInvincible(2);
  Steps(25);
  attacker->AutoInvincible(0.5f);
  Steps(20);
  EXPECT_TRUE(attacker->CheckInvicible());
  Steps(10);
  EXPECT_FALSE(attacker->CheckInvicible());
}

TEST_F(AttacksTest, ALastingAreaHitsEachInstanceOnceAnActivation) {
  std::vector<Fighter*> crabs;
  for (float x : {-0.5f, 0.0f, 0.5f})
    crabs.push_back(AddFighter("Enemy", {5 + x, 0}, 1003));                       // all of the same kind
  auto* second = NewObject("model", &crabs[0]->object())->Add<CircleCollider>();  // still one target
  second->object().tag = "Enemy";
  second->SetTrigger(true);
  Fighter* friendly = AddFighter("Player", {5, 0.5f}, 2);

  Object* object = NewTrigger("Player", {5, 0});
  auto* area = object->Add<RangeAttack>();
  object->SetActive(true);
  Steps(2);  // without Init, it hits nobody
  area->Init(BeAttackParam::Create(attacker, 5, 0));
  for (int activation = 1; activation <= 2; ++activation) {
    object->SetActive(false);
    Steps(1);
    object->SetActive(true);
    Steps(5);
    for (const Fighter* crab : crabs) EXPECT_EQ(crab->hits.size(), static_cast<std::size_t>(activation));
  }
  EXPECT_TRUE(friendly->hits.empty());

  // A CampAttack ends after its first hit. Its attacker is the role that it hits.
  Object* blow = NewTrigger("Player", {5, 0});
  blow->Add<CampAttack>()->atk = 3;
  blow->SetActive(true);
  Steps(2);
  EXPECT_FALSE(blow->active());
  int hits = 0;
  for (Fighter* crab : crabs) {
    if (crab->hits.size() < 3) continue;
    ++hits;
    EXPECT_TRUE(crab->hits.back()->attacker == crab);
  }
  EXPECT_EQ(hits, 1);
}

TEST_F(AttacksTest, ThrownThingsPassTheMapAndEndAtObstacles) {
  for (const auto& [tag, flies] :
       {std::pair("Map", true), {"Stair", true}, {"Untagged", true}, {"Stone", false}}) {
    SCOPED_TRACE(tag);
    Object* wall = AddWall({10, 0}, {1, 1}, tag);
    Object *thrown = NewTrigger("Enemy", {10, 0}), *arrow = NewTrigger("Enemy", {10, 0});
    thrown->Add<AutoDestroyProp>();
    arrow->Add<PropCharacter>();
    thrown->SetActive(true);
    arrow->SetActive(true);
    Steps(2);
    EXPECT_EQ(thrown->active(), flies);
    EXPECT_EQ(arrow->active(), flies);
    for (Object* object : {wall, thrown, arrow}) Destroy(object);
  }
  Object* old = NewTrigger("Enemy", {20, 0});
  auto* prop = old->Add<AutoDestroyProp>();
  old->SetActive(true);
  Steps(50);
  EXPECT_TRUE(old->active());  // by default, there is no time limit
  prop->liveTime = 1.1f;
  Steps(8);
  EXPECT_FALSE(old->active());
}

TEST_F(AttacksTest, PropsHangInStoppedTimeAndBreakIfTheyWereStruck) {
  std::vector<PropCharacter*> arrows;
  for (int i = 0; i < 3; ++i) {
    Object* object = NewTrigger("Enemy", {10, i * 5.0f});
    arrows.push_back(object->Add<PropCharacter>());
    object->SetActive(true);
    arrows[i]->beAttackParam = BeAttackParam::Create(nullptr, 5, 0);
    arrows[i]->autoDestroy = true;
    arrows[i]->liveTime = 2;
    arrows[i]->Fly({1, 0, 0});
  }
  Steps(25);
  StopTime(true);
  PropService::Instance()->TimeStop(true);
  const float hanging = arrows[1]->object().position().x;
  arrows[0]->BeATK(BeAttackParam::Create(attacker, 1, 0));
  arrows[0]->BeATK(BeAttackParam::Create(attacker, 1, 0));
  Object* pot = NewTrigger("Enemy", arrows[2]->object().position());
  pot->Add<PropAttack>();
  pot->SetActive(true);
  attacker->object().SetPosition(arrows[2]->object().position());
  Steps(100);
  EXPECT_EQ(arrows[1]->object().position().x, hanging);
  EXPECT_EQ(attacker->hits.size(), 1u) << "the pot's, and not the arrow's";
  attacker->object().SetPosition({-9, 0});
  Destroy(pot);
  Steps(1);

  StopTime(false);
  PropService::Instance()->TimeStop(false);
  EXPECT_FALSE(arrows[0]->object().active());
  EXPECT_EQ(PropService::Instance()->propList.size(), 2u);
  Steps(25);
  EXPECT_NEAR(arrows[1]->object().position().x, hanging + 0.5f, 0.03f);
  attacker->object().SetPosition(arrows[2]->object().position());
  Steps(2);
  EXPECT_EQ(attacker->hits.size(), 2u);
  EXPECT_FALSE(arrows[2]->object().active());
  Steps(60);
  EXPECT_FALSE(arrows[1]->object().active());  // its life time is over
  arrows[1]->object().SetActive(true);
  EXPECT_EQ(arrows[1]->liveTimeCount, 0) << "shown again, it begins anew";
}

TEST_F(AttacksTest, TheDollThatLiesLongestIsTheFirstToGo) {
  std::vector<Doll*> dolls;
  for (const float seconds : {0.0f, 2.5f, 2.5f, 9.0f}) {
    Object* object = NewTrigger("Player", {20, 0});
    dolls.push_back(object->Add<Doll>());
    object->SetActive(true);
    dolls.back()->activeTimeCount = seconds;
  }
  dolls[3]->explodeFlag = true;
  EXPECT_EQ(PropService::Instance()->GetActiveDollList(), std::vector<Doll*>(dolls.begin(), dolls.end() - 1));
  EXPECT_EQ(PropService::Instance()->GetEarlestDoll(), dolls[1]);
}

TEST_F(AttacksTest, ScriptsHearOfThePartnersAttacks) {
  int harm = 0;
  const Token heard = AttackListener::Instance()->DiruAttackEvent.Add([&](int value) { harm += value; });
  AttackListener::Instance()->OnDiruAttackEvent(7);
  EXPECT_EQ(harm, 7);
}
