/*
 * Checks scene objects, their components, the manager that ticks them, entities, and the helpers
 * for layers, bounds and animation. Most tests act on an object and read back its place, its
 * counters or a record of the callbacks it got. Much depends on when a change takes effect:
 * objects join and leave the manager with an update, an entity's reports wait for its tick, and
 * clips move with the World's step.
 */
#include "engine/core/world.h"
#include "engine/graphics/skinned_mesh_renderer.h"
#include "models/objects/ld_object_mgr.h"
#include "models/objects/object_animation.h"
#include "models/objects/scene_object_util.h"
#include "models/objects/transform_move.h"

using namespace Lodra;

namespace {

const Vec3 kRight{1, 0, 0};

// Records the callbacks that it gets.
struct Part : LDEntityComponent {
  std::string heard;
  bool endsInTick = false;
  // Runs in the middle of Tick, before LifeOver is set, so a test can change the owner's list
  // while the owner goes through it.
  std::function<void()> inTick;
  int ownersCountAtEnd = -1;
  void Tick(std::uint32_t ms) override {
    heard += "tick" + std::to_string(ms) + " ";
    if (inTick) inTick();
    LifeOver = endsInTick;
  }
  void LateUpdate(std::uint32_t) override { heard += "late "; }
  void OnEnabled() override { heard += "on "; }
  void OnDisabled() override { heard += "off "; }
  void OnLoadSceneObject() override { heard += "loaded "; }
  void OnDestroy() override {
    heard += "end ";
    // The owner must still be named while OnDestroy runs. The count tells whether this component
    // has already left the list; -1 means that OnDestroy never ran.
    ownersCountAtEnd = static_cast<ComponentOperation*>(Owner)->GetComponentCount();
  }
};

struct Scaled : LDObject {
  int changes = 0;
  void OnObjScaleChanged() override { ++changes; }
  const Counter& move() const { return mCntTranslate; }
  Counter& hide() { return mHideCounter; }
};

// Builds a clip of 10 frames at 10 per second, thus one second long, around the given tracks.
std::shared_ptr<Rig> Clip(const char* tracks, bool loop = false) {
  return Rig::Parse(std::string(R"({"frameRate": 10, "start": "a", "clips": {"a": {"frames": 10, "loop": )") +
                    (loop ? "true" : "false") + R"(, "tracks": [)" + tracks + "]}}}");
}

}  // namespace

TEST(LDObject, KnowsItsPlaceAndItsTargets) {
  Scaled one, two;
  EXPECT_EQ(two.GUID(), one.GUID() + 1);
  const std::size_t roots = World::Get().roots().size();
  EXPECT_EQ(one.GetPos(), Vec3());
  // The scene object is made on demand and once: both calls give the same one, and a single root
  // is added.
  EXPECT_EQ(one.ObjTransform(), one.ObjTransform());
  EXPECT_EQ(World::Get().roots().size(), roots + 1);

  one.SetObjTransform(NewObject("below", one.ObjTransform()));  // goes with the old one
  // The new object was a child of the one it replaced and was destroyed with it, so a fresh one
  // without a name is made here.
  EXPECT_EQ(one.ObjTransform()->name, "");

  // A time of 0 moves the object at once and starts no counter.
  one.SetDestPos({1, 2, 3}, 0);
  EXPECT_EQ(one.GetPos(), Vec3(1, 2, 3));
  EXPECT_EQ(one.move().period, 0u);
  one.SetDir(Vec3());
  EXPECT_EQ(one.GetDir(), kWorldForward);
  one.UseGroundNormal = true;
  one.SetDir(kRight);
  EXPECT_TRUE(AlmostEqual(one.GetDir(), kRight));
  one.UseGroundNormal = false;
  one.SetDir(kRight, kRight);  // an up vector parallel to the direction is ignored
  EXPECT_TRUE(AlmostEqual(one.GetDir(), kRight));

  EXPECT_FALSE(one.LockingFace());
  one.LockFaceTo(7, 500);
  EXPECT_TRUE(one.LockingFace());
  one.LockFaceTo(7, 0);
  EXPECT_FALSE(one.LockingFace());

  // The scale is 1 from the start, so this call changes nothing and must not be reported; the next
  // one is the single change.
  one.SetObjScale(1);
  one.SetObjScale(2);
  EXPECT_EQ(one.changes, 1);

  one.SetVisible(false);
  // Lets the counter run on, to show that hiding a hidden object does not start it again.
  one.hide().IncCounter(30);
  one.SetVisible(false);
  EXPECT_EQ(one.hide().counter, 30u);

  // At most one turn is added or taken away, and 360 itself stays: -30 + 360 = 330, but 720 - 360
  // = 360 and not 0.
  for (const auto& [angle, fixed] : {std::pair(-30, 330), {370, 10}, {720, 360}, {360, 360}, {0, 0}})
    EXPECT_FLOAT_EQ(LDObject::GetFixedAngle(static_cast<float>(angle)), static_cast<float>(fixed));
}

TEST(LDObject, TellsWhereItTurns) {
  struct Case {
    float from, to;
    bool spins;
    LDObject::SpinningDir way;
    float angle;
  };
  // The shorter way counts, also across zero: from 350 to 10 it is 20 degrees to the right, not
  // 340 to the left. Four degrees are too few to count as spinning, though the angle is still
  // given.
  for (const Case& c : {Case{350, 10, true, LDObject::SPINNING_RIGHT, 20},
                        {10, 350, true, LDObject::SPINNING_LEFT, 20},
                        {10, 100, true, LDObject::SPINNING_RIGHT, 90},
                        {10, 14, false, {}, 4}}) {
    LDObject object;
    object.SetDir(Quat::Euler(0, c.from, 0));
    object.SetDestDir(Quat::Euler(0, c.to, 0) * kWorldForward, 1000);
    LDObject::SpinningDir way{};
    float angle = 0;
    EXPECT_EQ(object.IsSpinning(way, angle), c.spins);
    EXPECT_EQ(way, c.way);
    EXPECT_NEAR(angle, c.angle, 0.01f);
  }
}

TEST(ComponentOperation, WhoOutlivesItsOwnerNamesNobody) {
  auto owner = std::make_unique<ComponentOperation>();
  // Each part leaves the owner in another way: the first is deleted, the second is dropped with
  // the list, and the third is dropped and added again. The owner has to clear its name in all of
  // them when it ends.
  const std::shared_ptr<BaseComponent> parts[] = {std::make_shared<Part>(), std::make_shared<Part>(),
                                                  std::make_shared<Part>()};
  for (const auto& part : parts) owner->AddComponent(part);
  owner->DelComponent(parts[0].get());
  EXPECT_EQ(parts[0]->Owner, owner.get());  // as long as the owner exists
  owner->ClearList();
  owner->AddComponent(parts[2]);
  owner.reset();
  for (const auto& part : parts) EXPECT_EQ(part->Owner, nullptr);
}

TEST(ComponentOperation, TicksWhoIsThere) {
  ComponentOperation owner;
  // The static Add returns a component of this type if there is one, while the owner's
  // AddComponent makes another.
  Part* first = ComponentOperation::Add<Part>(owner);
  EXPECT_EQ(ComponentOperation::Add<Part>(owner), first);
  Part* second = owner.AddComponent<Part>();
  EXPECT_EQ(second->GUID(), first->GUID() + 1);
  EXPECT_EQ(owner.GetComponent<Part>(), first);
  EXPECT_EQ(owner.GetComponentByIndex(-1), nullptr);
  EXPECT_EQ(owner.GetComponentByIndex(2), nullptr);
  EXPECT_EQ(first->GetEntity(), nullptr);

  // The first component removes itself and adds another, whose Tick runs in the same pass.
  const auto held = owner.DelComponentByIndex(0);
  owner.AddComponent(held);
  Part* added = nullptr;
  first->endsInTick = true;
  first->inTick = [&] { added = owner.AddComponent<Part>(); };
  second->SetEnable(false);
  second->SetEnable(false);
  owner.Tick(16);
  EXPECT_EQ(first->heard, "tick16 end ");
  // The second and the added component are left, so the first was out of the list before its
  // OnDestroy ran.
  EXPECT_EQ(first->ownersCountAtEnd, 2);
  EXPECT_EQ(second->heard, "off ");
  EXPECT_EQ(added->heard, "tick16 ");

  // LateUpdate passes over a component whose life is over but must not delete it, since it is read
  // right afterwards.
  added->LifeOver = true;
  owner.LateUpdate(16);
  EXPECT_EQ(added->heard, "tick16 ");
  const auto kept = owner.DelComponentByIndex(0);
  owner.AddComponent(kept);
  owner.OnDestroy();
  EXPECT_EQ(second->heard, "off end ");
  EXPECT_EQ(owner.GetComponentCount(), 0);
  ComponentOperation::EnableComponent<Part>(owner, false);
  EXPECT_EQ(owner.GetComponentCount(), 0);
}

TEST(LDObjectMgr, JoinsAndLeavesWithTheNextUpdate) {
  struct Counted : LDObject {
    std::vector<std::uint32_t> ticks;
    int lates = 0, released = 0;
    void Tick(std::uint32_t ms) override { ticks.push_back(ms); }
    void LateUpdate(std::uint32_t) override { ++lates; }
    void Release() override { ++released; }
  };
  LDObjectMgr manager;
  const auto one = std::make_shared<Counted>(), twice = std::make_shared<Counted>();
  manager.addObject(one);
  manager.removeObject(one);  // has no effect: objects are added with the next tick
  // An object added twice is kept twice and gets two ticks in each update.
  manager.addObject(twice);
  manager.addObject(twice);
  manager.lateUpdate(0.1f);
  EXPECT_EQ(one->lates, 0);
  // Seconds are cut to whole milliseconds, so 16.9 ms become 16.
  manager.update(0.0169f);
  EXPECT_EQ(one->ticks, std::vector<std::uint32_t>{16});
  EXPECT_EQ(twice->ticks.size(), 2u);
  // Takes away one of the two entries. The next update does this before it ticks, so the object
  // gets one more tick: 2 + 1 = 3.
  manager.removeObject(twice);
  manager.update(0);
  EXPECT_EQ(twice->ticks.size(), 3u);
  manager.addObject(one);
  // Releases both the entry in the list and the one still waiting to join, hence two calls for the
  // same object.
  manager.clear();
  EXPECT_EQ(one->released, 2);
  manager.update(0);
  EXPECT_EQ(one->ticks.size(), 2u);
}

TEST(Entity, HandsItsPlaceOnToWhatItShows) {
  const auto entity = std::make_shared<Lodra::Entity>();
  EXPECT_FALSE(entity->Load());  // no path
  EXPECT_EQ(entity->GetBindPoint("default"), nullptr);
  Part* part = ComponentOperation::Add<Part>(*entity);
  EXPECT_EQ(part->GetEntity(), entity.get());
  std::vector<LDENTITY_LOAD_TYPE> states;
  std::vector<LDEntityMessageParam> heard;
  entity->OnLoadResource = [&](const auto& message) { heard.push_back(message); };

  Object* parent = NewObject("parent");
  parent->SetPosition({10, 0, 0});
  // Place, parent, scale and layer are set before there is anything to show. The scene object has
  // to take them over, the layer also for its children; its place becomes (10, 2, 0), seen from
  // the parent at x = 10.
  entity->SetLocalPos({0, 2, 0});
  entity->SetParent(parent);
  entity->SetScale({2, 2, 2});
  entity->SetLayer(7);
  Object* shown = NewObject("body");
  Object* hand = NewObject("hand", shown);
  entity->SetSceneObject(shown);

  EXPECT_EQ(entity->LoadType, LDENTITY_LOAD_TYPE::LOADED);
  EXPECT_EQ(part->heard, "loaded ");
  EXPECT_EQ(shown->name, "body_" + std::to_string(entity->GUID()));
  EXPECT_TRUE(AlmostEqual(entity->GetPos(), {10, 2, 0}));
  EXPECT_EQ(entity->GetScale(), Vec3(2, 2, 2));
  EXPECT_EQ(hand->layer, 7);
  EXPECT_TRUE(shown->active());
  EXPECT_EQ(entity->GetBindPoint("hand"), hand);
  EXPECT_EQ(entity->GetBindPoint("none"), shown);

  EXPECT_TRUE(heard.empty());
  int toldPart = 0;
  // The callback passed in is called at once, while the entity's own listener hears of it in a
  // later tick, after the report that was already waiting.
  entity->SendModelLoaded(
      LDMODEL_TYPE::SKIN, "coat", [&](const auto&) { ++toldPart; }, "", true);
  EXPECT_EQ(toldPart, 1);
  entity->Tick(16);
  entity->Tick(16);
  ASSERT_EQ(heard.size(), 2u);
  EXPECT_TRUE(heard[0].IsAllLoaded);
  EXPECT_EQ(heard[0].LoadType, LDMODEL_TYPE::ENTITY);
  EXPECT_FALSE(heard[1].IsAllLoaded);
  EXPECT_EQ(heard[1].Path, "coat");

  entity->SendModelLoaded(LDMODEL_TYPE::ATTACH, "", nullptr, "", true);
  // A report still waiting is dropped once the entity is about to be destroyed.
  entity->SetDestroyState();
  entity->Tick(16);
  EXPECT_EQ(heard.size(), 2u);
  const Ref<Object> last = shown;
  entity->Destroy();
  EXPECT_FALSE(last);

  // An entity without a position is out of sight.
  const auto lost = std::make_shared<Lodra::Entity>();
  lost->SetSceneObject(NewObject("lost"));
  EXPECT_EQ(lost->GetPos(), Lodra::Entity::DEFAULT_POSITION);
}

TEST(Entity, EndsInItsOwnCallbacks) {
  LDObjectMgr manager;
  auto entity = std::make_shared<Lodra::Entity>();
  manager.addObject(entity);
  // The callback destroys the entity, empties the manager and gives up the test's reference, all
  // while the manager is ticking that entity. The manager needs a reference of its own until the
  // tick has returned.
  entity->OnLoadResource = [&](const auto&) {
    entity->Destroy();
    manager.clear();
    entity.reset();
  };
  const Ref<Object> shown = NewObject("body");
  entity->SetSceneObject(shown.get());
  manager.update(0.1f);
  EXPECT_FALSE(entity);
  EXPECT_FALSE(shown);

  // The entity loses its scene object when someone destroys the parent.
  entity = std::make_shared<Lodra::Entity>();
  Object* parent = NewObject("parent");
  entity->SetParent(parent);
  entity->SetSceneObject(NewObject("body"));
  // The body goes with its parent without the entity being asked, so the calls below have to cope
  // with a scene object that is gone.
  World::Get().DestroyNow(parent);
  entity->SetPos({1, 2, 3});
  entity->Tick(16);
  EXPECT_EQ(entity->GetPos(), Vec3(1, 2, 3));
}

TEST(Entity, MeasuresItself) {
  Lodra::Entity entity;
  entity.mAABB.Extents = {1, 2, 3};
  // The larger horizontal extent, 3, is taken for both x and z, and the box stands on the ground:
  // its center lies at its half height, 2.
  entity.SetAABB();
  EXPECT_EQ(entity.mAABB.Center, Vec3(0, 2, 0));
  EXPECT_EQ(entity.mAABB.Mins, Vec3(-3, 0, -3));
  EXPECT_EQ(entity.mAABB.Maxs, Vec3(3, 4, 3));
  entity.SetScale({2, 5, 5});
  entity.SetPos({10, 0, 0});
  // The scale along x, 2, serves for all axes, and the 5s are not used: the extents become 6, 4
  // and 6, and the center 2 * 2 = 4 high at the entity's x of 10.
  const AABB inWorld = entity.GetAABBInWorld();
  EXPECT_EQ(inWorld.Center, Vec3(10, 4, 0));
  EXPECT_EQ(inWorld.Extents, Vec3(6, 4, 6));
}

TEST(LDSceneObjectUtil, SparesSomeLayers) {
  Object* root = NewObject("root");
  Object* kept = NewObject("default", root);
  kept->layer = 16;
  auto mesh = std::make_shared<Mesh>();
  mesh->AddBox({{0, 1, 0}, {2, 2, 2}}, {});
  root->Add<SkinnedMeshRenderer>()->mesh = mesh;
  Object* uncounted = NewObject("glow", root);
  uncounted->layer = 8;
  uncounted->Add<SkinnedMeshRenderer>()->mesh = mesh;

  LDSceneObjectUtil::SetLayer(root, 3, false);
  EXPECT_EQ(root->layer, 3);
  EXPECT_EQ(kept->layer, 16);
  EXPECT_EQ(LDSceneObjectUtil::GetSceneObjectRenderer(root).size(), 1u);
  // Another call follows at once, so what counts here is that 32 does no harm. The last argument,
  // true, also reaches the child that was spared before.
  LDSceneObjectUtil::SetLayer(root, 32, true);
  LDSceneObjectUtil::SetLayer(root, 4, true);
  EXPECT_EQ(kept->layer, 4);
  EXPECT_EQ(LDSceneObjectUtil::GetBindPoint(root, "default"), root);
  EXPECT_EQ(LDSceneObjectUtil::GetSceneObjectTransform(root, "nobody"), nullptr);

  // Moving the root leaves the AABB as the mesh has it, but shows in the bounds, whose center lies
  // at 0 - 5 = -5.
  root->SetPosition({5, 0, 0});
  AABB box;
  LDSceneObjectUtil::GetSceneObjectAABB(root, box);
  EXPECT_EQ(box.Maxs, Vec3(1, 2, 1));
  EXPECT_EQ(LDSceneObjectUtil::GetSceneObjectBounds(root).center, Vec3(-5, 1, 0));
}

TEST(LDTransformMove, FollowsSlowly) {
  struct Model : LDSkeletonOwner {
    Object* name = NewObject("NAME");
    Object* spine = NewObject("SpineRoot");
    Object* GetSkeletonTransform(const std::string& bone) override { return bone == "NAME" ? name : spine; }
  } model;
  model.name->SetPosition({0, 3, 0});
  model.spine->SetPosition({0, 1, 0});
  LDTransformMove move(&model);
  ASSERT_TRUE(move.Begin());
  // A change of 0.01 is too small to follow, which keeps the name from trembling with the spine.
  model.spine->SetPosition({0, 1.01f, 0});
  move.TickMove();
  EXPECT_EQ(model.name->position(), Vec3(0, 3, 0));
  // The name began 2 units above the spine, so it now belongs at 4. One tick covers 0.06 of the
  // missing unit.
  model.spine->SetPosition({0, 2, 0});
  move.TickMove();
  EXPECT_TRUE(AlmostEqual(model.name->position(), {0, 3.06f, 0}));
}

TEST(Animation, BlendsClips) {
  Object* root = NewObject("root");
  Object* arm = NewObject("arm", root);
  Object* leg = NewObject("leg", root);
  auto* animation = root->Add<Animation>();
  animation->AddClip(Clip(R"({"of": "arm", "field": "position", "keys": [[0, [0, 0, 0]], [10, [10, 0, 0]]]},
                             {"of": "leg", "field": "rotation", "keys": [[0, [0, 350, 0]]]})",
                          true),
                     "walk");
  animation->AddClip(Clip(R"({"of": "arm", "field": "position", "keys": [[0, [0, 8, 0]]]},
                             {"of": "leg", "field": "rotation", "keys": [[0, [0, 10, 0]]]})"),
                     "wave");
  EXPECT_FALSE(animation->Play("swim"));
  ASSERT_TRUE(animation->Play("walk"));
  World::Get().Step(0.5);
  EXPECT_NEAR(arm->localPosition().x, 5, 0.01f);
  EXPECT_FLOAT_EQ(animation->State("walk")->length(), 1);

  ASSERT_TRUE(animation->CrossFade("wave", 1));
  // Both clips count for half, so the arm's height is half of 8. Between 350 and 10 degrees the
  // middle is 0, not 180; the remainder below lets 360 pass for 0 as well.
  World::Get().Step(0.5);  // half way; rotations take the shorter way
  EXPECT_NEAR(arm->localPosition().y, 4, 0.01f);
  EXPECT_NEAR(std::remainder(leg->localRotation().ToEuler().y, 360.0f), 0, 0.01f);
  World::Get().Step(0.5);
  EXPECT_FALSE(animation->IsPlaying("walk"));
  EXPECT_FALSE(animation->IsPlaying());  // the other clip has ended, and its pose stays
  EXPECT_NEAR(arm->localPosition().y, 8, 0.01f);

  // From now on the walk moves the leg alone, so the arm keeps the height that the wave left it
  // with.
  animation->State("walk")->AddMixingTransform(leg);
  animation->Play("walk");
  World::Get().Step(0.5);
  EXPECT_NEAR(arm->localPosition().y, 8, 0.01f);
  EXPECT_NEAR(leg->localRotation().ToEuler().y, 350, 0.01f);
}

TEST(LDObjectAnimation, ForgetsClipsThatAreNotThere) {
  Object* root = NewObject("root");
  EXPECT_FALSE(LDObjectAnimation::PlayAnimByPathName("", root, false));
  EXPECT_FALSE(LDObjectAnimation::PlayAnimByPathName("Animation/none", root, false));
  EXPECT_EQ(LDObjectAnimation::GetAnimTemp(root), nullptr);
  // Relies on the failed attempts above having given the root an Animation component. The clip is
  // found by the last part of the path without its ending, so Animation/wave.anim means wave.
  root->Get<Animation>()->AddClip(Clip(""), "wave");
  EXPECT_TRUE(LDObjectAnimation::PlayAnimByPathName("Animation/wave.anim", root, false));
  EXPECT_TRUE(LDObjectAnimation::IsAnimationPlay(root, "Animation/wave.anim"));
  EXPECT_TRUE(LDObjectAnimation::IsAnimationPlay(root, ""));
  // The result is false although the clip is stopped, as the next check shows, so it does not tell
  // of success.
  EXPECT_FALSE(LDObjectAnimation::StopAnimByPathName("Animation/wave.anim", root));
  EXPECT_FALSE(LDObjectAnimation::IsAnimationPlay(root, ""));
}
