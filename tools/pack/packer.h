// Makes the game's data from its readable sources.
//
//   content/Texture/a.svg              the picture Texture/a.png
//   content/Texture/f.svg.link         the picture Texture/f.png, from another drawing, whose path the link contains
//   content/Atlas/UI.atlas.svg         the atlas Atlas/UI
//   content/Prefabs/b.template.json    the template Prefabs/b; scenes likewise, and rigs: see rigs.h
//   content/Material/g.material.json   the material Material/g: see material_asset.cpp
//   content/Audio/c.sound.json         the sound Audio/c.wav
//   content/Config/d.bytes.json        the record file Config/d.bytes
//   content/Enemies/老鼠.enemy.json    an enemy's rows and templates: see enemies.h
//   content/Font/e.ttf.link            Font/e.ttf, from an installed font, whose path the link contains: the
//                                      letters of everyday Chinese, and all others that the content uses
//   any other file                     the same file
//
// Each asset becomes a bundle of its own, but files in content/Data stay plain files. For each room, such as
// Prefabs/Map/酒馆, there is also Data/Map/Obstacle/酒馆.gdata: the cells where nobody can walk. Mistakes are logged as
// errors with their file and place, also those that show only when files are compared.
#pragma once

#include <string>

namespace pack {

// Returns false if there were errors. Packing the same content gives the same bytes. `forPhones` compresses
// pictures for phones' graphics cards, and packs a configuration for playing by touch.
bool Pack(const std::string& content, const std::string& data, bool forPhones = false);

}  // namespace pack
