#include "tests/ui/screen/screens.h"

#include <nlohmann/json.hpp>

namespace QV {

void ScreensTest::PutContent(const std::string& name) {
  std::string source;
  ReadFile("content/Prefabs/UI/" + name + ".template.json", source);
  const auto json = nlohmann::json::parse(source, nullptr, true, true);
  Put(name, json.dump());
  const std::string folder = "Prefabs/UI/";
  const auto values = json.flatten();
  for (const auto& [place, value] : values.items()) {
    if (!place.ends_with("/template")) continue;
    const std::string part = value;
    if (part.starts_with(folder) && !IsPut(part)) PutContent(part.substr(folder.size()));
  }
}

}  // namespace QV
