#include "world/resource_character.h"

#include "engine/core/log.h"

namespace QV {

REGISTER(ResourceCharacter, ObjectCharacter)

void ResourceCharacter::InitResouceModel(const std::shared_ptr<MapResourcePoint>& point) {
  PATCHABLE(ResourceCharacter::InitResouceModel, point);
  resourceId = point->resourceId;
  object().tag = "ResourcePoint";
  NotBuilt("ResourcePoint");
}

void ResourceCharacter::InteractiveResource() {
  PATCHABLE(ResourceCharacter::InteractiveResource);
  NotBuilt("ResourcePoint::DropItems");
}

bool ResourceCharacter::IsShown() const {
  PATCHABLE(ResourceCharacter::IsShown);
  return modelParent && modelParent->active();
}

int ResourceCharacter::CharacterId() const {
  PATCHABLE(ResourceCharacter::CharacterId);
  return static_cast<int>(resourceId);
}

std::string ResourceCharacter::CharacterName() const {
  PATCHABLE(ResourceCharacter::CharacterName);
  return nameOf(resourceId);
}

int ObjectCharacter::CharacterId() const {
  PATCHABLE(ObjectCharacter::CharacterId);
  return static_cast<int>(objectId);
}

std::string ObjectCharacter::CharacterName() const {
  PATCHABLE(ObjectCharacter::CharacterName);
  return nameOf(objectId);
}

}  // namespace QV
