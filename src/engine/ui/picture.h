// Widgets that show pictures: sprites, whole textures, meshes, and frames one after another.
#pragma once

#include "engine/ui/widget.h"

namespace engine {

// Which way a partly filled picture grows; the last two turn about its middle, beginning at the top.
NAMED_ENUM(Fill, Right, Left, Up, Down, Clockwise, Counterclockwise)

// One layout unit is a pixel of a sprite with 100 pixels per unit.
class SpriteWidget : public Widget {
 public:
  std::shared_ptr<Atlas> atlas;
  std::string spriteName;          // in the atlas
  std::shared_ptr<Sprite> sprite;  // shown without a name; without either the widget is a plain rectangle
  Fill fillKind = Fill::Right;
  float fill = 1;  // 0..1; a sprite with borders is drawn that much shorter, others are cut
  RECORD(SpriteWidget, atlas, spriteName, sprite, fillKind, fill)

  void SetNaturalSize();

 protected:
  void Paint(const Canvas& canvas) override;

 private:
  const Sprite* Shown() const;
};

class TextureWidget : public Widget {
 public:
  std::shared_ptr<Texture> texture;  // null shows nothing
  Rect uv{0, 0, 1, 1};               // the part shown; beyond 0..1 a texture that repeats does so
  RECORD(TextureWidget, texture, uv)

  void SetNaturalSize();

 protected:
  void Paint(const Canvas& canvas) override;
};

class MeshWidget : public Widget {
 public:
  std::shared_ptr<Texture> texture;  // null: white
  std::vector<Vertex> vertices;      // in its own space, whatever its size
  std::vector<std::uint16_t> triangles;
  RECORD(MeshWidget, texture)

 protected:
  void Paint(const Canvas& canvas) override;
};

}  // namespace engine
