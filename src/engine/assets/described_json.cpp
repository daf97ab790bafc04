/*
 * Copies JSON into memory that a Type describes, and back. Fill chooses a helper by the type's
 * kind, and the helpers for lists, tables, records and pointers call Fill again for their parts,
 * so the descent follows the type. At wraps the steps into fields, items and entries, so an error
 * thrown deep inside collects its place on the way out: "count", then "[2].count", then
 * "items[2].count". The names of shared records stay in shared_ across calls of Fill on one
 * filler, so CheckReferences belongs after the last of them. A failure can leave the target partly
 * filled.
 */
#include "engine/assets/described_json.h"

#include <chrono>
#include <nlohmann/json.hpp>

#include "engine/assets/assets.h"
#include "engine/core/value.h"
#include "engine/math/vector.h"

namespace engine {
namespace {

constexpr std::size_t kMaxListed = 20;  // how many members of an enumeration a message may list

// Broken UTF-8 in the found value is replaced, since dump would otherwise throw an error of its
// own instead of this message.
[[noreturn]] void ThrowUnfit(const std::string& wanted, const Json& found) {
  constexpr std::size_t kMaxBytes = 60;
  std::string text = found.dump(-1, ' ', false, Json::error_handler_t::replace);
  if (text.size() > kMaxBytes) {
    // text[60] exists, because the text is longer than 60 bytes. If a three-byte character fills
    // bytes 59 to 61, end moves back to 59, and the character is dropped whole.
    std::size_t end = kMaxBytes;
    while ((text[end] & 0xC0) == 0x80) --end;  // do not cut a character in two
    text = text.substr(0, end) + "…";
  }
  throw DataError("expected " + wanted + ", not " + text);
}

// The edit distance: how many letters to add, remove or change to get from one text to the other.
std::size_t Difference(std::string_view a, std::string_view b) {
  // One row of the table is enough: after round i, row[j] is the distance between the first i
  // bytes of a and the first j bytes of b. `before` keeps the old value diagonally above, which
  // the assignment to row[j] overwrites. "cont" and "count" give 1.
  std::vector<std::size_t> row(b.size() + 1);
  for (std::size_t j = 0; j <= b.size(); ++j) row[j] = j;
  for (std::size_t i = 1; i <= a.size(); ++i) {
    std::size_t before = std::exchange(row[0], i);
    for (std::size_t j = 1; j <= b.size(); ++j) {
      const std::size_t changed = before + (a[i - 1] != b[j - 1]);
      before = std::exchange(row[j], std::min({changed, row[j] + 1, row[j - 1] + 1}));
    }
  }
  return row[b.size()];
}

// The result refers into `from`, so it is valid only while that JSON lives unchanged.
const std::string& Text(const Json& from, const std::string& wanted = "a text") {
  if (!from.is_string()) ThrowUnfit(wanted, from);
  return from.get_ref<const std::string&>();
}

DateTime ToDateTime(const Json& from) {
  using namespace std::chrono;
  // sscanf returns how many numbers it read. Three are enough, so a date alone means midnight.
  int y = 0, h = 0, min = 0, s = 0;
  unsigned m = 0, d = 0;
  if (std::sscanf(Text(from).c_str(), "%d-%u-%u %d:%d:%d", &y, &m, &d, &h, &min, &s) < 3)
    ThrowUnfit("a date-time like \"2021-03-04 05:06:07\"", from);
  // Counts steps of 100 nanoseconds, ten million to a second, from the first day of year 1:
  // "0001-01-02" is 86,400 seconds later, which gives 864,000,000,000.
  const auto days = sys_days(year(y) / month(m) / day(d)) - sys_days(year(1) / 1 / 1);
  return {(days + hours(h) + minutes(min) + seconds(s)).count() * 10'000'000, DateTime::Kind::Local};
}

// The class that the data names, or the one expected.
const RecordType& ClassOf(const Type& expected, const Json& from) {
  // Where any record is allowed, the expected type says nothing about the fields, so the data must
  // name a class. `contains` is false for lists and texts, which therefore get the expected class
  // elsewhere.
  const bool any = &expected == &typeOf<Record>();
  if (!from.contains("class")) {
    if (any) ThrowUnfit("a record that names its class", from);
    return static_cast<const RecordType&>(expected);
  }
  const std::string& name = Text(from["class"]);
  // The full name goes first, so that a short name cannot hide an exact match.
  const RecordType* type = findType(name);
  if (!type) type = findTypeByShortName(name);
  if (!type) throw DataError("there is no class " + name);
  // The data may choose a derived class, but not an unrelated one, which the pointer could not
  // hold.
  if (!type->Is(static_cast<const RecordType&>(expected)))
    throw DataError(type->name + " is no " + expected.name);
  return *type;
}

Value ToValue(const Json& from) {
  if (from.is_boolean()) return from.get<bool>();
  // This test must precede the next one, because is_number is true for real numbers, too.
  if (from.is_number_float()) return from.get<float>();
  if (from.is_number()) return from.get<int>();
  if (from.is_string()) return from.get<std::string>();
  // A list, an object or null is left. An object becomes the list of its values without their
  // names; null has no items, so the loop does nothing.
  Value::List list;
  for (const Json& item : from) list.push_back(ToValue(item));
  return from.is_null() ? Value() : Value(std::move(list));
}

}  // namespace

// The first name that is near enough wins, even if a later one is nearer. One mistake is allowed
// from three bytes on, two from seven: "cont" allows (4 + 1) / 4 = 1 and so finds "count". An
// empty `wrong` allows none, which gives the list.
std::string Known(const std::string& wrong, const std::vector<std::string>& names) {
  std::string all;
  for (const std::string& name : names) {
    if (Difference(wrong, name) <= (wrong.size() + 1) / 4) return ": is it " + name + "?";
    all += (all.empty() ? "" : ", ") + name;
  }
  return " (" + all + ")";
}

void JsonFiller::Fill(const Type& type, void* to, const Json& from) {
  switch (type.kind) {
    case Kind::Text:
      *static_cast<std::string*>(to) = from.is_null() ? "" : Text(from);
      break;
    case Kind::DateTime:
      *static_cast<DateTime*>(to) = ToDateTime(from);
      break;
    case Kind::Any:
      *static_cast<Value*>(to) = ToValue(from);
      break;
    case Kind::Record:
      FillRecord(static_cast<const RecordType&>(type), to, from);
      break;
    case Kind::Pointer:
      FillPointer(static_cast<const PointerType&>(type), to, from);
      break;
    case Kind::Optional: {
      const auto& optional = static_cast<const OptionalType&>(type);
      // Emplace must come first: it provides the place that Fill then writes to.
      from.is_null() ? optional.Reset(to) : Fill(optional.value, optional.Emplace(to), from);
      break;
    }
    case Kind::List:
    case Kind::Array:
      FillList(static_cast<const ListType&>(type), to, from);
      break;
    case Kind::Set:
    case Kind::Dictionary:
      FillTable(static_cast<const TableType&>(type), to, from);
      break;
    case Kind::Handle:
      // Null and an empty text both arrive as an empty path.
      FillHandle(static_cast<const HandleType&>(type), to, from.is_null() ? "" : Text(from, type.name));
      break;
    case Kind::Asset:
      FillAsset(static_cast<const AssetType&>(type), to, from.is_null() ? "" : Text(from, type.name));
      break;
    default:
      // Numbers, booleans and enumerations end up here.
      FillNumber(type, to, from);
  }
}

void JsonFiller::FillField(const RecordType& type, void* record, const std::string& name, const Json& from) {
  // The exact name goes first, so the stored names that ToJson writes are found as they are.
  const Field* field = type.Find(name);
  // Private members and properties are stored under these names.
  if (!field) field = type.Find("_" + name);
  if (!field) field = type.Find("<" + name + ">k__BackingField");
  if (!field) {
    std::vector<std::string> known;
    for (const Field& f : type.Fields()) {
      // Turns stored names into those that data would use. "<Count>k__BackingField" has start 1
      // and '>' at 6, so 5 letters remain: "Count". "_count" has no '>', so the length is huge,
      // and substr stops at the end.
      const std::size_t start = f.name.find_first_not_of("_<");
      known.push_back(f.name.substr(start, f.name.find('>') - start));
    }
    throw DataError("there is no " + name + " in " + type.name + Known(name, known));
  }
  At(name, [&] { Fill(field->type, field->In(record), from); });
}

void JsonFiller::FillHandle(const HandleType& type, void*, const std::string&) {
  throw DataError("expected no " + type.name + " in plain data");
}

void JsonFiller::FillNumber(const Type& type, void* to, const Json& from) {
  const bool real = type.kind == Kind::Float || type.kind == Kind::Double;
  // Stays empty for pairs that do not go together, such as 2.5 for a whole number or 1 for a
  // boolean, and then counts as unfit. A whole number is accepted for a real type.
  Value value;
  if (from.is_boolean() && type.kind == Kind::Bool)
    value = from.get<bool>();
  else if (from.is_string() && type.kind == Kind::Enum)
    value = from.get<std::string>();
  else if (from.is_number_integer() && type.kind != Kind::Bool)
    value = from.get<std::int64_t>();
  else if (from.is_number() && real)
    value = from.get<double>();
  // Reads the number back to see whether it survived: if 300 arrived in a byte as 44, the two
  // would differ, and the value would be refused. Real types are exempt, since they may round, and
  // member names have no number to compare. The target may already be overwritten when the error
  // is thrown.
  const bool fits = !value.Empty() && value.Write(type, to);
  const Value written = fits ? Value::Read(type, to) : Value();
  const bool changed = fits && !real && value.number() && written.number()->whole != value.number()->whole;
  if (fits && !changed) return;
  const EnumNames* names = type.kind == Kind::Enum ? static_cast<const EnumType&>(type).names : nullptr;
  std::vector<std::string> known;
  if (names && from.is_string() && names->Members().size() <= kMaxListed)
    for (const EnumNames::Member& member : names->Members()) known.push_back(member.name);
  // The empty name makes Known list the members instead of guessing one.
  ThrowUnfit(type.name + (known.empty() ? "" : Known("", known)), from);
}

void JsonFiller::FillList(const ListType& type, void* to, const Json& from) {
  if (!from.is_array()) ThrowUnfit(type.name, from);
  // Must come before the loop, which fills items that already exist.
  type.Resize(to, from.size());
  for (std::size_t i = 0; i < from.size(); ++i)
    At("[" + std::to_string(i) + "]", [&] { Fill(type.element, type.At(to, i), from[i]); });
}

void JsonFiller::FillTable(const TableType& type, void* to, const Json& from) {
  const bool byName = from.is_object() && type.kind == Kind::Dictionary;
  // Sets and lists of pairs are first read into this temporary list of entries. For an object it
  // stays empty, and the entries are added one by one below.
  const std::shared_ptr<void> list = type.entries.Make();
  if (!byName) FillList(type.entries, list.get(), from);
  type.Fill(to, list.get());
  if (!byName) return;
  // An entry is a record with the key as its first field and the value as its second.
  const auto& entry = static_cast<const RecordType&>(type.entries.element).Fields();
  const Type &keys = entry[0].type, &values = entry[1].type;
  for (const auto& [name, value] : from.items())
    At(name, [&, &name = name, &value = value] {
      // Names in JSON are texts, so one made of digits is parsed when the keys are not texts:
      // {"7": 2} then gives the number 7. Member names of enumerations stay texts.
      const bool number =
          keys.kind != Kind::Text && !name.empty() && name.find_first_not_of("-0123456789") == name.npos;
      const std::shared_ptr<void> key = keys.Make();
      Fill(keys, key.get(), number ? Json::parse(name) : Json(name));
      // Add needs the finished key, and returns the place where the value is filled.
      Fill(values, type.Add(to, key.get()), value);
    });
}

void JsonFiller::FillRecord(const RecordType& type, void* to, const Json& from) {
  if (from.is_string() && &type == &Color::description()) {
    const std::string& hex = from.get_ref<const std::string&>();
    // The lengths include the '#', so six or eight digits follow it.
    if (!hex.starts_with('#') || (hex.size() != 7 && hex.size() != 9))
      ThrowUnfit("a colour like \"#FFCC00\"", from);
    *static_cast<Color*>(to) = Color::Hex(hex);
  } else if (from.is_array()) {
    // Fields without an item keep what they hold: [7] sets the first of two fields. Begin is not
    // called for this form.
    const auto& fields = type.Fields();
    if (from.size() > fields.size()) ThrowUnfit(type.name, from);
    for (std::size_t i = 0; i < from.size(); ++i)
      At(fields[i].name, [&] { Fill(fields[i].type, fields[i].In(to), from[i]); });
  } else if (from.is_object()) {
    Begin(type, to);
    // "class" and "as" are meant for ClassOf and FillPointer. "as" counts as a field only when the
    // record has one of exactly that name.
    for (const auto& [name, value] : from.items())
      if (name != "class" && (name != "as" || type.Find(name))) FillField(type, to, name, value);
  } else {
    ThrowUnfit(type.name, from);
  }
}

void JsonFiller::FillPointer(const PointerType& type, void* to, const Json& from) {
  if (from.is_null()) {
    type.Set(to, nullptr, nullptr);
    return;
  }
  // A text is a name only where the target can be shared; elsewhere it is content for Fill.
  const bool reference = from.is_string() && IsReference(type.target);
  const Type& target =
      type.target.kind == Kind::Record && !reference ? ClassOf(type.target, from) : type.target;
  Shared own;
  const bool named = reference || (IsReference(target) && from.is_object() && from.contains("as"));
  // Whichever comes first, a reference or the record itself, makes the object. "pier" makes a
  // record with `filled` false, and {"as": "pier", …} later fills that same object. A record
  // without a name is in `own` until the pointer holds it.
  Shared& made = named ? shared_[Text(reference ? from : from["as"])] : own;
  if (!made.record) made = {&target, target.Make()};
  if (!made.record) throw DataError("there is no way to make a " + target.name);
  if (!type.Set(to, made.record, made.type)) throw DataError(made.type->name + " is no " + type.target.name);
  if (reference) return;
  // A name stands for one record, so a second one is refused. So is one whose class differs from
  // the class that an earlier reference gave the object, since that object already exists.
  if (made.type != &target || made.filled) throw DataError("another record has that name", "as");
  // Marked before it is filled, so that another record of the same name inside it is refused. A
  // reference back to it works, because the object is already made.
  made.filled = true;
  Fill(target, Address(target, made.record), from);
}

void JsonFiller::CheckReferences() const {
  for (const auto& [name, shared] : shared_)
    if (!shared.filled) throw DataError("there is no record \"" + name + "\"");
}

void JsonFiller::FillAsset(const AssetType& type, void* to, const std::string& path) {
  // An empty path sets null without a search for an asset.
  const std::shared_ptr<Asset> asset = path.empty() ? nullptr : assets::LoadAny(path);
  if (!path.empty() && !asset) throw DataError("there is no asset " + path);
  if (!type.Set(to, asset)) throw DataError("expected an asset of the kind " + type.name + ", not " + path);
}

Json ToJson(const Type& type, const void* from) {
  switch (type.kind) {
    case Kind::Record: {
      Json object = Json::object();
      for (const Field& field : static_cast<const RecordType&>(type).Fields())
        object[field.name] = ToJson(field.type, field.In(from));
      return object;
    }
    case Kind::Pointer: {
      const auto& pointer = static_cast<const PointerType&>(type);
      const auto target = pointer.Get(from);
      // The object's actual class is used, so the fields of a derived class are written, too.
      const Type& targetType = pointer.TypeOfTarget(from);
      if (!target) return nullptr;
      // A shared record is written in full wherever it is referred to, so a circle would never
      // end.
      return ToJson(targetType, Address(targetType, target));
    }
    case Kind::List:
    case Kind::Array: {
      const auto& list = static_cast<const ListType&>(type);
      Json array = Json::array();
      for (std::size_t i = 0; i < list.Count(from); ++i)
        array.push_back(ToJson(list.element, list.At(from, i)));
      return array;
    }
    case Kind::Set:
    case Kind::Dictionary: {
      const auto& table = static_cast<const TableType&>(type);
      // Entries are copied to a list to be walked by index. A dictionary thus becomes a list of
      // entry records, which FillTable accepts as well, and its keys need not be texts.
      const auto entries = table.entries.Make();
      table.CopyTo(from, entries.get());
      return ToJson(table.entries, entries.get());
    }
    default: {
      const Value value = Value::Read(type, from);
      if (const auto* number = value.number()) {
        // A boolean is held as a whole number, and would otherwise be written as 0 or 1.
        if (type.kind == Kind::Bool) return number->whole != 0;
        // Keeps a float's own digits: 0.1, not 0.10000000149.
        return number->isReal() ? Json(std::stod(value.ToText())) : Json(number->whole);
      }
      return value.text() ? Json(*value.text()) : Json();
    }
  }
}

}  // namespace engine
