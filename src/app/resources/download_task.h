// Downloads that the task system watches over.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>

#include "engine/platform/http.h"
#include "framework/task_system.h"

namespace QV {

struct DownloadParam {
  std::string _url;
  std::string _savePath;  // below the player's folder; empty: into the memory
  std::int64_t size = 0;  // at most; 0: not known
};

// Downloads from the moment it is made.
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

// Into a file, which is there when the completion is called without an error.
class DownloadFileTask : public DownloadTask {
 public:
  DownloadFileTask(const DownloadParam& downloadParam, Complete downloadComplteCallback,
                   Progress downloadProgressCallback = {});
};

}  // namespace QV
