#include "engine/assets/template.h"

#include <filesystem>
#include <nlohmann/json.hpp>
#include <set>

#include "engine/assets/assets.h"
#include "engine/assets/described_json.h"
#include "engine/core/layers.h"
#include "engine/core/value.h"
#include "engine/core/world.h"

namespace engine {
namespace {

auto& MayBeEmpty() {
  static std::unordered_map<const RecordType*, std::set<std::string>> fields;
  return fields;
}

bool CanFieldBeEmpty(const RecordType& type, const std::string& field) {
  for (const RecordType* each = &type; each; each = each->Base())
    if (const auto found = MayBeEmpty().find(each);
        found != MayBeEmpty().end() && found->second.contains(field))
      return true;
  return false;
}

// Creates all objects and components first and fills their fields afterwards, so that references find their
// targets.
class TreeBuilder : JsonFiller {
 public:
  explicit TreeBuilder(std::string path) : path_(std::move(path)) {}

  // Returns null when a component lacks a reference that it needs, or a contained template cannot be loaded.
  Object* Build(const std::string& name, const Json& root) {
    Object* object = MakeObject(name, root, World::Get().Backstage());
    Describe(*object, root, "");
    for (const Part& part : parts_) {
      target_ = part.component;
      for (const auto& [field, value] : part.fields->items())
        Try(part.place, [&, &field = field, &value = value] {
          if (field == "enabled")
            part.component->SetEnabled(Read(field, value, true));
          else
            FillField(part.component->type(), dynamic_cast<void*>(part.component), field, value);
        });
      CheckReferences(part.component->type(), dynamic_cast<const void*>(part.component),
                      [&part] { return part.place; });
    }
    if (!isWhole_) Destroy(object);
    return isWhole_ ? object : nullptr;
  }

 private:
  struct Part {
    Component* component;
    const Json* fields;
    std::string place;
  };

  // Logs each reference that the value needs and lacks, including those in its lists and records.
  void CheckReferences(const Type& type, const void* value, const std::function<std::string()>& place) {
    if (type.kind == Kind::Handle && !static_cast<const HandleType&>(type).Get(value)) {
      isWhole_ = false;
      LogError(path_ + ": " + place() + ": expected a " + type.name);
    } else if (type.kind == Kind::List) {
      const auto& list = static_cast<const ListType&>(type);
      for (std::size_t i = 0; i < list.Count(value); ++i)
        CheckReferences(list.element, list.At(value, i),
                        [&] { return place() + "[" + std::to_string(i) + "]"; });
    } else if (type.kind == Kind::Record) {
      const auto& record = static_cast<const RecordType&>(type);
      for (const Field& field : record.Fields())
        if (!CanFieldBeEmpty(record, field.name))
          CheckReferences(field.type, field.In(value), [&] { return place() + "." + field.name; });
    }
  }

  template <class Action>
  void Try(const std::string& place, Action action) {
    try {
      At(place, action);
    } catch (const DataError& error) {
      LogError(path_ + ": " + error.what());
    }
  }

  template <class T>
  T Read(const std::string& key, const Json& from, T value = {}) {
    At(key, [&] { Fill(typeOf<T>(), &value, from); });
    return value;
  }

  Object* MakeObject(const std::string& name, const Json& from, Object* parent) {
    if (from.is_object() && from.contains("template") && from["template"].is_string()) {
      const auto pattern = assets::Load<Template>(from["template"].get<std::string>());
      if (const Object* prototype = pattern ? pattern->prototype() : nullptr) {
        Object* copy = World::Get().Clone(*prototype, parent, prototype->activeSelf());
        copy->name = name;
        return copy;
      }
      isWhole_ = false;  // the error is logged already
    }
    Object* object = World::Get().Create(name, parent);
    object->layer = parent->layer;
    return object;
  }

  void Describe(Object& object, const Json& from, const std::string& place) {
    if (!from.is_object()) return Try(place, [] { throw DataError("expected an object in {}"); });
    for (const auto& [key, value] : from.items())
      Try(place, [&, &key = key, &value = value] {
        if (key != "children" && !SetProperty(object, key, value)) AddComponents(object, key, value, place);
      });
    if (from.contains("children")) Try(place, [&] { AddChildren(object, from["children"], place); });
  }

  void AddChildren(Object& object, const Json& list, const std::string& place) {
    if (!list.is_array()) throw DataError("expected a list of children");
    std::vector<Object*> known = object.children();  // copied from another template
    std::size_t number = 0;
    for (const Json& from : list) {
      ++number;
      const bool named = from.is_object() && from.contains("name") && from["name"].is_string();
      const std::string name = named ? from["name"].get<std::string>() : "object " + std::to_string(number);
      const auto same = std::find_if(known.begin(), known.end(), [&](Object* c) { return c->name == name; });
      Object* child = same != known.end() ? *same : nullptr;
      if (!child && name.find('/') != name.npos) child = object.Child(name);
      if (!child) child = MakeObject(name, from, &object);
      if (same != known.end()) known.erase(same);
      Describe(*child, from, place.empty() ? name : place + "/" + name);
    }
  }

  // Sets a property of the object itself. False when objects have no such property.
  bool SetProperty(Object& object, const std::string& key, const Json& from) {
    if (key == "name" || key == "template")
      Read<std::string>(key, from);
    else if (key == "tag")
      object.tag = Read<std::string>(key, from);
    else if (key == "layer")
      object.layer = Layer(Read<std::string>(key, from));
    else if (key == "active")
      object.SetActive(Read<bool>(key, from));
    else if (key == "position")
      object.SetLocalPosition(Read<Vec3>(key, from));
    else if (key == "angle")
      object.SetLocalRotation(Quat::AboutZ(Read<float>(key, from)));
    else if (key == "rotation")
      object.SetLocalRotation(Quat::Euler(Read<Vec3>(key, from)));
    else if (key == "scale")
      object.SetLocalScale(from.is_number() ? Vec3(1, 1, 1) * Read<float>(key, from)
                                            : Read<Vec3>(key, from, {1, 1, 1}));
    else
      return false;
    return true;
  }

  void AddComponents(Object& object, const std::string& name, const Json& from, const std::string& place) {
    const RecordType* type = findType(name);
    if (!type) type = findTypeByShortName(name);
    if (!type || !type->isComponent) throw DataError("there is no component " + name);
    std::vector<Component*> known;  // copied from another template
    for (Component* c : object.components())
      if (&c->type() == type) known.push_back(c);
    const std::size_t count = from.is_array() ? from.size() : 1;
    for (std::size_t i = 0; i < count; ++i) {
      const Json& fields = from.is_array() ? from[i] : from;
      if (!fields.is_object()) throw DataError("expected the fields of " + name + " in {}");
      Component* component = i < known.size() ? known[i] : object.Add(*type);
      if (!component) continue;
      parts_.push_back({component, &fields, place.empty() ? name : place + "/" + name});
    }
  }

  // Reads a reference such as "Top/label:Label": the path from the object that holds it, and the class of the
  // component.
  void FillHandle(const HandleType& type, void* to, const std::string& reference) override {
    type.Set(to, nullptr);  // a copied component has its target from the other template
    if (reference.empty()) return;
    const std::size_t colon = std::min(reference.find(':'), reference.size());
    const std::string wanted = reference.substr(std::min(colon + 1, reference.size()));
    Object* object = &target_->object();
    for (std::string_view path = std::string_view(reference).substr(0, colon); object && !path.empty();) {
      const std::string_view step = path.substr(0, path.find('/'));
      if (step == "..")
        object = object->parent();
      else if (step != ".")
        object = object->Child(step);
      path.remove_prefix(std::min(step.size() + 1, path.size()));
    }
    if (!object || object == World::Get().Backstage()) throw DataError("there is no object " + reference);
    if (type.IsObject()) {
      type.Set(to, object);
      return;
    }
    for (Component* c : object->components()) {
      const std::string& name = c->type().name;
      if ((wanted.empty() || wanted == name || name.ends_with("." + wanted)) && type.Set(to, c)) return;
    }
    throw DataError("expected a " + type.name + " at " + reference);
  }

  std::string path_;
  std::vector<Part> parts_;
  Component* target_ = nullptr;  // the component whose fields are being filled
  bool isWhole_ = true;          // no reference and no contained template is missing
};

std::shared_ptr<Asset> DecodeTemplate(const std::string& path, std::string_view bytes) {
  return Template::Parse(path, bytes);
}
const assets::Decodes templates(".template", DecodeTemplate, assets::Thread::Main);
const assets::Decodes scenes(".scene", DecodeTemplate, assets::Thread::Main);

}  // namespace

CanBeEmpty::CanBeEmpty(const RecordType& type, std::initializer_list<std::string_view> fields) {
  for (const std::string_view field : fields) MayBeEmpty()[&type].emplace(field);
}

std::shared_ptr<Template> Template::Parse(const std::string& path, std::string_view json) {
  auto made = std::make_shared<Template>();
  made->path = NormalPath(path);
  made->name = std::filesystem::path(made->path).stem().string();
  static std::vector<std::string> open;  // being read, the outermost first
  if (std::find(open.begin(), open.end(), made->path) != open.end()) {
    LogError(made->path + ": it contains itself");
    return nullptr;
  }
  open.push_back(made->path);
  try {
    const Json root = Json::parse(json, nullptr, true, true);  // comments are allowed
    made->prototype_ = TreeBuilder(made->path).Build(made->name, root);
    if (!made->prototype_) made.reset();
  } catch (const nlohmann::json::exception& error) {
    LogError(made->path + ": " + error.what());
    made.reset();
  }
  open.pop_back();
  return made;
}

Template::~Template() {
  if (prototype_) Destroy(prototype_.get());
}

Object* Template::Make(Object* parent, bool active) const {
  return prototype_ ? World::Get().Clone(*prototype_, parent, active) : nullptr;
}

Object* Template::MakeAt(Vec3 position, const Quat& rotation, Object* parent) const {
  Object* object = Make(parent, false);
  if (!object) return nullptr;
  object->SetPosition(position);
  object->SetRotation(rotation);
  object->SetActive(true);
  return object;
}

// --- Scenes

Event<const std::string&>& SceneLoaded() {
  static Event<const std::string&> loaded;
  return loaded;
}

std::shared_ptr<SceneLoad> LoadScene(const std::string& path) {
  auto load = std::make_shared<SceneLoad>();
  const std::vector<std::string> paths = assets::WithNeeds(path);  // the scene itself is the last
  load->expected_ = paths.size();
  for (const std::string& each : paths)
    assets::LoadLater(each, [load](std::shared_ptr<Asset> asset) {
      load->assets_.push_back(std::move(asset));
      if (load->assets_.size() < load->expected_) return;
      const auto scene = AssetAs<Template>(load->assets_.back());
      load->failed_ = !scene;
      if (!scene) return;
      World::Get().DestroyScene();
      Object* root = scene->Make();
      for (Object* top : std::vector<Object*>(root->children())) top->SetParent(nullptr);
      Destroy(root);
      load->assets_.clear();
      load->done_ = true;
      SceneLoaded()(scene->path);
    });
  return load;
}

}  // namespace engine
