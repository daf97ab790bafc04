/*
 * Packs values into a byte string, or unpacks them, one after the other. Each constructor creates
 * either the writer or the reader, and the one left null is how Write and Read notice a call in
 * the wrong direction. Texts, floats and doubles all go through Write_Bytes and Read_Bytes. The
 * data does not name its types, so values must be read in the order and with the types they were
 * written.
 */
#include "net/byte_stream_buff.h"

#include "framework/helper/text.h"
#include "net/net_data_format_change.h"

namespace QV {

ByteStreamBuff::ByteStreamBuff()
    : stream(std::make_shared<std::stringstream>()),
      writer(std::make_unique<BinaryWriter>(stream, Encoding::Utf8)) {}

ByteStreamBuff::ByteStreamBuff(const std::string& _data)
    : stream(std::make_shared<std::stringstream>(_data)),
      reader(std::make_unique<BinaryReader>(stream, Encoding::Utf8)) {}

template <class T>
void ByteStreamBuff::Write(T value) {
  if (!writer) throw std::logic_error("This stream is not for writing.");
  writer->Write(value);
}

template <class T>
T ByteStreamBuff::Read() {
  if (!reader) throw std::logic_error("This stream is not for reading.");
  return reader->Read<T>();
}

// A float takes 8 bytes in the stream and a double 12, because of the length. On a little-endian
// machine 1.0f is 00 00 80 3F in memory and is written as 04 00 00 00 3F 80 00 00.
template <class T>
void ByteStreamBuff::WriteFlipped(T value) {
  Write_Bytes(flip({reinterpret_cast<const char*>(&value), sizeof value}));
}

template <class T>
T ByteStreamBuff::ReadFlipped() {
  std::string bytes = Read_Bytes();
  return NumberAt<T>(flip(std::move(bytes)));
}

void ByteStreamBuff::Write_Byte(std::uint8_t _data) { Write(_data); }
void ByteStreamBuff::Write_Int(std::int32_t _data) { Write(_data); }
void ByteStreamBuff::Write_uInt(std::uint32_t _data) { Write(_data); }
void ByteStreamBuff::Write_Short(std::int16_t _data) { Write(_data); }
void ByteStreamBuff::Write_uShort(std::uint16_t _data) { Write(_data); }
void ByteStreamBuff::Write_Long(std::int64_t _data) { Write(_data); }
void ByteStreamBuff::Write_uLong(std::uint64_t _data) { Write(_data); }
void ByteStreamBuff::Write_Bool(bool _data) { Write(_data); }
void ByteStreamBuff::Write_Float(float _data) { WriteFlipped(_data); }
void ByteStreamBuff::Write_Double(double _data) { WriteFlipped(_data); }

std::uint8_t ByteStreamBuff::Read_Byte() { return Read<std::uint8_t>(); }
std::int32_t ByteStreamBuff::Read_Int() { return Read<std::int32_t>(); }
std::uint32_t ByteStreamBuff::Read_uInt() { return Read<std::uint32_t>(); }
std::int16_t ByteStreamBuff::Read_Short() { return Read<std::int16_t>(); }
std::uint16_t ByteStreamBuff::Read_uShort() { return Read<std::uint16_t>(); }
std::int64_t ByteStreamBuff::Read_Long() { return Read<std::int64_t>(); }
std::uint64_t ByteStreamBuff::Read_uLong() { return Read<std::uint64_t>(); }
bool ByteStreamBuff::Read_Bool() { return Read<bool>(); }
float ByteStreamBuff::Read_Float() { return ReadFlipped<float>(); }
double ByteStreamBuff::Read_Double() { return ReadFlipped<double>(); }

void ByteStreamBuff::Write_Bytes(const std::string& _data) {
  // The cast keeps the length at 4 bytes, where size_t often has 8. This call also throws for a
  // reader, before the null writer is used below.
  Write(static_cast<std::int32_t>(_data.size()));
  writer->WriteBytes(_data);
}

std::string ByteStreamBuff::Read_Bytes() {
  const auto count = Read<std::int32_t>();
  // A negative count would become a huge size_t in the min below, and all remaining bytes would be
  // returned.
  if (count < 0) throw std::runtime_error("A block cannot have " + std::to_string(count) + " bytes.");
  const auto here = stream->tellg();
  // Jumps to the end to measure what is left; the next line goes back. With a count of 10 and 6
  // bytes left, 6 are returned.
  const auto left = stream->seekg(0, std::ios::end).tellg() - here;
  stream->seekg(here);
  return reader->ReadBytes(std::min<std::size_t>(count, left));
}

void ByteStreamBuff::Write_UTF8String(const std::string& _data) { Write_Bytes(_data); }
std::string ByteStreamBuff::Read_UTF8String() {
  return NetDataFormatChange::utf8ByteArrayToString(Read_Bytes());
}

// The length counts bytes, not characters: "Hi" is written as 4, then 48 00 69 00.
void ByteStreamBuff::Write_UniCodeString(const std::string& _data) { Write_Bytes(Encode(_data, "UTF-16LE")); }
std::string ByteStreamBuff::Read_UniCodeString() {
  const std::string bytes = Read_Bytes();
  // A UTF-16 unit needs two bytes, so a single one left over is shown as the replacement
  // character.
  return Utf8(Utf16Units(bytes)) + (bytes.size() % 2 ? "\uFFFD" : "");
}

std::string ByteStreamBuff::flip(std::string _data) {
  std::reverse(_data.begin(), _data.end());
  return _data;
}

std::string ByteStreamBuff::ToArray() const {
  if (!stream) throw std::logic_error("This stream is closed.");
  // Copies the whole buffer whatever the read position, and can be called repeatedly while writing
  // goes on.
  return stream->str();
}

// The null pointers make the checks in Write, Read and ToArray throw. A second call does nothing.
void ByteStreamBuff::Close() {
  stream.reset();
  writer.reset();
  reader.reset();
}

}  // namespace QV
