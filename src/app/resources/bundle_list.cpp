/*
 * Parses the list of bundles, in text or binary form, into one AssetBundleData per bundle and
 * indexes them by full name, with a second map from short to full names. Both readers hand each
 * finished bundle to Add. Analyze has to follow Read: it walks the dependencies depth first, links
 * them as dependList and cuts cycles.
 */
#include "app/resources/bundle_list.h"

#include <algorithm>
#include <stdexcept>

#include "data/record_stream.h"
#include "engine/core/log.h"
#include "framework/helper/text.h"

namespace QV {
namespace {

// Splits the text into its lines.
class Lines {
 public:
  explicit Lines(std::string_view text) : rest_(text) {}

  bool AtEnd() const { return rest_.empty(); }
  std::string Next() {
    if (AtEnd()) throw std::runtime_error("it ends within a bundle");
    // The last line may lack its line break: find then returns npos, which min turns into the
    // remaining length.
    const std::size_t end = std::min(rest_.find('\n'), rest_.size());
    std::string line(rest_.substr(0, end));
    rest_.remove_prefix(std::min(end + 1, rest_.size()));
    if (line.ends_with('\r')) line.pop_back();
    return line;
  }
  unsigned Number() {
    const std::string line = Next();
    const auto number = ParseNumber<unsigned>(line);
    if (!number) throw std::runtime_error("\"" + line + "\" is not a number");
    return *number;
  }

 private:
  std::string_view rest_;
};

std::shared_ptr<AssetBundleData> ReadBundle(data::Cursor& in, const std::vector<std::string>& names) {
  // Full names are stored as indices into the names table, so an index beyond it means damaged
  // data.
  const auto name = [&] {
    const auto index = in.Get<std::uint32_t>();
    if (index >= names.size()) throw std::runtime_error("it has no name " + std::to_string(index));
    return names[index];
  };
  auto abd = std::make_shared<AssetBundleData>();
  abd->debugName = in.Text();
  abd->fullName = name();
  abd->shortName = in.Text();
  abd->hash = in.Text();
  abd->compositeType = static_cast<AssetBundleExportType>(in.Get<std::int32_t>());
  for (auto left = in.Get<std::uint32_t>(); left > 0; --left) abd->dependencies.push_back(name());
  return abd;
}

}  // namespace

void AssetBundleDataReader::Read(std::string_view fs) {
  constexpr std::string_view kMagic = "ABDT\r\n";
  if (!fs.starts_with("ABDT")) return;
  Lines lines(fs.substr(std::min(kMagic.size(), fs.size())));
  while (!lines.AtEnd()) {
    auto abd = std::make_shared<AssetBundleData>();
    abd->debugName = lines.Next();
    // An empty debug name ends the list; what follows is not read.
    if (abd->debugName.empty()) return;
    abd->fullName = lines.Next();
    abd->shortName = lines.Next();
    abd->hash = lines.Next();
    abd->compositeType = static_cast<AssetBundleExportType>(lines.Number());
    for (unsigned left = lines.Number(); left > 0; --left) abd->dependencies.push_back(lines.Next());
    if (!lines.AtEnd()) lines.Next();  // the separator between two bundles
    // Added only once it is complete, so a list that breaks off leaves no half-read bundle behind.
    Add(std::move(abd));
  }
}

void AssetBundleDataReader::Add(std::shared_ptr<AssetBundleData> abd) {
  shortName2FullName.insert(abd->shortName, abd->fullName);
  infoMap[abd->fullName] = abd;
}

std::shared_ptr<AssetBundleData> AssetBundleDataReader::GetAssetBundleInfo(
    const std::string& fullName) const {
  const auto* abd = infoMap.find(fullName);
  return abd ? *abd : nullptr;
}

std::string AssetBundleDataReader::GetFullName(const std::string& shortName) const {
  const std::string* fullName = shortName2FullName.find(shortName);
  return fullName ? *fullName : "";
}

std::shared_ptr<AssetBundleData> AssetBundleDataReader::GetAssetBundleInfoByShortName(
    const std::string& shortName) const {
  return GetAssetBundleInfo(GetFullName(shortName));
}

void AssetBundleDataReader::Analyze() {
  for (const auto& [fullName, abd] : infoMap) Analyze(*abd);
}

void AssetBundleDataReader::Analyze(AssetBundleData& abd) {
  // Marked before its dependencies are visited, so a bundle that several others need is analysed
  // once.
  if (std::exchange(abd.isAnalyzed, true)) return;
  analyzing_.push_back(&abd);
  // If A needs B and B needs A, starting at A gives analyzing_ = A, B. B's entry for A is then
  // removed while A keeps B, so B loads first. Unlisted names stay in dependencies, with null in
  // dependList.
  std::erase_if(abd.dependencies, [&](const std::string& fullName) {
    const auto needed = GetAssetBundleInfo(fullName);
    if (std::find(analyzing_.begin(), analyzing_.end(), needed.get()) != analyzing_.end()) {
      LogError("The bundles of " + abd.debugName + " and " + needed->debugName + " need each other");
      return true;
    }
    if (needed) Analyze(*needed);
    abd.dependList.push_back(needed);
    return false;
  });
  analyzing_.pop_back();
}

void AssetBundleDataBinaryReader::Read(std::string_view fs) {
  if (!fs.starts_with("ABDB")) return;
  // Skips the four marker bytes. The names table comes before the bundles, which refer to it.
  data::Cursor in{fs.data() + 4, fs.data() + fs.size()};
  std::vector<std::string> names;
  for (auto left = in.Get<std::uint32_t>(); left > 0; --left) names.emplace_back(in.Text());
  while (in.at != in.end) Add(ReadBundle(in, names));
}

}  // namespace QV
