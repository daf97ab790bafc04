/*
 * Turns JSON into the bytes of a record file: a filler puts the JSON into objects by means of
 * their type descriptions, and these objects are then written out. A table is first rewritten as a
 * list of objects that name their class, so both forms of source take the same way. CheckRecord
 * runs the same filler, but drops the object.
 */
#include "pack/records.h"

#include <nlohmann/json.hpp>

#include "data/characters/character_config.h"
#include "data/record.h"
#include "data/record_types.h"
#include "data/story/event_data.h"
#include "data/story/mission_data.h"

namespace pack {
namespace {

using namespace QV;
using engine::Json;

// Without a place, the camera would go to the middle of the room, or stay where it is. The record does not tell a missing
// place from [0, 0, 0].
void CheckMoves(const EventData& script, const Json& entries) {
  // Entries are matched with their JSON by index, so this may run only once the list is filled. An
  // explicit [0, 0, 0] passes.
  for (std::size_t i = 0; i < script.events.size(); ++i) {
    const auto* entry = dynamic_cast<const CameraOperation*>(script.events[i].get());
    if (!entry || entries[i].contains("MovePosition")) continue;
    const ECameraOperation kind = entry->eCameraOperation;
    if (kind == ECameraOperation::移动到位置 || kind == ECameraOperation::匀速移动 ||
        kind == ECameraOperation::移动一段距离)
      throw engine::DataError("expected one, for " + engine::nameOf(kind),
                              "events[" + std::to_string(i) + "].MovePosition");
  }
}

class RecordFiller : public engine::JsonFiller {
  // Lays a freshly made event over the record, so that fields missing from the JSON keep the
  // defaults. This must come before any field is filled, as it overwrites the whole record.
  void Begin(const engine::RecordType& type, void* record) override {
    if (!type.Is(BaseEvent::description())) return;
    const auto fresh = std::static_pointer_cast<engine::Record>(type.Make());
    // The cast to void* gives the start of the complete object, which need not be the address of
    // its Record part.
    type.Assign(record, dynamic_cast<void*>(fresh.get()));
  }

  void FillField(const engine::RecordType& type, void* record, const std::string& name,
                 const Json& from) override {
    // In events, these two names stand for elements of the list `bools`. In other types they are
    // ordinary fields.
    const bool wait = name == "wait";
    if ((!wait && name != "selected") || !type.Is(BaseEvent::description())) {
      JsonFiller::FillField(type, record, name, from);
      if (&type == &EventData::description() && name == "events")
        CheckMoves(*static_cast<EventData*>(record), from);
      return;
    }
    const auto& flags = *static_cast<std::shared_ptr<engine::Array<bool>>*>(type.Find("bools")->In(record));
    engine::At(name, [&] {
      Fill(engine::typeOf<bool>(), &flags->at(wait ? BaseEvent::Wait : BaseEvent::Selected).value, from);
    });
  }
};

// With the name "A", [["id", "hp"], [1, 50]] becomes [{"class": "A", "id": 1, "hp": 50}].
Json NamedColumns(const std::string& name, const Json& table) {
  Json rows = Json::array();
  for (std::size_t i = 0; i < table.size(); ++i) {
    if (table[i].is_object()) {  // a row with its own column names
      rows.push_back(table[i]);
      rows.back()["class"] = name;
      continue;
    }
    if (i == 0) continue;
    Json row{{"class", name}};
    // Must precede the loop, which would read past the end of a shorter row.
    if (table[i].size() != table[0].size())
      throw engine::DataError("expected " + std::to_string(table[0].size()) + " columns",
                              "[" + std::to_string(i) + "]");
    for (std::size_t column = 0; column < table[0].size(); ++column)
      row[table[0][column].get<std::string>()] = table[i][column];
    rows.push_back(std::move(row));
  }
  return rows;
}

template <class T>
std::string Write(const Json& source) {
  T root{};
  RecordFiller filler;
  filler.Fill(engine::typeOf<T>(), &root, source);
  // Waits until the whole root is filled; CheckRecord leaves this step out.
  filler.CheckReferences();
  return data::WriteRecord(root);
}

}  // namespace

std::string MakeRecordFile(const std::string& name, const Json& source) {
  if (source.is_array())
    return Write<engine::Array<std::shared_ptr<engine::Record>>>(NamedColumns(name, source));
  return Write<std::shared_ptr<engine::Record>>(source);
}

void CheckRecord(const engine::Type& type, const Json& source) {
  RecordFiller().Fill(type, type.Make().get(), source);
}

}  // namespace pack
