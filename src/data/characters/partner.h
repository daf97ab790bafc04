// The partner has an id for each of her fighting styles. Stories and tables always use 红莲; the game and its saves use
// the id of her current style.
#pragma once

#include "data/enums/players.h"
#include "framework/helper/qv_helper.h"

namespace QVFw {

inline constexpr auto kPartnerId = static_cast<int>(QV::EPlayerId::红莲);  // her id in stories and tables

// Returns the id that stories and tables use for the character.
inline int StoryNumber(int characterId) {
  return QV::QVHelper::IsTimeSoul(characterId) ? kPartnerId : characterId;
}

// Returns the game's id for a story's id. `partner` is the partner's current style.
inline int GameNumber(int storyNumber, QV::EPlayerId partner) {
  const bool meansHer = storyNumber == kPartnerId && partner != QV::EPlayerId::None;
  return meansHer ? static_cast<int>(partner) : storyNumber;
}

}  // namespace QVFw
