// Binary files of models: numbers in little-endian order, without a header.
//
//   UEBinaryFile file(Encoding::Utf16);
//   if (file.OpenRead(path)) count = file.Reader->Read<std::int32_t>();
#pragma once

#include <cstdint>
#include <iostream>
#include <memory>
#include <span>
#include <string>
#include <type_traits>

#include "engine/types/enum.h"
#include "framework/names.h"

namespace QVFw {

NAMED_ENUM(FILE_TYPE, BINARY = 0, TEXT = 1)
NAMED_ENUM(OPEN_MODE, OPEN_READ = 0,
           OPEN_WRITE = 1,         // overwrites the file from its beginning; the rest stays
           OPEN_WRITE_CREATE = 2)  // replaces the file
enum class Encoding { Utf8, Utf16 };

// The reader and the writer throw when there is no more data, or no more room.
class BinaryReader {
 public:
  BinaryReader(std::shared_ptr<std::iostream> stream, Encoding encoding)
      : stream_(std::move(stream)), encoding_(encoding) {}

  template <class T>
  T Read() {
    static_assert(std::is_arithmetic_v<T>);
    if constexpr (std::is_same_v<T, bool>) {
      return Read<std::uint8_t>() != 0;
    } else {
      T value;
      Read(&value, sizeof value);
      return value;
    }
  }
  std::string ReadString();                  // reads the length, then the text; returns UTF-8
  std::string ReadChars(std::size_t count);  // characters of the basic plane; returns UTF-8
  std::string ReadBytes(std::size_t count);

 private:
  void Read(void* to, std::size_t size);
  std::shared_ptr<std::iostream> stream_;
  Encoding encoding_;
};

class BinaryWriter {
 public:
  BinaryWriter(std::shared_ptr<std::iostream> stream, Encoding encoding)
      : stream_(std::move(stream)), encoding_(encoding) {}

  template <class T>
  requires std::is_arithmetic_v<T>
  void Write(T value) { WriteBytes({reinterpret_cast<const char*>(&value), sizeof value}); }
  void WriteString(std::string_view utf8);
  void WriteChars(std::string_view utf8);  // without a length
  void WriteBytes(std::string_view bytes);
  std::size_t Size() const { return size_; }  // bytes written

 private:
  std::shared_ptr<std::iostream> stream_;
  Encoding encoding_;
  std::size_t size_ = 0;
};

// A file, or a part of memory that is used like one.
class UEFile {
 public:
  Encoding CurEncoding;
  std::string FileName;  // without its folder
  std::string FilePath;
  FILE_TYPE FileType;

  explicit UEFile(FILE_TYPE ftype, Encoding encode = Encoding::Utf8) : CurEncoding(encode), FileType(ftype) {}
  virtual ~UEFile() = default;
  UEFile(const UEFile&) = delete;

  // Returns false when it cannot be opened. Closes what was open before.
  virtual bool Open(const std::string& path, OPEN_MODE mode);
  virtual bool OpenMem(std::span<char> buf, OPEN_MODE mode);  // of fixed size; it has to outlive the file
  virtual void Close();
  bool OpenRead(const std::string& path) { return Open(path, OPEN_MODE::OPEN_READ); }
  bool OpenRead(std::span<char> mem) { return OpenMem(mem, OPEN_MODE::OPEN_READ); }
  bool OpenWrite(const std::string& path, OPEN_MODE mode) { return Open(path, mode); }
  bool OpenWriter(std::span<char> mem) { return OpenMem(mem, OPEN_MODE::OPEN_WRITE); }

 protected:
  std::shared_ptr<std::iostream> mStream;  // null while closed
};

class UEBinaryFile : public UEFile {
 public:
  std::unique_ptr<BinaryReader> Reader;  // while open for reading
  std::unique_ptr<BinaryWriter> Writer;  // while open for writing

  explicit UEBinaryFile(Encoding encode = Encoding::Utf8) : UEFile(FILE_TYPE::BINARY, encode) {}
  bool Open(const std::string& path, OPEN_MODE mode) override;
  bool OpenMem(std::span<char> buf, OPEN_MODE mode) override;
  void Close() override;

 private:
  bool Attach(OPEN_MODE mode);
};

}  // namespace QVFw
