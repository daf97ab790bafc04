/*
 * Applies the cipher for both directions through NetMsgEncryp, and hands messages through
 * unchanged while encryption is off.
 */
#include "net/encryption.h"

#include "engine/core/run.h"

namespace QV {

static const PerRun perRun(Encryption::key, Encryption::_isUseEncryption);

std::string Encryption::NetMsgEncryp(std::string byteMessage) {
  if (!_isUseEncryption) return byteMessage;
  // Without this check the modulus below would divide by zero.
  if (key.empty()) {
    LogOnce("Data/network.gdata has no key: nothing is sent or read.");
    return "";
  }
  // With a key of 3 bytes, byte 4 is combined with key[1].
  for (std::size_t i = 0; i < byteMessage.size(); ++i) byteMessage[i] ^= key[i % key.size()];
  return byteMessage;
}

std::string Encryption::NetMsgDecryp(std::string byteMessage) { return NetMsgEncryp(std::move(byteMessage)); }

std::string Encryption::NetMsgDecrypWithoutCopy(std::string byteMessage) {
  return NetMsgEncryp(std::move(byteMessage));
}

}  // namespace QV
