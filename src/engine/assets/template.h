// Scene objects described as JSON: a tree of objects with their components and fields.
//
//   {
//     "tag": "Enemy", "layer": "Role", "active": false, "position": [1, 2], "angle": 30, "scale": 2,
//     "SpriteRenderer": {"sprite": "Atlas/UI:panel", "sortingOrder": 3},      a component by its class
//     "CircleCollider": [{"radius": 1}, {"radius": 2, "enabled": false}],     two of one class
//     "children": [
//       {"name": "title", "Label": {"text": "酒馆"}},
//       {"name": "close", "template": "Prefabs/UI/Button", "children": [{"name": "label", "Label": {"text": "×"}}]}
//     ]
//   }
//
// The root object has the name of its file. An object is in its parent's layer unless it names another.
// "template" begins with a copy of another template: the other keys change its components and its children of
// the same names, and add what it does not have; "name": "Top/label" changes an object further down. A
// reference is a path from the object that holds it: "..", "../Slider" or "Top/label". "Top/label:Label" also
// names the component's class, for an object with several that fit. Assets are given by their paths.
// described_json.h tells how to write fields.
#pragma once

#include "engine/core/event.h"
#include "engine/core/object.h"
#include "engine/types/asset.h"

namespace engine {

class Template final : public Asset {
 public:
  // Creates a copy of the whole tree under `parent`, named like the template. Its callbacks have run when the
  // call returns, unless `active` is false.
  Object* Make(Object* parent = nullptr, bool active = true) const;
  Object* MakeAt(Vec3 position, const Quat& rotation = {}, Object* parent = nullptr) const;

  // Reads a template. Returns null and logs an error when the text is not JSON, a template that it contains
  // cannot be loaded, or a component lacks a reference (see CanBeEmpty). Any other mistake is logged with its
  // place, and that part is left out.
  static std::shared_ptr<Template> Parse(const std::string& path, std::string_view json);
  ~Template() override;

  // The object that Make copies: inactive and outside the scene.
  const Object* prototype() const { return prototype_.get(); }

 private:
  Ref<Object> prototype_;
};

// A template has to set all references to objects and components in its components, so the code does not ask
// whether they are there. The .cpp of a component names the references that may be empty:
//
//   static const engine::CanBeEmpty optional(UIInteractive::description(), {"left", "right"});
struct CanBeEmpty {
  CanBeEmpty(const RecordType& type, std::initializer_list<std::string_view> fields);
};

// The progress of loading a scene. A scene is a template whose children become root objects. In a later
// frame, they replace all objects that are not kept across scenes. If the scene cannot be loaded, an error is
// logged and the old scene stays.
class SceneLoad {
 public:
  bool done() const { return done_; }
  bool failed() const { return failed_; }
  float progress() const {
    return done_ ? 1 : expected_ ? static_cast<float>(assets_.size()) / expected_ : 0;
  }

 private:
  friend std::shared_ptr<SceneLoad> LoadScene(const std::string& path);
  std::vector<std::shared_ptr<Asset>> assets_;  // loaded so far, and kept until the scene uses them
  std::size_t expected_ = 0;
  bool done_ = false, failed_ = false;
};
std::shared_ptr<SceneLoad> LoadScene(const std::string& path);
// Called with the path of a scene as soon as its objects exist.
Event<const std::string&>& SceneLoaded();

}  // namespace engine
