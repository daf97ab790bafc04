#include "fx/screen_effects.h"

#include <algorithm>

#include "engine/graphics/shader.h"

namespace QV {

namespace {

// What the snippets below may use besides what every shader has.
const std::string kTools = R"(
float chance(vec2 p) { return fract(sin(dot(p, vec2(12.9898, 78.233))) * 43758.5453); }
float wide() { return pixel.y / pixel.x; }
vec2 off() { return uv * 2.0 - 1.0; }
vec4 at(vec2 p) { return texture(picture, clamp(p, 0.0, 1.0)); }
vec4 near(float reach) {
  vec4 sum = at(uv);
  for (float i = 0.0; i < 8.0; ++i)
    sum += at(uv + reach * vec2(cos(i * 0.7854) / wide(), sin(i * 0.7854)));
  return sum / 9.0;
}
vec4 dye(vec4 c, vec3 to, float share) { return vec4(mix(c.rgb, to * c.a, clamp(share, 0.0, 1.0)), c.a); }
)";

using Defaults = std::vector<std::pair<std::string, Color>>;
struct Effect {
  ECameraEffect effect;
  const char* code;  // of shade(); null: another shader, with these parameters
  const char* name = "";
  Defaults parameters = {};
};

using enum ECameraEffect;
const std::vector<Effect>& Effects() {
  static const std::vector<Effect> effects = {
      {Blue_bloom, nullptr, "bloom", {{"threshold", {0.4f}}, {"strength", {1.5f}}, {"radius", {0.04f}}}},
      {Glow_glow_color, nullptr, "bloom", {{"threshold", {0.3f}}, {"strength", {0.9f}}, {"radius", {0.08f}}}},
      {Blur_blurry, nullptr, "blur", {{"radius", {0.015f}}}},
      {Blur_movie, nullptr, "blur", {{"radius", {0}}}},

      // --- Something on the lens
      {Blood, R"(
        vec2 cell = floor(uv * vec2(wide(), 1) * 9.0), in_ = fract(uv * vec2(wide(), 1) * 9.0) - 0.5;
        float drop = chance(cell) * length(off()) * 0.45;
        return dye(here(), vec3(0.45, 0.02, 0.03), smoothstep(drop, drop - 0.08, length(in_)) * 0.9);)"},
      {Blood_hit, R"(
        float beat = 0.75 + 0.25 * sin(time * 9.0);
        return dye(here(), vec3(0.6, 0.03, 0.03), smoothstep(0.55, 1.35, length(off())) * beat);)"},
      {Waterdrop, R"(
        vec2 in_ = fract(uv * vec2(wide(), 1) * 7.0) - 0.5;
        float size = 0.1 + 0.3 * chance(floor(uv * vec2(wide(), 1) * 7.0));
        float drop = smoothstep(size, size * 0.6, length(in_));
        return at(uv - in_ * drop * 0.12) + vec4(vec3(drop * 0.06), 0);)"},
      {Broken_screen, R"(
        vec2 p = uv * vec2(wide(), 1) * 4.0;
        float first = 9.0, second = 9.0; vec2 shard = vec2(0);
        for (float x = -1.0; x < 2.0; ++x) for (float y = -1.0; y < 2.0; ++y) {
          vec2 cell = floor(p) + vec2(x, y);
          float far = length(cell + vec2(chance(cell), chance(cell + 7.0)) - p);
          if (far < first) { second = first; first = far; shard = cell; } else second = min(second, far);
        }
        float crack = smoothstep(0.03, 0.0, second - first);
        return dye(at(uv + (chance(shard) - 0.5) * 0.03), vec3(0.95), crack * 0.8);)"},
      {Atmosphere_rain,
       R"(
        vec2 p = uv * vec2(wide(), 1) * vec2(38.0, 2.6) + vec2(uv.y * 3.6, time * speed * 40.0);
        float streak = step(1.0 - intensity * 0.35, chance(floor(p))) * smoothstep(0.5, 0.1, abs(fract(p.x) - 0.5));
        float long_ = smoothstep(0.0, 0.5, fract(p.y)) * smoothstep(1.0, 0.5, fract(p.y));
        return dye(at(uv + vec2(streak * long_ * 0.043 * pixel.x * 20.0, 0)), vec3(0.75, 0.82, 0.9),
                   streak * long_ * 0.54);)",
       "",
       {{"intensity", {0.5f}}, {"speed", {0.23f}}}},

      // --- Out of focus
      {Blurhole, "return mix(here(), near(0.012), smoothstep(0.3, 0.8, length(off())));"},
      {Blur_noise, "return at(uv + (vec2(chance(uv + time), chance(uv - time)) - 0.5) * 0.012);"},
      {Blur_steam, R"(
        float steam = 0.5 + 0.5 * sin(uv.x * 9.0 + sin(uv.y * 7.0 + time) * 2.0);
        return dye(near(0.008), vec3(0.85), steam * 0.35);)"},
      {Tv_chromatical, R"(
        vec2 apart = off() * 0.006;
        return vec4(at(uv + apart).r, here().g, at(uv - apart).b, here().a);)"},

      // --- Old and broken pictures
      {Film_grain, "return vec4(here().rgb * (0.82 + 0.36 * chance(uv + fract(time))), here().a);"},
      {Tv_50s, R"(
        float line = 0.86 + 0.14 * sin(uv.y * 900.0), old = light(here()) * line;
        return vec4(vec3(old) * vec3(1, 0.97, 0.9) * (1.2 - 0.45 * dot(off(), off())), here().a);)"},
      {Tv_80s, R"(
        float line = 0.88 + 0.12 * sin(uv.y * 700.0);
        vec2 bleed = vec2(0.003, 0);
        return vec4(vec3(at(uv + bleed).r, here().g, at(uv - bleed).b) * line, here().a);)"},
      {FX_glitch1, R"(
        float band = floor(uv.y * 24.0), moved = step(0.86, chance(vec2(band, floor(time * 12.0))));
        vec2 aside = vec2((chance(vec2(band, floor(time * 9.0))) - 0.5) * 0.08 * moved, 0);
        return vec4(at(uv + aside * 1.4).r, at(uv + aside).g, at(uv + aside * 0.6).b, here().a);)"},
      {Newglitch3, R"(
        vec2 block = floor(uv * vec2(16, 9));
        float moved = step(0.9, chance(block + floor(time * 8.0)));
        return at(uv + moved * (chance(block) - 0.5) * 0.2);)"},

      // --- Another way to see
      {Classic, R"(
        float warm = light(here());
        vec3 heat = mix(vec3(0.08, 0.05, 0.5), vec3(0.95, 0.25, 0.1), smoothstep(0.1, 0.6, warm));
        return vec4(mix(heat, vec3(1, 0.95, 0.4), smoothstep(0.55, 0.95, warm)) * here().a, here().a);)"},
      {Drawing_cellshading, R"(
        vec4 c = here();
        float edge = length(at(uv + vec2(pixel.x, 0) * 1.5).rgb - c.rgb) + length(at(uv + vec2(0, pixel.y) * 1.5).rgb - c.rgb);
        return dye(vec4(floor(c.rgb * 5.0 + 0.5) / 5.0, c.a), vec3(0.05), smoothstep(0.15, 0.4, edge));)"},
      {FX_spot, R"(
        return dye(here(), vec3(0), 0.92 * smoothstep(0.28, 0.5, length((uv - 0.5) * vec2(wide(), 1))));)"},
  };
  return effects;
}

std::string NameOf(const Effect& effect) { return *effect.name ? effect.name : nameOf(effect.effect); }

void AddEffects() {
  std::vector<engine::Shader> rows;
  for (const Effect& effect : Effects()) {
    if (!effect.code) continue;
    std::string uniforms;
    for (const auto& [name, value] : effect.parameters) uniforms += "uniform float " + name + ";\n";
    rows.push_back(
        {NameOf(effect), effect.parameters, {{uniforms + kTools + "vec4 shade() {" + effect.code + "}"}}});
  }
  engine::AddShaders(std::move(rows));
}

}  // namespace

std::shared_ptr<Material> MakeScreenEffect(ECameraEffect effect) {
  static const bool added = (AddEffects(), true);
  const auto row = std::ranges::find(Effects(), effect, &Effect::effect);
  if (!added || row == Effects().end()) return nullptr;
  auto material = std::make_shared<Material>();
  material->shader = NameOf(*row);
  for (const auto& [name, value] : row->parameters) material->SetColor(name, value);
  return material;
}

void AddRoomLook() {
  engine::AddShaders({{"look",
                       {{"brightness", {1}},
                        {"saturation", {1}},
                        {"contrast", {1}},
                        {"gamma", {1}},
                        {"size", {2}},
                        {"smoothness", {1}},
                        {"bars", {0}}},
                       {{R"(uniform float brightness, saturation, contrast, gamma, size, smoothness, bars;
        vec4 shade() {
          vec4 c = here();
          vec3 rgb = mix(vec3(light(c)), c.rgb, saturation) * brightness;
          rgb = clamp((rgb - 0.5 * c.a) * contrast + 0.5 * c.a, 0.0, c.a);
          if (gamma != 1.0) rgb = pow(rgb, vec3(gamma));
          rgb *= 1.0 - smoothstep(size, size + smoothness, length(uv * 2.0 - 1.0) / 1.41421);
          return vec4(rgb * step(bars, min(uv.y, 1.0 - uv.y)), c.a);
        })"}}}});
}

}  // namespace QV
