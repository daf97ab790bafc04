// The game's tables, loaded once at the start:
//
//   if (const auto* item = ConfigDataManager::GetDataById<ItemTable>(7)) Show(item->name);
//
// Pointers to rows stay valid until their table is loaded again.
#pragma once

#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "data/tables/row.h"
#include "engine/assets/assets.h"
#include "engine/core/patch.h"
#include "engine/core/run.h"
#include "framework/logger.h"

namespace QV {

class ConfigDataManager {
 public:
  using Rows = std::vector<std::shared_ptr<IConfig>>;
  using Index = Dictionary<std::uint32_t, std::shared_ptr<IConfig>>;

  // Replaces the table. Throws when a row is null or two rows have the same id. The new rows are listed even then, but
  // lookups by id still find the old ones.
  static void addConfigData(const RecordType* key, Rows dataArr);

  // Returns all rows in the order of the file; null, logged, for a table that is not loaded.
  static const Rows* GetDataArrByName(const RecordType* tableName);
  static const Rows* GetDataArrByName(const std::string& tableName);
  template <class T>
  static std::vector<const T*> GetDataArrByName() {  // empty instead of null
    std::vector<const T*> rows;
    if (const Rows* all = GetDataArrByName(&T::description()))
      for (const auto& row : *all)
        if (row) rows.push_back(static_cast<const T*>(row.get()));
    return rows;
  }

  // Returns the rows by id, also in the order of the file; null for a table that is not loaded.
  static const Index* GetDataDictionary(const RecordType* tableName);

  // Returns null, logged, when there is no such row.
  static const IConfig* GetDataById(const RecordType* tableName, std::uint32_t id);
  template <class T>
  static const T* GetDataById(std::uint32_t id) {
    return Table<T>::GetDataById(id);
  }

 private:
  // Gives scripts a name for each table's lookup: ConfigDataManager["Table<ItemTable>"].GetDataById(7). Function
  // templates have none.
  template <class T>
  struct Table {
    static const T* GetDataById(std::uint32_t id) {
      PATCHABLE_STATIC(Table<T>::GetDataById, id);
      const IConfig* row = Find(&T::description(), id);
      if (!row) QVLogger::LogWarning(typeName<T>() + " can not found this id:" + std::to_string(id));
      return static_cast<const T*>(row);
    }
  };
  static const IConfig* Find(const RecordType* tableName, std::uint32_t id);
  static inline std::unordered_map<const RecordType*, Rows> dataDictionary;
  static inline std::unordered_map<const RecordType*, Index> dataDictionaryDic;
  static const PerRun perRun_;
};

// Loads one table. Errors are logged.
class LoadConfig {
 public:
  explicit LoadConfig(const RecordType* type);
  void load();
  void DataCallBackHandler(const std::shared_ptr<TextAsset>& info);
  float getLoadProgress() const;  // 0.5 while loading, 1 once it was read

 private:
  float _loadProgress = 0;
  const RecordType* configType;
};

}  // namespace QV
