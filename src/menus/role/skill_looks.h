// Pictures and texts of the partner's skills and attributes.
#pragma once

#include <string>

#include "data/enums/names.h"
#include "framework/names.h"

namespace QVFw {

std::string SkillPicture(QV::ERoleState skill);  // a sprite of the skills' atlas
// Its name, and what it does; of the attribute when there is no skill.
std::string AboutSkill(QV::ERoleState skill, QV::EVodEzizAttribute attribute);

}  // namespace QVFw
