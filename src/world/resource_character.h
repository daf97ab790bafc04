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

// A thing of the room: a stove, a bed, or only a place like the four at its sides. One with a template in
// "Prefabs/MapObject" looks like that.
class ObjectCharacter : public Character {
 public:
  EObjectId objectId = EObjectId::None;
  bool loadTrigger = false;  // tasks can wait for the player to use it
  RECORD(ObjectCharacter, objectId, loadTrigger)

  Ref<Object> modelGo;

  void OnAwake() override;
  int CharacterId() const override;
  std::string CharacterName() const override;
  InteractiveEvent* CreateInteractiveIcon(Object* icon, bool addEvent) override;
};

}  // namespace QV
