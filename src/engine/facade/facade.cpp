#include "engine/facade/facade.h"

namespace engine {

void Facade::RegisterProxy(std::unique_ptr<Proxy> proxy) {
  const std::string name = proxy->name;
  proxies_[name] = std::move(proxy);
}

void Facade::RegisterMediator(std::shared_ptr<Mediator> mediator) {
  if (!mediators_.emplace(mediator->name, mediator).second) return;
  for (const std::string& name : mediator->ListNotificationInterests()) listeners_[name].push_back(mediator);
  mediator->OnRegister();
}

void Facade::RemoveMediator(std::string_view name) {
  const auto found = mediators_.find(name);
  if (found == mediators_.end()) return;
  for (auto& [notification, mediators] : listeners_) std::erase(mediators, found->second);
  mediators_.erase(found);
}

void Facade::RemoveCommand(std::string_view name) {
  const auto found = commands_.find(name);
  if (found != commands_.end()) commands_.erase(found);
}

void Facade::SendNotification(std::string_view name, Value body, std::string_view kind) {
  const Notification notification{std::string(name), std::move(body), std::string(kind)};
  if (const auto command = commands_.find(name); command != commands_.end())
    command->second()->Execute(notification);

  const auto interested = listeners_.find(name);
  if (interested == listeners_.end()) return;
  const auto now = interested->second;  // a copy: mediators are added and removed during the calls
  for (const auto& mediator : now)
    if (RetrieveMediator(mediator->name) == mediator.get()) mediator->HandleNotification(notification);
}

}  // namespace engine
