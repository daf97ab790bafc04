/*
 * Gives the shared character code what is particular to a resident: his number, name, pictures,
 * idle motion and speed, and the marks that point the player to him. Pictures and idle motion come
 * from two small tables, searched by kind and then by person or posture. The mission mark is
 * worked out from the dialog sets of TrackMission, so InitMissionIcon must run again whenever
 * those sets change. Residents of the kind Crowd get neither a speed from the table nor an AI.
 */
#include "story/npc/npc.h"

#include "actors/states/shared_states.h"
#include "app/resources/resource_mgr.h"
#include "data/enums/bearing.h"
#include "data/enums/characters.h"
#include "data/tables/characters.h"
#include "data/tables/config_data.h"
#include "data/tables/texts.h"
#include "engine/core/world.h"
#include "framework/helper/qv_helper.h"
#include "story/flow/track_mgr.h"
#include "story/missions/track_mission.h"
#include "world/map_mgr.h"

namespace QV {

namespace {

constexpr float kIconHeight = 0.45f;  // the name shows while the hero is near
const std::string kIconFolder = "Animation\\地图\\图标\\";

// Picture folders that the members of a group share: one for those in the list, one for all others.
struct GroupLook {
  NpcKind kind;
  std::vector<ENpcId> some;
  const char *theirs, *others;  // folders; null: the folder of the person's own name
};
const GroupLook kLooks[] = {
    {NpcKind::MemberHyena, {ENpcId::德尼}, nullptr, "鬣狗组员"},
    {NpcKind::MemberAntelope, {static_cast<ENpcId>(147)}, "羚羊成员男", "羚羊成员女"},
    {NpcKind::Gangster, {static_cast<ENpcId>(137)}, "混混女", "混混男"},
    {NpcKind::WorkerDock, {static_cast<ENpcId>(124), static_cast<ENpcId>(126)}, "码头工人1", nullptr},
    {NpcKind::GuardGovernor, {}, nullptr, "总督警卫"},
};

struct Pose {
  NpcKind kind;
  EModelPosture posture;
  int motion;
};
constexpr Pose kPoses[] = {{NpcKind::Marco, EModelPosture::跪姿, 511},
                           {NpcKind::MemberHyena, EModelPosture::跪姿, 511},
                           {NpcKind::OldJom, EModelPosture::站靠, 511},
                           {NpcKind::OldJom, EModelPosture::跪姿, 512}};

class NpcStateIdle : public StateIdle {
 public:
  void OnMotion() override {
    PATCHABLE(NpcStateIdle::OnMotion);
    const auto* person = dynamic_cast<const NPC*>(roleCharacter);
    // Kind and posture must both match: OldJom plays motion 511 when he leans and 512 when he
    // kneels. In any other posture he falls through to the common idle motion.
    for (const Pose& pose : kPoses)
      if (person && pose.kind == person->kind && pose.posture == person->modelPosture)
        return PlayMotion(Motion::Always(static_cast<EMotion>(pose.motion)));
    StateIdle::OnMotion();
  }
};

}  // namespace

const StateTable& NPC::States() const {
  // Built on the first call and then shared by all residents, so nothing that belongs to one
  // person may go in here.
  static const StateTable kStates = {RoleCharacter::kBaseStates, {1, "闲置", New<NpcStateIdle>}};
  return kStates;
}

int NPC::CharacterId() const { return static_cast<int>(npcId); }

std::string NPC::CharacterName() const { return nameOf(npcId); }

std::string NPC::GetModelPath() const {
  std::string folder = CharacterName();
  // A null folder keeps the person's own name. Gangster 137 gets 混混女 and every other Gangster 混混男,
  // while 德尼 keeps his own folder among the MemberHyena.
  for (const GroupLook& look : kLooks) {
    if (look.kind != kind) continue;
    const bool some = std::find(look.some.begin(), look.some.end(), npcId) != look.some.end();
    if (const char* shared = some ? look.theirs : look.others) folder = shared;
  }
  return "Animation\\角色\\Npc\\" + folder + "\\vantri";
}

void NPC::InitAttribute() {
  if (kind == NpcKind::Crowd) return;
  const auto* row = ConfigDataManager::GetDataById<NPCTable>(static_cast<std::uint32_t>(npcId));
  // Without a row in the table the speed stays as it was, which is 0 for a new resident.
  if (row) moveSpeed = static_cast<float>(row->moveSpeed);
}

void NPC::InitAI() {
  if (kind != NpcKind::Crowd) RoleCharacter::InitAI();
}

float NPC::GetMoveSpeed() const { return moveSpeed; }

// --- Marks

void NPC::InitMissionIcon() {
  // The old mark must go before the reference is overwritten, or it would stay on the screen with
  // nobody holding it.
  if (currentMissionGo) Destroy(currentMissionGo.get());
  const TrackMission& missions = *GameFacade::GetTrackMgr()->trackMission;
  currentMissionGo = LoadMissionIcon(missions.dialogInMainSet, "主线");
  // A main mission takes precedence; the branch lines are searched only when no main mark was
  // made.
  if (!currentMissionGo) currentMissionGo = LoadMissionIcon(missions.dialogInBranchSet, "支线");
}

Object* NPC::LoadMissionIcon(const OrderedSet<std::uint32_t>& lines, const std::string& markName) {
  for (const std::uint32_t id : lines) {
    const auto* line = ConfigDataManager::GetDataById<DialogTable>(id);
    // Lines without a row, or meant for somebody else, are passed over. The first line that is his
    // ends the search, so he gets one mark however many lines lead to him.
    if (!line || line->missionCharacter != static_cast<std::uint32_t>(CharacterId())) continue;
    Object* made =
        ResourceMgr::Make(kIconFolder + "任务", modelHead ? modelHead.get() : &object(), {0, kIconHeight},
                          QVHelper::IsTownIndoor(MapMgr::nowMapId) ? 0.7f : 1.4f);
    if (!made) return nullptr;
    made->name = "任务对话" + std::to_string(id);
    if (Object* mark = made->Find(markName)) mark->SetActive(true);
    return made;
  }
  return nullptr;
}

void NPC::CreateMiniMapIcon() { PlaceMiniMapIcon(kIconFolder + (npcId == ENpcId::比陶 ? "NPC1" : "NPC2")); }

}  // namespace QV
