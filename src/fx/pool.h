// What only one creature throws or shows, many for a short time. It stands in that creature's file:
//
//   const Pool kBone("Prefabs/Characters/Prop/鱼骨", ECacheFolder::道具夹, "EnemyMissile");
//   …
//   Shoot(kBone.Get(), PartPlace("辅助位置"), attackAngle, Harm());
//
// GoCacheService has those of everybody.
#pragma once

#include <string>
#include <vector>

#include "fx/go_cache_service.h"

namespace QV {

class Pool {
 public:
  const std::string path;       // of the template
  const ECacheFolder folder;    // where new ones stand
  const std::string component;  // that its code looks for on it; the packer checks that it is there

  Pool(std::string path, ECacheFolder folder, std::string component);
  ~Pool();
  Pool(const Pool&) = delete;

  Object* Get() const;  // inactive, and as its last user left it; null, logged, when it cannot be loaded

 private:
  mutable GoCacheService::List made_;
};

const std::vector<const Pool*>& AllPools();

}  // namespace QV
