/*
 * Brings the installed game data up to the server's newest version. startResCheck fetches the list
 * of versions; then parseNeedUpdateApp and parseNeedDownload decide what is needed. Packages are
 * downloaded one after another, prepared together on another thread and switched in, after which
 * bundles and scripts are read again. These steps share _needDownloadList, the index _curDownload
 * and the two sums of bytes, which parseNeedDownload resets. A failure goes to one of
 * _resUpdateCallbacks together with a function that repeats the failed step. updateResComplte is
 * the successful end.
 */
#include "app/resources/update_system.h"

#include <algorithm>
#include <atomic>
#include <filesystem>
#include <stdexcept>
#include <thread>

#include "app/host/game.h"
#include "app/host/lua_system.h"
#include "app/resources/atlas_service.h"
#include "app/resources/bundle_system.h"
#include "app/resources/download_task.h"
#include "app/resources/installation.h"
#include "app/resources/version.h"
#include "data/config/qv_config.h"
#include "data/tables/config_data.h"
#include "data/tables/texts.h"
#include "engine/platform/preferences.h"
#include "framework/event_types.h"
#include "framework/helper/ld_utils.h"
#include "framework/helper/text.h"
#include "ui/screen/ui_service.h"

namespace fs = std::filesystem;

namespace QV {
namespace {

constexpr const char* _packageName = "package.zip";
constexpr const char* _resInfoFileName = "ResVer.xml";
constexpr const char* kRepairedVersion = "RepairedVersion";  // the preference

// Empty when there is no server.
std::string UpdateAddress() {
  const SetupConfig& config = *QVConfig::setupConfig;
  if (config.ossEndpoint.empty()) return {};
  return WebHost(config.ossBucket, config.ossEndpoint) + "/" + config.platform + "/" +
         std::string(nameOf(config.serverEnv)) + "/Update/";
}

constexpr const char* kDownloadFolder = "Download/";
// Scripts can set the version to any text, which could lead to any folder of the player's.
std::string FolderOf(const VersionInfo& package) {
  // The text is rebuilt from the number, so nothing of the original spelling reaches the path.
  return kDownloadFolder + VersionText(VersionNumber(package._version));
}
// Relative to the player's folder, as DownloadParam expects it. Direct access to the file needs
// getPersistentPath() in front.
std::string FileOf(const VersionInfo& package) { return FolderOf(package) + "/" + _packageName; }

bool IsIntact(const VersionInfo& package) {
  try {
    std::string check = package._check;
    // The list may write the hash in capitals: "9AF0" becomes "9af0". The inner cast is needed
    // because tolower is undefined for negative values.
    for (char& digit : check) digit = static_cast<char>(std::tolower(static_cast<unsigned char>(digit)));
    return LDUtils::getMD5HashFromFile(LDUtils::getPersistentPath() + FileOf(package)) == check;
  } catch (const std::exception& error) {
    QVLogger::LogError(error.what());
    return false;
  }
}

// Prepares the packages on another thread, and checks twice a second whether that has ended.
class CheckExtrackCompleteTask : public LDTask {
 public:
  using Complete = std::function<void(const std::string& error, bool diskFull)>;

  CheckExtrackCompleteTask(std::vector<std::string> packages, Complete complete)
      : _complete(std::move(complete)),
        _thread([this, packages = std::move(packages)](const std::stop_token& stop) {
          extract(packages, stop);
        }) {}

  bool update(float interval) override {
    // The interval is added after this test. At intervals of 0.25 the sum is 0.75 at the fourth
    // update, the first one that looks at the flag.
    if (_time > 0.5f) {
      _time = 0;
      if (_isExtractCompleted) {
        _complete(_error, _diskFull);
        return false;
      }
    }
    _time += interval;
    return true;
  }

 private:
  // Runs on the thread, where an exception that got out would end the program. Errors of the file
  // system are system_errors, so they must be caught before the general case for a full disk to be
  // recognized.
  void extract(const std::vector<std::string>& packages, const std::stop_token& stop) {
    try {
      installation::Prepare(packages, stop);
    } catch (const std::system_error& error) {
      _error = error.what();
      _diskFull = IsDiskFull(error.code());
    } catch (const std::exception& error) {
      _error = error.what();
    }
    _isExtractCompleted = true;
  }

  float _time = 0;
  Complete _complete;
  std::string _error;  // written before _isExtractCompleted, like the next one
  bool _diskFull = false;
  std::atomic<bool> _isExtractCompleted = false;
  // Its destructor requests a stop and waits for the thread. A task that is dropped early
  // therefore blocks until Prepare has returned or thrown.
  std::jthread _thread;  // last: it uses the others
};

// The types come from the callback alone; type_identity_t keeps the arguments out of the
// deduction, so a lambda can be passed where a std::function is expected. An empty callback is
// skipped. The callback is a copy and survives even if the call replaces _resUpdateCallbacks.
template <class... A>
void Call(std::function<void(A...)> callback, std::type_identity_t<A>... arguments) {
  if (callback) callback(std::move(arguments)...);
}

}  // namespace

// --- Versions

std::uint64_t UpdateSystem::getVerFromString(const std::string& verStr) {
  const std::uint64_t version = VersionNumber(verStr);
  if (version == 0 && verStr != VersionText(0)) Log("verStr's format is not crect");
  return version;
}

std::string UpdateSystem::getStrVerFromUInt64(std::uint64_t ver) { return VersionText(ver); }

std::string UpdateSystem::getShortVerFromLongVer(const std::string& longVer) {
  // "1.4.7" gives "1.4". A text without a dot is returned whole.
  return longVer.substr(0, longVer.rfind('.'));
}

std::string UpdateSystem::ResourceVersion() {
  const std::string stored = preferences::Text(installation::kVersion);
  const std::uint64_t own = getResVerFromLocal(), installed = stored.empty() ? own : getVerFromString(stored);
  if (installed < own) delOldResource();
  const std::string version = VersionText(std::max(own, installed));
  if (version != stored) setResourceVersion(version);
  return version;
}

void UpdateSystem::setResourceVersion(const std::string& version) {
  preferences::Set(installation::kVersion, version);
}

std::uint64_t UpdateSystem::getResVerFromLocal() {
  return getVerFromString(QVConfig::setupConfig->versionId);
}

void UpdateSystem::delOldResource() { installation::Remove(); }

void UpdateSystem::fixError() {
  // Without the preference, ResourceVersion starts from the application's own version again, so
  // the packages newer than that are needed once more.
  preferences::Delete(installation::kVersion);
  Game::Get()->SendNotification("XXX");
}

// --- The list of versions

void UpdateSystem::loadUpdateNeedConfig() {
  for (const RecordType* texts :
       {&ZhCNTable::description(), &zh_CN_Auto::description(), &en_US_Auto::description()})
    LoadConfig(texts).load();
}

void UpdateSystem::startResCheck(ResUpdateCallbacks resUpdateCallbacks) {
  _resUpdateCallbacks = std::move(resUpdateCallbacks);
  _resUrl = UpdateAddress();
  if (_resUrl.empty()) return updateResComplte();
  downloadResVersionInfoFile();
}

void UpdateSystem::downloadResVersionInfoFile() {
  // The time makes each address new, so that no proxy answers with an old copy.
  const std::string address = _resUrl + _resInfoFileName + "?" + std::to_string(DateTime::Now().ticks);
  TaskSystem::Get()->addTask(std::make_shared<DownloadTask>(
      DownloadParam{address, {}}, [this](auto request) { downloadResInfoFileCallback(std::move(request)); }));
}

void UpdateSystem::downloadResInfoFileCallback(std::shared_ptr<HttpRequest> request) {
  // A failed request, an unreadable list and errors of the following steps end in the same
  // handler, which offers to fetch the list again.
  try {
    if (!request->error().empty()) throw std::runtime_error(request->error());
    parseResVersion(request->body());
    if (!parseNeedUpdateApp()) parseNeedDownload();
  } catch (const std::exception& error) {
    Call(_resUpdateCallbacks._downloadResVersionInfoFileFailCallback,
         [this] { downloadResVersionInfoFile(); });
    QVLogger::LogError(error.what());
  }
}

void UpdateSystem::parseResVersion(const std::string& str) {
  // Read into a local first, so that a text that throws leaves the earlier list untouched.
  VersionList list = ReadVersionList(str);
  _tarResVer = std::move(list.newest);
  _resVerList = std::move(list.packages);
}

bool UpdateSystem::parseNeedUpdateApp() {
  // Packages lead up from the first version of their series. If the newest is 1.4.7, the
  // application must be at least 1.4.0; one at 1.3.0 has to be replaced itself, and the check ends
  // there.
  if (getResVerFromLocal() >= getVerFromString(getShortVerFromLongVer(_tarResVer) + ".0")) return false;
  Call(_resUpdateCallbacks._upgradeAppCallback);
  return true;
}

void UpdateSystem::parseNeedDownload() {
  _needDownloadList.clear();
  _curDownload = 0;
  downloadTotalSize = downloadCurSize = 0;
  const std::uint64_t installed = VersionToUpdate();
  // With 1.4.2 installed, a list of 1.4.1, 1.4.3 and 1.4.5 leaves the last two. The list must run
  // from old to new: Prepare lets later packages replace files of earlier ones, and
  // OnExtractComplete takes the last one's version as the installed one.
  for (const VersionInfo& package : _resVerList) {
    if (VersionNumber(package._version) <= installed) continue;
    _needDownloadList.push_back(package);
    downloadTotalSize += package._size;
  }
  deleteOldPackages();
  if (_needDownloadList.empty()) return updateResComplte();
  Notify(QVEventType::UPDATE_STATE, EUpdateState::Download);
  Call(_resUpdateCallbacks._requestDownloadResCallback, static_cast<float>(downloadTotalSize),
       [this](bool isDownload) { downloadUpdateResources(isDownload); });
}

// Returns the version to update from: the installed one. When one of its files is damaged, the application's own, so
// that all packages are downloaded again; but only once, in case the server's files are damaged.
std::uint64_t UpdateSystem::VersionToUpdate() {
  const std::string current = ResourceVersion();
  const std::uint64_t installed = VersionNumber(current);
  // The note of a repair counts while the server has nothing newer. If 1.4.5 was installed as a
  // repair and is damaged again, it is kept as it is; once 1.4.6 is listed, everything is
  // downloaded again.
  const bool isNewest = std::ranges::none_of(
      _resVerList, [&](const VersionInfo& package) { return VersionNumber(package._version) > installed; });
  const bool wasRepaired = isNewest && preferences::Text(kRepairedVersion) == current;
  return installation::IsDamaged() && !wasRepaired ? getResVerFromLocal() : installed;
}

void UpdateSystem::deleteOldPackages() {
  std::error_code ignored;
  for (const auto& entry : fs::directory_iterator(LDUtils::getPersistentPath() + kDownloadFolder, ignored)) {
    const std::string version = entry.path().filename();
    // Other entries stay, such as the folder "install", in which updates are prepared.
    const bool isPackage = VersionNumber(version) > 0;
    const bool isNeeded = std::ranges::count(_needDownloadList, version, &VersionInfo::_version) > 0;
    if (isPackage && !isNeeded) fs::remove_all(entry, ignored);
  }
}

// --- The packages

void UpdateSystem::downloadUpdateResources(bool isDownload) {
  // A refusal also arrives here and ends the update without a further callback.
  if (!isDownload || _curDownload >= _needDownloadList.size()) return;
  const VersionInfo& package = _needDownloadList[_curDownload];
  // Packages stay when the game is quit before the last one has come.
  std::error_code ignored;
  // An intact package from an earlier run counts as downloaded, and OnPackageComplete goes on to
  // the next one.
  if (fs::exists(LDUtils::getPersistentPath() + FileOf(package), ignored) && IsIntact(package))
    return OnPackageComplete();
  const std::string address = _resUrl + package._version + "/" + _packageName;
  QVLogger::Log("下载 " + address);
  TaskSystem::Get()->addTask(std::make_shared<DownloadFileTask>(
      DownloadParam{address, FileOf(package)},
      [this](auto request) { downloadUpdatePackageCallback(std::move(request)); },
      [this](float progress) { downloadSingleResProgressCallback(progress); }));
}

void UpdateSystem::downloadSingleResProgressCallback(float progress) {
  if (downloadTotalSize == 0) return;  // the list contains no sizes
  // With sizes of 30 and 70, the first package complete and the second half done, the result is
  // (35 + 30) / 100 = 0.65.
  const double now =
      std::clamp(progress, 0.0f, 1.0f) * static_cast<double>(_needDownloadList[_curDownload]._size);
  Call(_resUpdateCallbacks._downloadResourceProgress,
       static_cast<float>((now + static_cast<double>(downloadCurSize)) /
                          static_cast<double>(downloadTotalSize)));
}

void UpdateSystem::downloadUpdatePackageCallback(std::shared_ptr<HttpRequest> request) {
  if (_curDownload >= _needDownloadList.size()) return;
  const VersionInfo& package = _needDownloadList[_curDownload];
  if (!request->error().empty() || !IsIntact(package)) {
    QVLogger::LogError(FileOf(package) + ": " +
                       (request->error().empty() ? "it is not what the list says" : request->error()));
    LDUtils::Save(FileOf(package), std::nullopt);
    // _curDownload has not moved, so a repetition fetches this package again and keeps the earlier
    // ones.
    return AskAgain(IsDiskFull(request->diskError()), [this](bool again) {
      if (again) Notify(QVEventType::UPDATE_STATE, EUpdateState::Download);
      downloadUpdateResources(again);
    });
  }
  OnPackageComplete();
}

void UpdateSystem::OnPackageComplete() {
  // Must come before the size is added, or the package would count twice: the first of 30 and 70
  // would report 0.6 instead of 0.3.
  downloadSingleResProgressCallback(1);
  downloadCurSize += _needDownloadList[_curDownload]._size;
  if (_curDownload + 1 == _needDownloadList.size()) return extractPackages();
  ++_curDownload;
  downloadUpdateResources(true);
}

// --- Installation

void UpdateSystem::extractPackages() {
  std::vector<std::string> packages;
  for (const VersionInfo& package : _needDownloadList)
    packages.push_back(LDUtils::getPersistentPath() + FileOf(package));
  TaskSystem::Get()->addTask(std::make_shared<CheckExtrackCompleteTask>(
      std::move(packages), [this](const std::string& error, bool diskFull) {
        error.empty() ? OnExtractComplete() : OnExtractFail(error, diskFull);
      }));
}

void UpdateSystem::OnExtractComplete() {
  const std::string version = _needDownloadList.back()._version;
  try {
    // Has to be asked before Switch, which replaces the folders that hold the damaged files;
    // afterwards the repair could not be recognized.
    if (installation::IsDamaged()) preferences::Set(kRepairedVersion, version);
    installation::Switch(version);
  } catch (const std::exception& error) {
    return OnExtractFail(error.what(), false);
  }
  Notify(QVEventType::UPDATE_STATE, EUpdateState::Complete);
  QVLogger::Log("解压完成，最新版本 " + version);
  // Not before the switch has succeeded, since a repetition extracts the same packages again.
  deleteDownloadPackage();

  // Everything loaded so far came from the old bundles. The game goes on when the new list and scripts are loaded.
  auto& bundles = *AssetBundleSystem::Instance;
  bundles.RemoveAll();
  // Set before init, which reads the new list in the next frame and then calls this once. The
  // services read anew here because they need that list.
  bundles.setInitCallback([this] {
    AtlasService::Instance()->ReadAnew();
    UIService::Instance()->ReadAnew();
    if (LuaSystem::haveInstance()) LuaSystem::Get()->Renew();
    updateResComplte();
  });
  bundles.init();
}

void UpdateSystem::OnExtractFail(const std::string& error, bool diskFull) {
  QVLogger::LogError(error);
  AskAgain(diskFull, [this](bool again) {
    if (!again) return;
    Notify(QVEventType::UPDATE_STATE, EUpdateState::Load);
    // The packages are still on the disk, so nothing is downloaded again.
    extractPackages();
  });
}

void UpdateSystem::AskAgain(bool diskFull, ResUpdateCallbacks::Answer action) {
  const auto& callbacks = _resUpdateCallbacks;
  Call(diskFull ? callbacks._diskFullCallback : callbacks._downloadResFailCallback, std::move(action));
}

void UpdateSystem::deleteDownloadPackage() {
  QVLogger::Log("删除下载文件");
  std::error_code ignored;
  for (const VersionInfo& package : _needDownloadList)
    fs::remove_all(LDUtils::getPersistentPath() + FolderOf(package), ignored);
}

void UpdateSystem::updateResComplte() {
  QVLogger::Log("更新完成");
  // The callbacks are emptied before the call, so this one runs once, and it may start a new check
  // whose callbacks are then not wiped out.
  Call(std::exchange(_resUpdateCallbacks, {})._downloadCompteCallback);
}

}  // namespace QV
