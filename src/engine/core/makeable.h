// Lists classes that scripts can create, with the types of the constructor's parameters:
//
//   MAKEABLE(ByteStreamBuff)                 // QV.ByteStreamBuff()
//   MAKEABLE(ByteStreamBuff, std::string)    // QV.ByteStreamBuff(bytes)
//   MAKEABLE_AS(AIPolicy, EnemyTurretAIPolicy)  // enemy:ThinkBy(QV.EnemyTurretAIPolicy()), which wants a
//                                               // std::unique_ptr<AIPolicy>
//
// These lines belong in the scripts.cpp of the class's folder. Classes with a RECORD line need none: scripts
// create them from their fields.
#pragma once

#include "engine/core/patch.h"

namespace engine {

template <class C, class... A>
std::shared_ptr<C> make(A... arguments) {
  return std::make_shared<C>(std::move(arguments)...);
}
template <class Base, class C, class... A>
std::unique_ptr<Base> makeAs(A... arguments) {
  return std::make_unique<C>(std::move(arguments)...);
}

#define MAKEABLE(Class, ...) ENGINE_MAKEABLE(Class, make<Class __VA_OPT__(, ) __VA_ARGS__>)
#define MAKEABLE_AS(Base, Class, ...) ENGINE_MAKEABLE(Class, makeAs<Base, Class __VA_OPT__(, ) __VA_ARGS__>)
#define ENGINE_MAKEABLE(Class, ...)                           \
  static const ::engine::Operation ENGINE_UNIQUE(makeable_) = \
      ::engine::callable<&::engine::__VA_ARGS__>(::engine::typeName<Class>() + ".new");

}  // namespace engine
