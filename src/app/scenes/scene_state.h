// What a scene is called, where it lies, and what happens when the game enters and leaves it.
#pragma once

#include <string>

#include "engine/core/patch.h"
#include "framework/names.h"

namespace QV {

class ISceneState : public Record {
 public:
  ISceneState() = default;
  explicit ISceneState(const std::string& name) : SceneName(name), SceneResource("Scenes/" + name) {
    PATCHABLE_NEW(ISceneState, name);
  }

  std::string SceneName, SceneResource;
  RECORD(ISceneState, SceneName, SceneResource)

  virtual void OnReqEnter();  // the game wants back to it
  virtual void OnEnter();     // its objects are there
  virtual void OnUpdate();    // every frame from then on
  virtual void OnLoadEnd();   // after OnEnter: tells everybody with SCENE_LOAD_END
  virtual void OnExit();      // its objects are still there
};

// Each has steps of its own for scripts to replace.
#define SCENE_STATE(Class, name)                          \
  class Class : public ISceneState {                      \
   public:                                                \
    Class() : ISceneState(name) { PATCHABLE_NEW(Class); } \
    RECORD(Class)                                         \
    SCENE_STEP(Class, OnEnter)                            \
    SCENE_STEP(Class, OnUpdate)                           \
    SCENE_STEP(Class, OnLoadEnd)                          \
    SCENE_STEP(Class, OnExit)                             \
  };
#define SCENE_STEP(Class, Step) \
  void Step() override {        \
    PATCHABLE(Class::Step);     \
    ISceneState::Step();        \
  }
SCENE_STATE(EmptyScene, "empty")
SCENE_STATE(MainScene, "MainScene")  // the title
SCENE_STATE(GameScene, "GameScene")
#undef SCENE_STATE
#undef SCENE_STEP

}  // namespace QV
