// FuYe's knives on their way: in the hands of her puppet, in the air, and on the ground.
#pragma once

#include "actors/camp_attack.h"
#include "player/partner/fuye.h"

namespace QV {

// The puppet's own states. It fires one knife (started with the angle, the row, the knife, and whether that comes back),
// or shields the hero (started with the row).
inline constexpr auto kKnifeAttacks = static_cast<ERoleState>(4);
inline constexpr auto kKnifeGuards = static_cast<ERoleState>(5);

class FuYeKnife : public RoleCharacter {
 public:
  RECORD(FuYeKnife)

  Ref<FuYe> fuYe;
  std::shared_ptr<PlayerInfo> playerInfo;  // its own; no save has it

  int CharacterId() const override;
  std::string CharacterName() const override;
  std::string GetModelPath() const override;
  const StateTable& States() const override;
  bool ForbiddenStateChange(ERoleState newState) override;
  void InitAttribute() override;
  void InitAI() override;
  void ChangeStateDirection(float angle, bool executeMotion) override;
  using RoleCharacter::ChangeStateDirection;
  std::shared_ptr<BasicAttack> GetAttackData(ERoleState state, EWeaponMode weaponMode) override;
  static std::shared_ptr<PlayerSkill> Skill(int state);  // its row; null without one
};

// In the air. It harms whom it meets first, and drops behind him. One that need not come back heals the hero instead.
class FuYeKnifeArrow : public AutoDestroyProp {
 public:
  RECORD(FuYeKnifeArrow)

  std::shared_ptr<FuYeKnifeInfo> knifeInfo;
  std::shared_ptr<PlayerSkill> skillData;
  Vec3 rolePosStart;         // where FuYe stood
  bool needRecycle = false;  // it is one of hers

  static void Throw(Vec3 from, float angle, FuYe& fuYe, const std::shared_ptr<BasicAttack>& row,
                    const std::shared_ptr<FuYeKnifeInfo>& knife, bool recycle);
  void Shooting(float trackAngle, Vec3 posStart, const std::shared_ptr<PlayerSkill>& skill,
                const std::shared_ptr<FuYeKnifeInfo>& knife, bool recycle);
  void Explode(Vec3 position);

  void DifferentCamp(Character& character) override;
  void SameCamp(Character& character) override;
  void Other(const std::string& tag, Object& node) override;
  void OnDeactive() override;

 private:
  Routine IEShooting(Vec3 velocity);
  void Recycle();
  void Drop(const Character& behind);
};

// On the ground. Picked up, or after its time, it does what its kind is for.
class FuYeKnifeObject : public Character {
 public:
  RECORD(FuYeKnifeObject)

  std::shared_ptr<FuYeKnifeInfo> knifeInfo;
  float liveTime = 0, timeCount = 0;  // seconds
  bool recycleFlag = false;           // it is on its way out

  void Disappear();
  int CharacterId() const override;
  void OnStart() override;
  void OnUpdate() override;

 private:
  Routine IEDesappear();
  Routine Explode();
};

}  // namespace QV
