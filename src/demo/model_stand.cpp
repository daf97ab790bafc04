#include "demo/model_stand.h"

#include "app/host/game.h"
#include "app/resources/resource_mgr.h"
#include "models/objects/ld_object_mgr.h"

namespace demo {

using Lodra::LDModel, Lodra::LDObjectMgr;

LDModel* ModelStand::Model() const {
  PATCHABLE(ModelStand::Model);
  return entity_ ? entity_->GetComponent<LDModel>() : nullptr;
}

bool ModelStand::PlayClip(const std::string& name) {
  PATCHABLE(ModelStand::PlayClip, name);
  return entity_ && entity_->GetComponent<Lodra::LDEntityAnimationComponent>()->PlayAnimationByParam(
                        Lodra::UEAnimationParam(name));
}

void ModelStand::OnStart() {
  if (!LDObjectMgr::haveInstance())
    QVFw::Game::Get()->addObjToCreateList(std::make_unique<LDObjectMgr>(),
                                          {.update = true, .lateUpdate = true});
  entity_ = std::make_shared<Lodra::Entity>();
  entity_->SetParent(&object());
  entity_->SetLayer(object().layer);
  entity_->OnLoadResource = [this](const Lodra::LDEntityMessageParam& param) {
    if (param.LoadType != Lodra::LDMODEL_TYPE::ENTITY) return;
    entity_->SetLocalPos({});  // an entity left at the world's origin is moved out of sight when it loads
    PlayClip(clip);
  };
  entity_->AddComponent<Lodra::LDEntityAnimationComponent>();
  auto* model = entity_->AddComponent<LDModel>();
  model->ModelName = file;
  LDObjectMgr::Get()->addObject(entity_);
  if (!model->LoadDataFromBytes(file, QV::ResourceMgr::Load<Asset>(file))) return;
  NameParts(*model);
  model->SetSkeleton();
}

// Gives each part the entry with the same index. Surplus parts and entries are skipped.
template <class Parts, class Names, class Give>
static void GiveEach(const Parts& parts, const Names& names, Give give) {
  for (std::size_t i = 0; i < std::min(parts.size(), names.size()); ++i) give(*parts[i], names[i]);
}

// The model's file holds only the number of parts of each kind; their assets are set here.
void ModelStand::NameParts(LDModel& model) const {
  if (model.Skeleton()) model.Skeleton()->SetName(skeleton);
  GiveEach(model.GetUEModelComponents<Lodra::LDModelSkin>(), skins, [](auto& skin, const SkinChoice& choice) {
    skin.SkinPath = choice.path;
    skin.SetSkinType(nameOf(choice.kind));
  });
  GiveEach(model.GetUEModelComponents<Lodra::LDModelAttach>(), attachments,
           [](auto& attacher, const Hanging& hanging) {
             attacher.HangerName = hanging.hanger;
             attacher.SetName(hanging.path);
             attacher.ParentHangPoint = hanging.bone;
             attacher.ChildHangPoint = hanging.point;
           });
  if (model.ModelAnimation())
    GiveEach(model.ModelAnimation()->ClipData, animations,
             [](auto& animation, const std::string& clip) { animation.SetAnimClipName(clip); });
}

void ModelStand::OnDestroy() {
  if (!entity_) return;
  if (LDObjectMgr::haveInstance()) LDObjectMgr::Get()->removeObject(entity_);
  entity_->OnLoadResource = {};
  entity_->Destroy();
}

}  // namespace demo
