// CharacterModel: what the marks in a clip call. They time an attack; other marks go to the current state.
#include "actors/character_model.h"

#include <algorithm>

#include "actors/motion_normal.h"
#include "actors/role_character.h"
#include "actors/states/shared_states.h"
#include "app/host/game.h"
#include "app/input/input_service.h"
#include "data/characters/weapons.h"
#include "data/config/qv_config.h"
#include "data/enums/fighting.h"
#include "data/enums/players.h"
#include "data/enums/states.h"
#include "engine/core/world.h"
#include "engine/graphics/material.h"
#include "framework/event_types.h"
#include "framework/helper/qv_helper.h"
#include "fx/go_cache_service.h"

namespace QV {

namespace {

constexpr float kMinGlowSeconds = 0.2f;  // shorter wind-ups do not glow
constexpr int kEndFrames = 2;
constexpr int kChargeFrames = 16;  // frames that the button is held before charging shows

std::shared_ptr<Material> WhiteMaterial() {
  auto material = std::make_shared<Material>("tint");
  material->SetColor("color", {1, 1, 1, 1});
  return material;
}

}  // namespace

StateCombat* CharacterModel::GetStateCombat() const {
  const RoleCharacter* role = Role();
  if (!role || role->IsFree() || !role->IsMovable()) return nullptr;
  return dynamic_cast<StateCombat*>(role->sequentStateHandler);
}

Vec3 CharacterModel::PlaceOf(const std::string& posStr) const {
  const int side = character ? static_cast<int>(character->directionX) : 1;
  return object().position() + QVHelper::TranslatePosString(posStr, side) * modelScale;
}

void CharacterModel::MotionAnimation(const std::string& posStr) {
  StateCombat* state = GetStateCombat();
  if (!state) return;
  const float wait = state->attackData ? state->attackData->attackAnimation : 0;
  if (wait <= 0) return state->EnableCombat(true);

  if (QVHelper::IsTimeSoul(character->CharacterId()) || character->flashes) {
    Run(Flash(wait));
  } else if (wait >= kMinGlowSeconds) {
    if (Object* glow = ShowAt(GoCacheService::Instance()->GetAttackAnimation(), PlaceOf(posStr), 0, 0.3f)) {
      if (auto* clip = glow->Get<Animator>()) clip->speed = 0.5f / (wait - 0.1f);
    }
  }
  Run(StopClip(wait, state->currentState, [state] { state->EnableCombat(true); }));
}

void CharacterModel::DiruAnimation(const std::string& posStr) { MotionAnimation(posStr); }

// Fades to white until the attack is active, or the role is hit.
Routine CharacterModel::Flash(float seconds) {
  const auto white = WhiteMaterial();
  const Ref<RoleCharacter> role = Role();
  for (float elapsed = 0; elapsed < seconds && role && role->sequentState != ERoleState::被攻击;) {
    Glow(white, 0.3f + 0.7f * elapsed / seconds);
    co_await NextFrame{};
    elapsed += FrameTime();
  }
  EndGlow(white);
}

void CharacterModel::Glow(const std::shared_ptr<Material>& white, float strength) {
  white->SetFloat("strength", strength);
  if (looks_[static_cast<std::size_t>(Look::Glow)] != white) Wear(Look::Glow, white);
}

// Does nothing when another glow has replaced this one.
void CharacterModel::EndGlow(const std::shared_ptr<Material>& white) {
  if (looks_[static_cast<std::size_t>(Look::Glow)] == white) Wear(Look::Glow, nullptr);
}

void CharacterModel::AttackDash(int frame) {
  StateCombat* state = GetStateCombat();
  if (!state) return;
  state->EnableDash(frame);
  Run(StopClip(frame / QVConfig::FrameRate, state->currentState, nullptr));
}

void CharacterModel::AttackHit() {
  if (StateCombat* state = GetStateCombat()) state->HandleHit();
}

void CharacterModel::AttackEnd(int frame) {
  const Ref<RoleCharacter> role = Role();
  if (!role) return;
  Run(StopClip((frame ? frame : kEndFrames) / QVConfig::FrameRate, role->sequentState, [role] {
    if (role->sequentState != ERoleState::被攻击 && role->sequentStateHandler)
      role->sequentStateHandler->NextState();
  }));
}

void CharacterModel::AttackHold(const std::string& posStr) {
  ShowAt(GoCacheService::Instance()->GetAttackHold(), PlaceOf(posStr));
}

void CharacterModel::AttackCharge() {
  const RoleCharacter* role = Role();
  if (!role || role->CharacterId() != static_cast<int>(EPlayerId::瓦德) || !role->weaponConfigRefit) return;
  const auto sword = role->weaponConfigRefit->GetWeaponAttack(ERoleState::None);
  if (sword && sword->weaponType == EWeaponType::剑 && sword->chargeTime > 0) Run(Charge(sword->chargeTime));
}

// Pauses the clip while the button is held, and glows more and more.
Routine CharacterModel::Charge(float seconds) {
  const Ref<RoleCharacter> role = Role();
  auto* state = dynamic_cast<StateCombat*>(CurrentState());
  if (!mainSprite || !state) co_return;
  PauseMotion();
  const unsigned pose = poses_;
  const auto white = WhiteMaterial();
  float left = seconds;
  for (int frames = 0; InputService::CheckX() && role && role->sequentStateHandler == state; ++frames) {
    if (frames == kChargeFrames) Notify(QVEventType::CV_GAME_MOTION, MotionNormal::蓄力中);
    if (frames >= kChargeFrames) {
      Glow(white, 1 - 0.7f * std::max(left, 0.0f) / seconds);
      if (left < 0) state->SetChargeFinished();
    }
    co_await NextFrame{};
    left -= FrameTime();
  }
  Notify(QVEventType::CV_GAME_MOTION, MotionNormal::None);
  EndGlow(white);
  if (poses_ == pose) ResumeMotion();
}

void CharacterModel::BitoAim() {
  StateCombat* state = GetStateCombat();
  if (!state) return;
  state->OnClipEvent("BitoAim", {});
  const float wait = state->attackData ? state->attackData->attackAnimation : 0;
  Run(StopClip(wait, state->currentState, [state] { state->EnableCombat(true); }));
}

void CharacterModel::TouchdownEffect() {
  const StateCombat* state = GetStateCombat();
  if (!state || !state->attackData || state->attackData->attackRangeA <= 0 || !character->modelBottom) return;
  Object* dust = GoCacheService::Instance()->GetAttackShieldGround();
  if (!dust) return;
  if (auto* picture = dust->Get<Renderer>()) picture->sortingOrder = character->roleSortingOrder - 49;
  const float size = 1.8f / state->attackData->attackRangeA;
  dust->SetLocalScale({size, size / QVConfig::ovalLWTextureRatio, 1});
  ShowAt(dust, character->modelBottom->position());
}

void CharacterModel::DollFallToGround() {
  ShowAt(GoCacheService::Instance()->GetDollFallToGround(), object().position() - Vec3{0, 0.7f, 0}, 0, 1);
}

// --- Marks that go to the current state

StateSequent* CharacterModel::CurrentState() const {
  const RoleCharacter* role = Role();
  return role ? role->sequentStateHandler : nullptr;
}

void CharacterModel::MotionFreeze() {
  if (const auto* state = dynamic_cast<StateCombat*>(CurrentState()); state && state->freezeFrame)
    PauseMotion();
}

void CharacterModel::MotionEnd() {
  if (StateSequent* state = CurrentState()) state->NextState();
}

void CharacterModel::MotionEffect() {
  if (StateSequent* state = CurrentState()) state->MotionEffect();
}

void CharacterModel::MotionMove() {
  if (StateSequent* state = CurrentState()) state->MotionMove();
}

void CharacterModel::MotionIdle() {
  if (RoleCharacter* role = Role()) role->SetSequentState(ERoleState::闲置);
}

void CharacterModel::OnDead() {
  if (auto* state = dynamic_cast<StateDead*>(CurrentState())) state->OnDead();
}

void CharacterModel::MotionAim() { OnMessage("MotionAim", {}); }
void CharacterModel::MotionBasicShooting() { OnMessage("MotionBasicShooting", {}); }
void CharacterModel::GameOver() { OnMessage("GameOver", {}); }
void CharacterModel::SwormanCharge() { OnMessage("SwormanCharge", {}); }
void CharacterModel::SwordmanArrow(float offsetAngle) { OnMessage("SwordmanArrow", offsetAngle); }
void CharacterModel::GangsterArrow(float offsetAngle) { OnMessage("GangsterArrow", offsetAngle); }
void CharacterModel::ThrowPipe(const std::string& posStr) { OnMessage("ThrowPipe", posStr); }
void CharacterModel::BitoShooting(const std::string& posStr) { OnMessage("BitoShooting", posStr); }

void CharacterModel::OnMessage(std::string_view name, const Value& argument) {
  if (StateSequent* state = CurrentState()) state->OnClipEvent(name, argument);
}

}  // namespace QV
