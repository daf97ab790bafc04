// The root of a character's rig. The animator's parameter "EMotion" chooses the clip. Marked frames of a clip call the
// functions below "Called by clips", which time the phases of an attack.
#pragma once

#include <array>
#include <functional>
#include <map>
#include <memory>
#include <string>

#include "actors/states/state.h"
#include "data/enums/names.h"
#include "engine/animation/animator.h"
#include "engine/graphics/sprite_renderer.h"
#include "engine/physics/collider.h"
#include "framework/names.h"

namespace QV {

class Character;
class RoleCharacter;
class StateCombat;

class CharacterModel : public Component {
 public:
  // True for a model that is only drawn from the side: going up or down, it keeps facing left or right.
  bool oneView = false;
  RECORD(CharacterModel, oneView)

  float modelScale = 1;
  Ref<Animator> animator;
  // The part "帧": materials and tints apply to it and all sprites below.
  Ref<SpriteRenderer> mainSprite;
  Ref<Collider> modelCollider;  // the collider of its body
  Ref<Object> roleShadow;       // on the ground
  std::shared_ptr<Material> customMaterial, defaultMaterial;
  Ref<Character> character;

  virtual void Init(Character& owner);  // once

  // --- Pausing: the animation runs while no Halt is set
  enum class Halt { Pose, Ice, StoppedTime };
  void Hold(Halt why, bool holds = true);
  bool PlayMotion(EMotion state, float speed);  // false without an animator
  void PauseMotion();                           // sets Halt::Pose until the next motion
  void ResumeMotion();
  // From now on, steps fit this speed over the ground, which is below 0 for going backwards; 0: as the clip has them.
  void Walk(float speed);
  bool IsPause() const;
  void StandStill(bool stands);  // for a time stop; also turns the model gray

  // Pauses the animation for timeMax seconds, or until the role leaves the state. Calls stopFinish only if the role
  // has not left it. The seconds do not pass during a time stop, except for the partner and while an event runs.
  Routine StopClip(float timeMax, ERoleState stateOrigin, std::function<void()> stopFinish);

  void SetScale(float factor);
  void SetMainOrder(int offset);  // moves all its parts before or behind other roles
  void RefreshSprite();           // adds the owner's sorting order to that of each sprite

  void ChangeShadowDirection();  // to the side that the owner faces

  // --- Materials: the last Look that is set shows; without any, the model's own material
  enum class Look { Room, Given, Ice, Glow, Gray };
  void Wear(Look look, const std::shared_ptr<Material>& material);  // null removes this look
  void UpdateShader();                                        // sets Look::Room for this map and time of day
  void SetShader(const std::shared_ptr<Material>& material);  // sets Look::Given
  void DefaultShader();
  void RecoverShader();  // ends SetShader
  // White removes it; tints of several reasons (`why`) are multiplied.
  void Tint(const Color& color, int why = 0);

  // The owner's state when it is an attack; null when the owner is free, hit, bound or dead.
  StateCombat* GetStateCombat() const;

  // --- Called by clips. posStr is a place relative to the model's root, like "0.5,1".
  // End of the wind-up: pauses, then makes the attack active.
  void MotionAnimation(const std::string& posStr);
  void DiruAnimation(const std::string& posStr);  // the same as MotionAnimation
  void AttackDash(int frame);
  void AttackHit();
  void AttackEnd(int frame);
  void AttackHold(const std::string& posStr);  // shows sparks
  void AttackCharge();                         // charges the hero's sword while the button is held
  void MotionFreeze();
  void MotionEnd();
  void MotionEffect();
  void MotionMove();
  void MotionIdle();
  void OnDead();
  void TouchdownEffect();  // dust where a shield strikes the ground
  void DollFallToGround();
  void HideAllModel();
  void ShowShadow();
  void BitoAim();
  // These, and all marks without a function here, go to StateSequent::OnClipEvent of the current state.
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
  unsigned poses_ = 0;  // counts the changes of Halt::Pose
  float speed_ = 1;     // of the animation while no Halt is set
  std::array<std::shared_ptr<Material>, 5> looks_;
  std::map<int, Color> tints_;
  int mainOrder_ = 0;
};

}  // namespace QV
