#include "screens/maps/ui_second_map.h"

#include <limits>

#include "app/input/input_service.h"
#include "app/input/input_sources.h"
#include "app/resources/texture_service.h"
#include "data/config/qv_config.h"
#include "data/lookup.h"
#include "engine/core/random.h"
#include "engine/core/world.h"
#include "engine/input/input.h"
#include "fx/flip_service.h"
#include "story/host/event_mgr.h"
#include "story/world/scene_proxy.h"
#include "ui/screen/ui_service.h"
#include "world/map_mgr.h"

namespace QV {

namespace {

constexpr float kUnlockDelay = 0.3f, kRoadSeconds = 1;
constexpr float kZoomSpeed = 0.6f;                           // by keys, per second
constexpr float kMinEditScale = 0.4f, kMaxEditScale = 1.2f;  // scales of the map while it is edited

// Returns the cell that is reached from there in that direction: the nearer and the straighter, the better.
UIInteractive* NeighbourOf(const std::vector<Ref<UIInteractive>>& cells, const UIInteractive& from,
                           Vec2 way) {
  UIInteractive* best = nullptr;
  float least = std::numeric_limits<float>::max();
  for (const auto& cell : cells) {
    const Vec2 apart = (cell->object().localPosition() - from.object().localPosition()).XY();
    const float along = Dot(apart, way), aside = std::abs(Cross(apart, way));
    if (along <= aside / 2) continue;
    const float far = apart.Length() * Dot(apart, apart) / (along * along);
    if (far >= least) continue;
    least = far;
    best = cell.get();
  }
  return best;
}

// Returns the place that has the focus first: the player's, or the next one when he has just left his.
std::shared_ptr<SecondMapNode> FirstChoice(const SecondMapConfig& map,
                                           const std::shared_ptr<SecondMapNode>& current) {
  if (!current || map.GetNodeOfMap(MapMgr::nowMapId) != current) return current;
  return current->next.empty() ? current->Father : current->next.back();
}

// Adds the part that shows a record, at that place. Returns null when it has no template.
template <class View, class Record>
View* Add(UISecondMap& screen, const char* part, const Ref<Object>& parent, Vec3 place,
          const Record& record) {
  Object* made = UIService::Instance()->CreatePart(part, parent.get());
  auto* view = made ? made->Get<View>() : nullptr;
  if (!view) return nullptr;
  made->SetLocalPosition(place);
  view->Init(screen, record);
  return view;
}

}  // namespace

void UISecondMap::Init(const Value::List& data) {
  UIBase::Init(data);
  if (!sceneProxy->saveData) return Close(&object());  // called by a tester at the title
  if (!data.empty()) RefreshMap(data[0].As<std::shared_ptr<SecondMapConfig>>());
}

void UISecondMap::Show() {
  UIBase::Show();
  FlipService::Instance()->FadeScreenColorOut();
}

void UISecondMap::RefreshMap(const std::shared_ptr<SecondMapConfig>& config) {
  PATCHABLE(UISecondMap::RefreshMap, maybe(config));
  if (config) mapConfig = config;
  DestroyChildren(*content);
  sceneProxy->saveData->openData.OpenMapSecond(mapConfig->mapType);
  const std::size_t island = static_cast<std::size_t>(mapConfig->mapType) - 1;
  if (auto* map = object().Find<TextureWidget>("map"))
    map->texture = island < mapBgs.size() ? TextureService::Instance()->LoadTexture(mapBgs[island]) : nullptr;
  if (QVConfig::edittingSecondMap) {
    UIDragScrollView2::minsize = kMinEditScale;
    UIDragScrollView2::maxsize = kMaxEditScale;
  }
  for (const auto& node : mapConfig->all) NewNode(node->pos.V3(), node);
  for (const auto& node : mapConfig->all)
    for (const auto& mask : node->masks) NewMask(node, mask);
  for (const auto& node : mapConfig->all)
    for (const auto& line : node->lines)
      if (line->selfNode == node) ReSaveLine(line);
  LinkCells();
  Run(PlayerArrive());
  dragScrollView->DelayMoveMapCenterForce(playerIcon->position());
}

// --- Parts of the map

SecondMapNodeView* UISecondMap::NewNode(Vec3 place, std::shared_ptr<SecondMapNode> node) {
  PATCHABLE(UISecondMap::NewNode, place, maybe(node));
  if (!node) {
    node = std::make_shared<SecondMapNode>();
    node->id = data::FreeId(1, mapConfig->all, &SecondMapNode::id);
    mapConfig->all.push_back(node);
  }
  node->pos = SVector3(place);
  auto* view = Add<SecondMapNodeView>(*this, "SecondMapNode", content, place, node);
  if (view) RegisterAllEvent(view->object().GetOrAdd<UIInteractive>());
  return view;
}

SecondMapNodeMaskView* UISecondMap::NewMask(const std::shared_ptr<SecondMapNode>& node,
                                            std::shared_ptr<SecondMapNodeMask> mask) {
  PATCHABLE(UISecondMap::NewMask, node, maybe(mask));
  if (!mask) {
    mask = std::make_shared<SecondMapNodeMask>();
    mask->direction = SVector3::left();
    mask->scale = SVector3::one();
    mask->icoid = Random(0, static_cast<int>(cloudMasks.size()) - 1);
    node->masks.push_back(mask);
  }
  mask->Father = node;
  return Add<SecondMapNodeMaskView>(*this, "SecondMapNode-Mask", node->Obj, mask->pos.V3(), mask);
}

SecondMapLineView* UISecondMap::NewLine(Vec3 place, std::shared_ptr<SecondMapLine> line) {
  PATCHABLE(UISecondMap::NewLine, place, maybe(line));
  if (!line) line = std::make_shared<SecondMapLine>();
  return Add<SecondMapLineView>(*this, "SecondMapLine", content, place, line);
}

void UISecondMap::ReSaveLine(const std::shared_ptr<SecondMapLine>& line) {
  SecondMapLineView* view = line->hide ? nullptr : NewLine(line->selfNode->pos.V3(), line);
  if (!view) return;
  view->ShowPath();
  view->MoveLineLoop();
}

std::vector<SecondMapNodeView*> UISecondMap::allNode() const {
  return content->InChildren<SecondMapNodeView>(true);
}
std::vector<SecondMapNodeMaskView*> UISecondMap::allMask() const {
  return content->InChildren<SecondMapNodeMaskView>(true);
}
std::vector<SecondMapLineView*> UISecondMap::allLine() const {
  return content->InChildren<SecondMapLineView>(true);
}

// --- How far the player has come

std::shared_ptr<SecondMapNode> UISecondMap::GetCurrentNode() {
  return sceneProxy->saveData->GetSecondMapCurrentNode(mapConfig->mapType);
}

bool UISecondMap::CheckNodeLock(int nodeId) const {
  return sceneProxy->saveData->CheckSecondMapNodeLock(mapConfig->mapType, nodeId);
}

void UISecondMap::UnlockNode(int nodeId) {
  sceneProxy->saveData->UnlockSecondMapNode(mapConfig->mapType, nodeId);
}

bool UISecondMap::BeginsOnce(int nodeId) {
  auto& open = sceneProxy->saveData->secondMapDic[mapConfig->mapType];
  return open.UnlockNode(-nodeId);  // stored as negative ids among the open places
}

void UISecondMap::Record(const std::shared_ptr<SecondMapNode>& node) {
  sceneProxy->saveData->SetSecondMapCurrentNodeByNode(mapConfig->mapType, node->id);
}

Routine UISecondMap::PlayerArrive() {
  const auto current = GetCurrentNode();
  if (!current) co_return;
  SetIcon(current->pos.V3());
  co_await Seconds{kUnlockDelay};
  if (QVConfig::edittingSecondMap) co_return;
  std::vector around{current};
  if (current->Father) around.push_back(current->Father);
  data::Append(around, current->next);
  for (const auto& node : around)
    if (auto* view = node && node->Obj ? node->Obj->Get<SecondMapNodeView>() : nullptr) view->UnLock();
  LinkCells();
}

// --- Travelling

void UISecondMap::SetIcon(Vec3 place) {
  playerIcon->SetLocalPosition({place.x, place.y, playerIcon->localPosition().z});
}

void UISecondMap::MovePlayer(const std::shared_ptr<SecondMapNode>& target, bool direction, float delay) {
  const auto current = GetCurrentNode();
  const bool isNext = current && std::ranges::find(current->next, target) != current->next.end();
  std::shared_ptr<SecondMapLine> way;
  if (isNext || (current && current->Father == target)) {
    const auto& end = direction ? target : current;
    way = data::FindBy(end->lines, &SecondMapLine::lineToNode, end);
  }
  std::vector<Vec3> road;
  for (int i = 0; way && i < std::min(way->roadPosNum, static_cast<int>(way->roadPoss.size())); ++i)
    road.push_back(way->roadPoss[i].V3());
  if (!direction) std::ranges::reverse(road);
  if (road.empty())
    MovePlayerStraight(*target, delay);
  else
    Run(IEMovePlayer(std::move(road), delay));
  Record(target);
}

void UISecondMap::MovePlayerStraight(const SecondMapNode& node, float delay) {
  if (node.Obj) Run(IEMovePlayerStraight(node.Obj->localPosition(), delay));
}

// Each step covers a share of the remaining way.
Routine UISecondMap::IEMovePlayerStraight(Vec3 target, float delay) {
  co_await Seconds{delay};
  for (float time = 0; time <= playerMoveTime; time += FrameTime()) {
    SetIcon(Lerp(playerIcon->localPosition(), target, time / playerMoveTime));
    co_await NextFrame{};
  }
  SetIcon(target);
}

Routine UISecondMap::IEMovePlayer(std::vector<Vec3> road, float delay) {
  co_await Seconds{delay};
  const auto count = static_cast<double>(road.size());
  for (double time = 0; time <= kRoadSeconds; time += FrameTime()) {
    SetIcon(road[static_cast<std::size_t>(std::min(time * count, count - 1))]);
    co_await NextFrame{};
  }
}

// --- Keys, pads and pointers

void UISecondMap::LinkCells() {
  const auto current = GetCurrentNode(), first = FirstChoice(*mapConfig, current);
  std::vector<Ref<UIInteractive>> cells;
  for (SecondMapNodeView* view : allNode()) {
    auto* cell = view->object().Get<UIInteractive>();
    cell->defaultFocus = view->secondMapNode == first;
    const bool known = view->secondMapNode == current || !CheckNodeLock(view->secondMapNode->id);
    if (known) cells.emplace_back(cell);
    if (auto* target = cell->object().Get<PointerTarget>(); target && !QVConfig::edittingSecondMap)
      target->SetEnabled(known);  // places under clouds cannot be chosen
  }
  for (const auto& cell : cells) {
    cell->left = NeighbourOf(cells, *cell, {-1, 0});
    cell->right = NeighbourOf(cells, *cell, {1, 0});
    cell->up = NeighbourOf(cells, *cell, {0, 1});
    cell->down = NeighbourOf(cells, *cell, {0, -1});
  }
  InteractiveUIInit(cells, !QVConfig::IsTouchMode());
}

void UISecondMap::HandleKeys() {
  if (QVConfig::edittingSecondMap) return;
  const Ref<UIInteractive> before = nowUIInteractive;
  UIBase::HandleKeys();
  if (IsClosed()) return;
  if (nowUIInteractive && nowUIInteractive != before)
    dragScrollView->MoveMapToCameraCenter(nowUIInteractive->object().position());
  float zoom = HandleInput::GetRightStickV();
  if (zoom == 0) zoom = static_cast<float>(input::Held("C") - input::Held("Z"));
  if (zoom != 0) dragScrollView->ZoomByKeys(zoom * kZoomSpeed * World::Get().RealFrameTime());
}

void UISecondMap::Back() {}

void UISecondMap::Trigger(Object* obj) {
  PATCHABLE(UISecondMap::Trigger, obj);
  auto* node = obj->Get<SecondMapNodeView>();
  const bool chooses = CanBeAnswered() && !dragScrollView->IsPinched() && !QVConfig::edittingSecondMap;
  if (node && chooses) node->Click();
}

void UISecondMap::OnFocus(Object* obj, bool isFocus, bool pickOn) {
  Object* ring = obj && pickOn ? obj->Child("selected") : nullptr;
  if (ring && !QVConfig::edittingSecondMap) ring->SetActive(isFocus && !QVConfig::IsTouchMode());
}

}  // namespace QV
