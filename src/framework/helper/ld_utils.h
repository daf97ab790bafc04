// The player's machine as the game sees it: files, digests, time and networks.
//
// Files that ship with the game are read by their path below getStreamingAssetsPath(), the player's own by
// theirs below getPersistentPath().
#pragma once

#include <functional>
#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/object.h"
#include "framework/names.h"

namespace QV {

class LDUtils {
 public:
  // --- Folders. They end in "/", except for getDownloadPath. Addresses begin with "file://".
  static std::string getStreamingAssetsPath();
  static std::string getPersistentPath();
  static std::string getPersistentPathURL();
  static std::string getDownloadPath();
  static std::string getDownloadPathURL() { return getPersistentPathURL(); }
  // Of one platform, without a "/" at the end. Those with _CS are paths, never addresses.
  static std::string getPlatformString();
  static std::string getLocalBundlePathForPlatform();
  static std::string getDownLoadBundlePathForPlatform();
  static std::string getLocalBundlePathForPlatform_CS();
  static std::string getDownLoadPathForPlatform_CS();
  static std::string getAssetBundleStatisticsPath();  // a file

  // --- Whole files, by path or address; nothing when they cannot be read. What an update brought comes before
  // the file that was shipped.
  static std::optional<std::string> WebReadStream(const std::string& path);
  static std::optional<std::string> WebReadText(
      const std::string& path);  // without its first three bytes, a mark
  // The same for those who can tell a damaged file: `use` throws then, and gets the shipped one when the other
  // came with an update. Throws when none can be used; UnreadableFile when that may be for now only.
  static void Read(const std::string& path,
                   const std::function<void(const std::string& file, std::string_view bytes)>& use);

  // Below the player's folder; folders are made as needed. Without bytes the file is deleted. False, logged,
  // when it cannot be written.
  static bool Save(const std::string& fileName, const std::optional<std::string_view>& bytes);
  static void CreateFile(const std::string& path, const std::string& name, const std::string& info);

  // --- MD5, as 32 lower-case hexadecimal digits
  static std::string getMD5HashFromString(std::string_view str, const char* encoding = "UTF-8");
  static std::string getMD5HashFromFile(const std::string& fileName);  // throws when it cannot be read

  // --- Time, in seconds since 1970
  static std::uint32_t getNowSecond();
  static std::uint32_t getNowMilliSecond();                   // begins anew every 49.7 days
  static std::uint32_t dateTimeToSecond(const DateTime& dt);  // whatever clock it was read from
  static DateTime secondToUniversalDateTime(std::uint32_t t);
  static DateTime secondToDateTime(std::uint32_t t) { return msToDateTime(std::uint64_t{t} * 1000); }
  static DateTime msToDateTime(std::uint64_t t);  // local time
  static DateTime getNowTime() { return secondToUniversalDateTime(getNowSecond()); }
  static DateTime getNowLocalTime() { return secondToDateTime(getNowSecond()); }

  // --- Texts
  // The text of that name, or else the name itself; with its places filled in.
  static std::string getLanguageString(const std::string& index, std::initializer_list<Value> objs = {});
  static std::string getLanguageString(std::uint32_t id);  // or else the id
  // Whether any letter is Chinese, but not one of the simplified ones.
  static bool IsCHTorCHS(std::string_view str);
  static std::string color2string(int r, int g, int b);  // "[FF8000]"
  static std::string color2string(const Color& color);

  // --- Scene
  // Everything in the world: the scene, and whoever moves in it.
  static void set3DObjectVisible(bool visible);
  static void set3DObjectVisibleWithTag(const std::string& tag, bool visible);
  // A copy at the origin, named so unless the name is empty. Null, logged, when there is no such template.
  static Object* loadTemplate(const std::string& name, const std::string& path);

  // --- Others
  static int getNetworkReachabilityType();  // 0 none, 1 mobile, 2 local
  // Asks the shell that phones wrap around the game. There is none here: the answer is always empty.
  static Value callAndroidJava(const std::string& methodName, const Value::List& args = {});
  static Value callAndroidJavaStaticFun(const std::string& className, const std::string& methodName,
                                        const Value::List& args = {});
  // Different numbers from min + 1 to max; all of them when there are fewer than asked for.
  static std::vector<int> getRandomNum(int len, int min, int max);
  // For developers: the fields that scenes can set of the component in that header file, "mapId;level;".
  static std::string getScriptSerializeFields(const std::string& path);
};

}  // namespace QV
