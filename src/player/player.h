// Base of the hero and the partner. Their level, life and equipment are stored in the save.
#pragma once

#include "actors/role_character.h"
#include "data/characters/player_info.h"

namespace QV {

class Player : public RoleCharacter {
 public:
  EPlayerId playerId = {};
  RECORD(Player, playerId)

  std::shared_ptr<PlayerInfo> info;  // the record in the save; null when the save lacks this character
  float stairPosX = 0;               // x of the stairs that the character climbs
  Ref<Object> xingYingPoint;  // arrow to the other player character, shown while their ornaments form a pair

  int CharacterId() const override;
  std::string CharacterName() const override;
  std::string GetModelPath() const override;
  static const StateTable kBaseStates;
  const StateTable& States() const override;
  void CreateMiniMapIcon() override;
  // Turns to the nearest of eight directions.
  void ChangeStateDirection(float angle, bool executeMotion) override;
  using RoleCharacter::ChangeStateDirection;
  static EDirection DirectionOf(float angle);  // the nearest of eight directions; angle in degrees

  // --- Skills and maximum values, which depend on learned skills, equipment and food
  virtual void Settle();  // recalculates skills and limits; may be called at any time
  std::map<ERoleState, std::shared_ptr<BasicAttack>> allAttacks;   // known attacks by state
  virtual void InitSkill();                                        // fills allAttacks
  std::shared_ptr<BasicAttack> GetAttack(ERoleState state) const;  // null when the attack is unknown
  bool CheckAttack(ERoleState state) const;
  void ClearAllCD();
  std::shared_ptr<BasicAttack> GetAttackData(ERoleState state, EWeaponMode weaponMode) override;
  virtual void ReleaseDodge();

  // --- Effects of weapon upgrades; null without a weapon or an upgrade
  std::shared_ptr<Equip> GetStrengthenBasic() const, GetStrengthenRefit() const;
  bool CheckStrengthenBuff(EBuff buff) const;

  // --- Attributes
  RoleAttribute* GetAttribute() const override;
  RoleInfo* GetInfo() const override;
  int GetMaxHp() const override;
  float GetMoveSpeed() const override;
  virtual void FullAttribute();  // refills life, and gas or knives of the partner
  void UpdateLevel(int expNum);  // adds experience, which all styles of the partner share
  void UpdateRadarAttribute(EAttributeType attributeType);  // shows over the head that the attribute grew

  // --- Fighting
  // The hit may be critical.
  std::shared_ptr<BeAttackParam> CalculateHarm(const AttackParam& attackParam) override;
  float CalculateDef() override;
  void BeATK(const std::shared_ptr<BeAttackParam>& hit) override;  // effects of every hit, after its harm
  void DirectHarm(int atkValue, int attackId) override;
  void ShowAfterImage(Object* image);  // left behind by a dodge; may be null
  void Weaken(int harm);               // takes life, but leaves at least one point
  void BeHarmByLaceration();           // harm of moving with an open wound
  virtual bool IsResting() const;
  void Die(int attackerId) override;

  virtual bool IsDefend() const;  // crouching or afraid; only the partner does
  bool IsControllable() const;
  float GetSecurityAngle();  // degrees; towards a quarter without enemies, if a few random tries find one

  void RefreshBuffUI() override;
  void ExtendBuffUI(const std::string& goName) override;
  void CreateBuffUI(const std::shared_ptr<BuffInfo>& buffInfo) override;
  void RemoveBuffUI(std::uint32_t buffId, const std::string& goName) override;

  void OnAwake() override;
  void OnFixedUpdate() override;
  void InitAttribute() override;
  void InitAI() override;  // none: the player controls the character

 private:
  void HandleLevelUp(int newLevel, int newExp, bool levelUp);
  bool SaveFromDeath();  // by an ornament, once per game
  float rested_ = 0;     // seconds rested with an open wound; short rests add up
  Routine hitColorChange();
  RoutineSlot hitColor_;
};

}  // namespace QV
