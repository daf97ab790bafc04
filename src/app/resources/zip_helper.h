// Zip archives. Errors are thrown, with the archive's name and the reason. May be used on any thread.
#pragma once

#include <stop_token>
#include <string>
#include <string_view>

#include "framework/names.h"

struct zip;

namespace QVFw {

class ZipHelper {
 public:
  // Unpacks an archive into the folder, by default over existing files. Writes nothing when an entry would leave the
  // folder, or when the whole content is larger than 4 GiB. Throws when a stop is requested. The files are not synced
  // to the disk, because that is slow for many files.
  static void UnZip(const std::string& zipedFile, const std::string& strDirectory,
                    const std::string& password = {}, bool overWrite = true,
                    const std::stop_token& stop = {});
  static void UnZipData(std::string_view compressedData, const std::string& strDirectory,
                        const std::string& password = {}, bool overWrite = true);

  // These create archives: of one file, under its own name, or of a folder's whole content.
  static void ZipFile(const std::string& fileToZip, const std::string& zipedFile, int compressionLevel = 5);
  static void ZipFileDirectory(const std::string& strDirectory, const std::string& zipedFile);
  // Adds the folder's whole content to an open archive. `parentPath` precedes the names: empty, or ending in "/".
  static void ZipSetp(const std::string& strDirectory, zip& archive, const std::string& parentPath);
};

}  // namespace QVFw
