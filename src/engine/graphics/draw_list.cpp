#include "engine/graphics/draw_list.h"

#include <algorithm>

namespace engine {

void DrawList::Add(const DrawOrder& order, const std::shared_ptr<Texture>& texture,
                   const std::shared_ptr<Material>& material, std::span<const Vertex> vertices,
                   std::span<const std::uint16_t> triangles, const DrawClip* clip) {
  if (triangles.empty()) return;
  const auto firstVertex = static_cast<std::uint32_t>(vertices_.size());
  items_.push_back({order, LookOf(texture, material, clip), static_cast<std::uint32_t>(indices_.size()),
                    static_cast<std::uint32_t>(triangles.size())});
  vertices_.insert(vertices_.end(), vertices.begin(), vertices.end());
  for (const std::uint16_t corner : triangles) indices_.push_back(firstVertex + corner);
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

std::span<const DrawList::Batch> DrawList::Batches() {
  std::stable_sort(items_.begin(), items_.end(),
                   [](const Item& a, const Item& b) { return a.order < b.order; });
  batches_.clear();
  sortedIndices_.clear();
  sortedIndices_.reserve(indices_.size());
  std::uint32_t look = 0;
  for (const Item& item : items_) {
    if (batches_.empty() || item.look != look) {
      look = item.look;
      const Look& l = looks_[look];
      batches_.push_back({l.texture.get(), l.material.get(), l.clip < 0 ? nullptr : &clips_[l.clip],
                          static_cast<std::uint32_t>(sortedIndices_.size()), 0});
    }
    const auto first = indices_.begin() + item.firstIndex;
    sortedIndices_.insert(sortedIndices_.end(), first, first + item.indexCount);
    batches_.back().indexCount += item.indexCount;
  }
  return batches_;
}

void DrawList::Clear() {
  items_.clear();
  looks_.clear();
  clips_.clear();
  vertices_.clear();
  indices_.clear();
  sortedIndices_.clear();
  batches_.clear();
}

}  // namespace engine
