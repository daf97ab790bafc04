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

// Pictures come and go with every room. Otherwise the heap would keep their place, and grow from room to room. What
// drivers take and free many times a frame is kept, for giving it back costs more than the drawing.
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
    engine::application::ShowMessage("游戏已经在运行。");
    return 1;
  }
  return engine::application::Run({.title = "DIZeve"}, Boot);
}
