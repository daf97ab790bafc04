/*
 * Checks the text functions, the file functions of LDUtils, and its dates and random numbers. The
 * file tests work in a data and a save folder below a temporary one: shipped files lie in the
 * first, while Save writes to the second. Reading a shipped path can be answered from the save
 * folder once updates are in use.
 */
#include "framework/helper/ld_utils.h"

#include <filesystem>
#include <set>

#include "engine/assets/assets.h"
#include "framework/helper/text.h"

using namespace QV;

TEST(Text, Formats) {
  // Placeholders without a matching value stay as they are, doubled braces become single ones and
  // are not filled in again, and an open brace does not swallow the placeholder after it.
  const std::pair<const char*, const char*> kCases[] = {
      {"{0} of {1}, {0}", "3 of 铁, 3"},
      {"{2} {x} {", "{2} {x} {"},
      {"{{0}} {0}", "{0} 3"},
      {"{a {1}", "{a 铁"},
      {"100% }", "100% }"},
  };
  for (const auto& [text, result] : kCases) EXPECT_EQ(FormatText(text, {3, "铁"}), result);
}

TEST(Text, ReadsNumbers) {
  EXPECT_EQ(ParseNumber<int>(" +12\n"), 12);
  EXPECT_EQ(ParseNumber<float>("-1.5"), -1.5f);
  // The whole text has to be one number that fits: 99999999999 is too large for an int, and "1 2"
  // has something left over.
  for (const char* text : {"", " ", "1.5", "1 2", "abc", "99999999999", "+-1"})
    EXPECT_EQ(ParseNumber<int>(text), std::nullopt) << text;
}

TEST(Text, TellsTraditionalLetters) {
  EXPECT_FALSE(LDUtils::IsCHTorCHS("Latin かな 简体中文"));
  // One traditional letter among simplified ones is enough.
  EXPECT_TRUE(LDUtils::IsCHTorCHS("简体中文和一個"));
  // Both the letter that GB2312 lacks and the byte that is no UTF-8 become one question mark each.
  EXPECT_EQ(Encode("a個\xFFz", "GB2312"), "a??z");
  EXPECT_EQ(Utf16("a中😀").size(), 4u);
  EXPECT_EQ(Utf8(Utf16("aé中😀")), "aé中😀");
  // The emoji takes two UTF-16 units, so cutting off the first leaves half a pair, which becomes
  // the replacement character.
  EXPECT_EQ(Utf8(Utf16("😀a").substr(1)), "\uFFFDa");
}

struct LDUtilsFiles : testing::Test {
  const std::string folder = testing::TempDir() + "ld_utils";
  // Members are initialized before the constructor's body runs, so these still hold the folders to
  // restore.
  const std::string data = assets::DataFolder(), save = assets::SaveFolder();
  LDUtilsFiles() { assets::SetFolders(folder + "/data", folder + "/save"); }
  ~LDUtilsFiles() override {
    assets::SetFolders(data, save);
    std::filesystem::remove_all(folder);
  }
};

TEST_F(LDUtilsFiles, SavesReadsAndDeletes) {
  // Reading as text drops the byte order mark, but the hash of the file includes it.
  EXPECT_TRUE(LDUtils::Save("a/b/c.txt", "\xEF\xBB\xBF文"));
  EXPECT_EQ(LDUtils::WebReadText(LDUtils::getPersistentPathURL() + "a/b/c.txt"), "文");
  EXPECT_EQ(LDUtils::getMD5HashFromFile(LDUtils::getPersistentPath() + "a/b/c.txt"),
            LDUtils::getMD5HashFromString("\xEF\xBB\xBF文"));
  EXPECT_EQ(LDUtils::getMD5HashFromString("abc"), "900150983cd24fb0d6963f7d28e17f72");
  EXPECT_TRUE(LDUtils::Save("a/b/c.txt", std::nullopt));
  // Deleting a file that is already gone succeeds too.
  EXPECT_TRUE(LDUtils::Save("a/b/c.txt", std::nullopt));
  EXPECT_EQ(LDUtils::WebReadStream(LDUtils::getPersistentPath() + "a/b/c.txt"), std::nullopt);
  EXPECT_THROW(LDUtils::getMD5HashFromFile("nowhere"), std::runtime_error);
  // The length of 14 keeps the null and the ending behind it in the name; without it the string
  // would stop at "a/b.txt".
  EXPECT_FALSE(
      LDUtils::Save(std::string("a/b.txt\0.gsave", 14), "for the system, the name ends at the null"));
}

TEST_F(LDUtilsFiles, ALinkStaysOne) {
  std::filesystem::create_directories(folder + "/save");
  std::filesystem::create_directories(folder + "/elsewhere");
  std::filesystem::create_symlink("../elsewhere/a.txt", folder + "/save/a.txt");
  // Occupies the name a.txt.new with a link. Saving must not write through it, which would create
  // other.txt.
  std::filesystem::create_symlink("other.txt", folder + "/elsewhere/a.txt.new");
  // The first round creates the link's missing target, the second replaces an existing one.
  for (const char* text : {"one", "two"}) {
    EXPECT_TRUE(LDUtils::Save("a.txt", text));
    EXPECT_TRUE(std::filesystem::is_symlink(folder + "/save/a.txt"));
    EXPECT_EQ(LDUtils::WebReadStream(folder + "/elsewhere/a.txt"), text);
  }
  EXPECT_FALSE(std::filesystem::exists(folder + "/elsewhere/other.txt")) << "of an unfinished file";

  WriteFile(folder + "/elsewhere/.bashrc", "the player's");
  std::filesystem::create_symlink("../elsewhere/.bashrc", folder + "/save/b.txt");
  // Reports success although the target keeps its content.
  EXPECT_TRUE(LDUtils::Save("b.txt", "one"));
  EXPECT_EQ(LDUtils::WebReadStream(folder + "/elsewhere/.bashrc"), "the player's");
}

TEST_F(LDUtilsFiles, OneGameAtATime) {
  EXPECT_TRUE(assets::LockSaveFolder());
  // The lock is refused even to the process that holds it, but it covers one save folder, so
  // another can still be locked.
  EXPECT_FALSE(assets::LockSaveFolder());
  assets::SetFolders(folder + "/data", folder + "/another");
  EXPECT_TRUE(assets::LockSaveFolder());
}

TEST_F(LDUtilsFiles, UpdatedFilesComeFirst) {
  LDUtils::CreateFile(folder + "/data/Data", "x.gdata", "shipped");
  const std::string path = LDUtils::getStreamingAssetsPath() + "Data/x.gdata";
  EXPECT_EQ(LDUtils::WebReadStream(path), "shipped\n");
  LDUtils::Save("Data/x.gdata", "updated");
  // An update in the save folder is ignored until UseUpdates turns updates on.
  EXPECT_EQ(LDUtils::WebReadStream(path), "shipped\n");
  assets::UseUpdates(true);
  EXPECT_EQ(LDUtils::WebReadStream(path), "updated");
  std::string read;
  // Read offers the updated copy first. As the callback throws, that copy is renamed to end in
  // .damaged and the shipped one is offered, so both end up in the collected text.
  LDUtils::Read(path, [&](const auto&, std::string_view bytes) {
    read += bytes;
    if (bytes == "updated") throw std::runtime_error("damaged");
  });
  EXPECT_EQ(read, "updatedshipped\n");
  EXPECT_EQ(LDUtils::WebReadStream(path), "shipped\n");
  EXPECT_TRUE(std::filesystem::exists(folder + "/save/Data/x.gdata.damaged"));
}

TEST(LDUtils, CountsSeconds) {
  const DateTime day = LDUtils::secondToUniversalDateTime(86400);
  // Ticks are 100 nanoseconds counted from the year 1, so this is the start of 1970 plus 86400 *
  // 10'000'000.
  EXPECT_EQ(day.ticks, 621'356'832'000'000'000);
  EXPECT_EQ(LDUtils::dateTimeToSecond(day), 86400u);
  // The tolerance covers a second that passes between the two calls.
  EXPECT_NEAR(LDUtils::dateTimeToSecond(DateTime::Now()),
              LDUtils::dateTimeToSecond(LDUtils::getNowLocalTime()), 1);
}

TEST(LDUtils, ListsWhatScenesCanSet) {
  EXPECT_EQ(LDUtils::getScriptSerializeFields("src/app/host/main.h"), "gameType;");
  EXPECT_EQ(LDUtils::getScriptSerializeFields("main.cpp"), "");
  EXPECT_EQ(LDUtils::getScriptSerializeFields("no_such_class.h"), "");
}

TEST(LDUtils, DrawsDifferentNumbers) {
  const auto numbers = LDUtils::getRandomNum(9, 0, 5);
  // Nine numbers are asked for, but the range holds five: the lower bound 0 is excluded and the
  // upper bound 5 included.
  EXPECT_EQ(std::set<int>(numbers.begin(), numbers.end()), (std::set{1, 2, 3, 4, 5}));
  EXPECT_TRUE(LDUtils::getRandomNum(3, 5, 5).empty());
}
