// Zip archives. Whatever goes wrong is thrown, with the archive's name and the reason. From any thread.
#pragma once

#include <stop_token>
#include <string>
#include <string_view>

#include "framework/names.h"

struct zip;

namespace QVFw {

class ZipHelper {
 public:
  // Unpacks everything below the folder, by default over what is there. Nothing is written when an entry would
  // land outside the folder, or when all of them are larger than 4 GiB. A stop ends it like an error.
  // The files are not synced: that takes longer than all the rest when they are many.
  static void UnZip(const std::string& zipedFile, const std::string& strDirectory,
                    const std::string& password = {}, bool overWrite = true,
                    const std::stop_token& stop = {});
  static void UnZipData(std::string_view compressedData, const std::string& strDirectory,
                        const std::string& password = {}, bool overWrite = true);

  // New archives: of one file, under its own name, and of all that a folder holds.
  static void ZipFile(const std::string& fileToZip, const std::string& zipedFile, int compressionLevel = 5);
  static void ZipFileDirectory(const std::string& strDirectory, const std::string& zipedFile);
  // Adds all that the folder holds to an open archive; the path before their names is empty or ends in "/".
  static void ZipSetp(const std::string& strDirectory, zip& archive, const std::string& parentPath);
};

}  // namespace QVFw
