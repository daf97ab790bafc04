/*
 * Covers two separate ways to translate text. LocalizationService looks up ids in language tables
 * and rewrites the labels registered with it; LanguageManager looks up string keys in CSV or
 * key=value text, and UILanguage components pass its answers to widgets. LanguageTest gives each
 * test its own data and save folder. The two fixtures derived from it supply the texts from
 * memory, so no language files are needed.
 */
#include <filesystem>

#include "data/config/qv_config.h"
#include "data/enums/languages.h"
#include "data/tables/config_data.h"
#include "data/tables/texts.h"
#include "data/text/language_manager.h"
#include "data/text/localization_label.h"
#include "data/text/localization_service.h"
#include "data/text/ui_language.h"
#include "engine/platform/preferences.h"
#include "engine/ui/controls.h"

using namespace QV;

struct LanguageTest : testing::Test {
  const std::string data = assets::DataFolder(), save = assets::SaveFolder();
  // Named after the running test, so nothing one test stores there is found by another.
  const std::string folder =
      testing::TempDir() + testing::UnitTest::GetInstance()->current_test_info()->name();
  LanguageTest() { assets::SetFolders(folder, folder); }
  ~LanguageTest() override {
    assets::SetFolders(data, save);
    std::filesystem::remove_all(folder);
  }
};

struct LanguageOfTables : LanguageTest {
  LanguageOfTables() {
    // 170016 is missing from the English rows on purpose, to show the fallback to Chinese.
    Fill<zh_CN_Auto>({{5, "开始"}, {170015, "铁"}, {170016, "木"}});
    Fill<en_US_Auto>({{5, "Start"}, {170015, "Iron"}});
  }
  template <class T>
  static void Fill(std::initializer_list<std::pair<std::uint32_t, const char*>> texts) {
    ConfigDataManager::Rows rows;
    for (const auto& [id, text] : texts) {
      auto row = std::make_shared<T>();
      row->id = id;
      row->Content = text;
      rows.push_back(row);
    }
    ConfigDataManager::addConfigData(&T::description(), rows);
  }
  static std::string TextOf(Object* object) { return object->Get<Label>()->text; }

  LocalizationService& service = *LocalizationService::Instance();
};

TEST_F(LanguageOfTables, LabelsFollow) {
  Object *one = NewObject("one"), *group = NewObject("group"), *hidden = NewObject("hidden");
  service.SetTextAndKey(one, ELanguage::一般UI, 5);
  one->Get<LocalizationLabel>()->bold = true;
  LanguageKeys keys;
  // Doubled braces come out as single ones, so the label shows {铁}. The name of item 15 is found
  // in row 170015, whereas the general text 5 above is simply row 5.
  const std::string format = "{{" + keys.Add(ELanguage::ItemTable_name, 15) + "}} + " +
                             keys.Add(ELanguage::ItemTable_name, 16) + "!";
  service.SetTextAndKey(group, format, keys);
  service.SetTextAndKey(hidden, ELanguage::ItemTable_name, 15);
  EXPECT_EQ(TextOf(one), "开始");
  EXPECT_EQ(TextOf(group), "{铁} + 木!");

  // An inactive label is passed over when the language changes and catches up when it becomes
  // active, so it shows 铁 until then.
  hidden->SetActive(false);
  service.SetupLanguage(ELauguage::英语);
  // `bold` was set after the text, so the tags first appear when the change of language writes the
  // label again.
  EXPECT_EQ(TextOf(one), "[b]Start[/b]");
  EXPECT_EQ(TextOf(group), "{Iron} + 木!");  // 木 has no translation
  EXPECT_EQ(TextOf(hidden), "铁");
  hidden->SetActive(true);
  EXPECT_EQ(TextOf(hidden), "Iron");

  // No Japanese rows were loaded, so the texts fall back to Chinese.
  service.SetupLanguage(ELauguage::日语);
  EXPECT_EQ(TextOf(hidden), "铁");
  Destroy(hidden);
  // The step completes the destruction. The next change of language must then cope with a
  // registered label that no longer exists.
  World::Get().Step(0.02);
  service.SetupLanguage(ELauguage::英语);

  ResetAll();  // the next run keeps the language
  LocalizationService::CreateInstance();
  EXPECT_EQ(LocalizationService::language, ELauguage::英语);
}

struct LanguageOfScreens : LanguageTest {
  LanguageOfScreens() {
    // Looks into `files` at each call, so a test can exchange the contents after construction. A
    // name that isn't there gives nullopt.
    LanguageManager::loadFunction = [this](const std::string& name) -> std::optional<std::string> {
      const auto* found = files.find(name);
      return found ? std::optional(*found) : std::nullopt;
    };
  }
  // Packs the awkward cases of CSV into one text: a byte order mark, CRLF line ends, an empty
  // line, and quoted fields with a comma, doubled quotes and a line break. "half" has no text in
  // B, and "full Mobile" has none at all.
  Dictionary<std::string, std::string> files{
      {"Localization",
       "\xEF\xBB\xBFKEY,A,B\r\nfull,a1,b1\r\nhalf,a2,\r\n\r\n\"say, \"\"x\"\"\",\"two\nlines\",b3\r\n"
       "full Mobile,,\r\nfull Controller,a4,b4"}};
};

TEST_F(LanguageOfScreens, AnswersKeys) {
  // Set before the first Get, which has to pick up the stored language.
  preferences::Set("Language", "B");
  EXPECT_EQ(LanguageManager::Get("full"), "b1");
  // The empty field for B falls back to the first language; a key that is unknown comes back
  // unchanged.
  EXPECT_EQ(LanguageManager::Get("half"), "a2");
  EXPECT_EQ(LanguageManager::Get("none"), "none");
  LanguageManager::SetLanguage("A");
  EXPECT_EQ(preferences::Text("Language"), "A");
  EXPECT_EQ(LanguageManager::Get("say, \"x\""), "two\nlines");
  // With a controller active, the entry "full Controller" takes precedence over "full", and
  // ReplaceKey on that entry overrides it in turn.
  QVConfig::handlerActive = true;
  EXPECT_EQ(LanguageManager::Get("full"), "a4");
  LanguageManager::ReplaceKey("full Controller", "other");
  EXPECT_EQ(LanguageManager::Get("full"), "other");
}

TEST_F(LanguageOfScreens, Grows) {
  EXPECT_EQ(LanguageManager::language(), "English");  // not a language of the test's file
  int changes = 0;
  LanguageManager::onLocalize = [&] { ++changes; };
  // Columns are matched by name, not position: B keeps its place although C comes first here, and
  // C is appended. "half" isn't in the new text, so its C is filled with a2 from the first
  // language, while the empty B stays empty.
  EXPECT_TRUE(LanguageManager::LoadCSV("KEY,C,B\nfull,c1,b9\nnew,c5", true));
  EXPECT_EQ(changes, 1);
  const auto& table = LanguageManager::dictionary();
  using Texts = LanguageManager::Texts;
  EXPECT_EQ(*table.find("full"), (Texts{"a1", "b9", "c1"}));
  EXPECT_EQ(*table.find("half"), (Texts{"a2", "", "a2"}));
  EXPECT_EQ(*table.find("new"), (Texts{"", "", "c5"}));
  // An unknown language adds a column. A new key also gets its text in the first language, so
  // "newer" holds d6 twice, and older keys fill D from their first text.
  LanguageManager::Set("D", "newer", "d6");
  EXPECT_EQ(*table.find("newer"), (Texts{"d6", "", "", "d6"}));
  EXPECT_EQ(*table.find("half"), (Texts{"a2", "", "a2", "a2"}));
}

TEST_F(LanguageOfScreens, ReadsTablesOfOneLanguage) {
  files.clear();
  // Without a "Localization" file the one named after the language is read. Only the first equals
  // sign separates key and text, so the second stays in the text.
  files["English"] = "start = Start = now\r\nleave=Leave\n";
  EXPECT_EQ(LanguageManager::Get("start"), "Start = now");
  EXPECT_EQ(LanguageManager::knownLanguages(), std::vector<std::string>{"English"});
  files.clear();
  ResetAll();
  EXPECT_EQ(LanguageManager::Get("start"), "start");
}

TEST_F(LanguageOfScreens, ScreensFollow) {
  Object* screen = NewObject("screen");
  const auto add = [&](auto* widget) {
    widget->object().template Add<UILanguage>()->key = "full";
    return widget;
  };
  auto* label = NewObject("label", screen)->Add<Label>();
  label->text = "half";  // used as the key
  label->object().Add<UILanguage>();
  auto* input = NewObject("input", screen)->Add<TextInput>();
  // The component sits on the label inside the input, and the translation has to reach the input's
  // defaultText. In the same way, the one on the button's picture changes normalSprite.
  input->label = add(NewObject("text", &input->object())->Add<Label>());
  auto* button = NewObject("button", screen)->Add<Button>();
  button->picture = add(button->object().Add<SpriteWidget>());
  // The components fill their widgets only once the world has stepped.
  World::Get().Step(0.02);
  EXPECT_EQ(label->text, "a2");
  EXPECT_EQ(input->defaultText, "a1");
  LanguageManager::SetLanguage("B");
  // "half" has no text in B, so the label stays at a2 while the other widgets change.
  EXPECT_EQ(label->text, "a2");
  EXPECT_EQ(input->defaultText, "b1");
  EXPECT_EQ(button->normalSprite, "b1");
}
