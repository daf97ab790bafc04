// Reads lists of items from tables.
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "data/items/items.h"

namespace QVFw {

// "20,3|21,1" means three of item 20 and one of item 21. "40,1,5" also gives the kind of item 40, between id and
// number. When any part is wrong, logs that and returns null.
std::optional<std::vector<std::shared_ptr<QV::ItemData>>> ReadItems(const std::string& text);

}  // namespace QVFw
