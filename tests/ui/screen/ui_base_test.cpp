/*
 * Tests how a screen moves its focus between cells and uses them, by keys, pad, stick and mouse.
 * Menu is a bare screen that records the cells it is told to use; UIBaseTest builds its layout
 * from JSON text, opens it and reads the focus back by cell name. Open has to come first in a
 * test, since Go and the cell lookup work on the menu it sets. Some tests call the menu directly,
 * others send input and run frames. The last two check option lists and stacked rows.
 */
#include "ui/screen/ui_base.h"

#include "data/enums/bearing.h"
#include "data/enums/screens.h"
#include "engine/ui/bars.h"
#include "engine/ui/controls.h"
#include "engine/ui/label.h"
#include "engine/ui/picture.h"
#include "tests/ui/screen/screens.h"
#include "ui/screen/ui_option.h"

using namespace QV;

namespace testscreens {

// A screen whose cells are named after their column and row: "10" is the second cell of the first row.
struct Menu : UIBase {
  RECORD(Menu)
  std::string used;
  // The space after each name keeps the uses apart, so the string shows both their order and their
  // number: "00 00 10 " means 00 twice, then 10.
  void Trigger(Object* obj) override {
    PATCHABLE(Menu::Trigger, obj);
    used += obj->name + " ";
  }
  // Gives "" when no cell has the focus, as after the focused cell is destroyed.
  std::string focus() const { return nowUIInteractive ? nowUIInteractive->object().name : ""; }
};
REGISTER(Menu)

struct UIBaseTest : ScreensTest {
  Menu* menu = nullptr;

  // `cells` is the inside of a JSON array, so callers put the commas between cells themselves.
  void Open(const std::string& cells) {
    Put("UIMenu", R"({"layer": "UI", "Menu": {"FormMode": "Fix"}, "children": [)" + cells + "]}");
    menu = Start().Open<Menu>(UIName::UIMenu);
    ASSERT_TRUE(menu);
    Frame();
  }
  // `more` lands inside UIInteractive and `about` beside it in the cell, so both must begin with a
  // comma. Cell(2, 1) is named "21" and stands at [400, -100]: columns go right by 200, rows go
  // down by 100. The names stay unambiguous while both numbers have one digit.
  static std::string Cell(int x, int y, const std::string& more = "", const std::string& about = "") {
    const std::string column = std::to_string(x), row = std::to_string(y);
    return R"({"name": ")" + column + row + R"(", "position": [)" + std::to_string(200 * x) + ", " +
           std::to_string(-100 * y) + R"(], "SpriteWidget": {}, "UIInteractive": {"x": )" + column +
           R"(, "y": )" + row + more + "}" + about + "}";
  }
  // Hands the direction straight to the menu, past the input devices, so one call is one step and
  // no frame has to run.
  std::string Go(EDirection direction) {
    menu->HandleUIInteractive(direction);
    return menu->focus();
  }
  Object* operator[](const char* cell) { return menu->object().Child(cell); }
};

}  // namespace testscreens
using namespace testscreens;

TEST_F(UIBaseTest, FocusGoesToTheNextCell) {
  // 00 10 20        20 is hidden
  // 01    21
  // 02*             the first focus
  Open(Cell(0, 0) + "," + Cell(1, 0) + "," + Cell(2, 0, "", R"(, "active": false)") + "," + Cell(0, 1) + "," +
       Cell(2, 1, R"(, "left": "../02")") + "," + Cell(0, 2, R"(, "defaultFocus": true)"));
  EXPECT_EQ(menu->focus(), "02");
  using enum EDirection;
  struct Step {
    EDirection direction;
    const char* expected;
  };
  // Each step starts from the cell where the one before ended, so the order of the rows matters.
  for (const Step& step : std::initializer_list<Step>{
           {向下, "02"},  // there is no row below
           {向上, "01"},
           {向右, "10"},  // the nearest column; nothing in this row, so the one above
           {向右, "10"},  // 20 is hidden
           {向下, "01"},  // the row below, to the left
           {上右, "01"},
       })
    EXPECT_EQ(Go(step.direction), step.expected);
  EXPECT_FALSE(menu->SwitchToUIInteractive(2, 0));
  EXPECT_FALSE(menu->SwitchToUIInteractive(7, 7));
  EXPECT_TRUE(menu->SwitchToUIInteractive(2, 1));
  EXPECT_EQ(Go(向左), "02");  // set by the cell's `left`

  menu->nowUIInteractive->Use();
  EXPECT_EQ(menu->used, "02 ");
  // The focused cell disappears. A move must then cope with having no cell to start from, and an
  // empty list given to InteractiveUIInit must not be reported as an error.
  Destroy((*this)["02"]);
  EXPECT_EQ(Go(向上), "");
  menu->InteractiveUIInit({}, true);
  EXPECT_EQ(errors, "");
}

TEST_F(UIBaseTest, HeldDirectionsRepeat) {
  std::string column;
  // A run moves the focus three times, from 00 to 03, so nine rows never stop the repeat at the
  // end of the column.
  for (int y = 0; y < 9; ++y) column += (y ? "," : "") + Cell(0, y);
  Open(column);
  struct Held {
    const char* control;
    float way;                // of the stick
    // Counted from 1, the first frame after the press. Each repeat comes 16 frames after the move
    // before it: 1, 17, 33. With the stick at 0.7 the first move waits until frame 8, then the
    // same 16 frames follow: 24, 40.
    std::vector<int> frames;  // in which the focus moves
  };
  input::Send({.kind = InputEvent::Kind::PadAdded, .name = "Xbox", .id = 1});
  for (const Held& held : std::initializer_list<Held>{{"Down", 0, {1, 17, 33}},
                                                      {"LeftY", 1, {1, 17, 33}},
                                                      {"LeftY", 0.7f, {8, 24, 40}},
                                                      {"PadDown", 0, {1, 17, 33}}}) {
    const bool stick = held.control == std::string("LeftY");
    const auto hold = [&](bool down) {
      // Pushing the stick down is a negative LeftY, hence the minus sign. The frames are left to
      // the loop below, which counts them.
      input::Send({.kind = stick ? InputEvent::Kind::PadAxis : InputEvent::Kind::Key,
                   .name = held.control,
                   .down = down,
                   .value = down ? -held.way : 0});
    };
    menu->SwitchToUIInteractive(0, 0);
    Frame(2);
    hold(true);
    std::vector<int> moved;
    // 42 frames take in the third move of every case, at frame 40 at the latest, and end before a
    // fourth, due at 49 or later.
    for (int frame = 1; frame <= 42; ++frame) {
      const std::string before = menu->focus();
      Frame();
      if (menu->focus() != before) moved.push_back(frame);
    }
    EXPECT_EQ(moved, held.frames) << held.control;
    hold(false);
    Frame();
  }
}

TEST_F(UIBaseTest, WhoWalksWhenAScreenOpensMovesNoFocus) {
  // The key goes down before the screen is opened and stays down. 60 frames would be enough for
  // several repeats, yet the focus stays on 00 although 01 lies below it.
  input::Send({.name = "Down", .down = true});
  Open(Cell(0, 0) + "," + Cell(0, 1) + "," + Cell(1, 0) + "," + Cell(1, 1));
  Frame(60);
  EXPECT_EQ(menu->focus(), "00");
  // Down is still held here: the new press of Right works, but the old Down must not carry the
  // focus on to 11. It takes a release and a fresh press to do that.
  Send({.name = "Right", .down = true});
  Frame(60);
  EXPECT_EQ(menu->focus(), "10");
  Send({.name = "Down", .down = false});
  Send({.name = "Down", .down = true});
  EXPECT_EQ(menu->focus(), "11");
}

TEST_F(UIBaseTest, ADriftingStickDoesNotTurnTheCross) {
  Open(Cell(0, 0) + "," + Cell(1, 0) + "," + Cell(2, 0));
  menu->SwitchToUIInteractive(1, 0);
  input::Send({.kind = InputEvent::Kind::PadAdded, .name = "Xbox", .id = 1});
  // The stick leans a little to the left while the cross is pressed to the right. The focus starts
  // in the middle, so a step the wrong way would show.
  input::Send({.kind = InputEvent::Kind::PadAxis, .name = "LeftX", .value = -0.35f});
  input::Send({.name = "PadRight", .down = true});
  Frame(10);
  EXPECT_EQ(menu->focus(), "20");
}

// UIBase does all of this: the screen itself has no code for it.
TEST_F(UIBaseTest, KeysPadAndMouseWorkTheControls) {
  Open(R"({"name": "返回", "position": [-600, 0], "SpriteWidget": {}},)" +
       Cell(0, 0, "", R"(, "Toggle": {"mark": "mark"}, "children": [{"name": "mark", "SpriteWidget": {}}])") +
       "," + Cell(1, 0, "", R"(, "Slider": {"value": 0.5})") + "," + Cell(2, 0));
  // With this set, a click uses the cell besides moving the focus to it; the next test runs
  // without it.
  menu->clickUses = true;
  const Toggle& toggle = *(*this)["00"]->Get<Toggle>();
  const Slider& slider = *(*this)["10"]->Get<Slider>();
  const auto press = [](const char* control) {
    Send({.name = control, .down = true});
    Send({.name = control, .down = false});
  };
  press("F");
  EXPECT_TRUE(toggle.value());
  Click({0, 0});
  EXPECT_FALSE(toggle.value());
  input::Send({.kind = InputEvent::Kind::PadAdded, .name = "Xbox", .id = 1});
  const auto turn = [] {
    for (const float value : {1.0f, 0.0f})
      Send({.kind = InputEvent::Kind::PadAxis, .name = "RightX", .value = value});
  };
  turn();
  EXPECT_EQ(slider.value(), 0.5f);  // the slider has no focus
  Click({200, 0});
  EXPECT_EQ(menu->focus(), "10");
  turn();
  EXPECT_GT(slider.value(), 0.5f);
  Click({400, 0});
  // One entry for F and one for each click on 00, 10 and 20. Turning the stick adds none.
  EXPECT_EQ(menu->used, "00 00 10 20 ");
  EXPECT_TRUE((*this)["20"]->Child("UIFocus"));  // the frame follows the focus
  Click({-600, 0});
  EXPECT_FALSE(UIService::Instance()->IsOpened(UIName::UIMenu));
  EXPECT_EQ(errors, "");
}

TEST_F(UIBaseTest, ClicksMoveTheFocusAndDoNoMore) {
  Open(Cell(0, 0) + "," + Cell(1, 0));
  InputService::ActiveHandler(true);
  menu->FormMode = UIFormMode::InScene;  // other screens close at a right click
  Click({200, 0}, 1);
  EXPECT_EQ(menu->focus(), "00");
  Click({200, 0});
  EXPECT_EQ(menu->focus(), "10");
  EXPECT_FALSE(QVConfig::handlerActive);
  EXPECT_EQ(menu->used, "");
  // A button that is switched off ignores the click, so the focus stays on 10 until it is switched
  // on again.
  menu->ActiveButton((*this)["00"], false, true);
  Click({0, 0});
  EXPECT_EQ(menu->focus(), "10");
  menu->ActiveButton((*this)["00"], true, true);
  Click({0, 0});
  EXPECT_EQ(menu->focus(), "00");
}

TEST_F(UIBaseTest, FocusIsAlwaysSeen) {
  const std::string background = R"(, "children": [{"name": "text", "Label": {"color": "#FFFFFFCC"}},
    {"name": "bgPickOn", "active": false, "SpriteWidget": {}}])";
  Open(Cell(0, 0) + "," + Cell(1, 0, "", background));
  EXPECT_TRUE((*this)["00"]->Child("UIFocus"));  // a frame, since there is no background
  EXPECT_EQ((*this)["00"]->localScale().x, 1.03f);
  Go(EDirection::向右);
  EXPECT_FALSE((*this)["00"]->Child("UIFocus"));
  EXPECT_EQ((*this)["00"]->localScale().x, 1);
  EXPECT_TRUE((*this)["10"]->Child("bgPickOn")->activeSelf());
  const Label& text = *(*this)["10"]->Child("text")->Get<Label>();
  EXPECT_EQ(text.color, QVConfig::uiWindowNormalColor);

  menu->OnHoverOver((*this)["10"]);  // changes nothing where the focus is
  // The label began with the alpha CC, which is 204/255 = 0.8, so a 1 here means that the focus
  // colour is still in place.
  EXPECT_EQ(text.color.a, 1);
  menu->OnHoverOver((*this)["00"]);
  EXPECT_EQ((*this)["00"]->Get<Widget>()->color.a, 0.8f);
  menu->OnHoverOut((*this)["00"]);
  EXPECT_EQ((*this)["00"]->Get<Widget>()->color.a, 1);
  Go(EDirection::向左);
  EXPECT_EQ(text.color, QVConfig::uiNormalColor);
  (*this)["00"]->Get<PointerTarget>()->size = {900, 900};
  Go(EDirection::向左);
  EXPECT_LT((*this)["00"]->Child("UIFocus")->Get<Widget>()->Width(), 900);  // around the picture
}

TEST_F(UIBaseTest, ListsOfOptionsGrow) {
  Open(R"({"name": "options", "UIOption": {"itemTemplate": "item", "itemParent": "items"}, "children": [
    {"name": "items"}, {"name": "border", "SpriteWidget": {}},
    {"name": "item", "active": false, "UIInteractive": {}, "children": [{"name": "name", "Label": {}}]}]})");
  auto& options = *menu->object().Child("options")->Get<UIOption>();
  UIInteractive* first = options.CreateOption("回答");
  UIInteractive* second = options.CreateOption("长的回答吗");
  // Both places are read after the second option was added: two options lie 80 apart and centred
  // on 0.
  EXPECT_EQ(first->object().localPosition().y, 40);
  EXPECT_EQ(second->object().localPosition().y, -40);
  EXPECT_EQ(second->y, 1);
  EXPECT_EQ(options.object().Child("border")->Get<Widget>()->Size(), (Vec2{280, 180}));
  options.Clear();
  EXPECT_TRUE(options.itemParent->children().empty());
}

TEST_F(UIBaseTest, RowsStackAndShowTheirState) {
  Open(
      R"({"name": "row", "SpriteWidget": {}, "PointerTarget": {}, "children": [{"name": "focus", "SpriteWidget": {}},
    {"name": "normal", "SpriteWidget": {}}, {"name": "name", "Label": {}}]})");
  Object& row = *menu->object().Child("row");
  float total = 0;
  // A row of 50 with a gap of 10 takes 60. The middle of the first lies at -30, and `total`
  // carries the used height into the next call, which gives -90. The same row object serves for
  // both.
  for (const float y : {-30.0f, -90.0f}) {
    StackRow(row, 50, 10, total);
    EXPECT_EQ(row.localPosition().y, y);
  }
  struct Look {
    EntryLook look;
    bool focus;
    Color text;
  };
  // Focus comes first, so that the later looks have to undo it. A disabled row still shows
  // `normal` and keeps its PointerTarget enabled; its text colour sets it apart.
  for (const Look& l : {Look{EntryLook::Focus, true, QVConfig::uiWindowNormalColor},
                        Look{EntryLook::Disabled, false, QVConfig::uiDiableColor},
                        Look{EntryLook::Normal, false, QVConfig::uiNormalColor}}) {
    SetEntryLook(row, l.look);
    EXPECT_EQ(row.Child("focus")->activeSelf(), l.focus);
    EXPECT_EQ(row.Child("normal")->activeSelf(), !l.focus);
    EXPECT_TRUE(row.Get<PointerTarget>()->enabled());
    EXPECT_EQ(row.Child("name")->Get<Label>()->color, l.text);
  }
  Ref<Label> name, missing;
  // A name without a child is reported, and the other reference is still bound.
  BindChildren(row, {{"name", name}, {"nobody", missing}});
  EXPECT_TRUE(name);
  EXPECT_NE(errors.find("nobody"), std::string::npos);
}
