// Reads and writes records, each in a file of its own: shipped ones and the player's.
#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "data/record.h"
#include "engine/assets/assets.h"
#include "engine/core/log.h"
#include "framework/helper/ld_utils.h"

namespace QV {

// Throws when the bytes are not a record of that class.
template <class T>
std::shared_ptr<T> DecodeRecord(const std::string& file, std::string_view bytes) {
  auto record = data::ReadRecord<std::shared_ptr<T>>(bytes, file);
  if (!record) throw data::RecordError(file + " holds nothing");
  return record;
}

// Throws when the file cannot be read or holds something else.
template <class T>
std::shared_ptr<T> ImportRecord(const std::string& path) {
  std::shared_ptr<T> record;
  LDUtils::Read(path, [&](const auto& file, auto bytes) { record = DecodeRecord<T>(file, bytes); });
  return record;
}

// Reads a shipped record. When that fails, logs the reason and returns `otherwise`.
template <class T>
std::shared_ptr<T> ImportOr(const std::string& file, std::shared_ptr<T> otherwise) {
  try {
    return ImportRecord<T>(LDUtils::getStreamingAssetsPath() + file);
  } catch (const std::exception& error) {
    Log(error.what());
    return otherwise;
  }
}

// Reads a record of the player's; null when there is none. A damaged file is logged and renamed. Throws
// UnreadableFile when the file cannot be read now.
template <class T>
std::shared_ptr<T> ImportOwn(const std::string& file) {
  const std::string path = LDUtils::getPersistentPath() + file;
  const auto bytes = ReadIfThere(path);
  if (!bytes) return nullptr;
  try {
    return DecodeRecord<T>(path, *bytes);
  } catch (const std::exception& error) {
    LogError(error.what() + ("; it is now " + SetAside(path)));
    return nullptr;
  }
}

// Returns false and logs an error when the record cannot be stored or the file cannot be written; an older
// file stays as it is.
template <class T>
bool ExportRecord(const std::shared_ptr<T>& record, const std::string& path) {
  try {
    if (WriteFile(path, data::WriteRecord(record))) return true;
    LogError(path + " cannot be written");
  } catch (const std::exception& error) {
    LogError(path + " cannot be written: " + error.what());
  }
  return false;
}

}  // namespace QV
