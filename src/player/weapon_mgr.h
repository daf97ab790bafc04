// What weapons do by themselves: the one that the hero chose is loaded, and a chain binds him and his partner.
#pragma once

#include <array>
#include <vector>

#include "engine/core/run.h"
#include "engine/graphics/line_renderer.h"
#include "story/host/game_facade.h"

namespace QV {

class Player;
struct WeaponConfig;

class WeaponMgr : public SubMgr {
 public:
  static inline bool forbiddenChain = false;  // the two are too far apart
  static inline bool chainAttacking = false;  // it binds them: it hurts enemies, and she is stronger

  float bulletReloadTimeRefit = 0;  // seconds that the empty magazine has been loaded; 0: not yet
  void HandleJuJi(Player& vad, const WeaponConfig& weaponConfig);  // a frame of that
  float SecondsToLoad(const Player& vad) const;                    // the weapon that he chose
  void Choose(const WeaponConfig& weapon);  // another one that loads itself begins anew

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

  std::uint32_t loads = 0;  // the weapon whose time that is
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
