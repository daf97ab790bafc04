/*
 * Runs the resource update as a dialogue between the UpdateSystem and the player. start hands over
 * a set of callbacks, and these drive the rest: progress goes to the update screen as
 * notifications, and the player's answers go back through the function that came with the
 * question. The state names its successor only after downloadCompteCallback has set
 * allowNextState.
 */
#include "app/startup/update_res_state.h"

#include "app/host/game.h"
#include "app/resources/update_system.h"
#include "app/startup/start_states.h"
#include "app/startup/ui_update_resource.h"
#include "data/enums/screens.h"
#include "data/text/localization_service.h"
#include "engine/core/world.h"
#include "framework/event_types.h"
#include "framework/helper/ld_utils.h"
#include "framework/helper/text.h"
#include "ui/screen/ui_service.h"

namespace QV {
namespace {

// Texts of questions.
enum Text : std::uint32_t {
  // Entries without a value count on from the one before: kFailure is 81 and kTooOld 87. 82 is
  // left out, so kSize needs its explicit number.
  kUpdate = 80,
  kFailure,
  kSize = 83,
  kUpdateFailed,
  kDiskFull,
  kNoConnection,
  kTooOld,
};

std::string Say(Text text) { return LocalizationService::Instance()->GetUIText(text); }

void Quit() { World::Get().Quit(); }

void Ask(Text title, const std::string& text, std::function<void()> ok,
         std::function<void()> cancel = nullptr) {
  UIService::Instance()->ShowGlobalTip(Say(title), text, std::move(ok), std::move(cancel), true);
}

// Asks whether to go on. A refusal ends the game.
void AskToContinue(Text title, const std::string& text, const std::function<void(bool goesOn)>& action) {
  // Both lambdas copy action, because the player may answer after this function has returned and
  // its reference is gone.
  Ask(
      title, text, [action] { action(true); },
      [action] {
        // The refusal is passed on before the game is told to quit, so the one who asked still
        // gets an answer.
        action(false);
        Quit();
      });
}

}  // namespace

std::string QVInit_UpdateResState::update(float d) {
  return allowNextState ? DIZeveStateNames::Init_Load : "";
}

void QVInit_UpdateResState::start() {
  UpdateSystem* updates = UpdateSystem::Get();
  updates->loadUpdateNeedConfig();
  // Opened before startResCheck, so that the screen can hear the first notifications.
  UIService::Instance()->OpenUI(UIName::UIUpdateResource);
  ResUpdateCallbacks callbacks;
  // The callbacks capture this, so the state has to exist for as long as the UpdateSystem may call
  // them.
  callbacks._downloadCompteCallback = [this] { downloadCompteCallback(); };
  callbacks._downloadResourceProgress = [this](float obj) { downloadResourceProgress(obj); };
  callbacks._requestDownloadResCallback = [this](float b, Answer action) {
    requestDownloadResCallback(b, action);
  };
  callbacks._downloadResFailCallback = [this](Answer action) { downloadResFailCallback(action); };
  callbacks._diskFullCallback = [this](Answer action) { diskFullCallback(action); };
  callbacks._downloadResVersionInfoFileFailCallback = [this](Action obj) {
    downloadResVersionInfoFileFailCallback(obj);
  };
  callbacks._upgradeAppCallback = [this] { upgradAppCallback(); };
  updates->startResCheck(std::move(callbacks));
}

void QVInit_UpdateResState::over() {}

std::string QVInit_UpdateResState::postEvent(const FSMEvent_C& evt) { return {}; }

void QVInit_UpdateResState::downloadCompteCallback() { allowNextState = true; }

void QVInit_UpdateResState::downloadResourceProgress(float obj) {
  if (obj < 1) return Notify(QVEventType::UPDATE_PROGRESS, obj);
  // Reports of 0.4, 1 and 1 send the progress 0.4, then the step Load once, then nothing. The two
  // failure callbacks that reset the flag let a repeated download announce Load again.
  if (!std::exchange(downloadComplete, true)) Notify(QVEventType::UPDATE_STATE, EUpdateState::Load);
}

void QVInit_UpdateResState::requestDownloadResCallback(float b, Answer action) {
  // Sent before any question, so the screen knows the total even when the download starts without
  // asking.
  Notify(QVEventType::UPDATE_SRCBYTE, b);
  constexpr int kLocalNetwork = 2;
  // On a local network the download is accepted without asking the player.
  if (LDUtils::getNetworkReachabilityType() == kLocalNetwork) return action(true);
  const ByteSize size = ReadableSize(b);
  AskToContinue(kUpdate, FormatText(Say(kSize), {std::to_string(size.number) + size.unit}), action);
}

void QVInit_UpdateResState::downloadResFailCallback(Answer action) {
  downloadComplete = false;
  AskToContinue(kFailure, Say(kUpdateFailed), action);
}

void QVInit_UpdateResState::diskFullCallback(Answer action) {
  downloadComplete = false;
  AskToContinue(kFailure, Say(kDiskFull), action);
}

void QVInit_UpdateResState::downloadResVersionInfoFileFailCallback(Action obj) {
  // Action has no way to say no, so a refusal just returns here and AskToContinue quits. On
  // agreement the screen goes back to Check before the retry starts.
  AskToContinue(kFailure, Say(kNoConnection), [obj](bool again) {
    if (!again) return;
    Notify(QVEventType::UPDATE_STATE, EUpdateState::Check);
    obj();
  });
  Log("下载资源失败");
}

// No cancel action is passed, and confirming ends the game; allowNextState is left untouched.
void QVInit_UpdateResState::upgradAppCallback() { Ask(kUpdate, Say(kTooOld), Quit); }

}  // namespace QV
