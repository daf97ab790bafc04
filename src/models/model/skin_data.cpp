/*
 * Reads and writes the bone lists of a skin. The binary form holds a version, the number of lists
 * and a bone count per list, so loading yields lists of empty names that the skin fills in later.
 * LoadBytes starts from cleared data and sets SkinModelName after a successful read.
 */
#include "models/model/skin_data.h"

#include <stdexcept>

#include "engine/core/patch.h"
#include "framework/logger.h"
#include "models/model/model_component.h"

namespace Lodra {

// --- LDModelSkinBoneName

bool LDModelSkinBoneName::Load(UEBinaryFile* fs, std::uint32_t version) {
  if (!fs || !fs->Reader) return false;
  BoneList.assign(static_cast<std::size_t>(ReadCount(*fs->Reader)), "");
  return true;
}

bool LDModelSkinBoneName::Save(UEBinaryFile* fs) const {
  if (!fs || !fs->Writer) return false;
  WriteCount(*fs->Writer, BoneList.size());
  return true;
}

// --- LDModelSkinData

bool LDModelSkinData::Load(UEBinaryFile* fs, std::uint32_t version) {
  if (!fs || !fs->Reader) return false;
  BoneNameList.clear();
  const bool sound = Guarded([&] {
    // This version from the file decides whether it is accepted; the parameter is just passed on
    // to the records.
    mVersion = fs->Reader->Read<std::int32_t>();
    if (mVersion <= 0) {
      QV::LDLog::LogError("load SkinBoneName error for old version: " + std::to_string(mVersion));
      return false;
    }
    std::size_t bones = 0;
    for (std::int32_t count = ReadCount(*fs->Reader); count > 0; --count) {
      BoneNameList.emplace_back().Load(fs, version);
      bones += BoneNameList.back().BoneList.size();
      // Limits the sum over the lists, so many lists of moderate size cannot together use up the
      // memory.
      if (bones > 8 * kMaxRecords) throw std::runtime_error("The skin claims too many bones.");
    }
    return true;
  });
  // Drops the lists that were read before the failure.
  if (!sound) BoneNameList.clear();
  return sound;
}

bool LDModelSkinData::Save(UEBinaryFile* fs) const {
  if (!fs || !fs->Writer) return false;
  // Writes 1, the lowest version that Load accepts, and not mVersion.
  fs->Writer->Write<std::int32_t>(1);
  WriteCount(*fs->Writer, BoneNameList.size());
  for (const LDModelSkinBoneName& names : BoneNameList) names.Save(fs);
  return true;
}

bool LDModelSkinData::LoadBytes(const std::string& name, std::string bytes) {
  Clear();
  UEBinaryFile file;
  if (!file.OpenRead(std::span(bytes)) || !Load(&file, 1)) return false;
  SkinModelName = name.ends_with(msSkinDataExt) ? name.substr(0, name.rfind(msSkinDataExt)) : name;
  return true;
}

void LDModelSkinData::Clear() {
  SkinModelName.clear();
  BoneNameList.clear();
}

void LDModelSkinData::CreateSkinBones(const std::string& name, const std::vector<std::string>& list) {
  LDModelSkinBoneName& bones = BoneNameList.emplace_back();
  bones.Name = name;
  bones.BoneList = list;
}

std::string LDModelSkinData::GetSkinPathName() const { return SkinModelName + "_Android"; }

}  // namespace Lodra
