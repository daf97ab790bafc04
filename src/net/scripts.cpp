// Network functions for scripts.
#include "engine/core/makeable.h"
#include "net/byte_stream_buff.h"
#include "net/net_data_format_change.h"

namespace QV {

MAKEABLE(ByteStreamBuff)
MAKEABLE(ByteStreamBuff, std::string)

static PackHead BytesToHead(const std::string& bytes) {
  return NetDataFormatChange::BytesToStruct<PackHead>(bytes);
}
static const Operation kOperations[] = {
    callable<&NetDataFormatChange::StructToBytes<PackHead>>("QV.NetDataFormatChange.StructToBytes"),
    callable<&BytesToHead>("QV.NetDataFormatChange.BytesToStruct"),
};

}  // namespace QV
