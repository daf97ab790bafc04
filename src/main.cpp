#include "app/host/main.h"
#include "engine/assets/assets.h"
#include "engine/core/world.h"
#include "engine/platform/application.h"
#include "engine/play/play.h"

namespace {

void Boot() {
  engine::Object* boot = engine::World::Get().Create("Main", nullptr, false);
  boot->Add<QV::QVMain>()->gameType = "DIZeve";
  boot->SetActive(true);
}

}  // namespace

int main(int argc, char** argv) {
  if (argc > 1) return engine::play::Main({argv + 1, argv + argc}, Boot);
  if (!engine::assets::LockSaveFolder()) {
    engine::application::ShowMessage("游戏已经在运行。");
    return 1;
  }
  return engine::application::Run({.title = "DIZeve"}, Boot);
}
