// The sample scene: a figure to walk with, and a screen to try. A button of the title leads there.
#pragma once

#include "data/text/localization_label.h"
#include "engine/animation/animator.h"
#include "engine/audio/audio_source.h"
#include "engine/core/object.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/particle_system.h"
#include "engine/physics/body.h"
#include "engine/ui/bars.h"

namespace demo {

using namespace engine;

// A button that leads to another scene.
class Entrance : public Component {
 public:
  std::string scene;
  RECORD(Entrance, scene)
  void OnCreate() override;
};

// Moves with the keys or a pad's stick, and is drawn in front of everything farther up the room.
class Walker : public Component {
 public:
  float speed = 2.6f;
  RECORD(Walker, speed)

  void OnCreate() override;
  void OnFixedUpdate() override;
  void OnLateUpdate() override;
  void Footstep();  // called by clips

 private:
  std::vector<std::pair<Ref<Renderer>, int>> parts_;  // and their own sorting order
  float size_ = 1;
};

// Keeps the walker in view without showing what lies beyond the room.
class Follower : public Component {
 public:
  Ref<Object> target;
  float roomWidth = 20;
  RECORD(Follower, target, roomWidth)
  void OnLateUpdate() override;
};

// Greets the player's figure with sparks, a sound, a rumble of the pad, and the notice board.
class Greeter : public Component {
 public:
  Ref<Object> board;
  Ref<ParticleSystem> sparks;
  Ref<AudioSource> sound;
  RECORD(Greeter, board, sparks, sound)
  void OnTriggerEnter(Collider& other) override;
  void OnTriggerExit(Collider& other) override;
};

// The screen: sets the volume of the music, and shows what was chosen from the list.
class NoticeBoard : public Component {
 public:
  Ref<Slider> volume;
  Ref<AudioSource> music, click;
  Ref<Object> list;
  Ref<QV::LocalizationLabel> chosen;
  RECORD(NoticeBoard, volume, music, click, list, chosen)
  void OnCreate() override;
  void OnEnable() override;
};

}  // namespace demo
