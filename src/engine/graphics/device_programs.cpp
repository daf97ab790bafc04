#include "engine/core/log.h"
#include "engine/core/world.h"
#include "engine/graphics/device_parts.h"
#include "engine/graphics/shader.h"

namespace engine::device {
namespace {

// A compiled program in the driver's own format. It takes a hundredth of the memory of a program and is
// quickly turned into one.
struct Compiled {
  GLenum form = 0;
  std::vector<char> bytes;
};

struct {
  std::unordered_map<std::string, Program> ready;
  std::unordered_map<std::string, Compiled> compiled;  // those that are not in use
  std::size_t madeOf = 0;                              // number of shaders whose programs have all been made
} programs;

GLuint Compile(GLenum kind, const std::string& code, const std::string& name) {
  const GLuint shader = glCreateShader(kind);
  const char* text = code.c_str();
  glShaderSource(shader, 1, &text, nullptr);
  glCompileShader(shader);
  GLint fine = 0;
  glGetShaderiv(shader, GL_COMPILE_STATUS, &fine);
  if (!fine) {
    char message[1000] = "";
    glGetShaderInfoLog(shader, sizeof(message), nullptr, message);
    LogError("The shader " + name + " has an error: " + message);
  }
  return shader;
}

Color DefaultOf(const Shader& shader, const std::string& parameter) {
  for (const auto& [name, value] : shader.defaults)
    if (name == parameter) return value;
  return {0, 0, 0, 0};
}

GLuint Link(const Shader& shader, int step, bool clipped) {
  const std::string head = std::string("#version 300 es\n") + (clipped ? "#define CLIP\n" : "");
  const GLuint vertex = Compile(GL_VERTEX_SHADER, head + kVertexCode, shader.name);
  const GLuint pixel =
      Compile(GL_FRAGMENT_SHADER, head + kPixelCode + shader.steps[step].code + kPixelMain, shader.name);
  const GLuint program = glCreateProgram();
  glProgramParameteri(program, GL_PROGRAM_BINARY_RETRIEVABLE_HINT, GL_TRUE);
  for (const GLuint part : {vertex, pixel}) glAttachShader(program, part);
  glLinkProgram(program);
  for (const GLuint part : {vertex, pixel}) {
    glDetachShader(program, part);  // else the driver keeps its source text
    glDeleteShader(part);
  }
  return program;
}

// Empty when the driver does not support it.
Compiled CompiledOf(GLuint program) {
  Compiled compiled;
  GLint size = 0;
  glGetProgramiv(program, GL_PROGRAM_BINARY_LENGTH, &size);
  compiled.bytes.resize(size);
  if (size > 0) glGetProgramBinary(program, size, nullptr, &compiled.form, compiled.bytes.data());
  return compiled;
}

// Returns 0 when the driver rejects it.
GLuint ProgramFrom(const Compiled& compiled) {
  if (compiled.bytes.empty()) return 0;
  const GLuint program = glCreateProgram();
  glProgramBinary(program, compiled.form, compiled.bytes.data(), static_cast<GLsizei>(compiled.bytes.size()));
  GLint fine = 0;
  glGetProgramiv(program, GL_LINK_STATUS, &fine);
  if (fine) return program;
  glDeleteProgram(program);
  return 0;
}

Program WithParameters(GLuint id, const Shader& shader) {
  Program program;
  program.id = id;
  program.solid = shader.solid;
  glUseProgram(program.id);

  const auto find = [&](const char* name) { return glGetUniformLocation(program.id, name); };
  program.projection = find("projection");
  program.pixel = find("pixel");
  program.time = find("time");
  program.clipArea = find("clipArea");
  program.clipSoftness = find("clipSoftness");
  glUniform1i(find("original"), 1);
  const auto ours = {program.projection,   program.pixel,   program.time,    program.clipArea,
                     program.clipSoftness, find("picture"), find("original")};
  GLint count = 0;
  glGetProgramiv(program.id, GL_ACTIVE_UNIFORMS, &count);
  for (GLint i = 0; i < count; ++i) {
    char name[100];
    GLint size;
    GLenum type;
    glGetActiveUniform(program.id, i, sizeof(name), nullptr, &size, &type, name);
    const GLint place = find(name);
    if (std::find(ours.begin(), ours.end(), place) == ours.end())
      program.parameters.push_back({name, place, type, DefaultOf(shader, name)});
  }
  return program;
}

std::string KeyOf(const std::string& shader, int step, bool clipped) {
  return shader + char('0' + step) + (clipped ? 'c' : ' ');
}

Program& ProgramFor(const std::string& name, int step, bool clipped) {
  const std::string key = KeyOf(name, step, clipped);
  const auto [found, isNew] = programs.ready.try_emplace(key);
  if (isNew) {
    const Shader* shader = FindShader(name);
    if (!shader) LogError("There is no shader named " + name + ".");
    if (!shader) shader = FindShader("sprite");
    GLuint id = ProgramFrom(programs.compiled[key]);
    if (!id) id = Link(*shader, step, clipped);
    programs.compiled.erase(key);
    found->second = WithParameters(id, *shader);
  }
  return found->second;
}

void SetParameters(const Program& program, const Material& material) {
  int unit = 1;  // 0 is the picture, 1 the original
  for (const auto& [name, place, type, standard] : program.parameters) {
    if (type == GL_SAMPLER_2D) {
      const auto texture = material.textures().find(name);
      glActiveTexture(GL_TEXTURE0 + ++unit);
      Bind(texture != material.textures().end() && texture->second ? *texture->second : *Texture::White());
      glUniform1i(place, unit);
      glActiveTexture(GL_TEXTURE0);
      continue;
    }
    const auto number = material.numbers().find(name);
    const Color& c = number != material.numbers().end() ? number->second : standard;
    switch (type) {
      case GL_FLOAT:
        glUniform1f(place, c.r);
        break;
      case GL_FLOAT_VEC2:
        glUniform2f(place, c.r, c.g);
        break;
      case GL_FLOAT_VEC3:
        glUniform3f(place, c.r, c.g, c.b);
        break;
      default:
        glUniform4f(place, c.r, c.g, c.b, c.a);
    }
  }
}

// For premultiplied colours. Add and Multiply leave the alpha of the target as it is.
void SetBlend(Material::Blend blend) {
  if (blend == Material::Blend::None) return glDisable(GL_BLEND);
  glEnable(GL_BLEND);
  switch (blend) {
    case Material::Blend::Add:
      return glBlendFuncSeparate(GL_ONE, GL_ONE, GL_ZERO, GL_ONE);
    case Material::Blend::Multiply:
      return glBlendFunc(GL_DST_COLOR, GL_ONE_MINUS_SRC_ALPHA);
    default:
      glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
  }
}

}  // namespace

void StopPrograms() {
  for (const auto& [name, program] : programs.ready) glDeleteProgram(program.id);
  programs = {};
}

const Program& Use(const Material& material, bool clipped, const Mat4& projection, const Manner& manner) {
  // As a float, the time after some hours is so coarse that noise turns into stripes.
  constexpr double kTimeRange = 200 * static_cast<double>(kPi);  // seconds
  Program& program = ProgramFor(material.shader, manner.step, clipped);
  program.lastUse = World::Get().FrameCount();
  glUseProgram(program.id);
  glUniformMatrix4fv(program.projection, 1, GL_FALSE, projection.m);
  glUniform1f(program.time, static_cast<float>(std::fmod(World::Get().GameTime(), kTimeRange)));
  if (manner.original) {
    glActiveTexture(GL_TEXTURE1);
    Bind(*manner.original);
    glActiveTexture(GL_TEXTURE0);
  }
  SetParameters(program, material);
  SetBlend(manner.original ? Material::Blend::None : material.blend);
  return program;
}

void SetTexture(const Program& program, const Texture& texture) {
  Bind(texture);
  if (program.pixel >= 0)
    glUniform2f(program.pixel, 1.0f / static_cast<float>(texture.width()),
                1.0f / static_cast<float>(texture.height()));
}

void SetClip(const Program& program, const DrawClip& clip) {
  constexpr float kMin = 1e-5f;
  const Rect& a = clip.area;
  glUniform4f(program.clipArea, a.x, a.y, a.x + a.width, a.y + a.height);
  glUniform2f(program.clipSoftness, std::max(clip.softness.x, kMin), std::max(clip.softness.y, kMin));
}

void ForgetUnusedProgram() {
  constexpr std::uint64_t kSecond = 60, kKeptFrames = 60 * kSecond;  // frames
  const std::uint64_t now = World::Get().FrameCount();
  if (now % kSecond != 0) return;
  const auto old = std::ranges::find_if(
      programs.ready, [now](const auto& entry) { return entry.second.lastUse + kKeptFrames < now; });
  if (old == programs.ready.end()) return;
  Compiled compiled = CompiledOf(old->second.id);
  if (compiled.bytes.empty()) return;
  programs.compiled[old->first] = std::move(compiled);
  glDeleteProgram(old->second.id);
  programs.ready.erase(old);
}

void MakeProgramAhead() {
  const auto& shaders = AllShaders();
  if (programs.madeOf == shaders.size()) return;
  for (const auto& [name, shader] : shaders)
    for (int step = 0; step < static_cast<int>(shader.steps.size()); ++step)
      for (const bool clipped : {false, true}) {
        if (clipped && shader.IsPass()) continue;
        const std::string key = KeyOf(name, step, clipped);
        if (programs.ready.contains(key) || programs.compiled.contains(key)) continue;
        const GLuint program = Link(shader, step, clipped);
        Compiled compiled = CompiledOf(program);
        if (compiled.bytes.empty()) {
          programs.ready[key] = WithParameters(program, shader);
        } else {
          glDeleteProgram(program);
          programs.compiled[key] = std::move(compiled);
        }
        return;
      }
  programs.madeOf = shaders.size();
}

}  // namespace engine::device
