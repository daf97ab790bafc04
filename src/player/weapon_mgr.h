// Reloads the hero's chosen weapon, and draws the chain between the hero and the partner.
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
  static inline bool forbiddenChain = false;  // the hero and the partner are too far apart
  // The chain is active: it hurts enemies and strengthens the partner.
  static inline bool chainAttacking = false;

  float bulletReloadTimeRefit = 0;  // seconds since reloading began; 0: not begun
  void HandleJuJi(Player& vad, const WeaponConfig& weaponConfig);  // reloads for one frame
  // Seconds until the chosen weapon is loaded; 0 when it does not reload.
  float SecondsToLoad(const Player& vad) const;
  // Reloading starts again when another weapon that reloads is chosen.
  void Choose(const WeaponConfig& weapon);

  // --- The chain. HandleChain() draws it anew with every call; only scripts call it.
  void HandleChain(Player& vad);
  void ChangeOffsets();  // makes the chain sway
  void DestroyChain();

  void OnStart() override;
  void OnUpdate() override;

 private:
  static constexpr int MAX = 20;  // points of the chain before its end
  void AddPos(Vec3 startPos, Vec3 destPos);
  void ChangeChainShader(bool isActive);
  void BindPartner(bool bound);

  std::uint32_t reloadingItem = 0;  // item id of the weapon that reloads
  bool isEmpty_ = false;            // the chosen weapon had no bullets in the last frame
  Ref<LineRenderer> chainLine;
  std::array<float, MAX> ss{};  // how far each point may rise above the straight line
  std::vector<Vec3> linePosList;
  std::array<Vec3, MAX> linePosListSave{};
  static const PerRun perRun_;
};

// The chain's collider: hurts enemies that touch the active chain.
class ChainAttack : public Component {
 public:
  RECORD(ChainAttack)
  bool isActive = false;
  void OnTriggerEnter(Collider& other) override;
};

}  // namespace QV
