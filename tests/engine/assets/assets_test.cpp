/*
 * Checks how assets are found by path, shared, loaded in the background and replaced by updates,
 * and how templates and scenes turn JSON into objects. The fixture points the asset system at a
 * folder of its own; Put writes bundles there, and the tests load them back. Background loads hand
 * over their results while the world steps, hence Frames, or FinishLoading followed by Step. A
 * held asset hides a changed file until ReadAnew.
 */
#include "engine/assets/assets.h"

#include <unistd.h>

#include <filesystem>

#include "engine/assets/template.h"
#include "engine/core/run.h"
#include "engine/core/world.h"

using namespace engine;

namespace testassets {

struct ProbeGauge : Component {
  float value = 0;
  Color color;
  RECORD(ProbeGauge, value, color)
};
// Between them the fields need many conversions: references, a list of them, a vector, an asset,
// and an integer too small for 256.
struct ProbeBoard : Component {
  Ref<Object> top;
  Ref<ProbeGauge> bar;
  std::vector<Ref<ProbeGauge>> bars;
  Vec3 offset;
  std::shared_ptr<TextAsset> text;
  std::uint8_t small = 0;
  RECORD(ProbeBoard, top, bar, bars, offset, text, small)
};
// Templates find components by name, so both types must be registered. The rule after this lets
// `bar` stay null without an error; `top` has no such rule, and a board without it is refused.
REGISTER(ProbeGauge, ProbeBoard)
const CanBeEmpty optional(ProbeBoard::description(), {"bar"});

// Has its own data folder, and collects logged errors.
struct AssetsTest : testing::Test {
  const std::string folder = testing::TempDir() + "assets";
  std::string errors;
  // The line break after each message lets a test check where one ends. The listener writes to
  // `errors`, so the destructor removes it first.
  Token token = LogWritten().Add([this](const LogEntry& entry) {
    if (entry.type == LogType::Error) errors += entry.message + "\n";
  });

  AssetsTest() { assets::SetFolders(folder + "/data", folder + "/save"); }
  ~AssetsTest() override {
    token.Remove();
    std::filesystem::remove_all(folder);
  }

  std::string FileOf(const std::string& path) {
    return folder + "/data/AssetBundles/" + assets::BundleName(std::string(assets::kRoot) + path);
  }
  // Gives the asset a bundle of its own; `needs` lists what must be loaded with it. A second Put
  // replaces the file, not an asset already loaded.
  void Put(const std::string& path, const std::string& kind, const std::string& bytes,
           std::vector<std::string> needs = {}) {
    WriteFile(FileOf(path), Bundle::Encode({{path, kind, std::move(needs), bytes}}));
  }
  // Sleeps as well as steps, because background loading needs real time. It gives up after 2000
  // rounds, at least 2 seconds, and calls `until` once more at the end. A failed ASSERT leaves
  // only this helper, and the test goes on.
  static void Frames(const std::function<bool()>& until) {
    for (int i = 0; i < 2000 && !until(); ++i) {
      World::Get().Step(0.001);
      usleep(1000);
    }
    ASSERT_TRUE(until());
  }
};

}  // namespace testassets
using namespace testassets;

TEST_F(AssetsTest, AreFoundByAnySpellingAndSharedWhileHeld) {
  // Backslashes become slashes, doubled slashes become one, and `x/..` cancels out. In the next
  // check `..` has nothing to cancel and is dropped, so the path does not climb above its start.
  EXPECT_EQ(NormalPath("Animation\\角色//x/../y.png"), "Animation/角色/y.png");
  EXPECT_EQ(NormalPath("../../a"), "a");
  EXPECT_EQ(assets::BundleName("Assets/Main/AB/Audio/A.wav"),
            assets::BundleName("assets\\main\\ab\\audio\\a.WAV"));

  Put("Text/酒馆.txt", ".txt", "欢迎");
  auto text = assets::Load<TextAsset>("Text\\酒馆.txt");
  ASSERT_TRUE(text);
  EXPECT_EQ(text->bytes, "欢迎");
  EXPECT_EQ(text->name, "酒馆");
  EXPECT_EQ(assets::LoadAny("text/酒馆.txt"), text);

  const auto bundle = Bundle::Open(FileOf("Text/酒馆.txt"));
  EXPECT_EQ(bundle->Names(), std::vector<std::string>{"Text/酒馆.txt"});
  EXPECT_EQ(bundle->Load("Text/酒馆.txt"), text);
  bundle->Close();
  EXPECT_EQ(text->bytes, "欢迎");
  EXPECT_FALSE(bundle->Has("Text/酒馆.txt"));

  std::shared_ptr<Asset> later;
  // Lets go of the asset before asking for it again. The callback must not run inside LoadLater,
  // only in a later frame.
  text.reset();
  assets::LoadLater("Text/酒馆.txt", [&](std::shared_ptr<Asset> asset) { later = asset; });
  EXPECT_FALSE(later);
  Frames([&] { return later != nullptr; });
}

TEST_F(AssetsTest, LoadedAheadWithWhatTheyNeed) {
  Put("a.txt", ".txt", "old");
  Put("Inner", ".template", "{}");
  Put("Outer", ".template", R"({"children": [{"template": "Inner"}]})", {"Inner", "a.txt"});
  // `Outer` brings in `Inner` and `a.txt` because its bundle lists them as needs. `nothing` has no
  // bundle, which must not stop the rest.
  auto held = assets::LoadAhead({"Outer", "nothing"});
  const auto isLoaded = [](const std::string& path) {
    const auto all = assets::Loaded();
    return std::any_of(all.begin(), all.end(), [&](const auto& asset) { return asset->path == path; });
  };
  Frames([&] { return isLoaded("Outer"); });
  EXPECT_TRUE(isLoaded("Inner") && isLoaded("a.txt"));
  EXPECT_EQ(errors, "");
  const auto old = assets::Load<TextAsset>("a.txt");
  held.reset();
  EXPECT_FALSE(isLoaded("Outer"));
  assets::LoadAhead({"Outer"});  // the returned handle is dropped at once
  assets::FinishLoading();
  World::Get().Step(0.001);
  EXPECT_FALSE(isLoaded("Inner"));

  // After ReadAnew, Load returns the new file, even while the old asset is in use.
  Put("a.txt", ".txt", "new");
  EXPECT_EQ(assets::LoadAny("a.txt"), old);
  assets::ReadAnew();
  EXPECT_EQ(assets::Load<TextAsset>("a.txt")->bytes, "new");
  EXPECT_EQ(old->bytes, "old");

  // An asset from a bundle opened before ReadAnew is returned, but not shared.
  const auto before = Bundle::Open(FileOf("a.txt"));
  assets::ReadAnew();
  const auto alone = before->Load("a.txt");
  ASSERT_TRUE(alone);
  EXPECT_NE(assets::LoadAny("a.txt"), alone);

  bool late = false;
  assets::LoadLater("a.txt", [&](auto) { late = true; });
  // Falls between the request and its delivery. The two calls after it would run the callback if
  // the request were still waiting.
  ResetAll();
  assets::FinishLoading();
  World::Get().Step(0.001);
  EXPECT_FALSE(late) << "nothing is loaded while the program ends: it would crash";
}

TEST(Assets, SavedGamesAreInOnePlaceWhereverTheGameStarts) {
  // Runs in a child process, so the changed environment does not reach other tests. It prints to
  // stderr because EXPECT_EXIT matches its pattern against that.
  const auto tell = [](const char* dataHome) {
    setenv("HOME", "/home/me", 1);
    setenv("XDG_DATA_HOME", dataHome, 1);
    std::cerr << assets::SaveFolder();
    _exit(EXIT_SUCCESS);
  };
  GTEST_FLAG_SET(death_test_style, "threadsafe");  // this process has already chosen its folder
  const testing::ExitedWithCode ends(EXIT_SUCCESS);
  EXPECT_EXIT(tell("/own"), ends, "^/own/side-view-adventure$");
  // XDG_DATA_HOME counts only as an absolute path. `~/saves` does not begin with a slash, so the
  // folder under HOME is used.
  for (const char* relative : {"", "~/saves"})
    EXPECT_EXIT(tell(relative), ends, "^/home/me/.local/share/side-view-adventure$");
}

TEST_F(AssetsTest, DamagedBundlesAreLoggedAndGiveNothing) {
  // The ten bytes of content appear in the header as `:10`. Below, find + 1 skips the colon, and a
  // size far beyond the file replaces the two digits.
  const std::string whole = Bundle::Encode({{"a.txt", ".txt", {}, "0123456789"}});
  std::string huge = whole;
  huge.replace(huge.find(":10") + 1, 2, "99999999999999999");
  // Each round expects a message of its own without a ReadAnew in between, so a failed load must
  // be tried again and not remembered.
  for (const std::string& bytes : {std::string(), whole.substr(0, 60), whole.substr(0, whole.size() - 1),
                                   huge, std::string("\n[{\"path\":7}]\n")}) {
    errors.clear();
    WriteFile(FileOf("a.txt"), bytes);
    EXPECT_FALSE(assets::LoadAny("a.txt"));
    EXPECT_THAT(errors, testing::HasSubstr(FileOf("a.txt"))) << bytes;
  }
}

TEST_F(AssetsTest, TemplatesMakeTreesWithTheirReferences) {
  Put("Text/a.txt", ".txt", "a");
  Put("UI/Slider", ".template",
      R"({"tag": "Slider", "children": [{"name": "fill", "ProbeGauge": {"value": 0.5}}]})");
  // Reference paths start at the object that has the component. `Top/slider/fill` finds the
  // ProbeGauge there by the type of the field, while `:ProbeGauge` names it outright. From `fill`,
  // `../../..` passes `slider` and `Top` and ends at the screen. The outer `fill` is merged into
  // the one of the inner template: it gains a color and keeps its value of 0.5.
  const auto screen = Template::Parse("UI/Screen", R"({
    "layer": "UI", "scale": 2,
    "ProbeBoard": {"top": "Top", "bar": "Top/slider/fill", "bars": ["Top/slider/fill:ProbeGauge"], "offset": [1, 2],
              "text": "Text/a.txt"},
    "children": [
      {"name": "Top", "active": false, "children": [
        {"name": "slider", "template": "UI/Slider", "children": [
          {"name": "fill", "ProbeGauge": {"color": "#FF000080"}, "ProbeBoard": {"top": "../../..", "bar": null}}]}]}]
  })");
  ASSERT_TRUE(screen);
  ASSERT_EQ(errors, "");
  // Parsing only builds a prototype, which the world does not list; MakeAt puts a copy into the
  // world.
  EXPECT_FALSE(World::Get().Find("Screen"));
  EXPECT_TRUE(World::Get().All<ProbeBoard>(true).empty());

  Object* made = screen->MakeAt({3, 4});
  EXPECT_EQ(World::Get().Find("Screen"), made);
  EXPECT_EQ(made->position(), (Vec3{3, 4}));
  const ProbeBoard* panel = made->Get<ProbeBoard>();
  const Object* fill = made->Child("Top/slider/fill");
  ASSERT_TRUE(fill);
  EXPECT_EQ(panel->top, made->Child("Top"));
  EXPECT_EQ(panel->bar, fill->Get<ProbeGauge>());
  EXPECT_EQ(panel->bars.at(0), fill->Get<ProbeGauge>());
  EXPECT_EQ(panel->offset, (Vec3{1, 2, 0}));
  EXPECT_EQ(panel->text->bytes, "a");
  EXPECT_EQ(fill->Get<ProbeGauge>()->value, 0.5f);  // from the inner template
  EXPECT_EQ(fill->Get<ProbeGauge>()->color.g, 0);
  EXPECT_EQ(fill->Get<ProbeBoard>()->top, made);
  EXPECT_EQ(fill->parent()->tag, "Slider");
  EXPECT_FALSE(made->Child("Top")->activeSelf());
}

// A wrong value is logged, but the template is still made. The boards set `top` to `.`, their own
// object, so that a missing required reference does not get in the way.
TEST_F(AssetsTest, TemplatesNameWhatIsWrongAndKeepTheRest) {
  const std::pair<const char*, const char*> cases[] = {
      {R"({"ProbeGauge": {"value": "much"}})", R"(T: ProbeGauge.value: expected float, not "much")"},
      {R"({"ProbeGauge": {"size": 1}})",
       "T: ProbeGauge: there is no size in testassets.ProbeGauge (value, color)"},
      {R"({"ProbeBoard": {"top": ".", "small": 256}})", "T: ProbeBoard.small: expected uint8, not 256"},
      {R"({"ProbeBoard": {"top": ".", "offset": [1, true]}})",
       "T: ProbeBoard.offset.y: expected float, not true"},
      {R"({"ProbeBoard": {"top": ".", "bar": "."}})",
       "T: ProbeBoard.bar: expected a reference to testassets.ProbeGauge at ."},
      {R"({"ProbeBoard": {"top": ".", "text": "T/x.txt"}})", "T: ProbeBoard.text: there is no asset T/x.txt"},
      {R"({"children": [{"name": "a", "Baz": {}}]})", "T: a: there is no component Baz"},
      {R"({"scale": "big"})", "T: scale: expected Vec3, not \"big\""},
  };
  for (const auto& [json, error] : cases) {
    errors.clear();
    EXPECT_TRUE(Template::Parse("T", json)) << json;
    EXPECT_THAT(errors, testing::HasSubstr(error));
  }
  EXPECT_FALSE(Template::Parse("T", "{"));
  EXPECT_THAT(errors, testing::HasSubstr("T: "));
}

// Here the whole template is refused: a required reference is unset or leads nowhere, or an inner
// template is missing or contains itself. `Board` is valid alone; overriding its `top` with `a`
// shows that references are checked after inner and outer values are merged.
TEST_F(AssetsTest, TemplatesThatLackPartsGiveNothing) {
  Put("Board", ".template", R"({"ProbeBoard": {"top": "."}})");
  Put("Loop", ".template", R"({"children": [{"template": "Loop"}]})");
  const std::pair<const char*, const char*> cases[] = {
      {R"({"ProbeBoard": {}})", "T: ProbeBoard.top: expected a reference to Object\n"},
      {R"({"ProbeBoard": {"top": null}})", "T: ProbeBoard.top: expected a reference to Object\n"},
      {R"({"ProbeBoard": {"top": "a"}})", "T: ProbeBoard.top: there is no object a"},
      {R"({"ProbeBoard": {"top": ".", "bars": ["a"]}})", "T: ProbeBoard.bars[0]: there is no object a"},
      {R"({"template": "Board", "ProbeBoard": {"top": "a"}})", "T: ProbeBoard.top: there is no object a"},
      {R"({"template": "Loop"})", "Loop: it contains itself"},
      {R"({"children": [{"template": "Nothing"}]})", "There is no asset Nothing"},
  };
  for (const auto& [json, error] : cases) {
    errors.clear();
    EXPECT_FALSE(Template::Parse("T", json)) << json;
    EXPECT_THAT(errors, testing::HasSubstr(error));
  }
}

TEST_F(AssetsTest, UpdatesThatCannotBeUsedGiveWayToWhatWasShipped) {
  // The board needs `bulb`, which comes from `Lamp`, so an update of `Lamp` alone can break the
  // shipped board.
  Put("Board", ".template", R"({"tag": "shipped", "template": "Lamp", "ProbeBoard": {"top": "bulb"}})",
      {"Lamp"});
  Put("Lamp", ".template", R"({"children": [{"name": "bulb"}]})");
  const auto bundle = [](const std::string& path) {
    return "AssetBundles/" + assets::BundleName(std::string(assets::kRoot) + path);
  };
  // A row gives the updates, the tag the loaded board must have, and which updates stay in use. In
  // the last row both fall: the board wants `new` from a lamp that cannot be parsed.
  const struct {
    const char *board, *lamp;  // the updates; null when there is none
    const char* tag;
    bool isBoardKept, isLampKept;
  } cases[] = {
      {R"({"tag": "updated", "ProbeBoard": {"top": "."}})", nullptr, "updated", true, false},
      {R"({"tag": "updated", "ProbeBoard": {"top": "a"}})", nullptr, "shipped", false, false},
      {R"({"tag": "updated", "template": "New"})", nullptr, "shipped", false, false},
      {nullptr, R"({"tag": "updated", "children": [{"name": "bulb"}]})", "shipped", false, true},
      {nullptr, R"({"tag": "updated"})", "shipped", false, false},  // the shipped board needs its bulb
      {nullptr, "damaged", "shipped", false, false},
      {R"({"tag": "updated", "template": "Lamp", "ProbeBoard": {"top": "new"}})", "damaged", "shipped", false,
       false},
  };
  assets::UseUpdates(true);
  for (const auto& one : cases) {
    const std::string what = std::string(one.board ? one.board : "-") + " " + (one.lamp ? one.lamp : "-");
    assets::ReadAnew();
    errors.clear();
    for (const auto& [path, json] : {std::pair{"Board", one.board}, {"Lamp", one.lamp}}) {
      const std::string updated = assets::SaveFolder() + "/" + bundle(path);
      std::filesystem::remove(updated);
      // Even `damaged` is put into a well-formed bundle, so the failure comes only when the
      // template is parsed.
      if (json) WriteFile(updated, Bundle::Encode({{path, ".template", {}, json}}));
    }
    const auto board = assets::Load<Template>("Board");
    EXPECT_EQ(board ? board->prototype()->tag : "nothing", one.tag) << what;
    for (const auto& [path, json, isKept] :
         {std::tuple{"Board", one.board, one.isBoardKept}, {"Lamp", one.lamp, one.isLampKept}}) {
      const std::string updated = assets::SaveFolder() + "/" + bundle(path);
      EXPECT_EQ(assets::Newest(bundle(path)) == updated, isKept) << what;
      const std::size_t told = errors.find(updated + " is damaged");
      EXPECT_EQ(told != errors.npos, json && !isKept) << what;
      // If nothing was told, npos + 1 wraps around to 0 and the whole text is searched again, with
      // the same result.
      EXPECT_EQ(errors.find(updated + " is damaged", told + 1), errors.npos) << "said twice: " << what;
    }
  }
  assets::ReadAnew();
}

TEST_F(AssetsTest, ScenesReplaceWhatDoesNotSurvive) {
  Put("Text/a.txt", ".txt", "a");
  // `lamp` refers to `door`, which comes after it, so references can be set only once both exist.
  Put("Scenes/Room", ".scene",
      R"({"children": [{"name": "lamp", "ProbeBoard": {"top": "../door", "text": "Text/a.txt"}},
                                                {"name": "door"}]})",
      {"Text/a.txt"});
  NewObject("old");
  NewObject("kept")->KeepAcrossScenes();
  std::string loaded;
  Token heard = SceneLoaded().Add([&](const std::string& path) { loaded = path; });
  const auto load = LoadScene("Scenes\\Room");
  EXPECT_EQ(load->progress(), 0);
  EXPECT_TRUE(World::Get().Find("old"));
  Frames([&] { return load->done(); });
  heard.Remove();
  EXPECT_EQ(loaded, "Scenes/Room");
  std::vector<std::string> names;
  for (const Object* root : World::Get().roots()) names.push_back(root->name);
  // The children in the scene file become roots themselves, in the order of the file, after the
  // object that was kept.
  EXPECT_EQ(names, (std::vector<std::string>{"kept", "lamp", "door"}));
  EXPECT_EQ(World::Get().Find("lamp")->Get<ProbeBoard>()->top, World::Get().Find("door"));
}
