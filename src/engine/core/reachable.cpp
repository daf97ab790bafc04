#include "engine/core/reachable.h"

#include <typeindex>
#include <unordered_map>

namespace engine {
namespace {

using Members = std::vector<Member>;

struct Listed {
  const std::type_info* type;
  void (*describe)(Members&);
};
std::vector<Listed>& lists() {
  static std::vector<Listed> all;
  return all;
}

struct Class {
  const std::type_info* type = nullptr;
  Members members;
};

// All classes that have lists, with the listed members, by full name.
const std::unordered_map<std::string, Class>& classes() {
  static const auto all = [] {
    std::unordered_map<std::string, Class> found;
    for (const Listed& list : lists()) {
      Class& listed = found[lineage(*list.type)[0]];
      listed.type = list.type;
      list.describe(listed.members);
    }
    return found;
  }();
  return all;
}

// A class's own members, then those of its bases.
const Members& MembersOf(const std::type_info& type) {
  static std::unordered_map<std::type_index, Members> known;
  if (const auto found = known.find(type); found != known.end()) return found->second;
  Members members;
  if (const auto own = classes().find(lineage(type)[0]); own != classes().end())
    members = own->second.members;
  for (const BaseClass& base : basesOf(type))
    for (Member member : MembersOf(*base.type)) {
      member.offset += base.offset;
      members.push_back(std::move(member));
    }
  return known[type] = std::move(members);
}

const Member* Find(const Members& members, std::string_view name) {
  for (const Member& member : members)
    if (member.name == name) return &member;
  return nullptr;
}

}  // namespace

detail::MemberList::MemberList(const std::type_info& type, void (*describe)(Members&)) {
  lists().push_back({&type, describe});
}

const Member* findMember(const std::type_info& type, std::string_view name) {
  return Find(MembersOf(type), name);
}

const Member* findStaticMember(const std::string& className, std::string_view name) {
  const auto own = classes().find(className);
  const Member* member = own == classes().end() ? nullptr : findMember(*own->second.type, name);
  return member && member->atClass ? member : nullptr;
}

const std::type_info* findClass(const std::string& name) {
  if (const auto own = classes().find(name); own != classes().end()) return own->second.type;
  const RecordType* type = findType(name);
  return type ? type->info() : nullptr;
}

std::vector<std::string> classesWithMembers() {
  std::vector<std::string> names;
  for (const auto& [name, listed] : classes()) names.push_back(name);
  return names;
}

}  // namespace engine
