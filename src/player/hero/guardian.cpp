// The guardian oath, a weapon: while its button is held, a field stands where the hero cast it. The field heals his
// side, slows enemies and consumes bullets.
#include "app/input/input_service.h"
#include "data/config/qv_config.h"
#include "data/enums/fighting.h"
#include "data/enums/items.h"
#include "data/enums/states.h"
#include "engine/core/world.h"
#include "framework/geometry/qv_graphic.h"
#include "framework/helper/qv_helper.h"
#include "fx/go_cache_service.h"
#include "player/hero/hero.h"
#include "player/hero/hero_states.h"
#include "player/stopped_time.h"
#include "player/weapon_mgr.h"
#include "story/world/scene_proxy.h"

namespace QV {

namespace {
constexpr Vec3 kFieldOffset{0, 0.2f, 0};
constexpr float kMinIntervalSeconds = 0.1f;  // between two bullets
}  // namespace

// A component of the hero's child "守护之誓".
class ShouHuZhiShi : public Component {
 public:
  Vec2 affectRange{5, 2};
  RECORD(ShouHuZhiShi, affectRange)

  Ref<Object> effectGo;  // shown while the field stands

  void Init(const std::shared_ptr<PlayerPhysics>& attackData, Hero& player) {
    field_.Run(this, Field(attackData, &player));
  }

  void Stop() {
    field_.Stop();
    PutAway(effectGo);
    if (meshGo) Destroy(meshGo.get());
  }

 private:
  Routine Field(std::shared_ptr<PlayerPhysics> row, Ref<Hero> player) {
    const Vec3 place = player->object().position() + kFieldOffset;
    effectGo = ShowAt(GoCacheService::Instance()->GetAttackShouHuZhiShi(), place);
    if (QVConfig::chartEnable && player->modelChart)
      meshGo = QVGraphic::DrawMeshRectangle(player->modelChart.get(), "守护之誓", {-affectRange.x / 2, 0, 0},
                                            affectRange.x, affectRange.y, 0, {0, 0, 1, 1});
    while (player && player->weaponInfoRefit && player->weaponInfoRefit->bulletCount > 0) {
      if (!StoppedTime::IsOn()) {
        SceneProxy::Get()->ConsumeBullet(player->CharacterId(), EWeaponMode::改装武器,
                                         static_cast<std::uint32_t>(EItemId::守护之誓改装), 1);
        if (WeaponMgr* weapons = GameFacade::GetWeaponMgr())
          weapons->bulletReloadTimeRefit -= row->bulletReloadDelay;
        Affect(*row, place.XY());
      }
      co_await Seconds{std::max(row->intervalTime, kMinIntervalSeconds)};
    }
    if (player) player->SetSequentState(ERoleState::闲置);
  }

  void Affect(const PlayerPhysics& row, Vec2 center) {
    const auto hits = CastBox(center, affectRange, 0);
    for (RoleCharacter* role : QVGraphic::GetColliderRole(hits, {"Player", "Enemy"})) {
      if (!QVHelper::IsEnemy(role->CharacterId()))
        role->AddHP(row.hpIncrease, true);
      else if (RoleInfo* book = role->GetInfo())
        book->AddBuff(EBuff::减速, *role, true);
    }
  }

  Ref<Object> meshGo;  // outline of the range for debugging
  RoutineSlot field_;
};

class VadStateShouHuZhiShi : public HeroStateCombat {
 public:
  // Ends when the button is released, even while a screen is open.
  void MyUpdate() override {
    HeroStateCombat::MyUpdate();
    if (!InputService::CheckY()) Idle();
  }

  // Starts the field when the clip has ended.
  void NextState() override {
    auto* field = hero->object().Find<ShouHuZhiShi>("守护之誓");
    const auto row = std::dynamic_pointer_cast<PlayerPhysics>(attackData);
    if (!field || !row) return Idle();
    if (!field->effectGo) field->Init(row, *hero);
  }

  void OnStop() override {
    HeroStateCombat::OnStop();
    if (auto* field = hero->object().Find<ShouHuZhiShi>("守护之誓")) field->Stop();
  }
};

std::unique_ptr<StateSequent> GuardianOath() { return std::make_unique<VadStateShouHuZhiShi>(); }

}  // namespace QV
