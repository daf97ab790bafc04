// Fills anything that type.h describes from JSON, and says exactly what does not fit.
//
//   records          {"itemId": 7, "count": 2}; small values also [1, 2, 0]; another class than the field's:
//                    {"class": "QV.ItemData", …}
//   enumerations     the member's name, or its number
//   colours          "#FFCC00" or "#FFCC0080"
//   dictionaries     {"key": value} or [[key, value], …]
//   date-times       "2021-03-04 05:06:07"
//   what may be absent  null
//   records that several others refer to  {"as": "pier", …} in one place, "pier" in the others
#pragma once

#include <map>
#include <nlohmann/json_fwd.hpp>
#include <stdexcept>
#include <string>
#include <vector>

#include "engine/types/type.h"

namespace engine {

using Json = nlohmann::ordered_json;

struct DataError : std::runtime_error {
  std::string problem, place;  // "expected uint, not -1", "items[2].count"
  explicit DataError(const std::string& problem, const std::string& place = "")
      : std::runtime_error(place.empty() ? problem : place + ": " + problem),
        problem(problem),
        place(place) {}
};

// For a message about a wrong name: the one that was probably meant, or all there are.
std::string Known(const std::string& wrong, const std::vector<std::string>& names);

class JsonFiller {
 public:
  virtual ~JsonFiller() = default;
  // These throw a DataError.
  void Fill(const Type& type, void* to, const Json& from);
  virtual void FillField(const RecordType& type, void* record, const std::string& field, const Json& from);
  // At the end: whether every record that others refer to was there.
  void CheckReferences() const;

 protected:
  // References to objects and components; plain data has none.
  virtual void FillHandle(const HandleType& type, void* to, const std::string& path);
  // Before the fields of a record are filled that are given by their names.
  virtual void Begin(const RecordType& /*type*/, void* /*record*/) {}

 private:
  void FillNumber(const Type& type, void* to, const Json& from);
  void FillList(const ListType& type, void* to, const Json& from);
  void FillTable(const TableType& type, void* to, const Json& from);
  void FillRecord(const RecordType& type, void* to, const Json& from);
  void FillPointer(const PointerType& type, void* to, const Json& from);
  void FillAsset(const AssetType& type, void* to, const std::string& path);

  struct Shared {
    const Type* type = nullptr;
    std::shared_ptr<void> record;
    bool filled = false;
  };
  std::map<std::string, Shared> shared_;
};

// The other way round, with enumerations as numbers. Records must not refer to one another in a circle; what
// JSON cannot hold becomes null.
Json ToJson(const Type& type, const void* from);

// Runs the action; a DataError from it gets the place in front.
template <class Action>
void At(const std::string& place, Action action) {
  try {
    action();
  } catch (const DataError& error) {
    const bool joined = place.empty() || error.place.empty() || error.place.starts_with('[');
    throw DataError(error.problem, place + (joined ? "" : ".") + error.place);
  }
}

}  // namespace engine
