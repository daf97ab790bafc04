// Exposes the game's classes to scripts. The build runs it before it compiles anything:
//
//   expose SRC OUT      reads all headers and sources in SRC, and writes:
//
// OUT/src: a copy of each source with these additions:
//   PATCHABLE    at the beginning of each operation of a class in QV or Lodra, so that scripts can replace it, and at the
//                end of each constructor (engine/core/patch.h); operations that have such a line in SRC keep theirs
//   REGISTER     for each class with a RECORD in the source or in the header beside it (engine/types/type.h)
//   REACHABLE    for the variables of the source's own classes (engine/core/reachable.h)
// OUT/reachable: a source for each folder of SRC, with REACHABLE for the classes in its headers, their enumerations, and the
//   services, whose operations from framework/singleton.h scripts can call.
//
// Not exposed are templates, private nested classes and anonymous namespaces; operators, constexpr functions and those that take
// a Routine; references, bit-fields, function pointers, constants other than numbers, pointers to classes that no header defines,
// and what a RECORD lists already. Anything else that the tool cannot read is an error with file and line.
#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <map>
#include <regex>
#include <set>
#include <string>
#include <utility>
#include <vector>

namespace {

using Text = std::string;

struct Scope {
  Text name;               // "QV::Hero::"; empty outside all namespaces
  std::size_t spaces = 0;  // how many letters of the name are namespaces
  std::size_t begin = 0;   // its bracket in the file
  bool isClass = false;
  bool isPrivate = false;  // what is declared next
  bool hasList = false;    // scripts reach its variables
};

struct Parameter {
  Text type, name;
};

struct Operation {
  std::size_t place;  // in the file, for its PATCHABLE line
  Text code;          // its head and body
  Text spaces, name;  // "QV::", "Hero::Jump"
  Text result;        // its type; empty for constructors
  std::vector<Parameter> parameters;
  bool isConst;
};

// What one statement of a class declares.
struct Variables {
  Text owner;  // "QV::Hero::"
  Text type;
  std::vector<Text> names;
};

struct File {
  Text path;  // in SRC
  Text text;
  std::vector<Operation> operations{};
  std::vector<Variables> variables{};
  std::vector<Scope> records{};
  Text enums{}, services{};  // lines for the list of the folder
};

std::filesystem::path from;
bool hasErrors = false;

// What all files together say. These names are full: "QV::Hero::Jump", "QV::Hero::".
std::set<Text> staticOperations, hiddenClasses, registered;
// These are short: "Hero".
std::multimap<Text, Text> headerOf;  // where a class is defined, or several of the same name
std::set<Text> declared;             // classes

void Complain(const File& file, std::size_t at, const Text& problem) {
  const auto line =
      std::count(file.text.begin(), file.text.begin() + std::min(at, file.text.size()), '\n') + 1;
  std::printf("%s:%ld: error: %s\n", (from / file.path).c_str(), static_cast<long>(line), problem.c_str());
  hasErrors = true;
}

// --- Text

Text Trimmed(const Text& text) {
  const auto first = text.find_first_not_of(" \n"), last = text.find_last_not_of(" \n");
  return first == Text::npos ? "" : text.substr(first, last - first + 1);
}

bool IsExposed(const Text& name) {
  return name.starts_with("QV::") || name.starts_with("QVFw::") || name.starts_with("Lodra::");
}

// The name at the end of the text, with its scopes: "Hero::Jump".
Text NameAtEnd(const Text& text) {
  const auto isLetter = [](unsigned char c) { return std::isalnum(c) || c == '_' || c == ':' || c > 127; };
  return {std::find_if_not(text.rbegin(), text.rend(), isLetter).base(), text.end()};
}

// The place behind the bracket that closes the one at `open`.
std::size_t Behind(const Text& code, std::size_t open) {
  int depth = 0;
  for (std::size_t at = open; at < code.size(); ++at) {
    depth += (code[at] == '(' || code[at] == '{') - (code[at] == ')' || code[at] == '}');
    if (depth == 0) return at + 1;
  }
  return code.size();
}

// The text up to the first of these letters outside all brackets.
Text UpTo(const Text& letters, const Text& code) {
  int depth = 0;
  for (std::size_t at = 0; at < code.size(); ++at) {
    const char c = code[at], before = at > 0 ? code[at - 1] : ' ';
    if (depth == 0 && letters.find(c) != Text::npos) return code.substr(0, at);
    const bool isOperator = before == ' ' || before == '-' || before == '<';  // "a < b", "a->b", "1 << 2"
    if (c == '(' || c == '{' || (c == '<' && !isOperator)) ++depth;
    if (depth > 0 && (c == ')' || c == '}' || (c == '>' && !isOperator))) --depth;
  }
  return code;
}

// The file's text with spaces in place of comments, strings and directives.
Text WithoutComments(const File& file) {
  Text code = file.text;
  std::ranges::replace(code, '\t', ' ');
  bool isLineStart = true;
  for (std::size_t at = 0; at < code.size(); ++at) {
    const char c = code[at];
    const auto behind = [&](const Text& close) {
      const std::size_t found = code.find(close, at + 2);
      if (found == Text::npos) Complain(file, at, "this comment or string is not closed");
      return found == Text::npos ? code.size() : found + close.size();
    };
    std::size_t end = at;
    if (code.compare(at, 2, "//") == 0) {
      end = code.find('\n', at);
    } else if (code.compare(at, 2, "/*") == 0) {
      end = behind("*/");
    } else if (c == '#' && isLineStart) {
      end = code.find('\n', at);
      while (end != Text::npos && code[end - 1] == '\\') end = code.find('\n', end + 1);
    } else if (c == '"' && at > 0 && code[at - 1] == 'R') {
      end = behind(")" + code.substr(at + 1, code.find('(', at) - at - 1) + "\"");
    } else if (c == '"' ||  // and ', unless it is in a number
               (c == '\'' && (at == 0 || !std::isxdigit(static_cast<unsigned char>(code[at - 1]))))) {
      for (++end; end < code.size() && code[end] != c && code[end] != '\n';) end += code[end] == '\\' ? 2 : 1;
      if (end >= code.size() || code[end] != c) Complain(file, at, "this quotation mark is not closed");
      ++end;
    } else {
      isLineStart = c == '\n' || (isLineStart && c == ' ');
      continue;
    }
    for (end = std::min(end, code.size()); at < end; ++at)
      if (code[at] != '\n') code[at] = ' ';
    --at;
  }
  return code;
}

// Also takes variables apart: "float a = 0, b{1}".
std::vector<Parameter> Parameters(const Text& list) {
  std::vector<Parameter> all;
  for (std::size_t at = 0; at < list.size();) {
    const Text whole = UpTo(",", list.substr(at)), one = Trimmed(UpTo("={[", whole)), name = NameAtEnd(one);
    if (!one.empty()) all.push_back({Trimmed(one.substr(0, one.size() - name.size())), name});
    at += whole.size() + 1;
  }
  return all;
}

// --- Reading

// Reads the declarations of a file, and passes over bodies and values.
class Reader {
 public:
  explicit Reader(File& file) : file_(file), code_(WithoutComments(file)) {}

  void Read() {
    for (; at_ < code_.size(); ++at_) {
      const char c = code_[at_];
      if (c == '(') ReadMacro();
      if (c == ':') ReadAccess();
      if (c == ';') ReadStatement();
      if (c == '{') ReadBlock();
      if (c == '}') CloseScope();
    }
    if (scopes_.size() > 1) Complain(file_, scopes_.back().begin, "this bracket is not closed");
    for (Variables& some : file_.variables)
      std::erase_if(some.names, [&](const Text& name) { return stored_.contains(some.owner + name); });
  }

 private:
  // The declaration up to here, without attributes.
  Text Head() const {
    static const std::regex attributes(R"(\[\[[^\]]*\]\]\s*)");
    return Trimmed(std::regex_replace(code_.substr(begin_, at_ - begin_), attributes, ""));
  }

  // Goes on to the bracket that closes the one here, and returns what stands between them.
  Text Inside() {
    const std::size_t open = std::exchange(at_, Behind(code_, at_) - 1);
    if (code_[at_] != (code_[open] == '(' ? ')' : '}')) Complain(file_, open, "this bracket is not closed");
    return code_.substr(open + 1, at_ - open - 1);
  }

  void ReadMacro() {
    static const std::regex macros("[A-Z_]{4,}");
    const Scope& scope = scopes_.back();
    const Text macro = Head();
    const auto parameters = Parameters(Inside());
    if (!std::regex_match(macro, macros) || scope.name.ends_with("::" + macro + "::")) return;
    begin_ = at_ + 1;
    if (macro == "RECORD") file_.records.push_back(scope);
    if (macro == "TABLE") headerOf.emplace(parameters[0].name, file_.path);
    if ((macro == "NAMED_ENUM" || macro == "MEMBERS_OF") && IsExposed(scope.name) && !scope.isPrivate)
      file_.enums += "    &engine::typeOf<" + scope.name + parameters[0].name + ">,\n";
    for (const Parameter& one : parameters) {
      if (macro == "RECORD") stored_.insert(scope.name + one.name);
      if (macro == "REGISTER") registered.insert(scope.name + one.name + "::");
    }
  }

  void ReadAccess() {
    const Text access = Head();
    if (access != "public" && access != "protected" && access != "private") return;
    scopes_.back().isPrivate = access != "public";
    begin_ = at_ + 1;
  }

  void ReadStatement() {
    static const std::regex forward(R"((class|struct) (\w+))");
    const Text head = Head();
    std::smatch match;
    if (std::regex_match(head, match, forward)) {
      declared.insert(match[2]);
      if (scopes_.back().isPrivate) hiddenClasses.insert(scopes_.back().name + match[2].str() + "::");
    }
    // A statement can declare several: "static bool GetR(), GetG()".
    const Text before = UpTo("(", head);
    if (before != head && before.find("static ") != Text::npos)
      for (std::size_t at = 0; at < head.size(); at += UpTo(",", head.substr(at)).size() + 1)
        staticOperations.insert(scopes_.back().name + NameAtEnd(UpTo("(", head.substr(at))));
    if (scopes_.back().hasList) AddVariables(head);
    begin_ = at_ + 1;
  }

  void AddVariables(const Text& head) {
    static const std::regex none(R"(^(using|friend|class|struct|enum|typedef|template)\b|\boperator\b)");
    static const std::regex constant(R"(\bconstexpr\b|^static const .*[^*\s]\s+\w+(\[\w*\])?$)");
    static const std::regex number(R"(^static constexpr (bool|int|float|double|std::[a-z0-9_]+) )");
    const Text first = Trimmed(UpTo("={", head));
    if (std::regex_search(head, none) || UpTo("(", first) != first) return;
    if (std::regex_search(first, constant) && !std::regex_search(first, number)) return;
    Variables all{scopes_.back().name, first, {}};
    for (const Parameter& one : Parameters(head)) {
      if (one.type.ends_with('&') || one.type.ends_with(':')) return;
      all.names.push_back(one.name);
    }
    file_.variables.push_back(std::move(all));
  }

  void ReadBlock() {
    static const std::regex names(R"((inline )?namespace\s*([\w:]*))");
    static const std::regex classes(R"((class|struct)\s+([\w\x80-\xff:]+)(\s+final)?\s*(:[^:][^]*)?)");
    static const std::regex passedOver(
        R"(namespace|struct|(enum|union|template)\b[^]*|[^]*\b(friend|constexpr|operator)\b[^]*)");
    const Text head = Head();
    std::smatch match;
    if (std::regex_match(head, match, classes)) return OpenClass(match[2], head, match[1] == "class");
    if (std::regex_match(head, match, names) && match[2].length() > 0) {
      const Text name = scopes_.back().name + match[2].str() + "::";
      return OpenScope({name, name.size(), at_});
    }
    const std::size_t open = at_;
    const bool hasLine = Inside().find("PATCHABLE") != Text::npos;
    if (IsValue(head)) return;
    begin_ = at_ + 1;
    if (std::regex_match(head, passedOver)) return;
    if (!IsOperation(head)) return Complain(file_, open, "cannot read what this bracket belongs to: " + head);
    if (!hasLine) AddOperation(head, open);
  }

  // The body begins at `open`, and ends here.
  void AddOperation(const Text& head, std::size_t open) {
    static const std::regex specifiers(R"(\b(explicit|static|virtual|inline)\s+)");
    const auto& [scope, spaces, begin, isClass, isPrivate, hasList] = scopes_.back();
    const Text before = UpTo("(", head), name = NameAtEnd(before);
    const std::size_t outside = isClass ? scope.rfind("::", scope.size() - 3) + 2 : scope.size();
    const std::size_t list = before.size() + 1, behind = Behind(head, before.size());
    const Text result =
        Trimmed(std::regex_replace(before.substr(0, before.size() - name.size()), specifiers, ""));
    const std::size_t place = result.empty() ? at_ : open + 1;
    file_.operations.push_back({place, head + code_.substr(open, at_ - open), scope.substr(0, outside),
                                scope.substr(outside) + name, result,
                                Parameters(head.substr(list, behind - list - 1)),
                                Trimmed(head.substr(behind)).starts_with("const")});
  }

  // True before the value of a variable, also in a constructor: "Hero::Hero() : state".
  static bool IsValue(const Text& head) {
    static const std::regex other(
        R"((class|struct|enum|union|namespace|template)\b[^]*|[^]*\boperator\b[^]*)");
    static const std::regex initializer(R"([^]*\)\s*(noexcept\s*)?:[^:][^]*[\w>])");
    if (std::regex_match(head, other)) return false;
    const bool isVariable = UpTo("(", head) == head && head.find(' ') != Text::npos;
    return isVariable || UpTo("=", head) != head || std::regex_match(head, initializer);
  }

  // True before a body.
  static bool IsOperation(const Text& head) {
    static const std::regex operation(R"([^]*\)(const|override|final|noexcept|\s|&)*(->[^]*|:[^:][^]*\})?)");
    return std::regex_match(head, operation);
  }

  void OpenClass(const Text& name, const Text& head, bool isPrivate) {
    static const std::regex service(R"(\b(Singleton\w*<)(\w+>))");
    const Scope& around = scopes_.back();
    const bool isHidden = around.isPrivate || hiddenClasses.contains(around.name);
    Scope scope{around.name + name + "::", around.spaces, at_, true, isPrivate};
    scope.hasList = IsExposed(scope.name) && !isHidden && name.find(':') == Text::npos;
    if (!around.isClass && file_.path.ends_with(".h")) headerOf.emplace(name, file_.path);
    if (isHidden) hiddenClasses.insert(scope.name);
    std::smatch match;
    if (std::regex_search(head, match, service))
      file_.services += "template class QV::" + match[1].str() + around.name + match[2].str() + ";\n";
    OpenScope(scope);
  }

  void OpenScope(const Scope& scope) {
    scopes_.push_back(scope);
    begin_ = at_ + 1;
  }

  void CloseScope() {
    if (scopes_.size() == 1) return Complain(file_, at_, "this bracket closes nothing");
    scopes_.pop_back();
    begin_ = at_ + 1;
  }

  File& file_;
  const Text code_;
  std::size_t at_ = 0, begin_ = 0;  // begin_: of the declaration
  std::vector<Scope> scopes_{{}};
  std::set<Text> stored_;  // the variables that a RECORD lists
};

// --- Writing

bool IsReplaceable(const Operation& one) {
  static const std::regex exposed("(QV|Lodra)::.*");
  static const std::regex internal(  // these classes are left out on purpose
      ".*::(StateRow|StateTable|HotPatchCfg|EditorViewModel|LDUtils|AssetBundlePathResolver)::.*");
  static const std::regex generic(R"(\bauto\b)");
  static const std::regex table(R"(const (\w*Table|std::vector<[\w:]*PhaseChange>)&)");
  if (one.name.find(':') == Text::npos || one.result.ends_with('~')) return false;
  const Text owner = one.spaces + one.name.substr(0, one.name.rfind("::") + 2);
  if (!std::regex_match(owner, exposed) || std::regex_match(owner, internal) || hiddenClasses.contains(owner))
    return false;
  // Scripts would only get a copy of a hidden class.
  const Text given = one.result.substr(0, one.result.find_last_not_of(" *&") + 1) + "::";
  if (one.result.ends_with('&') &&
      (hiddenClasses.contains(owner + given) || hiddenClasses.contains(one.spaces + given)))
    return false;
  return !std::regex_match(one.result, table) &&
         std::ranges::none_of(one.parameters, [](const Parameter& each) {
           return each.type == "Routine" || std::regex_search(each.type, generic);
         });
}

// Reports what the line below needs, and the operation lacks.
void Check(const File& source, const Operation& one) {
  if (!IsReplaceable(one)) return;
  if (one.result.find("auto") != Text::npos)
    Complain(source, one.place, "scripts can replace this: write the type of its result instead of auto");
  for (const auto& [type, name] : one.parameters) {
    if (type.empty() || name.empty())
      Complain(source, one.place, "scripts can replace this: name the parameter " + type + name);
    if (one.result.empty() && one.code.find("std::move(" + name + ")") != Text::npos)
      Complain(source, one.place, "scripts can add to this: write PATCHABLE_NEW, as " + name + " is moved");
  }
}

// The line that lets scripts replace an operation, or add to a constructor, if they may.
Text PatchableLine(const Operation& one) {
  if (!IsReplaceable(one)) return "";
  Text types, arguments;
  for (const auto& [type, name] : one.parameters) {
    const bool isWritten = type.ends_with('&') && !type.ends_with("&&") && !type.starts_with("const ");
    types += (types.empty() ? "" : ", ") + type;
    arguments += type.ends_with('*') ? ", maybe(" + name + ")" : (isWritten ? ", &" : ", ") + name;
  }
  if (one.result.empty())
    return " PATCHABLE_NEW(" + one.name.substr(0, one.name.rfind("::")) + arguments + "); ";
  if (one.result == "Routine") return " PATCHABLE_ROUTINE(" + one.name + arguments + ");";
  const bool isStatic =
      one.code.find("static ") < one.code.find('(') || staticOperations.contains(one.spaces + one.name);
  const Text owner = isStatic ? "" : one.name.substr(0, one.name.rfind("::") + 2);
  return " using Operation_ = " + one.result + " (" + owner + "*)(" + types + ")" +
         (one.isConst ? " const" : "") + "; PATCHABLE" + (isStatic ? "_STATIC" : "") +
         "_OVERLOAD(Operation_, " + one.name + arguments + ");";
}

Text Registrations(const File& file) {
  Text lines;
  for (const Scope& one : file.records) {
    if (registered.contains(one.name)) continue;
    const Text call = "REGISTER(" + one.name.substr(one.spaces, one.name.size() - one.spaces - 2) + ") ";
    lines += one.spaces ? "namespace " + one.name.substr(0, one.spaces - 2) + " { " + call + "} " : call;
  }
  return lines;
}

// A REACHABLE line for each class.
Text MemberLists(const std::vector<Variables>& all) {
  std::vector<Text> owners;
  std::map<Text, Text> names;
  for (const Variables& some : all)
    for (const Text& name : some.names) {
      if (!names.contains(some.owner)) owners.push_back(some.owner);
      names[some.owner] += ", " + name;
    }
  Text lists;
  for (const Text& owner : owners)
    lists += "REACHABLE(" + owner.substr(0, owner.size() - 2) + names[owner] + ")\n";
  return lists;
}

Text ExposedSource(const File& source, const File& header) {
  Text made = "#line 1 \"" + (from / source.path).string() + "\"\n";
  std::size_t copied = 0;
  for (const Operation& one : source.operations) {
    made += source.text.substr(copied, one.place - copied) + PatchableLine(one);
    copied = one.place;
  }
  made += source.text.substr(copied);
  if (!made.ends_with('\n')) made += '\n';
  made += Registrations(header) + Registrations(source) + "\n";
  const Text lists = MemberLists(source.variables);
  return lists.empty() ? made : made + "#include \"engine/core/reachable.h\"\n" + lists;
}

// What scripts get from the headers of one folder.
Text FolderList(const std::vector<const File*>& headers) {
  Text includes, services, enums;
  std::set<Text> included;
  const auto include = [&](const Text& header) {
    if (included.insert(header).second) includes += "#include \"" + header + "\"\n";
  };
  // A member that points to a class needs the header of that class. False when there is none.
  const auto includeClasses = [&](const Text& type) {
    static const std::regex pointedTo(R"((\w+)[>*])");
    for (std::sregex_iterator one{type.begin(), type.end(), pointedTo}, end; one != end; ++one) {
      const auto [first, last] = headerOf.equal_range((*one)[1]);
      for (auto header = first; header != last; ++header) include(header->second);
      if (first == last && declared.contains((*one)[1])) return false;
    }
    return true;
  };
  for (const File* header : headers) {
    if (!header->services.empty() || !header->enums.empty()) include(header->path);
    services += header->services;
    enums += header->enums;
  }
  std::vector<Variables> variables;
  for (const File* header : headers)
    for (const Variables& some : header->variables) {
      if (!includeClasses(some.type) || some.names.empty()) continue;
      include(header->path);
      variables.push_back(some);
    }
  if (!enums.empty()) enums = "static const engine::MoreEnums enums{\n" + enums + "};\n\n";
  return "// Written by tools/expose.cpp.\n" + includes + "#include \"engine/core/reachable.h\"\n\n" +
         services + "\n" + enums + MemberLists(variables);
}

// Leaves out what some editors add: a byte-order mark, and \r at the end of lines.
Text Read(const std::filesystem::path& path) {
  std::ifstream file(path, std::ios::binary);
  Text text{std::istreambuf_iterator<char>(file), {}};
  if (text.starts_with("\ufeff")) text.erase(0, 3);
  std::erase(text, '\r');
  return text;
}

void Write(const std::filesystem::path& path, const Text& text) {
  if (Read(path) == text) return;
  std::filesystem::create_directories(path.parent_path());
  std::ofstream file(path, std::ios::binary);
  if (file << text && file.flush()) return;
  std::printf("%s: error: cannot write this file\n", path.c_str());
  hasErrors = true;
}

}  // namespace

int main(int argc, char** argv) {
  if (argc != 3) return std::puts("usage: expose SRC OUT"), 1;
  from = argv[1];
  const std::filesystem::path to = argv[2];
  std::map<Text, File> headers, sources;  // by path, without ".h" or ".cpp"
  for (const auto& entry : std::filesystem::recursive_directory_iterator(from)) {
    const auto path = entry.path().lexically_relative(from), stem = path.parent_path() / path.stem();
    if (path.extension() == ".h") headers[stem.string()] = {path.string(), Read(entry.path())};
    if (path.extension() == ".cpp") sources[stem.string()] = {path.string(), Read(entry.path())};
  }
  for (auto& [stem, header] : headers) Reader(header).Read();
  for (auto& [stem, source] : sources) Reader(source).Read();
  for (const auto& [stem, source] : sources)
    for (const Operation& one : source.operations) Check(source, one);

  std::map<Text, std::vector<const File*>> folders;
  for (const auto& [stem, header] : headers) {
    if (stem.find('/') != Text::npos) folders[stem.substr(0, stem.find('/'))].push_back(&header);
    for (const Operation& one : header.operations)
      if (!PatchableLine(one).empty())
        Complain(header, one.place, "this body belongs into the source, or needs a PATCHABLE line of its own");
    for (const Scope& one : header.records)
      if (!sources.contains(stem) && !registered.contains(one.name))
        Complain(header, one.begin, "this class needs a REGISTER in some source, as its header has none");
  }
  if (hasErrors) return 1;

  for (const auto& [stem, source] : sources)
    Write(to / "src" / source.path, ExposedSource(source, headers[stem]));
  for (const auto& [folder, files] : folders) Write(to / "reachable" / (folder + ".cpp"), FolderList(files));
  return hasErrors;
}
