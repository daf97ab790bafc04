#include "app/diagnostics/profiler_panel.h"

#include <malloc.h>

#include <filesystem>
#include <fstream>

#include "engine/animation/rig.h"
#include "engine/assets/assets.h"
#include "engine/audio/audio_clip.h"
#include "engine/core/log.h"
#include "engine/core/world.h"
#include "engine/graphics/material.h"
#include "engine/graphics/mesh_renderer.h"
#include "engine/graphics/screen.h"
#include "engine/ui/gui.h"
#include "framework/helper/ld_utils.h"

namespace QV {
namespace {

constexpr float kNoteSeconds = 3;
const char* const kFile = "memory.txt";

float Megabytes(std::size_t bytes) { return static_cast<float>(bytes) / 1048576; }
std::string Text(float number) { return Value(number).ToText(); }

struct Item {
  std::string name;
  std::size_t bytes;
};

template <class T, class Size>
std::vector<Item> Assets(Size size) {
  std::vector<Item> items;
  for (const auto& asset : assets::Loaded())
    if (const auto* typed = dynamic_cast<const T*>(asset.get())) items.push_back({asset->name, size(*typed)});
  return items;
}

// A picture is loaded as a sprite, or as an atlas of sprites that share it.
std::vector<Item> Pictures() {
  std::vector<Item> items;
  for (const auto& asset : assets::Loaded()) {
    const auto* atlas = dynamic_cast<const Atlas*>(asset.get());
    const auto* sprite = atlas && !atlas->sprites.empty() ? atlas->sprites.begin()->value.get()
                                                          : dynamic_cast<const Sprite*>(asset.get());
    if (sprite && sprite->texture) items.push_back({asset->name, sprite->texture->Bytes()});
  }
  return items;
}

struct Kind {
  const char* name;
  std::vector<Item> (*items)();
};
constexpr Kind kKinds[] = {
    {"Texture", Pictures},
    {"Mesh",
     [] {
       std::vector<Item> items;
       for (const auto* mesh : World::Get().All<MeshRenderer>(true))
         items.push_back({mesh->object().name, mesh->vertices.size() * sizeof(Vec3)});
       return items;
     }},
    {"AudioClip",
     [] {
       return Assets<AudioClip>([](const AudioClip& clip) {
         return static_cast<std::size_t>(clip.length() *
                                         static_cast<float>(clip.rate() * clip.channels() * 2));
       });
     }},
    {"AnimationClip",
     [] { return Assets<Rig>([](const Rig& rig) { return rig.clips.size() * sizeof(AnimationClip); }); }},
    {"Material", [] { return Assets<Material>([](const Material&) { return sizeof(Material); }); }},
};

}  // namespace

void ProfilerPanel::OnStart() { timeleft = updateInterval; }

void ProfilerPanel::OnUpdate() { UpdateGameInfo(); }

void ProfilerPanel::UpdateGameInfo() {
  const float frameTime = World::Get().RealFrameTime(), scale = World::Get().timeScale();
  timeleft -= frameTime;
  timeSave += frameTime;
  if (frameTime > 0) accum += scale / frameTime;
  ++frames;
  if (timeleft <= 0) {
    framerate = std::to_string(std::lrint(accum / static_cast<float>(frames)));
    accum = 0;
    frames = 0;
    timeleft = updateInterval;
  }
  if (!_isShowInfo) return;
  const struct mallinfo2 heap = mallinfo2();
  const std::pair<const char*, float> kLines[] = {
      {"TotalAllocatedMemory：", Megabytes(heap.uordblks + heap.hblkhd)},
      {"TotalReservedMemory：", Megabytes(heap.arena + heap.hblkhd)},
      {"TotalUnusedReservedMemory:", Megabytes(heap.fordblks)},
      {"HeapSize:", Megabytes(heap.arena)},
      {"HeapUsed:", Megabytes(heap.uordblks)},
      {"ProcessMemory:", 0},
      {"ResAll:", resAll},
  };
  memory.clear();
  for (const auto& [label, megabytes] : kLines)
    memory += std::string("**") + label + Text(megabytes) + "MB\n";
}

void ProfilerPanel::OnGui() {
  const gui::Window window(_isShowInfo ? "fps##all" : "fps", {10, 10},
                           Vec2{0.33f, _isShowInfo ? 0.45f : 0.13f} * ScreenSize());
  gui::Text("fps:" + framerate);
  if (gui::Button(_isShowInfo ? "收起面板" : "展开面板")) _isShowInfo = !_isShowInfo;
  if (!_isShowInfo) return;
  gui::Text(memory);
  if (gui::Button("save")) {
    save();
    timeSave = 0;
  }
  if (timeSave < kNoteSeconds) gui::Text("save to " + assets::SaveFolder() + "/" + kFile);
  if (gui::Button("关闭面板")) Destroy(this);
}

void ProfilerPanel::onCreatePath() {}

void ProfilerPanel::save() {
  resAll = 0;
  std::string sums, details;
  for (const Kind& kind : kKinds) {
    const std::vector<Item> items = kind.items();
    std::size_t bytes = 0;
    std::string lines;
    for (const Item& item : items) {
      bytes += item.bytes;
      lines += (item.name.empty() ? "empty" : item.name) + "," + std::to_string(item.bytes) + "\n";
    }
    resAll += Megabytes(bytes);
    const std::string size = Text(Megabytes(bytes)) + "MB\n", name = std::string("**") + kind.name;
    sums += name + ":" + size;
    details += name + "部分,数量" + std::to_string(items.size()) + ",消耗" + size + lines;
  }
  UpdateGameInfo();
  const std::string file = assets::SaveFolder() + "/" + kFile;
  // A link that came with somebody's saved games could lead to any file of the player's.
  if (std::filesystem::is_symlink(file)) std::filesystem::remove(file);
  std::ofstream report(file, std::ios::app);
  report << "**内存消耗记录,时间" << Value(LDUtils::getNowLocalTime()).ToText() << "\n"
         << memory << sums << "**名称,大小,模块类别,文件路径\n"
         << details << std::string(55, '*') << "\n";
  if (!report.flush()) LogError(file + " cannot be written");
}

}  // namespace QV
