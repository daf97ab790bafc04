// Three base classes for services with a single instance:
//
//   class TimerService : public SingletonComponent<TimerService>   a component, found or created on first use
//   class TaskSystem : public SingletonNewFirst<TaskSystem>        created by its owner; using it earlier is an error
//   class TextureService : public Singleton<TextureService>        a plain object, created on first use
#pragma once

#include <atomic>
#include <memory>
#include <stdexcept>

#include "engine/core/patch.h"
#include "engine/core/run.h"
#include "engine/core/world.h"
#include "framework/logger.h"

namespace QV {

// The build instantiates this template once for each service (tools/expose.cpp). Add an `extern template` after the
// service's class, so that the sources that use it need not do the same.
template <class T>
class SingletonComponent : public Component {
 public:
  // Never null. While the game quits, returns the last instance until it is deleted.
  static T* Instance();
  // Makes sure that there is an instance and keeps it across scenes: the only one in the scene, or else a new
  // one. When the scene has several, all of them are destroyed first.
  static void CreateInstance();
  static void ReleaseInstance();

  // Overrides need not call this: Instance also searches the scene.
  void OnCreate() override;
  // Resets sInstance even when another instance is destroyed: the next call of Instance finds the one that is left.
  void OnDestroy() override;

  ~SingletonComponent() override;

 private:
  static inline T* sInstance = nullptr;
};

template <class T>
T* SingletonComponent<T>::Instance() {
  PATCHABLE_STATIC(SingletonComponent::Instance);
  CreateInstance();
  return sInstance;
}

template <class T>
void SingletonComponent<T>::CreateInstance() {
  PATCHABLE_STATIC(SingletonComponent::CreateInstance);
  if (sInstance && (sInstance->Alive() || World::Get().quitting())) return;
  const std::string fullName = typeName<T>();
  const std::string name = fullName.substr(fullName.rfind('.') + 1);
  auto found = World::Get().All<T>();
  if (found.size() > 1)
    for (T* one : std::exchange(found, {})) Destroy(&one->object());
  sInstance = found.empty() ? NewObject(name)->template Add<T>() : found.front();
  sInstance->object().name = name;
  sInstance->object().KeepAcrossScenes();
}

template <class T>
void SingletonComponent<T>::ReleaseInstance() {
  PATCHABLE_STATIC(SingletonComponent::ReleaseInstance);
  if (sInstance) Destroy(&std::exchange(sInstance, nullptr)->object());
}

template <class T>
void SingletonComponent<T>::OnCreate() {
  PATCHABLE(SingletonComponent::OnCreate);
  if (!sInstance || !sInstance->Alive()) sInstance = static_cast<T*>(this);
}

template <class T>
void SingletonComponent<T>::OnDestroy() {
  PATCHABLE(SingletonComponent::OnDestroy);
  if (!World::Get().quitting()) sInstance = nullptr;
}

template <class T>
SingletonComponent<T>::~SingletonComponent() {
  if (sInstance == this) sInstance = nullptr;
}

template <class T>
class SingletonNewFirst {
 public:
  SingletonNewFirst() : self_(static_cast<T*>(this)) { sInstance = self_; }  // the last one made counts
  SingletonNewFirst(const SingletonNewFirst&) = delete;
  virtual ~SingletonNewFirst() {
    T* self = self_;
    sInstance.compare_exchange_strong(self, nullptr);
  }

  static T* Get() {
    PATCHABLE_STATIC(SingletonNewFirst::Get);
    T* instance = sInstance;
    if (instance) return instance;
    constexpr const char* kMessage = "sInstance = null,class must new first";
    QVLogger::LogError(kMessage);
    throw std::runtime_error(kMessage);
  }
  static bool haveInstance() {
    PATCHABLE_STATIC(SingletonNewFirst::haveInstance);
    return sInstance != nullptr;
  }

 private:
  T* const self_;
  static inline std::atomic<T*> sInstance = nullptr;  // other threads read it, too
};

template <class T>
class Singleton {
 public:
  static T* Instance() {
    PATCHABLE_STATIC(Singleton::Instance);
    CreateInstance();
    return sInstance.get();
  }
  static void CreateInstance() {
    PATCHABLE_STATIC(Singleton::CreateInstance);
    [[maybe_unused]] static const PerRun perRun(sInstance);
    if (!sInstance) sInstance = std::make_shared<T>();
  }
  static void ReleaseInstance() {
    PATCHABLE_STATIC(Singleton::ReleaseInstance);
    sInstance = nullptr;
  }

 private:
  static inline std::shared_ptr<T> sInstance;
};

}  // namespace QV

namespace Lodra {
using QV::Singleton;
using QV::SingletonComponent;
using QV::SingletonNewFirst;
}  // namespace Lodra
