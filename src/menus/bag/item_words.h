// What the menus say about items, in the player's language.
#pragma once

#include <cstdint>
#include <string>

#include "framework/names.h"

struct ItemTable;

namespace QVFw {

std::string Say(const std::string& text);         // a text of the tables
std::string NameOf(const ItemTable* item);        // empty without an item
std::string AboutItem(const ItemTable* item);     // what it is good for
std::string NameAndAbout(const ItemTable* item);  // one above the other, the name in bold
std::string Titled(const std::string& title, const std::string& text);  // likewise

// How many there are in the bag, as "x3".
std::string Owned(std::uint32_t itemId);

}  // namespace QVFw
