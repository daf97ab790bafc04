#include "data/world/second_map_data.h"

#include <charconv>

#include "data/lookup.h"

namespace QV {

std::shared_ptr<SecondMapNode> SecondMapConfig::GetMapNode(int id) const {
  return data::FindBy(all, &SecondMapNode::id, id);
}

std::shared_ptr<SecondMapNode> SecondMapConfig::GetStartNode() const {
  return data::FindBy(all, &SecondMapNode::isStartNode, true);
}

std::shared_ptr<SecondMapNode> SecondMapConfig::GetNodeOfMap(EGameMap mapId) const {
  const auto map = [](const SecondMapNode& node) {
    int number = -1;  // for a text that is not a number
    const char* end = node.mapIdStr.data() + node.mapIdStr.size();
    return std::from_chars(node.mapIdStr.data(), end, number).ptr == end ? EGameMap(number) : EGameMap(-1);
  };
  return data::FindBy(all, map, mapId);
}

void SecondMapConfig::SetStartNode(const SecondMapNode& node) {
  for (const auto& one : all)
    if (one) one->isStartNode = one->id == node.id;
}

SecondMapData::~SecondMapData() {
  for (const auto& [type, region] : data)
    for (const auto& node : region ? region->all : std::vector<std::shared_ptr<SecondMapNode>>())
      if (node) *node = SecondMapNode();
}

std::shared_ptr<SecondMapConfig> SecondMapData::GetConfig(ESecondMapType type) const {
  return data::Lookup(data, type);
}

}  // namespace QV
