// Which bones of a model's skeleton carry each renderer of a skin. The file says how many there are; their names come
// from the skin itself, see LDModelSkin.
#pragma once

#include <string>
#include <vector>

#include "engine/types/lent.h"
#include "framework/helper/binary_file.h"

namespace Lodra {

class LDModelSkinBoneName : public Lent {
 public:
  std::string Name;                   // of the object that has the renderer
  std::vector<std::string> BoneList;  // in the order of the renderer's own bones

  bool Load(UEBinaryFile* fs, std::uint32_t version);
  bool Save(UEBinaryFile* fs) const;
};

class LDModelSkinData : public Lent {
 public:
  static constexpr const char* msSkinDataExt = ".skin.bytes";  // what the names of such files end in

  std::vector<LDModelSkinBoneName> BoneNameList;
  std::string SkinModelName;
  std::int32_t mVersion = 0;

  // False for an old version, and for a file that claims more than it has or than any skin needs; the list is empty then.
  bool Load(UEBinaryFile* fs, std::uint32_t version);
  bool Save(UEBinaryFile* fs) const;
  // Reads the bytes of a file of that name; the skin's model is named like it, without the ending.
  bool LoadBytes(const std::string& name, std::string bytes);
  void Clear();
  void CreateSkinBones(const std::string& name, const std::vector<std::string>& list);
  std::string GetSkinPathName() const;  // the asset that shows the skin
};

}  // namespace Lodra
