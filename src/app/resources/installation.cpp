#include "app/resources/installation.h"

#include <fcntl.h>
#include <unistd.h>

#include <cerrno>
#include <filesystem>
#include <stdexcept>
#include <system_error>

#include "app/resources/version.h"
#include "app/resources/zip_helper.h"
#include "data/config/setup_config.h"
#include "engine/assets/assets.h"
#include "engine/platform/preferences.h"
#include "framework/helper/device.h"

namespace fs = std::filesystem;

namespace QVFw::installation {
namespace {

constexpr const char* kFolders[] = {"AssetBundles", "Data"};

// The work folder holds the new folders in "new" and the replaced ones in "old". The file "version" exists from the
// beginning of a switch to its end.
fs::path Installed() { return assets::SaveFolder(); }
fs::path Work() { return Installed() / "Download/install"; }
fs::path New() { return Work() / "new"; }
fs::path Old() { return Work() / "old"; }
fs::path Marker() { return Work() / "version"; }

void UseInstalled() {
  const auto application = QV::SetupConfig::Shipped();
  const std::string own = application ? application->versionId : "", installed = preferences::Text(kVersion);
  const bool uses =
      (!application || application->openHotfix) && QV::VersionNumber(installed) > QV::VersionNumber(own);
  assets::UseUpdates(uses);
  Log("Version " + own + (uses ? ", updated to " + installed : ""));  // players send the log
}

// Flushes everything written so far to the disk.
void Sync() {
  const int folder = open(Work().c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
  const bool done = folder >= 0 && syncfs(folder) == 0;
  const int error = errno;
  if (folder >= 0) close(folder);
  if (!done) throw std::system_error(error, std::generic_category(), Work());
}

bool IsSetAside(const fs::path& file) { return file.extension().string().starts_with(".damaged"); }

void LinkKeptFiles(const fs::path& from, const fs::path& to, const std::stop_token& stop) {
  if (!assets::UsesUpdates() || !fs::exists(from)) return;
  for (const auto& file : fs::recursive_directory_iterator(from)) {
    if (stop.stop_requested()) throw std::runtime_error("stopped");
    const fs::path target = to / fs::relative(file.path(), from);
    if (!file.is_regular_file() || IsSetAside(file) || fs::exists(target)) continue;
    fs::create_directories(target.parent_path());
    std::error_code noLinks;
    fs::create_hard_link(file.path(), target, noLinks);
    if (noLinks) fs::copy_file(file.path(), target);
  }
}

// Both can be repeated after an interruption, in any order. While a folder's old content is in "old" and the new one
// still in "new", anything in its place was created by the game meanwhile.
void MoveIn() {
  for (const char* folder : kFolders) {
    const fs::path installed = Installed() / folder, fresh = New() / folder, old = Old() / folder;
    if (!fs::exists(fresh)) continue;
    if (fs::exists(old))
      fs::remove_all(installed);
    else if (fs::exists(installed))
      fs::rename(installed, old);
    fs::rename(fresh, installed);
  }
}
void MoveBack() {
  for (const char* folder : kFolders) {
    const fs::path installed = Installed() / folder, fresh = New() / folder, old = Old() / folder;
    if (!fs::exists(fresh)) fs::rename(installed, fresh);
    if (!fs::exists(old)) continue;
    fs::remove_all(installed);
    fs::rename(old, installed);
  }
}

void Finish(const std::string& version) {
  const std::string before = preferences::Text(kVersion);
  try {
    MoveIn();
    if (!preferences::Set(kVersion, version)) throw std::runtime_error("the version cannot be noted");
  } catch (...) {
    MoveBack();
    preferences::Set(kVersion, before);
    fs::remove(Marker());
    throw;
  }
  std::error_code next;  // if that fails, the next start cleans up
  if (fs::remove(Marker(), next)) fs::remove_all(Work(), next);
}

}  // namespace

void Prepare(const std::vector<std::string>& packages, const std::stop_token& stop) {
  if (fs::exists(Marker())) throw std::runtime_error("the last update waits for the next start");
  fs::remove_all(Work());
  try {
    fs::create_directories(Old());
    for (const std::string& package : packages) ZipHelper::UnZip(package, New(), {}, true, stop);
    for (const char* folder : kFolders) {
      fs::create_directories(New() / folder);
      LinkKeptFiles(Installed() / folder, New() / folder, stop);
    }
    Sync();
  } catch (...) {
    std::error_code next;  // if that fails, the next start cleans up
    fs::remove_all(Work(), next);
    throw;
  }
}

void Switch(const std::string& version) {
  if (!WriteFile(Marker(), version)) throw std::runtime_error(Marker().string() + " cannot be written");
  Finish(version);
  UseInstalled();
}

void Recover() {
  try {
    // Updates contain no links. One that came with somebody's saved games could lead to any file of the player's.
    const fs::path downloads = Work().parent_path();
    if (fs::is_symlink(downloads)) fs::remove(downloads);
    if (fs::exists(downloads))
      for (const auto& file : fs::recursive_directory_iterator(downloads))
        if (file.is_symlink()) fs::remove(file);
    if (const auto version = ReadIfThere(Marker())) Finish(*version);
    fs::remove_all(Work());
  } catch (...) {
    LogException("Update");
  }
  const std::string installed = preferences::Text(kVersion);
  if (!installed.empty() &&
      QV::VersionNumber(installed) < QV::VersionNumber(QV::ApplicationVer::ShortStringVersion()))
    Remove();
  UseInstalled();
}

void Remove() {
  assets::UseUpdates(false);
  for (const char* folder : kFolders) {
    std::error_code error;
    fs::remove_all(Installed() / folder, error);
    if (error) LogError((Installed() / folder).string() + " cannot be deleted: " + error.message());
  }
}

bool IsDamaged() {
  std::error_code ignored;
  for (const char* folder : kFolders)
    for (const auto& file : fs::recursive_directory_iterator(Installed() / folder, ignored))
      if (IsSetAside(file)) return true;
  return false;
}

}  // namespace QVFw::installation
