#include "player/hero/hero.h"

#include "actors/prop_service.h"
#include "app/host/game.h"
#include "app/input/input_service.h"
#include "app/input/input_sources.h"
#include "data/config/qv_config.h"
#include "data/enums/fighting.h"
#include "data/enums/head_words.h"
#include "data/enums/items.h"
#include "data/enums/maps.h"
#include "data/enums/motions.h"
#include "data/enums/players.h"
#include "data/enums/screens.h"
#include "data/enums/states.h"
#include "data/save/save_data.h"
#include "enemies/enemy_service.h"
#include "engine/core/world.h"
#include "framework/event_types.h"
#include "framework/helper/qv_helper.h"
#include "fx/go_cache_service.h"
#include "player/hero/doll.h"
#include "player/hero/hero_of.h"
#include "player/hero/hero_states.h"
#include "player/hero/shooting.h"
#include "player/partner/fuye_knife.h"
#include "player/partner/vod_eziz.h"
#include "player/player_service.h"
#include "player/weapon_mgr.h"
#include "story/dialogue/dialogue_mgr.h"
#include "story/host/event_mgr.h"
#include "story/host/game_facade.h"
#include "story/interaction/player_event_listener.h"
#include "story/interaction/story_zones.h"
#include "story/world/scene_proxy.h"
#include "ui/screen/ui_service.h"
#include "world/map_mgr.h"
#include "world/resource_character.h"
#include "world/stairs.h"

namespace QV {

namespace {

constexpr auto kDodge = ERoleState::闪避;
constexpr float kTurnSeconds = 1;  // for two turns of the stick
constexpr int kFireFrames = 6, kAimFrames = 4;
constexpr int kRememberedFrames = 120;  // for a special attack that was pressed during another attack

constexpr int kMaxDolls = 3;
constexpr std::uint32_t kSavingMurmur = 15;

constexpr float kMaxEnergy = 30;

constexpr int kShields = 2;
constexpr float kShieldOffset = 0.7f, kShieldSize = 1.5f;
constexpr float kShieldDelaySeconds = 3 / QVConfig::FrameRate;

}  // namespace

Hero* HeroOf(const Collider& collider) { return collider.object().Get<Hero>(); }

const StateTable& Hero::States() const { return kBaseStates; }

void Hero::OnStart() {
  RoleCharacter::OnStart();
  if (!info) return;
  weaponConfigBasic = QVConfig::GetWeaponConfig(CharacterId(), info->weaponId);
  weaponInfoBasic = sceneProxy->saveData->weaponData.GetInfo(CharacterId(), info->weaponId);
  if (!weaponInfoBasic) weaponInfoBasic = sceneProxy->InitWeaponInfo(CharacterId(), info->weaponId);
  if (weaponInfoBasic) weaponInfoBasic->FullBullet();
  ChangeRefitWeapon(info->refitId);
  PlayerService::Instance()->UpdateKeMax();
  Notify(QVEventType::CV_ITEM_REFRESH);
  Notify(QVEventType::CV_ENEGYCOLLECTION_REFRESH, info->harmCount);
}

// --- Input

void Hero::OnUpdate() {
  rotationTime += FrameTime();
  const bool isControlled = !InputService::DisablePlayerInput();
  const float h = InputService::GetMoveH(), v = InputService::GetMoveV();
  if (isControlled && InputService::CheckHandleKBOK() && PlayerEventListener::HasCurrentEvent())
    return InteractiveResource();
  // In these states he aims at nothing, and a remembered special attack is dropped.
  if (!isControlled || StoppedTime::IsOn()) {
    specialFrames_ = 0;
    return KBMouseInput::SetMouse(EMouseState::Default);
  }
  if (h != 0 || v != 0)
    CheckRotation(h, v);
  else
    rotationList.clear();
  if (MapMgr::currentMapType == EMapType::副本 && HandleFight()) HandleWeapons();
}

bool Hero::HandleFight() {
  if (specialFrames_ > 0 && (--specialFrames_, IsFree())) ReleaseSpecial();
  if (QVConfig::IsTouchMode()) return true;
  if (!HandleTargets()) return false;
  if (KBMouseInput::GetSpaceDown() || (HandleInput::GetADown() && !PlayerEventListener::HasCurrentEvent()))
    ReleaseDodge();
  if (InputService::CheckRtGDown()) RtGAction();
  if (InputService::CheckRBAltDown()) ReleaseSpecial();
  return true;
}

bool Hero::HandleTargets() {
  PlayerService& players = *PlayerService::Instance();
  if (!QVConfig::handlerActive) {
    const bool choosing = KBMouseInput::GetR();
    KBMouseInput::SetMouse(choosing ? EMouseState::锁定 : EMouseState::Default);
    if (choosing && KBMouseInput::GetMouseLeftDown())
      players.MouseChangeATKTarget(Vec3(InputService::GetScreenClickPosition()));
    return !choosing;
  }
  if (HandleInput::GetRightStickDown()) {
    bool& lock = EnemyService::Instance()->allowLockEnemy;
    lock = !ATKTarget || !lock;
    if (lock)
      players.DiruDefaultATKTarget(nullptr);
    else if (players.VodEziz)
      players.VodEziz->SetAttackTarget(nullptr);
  }
  const float a = HandleInput::GetRightStickH(), b = HandleInput::GetRightStickV();
  const float most = QVConfig::JoystickThreashold;
  const auto steps = [this] {
    if ((rStickCount += FramesPassed()) <= QVConfig::JoystickCrossCount) return false;
    rStickCount = 0;
    return true;
  };
  if (std::min(a, b) < -most) {
    if (steps()) players.RStickLastATKTarget();
  } else if (std::max(a, b) > most) {
    if (steps()) players.RStickNextATKTarget();
  } else if (a == 0 && b == 0) {
    rStickCount = 0;
  }
  return true;
}

void Hero::HandleWeapons() {
  PlayerService& players = *PlayerService::Instance();
  if (InputService::CheckYDown())
    yCount = 0;
  else if (InputService::CheckYUp())
    players.WeaponYUp();

  if (!InputService::CheckY()) {
    if (std::exchange(isYOn, false)) players.WeaponY(false);
    const bool pressed = InputService::CheckXDown();
    if (pressed || !InputService::CheckX()) xCount = 0;
    const bool fires = pressed || (InputService::CheckX() && (xCount += FramesPassed()) >= kFireFrames);
    if (fires && specialFrames_ == 0) {  // a remembered special attack comes before the next blow
      xCount = 0;
      players.WeaponX();
    }
    return;
  }
  if ((yCount += FramesPassed()) >= kAimFrames) {
    yCount = 0;
    players.WeaponY(true);
    isYOn = true;
  }
  if (!isYOn) return;
  const float h = InputService::GetMoveH(), v = InputService::GetMoveV();
  if (!QVConfig::handlerActive && !QVConfig::IsTouchMode())
    players.MouseMoveATKTarget();
  else if (h != 0 || v != 0)
    players.LStickMoveATKTarget(h, v);
  else
    players.LStickChangeATKTarget();
}

void Hero::CheckRotation(float h, float v) {
  if (h != 0 && v != 0) rotationList.push_back(h > 0 ? (v > 0 ? 1 : 2) : (v < 0 ? 3 : 4));
  if (sequentState == ERoleState::眩晕 || sequentState == ERoleState::旋转) return;
  if (rotationTime > kTurnSeconds) {
    rotationList.clear();
    rotationTime = 0;
    return;
  }
  std::string turned;  // for example "341": the quadrants in order, without repeats
  for (const int quarter : rotationList)
    if (const char digit = static_cast<char>('0' + quarter); turned.empty() || turned.back() != digit)
      turned += digit;
  const auto twice = [&turned](std::initializer_list<const char*> turns) {
    return std::any_of(turns.begin(), turns.end(),
                       [&](const char* one) { return turned.find(one) != std::string::npos; });
  };
  const bool clockwise = twice({"12341234", "23412341", "34123412", "41234123"});
  if (!clockwise && !twice({"43214321", "32143214", "21432143", "14321432"})) return;
  rotationList.clear();
  SetSequentState(ERoleState::旋转, {clockwise});
}

void Hero::InteractiveResource() {
  if (!InputService::CanUseThings() || !PlayerEventListener::HasCurrentEvent()) return;
  PlayerEventListener::TriggerCurrentEvent();
  if (sequentState == ERoleState::奔跑) StartIdle();
}

Vec3 Hero::RestPlaceFor(Vec3 partner) const {
  constexpr Vec3 kRestOffset{0, 0.25f, 0};
  const Vec3 beside = PlaceBeside(kRestOffset);
  if (!nowStair || !nowStair->up || !nowStair->down) return beside;
  const Vec3 up = nowStair->up->position(), down = nowStair->down->position();
  if (const float v = InputService::GetMoveV(); v != 0) return v > 0 ? up : down;
  return Distance(partner, up) > Distance(partner, down) ? up : down;
}

// --- Actions

void Hero::InitSkill() {
  allAttacks.clear();
  if (const auto dodge = GetAttackData(kDodge, EWeaponMode::None)) allAttacks[kDodge] = dodge;
}

std::shared_ptr<BasicAttack> Hero::GetAttackData(ERoleState state, EWeaponMode weaponMode) {
  if (weaponMode == EWeaponMode::改装武器 && !weaponConfigRefit) return nullptr;
  return Player::GetAttackData(state, weaponMode);
}

void Hero::ChangeRefitWeapon(std::uint32_t weaponItemId) {
  if (!info) return;  // called while the hero is being created
  // Stop using the old weapon, whether aiming or the guardian oath.
  const auto* attack = dynamic_cast<StateCombat*>(sequentStateHandler);
  if (attack && attack->weaponMode == EWeaponMode::改装武器) SetSequentState(ERoleState::闲置);
  weaponConfigRefit = weaponItemId ? QVConfig::GetWeaponConfig(CharacterId(), weaponItemId) : nullptr;
  weaponInfoRefit = weaponItemId ? sceneProxy->InitWeaponInfo(CharacterId(), weaponItemId) : nullptr;
  info->refitId = weaponItemId;
  if (WeaponMgr* weapons = GameFacade::GetWeaponMgr(); weapons && weaponConfigRefit)
    weapons->Choose(*weaponConfigRefit);
  if (weaponItemId == EItemId::娃娃改装 && weaponInfoRefit)
    for (int i = 1; i <= std::min(weaponInfoRefit->bulletCapacity, kMaxDolls); ++i)
      GoCacheService::Instance()->InitDoll(i);
  Settle();
  Notify(QVEventType::CV_HERO_REFIT_INIT);
  Notify(QVEventType::CV_HERO_REFIT_REFRESH);
  if (QVConfig::IsTouchMode()) Notify(QVEventType::CV_TOUCH_REFRESH_REFIT);
}

bool Hero::IsAttackable() const { return sequentState != kClimbing; }

void Hero::ReleaseDodge() {
  if (IsAttackable() && !(info && info->HasBuff(EBuff::瘸腿))) ReleaseAttack(kDodge);
}

bool Hero::ReleaseAttack(ERoleState state) { return ExecuteAttack(GetAttack(state)); }

bool Hero::ExecuteAttack(const std::shared_ptr<BasicAttack>& attack) {
  PATCHABLE(Hero::ExecuteAttack, maybe(attack));
  if (!attack || attack->nowCooldownDuration > 0) return false;
  SetSequentState(attack->roleState);
  return true;
}

bool Hero::AllowAttack(ERoleState state) const {
  const auto attack = GetAttack(state);
  return attack && attack->nowCooldownDuration <= 0;
}

void Hero::RtGAction() {
  if (!weaponConfigRefit || weaponConfigRefit->weaponItemId != EItemId::娃娃改装) return;
  PropService& props = *PropService::Instance();
  if (Doll* doll = props.GetEarlestDoll()) doll->ExplodeImmediately();
}

void Hero::ReleaseSpecial() {
  const auto pull = GetAttackData(kSpecialAttack, EWeaponMode::改装武器);
  const auto* partner = PlayerService::Instance()->VodEziz.get();
  const bool canHeal = info && info->harmCount >= 1 && partner && partner->GetHpRate() < 1;
  const bool isReady = pull ? pull->nowCooldownDuration <= 0 : canHeal;
  specialFrames_ = isReady && !IsFree() ? kRememberedFrames : 0;
  if (specialFrames_ > 0) return;
  if (isReady)
    SetSequentState(kSpecialAttack);
  else if (DialogueMgr* words = GameFacade::GetDialogueMgr(); words && partner && !pull)
    words->PlayMurmurFixed(kSavingMurmur);
}

void Hero::HandleAttackHarm(const Targets& hitTargetList) {
  Player::HandleAttackHarm(hitTargetList);
  const bool harms = std::any_of(hitTargetList.begin(), hitTargetList.end(),
                                 [](const Character* one) { return QVHelper::IsEnemy(one->CharacterId()); });
  if (!harms || !info || !PlayerService::Instance()->VodEziz) return;
  info->harmCount = std::min(info->harmCount + 1, kMaxEnergy);
  Notify(QVEventType::CV_ENEGYCOLLECTION_REFRESH, info->harmCount);
}

bool Hero::ForbiddenStateChange(ERoleState newState) {
  if (sequentState != ERoleState::被攻击) return Player::ForbiddenStateChange(newState);
  return newState != ERoleState::闲置 && newState != ERoleState::眩晕 && newState != ERoleState::死亡 &&
         newState != ERoleState::束缚 && newState != kClimbing;
}

// --- Life

std::shared_ptr<BeAttackParam> Hero::CalculateHarm(const AttackParam& attackParam) {
  const auto hit = Player::CalculateHarm(attackParam);
  const auto* weapon = dynamic_cast<const VadStateShooting*>(sequentStateHandler);
  const auto made = GetStrengthenBasic();
  if (hit->hitCrit && made && made->critDodgeCD && weapon && weapon->weaponMode == EWeaponMode::基础武器) {
    ClearAttackCD(kDodge);
    Notify(QVEventType::CV_HERO_CD_DODGE, 0.0f);
  }
  return hit;
}

void Hero::BeATK(const std::shared_ptr<BeAttackParam>& hit) {
  if (!info || CheckInvicible() || sequentState == ERoleState::死亡) return;
  if (hasFuYeShield) {
    std::erase_if(fuYeShiledList, [](const Ref<Object>& shield) { return !shield; });
    if (fuYeShiledList.size() < kShields) return DestroyAllFuYeShield();
    DestroyFuYeShield(*fuYeShiledList.front());
    fuYeShiledList.erase(fuYeShiledList.begin());
    return;
  }
  hit->beHarm = std::max(info->attr.CalculateATK(hit->attackValue, CalculateDef()), 0);
  DirectHarm(hit->beHarm, 0);
  hit->beAttackedDirection = GetBeAttackedDirection(hit->attacker.get());
  if (info->attr.HP > 0) HandleHardStraight(hit);
  if (auto* weapon = dynamic_cast<VadStateAim*>(sequentStateHandler)) weapon->BeAttacked();
  Player::BeATK(hit);
}

void Hero::UpdateHP() {
  Notify(QVEventType::CV_HERO_HP);
  UIGameMaskChange();
}

void Hero::UIGameMaskChange() {
  const float left = GetHpRate();
  const bool shown = !(static_cast<double>(left) > 0.3);  // as double: a rate of exactly 0.3 counts as more
  const float speed = !shown ? 0 : left > 0.2f ? 1.5f : left > 0.1f ? 0.5f : 0.25f;
  Notify(QVEventType::CV_UIMASK, shown, EMaskTyple::受伤, speed);
}

// --- The partner's shields

void Hero::CreateFuYeShield(float shieldLiveTime) {
  if (!hasFuYeShield) Run(FuYeShield(shieldLiveTime));
}

Routine Hero::FuYeShield(float shieldLiveTime) {
  hasFuYeShield = true;
  co_await Seconds{kShieldDelaySeconds};
  if (!hasFuYeShield) co_return;  // a hit came before the shields appeared
  fuYeShiledList.clear();
  for (const float side : {-1.0f, 1.0f}) {
    Object* shield = ShowOn(GoCacheService::Instance()->GetFuYeSupportShield(), modelParent.get(),
                            {kShieldOffset * side, 0, 0});
    if (!shield) continue;
    shield->SetLocalScale({-kShieldSize * side, kShieldSize, kShieldSize});
    fuYeShiledList.push_back(shield);
  }
  for (float time = 0; hasFuYeShield && time < shieldLiveTime; time += FrameTime()) co_await NextFrame{};
  if (hasFuYeShield) DestroyAllFuYeShield();
}

void Hero::DestroyAllFuYeShield() {
  hasFuYeShield = false;
  for (const Ref<Object>& shield : std::exchange(fuYeShiledList, {}))
    if (shield) DestroyFuYeShield(*shield);
}

void Hero::DestroyFuYeShield(Object& shield) {
  ShowAt(GoCacheService::Instance()->GetFuYeSupportExplode(), shield.position());
  shield.SetActive(false);
}

// --- Things he touches

void Hero::HandleTriggerEnter(Collider& other) {
  const Object& zone = other.object();
  EnterStoryZone(zone.name, *this);
  if (zone.tag == "ResourcePoint") InteractiveResource(other);
  if (auto* knife = zone.tag == "FuYeKnife" ? zone.InParents<FuYeKnifeObject>() : nullptr) knife->Disappear();
}

void Hero::HandleTriggerExit(Collider& other) {
  if (other.object().tag == "ResourcePoint") InteractiveResource(other);
}

void Hero::OnTriggerStay(Collider& other) { StayInStoryZone(other.object().name, *this); }

void Hero::InteractiveResource(Collider& other) {
  if (!PlayerService::Instance()->CheckControllable()) return;
  if (EnemyService::Instance()->FightGoesOn()) return;
  auto* resource = other.object().InParents<ResourceCharacter>();
  const auto map = QVConfig::mapData ? QVConfig::mapData->data.find(MapMgr::nowMapId) : nullptr;
  if (!resource || !map || !sceneProxy || !sceneProxy->saveData) return;
  const int id = resource->CharacterId();
  if (sceneProxy->saveData->GetResourceStatus(MapMgr::nowMapId, id) == EResourceStatus::已交互) return;
  const auto point = (*map)->GetResource(id);
  if (!point || resource->IsShown() || !CheckResourceOpenCondition(*point)) return;
  if (!point->needExplore) return resource->InteractiveResource();
  if (auto* partner = PlayerService::Instance()->VodEziz.get())
    partner->SetAI(EAIBehaviour::探索, {static_cast<Character*>(resource)});
}

bool Hero::CheckResourceOpenCondition(const MapResourcePoint& point) const {
  const bool sensed = point.needCondition && point.resourceOpenType == EResourceOpenType::隐藏显示 &&
                      point.showCondition == EResourceShowCondition::感知属性;
  return !sensed || sceneProxy->GetStyleAttribute(EAttributeType::感知) >= point.conditionValue;
}

}  // namespace QV
