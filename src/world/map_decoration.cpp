#include "world/map_decoration.h"

#include "data/config/qv_config.h"
#include "engine/core/layers.h"
#include "engine/core/world.h"
#include "engine/graphics/sprite_renderer.h"
#include "fx/go_cache_service.h"
#include "story/host/game_facade.h"
#include "story/world/scene_proxy.h"

namespace QV {

namespace {

constexpr float kPixel = 0.01f;                                   // size of a pixel in units
constexpr float kMapShadowAlpha = 0.6f, kRoleShadowAlpha = 0.4f;  // opacity
constexpr Vec3 kExtraScale{0.002f, 0.002f, 0.002f};  // shadows are enlarged, so that no edge shows
constexpr std::size_t kNightMaterial = 2;            // index in GameFacade::materials

}  // namespace

void MapBigTexture::OnCreate() {
  if (shadowType == EShadowType::人物阴影) {
    originScale = object().localScale();
    object().SetLocalScale(originScale + kExtraScale);
  }
  Init(MapPlane::Order(sortOrder));
}

void MapBigTexture::Init(int spriteSortOrder) {
  for (std::size_t row = 0; row < spriteArray.size(); ++row)
    for (std::size_t column = 0; column < spriteArray[row].sprites.size(); ++column) {
      const std::string name = std::to_string(row) + std::to_string(column);
      Object* tile = object().Find(name);
      if (!tile) tile = World::Get().Create(name, &object());
      const float x = static_cast<float>(column), y = static_cast<float>(row);
      Vec3 at{(x + 0.5f) * sizeX * kPixel, -(y + 0.5f) * sizeY * kPixel, 0};
      if (shadowType == EShadowType::None) at += Vec3{-x, y, 0} * kPixel;  // tiles overlap by a pixel
      tile->SetLocalPosition(at);
      tile->SetLocalRotation({});
      tile->SetLocalScale({1, 1, 1});
      auto* picture = tile->GetOrAdd<SpriteRenderer>();
      picture->sprite = spriteArray[row].sprites[column];
      picture->sortingOrder = spriteSortOrder;
      if (shadowType == EShadowType::地图阴影) picture->color = {1, 1, 1, kMapShadowAlpha};
      if (shadowType != EShadowType::人物阴影) continue;
      picture->color = {1, 1, 1, kRoleShadowAlpha};
      tile->layer = Layer("ShadowOnRole");
    }
}

void MapBigTexture::UpdateWeather() {
  if (!SceneProxy::IsNight()) return;
  if (shadowType != EShadowType::None) return object().SetActive(false);
  const auto& materials = GameFacade::Get()->materials;
  if (materials.size() <= kNightMaterial) return;
  for (auto* picture : object().InChildren<SpriteRenderer>()) picture->material = materials[kNightMaterial];
}

void MapShadow::OnCreate() {
  scale = object().localScale();
  object().SetLocalScale(scale + kExtraScale);
  for (auto* picture : object().InChildren<SpriteRenderer>(true))
    picture->color = {1, 1, 1, kRoleShadowAlpha};
}

void BambooLeavesEnvironment::OnCreate() {
  if (trackPosList.empty()) return;
  bambooleaves = GoCacheService::Instance()->GetBambooLeaves();
  if (!bambooleaves) return;
  bambooleaves->SetActive(true);
  bambooleaves->SetPosition(trackPosList.front());
}

void BambooLeavesEnvironment::OnUpdate() {
  if (!bambooleaves || trackPosList.empty()) return;
  if (nextPosIndex >= static_cast<int>(trackPosList.size())) nextPosIndex = 0;
  const Vec3 at = bambooleaves->position(), target = trackPosList[nextPosIndex];
  const float distance = Distance(at, target), step = speed * FrameTime();
  bambooleaves->SetPosition(distance <= step ? target : Lerp(at, target, step / distance));
  if (distance <= step) ++nextPosIndex;
}

}  // namespace QV
