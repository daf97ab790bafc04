#include "tests/actors/room.h"

#include "data/enums/bearing.h"
#include "data/enums/fighting.h"
#include "data/enums/states.h"
#include "engine/core/stack.h"

namespace room {

REGISTER(Fighter)

const StateTable Fighter::kStates = {
    RoleCharacter::kBaseStates,
    {41, "技能1", New<StateCombat>, Motion::ByFacing(41)},
    {42, "技能2", New<StateCombat>, Motion::ByFacing(42)},
};

void Fighter::BeATK(const std::shared_ptr<BeAttackParam>& hit) {
  hits.push_back(hit);
  if (CheckInvicible() || sequentState == ERoleState::死亡) return;
  hp -= hit->attackValue;
  hit->beHarm = hit->attackValue;
  hit->beAttackedDirection = GetBeAttackedDirection(hit->attacker.get());
  HandleHardStraight(hit);
}

void Fighter::Die(int attackerId) {
  RoleCharacter::Die(attackerId);
  isDead = true;
  if (vanishes) Destroy(&object());
}

Room::Room() {
  QVConfig::setupConfig = std::make_shared<SetupConfig>();
  input::Reset();
  heard = LogWritten().Add([](const LogEntry& entry) {
    if (entry.type == LogType::Exception)
      ADD_FAILURE() << entry.message << "\n" << NameCallers(entry.stackTrace);
  });
  NewObject("Scene")->Add<GameFacade>();
  root = NewObject("Room");
  GameFacade::GetMapMgr()->nowMapTrans = root;
  MapMgr::MapIsValid = true;
}

Room::~Room() {
  ResetWorld();
  heard.Remove();
}

Fighter* Room::AddFighter(const std::string& tag, Vec3 place, int id) {
  Object* object = World::Get().Create("Fighter", root, false);
  object->tag = tag;
  object->SetPosition(place);
  object->Add<CircleCollider>()->SetRadius(0.3f);
  object->Add<Body>();
  auto* fighter = object->Add<Fighter>();
  fighter->id = id;
  fighter->defaultDirection = EDirection::向左;
  object->SetActive(true);
  return fighter;
}

Object* Room::AddWall(Vec3 place, Vec2 size, const std::string& tag) {
  Object* wall = NewObject("Wall", root);
  wall->tag = tag;
  wall->SetPosition(place);
  wall->Add<BoxCollider>()->SetSize(size);
  return wall;
}

std::shared_ptr<BasicAttack> Row(AttackRangeType type, float a, float b) {
  auto row = std::make_shared<BasicAttack>();
  row->attackRangeType = type;
  row->attackRangeA = a;
  row->attackRangeB = b;
  return row;
}
std::shared_ptr<BasicAttack> Box(float length, float width) {
  return Row(AttackRangeType::方形, length, width);
}
std::shared_ptr<BasicAttack> Fan(float radius, float opening) {
  return Row(AttackRangeType::扇形, radius, opening);
}

}  // namespace room
