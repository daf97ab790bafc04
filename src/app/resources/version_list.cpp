/*
 * Turns the server's XML into a VersionList. Below the root, "curVer" gives the newest version,
 * and the elements inside the other nodes are packages, kept in document order. The first invalid
 * value throws, so a caller gets a complete list or none.
 */
#include "app/resources/version_list.h"

#include <pugixml.hpp>
#include <stdexcept>

#include "app/resources/version.h"
#include "framework/helper/text.h"
#include "framework/logger.h"

namespace QV {

VersionList ReadVersionList(const std::string& xml) {
  VersionList list;
  pugi::xml_document document;
  if (const auto result = document.load_string(xml.c_str()); !result)
    throw std::runtime_error(std::string("The list of versions: ") + result.description());
  for (const pugi::xml_node group : document.document_element().children()) {
    if (std::string_view(group.name()) == "curVer") {
      list.newest = group.text().get();
      // An empty "curVer" ends here too, as it has no dot.
      if (list.newest.find('.') == std::string::npos)
        throw std::runtime_error(list.newest + " is not a version");
      continue;
    }
    for (const pugi::xml_node package : group.children()) {
      if (package.type() != pugi::node_element) continue;
      // A missing size counts as 0 bytes.
      const char* size = package.attribute("size").as_string("0");
      const auto bytes = ParseNumber<std::int64_t>(size);
      if (!bytes || *bytes < 0 || *bytes > kMaxPackageBytes)
        throw std::runtime_error(std::string(size) + " is not the size of a package");
      // Formatted anew, because it becomes a part of paths.
      const std::uint64_t version = VersionNumber(package.attribute("ver").value());
      list.packages.push_back({VersionText(version), *bytes, package.attribute("check").value()});
      QVLogger::Log(FormatText("版本={0}，大小={1}", {list.packages.back()._version, *bytes}));
    }
  }
  return list;
}

}  // namespace QV
