// Translates texts of tables, stories and screens into the player's language:
//
//   title->text = LocalizationService::Instance()->Translate(row->name);
#pragma once

#include <string>
#include <unordered_map>
#include <vector>

#include "data/enums/names.h"
#include "engine/core/event.h"
#include "framework/singleton.h"

namespace QV {

class LanguageKeys;

class LocalizationService : public SingletonComponent<LocalizationService> {
 public:
  RECORD(LocalizationService)

  static inline const std::vector<std::string> languageStr{"中文", "English", "にほんご"};
  static inline ELauguage language = {};
  static inline Event<> onLanguageChanged;

  void SetupLanguage(ELauguage type);  // stored in the preferences

  std::uint32_t GetLanguageKey(ELanguage tabletype, std::uint32_t key);
  // Returns the Chinese text for Chinese, for Japanese and where the English one is missing; empty, logged, without
  // any.
  std::string GetLanguage(std::uint32_t rightkey);
  // Returns a text of the screens, for code that sets it once. Lasting labels have a LocalizationLabel.
  std::string GetUIText(std::uint32_t key);

  // Translates a Chinese text of tables and story files, which is looked up in zh_CN_Auto by the text itself. Returns
  // it unchanged when there is no translation.
  std::string Translate(const std::string& text);

  void SetTextAndKey(Object* obj, ELanguage etable, std::uint32_t _key);
  // `_format` has placeholders for texts; see LanguageKeys.
  void SetTextAndKey(Object* obj, const std::string& _format, const LanguageKeys& _lk);

  void OnCreate() override;

 private:
  const void* indexed_ = nullptr;  // the rows that keys_ was made of
  std::unordered_map<std::string, std::uint32_t> keys_;
  static const PerRun perRun_;
};
extern template class SingletonComponent<LocalizationService>;

}  // namespace QV
