// A scene object: a name, a place, ordered children, and components that define its behaviour.
#pragma once

#include <concepts>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/component.h"
#include "engine/math/vector.h"

namespace engine {

class Object final : public Entity {
 public:
  RECORD(Object, name, tag, layer)

  std::string name;
  std::string tag = "Untagged";
  int layer = 0;

  // --- Activity
  bool activeSelf() const { return activeSelf_; }
  bool active() const { return active_; }  // itself and every ancestor
  void SetActive(bool active);

  // --- Place. Rotations of 2D objects are about z.
  Vec3 localPosition() const { return localPosition_; }
  Quat localRotation() const { return localRotation_; }
  Vec3 localScale() const { return localScale_; }
  void SetLocalPosition(Vec3 position);
  void SetLocalRotation(const Quat& rotation);
  void SetLocalScale(Vec3 scale);

  Vec3 position() const { return LocalToWorld().Translation(); }
  Quat rotation() const;
  Vec3 scale() const;   // its own multiplied by those of its ancestors
  float angle() const;  // about z, degrees
  void SetPosition(Vec3 position);
  void SetRotation(const Quat& rotation);
  void SetAngle(float degrees) { SetRotation(Quat::AboutZ(degrees)); }

  const Mat4& LocalToWorld() const;
  Vec3 ToWorld(Vec3 local) const { return LocalToWorld().Point(local); }
  Vec3 ToLocal(Vec3 world) const { return LocalToWorld().Inverse().Point(world); }
  Vec3 right() const { return rotation() * Vec3{1, 0, 0}; }
  Vec3 up() const { return rotation() * Vec3{0, 1, 0}; }
  Vec3 forward() const { return rotation() * Vec3{0, 0, 1}; }

  // --- Family. A destroyed object leaves its parent's children at once.
  Object* parent() const { return parent_; }
  const std::vector<Object*>& children() const { return children_; }
  void SetParent(Object* parent, bool keepWorldPlace = true);

  // A direct child by name, or by a path "a/b/c"; inactive ones too. Null when there is none.
  Object* Child(std::string_view path) const;
  // Child(path), else the first such match depth-first among the descendants.
  Object* Find(std::string_view path) const;
  // A component of the object that Find(path) returns: Find<Label>("title").
  template <class T>
  T* Find(std::string_view path) const {
    const Object* found = Find(path);
    return found ? found->Get<T>() : nullptr;
  }

  // --- Components. A search for a base class also finds derived classes.
  template <std::derived_from<Component> T>
  T* Add() {
    return static_cast<T*>(Attach(detail::newComponent<T>()));
  }
  Component* Add(const RecordType& type);  // null, and logged, when no component can be made

  template <class T>
  T* Get() const {
    for (const auto& c : components_)
      if (c->Alive() || !Alive())  // a destroyed object's own methods still find its components
        if (T* found = c->template As<T>()) return found;
    return nullptr;
  }
  template <class T>
  T* GetOrAdd() {
    T* found = Get<T>();
    return found ? found : Add<T>();
  }
  // On this object or the nearest ancestor that has one.
  template <class T>
  T* InParents() const {
    for (const Object* o = this; o; o = o->parent_)
      if (T* found = o->Get<T>()) return found;
    return nullptr;
  }
  // On this object and all below it, parents first, in sibling order.
  template <class T>
  std::vector<T*> InChildren(bool includeInactive = false) const {
    std::vector<T*> found;
    Collect(found, includeInactive);
    return found;
  }
  template <class T>
  T* FirstInChildren(bool includeInactive = false) const {
    const auto found = InChildren<T>(includeInactive);
    return found.empty() ? nullptr : found.front();
  }
  std::vector<Component*> components() const;

  // Calls `call` for every component, disabled ones too; an error is logged, and the next component follows.
  // With `only`, skips components that do not override that callback.
  void Tell(const std::function<void(Component&)>& call, detail::Callback only = {});
  bool HasCallback(detail::Callback callback) const;  // true when a component of this object overrides it
  // Calls the named operation of every component of this object (Send) or of this and all active objects
  // below (Broadcast).
  void Send(std::string_view message, const Value& argument);
  void Broadcast(std::string_view message, const Value& argument);

  // Keeps this object and everything below it when the scene changes. Only for objects without a parent.
  void KeepAcrossScenes() { persistent_ = true; }
  bool persistent() const { return persistent_; }

 private:
  friend class World;
  friend class Component;
  Object();
  ~Object() override;
  friend struct std::default_delete<Object>;

  Component* Attach(Component* component);
  template <class T>
  void Collect(std::vector<T*>& found, bool includeInactive) const {
    if (!includeInactive && !active_) return;
    for (const auto& c : components_)
      if (c->Alive())
        if (T* match = c->template As<T>()) found.push_back(match);
    for (const Object* child : children_) child->Collect(found, includeInactive);
  }
  void Moved();
  void Link(Object* parent);
  void Unlink();
  void RefreshActivity();  // after a change of the active flag or of the parent
  void MarkActivity(bool active, std::vector<Ref<Component>>& changed);
  void Refresh(Component& component);  // calls OnEnable or OnDisable if it starts or stops running
  void MarkDying(std::vector<Component*>& running);

  Vec3 localPosition_;
  Quat localRotation_;
  Vec3 localScale_{1, 1, 1};
  mutable Mat4 world_;
  mutable bool worldValid_ = false;

  bool activeSelf_ = true;
  bool active_ = false;
  bool persistent_ = false;
  Object* parent_ = nullptr;
  std::vector<Object*> children_;
  std::vector<std::unique_ptr<Component>> components_;
};

}  // namespace engine
