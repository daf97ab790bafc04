#include "app/host/main.h"
#include "app/diagnostics/crash_report.h"
#include "data/enums/languages.h"
#include "engine/assets/assets.h"
#include "engine/core/log.h"
#include "engine/core/world.h"
#include "engine/platform/application.h"
#include "engine/platform/crash.h"
#include "engine/platform/preferences.h"
#include "engine/play/play.h"

#ifdef __GLIBC__
#include <malloc.h>
#endif

namespace {

constexpr const char* kTitle = "酒馆之夜 Tavern Night";

void Boot() {
  engine::Object* boot = engine::World::Get().Create("Main", nullptr, false);
  boot->Add<QV::QVMain>()->gameType = "DIZeve";
  boot->SetActive(true);
}

// The first start follows the system: Chinese, or else English. Later the player's choice in the settings counts.
void ChooseLanguage() {
  if (engine::preferences::Has("language")) return;
  const bool chinese = engine::application::SystemLanguage() == "zh";
  engine::preferences::Set("language", static_cast<int>(chinese ? QV::ELauguage::中文 : QV::ELauguage::英语));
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
  engine::SetLogEcho(engine::LogEcho::WhileRead);
  if (!engine::assets::LockSaveFolder()) {
    engine::application::ShowMessage("游戏已经在运行。\nThe game is already running.", kTitle);
    return 1;
  }
  engine::crash::WriteNoteTo(QV::CrashNote());
  ChooseLanguage();
  return engine::application::Run(
      {.title = kTitle, .windowClass = "Tavern Night", .icon = "Texture/UI/icon.png"}, Boot);
}
