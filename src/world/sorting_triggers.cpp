#include "world/sorting_triggers.h"

#include "engine/physics/touching.h"
#include "framework/timer_service.h"
#include "player/hero/hero.h"
#include "player/hero/hero_of.h"
#include "player/partner/vod_eziz.h"
#include "player/player_service.h"

namespace QV {

namespace {

// Sorting order between the characters before and behind a slanting object.
constexpr int kMiddleOrder = -1200;
constexpr float kPlatformAlpha = 0.6f, kPassAlpha = 0.4f;
constexpr float kPassSeconds = 1;

Player* PlayerOf(const Collider& collider) { return collider.object().Get<Player>(); }

void Sort(const Object* player, int order) {
  const Object* picture = player ? player->Find("帧") : nullptr;
  if (!picture) return;
  for (auto* part : picture->InChildren<SpriteRenderer>(true)) part->sortingOrder = order;
}

void SetAlpha(const Object& thing, float alpha) {
  for (auto* picture : thing.InChildren<SpriteRenderer>(true)) picture->color = Color{}.WithAlpha(alpha);
}

}  // namespace

void PlayerZone::OnTriggerEnter(Collider& other) {
  if (Player* player = PlayerOf(other)) Entered(*player);
}

void PlayerZone::OnTriggerExit(Collider& other) {
  Player* player = PlayerOf(other);
  const auto isHis = [player](const Ref<Collider>& one) { return PlayerOf(*one) == player; };
  if (player && std::ranges::none_of(Touching(object()), isHis)) Left(*player);
}

bool PlayerZone::IsEmpty() const {
  return std::ranges::none_of(Touching(object()), [](const Ref<Collider>& one) { return PlayerOf(*one); });
}

void PlayerZone::Entered(Player& player) {}
void PlayerZone::Left(Player& player) {}

// --- ObjPlatform

void ObjPlatform::OnStart() {
  platformSprite = object().parent() ? object().parent()->Get<SpriteRenderer>() : nullptr;
  boxSprite = box ? box->Get<SpriteRenderer>() : nullptr;
  if (platformSprite) defaultPlatformOrder = platformSprite->sortingOrder;
  if (boxSprite) defaultBoxOrder = boxSprite->sortingOrder;
}

void ObjPlatform::Entered(Player& player) {
  const auto* hero = player.As<Hero>();
  if (!hero) return;
  if (stairFobidden) stairFobidden->SetActive(false);
  int order = hero->roleSortingOrder;
  for (const Ref<SpriteRenderer>& picture : {platformSprite, boxSprite}) {
    ++order;
    if (!picture) continue;
    picture->sortingOrder = order;
    picture->color = Color{}.WithAlpha(kPlatformAlpha);
  }
}

void ObjPlatform::OnTriggerStay(Collider& other) {
  if (!other.trigger() && HeroOf(other)) LetPass(true);
}

void ObjPlatform::LetPass(bool pass) {
  for (const Ref<Object>& part : {stairTrigger, lamp, box})
    if (auto* collider = part ? part->Get<Collider>() : nullptr) collider->SetEnabled(!pass);
}

void ObjPlatform::Left(Player& player) {
  if (player.As<Hero>()) LetPass(false);
  if (!IsEmpty()) return;
  if (platformSprite) platformSprite->sortingOrder = defaultPlatformOrder;
  if (boxSprite) boxSprite->sortingOrder = defaultBoxOrder;
  for (const Ref<SpriteRenderer>& picture : {platformSprite, boxSprite})
    if (picture) picture->color = {};
  if (stairFobidden) stairFobidden->SetActive(true);
}

void For2_6Platform::OnTriggerStay(Collider& other) {
  if (!HeroOf(other)) return;
  for (std::size_t i = 0; i < platform.size(); ++i)
    if (platform[i]) platform[i]->SetActive(i == 0);
}

// --- ObjChangeRoleSortOrder

float ObjChangeRoleSortOrder::SideOf(const Object& player) const {
  const Object *start = object().Child("向量起点"), *end = object().Child("向量终点");
  if (!start || !end) return 0;
  return Cross((player.position() - start->position()).XY(), (start->position() - end->position()).XY());
}

void ObjChangeRoleSortOrder::OnTriggerStay(Collider& other) {
  const PlayerService& players = *PlayerService::Instance();
  if (!mySR || !players.Hero || !PlayerOf(other)) return;
  const Object &hero = players.Hero->object(), &partner = players.VodEziz ? players.VodEziz->object() : hero;
  const float side = SideOf(hero);
  const int before = (side < 0) == isForwardSlash ? 1 : -1;  // 1: the hero is in front of the object
  const bool apart = side * SideOf(partner) < 0;
  mySR->sortingOrder = apart ? kMiddleOrder : kMiddleOrder - before;
  Sort(&partner, apart ? kMiddleOrder - before : kMiddleOrder);
  Sort(&hero, apart ? kMiddleOrder + before : kMiddleOrder);
}

void ObjChangeRoleSortOrder::Left(Player& player) {
  Sort(&player.object(), kMiddleOrder);
  if (!IsEmpty()) return;
  if (mySR) mySR->sortingOrder = kMiddleOrder;
  const PlayerService& players = *PlayerService::Instance();
  for (const Component* one : std::initializer_list<Component*>{players.Hero.get(), players.VodEziz.get()})
    if (one) Sort(&one->object(), kMiddleOrder);
}

// --- The other zones

void ObjectAlpha::Entered(Player& player) { SetAlpha(object(), kPlatformAlpha); }

void ObjectAlpha::Left(Player& player) {
  if (IsEmpty()) SetAlpha(object(), 1);
}

void ObjectPass::Show(float alpha) {
  SetAlpha(object(), alpha);
  for (auto* picture : object().InChildren<SpriteRenderer>(true))
    picture->sortingLayer = alpha == 1 ? 0 : 1;  // in front of everybody
}

void ObjectPass::Entered(Player& player) { Show(kPassAlpha); }

void ObjectPass::Left(Player& player) {
  if (!IsEmpty()) return;
  After(kPassSeconds, this, [this] {
    if (IsEmpty()) Show(1);
  });
}

void changeSort::OnStart() {
  mySR = object().Get<SpriteRenderer>();
  if (mySR) defaultOrder = mySR->sortingOrder;
}

void changeSort::Entered(Player& player) {
  if (mySR && player.As<Hero>()) mySR->sortingOrder = defaultOrder - 2;
}

void changeSort::Left(Player& player) {
  if (mySR && player.As<Hero>()) mySR->sortingOrder = defaultOrder;
}

void colliderSwitch::Switch(bool behind) {
  if (mySR) mySR->sortingOrder = behind ? -1250 : -1199;
  if (defaultCollider) defaultCollider->SetEnabled(!behind);
  if (changedCollider) changedCollider->SetEnabled(behind);
}

void colliderSwitch::Entered(Player& player) {
  if (player.As<Hero>()) Switch(true);
}

void colliderSwitch::Left(Player& player) {
  if (player.As<Hero>()) Switch(false);
}

}  // namespace QV
