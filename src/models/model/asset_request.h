// Loads an asset for its owner. The answer does not come when this is destroyed, or starts another load.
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

  // Calls `answer` in a later frame, with null when there is no such asset. False when nothing was started.
  bool Start(const std::string& name, Answer answer);
  void Stop();

 private:
  Token load_;
};

}  // namespace Lodra
