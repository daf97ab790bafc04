#include "data/config/net_config.h"

#include "framework/helper/record_files.h"

namespace QV {

std::shared_ptr<NetConfig> NetConfig::Import() {
  return ImportOr("Data/network.gdata", std::make_shared<NetConfig>());
}

}  // namespace QV
