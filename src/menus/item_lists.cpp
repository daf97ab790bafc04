#include "menus/item_lists.h"

#include "data/enums/game.h"
#include "engine/core/log.h"
#include "framework/helper/text.h"

namespace QVFw {

using namespace QV;

std::optional<std::vector<std::shared_ptr<ItemData>>> ReadItems(const std::string& text) {
  std::vector<std::shared_ptr<ItemData>> items;
  for (const std::string_view entry : Split(text, '|')) {
    if (entry.empty()) continue;
    std::vector<int> numbers;
    for (const std::string_view part : Split(entry, ','))
      if (const auto number = ParseNumber<int>(part); number && *number >= 0) numbers.push_back(*number);
    const std::size_t parts = std::ranges::count(entry, ',') + 1;
    if (numbers.size() != parts || parts < 2 || parts > 3) {
      LogOnce("This is not a list of items and numbers: " + text);
      return std::nullopt;
    }
    const auto kind = parts == 3 ? static_cast<EItemType>(numbers[1]) : EItemType::None;
    items.push_back(ItemData::Create(static_cast<std::uint32_t>(numbers[0]), numbers.back(), kind));
  }
  return items;
}

}  // namespace QVFw
