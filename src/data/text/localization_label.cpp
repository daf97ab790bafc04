/*
 * Writes translated texts to labels and writes them again when the language changes.
 * LanguageFollower handles the event and the delay for inactive objects, while its subclasses
 * build the text from one key or from a format with several. Keys come in two forms: one within a
 * table, and the final one that GetLanguageKey makes of it and GetLanguage takes.
 */
#include "data/text/localization_label.h"

#include "data/text/localization_service.h"
#include "engine/ui/label.h"
#include "framework/helper/qv_helper.h"
#include "framework/helper/text.h"

namespace QV {

// --- LanguageFollower

void LanguageFollower::OnCreate() {
  if (HasKey()) ShowText();
  listening_ = LocalizationService::onLanguageChanged.Add([this] { OnLanguageChanged(); });
}

void LanguageFollower::OnEnable() {
  if (isOutdated_) OnLanguageChanged();
}

// The handler captures this component, so it must not outlive it.
void LanguageFollower::OnDestroy() { listening_.Remove(); }

void LanguageFollower::OnLanguageChanged() {
  // An inactive object only notes the change. OnEnable then calls this again, and the same line
  // clears the note.
  isOutdated_ = !object().active();
  if (isOutdated_) return;
  if (HasKey())
    ShowText();
  else
    Log("本地化翻译 【" + object().name + "】key为0，");
}

void LanguageFollower::SetLabel(std::string text) { object().GetOrAdd<Label>()->text = std::move(text); }

// --- LocalizationLabel

void LocalizationLabel::SetKey(ELanguage etable, std::uint32_t _key) {
  key = LocalizationService::Instance()->GetLanguageKey(etable, _key);
}

void LocalizationLabel::ShowText() { ShowText(key); }

void LocalizationLabel::ShowText(std::uint32_t rightkey) { SetLabel(GetText(rightkey)); }

void LocalizationLabel::ShowTextNoKey(ELanguage etable, std::uint32_t _key) {
  SetKey(etable, _key);
  ShowText();
}

std::string LocalizationLabel::GetText(std::uint32_t rightkey) {
  // Remembered so that the next change of language shows this text again.
  key = rightkey;
  const std::string text = LocalizationService::Instance()->GetLanguage(key);
  return bold ? QVHelper::BoldText(text) : text;
}

std::string LocalizationLabel::GetTextNoKey(ELanguage etable, std::uint32_t _key) {
  SetKey(etable, _key);
  return LocalizationService::Instance()->GetLanguage(key);
}

bool LocalizationLabel::HasKey() const { return key != 0; }

// --- LanguageKeys

std::string LanguageKeys::Add(ELanguage _lang, std::uint32_t key) {
  langs.push_back(_lang);
  keys.push_back(key);
  return zhanweifu();
}

// Counts from {0}. The numbers match the positions in langs and keys as long as each placeholder
// comes from Add.
std::string LanguageKeys::zhanweifu() { return "{" + std::to_string(zhanwei++) + "}"; }

// --- LocalizationGroupLabel

void LocalizationGroupLabel::SetKey(const std::string& _format, const LanguageKeys& _lk) {
  format = _format;
  lk = _lk;
}

// langs and keys are parallel: entry i of both makes final key i, which fills placeholder i.
void LocalizationGroupLabel::SetKeys(const LanguageKeys& _lk) {
  rightkeys.clear();
  for (std::size_t i = 0; i < _lk.keys.size(); ++i)
    rightkeys.push_back(LocalizationService::Instance()->GetLanguageKey(_lk.langs[i], _lk.keys[i]));
}

std::string LocalizationGroupLabel::GetText(std::uint32_t rightkey) {
  return LocalizationService::Instance()->GetLanguage(rightkey);
}

void LocalizationGroupLabel::ShowText() {
  SetKeys(lk);
  std::vector<Value> texts;
  for (const std::uint32_t rightkey : rightkeys) texts.emplace_back(GetText(rightkey));
  SetLabel(FormatText(format, texts));
}

// rightkeys is empty until SetKeys has run, so a label that was only given its format and keys
// does not follow the language yet.
bool LocalizationGroupLabel::HasKey() const { return !rightkeys.empty(); }

}  // namespace QV
