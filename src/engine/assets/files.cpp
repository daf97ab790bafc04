/*
 * Reads and replaces files, and decides whether a name means the shipped file or the player's
 * updated one. New content goes to a file ending in ".new", which takes the old one's place by
 * renaming; a FileWriter therefore needs Write and then one Finish, and WriteFile does both.
 * ReadNewest asks Newest for a path, and falls back to the shipped file after an error, with
 * SetAside for damaged ones. The folders and the switch for updates are shared by the whole
 * program.
 */
#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <atomic>
#include <cerrno>
#include <chrono>
#include <filesystem>
#include <fstream>
#include <thread>

#include "engine/assets/assets.h"

namespace fs = std::filesystem;

namespace engine {

// The result has no slash at either end, and the case stays as it is. "/a/./b/../../../c" becomes
// "c": a ".." with nothing left to remove is dropped.
std::string NormalPath(std::string_view path) {
  std::string slashes(path);
  std::replace(slashes.begin(), slashes.end(), '\\', '/');
  // The parts point into `slashes`, which must stay unchanged until they are joined.
  std::vector<std::string_view> parts;
  for (std::string_view rest = slashes; !rest.empty();) {
    const std::size_t end = std::min(rest.find('/'), rest.size());
    const std::string_view part = rest.substr(0, end);
    // The last part has no slash after it, so end + 1 would go past the end without std::min.
    rest.remove_prefix(std::min(end + 1, rest.size()));
    if (part == "..") {
      if (!parts.empty()) parts.pop_back();
    } else if (!part.empty() && part != ".") {
      parts.push_back(part);
    }
  }
  std::string normal;
  for (const std::string_view part : parts) normal.append(normal.empty() ? "" : "/").append(part);
  return normal;
}

bool ReadFile(const std::string& file, std::string& bytes) {
  std::error_code ignored;
  if (!fs::is_regular_file(file, ignored)) return false;  // a pipe would never open
  std::ifstream in(file, std::ios::binary | std::ios::ate);
  // The file was opened at its end, so the position is the size, or -1 after a failure.
  const std::streamoff size = in.tellg();
  if (!in || size < 0) return false;
  bytes.resize(static_cast<std::size_t>(size));
  in.seekg(0);
  // False as well when the file has become shorter meanwhile; `bytes` is already changed then.
  return static_cast<bool>(in.read(bytes.data(), size));
}

Bytes OpenFile(const std::string& file) {
  const int opened = open(file.c_str(), O_RDONLY | O_CLOEXEC);
  if (opened < 0) throw UnreadableFile(file + " cannot be opened");
  // Closes the file when the last copy of the reading function below is gone; a shared_ptr calls
  // its deleter even for a null pointer. The open descriptor keeps referring to the same file
  // after another is renamed over it.
  const std::shared_ptr<void> kept(nullptr, [opened](void*) { close(opened); });
  struct stat about {};
  fstat(opened, &about);
  posix_fadvise(opened, 0, 0, POSIX_FADV_WILLNEED);
  return {static_cast<std::size_t>(about.st_size),
          [opened, kept](std::size_t from, char* to, std::size_t count) -> std::size_t {
            // pread takes its own position, so reads do not disturb one another. An error counts
            // as zero bytes read.
            return std::max<ssize_t>(pread(opened, to, count, static_cast<off_t>(from)), 0);
          }};
}

// Such a file is out of reach: its disk may be missing, and writing could replace any file.
static bool IsBehindDeadLink(fs::path path) {
  std::error_code error;
  // Goes from the file up through its folders, and the first link found decides. This also covers
  // a saved-games folder that is a link to a missing disk.
  for (; path.has_relative_path(); path = path.parent_path())
    if (fs::is_symlink(path, error)) return !fs::exists(path, error);
  return false;
}

std::optional<std::string> ReadIfThere(const std::string& file) {
  constexpr std::uintmax_t kMaxBytes = 256 << 20;
  constexpr int kTries = 5;
  constexpr std::chrono::milliseconds kPause(100);
  std::string bytes;
  for (int i = 0; i < kTries; ++i) {
    // Five tries with four pauses take about 400 ms. Each try checks again whether the file
    // exists.
    if (i > 0) std::this_thread::sleep_for(kPause);
    std::error_code error;
    if (fs::status(file, error).type() == fs::file_type::not_found && !IsBehindDeadLink(file))
      return std::nullopt;
    // A huge file would fill the memory at each start. Read as empty, it is taken for damaged.
    if (const auto size = fs::file_size(file, error); !error && size > kMaxBytes) return "";
    if (ReadFile(file, bytes)) return bytes;
  }
  throw UnreadableFile(file + " cannot be read now");
}

namespace {

// The default is evaluated at the call, so call this right after the failed function, before
// another one changes errno.
[[noreturn]] void FailAt(const std::string& file, int error = errno) {
  throw std::system_error(error, std::generic_category(), file);
}

// Follows a chain of links to its target, whether that exists or not. A link to a file with another ending is
// replaced instead: it may have come with somebody's saved games, and lead to any file of the player's.
fs::path BehindLinks(const fs::path& file) {
  std::error_code error;
  fs::path target = file;
  // A relative link counts from its own folder, while `/` lets an absolute one replace the whole
  // path. The limit ends a circle of links.
  for (int i = 0; i < 40 && fs::is_symlink(target, error); ++i)
    target = target.parent_path() / fs::read_symlink(target, error);
  return target.has_extension() && target.extension() == file.extension() ? target : file;
}

}  // namespace

// The new file is in the same folder as its target, because rename cannot move files between
// disks. file_ must be declared before fresh_, which is made from it.
FileWriter::FileWriter(const std::string& file) : file_(BehindLinks(file)), fresh_(file_ + ".new") {
  if (file.find('\0') != std::string::npos) FailAt(file, EINVAL);  // the system would cut the name there
  std::error_code error;
  // A failure here shows up when the file is opened. fs::absolute gives a bare file name a folder.
  fs::create_directories(fs::absolute(file_, error).parent_path(), error);
  unlink(fresh_.c_str());  // a leftover may be another user's, or a link to any file
  // O_EXCL refuses anything that has appeared under this name since unlink, links included.
  out_ = open(fresh_.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, 0644);
  if (out_ < 0) FailAt(fresh_);
}

FileWriter::~FileWriter() {
  // Finish sets -1 once the new file is in place. After an error out_ is still open, and the
  // incomplete file is removed.
  if (out_ < 0) return;
  close(out_);
  unlink(fresh_.c_str());
}

void FileWriter::Write(std::string_view bytes) {
  while (!bytes.empty()) {
    // The system may take only a part of the bytes, or be interrupted by a signal; the loop goes
    // on with the rest.
    const ssize_t written = write(out_, bytes.data(), bytes.size());
    if (written < 0 && errno != EINTR) FailAt(fresh_);
    if (written > 0) bytes.remove_prefix(static_cast<std::size_t>(written));
  }
}

void FileWriter::Finish() {
  // The content must be on the disk before the renaming, or a power cut could leave the final name
  // with an incomplete file.
  if (fsync(out_) != 0) FailAt(fresh_);
  if (std::rename(fresh_.c_str(), file_.c_str()) != 0) FailAt(file_);
  close(std::exchange(out_, -1));
  std::error_code error;
  const std::string folder = fs::absolute(file_, error).parent_path();
  // Errors are ignored here, since the new file is already in place.
  if (const int names = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC); names >= 0) {
    fsync(names);  // makes the new name permanent, too
    close(names);
  }
}

bool IsDiskFull(const std::error_code& error) {
  // A used-up quota counts as well; std::errc has no name for it.
  return error == std::errc::no_space_on_device || error == std::error_code(EDQUOT, std::generic_category());
}

bool WriteFile(const std::string& file, std::string_view bytes) {
  try {
    FileWriter writer(file);
    writer.Write(bytes);
    writer.Finish();
    return true;
  } catch (const std::system_error& error) {
    LogWarning(error.what());
    return false;
  }
}

std::string SetAside(const std::string& file) {
  std::error_code error;
  std::string aside = file + ".damaged";
  // Looks for a free name, since renaming would replace an older damaged file: after "a.damaged"
  // comes "a.damaged2".
  for (int i = 2; fs::exists(aside, error); ++i) aside = file + ".damaged" + std::to_string(i);
  fs::rename(file, aside, error);
  // When renaming fails, the file keeps its old name, and that is returned.
  return error ? file : aside;
}

namespace {

struct Folders {
  std::string data, save;
  std::atomic<bool> updates = false;
  Folders() {
    std::error_code error;
    data = (fs::read_symlink("/proc/self/exe", error).parent_path() / "data").string();
    // XDG_DATA_HOME counts only as an absolute path. Otherwise a HOME of "/home/me" gives
    // "/home/me/.local/share/side-view-adventure", and without HOME the current folder takes its
    // place.
    const char *own = std::getenv("XDG_DATA_HOME"), *home = std::getenv("HOME");
    save = (own && *own == '/' ? fs::path(own) : fs::path(home ? home : ".") / ".local/share") /
           "side-view-adventure";
  }
};
Folders& folders() {
  // Made at the first call, so it is ready even for code that runs before main.
  static Folders all;
  return all;
}

}  // namespace

const std::string& assets::DataFolder() { return folders().data; }
const std::string& assets::SaveFolder() { return folders().save; }
// Only the switch is atomic, so call this while no other thread uses the folders.
void assets::SetFolders(std::string data, std::string save) {
  folders().data = std::move(data);
  folders().save = std::move(save);
  folders().updates = false;
}

bool assets::LockSaveFolder() {
  std::error_code error;
  fs::create_directories(SaveFolder(), error);
  // Never closed: the lock ends with the program, even after a crash. As a link, it could create a file anywhere.
  const int lock = open((SaveFolder() + "/lock").c_str(), O_RDWR | O_CREAT | O_NOFOLLOW | O_CLOEXEC, 0644);
  // Only a lock held elsewhere gives false; if locking is impossible for another reason, the game
  // may still start. Call it once: a second call opens the file anew and would collide with the
  // first lock.
  return lock < 0 || flock(lock, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK;
}

// --- Shipped and updated files

void assets::UseUpdates(bool on) { folders().updates = on; }
bool assets::UsesUpdates() { return folders().updates; }

std::string assets::Newest(const std::string& name) {
  std::error_code ignored;
  const std::string updated = SaveFolder() + "/" + name;
  // The shipped path is returned without a check that the file exists.
  return UsesUpdates() && fs::exists(updated, ignored) ? updated : DataFolder() + "/" + name;
}

void assets::ReadNewest(const std::string& name, const std::function<void(const std::string& file)>& read) {
  const std::string newest = Newest(name), shipped = DataFolder() + "/" + name;
  // Errors from the shipped file go to the caller. Otherwise `read` may run twice, so it must cope
  // with what a failed first run left behind.
  if (newest == shipped) return read(shipped);
  try {
    return read(newest);
  } catch (const UnreadableFile& error) {
    // Caught before the general case, because such a file may be intact and must keep its name.
    LogError(std::string(error.what()) + "; the shipped file is used instead");
  } catch (const std::exception& error) {
    LogError(newest + " is damaged: " + error.what() +
             "; the shipped file is used instead, and this one is now " + SetAside(newest));
  }
  read(shipped);
}

}  // namespace engine
