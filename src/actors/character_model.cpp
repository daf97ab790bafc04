/*
 * Controls the animation and the looks of a character's rig. Init ties it to one owner and finds
 * the animator and the main sprite, on which most other functions depend. Pauses, materials and
 * tints are each stored by reason, and the visible result is worked out again from all reasons at
 * every change. So effects that overlap can end in any order without undoing one another.
 */
#include "actors/character_model.h"

#include "actors/role_character.h"
#include "app/resources/resource_mgr.h"
#include "data/config/qv_config.h"
#include "engine/assets/template.h"
#include "engine/core/log.h"
#include "engine/core/world.h"
#include "engine/graphics/material.h"
#include "framework/helper/qv_helper.h"
#include "fx/role_shadow.h"
#include "fx/sorting.h"
#include "player/stopped_time.h"
#include "story/host/event_mgr.h"
#include "story/world/scene_proxy.h"
#include "world/map_mgr.h"

namespace QV {

namespace {

constexpr float kShadowSize = 6;

enum RoomMaterial { kTownNight = 0, kRedwoods = 1, kPassage = 3 };  // indices into GameFacade::materials

// The character's own name tables come first, because they can name a motion number differently
// from EMotion, which is the fallback.
std::string MotionName(int characterId, int motion) {
  for (const EnumNames* names : QVHelper::GetRoleMotion(characterId))
    if (const std::string* name = names->Name(motion)) return *name;
  return nameOf(static_cast<EMotion>(motion));
}

}  // namespace

void CharacterModel::Init(Character& owner) {
  // A second call must do nothing: RefreshSprite adds the owner's order to the sprites, and a
  // repeat would add it twice.
  if (character) return;
  character = &owner;
  animator = object().Get<Animator>();
  if (animator) animator->time = AnimationTime::Physics;
  modelCollider = object().Get<Collider>();
  // Taken from y, because the sign of x tells which side the model faces.
  modelScale = object().localScale().y;
  mainSprite = object().Find<SpriteRenderer>("帧");
  // Kept before Init's caller can dress the sprite; Wear returns to it when no look is left.
  if (mainSprite) defaultMaterial = mainSprite->material;
  RefreshSprite();
}

RoleCharacter* CharacterModel::Role() const { return dynamic_cast<RoleCharacter*>(character.get()); }

// --- Motions

void CharacterModel::Hold(Halt why, bool holds) {
  // One bit for each reason: Pose is 1, Ice 2, StoppedTime 4. With ice during a time stop halts_
  // is 6; when the ice ends, 4 remains and the animation stays still.
  const unsigned one = 1u << static_cast<int>(why);
  halts_ = holds ? halts_ | one : halts_ & ~one;
  // Counts calls, even those that leave the bit as it was, so that StopClip notices when someone
  // else has set the pose since.
  if (why == Halt::Pose) ++poses_;
  if (animator) animator->speed = halts_ ? 0 : speed_;
}

bool CharacterModel::PlayMotion(EMotion state, float speed) {
  if (!animator) return false;
  const int motion = static_cast<int>(state);
  animator->SetInt("EMotion", motion);
  // Speed 0 shows the motion as a held pose and is not stored as the running speed. If ice or a
  // time stop holds the model, a new speed waits in speed_ until they end.
  if (speed != 0) speed_ = speed;
  Hold(Halt::Pose, speed == 0);
  if (QVConfig::showDebug && character)
    character->Log("Vantri动作：" + MotionName(character->CharacterId(), motion));
  return true;
}

void CharacterModel::PauseMotion() { Hold(Halt::Pose, true); }

// Goes on at speed 1, not at the speed from before the pause. Other halts still keep the model
// still.
void CharacterModel::ResumeMotion() {
  speed_ = 1;
  Hold(Halt::Pose, false);
}

void CharacterModel::Walk(float speed) {
  if (animator) animator->pace = speed;
}

// Reads the animator's actual speed, so a halt for any reason counts as a pause.
bool CharacterModel::IsPause() const { return animator && animator->speed == 0; }

void CharacterModel::StandStill(bool stands) {
  Hold(Halt::StoppedTime, stands);
  // Gray is the last Look and covers the others. Passing null at the end uncovers whatever was
  // worn below it.
  Wear(Look::Gray, stands && !StoppedTime::IsPartnerHidden() ? Material::Plain("gray") : nullptr);
}

Routine CharacterModel::StopClip(float timeMax, ERoleState stateOrigin, std::function<void()> stopFinish) {
  PauseMotion();
  // Must be read after PauseMotion, which changes the count itself.
  const unsigned pose = poses_;
  const Ref<RoleCharacter> role = Role();
  // Tells this stay in the state from a later one: leaving and entering the same state again
  // changes the count. Without a role goesOn is false, so the motion resumes at once and
  // stopFinish is not called.
  const std::uint32_t visit = role ? role->stateChanges() : 0;
  const auto goesOn = [&] {
    return role && role->sequentState == stateOrigin && role->stateChanges() == visit;
  };
  for (float elapsed = 0; elapsed < timeMax && goesOn();) {
    co_await NextFrame{};
    if (role && (!role->StandsStill() || AnyEventRuns())) elapsed += FrameTime();
  }
  if (poses_ == pose) ResumeMotion();  // else the pose has been set or ended by others since
  // Asked again, because the loop also ends when the role leaves the state. Resuming comes first,
  // so that it cannot overwrite a motion that stopFinish starts.
  if (stopFinish && goesOn()) stopFinish();
}

// --- Looks

void CharacterModel::RefreshSprite() { RaiseOrder(object(), character->roleSortingOrder); }

void CharacterModel::SetScale(float factor) {
  // Factors build up: 2 followed by 0.5 gives the first size again. A model of scale 1 that is
  // mirrored, with x at -1, becomes (-1.5, 1.5, 1.5) with factor 1.5.
  modelScale *= factor;
  // It keeps facing the same side.
  const float side = std::copysign(modelScale, object().localScale().x);
  object().SetLocalScale({side, modelScale, modelScale});
}

void CharacterModel::SetMainOrder(int offset) {
  if (!mainSprite) return;
  // Applies the difference to the last offset: after 5, a call with 20 raises the parts by 15, and
  // 0 takes them back. Their order among themselves is kept.
  RaiseOrder(mainSprite->object(), offset - std::exchange(mainOrder_, offset));
}

void CharacterModel::Wear(Look look, const std::shared_ptr<Material>& material) {
  looks_[static_cast<std::size_t>(look)] = material;
  if (!mainSprite) return;
  // Searched from the back, so the later entry of Look wins. Ice over a given material shows ice;
  // once it is removed, the given material shows again.
  const auto worn =
      std::find_if(looks_.rbegin(), looks_.rend(), [](const auto& one) { return one != nullptr; });
  const auto& seen = worn == looks_.rend() ? defaultMaterial : *worn;
  for (auto* picture : mainSprite->object().InChildren<SpriteRenderer>(true)) picture->material = seen;
}

void CharacterModel::UpdateShader() {
  if (!mainSprite || !character) return;
  const int map = static_cast<int>(MapMgr::nowMapId);
  std::size_t material;
  if (QVHelper::IsTownOutdoor(map)) {
    // By day the town clears Look::Room and also a material set by SetShader. Maps that match no
    // branch leave the looks as they are.
    if (!SceneProxy::IsNight()) return DefaultShader();
    material = kTownNight;
  } else if (QVHelper::IsHongShanLin(map)) {
    if (character->keepsLook) return;
    material = kRedwoods;
  } else if (QVHelper::IsPassage(map)) {
    material = kPassage;
  } else {
    return;
  }
  const GameFacade* facade = GameFacade::Get();
  if (!facade || material >= facade->materials.size()) return;
  customMaterial = facade->materials[material];
  Wear(Look::Room, customMaterial);
}

void CharacterModel::SetShader(const std::shared_ptr<Material>& material) { Wear(Look::Given, material); }

// Ice, Glow and Gray stay on until whoever set them removes them.
void CharacterModel::DefaultShader() {
  Wear(Look::Room, nullptr);
  RecoverShader();
}

void CharacterModel::RecoverShader() { Wear(Look::Given, nullptr); }

void CharacterModel::Tint(const Color& color, int why) {
  tints_[why] = color;
  if (!mainSprite) return;
  // Multiplied anew from the stored tints, so one can change without a trace in the others. (0.5,
  // 1, 1) and (1, 0.5, 1) give (0.5, 0.5, 1); turning the first white leaves (1, 0.5, 1).
  Color all;
  for (const auto& [reason, one] : tints_) all = all * one;
  for (auto* picture : mainSprite->object().InChildren<SpriteRenderer>(true)) picture->color = all;
}

void CharacterModel::ShowShadow() {
  // Clips may call this repeatedly; an existing shadow is kept. Its order is 10 below the role's,
  // which puts it behind the body.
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
  if (!roleShadow || !character) return;
  // A directionX other than -1 counts as facing left. The tilt and the x offset change sign
  // together, which mirrors the shadow.
  const float side = character->directionX == -1 ? -1 : 1;
  roleShadow->SetLocalRotation(Quat::AboutZ(-10 * side));
  roleShadow->SetLocalPosition({-0.3f * side, -3.2f, 0});
}

void CharacterModel::HideAllModel() {
  // Scaling to zero hides the model while its object stays active. modelScale is untouched, so a
  // later SetScale can make it visible again.
  if (animator) animator->object().SetLocalScale({});
}

}  // namespace QV
