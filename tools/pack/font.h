// Makes font files with only the letters that the game needs.
#pragma once

#include <set>
#include <string>

namespace pack {

// The letters that every font gets: Latin letters, and the signs and 6763 characters of everyday Chinese.
std::set<char32_t> CommonLetters();
// Adds the letters of a text in UTF-8.
void AddLetters(std::set<char32_t>& letters, const std::string& text);

// Returns a copy of a font file with only these letters and the copyright and licence notices. From a font
// collection, takes the face that the game would use. Throws an engine::DataError.
std::string MakeFont(const std::string& bytes, const std::set<char32_t>& letters);

}  // namespace pack
