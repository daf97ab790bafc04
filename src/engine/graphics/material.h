// How something is drawn: a shader by name with its named parameters.
#pragma once

#include <memory>
#include <string>
#include <unordered_map>

#include "engine/graphics/texture.h"

namespace engine {

// Names a shader and a blend mode and keeps the shader's parameters by name, numbers and textures
// apart. Floats, vectors and colours share one map of four components, so setting a name again
// replaces its value whatever kind it had. Names are not checked here, and reading a missing
// number gives zeros.
class Material final : public Asset {
 public:
  // BlendOf in material_asset.cpp casts a position in its list of names to this type, so both must
  // keep the same order.
  enum class Blend { Alpha, Add, Multiply, None };

  explicit Material(std::string shader = "sprite", Blend blend = Blend::Alpha)
      : shader(std::move(shader)), blend(blend) {}
  // The shared material of a shader with nothing else set.
  static const std::shared_ptr<Material>& Plain(const std::string& shader) {
    // Callers with the same shader name share one object, so a parameter set on it shows up for
    // all of them. The returned reference stays valid when the map grows, because unordered_map
    // does not move its elements.
    static std::unordered_map<std::string, std::shared_ptr<Material>> known;
    auto& material = known[shader];
    if (!material) material = std::make_shared<Material>(shader);
    return material;
  }

  std::string shader;
  Blend blend;

  void SetFloat(const std::string& name, float value) { numbers_[name] = {value, 0, 0, 0}; }
  void SetColor(const std::string& name, const Color& value) { numbers_[name] = value; }
  void SetVector(const std::string& name, Vec3 value) { numbers_[name] = {value.x, value.y, value.z, 0}; }
  void SetTexture(const std::string& name, std::shared_ptr<Texture> value) {
    textures_[name] = std::move(value);
  }
  float Float(const std::string& name) const { return Get(name).r; }  // 0 when never set
  Color Get(const std::string& name) const {
    const auto found = numbers_.find(name);
    return found == numbers_.end() ? Color{0, 0, 0, 0} : found->second;
  }

  const std::unordered_map<std::string, Color>& numbers() const { return numbers_; }
  const std::unordered_map<std::string, std::shared_ptr<Texture>>& textures() const { return textures_; }

 private:
  std::unordered_map<std::string, Color> numbers_;
  std::unordered_map<std::string, std::shared_ptr<Texture>> textures_;
};

}  // namespace engine
