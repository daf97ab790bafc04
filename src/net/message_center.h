// Delivers the test client's messages on the main thread, and a few events that any code may post.
#pragma once

#include <deque>

#include "framework/singleton.h"
#include "net/packets.h"

namespace QV {

NAMED_ENUM(eGameLogicEventType, NoticeInfo = 0)

struct sEvent_GameLogicData {
  eGameLogicEventType _eventType = eGameLogicEventType::NoticeInfo;
  Value _eventData;
};

class MessageCenter : public SingletonComponent<MessageCenter> {
 public:
  RECORD(MessageCenter)
  using Callback_GameLogic_Handle = std::function<void(const Value& _data)>;

  Event<const sEvent_NetMessageData&> messageReceived;

  Token AddEventListener(eGameLogicEventType _eventType, Callback_GameLogic_Handle _callback);
  void RemoveEventListener(eGameLogicEventType _eventType, Token _callback);
  void PostEvent(eGameLogicEventType _eventType, const Value& data);  // calls the listeners at once

  void OnUpdate() override;

  std::deque<sEvent_NetMessageData> _netMessageDataQueue;  // both are emptied every frame
  std::deque<sEvent_GameLogicData> _gameLogicDataQueue;

 private:
  std::map<eGameLogicEventType, Event<const Value&>> _gameLogic_EventList;
};
extern template class SingletonComponent<MessageCenter>;

}  // namespace QV
