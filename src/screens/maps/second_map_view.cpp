/*
 * Binds the parts of an island map to their records and runs them in play: walking to a clicked
 * place, starting its script, and lifting clouds. Each Init calls Begin first, since the later
 * steps use the screen it stores, then puts its own object into the record's Obj, through which
 * places, clouds and ways find one another's views. A click runs from Click through the BeClick
 * routine to PlayEvent. Two flags guard this path: clickFlag belongs to one place, while
 * isTravelling lives on the screen and blocks all places during a walk.
 */
#include "screens/maps/second_map_view.h"

#include "data/config/qv_config.h"
#include "data/enums/players.h"
#include "engine/core/log.h"
#include "engine/core/random.h"
#include "engine/core/world.h"
#include "framework/helper/text.h"
#include "screens/maps/ui_second_map.h"
#include "story/host/event_mgr.h"
#include "story/world/scene_proxy.h"
#include "ui/screen/ui_service.h"

namespace QV {

namespace {

constexpr float kCloudDelay = 1;  // second
constexpr float kStartDelay = 0.2f, kNeighbourSeconds = 2, kOtherSeconds = 1;
constexpr float kEditedCloudAlpha = 0.5f;  // opacity
constexpr float kBarGap = 20, kSignMargin = 90;

// An index outside the list gives null. Callers then keep the picture they already show, so a bad
// icoid in a record does no harm.
template <class T>
std::shared_ptr<T> At(const std::vector<std::shared_ptr<T>>& list, int index) {
  return index >= 0 && index < static_cast<int>(list.size()) ? list[index] : nullptr;
}

// Null counts as not contained, even if the list holds a null entry.
template <class T>
bool Contains(const std::vector<std::shared_ptr<T>>& list, const std::shared_ptr<T>& one) {
  return one && std::ranges::find(list, one) != list.end();
}

}  // namespace

// In play, only places can be clicked, not clouds and ways.
void SecondMapView::Begin(UISecondMap& screen, Vec2 window, bool isMovable) {
  windowSize_ = window;
  isMovable_ = isMovable;
  uiSecondMap = &screen;
  selected = object().Child("selected");
  const bool edits = QVConfig::edittingSecondMap;
  auto* target = object().Get<PointerTarget>();
  // The cast sees the real class because Begin is called from Init, not from a constructor. Places
  // stay clickable in both modes.
  if (target) target->SetEnabled(edits || dynamic_cast<SecondMapNodeView*>(this));
  if (!edits) return;
  Listen(this, PointerEvent::HoverOver, &SecondMapView::HoverBtn);
  Listen(this, PointerEvent::HoverOut, &SecondMapView::OverBtn);
  Listen(this, PointerEvent::Release, &SecondMapView::OnRelease);
  Listen(this, PointerEvent::Drag, &SecondMapView::OnDrag);
  Listen(this, PointerEvent::DragEnd, &SecondMapView::OnDragEnd);
}

bool SecondMapView::Enable() const { return !(uiSecondMap && uiSecondMap->DrawMode); }

// --- A place

void SecondMapNodeView::Init(UISecondMap& screen, const std::shared_ptr<SecondMapNode>& node) {
  Begin(screen, {400, 450});
  secondMapNode = node;
  node->Obj = &object();
  ShowIcon();
  name->text = Say(node->name);
  // The sign only ever grows: a name 200 units wide needs at least 290, and a sign that is already
  // wider keeps its size. The text must be set before this, as its width is measured here. The
  // click area is then widened to match the sign.
  sign->SetWidth(std::max(sign->Size().x, name->Size().x + kSignMargin));
  if (auto* target = object().Get<PointerTarget>()) target->size.x = std::max(target->size.x, sign->Size().x);
  sign->object().SetActive(QVConfig::edittingSecondMap || !screen.CheckNodeLock(node->id));
  if (auto* plate = object().Get<Widget>()) plate->SetEnabled(QVConfig::edittingSecondMap);
}

void SecondMapNodeView::ShowIcon() {
  if (const auto icon = At(uiSecondMap->NodeIcos, secondMapNode->icoid)) nodetexture->texture = icon;
}

void SecondMapNodeView::UnLock() {
  // The map is centred even if the place is already unlocked; only the clouds and the unlocking
  // depend on the lock.
  uiSecondMap->dragScrollView->MoveMapToCameraCenter(object().position());
  if (!uiSecondMap->CheckNodeLock(secondMapNode->id)) return;
  for (const auto& mask : secondMapNode->masks)
    if (auto* cloud = mask->Obj ? mask->Obj->Get<SecondMapNodeMaskView>() : nullptr)
      cloud->Dissipation(kCloudDelay);
  uiSecondMap->UnlockNode(secondMapNode->id);
  sign->object().SetActive(true);
}

void SecondMapNodeView::Click() {
  const EventMgr* events = GameFacade::GetEventMgr();
  // The exchange stands last so that isTravelling is set only when the other checks have passed.
  // Placed earlier, a refused click would leave it set and block every place.
  if (clickFlag || !events || events->IsRun() || std::exchange(uiSecondMap->isTravelling, true)) return;
  clickFlag = true;
  Run(BeClick());
}

Routine SecondMapNodeView::BeClick() {
  // Both flags were set in Click, so this early exit must clear both, or no place could be clicked
  // again.
  if (uiSecondMap->CheckNodeLock(secondMapNode->id)) {
    LogError("节点未解锁");
    clickFlag = uiSecondMap->isTravelling = false;
    co_return;
  }
  const auto current = uiSecondMap->GetCurrentNode();
  // Ways are stored in one direction, in next. Walking back means that this place leads to the
  // current one. Without a current place both values are false, and the shorter wait applies.
  const bool backward = Contains(secondMapNode->next, current);
  const bool forward = current && Contains(current->next, secondMapNode);
  uiSecondMap->MovePlayer(secondMapNode, !backward, kStartDelay);
  co_await Seconds{backward || forward ? kNeighbourSeconds : kOtherSeconds};
  uiSecondMap->isTravelling = false;
  clickFlag = PlayEvent();  // false: the player may choose the place again
}

// Returns false when there is no script, or when its condition does not hold.
bool SecondMapNodeView::PlayEvent() {
  const bool hasCondition = !secondMapNode->unLockCondition.empty();
  if (hasCondition && !CheckCondition()) return false;
  Log(hasCondition ? "大地图播放条件演出" : "大地图直接播放演出");
  std::string movie = secondMapNode->triggerMovie;
  EventMgr* events = GameFacade::GetEventMgr();
  // Checked again although Click did so, because a script may have started during the wait.
  if (movie.empty() || !events || events->IsRun()) return false;  // the script of another place runs
  constexpr std::string_view kOnce = "一次", kAgain = "循环";
  // With a condition the script's text is left as it is. Otherwise the first "once" mark becomes
  // the "repeat" mark when BeginsOnce denies a first run.
  const std::size_t at = hasCondition ? movie.npos : movie.find(kOnce);
  if (at != movie.npos && !uiSecondMap->BeginsOnce(secondMapNode->id))
    movie.replace(at, kOnce.size(), kAgain);
  events->PlayMovie(movie);
  return true;
}

// The attribute must be greater than the number: with "5", a value of 5 fails and 6 passes. Text
// that is not a number is logged and counts as not fulfilled.
bool SecondMapNodeView::CheckCondition() const {
  const auto least = ParseNumber<int>(secondMapNode->unLockCondition);
  if (!least) LogError("节点条件不是数字：" + secondMapNode->unLockCondition);
  return least && *least < SceneProxy::Get()->GetStyleAttribute(EAttributeType::感知);
}

// --- A cloud

void SecondMapNodeMaskView::Init(UISecondMap& screen, const std::shared_ptr<SecondMapNodeMask>& mask) {
  Begin(screen, {400, 300});
  secondMapNodeMask = mask;
  mask->Obj = &object();
  ShowCloud();
  const bool edits = QVConfig::edittingSecondMap;
  ShowPart(&object(), "visio", edits);
  // Half transparent while editing; in play, opaque over a locked place and invisible over an
  // unlocked one.
  ShowAlways(edits ? kEditedCloudAlpha : screen.CheckNodeLock(mask->Father->id) ? 1 : 0);
}

void SecondMapNodeMaskView::ShowCloud() {
  cloudObj->SetLocalScale(secondMapNodeMask->scale.V3());
  if (const auto picture = At(uiSecondMap->cloudMasks, secondMapNodeMask->icoid))
    cloudTexture->texture = picture;
}

void SecondMapNodeMaskView::ShowAlways(float alpha) {
  cloudTexture->color.a = alpha;
  cloudObj->SetLocalPosition({});
}

void SecondMapNodeMaskView::Dissipation(float delay) { Run(IEDissipation(delay)); }

Routine SecondMapNodeMaskView::IEDissipation(float delay) {
  co_await Seconds{delay};
  co_await Seconds{Random(0.0f, dissipationDelayTimeMax)};
  const float seconds =
      dissipationTimeFix > 0 ? dissipationTimeFix : Random(dissipationTimeRangeMin, dissipationTimeRangeMax);
  // Drawn once before the loop, so a cloud keeps its direction and speed while it fades.
  const Vec3 step =
      secondMapNodeMask->direction.V3() * Random(dissipationSpeedRangeMin, dissipationSpeedRangeMax);
  // Opacity falls in a straight line: with 1.6 seconds, it is 0.75 after 0.4 seconds. If the
  // duration is 0, the loop is skipped and nothing is divided by it.
  for (float time = 0; time < seconds; time += FrameTime()) {
    cloudObj->SetLocalPosition(cloudObj->localPosition() + step);
    cloudTexture->color.a = 1 - time / seconds;
    co_await NextFrame{};
  }
  // The loop ends without drawing the moment when time reaches the full duration, so the last
  // trace of opacity is removed here.
  cloudTexture->color.a = 0;
}

// --- A way

void SecondMapLineView::Init(UISecondMap& screen, const std::shared_ptr<SecondMapLine>& line) {
  Begin(screen, {400, 240}, false);
  secondMapLine = line;
  line->Obj = &object();
  uItexture->SetEnabled(QVConfig::edittingSecondMap);
}

void SecondMapLineView::ShowPath() {
  if (const auto picture = At(uiSecondMap->LineIcos, secondMapLine->icoid)) {
    pathtexture->texture = picture;
    pathtexture->SetNaturalSize();
  }
  Object& path = pathtexture->object();
  path.SetLocalPosition(secondMapLine->pos.V3());
  path.SetLocalRotation(Quat::Euler(secondMapLine->rotation.V3()));
  path.SetLocalScale(secondMapLine->scale.V3());
}

// Both ends are converted to the parent's space, since local position and rotation refer to it.
// From (0, 0) to (300, 400) the length is 500, so the bar is 480 wide.
void SecondMapLineView::MoveLine(Vec3 start, Vec3 end) {
  const Object& space = *object().parent();
  const Vec3 from = space.ToLocal(start), way = space.ToLocal(end) - from;
  object().SetLocalPosition({from.x, from.y, 0});
  object().SetLocalRotation(Quat::AboutZ(AngleOf(way.XY())));
  uItexture->SetWidth(std::trunc(way.XY().Length() - kBarGap));
}

// Does nothing until both places have their objects, so the places' Init must come first.
void SecondMapLineView::MoveLineLoop() {
  const auto &from = secondMapLine->selfNode, &to = secondMapLine->lineToNode;
  if (from && to && from->Obj && to->Obj) MoveLine(from->Obj->position(), to->Obj->position());
}

}  // namespace QV
