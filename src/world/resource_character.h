// A chest, plant, crate or trap, as far as rooms ask for it.
#pragma once

#include "actors/character.h"
#include "data/world/map_data.h"

namespace QV {

class ResourceCharacter : public Character {
 public:
  EResouceId resourceId = EResouceId::None;
  RECORD(ResourceCharacter, resourceId)

  void InitResouceModel(const std::shared_ptr<MapResourcePoint>& point);
  void InteractiveResource();  // opens it, and the player has what is inside
  bool IsShown() const;        // its picture

  int CharacterId() const override;
  std::string CharacterName() const override;

 private:
  std::shared_ptr<MapResourcePoint> point_;  // null once it was opened
};

// What a room needs by its number and place, like the four at its sides. One whose child has a trigger can be used
// there, while a task waits for that.
class ObjectCharacter : public Character {
 public:
  EObjectId objectId = EObjectId::None;
  RECORD(ObjectCharacter, objectId)

  void OnAwake() override;
  InteractiveEvent* CreateInteractiveIcon(Object* icon, bool addEvent) override;
  int CharacterId() const override;
  std::string CharacterName() const override;

 private:
  Ref<Object> usable_;
};

// Puts the icon over something that can be used, at the upper edge of the thing's box. It stands below the place.
InteractiveEvent* PutIconOver(const Object& thing, Object& place, Object* icon, bool addEvent);

}  // namespace QV
