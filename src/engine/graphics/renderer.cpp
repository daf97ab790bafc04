#include "engine/graphics/renderer.h"

#include <cassert>

#include "engine/graphics/camera.h"
#include "engine/graphics/draw_list.h"

namespace engine {

namespace {

std::vector<Renderer*>& Enabled() {
  static std::vector<Renderer*> enabled;
  return enabled;
}

}  // namespace

const std::vector<Renderer*>& Renderer::All() { return Enabled(); }

void Renderer::OnEnable() {
  place_ = Enabled().size();
  Enabled().push_back(this);
}

void Renderer::OnDisable() {
  std::vector<Renderer*>& all = Enabled();
  assert(all[place_] == this);
  all[place_] = all.back();
  all[place_]->place_ = place_;
  all.pop_back();
}

Material& Renderer::OwnMaterial() {
  if (!material || material != own_)
    material = own_ = material ? std::make_shared<Material>(*material) : std::make_shared<Material>();
  return *material;
}

DrawOrder Renderer::Order(const Camera& camera) const {
  return {sortingLayer, sortingOrder, camera.DistanceTo(object().position()), Serial()};
}

}  // namespace engine
