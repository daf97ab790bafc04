/*
 * Loads the assets of a model's records ahead of time and holds on to them. OnLoadData reads the
 * header and starts the skeleton; its listener starts the other records, and each of those ends in
 * OnCompLoaded, which finishes once no record is still pending. A failed step also leads on to the
 * final callback, so whoever waits for it must check the states of the records. Records are shared
 * and call back into LDModelData through a raw pointer, which is why Release takes its listener
 * off them.
 */
#include "models/model/model_data.h"

#include "engine/assets/assets.h"
#include "framework/logger.h"
#include "models/model/skeleton.h"

namespace Lodra {

// --- LDModelCompData

LDModelCompData::LDModelCompData(LDMODEL_TYPE type) : _Type(type) {}

LDMODEL_TYPE LDModelCompData::ModelType() const { return _Type; }
const std::string& LDModelCompData::Name() const { return mName; }
void LDModelCompData::SetName(const std::string& name) { mName = name; }

void LDModelCompData::AddLoadedAction(LoadedAction action) { OnResLoaded.Add(std::move(action)); }
bool LDModelCompData::LoadModelPart(const LoadedAction& OnLoaded) {
  AddLoadedAction(OnLoaded);
  return Load();
}

bool LDModelCompData::Load() {
  if (!Name().empty()) {
    // Has to come before State is set, because it resets State to INIT. It also stops a request
    // that is still running and drops the asset kept so far.
    ReleaseData();
    State = MODEL_PART_LOAD_STATE::LOADING_COMPONENT;
    mLastName = Name();
    if (asset_.Start(Name(), [this](const auto& name, const auto& asset) { OnDataLoaded(name, asset); }))
      return true;
  }
  // Reached for an empty name or a request that did not start. Listeners are not called, so the
  // caller has to act on the false, as LDModelData::OnLoadData does.
  State = MODEL_PART_LOAD_STATE::LOADING_FAILED;
  return false;
}

void LDModelCompData::OnDataLoaded(const std::string& name, const std::shared_ptr<Asset>& obj) {
  PATCHABLE(LDModelCompData::OnDataLoaded, name, maybe(obj));
  kept_ = obj;
  State = obj ? MODEL_PART_LOAD_STATE::LOADING_SUCCED : MODEL_PART_LOAD_STATE::LOADING_FAILED;
  SendOnLoaded();
}
void LDModelCompData::SendOnLoaded() {
  const bool loaded = State == MODEL_PART_LOAD_STATE::LOADING_SUCCED;
  if (const auto callback = OnResLoaded.All()) callback({ModelType(), Name(), false, "", loaded});
}
// Means "finished" rather than "usable". IsAllCompLoaded relies on this: otherwise one failed
// record would hold back the final callback for good.
bool LDModelCompData::IsLoaded() const {
  return State == MODEL_PART_LOAD_STATE::LOADING_SUCCED || State == MODEL_PART_LOAD_STATE::LOADING_FAILED ||
         State == MODEL_PART_LOAD_STATE::LOADING_DATA_FAILED;
}
void LDModelCompData::ReleaseData() {
  State = MODEL_PART_LOAD_STATE::INIT;
  asset_.Stop();
  kept_ = nullptr;
}

bool LDModelCompData::Load(UEBinaryFile* fs, std::uint32_t version) {
  if (!fs || !fs->Reader) return false;
  fs->Reader->Read<std::int32_t>();
  return true;
}
bool LDModelCompData::Save(UEBinaryFile* fs) const {
  if (!fs || !fs->Writer) return false;
  // Fills the place where LDModelComponent keeps its user id, so that the fields after it stay in
  // position. A part that reads this record gets the user id 0, not its default of -1.
  fs->Writer->Write<std::int32_t>(0);
  return true;
}

// --- UESkeletonData

UESkeletonData::UESkeletonData() : LDModelCompData(LDMODEL_TYPE::SKELETON), mMixData(1) {}

bool UESkeletonData::Load(UEBinaryFile* fs, std::uint32_t version) {
  if (!LDModelCompData::Load(fs, version)) return false;
  mMixData = LoadMixData(fs, version);
  return true;
}
bool UESkeletonData::Save(UEBinaryFile* fs) const {
  if (!LDModelCompData::Save(fs)) return false;
  SaveMixData(mMixData, fs);
  return true;
}

// --- UESkinData

UESkinData::UESkinData() : LDModelCompData(LDMODEL_TYPE::SKIN) { LoadPriority = LOADPRIORITY::HIGHEST; }

// May run twice for one request. The name of a skin data file leads to OnLoadSkinData, which
// replaces the name with the template's path and calls Load again; that asset then goes to
// OnDataLoaded, which calls the listeners.
bool UESkinData::Load() {
  State = MODEL_PART_LOAD_STATE::LOADING_COMPONENT;
  mLastName = Name();
  const bool data = Name().ends_with(LDModelSkinData::msSkinDataExt);
  const auto arrived = [this, data](const auto& name, const auto& asset) {
    data ? OnLoadSkinData(name, asset) : OnDataLoaded(name, asset);
  };
  if (!Name().empty() && asset_.Start(Name(), arrived)) return true;
  State = MODEL_PART_LOAD_STATE::LOADING_FAILED;
  // Unlike the base class, tells the listeners itself, since neither OnPreCacheSkeletonLoaded nor
  // OnLoadSkinData looks at the return value.
  SendOnLoaded();
  return false;
}

void UESkinData::OnLoadSkinData(const std::string& name, const std::shared_ptr<Asset>& obj) {
  PATCHABLE(UESkinData::OnLoadSkinData, name, maybe(obj));
  const auto text = AssetAs<TextAsset>(obj);
  if (text && mModelSkinData.LoadBytes(name, text->bytes)) {
    SetName(mModelSkinData.GetSkinPathName());
    Load();
    return;
  }
  State = MODEL_PART_LOAD_STATE::LOADING_DATA_FAILED;
  SendOnLoaded();
}

bool UESkinData::Load(UEBinaryFile* fs, std::uint32_t version) {
  if (!LDModelCompData::Load(fs, version)) return false;
  // The record holds no path, so mSkinPath must be set before this call; an empty one leaves the
  // skin without a name to load.
  SetName(mSkinPath);
  return true;
}
bool UESkinData::Save(UEBinaryFile* fs) const { return LDModelCompData::Save(fs); }
void UESkinData::ReleaseData() { LDModelCompData::ReleaseData(); }

// --- LDModelData

LDModelData::LDModelData() {}
LDModelData::~LDModelData() { Release(); }

bool LDModelData::LoadModel(const std::string& name) {
  Release();
  _ModelName = name;
  return true;
}

void LDModelData::OnLoadData(const std::string& name, const std::shared_ptr<Asset>& obj) {
  PATCHABLE(LDModelData::OnLoadData, name, maybe(obj));
  const auto text = AssetAs<TextAsset>(obj);
  std::string bytes = text ? text->bytes : "";
  const auto records = ListObjectComponent;  // reading the file empties the list
  // The name must be the one given to LoadModel, so an asset that arrives for an earlier model is
  // not read as this one.
  const bool read = !name.empty() && name == _ModelName && !bytes.empty() && LoadData(bytes);
  ListObjectComponent = records;
  if (!read || !mSkeleton) return SendCallBack();
  const auto skeleton = mSkeleton;
  // False means that no listener was called, so the preload has to be finished here.
  if (!skeleton->LoadModelPart({[this](const auto& param) { OnSkeletonLoaded(param); }, this}))
    SendCallBack();
}

void LDModelData::OnSkeletonLoaded(const LDEntityMessageParam& param) {
  if (HasChildExceptSkeleton())
    OnPreCacheSkeletonLoaded();
  else
    OnCompLoaded(param);
}
void LDModelData::OnPreCacheSkeletonLoaded() {
  // Loops over a copy, because a skin that cannot start calls OnCompLoaded at once, and the final
  // callback may then change the list.
  for (const auto& record : std::vector(ListObjectComponent))
    if (record->ModelType() != LDMODEL_TYPE::SKELETON)
      record->LoadModelPart({[this](const auto& param) { OnCompLoaded(param); }, this});
}
void LDModelData::OnCompLoaded(const LDEntityMessageParam& param) {
  if (IsAllCompLoaded()) SendCallBack();
}

bool LDModelData::IsAllCompLoaded() const {
  return std::all_of(ListObjectComponent.begin(), ListObjectComponent.end(),
                     [](const auto& record) { return record->IsLoaded(); });
}
// Counts on the skeleton being in the list itself: {skeleton} gives false, {skeleton, skin} gives
// true.
bool LDModelData::HasChildExceptSkeleton() const { return ListObjectComponent.size() > 1; }
void LDModelData::SendCallBack() {
  // Calls a copy, so the callback may replace OnFinishedCallBack while it runs.
  if (const auto callback = OnFinishedCallBack) callback();
}
void LDModelData::Release() {
  auto records = std::exchange(ListObjectComponent, {});
  // The skeleton may be missing from the list. If it is in both, it is simply released twice.
  if (mSkeleton) records.push_back(mSkeleton);
  for (const auto& record : records) {
    record->OnResLoaded.Remove(this);  // others may still hold the record
    record->ReleaseData();
  }
}

bool LDModelData::Load(UEBinaryFile* fs) {
  if (!fs || !fs->Reader) return false;
  // A file that ends after the version gives false, with mVersion already changed but the list
  // untouched.
  return Guarded([&] {
    mVersion = fs->Reader->Read<std::int32_t>();
    mScale = fs->Reader->Read<float>();
    ListObjectComponent.clear();
    return true;
  });
}
bool LDModelData::LoadData(std::span<char> data) {
  UEBinaryFile file(Encoding::Utf16);
  return file.OpenRead(data) && Load(&file);
}
bool LDModelData::LoadModelByPath(const std::string& pathname) {
  Release();
  UEBinaryFile file(Encoding::Utf16);
  return file.OpenRead(pathname) && Load(&file);
}

}  // namespace Lodra
