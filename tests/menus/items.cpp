#include "tests/menus/items.h"

#include <nlohmann/json.hpp>

#include "pack/records.h"

namespace QV {

std::string ItemsTest::Packed(const std::string& file) {
  std::string json;
  ReadFile("content/" + file + ".json", json);
  return pack::MakeRecordFile(std::filesystem::path(file).stem().string(),
                              Json::parse(json, nullptr, true, true));
}

}  // namespace QV
