#include <filesystem>

#include "engine/core/log.h"
#include "engine/core/run.h"

// Resets the engine before each test, as if the program had just started.
class FreshRun : public testing::EmptyTestEventListener {
  void OnTestStart(const testing::TestInfo&) override {
    engine::ResetAll();
    engine::DeliverLog();  // to nobody: errors of the last test, whose files went while a thread still loaded them
  }
  void OnTestProgramEnd(const testing::UnitTest&) override { engine::ResetAll(); }
};

// Gives this process a temporary folder of its own, so that parallel runs do not disturb each other. Processes that a
// test starts share the folder.
class OwnFolder : public testing::Environment {
  void SetUp() override {
    if (getenv("TEST_TMPDIR")) return;
    folder_ = testing::TempDir() + "tests-XXXXXX";
    ASSERT_TRUE(mkdtemp(folder_.data()));
    setenv("TEST_TMPDIR", folder_.c_str(), 1);
  }
  void TearDown() override {
    if (!folder_.empty()) std::filesystem::remove_all(folder_);
  }

  std::string folder_;
};

int main(int argc, char** argv) {
  testing::InitGoogleMock(&argc, argv);
  testing::AddGlobalTestEnvironment(new OwnFolder);
  testing::UnitTest::GetInstance()->listeners().Append(new FreshRun);
  engine::SetLogEcho(engine::LogEcho::Off);
  std::filesystem::current_path(PROJECT);  // paths in tests begin there
  setenv("no_proxy", "*", 1);              // their servers are on this machine
  return RUN_ALL_TESTS();
}
