#include "engine/play/question.h"

#include <set>

#include "engine/audio/audio_source.h"
#include "engine/core/console.h"
#include "engine/core/place.h"
#include "engine/core/world.h"
#include "engine/input/input.h"
#include "engine/play/play.h"

namespace engine::play {
namespace {

// Reads what objects have besides their described fields: x, y, z and angle.
std::optional<std::string> ObjectMember(const Object& object, std::string_view path) {
  const std::pair<std::string_view, float> numbers[] = {{"x", object.position().x},
                                                        {"y", object.position().y},
                                                        {"z", object.position().z},
                                                        {"angle", object.angle()}};
  for (const auto& [name, number] : numbers)
    if (path == name) return Value(number).ToText();
  return std::nullopt;
}

Component* FindComponent(const Object& object, const std::string& className) {
  for (Component* component : object.components())
    for (const RecordType* type = &component->type(); type; type = type->Base())
      if (type->name == className || type->name.ends_with("." + className)) return component;
  return nullptr;
}

std::vector<Component*> ActiveOfClass(const std::string& className) {
  std::vector<Component*> found;
  for (Component* component : World::Get().All<Component>())
    if (FindComponent(component->object(), className) == component) found.push_back(component);
  return found;
}

// "Class.field.member" of an object, or of the first active component of that class.
std::string Read(const Object* object, const std::string& path) {
  std::vector<std::string> names;
  for (std::size_t begin = 0; begin <= path.size();) {
    const std::size_t dot = std::min(path.find('.', begin), path.size());
    names.push_back(path.substr(begin, dot - begin));
    begin = dot + 1;
  }
  if (object && names.size() == 1)
    if (const auto text = ObjectMember(*object, path)) return *text;

  Component* component = nullptr;
  if (object) {
    component = FindComponent(*object, names.front());
  } else if (const auto all = ActiveOfClass(names.front()); !all.empty()) {
    component = all.front();
  }
  if (!component) return "no " + names.front();
  Value held = component;  // the object that contains the place
  Place place = PlaceOf(held);
  for (std::size_t i = 1; i < names.size(); ++i) {
    const auto index = NumberIn(names[i]);
    const Place member = ContentOf(MemberOf(place, index ? Value(*index + IsList(*place.type)) : Value(names[i])));
    if (!member.type) throw Failure("there is no \"" + names[i] + "\" in " + place.type->name);
    place = member;
    if (IsInPlace(*place.type)) continue;
    const Value value = Value::Read(*place.type, place.at);
    if (value.asset()) return (*value.asset())->name;
    if (value.whole().address) place = PlaceOf(held = value);  // continue in the object it refers to
  }
  const auto count = CountOf(place);
  return count ? std::to_string(*count) : Value::Read(*place.type, place.at).ToText();
}

// "= 5", "!= open", "> 0", "contains 你好"
Answer Compare(const std::string& seen, Line& line) {
  const std::string sign = line.Word("=, !=, <, >, <=, >= or contains");
  const std::string wanted = line.Word("the value to compare with");
  const auto answer = [&](bool yes) { return Answer{yes, "it is \"" + seen + "\""}; };
  if (sign == "contains") return answer(seen.find(wanted) != std::string::npos);
  const auto a = NumberIn(seen), b = NumberIn(wanted);
  const bool equal = a && b ? *a == *b : seen == wanted;
  if (sign == "=") return answer(equal);
  if (sign == "!=") return answer(!equal);
  if (!a || !b) return answer(false);
  if (sign == "<") return answer(*a < *b);
  if (sign == ">") return answer(*a > *b);
  if (sign == "<=") return answer(*a <= *b);
  if (sign == ">=") return answer(*a >= *b);
  throw Failure("\"" + sign + "\" is not a comparison");
}

Answer AskObject(Line& line) {
  const Object* object = FindObject(line.Word("the object's name or path"));
  const bool active = object && object->active();
  const std::string seen = !object ? "there is none" : active ? "it is active" : "it is inactive";
  if (line.Take("missing")) return {!object, seen};
  if (line.Take("inactive")) return {object && !active, seen};
  line.Take("active");
  return {active, seen};
}

bool IsFault(LogType type) { return type != LogType::Plain && type != LogType::Warning; }

Answer AskConsole(Line& line) {
  const std::string text = line.Word("the text");
  const auto entries = console::Entries();
  const auto has = [&](const console::Entry& entry) { return entry.text.find(text) != std::string::npos; };
  return {std::any_of(entries.begin(), entries.end(), has),
          "the last entry is \"" + (entries.empty() ? "" : entries.back().text) + "\""};
}

Answer AskField(Line& line) {
  const std::string first = line.Word("a question");
  const std::size_t mark = line.Mark();
  const std::string second = line.Word("a comparison");
  static const std::set<std::string> kSigns = {"=", "!=", "<", ">", "<=", ">=", "contains"};
  if (kSigns.contains(second)) {
    line.Return(mark);
    return Compare(Read(nullptr, first), line);
  }
  const Object* object = FindObject(first);
  return Compare(object ? Read(object, second) : "no object", line);
}

}  // namespace

const char* const Questions::kUsage =
    R"(  object PATH [active|inactive|missing]    PATH: names from any object down, "Title/Start"
  [PATH] CLASS.FIELD = VALUE               also != < > <= >= contains. Without PATH: the first active one.
                                           A list, set or dictionary counts as its size. FIELD.FIELD follows references
  PATH x|y|z|angle > VALUE                 position or angle of an object
  count CLASS > VALUE                      number of active components of that class
  log TEXT                                 the log has a line with that text
  console TEXT                             the debug console has one
  errors                                   there is an error in the log or the console
  sound NAME                               a sound of that name was played
  vibration                                the pad vibrates
  end                                      the game has quit
  not QUESTION)";

Questions::Questions() {
  listening_ = LogWritten().Add([this](const LogEntry& entry) {
    log_.push_back(entry.message);
    if (IsFault(entry.type)) errors_.push_back(entry.message);
  });
}

Answer Questions::Ask(Line& line) const {
  if (line.Take("not")) {
    Answer answer = Ask(line);
    answer.yes = !answer.yes;
    return answer;
  }
  if (line.Take("object")) return AskObject(line);
  if (line.Take("count")) return Compare(std::to_string(ActiveOfClass(line.Word("the class")).size()), line);
  if (line.Take("log")) return AskLog(line);
  if (line.Take("console")) return AskConsole(line);
  if (line.Take("errors")) return AskErrors();
  if (line.Take("sound")) return {audio::TimesPlayed(line.Word("the clip's name")) > 0, "it was not played"};
  if (line.Take("vibration")) return {input::Vibration() != Vec2{}, "it is still"};
  if (line.Take("end")) return {World::Get().quitting(), "it goes on"};
  return AskField(line);
}

Answer Questions::AskLog(Line& line) const {
  const std::string text = line.Word("the text");
  const auto has = [&](const std::string& entry) { return entry.find(text) != std::string::npos; };
  return {std::any_of(log_.begin(), log_.end(), has),
          "the last line is \"" + (log_.empty() ? "" : log_.back()) + "\""};
}

// A release build writes some errors only to the console.
Answer Questions::AskErrors() const {
  for (const console::Entry& entry : console::Entries())
    if (IsFault(entry.type)) return {true, "the console has \"" + entry.text + "\""};
  return {!errors_.empty(), errors_.empty() ? "there is none" : "the first is \"" + errors_.front() + "\""};
}

Object* FindObject(const std::string& path) {
  if (Object* active = World::Get().Find(path)) return active;
  const std::size_t slash = path.find('/');
  for (Object* root : World::Get().roots()) {
    if (root->name == path) return root;
    if (slash != std::string::npos && root->name == path.substr(0, slash))
      if (Object* below = root->Child(path.substr(slash + 1))) return below;
    if (Object* below = root->Find(path)) return below;
  }
  return nullptr;
}

}  // namespace engine::play
