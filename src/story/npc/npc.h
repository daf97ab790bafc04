// A resident of the town. His timetable (data/story/npc_data.h) says where he stands by day and by night.
//
//   {"NPC": {"npcId": "马尔科"}, …}   in content/Prefabs/Characters/Npc
#pragma once

#include "actors/role_character.h"
#include "data/enums/names.h"

namespace QV {

// Kinds of residents. Members of a group share their pictures, and some sit or lean in a way of their own. Only those
// of the kind NPC greet the hero.
NAMED_ENUM(NpcKind, NPC = 0, Crowd, Marco, MemberHyena, OldJom, MemberAntelope, Gangster, WorkerDock,
           GuardGovernor)

class NPC : public RoleCharacter {
 public:
  ENpcId npcId = {};
  NpcKind kind = NpcKind::NPC;
  RECORD(NPC, npcId, kind)

  bool autoFaceHero = false;  // turns to the hero who comes near
  float moveSpeed = 0;
  Ref<Object> currentMissionGo;  // mission mark over his head; null when no mission leads to him

  void InitMissionIcon();  // called after missions changed

  int CharacterId() const override;
  std::string CharacterName() const override;
  std::string GetModelPath() const override;
  const StateTable& States() const override;
  void InitAttribute() override;
  void InitAI() override;
  void CreateMiniMapIcon() override;
  float GetMoveSpeed() const override;

 private:
  // Returns null when none of these lines is his.
  Object* LoadMissionIcon(const OrderedSet<std::uint32_t>& lines, const std::string& markName);
};

}  // namespace QV
