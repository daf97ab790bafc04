#include "engine/graphics/draw_list.h"

using namespace engine;

namespace {

struct DrawListTest : testing::Test {
  std::shared_ptr<Texture> red = std::make_shared<Texture>(1, 1, std::vector<std::uint32_t>{0xFF0000FF});
  std::shared_ptr<Texture> blue = std::make_shared<Texture>(1, 1, std::vector<std::uint32_t>{0xFFFF0000});
  DrawList list;

  // Its number ends up in the vertices.
  void Add(float number, DrawOrder order, const std::shared_ptr<Texture>& texture = nullptr,
           const DrawClip* clip = nullptr) {
    const Vertex corner{{number, 0}};
    list.AddQuad(order, texture, nullptr, {corner, corner, corner, corner}, clip);
  }
  std::string Drawn() {
    std::string numbers;
    list.Batches();
    for (std::size_t i = 0; i < list.indices().size(); i += 6)
      numbers += std::to_string(static_cast<int>(list.vertices()[list.indices()[i]].position.x));
    return numbers;
  }
};

}  // namespace

TEST_F(DrawListTest, DrawsByLayerOrderDepthAndAge) {
  Add(7, {.layer = 1, .order = -5});
  Add(6, {.order = 2, .depth = 1, .serial = 4});
  Add(5, {.order = 2, .depth = 1, .serial = 3});
  Add(4, {.order = 2, .depth = 9, .serial = 9});  // farther away
  Add(1, {.order = -3});
  Add(2, {.order = -3});  // equal in everything: as added
  Add(3, {.order = -2, .depth = 100});
  EXPECT_EQ(Drawn(), "1234567");
}

TEST_F(DrawListTest, JoinsNeighboursThatLookAlike) {
  const DrawClip clip{{0, 0, 1, 1}, {}}, sameClip = clip;
  Add(1, {.order = 1}, red);
  Add(4, {.order = 4}, red);
  Add(2, {.order = 2}, red);
  Add(3, {.order = 3}, blue);
  Add(5, {.order = 5}, red, &clip);
  Add(6, {.order = 6}, red, &sameClip);
  std::string batches;
  for (const DrawList::Batch& b : list.Batches())
    batches += (b.texture == red.get() ? "red" : "blue") + std::to_string(b.indexCount / 6) +
               (b.clip ? "clipped " : " ");
  EXPECT_EQ(batches, "red2 blue1 red1 red2clipped ");
  list.Clear();
  EXPECT_TRUE(list.Batches().empty());
}
