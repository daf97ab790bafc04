/*
 * Saves a model to a binary file, loads it back, and copies one model into another. The file holds
 * the version and scale, then a counted block for each kind of part, then the bounding box.
 * Nothing in this code marks the blocks, so Load must read them in the order in which Save writes
 * them.
 */
#include "engine/assets/assets.h"
#include "framework/logger.h"
#include "models/model/ld_model.h"

namespace Lodra {

template <class T>
bool LDModel::SaveComp(UEBinaryFile* fs) const {
  const auto parts = GetUEModelComponents<T>();
  WriteCount(*fs->Writer, parts.size(), kMaxParts);
  bool saved = true;
  for (const T* part : parts) saved &= part->Save(fs);
  return saved;
}

bool LDModel::Save(UEBinaryFile* fs) const {
  if (!fs || !fs->Writer) return false;
  return Guarded([&] {
    // Writes the current format's version, not the mVersion that was loaded, because the blocks
    // below are in the current layout.
    fs->Writer->Write(kVersion);
    fs->Writer->Write(Scale);
    bool saved = SaveComp<LDModelSkeleton>(fs);
    saved &= SaveComp<LDModelSkin>(fs);
    saved &= SaveComp<LDModelAttach>(fs);
    saved &= SaveComp<UEModelAnimation>(fs);
    saved &= SaveComp<LDModelDynCov>(fs);
    return AABBInfo.Save(fs) && saved;
  });
}

template <class T>
bool LDModel::LoadComp(UEBinaryFile* fs, std::uint32_t version) {
  bool loaded = true;
  for (std::int32_t count = ReadCount(*fs->Reader, kMaxParts); count > 0; --count) {
    const auto part = std::make_shared<T>();
    // Owner is set before the part loads, so that the part can already reach its model.
    part->Owner = this;
    loaded &= part->Load(fs, version);
    AddUEModelComponent(part);
    HasDefaultSkin |= std::is_same_v<T, LDModelSkin>;
  }
  return loaded;
}

bool LDModel::Load(UEBinaryFile* fs) {
  if (!fs || !fs->Reader) return false;
  return Guarded([&] {
    mVersion = fs->Reader->Read<std::int32_t>();
    Scale = fs->Reader->Read<float>();
    while (!parts_.empty()) RemovePart(parts_.back().get());
    const auto version = static_cast<std::uint32_t>(mVersion);
    bool loaded = LoadComp<LDModelSkeleton>(fs, version);
    loaded &= LoadComp<LDModelSkin>(fs, version);
    loaded &= LoadComp<LDModelAttach>(fs, version);
    loaded &= LoadComp<UEModelAnimation>(fs, version);
    // Older files lack the later blocks, and reading one would consume bytes that belong to
    // something else. A version 10 file has the bounding box but no LDModelDynCov block.
    if (mVersion >= 15) loaded &= LoadComp<LDModelDynCov>(fs, version);
    if (mVersion >= 8) loaded &= AABBInfo.Load(fs);
    return loaded;
  });
}

bool LDModel::LoadData(std::span<char> data) {
  UEBinaryFile file(Encoding::Utf16);
  return file.OpenRead(data) && Load(&file);
}

bool LDModel::LoadDataFromBytes(const std::string& name, const std::shared_ptr<Asset>& databytes) {
  PATCHABLE(LDModel::LoadDataFromBytes, name, maybe(databytes));
  const auto text = AssetAs<TextAsset>(databytes);
  if (!text || text->bytes.empty()) {
    QV::LDLog::LogError("load model data error: " + std::string(text ? "no bytes " : "obj == null ") + name);
    return false;
  }
  // Comes after the checks, so an asset without bytes leaves the present model untouched.
  Reset();
  // LoadData takes a span of writable chars, so it gets a local copy, which lives until loading
  // ends.
  std::string bytes = text->bytes;
  return LoadData(bytes);
}

bool LDModel::SaveData(const std::string& name) { return true; }

bool LDModel::CloneData(const LDModel* model) {
  if (!model) return false;
  mVersion = model->mVersion;
  Scale = model->Scale;
  // Adds to the parts this model already has. A part that cannot be created or cloned is skipped
  // and does not affect the result.
  for (const auto& part : std::vector(model->parts_)) {
    const auto copy = LDModelComponent::CreateComponent(part->ModelType());
    if (!copy || !copy->CloneData(part.get())) continue;
    AddUEModelComponent(copy);
    HasDefaultSkin |= part->ModelType() == LDMODEL_TYPE::SKIN;
  }
  AABBInfo.CloneData(model->AABBInfo);
  return ActionMan.CloneData(&model->ActionMan);
}

std::int32_t LDModel::Version() const { return mVersion; }
bool LDModel::GetModelAABB(AABB& aabb) const { return AABBInfo.GetAABB(aabb); }

}  // namespace Lodra
