// The effects that a character is under. Each kind can be there several times at once.
#pragma once

#include "data/characters/attack.h"
#include "data/tables/characters.h"

namespace QV {

class RoleCharacter;

struct BuffInfo : engine::Record {
  std::uint32_t id = 0;
  std::string goName;  // names this one, of all that the character ever had
  float leftTime = 0;  // seconds; below zero from the start: endless
  BuffTable table;
  std::shared_ptr<BasicAttack> attackData;
  bool enable = false;
  // Of a buff that does something again and again; not stored
  float sinceTick = 0, total = 0;  // seconds since it last did, and that it ran in all
  int strengthened = 0;            // times that it did so more strongly
  RECORD(BuffInfo, id, goName, leftTime, table, attackData, enable)

  static std::shared_ptr<BuffInfo> Create(const BuffTable& row);
};

struct RoleInfo : engine::Record {
  engine::Dictionary<std::uint32_t, engine::Dictionary<std::string, std::shared_ptr<BuffInfo>>> buffDic;
  RECORD(RoleInfo, buffDic)

  bool HasBuff(EBuff eBuff) const;
  int GetBuffCount(EBuff eBuff) const;
  // Only of a kind that is there once and cannot be there twice; else null.
  std::shared_ptr<BuffInfo> GetBuff(EBuff eBuff) const;
  float GetBuffAttack() const;  // the share that all of them add to the attack

  // The character is the one whose book this is, and shows it. With checkStack a buff that cannot be there once more
  // lasts longer instead, and the answer is null, as it is for a buff without a row.
  std::shared_ptr<BuffInfo> AddBuff(EBuff eBuff, RoleCharacter& roleCharacter, bool checkStack);
  void DeleteBuff(EBuff eBuff, RoleCharacter& roleCharacter);  // all of that kind
};

}  // namespace QV
