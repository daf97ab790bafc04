#include "tests/data/sample_records.h"

#include <fstream>
#include <iterator>

REGISTER(TestTable)

namespace Qv {

REGISTER(SaveFileInfo, CharacterStyle, ItemData, ResourceStatus, Save)

std::string Renamed(std::string bytes) {
  const auto replace = [&](std::string_view from, std::string_view to) {
    for (std::size_t at = bytes.find(from); at != std::string::npos; at = bytes.find(from, at + to.size()))
      bytes.replace(at, from.size(), to);
  };
  replace("QV.", "Qv.");
  replace("Qv.SVector", "QV.SVector");
  replace("ItemTable", "TestTable");
  return bytes;
}

std::string Sample(const std::string& file) {
  std::ifstream in(std::string("tests/data/records/") + file, std::ios::binary);
  return Renamed({std::istreambuf_iterator<char>(in), {}});
}

}  // namespace Qv
