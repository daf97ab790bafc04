#include "engine/types/type.h"

#include <cxxabi.h>

#include <algorithm>
#include <cassert>
#include <chrono>
#include <cstdlib>
#include <ctime>
#include <mutex>
#include <typeindex>
#include <unordered_map>

namespace engine {
namespace {

using Description = const RecordType& (*)();

std::vector<Description>& descriptions() {
  static std::vector<Description> all;
  return all;
}

}  // namespace

namespace detail {

Registration::Registration(Description description) { descriptions().push_back(description); }

void deleteRecord(Record* record) {
  static thread_local std::vector<Record*>* waiting = nullptr;
  if (waiting) return waiting->push_back(record);
  std::vector<Record*> records{record};
  waiting = &records;
  while (!records.empty()) {
    const Record* next = records.back();
    records.pop_back();
    delete next;
  }
  waiting = nullptr;
}

std::string scriptName(std::string_view name) {
  constexpr std::pair<std::string_view, std::string_view> kReplacements[] = {
      {"::", "."}, {" *", "*"}, {" &", "&"}, {"(anonymous namespace)", "{anonymous}"}};
  std::string clean;
  while (!name.empty()) {
    const auto* replacement =
        std::ranges::find_if(kReplacements, [&](const auto& pair) { return name.starts_with(pair.first); });
    const bool isKept = replacement == std::end(kReplacements);
    clean += isKept ? name.substr(0, 1) : replacement->second;
    name.remove_prefix(isKept ? 1 : replacement->first.size());
  }
  return clean;
}

std::string cleanTypeName(std::string_view pretty) {
  const std::size_t start = pretty.find("T = ") + 4;
  std::string name = scriptName(pretty.substr(start, pretty.find_first_of(";]", start) - start));
  // g++ omits the namespace of the function itself, clang++ does not.
  constexpr std::string_view kNamespace = "engine.";
  for (std::size_t at; (at = name.find(kNamespace)) != std::string::npos;) name.erase(at, kNamespace.size());
  return name;
}

std::string listName(std::string_view word, const Type& element) {
  return std::string(word) + " of " + element.name;
}

std::string nextFieldName(std::string_view& listing) {
  const auto skip = [&] {
    while (!listing.empty() && (listing.front() == ' ' || listing.front() == ',')) listing.remove_prefix(1);
  };
  skip();
  if (listing.starts_with("AS(")) {
    const std::size_t open = listing.find('"'), close = listing.find('"', open + 1);
    std::string name(listing.substr(open + 1, close - open - 1));
    listing.remove_prefix(listing.find(')', close) + 1);
    return name;
  }
  const std::size_t end = std::min(listing.find_first_of(", "), listing.size());
  std::string name(listing.substr(0, end));
  listing.remove_prefix(end);
  return name;
}

// Stands for every class derived from Record. Nobody can make one, and it has no fields.
const Type& TypeFor<Record>::Get() {
  static const struct AnyRecord : RecordType {
    AnyRecord() : RecordType(Kind::Record, "any record", 0) { byReference = true; }
    std::shared_ptr<void> Make() const override { return nullptr; }
    void Assign(void*, const void*) const override {}
    void Describe(std::vector<Field>&) const override {}
  } type;
  return type;
}

}  // namespace detail

static std::string fullName(const std::type_info& info) {
  int status = 0;
  const std::unique_ptr<char, void (*)(void*)> text(
      abi::__cxa_demangle(info.name(), nullptr, nullptr, &status), std::free);
  return detail::scriptName(text ? text.get() : info.name());
}

static const std::unordered_map<std::string_view, const RecordType*>& typesByName() {
  static const auto all = [] {
    std::unordered_map<std::string_view, const RecordType*> types;
    for (const Description description : descriptions()) {
      const RecordType& type = description();
      const bool added = types.emplace(type.name, &type).second;
      assert(added && "two classes of one name, or one class registered twice");
      (void)added;
    }
    return types;
  }();
  return all;
}

const RecordType* findType(std::string_view name) {
  const auto found = typesByName().find(name);
  return found == typesByName().end() ? nullptr : found->second;
}

const RecordType* findTypeByShortName(std::string_view name) {
  static const auto byShortName = [] {
    std::unordered_map<std::string_view, const RecordType*> all;
    for (const auto& [full, type] : typesByName()) {
      const std::string_view whole = full;
      const auto [place, isNew] = all.emplace(whole.substr(whole.rfind('.') + 1), type);
      if (!isNew) place->second = nullptr;  // ambiguous: several classes have that name
    }
    return all;
  }();
  const auto found = byShortName.find(name);
  return found == byShortName.end() ? nullptr : found->second;
}

namespace {

struct Enums {
  std::mutex mutex;  // records may be read on a worker thread
  std::unordered_map<std::string_view, const EnumType*> byName;
  std::vector<const Type& (*)()> more;
};

Enums& enums() {
  static Enums all;
  return all;
}

}  // namespace

EnumType::EnumType(Kind kind, std::string enumName, std::size_t size)
    : Type(kind, std::move(enumName), size) {
  const std::lock_guard lock(enums().mutex);
  enums().byName.emplace(name, this);
}

MoreEnums::MoreEnums(std::initializer_list<const Type& (*)()> more) {
  enums().more.insert(enums().more.end(), more.begin(), more.end());
}

const EnumType* findEnum(std::string_view name) {
  static const bool described = [] {
    for (const RecordType* type : allTypes()) type->Fields();
    for (const auto describe : enums().more) describe();
    return true;
  }();
  const std::lock_guard lock(enums().mutex);
  const auto found = enums().byName.find(name);
  return described && found != enums().byName.end() ? found->second : nullptr;
}

const std::vector<std::string>& lineage(const std::type_info& type) {
  static std::unordered_map<std::type_index, std::vector<std::string>> known;
  const auto [entry, added] = known.try_emplace(type);
  std::vector<std::string>& names = entry->second;
  if (!added) return names;
  names.push_back(fullName(type));
  for (const BaseClass& base : basesOf(type)) {
    const auto& more = lineage(*base.type);
    names.insert(names.end(), more.begin(), more.end());
  }
  return names;
}

std::vector<BaseClass> basesOf(const std::type_info& type) {
  std::vector<BaseClass> bases;
  if (const auto* single = dynamic_cast<const abi::__si_class_type_info*>(&type))
    bases.push_back({single->__base_type, 0});
  if (const auto* several = dynamic_cast<const abi::__vmi_class_type_info*>(&type))
    for (unsigned i = 0; i < several->__base_count; ++i)
      if (const auto& base = several->__base_info[i]; !base.__is_virtual_p())
        bases.push_back({base.__base_type, base.__offset()});
  return bases;
}

std::vector<const RecordType*> allTypes() {
  std::vector<const RecordType*> all;
  for (const Description description : descriptions()) all.push_back(&description());
  return all;
}

const Type& TableType::Key() const {
  return kind == Kind::Set ? entries.element
                           : static_cast<const RecordType&>(entries.element).Fields()[0].type;
}

const RecordType* RecordType::Base() const {
  Complete();
  return base_;
}

const std::vector<Field>& RecordType::Fields() const {
  Complete();
  return fields_;
}

const Field* RecordType::Find(std::string_view field) const {
  for (const Field& f : Fields())
    if (f.name == field) return &f;
  return nullptr;
}

void* Address(const Type& type, const std::shared_ptr<void>& object) {
  return IsReference(type) ? dynamic_cast<void*>(static_cast<Record*>(object.get())) : object.get();
}

bool RecordType::Is(const RecordType& other) const {
  if (&other == &typeOf<Record>()) return byReference;
  for (const RecordType* t = this; t; t = t->Base())
    if (t == &other) return true;
  return false;
}

void RecordType::Complete() const {
  static std::recursive_mutex mutex;  // records may be read on a worker thread
  if (complete_) return;
  const std::lock_guard lock(mutex);
  if (complete_) return;
  static std::unordered_map<std::type_index, const RecordType*> byInfo = [] {
    std::unordered_map<std::type_index, const RecordType*> all;
    for (const Description description : descriptions()) all.emplace(*description().info_, &description());
    return all;
  }();
  if (info_)
    for (auto bases = basesOf(*info_); !bases.empty() && !base_; bases = basesOf(*bases[0].type))
      if (const auto found = byInfo.find(*bases[0].type); found != byInfo.end()) base_ = found->second;
  std::vector<Field> fields;
  if (base_)
    for (const Field& f : base_->Fields()) fields.push_back({f.name, f.type, f.offset});
  Describe(fields);
  fields_.swap(fields);
  complete_ = true;
}

DateTime DateTime::Now() {
  constexpr std::int64_t kUnixEpoch = 621355968000000000;
  const auto now = std::chrono::system_clock::now().time_since_epoch();
  const auto ticks = std::chrono::duration_cast<std::chrono::nanoseconds>(now).count() / 100;
  const std::time_t seconds = std::chrono::duration_cast<std::chrono::seconds>(now).count();
  std::tm local{};
  localtime_r(&seconds, &local);
  return {kUnixEpoch + ticks + std::int64_t{local.tm_gmtoff} * 10'000'000, Kind::Local};
}

std::string DateTime::ToText() const {
  using namespace std::chrono;
  constexpr std::int64_t kSecond = 10'000'000, kDay = 86'400 * kSecond;
  const year_month_day date = sys_days{year{1} / 1 / 1} + days{ticks / kDay};
  const auto second = static_cast<int>(ticks % kDay / kSecond);
  char text[32];
  std::snprintf(text, sizeof text, "%04d-%02u-%02u %02d:%02d:%02d", int{date.year()}, unsigned{date.month()},
                unsigned{date.day()}, second / 3600, second / 60 % 60, second % 60);
  return text;
}

}  // namespace engine
