// The model of a character: the root of its rig. Clips are chosen by the animator's "EMotion"; at the frames that count
// they call the operations below "Called by clips", which is how an attack's timing reaches the fight.
#pragma once

#include <array>
#include <functional>
#include <map>
#include <memory>
#include <string>

#include "actors/states/state.h"
#include "data/enums/names.h"
#include "engine/animation/animator.h"
#include "engine/core/patch.h"
#include "engine/graphics/sprite_renderer.h"
#include "engine/physics/collider.h"
#include "framework/names.h"

namespace QV {

class Character;
class RoleCharacter;
class StateCombat;

class CharacterModel : public Component {
 public:
  bool oneView =
      false;  // drawn from the side only: going up or down it looks to the side that it looked to before
  RECORD(CharacterModel, oneView)

  float modelScale = 1;
  Ref<Animator> animator;
  Ref<SpriteRenderer> mainSprite;  // the part "帧": tints and materials go to it and all pictures below
  Ref<Collider> modelCollider;     // its body: what hits and is hit
  Ref<Object> roleShadow;          // on the ground
  std::shared_ptr<Material> customMaterial, defaultMaterial;
  Ref<Character> character;

  virtual void Init(Character& owner);  // once

  // --- The picture moves when nothing holds it
  enum class Halt { Pose, Ice, StoppedTime };
  void Hold(Halt why, bool holds = true);
  bool PlayMotion(EMotion state, float speed);  // false without an animator
  void PauseMotion();                           // a pose, until the next motion
  void ResumeMotion();
  bool IsPause() const;
  void StandStill(bool stands);  // in stopped time, and gray

  // Holds the picture for a moment; ends early when the state changes. The callback comes only in the same visit of that
  // state. While time is stopped it goes on being held, except for those who move then.
  Routine StopClip(float timeMax, ERoleState stateOrigin, std::function<void()> stopFinish);

  void SetScale(float factor);
  void SetMainOrder(int offset);  // of all its parts, as against other roles
  void RefreshSprite();           // pictures get the owner's order on top of their own

  void ChangeShadowDirection();  // to the side that the owner looks to

  // --- Of all looks that it wears the last one is seen; without any, its own material
  enum class Look { Room, Given, Ice, Glow, Gray };
  void Wear(Look look, const std::shared_ptr<Material>& material);  // null: no longer
  void UpdateShader();                                              // for this map and time of day
  void SetShader(const std::shared_ptr<Material>& material);        // Look::Given
  void DefaultShader();
  void RecoverShader();                        // ends SetShader
  void Tint(const Color& color, int why = 0);  // white ends it; several go together

  // The owner's state when it is an attack and may go on; else null.
  StateCombat* GetStateCombat() const;

  // --- Called by clips. Places are texts, "0.5,1", from the model's root.
  void MotionAnimation(const std::string& posStr);  // the attack is drawn back: wait, then it is live
  void DiruAnimation(const std::string& posStr);    // the same
  void AttackDash(int frame);
  void AttackHit();
  void AttackEnd(int frame);
  void AttackHold(const std::string& posStr);  // sparks
  void AttackCharge();                         // of the hero's charging weapon
  void MotionFreeze();
  void MotionEnd();
  void MotionEffect();
  void MotionMove();
  void MotionIdle();
  void OnDead();
  void TouchdownEffect();  // a shield strikes the ground
  void DollFallToGround();
  void HideAllModel();
  void ShowShadow();
  void BitoAim();
  // These are for certain states, and go to the current one as StateSequent::OnClipEvent; so does any other mark.
  void MotionAim();
  void MotionBasicShooting();
  void GameOver();
  void SwormanCharge();
  void SwordmanArrow(float offsetAngle);
  void GangsterArrow(float offsetAngle);
  void ThrowPipe(const std::string& posStr);
  void BitoShooting(const std::string& posStr);
  void OnMessage(std::string_view name, const Value& argument) override;

 private:
  RoleCharacter* Role() const;  // null for doors and props
  StateSequent* CurrentState() const;
  Vec3 PlaceOf(const std::string& posStr) const;
  void Glow(const std::shared_ptr<Material>& white, float strength);
  void EndGlow(const std::shared_ptr<Material>& white);
  Routine Flash(float seconds);
  Routine Charge(float seconds);

  unsigned halts_ = 0;  // bits of Halt
  unsigned poses_ = 0;  // changes of the first one
  float speed_ = 1;     // of the motion, when nothing holds it
  std::array<std::shared_ptr<Material>, 5> looks_;
  std::map<int, Color> tints_;
  int mainOrder_ = 0;
};

}  // namespace QV
