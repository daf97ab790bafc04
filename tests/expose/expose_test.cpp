/*
 * Writes small C++ sources to a temporary folder, runs the tool on them through the shell, and
 * compares the generated text or the reported errors. A test first puts its sources under in/,
 * then calls Expose, and then reads what appeared under out/. The log that Expose returns is empty
 * exactly when the tool succeeded. The destructor removes the folder, so each test starts with no
 * sources.
 */
#include <cstdlib>
#include <filesystem>

#include "engine/assets/assets.h"

// Runs tools/expose.cpp on a small project.
struct ExposeTest : testing::Test {
  const std::string folder = testing::TempDir() + "expose", out = folder + "/out/";
  ~ExposeTest() override { std::filesystem::remove_all(folder); }

  void Put(const std::string& name, const std::string& text) {
    engine::WriteFile(folder + "/in/" + name, text);
  }
  // The name is appended to the folder as it is and has to start with a slash, unlike the names
  // for Put.
  std::string Text(const std::string& name) const {
    std::string text;
    engine::ReadFile(folder + name, text);
    return text;
  }
  // Returns what the tool reports.
  std::string Expose() const {
    // EXPOSE has to be a string literal, since it is joined to its neighbours at compile time. The
    // cd needs the folder to exist, so Put comes before Expose.
    const int failed = std::system(("cd \"" + folder + "\" && \"" EXPOSE "\" in out >log").c_str());
    const std::string log = Text("/log");
    // An exit code without a message, or a message without an exit code, fails the test.
    EXPECT_EQ(failed != 0, !log.empty());
    return log;
  }
};

TEST_F(ExposeTest, AddsWhatScriptsNeed) {
  // The signs in 1 << 3 and 4 > 3 must not count as template brackets, while the comma within
  // std::map<int, Mouse*> must not separate two fields.
  Put("town/cat.h", R"(
namespace QV {
class Cat : public Animal {
 public:
  RECORD(Cat, lives)
  int lives = 9, size = 1 << 3, steps = owner->steps, mood = 4 > 3;
  std::map<int, Mouse*> caught, missed;
  static void Call(const std::string& name, int times);
 private:
  class Dream;
};
})");
  // Braces in strings, raw strings, characters and comments must not count as the start or end of
  // a body. The text ends in a comment without a line break, so whatever is appended has to start
  // on a new line.
  Put("town/cat.cpp", R"(
namespace QV {
Cat::Cat() : names{"}", R"x(})x"}, first('{'), wide(u'{') {}
/* { */ void Cat::Call(const std::string& name, int times) { Say(); }
bool Cat::Hunt(Mouse* mouse, std::vector<int>& found) const { return true; }
Routine Cat::Sleep(float seconds) { co_await Seconds{seconds}; }
struct Cat::Dream { void Fly() {} };
class Kitten : Cat { public: explicit Kitten(int age) {} RECORD(Kitten) int age = 0; };
}  // the last line)");
  EXPECT_EQ(Expose(), "");
  const std::string source = Text("/out/src/town/cat.cpp");
  for (const char* line :
       {"void (*)(const std::string&, int); PATCHABLE_STATIC_OVERLOAD(Operation_, Cat::Call, name, times); "
        "Say",
        "bool (Cat::*)(Mouse*, std::vector<int>&) const; "
        "PATCHABLE_OVERLOAD(Operation_, Cat::Hunt, maybe(mouse), &found); return",
        "{ PATCHABLE_ROUTINE(Cat::Sleep, seconds); co_await", "void Fly() {}",
        "wide(u'{') { PATCHABLE_NEW(Cat); }", "Kitten(int age) { PATCHABLE_NEW(Kitten, age); }",
        "// the last line\nnamespace QV { REGISTER(Cat) } namespace QV { REGISTER(Kitten) }",
        "\nREACHABLE(QV::Kitten, age)\n"})
    EXPECT_THAT(source, testing::HasSubstr(line));
  // The field lives is absent because RECORD already names it.
  EXPECT_THAT(Text("/out/reachable/town.cpp"),
              testing::HasSubstr("\nREACHABLE(QV::Cat, size, steps, mood, caught, missed)\n"));
}

TEST_F(ExposeTest, ReportsWhatItCannotRead) {
  const std::pair<const char*, const char*> wrong[] = {
      {"/* int a;", "comment or string is not closed"},
      {"auto text = R\"(;", "comment or string is not closed"},
      {"auto text = \";", "quotation mark is not closed"},
      {"void Cat::Run() { if (a) { }", "bracket is not closed"},
      {"void Cat::Run() { } }", "bracket closes nothing"},
      {"void QV::Cat::Run(int) {}", "name the parameter int"},
      {"QV::Cat::Cat(Text name) : name(std::move(name)) {}", "write PATCHABLE_NEW"},
      {"const auto& QV::Cat::Owner() {}", "instead of auto"}};
  for (const auto& [text, problem] : wrong) {
    Put("town/cat.cpp", "\n" + std::string(text) + "\n");
    EXPECT_THAT(Expose(), testing::ContainsRegex("town/cat.cpp:2: error: .*" + std::string(problem)));
  }
  // Emptied first, or the last faulty source would be reported again.
  Put("town/cat.cpp", "");
  Put("town/cat.h", "namespace QV { class Cat { void Run() {} }; }");
  EXPECT_THAT(Expose(), testing::HasSubstr("belongs into the source"));
  EXPECT_FALSE(std::filesystem::exists(out)) << "nothing is written";
}
