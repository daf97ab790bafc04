#include "data/characters/weapons.h"

#include <algorithm>

#include "data/enums/fighting.h"
#include "data/lookup.h"

namespace QV {

std::shared_ptr<PlayerPhysics> WeaponConfig::GetWeaponAttack(ERoleState roleState) const {
  return data::FindBy(weaponAttackList, &PlayerPhysics::roleState, roleState);
}

std::shared_ptr<PlayerPhysics> WeaponConfig::GetMagazineAttack() const {
  for (const auto& attack : weaponAttackList)
    if (attack && attack->bulletCapacity > 0) return attack;
  return nullptr;
}

void WeaponInfo::ResetInfo(const PlayerPhysics* weaponAttack) {
  strengthenLine = 0;
  equipAttribute = nullptr;
  strengthenOpenSet.clear();
  strengthenInfo.clear();
  equipBuffSet.clear();
  if (!weaponAttack || weaponAttack->weaponType != EWeaponType::枪) return;
  bulletCapacity = weaponAttack->bulletCapacity;
  FullBullet();
}

void WeaponInfo::FullBullet() { bulletCount = bulletCapacity; }

int WeaponInfo::GetStrengthenInfo(int id) const { return data::Lookup(strengthenInfo, id); }

void WeaponInfo::UpdateStrengthenInfo(int id) {
  const int count = ++strengthenInfo[id];
  UpdateEquipAttribute(id);
  SetStrengthenOpen(id, count);
}

static std::shared_ptr<EquipStrengthen> StepOf(const WeaponInfo& weapon, int id) {
  const auto config = weapon.GetStrengthenConfig();
  return config ? config->GetEquipStrengthen(id) : nullptr;
}

void WeaponInfo::UpdateEquipAttribute(int id) {
  const auto step = StepOf(*this, id);
  if (!step) return;
  if (!equipAttribute) {
    equipAttribute = std::make_shared<Equip>();
    equipAttribute->shootingCount = equipAttribute->BulletCapacityRatio = 1;
  }
  Equip& sum = *equipAttribute;
  const Equip& added = step->attribute;
  for (const auto value :
       {&Equip::AtkBuff, &Equip::CritRate, &Equip::CritDamage, &Equip::DizzyTime, &Equip::Def,
        &Equip::explodeAtkBuff, &Equip::dropAtkBuff, &Equip::HitRangeRate, &Equip::quickDurationReduce})
    sum.*value += added.*value;
  for (const auto change :
       {&Equip::reduceEnemySpeed, &Equip::allowQuickShooting, &Equip::openExplodeRemain, &Equip::openDropHarm,
        &Equip::openFrozen, &Equip::dodgeFullBullet, &Equip::critDodgeCD})
    sum.*change |= added.*change;
  sum.HpMax += added.HpMax;
  if (added.shootingCount > 0) sum.shootingCount += added.shootingCount;
  if (added.attackAgainBuff != 0) sum.attackAgainBuff = added.attackAgainBuff;
  if (added.buff != EBuff::None) equipBuffSet.insert(added.buff);

  if (added.BulletCapacity > 0) bulletCapacity += added.BulletCapacity * sum.BulletCapacityRatio;
  if (added.BulletCapacityRatio > 0) bulletCapacity *= sum.BulletCapacityRatio = added.BulletCapacityRatio;
  if (added.BulletCapacity > 0 || added.BulletCapacityRatio > 0) FullBullet();
}

void WeaponInfo::RenewEquipAttribute(const PlayerPhysics* weaponAttack) {
  const int capacity = bulletCapacity, count = bulletCount;
  bulletCapacity = weaponAttack && weaponAttack->weaponType == EWeaponType::枪 ? weaponAttack->bulletCapacity : 0;
  equipAttribute = nullptr;
  for (const auto& [id, taken] : strengthenInfo)
    if (const auto step = StepOf(*this, id))
      for (int i = std::min(taken, step->totalCount); i > 0; --i) UpdateEquipAttribute(id);
  bulletCapacity = std::max(capacity, bulletCapacity), bulletCount = count;
}

void WeaponInfo::SetStrengthenOpen(int id, int strengthenCount) {
  const auto step = StepOf(*this, id);
  if (!step || strengthenCount <= 0) return;
  for (const int child : step->children) AddStrengthenOpen(child);
}

void WeaponInfo::AddStrengthenOpen(int id) { strengthenOpenSet.insert(id); }

bool WeaponInfo::CheckStrengthenOpen(int id) const {
  const auto step = StepOf(*this, id);
  return (step && step->opened) || strengthenOpenSet.contains(id);
}

void PlayerWeaponInfo::Init(std::uint32_t weaponItemId, const PlayerPhysics* weaponAttack) {
  auto& info = data[weaponItemId];
  if (info) return;
  info = std::make_shared<WeaponInfo>();
  info->weaponItemId = weaponItemId;
  info->bulletCount = -1;
  info->ResetInfo(weaponAttack);
}

std::shared_ptr<WeaponInfo> PlayerWeaponInfo::GetInfo(std::uint32_t weaponItemId) const {
  return ::data::Lookup(data, weaponItemId);
}

void WeaponData::InitWeapon(int playerId, std::uint32_t weaponItemId, const PlayerPhysics* weaponAttack) {
  auto& player = infoDic[playerId];
  if (!player) player = std::make_shared<PlayerWeaponInfo>();
  player->Init(weaponItemId, weaponAttack);
}

std::shared_ptr<WeaponInfo> WeaponData::GetInfo(int playerId, std::uint32_t weaponItemId) const {
  const auto player = data::Lookup(infoDic, playerId);
  return player ? player->GetInfo(weaponItemId) : nullptr;
}

}  // namespace QV
