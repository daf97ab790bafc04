// Objects of a room that can be opened, broken or used: chests, crates, plants, traps, beds, valves.
#pragma once

#include "actors/character.h"
#include "data/save/save_data.h"
#include "data/world/map_data.h"

namespace QV {

class ResourceCharacter;

// The component on a resource's model; traps use the classes in hazards.h.
class ResourcePoint : public Component {
 public:
  RECORD(ResourcePoint)
  std::shared_ptr<MapResourcePoint> resourcePointData;
  Ref<ResourceCharacter> resourceCharacter;

  virtual void Init(const std::shared_ptr<MapResourcePoint>& data, ResourceCharacter& character);
  void DropItems();  // opens it, and gives its contents to the player
  void SetOpened();  // shows it as already opened
  void Show(int motion);

 protected:
  virtual void Deactivate();
};

class ResourceCharacter : public Character {
 public:
  EResouceId resourceId = {};
  RECORD(ResourceCharacter, resourceId)

  std::shared_ptr<MapResourcePoint> resourcePointData;
  EResourceStatus resourceStatus = EResourceStatus::None;  // status when the room was entered
  Ref<ResourcePoint> resourcePoint;                        // null: it can only be looked at

  void InitResouceModel(const std::shared_ptr<MapResourcePoint>& point);
  void InteractiveResource();                                      // called when the player opens it
  void BeATK(const std::shared_ptr<BeAttackParam>& hit) override;  // breaks it, once, if it can be broken
  bool CanBeReached() const override;                              // false while it is hidden
  bool IsShown() const;                                            // true when its model is visible
  EResourceStatus Status() const;                                  // current status in the save
  void SaveUsed();  // marks it as used until the player returns to town

  InteractiveEvent* CreateInteractiveIcon(Object* icon, bool addEvent) override;
  int CharacterId() const override;
  std::string CharacterName() const override;
  void OnStart() override;

 private:
  void LoadModel();
  void AllowOpening();
  bool CanWithstand(const BeAttackParam& hit);
  int beAttackedCount = 0;
};

// An object with an id: a bed, a valve, a stretch of water, a boundary of the room.
class ObjectCharacter : public Character {
 public:
  EObjectId objectId = {};
  bool loadTrigger = false;  // the player can use it
  RECORD(ObjectCharacter, objectId, loadTrigger)

  Ref<Object> modelGo;

  InteractiveEvent* CreateInteractiveIcon(Object* icon, bool addEvent) override;
  int CharacterId() const override;
  std::string CharacterName() const override;
  void OnAwake() override;
};

// Puts the icon at the top of the object's collider, as a child of `place`.
InteractiveEvent* PutIconOver(const Object& thing, Object& place, Object* icon, bool addEvent);

}  // namespace QV
