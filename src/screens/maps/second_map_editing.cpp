// The editor of island maps, active while QVConfig::edittingSecondMap is on. It changes maps in memory only.
#include "data/config/qv_config.h"
#include "data/lookup.h"
#include "engine/core/log.h"
#include "engine/core/world.h"
#include "engine/graphics/screen.h"
#include "engine/input/input.h"
#include "engine/math/rounded.h"
#include "engine/ui/gui.h"
#include "engine/ui/screen_root.h"
#include "screens/maps/ui_second_map.h"
#include "ui/screen/ui_service.h"

namespace QV {

namespace {

constexpr int kDrawnDepth = 42;
constexpr float kMinCloudScale = 0.1f, kMaxCloudScale = 5;

// Returns the first finger or the left mouse button. In touch mode null while no finger is down.
const input::Pointer* DrawingPointer() {
  const auto touches = input::Touches();
  if (!touches.empty()) return &touches.front();
  return QVConfig::IsTouchMode() ? nullptr : &input::Pointers().front();
}

Vec3 PlaceUnder(const input::Pointer& pointer) {
  const ScreenRoot* root = ScreenRoot::Get();
  return root ? root->FromPixel(pointer.position) : Vec3{};
}

bool ChoosePicture(int& number, std::size_t count) {
  float chosen = static_cast<float>(number);
  if (!gui::Slide("贴图", chosen, 0, static_cast<float>(count) - 1)) return false;
  return std::exchange(number, Rounded(chosen)) != number;
}

// Returns the points without those closer than `least` to the last one kept.
std::vector<Vec3> Thinned(const std::vector<Vec3>& points, float least) {
  if (points.size() < 3) return points;
  std::vector<Vec3> kept{points.front()};
  for (const Vec3& point : points)
    if (Distance(point, kept.back()) >= least) kept.push_back(point);
  return kept;
}

}  // namespace

// --- Selecting and moving

void SecondMapView::HoverBtn() {
  if (!isSelect) mpos = pointers::Current().pixel;
  ishover = true;
  if (selected) selected->SetActive(true);
}

void SecondMapView::OverBtn() {
  ishover = false;
  if (selected) selected->SetActive(false);
}

void SecondMapView::OnRelease() {
  if (std::exchange(uiSecondMap->isLine, false) || uiSecondMap->HasSelected()) return;
  mpos = pointers::Current().pixel;
  AllowShowPlane();
}

void SecondMapView::AllowShowPlane() {
  uiSecondMap->HideOtherPlane();
  isSelect = true;
}

void SecondMapView::CloseGUI() { isSelect = false; }

void SecondMapView::OnDrag() {
  if (!isMovable_ || uiSecondMap->HasSelected() || !Enable()) return;
  Moved(false);
  object().SetPosition(object().position() + pointers::Current().moved);
}

void SecondMapView::OnDragEnd() {
  if (!isMovable_ || !Enable()) return;
  Moved(true);
  CloseGUI();
}

void SecondMapView::Moved(bool finished) {}

std::string SecondMapView::Info() const { return ""; }

void SecondMapView::OnGui() {
  if (!QVConfig::edittingSecondMap || !uiSecondMap) return;
  const Vec2 screen = ScreenSize();
  if (isSelect) {
    const Vec2 size = windowSize_;
    const float x = mpos.x + size.x > screen.x ? mpos.x - size.x : mpos.x;
    const float y = screen.y - (mpos.y < size.y ? mpos.y + size.y : mpos.y);
    const gui::Window window(object().name, {x, std::max(y, 0.0f)}, size);
    ShowPlane();
  } else if (ishover && !Info().empty() && !uiSecondMap->HasSelected()) {
    const Vec2 now = input::MousePosition();
    const gui::Window window("信息", {now.x - 180, screen.y - now.y - 160}, {300, 130});
    gui::Text(Info());
  }
}

// --- A place

std::string SecondMapNodeView::Info() const {
  const SecondMapNode& node = *secondMapNode;
  return "后续关卡数 : " + std::to_string(node.next.size()) +
         "\n路线数 : " + std::to_string(node.lines.size()) +
         "\n遮罩数 : " + std::to_string(node.masks.size());
}

void SecondMapNodeView::ShowPlane() {
  const std::shared_ptr<SecondMapNode> node = secondMapNode;
  gui::Input("场景ID", node->mapIdStr);
  gui::Input("名称", node->name);
  if (ChoosePicture(node->icoid, uiSecondMap->NodeIcos.size())) ShowIcon();
  gui::Input("条件", node->unLockCondition);
  gui::Input("演出", node->triggerMovie);
  if (gui::Button("下一关")) BeginLine();
  if (gui::Button("设置为默认起始点")) {
    uiSecondMap->mapConfig->SetStartNode(*node);
    uiSecondMap->MovePlayerStraight(*node, 0);
  }
  if (gui::Button("解锁")) Click();
  if (gui::Button("增加遮罩")) uiSecondMap->NewMask(node);
  if (gui::Button("删除")) return uiSecondMap->DeleteNode(node);
  if (gui::Button("关闭X")) CloseGUI();
}

void SecondMapNodeView::Moved(bool finished) {
  if (finished) secondMapNode->pos = SVector3(object().localPosition());
  for (const auto& way : secondMapNode->lines)
    if (auto* view = way->Obj ? way->Obj->Get<SecondMapLineView>() : nullptr) view->MoveLineLoop();
}

// --- A new way, from this place to the one that is pressed next

void SecondMapNodeView::BeginLine() {
  CloseGUI();
  line = uiSecondMap->NewLine(object().localPosition());
  uiSecondMap->isLine = true;
}

void SecondMapNodeView::OnUpdate() {
  const input::Pointer* pointer = DrawingPointer();
  if (!line || !Enable() || !pointer) return;
  line->MoveLine(object().position(), PlaceUnder(*pointer));
  if (!pointer->pressed) return;
  const Ref<SecondMapLineView> drawn = std::exchange(line, nullptr);
  const SecondMapNodeView* target = nullptr;
  for (const PointerTarget* under : pointers::At(pointer->position))
    if (!target) target = under->object().InParents<SecondMapNodeView>();
  const auto way = drawn->secondMapLine;
  if (const char* fault = SaveLine(target)) {
    LogError(fault);
    uiSecondMap->isLine = false;
    return Destroy(&drawn->object());
  }
  const auto& end = target->secondMapNode;
  way->selfNode = secondMapNode;
  way->lineToNode = end;
  way->scale = SVector3::one();
  secondMapNode->next.push_back(end);
  secondMapNode->lines.push_back(way);
  end->lines.push_back(way);
  end->Father = secondMapNode;
  drawn->MoveLineLoop();
  drawn->ShowPath();
}

const char* SecondMapNodeView::SaveLine(const SecondMapNodeView* target) {
  const auto leads = [](const SecondMapNode& from, const std::shared_ptr<SecondMapNode>& to) {
    return std::ranges::find(from.next, to) != from.next.end();
  };
  if (!target) return "未指定对象";
  if (target == this) return "对象不能是自己";
  if (leads(*secondMapNode, target->secondMapNode)) return "对象已存在";
  if (leads(*target->secondMapNode, secondMapNode)) return "与对象不能构建相反的关系";
  return nullptr;
}

// --- A cloud

std::string SecondMapNodeMaskView::Info() const {
  return "遮罩信息\n编号：" + std::to_string(secondMapNodeMask->id) +
         "\n所属关卡 : " + std::to_string(secondMapNodeMask->Father->id);
}

void SecondMapNodeMaskView::ShowPlane() {
  const std::shared_ptr<SecondMapNodeMask> mask = secondMapNodeMask;
  gui::Text("编辑遮罩 " + std::to_string(mask->id));
  gui::SameLine();
  if (gui::Button("x")) return CloseGUI();
  bool changed = ChoosePicture(mask->icoid, uiSecondMap->cloudMasks.size());
  if (gui::Slide("尺寸", mask->scale.x, kMinCloudScale, kMaxCloudScale)) {
    mask->scale = SVector3(mask->scale.x);
    changed = true;
  }
  if (changed) ShowCloud();
  if (gui::Button("删除")) uiSecondMap->DeleteMask(mask);
}

void SecondMapNodeMaskView::Moved(bool finished) {
  if (finished) secondMapNodeMask->pos = SVector3(object().localPosition());
}

// --- A way

void SecondMapLineView::ShowPlane() {
  const std::shared_ptr<SecondMapLine> way = secondMapLine;
  gui::Text("编辑路线");
  gui::SameLine();
  if (gui::Button("x")) return CloseGUI();
  if (ChoosePicture(way->icoid, uiSecondMap->LineIcos.size())) ShowPath();
  gui::Toggle("是否隐藏贴图", way->hide);
  if (gui::Button("路径录入")) BeginDraw();
  if (!gui::Button("删除")) return;
  uiSecondMap->ClearLine(way);
}

void SecondMapLineView::ChangeUIAlpha(float alpha) {
  uItexture->SetEnabled(alpha >= 0.01f);
  uItexture->color.a = alpha;
}

void SecondMapLineView::ChangePathAlpha(float alpha) { pathtexture->color.a = alpha; }

void SecondMapLineView::BeginDraw() {
  oldalpha = std::exchange(pathtexture->color.a, 1);
  oldDepth = std::exchange(pathtexture->depth, kDrawnDepth);
  bg->SetActive(true);
  bg->SetRotation({});
  Object& path = pathtexture->object();
  path.SetLocalPosition({});
  path.SetLocalRotation({});
  path.SetLocalScale({1, 1, 1});
  uiSecondMap->dragScrollView->MoveMapToCameraCenter(path.position());
  uiSecondMap->BeginDraw(*this);
  CloseGUI();
  Log("路径录入");
}

void SecondMapLineView::RecoverSetting() {
  ChangePathAlpha(oldalpha);
  pathtexture->depth = oldDepth;
  bg->SetActive(false);
}

void SecondMapLineView::ShowLinePoint(bool flag) {
  if (flag) return uiSecondMap->ReLoadLine(*secondMapLine->selfNode);
  DestroyChildren(*points);
}

// --- Deleting. Links to the deleted part are removed, too.

void UISecondMap::DeleteMask(std::shared_ptr<SecondMapNodeMask> mask) {
  std::erase(mask->Father->masks, mask);
  mask->Father = nullptr;
  Destroy(mask->Obj.get());
}

void UISecondMap::ClearLine(std::shared_ptr<SecondMapLine> line) {
  const auto from = line->selfNode, to = line->lineToNode;
  std::erase(from->lines, line);
  std::erase(to->lines, line);
  std::erase(from->next, to);
  if (to->Father == from) to->Father = nullptr;
  Destroy(line->Obj.get());
}

void UISecondMap::DeleteNode(std::shared_ptr<SecondMapNode> node) {
  while (!node->lines.empty()) ClearLine(node->lines.back());
  while (!node->masks.empty()) DeleteMask(node->masks.back());
  std::erase(mapConfig->all, node);
  Destroy(node->Obj.get());
}

// --- Drawing a road

void UISecondMap::BeginDraw(SecondMapLineView& way) {
  DrawMode = true;
  drawModeClose_ = false;
  drawn_ = &way;
}

// The first release belongs to the click that began the drawing; the next one ends the road.
void UISecondMap::OnUpdate() {
  UIBase::OnUpdate();
  const input::Pointer* pointer = DrawingPointer();
  if (!DrawMode || !pointer) return;
  if (pointer->pressed) {
    if (stroke_) Destroy(&stroke_->object());
    Object* made = UIService::Instance()->CreatePart("SecondMapStroke", &object());
    stroke_ = made ? made->Get<LineRenderer>() : nullptr;
  }
  if (stroke_ && pointer->held) stroke_->points.push_back(PlaceUnder(*pointer));
  if (!pointer->released) return;
  if (drawModeClose_) FinishRoad();
  drawModeClose_ = true;
}

// Makes the stroke the road: turns, moves and scales it so that it leads from the first place to the second. The
// painted way is moved with it.
void UISecondMap::FinishRoad() {
  DrawMode = false;
  const Ref<LineRenderer> stroke = std::exchange(stroke_, nullptr);
  if (!stroke || stroke->points.empty() || !drawn_) return;
  const std::vector<Vec3> points = Thinned(stroke->points, youhuayuzhi);
  Log("优化前：" + std::to_string(stroke->points.size()));
  Log("优化后：" + std::to_string(points.size()));
  Destroy(&stroke->object());
  drawn_->RecoverSetting();
  SecondMapLine& way = *drawn_->secondMapLine;
  const Vec3 first = content->ToLocal(points.front()), last = content->ToLocal(points.back());
  const Vec3 from = way.selfNode->pos.V3(), to = way.lineToNode->pos.V3();
  const float length = Distance(first.XY(), last.XY());
  if (length < 1) {
    LogError("路径的起点和终点不能相同");
    return drawn_->ShowPath();
  }
  const float size = Distance(from.XY(), to.XY()) / length;
  const float degrees = SignedAngle((last - first).XY(), (to - from).XY());
  const Quat turn = Quat::AboutZ(degrees);
  const auto fit = [&](Vec3 place) { return from + turn * (place - first) * size; };

  way.roadPosNum = static_cast<int>(points.size());
  way.roadPoss.clear();
  for (const Vec3& point : points) way.roadPoss.emplace_back(fit(content->ToLocal(point)));
  Object& path = drawn_->pathtexture->object();
  path.SetPosition(content->ToWorld(fit(content->ToLocal(path.position()))));
  way.pos = SVector3(path.localPosition());
  way.scale = SVector3(size, size, 1);
  way.rotation = SVector3(0, 0, degrees);
  drawn_->ShowPath();
  ReLoadLine(*way.selfNode);
}

void UISecondMap::ReLoadLine(const SecondMapNode& node) {
  for (SecondMapLineView* view : allLine()) {
    const SecondMapLine& way = *view->secondMapLine;
    if (way.selfNode.get() != &node) continue;
    view->ShowLinePoint(false);
    for (int i = 0; i < way.roadPosNum; ++i)
      if (Object* mark = UIService::Instance()->CreatePart("SecondMapPoint", view->points.get()))
        mark->SetPosition(content->ToWorld(way.roadPoss[i].V3()));
  }
}

// --- Display

void UISecondMap::DisplayLinePoint(bool flag) {
  for (SecondMapLineView* view : allLine()) view->ShowLinePoint(flag);
}

void UISecondMap::SwitchLineStyle(int value) {
  if (value != -1) showUILine = value;
  if (showUILine > 1) showUILine = 0;
  for (SecondMapLineView* view : allLine()) {
    view->ChangeUIAlpha(static_cast<float>(showUILine));
    view->ChangePathAlpha(static_cast<float>(1 - showUILine));
  }
  ++showUILine;
}

void UISecondMap::ShowOrHideMask() {
  constexpr float kOpacities[] = {0, 0.35f, 1};
  if (showMask > 2) showMask = 0;
  for (SecondMapNodeMaskView* view : allMask()) view->ShowAlways(kOpacities[showMask]);
  ++showMask;
}

bool UISecondMap::HasSelected() const {
  return std::ranges::any_of(content->InChildren<SecondMapView>(true), &SecondMapView::isSelect);
}

void UISecondMap::HideOtherPlane() {
  for (SecondMapView* view : content->InChildren<SecondMapView>(true)) view->CloseGUI();
}

bool UISecondMap::IsMoved(const PointerTarget* target) const {
  return QVConfig::edittingSecondMap && target && target->object().InParents<SecondMapView>();
}

// Tools for the whole map.
void UISecondMap::OnGui() {
  if (!QVConfig::edittingSecondMap || !mapConfig) return;
  const gui::Window window("小岛地图", {10, 10}, {220, 230});
  if (gui::Button("新关卡") && ScreenRoot::Get())
    NewNode(content->ToLocal(ScreenRoot::Get()->object().position()));
  if (gui::Button("路线样式")) SwitchLineStyle();
  if (gui::Button("遮罩显示")) ShowOrHideMask();
  if (gui::Button("显示路径点")) DisplayLinePoint(true);
  if (gui::Button("隐藏路径点")) DisplayLinePoint(false);
}

}  // namespace QV
