// What materials can do to a picture: one table, one row an effect.
#pragma once

#include <string>
#include <utility>
#include <vector>

#include "engine/math/vector.h"

namespace engine {

// The code of a step is GLSL that defines `vec4 shade()`, the colour of one pixel, multiplied by its alpha.
// It finds there:
//
//   here()     the texture at this pixel, times the vertex colour
//   picture    the texture; for a full-screen pass, what the step before made
//   uv         the place in it, 0..1;  pixel: the size of one of its pixels there
//   original   for a full-screen pass, the picture as its first step got it
//   light(c)   how bright a colour is
//   time       seconds of game time
//
// and any uniform of its own (float, vec2, vec3, vec4, sampler2D), filled from the material's parameters.
struct Shader {
  struct Step {
    std::string code;
    int halvings = 0;  // the step's picture has the size of the target, halved so many times
  };
  std::string name;
  std::vector<std::pair<std::string, Color>> defaults;  // of parameters that a material leaves out; others: 0
  std::vector<Step> steps;                              // more than one only for full-screen passes
  bool solid = false;     // of what it draws the nearest is seen, whichever is drawn last
  std::string mark = "";  // by which cameras choose; see Camera::replaced
  // Over the whole screen, and so never clipped.
  bool IsPass() const { return steps.size() > 1 || steps[0].code.find("original") != std::string::npos; }
};

// Null when there is none of that name.
const Shader* FindShader(const std::string& name);
std::vector<const Shader*> AllShaders();
// A later row of the same name takes the place of the earlier one.
void AddShaders(std::vector<Shader> rows);

// Around every step's code.
extern const char* const kVertexCode;
extern const char* const kPixelCode;
extern const char* const kPixelMain;

}  // namespace engine
