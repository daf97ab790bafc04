// The game's scene with rooms that a test describes: 40 by 20 units around the middle, with cells of one
// unit, and whatever the test adds.
#pragma once

#include "actors/role_character.h"
#include "app/audio/audio_system.h"
#include "data/enums/maps.h"
#include "data/world/map_data.h"
#include "fx/scene_camera_mgr.h"
#include "fx/virtual_camera.h"
#include "story/host/event_mgr.h"
#include "story/world/scene_proxy.h"
#include "tests/ui/screen/screens.h"
#include "world/map.h"
#include "world/map_mgr.h"

namespace QV {

// A character without AI, with any id.
struct Guest : RoleCharacter {
  int id = 0;
  RECORD(Guest, id)
  int CharacterId() const override { return id; }
  std::string CharacterName() const override { return "Guest"; }
  void InitAI() override {}
  float GetMoveSpeed() const override { return 5; }
};

struct RoomsTest : ScreensTest {
  static constexpr int kGuest = 164, kOther = 901;  // two people of the town
  AudioSystem audio;
  SceneProxy* state = nullptr;

  RoomsTest() {
    QVConfig::mapData = std::make_shared<MapData>();
    game.RegisterProxy(std::make_unique<SceneProxy>());
    state = SceneProxy::Get();
    state->saveData = std::make_shared<SaveData>();
    for (const int id : {kGuest, kOther}) {
      state->saveData->openData.OpenCharacter(id);
      PutTemplate("Prefabs/Characters/Npc/" + nameOf(static_cast<ENpcId>(id)),
                  R"({"tag": "Player", "CircleCollider": {"radius": 0.3}, "Body": {}, "Guest": {"id": )" +
                      std::to_string(id) + R"(}, "children": [{"name": "AnimatorP"}]})");
    }
  }

  // `parts` is JSON for further children of the room's root.
  void PutRoom(EGameMap map, const std::string& parts = "", EMapType type = EMapType::主城) {
    const auto side = [](int number, const char* place) {
      return R"({"ObjectCharacter": {"objectId": )" + std::to_string(number) + R"(}, "position": )" + place +
             "}, ";
    };
    PutTemplate("Prefabs/Map/" + nameOf(map),
                R"({"Map": {}, "children": [)" + side(3001, "[-20, 0]") + side(3002, "[20, 0]") +
                    side(3003, "[0, 10]") + side(3004, "[0, -10]") + R"({"TileGrid": {"cellSize": [1, 1]}})" +
                    (parts.empty() ? "" : ", " + parts) + "]}");
    auto config = std::make_shared<MapConfig>(map);
    config->mapType = type;
    QVConfig::mapData->data[map] = config;
  }

  // Starts the game's scene. No more templates can be added afterwards.
  GameFacade& Begin() {
    QVConfig::isNewGame = true;
    Start();
    Object* rig = NewObject("AllCamera");
    Object* camera = NewObject("Camera", rig);
    camera->Add<Camera>()->orthographic = false;
    NewObject("RoleCamera", camera)->Add<Camera>();
    NewObject("EffectCamera", camera)->Add<Camera>();
    NewObject("InvertCamera", NewObject("TimeStop", rig));
    NewObject("Virtual", rig)->Add<VirtualCamera>()->camera = camera;
    NewObject("GoCache");
    return *NewObject("GameFacade")->Add<GameFacade>();
  }
  static MapMgr& Maps() { return *GameFacade::GetMapMgr(); }
  static EventMgr& Events() { return *GameFacade::GetEventMgr(); }
  static RoleCharacter* Add(int id, Vec3 place) {
    auto operation = std::make_shared<CharacterOperation>();
    operation->characterId = id;
    operation->InitPosition = SVector3(place);
    return operation->Create(id);
  }
};

}  // namespace QV
