// Writes or reads the values of a message body. A writer throws when read from; a reader throws when written to or read
// past its end. Numbers are little-endian. Blocks, texts, floats and doubles follow their length; the bytes of floats
// and doubles are big-endian.
#pragma once

#include <cstdint>
#include <memory>
#include <sstream>
#include <string>

#include "framework/helper/binary_file.h"

namespace QV {

class ByteStreamBuff {
 public:
  ByteStreamBuff();                                   // writes
  explicit ByteStreamBuff(const std::string& _data);  // reads

  void Write_Byte(std::uint8_t _data);
  void Write_Bytes(const std::string& _data);
  void Write_Int(std::int32_t _data);
  void Write_uInt(std::uint32_t _data);
  void Write_Short(std::int16_t _data);
  void Write_uShort(std::uint16_t _data);
  void Write_Long(std::int64_t _data);
  void Write_uLong(std::uint64_t _data);
  void Write_Bool(bool _data);
  void Write_Float(float _data);
  void Write_Double(double _data);
  void Write_UTF8String(const std::string& _data);
  void Write_UniCodeString(const std::string& _data);

  std::uint8_t Read_Byte();
  std::string Read_Bytes();  // only the remaining bytes, when fewer are left than announced
  std::int32_t Read_Int();
  std::uint32_t Read_uInt();
  std::int16_t Read_Short();
  std::uint16_t Read_uShort();
  std::int64_t Read_Long();
  std::uint64_t Read_uLong();
  bool Read_Bool();
  float Read_Float();
  double Read_Double();
  std::string Read_UTF8String();
  std::string Read_UniCodeString();

  static std::string flip(std::string _data);  // reverses the bytes
  std::string ToArray() const;                 // everything written
  void Close();                                // no other call works afterwards

 private:
  template <class T>
  void Write(T value);
  template <class T>
  T Read();
  template <class T>
  void WriteFlipped(T value);
  template <class T>
  T ReadFlipped();

  std::shared_ptr<std::stringstream> stream;
  std::unique_ptr<BinaryWriter> writer;
  std::unique_ptr<BinaryReader> reader;
};

}  // namespace QV
