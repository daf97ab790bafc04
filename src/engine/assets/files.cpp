#include <fcntl.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "engine/assets/assets.h"

namespace fs = std::filesystem;

namespace engine {

std::string NormalPath(std::string_view path) {
  std::string slashes(path);
  std::replace(slashes.begin(), slashes.end(), '\\', '/');
  std::vector<std::string_view> parts;
  for (std::string_view rest = slashes; !rest.empty();) {
    const std::size_t end = std::min(rest.find('/'), rest.size());
    const std::string_view part = rest.substr(0, end);
    rest.remove_prefix(std::min(end + 1, rest.size()));
    if (part == "..") {
      if (!parts.empty()) parts.pop_back();
    } else if (!part.empty() && part != ".") {
      parts.push_back(part);
    }
  }
  std::string normal;
  for (const std::string_view part : parts) normal.append(normal.empty() ? "" : "/").append(part);
  return normal;
}

bool ReadFile(const std::string& file, std::string& bytes) {
  std::ifstream in(file, std::ios::binary | std::ios::ate);
  const std::streamoff size = in.tellg();
  if (!in || size < 0 || !fs::is_regular_file(file)) return false;
  bytes.resize(static_cast<std::size_t>(size));
  in.seekg(0);
  return static_cast<bool>(in.read(bytes.data(), size));
}

bool WriteFile(const std::string& file, std::string_view bytes) {
  std::error_code error;
  const fs::path folder = fs::absolute(file, error).parent_path();
  fs::create_directories(folder, error);
  const std::string fresh = file + ".new";
  const int out = open(fresh.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0644);
  if (out < 0) return false;
  std::string_view rest = bytes;
  while (!rest.empty()) {
    const ssize_t written = write(out, rest.data(), rest.size());
    if (written <= 0) break;
    rest.remove_prefix(static_cast<std::size_t>(written));
  }
  const bool complete = rest.empty() && fsync(out) == 0;
  if (close(out) != 0 || !complete) {
    fs::remove(fresh, error);
    return false;
  }
  fs::rename(fresh, file, error);
  if (error) return false;
  if (const int names = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC); names >= 0) {
    fsync(names);  // the new name, too, has to last
    close(names);
  }
  return true;
}

std::string SetAside(const std::string& file) {
  std::error_code error;
  std::string aside = file + ".damaged";
  for (int i = 2; fs::exists(aside, error); ++i) aside = file + ".damaged" + std::to_string(i);
  fs::rename(file, aside, error);
  return error ? file : aside;
}

namespace {

struct Folders {
  std::string data, save;
  Folders() {
    std::error_code error;
    data = (fs::read_symlink("/proc/self/exe", error).parent_path() / "data").string();
    const char *own = std::getenv("XDG_DATA_HOME"), *home = std::getenv("HOME");
    save =
        (own && *own ? fs::path(own) : fs::path(home ? home : ".") / ".local/share") / "side-view-adventure";
  }
};
Folders& folders() {
  static Folders all;
  return all;
}

}  // namespace

const std::string& assets::DataFolder() { return folders().data; }
const std::string& assets::SaveFolder() { return folders().save; }
void assets::SetFolders(std::string data, std::string save) {
  folders().data = std::move(data);
  folders().save = std::move(save);
}

}  // namespace engine
