/*
 * Checks three kinds of single instances: components made or adopted on first use, objects that
 * register themselves when constructed, and plain ones made on demand. Service, Shy and Plain are
 * small samples of the first and last kind; TaskSystem stands for the second. The tests follow an
 * instance through scene changes, release and the end of the run.
 */
#include "framework/singleton.h"

#include "framework/task_system.h"

using namespace engine;

namespace testsingleton {

struct Service : QV::SingletonComponent<Service> {
  RECORD(Service)
};
struct Shy : QV::SingletonComponent<Shy> {  // does not set sInstance when created
  RECORD(Shy)
  void OnCreate() override {}
};
struct Plain : QV::Singleton<Plain> {
  int uses = 0;
};
REGISTER(Service, Shy)

}  // namespace testsingleton
using namespace testsingleton;

TEST(SingletonComponents, AreMadeOnFirstUseAndSurviveSceneChanges) {
  Service* service = Service::Instance();
  EXPECT_EQ(service->object().name, "Service");
  World::Get().DestroyScene();
  EXPECT_EQ(Service::Instance(), service);
  Service::ReleaseInstance();
  // The component is still asked through its old pointer, so releasing it ends its life without
  // freeing its memory at once.
  EXPECT_FALSE(service->Alive());
  EXPECT_NE(Service::Instance(), service);
}

TEST(SingletonComponents, AdoptTheOnlyOneInTheScene) {
  Shy* shy = NewObject("something")->Add<Shy>();
  // Adoption also renames the object from "something" and makes it outlast scene changes.
  EXPECT_EQ(Shy::Instance(), shy);
  EXPECT_EQ(shy->object().name, "Shy");
  EXPECT_TRUE(shy->object().persistent());
}

TEST(SingletonComponents, ReplaceSeveralByANewOne) {
  const Ref<Shy> a = NewObject("a")->Add<Shy>(), b = NewObject("b")->Add<Shy>();
  const Ref<Shy> only = Shy::Instance();
  // Both are gone as soon as Instance returns, before the world takes a step. The step below must
  // then leave the new one in place.
  EXPECT_FALSE(a || b);
  World::Get().Step(0.02);
  EXPECT_EQ(Shy::Instance(), only.get());
}

TEST(SingletonComponents, AnswerWhileTheProgramEnds) {
  // Static, because a member function of a local struct cannot use the automatic variables around
  // it.
  static const Service* atTheEnd;
  struct Last : Component {
    void OnDestroy() override { atTheEnd = Service::Instance(); }
  };
  const Service* service = Service::Instance();
  NewObject("last")->Add<Last>();
  World::Get().Quit();
  ResetWorld();
  EXPECT_EQ(atTheEnd, service);
}

TEST(SingletonsMadeFirst, AnswerWithTheLastOneMade) {
  EXPECT_FALSE(QV::TaskSystem::haveInstance());
  EXPECT_THROW(QV::TaskSystem::Get(), std::runtime_error);
  QV::TaskSystem first;
  {
    QV::TaskSystem second;
    EXPECT_EQ(QV::TaskSystem::Get(), &second);
  }
  // The end of the second clears the instance. It does not fall back to the first, which still
  // exists here.
  EXPECT_FALSE(QV::TaskSystem::haveInstance());
}

TEST(PlainSingletons, LastUntilReleasedOrTheRunEnds) {
  Plain::Instance()->uses = 1;
  EXPECT_EQ(Plain::Instance()->uses, 1);
  Plain::ReleaseInstance();
  EXPECT_EQ(Plain::Instance()->uses, 0);
  Plain::Instance()->uses = 2;
  ResetAll();
  EXPECT_EQ(Plain::Instance()->uses, 0);
}

TEST(Singletons, AccessorsBelongToTheirClassForScripts) {
  Service* service = Service::Instance();
  const auto& found = findOperations("testsingleton.Service.Instance");
  // Exactly one match means that the accessor is listed under Service itself and not just under
  // its template base.
  ASSERT_EQ(found.size(), 1u);
  EXPECT_EQ(found[0]->Call({}).As<Service*>(), service);
}
