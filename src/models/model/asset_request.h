// Loads an asset for its owner. After Stop, another Start or its destruction, the callback is not called.
#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/core/event.h"
#include "engine/types/asset.h"
#include "framework/names.h"

namespace Lodra {

class AssetRequest {
 public:
  using Answer = std::function<void(const std::string& name, const std::shared_ptr<Asset>& asset)>;

  AssetRequest() = default;
  AssetRequest(const AssetRequest&) = delete;
  ~AssetRequest();

  // Calls `answer` in a later frame, with null when the asset is missing. Returns false when nothing was started.
  bool Start(const std::string& name, Answer answer);
  void Stop();

 private:
  Token load_;
};

}  // namespace Lodra
