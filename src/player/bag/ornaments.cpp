#include "player/bag/ornaments.h"

#include "data/characters/weapons.h"
#include "data/enums/fighting.h"
#include "data/enums/items.h"
#include "data/enums/states.h"
#include "data/items/slots.h"
#include "data/tables/items.h"
#include "enemies/enemy.h"
#include "engine/math/rounded.h"
#include "framework/helper/qv_helper.h"
#include "framework/helper/text.h"
#include "player/bag/ornament_mgr.h"
#include "player/player.h"
#include "story/world/scene_proxy.h"

namespace QV {

namespace {

// The ornament's row; null when the character does not wear it.
const OrnamentTable* FindWorn(int characterId, EItemId item) {
  const SceneProxy* scene = QVHelper::IsPlayer(characterId) ? SceneProxy::Get() : nullptr;
  const OrnamentInfo* worn = scene ? scene->GetPlayerOrnament(static_cast<EPlayerId>(characterId)) : nullptr;
  return worn ? worn->GetOrnamentById(static_cast<int>(item)) : nullptr;
}

bool IsPairWorn() { return OrnamentMgr::ornamentCombination == EOrnamentCombination::形影; }

}  // namespace

// --- The wearer hits an enemy

void Ornaments::LeaveShadow(const BeAttackParam& hit, Enemy& enemy) {
  if (enemy.info && IsPairWorn() && FindWorn(hit.GetAttackerId(), EItemId::形))
    enemy.info->AddBuff(EBuff::影, enemy, true);
}

int Ornaments::Strengthen(int attack, const BeAttackParam& hit, const Enemy& enemy) {
  const int attackerId = hit.GetAttackerId();
  if (const OrnamentTable* beads = FindWorn(attackerId, EItemId::僧人念珠)) {
    attack = Rounded((1 + beads->attackBuff) * attack);
    enemy.Log(FormatText("攻击力修正{0}，念珠Buff伤害倍率：{1}", {attack, beads->attackBuff}));
  }
  const auto* attacker = dynamic_cast<const RoleCharacter*>(hit.attacker.get());
  const RoleInfo* book =
      attacker && IsPairWorn() && FindWorn(attackerId, EItemId::影) ? attacker->GetInfo() : nullptr;
  if (const auto shadow = book ? book->GetBuff(EBuff::影) : nullptr) {
    attack = Rounded((1 + shadow->table.atkBuff) * attack);
    enemy.Log(FormatText("攻击力修正{0}，影Buff伤害倍率：{1}", {attack, shadow->table.atkBuff}));
  }
  return attack;
}

int Ornaments::Spare(int harm, const BeAttackParam& hit, Enemy& enemy) {
  if (enemy.useNianZhu || harm <= enemy.info->attr.HP || !FindWorn(hit.GetAttackerId(), EItemId::僧人念珠))
    return harm;
  enemy.useNianZhu = true;
  enemy.Log("念珠伤害剩余1点血");
  return enemy.info->attr.HP - 1;
}

bool Ornaments::CanExecute(const BeAttackParam& hit, const Enemy& enemy) {
  const OrnamentTable* ring = FindWorn(hit.GetAttackerId(), EItemId::断骨戒指);
  return ring && enemy.GetHpRate() < (QVHelper::IsBoss(enemy.CharacterId()) ? ring->bossDie : ring->mobDie);
}

int Ornaments::KeOfKill(int attackerId) {
  const OrnamentTable* watch = FindWorn(attackerId, EItemId::紫铜怀表);
  return watch ? watch->ke : 0;
}

// --- The wearer is hit

float Ornaments::MissRate(int partnerId) {
  const OrnamentTable* form = OrnamentMgr::xingYingEffect ? FindWorn(partnerId, EItemId::形) : nullptr;
  return form ? form->missRate : 0;
}

bool Player::SaveFromDeath() {
  if (!FindWorn(CharacterId(), EItemId::霸王之卵)) return false;
  if (std::exchange(sceneProxy->saveData->openData.useBaWangZhiLuang, true)) return false;
  FullAttribute();
  SetSequentState(ERoleState::闲置);
  return true;
}

int PlayerInfo::GetMaxHp(const WeaponData& weaponData) const {
  int sum = attr.HPBase;
  const auto weapon = refitId ? weaponData.GetInfo(static_cast<int>(playerId), refitId) : nullptr;
  if (weapon && weapon->equipAttribute) sum += weapon->equipAttribute->HpMax;
  if (const auto* scarf = ornament.GetOrnamentById(static_cast<int>(EItemId::鬣狗头巾)))
    sum += Rounded(scarf->hpRate * static_cast<float>(attr.HPBase));
  const auto jerky = GetBuff(EBuff::烤肉干);
  return jerky && jerky->table.hpRate > 0 ? Rounded(jerky->table.hpRate * static_cast<float>(sum)) : sum;
}

}  // namespace QV
