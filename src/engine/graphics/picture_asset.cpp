// Pictures in bundles: a line of JSON with the sprites by name, then the PNG. A plain picture has one sprite
// without a name, an atlas has many.
#include <nlohmann/json.hpp>

#include "engine/assets/assets.h"
#include "engine/assets/described_json.h"
#include "engine/graphics/screen.h"
#include "engine/graphics/texture.h"

namespace engine {

REGISTER(Sprite)

namespace {

std::shared_ptr<Atlas> DecodeAtlas(std::string_view bytes) {
  const std::size_t end = std::min(bytes.find('\n'), bytes.size());
  const std::shared_ptr<Texture> texture = DecodePng(bytes.substr(std::min(end + 1, bytes.size())));
  if (!texture) throw DataError("expected a PNG behind the first line");
  auto atlas = std::make_shared<Atlas>();
  const Json sprites = Json::parse(bytes.substr(0, end));
  for (const auto& [name, fields] : sprites.items()) {
    const auto sprite = Sprite::Of(texture);
    sprite->name = name;
    JsonFiller().Fill(typeOf<Sprite>(), sprite.get(), fields);
    atlas->sprites[name] = sprite;
  }
  return atlas;
}

const assets::Decodes pictures(".png", [](const std::string&, std::string_view bytes) {
  return DecodeAtlas(bytes)->Find("");
});
const assets::Decodes atlases(".atlas",
                              [](const std::string&, std::string_view bytes) { return DecodeAtlas(bytes); });

}  // namespace
}  // namespace engine
