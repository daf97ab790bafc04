// Base of everything drawn on a UI screen: a rectangle with a size, a colour and a depth in its panel.
#pragma once

#include "engine/graphics/renderer.h"
#include "engine/ui/panel.h"

namespace engine {

// Drawing functions for widgets, in the widget's own space.
class Canvas {
 public:
  Canvas(DrawList& list, const Camera& camera, const Object& object, const DrawOrder& order,
         const DrawClip* clip, const std::shared_ptr<Material>& material, float alpha);

  // Colours are multiplied by the alpha of the widget's panels.
  void Quad(const std::shared_ptr<Texture>& texture, const Rect& box, const Rect& uv,
            const Color& color) const;
  void Stretch(const Sprite& sprite, const Rect& box, float pixel, const Color& color) const;
  void Triangles(const std::shared_ptr<Texture>& texture, std::vector<Vertex> vertices,
                 std::span<const std::uint16_t> triangles) const;

  float PixelsPerUnit() const { return pixels_; }
  // Moves a point to the nearest whole pixel; does nothing when the widget is rotated.
  Vec2 Snap(Vec2 local) const;

 private:
  DrawList& list_;
  const Mat4& place_;
  const DrawOrder& order_;
  const DrawClip* clip_;
  const std::shared_ptr<Material>& material_;
  float alpha_;
  float pixels_ = 1;
  Vec2 origin_;  // pixels
  bool upright_ = false;
};

class Widget : public Renderer {
 public:
  int depth = 0;  // within its panel; higher ones are in front
  Color color;
  Vec2 pivot{0.5f, 0.5f};  // the point of the rectangle that is at the object's position, 0..1
  RECORD(Widget, AS(width_, "width"), AS(height_, "height"), depth, color, pivot)

  // Always up to date, even right after a change of text or font.
  virtual Vec2 Size() const { return {width_, height_}; }
  float Width() const { return Size().x; }
  float Height() const { return Size().y; }
  void SetSize(float width, float height) { width_ = width, height_ = height; }
  void SetWidth(float width) { width_ = width; }
  void SetHeight(float height) { height_ = height; }
  Rect Box() const;  // in its own space

  void Draw(DrawList& list, const Camera& camera) final;

 protected:
  virtual void Paint(const Canvas& canvas) = 0;
  float width_ = 100, height_ = 100;
};

// True when the object or one above it has a scale of 0: it is neither visible nor touchable.
bool IsFlat(const Object& object);

}  // namespace engine
