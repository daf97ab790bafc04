// Reads pictures from bundles: a line of JSON with the size in pixels and the sprites by name, then the
// packed pixels. A plain picture has one sprite without a name, an atlas has many. "blocks": the pixels are
// ETC2 blocks, see device::InBlocks; the value is the size of a block in 32-bit words.
#include <nlohmann/json.hpp>

#include "engine/assets/assets.h"
#include "engine/assets/described_json.h"
#include "engine/graphics/device.h"

namespace engine {

REGISTER(Sprite)

namespace {

std::shared_ptr<Texture> Unpack(const std::string& path, const Json& head, std::string packed) {
  const int width = head.at("width"), height = head.at("height"), block = head.value("blocks", 0);
  if (block == 0) return Texture::Unpack(width, height, std::move(packed));
  const auto blocks = Texture::Unpack((width + 3) / 4 * block, (height + 3) / 4, std::move(packed));
  if (blocks) blocks->path = path;  // for messages
  return device::InBlocks(width, height, blocks);
}

std::shared_ptr<Atlas> DecodeAtlas(const std::string& path, std::string_view bytes) {
  const std::size_t end = std::min(bytes.find('\n'), bytes.size());
  const Json head = Json::parse(bytes.substr(0, end));
  const auto texture = Unpack(path, head, std::string(bytes.substr(std::min(end + 1, bytes.size()))));
  if (!texture) throw DataError("the pixels are damaged");
  texture->path = path;
  device::ExpectPicture(texture);
  auto atlas = std::make_shared<Atlas>();
  for (const auto& [name, fields] : head.at("sprites").items()) {
    const auto sprite = Sprite::Of(texture);
    sprite->name = name;
    JsonFiller().Fill(typeOf<Sprite>(), sprite.get(), fields);
    atlas->sprites[name] = sprite;
  }
  return atlas;
}

const assets::Decodes pictures(".picture", [](const std::string& path, std::string_view bytes) {
  return DecodeAtlas(path, bytes)->Find("");
});
const assets::Decodes atlases(".atlas", DecodeAtlas);

}  // namespace
}  // namespace engine
