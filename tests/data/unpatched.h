// Read by the test of tools/unpatched, never compiled. It reports the lines marked "missing", and only those.
#define BRACES(x) { \
  x
namespace QV {

// The parentheses in the base list must not be taken for a method.
class Foo : public engine::Component, Base<void()> {
 public:
  RECORD(Foo, a, AS(b, "_B"), c)
  explicit Foo(int x) : a{x}, b(2) {
    if (b) { b = 4; }
    PATCHABLE_NEW(Foo, x);
  }
  Foo(char) : a{1} {}  // missing
  ~Foo() override { b = 1; }
  int Get() const { return a; }  // missing
  int Good() const {
    PATCHABLE(Foo::Good);
    return a;
  }
  // When a signature spans lines, the report belongs to the line where the body opens.
  std::function<void(int)> Long(std::map<int, std::string> a,
                                int b = 3) const override {  // missing
    for (int i = 0; i < 3; ++i) { a = '{'; }
    return {};
  }
  void OnEmpty() override {}  // missing
  // The braces of a default argument are no body, so a mere declaration is not reported. The next
  // line has both.
  void Declared(std::vector<int> a = {}, int b = 1);
  void Defaults(std::vector<int> a = {}, int b = 1) {}  // missing
  template <class T>
  T* As() { return nullptr; }
  bool operator==(const Foo& o) const { return a == o.a; }
  static constexpr int One() { return 1; }
  std::vector<int> list{1, 2, 3};
  std::array<int, 2> other = {1, 2};
  NAMED_ENUM(EHero, None = 0, 瓦德 = 1)
  struct Public {
    // Methods of a public nested type are reported, those of a private one are not.
    int F() { return 1; }  // missing
  };

 private:
  struct Hidden {
    int F() { return 1; }
    void G();
  };
  // A brace in a comment and a quote used as digit separator must not upset the brace count.
  void 中文() { /* { */ a = 1'000; }  // missing
};

struct HotPatchCfg { static int F() { return 1; } };
inline int Free() { return 1; }

namespace {
struct Local { int F() { return 1; } };
const Table<Foo> kStates = {
    {41, "横冲", make<CrabDash>, Motion::ByFacing},
};
}  // namespace

REGISTER(Foo, Bar)
void Foo::Hidden::G() { a = 1; }
Routine Foo::Fade(
    float seconds) {
  PATCHABLE_ROUTINE(Foo::Fade, seconds);
  co_await NextFrame{};
}
const std::string& Foo::Name() const {  // missing
  const char* s = "{";
  return s;
}
// The macro comes after another statement here, and that does not count as patched.
void Foo::Late() {  // missing
  int x = 1;
  PATCHABLE(Foo::Late);
}
void Foo::Split(int a) {
  PATCHABLE_OVERLOAD(void (Foo::*)(int),
                     Foo::Split, a);
}
// Changeable references go in by address and const ones as they are. WriteCopy passes its vector
// without the address and is therefore reported.
void Foo::Write(int& a, const std::string& b, std::vector<int>& c) {
  PATCHABLE(Foo::Write, &a, b, &c);
}
void Foo::WriteCopy(const Bar& a, std::vector<int>& b) {  // missing
  PATCHABLE(Foo::WriteCopy, a, b);
}
void Foo::Say(const char* text) {  // missing
  PATCHABLE(Foo::Say, text);
}
// A macro inside a nested block covers only one path, so the method is still reported.
void Foo::Inner() {  // missing
  if (a) {
    PATCHABLE(Foo::Inner);
  }
}

}  // namespace QV

struct Row { int F() { return 1; } };
namespace QVFw { void Game::F() { x(); } }
// The qualified name puts this method in QV although it stands outside the namespace block.
void QV::Foo::Outside() { x(); }  // missing
