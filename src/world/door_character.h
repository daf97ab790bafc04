// A door of a room: stands in the room's template and knows only its number. Where it leads to stands in the map
// database.
#pragma once

#include "actors/character.h"

namespace QV {

class DoorCharacter : public Character {
 public:
  EDoorId doorId = {};
  RECORD(DoorCharacter, doorId)

  bool isOpen = true;  // only the gate to the giant rat is ever shut
  Ref<Object> modelGo;

  void OpenMouseDoor();  // the gate, by a blast

  void OnCreate() override;
  void OnAwake() override;
  int CharacterId() const override;
  std::string CharacterName() const override;
  InteractiveEvent* CreateInteractiveIcon(Object* icon, bool addEvent) override;

 private:
  void LoadModel();
};

// The workshop's double door opens while the hero stands before it.
class GongFangDoorControl : public Component {
 public:
  RECORD(GongFangDoorControl)
  void OnTriggerEnter(Collider& other) override;
  void OnTriggerExit(Collider& other) override;

 private:
  void Show(bool opened);
  Routine CloseLater();
  bool open = false;
  Running doorIE;
};

}  // namespace QV
