// A character of the player's side: the hero or the partner. What it is worth stands in the save.
#pragma once

#include "actors/role_character.h"
#include "data/characters/player_info.h"

namespace QV {

class Player : public RoleCharacter {
 public:
  EPlayerId playerId = {};
  RECORD(Player, playerId)

  std::shared_ptr<PlayerInfo> info;  // in the save itself; null when that does not know the character
  float stairPosX = 0;               // of the stairs that it is on
  Ref<Object> xingYingPoint;         // points at the other one, while both wear their half of a pair

  int CharacterId() const override;
  std::string CharacterName() const override;
  std::string GetModelPath() const override;
  static const StateTable kBaseStates;
  const StateTable& States() const override;
  void CreateMiniMapIcon() override;
  void ChangeStateDirection(float angle, bool executeMotion) override;  // all eight ways
  using RoleCharacter::ChangeStateDirection;
  static EDirection DirectionOf(float angle);  // the nearest of the eight

  // --- What it can do, and how much its gauges hold: by what it has learned, wears and ate
  virtual void Settle();                                           // works that out: at any time, also twice
  std::map<ERoleState, std::shared_ptr<BasicAttack>> allAttacks;   // its rows, by their states
  virtual void InitSkill();                                        // fills them
  std::shared_ptr<BasicAttack> GetAttack(ERoleState state) const;  // null when it cannot do that
  bool CheckAttack(ERoleState state) const;
  void ClearAllCD();
  std::shared_ptr<BasicAttack> GetAttackData(ERoleState state, EWeaponMode weaponMode) override;
  virtual void ReleaseDodge();

  // --- What steps in the making of its weapons gave; null before the first
  std::shared_ptr<Equip> GetStrengthenBasic() const, GetStrengthenRefit() const;
  bool CheckStrengthenBuff(EBuff buff) const;

  // --- What it is worth
  RoleAttribute* GetAttribute() const override;
  RoleInfo* GetInfo() const override;
  int GetMaxHp() const override;
  float GetMoveSpeed() const override;
  virtual void FullAttribute();                             // life, and whatever else a kind of player has
  void UpdateLevel(int expNum);                             // experience; the partner's styles share it
  void UpdateRadarAttribute(EAttributeType attributeType);  // shows over the head that it grew

  // --- Fighting
  std::shared_ptr<BeAttackParam> CalculateHarm(const AttackParam& attackParam) override;  // may be critical
  float CalculateDef() override;
  void BeATK(const std::shared_ptr<BeAttackParam>& hit) override;  // what follows every hit
  void DirectHarm(int atkValue, int attackId) override;
  void ShowAfterImage(Object* image);  // that it leaves behind in a dodge; may be null
  void Weaken(int harm);               // and never kill
  void BeHarmByLaceration();           // it moves with an open wound, which heals while it rests
  virtual bool IsResting() const;
  void Die(int attackerId) override;

  virtual bool IsDefend() const;  // crouches, and leaves nowhere
  bool IsControllable() const;
  float GetSecurityAngle();  // a way where hardly anybody stands

  void RefreshBuffUI() override;
  void ExtendBuffUI(const std::string& goName) override;
  void CreateBuffUI(const std::shared_ptr<BuffInfo>& buffInfo) override;
  void RemoveBuffUI(std::uint32_t buffId, const std::string& goName) override;

  void OnAwake() override;
  void OnFixedUpdate() override;
  void InitAttribute() override;
  void InitAI() override;  // the player thinks for it

 private:
  void HandleLevelUp(int newLevel, int newExp, bool levelUp);
  bool SaveFromDeath();  // an ornament does, once a game
  float rested_ = 0;     // seconds with an open wound; short rests add up
  Routine hitColorChange();
  RoutineSlot hitColor_;
};

}  // namespace QV
