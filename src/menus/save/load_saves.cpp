#include "menus/save/load_saves.h"

#include "app/resources/update_system.h"
#include "data/save/save_service.h"
#include "ui/screen/ui_service.h"

namespace QV {
namespace {

enum Text : std::uint32_t { kTitle = 82, kUnreadableText = 92, kAllDamagedText };

void Ask(Text text, std::function<void()> ok, std::function<void()> cancel) {
  UpdateSystem::Get()->loadUpdateNeedConfig();  // loads the texts of the question
  UIService::Instance()->ShowGlobalTip(Say(kTitle), Say(text), std::move(ok), std::move(cancel), true);
}

}  // namespace

// When saves are only out of reach, the title must not open and offer a new game.
void LoadSaves(const std::function<void()>& ready) {
  SaveService& saves = *SaveService::Instance();
  const bool hadSaves = saves.CheckSaveFileExist();
  try {
    saves.Init();
  } catch (const UnreadableFile& error) {
    LogError(error.what());
    return Ask(
        kUnreadableText, [ready] { LoadSaves(ready); }, [] { World::Get().Quit(); });
  }
  if (hadSaves && !saves.CheckSaveFileExist()) return Ask(kAllDamagedText, ready, nullptr);
  ready();
}

}  // namespace QV
