#include "menus/save/save_item.h"

#include "data/enums/maps.h"
#include "data/enums/rooms.h"
#include "data/enums/story.h"
#include "data/tables/config_data.h"
#include "data/tables/world.h"
#include "framework/helper/qv_helper.h"
#include "ui/screen/widgets.h"

namespace QV {

namespace {

constexpr std::uint32_t kDamagedText = 313015;
constexpr const char* kOtherPlace = "somewhere";  // picture of places that have none

// Returns the room's name for the player.
std::string PlaceName(EGameMap map) {
  const auto* row = ConfigDataManager::GetDataById<MapTable>(static_cast<std::uint32_t>(map));
  return row ? row->mapName : nameOf(map);
}

}  // namespace

void SaveItem::OnCreate() {
  if (!Inited) Init();
}

void SaveItem::Init() {
  Inited = true;
  BindChildren(object(), {{"has", has},
                          {"hasnot", hasnot},
                          {"bg", bg},
                          {"selected", selected},
                          {"new", isNew},
                          {"savetype", savetype},
                          {"index", index},
                          {"time", time},
                          {"chapter", chapter},
                          {"map", map},
                          {"name", missionName},
                          {"picture", picture}});
}

void SaveItem::Show(const SaveData& saveData) {
  const SaveFileInfo& info = saveData.saveInfo;
  Write(savetype, Say(nameOf(info.savetype)));
  Write(index, std::to_string(info.id));
  if (index) index->object().SetActive(info.savetype != ESavetype::自动存档);
  Write(time, info.time.ToText().substr(0, 16));  // without the seconds
  Write(chapter, Say(nameOf(saveData.currentChapter)));
  Write(map, Say(PlaceName(info.mapId)));
  Write(missionName, Say(info.name));
  ShowPlace(info.mapId, saveData.currentTimePeriod);
}

void SaveItem::ShowDamaged(std::uint32_t id) {
  for (const Ref<Label>& part : {savetype, time, chapter, map}) Write(part, "");
  Write(index, std::to_string(id));
  if (index) index->object().SetActive(id > 0);
  Write(missionName, Say(kDamagedText));
  ShowPlace(EGameMap::None, ETimePeriod::None);
}

void SaveItem::ShowPlace(EGameMap place, ETimePeriod period) {
  if (!picture || !picture->atlas) return;
  std::string room = nameOf(place);
  if (!picture->atlas->Find(room)) room = nameOf(QVHelper::GetMapRange(static_cast<int>(place)));
  if (!picture->atlas->Find(room)) room = kOtherPlace;
  const std::string now = room + nameOf(period);
  picture->spriteName = picture->atlas->Find(now) ? now : room;
}

void SaveItem::SetNew() {
  if (isNew) isNew->SetActive(true);
}

bool SaveItem::CheckHas() const { return has && has->activeSelf(); }

void SaveItem::SetHas() {
  if (has) has->SetActive(true);
  if (hasnot) hasnot->SetActive(false);
}

void SaveItem::SetHasNot() {
  if (has) has->SetActive(false);
  if (hasnot) hasnot->SetActive(true);
}

}  // namespace QV
