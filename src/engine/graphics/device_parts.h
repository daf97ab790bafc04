// What the sources of the device share. device.cpp draws, device_pictures.cpp keeps the card's copies of textures, and
// device_programs.cpp its compiled shaders.
#pragma once

#include <GLES3/gl3.h>

#include "engine/graphics/device.h"

namespace engine::device {

extern int context;  // number of the current OpenGL context, or 0; objects of earlier ones are invalid in it

// --- Pictures

void StartPictures();
void StopPictures();
void Bind(const Texture& texture);  // uploads its changed rows first
void BindFrame(GLenum use, const Texture& target);
void BeginDepth(const Texture& target);  // gives the current target an empty depth buffer

// --- Programs

struct Program {
  struct Parameter {
    std::string name;
    GLint place;
    GLenum type;
    Color standard;
  };
  GLuint id = 0;
  bool solid = false;
  std::uint64_t lastUse = 0;  // the frame's number
  GLint projection = -1, pixel = -1, time = -1, clipArea = -1, clipSoftness = -1;
  std::vector<Parameter> parameters;
};

void StopPrograms();
const Program& Use(const Material& material, bool clipped, const Mat4& projection, const Manner& manner);
void SetTexture(const Program& program, const Texture& texture);
void SetClip(const Program& program, const DrawClip& clip);

}  // namespace engine::device
