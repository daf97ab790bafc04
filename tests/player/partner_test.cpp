/*
 * Plays short scenes with the hero and his partner in one room and checks their states, health,
 * places and who is steered. The fixture's constructor prepares the room, the templates and the
 * saved attributes; Enter then opens the room and adds both characters. Tests bring about a state
 * directly, through a hit or by input, let time pass with Wait and look at the outcome.
 * AllowTimeStop and AddThug add what some scenes need and come after Enter.
 */
#include "data/characters/character_config.h"
#include "data/enums/bearing.h"
#include "data/enums/enemies.h"
#include "data/enums/equipment.h"
#include "data/enums/fighting.h"
#include "data/enums/maps.h"
#include "data/enums/players.h"
#include "data/enums/rooms.h"
#include "data/enums/states.h"
#include "data/tables/characters.h"
#include "data/tables/config_data.h"
#include "enemies/enemy_service.h"
#include "engine/types/type.h"
#include "player/hero/hero_states.h"
#include "player/hero/vad.h"
#include "player/partner/honglian.h"
#include "player/partner/vod_eziz.h"
#include "player/party.h"
#include "player/player_service.h"
#include "tests/world/recorder.h"
#include "tests/world/rooms.h"

using namespace QV;

// Hero and partner in a room of the wilds.
struct PartnerTest : RoomsTest {
  Vad* hero = nullptr;
  VodEziz* diru = nullptr;

  PartnerTest() {
    PutRoom(EGameMap::关卡1_1, "", EMapType::副本);
    // The characters share this body and differ in their component. 红莲 and 浮叶 are both VodEziz, as
    // two styles of the same partner.
    const auto person = [](const std::string& component) {
      return R"({"tag": "Player", "CircleCollider": {"radius": 0.3}, "Body": {}, )" + component +
             R"(, "children": [{"name": "AnimatorP", "children": [{"name": "Head"}]}]})";
    };
    PutTemplate("Prefabs/Characters/Player/瓦德", person(R"("Vad": {"playerId": "瓦德"})"));
    PutTemplate("Prefabs/Characters/Player/红莲", person(R"("VodEziz": {"playerId": "红莲"})"));
    PutTemplate("Prefabs/Characters/Player/浮叶", person(R"("VodEziz": {"playerId": "浮叶"})"));
    for (const EPlayerId id : {EPlayerId::瓦德, EPlayerId::红莲, EPlayerId::浮叶}) {
      state->saveData->OpenCharacter(static_cast<int>(id));
      PlayerAttribute& attr = state->GetPlayerInfo(id)->attr;
      // With 100 of 100 points for all, the tests can read any loss or healing straight from HP.
      attr.HPBase = attr.HP = 100;
      attr.MoveSpeedBase = 5;
    }
  }

  // The hero begins at the origin and the partner where the test wants her, with the control on
  // the hero.
  void Enter(Vec3 partner) {
    Begin();
    Maps().ChangeMap(EGameMap::关卡1_1);
    MapMgr::MapIsValid = true;
    hero = dynamic_cast<Vad*>(Add(1, {}));
    diru = dynamic_cast<VodEziz*>(Add(2, partner));
    ASSERT_TRUE(hero && diru);
    PlayerService::Instance()->SwitchPlayerControl(false);
    Wait(0.1f);
  }
  void AllowTimeStop() {
    const auto transposition = std::make_shared<PlayerSkill>();
    transposition->roleState = kTransposition;
    diru->allAttacks[kTransposition] = transposition;
    state->saveData->openData.openTimeStop = true;
    state->saveData->playerData.keCount = 1000;
  }
  // The object is created inactive, so that its tag, place and id are set before the enemy comes
  // to life. Its health is written only after a few steps, when it has started.
  static Enemy* AddThug() {
    Object* pool = World::Get().Create("thug", nullptr, false);
    pool->tag = "Enemy";
    pool->SetPosition({2, 0, 0});
    auto* thug = dynamic_cast<Enemy*>(pool->Add(*findType("QV.GangsterPool")));
    thug->enemyId = EEnemyId::水池混混;
    thug->woodenChild = true;
    pool->SetActive(true);
    EnemyService::Instance()->AddEnemy(*thug);
    Wait(0.1f);
    thug->info->attr.HPBase = thug->info->attr.HP = 100;
    return thug;
  }
  // Goes on until the time is used up, so a rest smaller than a step still takes a whole one.
  static void Wait(float seconds) {
    for (; seconds > 0; seconds -= kFixedStep) World::Get().Step(kFixedStep);
  }
  float Apart() const { return PlayerService::Instance()->GetTwoRoleDistance(); }
};

TEST_F(PartnerTest, FollowsAndWakesTheHero) {
  Enter({8, 0});
  Wait(3);
  EXPECT_LT(Apart(), 2.5f);
  EXPECT_EQ(diru->sequentState, ERoleState::闲置);
  // She comes from x = 8 and the hero is at the origin, so she has to look to the left.
  EXPECT_EQ(diru->currentDirection, EDirection::向左);

  Wait(10);
  hero->SetSequentState(ERoleState::眩晕, {5.0f});
  Wait(2);
  // Being woken costs the hero one of his 100 points.
  EXPECT_EQ(hero->info->attr.HP, 99);
  EXPECT_NE(hero->sequentState, ERoleState::眩晕);
  hero->SetSequentState(ERoleState::眩晕, {5.0f});  // the partner does not wake him again so soon
  Wait(3);
  EXPECT_EQ(hero->info->attr.HP, 99);

  // The long wait makes her ready to help again. Without it, the unchanged health would prove
  // nothing about the case that follows.
  Wait(10);
  hero->SetSequentState(ERoleState::眩晕, {1.0f});  // he comes to before her slap
  Wait(2);
  EXPECT_EQ(hero->info->attr.HP, 99);

  Wait(10);
  hero->info->attr.HP = 1;
  hero->SetSequentState(ERoleState::眩晕, {5.0f});
  Wait(2);
  EXPECT_NE(hero->sequentState, ERoleState::眩晕);
  EXPECT_EQ(hero->info->attr.HP, 1) << "her help never ends the game";
}

TEST_F(PartnerTest, CrouchesAtHerLastPointAndRestsUntilSheIsWell) {
  Enter({1, 0});
  diru->BeATK(BeAttackParam::Create(hero, 100000, 0));
  // Even a hit far beyond her health leaves her one point; she crouches instead of dying.
  EXPECT_EQ(diru->info->attr.HP, 1);
  for (int i = 0; i < 60 && !diru->IsDefend(); ++i) Wait(kFixedStep);
  EXPECT_EQ(diru->sequentState, kCrouchDefend);
  diru->BeATK(BeAttackParam::Create(hero, 100000, 0));
  EXPECT_EQ(diru->sequentState, kCrouchDefend);
  Wait(6);
  EXPECT_EQ(diru->sequentState, kResting);
  diru->FullHP();
  Wait(0.1f);
  EXPECT_TRUE(diru->IsFree());
  for (const ERoleState state : {kCrouchDefend, ERoleState::闲置}) {
    diru->SetSequentState(state);
    EXPECT_EQ(diru->CheckInvicible(), state == kCrouchDefend);
  }
}

TEST_F(PartnerTest, SitsDownWhenThePlayerReleasesHerButtonButNotWhenACallDoes) {
  Enter({1, 0});
  // The call comes first because she must still be standing for the release. In the other order
  // she would already sit when the call is tested.
  for (const bool call : {true, false}) {
    input::Send({.name = "Q", .down = true});
    Wait(0.1f);
    input::Send({.kind = call ? InputEvent::Kind::AllCancelled : InputEvent::Kind::Key, .name = "Q"});
    Wait(1);
    EXPECT_EQ(diru->sequentState == kResting, !call);
  }
}

TEST_F(PartnerTest, ComesBackWhateverEndsHerJump) {
  Enter({1, 0});
  diru->SetSequentState(kSmokeShell, {ERoleState::闲置, Vec3{3, 1, 0}});
  // During the jump she is shrunk to nothing. Whether another state breaks it off or it ends by
  // itself, her size has to come back.
  EXPECT_EQ(diru->object().localScale(), Vec3{});
  diru->SetSequentState(ERoleState::闲置);
  EXPECT_EQ(diru->object().localScale(), (Vec3{1, 1, 1}));
  diru->SetSequentState(kSmokeShell, {ERoleState::闲置, Vec3{3, 1, 0}});
  Wait(0.3f);
  EXPECT_EQ(diru->object().localScale(), (Vec3{1, 1, 1}));
  EXPECT_LT(Distance(diru->object().position(), {3, 1, 0}), 0.5f);
}

TEST_F(PartnerTest, ChangesPlacesAndHandsOverTheControl) {
  Enter({1, 0});
  // The number says who is steered afterwards, 2 for the partner and 1 for the hero. She takes his
  // place either way.
  for (const int driven : {2, 1}) {
    const Vec3 there = hero->object().position();
    diru->SetSequentState(kTransposition, {driven});
    EXPECT_LT(Distance(diru->object().position(), there), 0.01f);
    EXPECT_EQ(diru->allowControl, driven == 2);
    EXPECT_TRUE(diru->IsFree());
  }
}

TEST_F(PartnerTest, AStoryThatEndsAnEndingTimeStopDoesNotSwapThemAgain) {
  Enter({3, 0});
  AllowTimeStop();
  const Vec3 place = hero->object().position();
  PlayerService& players = *PlayerService::Instance();
  players.StopTime(true, false);
  Wait(0.2f);
  EXPECT_TRUE(diru->allowControl);
  players.StopTime(false, false);
  // The first call has begun the return, and this one arrives before it is done. A second exchange
  // would leave the hero at her place and without control.
  players.StopTime(false, true);
  Wait(0.2f);
  EXPECT_FALSE(StoppedTime::IsOn());
  EXPECT_TRUE(hero->allowControl);
  EXPECT_LT(Distance(hero->object().position(), place), 0.01f);
}

TEST_F(PartnerTest, IsSteeredAsLongAsTimeStands) {
  Enter({3, 0});
  AllowTimeStop();
  PlayerService& players = *PlayerService::Instance();
  players.StopTime(true, false);
  Wait(0.2f);
  diru->SetSequentState(ERoleState::眩晕, {1.0f});
  EXPECT_TRUE(diru->IsFree()) << "she would be dizzy until time goes on";
  ASSERT_TRUE(Party::Replace(EPlayerId::浮叶));
  Wait(0.1f);
  // Asks the service, since diru still points to the style that was replaced.
  EXPECT_TRUE(players.VodEziz->allowControl) << "her other style has to be steered, too";
}

TEST_F(PartnerTest, TheHealReachesHerAlsoWhileSheWalks) {
  PutTemplate("Animation/特效/Particle/能量飞行", "{}");
  Enter({3, 0});
  diru->info->attr.HP = 50;
  hero->info->harmCount = 20;
  hero->SetSequentState(kSpecialAttack);
  EXPECT_EQ(hero->info->harmCount, 0);
  // She moves two units in 40 steps while the healing flies to her, so it has to follow her. The
  // 20 points of harm raise her from 50 to 70.
  for (int i = 0; i < 40; ++i) {
    diru->Carry(diru->object().position() + Vec3{0.05f, 0, 0});
    Wait(kFixedStep);
  }
  EXPECT_EQ(diru->info->attr.HP, 70);
}

TEST_F(PartnerTest, TheStickThatSteersHerNeitherSpinsTheHeroNorLetsHimClimb) {
  Enter({3, 0});
  AllowTimeStop();
  // The key stays down through both rounds, so the hero would react to it as well if he still
  // listened.
  Send({.name = "W", .down = true});
  for (const ERoleState doing : {ERoleState::旋转, kClimbing}) {
    hero->SetSequentState(ERoleState::闲置);
    hero->SetSequentState(doing, {true});
    PlayerService::Instance()->StopTime(true, false);
    Wait(0.2f);
    const Vec3 place = hero->object().position();
    Wait(0.2f);
    EXPECT_TRUE(diru->IsMoving());
    EXPECT_NE(hero->sequentState, ERoleState::旋转);
    EXPECT_EQ(hero->object().position(), place);
    PlayerService::Instance()->StopTime(false, false);
    Wait(0.2f);
  }
}

TEST_F(PartnerTest, FindsAHiddenEnemyOnlyWhenItHitsSomebody) {
  Enter({1, 0});
  Enemy* thug = AddThug();
  // The thug hides two units from the origin. Without an attacker she must not find it, even so
  // near; named as the attacker, it becomes her target.
  thug->SetSequentState(static_cast<ERoleState>(101));
  for (Enemy* attacker : {static_cast<Enemy*>(nullptr), thug}) {
    PlayerService::Instance()->DiruDefaultATKTarget(attacker);
    Wait(0.6f);
    EXPECT_EQ(diru->ATKTarget.get(), attacker);
  }
}

TEST_F(PartnerTest, TurnsToWhoeverHitsHerUnlessSheCrouchesOrRests) {
  Enter({1, 0});
  Enemy* thug = AddThug();
  const auto hit = [&](int harm) {
    // Clears the target first, so that the result shows what this hit alone has done. The wait
    // lets the state of being hit pass.
    diru->SetAttackTarget(nullptr);
    diru->BeATK(BeAttackParam::Create(thug, harm, 0));
    EXPECT_EQ(diru->sequentState, ERoleState::被攻击);
    Wait(0.7f);
    return diru->ATKTarget.get();
  };
  EXPECT_EQ(hit(1), thug);
  diru->SetAttackTarget(nullptr);
  PlayerService::Instance()->DiruDefaultATKTarget(thug);
  PlayerService::Instance()->DiruFear(true);
  Wait(0.7f);
  EXPECT_EQ(diru->sequentState, kAfraid);
  EXPECT_EQ(diru->ATKTarget.get(), thug) << "nobody gives her one when her fear is over";
  diru->SetSequentState(ERoleState::闲置);
  diru->SetSequentState(kResting);
  // A hit interrupts her rest only briefly: she goes back to it and takes no target.
  EXPECT_EQ(hit(1), nullptr);
  EXPECT_EQ(diru->sequentState, kResting);
  diru->SetSequentState(ERoleState::闲置);
  EXPECT_EQ(hit(100000), nullptr);
  EXPECT_FALSE(diru->IsMovable());
}

TEST_F(PartnerTest, HerThirstKillsOnlyWhoeverBleedsEnough) {
  Enter({1, 0});
  Enemy* thug = AddThug();
  const auto bleeding = std::make_shared<BuffTable>();
  bleeding->id = static_cast<std::uint32_t>(EBuff::出血);
  bleeding->time = 9;
  ConfigDataManager::addConfigData(&BuffTable::description(), {bleeding});
  auto* red = World::Get().Create("red", nullptr, false)->Add<HongLian>();
  const auto thirst = std::make_shared<PlayerSkill>();
  // The thirst asks for two bleedings. The first call brings one and does no harm; the second
  // reaches the number and takes all 100 points.
  thirst->number = 2;
  red->allAttacks[ERoleState(RoleStateHongLian::嗜血代码)] = thirst;
  red->AddBloodBuff({thug});
  EXPECT_EQ(thug->info->attr.HP, 100);
  red->AddBloodBuff({thug});
  EXPECT_EQ(thug->info->attr.HP, 0);
}

TEST_F(PartnerTest, ATalkOfAPlaceWaitsForTheEndOfAFight) {
  Enter({1, 0});
  Enemy* thug = AddThug();
  Recorder<std::string> talks("QV.EventMgr.PlayMovie");
  // The place lies at the origin, where the hero already stands, and its name tells which talk it
  // starts.
  auto* place = NewObject("凯夏初见")->Add<BoxCollider>();
  place->SetTrigger(true);
  Wait(0.1f);
  EXPECT_TRUE(talks.calls.empty()) << "he would be held while the enemy strikes";
  thug->Die(0);
  Wait(0.1f);
  // Exactly one talk: it was put off and not lost, and it does not start again with each step he
  // stays there.
  EXPECT_EQ(talks.calls.size(), 1u);
}
