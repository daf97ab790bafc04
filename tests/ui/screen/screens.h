// The UIService with templates that the test writes, and simulated keys, pads and mouse.
#pragma once

#include <filesystem>

#include "app/host/game.h"
#include "app/input/input_service.h"
#include "app/resources/bundle_system.h"
#include "data/config/qv_config.h"
#include "engine/graphics/screen.h"
#include "engine/input/input.h"
#include "pack/bundle_list.h"
#include "ui/screen/ui_service.h"
#include "world/map_mgr.h"

namespace QV {

struct ScreensTest : testing::Test {
  const std::string folder = testing::TempDir() + "screens";
  Game game;
  AssetBundleSystem bundles;
  std::vector<pack::ListedBundle> list;
  std::string errors;
  Token heard = LogWritten().Add([this](const LogEntry& entry) {
    if (entry.type == LogType::Error || entry.type == LogType::Exception) errors += entry.message + "\n";
  });

  ScreensTest() {
    assets::SetFolders(folder, folder);
    QVConfig::setupConfig = std::make_shared<SetupConfig>();
    MapMgr::MapIsValid = true;
    SetScreenSize(1920, 1080);
    input::Reset();
    std::string bindings;
    ReadFile("content/input.json", bindings);
    input::LoadBindings(bindings);
    PutContent("UI_Root");
    Put("FadeScene", "{}");
    Put("UIFocus", R"({"SpriteWidget": {}})");
    Put("UIMask",
        R"({"layer": "UI", "children": [{"name": "mask", "SpriteWidget": {"depth": -1000}, "PointerTarget": {"size": [9999, 9999]}}]})");
  }
  ~ScreensTest() override {
    heard.Remove();
    ResetWorld();
    std::filesystem::remove_all(folder);
  }

  void Put(const std::string& name, const std::string& json) { PutTemplate("Prefabs/UI/" + name, json); }
  // Puts the game's own template, and those that it contains unless the test has its own.
  void PutContent(const std::string& name);
  void PutTemplate(const std::string& path, const std::string& json, const std::string& kind = ".template") {
    const std::string file = assets::BundleName(std::string(assets::kRoot) + path);
    WriteFile(folder + "/AssetBundles/" + file, Bundle::Encode({{path, kind, {}, json}}));
    if (!IsPut(path)) list.push_back({path, file, "", {}});
  }
  bool IsPut(const std::string& path) const {
    return std::ranges::any_of(list, [&](const auto& one) { return one.path == path; });
  }
  UIService& Start() {
    bundles.Init(pack::BinaryList(list));
    UIService::Instance()->Init();
    errors.clear();  // drops errors about missing fonts
    return *UIService::Instance();
  }

  static void Frame(int count = 1, double seconds = 1 / 60.0) {
    while (count-- > 0) World::Get().Step(seconds);
  }
  static void Send(InputEvent event) {
    input::Send(std::move(event));
    Frame();
  }
  static void Click(Vec2 at, int button = 0) {  // layout units from the middle
    for (const bool down : {true, false})
      Send({.kind = InputEvent::Kind::PointerButton,
            .id = button,
            .down = down,
            .position = at + Vec2{960, 540}});
  }
};

}  // namespace QV
