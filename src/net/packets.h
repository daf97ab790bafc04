// Packets between the game and its server, with their two kinds of heads.
//
//   from the server   total length (4, big-endian), type (2), index (8), error code (2), body
//   to the server     total length (4), type (2), index (8), user's id (36 letters), body
//
// Lengths include the head. All numbers are little-endian, except the total length from the server. Bytes are in
// std::string.
#pragma once

#include <cstdint>
#include <cstring>
#include <stdexcept>
#include <string>
#include <string_view>

#include "engine/types/type.h"
#include "framework/names.h"

namespace QV {

struct Constants {
  static constexpr int HEAD_DATA_LEN = 4, HEAD_TYPE_LEN = 2, HEAD_INDEX_LEN = 8, HEAD_ERRORCODE_LEN = 2,
                       HEAD_USERID_LEN = 36, HEAD_LEN_RECIVE = 16, HEAD_LEN_SEND = 50;
};

// The beginning of a packet to the server.
struct PackHead {
  std::uint32_t lenth = 0;
  std::uint16_t cmd = 0;
  std::uint64_t seq = 0;
  RECORD(PackHead, lenth, cmd, seq)
};

// A sent or received packet, split into its parts.
struct sSocketData {
  std::string _data;  // the body
  std::uint64_t _msgIndex = 0;
  std::uint16_t _errorCode = 0;  // received packets only
  std::string _userid;           // sent packets only
  std::int32_t _buffLength = 0;  // bytes of head and body
  std::int32_t _dataLength = 0;  // bytes of the body
  RECORD(sSocketData, _data, _msgIndex, _errorCode, _userid, _buffLength, _dataLength)
};

// A received message, decrypted.
struct sEvent_NetMessageData {
  std::uint64_t _msgIndex = 0;
  std::uint16_t _errorcode = 0;
  std::string _eventData;
  RECORD(sEvent_NetMessageData, _msgIndex, _errorcode, _eventData)
};

}  // namespace QV

namespace QVFw {

// Reads the number at offset `at`. Throws when the bytes end too early.
template <class T>
T NumberAt(std::string_view bytes, std::size_t at = 0) {
  if (bytes.size() < at + sizeof(T)) throw std::out_of_range("The data ends too early.");
  T number;
  std::memcpy(&number, bytes.data() + at, sizeof number);
  return number;
}

// Splits received bytes into packets. Memory grows only with what has arrived.
class DataBuffer {
 public:
  static constexpr std::int32_t kMaxPacketBytes = 16 << 20;  // a longer packet is an error

  explicit DataBuffer(int minBuffLen);
  void AddBuffer(std::string_view data) { buff_.append(data); }
  // Takes the oldest packet; returns false while it is incomplete. Throws when its length is invalid: nothing after it
  // can be read then.
  bool GetData(QV::sSocketData& packet);
  std::size_t capacity() const { return buff_.capacity(); }

 private:
  const std::size_t minBuffLen_;  // bytes that stay reserved
  std::string buff_;
};

}  // namespace QVFw
