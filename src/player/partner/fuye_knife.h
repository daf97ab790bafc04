// FuYe's puppet, and her knives in the air and on the ground.
#pragma once

#include "actors/camp_attack.h"
#include "player/partner/fuye.h"

namespace QV {

// The puppet's own states. kKnifeAttack throws a knife; start data: angle, attack row, knife, whether the knife
// returns. kKnifeGuard shields the hero; start data: attack row.
inline constexpr auto kKnifeAttack = static_cast<ERoleState>(4);
inline constexpr auto kKnifeGuard = static_cast<ERoleState>(5);

class FuYeKnife : public RoleCharacter {
 public:
  RECORD(FuYeKnife)

  Ref<FuYe> fuYe;
  std::shared_ptr<PlayerInfo> playerInfo;  // not part of the save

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
  static std::shared_ptr<PlayerSkill> Skill(int state);  // its row; null if missing
};

// A knife in the air. It harms the first enemy it meets and drops behind him. A knife that need not return also heals
// the hero when it meets him.
class FuYeKnifeArrow : public AutoDestroyProp {
 public:
  RECORD(FuYeKnifeArrow)

  std::shared_ptr<FuYeKnifeInfo> knifeInfo;
  std::shared_ptr<PlayerSkill> skillData;
  Vec3 rolePosStart;         // FuYe's place when it was thrown
  bool needRecycle = false;  // one of her counted knives, which must return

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

// A knife on the ground. When it is picked up or its time is over, it has the effect of its type.
class FuYeKnifeObject : public Character {
 public:
  RECORD(FuYeKnifeObject)

  std::shared_ptr<FuYeKnifeInfo> knifeInfo;
  float liveTime = 0, timeCount = 0;  // seconds
  bool recycleFlag = false;           // Disappear() was called

  void Disappear();
  int CharacterId() const override;
  void OnStart() override;
  void OnUpdate() override;

 private:
  Routine IEDesappear();
  Routine Explode();
};

}  // namespace QV
