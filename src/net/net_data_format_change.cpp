/*
 * Builds outgoing packets and converts single values by copying their memory, so numbers keep the
 * byte order of the machine. Lengths are checked before a packet is assembled, and reading goes
 * through NumberAt, which throws on short input. Texts are held as UTF-8 in strings; the byte-list
 * variants share the code of the string variants where they have to convert anything.
 */
#include "net/net_data_format_change.h"

#include "data/record.h"
#include "engine/ui/text.h"
#include "framework/helper/text.h"

namespace QV {
namespace {

template <class T>
std::string Bytes(T number) {
  return {reinterpret_cast<const char*>(&number), sizeof number};
}

}  // namespace

// --- Packets to the server

std::string NetDataFormatChange::SocketDataToBytes(const sSocketData& tmpSocketData) {
  const sSocketData& data = tmpSocketData;
  const std::string user = stringToASCIIByteArray(data._userid);
  if (user.size() < Constants::HEAD_USERID_LEN) throw std::invalid_argument("The user's id is too short.");
  // The negative case is tested first, because the cast would turn -1 into a huge size. The body
  // may be longer than _dataLength; the surplus is not sent.
  if (data._dataLength < 0 || data._data.size() < static_cast<std::size_t>(data._dataLength) ||
      data._buffLength < Constants::HEAD_LEN_SEND + data._dataLength)
    throw std::invalid_argument("The packet's lengths do not fit its body.");
  constexpr std::uint16_t kCommand = 0;
  // The order is the packet's layout: total length, command, sequence number, user id, body.
  // modifySeq relies on the position of the sequence number.
  std::string bytes = Bytes(data._buffLength) + Bytes(kCommand) + Bytes(data._msgIndex) +
                      user.substr(0, Constants::HEAD_USERID_LEN) + data._data.substr(0, data._dataLength);
  // A total length greater than head and body together is filled up with zero bytes.
  bytes.resize(data._buffLength);
  return bytes;
}

std::string NetDataFormatChange::modifySeq(std::string buff, std::uint64_t seq) {
  // The value read is dropped; the call is there for its length check. The number takes bytes 6 to
  // 13, so the packet needs at least 14.
  NumberAt<std::uint64_t>(buff, 6);  // throws when the packet is too short
  return buff.replace(6, sizeof seq, Bytes(seq));
}

// --- Numbers

std::string NetDataFormatChange::intToByte(std::int32_t i) { return Bytes(i); }
std::int32_t NetDataFormatChange::byteToInt(const std::string& b) { return NumberAt<std::int32_t>(b); }
std::string NetDataFormatChange::uInt16ToByte(std::uint16_t i) { return Bytes(i); }
std::uint16_t NetDataFormatChange::byteToUInt16(const std::string& b) { return NumberAt<std::uint16_t>(b); }
std::string NetDataFormatChange::floatToByte(float i) { return Bytes(i); }
float NetDataFormatChange::byteTofloat(const std::string& b) { return NumberAt<float>(b); }
std::string NetDataFormatChange::uint64ToByte(std::uint64_t ul) { return Bytes(ul); }
std::uint64_t NetDataFormatChange::byteToUint64(const std::string& b) { return NumberAt<std::uint64_t>(b); }
float NetDataFormatChange::mSecondToSecondConverter(float milliseconds) { return milliseconds / 1000; }

// --- Texts

std::string NetDataFormatChange::ASCIIByteArrayToString(const std::string& characters) {
  std::string text = characters;
  for (char& c : text)
    if (c & 0x80) c = '?';
  return text;
}
std::string NetDataFormatChange::ASCIIByteListToString(const ByteList& characters) {
  return ASCIIByteArrayToString({characters.begin(), characters.end()});
}

std::string NetDataFormatChange::utf8ByteArrayToString(const std::string& characters) {
  std::string text;
  for (std::string_view rest = characters; !rest.empty();) {
    // NextCharacter shortens `rest` by what it has read, so the difference in size is the length
    // of the letter. After a letter of three bytes, those three are copied unchanged.
    const std::string_view letter = rest;
    const bool faulty = NextCharacter(rest) == U'\uFFFD';
    text += faulty ? "\uFFFD" : letter.substr(0, letter.size() - rest.size());
  }
  return text;
}
std::string NetDataFormatChange::utf8ByteListToString(const ByteList& characters) {
  return utf8ByteArrayToString({characters.begin(), characters.end()});
}
std::string NetDataFormatChange::utf8FixedLengthByteArrayToString(const std::string& characters) {
  // Without a zero, find returns npos and substr takes the whole text.
  return utf8ByteArrayToString(characters.substr(0, characters.find('\0')));
}

std::string NetDataFormatChange::stringToASCIIByteArray(const std::string& str) {
  return Encode(str, "ASCII");
}
NetDataFormatChange::ByteList NetDataFormatChange::stringToASCIIByteList(const std::string& str) {
  const std::string bytes = stringToASCIIByteArray(str);
  return {bytes.begin(), bytes.end()};
}
// Texts are UTF-8 already, so the bytes stay as they are.
std::string NetDataFormatChange::stringToUtf8ByteArray(const std::string& str) { return str; }
NetDataFormatChange::ByteList NetDataFormatChange::stringToUtf8ByteList(const std::string& str) {
  return {str.begin(), str.end()};
}

std::string NetDataFormatChange::ConnectBytes(const std::string& data1, const std::string& data2) {
  return data1 + data2;
}

int NetDataFormatChange::GetHeaderLength(const std::shared_ptr<Record>& o) {
  PATCHABLE_STATIC(NetDataFormatChange::GetHeaderLength, maybe(o));
  // Writes the complete record just to measure it, so the cost grows with the record.
  return static_cast<int>(data::WriteRecord(o).size());
}

}  // namespace QV
