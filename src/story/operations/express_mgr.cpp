/*
 * Shows small faces on characters in answer to events in the game. HitMurmurExpress turns an event
 * into a text key, finds the rows for it, draws from them, and plays the first one drawn if its
 * limit allows. The rows are sorted by key in OnAwake, which must run before events can find any.
 * Uses are remembered per room in the map manager and per game through sceneProxy. A face can also
 * be played directly by the id of its row, without key or limit.
 */
#include "story/operations/express_mgr.h"

#include "actors/role_character.h"
#include "data/config/qv_config.h"
#include "data/tables/texts.h"
#include "engine/core/log.h"
#include "framework/timer_service.h"
#include "player/stopped_time.h"
#include "story/world/scene_proxy.h"
#include "ui/screen/ui_service.h"
#include "world/map_mgr.h"

namespace QV {

void ExpressMgr::OnAwake() {
  SubMgr::OnAwake();
  murmurExpressionDic = RowsByTrigger<MurmurExpressionTable>();
}

void ExpressMgr::HitMurmurExpress(EMurmurExpressOpenType type, const Value::List& data) {
  // The last entry of data is the object that shows the face, so an empty list cannot be used.
  if (StoppedTime::IsOn() || data.empty()) return;
  const bool ofEnemy = type == EMurmurExpressOpenType::怪物血量低于百分之五十 ||
                       type == EMurmurExpressOpenType::怪物造成伤害时;
  std::string key = std::to_string(static_cast<int>(type));
  // For these two events the enemy's id is part of the key: type number 3 and enemy 12 would give
  // "3,12", so each enemy has its own faces and its own limit.
  if (ofEnemy) key += "," + data[0].ToText();
  Log("判断小表情条件:" + nameOf(type) + "-" + key);
  const auto answers = GetMurmurExpressions(type, key);
  // IsFresh must be asked last, since asking already counts as a use.
  if (answers.empty() || !IsFresh(answers.front()->triggerOut, key)) return;
  Log("小表情触发:" + std::to_string(answers.front()->expressId));
  PlayExpress(answers.front()->expressId, data.back().As<Object*>(), answers.front()->time);
}

std::vector<const MurmurExpressionTable*> ExpressMgr::GetMurmurExpressions(EMurmurExpressOpenType type,
                                                                           const std::string& triggerIn) {
  const auto* rows = murmurExpressionDic.find(triggerIn);
  return rows ? Draw(*rows) : std::vector<const MurmurExpressionTable*>{};
}

// Returns false for a face that is used up: a limit of 1 allows it once per visit of the room, 2 once per game.
bool ExpressMgr::IsFresh(std::uint32_t triggerOut, const std::string& key) {
  if (triggerOut == 1) return GameFacade::GetMapMgr()->mapMurmurExpressSet.insert(key);
  if (triggerOut != 2) return true;
  // Has to be read before the key is added, or it would never be fresh.
  const bool fresh = !sceneProxy->CheckExpressMurmur(key);
  sceneProxy->AddExpressMurmur(key);
  return fresh;
}

void ExpressMgr::PlayExpress(std::uint32_t expressId, Object* go, float lifeTime) {
  const auto face = static_cast<ECharacterExpress>(expressId);
  if (QVConfig::showDebug) UIService::Instance()->ShowFloatText("触发小表情" + nameOf(face), 0);
  auto* role = go ? go->Get<RoleCharacter>() : nullptr;
  // A face already showing is not interrupted.
  if (!role || role->IsExpressPlaying()) return;
  role->ShowExpress(face);
  // Without a positive time no timer is started, and the face is not hidden from here.
  if (lifeTime <= 0) return;
  After(lifeTime, role, [role] { role->HideExpress(); });
}

void ExpressMgr::PlayExpress(std::uint32_t murmurId) {
  const auto* row = ConfigDataManager::GetDataById<MurmurExpressionTable>(murmurId);
  if (!row) return;
  // The row may name several characters, as in "12,15". Everyone in the room with one of these ids
  // shows the face, even if several share an id.
  for (const std::string_view part : Split(row->characterId, ','))
    for (RoleCharacter* role : GameFacade::GetMapMgr()->GetAllRole())
      if (role->CharacterId() == ParseNumber<int>(part))
        role->ShowExpress(static_cast<ECharacterExpress>(row->expressId));
}

}  // namespace QV
