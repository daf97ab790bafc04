/*
 * Keeps track of what is open to the player by adding ids to sets and looking them up. Doors and
 * elevators have two sets each, one for opened and one for forbidden, and the forbidden one wins.
 * Traders are stored the other way round: only the forbidden ones are listed.
 */
#include "data/save/open_data.h"

#include <algorithm>

#include "data/enums/maps.h"
#include "data/enums/screens.h"

namespace QV {

template <class T>
static void AddUnlessNone(engine::OrderedSet<T>& set, T element) {
  // Keeps None out of the map sets, so a caller may pass it without effect.
  if (element != T::None) set.insert(element);
}

// --- Characters

void OpenData::CloseCharacter(int characterId) { characterOpen.erase(characterId); }

bool OpenData::CheckCharacterOpen(int characterId) const {
  // Ids of 0 and below count as closed even if the set holds them.
  return characterId > 0 && characterOpen.contains(characterId);
}

void OpenData::SetCharacterFollow(int characterId, bool allow) {
  if (allow)
    characterFollow.insert(characterId);
  else
    characterFollow.erase(characterId);
}

bool OpenData::CheckCharacterFollow(int characterId) const { return characterFollow.contains(characterId); }

bool OpenData::SetTraderAllow(int characterId, bool allow) {
  // Allowing returns true only if the trader was forbidden before, while forbidding returns true
  // even when nothing changes.
  if (allow) return traderFobidden.erase(characterId);
  traderFobidden.insert(characterId);
  return true;
}

bool OpenData::CheckTraderAllow(int characterId) const { return !traderFobidden.contains(characterId); }

// --- Doors and elevators

void OpenData::OpenDoor(int doorIndex) { doorOpenedSet.insert(doorIndex); }

// Leaves doorOpenedSet alone, so an opened door is open again after ClearForbiddenDoor.
void OpenData::ForbiddenDoor(int doorIndex) { doorForbiddenSet.insert(doorIndex); }

void OpenData::ClearForbiddenDoor() { doorForbiddenSet.clear(); }

bool OpenData::CheckDoorForbidden(int doorIndex) const { return doorForbiddenSet.contains(doorIndex); }

bool OpenData::CheckDoorOpened(int doorIndex) const {
  return doorOpenedSet.contains(doorIndex) && !CheckDoorForbidden(doorIndex);
}

void OpenData::OpenElevator(std::uint32_t level) { elevatorOpenedSet.insert(level); }

void OpenData::ForbiddenElevator(std::uint32_t level) { elevatorForbiddenSet.insert(level); }

void OpenData::ClearForbiddenElevator() { elevatorForbiddenSet.clear(); }

bool OpenData::CheckElevatorOpen(std::uint32_t level) const {
  return elevatorOpenedSet.contains(level) && !elevatorForbiddenSet.contains(level);
}

// --- Lessons, pictures, maps

void OpenData::AddGuideOpened(EGameGuide eGameGuide) {
  // The list keeps the order in which guides were opened. Unlike a set it would accept duplicates,
  // hence the check.
  if (eGameGuide != EGameGuide::None && !CheckGuideOpened(eGameGuide)) guideOpenList.push_back(eGameGuide);
}

bool OpenData::CheckGuideOpened(EGameGuide eGameGuide) const {
  return eGameGuide != EGameGuide::None && std::ranges::count(guideOpenList, eGameGuide) > 0;
}

void OpenData::AddIllustrationOpened(int characterId) { illustrationOpen.insert(characterId); }

bool OpenData::CheckIllustrationOpened(int characterId) const {
  return illustrationOpen.contains(characterId);
}

void OpenData::OpenMapGlobal(EGlobalMap globalMap) { AddUnlessNone(mapGlobalOpenSet, globalMap); }

void OpenData::OpenMapLevel(EMiniMap miniMap) { AddUnlessNone(mapLevelOpenSet, miniMap); }

void OpenData::OpenMapSecond(ESecondMapType secondMapType) { AddUnlessNone(mapSecondOpenSet, secondMapType); }

}  // namespace QV
