#include "screens/ingame/ui_game_role.h"

#include "data/characters/buffs.h"
#include "engine/core/patch.h"
#include "screens/ingame/ui_game.h"
#include "story/dialogue/dialogue_mgr.h"

namespace QV {

REGISTER(UIGameRole)

void UIGameRole::Init(UIGame& screen) { PATCHABLE(UIGameRole::Init, screen); }
void UIGameRole::DisplayHP(bool flag) { PATCHABLE(UIGameRole::DisplayHP, flag); }

void UIGameRole::RefreshHPVad() { PATCHABLE(UIGameRole::RefreshHPVad); }
void UIGameRole::RefreshHPDiru() { PATCHABLE(UIGameRole::RefreshHPDiru); }
void UIGameRole::RefreshDiruState(EDiruState state) { PATCHABLE(UIGameRole::RefreshDiruState, state); }
void UIGameRole::DisplayVodEzizSkill(EPlayerId style) { PATCHABLE(UIGameRole::DisplayVodEzizSkill, style); }
void UIGameRole::RefreshGas() { PATCHABLE(UIGameRole::RefreshGas); }
void UIGameRole::RefreshKnife() { PATCHABLE(UIGameRole::RefreshKnife); }

// --- Buffs

void UIGameRole::RefreshBuff(int characterId) { PATCHABLE(UIGameRole::RefreshBuff, characterId); }

void UIGameRole::CreateBuff(const std::shared_ptr<BuffInfo>& buff, int characterId) {
  PATCHABLE(UIGameRole::CreateBuff, buff, characterId);
}

void UIGameRole::RemoveBuff(const std::string& goName, int characterId) {
  PATCHABLE(UIGameRole::RemoveBuff, goName, characterId);
}

void UIGameRole::EnableBuff(const std::string& goName, int characterId, bool enabled) {
  PATCHABLE(UIGameRole::EnableBuff, goName, characterId, enabled);
}

void UIGameRole::ExtendBuff(const std::string& goName, int characterId) {
  PATCHABLE(UIGameRole::ExtendBuff, goName, characterId);
}

void UIGameRole::LevelUp(int level) { PATCHABLE(UIGameRole::LevelUp, level); }

void UIGameRole::Murmur(const std::shared_ptr<MurmurInfo>& murmur, float seconds) {
  PATCHABLE(UIGameRole::Murmur, murmur, seconds);
}

}  // namespace QV
