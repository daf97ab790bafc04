#include "story/dialogue/bubble_dialog.h"

#include <algorithm>
#include <cmath>

#include "actors/role_character.h"
#include "app/host/game.h"
#include "data/enums/screens.h"
#include "data/text/localization_service.h"
#include "engine/animation/animator.h"
#include "engine/core/log.h"
#include "engine/core/world.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/sprite_renderer.h"
#include "engine/ui/label.h"
#include "framework/event_types.h"
#include "framework/helper/qv_helper.h"
#include "framework/helper/text.h"
#include "fx/scene_camera_mgr.h"
#include "screens/story/ui_dialog.h"
#include "story/dialogue/dialogue_mgr.h"
#include "story/dialogue/free_place.h"
#include "ui/hud/over_fight.h"
#include "ui/screen/ui_service.h"

namespace QV {

namespace {

constexpr float kScale = 0.04f;
constexpr float kUnvoicedSeconds = 2, kClosingSeconds = 0.5f;
constexpr int kOpenStatus = 1, kCloseStatus = 2;

// In the bubble's own units.
constexpr float kMaxRowWidth = 150;  // length of the longest row
constexpr Vec2 kMargin{7, 5};        // between the letters and the edge
constexpr float kOriginInset = 8;    // how far the bubble extends behind its origin
constexpr float kTail = 6;           // half the tail's width, and how far it hangs below the bubble
constexpr float kViewMargin = 0.2f;  // free margin at the sides of the view, in world units
constexpr int kFirstOrder = 962;     // sorting order of the first bubble's letters
constexpr int kOrdersPerBubble = 3;
// Share of the view's width. A speaker farther to the right has the bubble on the left, away from the missions.
constexpr float kRightSide = 0.55f;

std::vector<Ref<BubbleDialog>> openBubbles;  // all enabled bubbles

std::string SizeFor(std::size_t letters) {
  return letters > 10 ? "20" : letters > 5 ? "10" : letters > 1 ? "5" : "1";
}

// True while the character's words stand in the dialogue box.
bool IsInTalk(const RoleCharacter* role) {
  if (!role || !UIService::IsDialogOpen) return false;
  const auto* talk = dynamic_cast<UIDialog*>(UIService::Instance()->GetUIBaseByName(UIName::UIDialog));
  return talk && talk->Involves(role->CharacterId());
}

// Breaks a text longer than a row into as few rows of similar length as possible.
void WrapEvenly(Label& label) {
  label.fit = TextFit::Free;
  const float length = label.Width(), height = label.Height();
  if (length <= kMaxRowWidth) return;
  label.fit = TextFit::Wrapped;
  for (float rows = std::ceil(length / kMaxRowWidth);; ++rows)
    for (float width = length / rows; width <= kMaxRowWidth; width += label.fontSize / 2) {
      label.SetWidth(width);
      if (label.Height() < height * (rows + 0.5f)) return;
    }
}

}  // namespace

void BubbleDialog::Init(RoleCharacter* role) {
  roleCharacter = role;
  // Cancels the head's scale: the bubble has the same size for every speaker, and is never mirrored.
  const Vec3 head = object().parent() ? object().parent()->scale() : Vec3{1, 1, 1};
  object().SetLocalScale({kScale / head.x, kScale / head.y, kScale});
}

void BubbleDialog::Show(const std::shared_ptr<MurmurInfo>& murmur, BubbleDialogType type) {
  const AudioSource* voice = GameFacade::GetDialogueMgr()->PlayDialog(murmur->dubName);
  const float seconds = voice && voice->clip ? voice->clip->length() : kUnvoicedSeconds;
  if (murmur->characterExpress != 0 && roleCharacter && QVHelper::IsTimeSoul(roleCharacter->CharacterId())) {
    Log("迪鲁立绘自语");
    Notify(QVEventType::CV_MURMUR, murmur, seconds);
    return Destroy(&object());  // her portrait shows the line
  }
  // A new line closes the speaker's earlier bubbles.
  if (const Object* head = object().parent())
    for (Object* other : std::vector(head->children()))
      if (other != &object() && other->Get<BubbleDialog>()) other->SetActive(false);
  object().SetActive(true);
  Run(IEShow(murmur, type, seconds));
}

Routine BubbleDialog::IEShow(std::shared_ptr<MurmurInfo> murmur, BubbleDialogType type, float seconds) {
  const std::string text = LocalizationService::Instance()->Translate(murmur->content);
  shown_ = object().Find(nameOf(type) + SizeFor(Utf16(text).size()));
  Ref<Animator> animator = shown_ ? shown_->Get<Animator>() : nullptr;
  Write(text);
  if (animator) animator->SetInt("status", kOpenStatus);
  co_await Seconds{seconds};
  if (animator) animator->SetInt("status", kCloseStatus);
  co_await Seconds{kClosingSeconds};
  object().SetActive(false);
}

void BubbleDialog::Write(const std::string& text) {
  auto* label = shown_ ? shown_->Find<Label>("text") : nullptr;
  back_ = shown_ ? shown_->Find<SpriteRenderer>("back") : nullptr;
  if (!label || !back_) return;
  isLeft_.reset();
  ComeToFront();
  label->text = text;
  label->grows = shown_;
  WrapEvenly(*label);
  back_->size = label->Size() + kMargin * 2;
  const Vec2 middle{back_->size.x / 2 - kOriginInset, back_->size.y / 2};
  back_->object().SetLocalPosition(middle);
  label->object().SetLocalPosition(middle);
  PointTail(0);
}

// Puts a new bubble in front of the open ones, so that their letters never mix.
void BubbleDialog::ComeToFront() {
  order_ = 0;
  for (const Ref<BubbleDialog>& other : openBubbles)
    if (other && other != this && other->back_) order_ = std::max(order_, other->order_ + 1);
  const int order = kFirstOrder + order_ * kOrdersPerBubble;
  if (auto* panel = object().Get<Panel>()) panel->depth = order;
  if (!shown_) return;
  for (auto* part : shown_->InChildren<SpriteRenderer>(true))
    part->sortingOrder = order - (part == back_.get() ? 2 : 1);
}

Rect BubbleDialog::Area() const {
  if (!shown_ || !back_) return {};  // nothing is said yet
  const Vec2 corner = shown_->localPosition().XY() + Vec2{-kOriginInset, -kTail};
  const Vec3 from = object().ToWorld(corner), to = object().ToWorld(corner + back_->size + Vec2{0, kTail});
  return {from.x, from.y, to.x - from.x, to.y - from.y};
}

// Areas that the bubble must not overlap: older bubbles, and parts of screens that cover the room.
std::vector<Rect> BubbleDialog::Obstacles(const Camera& camera) const {
  std::vector<Rect> all;
  for (const Ref<BubbleDialog>& other : openBubbles)
    if (other && other != this && other->back_ && other->order_ < order_) all.push_back(other->Area());
  const auto screens = OverFight::Areas(camera, object().position().z);
  all.insert(all.end(), screens.begin(), screens.end());
  return all;
}

// The tail stays with the speaker when the bubble moves aside.
void BubbleDialog::PointTail(float aside) {
  Object* tail = shown_->Find("tail");
  if (!tail) return;
  const float last = back_->size.x - kOriginInset - kTail / 2;
  const bool turned = aside > back_->size.x / 2;
  const float place = std::clamp(aside - kTail, -kTail, last);
  tail->SetLocalPosition({place, tail->localPosition().y, 0});
  tail->SetLocalScale({turned ? -1.0f : 1.0f, 1, 1});
}

// While the speaker is out of view, the bubble stays at his head.
void BubbleDialog::OnLateUpdate() {
  if (!object().parent()) return;
  if (IsInTalk(roleCharacter.get())) return object().SetActive(false);
  const Vec3 head = object().parent()->position();
  object().SetPosition(head + defaultPos);
  const SceneCameraMgr* cameras = GameFacade::GetCameraMgr();
  if (!cameras || !cameras->mainCamera || !back_ || !cameras->IsInView(head)) return;

  const Camera& camera = *cameras->mainCamera;
  const Vec3 place = object().position();
  if (!isLeft_) isLeft_ = camera.WorldToViewport(head).x > kRightSide;
  if (*isLeft_) object().SetPosition(place - Vec3{(back_->size.x + kOriginInset) * kScale, 0, 0});
  const float distance = camera.WorldToViewport(object().position()).z;
  const Vec3 least = camera.ViewportToWorld({0, 0, distance}),
             most = camera.ViewportToWorld({1, 1, distance});
  const Rect view{least.x + kViewMargin, least.y + kViewMargin, most.x - least.x - 2 * kViewMargin,
                  most.y - least.y - 2 * kViewMargin};
  const Rect area = Area();
  const Vec2 free = FreePlace(area, view, head.x, Obstacles(camera));
  object().SetPosition(object().position() + Vec3{free.x - area.x, free.y - area.y, 0});
  PointTail((place.x - object().position().x) / kScale);
}

void BubbleDialog::OnEnable() { openBubbles.push_back(this); }

// Deactivated as well: a speaker removed in the middle of a line returns without the bubble.
void BubbleDialog::OnDisable() {
  std::erase_if(openBubbles, [this](const auto& one) { return !one || one == this; });
  object().SetActive(false);
}

}  // namespace QV
