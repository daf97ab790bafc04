// A character of the player's side: the hero or the partner. What it is worth stands in the save.
#pragma once

#include "actors/role_character.h"
#include "data/characters/player_info.h"

namespace QV {

class Player : public RoleCharacter {
 public:
  EPlayerId playerId = EPlayerId::None;
  RECORD(Player, playerId)

  std::shared_ptr<PlayerInfo> info;  // null when the save does not know the character

  int CharacterId() const override;
  std::string CharacterName() const override;
  std::string GetModelPath() const override;
  static const StateTable kBaseStates;
  const StateTable& States() const override;
  std::shared_ptr<BasicAttack> GetAttackData(ERoleState state, EWeaponMode weaponMode) override;
  void ChangeStateDirection(float angle, bool executeMotion) override;  // all eight ways
  using RoleCharacter::ChangeStateDirection;

  RoleAttribute* GetAttribute() const override;
  RoleInfo* GetInfo() const override;
  int GetMaxHp() const override;
  float GetMoveSpeed() const override;

  std::shared_ptr<BeAttackParam> CalculateHarm(const AttackParam& attackParam) override;  // may be critical
  void BeATK(const std::shared_ptr<BeAttackParam>& hit) override;
  void DirectHarm(int atkValue, int attackId) override;

  virtual bool IsDefend() const;                            // crouches, and leaves nowhere
  void UpdateRadarAttribute(EAttributeType attributeType);  // shows over the head that it grew

  void OnAwake() override;
  void InitAttribute() override;
  void InitAI() override;    // the player thinks for it
  void OnUpdate() override;  // the player's hands on it; in towns it only walks and uses things

 private:
  void InteractiveResource();  // uses what is before it
};

}  // namespace QV
