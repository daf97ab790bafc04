#include "engine/script/environment.h"

#include "engine/core/event.h"
#include "engine/core/makeable.h"
#include "engine/core/reachable.h"
#include "engine/core/world.h"

using namespace engine;

namespace testscript {

NAMED_ENUM(EHero, None = 0, 瓦德 = 1, 红莲 = 2)

struct Item : Record {
  RECORD(Item, id, hero, tags)
  int id = 0;
  EHero hero = EHero::None;
  std::vector<std::string> tags;
};

struct Pocket {
  RECORD(Pocket, size, place)
  int size = 0;
  Vec2 place;
};

struct Fighter : Component {
  RECORD(Fighter, hp, pocket, items, byId, seen, friends, best, marks)
  int hp = 10;
  Pocket pocket;
  std::vector<std::shared_ptr<Item>> items;
  Dictionary<int, std::vector<int>> byId;
  OrderedSet<int> seen;
  std::vector<Pocket> friends;
  std::optional<int> best;
  std::optional<std::vector<int>> marks;
  std::string log;
  std::function<int(int)> listener;

  Fighter() { PATCHABLE_NEW(Fighter); }
  virtual int Hit(int power) {
    PATCHABLE(Fighter::Hit, power);
    hp -= power;
    return hp;
  }
  void Say(const std::string& text) {
    PATCHABLE(Fighter::Say, text);
    log += text;
  }
  void Add(int n) {
    PATCHABLE_OVERLOAD(void(Fighter::*)(int), Fighter::Add, n);
    log += std::to_string(n);
  }
  void Add(const std::string& text) {
    PATCHABLE_OVERLOAD(void(Fighter::*)(const std::string&), Fighter::Add, text);
    log += "'" + text + "'";
  }
  void Add(int a, int b) {
    PATCHABLE_OVERLOAD(void(Fighter::*)(int, int), Fighter::Add, a, b);
    log += std::to_string(a * b);
  }
  static std::string Format(std::string text) {
    PATCHABLE_STATIC(Fighter::Format, text);
    return "<" + text + ">";
  }
  Routine Fade(int n) {
    PATCHABLE_ROUTINE(Fighter::Fade, n);
    log += "fade" + std::to_string(n);
    co_await NextFrame{};
    log += "d";
  }
  void Listen(std::function<int(int)> call) {
    PATCHABLE(Fighter::Listen, call);
    listener = std::move(call);
  }
  void Take(const Item& item) {
    PATCHABLE(Fighter::Take, item);
    log += "item" + std::to_string(item.id);
  }
  std::unique_ptr<Pocket> MakePocket(int size) {
    PATCHABLE(Fighter::MakePocket, size);
    return std::make_unique<Pocket>(Pocket{size, {}});
  }
  const std::string& Log() const {
    PATCHABLE(Fighter::Log);
    return log;
  }
  std::vector<Fighter*> Foes() {
    PATCHABLE(Fighter::Foes);
    return {this};
  }
  void Fail() {
    PATCHABLE(Fighter::Fail);
    throw std::runtime_error("no luck");
  }
  void OnDestroy() override {
    PATCHABLE(Fighter::OnDestroy);
    gone += "gone";
  }
  static inline std::string gone;
};

struct Boss : Fighter {
  RECORD(Boss)
  int Hit(int power) override {
    PATCHABLE(Boss::Hit, power);
    log += "boss";
    return Fighter::Hit(power / 2);
  }
};
REGISTER(Item, Pocket, Fighter, Boss)

// Has no RECORD: scripts can call its operations, but not use its members.
struct Base {
  virtual ~Base() = default;
  int value = 4;
  int Double() {
    PATCHABLE(Base::Double);
    return value * 2;
  }
};
struct Service : Base {
  static Service* Get() {
    PATCHABLE_STATIC(Service::Get);
    static Service service;
    return &service;
  }
  int Triple() {
    PATCHABLE(Service::Triple);
    return value * 3;
  }
};

// The current state of a fighter. Has no RECORD.
class State : public Lent {
 public:
  virtual ~State() = default;
  Fighter* fighter = nullptr;
  std::shared_ptr<Item> weapon = std::make_shared<Item>();
  std::vector<Fighter*> hit;
  Event<int> ended;
  static inline int made = 0;
  static inline const std::vector<std::string> kTags{"Map"};
  virtual void Step() = 0;

 private:
  float time = 1.5f;
};
struct Stand : Base, State {
  Pocket place;
  void Step() override {
    PATCHABLE(Stand::Step);
    ended(7);
  }
  Fighter* Aim(Fighter* at, Fighter* or_, std::shared_ptr<Item> item) {
    PATCHABLE(Stand::Aim, at, maybe(or_), maybe(item));
    ++at->hp;
    return or_;
  }
  void Follow(Fighter* whom) {
    PATCHABLE(Stand::Follow, whom);
    fighter = whom;
  }
};
struct Guard : Fighter {
  RECORD(Guard)
  std::unique_ptr<State> state;
  void Be(std::unique_ptr<State> next) {
    PATCHABLE(Guard::Be, std::move(next));
    state = std::move(next);
  }
  void Wait(std::shared_ptr<State> last) {
    PATCHABLE(Guard::Wait, last);
    before = std::move(last);
  }
  std::shared_ptr<State> before;
};

// Writes into its arguments.
struct Trade {
  int gold = 0;
  std::vector<Pocket> goods{{1, {}}, {2, {}}};
  std::string steps;
  Trade() { PATCHABLE_NEW(Trade); }
  explicit Trade(int gold) : gold(gold) { PATCHABLE_NEW(Trade, gold); }
  void Pay(int& price, std::string& word) {
    PATCHABLE(Trade::Pay, &price, &word);
    gold -= std::exchange(price, 0);
    word += "!";
  }
  void Move(std::vector<Pocket>& from, std::vector<Pocket>& to) {
    PATCHABLE(Trade::Move, &from, &to);
    to.push_back(from.back());
    from.pop_back();
  }
  void Turn(float angle, bool fast) {
    PATCHABLE_OVERLOAD(void(Trade::*)(float, bool), Trade::Turn, angle, fast);
    steps += fast ? "angle" : "";
  }
  void Turn(EHero to, bool fast) {
    PATCHABLE_OVERLOAD(void(Trade::*)(EHero, bool), Trade::Turn, to, fast);
    steps += "hero ";
    Turn(90.0f, fast);
  }
};
REGISTER(Guard)
REACHABLE(State, fighter, weapon, hit, ended, made, kTags, time)
REACHABLE(Stand, place)
REACHABLE(Guard, state)
REACHABLE(Trade, gold, goods)
MAKEABLE(Trade)
MAKEABLE(Trade, int)

}  // namespace testscript
using namespace testscript;

class Scripts : public testing::Test {
 protected:
  Value Run(const std::string& text) { return lua->Run("local F = testscript.Fighter\n" + text, "test.lua"); }
  std::string ErrorOf(const std::string& text) {
    try {
      Run(text);
    } catch (const ScriptError& error) {
      return error.what();
    }
    return "";
  }
  template <class T = Fighter>
  T* Make(const std::string& name) {
    return NewObject(name)->Add<T>();
  }

  std::unique_ptr<ScriptEnvironment> lua = std::make_unique<ScriptEnvironment>();
  std::string logged;
  Token listening = LogWritten().Add([this](const LogEntry& entry) { logged += entry.message + "\n"; });
  ~Scripts() override { listening.Remove(); }
};

TEST_F(Scripts, CallOperations) {
  Boss* boss = Make<Boss>("boss");
  boss->hp = 20;
  Run(R"(
    boss = engine.Find("boss"):Get("testscript.Fighter")
    assert(boss:Hit(6) == 17 and F.Hit(boss, 1) == 16)      -- the second passes the override by
    boss:Say(F.Format("hi"))
    boss:Add(2) boss:Add("x") boss:Add(2, 3)
    boss:Take(testscript.Item{id = 7})
    assert(boss:Foes()[1] == boss)
    assert(testscript.Item{}.id == 0 and testscript.Item().id == 0)
    local service = testscript.Service.Get()
    assert(service:Double() == 8 and service:Triple() == 12 and service == testscript.Service.Get()))");
  EXPECT_EQ(boss->log, "boss<hi>2'x'6item7");

  EXPECT_THAT(ErrorOf("boss:Fail()"), testing::StartsWith("test.lua:2: no luck\nstack traceback"));
  EXPECT_THAT(ErrorOf("boss:Hit({})"), testing::HasSubstr("list was given where int is wanted"));
  EXPECT_THAT(ErrorOf("boss:Hit()"), testing::HasSubstr("Boss.Hit takes 2 arguments with its object, not 1"));
  EXPECT_THAT(ErrorOf("boss:Hit(nil)"), testing::HasSubstr("Hit: argument 2"));
  EXPECT_THAT(ErrorOf("boss:Hitt(1)"), testing::HasSubstr("testscript.Boss has no Hitt"));
  EXPECT_THAT(ErrorOf("testscript.Foe.Hit(1)"), testing::HasSubstr("there is no testscript.Foe"));
}

TEST_F(Scripts, ReadAndWriteFields) {
  Fighter* fighter = Make("fighter");
  fighter->friends.resize(1);
  Run(R"(
    local f = engine.Find("fighter"):Get("testscript.Fighter")
    f.hp = f.hp + 5
    f.pocket.place.x = 3
    f.items[1] = testscript.Item{id = 1}
    table.insert(f.items, 1, testscript.Item{id = 2, hero = "瓦德", tags = {"a"}})
    table.insert(f.items[1].tags, "b")
    assert(f.items[1].hero == testscript.EHero["瓦德"] and testscript.EHero[2] == "红莲")
    f.byId[5] = {1, 2}
    f.byId[5][3] = 3
    f.byId[6] = {} f.byId[6] = nil
    f.seen[4] = true f.seen[9] = true f.seen[4] = false
    assert(f.seen[9] and not f.seen[4] and #f.seen == 1 and #f.byId == 1 and f.byId[77] == nil)
    local sum = 0
    for id, numbers in pairs(f.byId) do for _, n in ipairs(numbers) do sum = sum + id * n end end
    f.best = sum
    assert(f.marks == nil)
    f.marks = {}
    f.marks[1] = 4

    local friend = f.friends[1]
    for i = 2, 100 do f.friends[i] = {size = i} end         -- the list moves in memory
    friend.size = 50
    table.remove(f.friends)
    assert(#f.friends == 99 and f.friends[100] == nil))");
  EXPECT_EQ(fighter->hp, 15);
  EXPECT_EQ(fighter->pocket.place.x, 3);
  ASSERT_EQ(fighter->items.size(), 2u);
  EXPECT_EQ(fighter->items[0]->id, 2);
  EXPECT_EQ(fighter->items[0]->hero, EHero::瓦德);
  EXPECT_EQ(fighter->items[0]->tags, (std::vector<std::string>{"a", "b"}));
  EXPECT_EQ(*fighter->byId.find(5), (std::vector<int>{1, 2, 3}));
  EXPECT_EQ(fighter->best, 30);
  EXPECT_EQ(fighter->marks, std::vector<int>{4});
  EXPECT_EQ(fighter->friends[0].size, 50);
  EXPECT_THAT(ErrorOf("engine.Find('fighter').name = {}"), testing::HasSubstr("list was given where text"));
  EXPECT_THAT(ErrorOf("testscript.Item{idd = 1}"), testing::HasSubstr("testscript.Item has no idd"));
  EXPECT_THAT(ErrorOf("testscript.Item{id = 'x'}"), testing::HasSubstr("Item.id: x is no int"));
  EXPECT_THAT(ErrorOf("local t = {} t[1] = t F.Format(t)"), testing::HasSubstr("contains itself"));
}

TEST_F(Scripts, ReachMembersThatFilesDoNotStore) {
  Guard* guard = Make<Guard>("guard");
  auto state = std::make_unique<Stand>();
  Stand* stand = state.get();
  stand->fighter = guard;
  guard->state = std::move(state);
  Run(R"(
    guard = engine.Find("guard"):Get("testscript.Guard")
    stand = guard.state
    assert(stand.fighter == guard and stand.time == 1.5 and stand:Double() == 8)
    patch("testscript.Stand", "Step", function(self) assert(self == stand) same = true end)
    stand:Step()
    patch("testscript.Stand", "Step", nil)
    assert(same)
    stand.time = 3
    stand.place.size = 4
    stand.weapon.id = 5
    stand.hit = {guard, guard}
    assert(#stand.hit == 2 and stand.hit[1] == guard)
    stand.ended = function(n) guard.hp = n end
    testscript.State.made = testscript.State.made + 2
    assert(testscript.State.made == 2 and testscript.State.kTags[1] == "Map")
    made = 1)");
  stand->Step();
  EXPECT_EQ(guard->hp, 7);
  EXPECT_EQ(stand->place.size, 4);
  EXPECT_EQ(stand->weapon->id, 5);
  EXPECT_EQ(stand->hit.size(), 2u);
  EXPECT_EQ(std::exchange(State::made, 0), 2);
  EXPECT_THAT(ErrorOf("stand.fighter = 5"), testing::HasSubstr("number was given where testscript.Fighter*"));
  EXPECT_THAT(ErrorOf("testscript.State.kTags = {}"), testing::HasSubstr("list was given"));

  guard->state.reset();
  EXPECT_FALSE(Run("return alive(stand)").As<bool>());
  EXPECT_THAT(ErrorOf("stand:Step()"), testing::HasSubstr("destroyed"));
  EXPECT_THAT(ErrorOf("testscript.Stand.Step(stand)"), testing::HasSubstr("destroyed"));
}

TEST_F(Scripts, HandNothingToWhatNeedsAnObject) {
  Guard* guard = Make<Guard>("guard");
  guard->state = std::make_unique<Stand>();
  Run(R"(
    guard = engine.Find("guard"):Get("testscript.Guard")
    stand = guard.state
    assert(stand:Aim(guard, nil, nil) == nil and guard.hp == 11)
    other = engine.NewObject("other", nil):Add("testscript.Fighter"))");
  EXPECT_THAT(ErrorOf("stand:Aim(nil, guard, nil)"), testing::HasSubstr("Aim: argument 2"));
  Run(R"(
    follow = patch("testscript.Stand", "Follow", function(self, whom) follow(self, whom) end))");
  static_cast<Stand*>(guard->state.get())->Follow(nullptr);  // a patch may pass nil on to the original
  EXPECT_EQ(logged, "");
  EXPECT_THAT(ErrorOf("testscript.Stand.Step(nil)"), testing::HasSubstr("Step: argument 1"));
  World::Get().Destroy(World::Get().Find("other"));
  World::Get().Step(0.01);
  EXPECT_THAT(ErrorOf("stand:Aim(other, nil, nil)"), testing::HasSubstr("the object was destroyed"));
  EXPECT_THAT(ErrorOf("stand:Aim(guard, other, nil)"), testing::HasSubstr("the object was destroyed"));
  EXPECT_THAT(ErrorOf("stand.hit = {guard, other}"), testing::HasSubstr("the object was destroyed"));
}

TEST_F(Scripts, EndTheirOwnRoutineWhileItWaits) {
  Make("fighter");
  Run(R"(
    local fighter = engine.Find("fighter"):Get("testscript.Fighter")
    fighter:Run(routine(function()
      wait(function() engine.Destroy(fighter:object()) return true end)
      resumed = true
    end)))");
  World::Get().Step(0.1);
  World::Get().Step(0.1);
  EXPECT_TRUE(Run("return not resumed and engine.Find('fighter') == nil").As<bool>()) << logged;
}

TEST_F(Scripts, ReplaceOperations) {
  Run(R"(
    hit = patch("testscript.Fighter", "Hit", function(self, power) return hit(self, power * 2) + 100 end)
    patch("testscript.Fighter", "Say", function(self, text) self:Add(text) end)
    patch("testscript.Fighter", "Add", function(self, a, b) self.hp = a + b end)
    patch("testscript.Fighter", "Take", function(self, item) item.id = 70 end)
    make = patch("testscript.Fighter", "MakePocket", function(self, size) return make(self, size + 1) end)
    patch("testscript.Fighter", "Log", function(self) return "log" end)
    patch("testscript.Fighter", "new", function(self) self.hp = 50 end)
    format = patch("testscript.Fighter", "Format", function(text)
      patch("testscript.Fighter", "Format", nil)            -- while it runs
      collectgarbage()
      return format(text .. "!")
    end))");
  Boss* boss = Make<Boss>("boss");
  EXPECT_EQ(boss->Hit(4), 146);  // the override ran once, and the original below it
  boss->Say("x");
  EXPECT_EQ(boss->log, "boss'x'");
  boss->Add(3, 4);
  EXPECT_EQ(boss->hp, 7);
  Item item;
  boss->Take(item);
  EXPECT_EQ(item.id, 70);
  EXPECT_EQ(boss->MakePocket(3)->size, 4);
  EXPECT_EQ(boss->Log(), "log");
  EXPECT_EQ(Fighter::Format("a"), "<a!>");
  EXPECT_EQ(Fighter::Format("a"), "<a>");

  Run("patch('testscript.Fighter', 'Hot', print) patch('engine.Object', 'Find', print) went = true");
  EXPECT_THAT(logged, testing::AllOf(testing::HasSubstr("Fighter.Hot"), testing::HasSubstr("Object.Find")));
  EXPECT_TRUE(Run("return went").As<bool>());

  logged.clear();
  const std::string patch = "patch('testscript.Fighter', 'Say', function() end) ";
  Run(patch + patch);
  lua->Run("patch('testscript.Boss', 'Say', function() end)", "second.lua");  // only for that class
  EXPECT_EQ(logged, "");
  lua->Run("\n" + patch, "second.lua");
  EXPECT_THAT(logged,
              testing::HasSubstr("two scripts replace testscript.Fighter.Say: the function at second.lua:2 "
                                 "runs now, the one at test.lua:2 no longer"));
  lua.reset();
  boss->Take(item = {});
  EXPECT_EQ(item.id, 0);
}

TEST_F(Scripts, ReplaceWhatAClassInheritsForItsObjects) {
  Run(R"(
    patch("testscript.Fighter", "Take", function(self, item) item.id = 70 end)
    patch("testscript.Boss", "Take", function(self, item) item.id = 71 end)
    patch("testscript.Boss", "Fade", function(self, n) self:Say("boss") end))");
  Boss* boss = Make<Boss>("boss");
  Fighter* fighter = Make("fighter");
  Item item;
  boss->Take(item);
  EXPECT_EQ(item.id, 71);
  fighter->Take(item);
  EXPECT_EQ(item.id, 70);
  boss->Run(boss->Fade(1));
  fighter->Run(fighter->Fade(1));
  EXPECT_EQ(boss->log, "boss");
  EXPECT_EQ(fighter->log, "fade1");
  Run("patch('testscript.Boss', 'Take', function() while true do end end)");
  boss->Take(item);
  fighter->Take(item = {});
  EXPECT_EQ(item.id, 70) << "only the endless one ends";
  Run("patch('testscript.Boss', 'Take', nil)");
  boss->Take(item);
  EXPECT_EQ(item.id, 70);
  Run("patch('testscript.Boss', 'new', print) patch('testscript.Boss', 'Format', print)");
  for (const char* own : {"testscript.Boss.new", "testscript.Boss.Format"})
    EXPECT_THAT(logged, testing::HasSubstr(std::string("no such operation to replace: ") + own));
}

static bool isNight = false;
static const ScriptVeto veto([](const Value& object) { return isNight && object.Holds<Stand&>(); });

TEST_F(Scripts, DoNothingWithWhatIsForbidden) {
  Run(R"(
    guard = engine.NewObject("guard", nil):Add("testscript.Guard")
    guard:Say("a"))");
  Guard* guard = engine::World::Get().Find("guard")->Get<Guard>();
  guard->state = std::make_unique<Stand>();
  int steps = 0;
  guard->state->ended.Add([&](int) { ++steps; });
  Run("guard.state:Step()");
  isNight = true;
  Run("guard:Say('b') assert(guard.state:Step() == nil)");
  isNight = false;
  EXPECT_EQ(steps, 1);
  EXPECT_EQ(guard->log, "ab");
}

// Scripts can replace any operation of a released game. Here each one only calls its original: nothing may change.
TEST_F(Scripts, ReplaceEverythingByItsOriginal) {
  Run(R"(
    for _, name in ipairs(engine.Operations()) do
      local class, operation = name:match("^(testscript.*)%.(.-)$")
      local original
      original = class and patch(class, operation, function(...) if original then return original(...) end end)
    end)");
  Trade trade(20), other;
  int price = 5;
  std::string word = "sold";
  trade.Pay(price, word);
  EXPECT_EQ(trade.gold, 15);
  EXPECT_EQ(word, "sold!");
  trade.Move(trade.goods, other.goods);
  EXPECT_EQ(trade.goods.size(), 1u);
  EXPECT_EQ(other.goods.at(2).size, 2);
  trade.Turn(EHero::瓦德, true);
  EXPECT_EQ(trade.steps, "hero angle");

  Guard* guard = Make<Guard>("guard");
  guard->Be(std::make_unique<Stand>());
  ASSERT_TRUE(guard->state);
  auto before = std::make_shared<Stand>();
  before->Follow(guard);  // scripts get this object without owning it
  guard->Wait(std::move(before));
  Run("collectgarbage() collectgarbage()");
  ASSERT_TRUE(guard->before);
  static_cast<Stand&>(*guard->before).Step();
  guard->Run(guard->Fade(1));
  World::Get().Step(0.1);
  EXPECT_EQ(guard->log, "fade1d");
  EXPECT_EQ(logged, "");
}

TEST_F(Scripts, MakeObjectsAndWriteIntoArguments) {
  Run(R"(
    local trade = testscript.Trade(7)
    assert(trade.gold == 7 and testscript.Trade().gold == 0)
    local _, price, word = trade:Pay(5, "thanks")  -- nothing, and then what it wrote
    assert(trade.gold == 2 and price == 0 and word == "thanks!")
    local other = testscript.Trade()
    trade:Move(trade.goods, other.goods)
    assert(#trade.goods == 1 and #other.goods == 3)
    patch("testscript.Trade", "Pay", function(self, price, word) price.value = price.value * 2 word.value = "?" end))");
  int price = 5;
  std::string word;
  Trade().Pay(price, word);
  EXPECT_EQ(price, 10);
  EXPECT_EQ(word, "?");
}

TEST_F(Scripts, HearOfWrongNames) {
  EXPECT_THAT(ErrorOf("testscript.Guard()"), testing::HasSubstr("cannot be made"));
  EXPECT_THAT(ErrorOf("testscript.State.mode = 1"), testing::HasSubstr("State has no mode"));
  EXPECT_THAT(ErrorOf("local known = testscript.Trade.Pay testscript.Trade.Pay = print"),
              testing::HasSubstr("Trade has no Pay to set"));
  EXPECT_THAT(ErrorOf("return testscript.EHero['浮叶']"),
              testing::HasSubstr("there is no testscript.EHero.浮叶"));
}

TEST_F(Scripts, ReplaceRoutines) {
  Fighter* fighter = Make("fighter");
  Run(R"(
    fade = patch("testscript.Fighter", "Fade", function(self, n)
      self:Say("a")
      wait(1)
      self:Say("b")
      wait(fade(self, n + 1))
      wait(function() return self.hp == 0 end)
      self:Say("c")
      nextFrame()
      error("end")
    end)
    engine.Find("fighter"):Get("testscript.Fighter"):Run(routine(function() fixedStep() fixed = true end)))");
  const Running running = fighter->Run(fighter->Fade(1));
  const auto frames = [](int count) {
    while (count-- > 0) World::Get().Step(0.25);
  };
  frames(3);
  EXPECT_EQ(fighter->log, "a");
  frames(1);
  EXPECT_EQ(fighter->log, "abfade2");
  frames(3);
  EXPECT_EQ(fighter->log, "abfade2d");
  fighter->hp = 0;
  frames(1);
  EXPECT_EQ(fighter->log, "abfade2dc");
  frames(1);
  EXPECT_TRUE(running.Done());
  EXPECT_THAT(logged, testing::HasSubstr("test.lua:11: end\nstack traceback"));
  EXPECT_TRUE(Run("return fixed").As<bool>());

  fighter->Run(fighter->Fade(1));
  lua.reset();
  frames(6);
  EXPECT_EQ(fighter->log, "abfade2dca");
}

TEST_F(Scripts, FaultsLeaveTheGameRunning) {
  Fighter* fighter = Make("fighter");
  Run(R"(
    patch("testscript.Fighter", "Hit", function(self) return self.hp.x.y end)
    patch("testscript.Fighter", "Say", function(self, text) self:Say(text) end)
    take = patch("testscript.Fighter", "Take", function(self, item) take(self, item) error("late") end)
    patch("testscript.Fighter", "MakePocket", function(self, size) if size < 0 then return false end end)
    patch("testscript.Fighter", "Format", function(text) while true do end end)
    patch("testscript.Fighter", "Log", function(self) return 5 end)
    patch("testscript.Fighter", "Fade", function(self) return self.hp.x.y end)
    local fighter = engine.Find("fighter"):Get("testscript.Fighter")
    fighter:Listen(function(n) if n == 0 then error("zero") end return n + 1 end))");
  EXPECT_EQ(fighter->Hit(1), 9);  // after an error in the patch, the original runs
  EXPECT_THAT(logged, testing::HasSubstr("test.lua:3: attempt to index"));
  fighter->Say("without end ");
  EXPECT_THAT(logged, testing::HasSubstr("overflow"));
  fighter->Take(Item());
  EXPECT_THAT(logged, testing::HasSubstr("late"));
  EXPECT_EQ(fighter->log, "without end item0");  // each original ran once
  fighter->log.clear();
  fighter->Run(fighter->Fade(1));
  for (int i = 0; i < 4; ++i) World::Get().Step(0.25);
  EXPECT_EQ(fighter->log, "fade1d");
  EXPECT_EQ(fighter->MakePocket(3)->size, 3);  // the patch returned no object: the original runs
  EXPECT_THAT(logged, testing::HasSubstr("testscript.Fighter.MakePocket has to return an object"));
  EXPECT_EQ(fighter->MakePocket(-1), nullptr);
  EXPECT_EQ(fighter->Log(), "fade1d");
  EXPECT_THAT(logged,
              testing::HasSubstr("test.lua:8: testscript.Fighter.Log has to return text, not number"));
  EXPECT_EQ(Fighter::Format("a") + Fighter::Format("b"), "<a><b>");
  EXPECT_THAT(logged, testing::HasSubstr("Format is replaced no more"));
  EXPECT_EQ(fighter->listener(4), 5);
  EXPECT_EQ(fighter->listener(0), 0);
  lua.reset();
  EXPECT_EQ(fighter->listener(4), 0);

  lua = std::make_unique<ScriptEnvironment>();
  ScriptTable globals = lua->NewTable();
  globals.Set("finish", std::function<void()>([this] { lua.reset(); }));
  lua->Run("patch('testscript.Fighter', 'MakePocket', function() finish() end)", "last.lua", &globals);
  EXPECT_EQ(fighter->MakePocket(2)->size, 2);

  lua = std::make_unique<ScriptEnvironment>();
  globals = lua->NewTable();
  globals.Set("finish", std::function<void()>([this] { lua.reset(); }));
  lua->Run("finish() patch('testscript.Fighter', 'Hit', function() end)", "last.lua", &globals);
  EXPECT_EQ(fighter->Hit(1), 8);
}

TEST_F(Scripts, KnowDestroyedObjects) {
  Fighter* fighter = Make("fighter");
  Run(R"(
    state = {}
    destroyed = patch("testscript.Fighter", "OnDestroy", function(self)
      assert(state[self] == 1 and not alive(self))
      destroyed(self)
      state[self] = nil
    end)
    fighter = engine.Find("fighter"):Get("testscript.Fighter")
    items = fighter.items
    state[fighter] = 1
    assert(alive(fighter)))");
  Fighter::gone.clear();
  Destroy(&fighter->object());
  World::Get().Step(0.01);
  EXPECT_EQ(Fighter::gone, "gone") << logged;
  EXPECT_FALSE(Run("return alive(fighter) or next(state) ~= nil").As<bool>());
  EXPECT_THAT(ErrorOf("fighter:Hit(1)"), testing::HasSubstr("destroyed"));
  EXPECT_THAT(ErrorOf("return #items"), testing::HasSubstr("destroyed"));
}

TEST_F(Scripts, ModulesAndTablesOfTheirOwn) {
  lua->AddLoader([](std::string& name) -> std::optional<std::string> {
    if (name != "Main") return std::nullopt;
    name = "Lua/Main.lua.txt";
    return "count = (count or 0) + 1\nreturn {fail = function() error('x') end}";
  });
  EXPECT_THAT(ErrorOf("require('Main') require('Main').fail()"),
              testing::StartsWith("Lua/Main.lua.txt:2: x"));
  EXPECT_THAT(ErrorOf("require('Other')"), testing::HasSubstr("module 'Other' not found"));
  EXPECT_EQ(Run("return count").As<int>(), 1);

  ScriptTable own = lua->NewTable(), other = lua->NewTable();
  own.Set("self", Make("fighter"));
  lua->Run("function start() mine = count + 1; self.hp = mine end", "own.lua", &own);
  const auto start = own.Get("start").As<std::function<void()>>();
  start();
  EXPECT_EQ(own.Get("mine").As<int>(), 2);
  EXPECT_TRUE(own.Get("count").Empty() && other.Get("self").Empty() && Run("return mine").Empty());
  EXPECT_TRUE(Run("return os == nil and io == nil and dofile == nil and package.loadlib == nil").As<bool>());
  EXPECT_TRUE(Run("return load('return 1')() == 1 and load(string.dump(function() end)) == nil").As<bool>());
  lua->Tick();
  lua.reset();
  start();
  EXPECT_TRUE(own.Get("start").Empty());
}
