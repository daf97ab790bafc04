#include <filesystem>

#include "engine/core/run.h"

// Every test is a run of its own.
class FreshRun : public testing::EmptyTestEventListener {
  void OnTestStart(const testing::TestInfo&) override { engine::ResetAll(); }
  void OnTestProgramEnd(const testing::UnitTest&) override { engine::ResetAll(); }
};

int main(int argc, char** argv) {
  testing::InitGoogleMock(&argc, argv);
  testing::UnitTest::GetInstance()->listeners().Append(new FreshRun);
  engine::SetLogEcho(false);
  std::filesystem::current_path(PROJECT);  // paths in tests begin there
  return RUN_ALL_TESTS();
}
