#include "data/enums/bearing.h"
#include "data/enums/screens.h"
#include "engine/graphics/camera.h"
#include "engine/ui/bars.h"
#include "engine/ui/label.h"
#include "tests/ui/screen/screens.h"
#include "ui/menu/row_list.h"
#include "ui/menu/ui_helper.h"
#include "ui/menu/ui_tab_no_child.h"
#include "ui/menu/ui_tab_with_child.h"

using namespace QV;

namespace testmenus {

std::string notes;

struct Panel : UITabListChild {
  RECORD(Panel)
  void Trigger(Object* obj) override { notes += "use " + obj->name + ", "; }
};
REGISTER(Panel)

struct Journal : UITabWithChild {
  Panel a, b, c;
  RECORD(Journal, a, b, c)
  void Init(const Value::List& data) override {
    UIFrame::Init(data);
    AddPanels({&a, &b, &c});
  }
};
REGISTER(Journal)

struct Page : UITabChild {
  RECORD(Page)
  void Trigger(Object* obj) override { notes += "use " + obj->name + ", "; }
};
REGISTER(Page)

struct Book : UITabWithChild {
  Page a, b;
  RECORD(Book, a, b)
  void Init(const Value::List& data) override {
    UIFrame::Init(data);
    AddPanels({&a, &b});
  }
};
REGISTER(Book)

struct MenuTest : ScreensTest {
  MenuTest() {
    notes.clear();
    Put("UIFrame", R"({"children": [{"name": "bg", "TextureWidget": {}}, {"name": "Top", "children": [
      {"name": "bg", "TextureWidget": {}}, {"name": "title", "children": [{"name": "label", "Label": {}}]}]},
      {"name": "Right"}, {"name": "Center"}, {"name": "LeftGrid"}, {"name": "RightGrid"}]})");
    Put("ChooseNum",
        R"({"layer": "UI", "children": [{"name": "Title", "Label": {}, "children": [{"name": "Num", "Label": {}}]},
      {"name": "Slider", "Slider": {}}, {"name": "Left", "position": [-100, 0], "SpriteWidget": {}},
      {"name": "Right", "position": [100, 0], "SpriteWidget": {}}]})");
  }
  static void Press(const std::string& control) {
    Send({.name = control, .down = true});
    Send({.name = control, .down = false});
  }
};

constexpr const char* kTabs = R"({"name": "tabs", "children": [{"name": "0", "SpriteWidget": {}},
  {"name": "1", "SpriteWidget": {}}, {"name": "2", "SpriteWidget": {}}]})";

}  // namespace testmenus
using namespace testmenus;

TEST_F(MenuTest, TheFrameLaysOutItsParts) {
  Put("UIMenu", R"({"layer": "UI", "UIFrame": {"FormMode": "Fix", "frameName": "地图", "sideWidths": [300],
      "centerTransArr": ["a", null, "b"], "leftGridTransArr": ["list"], "rightGridTransArr": ["other"]},
      "children": [{"name": "a"}, {"name": "b"}, {"name": "other"}, {"name": "list", "children": [
        {"name": "view", "Panel": {"clips": true}, "ScrollView": {}}]}]})");
  auto* menu = Start().Open<UIFrame>(UIName::UIMenu);
  ASSERT_TRUE(menu);
  const auto place = [&](const Ref<Object>& part) {
    const Vec3 at = menu->object().ToLocal(part->position());
    return Vec2{std::round(at.x), std::round(at.y)};
  };
  EXPECT_EQ(place(menu->topParent), (Vec2{0, 490}));
  EXPECT_EQ(place(menu->rightParent), (Vec2{300, -50}));
  EXPECT_EQ(place(menu->leftGridParent), (Vec2{-960 + 320, -60}));
  EXPECT_EQ(place(menu->rightGridParent), (Vec2{960 - 320, -60}));
  EXPECT_EQ(menu->leftGridParent->Find("list/view")->Get<engine::Panel>()->clipSize, (Vec2{640, 960}));
  EXPECT_EQ(menu->topParent->Find("title/label")->Get<Label>()->text, "[b]地图[/b]");

  menu->SwitchTab(0);
  EXPECT_EQ(place(menu->leftGridParent), (Vec2{-960 + 170, -60}));
  EXPECT_FALSE(menu->centerParent->Find("b")->activeSelf());
  menu->SwitchTab(2);
  EXPECT_EQ(place(menu->leftGridParent), (Vec2{-960 + 320, -60}));
  EXPECT_TRUE(menu->centerParent->Find("b")->activeSelf());
  EXPECT_FALSE(menu->leftGridParent->Find("list")->activeSelf());
  EXPECT_TRUE(menu->rightGridParent->Find("other")->activeSelf());
  EXPECT_EQ(errors, "");
}

TEST_F(MenuTest, TabsAndNumbersAreChosen) {
  Put("UIBag", std::string(R"({"layer": "UI", "UITabNoChild": {"FormMode": "Fix", "maxTabIndex": 1,
      "tabTrans": "tabs", "tabArr": ["tabs/0", "tabs/1", "tabs/2"], "numParent": "num"}, "children": [
      {"name": "num"}, )") +
                   kTabs + "]}");
  Put("UIGuide", R"({"UIBase": {"FormMode": "Pop", "asks": true}})");
  auto* bag = Start().Open<UITabNoChild>(UIName::UIBag);
  ASSERT_TRUE(bag);
  Frame();
  for (const auto& [control, tab] : std::initializer_list<std::pair<const char*, int>>{
           {"LeftShift", 1}, {"LeftShift", 0}, {"LeftAlt", 1}, {"LeftAlt", 0}}) {
    Press(control);
    EXPECT_EQ(bag->nowTabIndex, tab) << control;
  }
  Click({300, 490});  // this tab is not open yet
  EXPECT_EQ(bag->nowTabIndex, 0);
  Click({0, 490});
  EXPECT_EQ(bag->nowTabIndex, 1);
  UIBase* lesson = UIService::Instance()->OpenUI(UIName::UIGuide);
  Press("LeftAlt");  // the lesson is in front of the bag
  EXPECT_EQ(bag->nowTabIndex, 1);
  lesson->Close(nullptr);
  bag->tabSwitchable = false;
  Click({-300, 490});
  Press("LeftAlt");
  EXPECT_EQ(bag->nowTabIndex, 1);

  struct Case {
    int most;
    std::vector<int> up;  // after each click on "Right"
  };
  for (const Case& c : {Case{5, {2, 3, 4, 5, 5}}, Case{1, {1}}}) {
    bag->EnableNumber(c.most);
    EXPECT_EQ(bag->chooseNum, 1);
    for (const int expected : c.up) {
      Click({100, 0});
      EXPECT_EQ(bag->chooseNum, expected);
    }
  }
  bag->EnableNumber(5);
  Frame(40);
  Send({.name = "C", .down = true});
  Frame(40);  // repeats after half a second
  EXPECT_EQ(bag->chooseNum, 3);
  Press("Escape");
  EXPECT_FALSE(UIService::Instance()->IsOpened(UIName::UIBag));
  EXPECT_EQ(errors, "");
}

TEST_F(MenuTest, OnePanelIsOpen) {
  std::string panels, fields;
  for (const std::string name : {"a", "b", "c"}) {
    const std::string tab = std::to_string(name[0] - 'a');
    fields += ", \"" + name + R"(": {"labelBut": "tabs/)" + tab + R"(", "panel": ")" + name +
              R"(", "tabGrid": ")" + name +
              R"(/grid", "gridItem": "item", "scrollView": "view", "scrollBar": "bar"})";
    panels += R"({"name": ")" + name + R"(", "children": [{"name": "grid", "Grid": {}}]}, )";
  }
  Put("UIRole", R"({"layer": "UI", "Journal": {"FormMode": "Fix", "tabTrans": "tabs")" + fields +
                    R"(}, "children": [{"name": "item", "active": false, "SpriteWidget": {},
                    "children": [{"name": "name", "Label": {}}]},
                    {"name": "view", "Panel": {}, "ScrollView": {}}, {"name": "bar", "ScrollBar": {}}, )" +
                    panels + kTabs + "]}");
  auto* journal = Start().Open<Journal>(UIName::UIRole);
  ASSERT_TRUE(journal);
  Frame();
  journal->b.InitGridItem("first", 7, 0);
  journal->b.InitGridItem("second", 8, 1);
  EXPECT_EQ(journal->nowPanelIndex, 0);
  for (const auto& [control, tab] :
       std::initializer_list<std::pair<const char*, int>>{{"LeftShift", 2}, {"LeftAlt", 0}, {"LeftAlt", 1}}) {
    Press(control);
    EXPECT_EQ(journal->nowPanelIndex, tab) << control;
  }
  EXPECT_EQ(journal->a.panel->localScale().x, 0);
  EXPECT_EQ(journal->b.panel->localScale().x, 1);
  ASSERT_TRUE(journal->nowUIInteractive);
  EXPECT_EQ(journal->nowUIInteractive->id, 7u);
  journal->HandleUIInteractive(EDirection::向下);
  EXPECT_EQ(journal->nowUIInteractive->id, 8u);
  Press("F");
  EXPECT_EQ(notes, "use item, ");
  EXPECT_FALSE(journal->SwitchTab(1));
  Click({-300, 490});
  EXPECT_EQ(journal->nowPanelIndex, 0);
  EXPECT_FALSE(journal->nowUIInteractive);
  Press("Escape");
  EXPECT_TRUE(!UIService::Instance()->IsOpened(UIName::UIRole));
  EXPECT_EQ(errors, "");
}

TEST_F(MenuTest, PlacesInTheWorldHavePlacesOnTheCanvas) {
  EXPECT_EQ(UIHelper::WorldPosToUIPos({3, 4, 0}), Vec3());  // no camera
  Object* eye = World::Get().Create("Eye");
  eye->tag = "MainCamera";
  eye->SetPosition({0, 0, -10});
  eye->Add<Camera>()->size = 5.4f;
  EXPECT_NEAR(UIHelper::WorldPosToUIPos({9.6f, 0, 0}).x, 667, 0.1f);
  EXPECT_NEAR(UIHelper::WorldPosToUIPos({0, 5.4f, 0}).y, 375, 0.1f);
}

TEST_F(MenuTest, TheCellsOfTheOpenPanelHaveTheFocus) {
  Put("UIRole",
      std::string(R"({"layer": "UI", "Book": {"FormMode": "Fix", "clickUses": true, "tabTrans": "tabs",
      "a": {"labelBut": "tabs/0", "panel": "a"}, "b": {"labelBut": "tabs/1", "panel": "b"}}, "children": [
      {"name": "a", "children": [{"name": "first", "SpriteWidget": {}, "UIInteractive": {}}]},
      {"name": "b", "children": [{"name": "second", "SpriteWidget": {}, "UIInteractive": {}}]}, )") +
          kTabs + "]}");
  auto* book = Start().Open<Book>(UIName::UIRole);
  ASSERT_TRUE(book);
  Frame();
  Press("F");
  Press("LeftAlt");
  Press("F");
  Press("LeftAlt");
  Click({0, 0});  // runs only once, although the panel was opened several times
  EXPECT_EQ(notes, "use first, use second, use first, ");
  EXPECT_EQ(errors, "");
}

namespace testmenus {

struct Shop : UITabNoChild {
  RECORD(Shop)
  void PickOn(Object* obj) override {
    PATCHABLE(Shop::PickOn, obj);
    notes = obj->name;
  }
  void Trigger(Object* obj) override { notes = "used " + obj->name; }
};
REGISTER(Shop)

}  // namespace testmenus

TEST_F(MenuTest, OfALongListOnlyTheRowsInSightAreMade) {
  Put("UIBag",
      R"({"layer": "UI", "Panel": {}, "testmenus.Shop": {"FormMode": "Fix", "resetDepth": true, "hasChoosNum": false}, "children": [
      {"name": "view", "Panel": {"clips": true, "clipSize": [400, 300]}, "ScrollView": {}, "children": [
        {"name": "rows", "RowList": {"pattern": "../../row", "cellHeight": 50, "maxPerLine": 1, "pivot": [0.5, 1]}}]},
      {"name": "row", "SpriteWidget": {"width": 400, "height": 50}, "children": [{"name": "name", "Label": {}}]}]})");
  auto* shop = Start().Open<Shop>(UIName::UIBag);
  ASSERT_TRUE(shop);
  auto* rows = shop->object().Find("rows")->Get<RowList>();
  int made = 0;
  const auto fill = [&] {
    rows->Clear();
    made = 0;
    for (int i = 0; i < 500; ++i) rows->Add<UIInteractiveItem>("row" + std::to_string(i)).id = i;
    rows->Show([&](Object& row, UIInteractive&) {
      ++made;
      row.Find("name")->Get<Label>()->text = row.name;
    });
    shop->InteractiveUIInit(rows->cells, true);
    Frame();
  };
  fill();
  EXPECT_EQ(notes, "row0");
  EXPECT_LT(made, 12);
  // The list scrolls with the focus, to its end and back.
  shop->HandleUIInteractive(rows->CellOf(250));
  Frame();
  EXPECT_EQ(notes, "row250");
  const auto seen = [&](int i) {
    const float y = shop->object().ToLocal(rows->cells[i]->object().position()).y;
    return y > -150 && y < 150;
  };
  EXPECT_TRUE(seen(250));
  EXPECT_FALSE(seen(0));
  EXPECT_LT(made, 24);
  Click({0, 0});
  EXPECT_TRUE(notes != "row250" && notes.starts_with("row2")) << notes;
  shop->HandleUIInteractive(rows->CellOf(499));
  EXPECT_TRUE(seen(499));
  shop->HandleUIInteractive(rows->CellOf(250));
  EXPECT_TRUE(seen(250));
  fill();
  EXPECT_TRUE(seen(0));
  rows->cells.front()->Use();
  EXPECT_EQ(notes, "used row0");
  EXPECT_EQ(errors, "");
}
