// The small map, the map in the menu, and the island maps.
#include "data/enums/maps.h"
#include "data/enums/bearing.h"
#include "data/enums/players.h"
#include "data/enums/rooms.h"
#include "data/enums/screens.h"
#include "screens/maps/ui_map.h"
#include "screens/maps/ui_mini_map.h"
#include "screens/maps/ui_second_map.h"
#include "tests/world/rooms.h"
#include "world/mini_map.h"

using namespace QV;

struct MapsTest : RoomsTest {
  static constexpr ESecondMapType kIsland = ESecondMapType::陆珊瑚;
  std::shared_ptr<SecondMapConfig> island = std::make_shared<SecondMapConfig>();
  UISecondMap* screen = nullptr;

  // An island with the roads 1 - 2 - 3 and 2 - 4. Each place has a cloud; the road from 1 to 2 has a bend.
  MapsTest() {
    for (const char* part : {"UISecondMap", "SecondMapNode", "SecondMapNode-Mask", "SecondMapLine",
                             "SecondMapStroke", "SecondMapPoint"})
      PutContent(part);
    island->mapType = kIsland;
    const auto data = QVConfig::secondMapData = std::make_shared<SecondMapData>();
    data->data[kIsland] = island;
    for (const int id : {1, 2, 3, 4}) {
      const auto node = std::make_shared<SecondMapNode>();
      node->id = id;
      node->pos = SVector3(static_cast<float>(id) * 200, id == 4 ? 300 : 0, 0);
      node->isStartNode = id == 1;
      const auto cloud = node->masks.emplace_back(std::make_shared<SecondMapNodeMask>());
      cloud->Father = node;
      cloud->scale = SVector3::one();
      island->all.push_back(node);
    }
    for (const auto& [from, to] : std::initializer_list<std::pair<int, int>>{{1, 2}, {2, 3}, {2, 4}}) {
      const auto a = Node(from), b = Node(to);
      const auto way = std::make_shared<SecondMapLine>();
      way->selfNode = a;
      way->lineToNode = b;
      a->next.push_back(b);
      b->Father = a;
      a->lines.push_back(way);
      b->lines.push_back(way);
    }
    for (const SVector3& point : {SVector3(200, 0, 0), SVector3(300, 50, 0), SVector3(400, 0, 0)})
      Node(1)->lines[0]->roadPoss.push_back(point);
    Node(1)->lines[0]->roadPosNum = 3;
  }
  std::shared_ptr<SecondMapNode> Node(int id) const { return island->GetMapNode(id); }
  void Open() {
    Begin();
    Frame();  // without a story
    screen = UIService::Instance()->Open<UISecondMap>(UIName::UISecondMap, {island});
    errors.clear();
  }
  std::string Open(const std::function<bool(int)>& test) const {
    std::string all;
    for (const auto& node : island->all)
      if (test(node->id)) all += std::to_string(node->id);
    return all;
  }
  std::string Unlocked() const {
    return Open([this](int id) { return !screen->CheckNodeLock(id); });
  }
  void Choose(int id) { screen->Trigger(Node(id)->Obj.get()); }
  int Current() const { return screen->GetCurrentNode()->id; }
};

// --- Islands

TEST_F(MapsTest, TheNeighboursOfAPlaceAreUnlocked) {
  Open();
  ASSERT_TRUE(screen);
  EXPECT_EQ(Current(), 1);
  EXPECT_EQ(screen->playerIcon->localPosition().x, 200);
  EXPECT_EQ(Unlocked(), "");
  EXPECT_TRUE(state->saveData->openData.mapSecondOpenSet.contains(kIsland));
  const auto cloud = [this](int id) {
    return Node(id)->masks[0]->Obj->Get<SecondMapNodeMaskView>()->cloudTexture->color.a;
  };
  EXPECT_EQ(cloud(2), 1);
  Frame(20);
  EXPECT_EQ(Unlocked(), "12");
  Frame(180);
  EXPECT_EQ(cloud(2), 0);
  EXPECT_EQ(cloud(3), 1);
  screen->HandleUIInteractive(EDirection::向右);
  EXPECT_EQ(&screen->nowUIInteractive->object(), Node(2)->Obj.get());
  screen->HandleUIInteractive(EDirection::向右);  // still locked
  EXPECT_EQ(&screen->nowUIInteractive->object(), Node(2)->Obj.get());
  EXPECT_EQ(errors, "");
}

TEST_F(MapsTest, ThePlayerTravelsAlongTheRoad) {
  Open();
  screen->UnlockNode(2);
  Frame(1, 1);  // a phone takes long to open it
  Choose(2);    // nobody has seen the map yet
  EXPECT_EQ(Current(), 1);
  Frame(30);
  Choose(2);
  EXPECT_EQ(Current(), 2);  // changes before the icon arrives
  Choose(1);                // no effect while the icon moves
  EXPECT_EQ(Current(), 2);
  Frame(40);
  EXPECT_EQ(screen->playerIcon->localPosition(), (Vec3{300, 50, 0}));
  Frame(90);
  EXPECT_EQ(screen->playerIcon->localPosition(), (Vec3{400, 0, 0}));
  Choose(1);
  Frame(20);
  EXPECT_EQ(screen->playerIcon->localPosition(), (Vec3{400, 0, 0}));  // and back the same way
  Frame(20);
  EXPECT_EQ(screen->playerIcon->localPosition(), (Vec3{300, 50, 0}));
  EXPECT_EQ(errors, "");

  Frame(90);
  Choose(3);
  EXPECT_EQ(Current(), 1);
  EXPECT_EQ(errors, "节点未解锁\n");
  screen->UnlockNode(3);
  Choose(3);  // an unlocked place can be chosen, even if it is no neighbour
  Frame(100);
  EXPECT_NEAR(screen->playerIcon->localPosition().x, 600, 0.1f);
}

TEST_F(MapsTest, FingersThatZoomBeginNoJourney) {
  Open();
  screen->UnlockNode(2);
  Frame(30);
  const auto finger = [](int id, InputEvent::Kind kind, float x) {
    Send({.kind = kind, .id = id, .position = {x, 540}});
  };
  finger(0, InputEvent::Kind::TouchDown, 900);
  finger(1, InputEvent::Kind::TouchDown, 1100);
  finger(1, InputEvent::Kind::TouchMove, 1300);
  finger(1, InputEvent::Kind::TouchUp, 1300);
  Choose(2);  // with the other thumb
  EXPECT_EQ(Current(), 1);
  finger(0, InputEvent::Kind::TouchUp, 900);
  Choose(2);
  EXPECT_EQ(Current(), 2);
}

TEST_F(MapsTest, AConditionIsANumberBelowThePerception) {
  Open();
  state->SetStyleAttribute(EAttributeType::感知, 4);
  const auto* view = Node(1)->Obj->Get<SecondMapNodeView>();
  for (const auto& [condition, holds] :
       std::initializer_list<std::pair<const char*, bool>>{{"3", true}, {"4", false}, {"x", false}}) {
    Node(1)->unLockCondition = condition;
    EXPECT_EQ(view->CheckCondition(), holds) << condition;
  }
}

TEST_F(MapsTest, TheViewStaysOnTheMap) {
  Open();
  Frame(60);  // the opening movement is over
  UIDragScrollView2& view = *screen->dragScrollView;
  const auto turn = [&](float notch) {
    view.Turn(notch);
    return std::round(view.t * 1000);
  };
  for (const float size : {551, 502, 502}) EXPECT_EQ(turn(-1), size);
  for (const float size : {551, 600, 649, 698, 747, 796, 796}) EXPECT_EQ(turn(1), size);

  auto* rect = view.object().Get<Widget>();
  view.object().SetLocalScale({1, 1, 1});
  rect->SetSize(2920, 1580);  // can be moved by 500 and 250 units to each side
  EXPECT_EQ(view.GetLimitPos(700, -300, 0), (Vec3{500, -250, 0}));
  EXPECT_EQ(view.GetLimitPos(-700, 100, 0), (Vec3{-500, 100, 0}));

  view.object().SetLocalPosition({595, 0});  // 95 units beyond the limit
  Contact drag;
  drag.dragged = true;
  drag.moved = {0.2f, 0, 0};
  view.Follow(drag);
  EXPECT_NEAR(view.object().localPosition().x, 596, 0.01f);
  view.object().SetLocalPosition({0, 0});
  drag.moved = {9, 0, 0};
  view.Follow(drag);
  EXPECT_NEAR(view.object().localPosition().x, 54, 0.01f);
}

// --- The editor of islands

TEST_F(MapsTest, TheEditorKeepsTheMapWhole) {
  QVConfig::edittingSecondMap = true;
  Open();
  QVConfig::edittingSecondMap = true;
  Frame(30);
  EXPECT_EQ(Unlocked(), "");
  screen->DeleteNode(Node(2));
  EXPECT_TRUE(Node(1)->next.empty() && Node(1)->lines.empty());
  EXPECT_FALSE(Node(3)->Father);
  EXPECT_EQ(screen->allLine().size(), 0u);
  EXPECT_EQ(screen->NewNode({})->secondMapNode->id, 2);
  screen->NewMask(Node(2));
  EXPECT_EQ(Node(2)->masks.size(), 1u);
  auto* view = Node(1)->Obj->Get<SecondMapNodeView>();
  view->OnRelease();
  Node(3)->Obj->Get<SecondMapNodeView>()->OnRelease();  // no effect while another node is selected
  EXPECT_TRUE(view->isSelect && screen->HasSelected());
  EXPECT_FALSE(Node(3)->Obj->Get<SecondMapNodeView>()->isSelect);
}

TEST_F(MapsTest, ADrawnRoadLeadsFromPlaceToPlace) {
  Open();
  QVConfig::edittingSecondMap = true;
  auto* way = Node(2)->lines[1]->Obj->Get<SecondMapLineView>();
  SecondMapLine& line = *way->secondMapLine;
  const auto draw = [&](std::vector<Vec2> pixels, bool finger = false) {
    way->BeginDraw();
    using On = InputEvent::Kind;
    const auto press = [finger](Vec2 at, bool down) {
      const On kind = !finger ? On::PointerButton : down ? On::TouchDown : On::TouchUp;
      Send({.kind = kind, .down = down, .position = at});
    };
    press({5, 5}, true);  // the click that began the drawing
    press({5, 5}, false);
    press(pixels.front(), true);
    for (const Vec2 at : pixels) Send({.kind = finger ? On::TouchMove : On::PointerMove, .position = at});
    press(pixels.back(), false);
    EXPECT_FALSE(screen->DrawMode);
  };
  draw({{100, 100}, {101, 100}, {100, 200}, {100, 300}});
  ASSERT_EQ(line.roadPosNum, 3);
  EXPECT_NEAR(line.roadPoss[0].x, 400, 0.5f);
  EXPECT_NEAR(line.roadPoss[1].x, 500, 0.5f);
  EXPECT_NEAR(line.roadPoss[2].x, 600, 0.5f);
  draw({{100, 100}, {200, 100}}, true);
  EXPECT_EQ(line.roadPosNum, 2);
  draw({{100, 100}, {200, 200}, {100, 100}});  // a road back to its start is refused
  EXPECT_EQ(line.roadPosNum, 2);
}

// --- The map in the menu

TEST_F(MapsTest, FloorsShowTheRoomsWhereTheHeroHasBeen) {
  for (const char* part : {"UIMap", "MapRoom", "MapMark", "ScrollBar", "TabButton", "UIFrame"})
    PutContent(part);
  PutRoom(EGameMap::酒馆);
  const auto floor = std::make_shared<MapMiniConfig>();
  floor->miniType = EMiniMap::生活区关卡1层;
  QVConfig::mapData->mini[floor->miniType] = floor;
  state->saveData->openData.OpenMapLevel(floor->miniType);
  state->saveData->roomArriveTimes[EGameMap::关卡1_1] = 1;
  Begin();
  Frame();
  Maps().ChangeMap(EGameMap::酒馆);  // a room that is on no floor
  auto* map = UIService::Instance()->Open<UIMap>(UIName::UIMap);
  ASSERT_TRUE(map);
  const Object* picture = map->uiLevel.mapDic[static_cast<std::uint32_t>(floor->miniType)].get();
  ASSERT_TRUE(picture);
  EXPECT_TRUE(picture->Child("生活区关卡1层/关卡1_1")->activeSelf());
  EXPECT_FALSE(picture->Child("生活区关卡1层/关卡1_2")->activeSelf());
  EXPECT_EQ(map->maxTabIndex, 1);
}

// --- The small map

TEST_F(MapsTest, EachRoomIsSeenFromItsOwnDistance) {
  for (const auto& [map, z] : std::initializer_list<std::pair<int, float>>{{117, -10},
                                                                           {507, -10},
                                                                           {146, -16},
                                                                           {133, 0},
                                                                           {1001, -3},
                                                                           {12, -14},
                                                                           {13, -10},
                                                                           {102, -25},
                                                                           {361, -8},
                                                                           {363, -16},
                                                                           {502, -12},
                                                                           {753, -12},
                                                                           {201, -25}})
    EXPECT_EQ(UIMiniMap::CameraDistance(static_cast<EGameMap>(map)), z) << map;
}

TEST_F(MapsTest, TheSmallMapsCameraGoesWithItsScreen) {
  PutContent("UIMiniMap");
  PutContent("小地图/MiniMap");
  PutRoom(EGameMap::酒馆);
  PutRoom(EGameMap::城镇广场);
  Begin();
  World::Get().Find("AllCamera/Camera")->tag = "MainCamera";
  auto* ui = UIService::Instance()->Open<UIMiniMap>(UIName::UIMiniMap, {MiniMap::Create()});
  ASSERT_TRUE(ui);
  const auto cameras = [] {
    return std::ranges::count(World::Get().roots(), std::string("MinimapCam"),
                              [](const Object* o) { return o->name; });
  };
  EXPECT_EQ(ui->object().localScale().x, 0);
  Maps().ChangeMap(EGameMap::酒馆);
  ui->LoadMiniMap();
  EXPECT_EQ(ui->object().localScale().x, 1);
  const auto picture = ui->renderTexture;
  Maps().ChangeMap(EGameMap::城镇广场);
  ui->LoadMiniMap();
  EXPECT_EQ(cameras(), 1);
  EXPECT_EQ(ui->renderTexture, picture);
  // The room is 40 units wide. From a distance of 45, the camera sees 58 units.
  EXPECT_EQ(ui->LimitPosition(7, 1, 0).x, 0);
  ui->Close(nullptr);
  Frame();
  EXPECT_EQ(cameras(), 0);
}

TEST_F(MapsTest, ARoomPlanIsKeptInItsFile) {
  const auto map = MiniMap::Create();
  ASSERT_EQ(map->data->levels.size(), 1u);
  EXPECT_EQ(map->data->levels[0]->rooms[4]->y, 4);
  EXPECT_EQ(MiniMap::ImportMapData()->data->levels.size(), 1u);  // without a file
  map->data->levels.push_back(std::make_shared<LevelsData>());
  EXPECT_TRUE(map->ExportData());
  EXPECT_EQ(MiniMap::ImportMapData()->data->levels.size(), 2u);
}
