// The drawing device: the only code that draws with OpenGL ES.
#pragma once

#include "engine/graphics/draw_list.h"

namespace engine::device {

// Uses the OpenGL ES 3 context that is current in this thread. Returns false and logs an error when there is none.
bool Start();
void Stop();
bool Running();

// Makes the target the destination of the following calls, limited to `area` in pixels.
void DrawInto(const Texture& target, const Rect& area);
void Clear(const Color& color);

struct Manner {
  const Material* instead = nullptr;  // if set, replaces every material of the list
  // For a full-screen pass, whose result replaces the target's content: the picture that its first step
  // received, and the step of the shader to run.
  const Texture* original = nullptr;
  int step = 0;
};
void Draw(DrawList& list, const Mat4& projection, const Manner& manner = {});

// Copies a target into another one, stretched to fit.
void Copy(const Texture& from, const Texture& to);
// Fills the window, which has the target's size.
void FillWindow(const std::shared_ptr<Texture>& target);

// Call when a frame is drawn. Makes the card start on it, even when no window shows the result.
void EndFrame();

// Creates a texture from ETC2 blocks, which take a quarter of the memory and which only the card can read.
// Each row of `blocks` holds the blocks for four rows of the picture, with four pixels per block, or two
// without alpha. Returns null when the sizes do not match.
std::shared_ptr<Texture> InBlocks(int width, int height, std::shared_ptr<const Texture> blocks);

// Queues a picture that will be drawn soon for upload, a piece each frame. Can be called from any thread.
void ExpectPicture(std::weak_ptr<const Texture> texture);
bool UploadExpected();  // call once a frame; false when nothing was queued
// Removes pictures from the card that have not been drawn for long; drawing one uploads it again. Call once a frame.
void ForgetUnusedPicture();
// Replaces a program that was not used for a minute by its compiled form, once a second. Call once a frame.
void ForgetUnusedProgram();
// Compiles one shader program that has not been needed yet, so that none is compiled during a fight. Call
// once a frame.
void MakeProgramAhead();

// Reads back the pixels of a target, in the format of Texture::pixels().
std::vector<std::uint32_t> Read(const Texture& target);

}  // namespace engine::device
