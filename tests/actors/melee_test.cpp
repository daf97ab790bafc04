// A crowd of roles of both camps, with random orders at random moments.
#include "actors/character_model.h"
#include "actors/prop_character.h"
#include "actors/prop_service.h"
#include "data/enums/fighting.h"
#include "data/enums/states.h"
#include "data/tables/config_data.h"
#include "enemies/enemy.h"
#include "enemies/enemy_service.h"
#include "engine/core/random.h"
#include "engine/graphics/sprite_renderer.h"
#include "player/stopped_time.h"
#include "tests/actors/room.h"

using namespace room;

namespace {

struct MeleeTest : RoomTest {
  std::vector<Ref<RoleCharacter>> roles;

  template <class T>
  static T Any(std::initializer_list<T> list) {
    return *(list.begin() + Random(0, static_cast<int>(list.size())));
  }
  static Vec3 AnyPlace() { return {Random(-8.0f, 8.0f), Random(-5.0f, 5.0f)}; }
  RoleCharacter* AnyRole() { return roles[Random(0, static_cast<int>(roles.size()))].get(); }

  RoleCharacter* NewRole() {
    const bool enemy = Random(0, 2) == 0;
    Object* object = World::Get().Create("role", root, false);
    object->tag = enemy ? "Enemy" : "Player";
    object->SetPosition(AnyPlace());
    object->Add<CircleCollider>()->SetRadius(0.3f);
    object->Add<Body>();
    Object* body = NewObject("model", NewObject("AnimatorP", object));
    body->tag = object->tag;
    body->Add<Animator>();
    body->Add<CircleCollider>()->SetTrigger(true);
    NewObject("帧", body)->Add<SpriteRenderer>();
    RoleCharacter* role;
    if (enemy) {
      auto* added = object->Add<Enemy>();
      added->enemyId = Any({EEnemyId(1003), EEnemyId(1006), EEnemyId(1008), EEnemyId(2002)});
      role = added;
    } else {
      auto* added = object->Add<Fighter>();
      added->id = Any({1, 2, 150});
      added->vanishes = Random(0, 2) == 0;
      for (const ERoleState state : {ERoleState::技能1, ERoleState::技能2}) {
        added->rows[state] = Random(0, 2) ? Fan(2, 120) : Box(3, 1);
        added->rows[state]->attackAnimation = Random(0.0f, 0.3f);
        added->rows[state]->beAttackedMove = 1;
      }
      role = added;
    }
    role->characterModel =
        body->Get<CharacterModel>() ? body->Get<CharacterModel>() : body->Add<CharacterModel>();
    object->SetActive(true);
    if (enemy) EnemyService::Instance()->AddEnemy(*static_cast<Enemy*>(role));
    return role;
  }

  void Order(RoleCharacter& role) {
    static const std::pair<const char*, Value> kMarks[] = {
        {"MotionAnimation", "1,1"}, {"AttackHit", {}},  {"AttackEnd", 3},   {"AttackDash", 2},
        {"MotionEnd", {}},          {"MotionIdle", {}}, {"AttackHold", ""}, {"OnDead", {}},
        {"AttackCharge", {}},       {"BitoAim", {}}};
    RoleCharacter* other = AnyRole();
    switch (Random(0, 16)) {
      case 0:
      case 1:
        return role.SetSequentState(static_cast<ERoleState>(Any({1, 2, 3, 4, 14, 41, 42, 46, 99, 12, 204})),
                                    {BeAttackParam::Create(other, 3, 1)});
      case 2:
        return role.SetAI(static_cast<EAIBehaviour>(Random(0, 13)));
      case 3:
        return role.StartRunning({role.object().position(), AnyPlace(), AnyPlace()});
      case 4:
        role.ChangeATKTarget(other, Random(0, 2), true);
        return;
      case 5:
        if (other) role.AttackHarm({other, &role}, {.damageTime = Random(0, 5), .beAttackedMove = 1});
        return;
      case 6:
        return role.PhysicMove({1, 0, 0}, Random(0.0f, 3.0f), Random(0, 2), PhysicMoveType::后坐力);
      case 7:
      case 8:
      case 9:
        if (const auto& [name, argument] = kMarks[Random(0, 10)]; role.characterModel)
          role.characterModel->object().Send(name, argument);
        return;
      case 10:
        StopTime(Random(0, 3) == 0);
        PropService::Instance()->TimeStop(StoppedTime::IsOn());
        return role.TimeStop(StoppedTime::IsOn());
      case 11:
        return role.AutoInvincible(0.3f);
      case 12:
        if (Random(0, 5) == 0) Destroy(&role.object());
        return;
      case 13:
        if (Random(0, 5) == 0) Destroy(role.characterModel ? &role.characterModel->object() : &role.object());
        return;
      case 14:
        if (RoleInfo* book = role.GetInfo())
          book->AddBuff(Any({EBuff::剧毒, EBuff::中毒}), role, Random(0, 2));
        return;
      default:
        return Shoot(role);
    }
  }

  void Shoot(RoleCharacter& role) {
    Object* object = World::Get().Create("arrow", root, false);
    object->tag = role.object().tag;
    object->SetPosition(role.object().position());
    object->Add<CircleCollider>()->SetTrigger(true);
    object->Add<Body>()->kind = BodyKind::Kinematic;
    auto* arrow = object->Add<PropCharacter>();
    arrow->autoDestroy = true;
    object->SetActive(true);
    arrow->beAttackParam = BeAttackParam::Create(&role, 5, 1);
    arrow->liveTime = 1;
    arrow->Fly(Vec3(Direction(Random(0.0f, 360.0f)) * 6));
  }
};

}  // namespace

TEST_F(MeleeTest, SurvivesAnyOrders) {
  SeedRandom(7);
  ConfigDataManager::Rows poisons;
  for (const EBuff kind : {EBuff::剧毒, EBuff::中毒}) {
    auto row = std::make_shared<BuffTable>();
    row->id = static_cast<std::uint32_t>(kind);
    row->time = kind == EBuff::剧毒 ? -1 : 2;
    row->stackCount = 2;
    row->interval = 0.3f;
    row->hp = 4;
    poisons.push_back(row);
  }
  ConfigDataManager::addConfigData(&BuffTable::description(), poisons);
  AddWall({0, 2}, {3, 0.5f});
  AddWall({-4, -2}, {0.5f, 3}, "Stair");
  for (int i = 0; i < 20; ++i) roles.push_back(NewRole());
  int made = 20;
  for (int step = 0; step < 6000; ++step) {
    for (int orders = Random(0, 4); orders > 0; --orders)
      if (RoleCharacter* role = AnyRole()) Order(*role);
    Steps(1);
    for (Ref<RoleCharacter>& role : roles) {
      if (role && role->isDead && Random(0, 50) == 0) Destroy(&role->object());
      if (role) continue;
      role = NewRole();
      ++made;
    }
  }
  EXPECT_GT(made, 60);
  for (const Ref<RoleCharacter>& role : roles) {
    const Vec3 place = role->object().position();
    EXPECT_TRUE(std::isfinite(place.x) && std::isfinite(place.y));
  }
}
