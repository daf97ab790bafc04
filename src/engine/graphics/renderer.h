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
  int sortingLayer = 0;  // higher ones are in front, whatever their order
  int sortingOrder = 0;
  std::shared_ptr<Material> material;  // null: the plain sprite material
  RECORD(Renderer, sortingLayer, sortingOrder, material)

  // Its material, which others may show too until this is called: then it has a copy of its own.
  Material& OwnMaterial();

  // Those that are enabled, in no order.
  static const std::vector<Renderer*>& All();

  // Adds what it shows. Called once for each camera that sees its object's layer, while it is enabled.
  virtual void Draw(DrawList& list, const Camera& camera) = 0;

 protected:
  void OnEnable() override;  // subclasses that override these call them
  void OnDisable() override;
  DrawOrder Order(const Camera& camera) const;

 private:
  std::shared_ptr<Material> own_;  // the copy that OwnMaterial made
  std::size_t place_ = 0;          // among those that are enabled
};

}  // namespace engine
