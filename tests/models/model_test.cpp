#include "app/host/main.h"
#include "app/resources/bundle_system.h"
#include "models/model/entity_animation.h"
#include "models/model/ld_model.h"
#include "tests/support/game_folders.h"

namespace Lodra {
namespace {

// A skeleton with a hand, two skins, something to hold and a clip.
struct ModelTest : testing::Test, GameFolders {
  QV::AssetBundleSystem bundles;
  std::shared_ptr<Entity> entity = std::make_shared<Entity>();
  LDModel* model = entity->AddComponent<LDModel>();
  LDEntityAnimationComponent* animation = entity->AddComponent<LDEntityAnimationComponent>();
  std::string told;  // of the entity: + or -

  ModelTest() {
    Put("bones", ".template", R"({"children": [{"name": "hand", "position": [2, 0, 0]}]})");
    Put("box", ".mesh",
        R"({"rests": [{"position": [2, 0, 0]}], "boxes": [{"center": [2, 0, 0], "size": [1, 1, 1]}]})");
    for (const std::string skin : {"body", "hair"}) {
      Put(skin + ".skin.bytes", ".bytes", std::string("\1\0\0\0\1\0\0\0\1\0\0\0", 12));
      Put(skin + "_Android", ".template",
          R"({"template": "bones", "children": [{"name": ")" + skin +
              R"(", "SkinnedMeshRenderer": {"mesh": "box", "bones": ["../hand"]}}]})",
          {"bones", "box"});
    }
    Put("sword", ".template", R"({"children": [{"name": "grip", "position": [0, 3, 0]}]})");
    Put("clips/lift", ".rig", R"({"start": "lift", "clips": {"lift": {"frames": 12, "tracks": [
        {"of": "hand", "field": "position", "keys": [[0, [2, 0, 0]], [12, [2, 12, 0]]]}]}}})");
    NewObject("boot")->Add<QV::QVMain>();
    bundles.Init(pack::BinaryList(list));
    entity->OnLoadResource = [this](const auto& param) {
      if (param.LoadType == LDMODEL_TYPE::ENTITY) told += param.LoadSuccess ? '+' : '-';
    };
  }

  void Frame(int count = 1) {
    while (count-- > 0) {
      assets::FinishLoading();
      bundles.update(0.1f);
      World::Get().Step(0.1);
      entity->Tick(100);
      entity->LateUpdate(100);
    }
  }
  LDModelSkin* Add(const std::string& skin, SkinModelType type) {
    auto* part = model->AddUEModelComponent<LDModelSkin>();
    part->SkinPath = skin;
    part->SetSkinType(nameOf(type));
    return part;
  }
  void LoadAll() {
    model->AddUEModelComponent<LDModelSkeleton>()->SetName("bones");
    Add("body", SkinModelType::Body);
    Add("hair", SkinModelType::Hair);
    model->AddUEModelComponent<UEModelAnimation>()->CreateAnimationData()->SetAnimClipName("clips&lift");
    model->SetSkeleton();
    Frame(20);
  }
  std::size_t VerticesShown() const {
    const auto renderer = model->Skeleton()->SkeletonRender;
    return renderer && renderer->mesh ? renderer->mesh->vertices.size() : 0;
  }
};

}  // namespace

TEST_F(ModelTest, PartsAreShownOnTheSkeleton) {
  LoadAll();
  EXPECT_EQ(told, "+");
  EXPECT_EQ(model->LoadingState, MODEL_LOAD_STATE::LOADING_SUCCED);
  EXPECT_EQ(entity->SceneObject(), model->ModelTransform());
  EXPECT_TRUE(entity->GlobalVisible());
  EXPECT_EQ(VerticesShown(), 16u);
  for (const auto& bone : model->Skeleton()->SkeletonRender->bones)
    EXPECT_EQ(bone.get(), model->GetSkeletonTransform("hand"));

  EXPECT_FALSE(model->SetModelSkin("hair", SkinModelType::Hair));  // it is on
  EXPECT_TRUE(model->SetModelSkin("", SkinModelType::Hair));
  EXPECT_EQ(VerticesShown(), 8u);  // the body stays
  EXPECT_TRUE(model->SetModelSkin("hair", SkinModelType::Head));
  Frame(10);
  EXPECT_EQ(VerticesShown(), 16u);
  EXPECT_EQ(told, "+");
}

TEST_F(ModelTest, ThingsHangByTheirPoints) {
  LoadAll();
  entity->SetPos({5, 0, 0});
  EXPECT_TRUE(model->EquipAttacher("right", "sword", "hand", "grip"));
  Frame(10);
  Object* sword = model->GetUEModelAttachByHangerName("right")->CompObject();
  ASSERT_TRUE(sword);
  EXPECT_EQ(sword->Child("grip")->position(), model->GetSkeletonTransform("hand")->position());
  EXPECT_FALSE(model->EquipAttacher("right", "sword", "hand", "grip"));
  EXPECT_FALSE(model->AddObjectAttacher("right", "sword", "hand", "grip"));

  const auto friendly = std::make_shared<Entity>();
  friendly->SetSceneObject(NewObject("friend"));
  EXPECT_TRUE(model->AddEntityAttacher("left", friendly, "hand", "default"));
  EXPECT_FALSE(model->AddEntityAttacher("left", friendly, "hand", "default"));
  entity->SetPos({9, 0, 0});
  Frame();
  EXPECT_EQ(friendly->GetPos(), model->GetSkeletonTransform("hand")->position());
  model->RemoveAttacher("right");
  Frame();
  EXPECT_FALSE(model->GetUEModelAttachByHangerName("right"));
}

TEST_F(ModelTest, ClipsPlayToTheirEnd) {
  LoadAll();
  UEAnimationParam lift("lift");
  lift.PlayTime = 2;
  ASSERT_TRUE(animation->PlayAnimationByParam(lift));
  EXPECT_EQ(animation->Item("lift")->speed, 0.5f);
  Frame(10);
  EXPECT_TRUE(animation->IsPlaying("lift"));
  EXPECT_NEAR(model->GetSkeletonTransform("hand")->localPosition().y, 6, 0.1f);
  Frame(12);
  EXPECT_FALSE(animation->IsPlaying(""));
  EXPECT_TRUE(animation->AnimMotion().empty());
  EXPECT_FALSE(animation->PlayAnimation("unknown"));
}

TEST_F(ModelTest, WhatIsMissingIsToldOnce) {
  Add("unknown", SkinModelType::Head);
  auto* attacher = model->AddUEModelComponent<LDModelAttach>();
  attacher->SetName("unknown");
  model->AddUEModelComponent<LDModelDynCov>()->DynCovName = "named";
  LoadAll();
  EXPECT_EQ(told, "-");
  EXPECT_EQ(model->LoadingState, MODEL_LOAD_STATE::LOADING_SKIN_ATTACH_ANIM_ERROR);
  EXPECT_EQ(VerticesShown(), 16u);  // the rest is there

  model->Reset();
  Frame();
  EXPECT_FALSE(entity->SceneObject());
  model->SetSkeleton();
  Frame();
  EXPECT_EQ(told, "--");
  model->AddUEModelComponent<LDModelSkeleton>()->SetName("unknown");
  model->SetSkeleton();
  Frame(10);
  EXPECT_EQ(told, "---");
}

}  // namespace Lodra
