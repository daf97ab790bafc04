// The snake: harmless, but the partner is afraid of it.
#include "data/enums/motions.h"
#include "data/enums/story.h"
#include "enemies/enemy.h"
#include "enemies/enemy_states.h"
#include "framework/timer_service.h"
#include "player/partner/vod_eziz.h"
#include "player/player_service.h"
#include "story/dialogue/dialogue_mgr.h"

namespace QV {

namespace {
constexpr float kCheckInterval = 0.5f, kCalmDelay = 1;  // seconds
constexpr float kFearRange = 5;
}  // namespace

class SnakeStateIdle : public StateSequent {
 public:
  void MyUpdate() override {
    StateSequent::MyUpdate();
    if (timeCount <= kCheckInterval) return;
    timeCount = 0;
    PlayerService& players = *PlayerService::Instance();
    const VodEziz* partner = players.VodEziz.get();
    if (!partner || partner->sequentState == kAfraid ||
        Distance(partner->object().position(), roleCharacter->object().position()) >= kFearRange)
      return;
    players.DiruFear(true);
    if (DialogueMgr* words = GameFacade::GetDialogueMgr())
      words->HitMurmurCondition(EMurmurOpenType::迪鲁见蛇害怕, {});
  }

  void OnStop() override {
    StateSequent::OnStop();
    PlayerService& players = *PlayerService::Instance();
    if (players.VodEziz) After(kCalmDelay, players.VodEziz, [&players] { players.DiruFear(false); });
  }
};

class SnakeStateDead : public EnemyStateDead {
 public:
  void OnDead() override { roleCharacter->object().SetActive(false); }
};

class Snake : public Enemy {
 public:
  RECORD(Snake)
  const StateTable& States() const override {
    static const StateTable kStates = {
        Enemy::kBaseStates,
        {1, "闲置", New<SnakeStateIdle>, Motion::ByFacing(1)},
        {8, "死亡", New<SnakeStateDead>, Motion::Always(EMotion::死亡), {.sound = kFall}},
    };
    return kStates;
  }

  void OnAwake() override {
    buffPosX = 0;
    isSwitchTarget = false;
    Enemy::OnAwake();
  }

  // It has no AI and no bar.
  void HandleTriggerEnter(Collider& other) override {}
  void InitAI() override {}
  void StartAI() override {}
  void InitHpSlider() override {}

  void CreateBuffUI(const std::shared_ptr<BuffInfo>& buffInfo) override {}

  // The partner is afraid of it.
  bool AllowsDefaultTarget() const override { return false; }
};

}  // namespace QV
