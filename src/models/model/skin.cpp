/*
 * Loads a skin in two steps and turns its renderers into the meshes, materials and skeleton bones
 * that ModelData holds. LoadModelPart requests the skin data, OnLoadSkinData reads it and asks for
 * the template, and OnLoadModelAsset passes the template to SendTexLoaded, which binds it by name
 * to the bones of the model's skeleton. The template's object is borrowed just for the binding,
 * while template_ keeps the renderers loaded afterwards. If a step fails after the request has
 * started, FailLoading runs and the former ModelData stays in use.
 */
#include "models/model/skin.h"

#include <stdexcept>

#include "engine/assets/assets.h"
#include "engine/assets/template.h"
#include "engine/core/world.h"
#include "framework/logger.h"
#include "models/model/ld_model.h"
#include "models/model/skeleton.h"

namespace Lodra {

static bool FailWith(const std::string& error) {
  QV::LDLog::LogError(error);
  return false;
}

LDModelSkin::LDModelSkin() : LDModelComponent(LDMODEL_TYPE::SKIN) {
  mMultiple = true;
  LoadPriority = LOADPRIORITY::HIGHEST;
  ModelData.ModelSkin = this;
}

std::string LDModelSkin::SkinType() const { return nameOf(mSkinType); }
void LDModelSkin::SetSkinType(const std::string& type) {
  const auto known = parse<SkinModelType>(type);
  // Parsed before the assignment, so an unknown name throws and leaves the type as it was.
  if (!known) throw std::invalid_argument("There is no skin type " + type + ".");
  mSkinType = *known;
}
bool LDModelSkin::IsSkinType(SkinModelType type) const { return type == mSkinType; }

const std::string& LDModelSkin::Name() const { return mName; }
void LDModelSkin::SetName(const std::string& name) { mName = name; }
void LDModelSkin::AddBoneNameList(const LDModelSkinBoneName& data) { BoneNameList.push_back(data); }

// --- Loading

bool LDModelSkin::LoadModelPart(const LoadedAction& OnLoaded, const std::string& name) {
  LDModelComponent::LoadModelPart(OnLoaded, name);
  if (name.empty()) {
    Fail(MODEL_PART_LOAD_STATE::LOADING_DATA_FAILED);
    const Entity* entity = Model() ? Model()->GetEntity() : nullptr;
    const Object* object = entity ? entity->SceneObject() : nullptr;
    return FailWith("skin LoadModelPart error name: " + name + " entity: " +
                    (entity ? entity->FileName() : "") + " gameobjname: " + (object ? object->name : ""));
  }
  SkinPath = name;
  mResOK = false;  // the old skin is shown until all skins are loaded
  return LoadSkinModelData();
}

bool LDModelSkin::LoadSkinModelData() {
  State = MODEL_PART_LOAD_STATE::LOADING_DATA;
  mskinlt = static_cast<float>(World::Get().RealTime());
  const bool started =
      skinData_.Start(SkinPath + LDModelSkinData::msSkinDataExt, [this](const auto& name, const auto& asset) {
        // Holds the skin until the handler returns, since what the handler sets off may drop its
        // last other owner.
        const auto held = weak_from_this().lock();
        OnLoadSkinData(name, asset);
      });
  if (!started) Fail(MODEL_PART_LOAD_STATE::LOADING_DATA_FAILED);
  return started;
}

void LDModelSkin::OnLoadSkinData(const std::string& name, const std::shared_ptr<Asset>& obj) {
  PATCHABLE(LDModelSkin::OnLoadSkinData, name, maybe(obj));
  const auto text = AssetAs<TextAsset>(obj);
  // LoadBytes clears SkinData before it reads, so a bad file loses the old bone lists. ModelData
  // is not touched until SendTexLoaded.
  if (text && SkinData.LoadBytes(name, text->bytes)) {
    // The name must be set before Load: data from "x/body.skin.bytes" gives "x/body_Android", the
    // path of the template.
    SetName(SkinData.GetSkinPathName());
    if (Load()) return;
  }
  QV::LDLog::LogError("load skin data error: " + name);
  FailLoading();
}

bool LDModelSkin::OnLoadModelAsset(const std::string& name, const std::shared_ptr<Asset>& obj) {
  PATCHABLE(LDModelSkin::OnLoadModelAsset, name, maybe(obj));
  const auto shown = AssetAs<Template>(obj);
  if (!shown) {
    FailLoading();
    return false;
  }
  // Uses the template's own renderers, which all models with this skin share.
  const auto before = std::exchange(template_, shown);
  // Sets the shared prototype as the object so that BindToSkeleton can search it. SendTexLoaded
  // and FailLoading both set the object back to null.
  SetObject(const_cast<Object*>(shown->prototype()));
  SendTexLoaded();
  // After a failed binding ModelData again refers to the renderers of the former template, so that
  // template must stay loaded. The result is still true: it tells that the asset was a template,
  // not that the binding worked.
  if (HasFailed()) template_ = before;
  return true;
}

void LDModelSkin::SendTexLoaded() {
  // Binding appends to the lists in ModelData, so they are cleared first. The copy brings the old
  // skin back when a bone or renderer is missing.
  const LDModelCombineData before = ModelData;
  ModelData.Clear();
  if (IsCompMatchSkeleton() && !BindToSkeleton()) {
    ModelData = before;
    return FailLoading();
  }
  // Set before SendSkinLoad, which reports mResOK to the model.
  NeedCombine = mResOK = true;
  State = MODEL_PART_LOAD_STATE::LOADING_SUCCED;
  KeepOrRestore(SkinPath, true);
  // Must come after the binding, which reads the renderers from this object.
  SetObject(nullptr);
  SendSkinLoad();
}

// Keeps the last skin when the new one cannot be loaded.
void LDModelSkin::FailLoading() {
  Fail();
  SetObject(nullptr);
  KeepOrRestore(SkinPath, false);
  SendSkinLoad();
}

void LDModelSkin::SendSkinLoad() { SendLoaded(LDMODEL_TYPE::SKIN_LOAD, mResOK); }

std::string LDModelSkin::GetLoadPathName() const { return SkinPath; }
// Tells that loading has ended, not that there is a skin to show: a failed state counts too.
bool LDModelSkin::IsLoaded() const { return State == MODEL_PART_LOAD_STATE::LOADING_FAILED || mResOK; }

// --- Binding

bool LDModelSkin::BindToSkeleton() {
  if (!Model() || !Model()->Skeleton() || !CompObject()) return false;
  const auto renderers = CompObject()->InChildren<SkinnedMeshRenderer>(true);
  if (renderers.empty())
    return FailWith("skinned renderer not found: " + CompObject()->name +
                    " please check mengpi  info is using meshRender! in mod: " + Model()->ModelName);
  // Must run before BuildSkinBoneList, which finds the lists by renderer name: lists read from the
  // file have no names yet.
  NameBones(renderers);
  // Results are gathered here first, so ModelData receives nothing unless the bones of all
  // renderers were found.
  std::vector<BoundRenderer> bound;
  if (!BuildSkinBoneList(Model(), CompObject(), renderers, bound))
    return FailWith("BuildSkinBoneList error: " + Name() + " in mod: " + Model()->ModelName);
  SetSkinMapData(bound);
  // With two or more renderers there is no single one to refer to, and SkinRender is not set here.
  if (bound.size() == 1) ModelData.SkinRender = bound.front().renderer;
  return true;
}

// Names the bones that have no name in the file, in the order of the renderers.
void LDModelSkin::NameBones(const std::vector<SkinnedMeshRenderer*>& renderers) {
  auto& lists = SkinData.BoneNameList;
  // Lists and renderers are paired by index. With three lists and two renderers, the third list
  // stays without a name.
  for (std::size_t i = 0; i < std::min(lists.size(), renderers.size()); ++i) {
    // A list that already has a name is kept. One with 40 entries for a renderer with 38 bones is
    // skipped too, because its entries could not be matched one to one.
    if (!lists[i].Name.empty() || lists[i].BoneList.size() != renderers[i]->bones.size()) continue;
    lists[i].Name = renderers[i]->object().name;
    // Where the renderer has no bone, the entry keeps its present name, which is empty after
    // loading.
    for (std::size_t b = 0; b < lists[i].BoneList.size(); ++b)
      if (const Object* bone = renderers[i]->bones[b].get()) lists[i].BoneList[b] = bone->name;
  }
}

// Finds the skeleton's bones for the given renderers. On failure boneListMap may already hold some
// entries, so the caller must discard it, as BindToSkeleton does.
bool LDModelSkin::BuildSkinBoneList(LDModel* model, Object* skinObj,
                                    const std::vector<SkinnedMeshRenderer*>& smrs,
                                    std::vector<BoundRenderer>& boneListMap) {
  const std::string inModel = " in mod: " + (model ? model->ModelName : "");
  if (!model || !model->Skeleton() || !skinObj) {
    // "True" means missing: a model without a skeleton logs "model : False skeleton: True".
    const auto missing = [](bool is) { return is ? "True" : "False"; };
    QV::LDLog::LogMsg(std::string("BuildSkinBoneList model : ") + missing(!model) +
                      " skeleton: " + missing(!model || !model->Skeleton()) +
                      " skinobj: " + missing(!skinObj) + " smrs : " + missing(smrs.empty()) + inModel);
    return false;
  }
  for (SkinnedMeshRenderer* renderer : smrs) {
    const auto* names = GetBoneListInObject(renderer->object().name);
    if (!names) return FailWith("bone not match to skin: " + skinObj->name + inModel);
    BoundRenderer& bound = boneListMap.emplace_back(BoundRenderer{renderer, {}});
    for (const std::string& name : *names) {
      // Looks in the model's skeleton, not in the template. The order of the names is kept, so
      // entry i stands in for the renderer's own bone i.
      Object* bone = model->GetSkeletonTransform(name);
      if (!bone) return FailWith("bone not found: " + name + inModel);
      bound.bones.emplace_back(bone);
    }
  }
  return true;
}

// The first match wins, so renderers whose objects have the same name get the same list. The
// pointer is valid while SkinData's list is unchanged.
const std::vector<std::string>* LDModelSkin::GetBoneListInObject(const std::string& name) const {
  for (const LDModelSkinBoneName& entry : SkinData.BoneNameList)
    if (entry.Name == name) return &entry.BoneList;
  return nullptr;
}

void LDModelSkin::SetSkinMapData(const std::vector<BoundRenderer>& boneListMap) {
  for (const BoundRenderer& bound : boneListMap) SetSkinData(bound.renderer, bound.bones);
}

void LDModelSkin::SetSkinData(SkinnedMeshRenderer* smr, const std::vector<Ref<Object>>& partbones) {
  if (!smr || !smr->mesh) return;
  // With several renderers, the mesh of the last one remains here.
  ModelData.SharedMesh = smr->mesh;
  // Adds one instance, one material and a full set of bones per mesh part, so the bones repeat. A
  // mesh with 2 parts and 30 bones adds 2 instances, 2 materials and 60 bones.
  for (std::size_t part = 0; part < smr->mesh->parts.size(); ++part) {
    ModelData.CombineInstances.push_back({smr->mesh, static_cast<int>(part)});
    // A part beyond the end of the material list uses the renderer's single material.
    ModelData.Materials.push_back(part < smr->materials.size() ? smr->materials[part] : smr->material);
    ModelData.Bones.insert(ModelData.Bones.end(), partbones.begin(), partbones.end());
  }
}

// --- The model file

bool LDModelSkin::Load(UEBinaryFile* fs, std::uint32_t version) {
  return LDModelComponent::Load(fs, version);
}
bool LDModelSkin::Save(UEBinaryFile* fs) const { return LDModelComponent::Save(fs); }

bool LDModelSkin::CloneData(const LDModelComponent* comp) {
  const auto* skin = dynamic_cast<const LDModelSkin*>(comp);
  if (!LDModelComponent::CloneData(comp) || !skin) return false;
  mSkinType = skin->mSkinType;
  SkinPath = skin->SkinPath;
  // The loaded data is not copied here. The path serves as the name until OnLoadSkinData sets the
  // template's path.
  SetName(SkinPath);
  return true;
}

// --- Destruction

void LDModelSkin::DestoryObject() {
  SetObject(nullptr);  // the object belongs to the template
  LDModelComponent::DestoryObject();
  // Released last, because ModelData may refer to the template's renderers while the base class
  // cleans up.
  template_ = nullptr;
}

void LDModelSkin::Destroy(bool delobj) { LDModelComponent::Destroy(delobj); }
void LDModelSkin::ClearCallBack() {}

}  // namespace Lodra
