// Objects made from data: a tree of objects with components and their fields by name.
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
// The root is named like its file; an object is in its parent's layer unless it names another. "template"
// starts from a copy of another one: what follows changes its components and its children of the same names,
// and adds the rest; "name": "Top/label" changes an object further down. References are paths from the object
// that holds them, "..", "../Slider" or "Top/label"; behind a colon may stand a component's class, for an object
// that has several that fit. Assets are named by their paths. Fields read as described_json.h says.
#pragma once

#include "engine/core/event.h"
#include "engine/core/object.h"
#include "engine/types/asset.h"

namespace engine {

class Template final : public Asset {
 public:
  // A new copy of the whole tree under the parent, named like the template. Callbacks have run when the call
  // returns, unless it is made inactive.
  Object* Make(Object* parent = nullptr, bool active = true) const;
  Object* MakeAt(Vec3 position, const Quat& rotation = {}, Object* parent = nullptr) const;

  // From the text of a template; null, logged, when it is no JSON. Whatever else is wrong is logged with its
  // place and left out.
  static std::shared_ptr<Template> Parse(const std::string& path, std::string_view json);
  ~Template() override;

  // The pattern that copies are made from: inactive and out of everybody's sight.
  const Object* prototype() const { return prototype_.get(); }

 private:
  Ref<Object> prototype_;
};

// A reference of a component must lead somewhere in the template that adds the component, unless that says null.
// Where a component can do without, its .cpp says so:
//
//   static const engine::CanBeEmpty optional(UIInteractive::description(), {"left", "right"});
struct CanBeEmpty {
  CanBeEmpty(const RecordType& type, std::initializer_list<std::string_view> fields);
};

// A scene is a template whose children stand at the top. Loading one replaces, in a later frame, whatever
// does not survive scene changes. One that cannot be loaded is logged, and the old one stays.
class SceneLoad {
 public:
  bool done() const { return done_; }
  bool failed() const { return failed_; }
  float progress() const {
    return done_ ? 1 : expected_ ? static_cast<float>(assets_.size()) / expected_ : 0;
  }

 private:
  friend std::shared_ptr<SceneLoad> LoadScene(const std::string& path);
  std::vector<std::shared_ptr<Asset>> assets_;  // arrived and kept until the scene holds them
  std::size_t expected_ = 0;
  bool done_ = false, failed_ = false;
};
std::shared_ptr<SceneLoad> LoadScene(const std::string& path);
// With the path of the scene, once its objects are there.
Event<const std::string&>& SceneLoaded();

}  // namespace engine
