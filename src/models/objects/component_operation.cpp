/*
 * Keeps an ordered list of shared components and passes the owner's Start, Tick, LateUpdate and
 * OnDestroy calls on to them. Components point back to their owner with a plain pointer, so
 * removed ones are remembered weakly until the owner's destructor can clear that pointer. Deleting
 * a component or clearing the list does not call OnDestroy; Tick and OnDestroy do that themselves.
 */
#include "models/objects/component_operation.h"

namespace Lodra {

// --- BaseComponent

const PerRun BaseComponent::perRun_(msGUID);

BaseComponent::BaseComponent() : mGUID(++msGUID) {}

std::int64_t BaseComponent::GUID() const { return mGUID; }

bool BaseComponent::Enable() const { return mEnable; }

void BaseComponent::SetEnable(bool bEnable) {
  if (bEnable == mEnable) return;
  // Set before the hook runs, so the hook already sees the new state. Setting the same state again
  // calls no hook.
  mEnable = bEnable;
  if (bEnable)
    OnEnabled();
  else
    OnDisabled();
}

void BaseComponent::LateUpdate(std::uint32_t deltime) {}
void BaseComponent::OnDestroy() {}
void BaseComponent::OnDisabled() {}
void BaseComponent::OnEnabled() {}
void BaseComponent::Start() {}
void BaseComponent::Tick(std::uint32_t deltime) {}

// --- ComponentOperation. Components may change the list while they are called: loops hold the current one, and read
// the size each time.

ComponentOperation::ComponentOperation() {}

ComponentOperation::~ComponentOperation() {
  for (const auto& component : mListComponent) NoteRemoved(component);
  // A removed component may still be held elsewhere, or belong to a new owner by now. Owner is
  // cleared just where it still points here.
  for (const auto& held : removed_)
    if (const auto component = held.lock(); component && component->Owner == this) component->Owner = nullptr;
}

void ComponentOperation::NoteRemoved(const std::shared_ptr<BaseComponent>& component) {
  // Forgets components that no longer exist, so the list does not grow with each removal.
  std::erase_if(removed_, [](const auto& held) { return held.expired(); });
  removed_.push_back(component);
}

void ComponentOperation::AddComponent(std::shared_ptr<BaseComponent> comp) {
  comp->Owner = this;
  mListComponent.push_back(std::move(comp));
}

BaseComponent* ComponentOperation::GetComponentByIndex(int i) const {
  return i >= 0 && i < GetComponentCount() ? mListComponent[static_cast<std::size_t>(i)].get() : nullptr;
}

int ComponentOperation::GetComponentCount() const { return static_cast<int>(mListComponent.size()); }

std::shared_ptr<BaseComponent> ComponentOperation::DelComponent(const BaseComponent* com) {
  const auto found = std::find_if(mListComponent.begin(), mListComponent.end(),
                                  [&](const auto& component) { return component.get() == com; });
  return DelComponentByIndex(
      found == mListComponent.end() ? -1 : static_cast<int>(found - mListComponent.begin()));
}

std::shared_ptr<BaseComponent> ComponentOperation::DelComponentByIndex(int i) {
  if (i < 0 || i >= GetComponentCount()) return nullptr;
  const auto at = mListComponent.begin() + i;
  // A copy, not a reference: it keeps the component alive after the erase.
  const auto component = *at;
  mListComponent.erase(at);
  NoteRemoved(component);
  return component;
}

void ComponentOperation::Tick(std::uint32_t deltime) {
  LDObject::Tick(deltime);
  for (std::size_t i = 0; i < mListComponent.size();) {
    const auto component = mListComponent[i];
    if (component->Enable()) component->Tick(deltime);
    // Checked for disabled components too. The index moves on just when the component stays: if B
    // in A, B, C is removed at index 1, C takes index 1 and is ticked next.
    if (!component->LifeOver) {
      ++i;
    } else if (DelComponent(component.get())) {
      component->OnDestroy();
    }
  }
}

void ComponentOperation::LateUpdate(std::uint32_t deltime) {
  LDObject::LateUpdate(deltime);
  for (std::size_t i = 0; i < mListComponent.size(); ++i) {
    const auto component = mListComponent[i];
    if (!component->LifeOver && component->Enable()) component->LateUpdate(deltime);
  }
}

void ComponentOperation::ClearList() {
  for (const auto& component : std::exchange(mListComponent, {})) NoteRemoved(component);
}

void ComponentOperation::OnDestroy() {
  // The size is read anew, so components added by an OnDestroy call are destroyed as well.
  for (std::size_t i = 0; i < mListComponent.size(); ++i) {
    const auto component = mListComponent[i];
    component->OnDestroy();
  }
  ClearList();
}

void ComponentOperation::Start() {
  for (std::size_t i = 0; i < mListComponent.size(); ++i) {
    const auto component = mListComponent[i];
    component->Start();
  }
}

}  // namespace Lodra
