// The operations that the engine itself offers to scripts.
#include "engine/core/patch.h"
#include "engine/core/world.h"

namespace engine {
namespace {

const RecordType& TypeNamed(const std::string& name) {
  const RecordType* type = findType(name);
  return type ? *type : throw std::runtime_error("there is no class " + name);
}

Object* FindObject(const std::string& path) { return World::Get().Find(path); }
Object* FindBelow(const Object& object, const std::string& path) { return object.Find(path); }
void DestroyEntity(Entity* entity) {
  World::Get().Destroy(dynamic_cast<Object*>(entity));
  World::Get().Destroy(dynamic_cast<Component*>(entity));
}
Component* GetComponent(const Object& object, const std::string& name) {
  const RecordType& wanted = TypeNamed(name);
  for (Component* component : object.components())
    if (component->type().Is(wanted)) return component;
  return nullptr;
}
Component* AddComponent(Object& object, const std::string& name) { return object.Add(TypeNamed(name)); }
Running RunRoutine(Component& component, Routine* routine) { return component.Run(std::move(*routine)); }

// The full names of all operations that scripts can replace.
std::vector<std::string> ReplaceableOperations() {
  std::vector<std::string> names;
  for (const Operation* operation : allOperations())
    if (operation->replaceable) names.push_back(operation->name);
  return names;
}

const Operation kOperations[] = {
    callable<&FindObject>("engine.Find"),
    callable<&NewObject>("engine.NewObject", "name, maybe(parent)"),
    callable<&DestroyEntity>("engine.Destroy"),
    callable<&FrameTime>("engine.FrameTime"),
    callable<&ReplaceableOperations>("engine.Operations"),

    callable<&GetComponent>("engine.Object.Get"),
    callable<&AddComponent>("engine.Object.Add"),
    callable<&FindBelow>("engine.Object.Find"),
    callable<&Object::parent>("engine.Object.parent"),
    callable<&Object::children>("engine.Object.children"),
    callable<&Object::active>("engine.Object.active"),
    callable<&Object::SetActive>("engine.Object.SetActive"),
    callable<&Object::position>("engine.Object.position"),
    callable<&Object::SetPosition>("engine.Object.SetPosition"),
    callable<&Object::localPosition>("engine.Object.localPosition"),
    callable<&Object::SetLocalPosition>("engine.Object.SetLocalPosition"),
    callable<&Object::localScale>("engine.Object.localScale"),
    callable<&Object::SetLocalScale>("engine.Object.SetLocalScale"),
    callable<&Object::angle>("engine.Object.angle"),
    callable<&Object::SetAngle>("engine.Object.SetAngle"),

    callable<&Component::object>("engine.Component.object"),
    callable<&Component::enabled>("engine.Component.enabled"),
    callable<&Component::SetEnabled>("engine.Component.SetEnabled"),
    callable<&RunRoutine>("engine.Component.Run"),
    callable<&Running::Stop>("engine.Running.Stop"),
};

}  // namespace
}  // namespace engine
