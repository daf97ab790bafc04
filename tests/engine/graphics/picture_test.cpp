// Checks the pixels that the engine draws.
#include <png.h>

#include "engine/core/world.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/device.h"
#include "engine/graphics/draw_list.h"
#include "engine/graphics/fade.h"
#include "engine/graphics/light.h"
#include "engine/graphics/shader.h"
#include "engine/graphics/sprite_renderer.h"
#include "pack/etc2.h"
#include "tests/engine/graphics/context.h"

using namespace engine;

namespace {

constexpr std::uint32_t kWhite = 0xFFFFFFFF, kRed = 0xFF0000FF, kBlue = 0xFFFF0000, kNone = 0;

// The screen is 8 by 8 units, with 10 by 10 pixels per unit.
struct PictureTest : testing::Test {
  // Shared by the tests of the suite. A test that resets it has to put a new one in its place, as
  // SetUp() of the next test reads it.
  static inline std::unique_ptr<Context> context;
  static void SetUpTestSuite() { context = std::make_unique<Context>(); }
  static void TearDownTestSuite() { context.reset(); }

  Camera* camera = nullptr;
  void SetUp() override {
    ASSERT_TRUE(context->started);
    SetScreenSize(80, 80);
    camera = NewObject("camera")->Add<Camera>();
    camera->size = 4;
  }

  // Rows go from the bottom up. The height follows from the number of pixels, which has to be a
  // multiple of the width.
  static std::shared_ptr<Texture> Picture(int width, std::vector<std::uint32_t> pixels) {
    const int height = static_cast<int>(pixels.size()) / width;
    return std::make_shared<Texture>(width, height, std::move(pixels));
  }
  // Place and size are in units and the place is the centre. With 10 pixels per unit, size 4 at
  // {0, 0} covers pixels 20 to 59.
  static SpriteRenderer* Show(std::shared_ptr<Texture> picture, Vec2 place, Vec2 size, int order = 0) {
    Object* object = NewObject("sprite");
    object->SetPosition(Vec3(place, 10));
    auto* renderer = object->Add<SpriteRenderer>();
    renderer->sprite = Sprite::Of(std::move(picture));
    renderer->size = size;
    renderer->sortingOrder = order;
    return renderer;
  }
  // Returns a pixel as hexadecimal RGB.
  static std::string At(const Texture& picture, int x, int y) {
    // Row 0 is the lowest one, on the screen as in a texture.
    const std::uint32_t p = picture.pixels()[static_cast<std::size_t>(y) * picture.width() + x];
    char text[7];
    std::snprintf(text, sizeof(text), "%02X%02X%02X", p & 0xFF, p >> 8 & 0xFF, p >> 16 & 0xFF);
    return text;
  }
  static std::string At(int x, int y) { return At(*ReadScreen(), x, y); }
  static void Frame() { World::Get().Step(0.02); }
};

}  // namespace

TEST_F(PictureTest, StandsUprightWithSharpEdges) {
  auto picture = Picture(2, {kRed, kBlue, kWhite, kNone});  // from the bottom up
  picture->smooth = false;
  auto* renderer = Show(picture, {0, 0}, {4, 4});
  Frame();
  // Each of the four pixels covers 20 by 20 on the screen. The points at 39 and 40 lie on both
  // sides of the border in the middle, so any smoothing would show there. The empty pixel lets the
  // black background through.
  EXPECT_EQ(At(20, 20) + At(40, 20) + At(39, 40) + At(40, 40), "FF00000000FFFFFFFF000000");
  // One pixel outside the left, lower and right edges.
  EXPECT_EQ(At(19, 20) + At(20, 19) + At(60, 30), "000000000000000000");
  renderer->flipX = true;
  Frame();
  EXPECT_EQ(At(20, 20), "0000FF");
}

// PNG files have their rows from the top down, and colours that are not multiplied by alpha.
TEST_F(PictureTest, FilesHoldWhatIsSeen) {
  const std::string file = testing::TempDir() + "picture.png";
  ASSERT_TRUE(WritePng(*Picture(1, {kRed, 0x80008000}), file));
  png_image image{};
  image.version = PNG_IMAGE_VERSION;
  ASSERT_TRUE(png_image_begin_read_from_file(&image, file.c_str()));
  image.format = PNG_FORMAT_RGBA;
  std::vector<std::uint32_t> pixels(2);
  ASSERT_TRUE(png_image_finish_read(&image, nullptr, pixels.data(), 0, nullptr));
  // The upper row comes first. Its green was 0x80 multiplied by an alpha of 0x80, and is 0xFF in
  // the file.
  EXPECT_EQ(pixels, (std::vector<std::uint32_t>{0x8000FF00, kRed}));
  std::remove(file.c_str());
}

TEST_F(PictureTest, EdgesAndTilesShowNothingDark) {
  // Over white, a fault at an edge shows as a darker pixel. Halfway between white and nothing, a
  // pixel holds 0.5 with alpha 0.5, and 0.5 + 0.5 * 1 is white again.
  camera->background = {1, 1, 1, 1};
  // White that fades into black without alpha, enlarged: no pixel may be darker than white.
  Show(Picture(4, {kNone, kWhite, kWhite, kNone}), {0, 2}, {7.3f, 1.7f});
  // Sprites side by side, whose edges lie between two pixels.
  for (int i = -3; i < 3; ++i)
    Show(Picture(1, {kWhite}), {static_cast<float>(i) * 1.13f, -2.03f}, {1.13f, 2});
  Frame();
  const auto screen = ReadScreen();
  // Stops at the first wrong pixel instead of reporting up to 6400 of them.
  for (const std::uint32_t pixel : screen->pixels()) ASSERT_EQ(pixel, kWhite);
}

// From the bottom up: white at order 0, the light map at 10, red at 20, the clipped green at 30,
// and at last the fade.
TEST_F(PictureTest, LightClipAndFadeLieOverEachOther) {
  Show(Picture(1, {kWhite}), {0, 0}, {8, 8});
  Show(Picture(1, {kRed}), {-3, 0}, {2, 8}, 20);  // over the light map
  auto* map = NewObject("light map")->Add<LightMap>();
  map->sortingOrder = 10;
  map->ambient = {0, 0, 0.2f};
  Object* lamp = NewObject("lamp");
  lamp->SetPosition({0, 0, 10});
  lamp->Add<Light2D>()->color = {1, 0, 0};
  // Covers x 2 to 4 and y -1 to 1, which is pixels 60 to 79 and 30 to 49. The checks below take
  // two corners inside and two points just outside.
  const DrawClip clip{{2, -1, 2, 2}, {}};
  camera->beforeDraw = [&](DrawList& list) {
    const std::uint32_t green = 0xFF00FF00;
    list.AddQuad(
        {.order = 30}, nullptr, nullptr,
        {{{-4, -4, 1}, {}, green}, {{4, -4, 1}, {}, green}, {{4, 4, 1}, {}, green}, {{-4, 4, 1}, {}, green}},
        &clip);
  };
  Frame();
  EXPECT_EQ(At(5, 5), "FF0000");
  // Far from the lamp, only the ambient light is left on the white: 0.2 * 255 = 51, or 33 in
  // hexadecimal.
  EXPECT_EQ(At(75, 5), "000033");
  // Compares text, which works because both have six digits and red comes first.
  EXPECT_GT(At(40, 40), "E00000");
  EXPECT_EQ(At(60, 30) + At(79, 49), "00FF0000FF00");
  EXPECT_NE(At(59, 30), "00FF00");
  EXPECT_NE(At(79, 50), "00FF00");

  NewObject("fade")->Add<Fade>()->color = {0, 0, 1, 0.6f};
  Frame();
  // 0.4 of the red remains, 102 or 66 in hexadecimal, and 0.6 of blue is added, 153 or 99.
  EXPECT_EQ(At(5, 5), "660099");
}

TEST_F(PictureTest, CamerasDrawIntoTargetsAndThroughPasses) {
  Show(Picture(1, {kRed}), {0, 0}, {8, 8});
  // Subtracts from alpha rather than from 1, because the colours are multiplied by alpha.
  AddShaders({{"invert", {}, {{"vec4 shade() { vec4 c = here(); return vec4(c.a - c.rgb, c.a); }"}}}});
  const auto invert = std::make_shared<Material>("invert");
  camera->passes = {invert};
  Frame();
  EXPECT_EQ(At(40, 40), "00FFFF");

  camera->target = Texture::Target(20, 20);
  // Inverting twice gives red again; if one of the passes were lost, the picture would be cyan.
  camera->passes = {invert, invert};
  camera->DrawNow();
  EXPECT_EQ(At(*ReadPicture(*camera->target), 10, 10), "FF0000");
}

// A gradient with a disc, a bar and a fading edge looks the same after compression to ETC2.
TEST_F(PictureTest, BlocksLookLikeTheirPixels) {
  // Neither is a multiple of 4, the side of a block, so the last column and row of blocks are only
  // partly filled.
  constexpr int kWidth = 78, kHeight = 75;
  const auto mix = [](Color a, Color b, float k) { return Lerp(a, b, std::clamp(k, 0.0f, 1.0f)); };
  for (const bool opaque : {true, false}) {
    std::vector<std::uint32_t> pixels;
    for (int y = 0; y < kHeight; ++y)
      for (int x = 0; x < kWidth; ++x) {
        const auto across = static_cast<float>(x), up = static_cast<float>(y);
        Color c = mix({0.1f, 0.1f, 0.3f}, {0.2f, 0.4f, 0.5f}, up / kHeight);
        // A disc of radius 20 whose edge fades over one pixel: mix() clamps the distance beyond 20
        // to 0..1.
        c = mix({0.9f, 0.6f, 0.2f}, c, std::hypot(across - 30, up - 40) - 20);
        c = mix({0.1f, 0.05f, 0.1f}, c, std::abs(across - up) / 1.4f - 4);
        // Opaque up to x 67, and gone from x 70 on.
        if (!opaque) c.a = std::clamp((70 - across) / 3, 0.0f, 1.0f);
        pixels.push_back(Texture::PixelOf(c));
      }
    const std::vector<std::uint32_t> blocks = pack::EncodeBlocks(pixels, kWidth, kHeight);
    // 78 by 75 pixels need 20 by 19 blocks. A block takes 8 bytes, or two words, and twice that
    // with alpha.
    ASSERT_EQ(blocks.size(), 20 * 19 * (opaque ? 2 : 4));
    // Carries the blocks as if they were pixels: one row for each row of blocks, one pixel for
    // each word.
    const auto packed = std::make_shared<Texture>(opaque ? 40 : 80, 19, blocks);
    // 82 pixels would need 21 blocks in a row, which does not fit the data.
    EXPECT_EQ(device::InBlocks(kWidth + 4, kHeight, packed), nullptr);
    const auto picture = device::InBlocks(kWidth, kHeight, packed);
    picture->smooth = false;
    camera->background = {1, 1, 1, 1};
    // The size is 78 by 75 pixels, and the place puts the lower left corner at pixel 0, 0. So
    // screen and source can be compared at the same x and y.
    SpriteRenderer* shown = Show(picture, {-0.1f, -0.25f}, {7.8f, 7.5f});
    for (int run = 0; run < 2; ++run) {
      Frame();
      const auto screen = ReadScreen();
      int sum = 0;
      for (int y = 0; y < kHeight; ++y)
        for (int x = 0; x < kWidth; ++x)
          for (const int part : {0, 8, 16}) {
            const std::uint32_t wanted = pixels[y * kWidth + x], seen = screen->pixels()[y * 80 + x];
            // The wanted colour is laid over the white background by adding 255 - alpha.
            const int error = static_cast<int>((wanted >> part & 0xFF) + 255 - (wanted >> 24)) -
                              static_cast<int>(seen >> part & 0xFF);
            sum += error * error;
          }
      // The mean squared error per channel. The sum fits an int: at most 17550 * 255 * 255, about
      // 1.14 billion.
      EXPECT_LT(sum / (3 * kWidth * kHeight), 30);
      context.reset();  // the texture is uploaded again to the next context
      context = std::make_unique<Context>();
    }
    // Otherwise this picture would still be on the screen in the round with alpha.
    World::Get().Destroy(&shown->object());
  }
}

TEST_F(PictureTest, ChangedPicturesAndNewContextsAreSeen) {
  const std::string packed = Texture::Pack({kRed, kRed});
  // The number of pixels has to match the size, and below, data cut short by one byte is refused
  // too.
  EXPECT_EQ(Texture::Unpack(1, 3, packed), nullptr);
  EXPECT_EQ(Texture::Unpack(1, 2, packed.substr(0, packed.size() - 1)), nullptr);
  const auto picture = Texture::Unpack(1, 2, packed);
  picture->smooth = false;
  Show(picture, {0, 0}, {8, 8});
  Frame();
  EXPECT_LT(picture->Bytes(), packed.size() + 8) << "the card has it";
  EXPECT_EQ(picture->Pixel(0, 1), (Color{1, 0, 0}));
  // The uploaded texture is lost with its context, so the next frame has to upload it again from
  // what the picture kept.
  context.reset();
  context = std::make_unique<Context>();
  Frame();
  EXPECT_EQ(At(40, 20) + At(40, 60), "FF0000FF0000");
  // Changes the upper pixel after the upload; the next frame must bring it to the card.
  picture->SetPixel(0, 1, {0, 0, 1});
  Frame();
  EXPECT_EQ(At(40, 20) + At(40, 60), "FF00000000FF");
  context.reset();
  EXPECT_EQ(ReadScreen(), nullptr);
  Frame();  // draws nothing
  context = std::make_unique<Context>();
  Frame();
  // The changed pixel, not the one first unpacked, survives the loss of the context.
  EXPECT_EQ(At(40, 20) + At(40, 60), "FF00000000FF");
}
