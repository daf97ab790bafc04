/*
 * Reads a record file in one pass and lets callers read parts of it again later. The constructor
 * sends each top-level piece through SkipNext: Next reads the head of a value, and Skip passes its
 * content and files it by id if the id is above 0. Classes and libraries are collected on the way.
 * A later cursor from Content runs over the same bytes through the same methods, so these must
 * accept an entry they already hold, and they tell it from a duplicate by its position. Names,
 * texts and contents are views or pointers into the caller's bytes.
 */
#include "data/record_stream.h"

#include <array>
#include <limits>

namespace data {
namespace {

using engine::Kind;
using engine::typeOf;

// A size of 0 sends NumberAt to read a decimal as text or a character as UTF-8; other sizes are
// the exact bytes to take. Codes without a row, such as 4, are refused by NumberOfCode.
const NumberType kNumbers[] = {
    {1, Kind::Bool, 1, "System.Boolean", &typeOf<bool>},
    {2, Kind::UInt8, 1, "System.Byte", &typeOf<std::uint8_t>},
    {3, Kind::Char, 0, "System.Char", &typeOf<char16_t>},
    {5, Kind::Decimal, 0, "System.Decimal", &typeOf<engine::Decimal>},
    {6, Kind::Double, 8, "System.Double", &typeOf<double>},
    {7, Kind::Int16, 2, "System.Int16", &typeOf<std::int16_t>},
    {8, Kind::Int32, 4, "System.Int32", &typeOf<std::int32_t>},
    {9, Kind::Int64, 8, "System.Int64", &typeOf<std::int64_t>},
    {10, Kind::Int8, 1, "System.SByte", &typeOf<std::int8_t>},
    {11, Kind::Float, 4, "System.Single", &typeOf<float>},
    {12, Kind::TimeSpan, 8, "System.TimeSpan", &typeOf<engine::TimeSpan>},
    {13, Kind::DateTime, 8, "System.DateTime", &typeOf<engine::DateTime>},
    {14, Kind::UInt16, 2, "System.UInt16", &typeOf<std::uint16_t>},
    {15, Kind::UInt32, 4, "System.UInt32", &typeOf<std::uint32_t>},
    {16, Kind::UInt64, 8, "System.UInt64", &typeOf<std::uint64_t>},
};

const NumberType* NumberOfCode(std::uint8_t code) {
  for (const NumberType& n : kNumbers)
    if (n.code == code) return &n;
  throw RecordError("unknown kind of number " + std::to_string(code));
}

std::size_t CountAt(Cursor& in) {
  const auto count = in.Get<std::int32_t>();
  if (count < 0) throw RecordError("a negative count");
  return static_cast<std::size_t>(count);
}

// Reads the first four bytes of the view and ignores the rest, so ArrayAt can pass the whole tail
// of its lengths.
std::size_t CountOf(std::string_view bytes) {
  Cursor in{bytes.data(), bytes.data() + bytes.size()};
  return CountAt(in);
}

}  // namespace

const NumberType* numberOfKind(Kind kind) {
  // Built at the first call. Kinds without a row in kNumbers keep the null from the initializer.
  static const auto byKind = [] {
    std::array<const NumberType*, 256> all{};
    for (const NumberType& n : kNumbers) all[static_cast<std::size_t>(n.kind)] = &n;
    return all;
  }();
  return byKind[static_cast<std::size_t>(kind)];
}

// `to` must point to a live object of the type that item.number->type() gives, and the item must
// be a number.
void readNumber(const Item& item, void* to) {
  const std::string_view bytes = item.bytes;
  const auto byte = [&](std::size_t i) { return static_cast<std::uint8_t>(bytes[i]); };
  if (item.number->IsPlain()) {
    std::memcpy(to, bytes.data(), bytes.size());
  } else if (item.number->kind == Kind::Bool) {
    *static_cast<bool*>(to) = byte(0) != 0;
  } else if (item.number->kind == Kind::Decimal) {
    static_cast<engine::Decimal*>(to)->digits = bytes;
  } else if (item.number->kind == Kind::Char) {
    // The first byte of a UTF-8 sequence keeps its low 7, 5 or 4 bits, and each further byte adds
    // 6. For E2 82 AC: 2, then 2 * 64 + 2 = 130, then 130 * 64 + 44 = 8364, the euro sign.
    unsigned letter = bytes.size() == 1 ? byte(0) : bytes.size() == 2 ? byte(0) & 0x1F : byte(0) & 0x0F;
    for (std::size_t i = 1; i < bytes.size(); ++i) letter = letter << 6 | (byte(i) & 0x3F);
    *static_cast<char16_t*>(to) = static_cast<char16_t>(letter);
  } else {  // a date-time, with its kind in the two highest bits
    std::uint64_t bits;
    std::memcpy(&bits, bytes.data(), sizeof bits);
    // Bits 0x4000000000000005 give kind 1 and 5 ticks.
    const auto kind = std::min<std::uint64_t>(bits >> 62, 2);  // 3 is local time, too
    *static_cast<engine::DateTime*>(to) = {static_cast<std::int64_t>(bits & ~(3ull << 62)),
                                           static_cast<engine::DateTime::Kind>(kind)};
  }
}

// The length comes before the text, seven bits to a byte, lowest first; a set high bit says that
// another byte follows. AC 02 gives 44 + 2 * 128 = 300. Three length bytes are the most accepted.
// The result points into the file's bytes.
std::string_view Cursor::Text() {
  std::uint32_t length = 0;
  for (int shift = 0;; shift += 7) {
    if (shift > 14) throw RecordError("a text too long");  // above 2 MB; to show 5 MB takes 4 GB of memory
    const auto byte = Get<std::uint8_t>();
    length |= std::uint32_t{byte & 0x7Fu} << shift;
    if (byte < 0x80) return Take(length);
  }
}

RecordStream::RecordStream(std::string_view bytes) : end_(bytes.data() + bytes.size()) {
  Cursor in{bytes.data(), end_};
  if (in.Get<Tag>() != Tag::Header) throw RecordError("not a record file");
  root_ = in.Get<std::int32_t>();
  in.Take(12);  // versions
  // Looks at the tag without taking it. At the end of the bytes the loop still enters, so that
  // SkipNext reports a file that stops without an End tag instead of this line reading past it.
  while (in.at == end_ || static_cast<Tag>(*in.at) != Tag::End) {
    // The default type means "anything", so Next reads a tag. The returned item can be dropped
    // because Skip has filed it.
    SkipNext(in, {});
    if (in.nothings > 0) throw RecordError("absent elements outside an array");
  }
}

// The reference stays valid while more items are added, because an unordered_map does not move its
// elements. The printer keeps such pointers.
const Item& RecordStream::Find(std::int32_t id) const {
  const auto found = items_.find(id);
  if (found == items_.end()) throw RecordError("object " + std::to_string(id) + " is missing");
  return found->second;
}

std::string_view RecordStream::Library(const StoredClass& type) const {
  const auto found = libraries_.find(type.library);
  return found == libraries_.end() ? std::string_view() : found->second;
}

Item RecordStream::Next(Cursor& in, const StoredType& type) {
  // A member or element declared as a number has no tag and cannot be null, so this comes before
  // the run of nulls and before the tag is read.
  if (type.shape == Shape::Number) return NumberAt(in, type.number);
  // The rest of a run takes no bytes: the count drops and the cursor stays.
  if (in.nothings > 0) {
    --in.nothings;
    return {};
  }
  Item item;
  Tag tag = in.Get<Tag>();
  for (; tag == Tag::Library; tag = in.Get<Tag>()) {  // precedes the first item that needs it
    const auto id = in.Get<std::int32_t>();
    // The text is read even when the id is known, which moves the cursor past it on a second
    // reading.
    libraries_.try_emplace(id, in.Text());
  }
  switch (tag) {
    case Tag::KnownClass: {
      item.kind = Item::Object;
      item.id = in.Get<std::int32_t>();
      const auto like = in.Get<std::int32_t>();
      // Neighbouring objects often share a class, so the last one found is kept to save a lookup.
      // The null test is needed because lastClassId_ starts at 0, which a file could use as an id.
      if (!lastClass_ || like != lastClassId_) {
        const auto found = classes_.find(like);
        if (found == classes_.end()) throw RecordError("an object of an unknown class");
        lastClass_ = &found->second;
        lastClassId_ = like;
      }
      item.type = lastClass_;
      break;
    }
    case Tag::SystemClassUntyped:
    case Tag::ClassUntyped:
    case Tag::SystemClass:
    case Tag::Class:
      item.kind = Item::Object;
      item.type = &Describe(in, tag, item.id);
      break;
    case Tag::Text:
      item.kind = Item::Text;
      item.id = in.Get<std::int32_t>();
      item.bytes = in.Text();
      break;
    case Tag::Number:
      return NumberAt(in, NumberOfCode(in.Get<std::uint8_t>()));
    case Tag::Reference:
      item.kind = Item::Reference;
      item.id = in.Get<std::int32_t>();
      break;
    case Tag::Nothing:
      break;
    case Tag::FewNothings:
    case Tag::ManyNothings:
      in.nothings = tag == Tag::FewNothings ? in.Get<std::uint8_t>() : CountAt(in);
      // This call returns the first null of the run, so a run of 5 leaves 4 in the cursor. A run
      // of 0 would wrap the counter and is refused.
      if (in.nothings-- == 0) throw RecordError("an empty run of absent elements");
      break;
    case Tag::Array:
    case Tag::NumberArray:
    case Tag::ObjectArray:
    case Tag::TextArray:
      return ArrayAt(in, tag);
    default:
      throw RecordError("unknown piece " + std::to_string(static_cast<int>(tag)));
  }
  // For an object this end is provisional until Skip has passed its members.
  item.content = item.contentEnd = in.at;
  return item;
}

Item RecordStream::NumberAt(Cursor& in, const NumberType* number) {
  Item item;
  item.kind = Item::Number;
  item.number = number;
  if (number->size > 0) {
    item.bytes = in.Take(number->size);
  } else if (number->kind == Kind::Decimal) {
    item.bytes = in.Text();
  } else {  // a character, in UTF-8
    // Reads through a copy of the cursor, so the first byte is checked against the end of the file
    // but not consumed. It decides the length: below 0x80 one byte, below 0xE0 two, otherwise
    // three.
    const auto first = static_cast<std::uint8_t>(*Cursor(in).Take(1).data());
    item.bytes = in.Take(first < 0x80 ? 1 : first < 0xE0 ? 2 : 3);
  }
  return item;
}

// Reads what follows a shape byte. Class names and library ids are passed over, since each object
// states its own class; just the kind of number is kept.
StoredType RecordStream::Type(Cursor& in, Shape shape) {
  switch (shape) {
    case Shape::Number:
    case Shape::NumberArray:
      return {shape, NumberOfCode(in.Get<std::uint8_t>())};
    case Shape::SystemClass:
      in.Text();
      return {shape};
    case Shape::Class:
      in.Text();
      in.Take(4);
      return {shape};
    case Shape::Text:
    case Shape::Object:
    case Shape::ObjectArray:
    case Shape::TextArray:
      return {shape};
  }
  throw RecordError("unknown kind of member " + std::to_string(static_cast<int>(shape)));
}

const StoredClass& RecordStream::Describe(Cursor& in, Tag tag, std::int32_t& id) {
  const char* description = in.at;
  id = in.Get<std::int32_t>();
  const auto [found, added] = classes_.try_emplace(id);
  StoredClass& type = found->second;
  // The class is known when its first object is read again. The same position proves that it is
  // the same description, and the cursor jumps to that object's members. Another position means
  // that two descriptions share an id.
  if (!added) {
    if (type.description != description) throw RecordError("two classes with one number");
    in.at = type.firstObject;
    return type;
  }
  type.index = classes_.size() - 1;
  type.description = description;
  type.name = in.Text();
  const std::size_t count = CountAt(in);
  for (std::size_t i = 0; i < count; ++i) type.members.push_back({in.Text(), {}});
  // The untyped forms store no shapes. Their members keep the default shape, so Next reads a tag
  // for each value.
  if (tag == Tag::Class || tag == Tag::SystemClass) {
    // The shape bytes of all members come first, and their details follow in the same order. They
    // must be taken together before Type reads the first detail.
    const std::string_view shapes = in.Take(count);
    bool plain = true;
    for (std::size_t i = 0; i < count; ++i) {
      const StoredType member = type.members[i].type = Type(in, static_cast<Shape>(shapes[i]));
      // The sum is of use only when all members are numbers of fixed size. Three floats give 12,
      // and Skip can then pass an object in one step; one text among them resets the sum to 0.
      plain = plain && member.shape == Shape::Number && member.number->size > 0;
      if (plain) type.plainSize += member.number->size;
    }
    if (!plain) type.plainSize = 0;
  }
  if (tag == Tag::Class || tag == Tag::ClassUntyped) type.library = in.Get<std::int32_t>();
  type.firstObject = in.at;
  return type;
}

Item RecordStream::ArrayAt(Cursor& in, Tag tag) {
  Item item;
  item.kind = Item::Array;
  item.id = in.Get<std::int32_t>();
  if (tag == Tag::Array) {
    // Single, jagged or rectangular; 3 to 5 are the same with lower bounds.
    const auto form = in.Get<std::uint8_t>();
    if (form > 5) throw RecordError("unknown kind of array");
    const std::size_t dimensions = CountAt(in);
    item.lengths = in.Take(dimensions * 4);
    // Lower bounds are passed over and do not affect the count.
    if (form >= 3) in.Take(dimensions * 4);
    const auto shape = in.Get<Shape>();
    item.element = Type(in, shape);
  } else {
    item.lengths = in.Take(4);
    const Shape shape = tag == Tag::NumberArray ? Shape::Number
                        : tag == Tag::TextArray ? Shape::Text
                                                : Shape::Object;
    item.element = Type(in, shape);
  }
  item.count = 1;
  for (std::size_t at = 0; at < item.lengths.size(); at += 4) {
    item.count *= CountOf(item.lengths.substr(at));
    // Checked after each factor, so the product so far is below 2^31 before the next
    // multiplication and cannot overflow 64 bits. Lengths 3 and 4 give 12 elements.
    if (item.count > std::numeric_limits<std::int32_t>::max()) throw RecordError("an array too long");
  }
  item.content = item.contentEnd = in.at;
  return item;
}

// Passes the content of an item that Next has just returned, with the cursor still at its
// beginning. The depth bounds the recursion through SkipNext, so deeply nested input raises an
// error instead of exhausting the stack.
void RecordStream::Skip(Cursor& in, Item& item, int depth) {
  if (depth > kMaxNesting) throw RecordError("values nested too deeply");
  if (item.kind == Item::Object) {
    if (item.type->plainSize > 0)
      in.Take(item.type->plainSize);
    else
      for (const auto& member : item.type->members) SkipNext(in, member.type, depth + 1);
  } else if (item.kind == Item::Array) {
    if (item.element.shape == Shape::Number && item.element.number->size > 0) {
      // An array of 1000 Int32 is passed in one step of 4000 bytes.
      in.Take(item.count * item.element.number->size);
    } else {
      for (std::size_t i = 0; i < item.count; ++i) {
        SkipNext(in, item.element, depth + 1);
        // Passes the rest of a run of nulls at once, but no further than the array's end. What is
        // then left over belongs to no element and is refused below.
        i += in.TakeNothings(item.count - i - 1);
      }
      if (in.nothings > 0) throw RecordError("more elements than an array has");
    }
  }
  item.contentEnd = in.at;
  // A reference carries the id of its target, so filing it would put it in the target's place.
  // Values with an id of 0 or below are not looked up by id.
  if (item.id <= 0 || item.kind == Item::Reference) return;
  const auto [found, added] = items_.try_emplace(item.id, item);
  // Reading an item again finds the entry with the same content position, which is fine. A
  // different position means that two items claim one id.
  if (!added && found->second.content != item.content) throw RecordError("two objects with one number");
}

Item RecordStream::SkipNext(Cursor& in, const StoredType& type, int depth) {
  Item item = Next(in, type);
  Skip(in, item, depth);
  return item;
}

Item RecordStream::ElementsOf(const Item& collection) {
  if (collection.kind != Item::Object) return collection;
  Item elements;
  // Stays at the maximum for a collection without a "_size" member, so that the count of the array
  // stands.
  std::size_t size = std::numeric_limits<std::size_t>::max();
  Cursor in = Content(collection);
  for (const auto& member : collection.type->members) {
    // Members are read in order, because the position of one is known only after the one before it
    // has been passed.
    const Item item = SkipNext(in, member.type);
    if (member.name == "_items" || member.name == "Elements" || member.name == "KeyValuePairs")
      elements = item.kind == Item::Reference ? Find(item.id) : item;
    else if (member.name == "_size" && item.number && item.number->kind == Kind::Int32)
      size = CountOf(item.bytes);
  }
  // A list's array may have spare room: with 8 slots and a "_size" of 5, the count becomes 5. Just
  // the count changes; `lengths` and `contentEnd` still describe the whole array.
  elements.count = std::min(elements.count, size);
  return elements;
}

}  // namespace data
