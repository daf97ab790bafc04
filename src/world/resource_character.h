// What lies about in a room: chests, crates, plants, traps, and things that are only there.
#pragma once

#include "actors/character.h"
#include "data/save/save_data.h"
#include "data/world/map_data.h"

namespace QV {

class ResourceCharacter;

// On the model of a resource; traps have their own in hazards.h.
class ResourcePoint : public Component {
 public:
  RECORD(ResourcePoint)
  std::shared_ptr<MapResourcePoint> resourcePointData;
  Ref<ResourceCharacter> resourceCharacter;

  virtual void Init(const std::shared_ptr<MapResourcePoint>& data, ResourceCharacter& character);
  void DropItems();  // it opens, and what is in it is the player's
  void SetOpened();  // it stands open
  void Show(int motion);

 protected:
  virtual void Spend();  // it is gone for now
};

class ResourceCharacter : public Character {
 public:
  EResouceId resourceId = {};
  RECORD(ResourceCharacter, resourceId)

  std::shared_ptr<MapResourcePoint> resourcePointData;
  EResourceStatus resourceStatus = EResourceStatus::None;  // as the room found it
  Ref<ResourcePoint> resourcePoint;                        // none: it can only be looked at

  void InitResouceModel(const std::shared_ptr<MapResourcePoint>& point);
  void InteractiveResource();                                      // the player opens it
  void BeATK(const std::shared_ptr<BeAttackParam>& hit) override;  // breaks what can be broken, once
  bool CanBeReached() const override;                              // not what nobody has found yet
  bool IsShown() const;                                            // its model
  EResourceStatus Status() const;                                  // now
  void SaveUsed();                                                 // until the player is back in town

  InteractiveEvent* CreateInteractiveIcon(Object* icon, bool addEvent) override;
  int CharacterId() const override;
  std::string CharacterName() const override;
  void OnStart() override;

 private:
  void LoadModel();
  void LetPlayerOpen();
  bool Withstands(const BeAttackParam& hit);
  int beAttackedCount = 0;
};

// A thing with a number: a bed, a valve, a stretch of water, the four sides of a room.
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

// Puts the icon at the upper edge of the thing's box, so that it hides nothing, as a child of the place.
InteractiveEvent* PutIconOver(const Object& thing, Object& place, Object* icon, bool addEvent);

}  // namespace QV
