// A scene's name and path, and what happens when the game enters and leaves it.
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

  virtual void OnReqEnter();  // called when the game asks to return to it
  virtual void OnEnter();     // called when its objects are loaded
  virtual void OnUpdate();    // every frame from then on
  virtual void OnLoadEnd();   // called after OnEnter; sends SCENE_LOAD_END
  virtual void OnExit();      // called while its objects still exist
};

// Each class overrides the steps, so that scripts can replace them for a single scene.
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
