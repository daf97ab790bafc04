// A door of a room. The room's template only contains its id; the map database tells where it leads.
#pragma once

#include "actors/character.h"

namespace QV {

class DoorCharacter : public Character {
 public:
  EDoorId doorId = {};
  RECORD(DoorCharacter, doorId)

  bool isOpen = true;  // only the gate to the giant rat can be closed
  Ref<Object> modelGo;

  void OpenMouseDoor();  // opens the gate to the giant rat; explosions do this

  void OnCreate() override;
  void OnAwake() override;
  int CharacterId() const override;
  std::string CharacterName() const override;
  InteractiveEvent* CreateInteractiveIcon(Object* icon, bool addEvent) override;

 private:
  void LoadModel();
};

// The double door of the workshop: open while the hero stands in front of it.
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
