/*
 * Writes small source trees to a temporary folder, packs them and checks either the packed files,
 * read back as the game's own types, or the errors in the log. PackTest keeps the folder and the
 * collected messages. Sources go to its content folder with Put, Pack turns them into a sibling
 * folder, and Files reads such a folder back for comparison. Sources stay from one Pack to the
 * next within a test, so a test can change a single file and pack again. The tests of mistakes
 * start from valid sources, break one detail at a time and look for the message that names it.
 */
#include <cstring>
#include <filesystem>

#include "data/characters/character_config.h"
#include "data/enums/enemies.h"
#include "data/enums/states.h"
#include "data/record.h"
#include "data/tables/characters.h"
#include "data/world/map_cell.h"
#include "enemies/enemy.h"
#include "engine/animation/rig.h"
#include "engine/assets/assets.h"
#include "engine/assets/template.h"
#include "engine/ui/font.h"
#include "pack/packer.h"
#include "tests/data/sample_records.h"

using namespace engine;
namespace fs = std::filesystem;

namespace {

// A valid enemy with one attack. The tests of mistakes find pieces of this text literally and
// replace them, so its spelling, spaces and commas matter as much as its meaning.
const char* const kEnemy = R"({
  "name": "老鼠", "EnemyTable": {"moveSpeed": 2, "blood": 30}, "EnemyLevelTable": {"hpAdd": 8},
  "skills": {"技能1": {"attackRangeA": 3, "attackRangeType": "扇形"}},
  "aiSetting": {"attackDistance": 2},
  "character": {"children": [{"name": "AnimatorP/Head", "position": [0, 2]}]},
  "model": {"CharacterModel": {}, "CircleCollider": {}, "Animator": {"rig": "Animation/rat"}}
})";

// The messages gather in errors over all packs of a test. Loops over cases therefore clear it
// first, or a message of an earlier case could satisfy a later one.
struct PackTest : testing::Test {
  const std::string folder = testing::TempDir() + "pack";
  std::string errors;  // and warnings
  Token token = LogWritten().Add([this](const LogEntry& entry) {
    if (entry.type != LogType::Plain) errors += entry.message + "\n";
  });
  // The listener holds this, so it must not outlive the fixture. The folder has the same name for
  // each test here, and sources left in it would be packed by the next one.
  ~PackTest() override {
    token.Remove();
    fs::remove_all(folder);
  }

  void Put(const std::string& name, const std::string& text) { WriteFile(folder + "/content/" + name, text); }
  // Puts down the enemy with what it relies on: role data, the template that all enemies share, a
  // rig and the translation of its name. The head exists because kEnemy moves AnimatorP/Head. In
  // the rig only clip b calls AttackEnd, so EMotion 41 has to lead to b and not to a.
  void PutEnemy(const std::string& source) {
    Put("Data/role.gdata.json", R"({"class": "QV.CharacterConfig", "player": {"chainsRange": 5}})");
    Put("Prefabs/Characters/Enemy.template.json",
        R"({"tag": "Enemy", "children": [{"name": "AnimatorP", "children": [{"name": "Head"}]}]})");
    Put("Animation/rat.rig.json",
        R"({"start": "a", "clips": {"a": {}, "b": {"events": [{"call": "AttackEnd"}]}}, "play": {"EMotion": {"1": "a", "41": "b", "301": "a", "341": "b"}}})");
    Put("texts.json", R"([[1, "", "老鼠", "Rat"]])");
    Put("Enemies/老鼠.enemy.json", source);
  }
  // Returns false if the content has errors. Packing again to the same name meets the results of
  // the last time, which the test of reuse needs; another name starts with an empty folder.
  bool Pack(const std::string& to) { return pack::Pack(folder + "/content", folder + "/" + to); }

  // Maps the path of each file, relative to the packed folder, to its bytes. Two results are thus
  // equal only if they have the same names and the same contents.
  std::map<std::string, std::string> Files(const std::string& of) const {
    std::map<std::string, std::string> files;
    for (const auto& file : fs::recursive_directory_iterator(folder + "/" + of))
      if (file.is_regular_file()) ReadFile(file.path(), files[fs::relative(file.path(), folder + "/" + of)]);
    return files;
  }
};

}  // namespace

TEST_F(PackTest, MakesTheSameBytesThatTheGameReads) {
  // The rectangle below has the class red and is filled with currentColor, so it comes out red
  // only if this style sheet reaches the picture.
  Put("colors.css", ".red { color: #ff0000 }");
  Put("Atlas/UI.atlas.svg", R"(<svg xmlns="http://www.w3.org/2000/svg" width="40" height="30">
      <svg id="box" x="10" y="5" width="20" height="10" data-left="4"><rect class="red" fill="currentColor" width="20" height="10"/></svg>
    </svg>)");
  Put("Audio/beep.sound.json", R"({"seconds": 0.01, "layers": [{"wave": "noise"}]})");
  // Box takes its child from another template, which makes the bundle of Empty a dependency of the
  // bundle of Box.
  Put("Prefabs/Box.template.json", R"({"children": [{"name": "other", "template": "Prefabs/Empty"}]})");
  Put("Prefabs/Empty.template.json", "{}");
  // The first row names the columns. The null in the row of 7 must arrive as a missing name and
  // not as an empty one.
  Put("Config/TestTable.bytes.json", R"([["id", "name", "rate"], [1, "绷带", 0.25], [7, null, 2]])");
  Put("Data/note.txt", "plain 龘");
  // The source holds just the path of a font installed on the machine, yet the game loads
  // Font/a.ttf as if the font itself were there.
  Put("Font/a.ttf.link", "/usr/share/fonts/opentype/noto/NotoSansCJK-Regular.ttc\n");
  ASSERT_TRUE(Pack("first")) << errors;
  // The second folder is new, so nothing can be reused for it. Equal bytes show that neither the
  // time nor the order in which files are found gets into the result.
  ASSERT_TRUE(Pack("second"));
  const auto files = Files("first");
  EXPECT_EQ(files, Files("second"));
  EXPECT_EQ(files.at("Data/note.txt"), "plain 龘");

  const auto box = assets::Load<Sprite>("Atlas/UI:box");
  ASSERT_TRUE(box);
  // The picture counts y from the top and the texture from the bottom: in a height of 30, a box at
  // 5 that is 10 high begins at 30 - 5 - 10 = 15.
  EXPECT_EQ(box->area, (Rect{10, 15, 20, 10}));
  EXPECT_EQ(box->left, 4);
  EXPECT_EQ(box->texture->Pixel(15, 20), (Color{1, 0, 0, 1}));
  // The box covers x from 10 to 29, so 9 is the last column beside it and must be transparent.
  EXPECT_EQ(box->texture->Pixel(9, 20), (Color{0, 0, 0, 0}));

  // The font has everyday letters, and rare ones of the content. All others are shown as a box.
  const auto font = assets::Load<Font>("Font/a.ttf");
  ASSERT_TRUE(font);
  // The limit of 4 MiB fails if the whole font is packed instead of the chosen letters.
  EXPECT_LT(font->bytes().size(), 4u << 20);
  const auto look = [&](char32_t letter) { return font->GlyphOf(letter, 40, false).box.width; };
  EXPECT_GT(look(U'酒'), 30);
  EXPECT_GT(look(U'龘'), 30);
  // The letter 龘 stands in Data/note.txt, but 龖 is nowhere in the content. It must be as wide as
  // U+20000, which is not there either.
  EXPECT_EQ(look(U'龖'), look(U'\U00020000'));

  const auto table = assets::Load<TextAsset>("Config/TestTable.bytes");
  ASSERT_TRUE(table);
  QV::UBinder binder;
  const auto rows = data::ReadRecord<Array<std::shared_ptr<TestTable>>>(table->bytes, "table", &binder);
  ASSERT_EQ(rows.size(), 2u);
  EXPECT_EQ(rows[1]->name, std::nullopt);
  EXPECT_EQ(rows[0]->name, "绷带");

  // The list names each bundle and its dependencies, by the digests of their paths.
  const std::string &list = files.at("AssetBundles/dep.all"), &text = files.at("AssetBundles/dep.txt");
  const std::string empty = assets::BundleName("Assets/Main/AB/Prefabs/Empty");
  // The length is given because the text contains zero bytes; without it the string would end at
  // the first of them.
  EXPECT_TRUE(list.starts_with(std::string("ABDB\6\0\0\0\x2b", 9)));
  EXPECT_THAT(text, testing::StartsWith("ABDT\r\nAtlas/UI\n"));
  EXPECT_THAT(text, testing::HasSubstr("assets\\main\\ab\\prefabs\\box\n"));
  EXPECT_THAT(text, testing::HasSubstr("\n2\n1\n" + empty + "\n\n"));

  // Slow conversions are reused, unless the asset was damaged or the colours have changed.
  const auto bundle = [](const char* path) {
    return "AssetBundles/" + assets::BundleName("Assets/Main/AB/" + std::string(path));
  };
  // The source has not changed, only the packed sound is damaged. The packer has to notice this
  // and convert it again, until all files are as they were.
  WriteFile(folder + "/first/" + bundle("Audio/beep.wav"), "cut");
  ASSERT_TRUE(Pack("first"));
  EXPECT_EQ(Files("first"), files);
  // The atlas itself stays the same. Its bundle must still change, since its colours come from the
  // style sheet.
  Put("colors.css", ".red { color: #00ff00 }");
  ASSERT_TRUE(Pack("first"));
  EXPECT_NE(Files("first").at(bundle("Atlas/UI")), files.at(bundle("Atlas/UI")));

  fs::remove(folder + "/content/Audio/beep.sound.json");
  ASSERT_TRUE(Pack("first"));
  // The packed sound goes with its source. Exactly one file less means that nothing else was
  // dropped or left over.
  EXPECT_EQ(Files("first").size(), files.size() - 1);

  // A missing source is an error if others need it, even while its packed asset is still there.
  fs::remove(folder + "/content/Prefabs/Empty.template.json");
  EXPECT_FALSE(Pack("first"));
  EXPECT_THAT(errors, testing::HasSubstr("There is no asset Prefabs/Empty"));
}

// One source ends up in four places: its skills in the role data, its values in EnemyTable, its
// name in CharacterTable and its body in a template of its own. It gives only the name 老鼠, so the
// packer must find the number 1001 for it and use the same one in the role data and the table.
TEST_F(PackTest, SpreadsAnEnemyOverTheFilesOfAll) {
  PutEnemy(kEnemy);
  ASSERT_TRUE(Pack("data")) << errors;
  const auto files = Files("data");
  QV::UBinder binder;
  const auto roles =
      data::ReadRecord<std::shared_ptr<QV::CharacterConfig>>(files.at("Data/role.gdata"), "role", &binder);
  // The role data also has a source written by hand. Adding the enemies must keep what stands
  // there.
  EXPECT_EQ(roles->player.chainsRange, 5);
  const auto rat = roles->enemy.data[1001];
  ASSERT_TRUE(rat && rat->skills.size() == 1);
  EXPECT_EQ(rat->skills[0]->roleState, QV::ERoleState::技能1);
  EXPECT_EQ(rat->skills[0]->attackRangeA, 3);
  EXPECT_EQ(rat->skills[0]->hitRange, 2);  // the default of a new attack
  const auto table = assets::Load<TextAsset>("Config/ConfigData/EnemyTable.bytes"),
             called = assets::Load<TextAsset>("Config/ConfigData/CharacterTable.bytes");
  ASSERT_TRUE(table && called);
  const auto rows = data::ReadRecord<Array<std::shared_ptr<EnemyTable>>>(table->bytes, "table", &binder);
  ASSERT_EQ(rows.size(), 1u);
  EXPECT_EQ(rows[0]->id, 1001u);
  EXPECT_EQ(rows[0]->blood, 30u);
  const auto names =
      data::ReadRecord<Array<std::shared_ptr<CharacterTable>>>(called->bytes, "table", &binder);
  EXPECT_EQ(names.at(0)->characterName, "老鼠");
  const auto character = assets::Load<Template>("Prefabs/Characters/Enemy/老鼠");
  // The template is the shared one of all enemies plus what this enemy changes: it gains the Enemy
  // component with the right id, and the head moves to the height 2.
  ASSERT_TRUE(character && character->prototype()->Get<QV::Enemy>());
  EXPECT_EQ(character->prototype()->Get<QV::Enemy>()->enemyId, QV::EEnemyId::老鼠);
  EXPECT_EQ(character->prototype()->Find("Head")->localPosition().y, 2);
}

TEST_F(PackTest, FindsWhereNobodyCanWalkInRooms) {
  // Packs the room with a wall at the given place, written as JSON, and returns the cells saved as
  // blocked. Four objects mark the borders: x from 0 to 6 and y from 0 to 3. The collider with an
  // EventObstacle must not appear in the result, although it has the tag Map like the wall.
  const auto blocked = [this](const std::string& wallAt) {
    Put("Prefabs/Map/酒馆.template.json", R"({"children": [{"TileGrid": {"cellSize": [1, 1]}},
        {"ObjectCharacter": {"objectId": "边界左"}}, {"position": [6, 0], "ObjectCharacter": {"objectId": "边界右"}},
        {"ObjectCharacter": {"objectId": "边界下"}}, {"position": [0, 3], "ObjectCharacter": {"objectId": "边界上"}},
        {"tag": "Map", "position": [2, 1], "EventObstacle": {"missionIds": [1]}, "BoxCollider": {}},
        {"scale": 2, "children": [{"tag": "Map", "position": )" +
                                              wallAt + R"(, "BoxCollider": {"size": [0.5, 0.5]}}]}]})");
    EXPECT_TRUE(Pack("data")) << errors;
    const auto cells = data::ReadRecord<std::shared_ptr<QV::MapCell>>(
        Files("data").at("Data/Map/Obstacle/酒馆.gdata"), "cells");
    return std::vector(cells->data.begin(), cells->data.end());
  };
  // The parent doubles both place and size: a wall of 0.5 at (1.5, 0.5) becomes one of 1 by 1
  // around (3, 1).
  EXPECT_EQ(blocked("[1.5, 0.5]"), (std::vector<QV::SVector3Int>{{3, 1, 0}}));
  // Doubled, this wall lies around (5.5, 2), between the whole numbers, and must still block a
  // single cell.
  EXPECT_EQ(blocked("[2.75, 1]"), (std::vector<QV::SVector3Int>{{5, 2, 0}}));

  Put("Config/ConfigData/MapTable.bytes.json", R"([["id"], [131]])");
  // People can stand beside a turned wall and within an outline, but not in a wall. Enemies fight as far as the room's
  // corners. The door may be in the room on which this one is based.
  Put("Prefabs/Map/酒馆.template.json", R"({"template": "Prefabs/Tavern"})");
  // Packs the room with a wall 0.5 thick and 8 long, turned around its middle at (2, 0), while the
  // door stands at the origin. The outline repeats its first point at the end, which closes it.
  const auto pack = [this](const std::string& rotation, const std::string& battleRange) {
    Put("Data/Map/map.gdata.json",
        R"({"class": "QV.MapData", "data": {"酒馆": {"mapId": "酒馆", "enemy": {"battleRange": )" +
            battleRange +
            R"(}, "door": {"doorList": [{"index": 1, "doorId": "酒馆门", "nextDoorIndex": 1, "mapId": "酒馆"}]}}}})");
    Put("Prefabs/Tavern.template.json",
        R"({"children": [{"DoorCharacter": {"doorId": "酒馆门"}},
        {"tag": "Map", "EdgeCollider": {"points": [[-9, 9], [-9, -9], [9, -9], [9, 9], [-9, 9]]}},
        {"tag": "Map", "position": [2, 0], "rotation": [0, 0, )" +
            rotation + R"(], "BoxCollider": {"size": [0.5, 8]}}]})");
    return Pack("data");
  };
  // At 45 degrees the middle line of the wall passes the door at a distance of 2 * 0.71 = 1.41,
  // far more than half its thickness. An upright box around the turned wall would reach from about
  // -1 to 5 and cover the door, so the turned shape itself has to be tested.
  EXPECT_TRUE(pack("45", "13")) << errors;
  // At 90 degrees the wall lies along the x axis from -2 to 6 and covers the origin.
  EXPECT_FALSE(pack("90", "13"));
  EXPECT_THAT(errors, testing::HasSubstr("the place is in a wall"));
  // The corner (9, 9) is the root of 162, about 12.73, away from the origin. Rounded up, this
  // makes 13 the smallest range that is accepted.
  EXPECT_FALSE(pack("45", "12"));
  EXPECT_THAT(errors, testing::HasSubstr("it must be at least 13"));
}

TEST_F(PackTest, CompletesRigsFromTheirBase) {
  // With 5 views, a motion also serves the numbers that lie 100, 200, 300 and 400 above it, unless
  // these have a clip of their own. So 1 reaches up to 401, while 501 is outside and needs its own
  // entry.
  Put("person.rig.json", R"({"frameRate": 12, "start": "stand", "views": 5,
      "play": {"EMotion": {"1": "stand", "9": "kneel", "501": "kneel"}},
      "clips": {"stand": {"frames": 30, "loop": true, "events": [{"frame": 3, "call": "MotionEnd"}],
                          "tracks": [{"of": "", "field": "angle", "keys": [[0, 1]]},
                                     {"of": "", "field": "scale", "keys": [[0, [2, 2]]]}]},
                "kneel": {"frames": 2}}})");
  // The rig changes only what it names: 9 gets another clip, and 301 leaves the views of motion 1.
  // The start, motion 501 and the clip stand come from the base.
  Put("hero.rig.json", R"({"base": "person",
      "play": {"EMotion": {"9": "rescue", "301": "lower"}},
      "clips": {"rescue": {"frames": 7},
                "lower": {"like": "stand", "frames": 5, "tracks": [{"of": "", "field": "angle", "keys": [[0, 4]]}]}}})");
  ASSERT_TRUE(Pack("data")) << errors;
  const auto hero = assets::Load<Rig>("hero");
  ASSERT_TRUE(hero);
  EXPECT_EQ(hero->start, "stand");
  const auto& motions = hero->play["EMotion"];
  // 209 shows the order of the steps: the base and the hero are merged first and the views are
  // filled in afterwards, or 209 would still lead to the base's kneel. 301 shows that filling in
  // does not overwrite an entry.
  for (const auto& [motion, clip] : {std::pair{"1", "stand"},
                                     {"401", "stand"},
                                     {"301", "lower"},
                                     {"9", "rescue"},
                                     {"209", "rescue"},
                                     {"501", "kneel"}})
    EXPECT_EQ(*motions.find(motion), clip) << motion;
  // A clip that is like another keeps what it does not name: here the loop, the event and the
  // scale track. A track with the same object and field replaces the old one, so there are still
  // two and not three.
  const AnimationClip& lower = hero->clips["lower"];
  EXPECT_TRUE(lower.loop && lower.events.size() == 1 && lower.tracks.size() == 2);
  EXPECT_EQ(lower.frames, 5);
  EXPECT_EQ(lower.tracks[0].keys[0].value.As<float>(), 4);
  // This rig has no base any more, so there is nowhere to look for b.
  Put("hero.rig.json", R"({"clips": {"a": {"like": "b"}}})");
  EXPECT_FALSE(Pack("data"));
  EXPECT_THAT(errors, testing::HasSubstr("clips.a: there is no clip b to be like"));
}

// All five mistakes are packed at once, so the packer must go on after the first one and report
// the others, too. Each message gives the file and, where it can, the place within it and the
// likely spelling.
TEST_F(PackTest, StopsAtMistakesAndSaysWhere) {
  Put("a.template.json", R"({"children": [{"name": "x", "Label": {"txt": "a"}}]})");
  Put("b.svg", "<svg");
  Put("c.sound.json", R"({"layers": [{"notes": ["H4"]}]})");
  Put("d.template.json", R"({"UISetUp": {}})");
  Put("e.rig.json", R"({"start": "a", "clips": {"a": {"frames": 7, "events": [
      {"frame": 1, "call": "AttackEdn"}, {"frame": 8, "call": "AttackEnd"}]}}})");
  EXPECT_FALSE(Pack("data"));
  for (const char* error : {"/a.template.json: x/Label: there is no txt in Label: is it text?",
                            "b.svg: ", "c.sound.json: there is no note H4",
                            "/d.template.json: UISetUp.vSync: expected a reference to Toggle",
                            "/e.rig.json: clips.a.events: no component has the operation AttackEdn",
                            "/e.rig.json: clips.a.events: the clip ends before AttackEnd"})
    EXPECT_THAT(errors, testing::HasSubstr(error));
}

TEST_F(PackTest, StopsAtEnemiesThatCouldNotFight) {
  // The first occurrence of right in kEnemy is replaced by wrong; an empty wrong takes the piece
  // out. The error is what has to follow the path of the enemy's file. 技能0 is no state at all,
  // whereas 技能2 is one that the plain class QV.Enemy does not handle.
  const struct {
    const char *right, *wrong, *error;
  } cases[] = {
      {"blood", "blod", "EnemyTable: there is no blod in EnemyTable: is it blood?"},
      {"\"name\": \"老鼠\", ", "", "expected its name"},
      {"EnemyLevelTable", "EnemyLevelTabel", "an enemy has no EnemyLevelTabel: is it EnemyLevelTable?"},
      {"attackRangeA", "atackRangeA",
       "skills.技能1: there is no atackRangeA in QV.EnemySkill: is it attackRangeA?"},
      {"技能1", "技能0", "skills.技能0.roleState: expected QV.ERoleState, not \"技能0\""},
      {"技能1", "技能2", "skills.技能2: QV.Enemy has only the states of any Enemy"},
      {"扇形", "圆形", "skills.技能1.attackRangeType: expected"},
      {", \"attackRangeType\": \"扇形\"", "", "skills.技能1: expected attackRangeType"},
      {"\"attackRangeA\": 3, ", "", "skills.技能1: expected attackRangeA"},
      {"\"moveSpeed\": 2, ", "", "EnemyTable: expected moveSpeed"},
      {"attackDistance\": 2", "attackDistance\": 0", "aiSetting: expected attackDistance"},
      {", \"blood\": 30", "", "EnemyTable: expected blood"},
      {"\"CircleCollider\": {},", "", "model: expected a collider"},
      {"\"character\": {", "\"character\": {\"Player\": {}, ", "character: Player is no Enemy"},
      {"技能1", "203", "skills.203: the class QV.Enemy has no such state"},
      {"Animation/rat", "Animation/cat", "model: Animator.rig: there is no asset Animation/cat"},
  };
  for (const auto& c : cases) {
    errors.clear();
    std::string enemy = kEnemy;
    // If kEnemy no longer contains the piece, find returns npos and replace throws, so a case
    // cannot pass by changing nothing.
    enemy.replace(enemy.find(c.right), std::strlen(c.right), c.wrong);
    PutEnemy(enemy);
    EXPECT_FALSE(Pack("data"));
    EXPECT_THAT(errors, testing::HasSubstr(std::string("/Enemies/老鼠.enemy.json: ") + c.error));
  }
  // The enemy needs a clip for EMotion 41, and that clip must call what its kind of enemy waits
  // for: AttackEnd for Enemy, AttackHit for Spider. Each case has a rig of its own name, so the
  // rat's valid one stays out of it.
  const struct {
    const char *kind, *rig, *motions, *error;
  } clips[] = {
      {"Enemy", "Animation/dog", R"({"1": "a"})", "the rig Animation/dog has no clip for EMotion 41"},
      {"Enemy", "Animation/cow", R"({"1": "a", "41": "a"})", "clip for EMotion 41 never calls AttackEnd"},
      {"Spider", "Animation/fly", R"({"1": "a", "41": "a"})", "clip for EMotion 41 never calls AttackHit"},
  };
  for (const auto& c : clips) {
    errors.clear();
    std::string enemy = kEnemy;
    // 13 is the length of Animation/rat.
    enemy.replace(enemy.find("Animation/rat"), 13, c.rig);
    // The first "children" of the text is in the part character, so the component is put there,
    // onto the enemy itself.
    PutEnemy(enemy.insert(enemy.find("\"children\""), "\"" + std::string(c.kind) + "\": {}, "));
    Put(std::string(c.rig) + ".rig.json",
        std::string(R"({"start": "a", "clips": {"a": {}}, "play": {"EMotion": )") + c.motions + "}}");
    EXPECT_FALSE(Pack("data"));
    EXPECT_THAT(errors, testing::HasSubstr(c.error));
  }
  errors.clear();
  // The valid enemy comes back, so that the errors that follow can only be about the map.
  PutEnemy(kEnemy);
  Put("Prefabs/Map/酒馆.template.json", "{}");
  Put("Data/Map/map.gdata.json",
      R"({"class": "QV.MapData", "data": {"酒馆": {"mapId": "酒馆", "enemy": {"movePoints": [{"enemyId": "剑鱼"}]}}}})");
  EXPECT_FALSE(Pack("data"));
  EXPECT_THAT(errors, testing::HasSubstr("map.gdata.json: data.酒馆.enemy.movePoints[0].enemyId: there is no "
                                         "Enemies/剑鱼.enemy.json with a model"));
  Put("Data/Map/map.gdata.json",
      R"({"class": "QV.MapData", "data": {"酒馆": {"mapId": "酒馆", "resource": {"points": [{"resourceId": "资源1"}, {"resourceId": "资源1"}]}}}})");
  EXPECT_FALSE(Pack("data"));
  EXPECT_THAT(errors, testing::HasSubstr("there is another 资源1"));
  // The room has no wall itself, but its base has one of 2 by 2 around the origin. A point without
  // a position is at the origin, too, so the enemy would stand in the wall.
  Put("Prefabs/Map/酒馆.template.json", R"({"template": "Prefabs/Map/码头"})");  // has its walls
  Put("Prefabs/Map/码头.template.json", R"({"children": [{"tag": "Map", "BoxCollider": {"size": [2, 2]}}]})");
  Put("Data/Map/map.gdata.json",
      R"({"class": "QV.MapData", "data": {"酒馆": {"mapId": "酒馆", "enemy": {"movePoints": [{"enemyId": "老鼠"}]}}}})");
  EXPECT_FALSE(Pack("data"));
  EXPECT_THAT(errors, testing::HasSubstr("the place is in a wall"));
}

TEST_F(PackTest, StopsAtNamesThatLeadNowhere) {
  // A small story whose parts all refer to each other: the task plays the movie, the movie shows
  // dialogue 1, mission 1000 leads to 1001, and item 70 is an ornament because OrnamentTable has
  // its id. In DialogTable, 0 goes on to the next index and -1 ends the talk. Texts 2 and 3 are
  // equal in both languages, which is allowed.
  const std::map<std::string, std::string> story{
      {"Config/DialogTable.bytes.json",
       R"([["id", "index", "characterId", "text", "nextOperationType"], [1, 1, 101, "你好", 0], [2, 2, 101, "再见", -1]])"},
      {"Config/DialogOptionTable.bytes.json",
       R"([["id", "dialogIdPre", "dialogIdNext", "text", "chapterCondition"], [7, "2", "0", "再见", "9"]])"},
      {"Config/ItemTable.bytes.json", R"([["id", "name"], [70, "你好"]])"},
      {"Config/OrnamentTable.bytes.json", R"([["id", "ke"], [70, 2]])"},
      {"texts.json", R"([[1, "", "你好", "Hello"], [2, "", "再见", "Bye"], [3, "", "再见", "Bye"]])"},
      {"Data/Movies/talk.gmov.json",
       R"({"class": "QV.EventData", "events": [{"class": "DialogOperation", "dialogId": 1, "characterId": 101}]})"},
      {"Data/Tasks/flow.gtsk.json",
       R"({"class": "QV.FlowData", "flow": [{"id": 1, "taskType": "互动"}], "task": {"1": {"flowId": 1, "tasks": [
           {"class": "QV.NormalTask", "tid": 10, "next": [10], "fixedMov": {"eventName": "talk"}}]}}})"},
      {"Data/Tasks/mission.gtsk.json",
       R"({"class": "QV.MissionData", "group": [{"id": 1, "name": "", "missionType": "主线"}], "mission": {"1": {"missionGroupId": 1, "missionList": [
           {"id": 1000, "groupId": 1, "finishList": [{"next": [1001], "rewardList": [{"type": "物品", "itemId": 70, "itemType": "饰品", "value": 1}]}]},
           {"id": 1001, "groupId": 1, "finishList": [{"conditionList": [{"type": "单NPC对话", "dialogType": "对话", "dialogOrOptionId": 2}], "fixedMov": {"eventName": "talk"}}]}]}}})"},
      {"Data/npc.gdata.json",
       R"({"class": "QV.DropConfig", "weight": 1, "dropItems": [{"itemId": 70, "num": 1, "itemType": "饰品"}]})"},
      {"Prefabs/Sign.template.json", R"({"Label": {}, "LocalizationLabel": {"key": 1}})"},
      {"Lua/LuaMain.lua.txt", "\npatch(\"QV.Player\", \"UpdateLevel\", print)"},
  };
  for (const auto& [file, text] : story) Put(file, text);
  // The story has to pack without mistakes first, or the cases below could fail for a reason other
  // than their own.
  ASSERT_TRUE(Pack("data")) << errors;
  // Each case replaces the first occurrence of right in one file. Those with stops = false must
  // still pack and only leave a warning in the log.
  const struct {
    const char *file, *right, *wrong, *error;
    bool stops = true;  // false for what may be meant so
  } cases[] = {
      {"Config/DialogTable.bytes.json", "\"再见\", -1", "\"再见\", 0",
       "row 2.nextOperationType: 0 means the line with the index 3"},
      {"Config/DialogTable.bytes.json", "\"你好\", 0", "\"你好\", -1", "row 2: nobody says it", false},
      {"Config/DialogTable.bytes.json", "101, \"再见\"", "950, \"再见\"",
       "row 2.characterId: there is no character 950"},
      {"Config/DialogTable.bytes.json", "你好", "您好", "row 1.text: texts.json has no text 您好"},
      {"Config/DialogOptionTable.bytes.json", "\"0\"", "\"99\"",
       "row 7.dialogIdNext: DialogTable has no id 99"},
      {"Config/DialogOptionTable.bytes.json", "\"2\"", "\"1,2\"",
       "row 7.dialogIdPre: DialogTable has no id 1,2"},
      {"Config/DialogOptionTable.bytes.json", "\"9\"", "\"\"", "row 7.chapterCondition: expected \"9\""},
      {"Config/OrnamentTable.bytes.json", "[70", "[71", "row 71.id: ItemTable has no id 71"},
      {"Config/ItemTable.bytes.json", "[70, \"你好\"]", "[70, \"你好\"], [71, \"你好\"]",
       "row 71: no table tells of what kind it is"},
      {"Config/OrnamentTable.bytes.json", "[70, 2]", "[70, 2], [70, 3]", "row 70.id: there is another 70"},
      {"texts.json", "你好", "再见", "another row has the same Chinese and other English"},
      {"texts.json", ", \"Hello\"", "", "expected id, note, Chinese and English, not [1,"},
      {"texts.json", "Hello", "Hello {0}", "one language lacks a {…} or [key] of the other: [1,"},
      {"Data/Movies/talk.gmov.json", "\"dialogId\": 1", "\"dialogId\": 4",
       "events[0].dialogId: DialogTable has no id 4"},
      {"Data/Movies/talk.gmov.json", "\"dialogId\": 1, ", "", "events[0].dialogId: expected one, for 对白"},
      {"Data/Movies/talk.gmov.json", "}]", "}, {\"class\": \"CameraOperation\", \"MoveTime\": 1}]",
       "events[1].MovePosition: expected one, for 移动到位置"},
      {"Data/Tasks/flow.gtsk.json", "\"tid\": 10,",
       "\"tid\": 11, \"evt\": {\"characterId\": 101}}, {\"tid\": 10, \"evt\": {\"characterId\": 101},",
       "tasks 11 and 10 can wait for the same person with the same weight", false},
      {"Data/Tasks/flow.gtsk.json", "[10]", "[11]", "task.1.tasks[0].next: Task has no tid 11"},
      {"Data/Tasks/flow.gtsk.json", "talk", "tlak",
       "tasks[0].fixedMov.eventName: there is no Data/Movies/tlak.gmov"},
      {"Data/Tasks/mission.gtsk.json", "[1001]", "[1002]",
       "1000 leads to 1002, which is no mission of this group"},
      {"Data/Tasks/mission.gtsk.json", "\"next\": [1001], ", "", "mission 1001 never begins", false},
      {"Data/Tasks/mission.gtsk.json", "主线", "互动", "only those of 主线 and 支线 follow one another"},
      {"Data/Tasks/mission.gtsk.json", "\"id\": 1001", "\"id\": 2001",
       "mission 2001 has no number of its group, which is 1"},
      {"Data/Tasks/mission.gtsk.json", "{\"next\"",
       "{\"conditionList\": [{\"type\": \"击杀全部怪物\"}], \"next\"",
       "mission 1001 needs a talk that task 10 can have before it, and only once"},
      {"Data/Movies/talk.gmov.json", "\"dialogId\": 1", "\"dialogId\": 1, \"Delay\": 1",
       "it needs \"wait\": true"},
      {"Data/Movies/talk.gmov.json", "\"dialogId\": 1", "\"dialogId\": 1, \"wait\": true, \"Delay\": 91",
       "events[0].Delay: nobody can save for so long"},
      {"Data/Tasks/mission.gtsk.json", "\"itemId\": 70", "\"itemId\": 71",
       "rewardList[0].itemId: ItemTable has no id 71"},
      {"Data/npc.gdata.json", "\"饰品\"", "\"材料\"", "dropItems[0].itemType: expected 饰品, not 材料"},
      {"Data/npc.gdata.json", "\"weight\": 1, ", "\"weight\": 0, ", "weight: without any it never falls"},
      {"Prefabs/Sign.template.json", "\"key\": 1", "\"key\": 9",
       "LocalizationLabel.key: texts.json has no text 9"},
      {"Lua/LuaMain.lua.txt", "UpdateLevel", "UpdateLevl",
       "line 2: there is no operation UpdateLevl in QV.Player: is it UpdateLevel?"},
      {"Lua/LuaMain.lua.txt", "print)", "print", "line 2: ')' expected near <eof>"},
  };
  for (const auto& c : cases) {
    errors.clear();
    std::string wrong = story.at(c.file);
    Put(c.file, wrong.replace(wrong.find(c.right), std::strlen(c.right), c.wrong));
    EXPECT_EQ(Pack("data"), !c.stops) << c.error;
    EXPECT_THAT(errors, testing::AllOf(testing::HasSubstr(c.file), testing::HasSubstr(c.error)));
    // Puts the valid file back, so that the next case has just its own mistake.
    Put(c.file, story.at(c.file));
  }
  // Two talks with the same weight, of which only one can be possible.
  for (const auto& [one, other] : {
           // In each pair the conditions exclude each other: opposite values of needed, at least 5
           // against less than 5, and two missions in a row. Mission 1001 follows 1000, so it
           // cannot be completed while 1000 is not.
           std::pair{R"("小游戏", "miniGameType": "狙击", "needed": true)",
                     R"("小游戏", "miniGameType": "狙击", "needed": false)"},
           {R"("好感度", "npcId": "比陶", "eOperator": "大于等于", "haoGanDu": 5)",
            R"("好感度", "npcId": "比陶", "eOperator": "小于", "haoGanDu": 5)"},
           {R"("完成任务", "missionId": 1001, "needed": true)",
            R"("完成任务", "missionId": 1000, "needed": false)"},
       }) {
    std::string flow = story.at("Data/Tasks/flow.gtsk.json");
    // The text stops in the middle of a condition. One half of the pair completes it, and the "}]"
    // added below closes the condition and its list.
    const std::string when = R"("evt": {"characterId": 101}, "conditionList": [{"eCountOperation": )";
    flow.insert(flow.find("\"next\""), when + other + "}], ");
    // Task 11 is put before task 10 and waits for the same person, 101. Without the conditions
    // this is the case that brings the warning above.
    flow.insert(flow.find("{\"class\": \"QV.NormalTask\""),
                R"({"class": "QV.NormalTask", "tid": 11, )" + when + one + "}]}, ");
    Put("Data/Tasks/flow.gtsk.json", flow);
    errors.clear();
    EXPECT_TRUE(Pack("data"));
    // The result of Pack is not enough here, since a warning does not stop it. The log must be
    // empty as well.
    EXPECT_EQ(errors, "") << one;
  }
}
