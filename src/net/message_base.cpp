/*
 * Unpacks a message from a notification and passes it either to the error display or, with error
 * code 0, to the derived command.
 */
#include "net/message_base.h"

#include "app/host/game.h"
#include "framework/event_types.h"
#include "framework/helper/ld_utils.h"

namespace QV {

void MessageBase::Execute(const Notification& notification) {
  if (notification.body.Empty()) throw Misfit(notification.name + " came without a message");
  const auto message = notification.body.Expect<sEvent_NetMessageData>();
  if (message._errorcode != 0)
    NotifyError({message._msgIndex, message._errorcode});
  else
    MsgExcute({message._eventData, message._errorcode, message._msgIndex});
}

void MessageBase::NotifyError(const ErrorMsgInfo& info) {
  // Error code 12 shows text 600012.
  Notify(QVEventType::SHOW_FLOAT_TEXT, LDUtils::getLanguageString(ErrorCodeNUM + info._errorCode));
}

std::string MessageBase::GetByteString(const std::string& bytes) {
  std::string text;
  // As unsigned char, byte 255 prints as 255 even where char is signed.
  for (const unsigned char byte : bytes) text += " " + std::to_string(byte);
  return text;
}

}  // namespace QV
