// Downloads, as tasks of the task system.
#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/platform/http.h"
#include "framework/task_system.h"

namespace QV {

struct DownloadParam {
  std::string _url;
  std::string _savePath;  // below the player's folder; empty: into memory
};

// Begins the download when it is created.
class DownloadTask : public LDTask {
 public:
  using Complete = std::function<void(std::shared_ptr<HttpRequest>)>;
  using Progress = std::function<void(float)>;

  DownloadTask(const DownloadParam& downloadParam, Complete downloadComplteCallback,
               Progress downloadProgressCallback = {});
  bool update(float interval) override;

 private:
  std::shared_ptr<HttpRequest> request;
  Complete _downloadComplteCallback;
  Progress _downloadProgressCallback;
};

// Downloads into a file. The file is complete when the callback gets a request without an error.
class DownloadFileTask : public DownloadTask {
 public:
  DownloadFileTask(const DownloadParam& downloadParam, Complete downloadComplteCallback,
                   Progress downloadProgressCallback = {});
};

}  // namespace QV
