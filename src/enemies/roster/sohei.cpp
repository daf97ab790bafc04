// The warrior monk: never moves. He sends waves of his sword at distant targets; for near ones he draws breath, and
// then cuts all around.
#include "enemies/boss.h"
#include "enemies/enemy_ai.h"
#include "enemies/enemy_states.h"
#include "engine/core/random.h"
#include "engine/core/world.h"
#include "fx/go_cache_service.h"

namespace QV {

namespace {
constexpr ERoleState kCircleCut{202};
constexpr int kPictures = 4;  // pictures of a wave: its children "1" to "4"
constexpr float kBreathSize = 2;
}  // namespace

class SoheiStateCleave : public EnemyStateSkill {
 public:
  bool HandleHit() override {
    const Vec3 from = PartPlace("辅助位置");
    // Activate it first: that sets up its pictures.
    Object* wave = ShowAt(GoCacheService::Instance()->GetSoheiJianQi(), from);
    const int look =
        lastEffectId ? (lastEffectId + Random(1, kPictures) - 1) % kPictures + 1 : Random(1, kPictures + 1);
    lastEffectId = look;
    for (int each = 1; wave && each <= kPictures; ++each)
      if (Object* picture = wave->Find(std::to_string(each))) picture->SetActive(each == look);
    Shoot(wave, from, attackAngle, FixedHarm());
    return false;
  }

 private:
  int lastEffectId = 0;  // the last picture; the next one must differ
};

class SoheiStateAttract : public EnemyStateSkill {
 public:
  void OnStart() override {
    EnemyStateSkill::OnStart();
    holds = false;
    stayTime = 0;
  }

  // Holds his breath instead of ending the state.
  void NextState() override {
    if (std::exchange(holds, true)) return;
    Show(44);
    effectGo = ShowAt(GoCacheService::Instance()->GetSoheiAttract(), roleCharacter->object().position(), 0,
                      kBreathSize);
  }

  void MyUpdate() override {
    EnemyStateSkill::MyUpdate();
    if (!holds) return;
    stayTime += kFixedStep;
    if (stayTime > skill->stayTime) roleCharacter->SetSequentState(kCircleCut);
  }

  void OnStop() override {
    EnemyStateSkill::OnStop();
    PutAway(effectGo);
  }

 private:
  bool holds = false;
  float stayTime = 0;
  Ref<Object> effectGo;
};

class Sohei : public Boss {
 public:
  RECORD(Sohei)
  const StateTable& States() const override {
    static const StateTable kStates = {
        Enemy::kBaseStates,
        {201, "顺劈", New<SoheiStateCleave>, Motion::ByAttackAngle(41), {.sound = kWindUp, .far = 1}},
        {kCircleCut, "环斩", New<EnemyStateSkill>, Motion::ByAttackAngle(42), {.sound = kHeavyWindUp}},
        {203, "吸引", New<SoheiStateAttract>, Motion::ByAttackAngle(43), {.sound = kHeavyWindUp, .near = 1}},
        {New<EnemyPacedAIPolicy, EAIBehaviour::静止>},
    };
    return kStates;
  }
};

}  // namespace QV
