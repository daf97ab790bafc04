// The partner is one person, whichever style she fights in. Stories and tables call her 红莲, always; the game and its
// saves call her by her style.
#pragma once

#include "data/enums/players.h"
#include "framework/helper/qv_helper.h"

namespace QVFw {

// What stories call that character.
inline int StoryNumber(int characterId) {
  return QV::QVHelper::IsTimeSoul(characterId) ? static_cast<int>(QV::EPlayerId::红莲) : characterId;
}

// Whom a story means by that number, while the partner fights in that style.
inline int GameNumber(int storyNumber, QV::EPlayerId partner) {
  const bool meansHer =
      storyNumber == static_cast<int>(QV::EPlayerId::红莲) && partner != QV::EPlayerId::None;
  return meansHer ? static_cast<int>(partner) : storyNumber;
}

}  // namespace QVFw
