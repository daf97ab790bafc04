#include "engine/types/enum.h"

#include <cassert>
#include <cctype>
#include <cstdlib>

namespace engine {
namespace {

std::string_view Trim(std::string_view text) {
  while (!text.empty() && std::isspace(static_cast<unsigned char>(text.front()))) text.remove_prefix(1);
  while (!text.empty() && std::isspace(static_cast<unsigned char>(text.back()))) text.remove_suffix(1);
  return text;
}

}  // namespace

EnumNames::EnumNames(std::string_view declaration) {
  std::int64_t next = 0;
  while (!declaration.empty()) {
    const std::size_t comma = declaration.find(',');
    const std::string_view member = Trim(declaration.substr(0, comma));
    declaration = comma == std::string_view::npos ? std::string_view{} : declaration.substr(comma + 1);
    if (member.empty()) continue;
    const std::size_t equals = member.find('=');
    if (equals != std::string_view::npos) {
      const std::string value(Trim(member.substr(equals + 1)));
      char* end = nullptr;
      next = std::strtoll(value.c_str(), &end, 0);
      assert(end && *end == 0 && "members of a named enumeration take plain numbers");
    }
    members_.push_back({std::string(Trim(member.substr(0, equals))), next++});
  }
  for (std::size_t i = 0; i < members_.size(); ++i) {
    byValue_.emplace(members_[i].value, i);
    byName_.emplace(members_[i].name, i);
  }
}

const std::string* EnumNames::Name(std::int64_t value) const {
  const auto found = byValue_.find(value);
  return found == byValue_.end() ? nullptr : &members_[found->second].name;
}

std::optional<std::int64_t> EnumNames::Value(std::string_view name) const {
  const auto found = byName_.find(name);
  if (found == byName_.end()) return std::nullopt;
  return members_[found->second].value;
}

}  // namespace engine
