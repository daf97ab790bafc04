#include "world/resource_character.h"

#include "app/audio/audio_system.h"
#include "app/resources/resource_mgr.h"
#include "data/enums/characters.h"
#include "data/enums/maps.h"
#include "data/enums/story.h"
#include "data/story/flow_data.h"
#include "engine/assets/template.h"
#include "engine/core/world.h"
#include "engine/graphics/sprite_renderer.h"
#include "framework/helper/qv_helper.h"
#include "fx/be_attacked_effect.h"
#include "fx/sorting.h"
#include "player/bag/bag_mgr.h"
#include "story/dialogue/dialogue_mgr.h"
#include "story/flow/track_mgr.h"
#include "story/interaction/scene_trigger_event.h"
#include "story/world/scene_proxy.h"
#include "world/hazards.h"
#include "world/map_mgr.h"

namespace QV {

namespace {

enum Motions { kOpening = 1, kOpen };
constexpr std::uint32_t kBreakSound = 132;
constexpr int kCaskHits = 3;  // until casks break
constexpr Vec2 kFindOffset{0.5f, -0.5f};

std::string ModelOf(const MapResourcePoint& point) {
  const std::string folder = "Animation\\地图\\资源点\\" + nameOf(point.resourceType) + "\\";
  switch (point.resourceType) {
    case EResourceType::宝箱:
      if (point.boxMaterial == EBoxMaterial::None) return {};
      if (point.boxMaterial == EBoxMaterial::光点) return folder + "modelPoint";
      return folder + (point.resourceDirection == EResourceDirection::背面 ? "modelBack" : "modelFront");
    case EResourceType::可破坏点:
      return folder + nameOf(point.brokenMaterial);
    case EResourceType::采集点:
      return folder + nameOf(point.collectionMaterial);
    case EResourceType::提示点:
      return folder + "model";
    case EResourceType::陷阱:
      return folder + nameOf(point.trapType) +
             (point.trapType == ETrapType::炸药桶 ? nameOf(point.bombBarrelType) : "");
    default:
      return {};
  }
}

ResourcePoint* AddPoint(Object& model, const MapResourcePoint& point) {
  if (point.resourceType != EResourceType::陷阱) return model.GetOrAdd<ResourcePoint>();
  switch (point.trapType) {
    case ETrapType::地刺:
      return model.GetOrAdd<GroundThornResource>();
    case ETrapType::炸药桶:
      return model.GetOrAdd<BoomBarrelResource>();
    case ETrapType::赤纹陷阱:
      return model.GetOrAdd<ChiWenResource>();
    case ETrapType::None:  // not "default": the compiler names a new kind that has no case
      break;
  }
  return nullptr;
}

}  // namespace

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

// --- ResourcePoint

void ResourcePoint::Init(const std::shared_ptr<MapResourcePoint>& data, ResourceCharacter& character) {
  resourcePointData = data;
  resourceCharacter = &character;
}

void ResourcePoint::Show(int motion) {
  if (auto* animator = object().Get<Animator>())
    animator->SetInt("EMotion", motion);
  else
    object().SetActive(false);
}

void ResourcePoint::SetOpened() { Show(kOpen); }

void ResourcePoint::DropItems() {
  const EResourceType type = resourcePointData->resourceType;
  if (type == EResourceType::None || type == EResourceType::提示点) return;
  Show(kOpening);
  BagMgr* bag = GameFacade::GetBagMgr();
  const auto items = bag->GetItemDrop(resourcePointData->dropConfigs);
  if (!items.empty()) bag->IncreaseItemsInBag(items);
}

void ResourcePoint::Deactivate() {
  if (resourceCharacter) resourceCharacter->object().SetActive(false);
}

// --- ResourceCharacter: creation

void ResourceCharacter::InitResouceModel(const std::shared_ptr<MapResourcePoint>& point) {
  resourcePointData = point;
  resourceId = point->resourceId;
  object().tag = "ResourcePoint";
  LoadModel();
  RaiseOrder(object(), roleSortingOrder);
  const auto& materials = GameFacade::Get()->materials;
  if (!SceneProxy::IsNight() || !QVHelper::IsTownOutdoor(MapMgr::nowMapId) || materials.empty()) return;
  for (auto* picture : object().InChildren<SpriteRenderer>(true)) picture->material = materials[0];
}

void ResourceCharacter::LoadModel() {
  const MapResourcePoint& point = *resourcePointData;
  const std::string path = ModelOf(point);
  const auto pattern = path.empty() ? nullptr : ResourceMgr::Load<Template>(path);
  if (!pattern) return;
  modelParent = pattern->Make(&object());
  modelParent->SetLocalPosition({});
  modelParent->SetLocalRotation({});
  animator = modelParent->Get<Animator>();
  resourcePoint = AddPoint(*modelParent, point);
  if (resourcePoint) {
    resourcePoint->Init(resourcePointData, *this);
    resourceStatus = Status();
  }
  const bool opens = !point.allowBroken && point.resourceType >= EResourceType::宝箱 &&
                     point.resourceType <= EResourceType::采集点;
  if (opens && resourceStatus != EResourceStatus::已交互) AllowOpening();
  if (point.needExplore) {  // the partner finds and reveals it
    auto* near = object().GetOrAdd<CircleCollider>();
    near->SetTrigger(true);
    near->SetOffset(kFindOffset);
    near->SetRadius(point.triggerRange);
  }
  const bool hidden = point.needCondition && point.resourceOpenType == EResourceOpenType::隐藏显示;
  if (point.needExplore || hidden) modelParent->SetActive(false);
}

void ResourceCharacter::AllowOpening() {
  TrackMgr* track = GameFacade::GetTrackMgr();
  modelParent->GetOrAdd<SceneTriggerEvent>()->LoadEvent(MapMgr::nowMapId, CharacterId());
  auto task = std::make_shared<NormalTask>();
  task->tid = track->GetNewFlowId();
  task->tname = "互动资源点-" + nameOf(resourceId);
  if (MapMgr::currentMapType == EMapType::副本) {
    TaskCondition& peace = task->conditionList.emplace_back();
    peace.eCountOperation = EFlowCondition::怪物全部死亡;
    peace.murmurType = EMurmurOpenType::房间里有怪物导致无法使用功能;
  }
  task->evt = std::make_shared<PlayerEvent>(MapMgr::nowMapId, CharacterId(), EPlayerEvent::按键点击);
  track->AddTempFlow(task);
}

// Restores the state in which the player left it.
void ResourceCharacter::OnStart() {
  Character::OnStart();
  if (!resourcePoint || resourceStatus == EResourceStatus::None) return;
  const bool used = resourceStatus == EResourceStatus::已交互;
  const MapResourcePoint& point = *resourcePointData;
  const bool gone = (point.resourceType == EResourceType::宝箱 && point.boxMaterial == EBoxMaterial::光点) ||
                    (point.resourceType == EResourceType::陷阱 && point.trapType != ETrapType::地刺);
  modelParent->SetActive(!used || !gone);
  if (used && !gone) resourcePoint->SetOpened();
}

// --- ResourceCharacter: use

EResourceStatus ResourceCharacter::Status() const {
  return SceneProxy::Get()->saveData->GetResourceStatus(MapMgr::nowMapId, CharacterId());
}

void ResourceCharacter::SaveUsed() {
  SceneProxy::Get()->saveData->UpdateResourceStatus(MapMgr::nowMapId, CharacterId(), EResourceStatus::已交互,
                                                    true);
}

void ResourceCharacter::InteractiveResource() {
  if (!resourcePoint || Status() == EResourceStatus::已交互) return;
  resourcePoint->DropItems();
  GameFacade::GetDialogueMgr()->HitMurmurCondition(EMurmurOpenType::互动资源, {CharacterId()});
}

bool ResourceCharacter::CanWithstand(const BeAttackParam& hit) {
  switch (resourcePointData->brokenMaterial) {
    case EBrokenMaterial::关卡1_7门:  // only the explosion of the barrel beside it breaks it
      return hit.GetAttackerId() != static_cast<int>(EResouceId::资源6);
    case EBrokenMaterial::酒桶群: {
      auto* shake = modelParent->GetOrAdd<BeAttackedEffect>();
      if (shake->IsShaking()) return true;
      shake->Begin();
      return ++beAttackedCount < kCaskHits;
    }
    default:
      return false;
  }
}

void ResourceCharacter::BeATK(const std::shared_ptr<BeAttackParam>& hit) {
  if (!resourcePoint) return;
  if (auto* barrel = dynamic_cast<BoomBarrelResource*>(resourcePoint.get())) {
    barrel->Explode(hit->attacker.get());
    return SaveUsed();
  }
  const MapResourcePoint& point = *resourcePointData;
  if (!point.allowBroken || Status() == EResourceStatus::已交互 || CanWithstand(*hit)) return;
  resourcePoint->Show(kOpening);
  if (point.resourceType == EResourceType::可破坏点) PlayNotTwice(kBreakSound);
  GameFacade::GetBagMgr()->DropItems(&object(), point.dropConfigs, object().position(),
                                     Vec3(point.posOffset.V2()));
  SaveUsed();
}

// --- ResourceCharacter: identity

bool ResourceCharacter::CanBeReached() const { return IsShown(); }

bool ResourceCharacter::IsShown() const { return modelParent && modelParent->active(); }

InteractiveEvent* ResourceCharacter::CreateInteractiveIcon(Object* icon, bool addEvent) {
  return modelParent ? PutIconOver(*modelParent, *modelParent, icon, addEvent) : nullptr;
}

int ResourceCharacter::CharacterId() const { return static_cast<int>(resourceId); }

std::string ResourceCharacter::CharacterName() const { return nameOf(resourceId); }

// --- ObjectCharacter

void ObjectCharacter::OnAwake() {
  Character::OnAwake();
  const bool side = objectId <= EObjectId::边界下;  // boundaries have no model
  if (const auto pattern =
          side ? nullptr : ResourceMgr::Load<Template>("Prefabs\\MapObject\\" + CharacterName())) {
    modelGo = pattern->Make(&object());
    modelGo->SetLocalRotation({});
    animator = modelGo->Get<Animator>();
    if (loadTrigger) modelGo->GetOrAdd<SceneTriggerEvent>()->LoadEvent(MapMgr::nowMapId, CharacterId());
  }
  RaiseOrder(object(), roleSortingOrder);
  if (!animator) animator = object().Get<Animator>();
}

InteractiveEvent* ObjectCharacter::CreateInteractiveIcon(Object* icon, bool addEvent) {
  return modelGo ? PutIconOver(*modelGo, *modelGo, icon, addEvent) : nullptr;
}

int ObjectCharacter::CharacterId() const { return static_cast<int>(objectId); }

std::string ObjectCharacter::CharacterName() const { return nameOf(objectId); }

}  // namespace QV
