/*
 * Turns the bundles into one list, as bytes or as lines of text, with the records in the order
 * given. Both forms first build a table from short name to position, so a bundle can depend on one
 * that comes later. A need that is not itself in the list makes the lookup throw
 * std::out_of_range, and no list is returned.
 */
#include "pack/bundle_list.h"

#include <unordered_map>

namespace pack {
namespace {

constexpr int kRoot = 2;  // the game closes such a bundle as soon as it has loaded the asset

std::string ShortName(const std::string& path) {
  return engine::assets::ShortName(std::string(engine::assets::kRoot) + path);
}

// The place of every bundle in the list, by its short name.
class Numbers {
 public:
  explicit Numbers(const std::vector<ListedBundle>& bundles) {
    // The size before each insertion is the next number: three bundles get 0, 1 and 2. This
    // matches their positions only while short names differ, as a repeated one adds nothing.
    for (const ListedBundle& bundle : bundles) numbers_.emplace(ShortName(bundle.path), numbers_.size());
  }
  std::size_t Of(const std::string& path) const { return numbers_.at(ShortName(path)); }

 private:
  std::unordered_map<std::string, std::size_t> numbers_;
};

}  // namespace

std::string BinaryList(const std::vector<ListedBundle>& bundles) {
  std::string list = "ABDB";
  const auto number = [&](std::size_t value) {
    // Four bytes, lowest first: 258 becomes 02 01 00 00.
    for (int shift = 0; shift < 32; shift += 8) list += static_cast<char>(value >> shift);
  };
  const auto text = [&](const std::string& value) {
    std::size_t length = value.size();
    // Seven bits a byte, lowest first, with the high bit set while more follow: 300 becomes AC 02.
    for (; length >= 0x80; length >>= 7) list += static_cast<char>(length | 0x80);
    list += static_cast<char>(length);
    list += value;
  };
  const Numbers numbers(bundles);
  number(bundles.size());
  for (const ListedBundle& bundle : bundles) text(bundle.file);
  for (const ListedBundle& bundle : bundles) {
    text(bundle.path);
    number(numbers.Of(bundle.path));
    text(ShortName(bundle.path));
    text(bundle.hash);
    number(kRoot);
    number(bundle.needs.size());
    for (const std::string& need : bundle.needs) number(numbers.Of(need));
  }
  return list;
}

std::string TextList(const std::vector<ListedBundle>& bundles) {
  std::string list = "ABDT\r\n";
  const auto line = [&](const std::string& text) { list += text + "\n"; };
  const Numbers numbers(bundles);
  for (const ListedBundle& bundle : bundles) {
    line(bundle.path);
    line(bundle.file);
    line(ShortName(bundle.path));
    line(bundle.hash);
    line(std::to_string(kRoot));
    line(std::to_string(bundle.needs.size()));
    // Needs stand here as file names, where the binary list has numbers.
    for (const std::string& need : bundle.needs) line(bundles[numbers.Of(need)].file);
    line("");
  }
  return list;
}

}  // namespace pack
