// Converts numbers, texts and records to network bytes and back. Reading throws when there are too few bytes.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "net/packets.h"

namespace QV {

class NetDataFormatChange {
 public:
  // --- Packets to the server
  // Throws when the user's id has fewer than 36 letters, or the total length is too small for the body.
  static std::string SocketDataToBytes(const sSocketData& tmpSocketData);
  static std::string modifySeq(std::string buff, std::uint64_t seq);  // replaces the packet's sequence number

  // --- Records of numbers, field after field
  template <class T>
  static std::string StructToBytes(const T& structObj) {
    std::string bytes;
    const auto add = [&]<class F>(std::size_t offset) {
      bytes.append(reinterpret_cast<const char*>(&structObj) + offset, sizeof(F));
    };
    T::eachField(add);
    return bytes;
  }
  template <class T>
  static T BytesToStruct(std::string_view bytes) {
    T record;
    const auto take = [&]<class F>(std::size_t offset) {
      const F field = NumberAt<F>(bytes);
      std::memcpy(reinterpret_cast<char*>(&record) + offset, &field, sizeof field);
      bytes.remove_prefix(sizeof field);
    };
    T::eachField(take);
    return record;
  }

  // --- Numbers
  static std::string intToByte(std::int32_t i);
  static std::int32_t byteToInt(const std::string& b);
  static std::string uInt16ToByte(std::uint16_t i);
  static std::uint16_t byteToUInt16(const std::string& b);
  static std::string floatToByte(float i);
  static float byteTofloat(const std::string& b);
  static std::string uint64ToByte(std::uint64_t ul);
  static std::uint64_t byteToUint64(const std::string& b);
  static float mSecondToSecondConverter(float milliseconds);

  // --- Texts. Letters outside ASCII become '?', faulty UTF-8 becomes U+FFFD.
  using ByteList = std::vector<std::uint8_t>;
  static std::string ASCIIByteArrayToString(const std::string& characters);
  static std::string ASCIIByteListToString(const ByteList& characters);
  static std::string utf8ByteArrayToString(const std::string& characters);
  static std::string utf8ByteListToString(const ByteList& characters);
  static std::string utf8FixedLengthByteArrayToString(const std::string& characters);  // up to the first zero
  static std::string stringToASCIIByteArray(const std::string& str);
  static ByteList stringToASCIIByteList(const std::string& str);
  static std::string stringToUtf8ByteArray(const std::string& str);
  static ByteList stringToUtf8ByteList(const std::string& str);

  static std::string ConnectBytes(const std::string& data1, const std::string& data2 = "");
  static int GetHeaderLength(const std::shared_ptr<Record>& o);  // bytes of a file that holds the record
};

}  // namespace QV
