// Gives scripts the scene objects of the hero and the partner.
#include "engine/core/reachable.h"
#include "player/hero/hero.h"
#include "player/partner/vod_eziz.h"
#include "player/player_service.h"

namespace QV {
namespace {

template <auto Who>
Member ObjectOf(const char* name) {
  return {name, detail::memberType<Ref<Object>>(), 0, nullptr, [](void* players) -> void* {
            static Ref<Object> object;
            const auto& who = static_cast<PlayerService*>(players)->*Who;
            object = who ? &who->object() : nullptr;
            return &object;
          }};
}

const detail::MemberList kObjects(typeid(PlayerService), [](std::vector<Member>& members) {
  members.push_back(ObjectOf<&PlayerService::Hero>("HeroTrans"));
  members.push_back(ObjectOf<&PlayerService::VodEziz>("VodEzizTrans"));
});

}  // namespace
}  // namespace QV
