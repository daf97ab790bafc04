// What the weapons do by themselves: they are loaded, and a chain binds hero and partner.
#pragma once

#include <array>
#include <map>
#include <vector>

#include "data/enums/names.h"
#include "engine/core/run.h"
#include "engine/graphics/line_renderer.h"
#include "story/host/game_facade.h"

namespace QV {

class Hero;
class Player;

class WeaponMgr : public SubMgr {
 public:
  static inline bool forbiddenChain = false;  // the two are too far apart
  static inline bool chainAttacking = false;  // it binds them: it hurts enemies, and she is stronger

  // --- Loading. An empty magazine is loaded at once, one with something left when its weapon was put away, and
  // each shot begins that anew. Every weapon has a clock of its own, which goes on whatever he carries.
  void Load(std::uint32_t item, float seconds);  // then the magazine is full
  float Loading(std::uint32_t item) const;       // seconds left; 0: it is not being loaded
  void StopLoading(std::uint32_t item);

  // --- Dolls wait after a throw. The next room has new ones, which wait for the rest of that time.
  void DollThrown(int index, float seconds);
  float DollWait(int index) const;  // seconds until it can be thrown again

  // --- The chain, drawn anew with every call. Nothing in the game calls for it yet but scripts.
  void HandleChain(Player& vad);
  void ChangeOffsets();  // it sways
  void DestroyChain();

  void OnStart() override;
  void OnUpdate() override;

 private:
  static constexpr int MAX = 20;  // points before the last
  void AddPos(Vec3 startPos, Vec3 destPos);
  void ChangeChainShader(bool isActive);
  void BindPartner(bool bound);

  void Reload(Hero& hero, EWeaponMode mode);

  std::map<std::uint32_t, double> loadedAt_;  // items, in game time
  std::map<int, double> dollReadyAt_;         // the same

  Ref<LineRenderer> chainLine;
  std::array<float, MAX> ss{};  // how far each point hangs, at most
  std::vector<Vec3> linePosList;
  std::array<Vec3, MAX> linePosListSave{};
  static const PerRun perRun_;
};

// The chain itself strikes who runs into it.
class ChainAttack : public Component {
 public:
  RECORD(ChainAttack)
  bool isActive = false;
  void OnTriggerEnter(Collider& other) override;
};

}  // namespace QV
