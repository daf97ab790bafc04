// Components of framework objects, and the objects that own them:
//
//   auto* animation = owner.AddComponent<LDEntityAnimationComponent>();
//   ComponentOperation::EnableComponent<LDModel>(owner, true);   // made when there is none
//
// The framework calls their Start, Tick and the rest; the engine does not know them.
#pragma once

#include <concepts>
#include <memory>
#include <vector>

#include "models/objects/ld_object.h"

namespace Lodra {

class BaseComponent : public ComponentOwner {
 public:
  BaseComponent();

  bool LifeOver = false;            // its owner's next tick lets it go and calls OnDestroy
  ComponentOwner* Owner = nullptr;  // null until it is added, and when he is gone

  std::int64_t GUID() const;  // the first component has 1, whatever ids objects have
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

// A class stands for the classes derived from it, too.
class ComponentOperation : public LDObject {
 public:
  ComponentOperation();
  ~ComponentOperation() override;

  // The first one, or a new one.
  template <std::derived_from<BaseComponent> T>
  static T* Add(ComponentOperation& obj) {
    T* found = obj.GetComponent<T>();
    return found ? found : obj.AddComponent<T>();
  }
  // A new one in any case.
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

  // Takes it out without ending it: it lives on as long as the answer is held. Null when it is not there.
  std::shared_ptr<BaseComponent> DelComponent(const BaseComponent* com);
  std::shared_ptr<BaseComponent> DelComponentByIndex(int i);

  // Enabling makes one when there is none.
  template <std::derived_from<BaseComponent> T>
  static void EnableComponent(ComponentOperation& obj, bool bEnable) {
    if (T* component = bEnable ? Add<T>(obj) : obj.GetComponent<T>()) component->SetEnable(bEnable);
  }
  template <std::derived_from<BaseComponent> T>
  void EnableComponent(bool bEnable) {
    EnableComponent<T>(*this, bEnable);
  }

  // Components may add others, and end themselves, meanwhile.
  void Tick(std::uint32_t deltime) override;
  void LateUpdate(std::uint32_t deltime) override;

  virtual void ClearList();  // without a word to them
  virtual void OnDestroy();  // ends every component
  virtual void Start();

 protected:
  std::vector<std::shared_ptr<BaseComponent>> mListComponent;  // in the order in which they were added

 private:
  void LetGo(const std::shared_ptr<BaseComponent>& component);
  std::vector<std::weak_ptr<BaseComponent>> letGo_;  // they name their last owner for as long as he is there
};

}  // namespace Lodra
