#include "demo/tavern.h"

#include "app/input/input_service.h"
#include "app/scenes/scene_loader.h"
#include "data/enums/screens.h"
#include "engine/core/patch.h"
#include "engine/core/world.h"
#include "engine/graphics/renderer.h"
#include "engine/physics/collider.h"
#include "engine/ui/pointer.h"
#include "engine/ui/tween.h"
#include "ui/screen/ui_service.h"

namespace demo {

namespace {

constexpr int kStand = 1, kRun = 3;  // values of "EMotion"
constexpr float kOrderPerUnit = 10;  // sorting orders per unit up the room
constexpr float kFollowSpeed = 4;    // share of the remaining distance, per second
constexpr float kBoardFadeSeconds = 0.2f;

Vec2 WantedMove() {
  const Vec2 move{QV::InputService::GetMoveH(), QV::InputService::GetMoveV()};
  return move.Length() > 1 ? move.Normalized() : move;
}

}  // namespace

void Entrance::OnCreate() {
  object().GetOrAdd<PointerTarget>()->On(PointerEvent::Click).Add([this] {
    QV::UIService::Instance()->DestroyLastUI(QV::UIFormMode::InScene);
    QV::SceneLoader::Get()->ChangeScene(std::make_shared<QV::ISceneState>(scene));
  });
}

void Walker::OnCreate() {
  for (Renderer* part : object().InChildren<Renderer>(true)) parts_.emplace_back(part, part->sortingOrder);
  size_ = object().localScale().y;
}

void Walker::OnFixedUpdate() {
  const Vec2 move = WantedMove();
  object().Get<Body>()->velocity = move * speed;
  object().Get<Animator>()->SetInt("EMotion", move == Vec2{} ? kStand : kRun);
  if (move.x != 0) object().SetLocalScale({move.x < 0 ? size_ : -size_, size_, 1});  // drawn facing left
}

void Walker::OnLateUpdate() {
  const int order = -static_cast<int>(object().position().y * kOrderPerUnit);
  for (const auto& [part, own] : parts_)
    if (part) part->sortingOrder = order + own;
}

void Walker::Footstep() {
  PATCHABLE(Walker::Footstep);
  object().Get<AudioSource>()->Play();
}

void Follower::OnLateUpdate() {
  if (!target) return;
  const auto* camera = object().Get<Camera>();
  const float room = std::max(roomWidth / 2 - camera->size * camera->Aspect(), 0.0f);
  Vec3 place = object().position();
  const float wanted = std::clamp(target->position().x, -room, room);
  place.x = Lerp(place.x, wanted, kFollowSpeed * FrameTime());
  object().SetPosition(place);
}

void Greeter::OnTriggerEnter(Collider& other) {
  if (other.object().tag != "Player") return;
  sparks->Emit(40);
  sound->Play();
  QV::InputService::Instance()->Viberate();
  board->SetActive(true);
}

void Greeter::OnTriggerExit(Collider& other) {
  if (other.object().tag == "Player") board->SetActive(false);
}

void NoticeBoard::OnCreate() {
  volume->changed.Add([this](float value) { music->volume = value; });
  for (Object* row : list->children()) {
    row->GetOrAdd<PointerTarget>()
        ->On(PointerEvent::Click)
        .Add([this, key = row->FirstInChildren<QV::LocalizationLabel>()->key] {
          click->Play();
          chosen->ShowText(key);
        });
  }
}

void NoticeBoard::OnEnable() {
  auto* fade = object().GetOrAdd<AlphaTween>();
  fade->from = 0;
  fade->duration = kBoardFadeSeconds;
  fade->ResetToBeginning();
  fade->PlayForward();
}

}  // namespace demo
