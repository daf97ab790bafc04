// Bodies of messages, as the protocol-buffers compiler makes their classes. The game has none of its own.
#pragma once

#include <stdexcept>
#include <string>
#include <string_view>

#include "framework/names.h"

namespace QV {

struct NetMessages {
  // Nothing for null. Throws when the message lacks something.
  template <class T>
  static std::string Message_Serializer(const T* message) {
    std::string bytes;
    if (message && !message->SerializeToString(&bytes))
      throw std::runtime_error("The message is incomplete.");
    return bytes;
  }
  // Throws when the bytes are no such message.
  template <class T>
  static T Message_Deserialize(std::string_view bytes) {
    T message;
    if (!message.ParseFromArray(bytes.data(), static_cast<int>(bytes.size())))
      throw std::runtime_error("The bytes are no " + message.GetTypeName());
    return message;
  }
};

}  // namespace QV
