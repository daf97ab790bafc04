#include "engine/assets/assets.h"

#include <openssl/sha.h>

#include <condition_variable>
#include <deque>
#include <filesystem>
#include <mutex>
#include <nlohmann/json.hpp>
#include <thread>
#include <unordered_map>
#include <unordered_set>

#include "engine/core/run.h"
#include "engine/core/world.h"

namespace engine {
namespace {

struct FileKind {
  assets::Decoder decoder;
  assets::Thread thread;
};
std::unordered_map<std::string, FileKind>& FileKinds() {
  static std::unordered_map<std::string, FileKind> all;
  return all;
}

thread_local bool onMainThread = true;
thread_local bool leftToMainThread = false;              // only the main thread can decode the last asset
thread_local std::vector<std::string>* asked = nullptr;  // collects loaded paths for FindNeeds

std::string Lower(std::string text) {
  for (char& c : text)
    if (c >= 'A' && c <= 'Z') c = static_cast<char>(c + 32);
  return text;
}

// All assets in use, by their path in lower case.
class Shared {
 public:
  std::shared_ptr<Asset> Find(const std::string& path) {
    const std::lock_guard lock(mutex_);
    const auto found = assets_.find(Lower(path));
    return found == assets_.end() ? nullptr : found->second.lock();
  }
  // Shares a loaded asset and returns it, or the same asset if another thread has loaded it first. An asset
  // read before an update is returned, but not shared.
  std::shared_ptr<Asset> Add(const std::string& path, std::shared_ptr<Asset> asset, int age) {
    const std::lock_guard lock(mutex_);
    if (age != age_) return asset;
    std::weak_ptr<Asset>& place = assets_[Lower(path)];
    if (auto first = place.lock()) return first;
    place = asset;
    return asset;
  }
  std::vector<std::shared_ptr<Asset>> All() {
    const std::lock_guard lock(mutex_);
    std::vector<std::shared_ptr<Asset>> all;
    for (const auto& [path, place] : assets_)
      if (auto asset = place.lock()) all.push_back(std::move(asset));
    std::sort(all.begin(), all.end(), [](const auto& a, const auto& b) { return a->path < b->path; });
    return all;
  }
  void Forget(const std::string& path) {
    const std::lock_guard lock(mutex_);
    assets_.erase(Lower(path));
  }
  void ForgetAll() {
    const std::lock_guard lock(mutex_);
    assets_.clear();
    sound_.clear();
    ++age_;
  }
  int Age() {
    const std::lock_guard lock(mutex_);
    return age_;
  }
  // True when the file's digest was found correct before.
  bool IsSound(const std::string& file) {
    const std::lock_guard lock(mutex_);
    return sound_.contains(file);
  }
  void NoteSound(const std::string& file) {
    const std::lock_guard lock(mutex_);
    sound_.insert(file);
  }
  void ForgetUnused() {
    const std::lock_guard lock(mutex_);
    std::erase_if(assets_, [](const auto& entry) { return entry.second.expired(); });
  }

 private:
  std::mutex mutex_;
  std::unordered_map<std::string, std::weak_ptr<Asset>> assets_;
  std::unordered_set<std::string> sound_;
  int age_ = 0;
};
Shared& shared() {
  static Shared all;
  return all;
}

std::shared_ptr<Asset> Decode(const std::string& path, const std::string& kind, const Bytes& bytes) {
  const auto found = FileKinds().find(kind);
  if (found == FileKinds().end()) {
    LogOnce("Nothing can read assets of the kind \"" + kind + "\": " + path);
    return nullptr;
  }
  leftToMainThread = found->second.thread == assets::Thread::Main && !onMainThread;
  if (leftToMainThread) return nullptr;
  std::shared_ptr<Asset> asset;
  try {
    asset = found->second.decoder(path, bytes);
  } catch (const std::exception& error) {
    LogError(path + ": " + error.what());
  }
  if (!asset) return nullptr;
  asset->path = path;
  asset->name = std::filesystem::path(path).stem().string();
  return asset;
}

std::shared_ptr<Asset> DecodeText(const std::string&, std::string_view bytes) {
  auto text = std::make_shared<TextAsset>();
  text->bytes = bytes;
  return text;
}
const assets::Decodes texts[] = {
    {".txt", DecodeText}, {".json", DecodeText}, {".csv", DecodeText}, {".bytes", DecodeText}};

}  // namespace

assets::Decodes::Decodes(std::string extension, Decoder decoder, Thread thread) {
  FileKinds()[std::move(extension)] = {std::move(decoder), thread};
}

// --- Bundles

struct Bundle::File {
  struct Place {
    Entry entry;  // without its bytes
    std::size_t start, size;
  };
  std::string name;
  int age = shared().Age();
  Bytes bytes;
  std::vector<Place> places;

  void ReadList() {
    bytes = OpenFile(name);
    const std::size_t length = bytes.size();
    std::string head;  // the digest and the list, a line each
    for (std::size_t known = 0; std::ranges::count(head, '\n') < 2; known = head.size()) {
      constexpr std::size_t kBlockBytes = 4096;
      head.resize(known + kBlockBytes);
      head.resize(known + bytes.Read(known, head.data() + known, kBlockBytes));
      if (head.size() == known) throw std::runtime_error("it ends too early");
    }
    const std::size_t list = head.find('\n') + 1;
    std::size_t start = head.find('\n', list) + 1;
    for (const auto& item : nlohmann::json::parse(head.substr(list, start - list))) {
      Place place{{item.at("path"), item.at("kind"), item.at("needs"), {}}, start, item.at("size")};
      if (start > length || place.size > length - start) throw std::runtime_error("it ends too early");
      start += place.size;
      places.push_back(std::move(place));
    }
  }

  const Place* Find(std::string_view path) const {
    const std::string wanted = Lower(NormalPath(path));
    for (const Place& place : places)
      if (Lower(place.entry.path) == wanted) return &place;
    return nullptr;
  }

  // For a shipped asset that does not fit the updates of the templates that it contains. Returns false when
  // there are none.
  static bool SetAsideUpdatedTemplates(const std::string& within);
};

std::string Bundle::Encode(const std::vector<Entry>& entries) {
  auto list = nlohmann::ordered_json::array();
  for (const Entry& e : entries)
    list.push_back({{"path", e.path}, {"kind", e.kind}, {"needs", e.needs}, {"size", e.bytes.size()}});
  std::string bytes = list.dump() + "\n";
  for (const Entry& e : entries) bytes += e.bytes;
  return assets::Digest(bytes) + "\n" + bytes;
}

static bool IsUpdate(const std::string& file) { return file.starts_with(assets::SaveFolder()); }

// Throws when the file does not match its digest. Reads the whole file, but only once if it is sound.
static void ThrowIfDamaged(const std::string& file) {
  if (shared().IsSound(file)) return;
  std::string bytes;
  if (!ReadFile(file, bytes)) throw UnreadableFile(file + " cannot be read");
  const std::string_view all = bytes;
  const std::size_t end = std::min(all.find('\n'), all.size() - 1);
  if (all.empty() || all.substr(0, end) != assets::Digest(all.substr(end + 1)))
    throw std::runtime_error("its digest does not match");
  shared().NoteSound(file);
}

Bundle::Bundle(std::unique_ptr<File> file) : file_(std::move(file)) {}
Bundle::~Bundle() = default;

std::shared_ptr<Bundle> Bundle::Read(const std::string& file) {
  auto opened = std::make_unique<File>();
  opened->name = file;
  opened->ReadList();
  return std::shared_ptr<Bundle>(new Bundle(std::move(opened)));
}

std::shared_ptr<Bundle> Bundle::Open(const std::string& file) {
  try {
    return Read(file);
  } catch (const std::exception& error) {
    LogError("The bundle " + file + " cannot be read: " + error.what());
    return nullptr;
  }
}

std::shared_ptr<Bundle> Bundle::OpenNewest(const std::string& name, const std::string& unusable) {
  std::shared_ptr<Bundle> bundle;
  std::string last;
  try {
    assets::ReadNewest("AssetBundles/" + name, [&](const std::string& file) {
      last = file;
      if (file == unusable) throw std::runtime_error("its asset cannot be used");
      if (IsUpdate(file)) ThrowIfDamaged(file);  // the shipped one can replace it
      bundle = Read(file);
    });
  } catch (const std::exception& error) {
    LogError("The bundle " + last + " cannot be read: " + error.what());
  }
  return bundle;
}

void Bundle::Close() { file_.reset(); }

std::vector<std::string> Bundle::Names() const {
  std::vector<std::string> names;
  if (file_)
    for (const File::Place& place : file_->places) names.push_back(place.entry.path);
  return names;
}

bool Bundle::Has(std::string_view path) const { return file_ && file_->Find(path); }

const std::vector<std::string>& Bundle::Needs(std::string_view path) const {
  static const std::vector<std::string> none;
  const File::Place* place = file_ ? file_->Find(path) : nullptr;
  return place ? place->entry.needs : none;
}

bool Bundle::File::SetAsideUpdatedTemplates(const std::string& within) {
  bool found = false;
  for (const std::string& path : assets::WithNeeds(within)) {
    const std::string name = assets::BundleName(std::string(assets::kRoot) + path);
    const std::string file = assets::Newest("AssetBundles/" + name);
    const auto update = IsUpdate(file) ? Open(file) : nullptr;
    const File::Place* place = update ? update->file_->Find(path) : nullptr;
    if (!place || place->entry.kind != ".template") continue;
    OpenNewest(name, file);
    shared().Forget(path);
    found |= assets::Newest("AssetBundles/" + name) != file;  // the same if it cannot be renamed
  }
  return found;
}

std::shared_ptr<Asset> Bundle::Load(std::string_view path) {
  const File::Place* place = file_ ? file_->Find(path) : nullptr;
  if (!place) return nullptr;
  const Entry& entry = place->entry;
  if (auto held = shared().Find(entry.path)) return held;
  auto* const above = std::exchange(asked, nullptr);
  std::shared_ptr<Asset> asset = Decode(entry.path, entry.kind, file_->bytes.Part(place->start, place->size));
  asked = above;
  if (asset) return shared().Add(entry.path, std::move(asset), file_->age);
  if (leftToMainThread || !assets::UsesUpdates()) return nullptr;
  if (!IsUpdate(file_->name)) return File::SetAsideUpdatedTemplates(entry.path) ? Load(path) : nullptr;
  const auto shipped = OpenNewest(std::filesystem::path(file_->name).filename(), file_->name);
  if (!shipped) return nullptr;
  file_ = std::move(shipped->file_);
  return Load(path);
}

// --- Assets by path

std::string assets::ShortName(std::string_view fullPath) {
  std::string name = Lower(NormalPath(fullPath));
  std::replace(name.begin(), name.end(), '/', '\\');
  return name;
}

std::string HexDigits(std::span<const unsigned char> bytes) {
  std::string text;
  for (const unsigned char byte : bytes) {
    text += "0123456789abcdef"[byte >> 4];
    text += "0123456789abcdef"[byte & 15];
  }
  return text;
}

std::string assets::Digest(std::string_view bytes) {
  unsigned char digest[SHA_DIGEST_LENGTH];
  SHA1(reinterpret_cast<const unsigned char*>(bytes.data()), bytes.size(), digest);
  return HexDigits(digest);
}

// Remembers the last result, since the same path is often asked for many times in a row.
std::string assets::BundleName(std::string_view fullPath) {
  thread_local std::string asked, name;
  if (name.empty() || fullPath != asked) {
    name = Digest(ShortName(fullPath)) + ".ab";
    asked = fullPath;
  }
  return name;
}

namespace {

std::string BundleFile(const std::string& path) {
  return assets::BundleName(std::string(assets::kRoot) + path);
}

bool IsThere(const std::string& path) {
  std::error_code ignored;
  return std::filesystem::exists(assets::Newest("AssetBundles/" + BundleFile(path)), ignored);
}

std::shared_ptr<Bundle> BundleOf(const std::string& path) {
  if (IsThere(path)) return Bundle::OpenNewest(BundleFile(path));
  LogOnce("There is no asset " + path);
  return nullptr;
}

std::string WithoutPart(const std::string& path) { return path.substr(0, path.rfind(':')); }

}  // namespace

std::shared_ptr<Asset> assets::LoadAny(std::string_view path) {
  const std::string normal = NormalPath(path), whole = WithoutPart(normal);
  if (whole.empty()) return nullptr;
  if (asked && std::find(asked->begin(), asked->end(), whole) == asked->end()) asked->push_back(whole);
  std::shared_ptr<Asset> asset = shared().Find(whole);
  if (!asset)
    if (const auto bundle = BundleOf(whole)) asset = bundle->Load(whole);
  if (!asset || whole == normal) return asset;
  const std::shared_ptr<Asset> part = asset->Part(normal.substr(whole.size() + 1));
  if (!part) LogOnce("There is no " + normal.substr(whole.size() + 1) + " in the asset " + whole);
  return part ? std::shared_ptr<Asset>(asset, part.get()) : nullptr;  // a part keeps the whole asset in use
}

std::vector<std::shared_ptr<Asset>> assets::Loaded() { return shared().All(); }
void assets::ReleaseUnused() { shared().ForgetUnused(); }
void assets::ReadAnew() { shared().ForgetAll(); }

std::vector<std::string> assets::WithNeeds(std::string_view path) {
  std::vector<std::string> all;
  std::unordered_set<std::string> seen;
  const auto add = [&](const auto& self, const std::string& wanted) -> void {
    if (!seen.insert(wanted).second) return;
    if (const auto bundle = BundleOf(wanted))
      for (const std::string& need : bundle->Needs(wanted)) self(self, need);
    all.push_back(wanted);
  };
  add(add, WithoutPart(NormalPath(path)));
  return all;
}

std::vector<std::string> assets::FindNeeds(const Bundle::Entry& entry) {
  std::vector<std::string> needs;
  asked = &needs;
  Decode(entry.path, entry.kind, Bytes(entry.bytes));
  asked = nullptr;
  return needs;
}

// --- Loading in the background

namespace {

class Loader {
 public:
  Loader() {
    shared();            // created now, so that it outlives the thread,
    assets::Digest({});  // like the static data behind this
    World::Get().Join(Phase::Input, [this] { Deliver(); });
    thread_ = std::thread([this] { Work(); });
  }
  ~Loader() {
    {
      const std::lock_guard lock(mutex_);
      ending_ = true;
    }
    wake_.notify_one();
    thread_.join();
  }
  using Done = std::function<void(std::shared_ptr<Asset>)>;
  void Add(std::string path, Done done) { Add({std::move(path), std::move(done)}); }
  // Also loads everything that the asset needs. Ignored once `waits` has expired.
  void AddAhead(std::string path, Done done, std::weak_ptr<void> waits) {
    Add({std::move(path), std::move(done), std::move(waits), true});
  }
  void Finish() {
    std::unique_lock lock(mutex_);
    idle_.wait(lock, [this] { return waiting_.empty() && !working_; });
  }
  void GiveUp() {
    std::deque<Job> given;  // destroyed after the lock is released
    std::unique_lock lock(mutex_);
    idle_.wait(lock, [&] {
      std::ranges::move(std::exchange(waiting_, {}), std::back_inserter(given));
      return !working_;
    });
    std::ranges::move(std::exchange(ready_, {}), std::back_inserter(given));
  }

 private:
  struct Job {
    std::string path;
    Done done;
    std::optional<std::weak_ptr<void>> waits = std::nullopt;
    bool withNeeds = false;
    std::shared_ptr<Asset> asset = nullptr;
    bool leftToMainThread = false;
    bool IsInVain() const { return waits && waits->expired(); }
  };

  void Add(Job job) {
    const std::lock_guard lock(mutex_);
    waiting_.push_back(std::move(job));
    wake_.notify_one();
  }

  void Work() {
    onMainThread = false;
    std::unique_lock lock(mutex_);
    for (;;) {
      wake_.wait(lock, [this] { return ending_ || !waiting_.empty(); });
      if (ending_) return;
      Job job = std::move(waiting_.front());
      waiting_.pop_front();
      if (job.IsInVain()) {
        idle_.notify_all();
        continue;
      }
      working_ = true;
      lock.unlock();
      if (job.withNeeds) {
        std::vector<std::string> all;
        if (IsThere(NormalPath(job.path))) all = assets::WithNeeds(job.path);
        lock.lock();
        for (std::size_t i = all.size(); i-- > 0;) waiting_.push_front({all[i], job.done, job.waits});
        working_ = false;
        idle_.notify_all();
        continue;
      }
      leftToMainThread = false;
      job.asset = assets::LoadAny(job.path);
      job.leftToMainThread = leftToMainThread;
      lock.lock();
      ready_.push_back(std::move(job));
      working_ = false;
      idle_.notify_all();
    }
  }

  void Deliver() {
    std::vector<Job> ready;
    {
      const std::lock_guard lock(mutex_);
      std::erase_if(ready_, [](const Job& job) { return job.IsInVain(); });
      const auto left =
          std::find_if(ready_.begin(), ready_.end(), [](const Job& j) { return j.leftToMainThread; });
      const auto end = left == ready_.end() ? left : left + 1;
      std::move(ready_.begin(), end, std::back_inserter(ready));
      ready_.erase(ready_.begin(), end);
    }
    for (Job& job : ready) job.done(job.leftToMainThread ? assets::LoadAny(job.path) : std::move(job.asset));
  }

  std::mutex mutex_;
  std::condition_variable wake_, idle_;
  std::deque<Job> waiting_, ready_;
  bool ending_ = false, working_ = false;
  std::thread thread_;
};

}  // namespace

static Loader& loader() {
  static Loader one;
  return one;
}
void assets::LoadLater(std::string path, std::function<void(std::shared_ptr<Asset>)> done) {
  loader().Add(std::move(path), std::move(done));
}
std::shared_ptr<void> assets::LoadAhead(const std::vector<std::string>& paths) {
  const auto held = std::make_shared<std::vector<std::shared_ptr<Asset>>>();
  for (const std::string& path : paths)
    loader().AddAhead(
        path,
        [weak = std::weak_ptr(held)](std::shared_ptr<Asset> asset) {
          if (const auto list = weak.lock()) list->push_back(std::move(asset));
        },
        held);
  return held;
}
void assets::FinishLoading() { loader().Finish(); }

// The objects that templates copy are destroyed with the world, so no loaded template may be used again. And
// loading has to stop before the program ends, because the type descriptions are destroyed early.
static const PerRun perRun(+[] {
  loader().GiveUp();
  shared().ForgetAll();
});

}  // namespace engine
