// Base of the commands that handle a server's messages: register one under a name, and send that notification with the
// message as its body.
#pragma once

#include "engine/facade/facade.h"
#include "net/packets.h"

namespace QV {

struct MessageData {
  std::string _eventData;
  std::uint16_t _errorCode = 0;
  std::uint64_t _msgIndex = 0;
};

struct ErrorMsgInfo {
  std::uint64_t _msgIndex = 0;
  std::uint16_t _errorCode = 0;
};

class MessageBase : public Command {
 public:
  static constexpr std::uint32_t ErrorCodeNUM = 600000;  // text id of error code 0

  void Execute(const Notification& notification) override;     // throws when the body is not a message
  virtual int MsgExcute(const MessageData& msgData) = 0;       // for messages without an error
  virtual void NotifyError(const ErrorMsgInfo& info);          // shows the error to the player
  static std::string GetByteString(const std::string& bytes);  // " 1 2 255"
};

}  // namespace QV
