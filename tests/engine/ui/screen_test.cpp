/*
 * Drives the screen controls through simulated pointer, key and text input and checks what they
 * report. The fixture adds widgets with pointer targets to the stage, and each target appends its
 * object's name and the event's name to one shared string. Tests give positions in layout units,
 * which Pixel turns into pixels before they reach the input or the hit test. Input takes effect as
 * frames run, so tests that send it directly call Frame before they look.
 */
#include "engine/ui/gui.h"
#include "tests/engine/ui/stage.h"

using namespace engine;
using testing::ElementsAre;

namespace {

struct Heard : Component {
  std::string notes;
  RECORD(Heard)
  void OnMessage(std::string_view name, const Value& argument) override {
    // The argument must hold an Object, since its name is read without a check.
    notes += std::string(name) + "(" + argument.As<Object*>()->name + ") ";
  }
};
REGISTER(Heard)

struct ScreenTest : testing::Test, Stage {
  std::string notes;

  PointerTarget* Target(const std::string& name, Vec2 at, int depth = 0, Object* parent = nullptr) {
    Add<SpriteWidget>(name, at, parent)->depth = depth;
    // Counts on All listing the widget just added last.
    return NotesOf(world.All<SpriteWidget>().back()->object());
  }
  PointerTarget* NotesOf(Object& object) {
    auto* target = object.Add<PointerTarget>();
    // Goes through the enumeration's own members, so a new kind of event is noted without a change
    // here.
    for (const auto& member : enumNames(PointerEvent{}).Members())
      target->On(static_cast<PointerEvent>(member.value)).Add([this, name = object.name + member.name] {
        notes += name + " ";
      });
    return target;
  }
  // Empties the notes as it returns them, so each check sees only what happened since the last
  // call.
  std::string Taken() { return std::exchange(notes, {}); }
  std::string Front(Vec2 at) {
    PointerTarget* target = pointers::FrontAt(Pixel(at));
    return target ? target->object().name : "";
  }
};

}  // namespace

TEST_F(ScreenTest, TheFrontmostTargetIsTouched) {
  auto* low = Add<Panel>("low", {});
  auto* high = Add<Panel>("high", {});
  high->depth = 2;
  // Depth 9 doesn't help it: the panel's depth counts before the widget's, and high has 2.
  PointerTarget* back = Target("back", {}, 9, &low->object());
  PointerTarget* mask = Target("mask", {}, 0, &high->object());
  PointerTarget* button = Target("button", {}, 1, &high->object());
  // Equal in panel and depth to button, so the one added later is in front.
  Target("newer", {}, 1, &high->object());
  EXPECT_EQ(Front({}), "newer");
  Destroy(&world.Find("newer")[0]);
  EXPECT_EQ(Front({}), "button");
  // A target scaled to nothing can't be hit, though it stays enabled.
  button->object().SetLocalScale({0, 0, 0});
  EXPECT_EQ(Front({}), "mask");
  mask->SetEnabled(false);
  EXPECT_EQ(Front({}), "back");
  mask->SetEnabled(true);
  // Shuts out all targets of the panel at once, though mask is enabled again.
  high->takesPointers = false;
  EXPECT_EQ(Front({}), "back");
  low->clips = true;
  // The clip area is centred and reaches 10 units to each side, so x = 8 is inside and x = 12 is
  // not.
  low->clipSize = {20, 20};
  EXPECT_EQ(Front({8, 0}), "back");
  EXPECT_EQ(Front({12, 0}), "");
  // The target's own size now counts: it reaches 2 units to each side, so x = 8 misses.
  back->size = {4, 4};
  EXPECT_EQ(Front({8, 0}), "");
}

TEST_F(ScreenTest, PointersTellWhatTheyDo) {
  Target("a", {-200, 0});
  PointerTarget* b = Target("b", {200, 0});
  Move({-200, 0});
  EXPECT_EQ(Taken(), "aHoverOver ");
  Click({-200, 0});
  EXPECT_EQ(Taken(), "aPress aRelease aClick ");
  Button({-200, 0}, true);
  // A cancelled press still gets its release, so nothing stays pressed, but no click follows.
  input::Send({.kind = InputEvent::Kind::AllCancelled});
  Frame();
  EXPECT_EQ(Taken(), "aPress aRelease ") << "a call chooses nothing";
  Button({-200, 0}, true);
  Move({200, 0});
  // The drag starts on the first move after the press. The target left behind keeps getting the
  // drag, while the one under the pointer is told of DragOver.
  EXPECT_EQ(Taken(), "aPress aDragStart aDragOut bDragOver aDrag ");
  Button({200, 0}, false);
  EXPECT_EQ(Taken(), "aRelease bDragOut aDragEnd aHoverOut ");

  auto* heard = b->object().Add<Heard>();
  // A binding with an empty argument passes the target's own object, hence OnClick(b); the second
  // passes root.
  b->bindings = {{PointerEvent::Click, heard, "OnClick", {}}, {PointerEvent::Click, heard, "Use", root}};
  int clicks = 0;
  b->clicked = [&] { ++clicks; };
  Click({200, 0});
  Click({200, 0}, 1);  // the right button chooses nothing
  EXPECT_EQ(heard->notes, "OnClick(b) Use(screens) ");
  EXPECT_EQ(clicks, 1);

  Taken();
  Button({200, 0}, true);
  // Disabled while held, it still gets the release that ends its press, but no click.
  b->SetEnabled(false);
  Button({200, 0}, false);
  EXPECT_EQ(Taken(), "bPress bRelease ");
}

TEST_F(ScreenTest, ADoubleClickHitsNothingThatItsFirstClickHasBrought) {
  PointerTarget* button = Target("button", {});
  // Lies behind button, so it is what a second click would hit once button has gone.
  Target("mask", {}, -1);
  button->clicked = [&] { button->SetEnabled(false); };
  const auto clicks = [this] {
    Taken();
    Click({5, 0});
    return notes.find("Click") != std::string::npos;
  };
  EXPECT_TRUE(clicks());
  // Each refused click starts the wait anew, so even the twentieth quick one does nothing.
  for (int more = 0; more < 20; ++more) EXPECT_FALSE(clicks()) << "he has not paused";
  Frame(20);
  EXPECT_TRUE(clicks());
  EXPECT_TRUE(clicks());  // again the same target
  button->SetEnabled(true);
  // Release comes before the click, so button is already disabled when the click is due and even
  // the first call notes none.
  button->On(PointerEvent::Release).Add([&] { button->SetEnabled(false); });
  Frame(20);
  EXPECT_FALSE(clicks());
  EXPECT_FALSE(clicks()) << "the release has brought it";
  button->SetEnabled(true);
  button->On(PointerEvent::Press).Add([&] { button->SetEnabled(false); });
  Frame(20);
  EXPECT_FALSE(clicks());
  EXPECT_FALSE(clicks()) << "the press has brought it";
  Target("neighbour", {100, 0});
  Frame(20);
  // Only 10 units from the next click, which still counts because neighbour was there before this
  // one.
  Click({45, 0});
  Taken();
  Click({55, 0});
  EXPECT_NE(notes.find("neighbourClick"), std::string::npos) << "it was there before";
  Click({0, 300});
  Target("passer-by", {0, 300});
  Click({0, 300});
  EXPECT_NE(notes.find("passer-byClick"), std::string::npos) << "the first click has hit nothing";
}

TEST_F(ScreenTest, AFingerThatWasPutDownOnAScreenIsNotFreeWhenThatCloses) {
  const auto finger = [](int id, Vec2 at) {
    input::Send({.kind = InputEvent::Kind::TouchDown, .id = id, .position = Pixel(at)});
  };
  PointerTarget* button = Target("button", {});
  finger(0, {});
  finger(1, {500, 0});
  Frame();
  EXPECT_EQ(pointers::HeldBy(0), button);
  // Finger 0 began on the button, so it stays taken until lifted, though nothing holds it now.
  // Finger 1 came down on empty space and is free.
  Destroy(&button->object());
  Frame();
  EXPECT_FALSE(pointers::HeldBy(0));
  EXPECT_FALSE(pointers::IsFree(0));
  EXPECT_TRUE(pointers::IsFree(1));
}

TEST_F(ScreenTest, WhatTheScreensLeaveFreeIsTheWorlds) {
  Object* eye = NewObject("main camera");
  eye->tag = "MainCamera";
  eye->Add<Camera>();
  Object* door = NewObject("door");
  door->SetPosition({1, 0, 13});
  // Has no widget to take a size from, so it is given one.
  door->Add<PointerTarget>()->size = {1, 1};
  const Vec2 pixel = Camera::Main()->WorldToScreen(door->position()).XY();
  // Front adds the centre through Pixel again, so the centre's pixel is subtracted first. This
  // needs one unit to be one pixel.
  EXPECT_EQ(Front(pixel - Pixel({})), "door");
  const Vec3 shown = screen->FromWorld(*Camera::Main(), door->position());
  // Placed over the door's image: a target on the screen wins over one in the world.
  Target("sign", root->ToLocal(shown).XY());
  EXPECT_EQ(Front(pixel - Pixel({})), "sign");
}

TEST_F(ScreenTest, DeveloperPanelsKeepTheMouseAndWhatIsTyped) {
  struct Panels : Component {
    int clicks = 0;
    std::string line;
    void OnGui() override {
      const gui::Window window("Test", {10, 10}, {400, 300});
      clicks += gui::Button("调试");
      gui::Command("##line", line);
    }
  };
  auto* panels = NewObject("panels")->Add<Panels>();
  // Lies under the window. On a screen of 1920 by 1080 the click at {-920, 475} is 40 pixels from
  // the left and 65 from the top, within the window's area.
  Target("below", {-900, 480});
  Frame(2);
  Move({-920, 475});
  Frame();
  // Drops the notes of the move, so that only the click is judged.
  Taken();
  Click({-920, 475});
  EXPECT_EQ(panels->clicks, 1);
  EXPECT_EQ(Taken(), "");
  Frame(2);
  input::Send({.name = "I", .down = true});
  input::Send({.kind = InputEvent::Kind::Text, .name = "i"});
  Frame();
  EXPECT_EQ(panels->line, "i");
  // While the line takes the typing, the game's queries are silent; KeyPressed still tells of the
  // key itself.
  EXPECT_FALSE(input::Pressed("I") || input::Held("I") || input::AnyPressed());
  EXPECT_TRUE(input::KeyPressed("I"));
  Destroy(panels);
  Frame(2);
  // No release was sent, so the key counts as held as soon as the panel is gone.
  EXPECT_TRUE(input::Held("I"));
  Click({-920, 475});
  EXPECT_NE(Taken(), "");
}

TEST_F(ScreenTest, GridsCloseTheGapsOfTheDestroyed) {
  auto* grid = Add<Grid>("grid", {});
  grid->maxPerLine = 2;
  std::vector<Object*> cells;
  for (const char* name : {"0", "1", "2", "3"})
    cells.push_back(&Add<SpriteWidget>(name, {}, &grid->object())->object());
  grid->Reposition();
  // Cells are 100 units apart and two fill a line, so index 3 is in the second column of the
  // second row.
  EXPECT_EQ(cells[3]->localPosition(), Vec3(100, -100));
  Destroy(cells[0]);
  // Inactive cells leave no gap either: cells 2 and 3 move up to the first two places.
  cells[1]->SetActive(false);
  grid->Reposition();
  EXPECT_EQ(cells[2]->localPosition(), Vec3(0, 0));
  EXPECT_EQ(cells[3]->localPosition(), Vec3(100, 0));
  grid->pivot = {0.5f, 0.5f};
  grid->vertical = true;
  grid->Reposition();
  // Two cells in a column span 0 to -100; centring them lifts both by 50.
  EXPECT_EQ(cells[2]->localPosition(), Vec3(0, 50));
}

TEST_F(ScreenTest, ScrollViewsFollowTheFinger) {
  auto* panel = Add<Panel>("list", {});
  panel->clips = true;
  panel->clipSize = {100, 300};
  Object* list = &panel->object();
  // Row i lies at 100 - 100 * i. Ten rows are 1000 units high and the panel shows 300, so the
  // bar's share is 0.3 and the range of scrolling is 700.
  for (int i = 0; i < 10; ++i) Target("row" + std::to_string(i), {0, 100.0f - 100 * i}, 0, list);
  auto* track = Add<SpriteWidget>("bar", {100, 0});
  track->SetSize(10, 300);
  auto* bar = track->object().Add<ScrollBar>();
  bar->track = track;
  bar->thumb = Add<SpriteWidget>("thumb", {}, &track->object());
  auto* view = list->Add<ScrollView>();
  view->verticalBar = bar;
  list->SetActive(false);  // as in a template: the fields are set before it becomes active
  Object* copy = world.Clone(*list, root, true);
  view = copy->Get<ScrollView>();
  view->ResetPosition();
  EXPECT_EQ(Front({}), "row1");
  EXPECT_FLOAT_EQ(bar->share(), 0.3f);
  int clicks = 0;
  for (auto* row : copy->InChildren<PointerTarget>()) row->clicked = [&] { ++clicks; };

  Button({}, true);
  for (float y : {50, 100, 150, 200}) Move({0, y});
  Move({0, 200});
  // Dragged up by 200, row3 moves from -200 to the centre.
  EXPECT_EQ(Front({}), "row3");
  EXPECT_NEAR(bar->value(), 200 / 700.0f, 0.001f);
  Button({0, 200}, false);
  Frame(200);
  EXPECT_GT(view->value().y, 200 / 700.0f);  // it scrolled on after the release
  // The press began on a row, but scrolling has made it a drag, so no row is clicked.
  EXPECT_EQ(clicks, 0);

  // The end is an offset of 700, which brings row8 from -700 to the centre.
  bar->SetValue(1);
  EXPECT_EQ(Front({}), "row8");
  Button({}, true);
  for (float y : {50, 100, 150, 200}) Move({0, y});
  EXPECT_NE(Front({}), "row8");
  Button({0, 200}, false);
  Frame(200);
  EXPECT_EQ(Front({}), "row8");  // it sprang back from beyond its end
  EXPECT_FLOAT_EQ(view->value().y, 1);

  Move({});
  input::Send({.kind = InputEvent::Kind::Wheel, .value = 1});
  Frame(200);
  // One step of the wheel goes back 120 of the 700 units.
  EXPECT_NEAR(view->value().y, 1 - 120 / 700.0f, 0.01f);
  // Two rows of 100 fit into 300, so the view returns to its start and the bar hides.
  for (int i = 2; i < 10; ++i) Destroy(copy->Child("row" + std::to_string(i)));
  view->UpdatePosition();
  EXPECT_EQ(Front({0, 100}), "row0");
  EXPECT_FALSE(bar->visible());

  Button({0, 100}, true);
  Button({0, 130}, false);
  EXPECT_EQ(clicks, 1);  // although it slipped: there is nothing to scroll
}

TEST_F(ScreenTest, ControlsTellTheirValues) {
  std::vector<float> values;
  auto* fill = Add<SpriteWidget>("slider", {});
  fill->object().Add<PointerTarget>();
  auto* slider = fill->object().Add<Slider>();
  slider->foreground = fill;
  slider->changed.Add([&](float value) { values.push_back(value); });
  slider->SetValue(0.5f);
  // Setting the same value again isn't reported, nor is the next one, whose second argument is
  // false.
  slider->SetValue(0.5f);
  slider->SetValue(0.25f, false);
  // On a slider 100 units wide, x = 25 is (25 + 50) / 100 = 0.75; the drag far beyond its end
  // stops at 1.
  Button({25, 0}, true);
  Move({500, 0});
  Button({500, 0}, false);
  EXPECT_THAT(values, ElementsAre(0.5f, testing::FloatNear(0.75f, 0.001f), 1));
  EXPECT_EQ(fill->fill, 1);

  auto* one = &Add<SpriteWidget>("one", {0, 200})->object();
  auto* two = &Add<SpriteWidget>("two", {0, -200})->object();
  for (Object* object : {one, two}) object->Add<Toggle>()->group = 1;
  Click({0, 200});
  Click({0, -200});
  // A second click doesn't switch off the chosen toggle of a group.
  Click({0, -200});
  EXPECT_FALSE(one->Get<Toggle>()->value());
  EXPECT_TRUE(two->Get<Toggle>()->value());

  auto* input = Add<SpriteWidget>("input", {300, 0})->object().Add<TextInput>();
  // Counts characters, not bytes: of the four sent, three are kept, and Backspace then removes the
  // b.
  input->longest = 3;
  Click({300, 0});
  input::Send({.kind = InputEvent::Kind::Text, .name = "海ab风"});
  Frame();
  input::Send({.name = "Backspace", .down = true});
  Frame();
  // Clicking elsewhere ends the input, so the x that follows isn't added.
  Click({});
  input::Send({.kind = InputEvent::Kind::Text, .name = "x"});
  Frame();
  EXPECT_EQ(input->text, "海a");
}

TEST_F(ScreenTest, DropDownsListTheirItems) {
  auto* box = Add<SpriteWidget>("box", {});
  auto* row = Add<SpriteWidget>("row", {});
  // Serves as the template of the rows and is itself kept out of sight.
  row->object().SetActive(false);
  auto* list = Add<Grid>("list", {0, -100});
  auto* choice = box->object().Add<DropDown>();
  choice->items = {"一", "二", "三"};
  choice->row = &row->object();
  choice->list = list;
  list->vertical = true;
  Click({});
  EXPECT_EQ(list->Cells().size(), 3u);
  // The cells lie at -100, -200 and -300, so this is the second, index 1. Choosing it also empties
  // the list.
  Click({0, -200});
  EXPECT_EQ(choice->value(), 1);
  EXPECT_TRUE(list->Cells().empty());
}

TEST_F(ScreenTest, TouchControlsAreInputs) {
  auto* button = &Add<SpriteWidget>("x", {300, 0})->object();
  button->Add<TouchButton>();
  auto* stick = Add<SpriteWidget>("stick", {-300, 0})->object().Add<TouchStick>();
  const auto touch = [&](InputEvent::Kind kind, int finger, Vec2 at) {
    input::Send({.kind = kind, .id = finger, .position = Pixel(at)});
    Frame(2);
  };
  touch(InputEvent::Kind::TouchDown, 0, {-300, 0});
  touch(InputEvent::Kind::TouchDown, 1, {300, 0});
  touch(InputEvent::Kind::TouchMove, 0, {-300, 500});
  EXPECT_TRUE(input::Held("TouchX"));
  // Pulled 500 units up, the stick still gives a length of no more than 1.
  EXPECT_EQ(stick->value(), Vec2(0, 1));
  touch(InputEvent::Kind::TouchUp, 0, {-300, 500});
  EXPECT_EQ(stick->value(), Vec2());
  // Finger 1 is still down; a button that disappears must let go of its input, or it would stay
  // held.
  button->SetActive(false);
  Frame();
  EXPECT_FALSE(input::Held("TouchX"));
}

TEST_F(ScreenTest, TweensEndExactly) {
  Object* object = &Add<SpriteWidget>("a", {1, 2})->object();
  int ends = 0;
  world.SetTimeScale(0);  // screens move while the game is paused
  auto* tween = TweenTo<PositionTween>(*object, {0.1f, 0.7f, 0.3f}, 0.07f);
  tween->finished.Add([&] { ++ends; });
  // The first frame still shows the start.
  Frame();
  EXPECT_EQ(object->localPosition(), Vec3(1, 2));
  Frame(10);
  // Compared exactly: the end must be the target itself, not a sum of steps that is nearly there.
  EXPECT_EQ(object->localPosition(), Vec3(0.1f, 0.7f, 0.3f));
  EXPECT_EQ(ends, 1);
  EXPECT_FALSE(tween->enabled());

  auto* alpha = object->Add<AlphaTween>();
  alpha->from = 0;
  alpha->style = TweenStyle::PingPong;
  alpha->duration = 0.1f;
  Frame(4);
  // With frames of 0.02 s, the first showing the start, four give 0.06 / 0.1 = 0.6. After nine it
  // is 1.6, which has turned at 1 and come back to 0.4.
  EXPECT_NEAR(object->Get<Widget>()->color.a, 0.6f, 0.001f);
  Frame(5);
  EXPECT_NEAR(object->Get<Widget>()->color.a, 0.4f, 0.001f);
}

TEST_F(ScreenTest, TheWholeLayoutIsSeenOnEveryScreen) {
  auto* anchor = Add<SpriteWidget>("corner", {})->object().Add<Anchor>();
  anchor->side = Side::TopRight;
  anchor->offset = {-10, -10};
  const struct {
    int width, height;
    Vec2 visible;
  } screens[] = {{1920, 1080, {1920, 1080}}, {1440, 1080, {1920, 1440}}, {2400, 1080, {2400, 1080}}};
  for (const auto& s : screens) {
    SetScreenSize(s.width, s.height);
    Frame();
    EXPECT_EQ(screen->Visible(), s.visible);
    const Vec2 pixel = screen->ToPixel(anchor->object().position());
    const float unit = screen->UnitsPerPixel();
    // The offset is in units: at 1440 pixels a pixel is 4/3 units, so 10 units are 7.5 pixels from
    // the edge.
    EXPECT_NEAR(pixel.x, s.width - 10 / unit, 0.01f);
    EXPECT_NEAR(pixel.y, s.height - 10 / unit, 0.01f);
  }
}
