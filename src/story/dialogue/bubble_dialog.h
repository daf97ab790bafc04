// What somebody says to himself, in a bubble beside his head. It is as large as the line needs, stays in view, and goes
// when the voice ends.
#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/core/object.h"
#include "framework/names.h"

namespace engine {
class Camera;
class SpriteRenderer;
}  // namespace engine

namespace QV {

class RoleCharacter;
struct MurmurInfo;

NAMED_ENUM(BubbleDialogType, 叙述 = 0, 惊叹, 想象)

// Its object has a child for each kind and size, "叙述20" for lines of more than ten letters. Each has an Animator whose
// "status" opens it with 1 and closes it with 2, and "text", "back" and "tail".
class BubbleDialog : public Component {
 public:
  Vec3 defaultPos{-0.5f, -2, 0};  // from the speaker's head
  RECORD(BubbleDialog, defaultPos)

  Ref<RoleCharacter> roleCharacter;  // the speaker

  void Init(RoleCharacter* role);
  // The partner's lines with an expression are said by her portrait instead.
  void Show(const std::shared_ptr<MurmurInfo>& murmur, BubbleDialogType type);
  Routine IEShow(std::shared_ptr<MurmurInfo> murmur, BubbleDialogType type, float seconds);

  void OnEnable() override;
  void OnLateUpdate() override;
  void OnDisable() override;

 private:
  void Write(const std::string& text);
  void Point(float aside);
  void ComeToFront();
  Rect Area() const;  // that it takes in the room
  std::vector<Rect> InTheWay(const Camera& camera) const;
  Ref<Object> shown_;  // the child of the line's size
  Ref<SpriteRenderer> back_;
  std::optional<bool> toLeft_;  // of the speaker; decided once a line
  int order_ = 0;               // among those shown
};

}  // namespace QV
