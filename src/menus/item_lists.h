// Lists of items as the tables write them.
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "data/items/items.h"

namespace QVFw {

// "20,3|21,1" is three of the item 20 and one of 21; with a kind between the two, "40,1,5", it is known, too. Nothing,
// logged, when any of it is wrong.
std::optional<std::vector<std::shared_ptr<QV::ItemData>>> ReadItems(const std::string& text);

}  // namespace QVFw
