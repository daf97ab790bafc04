/*
 * Cuts the stream of received bytes into packets. Bytes collect in one buffer, and each successful
 * GetData takes one packet off its front.
 */
#include "net/packets.h"

namespace QVFw {

DataBuffer::DataBuffer(int minBuffLen) : minBuffLen_(minBuffLen > 0 ? minBuffLen : 1024) {
  buff_.reserve(minBuffLen_);
}

bool DataBuffer::GetData(QV::sSocketData& packet) {
  constexpr int kHeadBytes = QV::Constants::HEAD_LEN_RECIVE;
  packet = {};
  if (buff_.size() < kHeadBytes) return false;
  const auto length = static_cast<std::int32_t>(__builtin_bswap32(NumberAt<std::uint32_t>(buff_)));
  // Lengths from 2^31 up turn negative in the cast, so they fail here and never reach the size_t
  // comparison below.
  if (length < kHeadBytes || length > kMaxPacketBytes)
    throw std::runtime_error("The server announced a packet of " + std::to_string(length) + " bytes.");
  if (buff_.size() < static_cast<std::size_t>(length)) return false;

  packet._buffLength = length;
  packet._dataLength = length - kHeadBytes;
  packet._msgIndex = NumberAt<std::uint64_t>(buff_, 6);
  packet._errorCode = NumberAt<std::uint16_t>(buff_, 14);
  packet._data = buff_.substr(kHeadBytes, packet._dataLength);
  buff_.erase(0, length);
  // Releases the memory of a long packet.
  if (buff_.capacity() > minBuffLen_ && buff_.size() <= minBuffLen_) {
    // erase keeps the capacity, so the rest moves into a smaller string.
    std::string rest;
    rest.reserve(minBuffLen_);
    rest.append(buff_);
    buff_ = std::move(rest);
  }
  return true;
}

}  // namespace QVFw
