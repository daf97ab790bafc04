// Materials in bundles: a shader with its parameters by name.
//
//   {"shader": "waves", "blend": "Add", "_Speed": 0.6, "color": "#FFCC00"}
#include <nlohmann/json.hpp>

#include "engine/assets/assets.h"
#include "engine/assets/described_json.h"
#include "engine/graphics/material.h"
#include "engine/graphics/shader.h"

namespace engine {
namespace {

// Finds the mode by position: "Multiply" is at index 2, the value of Blend::Multiply. A new mode
// needs its name at the same place here.
Material::Blend BlendOf(const std::string& name) {
  const std::vector<std::string> names{"Alpha", "Add", "Multiply", "None"};
  const auto found = std::ranges::find(names, name);
  if (found == names.end()) throw DataError(Known(name, names), "blend");
  return static_cast<Material::Blend>(found - names.begin());
}

// Parameters that the file leaves out keep the defaults of Material, the "sprite" shader and Alpha
// blending.
const assets::Decodes materials(".material", [](const std::string&, std::string_view bytes) {
  auto material = std::make_shared<Material>();
  const Json parameters = Json::parse(bytes);
  for (const auto& [name, value] : parameters.items()) {
    if (name == "shader") {
      material->shader = value;
      // Checked while loading, so a misspelt shader fails here with the name of its field.
      if (!FindShader(material->shader)) throw DataError("there is no shader " + material->shader, name);
    } else if (name == "blend") {
      material->blend = BlendOf(value);
    } else if (value.is_number()) {
      material->SetFloat(name, value);
    } else {
      // What is neither a reserved name nor a number has to be a colour; "color" itself is an
      // ordinary parameter and ends up here.
      Color color;
      At(name, [&, &given = value] { JsonFiller().Fill(typeOf<Color>(), &color, given); });
      material->SetColor(name, color);
    }
  }
  return material;
});

}  // namespace
}  // namespace engine
