// Shows a mesh that code builds and changes.
#pragma once

#include "engine/graphics/renderer.h"
#include "engine/math/bounds.h"

namespace engine {

class MeshRenderer : public Renderer {
 public:
  std::vector<Vec3> vertices;            // in the object's space
  std::vector<Vec2> uv;                  // one for each vertex; missing ones are 0
  std::vector<std::uint16_t> triangles;  // three vertex indices each
  std::shared_ptr<Texture> texture;      // null: plain colour
  Color color;
  RECORD(MeshRenderer, vertices, uv, triangles, texture, color)

  // Builds a triangle fan from an outline; all triangles share its first point. Suits convex shapes and sectors.
  void SetFan(std::vector<Vec3> outline);
  Bounds WorldBounds() const;
  void Draw(DrawList& list, const Camera& camera) override;
};

}  // namespace engine
