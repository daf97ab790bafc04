// How the two are: health, what the partner is busy with and has left, buffs, levels, and what she mutters to herself.
#pragma once

#include <memory>
#include <string>

#include "data/enums/characters.h"
#include "engine/core/object.h"
#include "framework/names.h"
#include "player/partner/diru_state.h"

namespace QV {

struct BuffInfo;
struct MurmurInfo;
class UIGame;

class UIGameRole : public Component {
 public:
  RECORD(UIGameRole)

  void Init(UIGame& screen);
  void DisplayHP(bool flag);

  void RefreshHPVad();
  void RefreshHPDiru();
  void RefreshDiruState(EDiruState state);
  void DisplayVodEzizSkill(EPlayerId style);
  void RefreshGas();
  void RefreshKnife();

  // --- Buffs, by the name of their own and the character's number
  void RefreshBuff(int characterId);
  void CreateBuff(const std::shared_ptr<BuffInfo>& buff, int characterId);
  void RemoveBuff(const std::string& goName, int characterId);
  void EnableBuff(const std::string& goName, int characterId, bool enabled);
  void ExtendBuff(const std::string& goName, int characterId);

  void LevelUp(int level);
  void Murmur(const std::shared_ptr<MurmurInfo>& murmur, float seconds);
};

}  // namespace QV
