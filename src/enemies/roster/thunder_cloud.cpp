// The thunder cloud: invisible and invincible. Its mark follows a player for a while; then lightning strikes where
// the mark stops.
#include "actors/camp_attack.h"
#include "enemies/enemy.h"
#include "enemies/enemy_ai.h"
#include "enemies/enemy_states.h"
#include "engine/core/world.h"
#include "engine/graphics/sprite_renderer.h"
#include "fx/go_cache_service.h"

namespace QV {

namespace {
constexpr float kRange = 12.0f / 13, kMarkSize = 0.4f;
constexpr float kFollowSeconds = 1, kFlashSeconds = 0.4f;
constexpr Color kSettledColor{0, 1, 1, 1}, kStrikeColor{1, 0, 0, 1};
}  // namespace

// The lightning: explodes the stones that it touches.
class ThunderAttack : public GroundAttack {
 public:
  RECORD(ThunderAttack)

  void Init(const std::shared_ptr<BeAttackParam>& hit, float colliderSize) {
    RangeAttack::Init(hit);
    if (auto* circle = object().Get<CircleCollider>()) circle->SetRadius(colliderSize);
  }

  void Other(const std::string& tag, Object& node) override {
    if (tag == "Stone") node.Send("Explode", {});
  }
};

class ThunderCloudStateAttack : public EnemyStateSkill {
 public:
  void OnStart() override {
    EnemyStateSkill::OnStart();
    Run(ReleaseThunder());
  }

  void OnStop() override {
    EnemyStateSkill::OnStop();
    PutAway(indicator);
  }

 private:
  Routine ReleaseThunder() {
    const Ref<Character> target = roleCharacter->ATKTarget;
    if (!target) {
      Idle();
      co_return;
    }
    indicator =
        ShowOn(GoCacheService::Instance()->GetThunderIndicator(), &target->object(), {}, 0, kMarkSize);
    auto* area = indicator ? indicator->Find<SpriteRenderer>("作用区域") : nullptr;
    if (area) area->color = {};
    co_await Seconds{kFollowSeconds};

    const Vec3 place = target ? target->object().position() : roleCharacter->object().position();
    if (auto* follows = indicator ? indicator->Get<FollowTarget>() : nullptr) follows->Follow(nullptr, {});
    const std::function<void(float)> flash = [shown = indicator, area](float share) {
      if (shown && area) area->color = kSettledColor + (kStrikeColor - kSettledColor) * share;
    };
    co_await Animate(Clock::Game, kFlashSeconds, flash);
    const Ref<Object> lightning = ShowAt(GoCacheService::Instance()->GetMapThunder1(), place);
    Sound();
    if (lightning)
      lightning->GetOrAdd<ThunderAttack>()->Init(
          roleCharacter->CalculateHarm({.attackBuff = skill->attackBuff}), kRange);
    while (lightning && lightning->active()) co_await NextFrame{};
    Idle();
  }

  Ref<Object> indicator;
};

class ThunderCloud : public Enemy {
 public:
  RECORD(ThunderCloud)
  const StateTable& States() const override {
    static const StateTable kStates = {
        Enemy::kBaseStates,
        {201, "下雷", New<ThunderCloudStateAttack>, {}, {.near = 1, .far = 1}},
        {New<EnemyTurretAIPolicy>},
    };
    return kStates;
  }

  void OnAwake() override {
    Enemy::OnAwake();
    ignoreCounting = true;
  }

  bool CheckDie(Character* attacker) override { return false; }

  void InitHpSlider() override {}
  void CreateMiniMapIcon() override {}
};

}  // namespace QV
