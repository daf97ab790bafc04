// How the parts of the game reach one another without knowing one another: shared data by name (proxies),
// and named notifications, heard by screens (mediators) and by commands.
//
//   struct BossMediator : Mediator {
//     explicit BossMediator(Boss* view) : Mediator("BossMediator", view) {}
//     std::vector<std::string> ListNotificationInterests() const override { return {"BOSS_HP"}; }
//     void HandleNotification(const Notification& n) override { View<Boss>()->ShowHp(n.body.As<float>()); }
//   };
//   facade.RegisterMediator(std::make_shared<BossMediator>(boss));
//   facade.SendNotification("BOSS_HP", 0.5f);
//
// Main thread only.
#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/value.h"

namespace engine {

// A body is one value, or a Value::List of several.
struct Notification {
  std::string name;
  Value body;
  std::string kind;  // optional subtype; usually empty
  RECORD(Notification, name, body, AS(kind, "type"))
};

// Holds data that several parts of the game share.
class Proxy : public Lent {
 public:
  explicit Proxy(std::string name) : name(std::move(name)) {}
  virtual ~Proxy() = default;
  const std::string name;
};

// Hears notifications on behalf of a view.
class Mediator : public Lent {
 public:
  explicit Mediator(std::string name = "Mediator", Component* view = nullptr)
      : name(std::move(name)), view_(view) {}
  virtual ~Mediator() = default;
  const std::string name;

  virtual std::vector<std::string> ListNotificationInterests() const { return {}; }  // asked at registration
  virtual void HandleNotification(const Notification&) {}
  virtual void OnRegister() {}

  // Null when the view is gone or of another class.
  template <class T = Component>
  T* View() const {
    return dynamic_cast<T*>(view_.get());
  }

 private:
  Ref<Component> view_;
};

// Runs when its notification is sent. Each notification creates a new command.
class Command : public Lent {
 public:
  virtual ~Command() = default;
  virtual void Execute(const Notification&) = 0;
};

class Facade {
 public:
  Facade() = default;
  Facade(const Facade&) = delete;
  virtual ~Facade() = default;

  // Replaces a proxy of the same name.
  void RegisterProxy(std::unique_ptr<Proxy> proxy);
  // Returns null when there is no proxy of that name and class.
  template <class T = Proxy>
  T* RetrieveProxy(std::string_view name) const {
    const auto found = proxies_.find(name);
    return found == proxies_.end() ? nullptr : dynamic_cast<T*>(found->second.get());
  }

  // Does nothing when a mediator of the same name is registered.
  void RegisterMediator(std::shared_ptr<Mediator> mediator);
  void RemoveMediator(std::string_view name);
  template <class T = Mediator>
  T* RetrieveMediator(std::string_view name) const {
    const auto found = mediators_.find(name);
    return found == mediators_.end() ? nullptr : dynamic_cast<T*>(found->second.get());
  }

  // Binds a command to a notification. Registering another command for the name replaces it.
  template <std::derived_from<Command> T>
  void RegisterCommand(std::string_view name) {
    commands_[std::string(name)] = []() -> std::unique_ptr<Command> { return std::make_unique<T>(); };
  }
  void RemoveCommand(std::string_view name);
  bool HasCommand(std::string_view name) const { return commands_.contains(name); }

  // Runs the command of that name, then calls the interested mediators in the order they registered.
  // Mediators removed meanwhile are skipped; mediators added meanwhile hear only later notifications.
  void SendNotification(std::string_view name, Value body = {}, std::string_view kind = {});

 private:
  template <class T>
  using ByName = std::map<std::string, T, std::less<>>;

  ByName<std::unique_ptr<Proxy>> proxies_;
  ByName<std::shared_ptr<Mediator>> mediators_;
  ByName<std::vector<std::shared_ptr<Mediator>>> listeners_;
  ByName<std::unique_ptr<Command> (*)()> commands_;
};

}  // namespace engine
