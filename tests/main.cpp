#include "engine/core/world.h"

// Every test begins with an empty world and no replaced operations.
class FreshWorld : public testing::EmptyTestEventListener {
  void OnTestStart(const testing::TestInfo&) override {
    engine::RestoreOperations();
    engine::ResetWorld();
  }
  void OnTestProgramEnd(const testing::UnitTest&) override { engine::ResetWorld(); }
};

int main(int argc, char** argv) {
  testing::InitGoogleMock(&argc, argv);
  testing::UnitTest::GetInstance()->listeners().Append(new FreshWorld);
  engine::SetLogEcho(false);
  return RUN_ALL_TESTS();
}
