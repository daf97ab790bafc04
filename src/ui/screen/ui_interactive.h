// Cells of a screen: they take the focus, by keys, pads and clicks.
//
// Each has a place in a grid of columns and rows, both from 0, the first row on top.
#pragma once

#include <vector>

#include "data/enums/names.h"
#include "engine/ui/pointer.h"
#include "framework/names.h"

struct ItemTable;

namespace QV {

class UIInteractive : public Component {
 public:
  bool defaultFocus = false;  // gets the first focus
  std::uint32_t id = 0;       // for the screen's own use
  int x = 0, y = 0;
  Ref<UIInteractive> left, right, up, down;  // neighbours that replace those of the grid
  PointerBinding pitchOn, use, endPitchOn;   // called when it gains focus, is used, loses focus
  RECORD(UIInteractive, defaultFocus, id, x, y, left, right, up, down)

  bool HasUse = false;  // used since it gained the focus

  void PitchOn();
  void Use();
  void EndPitchOn();
};

// --- Cells that know what they show

class UIInteractiveItem : public UIInteractive {
 public:
  RECORD(UIInteractiveItem)
  EItemType itemType = {};
  bool exchanging = false, choosed = false;
  const ItemTable* itemTable = nullptr;
};

class UIInteractiveEquip : public UIInteractiveItem {
 public:
  EEquipType equipType = {};
  int slotId = 0;
  RECORD(UIInteractiveEquip, equipType, slotId)
  bool equiped = false, choosable = false;
};

class UIInteractiveOrnament : public UIInteractiveItem {
 public:
  int characterId = 0, ornamentPlot = 0;  // whose slot, and which
  RECORD(UIInteractiveOrnament, characterId, ornamentPlot)
};

class UIInteractivePlayer : public UIInteractive {
 public:
  EPlayerId playerId = {};
  bool isVodEziz = false;  // the partner
  RECORD(UIInteractivePlayer, playerId, isVodEziz)
};

class UIInteractiveSkill : public UIInteractiveItem {
 public:
  ERoleState skill = {};
  EVodEzizAttribute attribute = {};
  RECORD(UIInteractiveSkill, skill, attribute)
  bool available = false, strengthenable = false, unlocked = false;
};

class UIInteractiveStrenthen : public UIInteractive {
 public:
  RECORD(UIInteractiveStrenthen)
  bool isEquip = false, isStrenthen = false;
};

class UIInteractiveDiruSkill : public UIInteractiveItem {
 public:
  RoleStateHongLian skill = {};
  EVodEzizAttribute attribute = {};
  std::vector<Ref<UIInteractiveDiruSkill>> children;
  RECORD(UIInteractiveDiruSkill, skill, attribute, children)
  bool available = false, unlocked = false;
};

}  // namespace QV
