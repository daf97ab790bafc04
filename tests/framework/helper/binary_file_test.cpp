/*
 * Writes values to files and to memory through UEBinaryFile and reads them back, comparing the raw
 * bytes where the format matters. One object serves for writing and then for reading, as each open
 * call replaces what was open before. Running out of data or room has to throw.
 */
#include "framework/helper/binary_file.h"

#include <filesystem>

#include "engine/assets/assets.h"

using namespace QVFw;

static std::string BytesOf(const std::string& file) {
  std::string bytes;
  ReadFile(file, bytes);
  return bytes;
}

struct BinaryFile : testing::Test {
  // The name goes beyond ASCII on purpose, so opening and FileName are tested with such a path.
  const std::string path = testing::TempDir() + "模型.bin";
  ~BinaryFile() override { std::filesystem::remove(path); }
};

TEST_F(BinaryFile, WritesWhatModelsHold) {
  UEBinaryFile file(Encoding::Utf16);
  ASSERT_TRUE(file.OpenWrite(path, OPEN_MODE::OPEN_WRITE_CREATE));
  EXPECT_EQ(file.FileName, "模型.bin");
  file.Writer->Write(1);
  file.Writer->Write(1.0f);
  file.Writer->Write(true);
  file.Writer->WriteString("头a😀");
  file.Writer->WriteChars("ab");
  file.Close();
  EXPECT_EQ(file.FileName, "");
  // WriteString puts the length in bytes first, 2 + 2 + 4 = 8, while WriteChars writes none. The
  // count of 22 is needed because the literal contains zero bytes.
  EXPECT_EQ(BytesOf(path),
            std::string("\1\0\0\0\0\0\x80\x3F\1\x8\x34\x59\x61\0\x3D\xD8\0\xDE\x61\0\x62\0", 22));

  ASSERT_TRUE(file.OpenRead(path));
  EXPECT_EQ(file.Reader->Read<std::int32_t>(), 1);
  EXPECT_EQ(file.Reader->Read<float>(), 1);
  EXPECT_TRUE(file.Reader->Read<bool>());
  EXPECT_EQ(file.Reader->ReadString(), "头a😀");
  EXPECT_EQ(file.Reader->ReadChars(2), "ab");
  EXPECT_THROW(file.Reader->Read<bool>(), std::runtime_error);
}

TEST_F(BinaryFile, OpensAsTold) {
  UEBinaryFile file;
  EXPECT_FALSE(file.OpenRead(path));
  EXPECT_FALSE(file.OpenMem({}, OPEN_MODE::OPEN_READ));
  ASSERT_TRUE(file.OpenWrite(path, OPEN_MODE::OPEN_WRITE));
  file.Writer->WriteString(std::string(200, 'x'));
  // Opened again without Close, and the 200 letters must have reached the file nonetheless.
  ASSERT_TRUE(file.OpenWrite(path, OPEN_MODE::OPEN_WRITE));
  file.Writer->WriteBytes("new");
  file.Close();
  // OPEN_WRITE keeps old content. The length of 200 took two bytes, so "new" covers those and one
  // x, leaving 199.
  EXPECT_EQ(BytesOf(path), "new" + std::string(199, 'x'));
  ASSERT_TRUE(file.OpenWrite(path, OPEN_MODE::OPEN_WRITE_CREATE));
  file.Writer->WriteBytes("new");
  file.Close();
  file.Close();
  EXPECT_EQ(BytesOf(path), "new");
}

TEST_F(BinaryFile, MemoryHasItsSize) {
  // Exactly full after two bytes for the number, one for the length and one for the letter.
  char memory[4] = {};
  UEBinaryFile file;
  ASSERT_TRUE(file.OpenWriter(memory));
  file.Writer->Write(std::int16_t{-2});
  file.Writer->WriteString("a");
  EXPECT_THROW(file.Writer->Write(1), std::runtime_error);
  ASSERT_TRUE(file.OpenRead(std::span<char>(memory)));
  EXPECT_EQ(file.Reader->Read<std::int16_t>(), -2);
  EXPECT_EQ(file.Reader->ReadString(), "a");

  // The length is stored with 7 bits in each byte and comes to 2147483647, far more than the bytes
  // that follow.
  char damaged[] = "\xFF\xFF\xFF\xFF\x07 no two gigabytes";
  ASSERT_TRUE(file.OpenRead(std::span<char>(damaged)));
  EXPECT_THROW(file.Reader->ReadString(), std::runtime_error);
}
