// Reads damaged files of models and skins: this must return false, not crash.
#include <cstdint>

#include "framework/logger.h"
#include "models/model/ld_model.h"

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
  QVFw::QVLogger::Enable = QVFw::BRDebuger::EnableLog = false;
  std::string bytes(reinterpret_cast<const char*>(data), size);
  Lodra::LDModel model, copy;
  if (model.LoadData(bytes)) copy.CloneData(&model);
  Lodra::LDModelSkinData().LoadBytes("", bytes);
  return 0;
}
