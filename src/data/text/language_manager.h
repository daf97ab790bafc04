// Texts of screens from a table of comma-separated values: its first row names the languages, each further one
// begins with a text's key. Older tables hold one language, a line "key = text" each.
//
// The player's language here is a name, and has nothing to do with the one of LocalizationService.
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/run.h"
#include "engine/core/value.h"
#include "framework/names.h"

namespace QVFw {

class LanguageManager {
 public:
  using Texts = std::vector<std::string>;
  using Table = Dictionary<std::string, Texts>;  // a text for each language
  using Pairs = Dictionary<std::string, std::string>;

  // Finds the bytes of "Localization" and of the languages' own tables; else they are assets.
  static inline std::function<std::optional<std::string>(const std::string& name)> loadFunction;
  static inline std::function<void()> onLocalize;  // another language, or more texts
  static inline bool localizationHasBeenSet = false;

  // --- Asking
  // The text for the device in use ("key Mobile", "key Controller"), else the key's own one, in the first
  // language when it has none in the player's; else the key. The table is loaded when first needed.
  static std::string Get(const std::string& key, bool warnIfMissing = true);
  static std::string Localize(const std::string& key) { return Get(key); }
  static std::string Format(const std::string& key, std::initializer_list<Value> parameters);
  static bool Exists(const std::string& key);
  static bool HasLanguage(const std::string& languageName);
  static const Texts& knownLanguages();
  static constexpr bool isActive() { return true; }

  // --- The player's language; "English" until one was chosen
  static std::string language();
  static void SetLanguage(const std::string& name);
  static bool LoadAndSelect(const std::string& value);  // an unknown one leaves the texts as they are
  // Tells onLocalize, and every component with "OnLocalize". False for an unknown one.
  static bool SelectLanguage(const std::string& language);

  // --- Tables
  static const Table& dictionary();
  static void SetDictionary(std::optional<Table> value);
  static bool LoadDictionary(const std::string& value);
  // Replaces the table, or adds to it. False when there are no languages in it.
  static bool LoadCSV(std::string_view bytes, bool merge = false);
  static void Load(const std::string& languageName, std::string_view bytes);  // one language
  static void Set(const std::string& languageName, Pairs dictionary);

  // --- Single texts
  static void ReplaceKey(const std::string& key, const std::string& val);  // an empty one: no longer
  static void ClearReplacements() { mReplacement.clear(); }
  static void Set(const std::string& key, const std::string& value) { mOldDictionary[key] = value; }
  static void Set(const std::string& language, const std::string& key, const std::string& text);

 private:
  static void EnsureLoaded();
  static void AddLanguage(const std::string& name);
  static void Replace(Texts languages);
  static void AddCSV(const Texts& row, const std::vector<std::size_t>& columns);
  static void Announce();

  static inline Texts mLanguages;
  static inline Pairs mOldDictionary, mReplacement;
  static inline Table mDictionary;
  static inline int mLanguageIndex = -1;
  static inline std::string mLanguage;
  static inline bool mMerging = false;
  static const PerRun perRun_;
};

}  // namespace QVFw
