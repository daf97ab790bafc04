#include "story/dialogue/dialogue_mgr.h"

#include "actors/role_character.h"
#include "app/audio/audio_system.h"
#include "app/host/game.h"
#include "data/config/qv_config.h"
#include "data/enums/game.h"
#include "data/enums/screens.h"
#include "data/save/save_service.h"
#include "data/tables/texts.h"
#include "data/text/localization_service.h"
#include "engine/core/log.h"
#include "engine/core/world.h"
#include "framework/event_types.h"
#include "framework/helper/text.h"
#include "fx/go_cache_service.h"
#include "ui/hud/hud_manager.h"
#include "ui/screen/ui_service.h"

namespace QV {

bool QVConfig::IsInReadingDialog = false;
static const PerRun perRun(QVConfig::IsInReadingDialog);

namespace {
constexpr float kVoiceVolume = 0.5f;
constexpr float kGlyphSize = 0.5f, kDigitSize = 0.25f, kDigitSpace = 0.2f, kDigitsBelow = 0.2f;
constexpr float kHudGrowth = 2.5f;
}  // namespace

void DialogueMgr::OnAwake() {
  SubMgr::OnAwake();
  murmurConditionDic = RowsByTrigger<MurmurConditionTable>();
  if (const Object* canvas = World::Get().Find("Canvas/Hud")) hudManager = canvas->Get<HudManager>();
}

// --- Lines, texts, voices

const DialogTable* DialogueMgr::GetDialogTable(int id) const {
  return ConfigDataManager::GetDataById<DialogTable>(static_cast<std::uint32_t>(id));
}

void DialogueMgr::ShowDialog(const DialogOperation& operation) {
  if (!GetDialogTable(operation.dialogId)) return;
  auto line = std::make_shared<DialogInfo>();
  line->dialogId = static_cast<std::uint32_t>(operation.dialogId);
  line->dialogCharacter = operation.characterId;
  line->bindHeroAtClose = operation.bindHeroAtClose;
  if (UIService::Instance()->IsOpened(UIName::UIDialog))
    Notify(QVEventType::CV_DIALOG_NEW, line);
  else
    UIService::Instance()->OpenUI(UIName::UIDialog, {line});
}

void DialogueMgr::ShowText(std::uint32_t textId, const std::shared_ptr<TextParam>& param) {
  const auto* row = ConfigDataManager::GetDataById<TextTable>(textId);
  if (!row) return;
  param->content = LocalizationService::Instance()->Translate(row->text);
  // Scripts rely on the duration of the Chinese text, so a translation takes as long.
  if (!param->content.empty())
    param->wordShowInterval *=
        static_cast<float>(Utf16(row->text).size()) / static_cast<float>(Utf16(param->content).size());
  UIService::Instance()->OpenUI(UIName::UIText, {param});
}

void DialogueMgr::CloseText() { UIService::Instance()->ClosePop(UIName::UIText); }

// At any play speed but 1 the lines outrun their voices: while a voice plays, the next one is left out.
AudioSource* DialogueMgr::PlayDialog(const std::string& name) {
  if (name.empty()) return nullptr;
  AudioSystem& audio = *AudioSystem::Get();
  const bool heard = QVConfig::IsInReadingDialog && !audio.CheckAuidoDestroy();
  if (heard && SaveService::Instance()->settingData->playSpeed != 1) return nullptr;
  AudioSource* voice = audio.PlayClip(0, "dub/" + name + ".mp3", kVoiceVolume, false, EAudioType::配音, 0);
  if (voice) QVConfig::IsInReadingDialog = true;  // until it ends
  return voice;
}

// --- Above characters and things

Object* DialogueMgr::ShowNumber(int glyph, Vec3 point, EBloodColor color) {
  Object* digit = GoCacheService::Instance()->GetNumber();
  if (!digit) return nullptr;
  digit->SetPosition(point);
  digit->SetLocalScale({kGlyphSize, kGlyphSize, kGlyphSize});
  digit->SetActive(true);
  if (auto* shown = digit->Get<QVNumber>()) shown->Show(color, glyph);
  return digit;
}

void DialogueMgr::ShowNumbers(int number, Vec3 point, EBloodColor color, float spacing, float offsetY) {
  const float size = kDigitSize * spacing;
  point.y += offsetY - kDigitsBelow;
  for (const char digit : std::to_string(std::abs(static_cast<std::int64_t>(number)))) {
    if (Object* shown = ShowNumber(digit - '0', point, color)) shown->SetLocalScale({size, size, size});
    point.x += kDigitSpace * spacing;
  }
}

void DialogueMgr::ShowSpecialWords(const RoleCharacter* role, ESpecialCharacter kind, float offsetY) {
  Object* word = role && kind != ESpecialCharacter::None ? GoCacheService::Instance()->GetNumber() : nullptr;
  if (!word) return;
  word->SetPosition(role->GetTipPos() + Vec3{0, offsetY - kDigitsBelow, 0});
  word->SetLocalScale({kGlyphSize, kGlyphSize, kGlyphSize});
  word->SetActive(true);
  if (auto* shown = word->Get<QVNumber>()) shown->SpecialShow(kind);
}

void DialogueMgr::HudText(Object* target, const std::string& text, const Color& color, HudGuidance direction,
                          float acceleration, int size, float speed) {
  if (hudManager) hudManager->NewText(text, target, color, size, speed, acceleration, kHudGrowth, direction);
}

}  // namespace QV
