// A character that fights the player's side. Its numbers come from the enemy tables, its attacks from the character
// configuration.
#pragma once

#include "actors/role_character.h"
#include "data/characters/attributes.h"
#include "data/tables/characters.h"
#include "ui/hud/qv_number.h"

namespace QV {

struct EnemyAttribute : RoleAttribute {
  int Ke = 0, KeBase = 0;  // a shield that takes harm first
  RECORD(EnemyAttribute, Ke, KeBase)
};

struct EnemyInfo : RoleInfo {
  EnemyAttribute attr;
  std::uint32_t exp = 0;  // for whom beats it
  RECORD(EnemyInfo, attr, exp)

  // Without rows in the tables it has one point of life.
  static std::shared_ptr<EnemyInfo> Create(int characterId, int level, float hpKeRate);
};

class Enemy : public RoleCharacter {
 public:
  EEnemyId enemyId = EEnemyId::None;
  Vec3 beAttackEffectOffset;  // where hits show
  RECORD(Enemy, enemyId, beAttackEffectOffset)

  int movePoint = -1;  // which of the room's enemies it is; -1: none of them
  int level = 1;
  float hpKeRate = 0;  // share of its life and shield that it lacks from the start
  std::shared_ptr<EnemyInfo> info;

  int CharacterId() const override;
  std::string CharacterName() const override;
  std::string GetModelPath() const override;
  static const StateTable kBaseStates;
  const StateTable& States() const override;
  std::shared_ptr<BasicAttack> GetAttackData(ERoleState state, EWeaponMode weaponMode) override;
  bool ForbiddenStateChange(ERoleState newState) override;

  RoleAttribute* GetAttribute() const override;
  RoleInfo* GetInfo() const override;

  void BeATK(const std::shared_ptr<BeAttackParam>& hit) override;
  bool IntoHardStraight(const std::shared_ptr<BeAttackParam>& hit) override;
  int ReduceKe(int attackerId, int harm);  // what the shield took
  void DirectHarm(int atkValue, int attackId) override;
  bool CheckDie(Character* attacker) override;  // not while time is stopped
  void Die(int attackerId) override;
  void TimeStop(bool isStop) override;

  virtual void BeLocked(bool flag);  // the partner attacks it: a ring shows it
  bool beLocked = false;
  virtual bool AllowsDefaultTarget() const;  // the partner may choose it by herself

  // The nearer one of the player's characters in the room; null when there is none.
  RoleCharacter* GetATKTarget();

  void OnAwake() override;
  void InitAttribute() override;
  void InitAI() override;
  void SetSequentState(ERoleState state, const StartData& data = {}) override;
  void OnStart() override;

 private:
  void ShowHarm(int harm, int attackerId, bool isCrit);
  EBloodColor GetNumberColor(int attackerId, bool isCrit) const;
};

}  // namespace QV
