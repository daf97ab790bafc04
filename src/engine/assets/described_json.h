// Fills anything that type.h describes from JSON, and reports exactly what does not fit.
//
//   records          {"itemId": 7, "count": 2}, or [7, 2] in the order of the fields; for a derived class:
//                    {"class": "QV.ItemData", …}
//   enumerations     the member's name, or its number
//   colours          "#FFCC00" or "#FFCC0080"
//   dictionaries     {"key": value} or [[key, value], …]
//   date-times       "2021-03-04 05:06:07"
//   empty optionals and pointers          null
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

// For a message about an unknown name: the name that was probably meant, or a list of all names.
std::string Known(const std::string& wrong, const std::vector<std::string>& names);

class JsonFiller {
 public:
  virtual ~JsonFiller() = default;
  // These throw a DataError.
  void Fill(const Type& type, void* to, const Json& from);
  virtual void FillField(const RecordType& type, void* record, const std::string& field, const Json& from);
  // Call it at the end: throws a DataError when a record that others refer to is missing.
  void CheckReferences() const;

 protected:
  // Fills a reference to an object or component. The default throws, since plain data has none.
  virtual void FillHandle(const HandleType& type, void* to, const std::string& path);
  // Called before a record's fields are filled by their names.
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

// Converts a value to JSON, with enumerations as numbers. What JSON cannot hold becomes null. Records must
// not refer to one another in a circle.
Json ToJson(const Type& type, const void* from);

// Runs the action. When it throws a DataError, adds `place` in front of the error's own place.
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
