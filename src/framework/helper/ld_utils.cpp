/*
 * Helpers that game code calls for files, hashes, time, texts and scene objects. File reads meet
 * in ReadNewest, which separates shipped files from others; Read lets its exception through, while
 * the WebRead functions turn a missing file into an empty optional. Times are converted between
 * Unix seconds or milliseconds and ticks counted from an earlier origin. The functions keep no
 * state of their own between calls, but some act on the scene or the save folder.
 */
#include "framework/helper/ld_utils.h"

#include <openssl/evp.h>

#include <algorithm>
#include <chrono>
#include <ctime>
#include <filesystem>
#include <fstream>
#include <stdexcept>

#include "engine/assets/assets.h"
#include "engine/assets/template.h"
#include "engine/core/random.h"
#include "engine/core/world.h"
#include "engine/graphics/renderer.h"
#include "engine/platform/machine.h"
#include "framework/game_data.h"
#include "framework/helper/object_render_quality.h"
#include "framework/helper/text.h"

namespace QV {
namespace {

constexpr std::string_view kFileAddress = "file://";
constexpr std::int64_t kEpoch = 621'355'968'000'000'000;  // 1970 in ticks
// One tick is 100 nanoseconds, so a millisecond has 10,000 of them.
constexpr std::int64_t kTicksPerSecond = 10'000'000;

// Feeds bytes piece by piece into one digest, so large files need not be in memory at once. Digits
// finishes the digest: call it once, and add nothing afterwards.
class Md5 {
 public:
  Md5() { EVP_DigestInit_ex(context_.get(), EVP_md5(), nullptr); }
  void Add(std::string_view bytes) { EVP_DigestUpdate(context_.get(), bytes.data(), bytes.size()); }
  std::string Digits() {
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned int size = 0;
    EVP_DigestFinal_ex(context_.get(), digest, &size);
    return HexDigits({digest, size});
  }

 private:
  std::unique_ptr<EVP_MD_CTX, void (*)(EVP_MD_CTX*)> context_{EVP_MD_CTX_new(), EVP_MD_CTX_free};
};

using Use = std::function<void(const std::string& file, std::string_view bytes)>;

// The view given to use is valid only during that call, because the bytes belong to the reading
// lambda; ReadAll therefore copies them. A missing file throws UnreadableFile.
void ReadNewest(const std::string& path, const Use& use) {
  const auto read = [&](const std::string& file) {
    const auto bytes = ReadIfThere(file);
    if (!bytes) throw UnreadableFile(file + " does not exist");
    use(file, *bytes);
  };
  const std::string file = path.starts_with(kFileAddress) ? path.substr(kFileAddress.size()) : path;
  // The closing slash matters twice: a folder whose name merely begins alike does not match, and
  // the rest becomes a relative path. With the folder "data", "data/Config/a.txt" becomes
  // "Config/a.txt", while "database/a.txt" is read directly.
  const std::string shipped = LDUtils::getStreamingAssetsPath();
  file.starts_with(shipped) ? assets::ReadNewest(file.substr(shipped.size()), read) : read(file);
}

std::optional<std::string> ReadAll(const std::string& path) {
  std::optional<std::string> all;
  try {
    ReadNewest(path, [&](const auto&, std::string_view bytes) { all = bytes; });
  } catch (const UnreadableFile&) {
  }
  return all;
}

}  // namespace

// --- Files

std::string LDUtils::getStreamingAssetsPath() { return assets::DataFolder() + "/"; }
// Ends with a slash, so names can be appended directly. getDownloadPath returns the same folder
// without it.
std::string LDUtils::getPersistentPath() { return assets::SaveFolder() + "/"; }
// ReadNewest strips this prefix again, so the result can be passed to the reading functions.
std::string LDUtils::getPersistentPathURL() { return std::string(kFileAddress) + getPersistentPath(); }
std::string LDUtils::getDownloadPath() { return assets::SaveFolder(); }
std::string LDUtils::getPlatformString() { return "android"; }
std::string LDUtils::getLocalBundlePathForPlatform() {
  return getStreamingAssetsPath() + getPlatformString();
}
std::string LDUtils::getDownLoadBundlePathForPlatform() { return getDownloadPathURL() + getPlatformString(); }
std::string LDUtils::getLocalBundlePathForPlatform_CS() { return getLocalBundlePathForPlatform(); }
std::string LDUtils::getDownLoadPathForPlatform_CS() { return getPersistentPath() + getPlatformString(); }
std::string LDUtils::getAssetBundleStatisticsPath() { return getStreamingAssetsPath() + "Statistics.csv"; }

void LDUtils::Read(const std::string& path, const Use& use) {
  Log("读取文件流：" + path);
  ReadNewest(path, use);
}

std::optional<std::string> LDUtils::WebReadStream(const std::string& path) {
  Log("读取文件流：" + path);
  return ReadAll(path);
}

std::optional<std::string> LDUtils::WebReadText(const std::string& path) {
  Log("读取文件：" + path);
  auto text = ReadAll(path);
  // Removes the first three bytes whatever they are, so the file has to begin with three that are
  // not part of its text, such as a UTF-8 byte order mark. A shorter file becomes empty.
  if (text) text->erase(0, 3);
  return text;
}

// No value means delete, and this returns true even when there was no such file. An empty view is
// different: it writes an empty file.
bool LDUtils::Save(const std::string& fileName, const std::optional<std::string_view>& bytes) {
  const std::string file = getPersistentPath() + fileName;
  if (!bytes) {
    std::remove(file.c_str());
    return true;
  }
  const bool written = WriteFile(file, *bytes);
  if (!written) LogError(file + " cannot be written");
  return written;
}

void LDUtils::CreateFile(const std::string& path, const std::string& name, const std::string& info) {
  if (!WriteFile(path + "/" + name, info + "\n")) LogError(path + "/" + name + " cannot be written");
}

// The digest is taken of the encoded bytes, so the same text has different digests in different
// encodings.
std::string LDUtils::getMD5HashFromString(std::string_view str, const char* encoding) {
  Md5 md5;
  md5.Add(Encode(str, encoding));
  return md5.Digits();
}

std::string LDUtils::getMD5HashFromFile(const std::string& fileName) {
  std::ifstream in(fileName, std::ios::binary);
  Md5 md5;
  std::vector<char> block(1 << 20);
  // The last block is usually short: read then reports failure although gcount is positive, and
  // those bytes still have to be added. A file of 1.5 MiB takes two rounds.
  while (in.read(block.data(), static_cast<std::streamsize>(block.size())) || in.gcount() > 0)
    md5.Add({block.data(), static_cast<std::size_t>(in.gcount())});
  // Only reaching the end sets eof. A file that could not be opened fails without it and throws
  // here, while an empty file passes.
  if (!in.eof()) throw std::runtime_error("GetMD5HashFromFile() fail,error:" + fileName + " cannot be read");
  return md5.Digits();
}

// --- Time

std::uint32_t LDUtils::getNowSecond() { return static_cast<std::uint32_t>(std::time(nullptr)); }

// The cast keeps the low 32 bits, so the value wraps around about every 49.7 days. Use it for
// differences: unsigned subtraction stays correct across one wrap.
std::uint32_t LDUtils::getNowMilliSecond() {
  using namespace std::chrono;
  return static_cast<std::uint32_t>(
      duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count());
}

// Drops fractions of a second: 25,000,000 ticks after 1970 give 2. The ticks are taken as UTC; the
// kind of dt is not considered.
std::uint32_t LDUtils::dateTimeToSecond(const DateTime& dt) {
  return static_cast<std::uint32_t>((dt.ticks - kEpoch) / kTicksPerSecond);
}

// The product is computed in 64 bits because kTicksPerSecond has that width; 32 bits would
// overflow after 429 seconds.
DateTime LDUtils::secondToUniversalDateTime(std::uint32_t t) { return {kEpoch + t * kTicksPerSecond}; }

DateTime LDUtils::msToDateTime(std::uint64_t t) {
  const auto seconds = static_cast<std::time_t>(t / 1000);
  std::tm local{};
  localtime_r(&seconds, &local);
  const auto ticks = static_cast<std::int64_t>(t) * (kTicksPerSecond / 1000);
  // The seconds served only to find the local offset at that moment, daylight saving included; the
  // ticks keep the milliseconds. At UTC+8, 1500 ms give 15,000,000 ticks plus 28,800 seconds'
  // worth.
  return {kEpoch + ticks + local.tm_gmtoff * kTicksPerSecond, DateTime::Kind::Local};
}

// --- Texts

std::string LDUtils::getLanguageString(const std::string& index, std::initializer_list<Value> objs) {
  // Without a language table, the index itself serves as the text. Formatting is skipped when
  // there are no arguments, so such a text is returned unchanged.
  const auto language = GameDataManager::getInstance()->findGameDataSet<Language>();
  const std::string text = language ? language->getText(index) : index;
  return objs.size() ? FormatText(text, objs) : text;
}

// One ideograph outside the simplified rows is enough for true. U+4E2D encodes as D6 D0, and D6
// lies between B0 and F7, so it does not count. Letters outside 4E00 to 9FA5 are passed over, and
// an empty text gives false.
bool LDUtils::IsCHTorCHS(std::string_view str) {
  const std::u16string letters = Utf16(str);
  return std::any_of(letters.begin(), letters.end(), [](char16_t letter) {
    if (letter < 0x4E00 || letter > 0x9FA5) return false;
    const auto first = static_cast<unsigned char>(Encode(Utf8({&letter, 1}), "GB2312")[0]);
    return first < 0xB0 || first > 0xF7;  // outside the rows of simplified characters
  });
}

// At least two digits for each part: 255, 128, 0 gives [FF8000]. Values above 255 are not cut and
// would lengthen the text.
std::string LDUtils::color2string(int r, int g, int b) {
  char text[32];
  std::snprintf(text, sizeof text, "[%02X%02X%02X]", r, g, b);
  return text;
}

std::string LDUtils::color2string(const Color& color) {
  const auto byte = [](float part) {
    // Clamping keeps each part within two digits; 0.5 becomes 127.5, which rounds to 128 under the
    // default rounding mode.
    return static_cast<int>(std::lrint(std::clamp(part, 0.0f, 1.0f) * 255));
  };
  return color2string(byte(color.r), byte(color.g), byte(color.b));
}

// --- Scene

void LDUtils::set3DObjectVisible(bool visible) {
  for (const char* tag : {"Scene", "NPC", "Player", "netPlayer"}) set3DObjectVisibleWithTag(tag, visible);
}

void LDUtils::set3DObjectVisibleWithTag(const std::string& tag, bool visible) {
  for (const Object* object : World::Get().WithTag(tag))
    for (Renderer* renderer : object->InChildren<Renderer>(true)) {
      renderer->SetEnabled(visible);
      // Only when showing: an ObjectRenderQuality on the same object gets its turn after the
      // renderer has been enabled, so its setRender acts last.
      auto* quality = visible ? renderer->object().Get<ObjectRenderQuality>() : nullptr;
      if (quality) quality->setRender();
    }
}

// The local position and scale are reset whatever the template holds; the rotation is not touched
// here. An empty name keeps the one that the object was made with, and a template that cannot be
// loaded gives null.
Object* LDUtils::loadTemplate(const std::string& name, const std::string& path) {
  const auto pattern = assets::Load<Template>(path);
  if (!pattern) {
    Log(name + " " + path + " load error!!!");
    return nullptr;
  }
  Object* made = pattern->Make();
  made->SetLocalPosition({});
  made->SetLocalScale({1, 1, 1});
  if (!name.empty()) made->name = name;
  return made;
}

// --- Others

int LDUtils::getNetworkReachabilityType() { return static_cast<int>(machine::Reachability()); }

Value LDUtils::callAndroidJava(const std::string& methodName, const Value::List& /*args*/) {
  Log(methodName + " Called");
  return {};
}

Value LDUtils::callAndroidJavaStaticFun(const std::string& /*className*/, const std::string& /*methodName*/,
                                        const Value::List& /*args*/) {
  return {};
}

std::vector<int> LDUtils::getRandomNum(int len, int min, int max) {
  // The numbers have to differ, so asking for more than the range offers would never end: len = 5
  // with min = 0 and max = 3 is cut to 3. A reversed range or a negative len gives an empty list.
  len = std::min(len, std::max(max - min, 0));
  std::vector<int> numbers;
  while (static_cast<int>(numbers.size()) < len) {
    const int number = Random(min, max) + 1;
    if (std::find(numbers.begin(), numbers.end(), number) == numbers.end()) numbers.push_back(number);
  }
  return numbers;
}

std::string LDUtils::getScriptSerializeFields(const std::string& path) {
  const std::filesystem::path file(path);
  if (file.extension() != ".h" && file.extension() != ".H") return {};
  std::string name = "_" + file.stem().string();  // the class: RoleCharacter in role_character.h
  // Each underscore is removed and the letter after it raised, so the one put in front raises the
  // first letter: _role_character becomes Role_character, then RoleCharacter. The size check
  // covers a name that ends with an underscore.
  for (std::size_t at = 0; (at = name.find('_', at)) != name.npos;) {
    name.erase(at, 1);
    if (at < name.size()) name[at] = static_cast<char>(std::toupper(name[at]));
  }
  const RecordType* type = findTypeByShortName(name);
  if (!type) {
    LogError("can't get class " + path);
    return {};
  }
  std::string fields;
  for (const Field& field : type->Fields()) {
    Log(field.name);
    // Each name is followed by a semicolon, the last one too: hp and speed give "hp;speed;".
    fields += field.name + ";";
  }
  return fields;
}

}  // namespace QV
