// Fonts with the letters that the game needs.
#pragma once

#include <set>
#include <string>

namespace pack {

// What every font has: Latin letters, the signs and the 6763 characters of everyday Chinese.
std::set<char32_t> CommonLetters();
// Adds those of a text in UTF-8.
void AddLetters(std::set<char32_t>& letters, const std::string& text);

// A font file with these letters of the given one, and its notices of copyright and licence. Of a collection,
// the face that the game would take. Throws an engine::DataError.
std::string MakeFont(const std::string& bytes, const std::set<char32_t>& letters);

}  // namespace pack
