#include "app/resources/installation.h"

#include <filesystem>
#include <stdexcept>

#include "app/resources/version.h"
#include "app/resources/zip_helper.h"
#include "engine/assets/assets.h"
#include "engine/platform/preferences.h"
#include "framework/helper/device.h"

namespace fs = std::filesystem;

namespace QVFw::installation {
namespace {

constexpr const char* kFolders[] = {"AssetBundles", "Data"};

// The work folder holds the folders that are to come in "new", those that they replace in "old", and the file
// "version" from the moment the new ones count.
fs::path Installed() { return assets::SaveFolder(); }
fs::path Work() { return Installed() / "Download/install"; }
fs::path New() { return Work() / "new"; }
fs::path Old() { return Work() / "old"; }
fs::path Marker() { return Work() / "version"; }

void LinkWhatStays(const fs::path& from, const fs::path& to) {
  fs::create_directories(to);
  if (!fs::exists(from)) return;
  for (const auto& file : fs::recursive_directory_iterator(from)) {
    const fs::path target = to / fs::relative(file.path(), from);
    if (!file.is_regular_file() || fs::exists(target)) continue;
    fs::create_directories(target.parent_path());
    std::error_code noLinks;
    fs::create_hard_link(file.path(), target, noLinks);
    if (noLinks) fs::copy_file(file.path(), target);
  }
}

// Both can be called again after they were interrupted, in any order. While a folder's old content is set aside
// and the new one not there yet, whatever stands in its place was only made by the game meanwhile.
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
  std::error_code next;  // otherwise the next start cleans up
  if (fs::remove(Marker(), next)) fs::remove_all(Work(), next);
}

}  // namespace

void Prepare(const std::vector<std::string>& packages) {
  if (fs::exists(Marker())) throw std::runtime_error("the last update waits for the next start");
  fs::remove_all(Work());
  fs::create_directories(Old());
  for (const std::string& package : packages) ZipHelper::UnZip(package, New());
  for (const char* folder : kFolders) LinkWhatStays(Installed() / folder, New() / folder);
}

void Switch(const std::string& version) {
  if (!WriteFile(Marker(), version)) throw std::runtime_error(Marker().string() + " cannot be written");
  Finish(version);
}

void Recover() {
  try {
    std::string version;
    if (fs::exists(Marker()) && ReadFile(Marker(), version)) Finish(version);
    fs::remove_all(Work());
    const std::string installed = preferences::Text(kVersion);
    if (!installed.empty() && QV::VersionNumber(installed) < QV::VersionNumber(ApplicationVersion()))
      Remove();
  } catch (...) {
    LogException("Update");
  }
}

void Remove() {
  for (const char* folder : kFolders) fs::remove_all(Installed() / folder);
}

std::string ApplicationVersion() { return QV::ApplicationVer::ShortStringVersion(); }

}  // namespace QVFw::installation
