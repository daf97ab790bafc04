/*
 * Lends out objects made from one template: a free one that was made earlier goes first, and a new
 * one is made and remembered when none is free. Pools enter themselves in a common list for as
 * long as they live.
 */
#include "fx/pool.h"

#include "engine/assets/template.h"

namespace QV {

// A static inside a function is made on first use, so pools that are globals in other files can
// register in whatever order they are initialised.
static std::vector<const Pool*>& Registered() {
  static std::vector<const Pool*> all;
  return all;
}

Pool::Pool(std::string path, ECacheFolder folder, std::string component)
    : path(std::move(path)), folder(folder), component(std::move(component)) {
  Registered().push_back(this);
  PATCHABLE_NEW(Pool);
}

Pool::~Pool() { std::erase(Registered(), this); }

Object* Pool::Get() const {
  PATCHABLE(Pool::Get);
  GoCacheService& service = *GoCacheService::Instance();
  if (Object* free = service.GetCacheGo(made_)) return free;
  const auto pattern = PatternOf(path);
  if (!pattern) return nullptr;
  Object* fresh = pattern->Make(service.GetCacheParent(folder), false);
  made_.emplace_back(fresh);
  return fresh;
}

const std::vector<const Pool*>& AllPools() { return Registered(); }

}  // namespace QV
