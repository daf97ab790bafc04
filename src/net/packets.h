// What travels between the game and its server: the two heads, and the packets behind them.
//
//   from the server   total length (4, big-endian), type (2), index (8), error code (2), body
//   to the server     total length (4), type (2), index (8), user's id (36 letters), body
//
// Lengths count the head; all numbers but that one are little-endian. Bytes are held in std::string.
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

// The beginning of a sent packet.
struct PackHead {
  std::uint32_t lenth = 0;
  std::uint16_t cmd = 0;
  std::uint64_t seq = 0;
  RECORD(PackHead, lenth, cmd, seq)
};

// One packet between the wire and those who use it.
struct sSocketData {
  std::string _data;  // the body
  std::uint64_t _msgIndex = 0;
  std::uint16_t _errorCode = 0;  // of received ones
  std::string _userid;           // of sent ones
  std::int32_t _buffLength = 0;  // with the head
  std::int32_t _dataLength = 0;  // of the body
  RECORD(sSocketData, _data, _msgIndex, _errorCode, _userid, _buffLength, _dataLength)
};

// A message of the server, deciphered.
struct sEvent_NetMessageData {
  std::uint64_t _msgIndex = 0;
  std::uint16_t _errorcode = 0;
  std::string _eventData;
  RECORD(sEvent_NetMessageData, _msgIndex, _errorcode, _eventData)
};

}  // namespace QV

namespace QVFw {

// The number at that place. Throws when the bytes end too early.
template <class T>
T NumberAt(std::string_view bytes, std::size_t at = 0) {
  if (bytes.size() < at + sizeof(T)) throw std::out_of_range("The data ends too early.");
  T number;
  std::memcpy(&number, bytes.data() + at, sizeof number);
  return number;
}

// Cuts what a server sends into packets. Holds no more than has arrived.
class DataBuffer {
 public:
  static constexpr std::int32_t kLongest = 16 << 20;  // who announces a longer packet speaks another language

  explicit DataBuffer(int minBuffLen);
  void AddBuffer(std::string_view data) { buff_.append(data); }
  // The oldest packet; false until all of it is there. Throws when what comes next can be none: nothing after it
  // can be read either.
  bool GetData(QV::sSocketData& packet);
  std::size_t capacity() const { return buff_.capacity(); }

 private:
  const std::size_t minBuffLen_;  // what stays reserved
  std::string buff_;
};

}  // namespace QVFw
