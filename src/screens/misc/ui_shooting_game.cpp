#include "screens/misc/ui_shooting_game.h"

#include <algorithm>
#include <cmath>

#include "actors/role_character.h"
#include "app/input/input_service.h"
#include "data/config/qv_config.h"
#include "data/enums/characters.h"
#include "data/enums/screens.h"
#include "data/enums/story.h"
#include "engine/core/random.h"
#include "engine/core/world.h"
#include "engine/input/input.h"
#include "engine/physics/physics.h"
#include "fx/go_cache_service.h"
#include "player/hero/gun_target.h"
#include "player/hero/hero.h"
#include "player/hero/shooting.h"
#include "player/player_service.h"
#include "story/world/scene_proxy.h"
#include "ui/screen/ui_service.h"
#include "ui/uihm_utils.h"
#include "world/map_mgr.h"

namespace QV {

namespace {

constexpr float kMaxSightX = 8, kMaxSightY = 5;  // limits for the sight when a stick moves it
constexpr int kHero = 0, kRival = 1;
constexpr EMotion kFireMotion{117};
constexpr float kFlashScale = 0.2f;
constexpr float kTouchSightScale = 2.4f;  // scale that shows the sight around a fingertip
constexpr float kPlainTargetShare = 0.67f;
constexpr const char* kPlainTarget = "蓝靶子";  // name of a plain target's parent
constexpr std::uint32_t kResultTitle = 313060, kWonText = 313061, kLostText = 313062;

enum Sight { Idle = 0, Shot = 2, Aiming = 3 };
enum TargetMotion { Standing = 0, Fallen = 1, Returning = 2 };

bool IsPlain(const Object& target) { return target.parent() && target.parent()->name == kPlainTarget; }

void Move(const Object& target, TargetMotion motion) {
  if (auto* clip = target.Get<Animator>()) clip->SetInt("EMotion", motion);
}

void Raise(const Object& target, bool up) {
  if (auto* shape = target.Get<PolygonCollider>()) shape->SetEnabled(up);
}
bool IsStanding(const Object& target) {
  const auto* shape = target.Get<PolygonCollider>();
  return shape && shape->enabled();
}

Routine ComeBack(Ref<Object> target) {
  Move(*target, Fallen);
  Raise(*target, false);
  co_await Seconds{Random(4.0f, 8.0f)};
  if (!target) co_return;
  Move(*target, Returning);
  Raise(*target, true);
}

}  // namespace

void UIShootingGame::Init(const Value::List& data) {
  UIBase::Init({});
  zhunXing = GoCacheService::Instance()->GetAimJuJi();
  if (zhunXing) {
    zhunXing->SetPosition({0, 0, QVConfig::mapZ});
    zhunXing->SetActive(true);
    if (QVConfig::IsTouchMode()) SetScale(*zhunXing, kTouchSightScale);
    zhunXingAnimator = zhunXing->Get<Animator>();
  }
  if (MapMgr* map = GameFacade::GetMapMgr()) {
    for (Object* target : map->FoundBaZi()) baZi.emplace_back(target);
    vanessaRole = map->FoundRole(static_cast<int>(ENpcId::凡妮莎));
  }
  vadRole = PlayerService::Instance()->Hero.get();
  fire->SetActive(QVConfig::IsTouchMode());
  startTip->GetOrAdd<PointerTarget>()->clicked = [this] { StartContest(); };
  if (sceneProxy) sceneProxy->CheckAndOpenGuide(EGameGuide::狙击);
}

void UIShootingGame::OnUpdate() {
  UIBase::OnUpdate();
  if (QVConfig::setupConfig->allowDebug && input::Held("LeftShift") && input::Held("A")) {
    scoreVad = 999;
    scoreVanessa = 0;
    gameOver = true;
  }
  if (gameOver) return Finish();
  if (!UIService::Instance()->IsInFront(*this)) return Ask();  // the rules are read after the lesson
  MoveSight();
  HandleShot();
  if (InputService::CheckUIOK()) StartContest();
  if (ready) Play();
}

// --- The hero

void UIShootingGame::MoveSight() {
  if (!zhunXing) return;
  if (QVConfig::IsTouchMode()) {
    if (const auto* finger = UIHMUtils::FreeFinger())
      zhunXing->SetPosition(QVConfig::ChangeScreenWordPos(Vec3(finger->position)));
    return;
  }
  if (!QVConfig::handlerActive) return zhunXing->SetPosition(QVConfig::GetMouseWordPos());
  const Vec3 place = zhunXing->position();
  const auto step = [this](float pushed, float at, float farthest) {
    if (pushed != 0 && std::abs(pushed) < 1) pushed = std::copysign(sensitivity, pushed);
    return pushed * at > 0 && std::abs(at) > farthest ? 0 : pushed * speed * 60 * FrameTime();
  };
  const Vec3 by{step(InputService::GetMoveH(), place.x, kMaxSightX),
                step(InputService::GetMoveV(), place.y, kMaxSightY), 0};
  zhunXing->SetPosition(place + by);
}

void UIShootingGame::HandleShot() {
  const auto show = [this](Sight state) {
    if (zhunXingAnimator) zhunXingAnimator->SetInt("state", state);
  };
  if (nowCD > 0) {
    nowCD -= FrameTime();
    if (nowCD <= 0) show(Sight::Idle);
    return;
  }
  const bool fires = shooting && !readying && InputService::CheckYUp();
  if (!fires) {
    const bool aims = InputService::CheckY() && (shooting || !readying);
    if (aims == shooting) return;
    shooting = aims;  // may end without a shot, for example by a call
    return show(aims ? Sight::Aiming : Sight::Idle);
  }
  shooting = false;
  nowCD = CD;
  const auto* sight = zhunXing ? zhunXing->Get<GunTarget>() : nullptr;
  const bool precise = sight && sight->hitRange;
  show(Sight::Shot);
  if (!zhunXing) return;
  ShootEffect(vadRole.get(), precise, zhunXing->position());
  Shoot(kHero, precise);
}

void UIShootingGame::Shoot(int character, bool precise) {
  for (const engine::Hit& hit : CastCircle(zhunXing->position().XY(), range)) {
    Object* target = hit.collider ? &hit.collider->object() : nullptr;
    if (!target || target->tag != "Enemy") continue;
    if (!IsStanding(*target) || (!precise && !IsPlain(*target))) return;
    Hit(target, character);
  }
}

void UIShootingGame::Hit(Object* target, int character) {
  PATCHABLE(UIShootingGame::Hit, target, character);
  int& score = character == kHero ? scoreVad : scoreVanessa;
  score += IsPlain(*target) ? scoreHit : scoreCrit;
  scoreText[character]->text = std::to_string(score);
  Run(ComeBack(target));
}

// --- The contest

void UIShootingGame::StartContest() {
  if (!CanBeAnswered() || std::exchange(startGame, true)) return;
  scoreVad = 0;
  scoreText[kHero]->text = "0";
  startGameGos->SetActive(true);
  startTip->SetActive(false);
  for (const Ref<Object>& target : baZi) {
    if (!target) continue;
    Raise(*target, true);
    Move(*target, Standing);
  }
  Run(CountIn());
}

Routine UIShootingGame::CountIn() {
  readying = true;
  readyTimeLabel->object().SetActive(true);
  for (; readyTime > 0; --readyTime) {
    readyTimeLabel->text = std::to_string(readyTime);
    co_await Seconds{1};
  }
  readyTimeLabel->text = "GO!";
  co_await Seconds{1};
  ready = true;
  readying = false;
  readyTimeLabel->object().SetActive(false);
}

void UIShootingGame::Play() {
  if (time <= 0) {
    countdownLabel->text = "0";
    gameOver = true;
    return;
  }
  time -= FrameTime();
  countdownLabel->text = std::to_string(static_cast<int>(std::ceil(std::max(time, 0.0f))));
  if (aiShootingCD > 0) {
    aiShootingCD -= FrameTime();
    return;
  }
  aiShootingCD = Random(2.0f, 3.0f);
  AIShoot();
}

void UIShootingGame::AIShoot() {
  std::vector<Object*> plain, others;
  for (const Ref<Object>& target : baZi)
    if (target && IsStanding(*target)) (IsPlain(*target) ? plain : others).push_back(target.get());
  if (plain.empty() && others.empty()) return;
  const bool choosesPlain = others.empty() || (!plain.empty() && Random(0.0f, 1.0f) <= kPlainTargetShare);
  const auto& group = choosesPlain ? plain : others;
  Object* target = RandomItem(group);
  Hit(target, kRival);
  ShootEffect(vanessaRole.get(), !choosesPlain, target->position());
}

void UIShootingGame::ShootEffect(RoleCharacter* role, bool precise, Vec3 position) {
  GoCacheService& pools = *GoCacheService::Instance();
  if (role) {
    role->PlayMotion(kFireMotion, 1);
    if (Object* flash = role->modelParent ? pools.GetShootingEffectJuJi() : nullptr) {
      flash->SetParent(role->modelParent.get());
      flash->SetLocalScale({kFlashScale, kFlashScale, kFlashScale});
      MuzzleFlash(flash, *role, "rifle");
    }
  }
  ShowAt(precise ? pools.GetBeAttackByJuJiCRIT() : pools.GetBeAttackByJuJi(), position);
}

// --- The end

void UIShootingGame::Finish() {
  if (std::exchange(hasShowGameOver, true)) return;
  StopRoutines();
  for (const Ref<Object>& target : baZi)
    if (auto* clip = target ? target->Get<Animator>() : nullptr) clip->speed = 0;
  const bool won = scoreVad > scoreVanessa;
  SaveData* save = SceneProxy::CurrentSave();
  if (save && !save->miniGameResult.contains(EMiniGameType::狙击))  // only the first result counts
    save->miniGameResult[EMiniGameType::狙击] = won;
  const auto leave = [self = Ref<UIShootingGame>(this)] {  // the screen closes with the room
    MapMgr* map = GameFacade::GetMapMgr();
    if (map && self) map->ReturnToLastRoom();
  };
  UIService::Instance()->ShowGlobalTip(Say(kResultTitle), Say(won ? kWonText : kLostText), leave, nullptr,
                                       true);
}

void UIShootingGame::OnClosed() {
  UIBase::OnClosed();
  if (zhunXing) zhunXing->SetActive(false);
}

}  // namespace QV
