/*
 * Checks how QVHelper sorts numbers into kinds of characters, maps and skills, and which names and
 * regions it gives them. Further tests cover its tools for nodes, for positions written as text,
 * for random places nearby and for moving list items. The kinds are tested over a whole stretch of
 * numbers instead of samples, so a limit shifted by one shows up. Nodes are built anew where they
 * are needed, so the tests do not depend on each other.
 */
#include "framework/helper/qv_helper.h"

#include "data/enums/enemies.h"
#include "data/enums/maps.h"
#include "data/enums/motions.h"
#include "engine/core/random.h"
#include "engine/core/world.h"

using namespace QV;

// `turns` lists the numbers at which the answer changes, from false below the first one.
TEST(QVHelper, KindsOfNumbers) {
  const struct {
    bool (*test)(int);
    // The numbers come in pairs, the first that passes and the first that no longer does, in
    // rising order. For IsDiru {2, 3, 51, 52} means just 2 and 51.
    std::vector<int> turns;
  } kCases[] = {
      {QVHelper::IsPlayer, {1, 100}},
      {QVHelper::IsHero, {1, 2, 3, 51}},
      {QVHelper::IsDiru, {2, 3, 51, 52}},
      {QVHelper::IsTimeSoul, {2, 3, 51, 81}},
      {QVHelper::IsNpc, {100, 1000}},
      {QVHelper::IsEnemy, {1000, 3000}},
      {QVHelper::HasEnemyAI, {1001, 3000}},
      {QVHelper::IsBoss, {2000, 3000}},
      {QVHelper::IsRole, {1, 3000}},
      {QVHelper::IsMapObject, {3000, 3200, 3300, 3500}},
      {QVHelper::IsResource, {3200, 3300}},
      {QVHelper::IsProp, {3500, 3700}},
      {QVHelper::IsDoor, {4000, 5000}},
      {QVHelper::IsTown, {100, 200, 503, 504}},
      {QVHelper::IsTownOutdoor, {101, 131, 503, 504}},
      {QVHelper::IsTownIndoor, {131, 200}},
      {QVHelper::IsUnderground, {0, 100, 501, 502, 504, 505, 1001, 1002}},
      {QVHelper::IsMiniGame, {201, 251}},
      {QVHelper::IsIsland, {251, 301}},
      {QVHelper::IsSecondMap, {251, 252, 301, 401, 502, 503}},
      {QVHelper::IsLuShanHu, {301, 351, 502, 503}},
      {QVHelper::IsHongShanLin, {351, 401}},
      {QVHelper::IsSwamp, {401, 451, 505, 506}},
      {QVHelper::IsBossRoom, {147, 148, 501, 551}},
      {QVHelper::IsPassage, {600, 650}},
      {QVHelper::IsSecretTunnel, {601, 651}},
      {QVHelper::IsBambooForest, {506, 507, 651, 701}},
      {QVHelper::IsGovernorResidence, {507, 508, 701, 751}},
      {QVHelper::IsSnowMountainTower, {751, 801}},
      {QVHelper::IsPlotCopy, {105, 106, 108, 112, 114, 115, 141, 142, 147, 148, 201, 202, 253, 254}},
      {QVHelper::IsFuntionUI, {180, 250}},
      {QVHelper::IsBasicWeapon, {7, 10}},
      {QVHelper::IsSkill, {41, 81, 201, 401}},
      {QVHelper::IsActiveSkill, {201, 301}},
      {QVHelper::IsPassiveSkill, {301, 401}},
      {QVHelper::IsPhysic, {81, 201}},
      {QVHelper::IsAttack, {41, 401}},
  };
  for (const auto& c : kCases) {
    std::vector<int> turns;
    // The count of turns so far tells the current answer, even for false and odd for true, and a
    // number is noted when the test disagrees. With IsPlayer, 1 is noted at a count of 0 and 100
    // at a count of 1. The range starts below zero and ends well above the largest turn, 5000.
    for (int i = -5; i <= 6000; ++i)
      if (c.test(i) != (turns.size() % 2 == 1)) turns.push_back(i);
    // The distance from the start of the table gives the index of the failing case.
    EXPECT_EQ(turns, c.turns) << "case " << &c - kCases;
  }
  EXPECT_TRUE(QVHelper::IsBoss(EEnemyId::巨鼠));
  EXPECT_TRUE(QVHelper::IsHero("凯夏") && QVHelper::IsTimeSoul("浮叶") && !QVHelper::IsPlayer("老头"));
}

TEST(QVHelper, WhatNumbersStandFor) {
  // The map 503 belongs to the town although its neighbours do not, and 600 has no region although
  // 650, the last tunnel, has one.
  const std::pair<int, EMapRange> kRegions[] = {
      {0, EMapRange::None},   {1, EMapRange::下水道}, {503, EMapRange::城镇},   {502, EMapRange::陆珊瑚},
      {600, EMapRange::None}, {650, EMapRange::暗道}, {760, EMapRange::雪山塔}, {201, EMapRange::小游戏}};
  for (const auto& [map, region] : kRegions) EXPECT_EQ(QVHelper::GetMapRange(map), region) << map;
  // Numbers outside the known ranges give an empty name, while 1999, an enemy without a name,
  // gives its digits. Resources are counted from 3200, so 3250 is number 50.
  const std::pair<int, const char*> kNames[] = {{0, ""},
                                                {5000, ""},
                                                {1, "瓦德"},
                                                {110, "马尔科"},
                                                {1999, "1999"},
                                                {3250, "资源50"},
                                                {4101, "电梯"},
                                                {4610, "总督府关卡05到总督府关卡04"},
                                                {3510, "攻击雷球"},
                                                {3333, "底水潭"},
                                                {2012, "长枪总督"}};
  for (const auto& [id, name] : kNames) EXPECT_EQ(QVHelper::GetCharacterName(id), name);
  // Names of numbered rooms are put together from the region and the distance to its base: 371 -
  // 350 and 621 - 600 are both 21.
  EXPECT_EQ(nameOf(EGameMap(371)), "红杉林关卡21");
  EXPECT_EQ(nameOf(EGameMap(621)), "暗道关卡21");

  const auto motions = QVHelper::GetRoleMotion(1);
  // An assertion that stops the test, since the next line reads the second entry.
  ASSERT_EQ(motions.size(), 2u);
  EXPECT_EQ(*motions[1]->Name(325), "斜下盾牌射击");
  EXPECT_EQ(nameOf(EMotion::斜下奔跑), "斜下奔跑");
  EXPECT_EQ(static_cast<int>(EMotion::正上技能5), 45);
  EXPECT_TRUE(QVHelper::GetRoleMotion(3).empty());
}

TEST(QVHelper, FindsAndPlacesNodes) {
  Object* root = NewObject("root");
  Object* first = NewObject("first", root);
  Object* deep = NewObject("icon", first);
  Object* high = NewObject("icon", root);
  // The nearer node wins, although the deeper one was created earlier and lies under the first
  // child. A search that went down each branch first would return the deep one.
  EXPECT_EQ(QVHelper::FindChildNode(root, "icon"), high);
  EXPECT_EQ(QVHelper::FindChildNode(root, "first/icon"), deep);
  EXPECT_EQ(QVHelper::FindChildNode(nullptr, "icon"), nullptr);

  first->SetLocalPosition({5, 5});
  high->SetPosition({1, 2});
  // The node gives up its own place and moves to that of its new parent, from {1, 2} to {5, 5}.
  QVHelper::AddChildNodeToParentNode(first, high);
  EXPECT_EQ(high->position(), Vec3(5, 5));
}

TEST(QVHelper, ReadsPlacesFromTexts) {
  // The second argument multiplies x alone, so -1 mirrors the place.
  EXPECT_EQ(QVHelper::TranslatePosString("1.5,2", -1), Vec3(-1.5f, 2));
  // A part that is missing or no number counts as 0 and leaves the other part valid.
  EXPECT_EQ(QVHelper::TranslatePosString("a, 2", 1), Vec3(0, 2));
  EXPECT_EQ(QVHelper::TranslatePosString("3", 1), Vec3(3, 0));
  EXPECT_EQ(QVHelper::TransVector3("1,2"), Vec3(1, 2));
  // Too many parts make the whole vector zero, instead of using the first three.
  EXPECT_EQ(QVHelper::TransVector3("1,2,3,4"), Vec3());
  EXPECT_EQ(QVHelper::TransVector2(""), Vec2());
  EXPECT_EQ(QVHelper::WrapLine("a<n>b<n><n>"), "a\nb\n\n");
}

TEST(QVHelper, PlacesNearby) {
  // The fixed seed repeats the same 200 places in each run, so a failure can be reproduced.
  SeedRandom(1);
  for (int i = 0; i < 200; ++i) {
    const Vec3 away = QVHelper::GetPosWithOffset({}, 0.5f);
    // Either axis is 5 to 7 away, in the positive or negative direction, so a place never comes
    // closer than 5 on x or y.
    for (const float part : {away.x, away.y}) {
      EXPECT_GE(std::abs(part), 5);
      EXPECT_LE(std::abs(part), 7);
    }
  }
}

TEST(QVHelper, MovesItemsOfLists) {
  std::vector<int> list{1, 2, 3};
  // Down means towards the end. The last item cannot go further down, the first not up, and index
  // 3 is behind the list; these calls return false and change nothing.
  EXPECT_FALSE(QVHelper::DownListItem(list, 2));
  EXPECT_FALSE(QVHelper::UpwardListItem(list, 0));
  EXPECT_FALSE(QVHelper::UpwardListItem(list, 3));
  EXPECT_TRUE(QVHelper::DownListItem(list, 0));
  EXPECT_TRUE(QVHelper::UpwardListItem(list, 2));
  // Moving item 0 down gives 2, 1, 3, and moving item 2 up then gives 2, 3, 1.
  EXPECT_EQ(list, (std::vector{2, 3, 1}));
}
