// Speaks to the graphics card, and is the only place that does.
#pragma once

#include "engine/graphics/draw_list.h"

namespace engine::device {

// With the OpenGL ES 3 context that is current in this thread. False, logged, when it cannot draw.
bool Start();
void Stop();
bool Running();

// What follows is drawn into that part of the target, counted in pixels.
void DrawInto(const Texture& target, const Rect& area);
void Clear(const Color& color);

struct Manner {
  const Material* instead = nullptr;  // in place of every material of the list
  // A full-screen pass: replaces what is there. Its shader's step, and the picture that its first step got.
  const Texture* original = nullptr;
  int step = 0;
};
void Draw(DrawList& list, const Mat4& projection, const Manner& manner = {});

// Stretches a part of a target over a part of another one; without the other one, over the whole window.
void Copy(const Texture& from, const Rect& part, const Texture* to, const Rect& place);

// The card begins with all of that, whether or not a window shows it.
void Flush();

// A picture that only the card can read: as phones keep it, in blocks of ETC2, a quarter of the memory. `blocks` are those
// of each four rows in a row, four pixels for each block, or two for a picture without alpha. Null when they don't fit it.
std::shared_ptr<Texture> InBlocks(int width, int height, std::shared_ptr<const Texture> blocks);

// Will be drawn soon: within the next frames the picture goes to the card, a piece each frame. From any thread.
void ExpectPicture(std::weak_ptr<const Texture> texture);
bool UploadExpected();  // once a frame; false: there was nothing to do
// Takes pictures off the card that nobody has drawn for long; whoever draws them puts them there again. Once a frame.
void ForgetUnseen();
// One of the programs that nobody has needed yet, so that none is made in the middle of a fight. Once a frame.
void MakeProgramAhead();

// The pixels of a target in the way that textures keep them.
std::vector<std::uint32_t> Read(const Texture& target);

}  // namespace engine::device
