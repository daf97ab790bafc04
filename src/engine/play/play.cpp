#include "engine/play/play.h"

#include <unistd.h>

#include <cstdio>
#include <filesystem>

#include "engine/assets/assets.h"
#include "engine/core/random.h"
#include "engine/core/world.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/screen.h"
#include "engine/input/input.h"
#include "engine/platform/application.h"
#include "engine/play/question.h"
#include "engine/script/environment.h"

namespace engine::play {
namespace {

using Kind = InputEvent::Kind;

// Writes the last frame as a picture. False when that fails; true, without a picture, when there is no folder
// for pictures.
bool WritePicture(const Stage& stage, const std::string& name) {
  if (stage.pictures.empty()) return true;
  const auto picture = ReadScreen();
  std::error_code ignored;
  std::filesystem::create_directories(stage.pictures, ignored);
  return picture && WritePng(*picture, stage.pictures + "/" + name + ".png");
}

class Player {
 public:
  explicit Player(const Stage& stage) : stage_(stage) {}

  void Do(Line line);

  void Wait(Line& line) { Frames(line.Count("the number of frames")); }

  void Until(Line& line) {
    const std::size_t question = line.Mark();
    Answer answer = questions_.Ask(line);
    if (!line.Take("within")) throw Failure("within FRAMES is missing");
    for (int left = line.Count("the number of frames"); !answer.yes; --left) {
      if (left <= 0) throw Failure("it did not come to that; " + answer.seen);
      Frames(1);
      Line again = line;
      again.Return(question);
      answer = questions_.Ask(again);
    }
  }

  void Expect(Line& line) {
    const Answer answer = questions_.Ask(line);
    if (!answer.yes) throw Failure("that is not so; " + answer.seen);
  }

  // --- Keys and buttons

  void Press(Line& line) {
    std::vector<std::string> controls;
    do controls.push_back(Control(line));
    while (!line.Empty());
    Hold(controls, 1);
  }
  void HoldFor(Line& line) {
    const std::string control = Control(line);
    Hold({control}, line.Count("the number of frames"));
  }
  void Down(Line& line) { Move(Control(line), true); }
  void Up(Line& line) { Move(Control(line), false); }
  void Push(Line& line) {
    const std::string axis = Control(line);
    input::Send({.kind = Kind::PadAxis, .name = axis, .value = line.Number("how far")});
  }
  void Type(Line& line) {
    input::Send({.kind = Kind::Text, .name = line.Word("the text")});
    Frames(1);
  }
  void Pad(Line& line) {
    for (std::size_t pads = input::PadNames().size(); pads > 0; --pads)
      input::Send({.kind = Kind::PadRemoved});
    const std::string numbering = line.Word("Xbox, PS4 or none");
    if (numbering != "none") input::Send({.kind = Kind::PadAdded, .name = numbering});
    Frames(1);
  }

  void Keys(Line& line) {
    input::Send({.kind = Kind::Keyboard, .name = line.Word("the letters")});
    Frames(1);
  }

  // --- Mouse and fingers

  void Point(Line& line) {
    input::Send({.kind = Kind::PointerMove, .position = Place(line)});
    Frames(1);
  }
  void Click(Line& line) {
    Point(line);
    Hold({line.Take("right") ? "MouseRight" : "MouseLeft"}, 1);
  }
  void Drag(Line& line) {
    Point(line);
    Move("MouseLeft", true);
    Frames(1);
    Glide(line, Kind::PointerMove, input::MousePosition());
    Move("MouseLeft", false);
    Frames(1);
  }
  void Wheel(Line& line) {
    input::Send({.kind = Kind::Wheel, .value = line.Number("the number of notches")});
    Frames(1);
  }
  void Touch(Line& line) {
    std::vector<Vec2> fingers;
    do fingers.push_back(Place(line));
    while (!line.Empty());
    for (const Kind kind : {Kind::TouchDown, Kind::TouchUp}) {
      for (int i = 0; i < static_cast<int>(fingers.size()); ++i)
        input::Send({.kind = kind, .id = i, .position = fingers[i]});
      Frames(1);
    }
  }
  void Swipe(Line& line) {
    const Vec2 from = Place(line);
    input::Send({.kind = Kind::TouchDown, .position = from});
    const Vec2 to = Glide(line, Kind::TouchMove, from);
    input::Send({.kind = Kind::TouchUp, .position = to});
    Frames(1);
  }

  void Screen(Line& line) {
    const int width = line.Count("the width");
    SetScreenSize(width, line.Count("the height"));
    Frames(1);
  }
  void Shot(Line& line) {
    if (!WritePicture(stage_, line.Word("the picture's name")))
      throw Failure("the picture could not be written");
  }

 private:
  void Frames(int count) {
    for (; count > 0 && !World::Get().quitting(); --count) stage_.frame();
  }

  static std::string Control(Line& line) {
    std::string name = line.Word("the control");
    if (!input::IsControl(name)) throw Failure("there is no control \"" + name + "\"");
    return name;
  }
  static void Move(const std::string& control, bool down) { input::Send({.name = control, .down = down}); }
  void Hold(const std::vector<std::string>& controls, int frames) {
    for (const std::string& control : controls) Move(control, true);
    Frames(frames);
    for (const std::string& control : controls) Move(control, false);
    Frames(1);
  }

  static Vec2 Place(Line& line);
  // Moves a pointer evenly to the place in the line, in the number of frames that follows there.
  Vec2 Glide(Line& line, Kind kind, Vec2 from) {
    const Vec2 to = Place(line);
    const int frames = line.Count("the number of frames");
    for (int i = 1; i <= frames; ++i) {
      input::Send(
          {.kind = kind, .position = Lerp(from, to, static_cast<float>(i) / static_cast<float>(frames))});
      Frames(1);
    }
    return to;
  }

  const Stage& stage_;
  Questions questions_;
};

struct Command {
  const char* name;
  const char* arguments;
  const char* help;
  void (Player::*run)(Line&);
};
constexpr Command kCommands[] = {
    {"wait", "FRAMES", "lets that many frames pass", &Player::Wait},
    {"until", "QUESTION within FRAMES", "waits until the answer is yes", &Player::Until},
    {"expect", "QUESTION", "ends the play with an error when the answer is no", &Player::Expect},
    {"press", "CONTROL...", "presses keys or buttons together for one frame", &Player::Press},
    {"hold", "CONTROL FRAMES", "presses it for that many frames", &Player::HoldFor},
    {"down", "CONTROL", "presses it until \"up\"", &Player::Down},
    {"up", "CONTROL", "releases it", &Player::Up},
    {"push", "AXIS VALUE", "moves a stick or trigger, which then stays there", &Player::Push},
    {"type", "TEXT", "types a text", &Player::Type},
    {"pad", "Xbox|PS4|none", "connects this pad, or none", &Player::Pad},
    {"keys", "LETTERS", "connects a keyboard that prints these on the keys A to Z", &Player::Keys},
    {"point", "PLACE", "moves the mouse", &Player::Point},
    {"click", "PLACE [right]", "clicks there", &Player::Click},
    {"drag", "PLACE PLACE FRAMES", "drags with the left mouse button", &Player::Drag},
    {"wheel", "NOTCHES", "turns the mouse wheel", &Player::Wheel},
    {"touch", "PLACE...", "touches all places at once for one frame", &Player::Touch},
    {"swipe", "PLACE PLACE FRAMES", "moves a finger from one place to the other", &Player::Swipe},
    {"screen", "WIDTH HEIGHT", "resizes the screen, in pixels", &Player::Screen},
    {"shot", "NAME", "writes the last frame as a picture", &Player::Shot},
};

void Player::Do(Line line) {
  if (line.Empty()) return;
  const std::string name = line.Word("");
  for (const Command& command : kCommands) {
    if (command.name != name) continue;
    if (World::Get().quitting() && name != "expect") throw Failure("the game has quit");
    (this->*command.run)(line);
    if (!line.Empty()) throw Failure("\"" + line.Word("") + "\" is too much");
    return;
  }
  throw Failure("there is no command \"" + name + "\"");
}

// Reads a place: two numbers are pixels from the upper left corner, and a name means the position of that
// object.
Vec2 Player::Place(Line& line) {
  if (line.NextIsNumber()) {
    const float x = line.Number("x");
    return {x, ScreenSize().y - line.Number("y")};
  }
  const std::string path = line.Word("a place");
  const Object* object = FindObject(path);
  if (!object || !object->active()) throw Failure("there is no active object \"" + path + "\"");
  const Camera* nearest = nullptr;
  for (const Camera* camera : World::Get().All<Camera>())
    if (camera->Active() && !camera->target && camera->Sees(object->layer) &&
        (!nearest || camera->depth > nearest->depth))
      nearest = camera;
  if (!nearest) throw Failure("no camera sees \"" + path + "\"");
  return nearest->WorldToScreen(object->position()).XY();
}

// --- The program

void Frame() {
  assets::FinishLoading();  // so that a script sees the same frames each time
  application::Frame(1.0 / 60);
}

constexpr const char* kUsage =
    R"(usage: game [--play SCRIPT [--frames FOLDER] [--save FOLDER] [--data FOLDER]
            [--lua FILE]]
Without options, the game starts as players see it.
  --play SCRIPT     plays the game from a script, without window and sound; each frame is 1/60 s
  --frames FOLDER   writes the script's pictures there
  --save FOLDER     keeps saves and settings there; by default in a new folder, deleted at the end
  --data FOLDER     reads the game's data there; by default beside the program
  --lua FILE        runs this Lua script first, which can replace the game's functions

A script has one command per line; # begins a comment. Put texts with spaces in "quotes".
At the end, there must be no error in the log or the console.
)";

struct TemporaryFolder {
  std::string path = (std::filesystem::temp_directory_path() / "game-XXXXXX").string();
  TemporaryFolder() {
    if (!mkdtemp(path.data())) throw std::runtime_error("no temporary folder can be made");
  }
  ~TemporaryFolder() {
    std::error_code ignored;
    std::filesystem::remove_all(path, ignored);
  }
};

void PrintUsage() {
  std::printf("%s", kUsage);
  for (const Command& command : kCommands)
    std::printf("  %-7s%-25s%s\n", command.name, command.arguments, command.help);
  std::printf(
      "A PLACE is X Y, in pixels from the upper left corner, or the name or path of an object.\n"
      "A QUESTION is one of\n%s\n",
      Questions::kUsage);
}

}  // namespace

void Run(const std::string& name, std::string_view script, const Stage& stage) {
  Player player(stage);
  stage.boot();
  for (int number = 1; !script.empty(); ++number) {
    const std::size_t end = std::min(script.find('\n'), script.size());
    const std::string_view text = script.substr(0, end);
    script.remove_prefix(std::min(end + 1, script.size()));
    try {
      player.Do(Line(text));
    } catch (const Failure& failure) {
      WritePicture(stage, "failure");
      throw Failure(name + ":" + std::to_string(number) + ": " + std::string(text) + "\n  " + failure.what());
    }
  }
}

int Main(std::span<char* const> arguments, const std::function<void()>& boot) {
  std::map<std::string, std::string> options{
      {"--play", ""}, {"--frames", ""}, {"--save", ""}, {"--data", assets::DataFolder()}, {"--lua", ""}};
  for (std::size_t i = 0; i < arguments.size(); i += 2) {
    if (std::string_view(arguments[i]) == "--help") {
      PrintUsage();
      return 0;
    }
    const auto option = options.find(arguments[i]);
    if (option == options.end() || i + 1 == arguments.size()) {
      const char* const fault = option == options.end() ? "is not an option" : "needs a value";
      std::fprintf(stderr, "%s %s; see --help.\n", arguments[i], fault);
      return 2;
    }
    option->second = arguments[i + 1];
  }
  if (options["--play"].empty()) {
    std::fprintf(stderr, "The other options need --play; see --help.\n");
    return 2;
  }
  std::string script, lua;
  for (const auto& [option, text] : {std::pair{"--play", &script}, {"--lua", &lua}}) {
    const std::string& file = options[option];
    if (ReadFile(file, *text) || (file.empty() && text == &lua)) continue;
    std::fprintf(stderr, "The script %s cannot be read.\n", file.c_str());
    return 2;
  }

  std::optional<TemporaryFolder> fresh;
  if (options["--save"].empty()) options["--save"] = fresh.emplace().path;
  assets::SetFolders(options["--data"], options["--save"]);
  if (!assets::LockSaveFolder()) {
    std::fprintf(stderr, "Another game uses the folder %s.\n", options["--save"].c_str());
    return 2;
  }
  SeedRandom(1);
  application::Start({.title = {}, .window = false, .sound = false});
  DrawWhenRead(!options["--frames"].empty());
  int result = 0;
  try {
    ScriptEnvironment scripts;
    scripts.Run(lua, options["--lua"]);
    Run(options["--play"], script + "\nexpect not errors", {boot, Frame, options["--frames"]});
  } catch (const std::runtime_error& failure) {
    std::fprintf(stderr, "%s\n", failure.what());
    result = 1;
  }
  application::Stop();
  return result;
}

}  // namespace engine::play
