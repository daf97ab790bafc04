// One row of the saves: the place as a picture, the mission, when and where. The row's template names its parts.
#pragma once

#include "data/save/save_data.h"
#include "engine/ui/label.h"
#include "engine/ui/picture.h"
#include "framework/names.h"

namespace QV {

class SaveItem : public Component {
 public:
  RECORD(SaveItem)

  Ref<Object> has, hasnot;  // one of them shows: a save, or room for one
  Ref<Object> bg, selected, isNew;
  Ref<Label> savetype, index, time, chapter, map, missionName;
  Ref<SpriteWidget> picture;  // named like the map and, if there is one, the time of day
  bool Inited = false;

  void Init();  // finds the parts
  void OnCreate() override;

  void Show(const SaveData& saveData);
  void ShowDamaged(std::uint32_t id);  // all that is left to tell
  void SetNew();                       // the latest of all
  bool CheckHas() const;
  void SetHas();
  void SetHasNot();

 private:
  void ShowPlace(EGameMap place, ETimePeriod period);
};

}  // namespace QV
