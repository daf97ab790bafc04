// A build step: copies the .cpp files of src into the build folder, where the compiler reads them. Its messages still
// name the original files. Each copy gets additional code, which lets scripts and record files use the classes:
//
// - PATCHABLE, at the beginning of each method of a class in QV or Lodra: scripts can replace the method
//   (engine/core/patch.h). A method that already begins with a PATCHABLE line keeps its own.
// - REGISTER, for each class with a RECORD in the .cpp file or in the header of the same name: record files can
//   name the class (engine/types/type.h). For a header without a .cpp file, write the REGISTER by hand.
// - REACHABLE, for each class defined in the .cpp file: scripts can read and set the variables that its RECORD
//   does not list (engine/core/reachable.h). For classes in headers, tools/reachable writes these lists.
//
// Headers are not copied, so a method with a body there cannot get its PATCHABLE line: this is reported as an error.
// Move the body to the .cpp file, or write the line by hand.
//
// These get no PATCHABLE line: templates, constexpr functions, operators, constructors, functions with a Routine
// as parameter, and everything in private nested classes and anonymous namespaces.
//
// usage: patched SRC OUT      writes only the files that have changed
#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <map>
#include <regex>
#include <set>
#include <string>
#include <vector>

namespace {

using Text = std::string;

// Classes whose methods get no PATCHABLE line, as scripts have no use for them.
const std::set<Text> kLeftOut{
    "StateRow",        "StateTable", "HotPatchCfg", "EditorModeAssetBundleLoader", "AssetBundlePathResolver",
    "EditorViewModel", "LDUtils"};

std::set<Text> statics;     // static methods: "QV::QVHelper::BoldText"
std::set<Text> hidden;      // private nested classes: "QV::Hero::Wait::"
std::set<Text> registered;  // classes with a REGISTER written by hand: "QV::Hero"

bool IsLetter(char c) { return std::isalnum(static_cast<unsigned char>(c)) || c == '_' || (c & 0x80); }

Text Trimmed(const Text& text) {
  const auto first = text.find_first_not_of(" \n"), last = text.find_last_not_of(" \n");
  return first == Text::npos ? "" : text.substr(first, last - first + 1);
}

// Replaces comments, string literals and preprocessor directives by spaces. All other code keeps its position.
Text Bare(Text code) {
  const auto blank = [&code](std::size_t& at, std::size_t end) {
    for (end = std::min(end, code.size()); at < end; ++at)
      if (code[at] != '\n') code[at] = ' ';
    --at;
  };
  bool begins = true;  // only spaces since the beginning of the line
  for (std::size_t at = 0; at < code.size(); ++at) {
    const char c = code[at];
    if (c == '/' && code[at + 1] == '/') {
      blank(at, code.find('\n', at));
    } else if (c == '/' && code[at + 1] == '*') {
      blank(at, code.find("*/", at) + 2);
    } else if (c == '#' && begins) {
      std::size_t end = code.find('\n', at);
      while (end != Text::npos && code[end - 1] == '\\') end = code.find('\n', end + 1);
      blank(at, end);
    } else if (c == '"' && at > 0 && code[at - 1] == 'R') {
      const Text close = ")" + code.substr(at + 1, code.find('(', at) - at - 1) + "\"";
      blank(at, code.find(close, at) + close.size());
    } else if (c == '"' ||
               (c == '\'' && (at == 0 || !std::isalnum(static_cast<unsigned char>(code[at - 1]))))) {
      std::size_t end = at + 1;
      while (code[end] != c) end += code[end] == '\\' ? 2 : 1;
      blank(at, end + 1);
    }
    begins = at < code.size() && (code[at] == '\n' || (begins && code[at] == ' '));
  }
  return code;
}

// Returns the position after the bracket that closes the one at `open`.
std::size_t Behind(const Text& code, std::size_t open) {
  int deep = 0;
  for (std::size_t at = open; at < code.size(); ++at) {
    deep += (code[at] == '(' || code[at] == '{') - (code[at] == ')' || code[at] == '}');
    if (deep == 0) return at + 1;
  }
  return code.size();
}

// Finds a character outside of all brackets that open after `from`.
std::size_t FindOutside(const Text& code, char wanted, std::size_t from = 0) {
  int deep = 0;
  for (std::size_t at = from; at < code.size(); ++at) {
    if (deep == 0 && code[at] == wanted) return at;
    deep += (code[at] == '(' || code[at] == '{' || code[at] == '<') -
            (code[at] == ')' || code[at] == '}' || code[at] == '>');
  }
  return Text::npos;
}

// Removes access specifiers, attributes and macros in front of a declaration.
Text Declaration(Text head) {
  static const std::regex before(R"(^\s*((public|private|protected)\s*:|\[\[[^\]]*\]\]))");
  static const std::regex macro(R"(^\s*[A-Z_]{4,}\()");
  for (std::smatch match;;) {
    if (std::regex_search(head, match, before))
      head = match.suffix();
    else if (std::regex_search(head, match, macro))
      head = head.substr(Behind(head, match.length() - 1));
    else
      return Trimmed(head);
  }
}

struct Scope {
  enum Kind { Names, Class, Other } kind = Names;  // Names: a namespace; Other: an anonymous one
  Text name;                                       // "QV::Hero::"
  bool isPrivate = false;                          // whether the next member is private
  std::size_t spaces = 0;                          // the length of the namespaces in the name
};

struct Parameter {
  Text type, name;
};

// The variables of a class.
struct Members {
  Text owner;               // "QV::Hero"
  std::vector<Text> names;  // in the order of their declaration
  std::set<Text> stored;    // those that its RECORD lists
};

std::vector<Parameter> Parameters(Text list) {
  std::vector<Parameter> all;
  for (list = Trimmed(list); !list.empty();) {
    const std::size_t comma = FindOutside(list, ',');
    Text one = list.substr(0, comma);
    list = comma == Text::npos ? "" : Trimmed(list.substr(comma + 1));
    one = Trimmed(one.substr(0, FindOutside(one, '=')));
    std::size_t name = one.size();
    while (name > 0 && IsLetter(one[name - 1])) --name;
    all.push_back({Trimmed(one.substr(0, name)), one.substr(name)});
  }
  return all;
}

Text Argument(const Parameter& one) {
  if (one.type.ends_with('*')) return "maybe(" + one.name + ")";
  const bool written =
      one.type.ends_with('&') && !one.type.ends_with("&&") && !one.type.starts_with("const ");
  return written ? "&" + one.name : one.name;
}

// Returns the PATCHABLE line for the function that `head` declares, or "" if it gets none.
Text Beginning(const Text& head, const Scope& scope) {
  static const std::regex none(
      R"((^|[^\w])(template|friend|constexpr|operator|enum|union|typedef|using|auto)([^\w]|$))");
  static const std::regex table(R"(^(virtual )?const (\w*Table|std::vector<[\w:]*PhaseChange>)& )");
  const std::size_t open = FindOutside(head, '(');
  if (open == Text::npos || std::regex_search(head, none) || std::regex_search(head, table)) return "";
  std::size_t start = open;
  while (start > 0 && (IsLetter(head[start - 1]) || head[start - 1] == ':')) --start;
  const Text name = head.substr(start, open - start);
  Text result = Trimmed(head.substr(0, start));
  const bool saysStatic = result.starts_with("static ");
  result = std::regex_replace(result, std::regex(R"(\b(static|virtual|inline)\s+)"), "");
  const std::size_t last = name.rfind("::");
  if (result.empty() || result.ends_with('~') || (scope.kind != Scope::Class && last == Text::npos))
    return "";

  const Text full = scope.name + name, owner = full.substr(0, full.rfind("::") + 2);
  if (!full.starts_with("QV::") && !full.starts_with("Lodra::")) return "";
  for (std::size_t at = 0, end; (end = owner.find("::", at)) != Text::npos; at = end + 2)
    if (kLeftOut.contains(owner.substr(at, end - at)) || hidden.contains(owner.substr(0, end + 2))) return "";

  // None for a reference to an object of a private nested class: a script would only get a copy.
  const Text given = result.substr(0, result.find_last_not_of(" *&") + 1);
  if (result.ends_with('&') && hidden.contains(scope.name + given + "::")) return "";

  const std::size_t close = Behind(head, open);
  Text types, arguments;
  for (const Parameter& one : Parameters(head.substr(open + 1, close - open - 2))) {
    if (one.type == "Routine") return "";
    types += (types.empty() ? "" : ", ") + one.type;
    arguments += ", " + Argument(one);
  }
  const bool isStatic = saysStatic || statics.contains(full);
  const bool isConst = std::regex_search(head.substr(close), std::regex(R"(^\s*const\b)"));
  const Text type = last == Text::npos ? scope.name.substr(scope.name.rfind("::", scope.name.size() - 3) + 2)
                                       : name.substr(0, last + 2);
  const Text operation = last == Text::npos ? type + name : name;
  if (result == "Routine") return " PATCHABLE_ROUTINE(" + operation + arguments + ");";
  return " using Operation_ = " + result + " (" + (isStatic ? "" : type) + "*)(" + types + ")" +
         (isConst ? " const" : "") + "; PATCHABLE" + (isStatic ? "_STATIC" : "") + "_OVERLOAD(Operation_, " +
         operation + arguments + ");";
}

// Adds the variables that a statement declares to those of its class: a and b for "float a = 0, b = 0".
void AddVariables(const Text& head, const Scope& scope, std::vector<Members>& members) {
  static const std::regex none(
      R"(^(using|friend|class|struct|enum|typedef|template|static const|static constexpr|constexpr)\b|\boperator\b)");
  const std::size_t value = FindOutside(head, '='), open = FindOutside(head, '(');
  if (head.empty() || std::regex_search(head, none) || open < value) return;
  const Text owner = scope.name.substr(0, scope.name.size() - 2);
  for (Members& one : members) {
    if (one.owner != owner) continue;
    for (Parameter part : Parameters(head)) {
      if (part.type.ends_with('&') || part.type.ends_with(':')) return;
      if (part.name.empty())
        part.name = Trimmed(part.type.substr(0, part.type.find_first_of("{[")));  // "int a{1}", "int a[4]"
      std::size_t start = part.name.size();
      while (start > 0 && IsLetter(part.name[start - 1])) --start;
      if (start < part.name.size()) one.names.push_back(part.name.substr(start));
    }
  }
}

// Returns the source with its PATCHABLE lines. Adds to `records` the REGISTER of each class with a RECORD, and to
// `members` the variables of each class. Skips function bodies.
Text Patched(const Text& source, Text& records, std::vector<Members>& members) {
  const Text code = Bare(source);
  Text made;
  std::size_t copied = 0, begin = 0;  // the end of what `made` has; the start of the current declaration
  std::vector<Scope> scopes{{}};
  for (std::size_t at = 0; at < code.size(); ++at) {
    const char c = code[at];
    if (c == '(') {
      const std::size_t open = at;
      at = Behind(code, at) - 1;
      const Text before = Trimmed(code.substr(begin, open - begin)),
                 inside = code.substr(open + 1, at - open - 1);
      const Scope& around = scopes.back();
      if (around.kind == Scope::Class && before.ends_with("RECORD")) {
        for (const Parameter& one : Parameters(inside))
          if (!members.empty()) members.back().stored.insert(one.type + one.name);
        const Text name = around.name.substr(0, around.name.size() - 2),
                   space = around.name.substr(0, around.spaces);
        if (!registered.contains(name))
          records += (space.empty() ? "" : "namespace " + space.substr(0, space.size() - 2) + " { ") +
                     "REGISTER(" + name.substr(around.spaces) + (space.empty() ? ") " : ") } ");
      } else if (around.kind == Scope::Names && before.ends_with("REGISTER")) {
        for (const Parameter& one : Parameters(inside)) registered.insert(around.name + one.type + one.name);
      }
    } else if (c == ';' || c == '}') {
      const Text head = Declaration(code.substr(begin, at - begin));
      if (c == ';' && scopes.back().kind == Scope::Class && head.starts_with("static "))
        for (std::size_t open = 0; (open = FindOutside(head, '(', open)) != Text::npos; ++open) {
          std::size_t start = open;
          while (start > 0 && IsLetter(head[start - 1])) --start;
          statics.insert(scopes.back().name + head.substr(start, open - start));
          open = Behind(head, open) - 1;
        }
      if (c == ';' && scopes.back().kind == Scope::Class && !members.empty())
        AddVariables(head, scopes.back(), members);
      if (c == '}' && scopes.size() > 1) scopes.pop_back();
      begin = at + 1;
    } else if (c == ':' && code[at + 1] != ':' && code[at - 1] != ':') {
      const Text access = Trimmed(code.substr(begin, at - begin));
      if (access.ends_with("private") || access.ends_with("protected"))
        scopes.back().isPrivate = access.ends_with("private");
      if (access.ends_with("public")) scopes.back().isPrivate = false;
    } else if (c == '{') {
      const Text head = Declaration(code.substr(begin, at - begin));
      const Scope& around = scopes.back();
      std::smatch match;
      static const std::regex names(R"(^(inline )?namespace\s*([\w:]*)$)");
      static const std::regex classes(R"(^(class|struct)\s+([\w\x80-\xff:]+)(\s+final)?\s*(:[^:][^]*)?$)");
      if (std::regex_match(head, match, names)) {
        const bool known = match[2].length() > 0 && around.kind == Scope::Names;
        const Text name = around.name + match[2].str() + "::";
        scopes.push_back({known ? Scope::Names : Scope::Other, name, false, name.size()});
        begin = at + 1;
      } else if (around.kind != Scope::Other && std::regex_match(head, match, classes)) {
        Scope inner{Scope::Class, around.name + match[2].str() + "::", match[1] == "class", around.spaces};
        if (around.kind == Scope::Class && around.isPrivate) hidden.insert(inner.name);
        if (match[2].str().find("::") == Text::npos)  // "Hero::Wait" is private in a header
          members.push_back({inner.name.substr(0, inner.name.size() - 2), {}, {}});
        scopes.push_back(std::move(inner));
        begin = at + 1;
      } else {
        const std::size_t close = Behind(code, at);
        const bool isBody = FindOutside(head, '(') != Text::npos &&
                            (FindOutside(head, '=') == Text::npos || head.find("operator") != Text::npos) &&
                            !(FindOutside(head, ':') != Text::npos && IsLetter(head.back()) &&
                              !head.ends_with("const") && !head.ends_with("override"));
        if (isBody) {
          const bool saysItself = Trimmed(code.substr(at + 1, close - at - 2)).starts_with("PATCHABLE");
          const Text beginning = saysItself || around.kind == Scope::Other ? "" : Beginning(head, around);
          made += source.substr(copied, at + 1 - copied) + beginning;
          copied = at + 1;
          begin = close;
        }
        at = close - 1;
      }
    }
  }
  return made + source.substr(copied);
}

// Returns the REACHABLE lists: for each class, the variables that its RECORD does not list.
Text Reachable(const std::vector<Members>& all) {
  Text lists;
  for (const Members& one : all) {
    if (!std::regex_search(one.owner, std::regex("^(QV|QVFw|Lodra)::")) || hidden.contains(one.owner + "::"))
      continue;
    Text names;
    for (const Text& name : one.names)
      if (!one.stored.contains(name)) names += ", " + name;
    if (!names.empty()) lists += "REACHABLE(" + one.owner + names + ")\n";
  }
  return lists.empty() ? "" : "#include \"engine/core/reachable.h\"\n" + lists;
}

Text Read(const std::filesystem::path& path) {
  std::ifstream file(path, std::ios::binary);
  return {std::istreambuf_iterator<char>(file), {}};
}

}  // namespace

int main(int argc, char** argv) {
  if (argc != 3) return std::puts("usage: patched SRC OUT"), 1;
  const std::filesystem::path from = argv[1], to = argv[2];
  std::vector<std::filesystem::path> headers, sources;
  for (const auto& file : std::filesystem::recursive_directory_iterator(from)) {
    const auto path = file.path().lexically_relative(from);
    if (path.extension() == ".h") headers.push_back(path);
    if (path.extension() == ".cpp") sources.push_back(path);
  }
  Text ignored;
  std::vector<Members> others;
  for (const auto& source : sources) Patched(Read(from / source), ignored, others);  // fills `registered`
  std::map<Text, Text> records;  // the REGISTER code for each header's classes
  bool complete = true;
  for (const auto& header : headers) {
    const Text text = Read(from / header), patched = Patched(text, records[header.string()], others);
    if (patched == text) continue;
    const auto place = std::mismatch(text.begin(), text.end(), patched.begin()).first;
    const Text name =
        (from / header).string() + ":" + std::to_string(std::count(text.begin(), place, '\n') + 1);
    std::puts((name + ": belongs into the source, or needs a PATCHABLE of its own").c_str());
    complete = false;
  }
  if (!complete) return 1;
  for (const auto& source : sources) {
    Text known = records[std::filesystem::path(source).replace_extension(".h").string()];
    std::vector<Members> members;
    const Text patched = Patched(Read(from / source), known, members);
    Text made = "#line 1 \"" + (from / source).string() + "\"\n" + patched + known + "\n";
    made += Reachable(members);
    if (made == Read(to / source)) continue;
    std::filesystem::create_directories((to / source).parent_path());
    std::ofstream(to / source, std::ios::binary) << made;
  }
}
