// Neighbours that are not built yet.
#include <filesystem>
#include <fstream>
#include <sstream>

#include "engine/assets/assets.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/screen.h"

namespace engine {
namespace {
Vec2 screen{1280, 720};
std::string dataFolder = "data", saveFolder = ".";
}  // namespace

Vec2 ScreenSize() { return screen; }
void SetScreenSize(int width, int height) {
  screen = {static_cast<float>(width), static_cast<float>(height)};
}
std::shared_ptr<Texture> ReadScreen() { return nullptr; }
bool WritePng(const Texture&, const std::string&) { return false; }
REGISTER(Camera)
void Camera::OnEnable() {}
void Camera::OnDisable() {}
Vec3 Camera::WorldToScreen(Vec3 world) const { return world; }

namespace assets {
const std::string& DataFolder() { return dataFolder; }
const std::string& SaveFolder() { return saveFolder; }
void SetFolders(std::string data, std::string save) {
  dataFolder = std::move(data);
  saveFolder = std::move(save);
}
}  // namespace assets

bool ReadFile(const std::string& file, std::string& bytes) {
  std::ifstream in(file, std::ios::binary);
  std::ostringstream all;
  all << in.rdbuf();
  bytes = all.str();
  return static_cast<bool>(in);
}
bool WriteFile(const std::string& file, std::string_view bytes) {
  std::filesystem::create_directories(std::filesystem::path(file).parent_path());
  return static_cast<bool>(std::ofstream(file, std::ios::binary) << bytes);
}
}  // namespace engine
