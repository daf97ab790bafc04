// The file with all saves of a player.
#pragma once

#include "data/save/save_data.h"

namespace QV {

inline constexpr const char* kSaveEnding = ".gsave";

struct GameSave : engine::Record {
  engine::Dictionary<std::uint32_t, std::shared_ptr<SaveData>> saveDic;  // manual saves, from 1
  std::shared_ptr<SaveData> defaultSave = std::make_shared<SaveData>();  // the automatic one
  EConfirmStyle confirmStyle = {};
  RECORD(GameSave, saveDic, defaultSave, confirmStyle)

  int GetNewSaveId() const;  // the lowest free id
  // The time for a save that is made now under this id: the present one, but later than that of all other saves, even
  // when the clock was set back.
  engine::DateTime TimeOfNewSave(std::uint32_t id) const;
};

}  // namespace QV
