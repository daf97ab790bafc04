/*
 * Turns SVG text into the bytes of a picture: a line of JSON with the size and the sprites, then
 * the packed pixels. Pictures and atlases share one path and differ only in the function that
 * lists the sprites. The text is parsed twice, by pugixml for the size and the sprites' fields,
 * and by librsvg for the drawing itself. ForPS4 returns SVG text again, so it has to run before
 * the drawing is made.
 */
#include "pack/picture.h"

#include <librsvg/rsvg.h>

#include <nlohmann/json.hpp>
#include <pugixml.hpp>
#include <sstream>

#include "app/input/input_sources.h"
#include "engine/assets/described_json.h"
#include "engine/graphics/texture.h"
#include "pack/etc2.h"

namespace pack {
namespace {

using engine::DataError;
using engine::Json;
using Pixels = std::vector<std::uint32_t>;

template <class T, void (*free)(T*)>
struct Freed {
  void operator()(T* object) const { free(object); }
};
// g_object_unref takes an untyped pointer, so it needs this wrapper to fit the function type that
// Freed expects.
void Unref(RsvgHandle* handle) { g_object_unref(handle); }
using Drawing = std::unique_ptr<RsvgHandle, Freed<RsvgHandle, Unref>>;
using Surface = std::unique_ptr<cairo_surface_t, Freed<cairo_surface_t, cairo_surface_destroy>>;
using Context = std::unique_ptr<cairo_t, Freed<cairo_t, cairo_destroy>>;

// Belongs after each librsvg call that gets the error: GLib wants the pointer to be null again at
// the next call. The message is copied first, because freeing the error frees its text too.
void Check(GError* error) {
  if (!error) return;
  const std::string message = error->message;
  g_error_free(error);
  throw DataError(message);
}

Surface Draw(const std::string& svg, const std::string& styleSheet, int width, int height) {
  GError* error = nullptr;
  const auto bytes = [](const std::string& text) { return reinterpret_cast<const guint8*>(text.data()); };
  const Drawing drawing(rsvg_handle_new_from_data(bytes(svg), svg.size(), &error));
  Check(error);
  // The style sheet must be set before rendering, or the drawing would come out without the shared
  // colours.
  rsvg_handle_set_stylesheet(drawing.get(), bytes(styleSheet), styleSheet.size(), &error);
  Check(error);
  Surface surface(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, height));
  const Context context(cairo_create(surface.get()));
  const RsvgRectangle whole{0, 0, static_cast<double>(width), static_cast<double>(height)};
  rsvg_handle_render_document(drawing.get(), context.get(), &whole, &error);
  Check(error);
  // Cairo may hold back drawing operations; the flush completes them before the pixels are read
  // straight from memory.
  cairo_surface_flush(surface.get());
  return surface;
}

// Returns the drawing's pixels in the order of textures: rows from the bottom up, red in the lowest byte.
Pixels TexturePixels(cairo_surface_t* surface, int width, int height) {
  Pixels pixels;
  pixels.reserve(static_cast<std::size_t>(width) * height);
  // Cairo may pad rows, so the step from row to row is the stride in bytes, not width * 4.
  const int stride = cairo_image_surface_get_stride(surface);
  for (int y = height - 1; y >= 0; --y) {
    const auto* row =
        reinterpret_cast<const std::uint32_t*>(cairo_image_surface_get_data(surface) + y * stride);
    for (int x = 0; x < width; ++x) {
      const std::uint32_t argb = row[x];
      // Swaps red and blue, and leaves alpha and green in place: 0x80112233 becomes 0x80332211.
      // Cairo's colours are already multiplied by alpha, and stay so.
      pixels.push_back((argb & 0xFF00FF00) | (argb >> 16 & 0xFF) | (argb & 0xFF) << 16);
    }
  }
  return pixels;
}

// The values are JSON: data-pivot="[0.5, 0]" gives the field pivot a list of two numbers. A text
// therefore needs quotes of its own within the attribute.
Json SpriteFields(const pugi::xml_node& svg) {
  Json fields = Json::object();
  for (const pugi::xml_attribute& attribute : svg.attributes())
    if (const std::string name = attribute.name(); name.starts_with("data-"))
      fields[name.substr(5)] = Json::parse(attribute.value());
  return fields;
}

// `sprites` gets the root of the drawing, and returns the fields of each sprite by its name.
std::string Make(const std::string& svg, const std::string& styleSheet, bool forPhones,
                 Json (*sprites)(const pugi::xml_node&)) {
  constexpr int kSmallPixels = 256 * 256;  // pixels. Not compressed: icons, mouse pointers, enlarged pictures
  pugi::xml_document document;
  if (const auto result = document.load_string(svg.c_str()); !result) throw DataError(result.description());
  const pugi::xml_node root = document.child("svg");
  const int width = root.attribute("width").as_int(), height = root.attribute("height").as_int();
  // Also catches a missing svg root or a missing size, as pugixml reads those as 0. The upper
  // limit keeps width * height well within an int.
  if (width < 1 || height < 1 || width > 4096 || height > 4096)
    throw DataError("expected a width and a height from 1 to 4096 pixels");
  Json head{{"width", width}, {"height", height}, {"sprites", sprites(root)}};
  Pixels pixels = TexturePixels(Draw(svg, styleSheet, width, height).get(), width, height);
  if (forPhones && width * height > kSmallPixels) {
    pixels = EncodeBlocks(pixels, width, height);
    // The number of 32-bit words for each block of 4 x 4 pixels, with sides rounded up: 300 x 250
    // pixels make 75 * 63 = 4725 blocks.
    head["blocks"] = pixels.size() / ((width + 3) / 4 * ((height + 3) / 4));
  }
  return head.dump() + "\n" + engine::Texture::Pack(pixels);
}

}  // namespace

std::string DrawPicture(const std::string& svg, const std::string& styleSheet, bool forPhones) {
  return Make(svg, styleSheet, forPhones, [](const pugi::xml_node& root) {
    return Json{{"", SpriteFields(root)}};
  });
}

std::string DrawAtlas(const std::string& svg, const std::string& styleSheet, bool forPhones) {
  return Make(svg, styleSheet, forPhones, [](const pugi::xml_node& root) {
    Json sprites = Json::object();
    // Takes direct children of the root only; an svg element inside a group is drawn, but gets no
    // sprite.
    for (const pugi::xml_node& part : root.children("svg")) {
      const auto number = [&](const char* name) { return part.attribute(name).as_int(); };
      Json fields = SpriteFields(part);
      // SVG counts y from the top, the texture's rows from the bottom: in an atlas 100 high, a
      // part with y 10 and height 30 starts at 100 - 10 - 30 = 60.
      const int bottom = root.attribute("height").as_int() - number("y") - number("height");
      fields["area"] = {number("x"), bottom, number("width"), number("height")};
      // If two parts have the same id, the later one replaces the earlier.
      sprites[part.attribute("id").value()] = std::move(fields);
    }
    return sprites;
  });
}

std::string ForPS4(const std::string& svg) {
  pugi::xml_document document;
  if (!document.load_string(svg.c_str())) return svg;  // the drawing itself reports the error
  for (const pugi::xpath_node& words : document.select_nodes("//text/text()"))
    words.node().set_value(QV::HandleInput::NameButtonsOfPS4(words.node().value()).c_str());
  std::ostringstream named;
  // Raw format adds no indentation or line breaks, which could show up as spaces within the texts.
  document.save(named, "", pugi::format_raw);
  return named.str();
}

}  // namespace pack
