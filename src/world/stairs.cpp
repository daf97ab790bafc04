#include "world/stairs.h"

#include "data/enums/states.h"
#include "engine/physics/collider.h"
#include "framework/timer_service.h"
#include "player/hero/hero.h"
#include "player/hero/hero_of.h"
#include "player/hero/hero_states.h"
#include "player/player_service.h"

namespace QV {

namespace {

constexpr float kFloorChangeSeconds = 0.3f;

void Show(const std::vector<Ref<Object>>& walls, bool shown) {
  for (const Ref<Object>& wall : walls)
    if (wall) wall->SetActive(shown);
}

}  // namespace

void Stairs::OnCreate() {
  up = object().Find("上");
  down = object().Find("下");
}

Hero* Stairs::FindClimber(const Collider& other) const {
  return isUSE && up && down && !other.trigger() ? HeroOf(other) : nullptr;
}

bool Stairs::IsAbove(const Hero& hero) const {
  return Dot(object().rotation() * Vec3{0, 1, 0}, hero.object().position() - object().position()) > 0;
}

void Stairs::OnTriggerEnter(Collider& other) {
  staying = true;
  Hero* hero = FindClimber(other);
  if (!hero) return;
  SwitchPlatformUp();  // from above, too: in a saved room both floors' walls stand
  hero->nowStair = this;
  hero->SetDirection(roleDirection);
  hero->stairPosX = object().position().x;
  hero->SetSequentState(kClimbing);
  UpOrDown = !IsAbove(*hero);
}

void Stairs::OnTriggerExit(Collider& other) {
  staying = false;
  // A script may send the hero along as a trigger, which FindClimber() ignores; he leaves the stairs all the same.
  Hero* hero = up && down ? HeroOf(other) : nullptr;
  if (!hero || (!FindClimber(other) && hero->nowStair != this)) return;
  const Vec3 place = hero->object().position();
  if (Distance(place, up->position()) > Distance(place, down->position())) SwitchDownLater();
  hero->nowStair = nullptr;
  hero->SetSequentState(ERoleState::闲置);
  const bool above = IsAbove(*hero);
  if (above != UpOrDown) return;  // he went back to where he came from
  PlayerService::Instance()->DiruClimbStair(above ? *up : *down);
  if (above)
    SwitchPlatformUp();
  else
    SwitchDownLater();
}

void Stairs::SwitchDownLater() {
  After(kFloorChangeSeconds, this, [this] { SwitchPlatformDown(); });
}

void Stairs::SwitchPlatformUp() {
  Show(wallUp, true);
  Show(wallDown, false);
}

void Stairs::SwitchPlatformDown() {
  if (staying) return;
  Show(wallUp, false);
  Show(wallDown, true);
}

}  // namespace QV
