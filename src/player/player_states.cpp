// Standing, running, being bound and spinning, for the hero and the partner. Running with an open wound hurts.
#include "actors/states/moving_states.h"
#include "actors/states/shared_states.h"
#include "app/input/input_service.h"
#include "data/characters/character_config.h"
#include "data/config/qv_config.h"
#include "data/enums/bearing.h"
#include "data/enums/fighting.h"
#include "data/enums/head_words.h"
#include "data/enums/motions.h"
#include "data/enums/states.h"
#include "data/tables/table_service.h"
#include "engine/core/world.h"
#include "framework/helper/qv_helper.h"
#include "fx/go_cache_service.h"
#include "player/bag/ornament_mgr.h"
#include "player/partner/vod_eziz.h"
#include "player/player.h"
#include "player/player_service.h"
#include "player/weapon_mgr.h"

namespace QV {

namespace {

constexpr float kDustSeconds = 0.15f, kWoundSeconds = 1;  // of running
constexpr int kDustWords = 3;                             // per run
constexpr Vec3 kDustWordOffset{0, 0.1f, 0};
constexpr float kDustWordSize = 0.1f;

constexpr float kBoundSeconds = 1.5f;
constexpr float kPartnerJoinSeconds = 2, kDizzySeconds = 3;

Player* Owner(const StateSequent& state) { return static_cast<Player*>(state.roleCharacter); }

}  // namespace

class PlayerStateIdle : public StateIdle {
 public:
  void OnStart() override {
    StateIdle::OnStart();
    if (roleCharacter->modelPosture == EModelPosture::坐姿) roleCharacter->TriggerCollider(true);
  }

  void OnStop() override {
    StateIdle::OnStop();
    if (roleCharacter->modelPosture == EModelPosture::坐姿) roleCharacter->TriggerCollider(false);
  }
};

class PlayerStateRunning : public StateRunning {
 public:
  void OnStart() override {
    StateRunning::OnStart();
    dustWordCount = 0;
  }

  void MyUpdate() override {
    Player& player = *Owner(*this);
    moveSpeed = player.GetMoveSpeed();
    const std::uint32_t visit = player.stateChanges();
    StateRunning::MyUpdate();
    if (player.stateChanges() != visit) return;
    if (timeCount > kDustSeconds) {
      timeCount = 0;
      GenerateDust();
    }
    if (!player.info || !player.info->HasBuff(EBuff::裂伤)) {
      buffTimeCount = 0;
    } else if ((buffTimeCount += kFixedStep) > kWoundSeconds) {
      buffTimeCount = 0;
      player.BeHarmByLaceration();
    }
  }

  // Checks the distance between the hero and the partner, for the chain and the paired ornaments.
  Routine HandleInputEvent() override {
    const float apart = PlayerService::Instance()->GetTwoRoleDistance();
    if (QVConfig::characterData)
      WeaponMgr::forbiddenChain = apart > QVConfig::characterData->player.chainsRange;
    OrnamentMgr::CheckDistance(apart);
    co_return;
  }

  // Players run straight on and are not led around obstacles.
  bool PathDetour(Vec3 currentPos, Vec3 nextPos) override { return false; }

  void GenerateDust() {
    const Vec3 place = roleCharacter->object().position();
    ShowAt(GoCacheService::Instance()->GetDustRun(), place, roleCharacter->GetDefaultAngle() + 90);
    if (dustWordCount >= kDustWords) return;
    ++dustWordCount;
    roleCharacter->HeadWord(EHeadWord::哒, place + kDustWordOffset, kDustWordSize);
  }

  int dustWordCount = 0;    // words shown during this run
  float buffTimeCount = 0;  // seconds run with an open wound since the last harm
};

// Start data: the duration in seconds; 1.5 without it.
class PlayerStateBound : public StateSequent {
 public:
  float boundTime = 0;

  void OnStart() override {
    StateSequent::OnStart();
    boundTime = kBoundSeconds;
  }

  void OnParam(const StartData& data) override { Take(data, 0, boundTime); }

  void MyUpdate() override {
    StateSequent::MyUpdate();
    if (timeCount > boundTime) Idle();
  }

  // Restarts the duration.
  void ExtendState() { timeCount = 0; }
};

// Spins on the spot while the stick is held, until dizzy. After a while the partner spins with the hero. Start data:
// whether clockwise.
class StateRotation : public StateSequent {
 public:
  bool clockwise = false;
  bool diruRotate = false;  // the partner has joined in

  void OnStart() override {
    StateSequent::OnStart();
    diruRotate = false;
  }

  void OnParam(const StartData& data) override {
    Take(data, 0, clockwise);
    PlayMotion(Motion::Always(clockwise ? EMotion::旋转顺时针 : EMotion::旋转逆时针));
  }

  void MyUpdate() override {
    StateSequent::MyUpdate();
    if (InputService::GetMoveH() == 0 && InputService::GetMoveV() == 0) {
      if (timeCount > kDizzySeconds) return roleCharacter->SetSequentState(ERoleState::眩晕);
      return Idle();
    }
    if (diruRotate || timeCount <= kPartnerJoinSeconds || !QVHelper::IsHero(roleCharacter->CharacterId()))
      return;
    diruRotate = true;
    if (auto* partner = PlayerService::Instance()->VodEziz.get())
      partner->SetSequentState(ERoleState::旋转, {clockwise});
  }
};

const StateTable Player::kBaseStates = {
    RoleCharacter::kBaseStates,
    {1, "闲置", New<PlayerStateIdle>},  // the motion depends on the posture
    {3, "奔跑", New<PlayerStateRunning>, Motion::ByFacing(3)},
    {7, "旋转", New<StateRotation>},
    {98, "束缚", New<PlayerStateBound>, Motion::Always(EMotion::束缚)},
};

}  // namespace QV
