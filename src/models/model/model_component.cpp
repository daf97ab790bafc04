/*
 * Takes a part of a model from the name of an asset to an object in the scene and back out again.
 * Load starts the asset request, and its answer passes through OnLoaded to the virtual
 * OnLoadModelAsset, which makes the object and sets State, mResOK and NeedCombine to match.
 * SendLoaded hands the listeners to the model's entity, so a part without a model or entity
 * reports nothing. One table links kinds and classes, and the count helpers keep lists in files
 * within limits.
 */
#include "models/model/model_component.h"

#include <algorithm>
#include <stdexcept>
#include <typeinfo>

#include "engine/assets/template.h"
#include "engine/core/world.h"
#include "models/model/attach.h"
#include "models/model/dyn_cov.h"
#include "models/model/ld_model.h"
#include "models/model/model_animation.h"
#include "models/model/skeleton.h"
#include "models/model/skin.h"

namespace Lodra {
namespace {

struct PartClass {
  LDMODEL_TYPE type;
  const std::type_info& info;
  std::shared_ptr<LDModelComponent> (*make)();
};
template <class T>
std::shared_ptr<LDModelComponent> Make() {
  return std::make_shared<T>();
}
template <class T>
PartClass ClassOf(LDMODEL_TYPE type) {
  return {type, typeid(T), Make<T>};
}
// Serves both directions: CreateComponent goes from kind to class, GetTypeFlagByType from class to
// kind. A new class of part needs a row here, or the first returns null and the second NONE.
const PartClass kPartClasses[] = {
    ClassOf<LDModelSkeleton>(LDMODEL_TYPE::SKELETON), ClassOf<LDModelSkin>(LDMODEL_TYPE::SKIN),
    ClassOf<LDModelAttach>(LDMODEL_TYPE::ATTACH),     ClassOf<UEModelAnimation>(LDMODEL_TYPE::ANIMATION),
    ClassOf<LDModelDynCov>(LDMODEL_TYPE::DYNCOV),
};

bool IsModelSource(const std::string& name) {
  return name.find("Fbx") != std::string::npos || name.find("fbx") != std::string::npos;
}

}  // namespace

std::int32_t ReadCount(BinaryReader& reader, std::int32_t most) {
  const auto count = reader.Read<std::int32_t>();
  // Only the upper limit throws: with a limit of 64, a count of 65 throws, 64 is returned
  // unchanged, and -3 becomes 0 below.
  if (count > most) throw std::runtime_error("The file claims " + std::to_string(count) + " records.");
  return std::max(count, 0);
}
void WriteCount(BinaryWriter& writer, std::size_t count, std::int32_t most) {
  // Compared before the cast, so a size beyond 32 bits cannot shrink to a small number that seems
  // to fit.
  if (count > static_cast<std::size_t>(most))
    throw std::runtime_error("A file cannot hold " + std::to_string(count) + " records.");
  writer.Write(static_cast<std::int32_t>(count));
}

// --- LoadedActions

void LoadedActions::Add(LoadedAction action) {
  // Removing first keeps one entry for each Who that is not null, and a replaced listener moves to
  // the end. An action with an empty Call therefore just removes the old one.
  Remove(action.Who);
  if (action.Call) actions_.push_back(std::move(action));
}
void LoadedActions::Remove(const void* who) {
  // Listeners without a Who cannot be told apart, so null removes nothing instead of all of them.
  if (who) std::erase_if(actions_, [&](const LoadedAction& a) { return a.Who == who; });
}

LDEntityCallBack LoadedActions::All(const void* but) const {
  std::vector<LDEntityCallBack> calls;
  for (const LoadedAction& action : actions_)
    if (!but || action.Who != but) calls.push_back(action.Call);
  if (calls.empty()) return {};
  // Works on copies taken when All was called. Listeners may thus add or remove entries meanwhile,
  // but one that is removed during the calls is still called.
  return [calls = std::move(calls)](const LDEntityMessageParam& param) {
    for (const auto& call : calls) call(param);
  };
}

// --- LDModelComponent

LDModelComponent::LDModelComponent(LDMODEL_TYPE type) : _Type(type) {}

std::shared_ptr<LDModelComponent> LDModelComponent::CreateComponent(LDMODEL_TYPE type) {
  for (const PartClass& part : kPartClasses)
    if (part.type == type) return part.make();
  return nullptr;
}

LDMODEL_TYPE LDModelComponent::ModelType() const { return _Type; }
bool LDModelComponent::CanMulity() const { return mMultiple; }
std::int32_t LDModelComponent::UserID() const { return mUserID; }
LDModel* LDModelComponent::Model() const { return dynamic_cast<LDModel*>(Owner); }
Object* LDModelComponent::CompObject() const { return mCompObj.get(); }

void LDModelComponent::SetObject(Object* object) { mCompObj = object; }

const std::string& LDModelComponent::Name() const { return mName; }
void LDModelComponent::SetName(const std::string& name) { CheckName(name); }
// With "a.asset" present, the name "b.fbx" changes nothing; with "a.fbx" present, it leaves an
// empty name. A name that is no model source is stored, also an empty one.
void LDModelComponent::CheckName(const std::string& name) {
  if (!IsModelSource(name))
    mName = name;
  else if (IsModelSource(mName))
    mName.clear();
}

// --- Loading

void LDModelComponent::AddLoadedAction(LoadedAction action) { OnResLoaded.Add(std::move(action)); }

// Only prepares: it ignores the name and starts no request. An override calls Load afterwards, as
// LDModelSkeleton does.
bool LDModelComponent::LoadModelPart(const LoadedAction& OnLoaded, const std::string& name) {
  State = MODEL_PART_LOAD_STATE::INIT;
  ClearCallBack();
  AddLoadedAction(OnLoaded);
  return true;
}

bool LDModelComponent::Load() {
  mResOK = false;
  State = MODEL_PART_LOAD_STATE::LOADING_COMPONENT;
  LoadTime = static_cast<float>(World::Get().RealTime());
  const bool started = !Name().empty() && asset_.Start(Name(), [this](const auto& name, const auto& asset) {
    const auto held = weak_from_this().lock();  // a listener may remove this part
    OnLoaded(name, asset);
  });
  // No listener hears of this failure here; the caller learns of it from the return value.
  if (!started) Fail();
  return started;
}

void LDModelComponent::Fail(MODEL_PART_LOAD_STATE state) {
  State = state;
  NeedCombine = mResOK = false;
}

// After "a" was loaded, a failed "b" turns back into "a". If nothing has been loaded yet, the
// failed path stays.
void LDModelComponent::KeepOrRestore(std::string& path, bool loaded) {
  if (loaded)
    loadedPath_ = path;
  else if (!loadedPath_.empty())
    path = loadedPath_;
}

void LDModelComponent::OnLoaded(const std::string& name, const std::shared_ptr<Asset>& obj) {
  PATCHABLE(LDModelComponent::OnLoaded, name, maybe(obj));
  OnLoadModelAsset(name, obj);
}

bool LDModelComponent::OnLoadModelAsset(const std::string& name, const std::shared_ptr<Asset>& obj) {
  PATCHABLE(LDModelComponent::OnLoadModelAsset, name, maybe(obj));
  if (!obj) {
    Fail();
    return false;
  }
  // An object that has the asset's name is kept instead of being made again, so nothing new needs
  // combining.
  if (CompObject() && CompObject()->name == obj->name) {
    NeedCombine = false;
    mResOK = true;
    State = MODEL_PART_LOAD_STATE::LOADING_SUCCED;
    // Listeners run inside this call and may destroy the object, so an override must check
    // CompObject() again when the base method returns.
    SendLoaded(ModelType(), true);
    return true;
  }
  // The virtual call lets a derived class detach things from the old object first. From here on
  // the old object is gone, even if the asset turns out not to be a template; a null asset above
  // leaves it in place.
  DestoryObject();
  if (const auto made = AssetAs<Template>(obj)) mCompObj = made->Make();
  if (!CompObject()) {
    Fail();
    QV::LDLog::LogMsg("obj: " + name + " is null");
    return false;
  }
  NeedCombine = mResOK = true;
  State = MODEL_PART_LOAD_STATE::LOADING_SUCCED;
  return true;
}

void LDModelComponent::SendLoaded(LDMODEL_TYPE type, bool success, const std::string& hangname) {
  Entity* entity = Model() ? Model()->GetEntity() : nullptr;
  if (entity) entity->SendModelLoaded(type, Name(), OnResLoaded.All(), hangname, success);
}

std::string LDModelComponent::GetLoadPathName() const { return Name(); }
bool LDModelComponent::IsLoaded() const { return mResOK && mCompObj; }
bool LDModelComponent::HasFailed() const {
  return State == MODEL_PART_LOAD_STATE::LOADING_FAILED ||
         State == MODEL_PART_LOAD_STATE::LOADING_DATA_FAILED;
}

// --- The model file

bool LDModelComponent::Load(UEBinaryFile* fs, std::uint32_t version) {
  if (!fs || !fs->Reader) return false;
  mUserID = fs->Reader->Read<std::int32_t>();
  return true;
}

bool LDModelComponent::Save(UEBinaryFile* fs) const {
  if (!fs || !fs->Writer) return false;
  fs->Writer->Write(mUserID);
  return true;
}

bool LDModelComponent::CloneData(const LDModelComponent* comp) {
  if (!comp) return false;
  SetName(comp->Name());
  mUserID = comp->mUserID;
  return true;
}

// --- On the skeleton

bool LDModelComponent::IsCompMatchSkeleton() const { return static_cast<bool>(mCompObj); }
bool LDModelComponent::BindToSkeleton() { return true; }
void LDModelComponent::RemoveFromSkeleton() {
  if (mCompObj) mCompObj->SetParent(nullptr);
}
Object* LDModelComponent::GetModelTransformByName(const std::string& name) const {
  return Model() ? Model()->GetSkeletonTransform(name) : nullptr;
}
std::vector<Renderer*> LDModelComponent::GetActiveRenderer() const { return {}; }
void LDModelComponent::SetRenderLayer(int layer, const std::string& excepthang) {}
void LDModelComponent::SetVisible(bool bv) {}

// --- Destruction

void LDModelComponent::DestoryObject() {
  if (Object* object = std::exchange(mCompObj, {}).get()) engine::Destroy(object);
  mResOK = NeedCombine = false;
}

void LDModelComponent::Destroy(bool delobj) {
  ClearCallBack();
  // With the reference gone, the base DestoryObject finds nothing to destroy and only resets the
  // flags.
  if (!delobj) mCompObj = nullptr;
  DestoryObject();
  mName.clear();
  ModelData.Clear();
}

void LDModelComponent::ReleaseData() {
  if (mCompObj) DestoryObject();
}

void LDModelComponent::LeaveModel() {
  // Must come before Owner is cleared: Model() would then be null, and Remove ignores null, so the
  // model's listener would stay.
  OnResLoaded.Remove(Model());
  Owner = nullptr;
  asset_.Stop();
}

void LDModelComponent::ClearCallBack() {}
void LDModelComponent::PreLoadAsset() {}

// --- LDModelTypeNameAttributeAttribute

LDMODEL_TYPE LDModelTypeNameAttributeAttribute::GetTypeFlag(const LDModelComponent* obj) {
  return obj ? GetTypeFlagByType(typeid(*obj)) : LDMODEL_TYPE::NONE;
}
LDMODEL_TYPE LDModelTypeNameAttributeAttribute::GetTypeFlagByType(const std::type_info& type) {
  for (const PartClass& part : kPartClasses)
    if (part.info == type) return part.type;
  return LDMODEL_TYPE::NONE;
}

}  // namespace Lodra
