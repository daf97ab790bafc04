/*
 * Unpacks archives from a file or from memory, and writes new ones, by means of libzip. Unpacking
 * first reads and checks the list of entries, then copies them to disk block by block. Packing
 * only registers files with the open archive; their content is read and the result written when
 * Write closes it. An Archive object holds the libzip handle throughout, and failures of libzip
 * become exceptions.
 */
#include "app/resources/zip_helper.h"

#include <zip.h>

#include <algorithm>
#include <cerrno>
#include <cstdio>
#include <filesystem>
#include <memory>
#include <stdexcept>
#include <system_error>
#include <vector>

#include "engine/assets/assets.h"

namespace fs = std::filesystem;

namespace QVFw {
namespace {

constexpr zip_uint64_t kMaxUnpackedBytes = 4ull << 30;

[[noreturn]] void Fail(const std::string& archive, const std::string& reason) {
  throw std::runtime_error("The archive " + archive + ": " + reason);
}

// Owns the libzip handle. Unless Write has succeeded, the destructor discards all changes, so an
// exception while files are added leaves an existing archive on the disk as it was.
class Archive {
 public:
  Archive(std::string name, int flags) : name_(std::move(name)) {
    int error = 0;
    zip_ = zip_open(name_.c_str(), flags, &error);
    if (!zip_) FailWith(error);
  }
  explicit Archive(std::string_view bytes) : name_("in memory") {
    zip_error_t error;
    zip_error_init(&error);
    // The 0 means that libzip neither copies nor frees the bytes, so they must outlive this
    // object.
    zip_source_t* source = zip_source_buffer_create(bytes.data(), bytes.size(), 0, &error);
    zip_ = source ? zip_open_from_source(source, ZIP_RDONLY, &error) : nullptr;
    if (zip_) return;
    // Only a successful open takes over the source. Until then it is freed here, and null is
    // allowed.
    zip_source_free(source);
    FailWith(zip_error_code_zip(&error));
  }
  ~Archive() {
    if (zip_) zip_discard(zip_);
  }
  Archive(const Archive&) = delete;

  void Write() {
    // A successful close also frees the handle, hence the null below. After a failure the handle
    // stays valid: Fail reads its error text, and the destructor discards it.
    if (zip_close(zip_) != 0) Fail();
    zip_ = nullptr;
  }

  [[noreturn]] void Fail() const { Fail(zip_strerror(zip_)); }
  [[noreturn]] void Fail(const std::string& reason) const { QVFw::Fail(name_, reason); }
  zip_t* get() const { return zip_; }

 private:
  [[noreturn]] void FailWith(int code) const {
    zip_error_t error;
    zip_error_init_with_code(&error, code);
    // The text belongs to the error object, so it is copied before zip_error_fini.
    const std::string reason = zip_error_strerror(&error);
    zip_error_fini(&error);
    Fail(reason);
  }

  std::string name_;
  zip_t* zip_ = nullptr;
};

struct Entry {
  zip_uint64_t index, size;
  std::string path;  // below the folder; that of a folder ends in "/"
};

// Compares whole parts of the path: "a/../b" is refused although it would stay inside, while
// "a..b" passes.
bool IsOutsideFolder(const fs::path& path) {
  return path.is_absolute() || std::find(path.begin(), path.end(), "..") != path.end();
}

std::vector<Entry> ReadEntries(const Archive& archive) {
  std::vector<Entry> entries;
  zip_uint64_t all = 0;
  const zip_int64_t count = zip_get_num_entries(archive.get(), 0);
  for (zip_int64_t i = 0; i < count; ++i) {
    zip_stat_t about;
    if (zip_stat_index(archive.get(), static_cast<zip_uint64_t>(i), 0, &about) != 0) archive.Fail();
    std::string path = about.name;
    // Must precede the check below: elsewhere than on Windows, "..\x" would count as one
    // harmless-looking name, but "../x" has the part "..".
    std::replace(path.begin(), path.end(), '\\', '/');
    if (IsOutsideFolder(path)) archive.Fail(path + " leads out of the folder");
    // `all` never exceeds the limit, so the subtraction cannot wrap, as a sum of sizes could. With
    // 3 GiB counted, an entry of 1 GiB still passes and one byte more fails.
    if (about.size > kMaxUnpackedBytes - all) archive.Fail("it is too large");
    all += about.size;
    entries.push_back({about.index, about.size, std::move(path)});
  }
  return entries;
}

void Unpack(const Archive& archive, const Entry& entry, const std::string& target,
            const std::stop_token& stop) {
  const std::unique_ptr<zip_file_t, int (*)(zip_file_t*)> file(zip_fopen_index(archive.get(), entry.index, 0),
                                                               zip_fclose);
  if (!file) archive.Fail();
  // An archive may contain a file without an entry for its folder.
  fs::create_directories(fs::path(target).parent_path());
  fs::remove(target);  // hard links to the old file keep its content
  // Keeps errno as the exception's code, so that a caller can tell a full disk from other
  // failures. It must run directly after the failed call, before errno changes.
  const auto fail = [&] { throw std::system_error(errno, std::generic_category(), target); };
  std::unique_ptr<std::FILE, int (*)(std::FILE*)> out(std::fopen(target.c_str(), "wb"), std::fclose);
  if (!out) fail();
  zip_uint64_t left = entry.size;
  std::vector<char> block(1 << 16);
  for (zip_int64_t read; (read = zip_fread(file.get(), block.data(), block.size())) != 0;) {
    if (stop.stop_requested()) archive.Fail("stopped");
    // The size from the list of entries is a hard bound here, so the total checked in ReadEntries
    // also holds for the bytes really written.
    if (read < 0 || static_cast<zip_uint64_t>(read) > left) archive.Fail(entry.path + " is damaged");
    const auto count = static_cast<std::size_t>(read);
    if (std::fwrite(block.data(), 1, count, out.get()) != count) fail();
    left -= static_cast<zip_uint64_t>(read);
  }
  // The data ended before the stated size was reached.
  if (left > 0) archive.Fail(entry.path + " is damaged");
  // Buffered bytes may reach the disk only now, so a full disk can first show here. The pointer is
  // released beforehand, because the file must not be closed a second time.
  if (std::fclose(out.release()) != 0) fail();
}

void Unpack(const Archive& archive, const std::string& folder, const std::string& password, bool overWrite,
            const std::stop_token& stop = {}) {
  // Applies to entries opened later through this handle, so it comes before the loop.
  if (!password.empty()) zip_set_default_password(archive.get(), password.c_str());
  const fs::path root = folder.empty() ? fs::current_path() : fs::path(folder);
  for (const Entry& entry : ReadEntries(archive)) {
    const fs::path target = root / entry.path;
    if (entry.path.ends_with('/'))
      fs::create_directories(target);
    else if (overWrite || !fs::exists(target))
      Unpack(archive, entry, target, stop);
  }
}

// Registers a file under a name, replacing an entry of the same name. The file must stay in place
// until the archive is closed, since its content is read then.
void Add(zip_t* archive, const std::string& file, const std::string& name, int compressionLevel) {
  zip_source_t* source = zip_source_file(archive, file.c_str(), 0, -1);
  const zip_int64_t index = zip_file_add(archive, name.c_str(), source, ZIP_FL_ENC_UTF_8 | ZIP_FL_OVERWRITE);
  if (index < 0) {
    // The archive owns the source only after zip_file_add succeeds.
    zip_source_free(source);
    Fail(name, zip_strerror(archive));
  }
  zip_set_file_compression(archive, static_cast<zip_uint64_t>(index), ZIP_CM_DEFLATE,
                           static_cast<zip_uint32_t>(compressionLevel));
}

// An existing file counts as empty, so its old entries do not get into the new archive.
constexpr int kCreateFlags = ZIP_CREATE | ZIP_TRUNCATE;

}  // namespace

void ZipHelper::UnZip(const std::string& zipedFile, const std::string& strDirectory,
                      const std::string& password, bool overWrite, const std::stop_token& stop) {
  Unpack(Archive(zipedFile, ZIP_RDONLY), strDirectory, password, overWrite, stop);
}

void ZipHelper::UnZipData(std::string_view compressedData, const std::string& strDirectory,
                          const std::string& password, bool overWrite) {
  // The temporary archive lasts until Unpack returns, so the data need only stay valid for this
  // call.
  Unpack(Archive(compressedData), strDirectory, password, overWrite);
}

void ZipHelper::ZipFile(const std::string& fileToZip, const std::string& zipedFile, int compressionLevel) {
  if (!fs::exists(fileToZip)) throw std::runtime_error("指定要压缩的文件: " + fileToZip + " 不存在!");
  Archive archive(zipedFile, kCreateFlags);
  Add(archive.get(), fileToZip, fs::path(fileToZip).filename(), compressionLevel);
  archive.Write();
}

void ZipHelper::ZipFileDirectory(const std::string& strDirectory, const std::string& zipedFile) {
  Archive archive(zipedFile, kCreateFlags);
  ZipSetp(strDirectory, *archive.get(), "");
  archive.Write();
}

// With the parent path "a/", the file "sub/x.txt" of the folder is named "a/sub/x.txt", with
// forward slashes on every platform. Only regular files get entries; folders appear just as parts
// of names.
void ZipHelper::ZipSetp(const std::string& strDirectory, zip& archive, const std::string& parentPath) {
  for (const auto& file : fs::recursive_directory_iterator(strDirectory))
    if (file.is_regular_file())
      Add(&archive, file.path(), parentPath + fs::relative(file.path(), strDirectory).generic_string(), 5);
}

}  // namespace QVFw
