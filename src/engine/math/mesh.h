// A 3D mesh, in parts of one colour each. Its vertices can follow bones: each one bone, or a blend of two.
#pragma once

#include <memory>
#include <span>
#include <vector>

#include "engine/math/bounds.h"
#include "engine/types/asset.h"

namespace engine {

// How a vertex follows bones: `weight` is the share of `bone`, the rest is that of `other`.
struct BoneShare {
  int bone = 0, other = 0;
  float weight = 1;
  RECORD(BoneShare, bone, other, weight)
};

// The rest pose of a bone, in the mesh's space.
struct BoneRest {
  Vec3 position;
  Quat rotation;
  RECORD(BoneRest, position, rotation)
};

struct MeshPart {
  Color color;
  std::vector<std::uint32_t> triangles;  // three vertex indices each
  RECORD(MeshPart, color, triangles)
};

class Mesh final : public Asset {
 public:
  std::vector<Vec3> vertices;
  std::vector<Vec2> uv;           // one for each vertex; missing ones are 0
  std::vector<BoneShare> shares;  // one for each vertex; missing ones follow bone 0
  std::vector<BoneRest> rests;    // one for each bone
  std::vector<MeshPart> parts;
  RECORD(Mesh, vertices, uv, shares, rests, parts)

  Bounds bounds() const;
  bool IsSound() const;  // all vertex indices are valid

  // Adds a box that follows one bone, to the last part when that has its colour, else to a new part. `top` is
  // the width of the upper side relative to the lower one.
  void AddBox(const Bounds& box, const Color& color, int bone = 0, float top = 1);

  // Joins parts of other meshes into one mesh, in that order. Each piece adds all bones of its mesh: a renderer of the
  // result lists the bones of the first piece's mesh, then those of the second one's, and so on.
  struct Piece {
    std::shared_ptr<Mesh> mesh;
    int part = 0;
  };
  static std::shared_ptr<Mesh> Combine(std::string name, std::span<const Piece> pieces);
};

}  // namespace engine
