#include "engine/platform/preferences.h"

#include <filesystem>
#include <nlohmann/json.hpp>

#include "engine/assets/assets.h"

namespace engine::preferences {
namespace {

using Json = nlohmann::json;

// The content of the file in the player's folder; read again when that folder changes.
struct Store {
  std::string file;
  std::string target;  // where `file` led if it is a link; an update could change that
  Json values = Json::object();
  bool unknown = false;  // the file exists but cannot be read: it is not overwritten

  void Read() {
    target = file;
    values = Json::object();
    unknown = false;
    std::optional<std::string> bytes;
    try {
      bytes = ReadIfThere(file);
    } catch (const UnreadableFile& error) {
      unknown = true;
      LogError(error.what());
    }
    if (!bytes) return;
    // Preferences are numbers and texts. A file with more belongs to another program, to which a link leads, or has
    // thousands of lists, one in the other, which would end the game.
    bool isOurs = true;
    const auto look = [&isOurs](int depth, Json::parse_event_t, const Json&) {
      return isOurs = isOurs && depth < 2;
    };
    const Json read = Json::parse(*bytes, look, false);
    if (isOurs && read.is_object()) {
      values = read;
      std::error_code ignored;
      target = std::filesystem::canonical(file, ignored);
      return;
    }
    LogError("The preferences cannot be read and are reset; the old file is now " + SetAside(file));
  }
  bool Write() const {
    if (!unknown && WriteFile(target, values.dump(2))) return true;
    LogError("The preferences cannot be written to " + file);
    return false;
  }
};

Store& store() {
  static Store s;
  const std::string file = assets::SaveFolder() + "/preferences.json";
  if (s.file != file) {
    s.file = file;
    s.Read();
  }
  return s;
}

template <class T>
T Get(std::string_view name, T otherwise, bool (Json::*isKind)() const noexcept) {
  const Json& values = store().values;
  const auto found = values.find(name);
  return found != values.end() && ((*found).*isKind)() ? found->template get<T>() : std::move(otherwise);
}

template <class T>
bool Put(std::string_view name, const T& value) {
  store().values[std::string(name)] = value;
  return store().Write();
}

}  // namespace

bool Has(std::string_view name) { return store().values.contains(name); }
int Int(std::string_view name, int otherwise) { return Get(name, otherwise, &Json::is_number_integer); }
std::string Text(std::string_view name, std::string otherwise) {
  return Get(name, std::move(otherwise), &Json::is_string);
}

bool Set(std::string_view name, int value) { return Put(name, value); }
bool Set(std::string_view name, std::string_view value) { return Put(name, value); }
void Delete(std::string_view name) {
  if (store().values.erase(std::string(name)) > 0) store().Write();
}

}  // namespace engine::preferences
