/*
 * Loads whole models from small assets that the fixture writes, and checks what is shown, hung up,
 * played and reported. Put adds an asset and bundles.Init makes the list known, so Init has to run
 * again after a later Put. Parts are added to a model first; SetSkeleton then starts the loading,
 * which takes several calls of Frame and ends with one report of the entity. Skins, hangers and
 * clips are then changed on the loaded model, with frames in between.
 */
#include "app/host/main.h"
#include "app/resources/bundle_system.h"
#include "models/model/entity_animation.h"
#include "models/model/ld_model.h"
#include "models/model/model_data.h"
#include "tests/support/game_folders.h"

namespace Lodra {
namespace {

// A model with a skeleton with a hand, two skins, a sword to hold and an animation clip.
struct ModelTest : testing::Test, GameFolders {
  QV::AssetBundleSystem bundles;
  std::shared_ptr<Entity> entity = std::make_shared<Entity>();
  // The entity owns this component and the next one; the plain pointers stay valid as long as it
  // keeps them.
  LDModel* model = entity->AddComponent<LDModel>();
  LDEntityAnimationComponent* animation = entity->AddComponent<LDEntityAnimationComponent>();
  std::string told;  // the entity's reports: "+" for a loaded model, "-" for a failed one

  ModelTest() {
    Put("bones", ".template", R"({"children": [
        {"name": "hand", "position": [2, 0, 0]}, {"name": "SpineRoot"}, {"name": "NAME", "position": [0, 2, 0]}]})");
    Put("box", ".mesh",
        R"({"rests": [{"position": [2, 0, 0]}], "boxes": [{"center": [2, 0, 0], "size": [1, 1, 1]}]})");
    for (const std::string skin : {"body", "hair"}) {
      // The length is given because the text contains zero bytes, which would end it early. It
      // holds three numbers, each 1.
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

  // Lets a tenth of a second pass for bundles, World and entity alike. The World steps first, so
  // the entity ticks with the clips' new poses. Entities that a test makes itself are not ticked
  // here.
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
    // The & in the clip's name takes the place of the slash in the asset's path, clips/lift.
    model->AddUEModelComponent<UEModelAnimation>()->CreateAnimationData()->SetAnimClipName("clips&lift");
    model->SetSkeleton();
    Frame(20);
  }
  // The skins are shown by one common renderer, where each box adds 8 vertices: 16 mean two skins,
  // 8 mean one, and 0 that nothing is shown yet.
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
  // The bones must be those of the model's own skeleton, or the skins would not follow when its
  // hand moves.
  for (const auto& bone : model->Skeleton()->SkeletonRender->bones)
    EXPECT_EQ(bone.get(), model->GetSkeletonTransform("hand"));

  EXPECT_FALSE(model->SetModelSkin("hair", SkinModelType::Hair));  // the model already wears it
  // An empty name takes the skin off, and this shows at once, whereas a new skin needs some frames
  // to load.
  EXPECT_TRUE(model->SetModelSkin("", SkinModelType::Hair));
  EXPECT_EQ(VerticesShown(), 8u);  // only the body is left
  EXPECT_TRUE(model->SetModelSkin("hair", SkinModelType::Head));
  Frame(10);
  EXPECT_EQ(VerticesShown(), 16u);
  EXPECT_EQ(told, "+");

  model->SetSkeleton();  // loads the whole model again
  Frame(20);
  EXPECT_EQ(VerticesShown(), 16u);
  EXPECT_TRUE(entity->GlobalVisible());
  EXPECT_EQ(told, "++");
}

TEST_F(ModelTest, ThingsHangByTheirPoints) {
  entity->UpdateHeadName = true;
  LoadAll();
  // With a scale and a place other than the defaults, the grip meets the hand only if both are
  // taken into account.
  entity->SetScale({2, 2, 2});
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

  Put("taller", ".template", R"({"children": [
      {"name": "hand", "position": [2, 5, 0]}, {"name": "SpineRoot"}, {"name": "NAME", "position": [0, 4, 0]}]})");
  bundles.Init(pack::BinaryList(list));
  // The new skeleton replaces the hand on which the friend hangs. The friend has to be kept out of
  // the old one's destruction and then hung on the new hand, 5 units higher.
  model->Skeleton()->SetName("taller");
  model->SetSkeleton();
  Frame(20);
  EXPECT_EQ(model->LoadingState, MODEL_LOAD_STATE::LOADING_SUCCED);
  ASSERT_TRUE(friendly->SceneObject());
  EXPECT_EQ(friendly->GetPos(), model->GetSkeletonTransform("hand")->position());
  Object* name = model->GetSkeletonTransform("NAME");
  EXPECT_NEAR(name->localPosition().y, 4, 0.3f);
  // With UpdateHeadName set, the name is drawn back from a height that does not suit the skeleton;
  // one frame covers a part of the way.
  name->SetLocalPosition({0, 8, 0});
  Frame();
  EXPECT_LT(name->localPosition().y, 8);
  model->RemoveAttacher("right");
  Frame();
  EXPECT_FALSE(model->GetUEModelAttachByHangerName("right"));
}

TEST_F(ModelTest, ClipsPlayToTheirEnd) {
  LoadAll();
  UEAnimationParam lift("lift");
  // The clip lasts one second, so stretching it to 2 halves its speed. Ten frames are one second,
  // half of the way from 0 to 12; twelve more pass the end.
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

  lift.Weight = 0.5f;
  ASSERT_TRUE(animation->PlayAnimationByParam(lift));
  Frame(5);
  EXPECT_EQ(animation->Item("lift")->weight, 0.5f);
}

TEST_F(ModelTest, WhatIsMissingIsToldOnce) {
  Add("unknown", SkinModelType::Head);
  auto* attacher = model->AddUEModelComponent<LDModelAttach>();
  attacher->SetName("unknown");
  model->AddUEModelComponent<LDModelDynCov>()->DynCovName = "named";
  LoadAll();
  // Three parts cannot be loaded, but the entity reports the failure of the whole model once.
  EXPECT_EQ(told, "-");
  EXPECT_EQ(model->LoadingState, MODEL_LOAD_STATE::LOADING_SKIN_ATTACH_ANIM_ERROR);
  EXPECT_EQ(VerticesShown(), 16u);  // the other parts are loaded

  model->Reset();
  Frame();
  EXPECT_FALSE(entity->SceneObject());
  // Reset has removed the parts, so there is no skeleton to load, and the attempt must still end
  // with a report.
  model->SetSkeleton();
  Frame();
  EXPECT_EQ(told, "--");
  model->AddUEModelComponent<LDModelSkeleton>()->SetName("unknown");
  model->SetSkeleton();
  Frame(10);
  EXPECT_EQ(told, "---");
}

TEST_F(ModelTest, AHangerShowsWhatItWasGivenLast) {
  LoadAll();
  ASSERT_TRUE(model->EquipAttacher("right", "sword", "hand", "grip"));
  Frame(10);
  const Object* hand = model->GetSkeletonTransform("hand");
  const Object* sword = model->GetUEModelAttachByHangerName("right")->CompObject();
  // Detaching hides the sword and keeps its object, so the pointer stays valid and the same object
  // is shown again when it is equipped once more.
  model->DettachEntityHanger("right");
  EXPECT_FALSE(sword->active());
  EXPECT_TRUE(model->EquipAttacher("right", "sword", "hand", "grip"));
  Frame(10);
  EXPECT_TRUE(sword->active());

  const auto late = std::make_shared<Entity>("sword");  // attached before it is loaded
  EXPECT_TRUE(model->AddEntityAttacher("right", late, "hand", "grip"));
  late->Load();
  Frame(10);
  ASSERT_TRUE(late->SceneObject());
  EXPECT_EQ(late->GetParent(), hand);
  EXPECT_EQ(late->SceneObject()->Child("grip")->position(), hand->position());
  EXPECT_FALSE(sword->active());
  // Whoever comes last gets the hanger: the sword is shown again, and the entity is let go and
  // loses its parent.
  EXPECT_TRUE(model->EquipAttacher("right", "sword", "hand", "grip"));
  Frame(10);
  EXPECT_TRUE(sword->active());
  EXPECT_FALSE(late->GetParent());
}

TEST_F(ModelTest, SkinsChangeTogether) {
  LoadAll();
  Put("hat.skin.bytes", ".bytes", "damaged");
  bundles.Init(pack::BinaryList(list));
  EXPECT_TRUE(model->SetModelSkin("hair", SkinModelType::Body));
  Frame();  // so that one is loaded before the other
  EXPECT_TRUE(model->SetModelSkin("body", SkinModelType::Hair));
  // The old skins have to stay until both new ones can be shown; changing them one at a time would
  // let the number of vertices differ from 16 in some frame.
  for (int i = 0; i < 10; ++i) {
    Frame();
    EXPECT_EQ(VerticesShown(), 16u) << i;
  }
  EXPECT_TRUE(model->SetModelSkin("hat", SkinModelType::Hair));
  Frame(10);
  EXPECT_EQ(model->GetUESkinModelCompByType(SkinModelType::Hair)->State,
            MODEL_PART_LOAD_STATE::LOADING_FAILED);
  EXPECT_EQ(told, "+");
  EXPECT_TRUE(model->SetModelSkin("hat", SkinModelType::Hair));  // a failed skin may be tried again
  Frame(10);
  EXPECT_TRUE(model->SetModelSkin("", SkinModelType::Body));
  EXPECT_EQ(VerticesShown(), 8u);  // the skin worn before the failed hat stays on
}

// Resets or destroys a model in each frame of its loading, and in each callback.
TEST_F(ModelTest, AModelMayEndWhileItIsLoaded) {
  const auto objects = World::Get().roots().size();
  // Rounds 0 to 11 end the model after that many frames, rounds 12 to 23 in the callback with the
  // number end - 12, counted from 0. The remainder by 3 chooses the way: 0 resets the model, 1
  // destroys its entity and 2 lets the loading go on undisturbed.
  for (int end = 0; end < 24; ++end) {
    auto other = std::make_shared<Entity>();
    auto loaded = std::make_shared<LDModel>();
    other->AddComponent(loaded);
    // Counts down to the callback that ends the model. It fires at 0, so a start at -1 means
    // never: from there the number only falls.
    int reports = end < 12 ? -1 : end - 12;
    const auto End = [&] {
      if (end % 3 == 0) loaded->Reset();
      if (end % 3 == 1) other->Destroy();
    };
    const LoadedAction told{[&](const auto&) {
      if (reports-- == 0) End();
    }};
    loaded->AddUEModelComponent<LDModelSkeleton>()->SetName("bones");
    loaded->AddUEModelComponent<LDModelAttach>()->SetName("sword");
    loaded->AddUEModelComponent<LDModelSkin>()->SkinPath = "body";
    loaded->AddUEModelComponent<LDModelDynCov>();
    loaded->AddUEModelComponent<UEModelAnimation>()->CreateAnimationData()->SetAnimClipName("clips&lift");
    for (const auto& part : loaded->ListComponent()) part->AddLoadedAction(told);
    loaded->SetSkeleton();
    Frame(end < 12 ? end : 12);
    if (end < 12) End();
    const auto kept = loaded->RemoveComps(LDMODEL_TYPE::ATTACH);
    // Destroying the entity may cause more callbacks, and the part taken out may still carry this
    // one, so it is disarmed first.
    reports = -1;
    other->Destroy();
    loaded = nullptr;
    other = nullptr;
    // Gives loads still under way the time to arrive after their model is gone; they must not
    // leave objects behind.
    Frame(10);
    EXPECT_EQ(World::Get().roots().size(), objects) << end;

    if (!kept) continue;  // the part must only get events of its new model
    model->AddUEModelComponent(kept);
    kept->SetName("sword");
    kept->LoadModelPart({}, "");
    Frame(5);
    // Clears the fixture's model again, so that the next round finds the same number of root
    // objects as before the loop.
    model->Reset();
    Frame();
  }
}

TEST_F(ModelTest, AssetsMayBeLoadedAhead) {
  const auto file = std::make_shared<TextAsset>();
  // Two numbers with the lowest byte first: the version 15 and the float 1. The parts are listed
  // by hand above instead of being read from the file.
  file->bytes = std::string("\17\0\0\0\0\0\200?", 8);
  int finished = 0;
  // Both rounds share this skin, so it outlives the data of the first one. What it loads later
  // must not call back into data that are gone.
  const auto skin = std::make_shared<UESkinData>();
  for (const bool whole : {true, false}) {
    LDModelData ahead;
    ahead.OnFinishedCallBack = [&] { ++finished; };
    ahead.LoadModel("guard");
    ahead.mSkeleton = std::make_shared<UESkeletonData>();
    ahead.mSkeleton->SetName("bones");
    skin->SetName("body.skin.bytes");
    ahead.ListObjectComponent = {ahead.mSkeleton, skin};
    ahead.OnLoadData("guard", file);
    if (whole) Frame(20);
    EXPECT_EQ(finished, 1);
  }
  Frame(20);
  EXPECT_EQ(finished, 1);  // the second one was destroyed before it had finished
}

}  // namespace Lodra
