// Splits a record file into its objects, without knowing the game's classes.
//
// The format is MS-NRBF. A file is a list of objects; the objects that one refers to follow later and are named by id.
// Small values (numbers, enumerations, vectors) are stored in place. Each class is described at its first object.
#pragma once

#include <algorithm>
#include <cstdint>
#include <cstring>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "data/record.h"

namespace data {

// The byte that begins each piece of a file.
enum class Tag : std::uint8_t {
  Header = 0,
  KnownClass = 1,  // an object of a class described earlier
  SystemClassUntyped = 2,
  ClassUntyped = 3,
  SystemClass = 4,
  Class = 5,
  Text = 6,
  Array = 7,
  Number = 8,
  Reference = 9,
  Nothing = 10,
  End = 11,
  Library = 12,
  FewNothings = 13,
  ManyNothings = 14,
  NumberArray = 15,
  ObjectArray = 16,
  TextArray = 17,
};

// How a member or an element is stored.
enum class Shape : std::uint8_t {
  Number = 0,  // with the kind of number
  Text = 1,
  Object = 2,       // anything
  SystemClass = 3,  // with a name
  Class = 4,        // with a name and a library
  ObjectArray = 5,
  TextArray = 6,
  NumberArray = 7,  // with the kind of number
};

// A type stored as plain bytes: numbers, booleans, characters, dates.
struct NumberType {
  std::uint8_t code;
  engine::Kind kind;
  std::uint8_t size;  // bytes in a file, and in memory; 0: it varies
  const char* name;
  const engine::Type& (*type)();
  // True when the stored bytes can be copied into memory as they are.
  bool IsPlain() const { return size > 0 && kind != engine::Kind::Bool && kind != engine::Kind::DateTime; }
};
const NumberType* numberOfKind(engine::Kind kind);  // null for a kind that is not a number

struct StoredType {
  Shape shape = Shape::Object;
  const NumberType* number = nullptr;
};

struct StoredClass {
  struct Member {
    std::string_view name;
    StoredType type;
  };
  std::size_t index;  // among the classes of the file
  std::string_view name;
  std::int32_t library = 0;  // 0: the system's own
  std::vector<Member> members;
  std::size_t plainSize = 0;  // bytes of each object, 0 when they vary
  const char* description;    // position in the file's bytes
  const char* firstObject;

  bool IsEnum() const { return members.size() == 1 && members[0].name == "value__"; }
};

// A reading position in the file's bytes.
struct Cursor {
  const char* at;
  const char* end;
  std::size_t nothings = 0;  // null elements of the current run that are still to be returned

  std::string_view Take(std::size_t count) {
    if (count > static_cast<std::size_t>(end - at)) throw RecordError("the file ends too early");
    return {std::exchange(at, at + count), count};
  }
  // Takes up to `count` of these null elements and returns their number.
  std::size_t TakeNothings(std::size_t count) {
    count = std::min(count, nothings);
    nothings -= count;
    return count;
  }
  template <class T>
  T Get() {
    T value;
    std::memcpy(&value, Take(sizeof value).data(), sizeof value);
    return value;
  }
  std::string_view Text();
};

// One value in a file.
struct Item {
  enum Kind : std::uint8_t { Nothing, Number, Text, Object, Array, Reference };
  Kind kind = Nothing;
  std::int32_t id = 0;            // above 0: references use it
  const NumberType* number = {};  // type of a number
  std::string_view bytes;         // of a text or number
  const StoredClass* type = {};   // of an object
  StoredType element;             // of an array
  std::size_t count = 0;
  std::string_view lengths;     // of an array, four bytes for each dimension
  const char* content = {};     // members of an object, elements of an array
  const char* contentEnd = {};  // set by Skip

  bool IsA(std::string_view className) const { return kind == Object && type->name.starts_with(className); }
  bool IsEnum() const { return kind == Object && type->IsEnum(); }
};

// Stores a number in the C++ type that goes with its kind.
void readNumber(const Item& item, void* to);

class RecordStream {
 public:
  // Parses the whole file once. `bytes` must outlive the stream.
  explicit RecordStream(std::string_view bytes);

  const Item& Root() const { return Find(root_); }
  const Item& Find(std::int32_t id) const;
  std::string_view Library(const StoredClass& type) const;
  std::size_t ClassCount() const { return classes_.size(); }

  // Reads the value at the cursor. After an object or array, the cursor is at the beginning of its content.
  Item Next(Cursor& in, const StoredType& type);
  // Moves the cursor to the end of the item's content.
  void Skip(Cursor& in, Item& item, int depth = 0);
  Item SkipNext(Cursor& in, const StoredType& type, int depth = 0);
  Cursor Content(const Item& item) const { return {item.content, end_}; }

  // Returns the elements of a list, a hash set, a dictionary (as pairs) or an array, as an array. Without elements,
  // its kind may be Nothing.
  Item ElementsOf(const Item& collection);

 private:
  const StoredClass& Describe(Cursor& in, Tag tag, std::int32_t& id);
  StoredType Type(Cursor& in, Shape shape);
  Item NumberAt(Cursor& in, const NumberType* number);
  Item ArrayAt(Cursor& in, Tag tag);

  const char* end_;
  std::int32_t root_ = 0;
  std::unordered_map<std::int32_t, StoredClass> classes_;
  const StoredClass* lastClass_ = nullptr;
  std::int32_t lastClassId_ = 0;
  std::unordered_map<std::int32_t, std::string_view> libraries_;
  std::unordered_map<std::int32_t, Item> items_;
};

// Limit for values stored in place within one another.
inline constexpr int kMaxNesting = 64;

// The beginnings of the stored class names of the system's collections.
inline constexpr std::string_view kList = "System.Collections.Generic.List`1[";
inline constexpr std::string_view kSet = "System.Collections.Generic.HashSet`1[";
inline constexpr std::string_view kDictionary = "System.Collections.Generic.Dictionary`2[";
inline constexpr std::string_view kPair = "System.Collections.Generic.KeyValuePair`2[";

}  // namespace data
