// The buffs of a character. Several of one kind can be active at once.
#pragma once

#include "data/characters/attack.h"
#include "data/tables/characters.h"

namespace QV {

class RoleCharacter;

struct BuffInfo : engine::Record {
  std::uint32_t id = 0;
  std::string goName;  // unique among all buffs
  float leftTime = 0;  // seconds; -1: endless
  BuffTable table;
  std::shared_ptr<BasicAttack> attackData;
  bool enable = false;
  // Timing of a repeated effect; not stored
  float sinceTick = 0, total = 0;  // seconds since the last effect, and since the first step
  int strengthened = 0;            // number of strengthened effects so far
  RECORD(BuffInfo, id, goName, leftTime, table, attackData, enable)

  static std::shared_ptr<BuffInfo> Create(const BuffTable& row);
};

struct RoleInfo : engine::Record {
  engine::Dictionary<std::uint32_t, engine::Dictionary<std::string, std::shared_ptr<BuffInfo>>> buffDic;
  RECORD(RoleInfo, buffDic)

  bool HasBuff(EBuff eBuff) const;
  int GetBuffCount(EBuff eBuff) const;
  // Returns the only buff of a kind that cannot stack; otherwise null.
  std::shared_ptr<BuffInfo> GetBuff(EBuff eBuff) const;
  float GetBuffAttack() const;  // sum of the attack bonuses of all buffs

  // Adds a buff and shows it on `roleCharacter`, the owner of this record. With checkStack, a full stack lasts longer
  // instead. Returns null when nothing was added.
  std::shared_ptr<BuffInfo> AddBuff(EBuff eBuff, RoleCharacter& roleCharacter, bool checkStack);
  void DeleteBuff(EBuff eBuff, RoleCharacter& roleCharacter);  // removes all of that kind
};

}  // namespace QV
