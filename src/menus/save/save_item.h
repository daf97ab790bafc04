// A row in the list of saves: a picture of the place, mission, time, chapter and map. The row's template names its
// parts.
#pragma once

#include "data/save/save_data.h"
#include "engine/ui/label.h"
#include "engine/ui/picture.h"
#include "framework/names.h"

namespace QV {

class SaveItem : public Component {
 public:
  RECORD(SaveItem)

  Ref<Object> has, hasnot;  // exactly one shows: a save, or a free row
  Ref<Object> bg, selected, isNew;
  Ref<Label> savetype, index, time, chapter, map, missionName;
  Ref<SpriteWidget> picture;  // sprite named like the map, with the time of day if there is such a sprite
  bool Inited = false;

  void Init();  // finds the parts
  void OnCreate() override;

  void Show(const SaveData& saveData);
  void ShowDamaged(std::uint32_t id);  // shows a damaged save: only its id is known
  void SetNew();                       // marks the latest save
  bool CheckHas() const;
  void SetHas();
  void SetHasNot();

 private:
  void ShowPlace(EGameMap place, ETimePeriod period);
};

}  // namespace QV
