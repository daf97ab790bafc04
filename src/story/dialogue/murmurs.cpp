// What characters say to themselves.
#include <algorithm>

#include "actors/role_character.h"
#include "data/enums/story.h"
#include "data/tables/texts.h"
#include "data/text/localization_service.h"
#include "engine/core/log.h"
#include "story/dialogue/dialogue_mgr.h"
#include "story/world/scene_proxy.h"
#include "world/map_mgr.h"

namespace QV {

namespace {

// True for kinds whose rows each name one subject: an enemy, an item, a person and so on.
bool HasSubject(EMurmurOpenType kind) {
  return (kind >= EMurmurOpenType::破坏资源 && kind <= EMurmurOpenType::怪物创建) ||
         kind == EMurmurOpenType::任务1000触发后 || kind == EMurmurOpenType::任务完成后靠近角色;
}

template <class Info, class Row>
std::shared_ptr<Info> MakeLine(const Row& row) {
  auto line = std::make_shared<Info>();
  line->content = row.content;
  line->dubName = row.dubName;
  line->characterExpress = row.characterExpression;
  return line;
}

// Returns false when the speaker is not here.
template <class Row>
bool Say(const Row& row, bool comesAgain = false) {
  RoleCharacter* speaker = GameFacade::GetMapMgr()->FoundRole(static_cast<int>(row.characterId));
  if (!speaker) return false;
  const auto line = MakeLine<MurmurInfo>(row);
  line->comesAgain = comesAgain;
  speaker->PlayMurmur(line, row.delay);
  return true;
}

// "1,101|102;2,5" means the maps 101 and 102, and those of the collection 5.
bool IsForMap(const std::string& condition, int map) {
  const auto lists = [map](std::string_view ids, char separator) {
    const auto all = Split(ids, separator);
    return std::any_of(all.begin(), all.end(), [map](auto id) { return ParseNumber<int>(id) == map; });
  };
  for (const std::string_view part : Split(condition, ';')) {
    const auto pieces = Split(part, ',');
    if (pieces.size() != 2) continue;
    if (pieces[0] == "1" && lists(pieces[1], '|')) return true;
    if (pieces[0] != "2") continue;
    for (const std::string_view id : Split(pieces[1], '|')) {
      const auto number = ParseNumber<std::uint32_t>(id);
      const auto* group = number ? ConfigDataManager::GetDataById<MapCollectionTable>(*number) : nullptr;
      if (group && lists(group->mapIds, ',')) return true;
    }
  }
  return false;
}

}  // namespace

// --- Something happened

void DialogueMgr::HitMurmurCondition(EMurmurOpenType kind, const Value::List& data) {
  std::string key = std::to_string(static_cast<int>(kind));
  if (HasSubject(kind) && !data.empty()) key += "," + data[0].ToText();
  Log("判断自语条件：" + nameOf(kind) + "-" + key);
  for (const auto* row : GetMurmurCondition(kind, key, data)) {
    const auto speaker = static_cast<int>(row->characterId);
    if (!sceneProxy->CheckChapter(row->chapter) || !GameFacade::GetMapMgr()->FoundRole(speaker)) continue;
    if (!IsFresh(row->triggerOut, key)) continue;
    Log("自语命中：" + row->content);
    const auto limit = ParseNumber<int>(row->triggerOut);
    Say(*row, kind == EMurmurOpenType::怪物使用技能 && limit != 1 && limit != 2);
  }
}

std::vector<const MurmurConditionTable*> DialogueMgr::GetMurmurCondition(EMurmurOpenType kind,
                                                                         const std::string& key,
                                                                         const Value::List& data) {
  const auto* known = murmurConditionDic.find(key);
  if (!known) return {};
  auto rows = *known;
  if (kind == EMurmurOpenType::怪物使用技能) {  // the third piece lists its states
    const std::string state = data.size() > 1 ? data[1].ToText() : "";
    std::erase_if(rows, [&](const MurmurConditionTable* row) {
      const auto pieces = Split(row->triggerIn, ',');
      return pieces.size() < 3 || state.empty() || pieces[2].find(state) == std::string_view::npos;
    });
  }
  return Draw(rows);
}

// Returns false for a murmur that is used up: a limit of 1 allows it once per game, 2 once per visit of the room.
bool DialogueMgr::IsFresh(const std::string& triggerOut, const std::string& key) {
  const auto limit = ParseNumber<int>(triggerOut);
  if (limit == 1) {
    const bool fresh = !sceneProxy->CheckMurmurRecord(key);
    sceneProxy->AddMurmurRecord(key);
    return fresh;
  }
  return limit != 2 || GameFacade::GetMapMgr()->mapMurmurSet.insert(key);
}

void DialogueMgr::PlayMurmurFixed(std::uint32_t id) {
  if (const auto* row = ConfigDataManager::GetDataById<MurmurFixedTable>(id))
    Say(*row);
  else
    LogError("自语固定小台词配置错误：" + std::to_string(id));
}

void DialogueMgr::PlayerMurmurCondition(std::uint32_t id) {
  if (const auto* row = ConfigDataManager::GetDataById<MurmurConditionTable>(id)) Say(*row);
}

// --- By chance

void DialogueMgr::UpdateMurmurRandom() {
  murmurRandomList.clear();
  for (const auto* row : ConfigDataManager::GetDataArrByName<MurmurRandomTable>()) {
    if (!IsForMap(row->condition, static_cast<int>(MapMgr::nowMapId))) continue;
    murmurRandomList.push_back(MakeLine<MurmurRandomInfo>(*row));
    murmurRandomList.back()->table = row;
  }
}

bool DialogueMgr::HasMurmurRandom() const { return !murmurRandomList.empty(); }

std::shared_ptr<MurmurInfo> DialogueMgr::GetMurmurRandom() {
  auto now = murmurRandomList;
  std::erase_if(now, [&](const auto& line) {
    const auto period = static_cast<ETimePeriod>(line->table->timePeriod);
    return (period != ETimePeriod::None && period != sceneProxy->CurrentTimePeriod()) ||
           !sceneProxy->CheckChapter(line->table->chapter);
  });
  return now.empty() ? nullptr : RandomItem(now);
}

}  // namespace QV
