// Base of every component that shows something in the world.
#pragma once

#include "engine/core/object.h"
#include "engine/graphics/drawn.h"
#include "engine/graphics/texture.h"

namespace engine {

class Camera;
class DrawList;
class Material;

class Renderer : public Component {
 public:
  int sortingLayer = 0;  // higher layers are in front, whatever their sortingOrder
  int sortingOrder = 0;
  std::shared_ptr<Material> material;  // null: the plain sprite material
  RECORD(Renderer, sortingLayer, sortingOrder, material)

  // Returns a material that only this renderer uses: the first call replaces a shared one by a copy.
  Material& OwnMaterial();

  // All enabled renderers, in no particular order.
  static const std::vector<Renderer*>& All();

  // Adds its picture to the list. Called for each camera that sees the object's layer, while the renderer is enabled.
  virtual void Draw(DrawList& list, const Camera& camera) = 0;

 protected:
  void OnEnable() override;  // overrides must call these
  void OnDisable() override;
  DrawOrder Order(const Camera& camera) const;

 private:
  std::shared_ptr<Material> own_;  // the copy that OwnMaterial made
  std::size_t place_ = 0;          // index in All()
};

}  // namespace engine
