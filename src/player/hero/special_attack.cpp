// The hero's special attack. With the guardian oath he pulls the enemies around him closer; with any other weapon he
// heals the partner by the energy collected, one point of life per blow that hit.
#include "app/host/game.h"
#include "data/characters/weapons.h"
#include "data/config/qv_config.h"
#include "data/enums/items.h"
#include "data/enums/states.h"
#include "enemies/enemy_service.h"
#include "engine/core/world.h"
#include "engine/graphics/line_renderer.h"
#include "framework/event_types.h"
#include "framework/geometry/qv_graphic.h"
#include "fx/go_cache_service.h"
#include "player/hero/hero.h"
#include "player/hero/hero_states.h"
#include "player/partner/vod_eziz.h"
#include "player/player_service.h"

namespace QV {

namespace {
constexpr int kPullMotion = 491;
constexpr float kPullGap = 0.8f;  // between him and a pulled enemy
constexpr float kPullDelaySeconds = 0.2f, kPullGlowSeconds = 2, kSendSeconds = 0.5f;
constexpr int kFlightPoints = 20;
}  // namespace

// An orb that flies on a curve to a character and heals it.
class EnegyCollect : public Component {
 public:
  RECORD(EnegyCollect)

  Ref<RoleCharacter> targetCharacter;
  Vec3 moveFrom, moveTo;
  int hpCreate = 0;

  // Call before activating the object.
  void Init(RoleCharacter& target, Vec3 from, int hp) {
    targetCharacter = &target;
    moveFrom = from;
    moveTo = {};
    hpCreate = hp;
  }

  void OnUpdate() override {
    if (!targetCharacter) return object().SetActive(false);
    const Vec3 goal = targetCharacter->Middle().position();
    if (goal == moveTo) return;
    moveTo = goal;
    path_ = QVGraphic::GetBeizerList(moveFrom, {moveFrom.x, goal.y, goal.z}, goal, kFlightPoints);
    if (flight_.Done()) flight_.Run(this, Fly());
  }

 private:
  // A target that moves bends the path, which keeps its number of points. The flight goes on from the same point.
  Routine Fly() {
    for (std::size_t i = 0; i + 1 < path_.size(); ++i) {
      object().SetLocalRotation(Quat::AboutZ(QVGraphic::LineToStartXAngle(path_[i], path_[i + 1])));
      object().SetPosition(path_[i + 1]);
      co_await FixedStep{};
    }
    if (targetCharacter) targetCharacter->AddHP(hpCreate, true);
    object().SetActive(false);
  }

  std::vector<Vec3> path_;
  RoutineSlot flight_;
};

// An arrow that points at the partner, with a line to her.
class SighFollow : public Component {
 public:
  RECORD(SighFollow)

  void OnUpdate() override {
    const auto* partner = PlayerService::Instance()->VodEziz.get();
    Object* icon = object().Find("图标");
    if (!partner || !icon) return;
    const Vec3 goal = partner->object().position();
    icon->SetLocalRotation(Quat::AboutZ(QVGraphic::LineToStartXAngle(icon->position(), goal)));
    const Object* from = object().Find("图标LinePos");
    auto* line = object().Find<LineRenderer>("line");
    if (line && from) line->points = {from->position(), goal};
  }
};

class VadStateSpecialAttack : public HeroStateCombat {
 public:
  void OnStart() override {
    SetAttackData();  // the chosen weapon may have changed
    HeroStateCombat::OnStart();
  }

  void OnMotion() override {
    const auto& weapon = hero->weaponConfigRefit;
    if (!weapon || weapon->weaponItemId != EItemId::守护之誓改装) return ChainMotion();
    PlayMotion(Motion::Always(static_cast<EMotion>(kPullMotion)));
    hero->Run(Pull());
  }

  void ChainMotion() {
    PlayMotion(Motion::ByFacing(1));
    Run(Chain());
  }

 private:
  Routine Pull() {
    co_await Seconds{kPullDelaySeconds};
    const Vec3 center = hero->object().position();
    const Ref<Object> glow = ShowAt(GoCacheService::Instance()->GetBuffAttackEnhance(), center);
    const float seconds = attackData ? attackData->attackDuration : 0;
    const float reach = attackData ? attackData->hitRange : 0;
    skillMeshGo = OutlineOval(hero->object().name + StateName(), center, reach, reach, {1, 0, 0, 1});
    if (seconds > 0)
      for (const Ref<Enemy>& enemy : std::vector(EnemyService::Instance()->enemyList)) {
        if (!enemy || !enemy->Active()) continue;  // enemies that have not appeared yet
        const float distance = Distance(enemy->object().position(), center);
        if (distance >= reach) continue;
        const Vec3 way = (center - enemy->object().position()).Normalized();
        enemy->FaceToRole(hero);
        const auto hit = BeAttackParam::Create(hero, 0, 0);
        hit->beAttackedDirection = enemy->GetBeAttackedDirection(hero);
        enemy->SetSequentState(ERoleState::被攻击, {hit});
        const float pull = std::clamp(distance - kPullGap, 0.0f, attackRange);
        enemy->Run(Drag(enemy, way * (pull / seconds), seconds));
      }
    co_await Seconds{kPullGlowSeconds};
    if (glow) glow->SetActive(false);
  }

  Routine Drag(Ref<Enemy> enemy, Vec3 velocity, float seconds) {
    for (float time = 0; time < seconds && enemy; time += kFixedStep) {
      enemy->Carry(enemy->object().position() + velocity * kFixedStep);
      co_await FixedStep{};
    }
  }

  Routine Chain() {
    auto* partner = PlayerService::Instance()->VodEziz.get();
    const int gathered = hero->info ? static_cast<int>(hero->info->harmCount) : 0;
    if (partner && (gathered > 0 || QVConfig::showDebug)) {
      if (Object* orb = GoCacheService::Instance()->GetHPFly()) {
        const Vec3 from = hero->Middle().position();
        orb->GetOrAdd<EnegyCollect>()->Init(*partner, from, gathered);
        ShowAt(orb, from);
      }
      hero->info->harmCount = 0;
      Notify(QVEventType::CV_ENEGYCOLLECTION_REFRESH, 0.0f);
    }
    co_await Seconds{kSendSeconds};
    Idle();
  }
};

std::unique_ptr<StateSequent> SpecialAttack() { return std::make_unique<VadStateSpecialAttack>(); }

}  // namespace QV
