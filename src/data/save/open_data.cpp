#include "data/save/open_data.h"

#include <algorithm>

#include "data/enums/maps.h"
#include "data/enums/screens.h"
#include "engine/core/patch.h"

namespace QV {

REGISTER(OpenData)

template <class T>
static void AddUnlessNone(engine::OrderedSet<T>& set, T element) {
  if (element != T::None) set.insert(element);
}

// --- Characters

void OpenData::CloseCharacter(int characterId) {
  PATCHABLE(OpenData::CloseCharacter, characterId);
  characterOpen.erase(characterId);
}

bool OpenData::CheckCharacterOpen(int characterId) const {
  PATCHABLE(OpenData::CheckCharacterOpen, characterId);
  return characterId > 0 && characterOpen.contains(characterId);
}

void OpenData::SetCharacterFollow(int characterId, bool allow) {
  PATCHABLE(OpenData::SetCharacterFollow, characterId, allow);
  if (allow)
    characterFollow.insert(characterId);
  else
    characterFollow.erase(characterId);
}

bool OpenData::CheckCharacterFollow(int characterId) const {
  PATCHABLE(OpenData::CheckCharacterFollow, characterId);
  return characterFollow.contains(characterId);
}

bool OpenData::SetTraderAllow(int characterId, bool allow) {
  PATCHABLE(OpenData::SetTraderAllow, characterId, allow);
  if (allow) return traderFobidden.erase(characterId);
  traderFobidden.insert(characterId);
  return true;
}

bool OpenData::CheckTraderAllow(int characterId) const {
  PATCHABLE(OpenData::CheckTraderAllow, characterId);
  return !traderFobidden.contains(characterId);
}

// --- Doors and elevators

void OpenData::OpenDoor(int doorIndex) {
  PATCHABLE(OpenData::OpenDoor, doorIndex);
  doorOpenedSet.insert(doorIndex);
}

void OpenData::ForbiddenDoor(int doorIndex) {
  PATCHABLE(OpenData::ForbiddenDoor, doorIndex);
  doorForbiddenSet.insert(doorIndex);
}

void OpenData::ClearForbiddenDoor() {
  PATCHABLE(OpenData::ClearForbiddenDoor);
  doorForbiddenSet.clear();
}

bool OpenData::CheckDoorForbidden(int doorIndex) const {
  PATCHABLE(OpenData::CheckDoorForbidden, doorIndex);
  return doorForbiddenSet.contains(doorIndex);
}

bool OpenData::CheckDoorOpened(int doorIndex) const {
  PATCHABLE(OpenData::CheckDoorOpened, doorIndex);
  return doorOpenedSet.contains(doorIndex) && !CheckDoorForbidden(doorIndex);
}

void OpenData::OpenElevator(std::uint32_t level) {
  PATCHABLE(OpenData::OpenElevator, level);
  elevatorOpenedSet.insert(level);
}

void OpenData::ForbiddenElevator(std::uint32_t level) {
  PATCHABLE(OpenData::ForbiddenElevator, level);
  elevatorForbiddenSet.insert(level);
}

void OpenData::ClearForbiddenElevator() {
  PATCHABLE(OpenData::ClearForbiddenElevator);
  elevatorForbiddenSet.clear();
}

bool OpenData::CheckElevatorOpen(std::uint32_t level) const {
  PATCHABLE(OpenData::CheckElevatorOpen, level);
  return elevatorOpenedSet.contains(level) && !elevatorForbiddenSet.contains(level);
}

// --- Lessons, pictures, maps

void OpenData::AddGuideOpened(EGameGuide eGameGuide) {
  PATCHABLE(OpenData::AddGuideOpened, eGameGuide);
  if (eGameGuide != EGameGuide::None && !CheckGuideOpened(eGameGuide)) guideOpenList.push_back(eGameGuide);
}

bool OpenData::CheckGuideOpened(EGameGuide eGameGuide) const {
  PATCHABLE(OpenData::CheckGuideOpened, eGameGuide);
  return eGameGuide != EGameGuide::None && std::ranges::count(guideOpenList, eGameGuide) > 0;
}

void OpenData::AddIllustrationOpened(int characterId) {
  PATCHABLE(OpenData::AddIllustrationOpened, characterId);
  illustrationOpen.insert(characterId);
}

bool OpenData::CheckIllustrationOpened(int characterId) const {
  PATCHABLE(OpenData::CheckIllustrationOpened, characterId);
  return illustrationOpen.contains(characterId);
}

void OpenData::OpenMapGlobal(EGlobalMap globalMap) {
  PATCHABLE(OpenData::OpenMapGlobal, globalMap);
  AddUnlessNone(mapGlobalOpenSet, globalMap);
}

void OpenData::OpenMapLevel(EMiniMap miniMap) {
  PATCHABLE(OpenData::OpenMapLevel, miniMap);
  AddUnlessNone(mapLevelOpenSet, miniMap);
}

void OpenData::OpenMapSecond(ESecondMapType secondMapType) {
  PATCHABLE(OpenData::OpenMapSecond, secondMapType);
  AddUnlessNone(mapSecondOpenSet, secondMapType);
}

}  // namespace QV
