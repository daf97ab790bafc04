// Texts of screens from a table of comma-separated values: its first row names the languages, each further one
// begins with a text's key. Older tables hold one language, a line "key = text" each.
//
// The player's language is set here by name, independently of LocalizationService.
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

  // Returns the bytes of "Localization" or of a language's own table. Without this function, they are assets.
  static inline std::function<std::optional<std::string>(const std::string& name)> loadFunction;
  static inline std::function<void()> onLocalize;  // called when the language or the texts change
  static inline bool localizationHasBeenSet = false;

  // --- Lookup
  // Returns the text for the device in use ("key Mobile", "key Controller"), otherwise the text of the key itself, in
  // the player's language or else in the first one. Returns the key when there is no text. Loads the table when needed.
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
  // Calls onLocalize, and sends "OnLocalize" to every component. Returns false for an unknown language.
  static bool SelectLanguage(const std::string& language);

  // --- Tables
  static const Table& dictionary();
  static void SetDictionary(std::optional<Table> value);
  static bool LoadDictionary(const std::string& value);
  // Replaces the table, or adds to it. Returns false when it names no languages.
  static bool LoadCSV(std::string_view bytes, bool merge = false);
  static void Load(const std::string& languageName, std::string_view bytes);  // one language
  static void Set(const std::string& languageName, Pairs dictionary);

  // --- Single texts
  // An empty text ends the replacement.
  static void ReplaceKey(const std::string& key, const std::string& val);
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
