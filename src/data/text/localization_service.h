// The texts of the tables, of the story and of the screens in the player's language:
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

  void SetupLanguage(ELauguage type);  // remembered from run to run

  std::uint32_t GetLanguageKey(ELanguage tabletype, std::uint32_t key);
  // The Chinese text where there is no English one, and for Japanese; empty, logged, when there is neither.
  std::string GetLanguage(std::uint32_t rightkey);
  // A text of the screens themselves, for those that code puts there; labels that stay have a LocalizationLabel.
  std::string GetUIText(std::uint32_t key);

  // What tables and story files say in Chinese, in the player's language: found by the text itself among the rows of
  // zh_CN_Auto. Without a translation it stays as it is.
  std::string Translate(const std::string& text);

  void SetTextAndKey(Object* obj, ELanguage etable, std::uint32_t _key);
  // The format has places for texts; see LanguageKeys.
  void SetTextAndKey(Object* obj, const std::string& _format, const LanguageKeys& _lk);

  void OnCreate() override;

 private:
  const void* indexed_ = nullptr;  // the rows that keys_ was made of
  std::unordered_map<std::string, std::uint32_t> keys_;
  static const PerRun perRun_;
};

}  // namespace QV
