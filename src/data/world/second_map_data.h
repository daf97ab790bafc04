// The island maps, "Data/Map/secondmap.gmap": three regions that are travelled from node to node, along lines,
// under clouds that lift as nodes are unlocked. Nodes, lines and clouds refer to one another in circles.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "data/enums/names.h"
#include "data/record_vectors.h"
#include "engine/core/object.h"

namespace QV {

struct SecondMapNode;

// A cloud over a node.
struct SecondMapNodeMask : engine::Record {
  int id = 0;
  std::string name = "未命名";
  int icoid = 0;  // its picture
  SVector3 pos, scale;
  bool isLock = true;
  SVector3 direction;  // in which it drifts away
  std::shared_ptr<SecondMapNode> Father;
  engine::Ref<engine::Object> Obj;  // its scene object while the screen is open
  RECORD(SecondMapNodeMask, id, name, icoid, pos, scale, isLock, direction,
         AS(Father, "<Father>k__BackingField"))
};

// The way between two nodes. Both list it.
struct SecondMapLine : engine::Record {
  int icoid = 0;  // its picture; -1: the usual one
  SVector3 pos, scale, rotation;
  bool hide = false;
  std::shared_ptr<SecondMapNode> selfNode, lineToNode;
  engine::Array<SVector3> roadPoss;  // points of the player's way along it; the first roadPosNum are used
  int roadPosNum = 0;
  engine::Ref<engine::Object> Obj;
  RECORD(SecondMapLine, icoid, pos, scale, rotation, hide, selfNode, lineToNode, roadPoss, roadPosNum)
};

struct SecondMapNode : engine::Record {
  int id = 0;
  std::string mapIdStr;  // the number of the map that it stands for; may be empty
  std::string name = "未命名";
  int icoid = 0;  // its picture; -1: the usual one
  SVector3 pos, scale;
  bool isStartNode = false;
  bool isExplore = false;
  std::vector<std::shared_ptr<SecondMapNode>> next;
  std::vector<std::shared_ptr<SecondMapLine>> lines;
  std::vector<std::shared_ptr<SecondMapNodeMask>> masks;
  std::string unLockCondition;  // a number: its event needs a higher perception
  std::string triggerMovie;     // the event script played on arrival
  std::shared_ptr<SecondMapNode> Father;
  engine::Ref<engine::Object> Obj;
  RECORD(SecondMapNode, id, mapIdStr, name, icoid, pos, scale, isStartNode, isExplore, next, lines, masks,
         unLockCondition, triggerMovie, AS(Father, "<Father>k__BackingField"))
};

// One region. Lookups return null when there is none.
struct SecondMapConfig : engine::Record {
  ESecondMapType mapType = {};
  std::vector<std::shared_ptr<SecondMapNode>> all;
  RECORD(SecondMapConfig, mapType, all)

  std::shared_ptr<SecondMapNode> GetMapNode(int id) const;
  std::shared_ptr<SecondMapNode> GetStartNode() const;
  std::shared_ptr<SecondMapNode> GetNodeOfMap(EGameMap mapId) const;  // that stands for the map
  void SetStartNode(const SecondMapNode& node);                       // replaces the previous one
};

// The destructor breaks the circular references of the nodes.
struct SecondMapData : engine::Record {
  engine::Dictionary<ESecondMapType, std::shared_ptr<SecondMapConfig>> data;
  ESecondMapType selectedMapType = {};  // the editor's
  RECORD(SecondMapData, data, selectedMapType)

  ~SecondMapData() override;
  std::shared_ptr<SecondMapConfig> GetConfig(ESecondMapType type) const;
};

}  // namespace QV
