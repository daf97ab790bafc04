/*
 * Builds the binary form of a model or a skin from a small JSON description that gives little more
 * than counts and sizes. Each function fills an object in memory and hands it to one shared
 * helper, which returns just the bytes that were written.
 */
#include "pack/models.h"

#include <nlohmann/json.hpp>

#include "models/model/ld_model.h"

namespace pack {
namespace {

constexpr std::size_t kMaxBytes = 1 << 16;

template <class T>
std::string Written(const T& written) {
  std::string bytes(kMaxBytes, '\0');
  QVFw::UEBinaryFile file(QVFw::Encoding::Utf16);
  if (!file.OpenWriter(bytes) || !written.Save(&file)) throw engine::DataError("it is too large");
  // The buffer was made at full size, so the unused zeros at its end are cut off.
  bytes.resize(file.Writer->Size());
  return bytes;
}

}  // namespace

std::string MakeModel(const engine::Json& source) {
  Lodra::LDModel model;
  model.Scale = source.value("scale", 1.0f);
  model.AddUEModelComponent<Lodra::LDModelSkeleton>();
  for (int i = source.value("skins", 0); i > 0; --i) model.AddUEModelComponent<Lodra::LDModelSkin>();
  for (int i = source.value("attachments", 0); i > 0; --i) model.AddUEModelComponent<Lodra::LDModelAttach>();
  auto* animation = model.AddUEModelComponent<Lodra::UEModelAnimation>();
  for (int i = source.value("animations", 0); i > 0; --i) animation->CreateAnimationData();
  model.AABBInfo.UpdateRadio(source.value("radius", 0.0f));
  model.AABBInfo.UpdateHeight(source.value("height", 0.0f));
  return Written(model);
}

std::string MakeSkin(const engine::Json& source) {
  Lodra::LDModelSkinData data;
  // [11, 4] makes two entries, with 11 and 4 bones whose names are all empty.
  for (const std::size_t bones : source) data.CreateSkinBones("", std::vector<std::string>(bones));
  return Written(data);
}

}  // namespace pack
