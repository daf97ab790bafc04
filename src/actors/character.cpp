#include "actors/character.h"

#include "actors/character_model.h"
#include "app/audio/audio_system.h"
#include "app/config/config_data.h"
#include "app/config/qv_config.h"
#include "app/diagnostics/log_output_service.h"
#include "data/tables/texts.h"
#include "engine/core/layers.h"
#include "engine/core/random.h"
#include "engine/core/world.h"
#include "engine/graphics/sprite_renderer.h"
#include "framework/helper/qv_helper.h"
#include "fx/go_cache_service.h"
#include "fx/sprite_array_animation.h"
#include "story/scene_proxy.h"

namespace QV {

REGISTER(Character)

namespace {
constexpr float kColliderSpace = 0.03f;
constexpr float kWordSize = 0.2f;
}  // namespace

void Character::OnCreate() {
  PATCHABLE(Character::OnCreate);
  modelParent = QVHelper::FindChildNode(&object(), "AnimatorP");
  modelBottom = QVHelper::FindChildNode(&object(), "底部");
  modelChart = QVHelper::FindChildNode(&object(), "Chart");
  modelHead = QVHelper::FindChildNode(modelParent.get(), "Head");
  if (modelHead) {
    headPos = modelHead->localPosition();
    modelHead->layer = LayerIndex("UI");
    if (auto* mark = modelHead->Get<SpriteRenderer>()) mark->SetEnabled(false);
  }
  sceneProxy = SceneProxy::Get();
  roleSortingOrder = defaultSortingOrder - static_cast<int>(QVConfig::mapZ * 100);
  if (bgmId) AudioSystem::Get()->PlayClipByVolumePercent(bgmId, 1, true, EAudioType::音效, 0);
  OnAwake();
}

// --- Who it is

int Character::CharacterId() const {
  PATCHABLE(Character::CharacterId);
  return 0;
}

std::string Character::CharacterName() const {
  PATCHABLE(Character::CharacterName);
  return "";
}

std::string Character::GetModelPath() const {
  PATCHABLE(Character::GetModelPath);
  return "Animation\\角色\\" + CharacterName() + "\\vantri";
}
