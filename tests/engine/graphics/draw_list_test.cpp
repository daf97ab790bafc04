/*
 * Checks the order in which a draw list puts its quads, and how it joins them into batches without
 * changing the picture. AddQuad() gathers quads, Batches() sorts and joins them for a given
 * projection, and the indices and vertices can be read after that. The first two tests look at
 * numbers and batch sizes and need no context. The last one draws the same quads joined and one by
 * one, and compares the pixels.
 */
#include "engine/graphics/draw_list.h"

#include "engine/core/random.h"
#include "engine/graphics/device.h"
#include "tests/engine/graphics/context.h"

using namespace engine;

namespace {

struct DrawListTest : testing::Test {
  // A pixel has red in its lowest byte and alpha in its highest.
  std::shared_ptr<Texture> red = std::make_shared<Texture>(1, 1, std::vector<std::uint32_t>{0xFF0000FF});
  std::shared_ptr<Texture> blue = std::make_shared<Texture>(1, 1, std::vector<std::uint32_t>{0xFFFF0000});
  DrawList list;

  // Adds a quad. Drawn() reads its number back from the vertices.
  void Add(float number, DrawOrder order, const std::shared_ptr<Texture>& texture = nullptr,
           const DrawClip* clip = nullptr) {
    // All four corners are the same point, so whichever corner an index leads to, its x is the
    // number.
    const Vertex corner{{number, 0}};
    list.AddQuad(order, texture, nullptr, {corner, corner, corner, corner}, clip);
  }
  std::string Drawn() {
    std::string numbers;
    // Called for its effect: it puts the indices into drawing order.
    list.Batches({});
    // A quad takes six indices, for two triangles, so each sixth index starts a new quad.
    for (std::size_t i = 0; i < list.indices().size(); i += 6)
      numbers += std::to_string(static_cast<int>(list.vertices()[list.indices()[i]].position.x));
    return numbers;
  }
};

}  // namespace

// Layer outranks order, order outranks depth, and depth outranks serial. Quad 7 has the lowest
// order but the higher layer, so it comes last; quad 4 has the highest serial but is the farthest
// of its order, so it comes before 5 and 6.
TEST_F(DrawListTest, DrawsByLayerOrderDepthAndAge) {
  Add(7, {.layer = 1, .order = -5});
  Add(6, {.order = 2, .depth = 1, .serial = 4});
  Add(5, {.order = 2, .depth = 1, .serial = 3});
  Add(4, {.order = 2, .depth = 9, .serial = 9});  // farther away
  Add(1, {.order = -3});
  Add(2, {.order = -3});  // equal order: drawn as added
  Add(3, {.order = -2, .depth = 100});
  EXPECT_EQ(Drawn(), "1234567");

  list.Clear();  // the next frame has as many quads, in another order
  for (const int number : {1, 5, 2, 6, 3, 7, 4}) Add(static_cast<float>(number), {.order = number});
  EXPECT_EQ(Drawn(), "1234567");
}

TEST_F(DrawListTest, JoinsWhatLooksAlikeUnlessSomethingBetweenLiesInItsWay) {
  // Equal contents at two addresses: quads 6 and 7 below must still share a batch.
  const DrawClip clip{{0, 0, 1, 1}, {}}, sameClip = clip;
  const auto add = [&](int order, Vec3 place, const std::shared_ptr<Texture>& texture,
                       const DrawClip* clip = nullptr) {
    const auto corner = [&](float x, float y) { return Vertex{place + Vec3{x, y}}; };
    list.AddQuad({.order = order}, texture, nullptr,
                 {corner(0, 0), corner(0.2f, 0), corner(0.2f, 0.2f), corner(0, 0.2f)}, clip);
  };
  const auto batches = [&](const Mat4& projection) {
    // Writes a batch as its texture and its number of quads, as in "red2 ".
    std::string text;
    for (const DrawList::Batch& b : list.Batches(projection))
      text += (b.texture == red.get() ? "red" : "blue") + std::to_string(b.indexCount / 6) +
              (b.clip ? "clipped " : " ");
    return text;
  };
  add(1, {0, 0}, red);
  add(2, {0.5f, 0}, blue);
  // Lies at x -0.5 to -0.3, clear of the blue quad at 0.5 to 0.7, so it may be drawn earlier,
  // together with the first red one.
  add(3, {-0.5f, 0}, red);
  EXPECT_EQ(batches({}), "red2 blue1 ");
  add(4, {0.4f, 0.1f}, red);  // over the blue one
  // Does not touch the red quad added just before, so it can pass it and join the first blue one.
  add(5, {0, 0.5f}, blue);
  EXPECT_EQ(batches({}), "red2 blue2 red1 ");
  add(6, {0, 0}, red, &clip);
  add(7, {0, 0}, red, &sameClip);
  EXPECT_EQ(batches({}), "red2 blue2 red1 red2clipped ");

  // Three quads side by side. For a camera that looks along the row, they cover each other.
  list.Clear();
  EXPECT_EQ(batches({}), "");
  add(1, {-0.5f, 0}, red);
  add(2, {0, 0}, blue);
  add(3, {0.5f, 0}, red);
  EXPECT_EQ(batches({}), "red2 blue1 ");
  // The same list with another projection: overlap is judged on the screen, so batches found for
  // one camera do not hold for another.
  EXPECT_EQ(batches(Mat4::Perspective(40, 1, 0.1f, 100) *
                    Mat4::Placement({0, 0, 2}, Quat::Euler({0, 90, 0}), {1, 1, 1})),
            "red1 blue1 red1 ");
}

// Transparent quads that overlap, with every blend mode, seen from several angles.
TEST(DrawList, FewerCallsGiveThePictureOfOneCallEach) {
  const Context context;
  ASSERT_TRUE(context.started);
  // A fixed seed gives the same quads on each run.
  SeedRandom(7);
  std::vector<std::shared_ptr<Texture>> textures;
  for (const std::uint32_t color : {0x80804020u, 0x60106030u, 0xC0C0C0C0u})
    textures.push_back(std::make_shared<Texture>(1, 1, std::vector<std::uint32_t>{color}));
  const std::vector<std::shared_ptr<Material>> materials{nullptr, std::make_shared<Material>(),
                                                         std::make_shared<Material>()};
  materials[1]->blend = Material::Blend::Add;
  materials[2]->blend = Material::Blend::Multiply;

  constexpr int kWidth = 320, kHeight = 180;
  // Draws the lists one after the other into a target of their own and returns its pixels.
  const auto draw = [](std::span<DrawList> lists, const Mat4& projection) {
    const auto target = Texture::Target(kWidth, kHeight);
    device::DrawInto(*target, {0, 0, kWidth, kHeight});
    device::Clear({0.2f, 0.3f, 0.4f});
    for (DrawList& list : lists) device::Draw(list, projection);
    return device::Read(*target);
  };
  for (const Quat& turn : {Quat{}, Quat::Euler(0, 55, 0), Quat::Euler(-40, 20, 30)}) {
    const Mat4 projection =
        Mat4::Perspective(60, 16.0f / 9, 0.1f, 100) * Mat4::Placement({0, 0, 8}, turn.Inverse(), {1, 1, 1});
    DrawList together;
    std::vector<DrawList> alone(300);
    int order = 0;
    for (DrawList& one : alone) {
      const Vec3 corner{Random(-8.0f, 8.0f), Random(-5.0f, 5.0f), Random(-4.0f, 4.0f)};
      const Vec3 right{Random(0.1f, 2.0f), Random(-1.0f, 1.0f)}, up{Random(-1.0f, 1.0f), Random(0.1f, 2.0f)};
      const Vertex corners[]{{corner}, {corner + right}, {corner + right + up}, {corner + up}};
      const auto& texture = textures[static_cast<std::size_t>(Random(0, 3))];
      const auto& material = materials[static_cast<std::size_t>(Random(0, 3))];
      // The rising order repeats the sequence in which the single lists are drawn. Without it,
      // blending would differ for a reason that has nothing to do with joining.
      together.AddQuad({.order = ++order}, texture, material, corners);
      one.AddQuad({}, texture, material, corners);
    }
    // If nothing were joined, equal pictures would prove nothing.
    EXPECT_LT(together.Batches(projection).size(), alone.size());
    EXPECT_EQ(draw({&together, 1}, projection), draw(alone, projection));
  }
}
