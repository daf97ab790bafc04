#include "world/resource_character.h"

#include "engine/core/log.h"
#include "menus/bag/bag_mgr.h"
#include "story/dialogue/dialogue_mgr.h"
#include "story/interaction/scene_trigger_event.h"
#include "world/map_mgr.h"

namespace QV {

REGISTER(ResourceCharacter, ObjectCharacter)

static constexpr int kOpening = 1;

void ResourceCharacter::InitResouceModel(const std::shared_ptr<MapResourcePoint>& point) {
  PATCHABLE(ResourceCharacter::InitResouceModel, point);
  point_ = point;
  resourceId = point->resourceId;
  object().tag = "ResourcePoint";
  NotBuilt("ResourcePoint");
}

void ResourceCharacter::InteractiveResource() {
  PATCHABLE(ResourceCharacter::InteractiveResource);
  const auto point = std::exchange(point_, nullptr);
  if (!point) return;
  if (point->resourceType != EResourceType::None && point->resourceType != EResourceType::提示点) {
    if (animator)
      animator->SetInt("EMotion", kOpening);
    else if (modelParent)
      modelParent->SetActive(false);
    if (BagMgr* bag = GameFacade::GetBagMgr()) bag->IncreaseItemsInBag(bag->GetItemDrop(point->dropConfigs));
  }
  if (DialogueMgr* words = GameFacade::GetDialogueMgr())
    words->HitMurmurCondition(EMurmurOpenType::互动资源, {CharacterId()});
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

InteractiveEvent* PutIconOver(const Object& thing, Object& place, Object* icon, bool addEvent) {
  if (!icon) return nullptr;
  Vec3 top;
  if (const auto* box = thing.FirstInChildren<BoxCollider>())
    top = box->offset() + Vec2{0, box->size().y / 2};
  icon->SetActive(true);
  icon->SetParent(&place);
  icon->SetLocalPosition(top);
  return addEvent ? icon->GetOrAdd<ObjectEvent>() : nullptr;
}

void ObjectCharacter::OnAwake() {
  PATCHABLE(ObjectCharacter::OnAwake);
  Character::OnAwake();
  const auto* box = object().FirstInChildren<BoxCollider>();
  if (!box || !box->trigger() || box->object().parent() != &object()) return;
  usable_ = &box->object();
  usable_->GetOrAdd<SceneTriggerEvent>()->LoadEvent(MapMgr::nowMapId, CharacterId());
}

InteractiveEvent* ObjectCharacter::CreateInteractiveIcon(Object* icon, bool addEvent) {
  PATCHABLE(ObjectCharacter::CreateInteractiveIcon, maybe(icon), addEvent);
  return usable_ ? PutIconOver(*usable_, *usable_, icon, addEvent) : nullptr;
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
