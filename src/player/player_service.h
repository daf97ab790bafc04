// The player's characters in the room, and which of them the player drives.
#pragma once

#include <optional>

#include "framework/singleton.h"
#include "player/player.h"

namespace QV {

class PlayerService : public SingletonComponent<PlayerService> {
 public:
  RECORD(PlayerService)

  Ref<Player> Hero, VodEziz;
  Ref<RoleCharacter> characterControlled;

  void Resetting();  // a room is left
  // No event script runs, and no screen stands before the game.
  bool CheckControllable();
  Player* GetPlayer(EPlayerId playerId) const;  // the hero or the partner; null when he is not here
  void AddExp(int exp);                         // to both
  void StopTime(bool stop, bool forced);        // forced: whatever speaks against it
  // Where the camera should look; z is how far it steps back to see both. Nothing when nobody is driven.
  std::optional<Vec3> GetControllerPos();
};

}  // namespace QV
