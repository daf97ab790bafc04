/*
 * Reads and writes binary data through one stream type, whether it lies in a file or in a caller's
 * memory. UEFile opens and closes the stream; UEBinaryFile then puts a BinaryReader or a
 * BinaryWriter on it, depending on the mode. Both share ownership of the stream, so they have to
 * be dropped before it can close. Texts are UTF-8 in the program and are converted to the chosen
 * encoding only at the stream. Opening reports failure by returning false, reading and writing by
 * throwing.
 */
#include "framework/helper/binary_file.h"

#include <filesystem>
#include <fstream>
#include <stdexcept>

#include "framework/helper/text.h"
#include "framework/logger.h"

namespace QVFw {
namespace {

// The buffer is the first base so that it exists before std::iostream receives a pointer to it. No
// overflow or underflow is overridden, so reaching the end of the memory makes the stream fail and
// never grows it. Reading and writing keep separate positions, both starting at 0.
class MemoryStream : private std::streambuf, public std::iostream {
 public:
  MemoryStream(std::span<char> memory, bool writable) : std::iostream(this) {
    setg(memory.data(), memory.data(), memory.data() + memory.size());
    if (writable) setp(memory.data(), memory.data() + memory.size());
  }
};

std::string Encoded(std::string_view utf8, Encoding encoding) {
  return encoding == Encoding::Utf8 ? std::string(utf8) : QV::Encode(utf8, "UTF-16LE");
}
std::string Decoded(const std::string& bytes, Encoding encoding) {
  return encoding == Encoding::Utf8 ? bytes : QV::Utf8(QV::Utf16Units(bytes));
}

}  // namespace

void BinaryReader::Read(void* to, std::size_t size) {
  if (!stream_->read(static_cast<char*>(to), static_cast<std::streamsize>(size)))
    throw std::runtime_error("The data ends too early.");
}

// Reads piece by piece, so that a wrong length allocates no more memory than there is data.
std::string BinaryReader::ReadBytes(std::size_t count) {
  constexpr std::size_t kPieceBytes = 1 << 16;
  std::string bytes;
  while (bytes.size() < count) {
    const std::size_t done = bytes.size(), piece = std::min(count - done, kPieceBytes);
    bytes.resize(done + piece);
    Read(&bytes[done], piece);
  }
  return bytes;
}

// The length counts encoded bytes, not characters, in groups of seven bits with the lowest first;
// a set top bit means that another byte follows. AC 02 gives 0x2C + (2 << 7) = 300.
std::string BinaryReader::ReadString() {
  std::uint32_t length = 0;
  for (int shift = 0;; shift += 7) {
    const auto byte = Read<std::uint8_t>();
    // The fifth byte may add only three bits, which keeps the length below 2^31 and also ends the
    // loop, because a continuing byte is at least 0x80.
    if (shift == 28 && byte > 0x07) throw std::runtime_error("A text has no sensible length.");
    length |= std::uint32_t{byte & 0x7Fu} << shift;
    if (byte < 0x80) break;
  }
  return Decoded(ReadBytes(length), encoding_);
}

std::string BinaryReader::ReadChars(std::size_t count) {
  if (encoding_ == Encoding::Utf16) return Decoded(ReadBytes(count * 2), encoding_);
  std::string text;
  for (; count > 0; --count) {
    const auto first = Read<std::uint8_t>();
    text += static_cast<char>(first);
    // The first byte of a UTF-8 character tells how many follow: 0xE4 needs two more, an ASCII
    // letter none.
    text += ReadBytes(first >= 0xF0 ? 3 : first >= 0xE0 ? 2 : first >= 0xC0 ? 1 : 0);
  }
  return text;
}

void BinaryWriter::WriteBytes(std::string_view bytes) {
  if (!stream_->write(bytes.data(), static_cast<std::streamsize>(bytes.size())))
    throw std::runtime_error("There is no room for more data.");
  // Reached only after a successful write, so a failed one is not counted.
  size_ += bytes.size();
}

void BinaryWriter::WriteString(std::string_view utf8) {
  const std::string bytes = Encoded(utf8, encoding_);
  auto length = static_cast<std::uint32_t>(bytes.size());
  // The cast keeps the low eight bits: 300 is written as AC, then 2 remains and is written as 02.
  // ReadString reverses this.
  for (; length >= 0x80; length >>= 7) Write(static_cast<std::uint8_t>(length | 0x80));
  Write(static_cast<std::uint8_t>(length));
  WriteBytes(bytes);
}

void BinaryWriter::WriteChars(std::string_view utf8) { WriteBytes(Encoded(utf8, encoding_)); }

// Closes the old stream first, even if the new one then fails to open. A missing file is an
// ordinary false when reading; other failures are logged as well. The names are set only on
// success.
bool UEFile::Open(const std::string& path, OPEN_MODE mode) {
  Close();
  try {
    const bool exists = std::filesystem::exists(path), reads = mode == OPEN_MODE::OPEN_READ;
    if (reads && !exists) return false;
    if (!reads && exists)
      std::filesystem::permissions(path, std::filesystem::perms::owner_write,
                                   std::filesystem::perm_options::add);
    auto how = std::ios::binary | std::ios::in;
    if (!reads) how |= std::ios::out;
    // Without trunc, opening for both reading and writing fails on a file that does not exist, so
    // OPEN_WRITE needs it for a new file too.
    if (mode == OPEN_MODE::OPEN_WRITE_CREATE || !exists) how |= std::ios::trunc;
    auto file = std::make_shared<std::fstream>(path, how);
    if (!*file) throw std::runtime_error(path + " cannot be opened");
    mStream = std::move(file);
  } catch (const std::exception& error) {
    QV::LDLog::LogException(&error);
    return false;
  }
  FilePath = path;
  FileName = std::filesystem::path(path).filename().string();
  return true;
}

bool UEFile::OpenMem(std::span<char> buf, OPEN_MODE mode) {
  Close();
  if (!buf.data()) return false;
  mStream = std::make_shared<MemoryStream>(buf, mode != OPEN_MODE::OPEN_READ);
  return true;
}

void UEFile::Close() {
  if (!mStream) return;
  // A stream that was read to its end would otherwise fail in flush and be reported as badly
  // written.
  mStream->clear();  // resets the end-of-file flag
  if (!mStream->flush()) QV::LDLog::LogError(FilePath + " was not written to its end");
  mStream = nullptr;
  FileName.clear();
  FilePath.clear();
}

// The base Open calls the virtual Close, which drops the old Reader and Writer before Attach makes
// a new one. Attach passes on CurEncoding as it is now; changing it later does not affect an open
// file.
bool UEBinaryFile::Open(const std::string& path, OPEN_MODE mode) {
  return UEFile::Open(path, mode) && Attach(mode);
}
bool UEBinaryFile::OpenMem(std::span<char> buf, OPEN_MODE mode) {
  return UEFile::OpenMem(buf, mode) && Attach(mode);
}

bool UEBinaryFile::Attach(OPEN_MODE mode) {
  if (mode == OPEN_MODE::OPEN_READ)
    Reader = std::make_unique<BinaryReader>(mStream, CurEncoding);
  else
    Writer = std::make_unique<BinaryWriter>(mStream, CurEncoding);
  return true;
}

// Reader and Writer hold the stream too; if they stayed, the base could not release it and the
// file would remain open.
void UEBinaryFile::Close() {
  Reader = nullptr;
  Writer = nullptr;
  UEFile::Close();
}

}  // namespace QVFw
