#include "enemies/enemy_states.h"

#include "actors/role_character.h"
#include "data/characters/character_config.h"
#include "data/config/qv_config.h"
#include "engine/core/log.h"
#include "menus/bag/bag_mgr.h"
#include "world/map_mgr.h"

namespace QV {

namespace {
constexpr float kLongest = 10;  // seconds
}

void EnemyStateSkill::OnStart() {
  PATCHABLE(EnemyStateSkill::OnStart);
  StateCombat::OnStart();
  FaceAttackTarget();
}

void EnemyStateSkill::MyUpdate() {
  PATCHABLE(EnemyStateSkill::MyUpdate);
  StateCombat::MyUpdate();
  if (timeCount < kLongest || QVConfig::stopTimeSign) return;
  LogOnce("没有结束的技能：" + roleCharacter->CharacterName() + StateName());
  NextState();
}

void EnemyStateDead::OnStart() {
  PATCHABLE(EnemyStateDead::OnStart);
  if (roleCharacter->isDead) return;
  StateDead::OnStart();
  const auto config = QVConfig::GetEnemyConfigItem(roleCharacter->CharacterId());
  const MapMgr* map = GameFacade::GetMapMgr();
  if (BagMgr* bag = GameFacade::GetBagMgr(); bag && map && config)
    bag->DropItems(map->nowMapTrans.get(), config->dropConfigs, roleCharacter->object().position(), {});
  roleCharacter->isDead = true;
  roleCharacter->EnableCollider(false);
  roleCharacter->DisplayBottom(false);
}

}  // namespace QV
