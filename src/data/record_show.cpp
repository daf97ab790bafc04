/*
 * Turns the bytes of a record file into readable text. The stream has parsed the whole file before
 * printing starts, so a reference can be followed before its object is reached. Printing begins at
 * the root and queues the objects it meets by id; the queue then gives a paragraph to each one,
 * whose members may queue more. Two bounds keep this finite: the nesting of values and the length
 * of the text.
 */
#include <deque>
#include <unordered_set>

#include "data/record_stream.h"
#include "engine/core/value.h"

namespace data {
namespace {

using engine::Kind;

constexpr std::size_t kLineWidth = 100;
constexpr int kMaxShownNesting = 8;

std::string TimeText(const engine::DateTime& time) {
  char fraction[16];
  // Ticks are ten-millionths of a second, so 12,345,678 ticks end in ".2345678". readNumber has
  // cleared the two highest bits, so the remainder is not negative.
  std::snprintf(fraction, sizeof fraction, ".%07d", static_cast<int>(time.ticks % 10'000'000));
  const char* kinds[] = {"", " UTC", " local"};
  // readNumber caps the kind at 2, which keeps this index inside the array.
  return time.ToText() + fraction + kinds[static_cast<int>(time.kind)];
}

std::string NumberText(const Item& item) {
  // A character is stored in UTF-8 and a decimal as text, so their bytes can be printed without
  // conversion.
  if (item.number->kind == Kind::Char) return "'" + std::string(item.bytes) + "'";
  if (item.number->kind == Kind::Decimal) return std::string(item.bytes);
  const engine::Type& type = item.number->type();
  const std::shared_ptr<void> number = type.Make();
  readNumber(item, number.get());
  if (type.kind == Kind::DateTime) return TimeText(*static_cast<engine::DateTime*>(number.get()));
  if (type.kind == Kind::TimeSpan)
    return engine::Value(static_cast<engine::TimeSpan*>(number.get())->ticks / 1e7).ToText() + " s";
  return engine::Value::Read(type, number.get()).ToText();
}

// Prints a paragraph for each referenced object, in the order of first mention. Collections and small values are
// printed in place.
class Printer {
 public:
  explicit Printer(std::string_view bytes) : stream_(bytes), limit_((1u << 20) + 64 * bytes.size()) {}

  std::string Print() {
    const Item& root = stream_.Root();
    Show(root, 0);
    // Show has then written just the root's title, which the first paragraph would repeat. A root
    // that is a collection is not queued, and its text stays.
    if (!waiting_.empty() && waiting_.front() == &root) out_.clear();  // the root follows with its members
    for (; !waiting_.empty(); waiting_.pop_front()) {
      const Item& object = *waiting_.front();
      out_ += (out_.empty() ? "" : "\n\n") + Title(object);
      Cursor in = stream_.Content(object);
      for (const auto& member : object.type->members) {
        out_ += "\n  " + std::string(member.name) + " = ";
        // Line width is measured from the start of the value, not from the member's name.
        lineStart_ = out_.size();
        ShowNext(in, member.type, 0);
      }
    }
    return out_ + "\n";
  }

 private:
  static std::string Title(const Item& object) {
    return std::string(object.type->name) + " #" + std::to_string(object.id);
  }

  void ShowNext(Cursor& in, const StoredType& type, int nesting) {
    // This moves the cursor past the whole value; Show reads the content again through a cursor of
    // its own.
    const Item item = stream_.SkipNext(in, type);
    Show(item.kind == Item::Reference ? stream_.Find(item.id) : item, nesting);
  }

  void Show(const Item& item, int nesting) {
    // The nesting test also ends a list that contains itself.
    if (nesting > kMaxShownNesting || out_.size() > limit_) {
      out_ += "…";
    } else if (item.kind == Item::Nothing) {
      out_ += "nothing";
    } else if (item.kind == Item::Number) {
      out_ += NumberText(item);
    } else if (item.kind == Item::Text) {
      out_ += '"' + std::string(item.bytes) + '"';
    } else if (item.kind == Item::Array || item.IsA(kList) || item.IsA(kSet) || item.IsA(kDictionary)) {
      ShowElements(stream_.ElementsOf(item), nesting);
    } else if (item.id > 0) {
      out_ += Title(item);
      // Queues the stream's own item, since `item` may be a local of ShowNext. The set admits an
      // id once, so objects that refer to one another do not loop.
      if (mentioned_.insert(item.id).second) waiting_.push_back(&stream_.Find(item.id));
    } else {
      ShowInPlace(item, nesting);
    }
  }

  void ShowElements(const Item& array, int nesting) {
    out_ += '[';
    Cursor in = stream_.Content(array);
    for (std::size_t i = 0; i < array.count && out_.size() <= limit_; ++i) {
      if (i > 0) Separate();
      ShowNext(in, array.element, nesting + 1);
      // In a run of five nulls, ShowNext prints the first and four are taken here, giving "nothing
      // (5 times)".
      const std::size_t more = in.TakeNothings(array.count - i - 1);
      if (more > 0) out_ += " (" + std::to_string(more + 1) + " times)";
      i += more;
    }
    out_ += ']';
  }

  // An enumeration's number, an entry of a dictionary, or a small value such as a vector.
  void ShowInPlace(const Item& item, int nesting) {
    const auto& members = item.type->members;
    // A vector becomes "(x 1, y 2)", a pair "key: value", and an enumeration its bare number.
    const bool named = !item.IsA(kPair) && !item.IsEnum();
    if (named) out_ += '(';
    Cursor in = stream_.Content(item);
    for (const auto& member : members) {
      if (&member != &members[0]) out_ += named ? ", " : ": ";
      if (named) out_ += std::string(member.name) + " ";
      ShowNext(in, member.type, nesting + 1);
    }
    if (named) out_ += ')';
  }

  void Separate() {
    out_ += ',';
    if (out_.size() - lineStart_ > kLineWidth) {
      out_ += "\n    ";
      lineStart_ = out_.size();
    } else {
      out_ += ' ';
    }
  }

  RecordStream stream_;
  std::size_t limit_;  // greatest length: a small file can refer to one large list many times
  std::string out_;
  std::size_t lineStart_ = 0;
  std::unordered_set<std::int32_t> mentioned_;
  std::deque<const Item*> waiting_;
};

}  // namespace

std::string ShowRecord(std::string_view bytes) { return Printer(bytes).Print(); }

}  // namespace data
