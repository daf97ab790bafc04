#include "actors/role_character.h"

namespace QV {

REGISTER(RoleCharacter)

}  // namespace QV
