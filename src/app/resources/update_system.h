// Downloads newer resources before the game loads any: the server's list of versions, then one by one the packages that
// are newer than the installed version, which are all installed together. The caller's callbacks decide what happens
// after a failure.
//
// Only with hot patching, and only when the setup configuration names a server.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "app/resources/version_list.h"
#include "engine/platform/http.h"
#include "engine/types/enum.h"
#include "framework/singleton.h"
#include "framework/sub_system.h"

namespace QV {

NAMED_ENUM(EUpdateState, Check = 0, Download, Load, Complete)  // the body of UPDATE_STATE

// All are optional. The answer false ends the update.
struct ResUpdateCallbacks {
  using Retry = std::function<void()>;
  using Answer = std::function<void(bool goesOn)>;
  std::function<void(Retry)> _downloadResVersionInfoFileFailCallback;    // the list is missing or invalid
  std::function<void(float)> _downloadResourceProgress;                  // of all packages, 0..1
  std::function<void()> _downloadCompteCallback;                         // the newest resources are installed
  std::function<void(float bytes, Answer)> _requestDownloadResCallback;  // there are newer packages
  std::function<void(Answer)> _downloadResFailCallback;                  // true tries the package again
  std::function<void(Answer)> _diskFullCallback;                         // the same, for a full disk
  std::function<void()> _upgradeAppCallback;  // the newest resources need a newer application
};

class UpdateSystem : public SingletonNewFirst<UpdateSystem>, public IGameSubSystem {
 public:
  void loadUpdateNeedConfig();  // the texts of the update's screen and its questions
  void startResCheck(ResUpdateCallbacks resUpdateCallbacks);

  // Returns the installed version, or the application's own if that is newer. Then older resources are removed.
  static std::string ResourceVersion();
  static void setResourceVersion(const std::string& version);
  static void delOldResource();
  static std::uint64_t getResVerFromLocal();  // the application's version
  void fixError();                            // forgets the installed version

  // --- Versions as four numbers, and as one number that compares like them; 0, logged, for an invalid text
  static std::uint64_t getVerFromString(const std::string& verStr);
  static std::string getStrVerFromUInt64(std::uint64_t ver);
  static std::string getShortVerFromLongVer(const std::string& longVer);  // without the last number

 private:
  void downloadResVersionInfoFile();
  void downloadResInfoFileCallback(std::shared_ptr<HttpRequest> request);
  void parseResVersion(const std::string& str);  // throws for an invalid list
  bool parseNeedUpdateApp();
  void parseNeedDownload();

  void downloadUpdateResources(bool isDownload);
  void downloadSingleResProgressCallback(float progress);
  void downloadUpdatePackageCallback(std::shared_ptr<HttpRequest> request);
  void OnPackageComplete();

  void extractPackages();
  void OnExtractComplete();
  void OnExtractFail(const std::string& error, bool diskFull);
  void AskAgain(bool diskFull, ResUpdateCallbacks::Answer action);
  std::uint64_t VersionToUpdate();
  void deleteOldPackages();  // of interrupted updates, when not needed any more
  void deleteDownloadPackage();
  void updateResComplte();

  std::string _resUrl;
  std::string _tarResVer;
  std::vector<VersionInfo> _resVerList, _needDownloadList;
  std::size_t _curDownload = 0;  // index in _needDownloadList
  std::int64_t downloadTotalSize = 0, downloadCurSize = 0;
  ResUpdateCallbacks _resUpdateCallbacks;
};

}  // namespace QV
