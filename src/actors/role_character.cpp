#include "actors/role_character.h"

#include "actors/ai/behaviours.h"
#include "actors/character_model.h"
#include "actors/states/moving_states.h"
#include "actors/states/shared_states.h"
#include "app/resources/resource_mgr.h"
#include "data/config/qv_config.h"
#include "data/enums/fighting.h"
#include "data/enums/motions.h"
#include "data/enums/states.h"
#include "engine/assets/template.h"
#include "engine/core/layers.h"
#include "engine/core/log.h"
#include "engine/core/world.h"
#include "engine/graphics/sprite_renderer.h"
#include "framework/helper/qv_helper.h"
#include "player/partner/vod_eziz_ai.h"
#include "player/stopped_time.h"
#include "story/world/scene_proxy.h"
#include "world/map_mgr.h"

namespace QV {

const StateTable RoleCharacter::kBaseStates = {
    nullptr,
    {1, "闲置", New<StateIdle>},  // its motion follows the posture
    {2, "行走", New<StateWalking>, Motion::ByFacing(2)},
    {3, "奔跑", New<StateRunning>, Motion::ByFacing(3)},
    {4, "眩晕", New<StateDizzy>, Motion::Always(EMotion::眩晕)},
    {8, "死亡", New<StateDead>, Motion::Always(EMotion::死亡)},
    {9, "采集", New<StateCollect>, Motion::ByFacing(9)},  // only scripts start it
    {14, "倒退", New<StateBacking>, Motion::ByFacing(3)},
    {99, "被攻击", New<StateBeAttack>, Motion::Always(EMotion::被攻击)},

    {EAIBehaviour::靠近, New<AINear>},
    {EAIBehaviour::战斗, New<AICombat>},
    {EAIBehaviour::躲避, New<AIElude>},
    {EAIBehaviour::巡逻, New<AIWander>},
    {EAIBehaviour::跟随, New<AIFollow>},
    {EAIBehaviour::静止, New<AIStatic>},
    {EAIBehaviour::对峙, New<AIConfront>},
    {EAIBehaviour::探索, New<DiruAIExplore>},
    {EAIBehaviour::隐身, New<AIInvisible>},
    {EAIBehaviour::防御, New<AIDefend>},
    {EAIBehaviour::跑位, New<AIPosition>},
    {EAIBehaviour::虚弱, New<AIWeak>},
};

namespace {

constexpr Color kIndoorShadow{1, 1, 1, 0.8f};

// The first start value. It selects one of several states with the same number.
int FirstNumber(const StartData& data) {
  int number = 0;
  Take(data, 0, number);
  return number;
}

void LogMissing(const std::string& name) { LogError(name + "状态没有实例"); }

// True where lamps light the room: shadows are soft there.
bool IsLampLit() {
  const EGameMap map = MapMgr::nowMapId;
  return QVHelper::IsTownIndoor(map) || (QVHelper::IsTownOutdoor(map) && SceneProxy::IsNight());
}

}  // namespace

// --- Its life

void RoleCharacter::OnAwake() {
  Character::OnAwake();
  InitCollider();
  if (const Object* grid = ResourceMgr::Make("Prefabs\\UI\\HeadGrid", modelHead.get()))
    headGrid = grid->Get<Grid>();
  bottomShadow = modelBottom ? modelBottom->Find("影子") : nullptr;
  if (modelParent) {
    modelFollow = NewObject("Follow", modelParent.get());
    LoadModel();
  }
  CreateMiniMapIcon();
}

void RoleCharacter::LoadModel() {
  const auto model = ResourceMgr::Load<Template>(GetModelPath());
  if (!model) return;
  Object* made = model->Make(modelParent.get());
  made->SetLocalRotation({});
  for (auto* picture : made->InChildren<Renderer>(true)) picture->object().layer = Layer("Role");
  characterModel = made->Get<CharacterModel>();
  if (!characterModel) return;
  characterModel->Init(*this);
  characterModel->UpdateShader();  // for the first picture, which is drawn before OnStart
  if (!bottomShadow || !IsLampLit()) return;
  if (auto* shadow = bottomShadow->Get<SpriteRenderer>()) shadow->color = kIndoorShadow;
}

void RoleCharacter::OnStart() {
  Character::OnStart();
  InitAttribute();
  if (QVConfig::AllowAIPolicy()) InitAI();
  if (characterModel) {
    characterModel->Init(*this);
    characterModel->UpdateShader();
  }
  SetDirection(defaultDirection);
  if (setInitState) StartIdle();
}

// A role that was hidden during an attack has lost the routines that would have ended it: it becomes idle.
void RoleCharacter::OnEnable() {
  if (aiPolicy) aiPolicy->changeTargetInterval = 0;  // its countdown ended when the role was hidden
  if (!dynamic_cast<StateCombat*>(sequentStateHandler)) return;
  if (characterModel) characterModel->ResumeMotion();
  SetSequentState(ERoleState::闲置);
}

void RoleCharacter::OnFixedUpdate() {
  if (sequentStateHandler) sequentStateHandler->MyUpdate();
  if (sequentState != ERoleState::被攻击) CheckDie(nullptr);  // a hit reaction checks this itself, at its end
  if (sequentState == ERoleState::死亡) return;
  CheckAttackCD();
  RunBuffs();
  // A copy: states that end now leave the list.
  for (const auto& state : std::vector(stateConcurrentList))
    if (Active()) state->MyUpdate();
  if (aiPolicy && Active() && MapMgr::MapIsValid && !woodenChild && !StoppedTime::IsOn()) aiPolicy->Update();
}

void RoleCharacter::HandleDestroy() {
  for (const auto& state : states_) state->OnDestroy();
}

void RoleCharacter::InitAI() { ThinkBy(std::make_unique<AIPolicy>()); }

void RoleCharacter::ThinkBy(std::unique_ptr<AIPolicy> policy) {
  PATCHABLE(RoleCharacter::ThinkBy, std::move(policy));
  aiPolicy = std::move(policy);
  if (aiPolicy) aiPolicy->Init(*this);
}

std::shared_ptr<BasicAttack> RoleCharacter::GetAttackData(ERoleState state, EWeaponMode weaponMode) {
  return nullptr;
}

// --- The current state

const StateTable& RoleCharacter::States() const { return kBaseStates; }

std::unique_ptr<StateSequent> RoleCharacter::CreateSequentState(ERoleState state, const StartData& data) {
  const auto* row = States().Find(static_cast<int>(state), FirstNumber(data));
  if (!row) return nullptr;
  auto made = row->make();
  made->row = row;
  return made;
}

StateSequent* RoleCharacter::GetOrCreateState(ERoleState state, const StartData& data) {
  const auto serves = [&](const StateSequent& one) {
    const int startedWith = one.row->rules.startedWith;
    return one.currentState == state && (!startedWith || startedWith == FirstNumber(data));
  };
  const auto known = stateSequentDic.find(state);
  if (known != stateSequentDic.end() && serves(*known->second)) return known->second;
  for (const auto& one : states_)
    if (serves(*one)) return stateSequentDic[state] = one.get();
  auto made = CreateSequentState(state, data);
  if (!made) return nullptr;
  StateSequent& added = *states_.emplace_back(std::move(made));
  added.Init(*this, state);
  return &added;
}

void RoleCharacter::AddStateSequent(ERoleState stateEnum, StateSequent& state) {
  stateSequentDic[stateEnum] = &state;
}

void RoleCharacter::SetSequentState(ERoleState state, const StartData& data) {
  auto* reaction = dynamic_cast<StateBeAttack*>(sequentStateHandler);
  if (state == sequentState && sequentStateHandler) {
    std::shared_ptr<BeAttackParam> hit;
    if (reaction && Take(data, 0, hit)) reaction->ExtendState(hit);
    return;
  }
  if (!Alive()) return;
  if (ForbiddenStateChange(state)) return;

  const std::uint32_t change = ++stateChanges_;
  if (StateSequent* last = std::exchange(sequentStateHandler, nullptr)) {
    last->EndVisit();
    last->OnStop();
  }
  if (stateChanges() != change) return;  // OnStop has set another state

  StateSequent* next = GetOrCreateState(state, data);
  sequentStateHandler = next;
  if (!next) {
    LogMissing(nameOf(state));
    if (state != ERoleState::闲置) SetSequentState(ERoleState::闲置);  // the last state has ended already
    return;
  }
  next->lastState = std::exchange(sequentState, state);
  next->OnStart();
  if (stateChanges() == change) next->OnParam(data);
  if (stateChanges() == change) next->OnMotion();
}

std::uint32_t RoleCharacter::stateChanges() const { return Alive() ? stateChanges_ : 0; }

bool RoleCharacter::ForbiddenStateChange(ERoleState newState) {
  const auto allows = [newState](std::initializer_list<ERoleState> states) {
    return std::find(states.begin(), states.end(), newState) != states.end();
  };
  switch (sequentState) {
    case ERoleState::死亡:
      return true;
    case ERoleState::闪避:
      return !allows({ERoleState::闲置, ERoleState::死亡});
    case ERoleState::眩晕:
      return !allows({ERoleState::闲置, ERoleState::眩晕, ERoleState::死亡, ERoleState::被攻击});
    default:
      return false;
  }
}

// --- Passive states

std::unique_ptr<StateConcurrent> RoleCharacter::CreateConcurrentState(ERoleState state) {
  const auto* row = States().FindPassive(static_cast<int>(state));
  return row ? row->makePassive() : nullptr;
}

void RoleCharacter::SetConcurrentState(ERoleState state, const StartData& data) {
  const std::shared_ptr<StateConcurrent> made = CreateConcurrentState(state);
  if (!made) return LogMissing(nameOf(state));
  AddStateConcurrent(made);
  made->Init(*this, state);
  made->OnStart();
  made->OnEnable(data);
}

void RoleCharacter::AddStateConcurrent(const std::shared_ptr<StateConcurrent>& state) {
  stateConcurrentList.push_back(state);
}

void RoleCharacter::RemoveStateConcurrent(const StateConcurrent& state) {
  std::erase_if(stateConcurrentList, [&](const auto& one) { return one.get() == &state; });
}

// --- What it can do now

bool RoleCharacter::IsMoving() const {
  return sequentState == ERoleState::行走 || sequentState == ERoleState::奔跑 ||
         sequentState == ERoleState::倒退;
}

bool RoleCharacter::IsFree() const { return sequentState == ERoleState::闲置 || IsMoving(); }

bool RoleCharacter::IsAIFree() const { return IsFree() && sequentState != ERoleState::倒退; }

bool RoleCharacter::IsMovable() const {
  return sequentState != ERoleState::死亡 && sequentState != ERoleState::束缚 &&
         sequentState != ERoleState::被攻击;
}

bool RoleCharacter::StandsStill() const {
  return StoppedTime::IsOn() && !QVHelper::IsTimeSoul(CharacterId());
}

bool RoleCharacter::ActsInStoppedTime() const {
  return StoppedTime::IsOn() && QVHelper::IsTimeSoul(CharacterId());
}

// --- Cooldowns

void RoleCharacter::CheckAttackCD() {
  for (const auto& [shared, row] : attacks_)
    if (row->nowCooldownDuration > 0) row->nowCooldownDuration -= kFixedStep;
}

std::shared_ptr<BasicAttack> RoleCharacter::UsedRow(ERoleState state) {
  return stateSequentDic.contains(state) ? GetAttackData(state, EWeaponMode::None) : nullptr;
}

bool RoleCharacter::CheckAttackCD(ERoleState state) {
  const auto row = QVHelper::IsSkill(state) ? UsedRow(state) : nullptr;
  return row && row->nowCooldownDuration > 0;
}

void RoleCharacter::SetAttackCD(ERoleState state) {
  if (const auto row = UsedRow(state)) row->nowCooldownDuration = row->cooldownDuration;
}

void RoleCharacter::ClearAttackCD(ERoleState state) {
  if (const auto row = UsedRow(state)) row->nowCooldownDuration = 0;
}

// --- Thinking

void RoleCharacter::SetAI(EAIBehaviour behaviour, const StartData& data) {
  if (behaviour == EAIBehaviour::None) {
    aiBehaviour = nullptr;
    aiState = EAIBehaviour::None;
    return;
  }
  if (behaviour == aiState && aiBehaviour) return;
  if (aiBehaviour) aiBehaviour->OnEnd();

  if (!aiDic[behaviour]) AddAI(behaviour, AIBehaviour::Init(*this, behaviour));
  const auto& known = aiDic[behaviour];
  aiBehaviour = known.get();
  if (!known) return LogMissing(nameOf(behaviour));
  Log("切换到AI状态-" + nameOf(behaviour));
  aiState = behaviour;
  aiBehaviour->OnStart();
  if (aiBehaviour == known.get()) aiBehaviour->OnEnable(data);
}

void RoleCharacter::AddAI(EAIBehaviour kind, std::unique_ptr<AIBehaviour> instance) {
  PATCHABLE(RoleCharacter::AddAI, kind, std::move(instance));
  if (instance && !instance->aiRole) {  // a script has made it
    instance->aiRole = this;
    instance->behaviour = kind;
    instance->OnInit();
  }
  std::unique_ptr<AIBehaviour>& known = aiDic[kind];
  if (known && known.get() == aiBehaviour) SetAI(EAIBehaviour::None);  // the policy chooses again
  known = std::move(instance);
}

float RoleCharacter::Reach() const { return aiPolicy ? aiPolicy->attackRange : 0; }

// --- Model

void RoleCharacter::PlayMotion(EMotion state, float speed) { PlayModelMotion(state, speed); }

bool RoleCharacter::PlayModelMotion(EMotion state, float speed) {
  return characterModel && characterModel->PlayMotion(state, speed);
}

bool RoleCharacter::AllowModelMotion(EMotion state) const {
  return characterModel && characterModel->animator &&
         characterModel->animator->Int("EMotion") != static_cast<int>(state);
}

void RoleCharacter::TimeStop(bool isStop) {
  if (isStop) SetAI(EAIBehaviour::静止);
}

void RoleCharacter::EnableCollider(bool flag) {
  Character::EnableCollider(flag);
  if (characterModel && characterModel->modelCollider) characterModel->modelCollider->SetEnabled(flag);
}

void RoleCharacter::InitHightLight() { RecordLayers(characterModel ? &characterModel->object() : nullptr); }

void RoleCharacter::PlaceMiniMapIcon(const std::string& path) {
  miniMapIcon =
      ResourceMgr::Make(path, modelParent.get(), {}, QVHelper::IsTownIndoor(MapMgr::nowMapId) ? 1 : 2);
  if (miniMapIcon) miniMapIcon->layer = Layer("ShowOnMiniMap");
}

// --- Left to subclasses

void RoleCharacter::InitAttribute() {}

void RoleCharacter::CreateMiniMapIcon() {}

void RoleCharacter::ChangeRefitWeapon(std::uint32_t weaponItemId) {}

void RoleCharacter::HandleAttackHarm(const Targets& hitTargetList) {}

void RoleCharacter::DirectHarm(int atkValue, int attackId) {}

void RoleCharacter::UpdateHP() {}

void RoleCharacter::RefreshBuffUI() {}

void RoleCharacter::ExtendBuffUI(const std::string& goName) {}

void RoleCharacter::CreateBuffUI(const std::shared_ptr<BuffInfo>& buffInfo) {}

void RoleCharacter::RemoveBuffUI(std::uint32_t buffId, const std::string& goName) {}

}  // namespace QV
