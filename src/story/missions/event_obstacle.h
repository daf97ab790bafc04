// Things in rooms that come and go with the story.
#pragma once

#include <vector>

#include "engine/core/object.h"
#include "framework/names.h"

namespace QV {

// Active while one of its missions is under way. Some objects have rules of their own, by name.
class EventObstacle : public Component {
 public:
  std::vector<int> missionIds;
  bool createMissionIcon = false;  // shows the kind of the first mission's group
  RECORD(EventObstacle, missionIds, createMissionIcon)

  void Init();  // called when the room begins, and after missions changed
  bool CheckActive() const;
  void OnCreate() override;

 private:
  Ref<Object> icon_;
};

// On the stairs of the hyenas' guild: the partner waits below.
class LieGouStairs : public Component {
 public:
  RECORD(LieGouStairs)
  void OnTriggerEnter(Collider& other) override;
  void OnTriggerExit(Collider& other) override;
};

}  // namespace QV
