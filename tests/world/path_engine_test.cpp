#include "world/path_engine.h"

#include "data/enums/rooms.h"
#include "tests/world/rooms.h"

using namespace QV;

namespace {

// Searches a way on a plan: # is blocked, S the start, G the goal. The top line has y = 0; the others lie below.
struct Plan {
  PathEngine::Cells blocked;
  Vec3 start, goal;
  PathEngine* ways = nullptr;

  explicit Plan(const std::vector<std::string>& lines) {
    Object* root = NewObject("room");
    NewObject("grid", root)->Add<TileGrid>()->cellSize = {1, 1};
    ways = root->Add<PathEngine>();
    ways->obstacleSet = &blocked;
    for (int row = 0; row < static_cast<int>(lines.size()); ++row) {
      for (int column = 0; column < static_cast<int>(lines[row].size()); ++column) {
        const char mark = lines[row][column];
        if (mark == '#') blocked.insert({column, -row, 0});
        if (mark == 'S') start = Vec3{column + 0.5f, 0.5f - row, 13};
        if (mark == 'G') goal = Vec3{column + 0.5f, 0.5f - row, 12.99999f};
      }
    }
  }
  // The cells on the way, as "x,y", without the start; "none" without a way.
  std::string Way() const {
    const auto path = ways->GetLinePoint(nullptr, start, goal);
    if (!path) return "none";
    std::string text;
    for (const Vec3 point : *path) {
      EXPECT_NEAR(point.y - std::floor(point.y), 0.14f, 1e-4f);
      text += std::to_string(static_cast<int>(point.x)) + "," +
              std::to_string(-static_cast<int>(std::floor(point.y))) + " ";
    }
    return text;
  }
};

}  // namespace

struct PathEngineTest : RoomsTest {};

TEST_F(PathEngineTest, FindsTheWay) {
  struct Case {
    const char* what;
    std::vector<std::string> plan;
    const char* way;
  };
  for (const Case& c : std::initializer_list<Case>{
           {"straight on", {"S..G"}, "1,0 2,0 3,0 "},
           {"of equal ways, the one whose cells stand first", {"S..", "...", "..G"}, "1,0 1,1 1,2 2,2 "},
           {"upwards", {"..G", "...", "S.."}, "1,2 2,2 2,1 2,0 "},
           {"round a wall", {"....", ".##.", "S#G.", ".##."}, "0,3 0,4 1,4 2,4 3,4 3,3 3,2 2,2 "},
       }) {
    EXPECT_EQ(Plan(c.plan).Way(), c.way) << c.what;
  }
}

TEST_F(PathEngineTest, GivesUp) {
  const std::string far = "S" + std::string(1001, '.') + "G";
  EXPECT_EQ(Plan({far}).Way(), "none");
  EXPECT_NE(Plan({far.substr(0, 1000) + "G"}).Way(), "none");
  EXPECT_EQ(Plan({"#####", "#S#G#", "#####"}).Way(), "none");
  Plan plan({"S.G"});
  const auto stay = plan.ways->GetLinePoint(nullptr, plan.start, plan.start);
  EXPECT_TRUE(stay && stay->empty());  // the start is the goal: an empty way
  for (const Vec3 end : {plan.start, plan.goal}) plan.blocked.insert(plan.ways->Grid()->WorldToCell(end));
  EXPECT_EQ(plan.Way(), "1,0 2,0 ");  // start and goal are never blocked
  Destroy(&plan.ways->Grid()->object());
  EXPECT_EQ(plan.Way(), "none");
}

TEST_F(PathEngineTest, CutsCornersForScripts) {
  Begin();
  const Plan corner({"..G", "...", "S.."}), stairs({"###G", "##..", "#..#", "S.##"});
  auto list = std::make_shared<RunNeed>();
  list->events.push_back(std::make_shared<SceneOperation>());
  (*list->events[0]->bools)[BaseEvent::Wait] = true;
  list->events[0]->RunTime = 9;
  Events().Play(list, true, false);
  ASSERT_TRUE(Events().IsRun());
  EXPECT_EQ(corner.Way(), "1,1 2,0 ");
  EXPECT_EQ(stairs.Way(), "1,2 2,1 3,0 ");
}

TEST_F(PathEngineTest, BeginsOnTheWalkersSideOfAWallAndStaysInsideTheRoom) {
  PutRoom(EGameMap::酒馆,
          R"({"tag": "Map", "layer": "Collision", "position": [5, -2], "BoxCollider": {"size": [0.4, 16]}})");
  Begin();
  Maps().ChangeMap(EGameMap::酒馆);
  MapMgr::MapIsValid = true;
  Frame(2);
  PathEngine::Cells wall;
  for (int y = -10; y < 6; ++y) wall.insert({5, y, 0});
  Maps().pathEngine->obstacleSet = &wall;
  const RoleCharacter* guest = Add(kGuest, {5.55f, 0});  // in a cell of the wall, right of the wall itself
  const auto path = Maps().GetPathLine(guest, {2, 0}, true);
  ASSERT_TRUE(path);
  EXPECT_TRUE(std::ranges::any_of(*path, [](Vec3 place) { return place.y > 6; })) << "round the wall's end";
  for (int y = 6; y < 10; ++y) wall.insert({5, y, 0});
  EXPECT_FALSE(Maps().GetPathLine(guest, {2, 0}, true));
}
