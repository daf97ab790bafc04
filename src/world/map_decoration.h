// Pictures that rooms build or tune for themselves.
#pragma once

#include <vector>

#include "engine/core/object.h"
#include "engine/graphics/texture.h"
#include "framework/names.h"

namespace QV {

NAMED_ENUM(EShadowType, None = 0, 地图阴影, 人物阴影)

struct BigTextureArray : engine::Record {
  std::vector<std::shared_ptr<Sprite>> sprites;  // from the left
  RECORD(BigTextureArray, sprites)
};

// A large background, or a painted shadow, in tiles. Children named "00", "01", … are taken for tiles; the others are
// made.
class MapBigTexture : public Component {
 public:
  float sizeX = 1024, sizeY = 1024;  // of a tile, in pixels
  int sortOrder = 0;
  EShadowType shadowType = EShadowType::None;
  std::vector<BigTextureArray> spriteArray;  // rows, from above
  RECORD(MapBigTexture, sizeX, sizeY, sortOrder, shadowType, spriteArray)

  Vec3 originScale;  // of shadows on people, which are a little larger

  void Init(int spriteSortOrder);
  void UpdateWeather();  // by night

  void OnCreate() override;
};

// A plain shadow over a room.
class MapShadow : public Component {
 public:
  RECORD(MapShadow)
  Vec3 scale;  // before it grew a little
  void OnCreate() override;
};

// Leaves that drift round and round through the bamboo.
class BambooLeavesEnvironment : public Component {
 public:
  std::vector<Vec3> trackPosList;
  float speed = 3;  // units a second
  RECORD(BambooLeavesEnvironment, trackPosList, speed)

  Ref<Object> bambooleaves;
  int nextPosIndex = 1;

  void OnCreate() override;
  void OnUpdate() override;
};

}  // namespace QV
