#include "data/tables/config_data.h"

#include <stdexcept>

#include "data/record.h"
#include "data/tables/texts.h"
#include "framework/helper/ld_utils.h"

namespace QV {

// --- ConfigDataManager

const PerRun ConfigDataManager::perRun_(dataDictionary, dataDictionaryDic);

void ConfigDataManager::addConfigData(const RecordType* key, Rows dataArr) {
  PATCHABLE_STATIC(ConfigDataManager::addConfigData, key, dataArr);
  // No fault: with openHotfix, the update screen loads its texts before all tables are loaded.
  if (dataDictionary.contains(key)) QVLogger::LogWarning("table is contain same the key:" + key->name);
  const Rows& rows = dataDictionary[key] = std::move(dataArr);
  Index index;
  for (const auto& row : rows) {
    if (!row) throw std::invalid_argument(key->name + " holds something that is no row");
    if (!index.insert(row->id, row))
      throw std::invalid_argument(key->name + " holds the id " + std::to_string(row->id) + " twice");
  }
  dataDictionaryDic[key] = std::move(index);
}

const ConfigDataManager::Rows* ConfigDataManager::GetDataArrByName(const RecordType* tableName) {
  const auto found = dataDictionary.find(tableName);
  if (found != dataDictionary.end()) return &found->second;
  LogError("can not found this table:" + (tableName ? tableName->name : ""));
  return nullptr;
}

const ConfigDataManager::Rows* ConfigDataManager::GetDataArrByName(const std::string& tableName) {
  if (const RecordType* type = findType(tableName)) return GetDataArrByName(type);
  LogError("can not found this table:" + tableName);
  return nullptr;
}

const ConfigDataManager::Index* ConfigDataManager::GetDataDictionary(const RecordType* tableName) {
  PATCHABLE_STATIC(ConfigDataManager::GetDataDictionary, tableName);
  const auto found = dataDictionaryDic.find(tableName);
  return found == dataDictionaryDic.end() ? nullptr : &found->second;
}

const IConfig* ConfigDataManager::GetDataById(const RecordType* tableName, std::uint32_t id) {
  PATCHABLE_STATIC_OVERLOAD(const IConfig* (*)(const RecordType*, std::uint32_t),
                            ConfigDataManager::GetDataById, tableName, id);
  const IConfig* row = Find(tableName, id);
  if (!row) QVLogger::LogError("can not found this id:" + std::to_string(id));
  return row;
}

const IConfig* ConfigDataManager::Find(const RecordType* tableName, std::uint32_t id) {
  PATCHABLE_STATIC(ConfigDataManager::Find, tableName, id);
  const Index* index = GetDataDictionary(tableName);
  const auto* row = index ? index->find(id) : nullptr;
  return row ? row->get() : nullptr;
}

// --- LoadConfig

LoadConfig::LoadConfig(const RecordType* type) : configType(type) { PATCHABLE_NEW(LoadConfig, type->name); }

void LoadConfig::DataCallBackHandler(const std::shared_ptr<TextAsset>& info) {
  PATCHABLE(LoadConfig::DataCallBackHandler, maybe(info));
  if (!info) return LogError("can not found this table:" + configType->name);
  try {
    UBinder binder;
    const auto records =
        data::ReadRecord<Array<std::shared_ptr<Record>>>(info->bytes, configType->name, &binder);
    ConfigDataManager::Rows rows;
    for (const auto& record : records)
      rows.push_back(record && record->type().Is(*configType) ? std::static_pointer_cast<IConfig>(record)
                                                              : nullptr);
    ConfigDataManager::addConfigData(configType, std::move(rows));
  } catch (const std::exception& error) {
    Log(error.what());
  }
  _loadProgress = 1;
}

float LoadConfig::getLoadProgress() const { return _loadProgress; }

// --- Texts

std::string LDUtils::getLanguageString(std::uint32_t id) {
  const auto* row = ConfigDataManager::GetDataById<ZhCNTable>(id);
  return row ? row->Content : std::to_string(id);
}

}  // namespace QV
