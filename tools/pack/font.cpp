/*
 * Gathers the characters that a font should have and cuts a font file down to them. CommonLetters
 * and AddLetters build a set of code points, which MakeFont hands to HarfBuzz's subsetter along
 * with the tables to drop and the notices to keep. The HarfBuzz objects are held by smart
 * pointers, so a DataError on the way leaves none behind.
 */
#include "pack/font.h"

#include <hb-subset.h>
#include <iconv.h>

#include <memory>

#include "engine/assets/described_json.h"
#include "engine/ui/font.h"
#include "engine/ui/text.h"

namespace pack {
namespace {

using engine::DataError;

// Makes a deleter out of a destroy function. The function is part of the type, so the pointers
// need no room for it.
template <auto free>
struct Freed {
  void operator()(auto* object) const { free(object); }
};
using Blob = std::unique_ptr<hb_blob_t, Freed<hb_blob_destroy>>;
using Face = std::unique_ptr<hb_face_t, Freed<hb_face_destroy>>;
using Subset = std::unique_ptr<hb_subset_input_t, Freed<hb_subset_input_destroy>>;

// Font tables that the game does not use, as it places letters one by one.
constexpr hb_tag_t kUnusedTables[] = {HB_TAG('G', 'S', 'U', 'B'), HB_TAG('G', 'P', 'O', 'S'),
                                      HB_TAG('G', 'D', 'E', 'F'), HB_TAG('B', 'A', 'S', 'E'),
                                      HB_TAG('V', 'O', 'R', 'G'), HB_TAG('v', 'h', 'e', 'a'),
                                      HB_TAG('v', 'm', 't', 'x'), HB_TAG('D', 'S', 'I', 'G')};

}  // namespace

std::set<char32_t> CommonLetters() {
  std::set<char32_t> letters;
  for (char32_t c = U' '; c < 0x180; ++c) letters.insert(c);
  // GB 2312 lists everyday characters in 94 rows of 94.
  const iconv_t converter = iconv_open("UTF-8", "GB2312");
  if (converter == reinterpret_cast<iconv_t>(-1)) throw DataError("the system does not know GB 2312");
  // Both bytes of a character run from 0xA1 to 0xFE, which gives the 94 rows and columns.
  for (int row = 0xA1; row < 0xFF; ++row)
    for (int column = 0xA1; column < 0xFF; ++column) {
      // The text is zeroed and iconv is told of one byte less than it has, so it always ends in a
      // zero for AddLetters.
      char code[] = {static_cast<char>(row), static_cast<char>(column)}, text[8] = "";
      char *from = code, *to = text;
      std::size_t fromLeft = 2, toLeft = sizeof(text) - 1;
      // Places in the table without a character make iconv fail, and are left out.
      if (iconv(converter, &from, &fromLeft, &to, &toLeft) == 0) AddLetters(letters, text);
      // Resets the converter, so that a failed place cannot affect the next one.
      iconv(converter, nullptr, nullptr, nullptr, nullptr);
    }
  iconv_close(converter);
  return letters;
}

void AddLetters(std::set<char32_t>& letters, const std::string& text) {
  // NextCharacter has to shorten `rest`, or the loop would not end. Control characters such as
  // line breaks are read but not added, as they need no glyph.
  for (std::string_view rest = text; !rest.empty();)
    if (const char32_t letter = engine::NextCharacter(rest); letter >= U' ') letters.insert(letter);
}

std::string MakeFont(const std::string& bytes, const std::set<char32_t>& letters) {
  // Shows that the engine can use the file, and tells which face of a collection it picks.
  const auto font = engine::Font::Decode("", bytes);
  if (!font) throw DataError("this font file cannot be used");
  // The blob refers to the caller's bytes without a copy, so they must stay unchanged while it is
  // in use.
  const Blob file(hb_blob_create(bytes.data(), static_cast<unsigned>(bytes.size()), HB_MEMORY_MODE_READONLY,
                                 nullptr, nullptr));
  const Face whole(hb_face_create(file.get(), static_cast<unsigned>(font->face())));
  const Subset wanted(hb_subset_input_create_or_fail());
  for (const char32_t letter : letters) hb_set_add(hb_subset_input_unicode_set(wanted.get()), letter);
  for (const hb_tag_t table : kUnusedTables)
    hb_set_add(hb_subset_input_set(wanted.get(), HB_SUBSET_SETS_DROP_TABLE_TAG), table);
  for (const auto notice :
       {HB_OT_NAME_ID_COPYRIGHT, HB_OT_NAME_ID_TRADEMARK, HB_OT_NAME_ID_LICENSE, HB_OT_NAME_ID_LICENSE_URL})
    hb_set_add(hb_subset_input_set(wanted.get(), HB_SUBSET_SETS_NAME_ID), notice);
  // Keeps the box that stands for missing letters.
  hb_subset_input_set_flags(wanted.get(), HB_SUBSET_FLAGS_NOTDEF_OUTLINE);
  const Face part(hb_subset_or_fail(whole.get(), wanted.get()));
  if (!part) throw DataError("the letters of the font cannot be taken out");
  const Blob made(hb_face_reference_blob(part.get()));
  unsigned size = 0;
  const char* data = hb_blob_get_data(made.get(), &size);
  // Copies the data into the string before `made` releases it. The size is passed along because a
  // font contains zero bytes.
  return {data, size};
}

}  // namespace pack
