// A template that only one creature throws or shows, declared in that creature's file.
//
//   const Pool kBone("Prefabs/Characters/Prop/鱼骨", "EnemyMissile");
//   …
//   Shoot(kBone.Get(), PartPlace("辅助位置"), attackAngle, Harm());
//
// GoCacheService lends its objects like those of the catalogue.
#pragma once

#include <string>
#include <vector>

#include "engine/core/object.h"

namespace QV {

class Pool {
 public:
  const std::string path;       // of the template
  const std::string component;  // that the code expects on it; the packer checks that it is there

  Pool(std::string path, std::string component);
  Object* Get() const;  // inactive; null, logged, when it cannot be loaded

 private:
  std::size_t number;  // of its store, after those of the catalogue
};

const std::vector<const Pool*>& AllPools();

}  // namespace QV
