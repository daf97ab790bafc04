// The shaders that materials name: a table with a row for each effect.
#pragma once

#include <string>
#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/math/vector.h"

namespace engine {

// The code of a step is GLSL that defines `vec4 shade()`: the colour of one pixel, premultiplied by its
// alpha. The code can use:
//
//   here()     the texture at this pixel, times the vertex colour
//   picture    the texture; for a full-screen pass, the result of the last step
//   uv         the position in it, 0..1;  pixel: the size of one of its pixels in these units
//   original   for a full-screen pass, the picture that its first step received
//   light(c)   the brightness of a colour
//   time       seconds of game time. Begins again after 200 π, about ten minutes: sin(time * x) goes on without
//              a jump if x has at most two decimals.
//
// and any uniform of its own (float, vec2, vec3, vec4, sampler2D), filled from the material's parameters.
struct Shader {
  struct Step {
    std::string code;
    int halvings = 0;  // the step draws at the target's size, halved this many times
  };
  std::string name;
  // Of parameters that a material does not set; all others are 0.
  std::vector<std::pair<std::string, Color>> defaults;
  std::vector<Step> steps;  // more than one only for full-screen passes
  bool solid = false;       // uses the depth buffer: the nearest surface is visible
  std::string mark = "";    // selects renderers; see Camera::replaced
  // True for a full-screen pass, which is never clipped.
  bool IsPass() const { return steps.size() > 1 || steps[0].code.find("original") != std::string::npos; }
};

// Null when there is none of that name.
const Shader* FindShader(const std::string& name);
const std::unordered_map<std::string, Shader>& AllShaders();  // by name
// Adds shaders; one of the same name is replaced.
void AddShaders(std::vector<Shader> rows);

// The vertex shader, and the code before and after that of every step.
extern const char* const kVertexCode;
extern const char* const kPixelCode;
extern const char* const kPixelMain;

}  // namespace engine
