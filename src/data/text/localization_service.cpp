/*
 * Holds the chosen language and finds texts by a final key, the sum of a table's ELanguage number
 * and the key within that table. SetupLanguage changes and stores the language before it raises
 * the event, because listeners fetch their new texts during it. Translate goes from a Chinese text
 * back to its key and then takes the usual path. SetTextAndKey leaves a component on the object
 * that repeats the lookup later.
 */
#include "data/text/localization_service.h"

#include "data/enums/languages.h"
#include "data/tables/config_data.h"
#include "data/tables/texts.h"
#include "data/text/localization_label.h"
#include "engine/platform/preferences.h"

namespace QV {

const PerRun LocalizationService::perRun_(language, onLanguageChanged);

namespace {
constexpr const char* kPreference = "language";
}

void LocalizationService::OnCreate() { language = static_cast<ELauguage>(preferences::Int(kPreference)); }

void LocalizationService::SetupLanguage(ELauguage type) {
  language = type;
  preferences::Set(kPreference, static_cast<int>(type));
  onLanguageChanged();
}

std::uint32_t LocalizationService::GetLanguageKey(ELanguage tabletype, std::uint32_t key) {
  // A table number of 2000 and the key 15 would give 2015.
  return static_cast<std::uint32_t>(tabletype) + key;
}

std::string LocalizationService::GetLanguage(std::uint32_t rightkey) {
  if (language == ELauguage::英语)
    if (const auto* row = ConfigDataManager::GetDataById<en_US_Auto>(rightkey)) return row->Content;
  const auto* row = ConfigDataManager::GetDataById<zh_CN_Auto>(rightkey);
  return row ? row->Content : std::string();
}

std::string LocalizationService::GetUIText(std::uint32_t key) {
  return GetLanguage(GetLanguageKey(ELanguage::一般UI, key));
}

std::string LocalizationService::Translate(const std::string& text) {
  const RecordType* texts = &zh_CN_Auto::description();
  if (text.empty() || !ConfigDataManager::GetDataDictionary(texts)) return text;  // not loaded yet
  const auto* rows = ConfigDataManager::GetDataArrByName(texts);
  // The address of the rows tells whether keys_ still belongs to the loaded table; when it
  // differs, the index is built anew.
  if (indexed_ != rows->data()) {
    keys_.clear();
    // emplace ignores a text that is already present, so equal texts share the key of their first
    // row.
    for (const auto* row : ConfigDataManager::GetDataArrByName<zh_CN_Auto>())
      keys_.emplace(row->Content, row->id);
    indexed_ = rows->data();
  }
  const auto known = keys_.find(text);
  return known == keys_.end() ? text : GetLanguage(known->second);
}

void LocalizationService::SetTextAndKey(Object* obj, ELanguage etable, std::uint32_t _key) {
  PATCHABLE_OVERLOAD(void(LocalizationService::*)(Object*, ELanguage, std::uint32_t),
                     LocalizationService::SetTextAndKey, obj, etable, _key);
  // An existing component is reused, so a second call changes its key.
  auto* label = obj->GetOrAdd<LocalizationLabel>();
  label->SetKey(etable, _key);
  label->ShowText();
}

void LocalizationService::SetTextAndKey(Object* obj, const std::string& _format, const LanguageKeys& _lk) {
  PATCHABLE_OVERLOAD(void(LocalizationService::*)(Object*, const std::string&, const LanguageKeys&),
                     LocalizationService::SetTextAndKey, obj, _format, _lk);
  auto* label = obj->GetOrAdd<LocalizationGroupLabel>();
  label->SetKey(_format, _lk);
  label->ShowText();
}

}  // namespace QV
