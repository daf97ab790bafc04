#include <unistd.h>

#include <filesystem>

#include "data/record.h"
#include "engine/assets/assets.h"
#include "engine/assets/template.h"
#include "engine/ui/font.h"
#include "pack/packer.h"
#include "tests/data/sample_records.h"

using namespace engine;
namespace fs = std::filesystem;

namespace {

struct PackTest : testing::Test {
  const std::string folder = "/tmp/pack-test-" + std::to_string(getpid());
  std::string errors;
  Token token = LogWritten().Add([this](const LogEntry& entry) {
    if (entry.type == LogType::Error) errors += entry.message + "\n";
  });
  ~PackTest() override {
    token.Remove();
    fs::remove_all(folder);
  }

  void Put(const std::string& name, const std::string& text) { WriteFile(folder + "/content/" + name, text); }
  bool Pack(const std::string& to) { return pack::Pack(folder + "/content", folder + "/" + to); }

  std::map<std::string, std::string> Files(const std::string& of) const {
    std::map<std::string, std::string> files;
    for (const auto& file : fs::recursive_directory_iterator(folder + "/" + of))
      if (file.is_regular_file()) ReadFile(file.path(), files[fs::relative(file.path(), folder + "/" + of)]);
    return files;
  }
};

}  // namespace

TEST_F(PackTest, MakesTheSameBytesThatTheGameReads) {
  Put("colors.css", ".red { color: #ff0000 }");
  Put("Atlas/UI.atlas.svg", R"(<svg xmlns="http://www.w3.org/2000/svg" width="40" height="30">
      <svg id="box" x="10" y="5" width="20" height="10" data-left="4"><rect class="red" fill="currentColor" width="20" height="10"/></svg>
    </svg>)");
  Put("Audio/beep.sound.json", R"({"seconds": 0.01, "layers": [{"wave": "noise"}]})");
  Put("Prefabs/Box.template.json", R"({"children": [{"name": "other", "template": "Prefabs/Empty"}]})");
  Put("Prefabs/Empty.template.json", "{}");
  Put("Config/TestTable.bytes.json", R"([["id", "name", "rate"], [1, "绷带", 0.25], [7, null, 2]])");
  Put("Data/note.txt", "plain 龘");
  Put("Font/a.ttf.link", "/usr/share/fonts/opentype/noto/NotoSansCJK-Regular.ttc\n");
  ASSERT_TRUE(Pack("first")) << errors;
  ASSERT_TRUE(Pack("second"));
  const auto files = Files("first");
  EXPECT_EQ(files, Files("second"));
  EXPECT_EQ(files.at("Data/note.txt"), "plain 龘");

  const auto box = assets::Load<Sprite>("Atlas/UI:box");
  ASSERT_TRUE(box);
  EXPECT_EQ(box->area, (Rect{10, 15, 20, 10}));
  EXPECT_EQ(box->left, 4);
  EXPECT_EQ(box->texture->Pixel(15, 20), (Color{1, 0, 0, 1}));
  EXPECT_EQ(box->texture->Pixel(9, 20), (Color{0, 0, 0, 0}));

  // Everyday letters, and rare ones that the content has; a box for all others.
  const auto font = assets::Load<Font>("Font/a.ttf");
  ASSERT_TRUE(font);
  EXPECT_LT(font->bytes().size(), 4u << 20);
  const auto look = [&](char32_t letter) { return font->GlyphOf(letter, 40, false).box.width; };
  EXPECT_GT(look(U'酒'), 30);
  EXPECT_GT(look(U'龘'), 30);
  EXPECT_EQ(look(U'龖'), look(U'\U00020000'));

  const auto table = assets::Load<TextAsset>("Config/TestTable.bytes");
  ASSERT_TRUE(table);
  QV::UBinder binder;
  const auto rows = data::ReadRecord<Array<std::shared_ptr<TestTable>>>(table->bytes, "table", &binder);
  ASSERT_EQ(rows.size(), 2u);
  EXPECT_EQ(rows[1]->name, std::nullopt);
  EXPECT_EQ(rows[0]->name, "绷带");

  // The list names each bundle, and what it depends on, by the digests of their paths.
  const std::string &list = files.at("AssetBundles/dep.all"), &text = files.at("AssetBundles/dep.txt");
  const std::string empty = assets::BundleName("Assets/Main/AB/Prefabs/Empty");
  EXPECT_TRUE(list.starts_with(std::string("ABDB\6\0\0\0\x2b", 9)));
  EXPECT_THAT(text, testing::StartsWith("ABDT\r\nAtlas/UI\n"));
  EXPECT_THAT(text, testing::HasSubstr("assets\\main\\ab\\prefabs\\box\n"));
  EXPECT_THAT(text, testing::HasSubstr("\n2\n1\n" + empty + "\n\n"));

  fs::remove(folder + "/content/Audio/beep.sound.json");
  ASSERT_TRUE(Pack("first"));
  EXPECT_EQ(Files("first").size(), files.size() - 1);
}

TEST_F(PackTest, StopsAtMistakesAndSaysWhere) {
  Put("a.template.json", R"({"children": [{"name": "x", "Label": {"txt": "a"}}]})");
  Put("b.svg", "<svg");
  Put("c.sound.json", R"({"layers": [{"notes": ["H4"]}]})");
  EXPECT_FALSE(Pack("data"));
  EXPECT_THAT(errors, testing::HasSubstr("a: x"));
  EXPECT_THAT(errors, testing::HasSubstr("b.svg: "));
  EXPECT_THAT(errors, testing::HasSubstr("c.sound.json: there is no note H4"));
}
