// Classes that scripts can make, with what the constructor takes:
//
//   MAKEABLE(ByteStreamBuff)                 // QV.ByteStreamBuff()
//   MAKEABLE(ByteStreamBuff, std::string)    // QV.ByteStreamBuff(bytes)
//
// stands in the scripts.cpp of the class's folder. Classes with a RECORD line need none: they are made of their fields.
#pragma once

#include "engine/core/patch.h"

namespace engine {

template <class C, class... A>
std::shared_ptr<C> make(A... arguments) {
  return std::make_shared<C>(std::move(arguments)...);
}

#define MAKEABLE(Class, ...)                                                                              \
  static const ::engine::Operation ENGINE_UNIQUE(makeable_) =                                             \
      ::engine::callable<&::engine::make<Class __VA_OPT__(, ) __VA_ARGS__>>(::engine::typeName<Class>() + \
                                                                            ".new");

}  // namespace engine
