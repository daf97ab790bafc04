#include "player/player_states.h"

#include "actors/role_character.h"
#include "app/input/input_service.h"
#include "data/text/localization_service.h"
#include "framework/helper/qv_helper.h"
#include "framework/helper/text.h"
#include "player/player_service.h"
#include "screens/misc/ui_game_over.h"
#include "ui/screen/ui_service.h"

namespace QV {

namespace {

constexpr float kGameOverAfter = 1;  // second

Routine ShowGameOver(int attackerId) {
  InputService::SetDisablePlayerInput(true);
  co_await Seconds{kGameOverAfter};
  constexpr std::uint32_t kTitle = 96, kKilledBy = 97;
  auto* texts = LocalizationService::Instance();
  GameOverInfo info{.title = texts->GetUIText(kTitle), .titleFontSize = 150, .alphaTime = 1};
  if (attackerId > 0)
    info.content = FormatText(texts->GetUIText(kKilledBy), {QVHelper::GetCharacterName(attackerId)});
  UIService::Instance()->OpenUI(UIName::UIGameOver, {info});
}

}  // namespace

void PlayerStateAttack::OnStart() {
  PATCHABLE(PlayerStateAttack::OnStart);
  StateCombat::OnStart();
  FaceNearestEnemy(false, false);
  attackAngle = roleCharacter->GetTargetAngle();
  if (attackData)
    roleCharacter->PhysicMove(Vec3(Direction(attackAngle)), attackData->attackMove, true,
                              PhysicMoveType::击打后退);
}

void PlayerStateAttack::MyUpdate() {
  PATCHABLE(PlayerStateAttack::MyUpdate);
  StateCombat::MyUpdate();
  if (attackData && timeCount > attackData->attackDuration) NextState();
}

void PlayerStateDead::OnClipEvent(std::string_view name, const Value& argument) {
  PATCHABLE(PlayerStateDead::OnClipEvent, name, argument);
  if (name == "GameOver") GameOver();
}

void PlayerStateDead::GameOver() {
  PATCHABLE(PlayerStateDead::GameOver);
  if (std::exchange(roleCharacter->isDead, true)) return;
  PlayerService* players = PlayerService::Instance();
  if (players->Hero.get() == roleCharacter) players->Run(ShowGameOver(attackerId));
}

}  // namespace QV
