// Components of framework objects, and the objects that own them:
//
//   auto* animation = owner.AddComponent<LDEntityAnimationComponent>();
//   ComponentOperation::EnableComponent<LDModel>(owner, true);   // adds one when there is none
//
// These are not the components of the engine: their owner calls Start, Tick and the rest.
#pragma once

#include <concepts>
#include <memory>
#include <vector>

#include "models/objects/ld_object.h"

namespace Lodra {

class BaseComponent : public ComponentOwner {
 public:
  BaseComponent();

  // When true, the owner's next tick removes the component and calls OnDestroy.
  bool LifeOver = false;
  ComponentOwner* Owner = nullptr;  // null until it is added, and after the owner is destroyed

  std::int64_t GUID() const;  // the first component has 1; ids of objects are separate
  bool Enable() const;
  void SetEnable(bool bEnable);  // a disabled one is not ticked

  virtual void LateUpdate(std::uint32_t deltime);
  virtual void OnDestroy();
  virtual void OnDisabled();
  virtual void OnEnabled();
  virtual void Start();
  virtual void Tick(std::uint32_t deltime);

 private:
  bool mEnable = true;
  const std::int64_t mGUID;
  static inline std::int64_t msGUID = 0;
  static const PerRun perRun_;
};

// The templates also find components of derived classes.
class ComponentOperation : public LDObject {
 public:
  ComponentOperation();
  ~ComponentOperation() override;

  // Returns the first component of that class, or a new one.
  template <std::derived_from<BaseComponent> T>
  static T* Add(ComponentOperation& obj) {
    T* found = obj.GetComponent<T>();
    return found ? found : obj.AddComponent<T>();
  }
  // Always adds a new component.
  template <std::derived_from<BaseComponent> T>
  T* AddComponent() {
    const auto made = std::make_shared<T>();
    AddComponent(made);
    return made.get();
  }
  void AddComponent(std::shared_ptr<BaseComponent> comp);

  template <class T>
  T* GetComponent() const {
    for (const auto& component : mListComponent)
      if (T* found = dynamic_cast<T*>(component.get())) return found;
    return nullptr;
  }
  template <class T>
  std::vector<T*> GetComponents() const {
    std::vector<T*> all;
    for (const auto& component : mListComponent)
      if (T* found = dynamic_cast<T*>(component.get())) all.push_back(found);
    return all;
  }
  BaseComponent* GetComponentByIndex(int i) const;  // null when there is none
  int GetComponentCount() const;

  // Removes a component without calling OnDestroy, and returns it; null when it is missing.
  std::shared_ptr<BaseComponent> DelComponent(const BaseComponent* com);
  std::shared_ptr<BaseComponent> DelComponentByIndex(int i);

  // Enabling adds a component when there is none.
  template <std::derived_from<BaseComponent> T>
  static void EnableComponent(ComponentOperation& obj, bool bEnable) {
    if (T* component = bEnable ? Add<T>(obj) : obj.GetComponent<T>()) component->SetEnable(bEnable);
  }
  template <std::derived_from<BaseComponent> T>
  void EnableComponent(bool bEnable) {
    EnableComponent<T>(*this, bEnable);
  }

  // Meanwhile, components may add others and set their own LifeOver.
  void Tick(std::uint32_t deltime) override;
  void LateUpdate(std::uint32_t deltime) override;

  virtual void ClearList();  // removes all components without calling OnDestroy
  virtual void OnDestroy();  // calls OnDestroy of all components, and removes them
  virtual void Start();

 protected:
  std::vector<std::shared_ptr<BaseComponent>> mListComponent;  // in the order in which they were added

 private:
  void NoteRemoved(const std::shared_ptr<BaseComponent>& component);
  // Removed components. Their Owner is cleared when this object is destroyed.
  std::vector<std::weak_ptr<BaseComponent>> removed_;
};

}  // namespace Lodra
