#include "player/hero/hero_states.h"

#include "actors/character_model.h"
#include "actors/motion_normal.h"
#include "app/host/game.h"
#include "app/input/input_service.h"
#include "data/characters/weapons.h"
#include "data/config/qv_config.h"
#include "data/enums/fighting.h"
#include "data/enums/head_words.h"
#include "data/enums/motions.h"
#include "data/enums/screens.h"
#include "data/tables/table_service.h"
#include "data/text/localization_service.h"
#include "engine/core/world.h"
#include "framework/event_types.h"
#include "framework/helper/text.h"
#include "framework/timer_service.h"
#include "fx/go_cache_service.h"
#include "player/hero/vad.h"
#include "player/player_service.h"
#include "screens/misc/ui_game_over.h"
#include "story/host/event_mgr.h"
#include "ui/screen/ui_service.h"

namespace QV {

namespace {

constexpr float kGameOverSeconds = 1;
constexpr float kMaxDyingSeconds = 3;  // after death, if the clip does not end earlier

bool HasSword(const RoleCharacter& hero) {
  return hero.weaponConfigRefit && hero.weaponConfigRefit->weaponType == EWeaponType::剑;
}

void ShowGameOver(int attackerId) {
  constexpr std::uint32_t kTitleText = 96, kKilledByText = 97;
  auto* texts = LocalizationService::Instance();
  GameOverInfo info{.title = texts->GetUIText(kTitleText), .titleFontSize = 150, .alphaTime = 1};
  if (attackerId > 0)
    info.content = FormatText(texts->GetUIText(kKilledByText),
                              {texts->Translate(TableService::GetCharacterName(attackerId))});
  UIService::Instance()->OpenUI(UIName::UIGameOver, {info});
}

}  // namespace

// --- Attacks

void HeroStateCombat::Init(RoleCharacter& character, ERoleState roleState) {
  hero = static_cast<Hero*>(&character);
  StateCombat::Init(character, roleState);
}

void HeroStateCombat::OnStart() {
  StateCombat::OnStart();
  chargeFinished = hasForward = false;
}

void HeroStateCombat::SetChargeFinished() {
  if (std::exchange(chargeFinished, true)) return;
  Notify(QVEventType::CV_GAME_MOTION, MotionNormal::蓄力满);
}

float HeroStateCombat::CaculateAttackBuff() {
  if (!HasSword(*hero) || !hero->weaponConfigBasic) return StateCombat::CaculateAttackBuff();
  const auto blow = hero->weaponConfigBasic->GetWeaponAttack(currentState);
  const auto* own = dynamic_cast<const PlayerPhysics*>(attackData.get());
  return (blow ? blow->attackBuff : 0) + (chargeFinished && own ? own->chargeBuff : 0);
}

void HeroStateCombat::HandleHarm(const std::vector<Character*>& targets) {
  if (!attackData) return;
  hero->AttackHarm(targets, {.attackBuff = CaculateAttackBuff(),
                             .beAttackedMove = attackData->beAttackedMove,
                             .effectType = HasSword(*hero) ? EBeAttackEffect::气剑 : EBeAttackEffect::None});
}

bool HeroStateCombat::HandleVadHit() { return StateCombat::HandleHit(); }

bool HeroStateCombat::OnAttackButton(bool pressed) { return false; }

void HeroStateCombat::AttackMove() {
  if (!attackData || std::exchange(hasForward, true)) return;
  hero->PhysicMove(Vec3(Direction(attackAngle)), attackData->attackMove, true, PhysicMoveType::击打后退);
}

// --- States

class HeroStateDodge : public HeroStateCombat {
 public:
  void OnStart() override {
    HeroStateCombat::OnStart();
    hero->SetInvincible(true);
    ChangeInputDirection();
    Dodge(hero->GetDefaultAngle());
    hero->ShowAfterImage(GoCacheService::Instance()->GetGhostVad());
    if (hero->info && hero->info->HasBuff(EBuff::裂伤)) hero->BeHarmByLaceration();
  }

  void OnStop() override {
    HeroStateCombat::OnStop();
    hero->SetInvincible(false);
    const auto made = hero->GetStrengthenBasic();
    auto* vad = dynamic_cast<Vad*>(hero);
    if (vad && made && made->dodgeFullBullet && !vad->FullBasicBulletImmediately())
      vad->weaponInfoBasic->FullBullet();
  }

  void SetCD() override {
    if (attackData) Notify(QVEventType::CV_HERO_CD_DODGE, attackData->cooldownDuration);
    HeroStateCombat::SetCD();
  }
};

// A hit on the stairs does not push him off them.
class HeroStateBeAttack : public StateBeAttack {
 public:
  void BeAttackedMove() override {
    if (lastState != kClimbing) StateBeAttack::BeAttackedMove();
  }

  void NextState() override {
    if (lastState == kClimbing) nextState = kClimbing;
    StateBeAttack::NextState();
  }
};

// Ends the game when he has fallen.
class HeroStateDead : public StateDead {
 public:
  void OnStart() override {
    StateDead::OnStart();
    if (EventMgr* events = GameFacade::GetEventMgr()) events->ForceStop();
    UIService::Instance()->LetPlayerGo();
  }

  // In case the clip does not send "GameOver".
  void MyUpdate() override {
    StateDead::MyUpdate();
    if (timeCount > kMaxDyingSeconds) GameOver();
  }

  void OnClipEvent(std::string_view name, const Value& argument) override {
    if (name == "GameOver") GameOver();
  }

  void GameOver() {
    if (std::exchange(roleCharacter->isDead, true)) return;
    PlayerService::Instance()->FinishTimeStop();
    // The timer belongs to the running game, since his room may be gone by then.
    After(kGameOverSeconds, GameFacade::Get(), [killer = attackerId] { ShowGameOver(killer); });
  }
};

class HeroStateClimbStair : public StateSequent {
 public:
  void MyUpdate() override {
    StateSequent::MyUpdate();
    auto& hero = static_cast<Hero&>(*roleCharacter);
    const bool steered = hero.allowControl && !InputService::DisablePlayerInput();
    const float v = steered ? InputService::GetMoveV() : 0;
    if (std::abs(v) <= QVConfig::JoystickThreashold) {
      if (hero.characterModel) hero.characterModel->PauseMotion();
      return;
    }
    if (hero.characterModel) hero.characterModel->ResumeMotion();
    const float speed = hero.info ? static_cast<float>(hero.info->attr.MoveSpeedBase) : 0;
    const Vec3 place = hero.object().position();
    hero.object().SetPosition({hero.stairPosX, place.y + kFixedStep * v * speed, place.z});
  }
};

const StateTable Hero::kBaseStates = {
    Player::kBaseStates,
    {8, "死亡", New<HeroStateDead>, Motion::Always(EMotion::死亡), {.sound = 143}},
    {46, "闪避", New<HeroStateDodge>, Motion::ByFacing(10), {.sound = 107, .word = EHeadWord::唰}},
    {99, "被攻击", New<HeroStateBeAttack>, Motion::Always(EMotion::被攻击), {.sound = 142}},
    {102, "爬楼梯", New<HeroStateClimbStair>, Motion::Always(static_cast<EMotion>(MotionHero::爬楼梯))},
};

}  // namespace QV
