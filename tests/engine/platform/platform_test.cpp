#include <SDL.h>
#include <unistd.h>

#include <chrono>
#include <filesystem>
#include <thread>

#include "engine/assets/assets.h"
#include "engine/core/world.h"
#include "engine/input/input.h"
#include "engine/platform/application.h"
#include "engine/platform/frame_clock.h"
#include "engine/platform/http.h"
#include "engine/platform/preferences.h"
#include "tests/support/web_server.h"

using namespace engine;

TEST(Http, Answers) {
  const struct {
    WebServer::Answer answer;
    const char* body;
    const char* error;
  } cases[] = {
      {{.body = "hello"}, "hello", ""},
      {{.status = 404, .body = "gone"}, "", "the server answered 404"},
  };
  for (const auto& c : cases) {
    const WebServer server([&](const auto&) { return c.answer; });
    const auto request = HttpRequest::Get(server.Address());
    ASSERT_TRUE(Soon([&] { return request->done(); }));
    EXPECT_EQ(request->body(), c.body);
    EXPECT_EQ(request->error(), c.error);
  }
  const auto unreachable = HttpRequest::Get("http://127.0.0.1:1/");
  const auto local = HttpRequest::Get("file:///etc/passwd");
  ASSERT_TRUE(Soon([&] { return unreachable->done() && local->done(); }));
  EXPECT_NE(unreachable->error(), "");
  EXPECT_NE(local->error(), "") << "files are no web pages";
}

TEST(Http, ProgressAndCancel) {
  const WebServer server([](const auto&) {
    return WebServer::Answer{.body = std::string(100, 'x'), .sent = 40, .silent = true};
  });
  const auto request = HttpRequest::Get(server.Address());
  ASSERT_TRUE(Soon([&] { return request->progress() > 0; }));
  EXPECT_FLOAT_EQ(request->progress(), 0.4f);
  EXPECT_FALSE(request->done());
  request->Cancel();
  ASSERT_TRUE(Soon([&] { return request->done(); }));
  EXPECT_EQ(request->error(), "cancelled");
}

TEST(Http, Bounds) {
  const WebServer server([](const auto&) { return WebServer::Answer{.body = std::string(100, 'x')}; });
  const std::string file = testing::TempDir() + "download";
  const auto fits = HttpRequest::Download(server.Address(), file, {.bytes = 100});
  const auto tooLong = HttpRequest::Download(server.Address(), file + "2", {.bytes = 99});
  const WebServer slow(
      [](const auto&) { return WebServer::Answer{.body = "xy", .sent = 1, .silent = true}; });
  const auto tooSlow = HttpRequest::Get(slow.Address(), {.seconds = 1});
  ASSERT_TRUE(Soon([&] { return fits->done() && tooLong->done() && tooSlow->done(); }));
  EXPECT_EQ(fits->error(), "");
  EXPECT_EQ(std::filesystem::file_size(file), 100u);
  EXPECT_EQ(tooLong->error(), "the answer is too long");
  EXPECT_FALSE(std::filesystem::exists(file + "2"));
  EXPECT_NE(tooSlow->error(), "");
  std::filesystem::remove(file);
}

TEST(Http, ReportsThatNobodyAnswersAreFew) {
  {
    WebServer silent([](const auto&) { return WebServer::Answer{.body = "x", .sent = 0, .silent = true}; });
    for (int i = 0; i < 200; ++i) HttpRequest::Report(silent.Address());
    EXPECT_TRUE(silent.WaitForRequests(40));
    std::this_thread::sleep_for(std::chrono::milliseconds(50));
    EXPECT_LE(silent.Requests().size(), 50u) << "they would take all files that the game may open";
  }
  const WebServer server([](const auto&) { return WebServer::Answer{}; });
  EXPECT_TRUE(Soon([&] { return HttpRequest::Report(server.Address()), !server.Requests().empty(); }));
}

TEST(Http, Escape) { EXPECT_EQ(UrlEscape("a b&c=刻"), "a%20b%26c%3D%E5%88%BB"); }

TEST(Preferences, KeptOnDisk) {
  const std::string data = assets::DataFolder(), save = assets::SaveFolder(),
                    folder = testing::TempDir() + "preferences";
  std::filesystem::remove_all(folder);
  const auto reopen = [&] {
    assets::SetFolders(data, save);
    preferences::Has("");
    assets::SetFolders(data, folder);
  };
  reopen();
  EXPECT_FALSE(preferences::Has("language"));
  preferences::Set("language", 2);
  preferences::Set("Language", "中文");
  preferences::Set("old", 1);
  preferences::Delete("old");
  reopen();
  EXPECT_EQ(preferences::Int("language"), 2);
  EXPECT_EQ(preferences::Text("Language"), "中文");
  EXPECT_EQ(preferences::Int("Language", 7), 7) << "a text is no number";
  EXPECT_FALSE(preferences::Has("old"));

  for (const char* other : {R"({"language": )", R"({"language": 1, "window": {"width": 2}})"}) {
    WriteFile(folder + "/preferences.json", other);
    reopen();
    EXPECT_FALSE(preferences::Has("language"));
    EXPECT_TRUE(std::filesystem::remove(folder + "/preferences.json.damaged"));
  }
  assets::SetFolders(data, save);
}

TEST(World, WorkFromOtherThreads) {
  bool done = false;
  std::thread([&] { RunOnMainThread([&] { done = true; }); }).join();
  EXPECT_FALSE(done);
  World::Get().Step(0.01);
  EXPECT_TRUE(done);
}

TEST(FrameClock, EvenStepsThatLoseNoTime) {
  using namespace std::chrono_literals;
  constexpr double kFrame = 1000.0 / 60;  // all times are in milliseconds
  const struct {
    const char* what;
    bool paces;                       // frames wait for the display
    std::chrono::milliseconds delay;  // of one frame
    double difference;                // between a step and a frame of the display, at most
    double lost;                      // by how much the game falls behind
  } cases[] = {
      {"frames come at uneven times", true, 0ms, 0.2, 0},
      {"a missed frame", true, 17ms, 2.3, 0},
      {"a hitch", true, 300ms, 10.6, 300 + kFrame - 100},
      {"the display sets no pace any more", false, 0ms, 1.7, 0},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.what);
    const FrameClock::Clock::time_point start;
    FrameClock clock(start);
    bool displayPaces = true;
    double step = 0, total = 0;
    for (int i = 1; i <= 300; ++i) {
      const auto shown = start + i * 16'667us + i % 2 * 1ms + (i < 150 ? 0ms : c.delay);
      step = clock.Next(c.paces ? shown : clock.due(), 60, displayPaces) * 1000;
      total += step;
      EXPECT_NEAR(step, kFrame, c.difference);
    }
    EXPECT_NEAR(step, kFrame, 0.2) << "the steps are even again";
    EXPECT_NEAR(total + c.lost, (clock.due() - start) / 1.0ms, 2);
    EXPECT_EQ(displayPaces, c.paces);
  }
}

TEST(Application, EndsWhenNobodyCouldSeeIt) {
  const auto run = [](const char* driver) {
    for (const char* screen : {"DISPLAY", "WAYLAND_DISPLAY", "SDL_VIDEODRIVER"}) unsetenv(screen);
    if (driver) setenv("SDL_VIDEODRIVER", driver, 1);
    _exit(application::Run({.title = {}, .sound = false}, [] { World::Get().Quit(); }));
  };
  GTEST_FLAG_SET(death_test_style, "threadsafe");  // runs in a new process, as this one has already drawn
  EXPECT_EXIT(run("dummy"), testing::ExitedWithCode(EXIT_FAILURE), "OpenGL ES 3");  // has no OpenGL
  EXPECT_EXIT(run(nullptr), testing::ExitedWithCode(EXIT_FAILURE), "there is no display");
}

TEST(Application, APhoneInterruptsAndEndsIt) {
  struct Game : Component {
    std::string heard;
    void OnPause(bool paused) override { heard += paused ? "pause " : "resume "; }
    void OnUpdate() override { heard += "frame "; }
    void OnQuit() override { heard += "quit "; }
  };
  setenv("SDL_VIDEODRIVER", "offscreen", 1);
  application::Start({.title = {}, .sound = false});
  // Keeps the driver's library: LeakSanitizer needs it to name the driver's leaks.
  SDL_GL_LoadLibrary(nullptr);
  auto* game = NewObject("game")->Add<Game>();
  const auto push = [](std::uint32_t type, SDL_Scancode key = SDL_SCANCODE_UNKNOWN) {
    SDL_Event event{};
    event.type = type;
    event.key.keysym.scancode = key;
    SDL_PushEvent(&event);
  };
  push(SDL_KEYDOWN, SDL_SCANCODE_A);
  application::Frame(0.02);
  EXPECT_TRUE(input::Held("A"));
  EXPECT_FALSE(SDL_IsTextInputActive()) << "an input method would take the letters";
  push(SDL_APP_WILLENTERBACKGROUND);
  EXPECT_EQ(game->heard, "frame pause ") << "the phone may end the game before it reads the event";
  push(SDL_APP_DIDENTERBACKGROUND);
  push(SDL_APP_DIDENTERFOREGROUND);
  push(SDL_KEYDOWN, SDL_SCANCODE_AC_BACK);
  application::Frame(0.02);
  EXPECT_EQ(game->heard, "frame pause resume frame ");
  EXPECT_FALSE(input::Held("A")) << "nobody tells when it is released";
  EXPECT_TRUE(input::Held("Escape")) << "all events come first: one may tell that the drawing context is new";

  push(SDL_APP_WILLENTERBACKGROUND);
  push(SDL_QUIT);
  application::Frame(0.02);
  EXPECT_EQ(game->heard, "frame pause resume frame pause quit ") << "nothing can be drawn in the background";
  application::Stop();
}
