// The optional cipher of messages: XOR with a repeating key, which starts over with every packet. Applying it twice
// restores the bytes.
#pragma once

#include <string>

#include "framework/names.h"

namespace QV {

class Encryption {
 public:
  static inline std::string key;                // from Data/network.gdata
  static inline bool _isUseEncryption = false;  // scripts turn it on

  // All three apply the cipher: to whole packets when sending, to the body alone when receiving.
  static std::string NetMsgEncryp(std::string byteMessage);
  static std::string NetMsgDecryp(std::string byteMessage);
  static std::string NetMsgDecrypWithoutCopy(std::string byteMessage);
};

}  // namespace QV
