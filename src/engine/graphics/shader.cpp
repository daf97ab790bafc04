#include "engine/graphics/shader.h"

#include <unordered_map>

namespace engine {

// Two details let Mesa's software driver fill large areas up to three times as fast: samplers with high
// precision, and `tint` declared before `uv` (in the other order it confuses them).
const char* const kVertexCode = R"(
layout(location = 0) in vec3 position;
layout(location = 1) in vec2 corner;
layout(location = 2) in vec4 color;
uniform mat4 projection;
out vec4 tint;
out vec2 uv;
out vec2 place;
void main() {
  gl_Position = projection * vec4(position, 1);
  uv = corner;
  tint = vec4(color.rgb * color.a, color.a);
  place = position.xy;
}
)";

const char* const kPixelCode = R"(
precision highp float;
precision highp sampler2D;
uniform sampler2D picture;
uniform sampler2D original;
uniform vec2 pixel;
uniform float time;
in vec4 tint;
in vec2 uv;
in vec2 place;
out vec4 result;
vec4 here() { return texture(picture, uv) * tint; }
float light(vec4 c) { return dot(c.rgb, vec3(0.299, 0.587, 0.114)); }
)";

const char* const kPixelMain = R"(
#ifdef CLIP
uniform vec4 clipArea;  // left, bottom, right, top
uniform vec2 clipSoftness;
#endif
void main() {
  result = shade();
#ifdef CLIP
  vec2 inside = min(place - clipArea.xy, clipArea.zw - place) / clipSoftness;
  result *= clamp(min(inside.x, inside.y), 0.0, 1.0);
#endif
}
)";

namespace {

// A function, so that it also works during static initialization.
std::vector<Shader> BaseShaders() {
  const char* const kPlain = "vec4 shade() { return here(); }";

  // A Gaussian blur of nine samples. The outermost are at the radius, a fraction of the picture's height.
  const std::string kBlur = R"(
uniform float radius;
vec4 blurred(vec2 along) {
  vec4 sum = texture(picture, uv) * 0.2042;
  for (float i = 1.0; i < 5.0; ++i)
    sum += (texture(picture, uv + along * i) + texture(picture, uv - along * i)) *
           (i < 2.0 ? 0.1802 : i < 3.0 ? 0.1238 : i < 4.0 ? 0.0663 : 0.0276);
  return sum;
}
)";
  const std::string kBlurHorizontal =
      kBlur + "vec4 shade() { return blurred(vec2(radius / 4.0 * pixel.x / pixel.y, 0)); }";
  const std::string kBlurVertical = kBlur + "vec4 shade() { return blurred(vec2(0, radius / 4.0)); }";

  return {
      {"sprite", {}, {{kPlain}}, false, "CanBeReplace"},
      {"solid", {}, {{kPlain}}, true},
      // The long edges of a strip are soft over one pixel, whatever its width.
      {"strip", {}, {{R"(vec4 shade() {
        float edge = min(uv.y, 1.0 - uv.y);
        return here() * clamp(edge / fwidth(uv.y), 0.0, 1.0);
      })"}}},
      // A disc that fades towards its rim.
      {"disc", {}, {{R"(vec4 shade() {
        vec2 out_ = uv * 2.0 - 1.0;
        float rest = max(1.0 - dot(out_, out_), 0.0);
        return tint * rest * rest;
      })"}}},

      // --- For objects
      // The largest channel of a premultiplied colour is its alpha. Mesa gives a wrong value when only alpha is read.
      {"silhouette", {{"color", {}}}, {{R"(uniform vec4 color;
        vec4 shade() {
          vec4 c = here();
          return vec4(color.rgb, 1) * color.a * max(max(c.r, c.g), max(c.b, c.a));
        })"}}},
      // Rolling water. `_Speed` is the number of waves in about six seconds.
      {"waves", {{"_Speed", {1}}}, {{R"(uniform float _Speed;
        vec4 shade() {
          float roll = time * _Speed;
          return texture(picture, uv + vec2(0.008 * sin(roll * 0.6), 0.18 * sin(roll + uv.x * 9.0))) * tint;
        })"}}},
      // An outline, `width` pixels of the texture wide.
      {"outline", {{"color", {1, 1, 1}}, {"width", {3}}}, {{R"(uniform vec4 color; uniform float width;
        vec4 shade() {
          vec4 c = here();
          vec2 off = width / vec2(textureSize(picture, 0));
          float near = 0.0;
          for (float i = 0.0; i < 8.0; ++i)
            near = max(near, texture(picture, uv + off * vec2(cos(i * 0.7854), sin(i * 0.7854))).a);
          return c + color * max(near * tint.a - c.a, 0.0);
        })"}}},
      {"tint", {{"color", {1, 0, 0}}, {"strength", {1}}}, {{R"(uniform vec4 color; uniform float strength;
        vec4 shade() { vec4 c = here(); return vec4(mix(c.rgb, color.rgb * c.a, strength), c.a); })"}}},
      {"ice",
       {{"color", {0.55f, 0.8f, 1}}, {"strength", {1}}},
       {{R"(uniform vec4 color; uniform float strength;
        vec4 shade() {
          vec4 c = here();
          float bright = light(c);
          vec3 frozen = color.rgb * (0.35 * c.a + 0.65 * bright) + vec3(0.35) * bright * bright;
          return vec4(mix(c.rgb, min(frozen, vec3(c.a)), strength), c.a);
        })"}}},

      // --- For objects and the whole picture
      {"gray", {{"strength", {1}}}, {{R"(uniform float strength;
        vec4 shade() { vec4 c = here(); return vec4(mix(c.rgb, vec3(light(c)), strength), c.a); })"}}},

      // --- For the whole picture
      {"copy", {}, {{"vec4 shade() { return texture(picture, uv); }"}}},
      {"blur", {{"radius", {0.02f}}}, {{kPlain, 1}, {kBlurHorizontal, 1}, {kBlurVertical, 1}}},
      // What is brighter than the threshold shines over its surroundings.
      {"bloom",
       {{"threshold", {0.6f}}, {"strength", {1}}, {"radius", {0.03f}}},
       {{R"(uniform float threshold;
        vec4 shade() { vec4 c = here(); return c * smoothstep(threshold, 1.0, light(c)); })",
         1},
        {kPlain, 2},
        {kBlurHorizontal, 2},
        {kBlurVertical, 2},
        {R"(uniform float strength;
        vec4 shade() { return texture(original, uv) + vec4(here().rgb * strength, 0); })"}}},
  };
}

std::unordered_map<std::string, Shader>& Shaders() {
  static auto shaders = [] {
    std::unordered_map<std::string, Shader> byName;
    for (Shader& shader : BaseShaders()) byName[shader.name] = std::move(shader);
    return byName;
  }();
  return shaders;
}

}  // namespace

const Shader* FindShader(const std::string& name) {
  const auto found = Shaders().find(name);
  return found == Shaders().end() ? nullptr : &found->second;
}

const std::unordered_map<std::string, Shader>& AllShaders() { return Shaders(); }

void AddShaders(std::vector<Shader> rows) {
  for (Shader& row : rows) Shaders()[row.name] = std::move(row);
}

}  // namespace engine
