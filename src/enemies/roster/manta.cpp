// The small manta: shoots balls of lightning that follow its target.
#include "actors/character_model.h"
#include "enemies/enemy.h"
#include "enemies/enemy_states.h"
#include "enemies/thunder.h"
#include "fx/go_cache_service.h"

namespace QV {

namespace {
constexpr int kBallCount = 4;
constexpr float kShotInterval = 0.2f;
}  // namespace

class MantaStateSkill1 : public EnemyStateSkill {
 public:
  bool HandleHit() override {
    Run(QuickShooting(PartPlace("辅助位置")));
    return false;
  }

 private:
  // Shoots several balls, in the same pose.
  Routine QuickShooting(Vec3 pos) {
    if (roleCharacter->characterModel) roleCharacter->characterModel->PauseMotion();
    for (int i = 0; i < kBallCount && roleCharacter->ATKTarget; ++i) {
      Sound();
      Object* made = ShowAt(GoCacheService::Instance()->GetThunderTrackBall(), pos);
      if (auto* ball = made ? made->Get<ThunderBall>() : nullptr)
        ball->Tracking(roleCharacter->ATKTarget->object(), skill->propSpeed, skill->stayTime, Harm());
      co_await Seconds{kShotInterval};
    }
    if (roleCharacter->characterModel) roleCharacter->characterModel->ResumeMotion();
  }
};

class Manta : public Enemy {
 public:
  RECORD(Manta)
  const StateTable& States() const override {
    static const StateTable kStates = {
        Enemy::kBaseStates, {41, "技能1", New<MantaStateSkill1>, Motion::ByFacing(41), {.sound = kWindUp}}};
    return kStates;
  }
};

}  // namespace QV
