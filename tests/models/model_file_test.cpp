/*
 * Checks the binary form of models and skins: the exact bytes that are written, what reading them
 * gives back, and the refusal of damaged data. The tests build files by hand as rows of 32-bit
 * numbers and compare them with what Save writes or feed them to the loaders. A loader has to
 * accept older versions, with defaults for what they lack, and to refuse data that end too early.
 */
#include "models/model/action_man.h"
#include "models/model/ld_model.h"

namespace Lodra {
namespace {

// Save writes into a buffer of fixed size, 4096 bytes, which is then cut to the length in use; a
// larger model would not fit.
std::string Saved(const auto& written) {
  std::string bytes(1 << 12, '\0');
  UEBinaryFile file(Encoding::Utf16);
  EXPECT_TRUE(file.OpenWriter(bytes) && written.Save(&file));
  bytes.resize(file.Writer->Size());
  return bytes;
}

std::string Numbers(std::initializer_list<std::int32_t> numbers) {
  return {reinterpret_cast<const char*>(numbers.begin()), numbers.size() * 4};
}

// The types of the model's parts, in order.
std::string Parts(const LDModel& model) {
  std::string kinds;
  for (const auto& part : model.ListComponent()) kinds += std::to_string(static_cast<int>(part->ModelType()));
  return kinds;
}

}  // namespace

TEST(ModelFileTest, WhatIsWrittenIsReadAgain) {
  LDModel model;
  EXPECT_EQ(Saved(model), Numbers({15, 0x3F800000, 0, 0, 0, 0, 0, 0, 0}));
  // The parts are added in another order than the file and the loaded model keep them in. Floats
  // appear below as their bit patterns: 0x40000000 is 2, 0x3F000000 is 0.5 and 0x3F800000 is 1.
  model.AddUEModelComponent<LDModelAttach>()->FloatMoveAcceleration = 2;
  model.AddUEModelComponent<LDModelSkeleton>();
  model.AddUEModelComponent<LDModelDynCov>();
  model.AddUEModelComponent<LDModelSkin>();
  auto* animation = model.AddUEModelComponent<UEModelAnimation>();
  animation->CreateAnimationData();
  animation->CreateAnimationData();
  model.AABBInfo.UpdateRadio(0.5f);
  model.AABBInfo.UpdateHeight(2);
  std::string bytes = Saved(model);
  EXPECT_EQ(bytes, Numbers({15, 0x3F800000, 1, -1, 1, 1, -1, 1, -1, 0x40000000, 1, 2, 1, -1, 0x3F000000,
                            0x40000000}));

  LDModel again;
  // The second load must replace the parts of the first, or the list would read 1234512345.
  for (int times = 0; times < 2; ++times) {
    const auto text = std::make_shared<TextAsset>();
    text->bytes = bytes;
    ASSERT_TRUE(again.LoadDataFromBytes("guard", text));
    EXPECT_EQ(Parts(again), "12345");
  }
  EXPECT_EQ(again.ModelAnimation()->ClipData.size(), 2u);
  EXPECT_EQ(Saved(again), bytes);
  AABB box;
  EXPECT_TRUE(again.GetModelAABB(box));
  EXPECT_EQ(box.Mins, (Vec3{-0.5f, -2, -0.5f}));

  // Cuts the file at each byte, also in the middle of a number. No field at the end is optional,
  // so each shorter file must fail.
  for (std::size_t size = 0; size < bytes.size(); ++size) {
    std::string torn = bytes.substr(0, size);
    EXPECT_FALSE(LDModel().LoadData(torn)) << size;
  }
}

TEST(ModelFileTest, OldVersionsLackWhatCameLater) {
  struct {
    std::int32_t version;
    std::string bytes;
    float height;
  } const files[] = {
      {7, Numbers({7, 0, 0, 0, 1, 5, 0}), 0},  // no acceleration, no convex bodies, no size
      {14, Numbers({14, 0, 0, 0, 1, 5, 0, -1, 0, 0x40000000}), 2},  // a block with a negative length is empty
  };
  for (const auto& file : files) {
    LDModel model;
    std::string bytes = file.bytes;
    EXPECT_TRUE(model.LoadData(bytes)) << file.version;
    EXPECT_EQ(Parts(model), "3") << file.version;
    EXPECT_EQ(model.AABBInfo.Height(), file.height) << file.version;
  }
}

TEST(ModelFileTest, ClaimsOfTooMuchAreRefused) {
  constexpr std::int32_t kMany = 0x7FFFFFFF;
  // The largest number stands where a count is expected, with no data behind it, so a count must
  // not be believed before the data bear it out.
  for (std::string bytes :
       {Numbers({15, 0, kMany}), Numbers({15, 0, 1, 0, kMany}), Numbers({15, 0, 0, 0, 0, 1, kMany})})
    EXPECT_FALSE(LDModel().LoadData(bytes));
  LDModelSkinData skin;
  for (const std::string& bytes :
       {Numbers({0, 0}), Numbers({1, kMany}), Numbers({1, 1, kMany}), Numbers({1, 2, 3})}) {
    EXPECT_FALSE(skin.LoadBytes("body.skin.bytes", bytes));
    EXPECT_TRUE(skin.BoneNameList.empty());
  }
  // After the leading 1 come a count, 2, and that many numbers, 3 and 1. Without the last of them
  // the same bytes were refused above.
  const std::string sound = Numbers({1, 2, 3, 1});
  EXPECT_TRUE(skin.LoadBytes("body.skin.bytes", sound));
  EXPECT_EQ(skin.GetSkinPathName(), "body_Android");
  EXPECT_EQ(Saved(skin), sound);
}

TEST(ModelFileTest, CharactersStandUnderALetter) {
  // The Chinese characters fit the first letter of their pinyin, counted from 200 for a: shou
  // begins with s, 18 letters after a, which gives 218. The last character has no letter and gives
  // 0.
  const std::pair<char16_t, int> cases[] = {{u'b', 'B'},  {u'_', 63},   {u'7', '7'}, {u'啊', 200},
                                            {u'守', 218}, {u'座', 225}, {u'亍', 0}};
  for (const auto& [character, code] : cases)
    EXPECT_EQ(UELogicActionBarMan::GetSpellByOneChar(character), code) << static_cast<int>(character);
}

}  // namespace Lodra
