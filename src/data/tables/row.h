// Rows of the game's tables. A table is a file of rows with unique ids; rows never change after loading.
//
//   TABLE(MapTable, Text(mapName), UInt(showName), UInt(LanguageKey))
//
// is a struct with those members besides its id; files store them as "_id", "_mapName" and so on.
// UInt(audioType, type) is stored as "_type".
#pragma once

#include "engine/types/type.h"

struct IConfig : engine::Record {
  std::uint32_t id = 0;
  RECORD(IConfig, AS(id, "_id"))
};

#define TABLE(Class, ...)                                                                          \
  struct Class final : IConfig {                                                                   \
    FOR_EACH_FIELD(COLUMN_MEMBER, __VA_ARGS__)                                                     \
    using Self = Class;                                                                            \
    static const engine::RecordType& description();                                                \
    const engine::RecordType& type() const override;                                               \
    static constexpr const char* fieldNames() { return FOR_EACH_FIELD(COLUMN_NAME, __VA_ARGS__); } \
    template <class Visitor>                                                                       \
    static void eachField(Visitor&& visit) {                                                       \
      FOR_EACH_FIELD(COLUMN_FIELD, __VA_ARGS__)                                                    \
    }                                                                                              \
  };

#define COLUMN_UInt(...) std::uint32_t, __VA_ARGS__
#define COLUMN_Int(...) std::int32_t, __VA_ARGS__
#define COLUMN_Float(...) float, __VA_ARGS__
#define COLUMN_Text(...) std::string, __VA_ARGS__

#define COLUMN_MEMBER(column) COLUMN_APPLY(COLUMN_MEMBER_OF, COLUMN_##column)
#define COLUMN_MEMBER_OF(Type, name, ...) Type name{};
#define COLUMN_NAME(column) COLUMN_APPLY(COLUMN_NAME_OF, COLUMN_##column)
#define COLUMN_NAME_OF(Type, name, ...) "_" COLUMN_FIRST(__VA_ARGS__ __VA_OPT__(, ) name) ","
#define COLUMN_FIRST(name, ...) #name
#define COLUMN_FIELD(column) COLUMN_APPLY(COLUMN_FIELD_OF, COLUMN_##column)
#define COLUMN_FIELD_OF(Type, name, ...) ENGINE_FIELD(name)
#define COLUMN_APPLY(macro, ...) macro(__VA_ARGS__)
