#include "world/hazards.h"

#include "actors/running_time.h"
#include "app/audio/audio_system.h"
#include "data/config/qv_config.h"
#include "data/enums/characters.h"
#include "data/enums/maps.h"
#include "data/tables/table_service.h"
#include "engine/core/random.h"
#include "engine/core/world.h"
#include "engine/graphics/sprite_renderer.h"
#include "engine/physics/touching.h"
#include "framework/geometry/qv_graphic.h"
#include "framework/helper/qv_helper.h"
#include "fx/effect_parts.h"
#include "fx/go_cache_service.h"
#include "player/stopped_time.h"

namespace QV {

namespace {

constexpr std::uint32_t kBurstSound = 128;
constexpr float kKnockback = 0.2f;
const QVGraphic::Tags kTargetTags{"Player", "Enemy", "ResourcePoint"};

constexpr float kThornRiseSeconds = 0.5f;

constexpr float kFuseSeconds = 1.3f;
constexpr Color kOutlineColor{0, 0, 1, 1};
constexpr Vec3 kFootOffset{0, -0.5f, 0};
constexpr float kGroupWidth = 1.5f;  // factor for the width of several barrels

constexpr float kFadedAlpha = 0.2f, kFadeSeconds = 0.5f;

void SetAlpha(const Ref<Object>& node, float alpha) {
  if (auto* picture = node ? node->Get<SpriteRenderer>() : nullptr) picture->color.a = alpha;
}

}  // namespace

// --- Thorns

void GroundThornResource::Enqueue(RoleCharacter& role) {
  if (!std::ranges::count(roleCharacterList, &role, &Ref<RoleCharacter>::get))
    roleCharacterList.emplace_back(&role);
}

void GroundThornResource::Dequeue(RoleCharacter& role) {
  std::erase_if(roleCharacterList, [&role](const Ref<RoleCharacter>& one) { return one == &role; });
}

bool GroundThornResource::IsOn(const RoleCharacter& role) const {
  return std::ranges::any_of(Touching(object()), [&role](const Ref<Collider>& one) {
    return one->object().Get<RoleCharacter>() == &role;
  });
}

void GroundThornResource::OnTriggerEnter(Collider& other) {
  auto* role = other.object().Get<RoleCharacter>();
  if (role && isUsable && !StoppedTime::IsOn()) Enqueue(*role);
}

void GroundThornResource::OnTriggerStay(Collider& other) {
  const bool wakes = isUsable && RunningStep() > 0 && cycle.Done();
  if (wakes && other.object().Get<RoleCharacter>()) cycle = Run(Flow());
}

void GroundThornResource::OnTriggerExit(Collider& other) {
  auto* role = other.object().Get<RoleCharacter>();
  if (role && isUsable && !StoppedTime::IsOn() && !IsOn(*role)) Dequeue(*role);
}

Routine GroundThornResource::Flow() {
  if (auto* animator = object().Get<Animator>()) animator->Trigger("Trigger");
  co_await RunningTime(kThornRiseSeconds);
  Harm();
  co_await RunningTime(TableService::Instance()->GetGroundThornInterval());
}

void GroundThornResource::Harm() {
  const int harm = TableService::Instance()->GetGroundThornHarm();
  for (const Ref<RoleCharacter>& role : std::vector(roleCharacterList)) {
    if (role && !IsOn(*role)) Dequeue(*role);
    if (role) role->BeATK(BeAttackParam::Create(resourceCharacter.get(), harm, 0));
  }
}

// --- Explosions

void BurstingResource::ShowRange(float radius) {
  if (!explodeRange) return;
  const float size = QVConfig::range2spiteRatio * radius / resourceCharacter->object().localScale().x;
  explodeRange->SetLocalScale({size, size / QVConfig::ovalLWTextureRatio, size});
}

void BurstingResource::Vanish(Character* attacker) {
  object().SetLocalScale({});
  auto* hero = dynamic_cast<RoleCharacter*>(attacker);
  if (hero && QVHelper::IsHero(hero->CharacterId()))
    hero->VibrateScreen(hero->Towards(object().position()) * 0.5f);
}

void BurstingResource::Hurt(const std::vector<Character*>& characters, int harm) {
  const auto hit = BeAttackParam::Create(resourceCharacter.get(), harm, kKnockback);
  for (Character* character : characters)
    if (character != resourceCharacter.get()) character->BeATK(hit);
}

void BurstingResource::Deactivate() {
  if (meshGo) Destroy(meshGo.get());
  ResourcePoint::Deactivate();
}

// --- The barrel

void BoomBarrelResource::Init(const std::shared_ptr<MapResourcePoint>& data, ResourceCharacter& character) {
  BurstingResource::Init(data, character);
  hitRadiusX = TableService::Instance()->GetBombBarrelHiRange();
  hitRadiusY = hitRadiusX / QVConfig::ovalLWColliderRatio;
  if (data->bombBarrelType == EBombBarrelType::多个) hitRadiusX *= kGroupWidth;
  explodeRange = object().Child("爆炸范围");
  if (explodeRange) explodeRange->SetActive(false);
}

void BoomBarrelResource::Explode(Character* attacker) {
  if (StoppedTime::IsOn() && !fuse.Done()) return;
  fuse = Run(IEExplode(attacker));
}

Routine BoomBarrelResource::IEExplode(Ref<Character> attacker) {
  const Vec3 middle = object().position() + kFootOffset;
  ShowRange(hitRadiusX);
  if (explodeRange) {
    explodeRange->SetLocalPosition(kFootOffset);
    explodeRange->SetActive(true);
  }
  meshGo = OutlineOval("炸药桶爆炸范围", middle, hitRadiusX, hitRadiusY);
  const Ref<Object> glow = object().Child("高亮");
  const std::function<void(float)> burns = [glow](float share) { SetAlpha(glow, share); };
  co_await RunningTime(kFuseSeconds, burns);
  co_await Seconds{0.2f};

  GoCacheService& pools = *GoCacheService::Instance();
  if (resourcePointData->bombBarrelType == EBombBarrelType::多个)
    ShowAt(pools.GetExplodeMultiBomb(), middle, 0, hitRadiusX * 2.2f);
  else
    ShowAt(pools.GetExplodeBomb(), middle - kFootOffset, 0, hitRadiusX * 0.25f);
  PlayEffect(kBurstSound);
  Vanish(attacker.get());
  co_await Seconds{0.2f};
  Hurt(QVGraphic::GetColliderCharacterInOval(middle, hitRadiusX, hitRadiusY, kTargetTags),
       TableService::Instance()->GetBombBarrelHarm());
  co_await Seconds{0.5f};
  Deactivate();
}

// --- The rune

void ChiWenResource::Init(const std::shared_ptr<MapResourcePoint>& data, ResourceCharacter& character) {
  BurstingResource::Init(data, character);
  hitRadius = TableService::Instance()->GetChiWenHiRange();
  explodeRange = object().Child("爆炸范围");
  ShowRange(hitRadius);
  if (explodeRange) explodeRange->SetActive(data->showRange);
}

void ChiWenResource::OnStart() { Run(Pulse()); }

Routine ChiWenResource::Pulse() {
  const float stays = Random(3.0f, 3.5f), hides = Random(1.0f, 1.5f);
  while (!exploding) {
    co_await Show();
    co_await Seconds{stays};
    co_await Hide();
    co_await Seconds{hides};
  }
}

Routine ChiWenResource::Show() { co_await Fade(kFadedAlpha, 1); }

Routine ChiWenResource::Hide() { co_await Fade(1, kFadedAlpha); }

Routine ChiWenResource::Fade(float from, float to) {
  const Ref<Object> rune = &object(), range = explodeRange;
  const std::function<void(float)> step = [rune, range, from, to](float share) {
    for (const Ref<Object>& picture : {rune, range}) SetAlpha(picture, Lerp(from, to, share));
  };
  co_await RunningTime(kFadeSeconds, step);
}

void ChiWenResource::OnTriggerEnter(Collider& other) {
  auto* role = other.trigger() ? nullptr : other.object().Get<RoleCharacter>();
  if (!role || std::exchange(exploding, true)) return;
  Run(IEExplode(role));
  if (resourceCharacter && resourceCharacter->resourceId != EResouceId::None) resourceCharacter->SaveUsed();
}

Routine ChiWenResource::IEExplode(Ref<Character> attacker) {
  const Vec3 middle = object().position();
  const Vec2 reach = QVConfig::GetHitRangeByRadius(hitRadius);
  meshGo = OutlineBox("赤纹爆炸范围", middle - Vec3{reach.x / 2, 0, 0}, reach, 0, kOutlineColor);
  const Object* shown = ShowAt(GoCacheService::Instance()->GetExplodeChiWen(), middle, 0, hitRadius * 0.5f);
  const Ref<ParticleDeactive> flash = shown ? shown->Get<ParticleDeactive>() : nullptr;
  if (flash) flash->stopWhenTimeStop = false;
  while (StoppedTime::IsOn()) {  // during time stop the flash freezes, and the explosion waits
    co_await NextFrame{};
    if (flash) flash->stopWhenTimeStop = true;
  }
  PlayNotTwice(kBurstSound);
  Vanish(attacker.get());
  co_await Seconds{0.1f};
  const auto near = CastBox(middle.XY(), reach, 0);
  Hurt(QVGraphic::GetColliderCharacter(near, kTargetTags), TableService::Instance()->GetChiWenHarm());
  co_await Seconds{0.5f};
  Deactivate();
}

}  // namespace QV
