#include "pack/records.h"

#include <nlohmann/json.hpp>

#include "data/record.h"

namespace pack {
namespace {

using engine::Json;

Json NamedColumns(const std::string& name, const Json& table) {
  Json rows = Json::array();
  for (std::size_t i = 1; i < table.size(); ++i) {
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
  engine::JsonFiller filler;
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

}  // namespace pack
