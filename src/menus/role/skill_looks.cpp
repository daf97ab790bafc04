#include "menus/role/skill_looks.h"

#include "data/enums/fighting.h"
#include "data/enums/states.h"
#include "data/tables/characters.h"
#include "data/tables/config_data.h"
#include "framework/helper/qv_helper.h"
#include "menus/bag/item_words.h"

namespace QVFw {

using namespace QV;

// Those of the second style are drawn under their numbers.
std::string SkillPicture(ERoleState skill) { return nameOf(static_cast<RoleStateHongLian>(skill)); }

template <class Table>
static std::string About(std::uint32_t id) {
  const auto* row = ConfigDataManager::GetDataById<Table>(id);
  return row ? Titled(Say(row->name), QVHelper::WrapLine(Say(row->describe))) : "";
}

std::string AboutSkill(ERoleState skill, EVodEzizAttribute attribute) {
  if (skill != ERoleState::None) return About<VodEzizSkillTable>(static_cast<std::uint32_t>(skill));
  if (attribute == EVodEzizAttribute::None) return "";
  return About<VodEzizAttributeTable>(static_cast<std::uint32_t>(attribute));
}

}  // namespace QVFw
