// The player's characters in the room, and which of them the player controls:
//
//   if (Hero* hero = PlayerService::Instance()->Hero.get()) …
#pragma once

#include <optional>
#include <vector>

#include "framework/singleton.h"
#include "player/player.h"
#include "player/stopped_time.h"

namespace QV {

class Enemy;
class Hero;
class VadStateAim;
class VodEziz;

class PlayerService : public SingletonComponent<PlayerService> {
 public:
  RECORD(PlayerService)

  Ref<QV::Hero> Hero;  // either may be null
  Ref<QV::VodEziz> VodEziz;
  Ref<RoleCharacter> characterControlled;  // the camera follows this character
  int keMax = 0;                           // the most Ke that can be stored; time stop consumes Ke
  bool reloadMurmur = true;                // the hero may complain about an empty weapon

  void Resetting();             // called when a room is left
  void ResetPlayer();           // called on the return to town; empty, for scripts
  static bool IsUndisturbed();  // true when no event script runs and no screen is open
  bool CheckControllable();     // true when the player may act
  void SwitchPlayerControl(bool isVodEziz);

  // --- Characters
  std::vector<Player*> GetAllPlayer() const;  // the hero first; without missing ones
  Player* GetPlayer(EPlayerId playerId) const;
  EPlayerId GetCurrentHeroId() const;
  // The next three return null when there is no such character.
  Player* GetNearestPlayer(Vec3 pos) const;
  Player* GetLowerHpPlayer() const;
  Character* GetRandomPlayer() const;  // the hero, the partner or a doll
  float GetTwoRoleDistance() const;    // 0 unless both are present
  Vec3 GetVector3VadToDiru() const;    // z is the angle, in degrees, from the hero to the partner

  void AddExp(int exp);  // to the hero and the partner
  void UpdateKeMax();

  // --- Time stop. It ends in two steps: StopTime(false) lets the hero and the partner change places, then
  // FinishTimeStop() lets time run. Notifications tell screens of the start, of both steps, and of every Ke used.
  StoppedTime stoppedTime;
  void StopTime(bool IsTimeStop, bool forceOpen);  // forceOpen: by a story, without any conditions
  void FinishTimeStop();                           // ends time stop at once; also called when a room is left
  void AddKe(float amount);                        // up to keMax
  void StopTimeRole(bool flag);

  // --- The hero's weapons: button X; button Y (`trigger`: held); Y released
  void WeaponX();
  void WeaponY(bool trigger);
  void WeaponYUp();
  void LStickMoveATKTarget(float hl, float vl);
  void MouseMoveATKTarget();
  void LStickChangeATKTarget();

  // --- The partner's target
  // Gives her a target when she has none; null chooses the enemy nearest to the hero.
  void DiruDefaultATKTarget(Enemy* target);
  bool IgnoreAttackTarget(const Enemy& enemy) const;
  void RStickNextATKTarget(), RStickLastATKTarget();
  void MouseChangeATKTarget(Vec3 mousePos);
  void DiruClimbStair(const Object& end);
  void DiruFear(bool isFear);

  // --- The rope to the town (rope_home.cpp)
  bool HandleBackCity();  // pulls both up, into the town; false while enemies are alive or a script runs

  // --- The camera
  // Moves the camera closer in a few steps; below 0 moves it back, 0 resets it.
  void StretchCamera(float len);
  // Where the camera should look; z moves it back to show both characters. Nothing when no character is controlled or
  // the hero aims.
  std::optional<Vec3> GetControllerPos();

 private:
  VadStateAim* AimedWeapon() const;  // the weapon that the hero aims; null when he does not aim
  Routine DiruStartAttack(Ref<Enemy> target);
  Routine CharacterMoveUp(Ref<Player> character);
  Routine IEStretchCamera(float len);
  bool isGoingHome = false;  // the rope is pulling them up; false again in the next room
};
extern template class SingletonComponent<PlayerService>;

}  // namespace QV
