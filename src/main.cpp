#include "app/host/main.h"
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
  return engine::application::Run({.title = "DIZeve"}, Boot);
}
