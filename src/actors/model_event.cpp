/*
 * Carries out small effects on its own object, such as hiding it, showing a word or standing still
 * during a time stop, and sorts the sprites around a lift. The three Change functions differ in
 * the place they hand to SortLift, which picks a column of kOrders and applies it to the lift, the
 * frame and the current room.
 */
#include "actors/model_event.h"

#include "actors/head_word.h"
#include "data/config/qv_config.h"
#include "data/enums/head_words.h"
#include "data/enums/rooms.h"
#include "engine/animation/animator.h"
#include "engine/core/layers.h"
#include "engine/graphics/renderer.h"
#include "engine/ui/layout.h"
#include "player/stopped_time.h"
#include "world/map_mgr.h"

namespace QV {

namespace {

constexpr float kWordHeight = 0.3f;

// The sorting orders of a sprite: while the lift is behind the walls, in front with open doors, and in front with
// closed ones.
enum Where { Lift, Frame, Room };  // the lift's own parts; the frame before it; the room's parts
// Marks a sprite that keeps its present order, so -1 cannot serve as a real order in the table.
constexpr int kUnchanged = -1;
struct Row {
  Where where;
  EGameMap map;  // for Room: the map with this part
  const char* node;
  int orders[3];
};
using enum EGameMap;
// The numbers matter relative to each other. At place 0 the lift's outer part has 48 and the frame
// 50; at place 1 both rise, to 102 and 104, so the frame stays in front of it.
constexpr Row kOrders[] = {
    {Lift, {}, "升降机外层", {48, 102, 102}},
    {Lift, {}, "升降机内层", {4, 4, 4}},
    {Lift, {}, "吊机", {49, 103, 103}},
    {Lift, {}, "折叠门关闭状态", {47, kUnchanged, 103}},
    {Lift, {}, "折叠门开启状态1", {kUnchanged, 101, kUnchanged}},
    {Frame, {}, "挡住升降梯的铁架", {50, 104, 104}},
    {Room, 生活区, "组件/墙", {50, 105, 105}},
    {Room, 生活区, "组件/地面", {6, 6, 106}},
    {Room, 初始房间, "组件/电线", {181, 105, 106}},
    {Room, 初始房间, "组件/遮挡", {0, 0, 105}},
    {Room, 关卡1_9, "组件/挡住升降梯的铁架", {100, kUnchanged, kUnchanged}},
    {Room, 关卡1_9, "组件/墙", {100, 105, 107}},
    {Room, 关卡1_9, "组件/木箱", {100, 105, 107}},
    {Room, 关卡1_9, "组件/地面", {6, 6, 106}},
    {Room, 关卡2_1, "组件/墙", {100, 105, 107}},
    {Room, 关卡2_1, "组件/地面", {6, 6, 106}},
    {Room, 关卡3_1, "组件/墙", {100, 105, 107}},
};

}  // namespace

void ModelEvent::DeactiveOnStop() { object().SetActive(false); }

void ModelEvent::ShowWordPeng() { ShowWord(EHeadWord::嘭, object().position() + Vec3{0, kWordHeight, 0}); }

// The parent is asked to lay out its row after this object has become inactive, so that the grid
// works with the new set of active children.
void ModelEvent::HideExpress() {
  if (auto* clip = object().Get<Animator>()) clip->SetInt("EExpress", 0);
  const Object* row = object().parent();
  object().SetActive(false);
  if (auto* grid = row ? row->Get<Grid>() : nullptr) grid->Reposition();
}

void ModelEvent::EnterVolatilization() {
  if (auto* clip = object().Get<Animator>()) clip->SetBool("Volatilization", true);
}

void ModelEvent::CheckTimeStop() {
  // Outside a time stop nothing is started, and the animators keep their speeds.
  if (StoppedTime::IsOn()) Run(StandStill());
}

Routine ModelEvent::StandStill() {
  for (auto* clip : object().InChildren<Animator>()) clip->speed = 0;
  while (StoppedTime::IsOn()) co_await NextFrame{};
  // The animators are looked up again after the wait, so one added meanwhile is set too. They get
  // speed 1, whatever they had before.
  for (auto* clip : object().InChildren<Animator>()) clip->speed = 1;
}

// --- Lifts

void ModelEvent::Change_SpriteRendering_Layer_Reduce() { SortLift(0); }

void ModelEvent::Change_SpriteRendering_Layer_Add() { SortLift(1); }

void ModelEvent::Change_SpriteRendering_Layer_Add2() { SortLift(2); }

void ModelEvent::SortLift(std::size_t place) {
  // The shaft is two levels up. If either level is absent it is null, and the frame's row is
  // skipped.
  const Object* shaft = object().parent() ? object().parent()->parent() : nullptr;
  const MapMgr* map = GameFacade::GetMapMgr();
  const Object* room = map ? map->nowMapTrans.get() : nullptr;
  // Indexed by Where, so the entries must stay in the order Lift, Frame, Room.
  const Object* parents[] = {&object(), shaft, room};

  for (const Row& row : kOrders) {
    const int order = row.orders[place];
    // Rows of other maps are passed over. On 关卡2_1, place 2 gives the wall 107 and the ground 106.
    if (order == kUnchanged || (row.where == Room && row.map != MapMgr::nowMapId)) continue;
    const Object* parent = parents[row.where];
    // A missing parent or node is skipped without a message, so a renamed node simply keeps its
    // old order.
    if (auto* picture = parent ? parent->Find<Renderer>(row.node) : nullptr)
      picture->sortingOrder = MapPlane::Order(order);
  }

  // The lift's own parts are already sorted here; the rest changes the room itself. Place 0
  // switches the mask on but leaves the ground's layer alone.
  if (!room) return;
  // The mask is off at place 1 and on at places 0 and 2.
  if (MapMgr::nowMapId == 生活区)
    if (Object* mask = room->Find("地图网格/墙遮罩碰撞体")) mask->SetActive(place != 1);
  // The ground is drawn above the roles when the lift's doors are closed.
  if (place > 0 && (MapMgr::nowMapId == 关卡1_9 || MapMgr::nowMapId == 关卡2_1))
    if (Object* ground = room->Find("组件/地面")) ground->layer = Layer(place == 1 ? "Default" : "Role");
}

}  // namespace QV
