// Connects a screen to notifications: a table names the operation that answers each of them.
//
//   constexpr Answer<UIBoss> kAnswers[] = {{QVEventType::CV_BOSSHP_UPDATE, Tell<&UIBoss::UpdateHP>}, …};
//   CurMediator = std::make_shared<Listener<UIBoss, kAnswers>>("UIBossMediator", this);
#pragma once

#include <string>
#include <vector>

#include "engine/core/log.h"
#include "engine/facade/facade.h"
#include "framework/names.h"

namespace QVFw {

template <class Screen>
struct Answer {
  std::string_view notification;
  void (*call)(Screen& screen, const Notification& told);
};

// The operation gets the notification's body. One with several parameters gets the items of a list.
template <class Part, class... A>
void TellBody(Part& part, void (Part::*operation)(A...), const Value& body) {
  if constexpr (sizeof...(A) == 1) {
    (part.*operation)(body.As<std::remove_cvref_t<A>>()...);
  } else {
    const auto list = sizeof...(A) ? body.As<Value::List>() : Value::List{};
    if (list.size() < sizeof...(A))
      return LogWarning("A notification of the game's screen lacks a part of its body");
    [&]<std::size_t... I>(std::index_sequence<I...>) {
      (part.*operation)(list[I].template As<std::remove_cvref_t<A>>()...);
    }
    (std::index_sequence_for<A...>{});
  }
}
template <auto operation, class Screen>
void Tell(Screen& screen, const Notification& told) {
  TellBody(screen, operation, told.body);
}

template <class Screen, const auto& answers>
class Listener : public Mediator {
 public:
  using Mediator::Mediator;
  std::vector<std::string> ListNotificationInterests() const override {
    std::vector<std::string> names;
    for (const auto& answer : answers) names.emplace_back(answer.notification);
    return names;
  }
  void HandleNotification(const Notification& told) override {
    auto* screen = View<Screen>();
    for (const auto& answer : answers)
      if (screen && told.name == answer.notification) answer.call(*screen, told);
  }
};

}  // namespace QVFw
