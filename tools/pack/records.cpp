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

// False for a record of another class.
template <class T>
bool IsNew(engine::Record& record) {
  T* typed = dynamic_cast<T*>(&record);
  if (!typed) return false;
  if constexpr (std::is_same_v<decltype(T::Create()), T>)
    *typed = T::Create();
  else
    *typed = *T::Create();
  return true;
}

// What the game gives a new record. False when that is nothing.
bool SetDefaults(engine::Record& record) {
  if (auto* entry = dynamic_cast<BaseEvent*>(&record)) {
    entry->SetDefaults();
    return true;
  }
  if (auto* attack = dynamic_cast<BasicAttack*>(&record)) {
    *attack = *BasicAttack::Create();
    if (auto* skill = dynamic_cast<PlayerSkill*>(attack)) skill->damageTime = 1;
    if (auto* skill = dynamic_cast<EnemySkill*>(attack)) skill->cycleInterval = 2;
    return true;
  }
  if (auto* drop = dynamic_cast<DropConfig*>(&record)) {
    drop->weight = 1;
    return true;
  }
  return IsNew<EventData>(record) || IsNew<PreTaskNeed>(record) || IsNew<TaskCondition>(record) ||
         IsNew<RandomMov>(record) || IsNew<NormalTask>(record) || IsNew<MissionCondition>(record) ||
         IsNew<Mission>(record);
}

class RecordFiller : public engine::JsonFiller {
  void Begin(const engine::RecordType& type, void* record) override {
    if (!type.byReference) return;
    const std::shared_ptr<void> fresh = type.Make();
    if (fresh && SetDefaults(*static_cast<engine::Record*>(fresh.get())))
      type.Assign(record, data::addressOf(type, fresh));
  }

  void FillField(const engine::RecordType& type, void* record, const std::string& name,
                 const Json& from) override {
    const bool wait = name == "wait";
    if ((!wait && name != "selected") || !type.Is(BaseEvent::description()))
      return JsonFiller::FillField(type, record, name, from);
    const auto& flags = *static_cast<std::shared_ptr<engine::Array<bool>>*>(type.Find("bools")->In(record));
    engine::At(name, [&] {
      Fill(engine::typeOf<bool>(), &flags->at(wait ? BaseEvent::Wait : BaseEvent::Selected).value, from);
    });
  }
};

Json NamedColumns(const std::string& name, const Json& table) {
  Json rows = Json::array();
  for (std::size_t i = 0; i < table.size(); ++i) {
    if (table[i].is_object()) {  // names its columns itself
      rows.push_back(table[i]);
      rows.back()["class"] = name;
      continue;
    }
    if (i == 0) continue;
    Json row{{"class", name}};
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
