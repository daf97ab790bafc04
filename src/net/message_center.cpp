/*
 * Calls listeners directly for posted events, and once a frame for queued ones, game events before
 * network messages.
 */
#include "net/message_center.h"

namespace QV {

Token MessageCenter::AddEventListener(eGameLogicEventType _eventType, Callback_GameLogic_Handle _callback) {
  return _gameLogic_EventList[_eventType].Add(std::move(_callback));
}

void MessageCenter::RemoveEventListener(eGameLogicEventType _eventType, Token _callback) {
  _callback.Remove();
}

void MessageCenter::PostEvent(eGameLogicEventType _eventType, const Value& data) {
  _gameLogic_EventList[_eventType](data);
}

void MessageCenter::OnUpdate() {
  if (!_netMessageDataQueue.empty())
    QVLogger::Log("messagecenter count:" + std::to_string(_netMessageDataQueue.size()));
  // The queue is emptied before the calls, so a listener may add events without disturbing the
  // loop; they wait for the next frame.
  for (const auto& event : std::exchange(_gameLogicDataQueue, {}))
    PostEvent(event._eventType, event._eventData);
  for (const auto& message : std::exchange(_netMessageDataQueue, {})) messageReceived(message);
}

}  // namespace QV
