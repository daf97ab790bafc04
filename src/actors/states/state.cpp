/*
 * Carries out the shared part of a role's states: timing, motion, sound, routines and clean-up.
 * Init ties a state to its role once, and OnStart and OnStop then frame each visit, resetting the
 * timer while the sound object is kept for the next one. A sequential state leaves by asking the
 * role for another state. A concurrent state sets its stop flag, and its next MyUpdate removes it
 * from the role.
 */
#include "actors/states/state.h"

#include "actors/role_character.h"
#include "app/audio/audio_system.h"
#include "data/config/qv_config.h"
#include "data/enums/bearing.h"
#include "data/enums/fighting.h"
#include "data/enums/game.h"
#include "data/enums/head_words.h"
#include "data/save/save_service.h"
#include "data/save/setting_data.h"
#include "engine/core/world.h"
#include "story/world/scene_proxy.h"
#include "world/map_mgr.h"

namespace QV {

namespace {

// The distances that LimitMove keeps from the sides of the map.
constexpr float kSideMargin = 0.5f;
// The negative margin lets a role go 0.4 past the upper edge before LimitMove holds it back.
constexpr double kBottomMargin = 0.8, kTopMargin = -0.4;

void DestroyMesh(Ref<Object>& mesh) {
  if (mesh) Destroy(mesh.get());
  mesh = nullptr;
}

constexpr int kNoBlock = -1, kSlantUp = 100, kSlantDown = 300;

// The hundreds of an EMotion for a direction; kNoBlock when it has none.
int MotionBlock(Motion::By direction, EDirection facing, float angle) {
  // The last three facings mirror earlier ones and share their blocks: 6 uses that of 4, 7 that of
  // 3 and 8 that of 2. The first entry also serves facings out of range, which therefore show no
  // motion.
  constexpr int kBlocks[] = {kNoBlock, 0, kSlantUp, 200, kSlantDown, 400, kSlantDown, 200, kSlantUp};
  const int block = OfFacing(facing, kBlocks);
  switch (direction) {
    case Motion::By::Facing:
      return block;
    case Motion::By::Slant:
      return block == kSlantUp || block == kSlantDown ? block : kNoBlock;
    case Motion::By::AttackAngle:
      // Adding 360 makes small negative angles positive, as fmod keeps the sign. An angle of -30
      // becomes 330 and takes the lower block, while 30 takes the upper one.
      return std::fmod(angle + 360, 360.0f) < 180 ? kSlantUp : kSlantDown;
    default:
      // Motion::Always holds a complete EMotion number, so nothing is added to it.
      return 0;
  }
}

}  // namespace

// --- StateSequent

void StateSequent::Init(RoleCharacter& character, ERoleState roleState) {
  sceneProxy = SceneProxy::Get();
  settingData = SaveService::Instance()->settingData;
  currentState = roleState;
  roleCharacter = &character;
  CacheSequent();
  // This comes last because the sound's name is built from the role and the state set above.
  InitEffectSound();
}

void StateSequent::CacheSequent() { roleCharacter->AddStateSequent(currentState, *this); }

void StateSequent::OnStart() {
  timeCount = 0;
  nextState = row->rules.next;
  roleCharacter->Log("切换到" + StateName() + "状态");
  if (const std::uint32_t sound = row->rules.sound) PlayEffect(sound);
  if (const EHeadWord word = row->rules.word; word != EHeadWord::默认) roleCharacter->HeadWord(word);
}

void StateSequent::OnMotion() { PlayMotion(row->motion); }

void StateSequent::MyUpdate() {
  if (!roleCharacter->ActsInStoppedTime()) timeCount += kFixedStep;
}

void StateSequent::OnStop() {
  timeCount = 0;
  // A loop is paused here, but a sound that plays once may ring out after the state has ended.
  StopEffectSound(false);
  DestroyMesh(skillMeshGo);
}

void StateSequent::OnDestroy() {
  if (effectSound) Destroy(&effectSound->object());
}

std::string StateSequent::StateName() const {
  // Some roles have names of their own for common states.
  const bool hasOwnName =
      static_cast<int>(currentState) > QVConfig::commonStateEnd || (row && !row->name.empty());
  return hasOwnName ? GetCustomStateName() : nameOf(currentState);
}

std::string StateSequent::GetCustomStateName() const {
  return row->name.empty() ? nameOf(currentState) : std::string(row->name);
}

void StateSequent::Idle() { roleCharacter->StartIdle(EDirection::None); }

void StateSequent::NextState() { roleCharacter->SetSequentState(nextState); }

void StateSequent::LastState() { roleCharacter->SetSequentState(lastState); }

void StateSequent::PlayMotion(const Motion& motion) {
  if (motion.number == 0) return;
  const int block = MotionBlock(motion.direction, roleCharacter->currentDirection, MotionAngle());
  // Facing 4 has block 300, so action 41 plays motion 341.
  if (block != kNoBlock) roleCharacter->PlayMotion(static_cast<EMotion>(block + motion.number), motion.speed);
}

float StateSequent::MotionAngle() const { return roleCharacter->GetDefaultAngle(); }

Running StateSequent::Run(Routine routine) {
  // Finished routines are dropped at each call, which keeps the list short during a long visit.
  std::erase_if(routines_, [](const Running& one) { return one.Done(); });
  return routines_.emplace_back(roleCharacter->Run(std::move(routine)));
}

void StateSequent::EndVisit() {
  // The list is emptied before the routines are stopped, so a Run called meanwhile cannot alter
  // the list being walked.
  for (Running& routine : std::exchange(routines_, {})) routine.Stop();
}

// --- Its sound

void StateSequent::InitEffectSound() {
  if (effectSoundId == 0) return;
  effectVolumnDefault = AudioSystem::Get()->GetDefaultVolumn(effectSoundId);
  effectSound = CreateSound(effectSoundId);
  // The new sound is silenced at once, whether it loops or not, and waits for PlayEffectSound.
  StopEffectSound(true);
}

AudioSource* StateSequent::CreateSound(std::uint32_t audioId) {
  AudioSource* sound = AudioSystem::Get()->PlayClipByVolumePercent(audioId, 1, true, EAudioType::音效, -1);
  if (sound) sound->object().name = roleCharacter->CharacterName() + StateName() + "音效";
  return sound;
}

void StateSequent::PlayEffectSound() {
  if (!effectSound) return;
  if (!effectSound->loop) {
    effectSound->Play();
  } else if (!effectSound->playing()) {
    // Moving states call this in each step, so a loop is touched only when it is not playing.
    // Changes of the volume setting or offset take effect at that moment.
    effectSound->volume = effectVolumnDefault * settingData->volumeEffect * effectVolumnOffset;
    effectSound->Resume();
  }
}

void StateSequent::StopEffectSound(bool handleUnLoop) {
  if (!effectSound) return;
  if (effectSound->loop)
    effectSound->Pause();
  else if (handleUnLoop)
    effectSound->Stop();
}

Vec3 StateSequent::LimitMove(Vec3 pos, Vec3 move) const {
  MapMgr* map = GameFacade::GetMapMgr();
  if (!map) return move;
  const auto leaves = [](float place, float step, MapMgr::Range range, double low, double high) {
    // Near an edge only steps farther out are refused. With a low edge of 0 and a margin of 0.5, a
    // role at 0.4 may move by +1 but not by -1.
    if (place < range.low + low) return step < 0;
    return place > range.high - high && step > 0;
  };
  const bool off = leaves(pos.x, move.x, map->GetMapRangeX(), kSideMargin, kSideMargin) ||
                   leaves(pos.y, move.y, map->GetMapRangeY(), kBottomMargin, kTopMargin);
  // One axis leading off the map cancels the whole move, so the role does not slide along the
  // edge.
  return off ? Vec3{} : move;
}

// --- StateConcurrent

void StateConcurrent::Init(RoleCharacter& character, ERoleState roleState) {
  sceneProxy = SceneProxy::Get();
  currentState = roleState;
  roleCharacter = &character;
  SetAttackData();
}

void StateConcurrent::SetAttackData() {
  attackData = roleCharacter->GetAttackData(currentState, EWeaponMode::None);
  // Without attack data the range keeps its former value.
  if (attackData) attackRange = attackData->attackRangeA;
}

void StateConcurrent::OnStart() {
  timeCount = 0;
  roleCharacter->Log("被动技能" + nameOf(currentState) + "开始");
}

void StateConcurrent::MyUpdate() {
  timeCount += kFixedStep;
  // OnStop may destroy this object, so an override that calls this method must not use its members
  // afterwards if stop was set.
  if (stop) OnStop();
}

void StateConcurrent::OnStop() {
  timeCount = 0;
  stop = false;
  DestroyMesh(skillMeshGo);
  // This must stay the last statement, after the fields have been reset.
  roleCharacter->RemoveStateConcurrent(*this);  // may destroy this object
}

// --- Left to subclasses

void StateSequent::OnParam(const StartData& data) {}

void StateSequent::MotionEffect() {}

void StateSequent::MotionMove() {}

void StateSequent::OnClipEvent(std::string_view name, const Value& argument) {}

void StateConcurrent::OnEnable(const StartData& data) {}

void StateConcurrent::OnDestroy() {}

}  // namespace QV
