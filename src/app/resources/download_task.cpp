/*
 * Runs one HTTP request as a task: the constructor starts it, and update polls it until it has
 * ended. An empty save path keeps the answer in memory, within a limit of size and time; otherwise
 * it goes to a file below the save folder. The completion callback gets failed requests too and
 * has to look at their error.
 */
#include "app/resources/download_task.h"

#include <filesystem>

#include "app/resources/version_list.h"
#include "engine/assets/assets.h"

namespace QV {

// A path below the player's folder. Links on the way are removed: one that came with somebody's saved games could lead
// to any file of the player's.
static std::string OwnPath(const std::string& savePath) {
  std::filesystem::path file = assets::SaveFolder();
  std::error_code ignored;
  // The path grows by one part before each check: "Download/a.zip" tests "Download", then the file
  // itself. Removing a link leaves its target alone.
  for (const auto& part : std::filesystem::path(NormalPath(savePath)))
    if (std::filesystem::is_symlink(file /= part, ignored)) std::filesystem::remove(file);
  return file;
}

static std::shared_ptr<HttpRequest> Start(const DownloadParam& what) {
  constexpr HttpBounds kMemoryBounds{.bytes = 4 << 20, .seconds = 30};
  if (what._savePath.empty()) return HttpRequest::Get(what._url, kMemoryBounds);
  return HttpRequest::Download(what._url, OwnPath(what._savePath),
                               {.bytes = static_cast<std::size_t>(kMaxPackageBytes)});
}

DownloadTask::DownloadTask(const DownloadParam& downloadParam, Complete downloadComplteCallback,
                           Progress downloadProgressCallback)
    : request(Start(downloadParam)),
      _downloadComplteCallback(std::move(downloadComplteCallback)),
      _downloadProgressCallback(std::move(downloadProgressCallback)) {
  // The members are passed because the parameters were moved from.
  PATCHABLE_NEW(DownloadTask, downloadParam, _downloadComplteCallback, _downloadProgressCallback);
}

bool DownloadTask::update(float interval) {
  const bool done = request->done();
  // Progress is reported before completion, also in the last update. The completion callback is
  // called unchecked, so it must be set.
  if (_downloadProgressCallback) _downloadProgressCallback(request->progress());
  if (done) _downloadComplteCallback(request);
  return !done;
}

DownloadFileTask::DownloadFileTask(const DownloadParam& downloadParam, Complete downloadComplteCallback,
                                   Progress downloadProgressCallback)
    : DownloadTask(downloadParam, downloadComplteCallback, downloadProgressCallback) {
  PATCHABLE_NEW(DownloadFileTask, downloadParam, downloadComplteCallback, downloadProgressCallback);
}

}  // namespace QV
