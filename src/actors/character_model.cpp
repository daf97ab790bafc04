#include "actors/character_model.h"

#include <algorithm>

#include "actors/motion_normal.h"
#include "actors/role_character.h"
#include "actors/states/shared_states.h"
#include "app/host/game.h"
#include "app/input/input_service.h"
#include "app/resources/resource_mgr.h"
#include "data/characters/weapons.h"
#include "data/config/qv_config.h"
#include "engine/assets/template.h"
#include "engine/core/log.h"
#include "engine/core/world.h"
#include "engine/graphics/material.h"
#include "framework/event_types.h"
#include "framework/helper/qv_helper.h"
#include "fx/go_cache_service.h"
#include "fx/role_shadow.h"
#include "fx/sorting.h"
#include "player/stopped_time.h"
#include "story/host/event_mgr.h"
#include "story/world/scene_proxy.h"
#include "world/map_mgr.h"

namespace QV {

REGISTER(CharacterModel)

namespace {

constexpr float kGlowFrom = 0.2f;  // seconds; shorter ones are not shown
constexpr int kEndFrames = 2;
constexpr int kFramesToCharge = 16;  // that the button is held before it shows
constexpr float kShadowSize = 6;

enum Look { kTownNight = 0, kRedwoods = 1, kPassage = 3 };  // in GameFacade::materials

std::string MotionName(int characterId, int motion) {
  for (const EnumNames* names : QVHelper::GetRoleMotion(characterId))
    if (const std::string* name = names->Name(motion)) return *name;
  return nameOf(static_cast<EMotion>(motion));
}

std::shared_ptr<Material> WhiteMaterial() {
  auto material = std::make_shared<Material>();
  material->shader = "tint";
  material->SetColor("color", {1, 1, 1, 1});
  return material;
}

}  // namespace

const std::shared_ptr<Material>& PlainMaterial(const std::string& shader) {
  static std::map<std::string, std::shared_ptr<Material>> known;
  auto& material = known[shader];
  if (!material) (material = std::make_shared<Material>())->shader = shader;
  return material;
}

void CharacterModel::Init(Character& owner) {
  PATCHABLE(CharacterModel::Init, owner);
  character = &owner;
  animator = object().Get<Animator>();
  if (animator) animator->time = AnimationTime::Physics;
  modelCollider = object().Get<Collider>();
  modelScale = object().localScale().y;
  mainSprite = QVHelper::FindChildNodeComponent<SpriteRenderer>(&object(), "帧");
  if (mainSprite) defaultMaterial = mainSprite->material;
  if (animator && halts_) animator->speed = 0;  // it came while time stands still
  if (looks_.back()) Wear(Look::Gray, looks_.back());
  RefreshSprite();
}

RoleCharacter* CharacterModel::Role() const {
  PATCHABLE(CharacterModel::Role);
  return dynamic_cast<RoleCharacter*>(character.get());
}

// --- Motions

void CharacterModel::Hold(Halt why, bool holds) {
  PATCHABLE(CharacterModel::Hold, why, holds);
  const unsigned one = 1u << static_cast<int>(why);
  halts_ = holds ? halts_ | one : halts_ & ~one;
  if (why == Halt::Pose) ++poses_;
  if (animator) animator->speed = halts_ ? 0 : speed_;
}

bool CharacterModel::PlayMotion(EMotion state, float speed) {
  PATCHABLE(CharacterModel::PlayMotion, state, speed);
  if (!animator) return false;
  const int motion = static_cast<int>(state);
  animator->SetInt("EMotion", motion);
  if (speed != 0) speed_ = speed;
  Hold(Halt::Pose, speed == 0);
  if (QVConfig::showDebug && character)
    character->Log("Vantri动作：" + MotionName(character->CharacterId(), motion));
  return true;
}

void CharacterModel::PauseMotion() {
  PATCHABLE(CharacterModel::PauseMotion);
  Hold(Halt::Pose, true);
}

void CharacterModel::ResumeMotion() {
  PATCHABLE(CharacterModel::ResumeMotion);
  Hold(Halt::Pose, false);
}

bool CharacterModel::IsPause() const {
  PATCHABLE(CharacterModel::IsPause);
  return animator && animator->speed == 0;
}

void CharacterModel::StandStill(bool stands) {
  PATCHABLE(CharacterModel::StandStill, stands);
  Hold(Halt::StoppedTime, stands);
  Wear(Look::Gray, stands && !StoppedTime::HidesHer() ? PlainMaterial("gray") : nullptr);
}

Routine CharacterModel::StopClip(float timeMax, ERoleState stateOrigin, std::function<void()> stopFinish) {
  PATCHABLE_ROUTINE(CharacterModel::StopClip, timeMax, stateOrigin, stopFinish);
  PauseMotion();
  const unsigned pose = poses_;
  const Ref<RoleCharacter> role = Role();
  const std::uint32_t visit = role ? role->stateChanges() : 0;
  const auto goesOn = [&] {
    return role && role->sequentState == stateOrigin && role->stateChanges() == visit;
  };
  for (float elapsed = 0; elapsed < timeMax && goesOn();) {
    co_await NextFrame{};
    if (role && (!role->StandsStill() || AnyEventRuns())) elapsed += FrameTime();
  }
  if (poses_ == pose) ResumeMotion();  // else somebody else holds it by now, or has let it go
  if (stopFinish && goesOn()) stopFinish();
}

// --- Looks

void CharacterModel::RefreshSprite() {
  PATCHABLE(CharacterModel::RefreshSprite);
  RaiseOrder(object(), character->roleSortingOrder);
}

void CharacterModel::SetScale(float factor) {
  PATCHABLE(CharacterModel::SetScale, factor);
  modelScale *= factor;
  object().SetLocalScale({modelScale, modelScale, modelScale});
}

void CharacterModel::SetMainOrder(int offset) {
  PATCHABLE(CharacterModel::SetMainOrder, offset);
  if (!mainSprite) return;
  RaiseOrder(mainSprite->object(), offset - std::exchange(mainOrder_, offset));
}

void CharacterModel::Wear(Look look, const std::shared_ptr<Material>& material) {
  PATCHABLE(CharacterModel::Wear, look, material);
  looks_[static_cast<std::size_t>(look)] = material;
  if (!mainSprite) return;
  const auto worn =
      std::find_if(looks_.rbegin(), looks_.rend(), [](const auto& one) { return one != nullptr; });
  const auto& seen = worn == looks_.rend() ? defaultMaterial : *worn;
  for (auto* picture : mainSprite->object().InChildren<SpriteRenderer>(true)) picture->material = seen;
}

void CharacterModel::UpdateShader() {
  PATCHABLE(CharacterModel::UpdateShader);
  if (!mainSprite || !character) return;
  const int map = static_cast<int>(MapMgr::nowMapId);
  std::size_t look;
  if (QVHelper::IsTownOutdoor(map)) {
    const SceneProxy* proxy = SceneProxy::Get();
    if (!proxy || proxy->CurrentTimePeriod() != ETimePeriod::夜晚) return DefaultShader();
    look = kTownNight;
  } else if (QVHelper::IsHongShanLin(map)) {
    if (character->Traits().keepsLook) return;
    look = kRedwoods;
  } else if (QVHelper::IsPassage(map)) {
    look = kPassage;
  } else {
    return;
  }
  const GameFacade* facade = GameFacade::Get();
  if (!facade || look >= facade->materials.size()) return;
  customMaterial = facade->materials[look];
  Wear(Look::Room, customMaterial);
}

void CharacterModel::SetShader(const std::shared_ptr<Material>& material) {
  PATCHABLE(CharacterModel::SetShader, material);
  Wear(Look::Given, material);
}

void CharacterModel::DefaultShader() {
  PATCHABLE(CharacterModel::DefaultShader);
  Wear(Look::Room, nullptr);
  RecoverShader();
}

void CharacterModel::RecoverShader() {
  PATCHABLE(CharacterModel::RecoverShader);
  Wear(Look::Given, nullptr);
}

void CharacterModel::Tint(const Color& color, int why) {
  PATCHABLE(CharacterModel::Tint, color, why);
  tints_[why] = color;
  if (!mainSprite) return;
  Color all;
  for (const auto& [reason, one] : tints_) all = all * one;
  for (auto* picture : mainSprite->object().InChildren<SpriteRenderer>(true)) picture->color = all;
}

void CharacterModel::ShowShadow() {
  PATCHABLE(CharacterModel::ShowShadow);
  if (!mainSprite || !character || roleShadow) return;
  const auto pattern = ResourceMgr::Load<Template>("Prefabs\\Shadow\\ShadowBottom");
  if (!pattern) return;
  roleShadow = pattern->Make();
  roleShadow->SetParent(&object());
  roleShadow->SetLocalScale({kShadowSize, kShadowSize, kShadowSize});
  roleShadow->GetOrAdd<RoleShadow>()->Init(*mainSprite, character->roleSortingOrder - 10);
  ChangeShadowDirection();
}

void CharacterModel::ChangeShadowDirection() {
  PATCHABLE(CharacterModel::ChangeShadowDirection);
  if (!roleShadow || !character) return;
  const float side = character->directionX == -1 ? -1 : 1;
  roleShadow->SetLocalRotation(Quat::AboutZ(-10 * side));
  roleShadow->SetLocalPosition({-0.3f * side, -3.2f, 0});
}

void CharacterModel::HideAllModel() {
  PATCHABLE(CharacterModel::HideAllModel);
  if (animator) animator->object().SetLocalScale({});
}

// --- Marks of attacks

StateCombat* CharacterModel::GetStateCombat() const {
  PATCHABLE(CharacterModel::GetStateCombat);
  const RoleCharacter* role = Role();
  if (!role || role->IsFree() || !role->IsMovable()) return nullptr;
  return dynamic_cast<StateCombat*>(role->sequentStateHandler);
}

Vec3 CharacterModel::PlaceOf(const std::string& posStr) const {
  PATCHABLE(CharacterModel::PlaceOf, posStr);
  const int side = character ? static_cast<int>(character->directionX) : 1;
  return object().position() + QVHelper::TranslatePosString(posStr, side) * modelScale;
}

void CharacterModel::MotionAnimation(const std::string& posStr) {
  PATCHABLE(CharacterModel::MotionAnimation, posStr);
  StateCombat* state = GetStateCombat();
  if (!state) return;
  const float wait = state->attackData ? state->attackData->attackAnimation : 0;
  if (wait <= 0) return state->EnableCombat(true);

  if (QVHelper::IsTimeSoul(character->CharacterId()) || character->Traits().flashes) {
    Run(Flash(wait));
  } else if (wait >= kGlowFrom) {
    if (Object* glow = ShowAt(GoCacheService::Instance()->GetAttackAnimation(), PlaceOf(posStr), 0, 0.3f)) {
      if (auto* clip = glow->Get<Animator>()) clip->speed = 0.5f / (wait - 0.1f);
    }
  }
  Run(StopClip(wait, state->currentState, [state] { state->EnableCombat(true); }));
}

void CharacterModel::DiruAnimation(const std::string& posStr) {
  PATCHABLE(CharacterModel::DiruAnimation, posStr);
  MotionAnimation(posStr);
}

// Goes over to white until the attack is live.
Routine CharacterModel::Flash(float seconds) {
  PATCHABLE_ROUTINE(CharacterModel::Flash, seconds);
  const auto white = WhiteMaterial();
  const Ref<RoleCharacter> role = Role();
  const std::uint32_t visit = role ? role->stateChanges() : 0;
  for (float elapsed = 0; elapsed < seconds && role && role->stateChanges() == visit;) {
    Glow(white, 0.3f + 0.7f * elapsed / seconds);
    co_await NextFrame{};
    if (role && !role->StandsStill()) elapsed += FrameTime();
  }
  EndGlow(white);
}

void CharacterModel::Glow(const std::shared_ptr<Material>& white, float strength) {
  PATCHABLE(CharacterModel::Glow, white, strength);
  white->SetFloat("strength", strength);
  if (looks_[static_cast<std::size_t>(Look::Glow)] != white) Wear(Look::Glow, white);
}

// Unless it has begun to glow for another reason.
void CharacterModel::EndGlow(const std::shared_ptr<Material>& white) {
  PATCHABLE(CharacterModel::EndGlow, white);
  if (looks_[static_cast<std::size_t>(Look::Glow)] == white) Wear(Look::Glow, nullptr);
}

void CharacterModel::AttackDash(int frame) {
  PATCHABLE(CharacterModel::AttackDash, frame);
  StateCombat* state = GetStateCombat();
  if (!state) return;
  state->EnableDash(frame);
  Run(StopClip(frame / QVConfig::FrameRate, state->currentState, nullptr));
}

void CharacterModel::AttackHit() {
  PATCHABLE(CharacterModel::AttackHit);
  if (StateCombat* state = GetStateCombat()) state->HandleHit();
}

void CharacterModel::AttackEnd(int frame) {
  PATCHABLE(CharacterModel::AttackEnd, frame);
  const Ref<RoleCharacter> role = Role();
  if (!role) return;
  if (auto* state = dynamic_cast<StateCombat*>(role->sequentStateHandler)) state->AttackEnd();
  Run(StopClip((frame ? frame : kEndFrames) / QVConfig::FrameRate, role->sequentState, [role] {
    if (role->sequentState != ERoleState::被攻击 && role->sequentStateHandler)
      role->sequentStateHandler->NextState();
  }));
}

void CharacterModel::AttackHold(const std::string& posStr) {
  PATCHABLE(CharacterModel::AttackHold, posStr);
  ShowAt(GoCacheService::Instance()->GetAttackHold(), PlaceOf(posStr));
}

void CharacterModel::AttackCharge() {
  PATCHABLE(CharacterModel::AttackCharge);
  const RoleCharacter* role = Role();
  if (!role || role->CharacterId() != static_cast<int>(EPlayerId::瓦德) || !role->weaponConfigRefit) return;
  const auto sword = role->weaponConfigRefit->GetWeaponAttack(ERoleState::None);
  if (sword && sword->weaponType == EWeaponType::剑 && sword->chargeTime > 0) Run(Charge(sword->chargeTime));
}

// Holds the picture as long as the button is held, and glows more and more.
Routine CharacterModel::Charge(float seconds) {
  PATCHABLE_ROUTINE(CharacterModel::Charge, seconds);
  const Ref<RoleCharacter> role = Role();
  auto* state = dynamic_cast<StateCombat*>(CurrentState());
  if (!mainSprite || !state) co_return;
  PauseMotion();
  const unsigned pose = poses_;
  const auto white = WhiteMaterial();
  float left = seconds;
  for (int frames = 0; InputService::CheckX() && role && role->sequentStateHandler == state; ++frames) {
    if (frames == kFramesToCharge)
      Game::Get()->SendNotification(QVEventType::CV_GAME_MOTION, MotionNormal::蓄力中);
    if (frames >= kFramesToCharge) {
      Glow(white, 1 - 0.7f * std::max(left, 0.0f) / seconds);
      if (left < 0) state->SetChargeFinished();
    }
    co_await NextFrame{};
    left -= FrameTime();
  }
  Game::Get()->SendNotification(QVEventType::CV_GAME_MOTION, MotionNormal::None);
  EndGlow(white);
  if (poses_ == pose) ResumeMotion();
}

void CharacterModel::BitoAim() {
  PATCHABLE(CharacterModel::BitoAim);
  StateCombat* state = GetStateCombat();
  if (!state) return;
  state->OnClipEvent("BitoAim", {});
  const float wait = state->attackData ? state->attackData->attackAnimation : 0;
  Run(StopClip(wait, state->currentState, [state] { state->EnableCombat(true); }));
}

void CharacterModel::TouchdownEffect() {
  PATCHABLE(CharacterModel::TouchdownEffect);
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
  PATCHABLE(CharacterModel::DollFallToGround);
  ShowAt(GoCacheService::Instance()->GetDollFallToGround(), object().position() - Vec3{0, 0.7f, 0}, 0, 1);
}

// --- Marks that the current state hears

StateSequent* CharacterModel::CurrentState() const {
  PATCHABLE(CharacterModel::CurrentState);
  const RoleCharacter* role = Role();
  return role ? role->sequentStateHandler : nullptr;
}

void CharacterModel::MotionFreeze() {
  PATCHABLE(CharacterModel::MotionFreeze);
  if (const auto* state = dynamic_cast<StateCombat*>(CurrentState()); state && state->freezeFrame)
    PauseMotion();
}

void CharacterModel::MotionEnd() {
  PATCHABLE(CharacterModel::MotionEnd);
  if (StateSequent* state = CurrentState()) state->NextState();
}

void CharacterModel::MotionEffect() {
  PATCHABLE(CharacterModel::MotionEffect);
  if (StateSequent* state = CurrentState()) state->MotionEffect();
}

void CharacterModel::MotionMove() {
  PATCHABLE(CharacterModel::MotionMove);
  if (StateSequent* state = CurrentState()) state->MotionMove();
}

void CharacterModel::MotionIdle() {
  PATCHABLE(CharacterModel::MotionIdle);
  if (RoleCharacter* role = Role()) role->SetSequentState(ERoleState::闲置);
}

void CharacterModel::OnDead() {
  PATCHABLE(CharacterModel::OnDead);
  if (auto* state = dynamic_cast<StateDead*>(CurrentState())) state->OnDead();
}

#define STATE_EVENT(Name)            \
  void CharacterModel::Name() {      \
    PATCHABLE(CharacterModel::Name); \
    OnMessage(#Name, {});            \
  }
#define STATE_EVENT_WITH(Name, Type, argument) \
  void CharacterModel::Name(Type argument) {   \
    PATCHABLE(CharacterModel::Name, argument); \
    OnMessage(#Name, argument);                \
  }
STATE_EVENT(MotionAim)
STATE_EVENT(MotionBasicShooting)
STATE_EVENT(GameOver)
STATE_EVENT(SwormanCharge)
STATE_EVENT_WITH(SwordmanArrow, float, offsetAngle)
STATE_EVENT_WITH(GangsterArrow, float, offsetAngle)
STATE_EVENT_WITH(ThrowPipe, const std::string&, posStr)
STATE_EVENT_WITH(BitoShooting, const std::string&, posStr)

void CharacterModel::OnMessage(std::string_view name, const Value& argument) {
  PATCHABLE(CharacterModel::OnMessage, name, argument);
  if (StateSequent* state = CurrentState()) state->OnClipEvent(name, argument);
}

}  // namespace QV
