// Records in files of their own, by path: shipped ones and the player's.
#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "data/record.h"
#include "engine/assets/assets.h"
#include "engine/core/log.h"
#include "framework/helper/ld_utils.h"

namespace QV {

// Throws for whatever is no such record.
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

// One that was shipped; when that fails, logged, the other one is the answer.
template <class T>
std::shared_ptr<T> ImportOr(const std::string& file, std::shared_ptr<T> otherwise) {
  try {
    return ImportRecord<T>(LDUtils::getStreamingAssetsPath() + file);
  } catch (const std::exception& error) {
    Log(error.what());
    return otherwise;
  }
}

// One of the player's own; null when there is none. A damaged one is logged and keeps its content under
// another name. Throws UnreadableFile for one that cannot be read now.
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

// False, logged, when the record cannot be stored or the file cannot be written; an older file stays as it is.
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
