#include "engine/graphics/draw_list.h"

#include <algorithm>
#include <array>
#include <cstring>
#include <numeric>

namespace engine {

constexpr std::array<std::uint32_t, 6> kQuadCorners{0, 1, 2, 0, 2, 3};

// The last draw call in each cell of the grid.
class DrawList::Canvas {
 public:
  // The cells that the vertices may touch. Empty when they are all outside the picture.
  static Area Covered(std::span<const Vertex> vertices, const Mat4& projection) {
    using Place = float __attribute__((vector_size(16)));  // x, y, z, w, calculated in parallel
    Place columns[4];
    std::memcpy(columns, projection.m, sizeof(columns));
    Place low{2, 2}, high{-2, -2};  // the picture goes from -1 to 1
    for (const Vertex& vertex : vertices) {
      const Vec3 p = vertex.position;
      Place place = columns[0] * p.x + columns[1] * p.y + columns[2] * p.z + columns[3];
      if (!(place[3] > 0)) return kAll;  // reaches behind the camera: may be anywhere
      place /= place[3];
      low = place < low ? place : low;
      high = place > high ? place : high;
    }
    return {std::max(Part(low[0] - kTolerance, kColumns), 0), std::max(Part(low[1] - kTolerance, kRows), 0),
            std::min(Part(high[0] + kTolerance, kColumns), kColumns - 1),
            std::min(Part(high[1] + kTolerance, kRows), kRows - 1)};
  }

  std::uint32_t LastIn(const Area& area) const {
    std::uint32_t last = 0;
    for (int y = area.bottom; y <= area.top && last < newest_; ++y)
      for (int x = area.left; x <= area.right; ++x) last = std::max(last, last_[y * kColumns + x]);
    return last;
  }

  // `call` must not be smaller than LastIn(area).
  void Draw(const Area& area, std::uint32_t call) {
    newest_ = std::max(newest_, call);
    for (int y = area.bottom; y <= area.top; ++y)
      for (int x = area.left; x <= area.right; ++x) last_[y * kColumns + x] = call;
  }

 private:
  static constexpr int kColumns = 64, kRows = 36;
  static constexpr Area kAll{0, 0, kColumns - 1, kRows - 1};
  static constexpr float kTolerance = 1e-3f;  // the card rounds vertices to fractions of a pixel

  static int Part(float place, int parts) {
    const float half = static_cast<float>(parts) / 2;
    return static_cast<int>((std::clamp(place, -2.0f, 2.0f) + 3) * half) - parts;  // rounded down
  }

  std::array<std::uint32_t, kColumns * kRows> last_{};
  std::uint32_t newest_ = 0;
};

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
  // Not push_back: the processor would have to wait for the copy that it makes first.
  items_.emplace_back(order, LookOf(texture, material, clip), kNone,
                      static_cast<std::uint32_t>(kQuadCorners.size()),
                      static_cast<std::uint32_t>(vertices_.size()), 4u);
  for (const Vertex& corner : corners) vertices_.push_back(corner);
}

std::uint32_t DrawList::LookOf(const std::shared_ptr<Texture>& texture,
                               const std::shared_ptr<Material>& material, const DrawClip* clip) {
  const auto same = [&](const Look& look) {
    return look.texture == texture && look.material == material &&
           (clip ? look.clip >= 0 && clips_[look.clip] == *clip : look.clip < 0);
  };
  // Searches from the newest: neighbours mostly look alike, and a picture has few different looks.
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

// The first batch of that look whose number is at least `earliest`, or a new one.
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

// Most frames only move things: then the order of the last frame is still right.
void DrawList::Sort() {
  if (sorted_.size() != items_.size()) {
    sorted_.resize(items_.size());
    std::iota(sorted_.begin(), sorted_.end(), 0);
  }
  const auto isBefore = [this](std::uint32_t a, std::uint32_t b) {
    const DrawOrder &first = items_[a].order, &second = items_[b].order;
    return first < second || (a < b && !(second < first));
  };
  if (!std::is_sorted(sorted_.begin(), sorted_.end(), isBefore))
    std::sort(sorted_.begin(), sorted_.end(), isBefore);
}

// Gives every item the earliest batch that it can join.
void DrawList::JoinBatches(const Mat4& projection) {
  batches_.clear();
  earlierBatch_.clear();
  for (Look& look : looks_) look.lastBatch = kNone;
  if (looks_.size() < 2) {  // such as a list of shadows: nothing else can be in between
    for (Item& item : items_) item.batch = BatchFor(looks_[0], 0);
    return;
  }
  for (Item& item : items_)  // not in drawing order, since memory is read fastest from first to last
    item.area = Canvas::Covered(std::span(vertices_).subspan(item.firstVertex, item.vertexCount), projection);
  Canvas canvas;
  for (const std::uint32_t number : sorted_) {
    Item& item = items_[number];
    item.batch = BatchFor(looks_[item.look], canvas.LastIn(item.area));
    canvas.Draw(item.area, item.batch);
  }
}

std::span<const DrawList::Batch> DrawList::Batches(const Mat4& projection) {
  Sort();
  JoinBatches(projection);
  for (const Item& item : items_) {
    Batch& batch = batches_[item.batch];
    batch.vertexCount += item.vertexCount;
    batch.indexCount += item.indexCount;
    if (item.firstIndex != kNone) batch.areQuads = false;
  }

  // Puts the vertices of each batch side by side: drivers read, and some copy, everything from the first to the last.
  std::uint32_t vertexCount = 0, indexCount = 0;
  for (Batch& batch : batches_) {
    batch.firstVertex = std::exchange(vertexCount, vertexCount + batch.vertexCount);
    batch.firstIndex = std::exchange(indexCount, indexCount + batch.indexCount);
    batch.vertexCount = batch.indexCount = 0;
  }
  sortedVertices_.resize(vertexCount);
  sortedIndices_.resize(indexCount);
  for (const std::uint32_t number : sorted_) {
    const Item& item = items_[number];
    Batch& batch = batches_[item.batch];
    const std::uint32_t vertex = batch.firstVertex + batch.vertexCount;
    const auto moved = [vertex](std::uint32_t corner) { return vertex + corner; };
    const auto from = vertices_.begin() + item.firstVertex;
    const auto to = sortedVertices_.begin() + vertex;
    const auto corners = sortedIndices_.begin() + batch.firstIndex + batch.indexCount;
    if (item.firstIndex == kNone) {
      std::copy_n(from, 4, to);
      std::transform(kQuadCorners.begin(), kQuadCorners.end(), corners, moved);
    } else {
      std::copy_n(from, item.vertexCount, to);
      const auto first = indices_.begin() + item.firstIndex;
      std::transform(first, first + item.indexCount, corners, moved);
    }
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
  batches_.clear();
}

}  // namespace engine
