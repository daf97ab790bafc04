// Widgets that show sprites, whole textures and meshes.
#pragma once

#include "engine/ui/widget.h"

namespace engine {

// The direction in which a partly filled picture grows. The last two turn about its centre, from the top.
NAMED_ENUM(Fill, Right, Left, Up, Down, Clockwise, Counterclockwise)

// One layout unit is a pixel of a sprite with 100 pixels per unit.
class SpriteWidget : public Widget {
 public:
  std::shared_ptr<Atlas> atlas;
  std::string spriteName;          // in the atlas
  std::shared_ptr<Sprite> sprite;  // used when there is no name; null: a plain rectangle
  Fill fillKind = Fill::Right;
  float fill = 1;  // 0..1; sprites with borders are shortened, others are cropped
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
  Rect uv{0, 0, 1, 1};               // the part shown; a repeating texture allows more than 0..1
  RECORD(TextureWidget, texture, uv)

  void SetNaturalSize();

 protected:
  void Paint(const Canvas& canvas) override;
};

class MeshWidget : public Widget {
 public:
  std::shared_ptr<Texture> texture;  // null: white
  std::vector<Vertex> vertices;      // in the widget's own space, regardless of its size
  std::vector<std::uint16_t> triangles;
  RECORD(MeshWidget, texture)

 protected:
  void Paint(const Canvas& canvas) override;
};

}  // namespace engine
