#include "world/resource_character.h"

#include "app/resources/resource_mgr.h"
#include "engine/assets/template.h"
#include "engine/core/log.h"
#include "engine/graphics/sprite_renderer.h"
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

void ObjectCharacter::OnAwake() {
  PATCHABLE(ObjectCharacter::OnAwake);
  const bool isPlace = objectId <= EObjectId::边界下;
  const auto model =
      isPlace ? nullptr : ResourceMgr::Load<Template>("Prefabs\\MapObject\\" + CharacterName());
  if (model) {
    modelGo = model->Make(&object());
    modelGo->SetLocalRotation({});
    animator = modelGo->Get<Animator>();
    if (loadTrigger) modelGo->GetOrAdd<SceneTriggerEvent>()->LoadEvent(MapMgr::nowMapId, CharacterId());
  }
  for (auto* picture : object().InChildren<SpriteRenderer>(true)) picture->sortingOrder += roleSortingOrder;
  if (!animator) animator = object().Get<Animator>();
}

InteractiveEvent* ObjectCharacter::CreateInteractiveIcon(Object* icon, bool addEvent) {
  PATCHABLE(ObjectCharacter::CreateInteractiveIcon, maybe(icon), addEvent);
  if (!icon || !modelGo) return nullptr;
  icon->SetActive(true);
  icon->SetParent(modelGo.get());
  icon->SetLocalPosition({});
  return addEvent ? icon->GetOrAdd<ObjectEvent>() : nullptr;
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
