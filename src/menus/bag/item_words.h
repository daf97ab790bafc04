// What the menus say about items, in the player's language.
#pragma once

#include <cstdint>
#include <string>

#include "engine/core/object.h"
#include "framework/names.h"
#include "ui/screen/widgets.h"

struct ItemTable;

namespace QVFw {

std::string NameOf(const ItemTable* item);                              // empty without an item
std::string AboutItem(const ItemTable* item);                           // what the item is good for
std::string NameAndAbout(const ItemTable* item);                        // name in bold, description below it
std::string Titled(const std::string& title, const std::string& text);  // the same for any title and text

// Fills the parts "name" and "icon" of a list's row.
void ShowItem(const Object& row, std::uint32_t itemId);
// Sets the texture of that name below a cell. 0 shows an empty place.
void SetItemPicture(const Object* cell, std::string_view picture, std::uint32_t itemId);

// Returns the number in the bag, as "x3".
std::string Owned(std::uint32_t itemId);

}  // namespace QVFw
