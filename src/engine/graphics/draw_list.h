// Collects what one camera draws, in any order, and sorts it by sorting layer, order, depth and age.
#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "engine/graphics/drawn.h"
#include "engine/graphics/material.h"

namespace engine {

class DrawList {
 public:
  // Adds indexed triangles. A null texture is white; a null material is the plain sprite material.
  void Add(const DrawOrder& order, const std::shared_ptr<Texture>& texture,
           const std::shared_ptr<Material>& material, std::span<const Vertex> vertices,
           std::span<const std::uint16_t> triangles, const DrawClip* clip = nullptr);
  // Corners: lower left, lower right, upper right, upper left.
  void AddQuad(const DrawOrder& order, const std::shared_ptr<Texture>& texture,
               const std::shared_ptr<Material>& material, const Vertex (&corners)[4],
               const DrawClip* clip = nullptr);

  // The items in as few draw calls as possible: an item joins an earlier batch of the same texture, material and clip
  // when nothing drawn between them overlaps it in that projection. All results are valid until the next Add or Clear.
  struct Batch {
    const Texture* texture;  // null: white
    const Material* material;
    const DrawClip* clip;
    std::uint32_t firstVertex = 0, vertexCount = 0, firstIndex = 0, indexCount = 0;
    bool areQuads = true;  // every item is a quad: four vertices, six indices
  };
  std::span<const Batch> Batches(const Mat4& projection);
  std::span<const Vertex> vertices() const { return sortedVertices_; }
  std::span<const std::uint32_t> indices() const { return sortedIndices_; }
  bool Empty() const { return items_.empty(); }
  void Clear();

 private:
  // Cells of a coarse grid over the picture, right and top included. Items that share no cell do not overlap.
  struct Area {
    int left = 0, bottom = 0, right = 0, top = 0;
  };
  class Canvas;
  struct Item {
    DrawOrder order;
    std::uint32_t look;        // index in looks_
    std::uint32_t firstIndex;  // kNone for a quad
    std::uint32_t indexCount, firstVertex, vertexCount;
    std::uint32_t batch = 0;
    Area area{};
  };
  struct Look {
    std::shared_ptr<Texture> texture;
    std::shared_ptr<Material> material;
    int clip = -1;
    std::uint32_t lastBatch = kNone;
  };
  static constexpr std::uint32_t kNone = ~0u;
  std::uint32_t LookOf(const std::shared_ptr<Texture>&, const std::shared_ptr<Material>&, const DrawClip*);
  std::uint32_t BatchFor(Look& look, std::uint32_t earliest);
  void Sort();
  void JoinBatches(const Mat4& projection);

  std::vector<Item> items_;
  // Indices of items_ in drawing order. Clear keeps them for the next frame.
  std::vector<std::uint32_t> sorted_;
  std::vector<Look> looks_;
  std::vector<DrawClip> clips_;
  std::vector<Vertex> vertices_, sortedVertices_;
  std::vector<std::uint16_t> indices_;  // relative to the first vertex of their item
  std::vector<std::uint32_t> sortedIndices_;
  std::vector<Batch> batches_;
  std::vector<std::uint32_t> earlierBatch_;  // for each batch, the previous one of the same look
};

}  // namespace engine
