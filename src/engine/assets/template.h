// Objects made from data: a tree of objects with components and their fields by name.
#pragma once

#include "engine/core/asset.h"
#include "engine/core/event.h"
#include "engine/core/object.h"

namespace engine {

class Template final : public Asset {
 public:
  // A new copy of the whole tree under the parent, named like the template. Callbacks have run when the call
  // returns, unless it is made inactive.
  Object* Make(Object* parent = nullptr, bool active = true) const;
  Object* MakeAt(Vec3 position, const Quat& rotation = {}, Object* parent = nullptr) const;

  // From the text of a template; null, logged with the place and the name that was wrong.
  static std::shared_ptr<Template> Parse(const std::string& path, std::string_view json);
  ~Template() override;

 private:
  Ref<Object> prototype_;  // inactive and out of everybody's sight
};

// A scene is a template whose children stand at the top. Loading one replaces what does not survive scene
// changes.
class SceneLoad {
 public:
  bool done() const;
  float progress() const;  // 0..1
};
std::shared_ptr<SceneLoad> LoadScene(const std::string& path);
Event<const std::string&>& SceneLoaded();

}  // namespace engine
