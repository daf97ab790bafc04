/*
 * Finds texts by key in three stores: single replacements, the table with a column for each
 * language, and the pairs of a one-language table. The first lookup loads the data, and
 * localizationHasBeenSet records that this was tried. mLanguageIndex is the column of mLanguage in
 * mLanguages and in the rows of mDictionary; -1 means that Get has yet to find it. Selecting a
 * language or setting a one-language table stores the name in the preferences and then tells the
 * listeners.
 */
#include "data/text/language_manager.h"

#include "data/config/qv_config.h"
#include "engine/assets/assets.h"
#include "engine/core/world.h"
#include "engine/platform/preferences.h"
#include "framework/helper/text.h"

namespace QVFw {

const PerRun LanguageManager::perRun_(loadFunction, onLocalize, localizationHasBeenSet, mLanguages,
                                      mOldDictionary, mReplacement, mDictionary, mLanguageIndex, mLanguage,
                                      mMerging);

namespace {

constexpr const char* kPreference = "Language";

std::string StoredLanguage() { return preferences::Text(kPreference, "English"); }

std::optional<std::string> Read(const std::string& name) {
  // A loadFunction takes the place of the assets entirely: when it returns nothing, no asset is
  // tried.
  if (LanguageManager::loadFunction) return LanguageManager::loadFunction(name);
  const auto asset = assets::Load<TextAsset>("Xml/" + name + ".txt");
  return asset ? std::optional(asset->bytes) : std::nullopt;
}

// Load would otherwise take these three bytes into its first key, which no lookup would then
// match.
void SkipByteOrderMark(std::string_view& text) {
  constexpr std::string_view kUtf8 = "\xEF\xBB\xBF";
  if (text.starts_with(kUtf8)) text.remove_prefix(kUtf8.size());
}

// Removes the next row from `text` and returns its fields. Fields with commas or line feeds are in quotes, with quotes
// doubled.
LanguageManager::Texts TakeRow(std::string_view& text) {
  LanguageManager::Texts row;
  // Only an exhausted text gives a row without fields, which ends the loop in LoadCSV. A blank
  // line gives one empty field and is skipped later by AddCSV.
  if (!text.empty()) row.emplace_back();
  for (bool quoted = false; !text.empty();) {
    const char c = text[0];
    text.remove_prefix(1);
    // Two quotes inside a quoted field stand for one: "a ""b"", c",d gives the fields a "b", c and
    // d.
    if (c == '"' && quoted && text.starts_with('"')) {
      row.back() += c;
      text.remove_prefix(1);
    } else if (c == '"') {
      quoted = !quoted;
    } else if (quoted || (c != ',' && c != '\n' && c != '\r')) {
      // Outside quotes a carriage return matches none of the branches and is dropped, so rows may
      // end with or without one.
      row.back() += c;
    } else if (c == ',') {
      row.emplace_back();
    } else if (c == '\n') {
      break;
    }
  }
  return row;
}

// Returns the size of the list when the text is absent; HasLanguage relies on this.
std::size_t IndexOf(const LanguageManager::Texts& texts, const std::string& text) {
  return static_cast<std::size_t>(std::find(texts.begin(), texts.end(), text) - texts.begin());
}

}  // namespace

// --- Lookup

void LanguageManager::EnsureLoaded() {
  if (!localizationHasBeenSet) LoadDictionary(StoredLanguage());
}

std::string LanguageManager::Get(const std::string& key, bool) {
  if (key.empty()) return {};
  EnsureLoaded();
  if (mLanguages.empty()) {
    LogOnce("No localization data present");
    return key;
  }
  // language() may load and select the stored language, which changes mLanguageIndex, so the index
  // is examined only after this call.
  const std::string wanted = language();
  if (mLanguageIndex < 0 && HasLanguage(wanted))
    mLanguageIndex = static_cast<int>(IndexOf(mLanguages, wanted));
  if (mLanguageIndex < 0) {
    // Falls back to the first column and takes over its name, without storing it. The next lookup
    // then has a valid index and does not warn again.
    mLanguageIndex = 0;
    mLanguage = mLanguages[0];
    LogWarning("Language not found: " + wanted);
  }
  const auto index = static_cast<std::size_t>(mLanguageIndex);

  const char* suffix = QV::QVConfig::IsTouchMode()   ? " Mobile"
                       : QV::QVConfig::handlerActive ? " Controller"
                                                     : nullptr;
  // The three stores are searched for the device's key before the plain one. A replacement for
  // "Jump" therefore does not hide a table row "Jump Mobile" in touch mode.
  if (suffix) {
    const std::string special = key + suffix;
    if (const auto* text = mReplacement.find(special)) return *text;
    if (const auto* texts = mDictionary.find(special); texts && index < texts->size()) return (*texts)[index];
    if (const auto* text = mOldDictionary.find(special)) return *text;
  }
  if (const auto* text = mReplacement.find(key)) return *text;
  // An absent or empty cell falls back to the first language: the texts {"Start", ""} with index 1
  // give "Start".
  if (const auto* texts = mDictionary.find(key); texts && !texts->empty())
    return index < texts->size() && !(*texts)[index].empty() ? (*texts)[index] : texts->front();
  if (const auto* text = mOldDictionary.find(key)) return *text;
  return key;
}

std::string LanguageManager::Format(const std::string& key, std::initializer_list<Value> parameters) {
  return QV::FormatText(Get(key), parameters);
}

bool LanguageManager::Exists(const std::string& key) {
  if (!localizationHasBeenSet) SetLanguage(StoredLanguage());
  const auto has = [](const std::string& name) {
    return mDictionary.contains(name) || mOldDictionary.contains(name);
  };
  return has(key + " Mobile") || has(key);
}

bool LanguageManager::HasLanguage(const std::string& languageName) {
  return IndexOf(mLanguages, languageName) < mLanguages.size();
}

const LanguageManager::Texts& LanguageManager::knownLanguages() {
  EnsureLoaded();
  return mLanguages;
}

// --- The player's language

std::string LanguageManager::language() {
  if (mLanguage.empty()) {
    // Set before loading, so that a callback asking for the language during the load gets an
    // answer and does not start another load.
    mLanguage = StoredLanguage();
    LoadAndSelect(mLanguage);
  }
  return mLanguage;
}

void LanguageManager::SetLanguage(const std::string& name) {
  if (name == mLanguage) return;
  mLanguage = name;
  LoadAndSelect(name);
}

bool LanguageManager::LoadAndSelect(const std::string& value) {
  if (!value.empty()) {
    if (mDictionary.empty() && !LoadDictionary(value)) return false;
    if (SelectLanguage(value)) return true;
  }
  if (value.empty() && mOldDictionary.empty()) preferences::Delete(kPreference);
  // A language's own table fills mOldDictionary and leaves mDictionary empty, so SelectLanguage
  // refuses it; this test still reports it as loaded.
  return !mOldDictionary.empty();
}

bool LanguageManager::SelectLanguage(const std::string& language) {
  // Stays -1 when the selection fails, which makes the next Get look up the column of mLanguage
  // again.
  mLanguageIndex = -1;
  if (mDictionary.empty() || !HasLanguage(language)) return false;
  // Get asks these pairs last, so they would still supply texts of the former language for keys
  // that the table lacks.
  mOldDictionary.clear();
  mLanguageIndex = static_cast<int>(IndexOf(mLanguages, language));
  mLanguage = language;
  preferences::Set(kPreference, mLanguage);
  Announce();
  return true;
}

void LanguageManager::Announce() {
  // Works on copies of the callback and of the list of roots, since a receiver may assign
  // onLocalize or add and remove roots while this runs.
  if (const auto callback = onLocalize) callback();
  for (Object* root : std::vector(World::Get().roots())) root->Broadcast("OnLocalize", {});
}

// --- Tables

const LanguageManager::Table& LanguageManager::dictionary() {
  EnsureLoaded();
  return mDictionary;
}

void LanguageManager::SetDictionary(std::optional<Table> value) {
  // Without a value the flag is cleared, and the next lookup loads the data again; an empty table
  // counts as set.
  localizationHasBeenSet = value.has_value();
  mDictionary = std::move(value).value_or(Table{});
}

bool LanguageManager::LoadDictionary(const std::string& value) {
  // The common table is tried only while the flag is clear. The flag is raised before reading, so
  // EnsureLoaded does not repeat a failed load; later calls go straight to the language's own
  // table.
  if (!std::exchange(localizationHasBeenSet, true))
    if (const auto bytes = Read("Localization"); bytes && LoadCSV(*bytes)) return true;
  const std::string name = value.empty() ? mLanguage : value;
  if (name.empty()) return false;
  const auto bytes = Read(name);
  if (bytes) Load(name, *bytes);
  return bytes.has_value();
}

void LanguageManager::Load(const std::string& languageName, std::string_view bytes) {
  SkipByteOrderMark(bytes);
  Pairs pairs;
  for (const std::string_view line : QV::Split(bytes, '\n')) {
    constexpr std::string_view kBlanks = " \t\r";
    const auto trimmed = [&](std::string_view text) {
      // For a text of blanks only, the search gives npos and min removes everything. Below, npos +
      // 1 wraps to 0, which gives an empty string.
      text.remove_prefix(std::min(text.find_first_not_of(kBlanks), text.size()));
      return std::string(text.substr(0, text.find_last_not_of(kBlanks) + 1));
    };
    // Splits at the first sign only, so "Sum = a=b" gives the key "Sum" and the text "a=b". Lines
    // without a sign are skipped, and the last of several equal keys wins.
    const std::size_t sign = line.find('=');
    if (sign != line.npos) pairs[trimmed(line.substr(0, sign))] = trimmed(line.substr(sign + 1));
  }
  Set(languageName, std::move(pairs));
}

void LanguageManager::Set(const std::string& languageName, Pairs dictionary) {
  mOldDictionary = std::move(dictionary);
  mLanguage = languageName;
  preferences::Set(kPreference, mLanguage);
  localizationHasBeenSet = true;
  mLanguageIndex = -1;
  mLanguages = {languageName};
  Announce();
}

void LanguageManager::AddLanguage(const std::string& name) {
  mLanguages.push_back(name);
  // Keeps each row as wide as mLanguages and fills the new column with the first language's text:
  // {"Yes", "Ja"} becomes {"Yes", "Ja", "Yes"}.
  for (auto& [key, texts] : mDictionary) texts.push_back(texts.empty() ? std::string() : texts.front());
}

// Needs at least one language, which LoadCSV ensures. While the flag is clear, the stored language
// is read, with the table's first one as default.
void LanguageManager::Replace(Texts languages) {
  mDictionary.clear();
  mLanguages = std::move(languages);
  if (!std::exchange(localizationHasBeenSet, true))
    mLanguage = preferences::Text(kPreference, mLanguages.front());
  const auto last = std::find(mLanguages.rbegin(), mLanguages.rend(), mLanguage);
  // Turns the reverse position into an index: the second of three languages is one step from
  // rbegin and two from rend, so 2 - 1 = 1.
  if (last != mLanguages.rend()) mLanguageIndex = static_cast<int>(mLanguages.rend() - last) - 1;
}

bool LanguageManager::LoadCSV(std::string_view bytes, bool merge) {
  SkipByteOrderMark(bytes);
  Texts header = TakeRow(bytes);
  if (header.size() < 2) return false;
  // Drops the heading of the key column, so language i belongs to field i + 1 of the later rows.
  header.erase(header.begin());
  // With no language chosen yet, this makes the code below replace the table, and Replace read the
  // stored language.
  if (mLanguage.empty()) localizationHasBeenSet = false;

  std::vector<std::size_t> columns;  // of the languages to add to; empty: the table is replaced
  if (localizationHasBeenSet && (merge || mMerging) && !mLanguages.empty()) {
    for (const std::string& name : header) {
      if (!HasLanguage(name)) AddLanguage(name);
      columns.push_back(IndexOf(mLanguages, name));
    }
  } else {
    Replace(std::move(header));
  }
  for (Texts row = TakeRow(bytes); !row.empty(); row = TakeRow(bytes)) AddCSV(row, columns);

  // A LoadCSV called from within the callback finds mMerging set: it adds to this table instead of
  // replacing it, and returns here without another call. onLocalize is empty meanwhile, so
  // Announce does not call it either.
  if (mMerging || !onLocalize) return true;
  mMerging = true;
  const auto callback = std::exchange(onLocalize, nullptr);  // it may load more texts
  callback();
  onLocalize = callback;
  mMerging = false;
  return true;
}

void LanguageManager::AddCSV(const Texts& row, const std::vector<std::size_t>& columns) {
  const std::string& key = row.front();
  if (row.size() < 2 || key.empty()) return;
  if (columns.empty()) {
    if (mDictionary.contains(key)) LogWarning("Localization key '" + key + "' is already present");
    Texts& texts = mDictionary[key] = {row.begin() + 1, row.end()};
    // Short rows are padded with empty texts and surplus fields are cut, so that each row has one
    // text per language.
    texts.resize(mLanguages.size());
    return;
  }
  Texts& texts = mDictionary[key];
  texts.resize(mLanguages.size());
  // With the languages English, German, French and a header naming French, English, columns is {2,
  // 0}: the row's first text goes to 2 and its second to 0. Texts without a field in the row stay
  // as they are.
  for (std::size_t i = 0; i < columns.size() && i + 1 < row.size(); ++i) texts[columns[i]] = row[i + 1];
}

// --- Single texts

void LanguageManager::ReplaceKey(const std::string& key, const std::string& val) {
  if (val.empty())
    mReplacement.erase(key);
  else
    mReplacement[key] = val;
}

void LanguageManager::Set(const std::string& language, const std::string& key, const std::string& text) {
  // knownLanguages() loads the data first; a load after this call could replace the table and lose
  // the new text.
  if (knownLanguages().empty()) mLanguages = {language};
  if (!HasLanguage(language)) AddLanguage(language);
  const bool isNew = !mDictionary.contains(key);
  Texts& texts = mDictionary[key];
  texts.resize(mLanguages.size());
  // A new key also gets the text in the first language, where Get looks when another language has
  // none.
  if (isNew) texts.front() = text;
  texts[IndexOf(mLanguages, language)] = text;
}

}  // namespace QVFw
