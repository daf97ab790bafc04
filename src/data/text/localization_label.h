// Labels in the player's language.
#pragma once

#include "data/enums/names.h"
#include "engine/core/event.h"
#include "framework/names.h"

namespace QV {

// Keeps the label of its object in the player's language. A hidden label is updated when it is shown.
class LanguageFollower : public Component {
 public:
  RECORD(LanguageFollower)

  virtual void ShowText() = 0;
  void OnLanguageChanged();

  void OnCreate() override;
  void OnEnable() override;
  void OnDestroy() override;

 protected:
  virtual bool HasKey() const = 0;
  void SetLabel(std::string text);  // creates a missing label

 private:
  Token listening_;
  bool isOutdated_ = false;
};

class LocalizationLabel : public LanguageFollower {
 public:
  std::uint32_t key = 0;  // 0: none
  bool bold = false;
  RECORD(LocalizationLabel, key, bold)

  void SetKey(ELanguage etable, std::uint32_t _key);  // does not change the label
  void ShowText() override;
  void ShowText(std::uint32_t rightkey);
  void ShowTextNoKey(ELanguage etable, std::uint32_t _key);
  // Both set the key. The text of GetTextNoKey is never bold.
  std::string GetText(std::uint32_t rightkey);
  std::string GetTextNoKey(ELanguage etable, std::uint32_t _key);

 protected:
  bool HasKey() const override;
};

// Collects the texts for the placeholders of a format:
//
//   LanguageKeys keys;
//   const std::string format = "+3 " + keys.Add(ELanguage::ItemTable_name, row->LanguageKey);   // "+3 {0}"
class LanguageKeys {
 public:
  std::vector<ELanguage> langs;
  std::vector<std::uint32_t> keys;

  std::string Add(ELanguage _lang, std::uint32_t key);  // returns its placeholder
  std::string zhanweifu();                              // returns the next placeholder

 private:
  int zhanwei = 0;
};

class LocalizationGroupLabel : public LanguageFollower {
 public:
  std::string format;
  LanguageKeys lk;
  std::vector<std::uint32_t> rightkeys;  // of the last text shown
  RECORD(LocalizationGroupLabel, format)

  void SetKey(const std::string& _format, const LanguageKeys& _lk);  // does not change the label
  void SetKeys(const LanguageKeys& _lk);
  std::string GetText(std::uint32_t rightkey);
  void ShowText() override;

 protected:
  bool HasKey() const override;
};

}  // namespace QV
