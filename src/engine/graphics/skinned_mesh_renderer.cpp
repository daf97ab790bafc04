#include "engine/graphics/skinned_mesh_renderer.h"

#include <limits>
#include <nlohmann/json.hpp>

#include "engine/assets/assets.h"
#include "engine/assets/described_json.h"
#include "engine/core/log.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/draw_list.h"

namespace engine {

// Besides the fields of a Mesh, mesh files may have a list of "boxes".
struct MeshBox {
  Vec3 center, size;
  float top = 1;
  Color color;
  int bone = 0;
  RECORD(MeshBox, center, size, top, color, bone)
};

namespace {

const assets::Decodes meshes(".mesh", [](const std::string&, std::string_view bytes) {
  auto mesh = std::make_shared<Mesh>();
  Json json = Json::parse(bytes);
  std::vector<MeshBox> boxes;
  if (json.contains("boxes")) JsonFiller().Fill(typeOf<std::vector<MeshBox>>(), &boxes, json["boxes"]);
  json.erase("boxes");
  JsonFiller().Fill(typeOf<Mesh>(), mesh.get(), json);
  for (const MeshBox& b : boxes) mesh->AddBox({b.center, b.size}, b.color, b.bone, b.top);
  return mesh;
});

// The brightness of a face by its normal: light from above, dark from below.
float Light(Vec3 normal) { return normal.y > 0.5f ? 1 : normal.y < -0.5f ? 0.6f : 0.8f + normal.x * 0.06f; }

}  // namespace

std::vector<Vec3> SkinnedMeshRenderer::Placed() const {
  std::vector<Mat4> places;
  for (std::size_t i = 0; i < bones.size(); ++i) {
    const BoneRest rest = i < mesh->rests.size() ? mesh->rests[i] : BoneRest();
    const Object* bone = bones[i] ? bones[i].get() : &object();
    places.push_back(bone->LocalToWorld() *
                     Mat4::Placement(rest.position, rest.rotation, {1, 1, 1}).Inverse());
  }
  if (places.empty()) places.push_back(object().LocalToWorld());
  const auto carried = [&](int bone, Vec3 vertex) {
    const auto number = static_cast<std::size_t>(std::max(bone, 0));
    return places[number < places.size() ? number : 0].Point(vertex);
  };
  std::vector<Vec3> placed;
  for (std::size_t i = 0; i < mesh->vertices.size(); ++i) {
    const BoneShare share = i < mesh->shares.size() ? mesh->shares[i] : BoneShare();
    const Vec3 at = carried(share.bone, mesh->vertices[i]);
    placed.push_back(share.weight >= 1 ? at
                                       : Lerp(carried(share.other, mesh->vertices[i]), at, share.weight));
  }
  return placed;
}

void SkinnedMeshRenderer::Draw(DrawList& list, const Camera& camera) {
  if (!mesh) return;
  if (!mesh->IsSound())
    return LogOnce("The mesh of " + object().name + " names vertices that it does not have.");
  const std::vector<Vec3> placed = Placed();
  for (std::size_t p = 0; p < mesh->parts.size(); ++p) {
    const MeshPart& part = mesh->parts[p];
    const auto& look = p < materials.size() && materials[p] ? materials[p]
                       : material                           ? material
                                                            : Material::Plain("solid");
    std::vector<Vertex> shown;
    std::vector<std::uint16_t> triangles;
    const auto show = [&] {
      list.Add(Order(camera), nullptr, look, shown, triangles);
      shown.clear();
      triangles.clear();
    };
    for (std::size_t i = 0; i + 2 < part.triangles.size(); i += 3) {
      const auto corner = [&](std::size_t n) { return placed[part.triangles[i + n]]; };
      const float light = Light(Cross(corner(1) - corner(0), corner(2) - corner(0)).Normalized());
      const std::uint32_t color = (part.color * Color{light, light, light, 1}).Packed();
      for (std::size_t n = 0; n < 3; ++n) {
        const std::uint32_t vertex = part.triangles[i + n];
        triangles.push_back(static_cast<std::uint16_t>(shown.size()));
        shown.push_back({placed[vertex], vertex < mesh->uv.size() ? mesh->uv[vertex] : Vec2{}, color});
      }
      if (shown.size() + 3 > std::numeric_limits<std::uint16_t>::max()) show();
    }
    show();
  }
}

}  // namespace engine
