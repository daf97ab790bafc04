// The framework as scripts see it.
#include "engine/core/world.h"
#include "engine/script/environment.h"
#include "framework/timer_service.h"

using namespace QV;

// Calls the mathematics and the box types from Lua, where tables such as V{x = 3} build values and
// missing fields are 0. A failed assert inside the script is what reports an error.
TEST(FrameworkScripts, MathematicsAndBoxes) {
  ScriptEnvironment lua;
  // Normalize changes its argument and returns the former length: (3, 4) gives 5 and leaves y at
  // 0.8. The merged box reaches y = 2, so a point on its border counts as inside. Building it anew
  // from x = 4 and 6 moves its centre to 5.
  lua.Run(R"(
    local M, V = QVFw.MathUtil, Vec3
    assert(M.FloatEqual(1, 1.01) and not M.FloatEqual(1, 1.5, 0.1) and M.Clamp(5, 0, 2) == 2)
    local v = V{x = 3, y = 4}
    assert(M.Normalize(v) == 5 and M.FloatEqual(v.y, 0.8) and M.Vector2ToString(Vec2{x = 1}) == "1,0")
    local cross = Vec2()
    assert(M.CrossPoint(Vec2{}, Vec2{x = 2}, Vec2{x = 1, y = -1}, Vec2{x = 1, y = 1}, cross))
    assert(cross.x == 1)

    local box = QVFw.AABB{}
    box:Merge(V{x = -1, y = -1}, V{x = 1, y = 2, z = 3})
    assert(box:IsPointIn(V{y = 2}) and not box:IsAABBIn(nil) and #box:GetVertices() == 8)
    box:Build{V{x = 4}, V{x = 6}}
    assert(box.Center.x == 5)
    local turned = QVFw.OBB()
    turned:Build(box)
    assert(turned:IsPointIn(V{x = 6}))
    local m = QVFw.Matrix3x3()
    m:Identity()
    m:Set(0, 1, 5)
    assert(m:GetRow(0).y == 5 and QVFw.Matrix3x3.identity.m00 == 1))",
          "test.lua");
}

TEST(FrameworkScripts, TimersAndTools) {
  ScriptEnvironment lua;
  // The variable count is global because the second Run call reads it. The script sets doorTo back
  // to 0 at its end, since the value belongs to the shared configuration.
  lua.Run(R"(
    count = 0
    local service = QV.TimerService.Instance()
    local timer = service:GenerateTimer(1)
    timer.tick = function()
      count = count + 1
      if count == 2 then service:RemoveTimer(timer) end
    end
    timer.b_loop = true
    timer:Run()
    assert(not QV.TimerService.IsPause and QV.ScreenTool.Instance() == QV.ScreenTool.Instance())
    assert(QV.QVConfig.FrameRate == 12 and QV.QVConfig.blockTagMap[1] == "Map")
    QV.QVConfig.doorTo = 7
    assert(QV.QVConfig.doorTo == 7)
    QV.QVConfig.doorTo = 0)",
          "test.lua");
  // These are 5 seconds of game time, enough for five ticks, so a count of 2 proves that the timer
  // was removed from within its own callback.
  for (int i = 0; i < 20; ++i) World::Get().Step(0.25);
  EXPECT_EQ(lua.Run("return count", "test.lua").As<int>(), 2);
}

// Scripts can call all methods of a service's base class, even those that C++ never calls (tools/expose.cpp).
TEST(Services, AreWhollyThereForScripts) {
  constexpr std::string_view kInstance = ".Instance";
  for (const Operation* operation : allOperations()) {
    if (!operation->name.starts_with("QV.") || !operation->name.ends_with(kInstance)) continue;
    // "QV.TimerService.Instance" becomes "QV.TimerService", whose ReleaseInstance must then be
    // found too.
    const std::string service = operation->name.substr(0, operation->name.size() - kInstance.size());
    EXPECT_FALSE(findOperations(service + ".ReleaseInstance").empty()) << service;
  }
}
