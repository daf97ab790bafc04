#include "actors/role_character.h"
#include "data/config/qv_config.h"
#include "engine/core/world.h"
#include "framework/geometry/qv_graphic.h"

using namespace QV;

namespace testcasts {

struct Somebody : RoleCharacter {
  int id = 1001;
  int CharacterId() const override { return id; }
};

Object* Put(const char* tag, Vec2 at, Object* parent = nullptr) {
  Object* object = NewObject(tag, parent);
  object->tag = tag;
  object->SetPosition(at);
  return object;
}
Collider* Wall(const char* tag, Vec2 at, Vec2 size = {1, 4}, bool trigger = false) {
  auto* wall = Put(tag, at)->Add<BoxCollider>();
  wall->SetSize(size);
  wall->SetTrigger(trigger);
  return wall;
}
Somebody* Role(const char* tag, Vec2 at, float radius = 0.5f) {
  Object* object = Put(tag, at);
  object->Add<CircleCollider>()->SetRadius(radius);
  return object->Add<Somebody>();
}

}  // namespace testcasts
using namespace testcasts;

TEST(BlockCasts, TagsAndTriggersDecideWhatBlocks) {
  const struct {
    const char* tag;
    bool trigger, forMap, forWalkers;
  } kCases[] = {
      {"Map", false, true, true},   {"Map", true, false, false},        {"Stair", false, false, true},
      {"Stair", true, false, true}, {"GroundThorn", true, false, true}, {"Enemy", false, false, false},
      {"map", false, false, false},
  };
  const Somebody* role = Role("Player", {0, 0});
  for (const auto& c : kCases) {
    Collider* wall = Wall(c.tag, {3, 0}, {1, 4}, c.trigger);
    EXPECT_EQ(QVGraphic::CheckMapPointBlock(role, {2.1f, 0}), c.forMap) << c.tag << c.trigger;
    EXPECT_EQ(QVGraphic::CheckMapRangeBlock(role, {0, 0}, {4, 0}), c.forWalkers) << c.tag << c.trigger;
    EXPECT_FALSE(QVGraphic::CastCircleBlock(role, Vec2{2.1f, 0}, 1, {}));
    World::Get().DestroyNow(&wall->object());
  }
}

TEST(BlockCasts, WhatTheRoleLeavesBehindIsNotInItsWay) {
  const Somebody* role = Role("Player", {0, 0});
  Wall("Map", {-0.9f, 0});  // the role's circle overlaps this wall
  EXPECT_TRUE(QVGraphic::CheckMapPointBlock(role, {0, 0}));
  EXPECT_FALSE(QVGraphic::CheckMapRangeBlock(role, {0, 0}, {3, 0}));
  EXPECT_TRUE(QVGraphic::CheckMapRangeBlock(role, {0, 0}, {-3, 0}));
  EXPECT_FALSE(QVGraphic::CheckMapRangeBlock(role, {0, 0}, {0, 0}));
}

TEST(BlockCasts, RolesBlockOthersButNotThemselves) {
  const Somebody* role = Role("Player", {0, 0});
  EXPECT_FALSE(QVGraphic::CheckRoleBlock(role, {0, 0}));
  EXPECT_TRUE(QVGraphic::CastCircleBlock(nullptr, Vec2{}, 0.5f, {"Player"}));
  const Somebody* other = Role("Enemy", {5, 0});
  const auto block = QVGraphic::CheckRoleBlock(role, {4.2f, 0});
  ASSERT_TRUE(block);
  EXPECT_EQ(&block->collider->object(), &other->object());
  // The cast reaches beyond its end by its own radius.
  EXPECT_TRUE(QVGraphic::CheckAllBlock(role, {0, 0}, {4.1f, 0}));
  EXPECT_FALSE(QVGraphic::CheckAllBlock(role, {0, 0}, {3.9f, 0}));
  Role("NPC", {0, 5})->object().Add<Body>();  // scripts may ask for any tag
  EXPECT_TRUE(QVGraphic::CastCircleBlock(nullptr, Vec2{0, 5}, 0.5f, {"NPC"}));
}

TEST(BlockCasts, CharactersOfHits) {
  Somebody* enemy = Role("Enemy", {1, 0});
  Object* model = Put("Enemy", {1, 0}, &enemy->object());
  model->Add<CircleCollider>()->SetTrigger(true);
  Somebody* outside = Role("Enemy", {0, 1.5f});  // only its collider reaches into the circle
  Wall("Enemy", {0, 0});                         // a collider without a character
  const auto hits = CastCircle({0, 0}, 2);
  EXPECT_EQ(hits.size(), 4u);
  EXPECT_THAT(QVGraphic::GetColliderCharacter(hits, {"Enemy"}), testing::ElementsAre(enemy, outside));
  EXPECT_THAT(QVGraphic::GetColliderRoleInOval({0, 0}, 2, 1, {"Enemy"}), testing::ElementsAre(enemy));
  EXPECT_THAT(QVGraphic::GetColliderCharacterInOval({0, 0}, 2, 2, {"Enemy"}),
              testing::ElementsAre(enemy, outside));
  EXPECT_THAT(QVGraphic::GetColliderCharacterInOval({0, 0}, 2, 2, {"Player"}), testing::IsEmpty());

  enemy->Component::object().Get<CircleCollider>()->SetEnabled(false);
  EXPECT_THAT(QVGraphic::GetColliderRole(CastCircle({1, 0}, 0.1f), {"Enemy"}), testing::IsEmpty());
  EXPECT_THAT(QVGraphic::GetColliderCharacter(CastCircle({1, 0}, 0.1f), {"Enemy"}),
              testing::ElementsAre(enemy));
}

TEST(BlockCasts, DashesPassRolesButNotWalls) {
  const Somebody* self = Role("Player", {0, 0}, 0.4f);
  const auto reach = [&] { return QVGraphic::GetDistanceThroughable(self, {0, 0}, 10, 0); };
  EXPECT_FLOAT_EQ(reach(), 9.6f);
  Wall("Map", {8.5f, 0}, {1, 4}, true);
  EXPECT_FLOAT_EQ(reach(), 9.6f);
  Wall("Map", {8.5f, 0});
  EXPECT_NEAR(reach(), 7.6f, 1e-3f);
  Somebody* other = Role("Enemy", {6, 0});
  EXPECT_NEAR(reach(), 7.6f, 1e-3f);  // there is enough room behind the enemy
  other->object().SetPosition({7, 0});
  EXPECT_NEAR(reach(), 7 - 0.5f - 0.4f, 1e-3f);
  other->id = 3500;  // the number of a thing, which does not block
  EXPECT_NEAR(reach(), 7.6f, 1e-3f);
}

TEST(BlockCasts, CanBeSeen) {
  QVConfig::setupConfig = std::make_shared<SetupConfig>();
  QVConfig::setupConfig->testEnable = true;
  Wall("Map", {3, 0});
  const Somebody* role = Role("Player", {0, 0});
  EXPECT_TRUE(QVGraphic::CheckMapRangeBlock(role, {0, 0}, {4, 0}));
  EXPECT_TRUE(QVGraphic::CastCircleBlock(role, Vec2{3, 0}, 1, {"Map"}));
  EXPECT_GT(QVGraphic::GetDistanceThroughable(role, {0, 0}, 10, 0), 1);
}
