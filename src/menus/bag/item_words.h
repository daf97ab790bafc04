// What the menus say about items, in the player's language.
#pragma once

#include <cstdint>
#include <string>

#include "engine/core/object.h"
#include "framework/names.h"
#include "ui/screen/widgets.h"

struct ItemTable;

namespace QVFw {

std::string NameOf(const ItemTable* item);        // empty without an item
std::string AboutItem(const ItemTable* item);     // what it is good for
std::string NameAndAbout(const ItemTable* item);  // one above the other, the name in bold
std::string Titled(const std::string& title, const std::string& text);  // likewise

// Fills the parts "name" and "icon" of a list's row.
void ShowItem(const Object& row, std::uint32_t itemId);
// The texture of that name below a cell. Without an item it is that of an empty place.
void SetItemPicture(const Object* cell, std::string_view picture, std::uint32_t itemId);

// How many there are in the bag, as "x3".
std::string Owned(std::uint32_t itemId);

}  // namespace QVFw
