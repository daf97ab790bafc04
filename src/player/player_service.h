// The player's characters in the room, and which of them the player drives. Whoever needs one of them asks here:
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

  Ref<QV::Hero> Hero;  // either may be missing
  Ref<QV::VodEziz> VodEziz;
  Ref<RoleCharacter> characterControlled;  // the camera follows it
  int keMax = 0;                           // of what time stop uses up
  bool reloadMurmur = true;                // he may complain about an empty weapon

  void Resetting();                // a room is left
  void ResetPlayer();              // he is home from the wilds; for scripts
  static bool NothingHoldsGame();  // no event script runs, and no screen stands before it
  bool CheckControllable();        // then the player may act, unless he is dead or on his way home
  bool MayOpenMenu();
  void SwitchPlayerControl(bool isVodEziz);

  // --- Who is there
  std::vector<Player*> GetAllPlayer() const;  // the hero first
  Player* GetPlayer(EPlayerId playerId) const;
  EPlayerId GetCurrentHeroId() const;
  // These give null when nobody is there.
  Player* GetNearestPlayer(Vec3 pos) const;
  Player* GetLowerHpPlayer() const;
  Character* GetRandomPlayer() const;  // or one of the hero's dolls
  float GetTwoRoleDistance() const;    // 0 unless both are here
  Vec3 GetVector3VadToDiru() const;    // the turn, in degrees, that points from the hero to the partner

  void AddExp(int exp);  // to both
  void UpdateKeMax();

  // --- Time stop. The end has two steps: StopTime(false) lets the two change places again, and then comes
  // FinishTimeStop. Screens hear of the beginning, of either step, and of every Ke that is used.
  StoppedTime stoppedTime;
  void StopTime(bool IsTimeStop, bool forceOpen);  // forced, by a story: whatever speaks against it
  void FinishTimeStop();     // everything moves, at once; also when a room is left or its screen closes
  void AddKe(float amount);  // up to the most that she can hold
  void StopTimeRole(bool flag);

  // --- The hero's weapons: X; Y, held or not; Y let go
  void WeaponX();
  void WeaponY(bool trigger);
  void WeaponYUp();
  void LStickMoveATKTarget(float hl, float vl);
  void MouseMoveATKTarget();
  void LStickChangeATKTarget();

  // --- Whom the partner attacks
  void DiruDefaultATKTarget(Enemy* target);  // that one, or whoever suits her, unless she has somebody
  bool IgnoreAttackTarget(const Enemy& enemy) const;
  void RStickNextATKTarget(), RStickLastATKTarget();
  void MouseChangeATKTarget(Vec3 mousePos);
  void DiruClimbStair(const Object& end);
  void DiruFear(bool isFear);

  // On the rope (rope_home.cpp)
  bool HandleBackCity();  // up and away to the town; false while enemies are about

  // --- The camera
  void StretchCamera(float len);  // nearer, in a few steps; less than 0 leads back
  // Where it should look; z is how far it steps back to see both. Nothing when nobody is driven, or he aims.
  std::optional<Vec3> GetControllerPos();

 private:
  VadStateAim* Aiming() const;  // what the hero aims with; null when he does not
  Routine DiruStartAttack(Ref<Enemy> target);
  Routine CharacterMoveUp(Ref<Player> character);
  Routine IEStretchCamera(float len);
  bool goesHome = false;  // on the rope, until the next room is there
};

}  // namespace QV
