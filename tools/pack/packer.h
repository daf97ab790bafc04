// Makes the game's data from its readable sources.
//
//   content/Texture/a.svg              the picture Texture/a.png
//   content/Texture/f.svg.link         the picture Texture/f.png, from the drawing of the content that the text names
//   content/Atlas/UI.atlas.svg         the atlas Atlas/UI
//   content/Prefabs/b.template.json    the template Prefabs/b; scenes likewise, and rigs: see rigs.h
//   content/Material/g.material.json   the material Material/g: see material_asset.cpp
//   content/Audio/c.sound.json         the sound Audio/c.wav
//   content/Config/d.bytes.json        the record file Config/d.bytes
//   content/Enemies/老鼠.enemy.json    an enemy's rows and templates: see enemies.h
//   content/Font/e.ttf.link            Font/e.ttf, from the installed file that the text names: the letters of
//                                      everyday Chinese, and those that stand anywhere in the content
//   anything else                      itself
//
// Each becomes a bundle of its own, but what lies in content/Data stays a plain file. Mistakes are errors that
// name the file and the place in it, also those that only several files together make.
#pragma once

#include <string>

namespace pack {

// False when anything was wrong; it has been logged then. Packing the same content gives the same bytes.
// `forPhones`: pictures as their cards keep them, and a game that is played by touch.
bool Pack(const std::string& content, const std::string& data, bool forPhones = false);

}  // namespace pack
