// Helpers for files, digests, time, texts and the network.
//
// The paths of files that ship with the game begin with getStreamingAssetsPath(), those of the player's files
// with getPersistentPath().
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
  // For one platform, without a "/" at the end. Those with _CS return paths, never addresses.
  static std::string getPlatformString();
  static std::string getLocalBundlePathForPlatform();
  static std::string getDownLoadBundlePathForPlatform();
  static std::string getLocalBundlePathForPlatform_CS();
  static std::string getDownLoadPathForPlatform_CS();
  static std::string getAssetBundleStatisticsPath();  // a file

  // --- Reading whole files, by path or address. Without a value when they cannot be read. Files of an update
  // are read instead of shipped ones.
  static std::optional<std::string> WebReadStream(const std::string& path);
  // Without its first three bytes, the byte order mark.
  static std::optional<std::string> WebReadText(const std::string& path);
  // Passes the content to `use`, which throws when the file is damaged; `use` then gets the shipped file in place of
  // one from an update. Throws when no file can be used: UnreadableFile when it may be readable later.
  static void Read(const std::string& path,
                   const std::function<void(const std::string& file, std::string_view bytes)>& use);

  // Writes a file below the player's folder and creates folders as needed. Without bytes, deletes the file.
  // Returns false and logs an error when it cannot be written.
  static bool Save(const std::string& fileName, const std::optional<std::string_view>& bytes);
  static void CreateFile(const std::string& path, const std::string& name, const std::string& info);

  // --- MD5, as 32 lower-case hexadecimal digits
  static std::string getMD5HashFromString(std::string_view str, const char* encoding = "UTF-8");
  static std::string getMD5HashFromFile(const std::string& fileName);  // throws when it cannot be read

  // --- Time, in seconds since 1970
  static std::uint32_t getNowSecond();
  static std::uint32_t getNowMilliSecond();                   // wraps around every 49.7 days
  static std::uint32_t dateTimeToSecond(const DateTime& dt);  // whether it is local or universal time
  static DateTime secondToUniversalDateTime(std::uint32_t t);
  static DateTime secondToDateTime(std::uint32_t t) { return msToDateTime(std::uint64_t{t} * 1000); }
  static DateTime msToDateTime(std::uint64_t t);  // local time
  static DateTime getNowTime() { return secondToUniversalDateTime(getNowSecond()); }
  static DateTime getNowLocalTime() { return secondToDateTime(getNowSecond()); }

  // --- Texts
  // Returns the text of that name, or the name itself when there is none. The values replace "{0}", "{1}" and so on.
  static std::string getLanguageString(const std::string& index, std::initializer_list<Value> objs = {});
  static std::string getLanguageString(std::uint32_t id);  // the id when there is no text
  // True when the text has a Chinese character that is not a simplified one.
  static bool IsCHTorCHS(std::string_view str);
  static std::string color2string(int r, int g, int b);  // "[FF8000]"
  static std::string color2string(const Color& color);

  // --- Scene
  // Shows or hides the scene and all characters in it.
  static void set3DObjectVisible(bool visible);
  static void set3DObjectVisibleWithTag(const std::string& tag, bool visible);
  // Creates an object from the template in `path`, at the origin. It gets that name, unless the name is
  // empty. Returns null and logs when there is no such template.
  static Object* loadTemplate(const std::string& name, const std::string& path);

  // --- Others
  static int getNetworkReachabilityType();  // 0 none, 1 mobile, 2 local
  // Calls the Android app around the game. There is none here: the result is always empty.
  static Value callAndroidJava(const std::string& methodName, const Value::List& args = {});
  static Value callAndroidJavaStaticFun(const std::string& className, const std::string& methodName,
                                        const Value::List& args = {});
  // Returns `len` different random numbers from min + 1 to max; all of them when there are fewer.
  static std::vector<int> getRandomNum(int len, int min, int max);
  // For developers: the fields that scenes can set in the component of that header file, as "mapId;level;".
  static std::string getScriptSerializeFields(const std::string& path);
};

}  // namespace QV
