#include "fx/screen_effects.h"

#include <algorithm>

#include "data/enums/story.h"
#include "engine/graphics/shader.h"
#include "fx/god_ray_post_effect.h"
#include "fx/light_volumes.h"

namespace QV {

namespace {

// Shader functions for the rows below. Rows read the picture by at(), not by here().
const std::string kTools = R"(
float chance(vec2 p) { return fract(sin(dot(p, vec2(12.9898, 78.233))) * 43758.5453); }
float wide() { return pixel.y / pixel.x; }
vec2 drop(vec2 cell, vec2 p) { return p - cell - 0.3 - 0.4 * vec2(chance(cell + 3.0), chance(cell + 5.0)); }
vec2 off() { return uv * 2.0 - 1.0; }
vec2 grain() { return 1.0 / vec2(textureSize(original, 0)); }
vec4 at(vec2 p) { return texture(original, clamp(p, 0.0, 1.0)); }
vec4 near(vec2 p, float reach) {
  vec4 sum = at(p);
  for (float i = 0.0; i < 8.0; ++i)
    sum += at(p + reach * vec2(cos(i * 0.7854) / wide(), sin(i * 0.7854)));
  return sum / 9.0;
}
void dye(inout vec3 c, vec3 to, float share) { c = mix(c, to, clamp(share, 0.0, 1.0)); }
)";

struct Row {
  std::string name;
  // Shader code that says where this pixel is read: it may move `p`, blur over `spread` (a share of the height), and
  // draw red and blue `apart`.
  const char* place = "";
  const char* color = "";  // shader code that then changes the colour `c`
  std::vector<std::pair<std::string, Color>> parameters = {};
  const char* uniforms = "";
  bool shines = false;  // `color` uses `shine`: the bright parts, blurred
};

const std::vector<Row>& Rows() {
  using enum ECameraEffect;
  using namespace screen_part;
  static const std::vector<Row> rows = {
      // --- The room
      // Darkens people where the room's shade lies over them
      {kShade,
       "",
       "c *= 1.0 - texture(shades, uv).a * texture(people, uv).a;",
       {},
       "uniform sampler2D shades, people;"},
      {kOutline, "", "c += texture(glow, uv).rgb;", {}, "uniform sampler2D glow;"},
      // Everything gray becomes a print in dots, from who stopped time outwards, with a line running ahead.
      {kComic,
       "",
       R"(
        vec2 at_ = (uv - 0.5) * vec2(wide(), 1), from = (source - 0.5) * vec2(wide(), 1);
        float ahead = _Radius * 0.01 * (1.0 + length(from)) - length(at_ - from);
        float gray = 1.0 - smoothstep(_SmoothStart, _SmoothEnd, max(c.r, max(c.g, c.b)) - min(c.r, min(c.g, c.b)));
        vec2 cell = fract(mat2(0.7071, 0.7071, -0.7071, 0.7071) * at_ * 110.0) - 0.5;
        float size = _DotSize * 1.5 * (1.0 - dot(c, vec3(0.299, 0.587, 0.114)));
        float dot_ = _DotSize > 0.0 ? 1.0 - smoothstep(size - 0.12, size + 0.12, length(cell)) : 0.0;
        vec3 print = clamp((c - 0.35) * 1.35 + 0.45, 0.0, 1.0) * (1.0 - 0.3 * dot_);
        dye(c, print, gray * smoothstep(0.0, 10.0 / _Blur, ahead));
        dye(c, _Color.rgb, _Color.a * (1.0 - smoothstep(0.0, _Thickness * 0.001, abs(ahead))));)",
       {{"_Blur", {50}}, {"_SmoothEnd", {0.1f}}, {"source", {0.5f, 0.5f}}},
       "uniform float _DotSize, _SmoothStart, _SmoothEnd, _Thickness, _Radius, _Blur; uniform vec4 _Color; "
       "uniform vec2 source;"},
      {kColors,
       "",
       R"(
        c = mix(vec3(dot(c, vec3(0.299, 0.587, 0.114))), c, saturation) * brightness;
        c = clamp((c - 0.5) * contrast + 0.5, 0.0, 1.0);)",
       {{"brightness", {1}}, {"saturation", {1}}, {"contrast", {1}}},
       "uniform float brightness, saturation, contrast;"},
      {kFilm, "", "c = mix(c, pow(c, vec3(gamma)), 0.3);", {{"gamma", {1}}}, "uniform float gamma;"},

      // --- Event scripts: something on the lens
      {nameOf(Blue_bloom),
       "",
       "c += shine * amount * vec3(0.8, 0.95, 1.25) + shine * shine * gleam;",
       {{"amount", {1.5f}}, {"gleam", {0.4f}}},
       "uniform float amount, gleam;",
       true},
      {nameOf(Glow_glow_color), "", "c += shine * 0.9;", {}, "", true},
      {nameOf(Blood), "", R"(
        vec2 cell = floor(uv * vec2(wide(), 1) * 9.0), in_ = drop(cell, uv * vec2(wide(), 1) * 9.0);
        float size = chance(cell) * length(off()) * 0.4;
        in_.y *= in_.y > 0.0 ? 0.45 : 1.0;
        dye(c, vec3(0.45, 0.02, 0.03), (1.0 - smoothstep(size - 0.08, size, length(in_))) * 0.9);)"},
      {nameOf(Blood_hit), "", R"(
        float beat = 0.75 + 0.25 * sin(time * 9.0);
        dye(c, vec3(0.6, 0.03, 0.03), smoothstep(0.55, 1.35, length(off())) * beat);)"},
      {nameOf(Waterdrop),
       R"(
        vec2 cell = floor(uv * vec2(wide(), 1) * 7.0), in_ = drop(cell, uv * vec2(wide(), 1) * 7.0);
        float size = 0.05 + 0.25 * chance(cell);
        drops = 1.0 - smoothstep(size * 0.6, size, length(in_));
        p -= in_ * drops * 0.12;)",
       "c += drops * 0.06;",
       {},
       "float drops;"},
      {nameOf(Broken_screen),
       R"(
        vec2 q = uv * vec2(wide(), 1) * 4.0;
        float first = 9.0, second = 9.0; vec2 shard = vec2(0);
        for (float x = -1.0; x < 2.0; ++x) for (float y = -1.0; y < 2.0; ++y) {
          vec2 cell = floor(q) + vec2(x, y);
          float far = length(cell + vec2(chance(cell), chance(cell + 7.0)) - q);
          if (far < first) { second = first; first = far; shard = cell; } else second = min(second, far);
        }
        crack = 1.0 - smoothstep(0.0, 0.03, second - first);
        p += (chance(shard) - 0.5) * 0.03;)",
       "dye(c, vec3(0.95), crack * 0.8);",
       {},
       "float crack;"},
      {nameOf(Atmosphere_rain),
       R"(
        vec2 q = uv * vec2(wide(), 1) * vec2(70.0, 2.6) + vec2(uv.y * 6.6, time * speed * 40.0);
        rain = step(1.0 - intensity * 0.35, chance(floor(q))) * smoothstep(0.0, 0.4, 0.5 - abs(fract(q.x) - 0.5)) *
               smoothstep(0.0, 0.5, 0.5 - abs(fract(q.y) - 0.5));
        p.x += rain * 0.043 * 20.0 * grain().x;)",
       "dye(c, vec3(0.75, 0.82, 0.9), rain * 0.54);",
       {{"intensity", {0.5f}}, {"speed", {0.23f}}},
       "uniform float intensity, speed; float rain;"},

      // --- Out of focus
      {nameOf(Blurhole), "spread = max(spread, 0.012 * smoothstep(0.3, 0.8, length(off())));"},
      {nameOf(Blur_noise), "p += (vec2(chance(uv + time), chance(uv - time)) - 0.5) * 0.012;"},
      {nameOf(Blur_steam), "spread = max(spread, 0.008);", R"(
        float steam = 0.5 + 0.5 * sin(uv.x * 9.0 + sin(uv.y * 7.0 + time) * 2.0);
        dye(c, vec3(0.85), steam * 0.35);)"},
      {nameOf(Tv_chromatical), "apart += off() * 0.006;"},

      // --- Old and broken screens
      {nameOf(Film_grain), "", "c *= 0.82 + 0.36 * chance(uv + fract(time));"},
      {nameOf(Tv_50s), "", R"(
        float old = dot(c, vec3(0.299, 0.587, 0.114)) * (0.86 + 0.14 * sin(uv.y * 900.0));
        c = old * vec3(1, 0.97, 0.9) * (1.2 - 0.45 * dot(off(), off()));)"},
      {nameOf(Tv_80s), "apart.x += 0.003;", "c *= 0.88 + 0.12 * sin(uv.y * 700.0);"},
      {nameOf(FX_glitch1), R"(
        float band = floor(uv.y * 24.0), moved = step(0.86, chance(vec2(band, floor(time * 12.0))));
        float aside = (chance(vec2(band, floor(time * 9.0))) - 0.5) * 0.08 * moved;
        p.x += aside;
        apart.x += aside * 0.4;)"},
      {nameOf(Newglitch3), R"(
        vec2 block = floor(uv * vec2(16, 9));
        p += step(0.9, chance(block + floor(time * 8.0))) * (chance(block) - 0.5) * 0.2;)"},

      // --- Another way to see
      {nameOf(Classic), "", R"(
        float warm = dot(c, vec3(0.299, 0.587, 0.114));
        vec3 heat = mix(vec3(0.08, 0.05, 0.5), vec3(0.95, 0.25, 0.1), smoothstep(0.1, 0.6, warm));
        c = mix(heat, vec3(1, 0.95, 0.4), smoothstep(0.55, 0.95, warm));)"},
      {nameOf(Drawing_cellshading), "", R"(
        vec3 self = at(p).rgb;
        float edge = length(at(p + vec2(grain().x, 0) * 1.5).rgb - self) + length(at(p + vec2(0, grain().y) * 1.5).rgb - self);
        c = floor(c * 5.0 + 0.5) / 5.0;
        dye(c, vec3(0.05), smoothstep(0.15, 0.4, edge));)"},
      {nameOf(FX_spot), "", "c *= 1.0 - 0.92 * smoothstep(0.28, 0.5, length((uv - 0.5) * vec2(wide(), 1)));"},

      // --- Around the picture
      {kCorners,
       "",
       "c *= 1.0 - 0.65 * smoothstep(size, size + smoothness, length(off()) / 1.41421);",
       {{"size", {2}}, {"smoothness", {1}}},
       "uniform float size, smoothness;"},
      {kBars, "", "c *= step(bars, min(uv.y, 1.0 - uv.y));", {}, "uniform float bars;"},
      {kEdges,
       "",
       "dye(c, edges.rgb, edges.a * 0.85 * clamp((length(uv - 0.5) / 0.72 - 0.62) / 0.38, 0.0, 1.0));",
       {},
       "uniform vec4 edges;"},
  };
  return rows;
}

engine::Shader Mixed(const std::string& name, const std::set<std::string>& parts) {
  engine::Shader mixed{name, {}, {}};
  std::string uniforms, place, color;
  bool shines = false;
  for (const Row& row : Rows()) {
    if (!parts.contains(row.name)) continue;
    mixed.defaults.insert(mixed.defaults.end(), row.parameters.begin(), row.parameters.end());
    uniforms += row.uniforms + std::string("\n");
    place += "{" + std::string(row.place) + "}\n";
    color += "{" + std::string(row.color) + "}\n";
    shines |= row.shines;
  }
  if (shines) {  // the steps of bloom come first; the last step reads their result by here()
    const engine::Shader& bloom = *engine::FindShader("bloom");
    mixed.steps.assign(bloom.steps.begin(), bloom.steps.end() - 1);
    mixed.defaults.insert(mixed.defaults.end(), {{"threshold", {0.35f}}, {"radius", {0.06f}}});
  }
  mixed.steps.push_back({uniforms + kTools + R"(
    vec4 shade() {
      vec2 p = uv, apart = vec2(0);
      float spread = 0.0;
      )" + place + R"(
      vec3 c = spread > 0.0 ? near(p, spread).rgb : at(p).rgb;
      if (apart != vec2(0)) c = vec3(at(p + apart).r, c.g, at(p - apart).b);
      )" + (shines ? "vec3 shine = here().rgb;\n" : "") +
                         color + "return vec4(c, 1); }"});
  return mixed;
}

}  // namespace

bool IsScreenPart(ECameraEffect effect) { return std::ranges::count(Rows(), nameOf(effect), &Row::name) > 0; }

std::string ScreenShader(const std::set<std::string>& parts) {
  std::string name = "screen";
  for (const std::string& part : parts) name += " " + part;
  if (engine::FindShader(name)) return name;
  engine::AddShaders({Mixed(name, parts)});
  return name;
}

void ExpectScreenShaders() {
  using namespace screen_part;
  const std::set<std::string> rooms[] = {
      {}, {kColors}, {kColors, kCorners}, {kColors, kCorners, kFilm}, {kColors, kShade}};
  const std::set<std::string> passing[] = {{},      {kOutline},       {kComic}, {kComic, kOutline},
                                           {kBars}, {kBars, kOutline}};
  for (const auto& room : rooms)
    for (const auto& more : passing) {
      std::set<std::string> parts{kEdges};
      parts.insert(room.begin(), room.end());
      parts.insert(more.begin(), more.end());
      ScreenShader(parts);
    }
  AirShader(2);        // the redwoods
  GodRayShader(1, 2);  // the bamboo
}

}  // namespace QV
