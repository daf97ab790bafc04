// What only one creature throws or shows: a template, under a name in that creature's file.
//
//   const Pool kBone("Prefabs/Characters/Prop/鱼骨", "EnemyMissile");
//   …
//   Shoot(kBone.Get(), PartPlace("辅助位置"), attackAngle, Harm());
//
// GoCacheService lends it as it lends what everybody shows.
#pragma once

#include <string>
#include <vector>

#include "engine/core/object.h"

namespace QV {

class Pool {
 public:
  const std::string path;       // of the template
  const std::string component;  // that its code looks for on it; the packer checks that it is there

  Pool(std::string path, std::string component);
  Object* Get() const;  // inactive; null, logged, when it cannot be loaded

 private:
  std::size_t number;  // behind the catalogue's
};

const std::vector<const Pool*>& AllPools();

}  // namespace QV
