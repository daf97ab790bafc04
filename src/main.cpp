#include "app/host/main.h"
#include "engine/assets/assets.h"
#include "engine/core/world.h"
#include "engine/platform/application.h"
#include "engine/play/play.h"

#ifdef __GLIBC__
#include <malloc.h>
#endif

namespace {

void Boot() {
  engine::Object* boot = engine::World::Get().Create("Main", nullptr, false);
  boot->Add<QV::QVMain>()->gameType = "DIZeve";
  boot->SetActive(true);
}

// Large blocks, such as pictures, are mapped separately: freeing them returns the memory, and the heap does not grow
// from room to room. Up to 16 MB of free heap are kept, because drivers allocate and free many times a frame.
void GiveBackLargeBlocks() {
#ifdef __GLIBC__
  constexpr int kKilo = 1024, kMega = 1024 * kKilo;
  mallopt(M_MMAP_THRESHOLD, 256 * kKilo);
  mallopt(M_TRIM_THRESHOLD, 16 * kMega);
#endif
}

}  // namespace

int main(int argc, char** argv) {
  GiveBackLargeBlocks();
  if (argc > 1) return engine::play::Main({argv + 1, argv + argc}, Boot);
  if (!engine::assets::LockSaveFolder()) {
    engine::application::ShowMessage("游戏已经在运行。\nThe game is already running.");
    return 1;
  }
  return engine::application::Run({.title = "酒馆之夜 Tavern Night"}, Boot);
}
