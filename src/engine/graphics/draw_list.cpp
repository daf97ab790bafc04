#include "engine/graphics/draw_list.h"

#include <algorithm>
#include <array>

namespace engine {
namespace {

// Which call was the last to draw into each part of the picture. The parts are coarse; things that share none of
// them do not overlap.
class Canvas {
 public:
  struct Area {
    int left = 0, bottom = 0, right = kColumns - 1, top = kRows - 1;  // right and top included
  };

  // What the things may touch. Nothing when they are all outside the picture.
  static Area Covered(std::span<const Vertex> vertices, const Mat4& projection) {
    const auto& m = projection.m;
    float left = 2, bottom = 2, right = -2, top = -2;  // the picture goes from -1 to 1
    for (const Vertex& vertex : vertices) {
      const Vec3 p = vertex.position;
      const float w = m[3] * p.x + m[7] * p.y + m[11] * p.z + m[15];
      if (!(w > 0)) return {};  // reaches behind the eye: it may be anywhere
      const float x = (m[0] * p.x + m[4] * p.y + m[8] * p.z + m[12]) / w;
      const float y = (m[1] * p.x + m[5] * p.y + m[9] * p.z + m[13]) / w;
      left = std::min(left, x);
      right = std::max(right, x);
      bottom = std::min(bottom, y);
      top = std::max(top, y);
    }
    const Area area{Part(left - kPixel, kColumns), Part(bottom - kPixel, kRows),
                    Part(right + kPixel, kColumns), Part(top + kPixel, kRows)};
    return {std::max(area.left, 0), std::max(area.bottom, 0), std::min(area.right, kColumns - 1),
            std::min(area.top, kRows - 1)};
  }

  std::uint32_t LastIn(const Area& area) const {
    std::uint32_t last = 0;
    for (int y = area.bottom; y <= area.top; ++y)
      for (int x = area.left; x <= area.right; ++x) last = std::max(last, last_[y * kColumns + x]);
    return last;
  }

  // Not before the last one there.
  void Draw(const Area& area, std::uint32_t call) {
    for (int y = area.bottom; y <= area.top; ++y)
      for (int x = area.left; x <= area.right; ++x) last_[y * kColumns + x] = call;
  }

 private:
  static constexpr int kColumns = 64, kRows = 36;
  static constexpr float kPixel = 1e-3f;  // the card moves corners by small parts of a pixel

  static int Part(float place, int parts) {
    return static_cast<int>(std::floor((std::clamp(place, -2.0f, 2.0f) + 1) / 2 * static_cast<float>(parts)));
  }

  std::array<std::uint32_t, kColumns * kRows> last_{};
};

}  // namespace

void DrawList::Add(const DrawOrder& order, const std::shared_ptr<Texture>& texture,
                   const std::shared_ptr<Material>& material, std::span<const Vertex> vertices,
                   std::span<const std::uint16_t> triangles, const DrawClip* clip) {
  if (triangles.empty()) return;
  const auto firstVertex = static_cast<std::uint32_t>(vertices_.size());
  items_.push_back({order, LookOf(texture, material, clip), static_cast<std::uint32_t>(indices_.size()),
                    static_cast<std::uint32_t>(triangles.size()), firstVertex,
                    static_cast<std::uint32_t>(vertices.size())});
  vertices_.insert(vertices_.end(), vertices.begin(), vertices.end());
  indices_.insert(indices_.end(), triangles.begin(), triangles.end());
}

void DrawList::AddQuad(const DrawOrder& order, const std::shared_ptr<Texture>& texture,
                       const std::shared_ptr<Material>& material, const Vertex (&corners)[4],
                       const DrawClip* clip) {
  static constexpr std::uint16_t kTriangles[] = {0, 1, 2, 0, 2, 3};
  Add(order, texture, material, corners, kTriangles, clip);
}

std::uint32_t DrawList::LookOf(const std::shared_ptr<Texture>& texture,
                               const std::shared_ptr<Material>& material, const DrawClip* clip) {
  const auto same = [&](const Look& look) {
    return look.texture == texture && look.material == material &&
           (clip ? look.clip >= 0 && clips_[look.clip] == *clip : look.clip < 0);
  };
  // Neighbours mostly look alike, and a picture has few looks that come again and again.
  for (std::size_t i = looks_.size(); i-- > 0;)
    if (same(looks_[i])) return static_cast<std::uint32_t>(i);
  int clipNumber = -1;
  if (clip) {
    const auto found = std::find(clips_.begin(), clips_.end(), *clip);
    clipNumber = static_cast<int>(found - clips_.begin());
    if (found == clips_.end()) clips_.push_back(*clip);
  }
  looks_.push_back({texture, material, clipNumber});
  return static_cast<std::uint32_t>(looks_.size() - 1);
}

// The first call of that look from the earliest on, or a new one.
std::uint32_t DrawList::BatchFor(Look& look, std::uint32_t earliest) {
  std::uint32_t batch = look.lastBatch;
  if (batch == kNone || batch < earliest) {
    batches_.push_back(
        {look.texture.get(), look.material.get(), look.clip < 0 ? nullptr : &clips_[look.clip]});
    earlierBatch_.push_back(look.lastBatch);
    return look.lastBatch = static_cast<std::uint32_t>(batches_.size() - 1);
  }
  while (earlierBatch_[batch] != kNone && earlierBatch_[batch] >= earliest) batch = earlierBatch_[batch];
  return batch;
}

std::span<const DrawList::Batch> DrawList::Batches(const Mat4& projection) {
  std::stable_sort(items_.begin(), items_.end(),
                   [](const Item& a, const Item& b) { return a.order < b.order; });
  batches_.clear();
  earlierBatch_.clear();
  for (Look& look : looks_) look.lastBatch = kNone;

  Canvas canvas;
  for (Item& item : items_) {
    const Canvas::Area area =
        Canvas::Covered(std::span(vertices_).subspan(item.firstVertex, item.vertexCount), projection);
    item.batch = BatchFor(looks_[item.look], canvas.LastIn(area));
    canvas.Draw(area, item.batch);
    batches_[item.batch].vertexCount += item.vertexCount;
    batches_[item.batch].indexCount += item.indexCount;
  }

  // Each batch has its corners side by side: drivers read, and some copy, all from its first to its last.
  std::uint32_t vertexCount = 0, indexCount = 0;
  for (Batch& batch : batches_) {
    batch.firstVertex = std::exchange(vertexCount, vertexCount + batch.vertexCount);
    batch.firstIndex = std::exchange(indexCount, indexCount + batch.indexCount);
    batch.vertexCount = batch.indexCount = 0;
  }
  sortedVertices_.resize(vertexCount);
  sortedIndices_.resize(indexCount);
  for (const Item& item : items_) {
    Batch& batch = batches_[item.batch];
    const std::uint32_t vertex = batch.firstVertex + batch.vertexCount;
    std::copy_n(vertices_.begin() + item.firstVertex, item.vertexCount, sortedVertices_.begin() + vertex);
    std::transform(indices_.begin() + item.firstIndex, indices_.begin() + item.firstIndex + item.indexCount,
                   sortedIndices_.begin() + batch.firstIndex + batch.indexCount,
                   [vertex](std::uint16_t corner) { return vertex + corner; });
    batch.vertexCount += item.vertexCount;
    batch.indexCount += item.indexCount;
  }
  return batches_;
}

void DrawList::Clear() {
  items_.clear();
  looks_.clear();
  clips_.clear();
  vertices_.clear();
  indices_.clear();
  sortedVertices_.clear();
  sortedIndices_.clear();
  batches_.clear();
}

}  // namespace engine
