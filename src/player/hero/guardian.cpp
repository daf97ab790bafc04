#include "player/hero/guardian.h"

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
#include "player/stopped_time.h"
#include "story/world/scene_proxy.h"

namespace QV {

REGISTER(ShouHuZhiShi)

namespace {
constexpr Vec3 kFieldPlace{0, 0.2f, 0};
constexpr float kAtLeast = 0.1f;  // seconds between two bullets
}  // namespace

void ShouHuZhiShi::Init(const std::shared_ptr<PlayerPhysics>& attackData, Hero& player) {
  PATCHABLE(ShouHuZhiShi::Init, attackData, player);
  field_.Run(this, Field(attackData, &player));
}

void ShouHuZhiShi::Stop() {
  PATCHABLE(ShouHuZhiShi::Stop);
  field_.Stop();
  PutAway(effectGo);
  if (meshGo) Destroy(meshGo.get());
}

Routine ShouHuZhiShi::Field(std::shared_ptr<PlayerPhysics> row, Ref<Hero> player) {
  PATCHABLE_ROUTINE(ShouHuZhiShi::Field, row, player);
  const Vec3 place = player->object().position() + kFieldPlace;
  effectGo = ShowAt(GoCacheService::Instance()->GetAttackShouHuZhiShi(), place);
  if (QVConfig::chartEnable && player->modelChart)
    meshGo = QVGraphic::DrawMeshRectangle(player->modelChart.get(), "守护之誓", {-affectRange.x / 2, 0, 0},
                                          affectRange.x, affectRange.y, 0, {0, 0, 1, 1});
  while (player && player->weaponInfoRefit && player->weaponInfoRefit->bulletCount > 0) {
    if (!StoppedTime::IsOn()) {
      SceneProxy::Get()->ConsumeBullet(player->CharacterId(), EWeaponMode::改装武器,
                                       static_cast<std::uint32_t>(EItemId::守护之誓改装), 1);
      Affect(*row, place.XY());
    }
    co_await Seconds{std::max(row->intervalTime, kAtLeast)};
  }
  if (player) player->SetSequentState(ERoleState::闲置);
}

void ShouHuZhiShi::Affect(const PlayerPhysics& row, Vec2 center) {
  PATCHABLE(ShouHuZhiShi::Affect, row, center);
  const auto hits = CastBox(center, affectRange, 0);
  for (RoleCharacter* role : QVGraphic::GetColliderRole(hits, {"Player", "Enemy"})) {
    if (!QVHelper::IsEnemy(role->CharacterId()))
      role->AddHP(row.hpIncrease, true);
    else if (RoleInfo* book = role->GetInfo())
      book->AddBuff(EBuff::减速, *role, true);
  }
}

void VadStateShouHuZhiShi::MyUpdate() {
  PATCHABLE(VadStateShouHuZhiShi::MyUpdate);
  HeroStateCombat::MyUpdate();
  if (!InputService::CheckY()) Idle();
}

void VadStateShouHuZhiShi::NextState() {
  PATCHABLE(VadStateShouHuZhiShi::NextState);
  auto* field = QVHelper::FindChildNodeComponent<ShouHuZhiShi>(&hero->object(), "守护之誓");
  const auto row = std::dynamic_pointer_cast<PlayerPhysics>(attackData);
  if (!field || !row) return Idle();
  if (!field->effectGo) field->Init(row, *hero);
}

void VadStateShouHuZhiShi::OnStop() {
  PATCHABLE(VadStateShouHuZhiShi::OnStop);
  HeroStateCombat::OnStop();
  if (auto* field = QVHelper::FindChildNodeComponent<ShouHuZhiShi>(&hero->object(), "守护之誓"))
    field->Stop();
}

}  // namespace QV
