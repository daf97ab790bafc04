// The cipher that a server may ask for: each byte is mixed with one of the key, which begins anew with every packet.
// Doing it twice gives the bytes back.
#pragma once

#include <string>

#include "framework/names.h"

namespace QV {

class Encryption {
 public:
  static inline std::string key;                // from Data/network.gdata
  static inline bool _isUseEncryption = false;  // scripts turn it on

  // All three do the same: to a whole packet that is sent, and to the body of a received one.
  static std::string NetMsgEncryp(std::string byteMessage);
  static std::string NetMsgDecryp(std::string byteMessage);
  static std::string NetMsgDecrypWithoutCopy(std::string byteMessage);
};

}  // namespace QV
