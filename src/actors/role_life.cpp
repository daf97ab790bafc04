// RoleCharacter: life and death.
#include "actors/role_character.h"
#include "data/enums/fighting.h"
#include "data/enums/states.h"
#include "framework/helper/qv_helper.h"
#include "fx/go_cache_service.h"
#include "story/dialogue/dialogue_mgr.h"

namespace QV {

namespace {
constexpr Vec3 kHealOffset{0, 0.3f, 0};
}  // namespace

// --- Life

RoleAttribute* RoleCharacter::GetAttribute() const { return nullptr; }

RoleInfo* RoleCharacter::GetInfo() const { return nullptr; }

int RoleCharacter::GetMaxHp() const {
  const RoleAttribute* attr = GetAttribute();
  return attr ? attr->HPBase : 0;
}

float RoleCharacter::GetHpRate() const {
  const int most = GetMaxHp();
  return most > 0 ? static_cast<float>(GetAttribute()->HP) / most : 0;
}

float RoleCharacter::GetMoveSpeed() const {
  const RoleAttribute* attr = GetAttribute();
  if (!attr) return 0;
  const RoleInfo* info = GetInfo();
  const auto slow = info ? info->GetBuff(EBuff::减速) : nullptr;
  return attr->MoveSpeedBase * (slow ? slow->table.speedBuff : 1);
}

void RoleCharacter::FullHP() {
  if (RoleAttribute* attr = GetAttribute()) attr->HP = GetMaxHp();
  UpdateHP();
}

void RoleCharacter::ReduceHP(int harm) {
  RoleAttribute* attr = GetAttribute();
  if (harm <= 0 || !attr) return;
  attr->HP -= harm;
  Log("失血" + std::to_string(harm) + "，剩余血量" + std::to_string(attr->HP));
  UpdateHP();
}

bool RoleCharacter::AddHP(int value, bool showEffect, Object* effectGo) {
  if (RoleAttribute* attr = GetAttribute()) {
    const bool fallen = attr->HP <= 0 && QVHelper::IsEnemy(CharacterId());
    if (fallen || attr->HP >= GetMaxHp()) return false;
    attr->HP = std::min(attr->HP + value, GetMaxHp());
    UpdateHP();
  }
  if (!showEffect) return true;
  if (DialogueMgr* words = GameFacade::GetDialogueMgr(); words && QVHelper::IsPlayer(CharacterId()))
    words->ShowNumbers(value, GetTipPos(), EBloodColor::绿色, 2, 0);
  AddHPEffect(effectGo);
  return true;
}

void RoleCharacter::AddHPEffect(Object* effectGo) {
  if (!effectGo) effectGo = GoCacheService::Instance()->GetHPIncreaseSingle();
  if (!effectGo) return;
  effectGo->GetOrAdd<FollowTarget>()->Follow(&object(), kHealOffset);
  effectGo->SetActive(true);
}

bool RoleCharacter::CheckDie(Character* attacker) {
  const RoleAttribute* attr = GetAttribute();
  if (!attr || attr->HP > 0 || sequentState == ERoleState::死亡) return false;
  Die(attacker ? attacker->CharacterId() : 0);
  return sequentState == ERoleState::死亡;  // subclasses may save the role
}

void RoleCharacter::Die(int attackerId) {
  Log("死亡");
  SetSequentState(ERoleState::死亡, {attackerId});
}

}  // namespace QV
