#include <csignal>

#include "app/diagnostics/crash_report.h"
#include "app/diagnostics/log_output_service.h"
#include "app/host/main.h"
#include "data/config/qv_config.h"
#include "engine/platform/crash.h"
#include "tests/support/game_folders.h"
#include "tests/support/web_server.h"

using namespace QV;
using testing::HasSubstr;

namespace {

struct ReportsTest : testing::Test, GameFolders {
  int status = 200;
  WebServer server{[this](const auto&) { return WebServer::Answer{.status = status}; }};

  ReportsTest() {
    QVConfig::setupConfig = std::make_shared<SetupConfig>();
    QVConfig::setupConfig->packageName = "pack";
    NewObject("boot")->Add<QVMain>();
  }
  CrashInitInfo Info() const {
    CrashInitInfo info;
    info._appId_Android = "0123456789";
    info._address = server.Address() + "crash";
    return info;
  }
  // Waits a little longer than necessary, for requests that should not come.
  std::vector<WebServer::Request> Requests(std::size_t expected) {
    server.WaitForRequests(expected);
    std::this_thread::sleep_for(std::chrono::milliseconds(50));
    return server.Requests();
  }
};

[[gnu::noinline]] void Throw() { throw std::runtime_error("no way\nout"); }
void Fault(const std::string& message) { LogError(message); }
void OtherFault(const std::string& message) { Log(message, LogType::Exception); }
// Calls `fault` three times from the same place: `volatile` keeps the compiler from unrolling the loop.
void Thrice(void (*fault)(const std::string&), const std::string& message) {
  for (volatile int i = 0; i < 3; i = i + 1) fault(message);
}

}  // namespace

TEST_F(ReportsTest, ErrorsGoToTheLogServiceOnceEach) {
  auto& service = *LogOutputService::Instance();
  service.Init();
  Fault("nobody hears this");
  QVConfig::setupConfig->logServiceAddr = "localhost:" + std::to_string(server.Port());
  service.Init();
  LogWarning("a warning");
  service.LogInfo("nothing", LogType::Exception);
  Thrice(Fault, "a&b = 刻");
  OtherFault("other");
  service.SetEnabled(false);
  Fault("late");

  const auto requests = Requests(2);
  ASSERT_EQ(requests.size(), 2u);
  const bool swapped = requests[0].path.find("A_Message=other") != std::string::npos;
  const std::string& path = requests[swapped].path;
  EXPECT_TRUE(path.starts_with("/logstores/ovin-do-logs/track?APIVersion=0.6.0&GPU_Name_=")) << path;
  EXPECT_THAT(path, HasSubstr("&A_Message=a%26b%20%3D%20%E5%88%BB&A_Package=pack"));
  EXPECT_THAT(path, HasSubstr("tests%28")) << "the callers have names";
}

TEST_F(ReportsTest, ExceptionsGoToTheCrashService) {
  const std::runtime_error error("broken");
  QVCrashReport::reportException(&error, "too early");
  QVCrashReport::initCrashAgent(Info());
  CrashInitInfo second = Info();
  second._appId_Android = "second";
  QVCrashReport::initCrashAgent(second);
  QVCrashReport::setUserId("me");
  QVCrashReport::reportException(&error, "while saving");
  EXPECT_TRUE(server.WaitForRequests(1));
  Thrice(OtherFault, "in a callback");

  const auto requests = Requests(2);
  ASSERT_EQ(requests.size(), 2u);
  EXPECT_EQ(requests[0].method, "POST");
  EXPECT_EQ(requests[0].body, "app=0123456789&user=me&message=while%20saving%3A%20broken&stack=");
  EXPECT_THAT(requests[1].body, HasSubstr("&message=in%20a%20callback&stack="));
}

TEST_F(ReportsTest, NothingIsSentWithoutAnAddress) {
  CrashInitInfo info = Info();
  info._address.clear();
  QVCrashReport::initCrashAgent(info);
  const std::runtime_error error("broken");
  QVCrashReport::reportException(&error, "");
  OtherFault("in a callback");
  EXPECT_TRUE(Requests(0).empty());
}

TEST_F(ReportsTest, TheNextStartSendsTheNoteOfACrash) {
  const std::string note = folder + "/save/crash.txt";
  WriteFile(note, "Segmentation fault\ngame(Main+0x1)\n");
  status = 500;
  QVCrashReport::initCrashAgent(Info());
  EXPECT_TRUE(server.WaitForRequests(1));
  const auto frames = [](int count) {
    for (; count > 0; --count) {
      World::Get().Step(0.01);
      std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }
  };
  frames(10);
  EXPECT_TRUE(std::filesystem::exists(note)) << "the next start tries again";

  status = 200;
  QVCrashAgent next;
  next.init(Info());
  EXPECT_TRUE(Soon([&] { return frames(1), !std::filesystem::exists(note); }));
  EXPECT_THAT(server.Requests()[1].body, HasSubstr("&message=Segmentation%20fault&stack=%0Agame%28Main"));

  WriteFile(folder + "/secret", "another file of the player's");
  std::filesystem::create_symlink(folder + "/secret", note);
  QVCrashAgent().init(Info());
  frames(10);
  EXPECT_EQ(server.Requests().size(), 2u);
}

TEST(Crash, LeavesANote) {
  const std::string file = testing::TempDir() + "crash-note.txt";
  const struct {
    void (*crash)();
    const char* first;
  } cases[] = {
      {[] { std::raise(SIGSEGV); }, "Segmentation fault\n"},
      {[]() noexcept { Throw(); }, "no way out\n"},
      {[] {
         for (;;) std::jthread([] { std::raise(SIGSEGV); }).detach();
       },
       "Segmentation fault\n"},
  };
  for (const auto& c : cases) {
    std::filesystem::remove(file);
    EXPECT_DEATH(
        {
          crash::WriteNoteTo(file);
          c.crash();
        },
        "");
    std::string note;
    ReadFile(file, note);
    EXPECT_TRUE(note.starts_with(c.first)) << note;
    EXPECT_THAT(note, HasSubstr("(+0x"));
  }
}
