// Decoration of rooms: large pictures, shadows, drifting leaves.
#pragma once

#include <vector>

#include "engine/core/object.h"
#include "engine/graphics/texture.h"
#include "framework/names.h"

namespace QV {

NAMED_ENUM(EShadowType, None = 0, 地图阴影, 人物阴影)

struct BigTextureArray : engine::Record {
  std::vector<std::shared_ptr<Sprite>> sprites;  // from left to right
  RECORD(BigTextureArray, sprites)
};

// A large background or painted shadow, made of tiles. Existing children named "00", "01", … are used as tiles;
// missing ones are created.
class MapBigTexture : public Component {
 public:
  float sizeX = 1024, sizeY = 1024;  // size of a tile, in pixels
  int sortOrder = 0;
  EShadowType shadowType = EShadowType::None;
  std::vector<BigTextureArray> spriteArray;  // rows, from top to bottom
  RECORD(MapBigTexture, sizeX, sizeY, sortOrder, shadowType, spriteArray)

  Vec3 originScale;  // size before enlarging; only for shadows on characters

  void Init(int spriteSortOrder);
  void UpdateWeather();  // adapts the picture to the night

  void OnCreate() override;
};

// A plain shadow over a room.
class MapShadow : public Component {
 public:
  RECORD(MapShadow)
  Vec3 scale;  // size before enlarging
  void OnCreate() override;
};

// Leaves that drift along a closed path through the bamboo.
class BambooLeavesEnvironment : public Component {
 public:
  std::vector<Vec3> trackPosList;
  float speed = 3;  // units per second
  RECORD(BambooLeavesEnvironment, trackPosList, speed)

  Ref<Object> bambooleaves;
  int nextPosIndex = 1;

  void OnCreate() override;
  void OnUpdate() override;
};

}  // namespace QV
