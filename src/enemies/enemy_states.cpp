#include "enemies/enemy_states.h"

#include "actors/character_model.h"
#include "app/input/input_service.h"
#include "data/characters/character_config.h"
#include "data/config/qv_config.h"
#include "engine/core/log.h"
#include "engine/graphics/material.h"
#include "framework/helper/qv_helper.h"
#include "menus/bag/bag_mgr.h"
#include "player/hero/hero.h"
#include "player/player_service.h"
#include "world/map_mgr.h"

namespace QV {

namespace {
constexpr float kLongest = 10;  // seconds
}

// --- Moving

void EnemyStateRunning::MyUpdate() {
  PATCHABLE(EnemyStateRunning::MyUpdate);
  moveSpeed = roleCharacter->GetMoveSpeed();
  StateRunning::MyUpdate();
}

void EnemyStateBacking::MyUpdate() {
  PATCHABLE(EnemyStateBacking::MyUpdate);
  moveSpeed = roleCharacter->GetMoveSpeed();
  StateBacking::MyUpdate();
}

// --- Striking, and being struck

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

void EnemyStateBeAttack::OnMotion() {
  PATCHABLE(EnemyStateBeAttack::OnMotion);
  PlayMotion(row->motion);
  if (QVConfig::stopTimeSign) {
    if (roleCharacter->characterModel) roleCharacter->characterModel->PauseMotion();
    return;
  }
  BeAttackedMove();
  if (beAttackParam && QVHelper::IsHero(beAttackParam->GetAttackerId())) InputService::Instance()->Viberate();
}

void EnemyStateBeAttack::MyUpdate() {
  PATCHABLE(EnemyStateBeAttack::MyUpdate);
  if (!QVConfig::stopTimeSign) StateBeAttack::MyUpdate();
}

// --- Death

void EnemyStateDead::OnStart() {
  PATCHABLE(EnemyStateDead::OnStart);
  if (roleCharacter->isDead) return;
  StateDead::OnStart();
  const auto config = QVConfig::GetEnemyConfigItem(roleCharacter->CharacterId());
  const MapMgr* map = GameFacade::GetMapMgr();
  if (BagMgr* bag = GameFacade::GetBagMgr(); bag && map && config)
    bag->DropItems(map->nowMapTrans.get(), config->dropConfigs, roleCharacter->object().position(), {});
  for (const Ref<Object>& part :
       {roleCharacter->modelHead, roleCharacter->modelBottom, roleCharacter->miniMapIcon})
    if (part) part->SetActive(false);
  roleCharacter->EnableCollider(false);
  roleCharacter->SetSpriteOrder(roleCharacter->modelParent.get(), -1);
  roleCharacter->isDead = true;
  roleCharacter->SetEnabled(false);
}

// --- Ice

void EnemyStateFrozen::OnStart() {
  PATCHABLE(EnemyStateFrozen::OnStart);
  StateSequent::OnStart();
  CharacterModel* model = roleCharacter->characterModel.get();
  if (!model) return;
  model->PauseMotion();
  static const auto kIce = [] {
    auto ice = std::make_shared<Material>();
    ice->shader = "ice";
    return ice;
  }();
  model->SetShader(kIce);
}

void EnemyStateFrozen::OnParam(const StartData& data) {
  PATCHABLE(EnemyStateFrozen::OnParam, data);
  Take(data, 0, frozenEndHarmRate);
}

void EnemyStateFrozen::OnStop() {
  PATCHABLE(EnemyStateFrozen::OnStop);
  StateSequent::OnStop();
  if (CharacterModel* model = roleCharacter->characterModel.get()) {
    model->RecoverShader();
    if (!QVConfig::stopTimeSign) model->ResumeMotion();
  }
  const Hero* hero = PlayerService::Instance()->Hero.get();
  const RoleAttribute* attr = roleCharacter->GetAttribute();
  if (!hero || !attr || attr->HP <= 0) return;
  const float thaw = (frozenEndHarmRate + 1) * hero->GetAttackValue();
  roleCharacter->DirectHarm(static_cast<int>(std::nearbyint(thaw)), hero->CharacterId());
}

}  // namespace QV
