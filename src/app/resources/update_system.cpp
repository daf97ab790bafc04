#include "app/resources/update_system.h"

#include <atomic>
#include <filesystem>
#include <pugixml.hpp>
#include <stdexcept>
#include <thread>

#include "app/host/game.h"
#include "app/host/lua_system.h"
#include "app/resources/atlas_service.h"
#include "app/resources/bundle_system.h"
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

namespace QV {
namespace {

constexpr const char* _packageName = "package.zip";
constexpr const char* _resInfoFileName = "ResVer.xml";
constexpr std::int64_t kLongestList = 4 << 20, kLongestPackage = 2ll << 30;

// Empty when there is no server.
std::string AddressOfUpdates() {
  const SetupConfig& config = *QVConfig::setupConfig;
  if (config.ossEndpoint.empty()) return {};
  return WebHost(config.ossBucket, config.ossEndpoint) + "/" + config.platform + "/" +
         std::string(nameOf(config.serverEnv)) + "/Update/";
}

std::string FolderOf(const VersionInfo& package) { return "Download/" + package._version; }
std::string FileOf(const VersionInfo& package) { return FolderOf(package) + "/" + _packageName; }

bool IsIntact(const VersionInfo& package) {
  try {
    std::string check = package._check;
    for (char& digit : check) digit = static_cast<char>(std::tolower(static_cast<unsigned char>(digit)));
    return LDUtils::getMD5HashFromFile(LDUtils::getPersistentPath() + FileOf(package)) == check;
  } catch (const std::exception& error) {
    QVLogger::LogError(error.what());
    return false;
  }
}

// Unpacks on another thread, and looks twice a second whether that has come to an end.
class CheckExtrackCompleteTask : public LDTask {
 public:
  using Complete = std::function<void(const std::string& error)>;

  CheckExtrackCompleteTask(std::vector<std::string> packages, Complete complete)
      : _complete(std::move(complete)),
        _thread([this, packages = std::move(packages)] { extract(packages); }) {}

  bool update(float interval) override {
    if (_time > 0.5f) {
      _time = 0;
      if (_isExtractCompleted) {
        _complete(_error);
        return false;
      }
    }
    _time += interval;
    return true;
  }

 private:
  void extract(const std::vector<std::string>& packages) {
    try {
      installation::Prepare(packages);
    } catch (const std::exception& error) {
      _error = error.what();
    }
    _isExtractCompleted = true;
  }

  float _time = 0;
  Complete _complete;
  std::string _error;  // written before the flag
  std::atomic<bool> _isExtractCompleted = false;
  std::jthread _thread;  // last: it uses the others
};

void Show(EUpdateState state) { Game::Get()->SendNotification(QVEventType::UPDATE_STATE, state); }

template <class... A>
void Tell(std::function<void(A...)> callback, std::type_identity_t<A>... arguments) {
  if (callback) callback(std::move(arguments)...);
}

}  // namespace

// --- Downloads

DownloadTask::DownloadTask(const DownloadParam& downloadParam, Complete downloadComplteCallback,
                           Progress downloadProgressCallback)
    : request(HttpRequest::Get(downloadParam._url,
                               downloadParam._savePath.empty() ? kLongestList : kLongestPackage)),
      _downloadComplteCallback(std::move(downloadComplteCallback)),
      _downloadProgressCallback(std::move(downloadProgressCallback)) {
  PATCHABLE_NEW(DownloadTask);
}

bool DownloadTask::update(float interval) {
  PATCHABLE(DownloadTask::update, interval);
  const bool done = request->done();
  if (_downloadProgressCallback) _downloadProgressCallback(request->progress());
  if (done) _downloadComplteCallback(request);
  return !done;
}

DownloadFileTask::DownloadFileTask(const DownloadParam& downloadParam, Complete downloadComplteCallback,
                                   Progress downloadProgressCallback)
    : DownloadTask(downloadParam, std::move(downloadComplteCallback), std::move(downloadProgressCallback)),
      _saveFilePath(downloadParam._savePath) {
  PATCHABLE_NEW(DownloadFileTask);
}

bool DownloadFileTask::update(float interval) {
  PATCHABLE(DownloadFileTask::update, interval);
  if (request->done() && request->error().empty()) LDUtils::Save(_saveFilePath, request->body());
  return DownloadTask::update(interval);
}

// --- Versions

std::uint64_t UpdateSystem::getVerFromString(const std::string& verStr) {
  PATCHABLE_STATIC(UpdateSystem::getVerFromString, verStr);
  const std::uint64_t version = VersionNumber(verStr);
  if (version == 0 && verStr != VersionText(0)) Log("verStr's format is not crect");
  return version;
}

std::string UpdateSystem::getStrVerFromUInt64(std::uint64_t ver) {
  PATCHABLE_STATIC(UpdateSystem::getStrVerFromUInt64, ver);
  return VersionText(ver);
}

std::string UpdateSystem::getShortVerFromLongVer(const std::string& longVer) {
  PATCHABLE_STATIC(UpdateSystem::getShortVerFromLongVer, longVer);
  return longVer.substr(0, longVer.rfind('.'));
}

std::string UpdateSystem::ResourceVersion() {
  PATCHABLE_STATIC(UpdateSystem::ResourceVersion);
  const std::string stored = preferences::Text(installation::kVersion);
  const std::uint64_t own = getResVerFromLocal(), installed = stored.empty() ? own : getVerFromString(stored);
  if (installed < own) delOldResource();
  const std::string version = VersionText(std::max(own, installed));
  if (version != stored) setResourceVersion(version);
  return version;
}

void UpdateSystem::setResourceVersion(const std::string& version) {
  PATCHABLE_STATIC(UpdateSystem::setResourceVersion, version);
  preferences::Set(installation::kVersion, version);
}

std::uint64_t UpdateSystem::getResVerFromLocal() {
  PATCHABLE_STATIC(UpdateSystem::getResVerFromLocal);
  return getVerFromString(QVConfig::setupConfig->versionId);
}

void UpdateSystem::delOldResource() {
  PATCHABLE_STATIC(UpdateSystem::delOldResource);
  installation::Remove();
}

void UpdateSystem::fixError() {
  PATCHABLE(UpdateSystem::fixError);
  preferences::Delete(installation::kVersion);
  Game::Get()->SendNotification("XXX");
}

// --- The list of versions

void UpdateSystem::loadUpdateNeedConfig() {
  PATCHABLE(UpdateSystem::loadUpdateNeedConfig);
  for (const RecordType* texts :
       {&ZhCNTable::description(), &zh_CN_Auto::description(), &en_US_Auto::description()})
    LoadConfig(texts).load();
}

void UpdateSystem::startResCheck(ResUpdateCallbacks resUpdateCallbacks) {
  PATCHABLE(UpdateSystem::startResCheck, resUpdateCallbacks);
  _resUpdateCallbacks = std::move(resUpdateCallbacks);
  _resUrl = AddressOfUpdates();
  if (_resUrl.empty()) return updateResComplte();
  downloadResVersionInfoFile();
}

void UpdateSystem::downloadResVersionInfoFile() {
  PATCHABLE(UpdateSystem::downloadResVersionInfoFile);
  // The time keeps servers on the way from answering with an old copy.
  const std::string address = _resUrl + _resInfoFileName + "?" + std::to_string(DateTime::Now().ticks);
  TaskSystem::Get()->addTask(std::make_shared<DownloadTask>(
      DownloadParam{address, {}}, [this](auto request) { downloadResInfoFileCallback(std::move(request)); }));
}

void UpdateSystem::downloadResInfoFileCallback(std::shared_ptr<HttpRequest> request) {
  PATCHABLE(UpdateSystem::downloadResInfoFileCallback, request);
  try {
    if (!request->error().empty()) throw std::runtime_error(request->error());
    parseResVersion(request->body());
  } catch (const std::exception& error) {
    Tell(_resUpdateCallbacks._downloadResVersionInfoFileFailCallback,
         [this] { downloadResVersionInfoFile(); });
    return QVLogger::LogError(error.what());
  }
  if (!parseNeedUpdateApp()) parseNeedDownload();
}

void UpdateSystem::parseResVersion(const std::string& str) {
  PATCHABLE(UpdateSystem::parseResVersion, str);
  _tarResVer = "0.0.0.2";
  _resVerList.clear();
  pugi::xml_document document;
  if (const auto result = document.load_string(str.c_str()); !result)
    throw std::runtime_error(std::string("The list of versions: ") + result.description());
  for (const pugi::xml_node group : document.document_element().children()) {
    if (std::string_view(group.name()) == "curVer") {
      _tarResVer = group.text().get();
      if (_tarResVer.find('.') == _tarResVer.npos) throw std::runtime_error(_tarResVer + " is no version");
      continue;
    }
    for (const pugi::xml_node package : group.children()) {
      if (package.type() != pugi::node_element) continue;
      const char* size = package.attribute("size").as_string("0");
      const auto bytes = ParseNumber<std::int64_t>(size);
      if (!bytes || *bytes < 0 || *bytes > kLongestPackage)
        throw std::runtime_error(std::string(size) + " is no size of a package");
      // Rendered anew, since it becomes a part of paths.
      const std::uint64_t version = getVerFromString(package.attribute("ver").value());
      _resVerList.push_back({VersionText(version), *bytes, package.attribute("check").value()});
      QVLogger::Log(FormatText("版本={0}，大小={1}", {_resVerList.back()._version, *bytes}));
    }
  }
}

bool UpdateSystem::parseNeedUpdateApp() {
  PATCHABLE(UpdateSystem::parseNeedUpdateApp);
  if (getResVerFromLocal() >= getVerFromString(getShortVerFromLongVer(_tarResVer) + ".0")) return false;
  Tell(_resUpdateCallbacks._upgradeAppCallback);
  return true;
}

void UpdateSystem::parseNeedDownload() {
  PATCHABLE(UpdateSystem::parseNeedDownload);
  _needDownloadList.clear();
  _curDownload = 0;
  downloadTotalSize = downloadCurSize = 0;
  const std::uint64_t installed = VersionNumber(ResourceVersion());
  for (const VersionInfo& package : _resVerList) {
    if (VersionNumber(package._version) <= installed) continue;
    _needDownloadList.push_back(package);
    downloadTotalSize += package._size;
  }
  if (_needDownloadList.empty()) return updateResComplte();
  Show(EUpdateState::Download);
  Tell(_resUpdateCallbacks._requestDownloadResCallback, static_cast<float>(downloadTotalSize),
       [this](bool isDownload) { downloadUpdateResources(isDownload); });
}

// --- The packages

void UpdateSystem::downloadUpdateResources(bool isDownload) {
  PATCHABLE(UpdateSystem::downloadUpdateResources, isDownload);
  if (!isDownload || _curDownload >= _needDownloadList.size()) return;
  const VersionInfo& package = _needDownloadList[_curDownload];
  const std::string address = _resUrl + package._version + "/" + _packageName;
  QVLogger::Log("下载 " + address);
  TaskSystem::Get()->addTask(std::make_shared<DownloadFileTask>(
      DownloadParam{address, FileOf(package)},
      [this](auto request) { downloadUpdatePackageCallback(std::move(request)); },
      [this](float progress) { downloadSingleResProgressCallback(progress); }));
}

void UpdateSystem::downloadSingleResProgressCallback(float progress) {
  PATCHABLE(UpdateSystem::downloadSingleResProgressCallback, progress);
  if (downloadTotalSize == 0) return;  // the list does not tell
  const double now =
      std::clamp(progress, 0.0f, 1.0f) * static_cast<double>(_needDownloadList[_curDownload]._size);
  Tell(_resUpdateCallbacks._downloadResourceProgress,
       static_cast<float>((now + static_cast<double>(downloadCurSize)) /
                          static_cast<double>(downloadTotalSize)));
}

void UpdateSystem::downloadUpdatePackageCallback(std::shared_ptr<HttpRequest> request) {
  PATCHABLE(UpdateSystem::downloadUpdatePackageCallback, request);
  const VersionInfo& package = _needDownloadList[_curDownload];
  if (!request->error().empty() || !IsIntact(package)) {
    QVLogger::LogError(FileOf(package) + ": " +
                       (request->error().empty() ? "it is not what the list says" : request->error()));
    LDUtils::Save(FileOf(package), std::nullopt);
    return Tell(_resUpdateCallbacks._downloadResFailCallback, [this](bool again) {
      if (again) Show(EUpdateState::Download);
      downloadUpdateResources(again);
    });
  }
  downloadCurSize += package._size;
  if (_curDownload + 1 == _needDownloadList.size()) return extractPackages();
  ++_curDownload;
  downloadUpdateResources(true);
}

// --- Their way into the game

void UpdateSystem::extractPackages() {
  PATCHABLE(UpdateSystem::extractPackages);
  std::vector<std::string> packages;
  for (const VersionInfo& package : _needDownloadList)
    packages.push_back(LDUtils::getPersistentPath() + FileOf(package));
  TaskSystem::Get()->addTask(std::make_shared<CheckExtrackCompleteTask>(
      std::move(packages),
      [this](const std::string& error) { error.empty() ? OnExtractComplete() : OnExtractFail(error); }));
}

void UpdateSystem::OnExtractComplete() {
  PATCHABLE(UpdateSystem::OnExtractComplete);
  const std::string version = _needDownloadList.back()._version;
  try {
    installation::Switch(version);
  } catch (const std::exception& error) {
    return OnExtractFail(error.what());
  }
  Show(EUpdateState::Complete);
  QVLogger::Log("解压完成，最新版本 " + version);
  deleteDownloadPackage();

  // What was loaded so far came from the old bundles. The game goes on once the new list and the new scripts are
  // there.
  auto& bundles = *AssetBundleSystem::Instance;
  bundles.RemoveAll();
  bundles.setInitCallback([this] {
    AtlasService::Instance()->ReadAnew();
    UIService::Instance()->ReadAnew();
    if (LuaSystem::haveInstance()) LuaSystem::Get()->Renew();
    updateResComplte();
  });
  bundles.init();
}

void UpdateSystem::OnExtractFail(const std::string& error) {
  PATCHABLE(UpdateSystem::OnExtractFail, error);
  QVLogger::LogError(error);
  Tell(_resUpdateCallbacks._downloadResFailCallback, [this](bool again) {
    if (!again) return;
    Show(EUpdateState::Load);
    extractPackages();
  });
}

void UpdateSystem::deleteDownloadPackage() {
  PATCHABLE(UpdateSystem::deleteDownloadPackage);
  QVLogger::Log("删除下载文件");
  std::error_code ignored;
  for (const VersionInfo& package : _needDownloadList)
    std::filesystem::remove_all(LDUtils::getPersistentPath() + FolderOf(package), ignored);
}

void UpdateSystem::updateResComplte() {
  PATCHABLE(UpdateSystem::updateResComplte);
  QVLogger::Log("更新完成");
  Tell(std::exchange(_resUpdateCallbacks, {})._downloadCompteCallback);
}

}  // namespace QV
