// A speech bubble beside a character's head, for a murmur. It fits its line, stays in view, and closes when the voice
// ends, or when the character speaks in the dialogue box.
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
  // The partner's lines with an expression go to her portrait instead; the bubble is then destroyed.
  void Show(const std::shared_ptr<MurmurInfo>& murmur, BubbleDialogType type);
  Routine IEShow(std::shared_ptr<MurmurInfo> murmur, BubbleDialogType type, float seconds);

  void OnEnable() override;
  void OnLateUpdate() override;
  void OnDisable() override;

 private:
  void Write(const std::string& text);
  void PointTail(float aside);
  void ComeToFront();
  Rect Area() const;  // bounding box in the world; empty before a line shows
  std::vector<Rect> Obstacles(const Camera& camera) const;
  Ref<Object> shown_;  // child for the line's kind and size
  Ref<SpriteRenderer> back_;
  std::optional<bool> isLeft_;  // the bubble is left of the speaker; decided once per line
  int order_ = 0;               // among the open bubbles; higher is in front
};

}  // namespace QV
