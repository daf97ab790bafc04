// Triangles in space, in parts of one colour each. They may follow bones: every vertex then stands where its bone
// carries it, or between two bones.
#pragma once

#include <memory>
#include <span>
#include <vector>

#include "engine/math/bounds.h"
#include "engine/types/asset.h"

namespace engine {

// How a vertex hangs on bones: by its weight on one, with the rest on the other.
struct BoneShare {
  int bone = 0, other = 0;
  float weight = 1;
  RECORD(BoneShare, bone, other, weight)
};

// Where a bone stood in the mesh's space when the mesh was made.
struct BoneRest {
  Vec3 position;
  Quat rotation;
  RECORD(BoneRest, position, rotation)
};

struct MeshPart {
  Color color;
  std::vector<std::uint32_t> triangles;  // three numbers of vertices each
  RECORD(MeshPart, color, triangles)
};

class Mesh final : public Asset {
 public:
  std::vector<Vec3> vertices;
  std::vector<Vec2> uv;           // one for each vertex; missing ones are 0
  std::vector<BoneShare> shares;  // one for each vertex; missing ones hang on bone 0
  std::vector<BoneRest> rests;    // one for each bone
  std::vector<MeshPart> parts;
  RECORD(Mesh, vertices, uv, shares, rests, parts)

  Bounds bounds() const;
  bool IsSound() const;  // names only vertices that it has

  // A box that hangs on one bone, in the last part when that has its colour, else in a new one. Its upper side is as
  // wide as the lower one times top.
  void AddBox(const Bounds& box, const Color& color, int bone = 0, float top = 1);

  // One mesh with those parts of others, in their order. Each part brings its mesh's bones: whoever shows the result
  // lists the bones of the first one's mesh, then those of the second one's, and so on.
  struct Piece {
    std::shared_ptr<Mesh> mesh;
    int part = 0;
  };
  static std::shared_ptr<Mesh> Combine(std::string name, std::span<const Piece> pieces);
};

}  // namespace engine
