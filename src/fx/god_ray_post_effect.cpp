#include "fx/god_ray_post_effect.h"

#include "engine/assets/template.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/material.h"
#include "fx/layer_camera.h"

namespace QV {

static const engine::CanBeEmpty optional(GodRayPostEffect::description(), {"lightNode"});

std::string GodRayShader(int blurIteration, int downSample) {
  const std::string name = "godRay" + std::to_string(blurIteration) + "/" + std::to_string(downSample);
  if (FindShader(name)) return name;
  engine::Shader shader{name, {}, {}};
  shader.steps.push_back({R"(uniform vec4 colorThreshold, lamp; uniform float radius, power;
    vec4 shade() {
      vec4 c = here();
      float near = clamp(radius - length(lamp.xy - uv), 0.0, 1.0);
      return vec4(clamp(c.rgb - colorThreshold.rgb, 0.0, 1.0) * pow(near, power), 1);
    })",
                          downSample});
  for (int i = 1; i <= 2 * blurIteration; ++i)
    shader.steps.push_back(
        {"const float number = " + std::to_string(i) + R"(.0; uniform vec4 lamp; uniform float unit;
    vec4 shade() {
      vec4 sum = vec4(0);
      for (float i = 0.0; i < 6.0; ++i) sum += texture(picture, uv + (lamp.xy - uv) * unit * number * i);
      return sum / 6.0;
    })",
         downSample});
  shader.steps.push_back({R"(uniform vec4 lightColor; uniform float factor;
    vec4 shade() { return texture(original, uv) + vec4(here().rgb * lightColor.rgb * factor, 0); })"});
  AddShaders({shader});
  return name;
}

void GodRayPostEffect::OnEnable() {
  targetCamera = CameraFor(object());
  if (!targetCamera) return;
  material_ = std::make_shared<Material>(GodRayShader(blurIteration, downSample));
  targetCamera->passes.push_back(material_);
}

void GodRayPostEffect::OnDisable() {
  if (targetCamera) std::erase(targetCamera->passes, material_);
}

void GodRayPostEffect::OnLateUpdate() {
  if (!targetCamera) return;
  const Vec3 place = lightNode ? targetCamera->WorldToViewport(lightNode->position()) : Vec3{0.5f, 0.5f, 0};
  material_->SetVector("lamp", place);
  material_->SetColor("colorThreshold", colorThreshold);
  material_->SetFloat("radius", lightRadius);
  material_->SetFloat("power", lightPowFactor);
  material_->SetFloat("unit", samplerScale / targetCamera->PixelSize().x);
  material_->SetColor("lightColor", lightColor);
  material_->SetFloat("factor", lightFactor);
}

}  // namespace QV
