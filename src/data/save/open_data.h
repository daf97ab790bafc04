// What the player has unlocked, and which events of the story have happened.
#pragma once

#include "data/enums/names.h"
#include "engine/types/type.h"

namespace QV {

struct OpenData : engine::Record {
  engine::OrderedSet<int> characterOpen, characterFollow;
  engine::OrderedSet<int> traderFobidden;
  engine::OrderedSet<int> doorOpenedSet;
  engine::OrderedSet<std::uint32_t> elevatorOpenedSet;
  engine::OrderedSet<int> doorForbiddenSet;  // closed for now, even if opened before
  engine::OrderedSet<std::uint32_t> elevatorForbiddenSet;
  std::vector<EGameGuide> guideOpenList;  // lessons shown, in order
  engine::OrderedSet<int> illustrationOpen{1};
  engine::OrderedSet<EGlobalMap> mapGlobalOpenSet;
  engine::OrderedSet<EMiniMap> mapLevelOpenSet;
  engine::OrderedSet<ESecondMapType> mapSecondOpenSet;
  bool openTimeStop = false, openChain = false;
  bool openSecondMap = false;  // nothing uses it
  bool openFightingBeach = false;
  bool openSwordManAttackPeriod2 = false;
  bool openBossLine12 = false, openBossLine3 = false;
  bool miSiTeTransform = false, miSiTeDead = false;
  bool mouseBossDead = false;
  bool biSiTeTalk = false, meetkaiXia = false, meetKiller = false;
  bool forbiddenMurmurInHyena = false;
  bool enterMainCity = false, enterCopy = false;
  bool vanessaIneractive = false;
  bool diruTriggerDef = false;
  bool useBaWangZhiLuang = false;  // the ornament that prevents one death is used up
  bool shrineInteraction = false;
  EMapMotion mapMotionUnderground = {}, mapMotionPassage = {};
  int swordManDeadTime = 0;  // number of his defeats
  RECORD(OpenData, characterOpen, characterFollow, traderFobidden, doorOpenedSet, elevatorOpenedSet,
         doorForbiddenSet, elevatorForbiddenSet, guideOpenList, illustrationOpen, mapGlobalOpenSet,
         mapLevelOpenSet, mapSecondOpenSet, openTimeStop, openChain, openSecondMap, openFightingBeach,
         openSwordManAttackPeriod2, openBossLine12, openBossLine3, miSiTeTransform, miSiTeDead, mouseBossDead,
         biSiTeTalk, meetkaiXia, meetKiller, forbiddenMurmurInHyena, enterMainCity, enterCopy,
         vanessaIneractive, diruTriggerDef, useBaWangZhiLuang, shrineInteraction, mapMotionUnderground,
         mapMotionPassage, swordManDeadTime)

  // Members of the hero's party also begin to follow him.
  void OpenCharacter(int characterId);
  void CloseCharacter(int characterId);
  bool CheckCharacterOpen(int characterId) const;
  void SetCharacterFollow(int characterId, bool allow);
  bool CheckCharacterFollow(int characterId) const;
  bool SetTraderAllow(int characterId, bool allow);  // false when allowing changes nothing
  bool CheckTraderAllow(int characterId) const;

  void OpenDoor(int doorIndex);
  void ForbiddenDoor(int doorIndex);
  void ClearForbiddenDoor();
  bool CheckDoorForbidden(int doorIndex) const;
  bool CheckDoorOpened(int doorIndex) const;  // false while closed for now
  void OpenElevator(std::uint32_t level);
  void ForbiddenElevator(std::uint32_t level);
  void ClearForbiddenElevator();
  bool CheckElevatorOpen(std::uint32_t level) const;

  void AddGuideOpened(EGameGuide eGameGuide);
  bool CheckGuideOpened(EGameGuide eGameGuide) const;
  void AddIllustrationOpened(int characterId);
  bool CheckIllustrationOpened(int characterId) const;
  void OpenMapGlobal(EGlobalMap globalMap);
  void OpenMapLevel(EMiniMap miniMap);
  void OpenMapSecond(ESecondMapType secondMapType);
};

}  // namespace QV
