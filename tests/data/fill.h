// Fills every described member of anything with values that differ from one another.
#pragma once

#include "engine/core/value.h"

namespace test {

// One counter runs through the whole tree, so a text, an enum and a list of two numbers in a row
// become "文1", 2, 3 and 4.
class Filler {
 public:
  void Fill(const engine::Type& type, void* to) {
    using engine::Kind;
    switch (type.kind) {
      case Kind::Text:
        *static_cast<std::string*>(to) = "文" + std::to_string(++count_);
        break;
      case Kind::Enum:
        *static_cast<std::int32_t*>(to) = ++count_;
        break;
      case Kind::Record:
        for (const auto& field : static_cast<const engine::RecordType&>(type).Fields())
          Fill(field.type, field.In(to));
        break;
      case Kind::Pointer:
        FillPointer(static_cast<const engine::PointerType&>(type), to);
        break;
      case Kind::List:
      case Kind::Array: {
        const auto& list = static_cast<const engine::ListType&>(type);
        list.Resize(to, 2);
        for (int i = 0; i < 2; ++i) Fill(list.element, list.At(to, i));
        break;
      }
      case Kind::Set:
      case Kind::Dictionary: {
        // A table is filled from a separate list of entries instead of in place; the counter gives
        // numbered keys different values, so they do not collide.
        const auto& table = static_cast<const engine::TableType&>(type);
        const auto entries = table.entries.Make();
        Fill(table.entries, entries.get());
        table.Fill(to, entries.get());
        break;
      }
      default:
        // A bool becomes true and leaves the counter alone.
        ASSERT_TRUE(engine::Value(type.kind == Kind::Bool ? 1 : ++count_).Write(type, to)) << type.name;
    }
  }

 private:
  // Stops after a few levels, as some records hold records of their own type.
  void FillPointer(const engine::PointerType& type, void* to) {
    const auto target = type.target.Make();
    // Depths 0 to 4 are followed, so a record that refers to its own type gets five nested
    // targets, and the last one keeps its pointer as it was.
    if (!target || depth_ > 4) return;
    ++depth_;
    void* place = target.get();
    // The Record part need not lie at the start of the object, while fields are found from that
    // start; the dynamic_cast yields it.
    if (type.target.kind == engine::Kind::Record &&
        static_cast<const engine::RecordType&>(type.target).byReference)
      place = dynamic_cast<void*>(static_cast<engine::Record*>(place));
    Fill(type.target, place);
    type.Set(to, target, &type.target);
    --depth_;
  }

  int count_ = 0, depth_ = 0;
};

}  // namespace test
