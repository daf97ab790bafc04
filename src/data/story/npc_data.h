// Where people are by day and by night: "Data/npc.gdata" has their possible places, a save the chosen ones.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "data/enums/names.h"
#include "data/record.h"
#include "data/record_vectors.h"

namespace QV {

// Names a character. Only characterId is used.
struct CharacterPair : engine::Record {
  ECharacterType characterType = {};
  int characterId = 0;
  RECORD(CharacterPair, characterType, characterId)

  CharacterPair() = default;
  CharacterPair(ECharacterType characterType, int characterId);
};

struct NpcPosition : engine::Record {
  int id = 0;  // from 1; unique for this person
  int characterId = 0;
  EGameMap mapId = {};
  ETimePeriod timePeriod = {};
  SVector2 position;
  EDirection direction = {};
  EModelPosture posture = {};
  int defaultOrder = 100;    // of drawing
  bool isDefault = false;    // chosen from the beginning
  bool autoFaceHero = true;  // turns to the hero when he comes near
  std::string note;
  RECORD(NpcPosition, id, characterId, mapId, timePeriod, position, direction, posture, defaultOrder,
         isDefault, autoFaceHero, note)

  // "城镇广场-白天-默认-3"
  std::string GetLabelName() const;
};

struct NpcConfig : engine::Record {
  int selectedIndex = 0;  // the editor's
  std::vector<std::shared_ptr<NpcPosition>> pos;
  RECORD(NpcConfig, selectedIndex, pos)

  std::shared_ptr<NpcPosition> GetById(int id) const;  // null when there is none
  int GetNewId() const;
};

struct NpcData : engine::Record {
  int selectedCharacter = 0;  // the editor's
  engine::Dictionary<int, std::shared_ptr<NpcConfig>> data;
  RECORD(NpcData, selectedCharacter, data)

  std::shared_ptr<NpcConfig> GetNpcConfig(int characterId) const;  // null when there is none
};

// The ids of the places chosen for one person; part of a save. In a period without one, the person is nowhere. Every
// change is logged in QVConfig::logNpcPosVary.
struct NpcInfo : engine::Record {
  int characterId = 0;
  engine::Dictionary<ETimePeriod, int> currentPosDic;
  std::shared_ptr<NpcConfig> npcConfig;  // not stored; null for a person without places
  RECORD(NpcInfo, characterId, currentPosDic)

  NpcInfo() = default;  // for reading files
  explicit NpcInfo(int characterId);
  void InitDefaultPos();
  void AddSetting(int id);  // chooses the place for its own period
  void RemoveSetting(ETimePeriod timePeriod);
  void ClearSetting();
  // Returns the person's place in that period if it is on that map; otherwise null.
  std::shared_ptr<NpcPosition> GetCurrentMapPos(EGameMap mapId, ETimePeriod timePeriod) const;
  std::shared_ptr<NpcPosition> GetCurrentNpcPos(ETimePeriod timePeriod) const;
};

// A change that a finished mission makes to a person's places.
struct NpcPosOperation : engine::Record {
  CharacterPair npc;
  EVaryOperation varyOperation = {};
  bool removeAllNpcPos = false;
  std::vector<int> npcPosIdAdd;
  std::vector<ETimePeriod> npcPosIdRemove;
  RECORD(NpcPosOperation, npc, varyOperation, removeAllNpcPos, npcPosIdAdd, npcPosIdRemove)
};

// --- Used by scripts only

struct HaoGanDu : engine::Record {  // how much more a person likes the player
  ENpcId npcId = {};
  int increase = 0;
  RECORD(HaoGanDu, npcId, increase)
};
struct HungOut : engine::Record {
  RECORD(HungOut)
};
struct HungOutData : engine::Record {
  std::vector<std::shared_ptr<HungOut>> list;
  RECORD(HungOutData)
};

}  // namespace QV
