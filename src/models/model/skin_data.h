// The bones of a model's skeleton that move each renderer of a skin. The file only has the number of bones; their names
// come from the skin's template, see LDModelSkin.
#pragma once

#include <string>
#include <vector>

#include "engine/types/lent.h"
#include "framework/helper/binary_file.h"

namespace Lodra {

class LDModelSkinBoneName : public Lent {
 public:
  std::string Name;                   // of the renderer's object
  std::vector<std::string> BoneList;  // in the order of the renderer's own bones

  bool Load(UEBinaryFile* fs, std::uint32_t version);
  bool Save(UEBinaryFile* fs) const;
};

class LDModelSkinData : public Lent {
 public:
  static constexpr const char* msSkinDataExt = ".skin.bytes";  // ending of the names of such files

  std::vector<LDModelSkinBoneName> BoneNameList;
  std::string SkinModelName;
  std::int32_t mVersion = 0;

  // Returns false and leaves the list empty for an old version, a file that ends too early, or more bones than any skin
  // needs.
  bool Load(UEBinaryFile* fs, std::uint32_t version);
  bool Save(UEBinaryFile* fs) const;
  // Reads the bytes of a file. SkinModelName becomes the file's name without its ending.
  bool LoadBytes(const std::string& name, std::string bytes);
  void Clear();
  void CreateSkinBones(const std::string& name, const std::vector<std::string>& list);
  std::string GetSkinPathName() const;  // path of the template with the skin's renderers
};

}  // namespace Lodra
