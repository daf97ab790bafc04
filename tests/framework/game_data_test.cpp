/*
 * Checks how the manager stores one set for each class, finds entries in it by number, and calls
 * the hooks of a set when it comes, goes or is reset. The tests share the manager's single
 * instance, so sets added by one are still there for the next. Friends writes its hook calls into
 * notes, which shows their order.
 */
#include "framework/game_data.h"

#include "framework/helper/ld_utils.h"

using namespace QVFw;

namespace testgamedata {

struct Friend : Record {
  RECORD(Friend)
};
struct Friends : GameDataList {
  std::string notes;
  RECORD(Friends)
  void regEvent() override { notes += "in "; }
  void removeEvent() override { notes += "out "; }
  void ResetWhenBackToLogin() override { notes += "login "; }
};
struct Guild : GameData {
  RECORD(Guild)
};
// Derived from Friends to show that a set is filed under its exact class and is not found as its
// base.
struct BestFriends : Friends {
  RECORD(BestFriends)
};
REGISTER(Friend, Friends, Guild, BestFriends)

}  // namespace testgamedata
using namespace testgamedata;
using QV::LDUtils;

TEST(GameDataManager, KeepsOneSetOfEachClass) {
  GameDataManager& manager = *GameDataManager::getInstance();
  const auto one = std::make_shared<Friend>();
  manager.addGameDataSet(std::make_shared<BestFriends>());
  EXPECT_EQ(manager.findGameDataSet<Friends>(), nullptr);
  EXPECT_FALSE(manager.add<Friends>(7, one));

  const auto first = std::make_shared<Friends>(), second = std::make_shared<Friends>();
  manager.addGameDataSet(first);
  // The second set takes the first one's place without calling removeEvent on it, so the first
  // one's notes stay "in ".
  manager.addGameDataSet(second);
  EXPECT_EQ(manager.findGameDataSet<Friends>(), second);
  EXPECT_EQ(first->notes, "in ");
  EXPECT_TRUE(manager.add<Friends>(7, one));
  // A number already taken keeps its entry, so 7 still leads to the first friend.
  EXPECT_FALSE(manager.add<Friends>(7, std::make_shared<Friend>()));
  EXPECT_EQ((manager.findGameData<Friends, Friend>(7)), one);
  EXPECT_EQ((manager.findGameData<Friends, Guild>(7)), nullptr);
  EXPECT_EQ(second->find<Friend>(8), nullptr);
  // An unknown number gives null, but an entry of another class throws here, where the manager's
  // findGameData returns null.
  EXPECT_THROW(second->find<Guild>(7), std::bad_cast);

  manager.ResetWhenBackToLogin();
  EXPECT_TRUE(manager.removeGameDataSet<Friends>());
  EXPECT_FALSE(manager.removeGameDataSet<Friends>());
  EXPECT_EQ(second->notes, "in login out ");
}

TEST(GameDataManager, ASetCanBeItsOwnEntry) {
  const auto guild = std::make_shared<Guild>();
  GameDataManager::getInstance()->addGameDataSet(guild);
  EXPECT_EQ((GameDataManager::getInstance()->findGameData<Guild, Guild>(5)), guild);
}

TEST(GameDataManager, TextsComeFromTheSetOfThem) {
  // This has to run before a Language set is added: until then the key itself is the text that
  // gets filled in.
  EXPECT_EQ(LDUtils::getLanguageString("{0} friends", {3}), "3 friends");
  const auto language = std::make_shared<Language>();
  language->list_.insert("{0} friends", "{0}个朋友");
  GameDataManager::getInstance()->addGameDataSet(language);
  EXPECT_EQ(LDUtils::getLanguageString("{0} friends", {3}), "3个朋友");
}
