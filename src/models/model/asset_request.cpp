/*
 * Runs one asynchronous load at a time and cancels the pending one before it is replaced or its
 * owner goes.
 */
#include "models/model/asset_request.h"

#include "app/resources/resource_mgr.h"
#include "engine/core/patch.h"

namespace Lodra {

AssetRequest::~AssetRequest() { Stop(); }

void AssetRequest::Stop() {
  // load_ is emptied before the cancelling starts, so a nested Stop finds nothing to cancel.
  if (load_) QV::ResourceMgr::CancelLoad(std::exchange(load_, {}));
}

bool AssetRequest::Start(const std::string& name, Answer answer) {
  Stop();
  load_ = QV::ResourceMgr::LoadAsync(name, [name, answer = std::move(answer)](const auto& info) {
    answer(name, info ? info->mainObject() : nullptr);
  });
  return static_cast<bool>(load_);
}

}  // namespace Lodra
