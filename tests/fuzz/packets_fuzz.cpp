// Cuts damaged server data into packets. The result must not depend on the pieces in which the data arrives, and must
// not be larger than the data.
#include <cstdlib>

#include "net/packets.h"

static std::string Read(std::string_view stream, std::size_t piece) {
  QVFw::DataBuffer buffer(64);
  std::string read;
  try {
    while (!stream.empty()) {
      buffer.AddBuffer(stream.substr(0, piece));
      stream.remove_prefix(std::min(piece, stream.size()));
      for (QV::sSocketData packet; buffer.GetData(packet);) read += packet._data + "|";
    }
  } catch (const std::runtime_error&) {
    read += "refused";
  }
  return read;
}

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
  const std::string_view stream(reinterpret_cast<const char*>(data), size);
  if (Read(stream, 1) != Read(stream, size + 1) || Read(stream, 7).size() > 2 * size + 10) std::abort();
  return 0;
}
