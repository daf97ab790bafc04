/*
 * Wires the buttons of a test panel to the shared SocketManager and MessageCenter. The event
 * button posts a notice that comes back through the listener added in OnEnable and is logged
 * there, so this component logs it only while it is enabled. The sample login and the parser of
 * its answer use ByteStreamBuff and are not bound to a button here.
 */
#include "net/client.h"

#include "data/config/net_config.h"
#include "engine/ui/pointer.h"
#include "net/byte_stream_buff.h"
#include "net/game_const.h"
#include "net/message_center.h"
#include "net/socket_manager.h"

namespace QV {

void Client::OnStart() {
  const auto bind = [this](const char* name, void (Client::*operation)()) {
    Object* button = BtnRoot ? BtnRoot->Find(name) : nullptr;
    // A missing button is logged, and the remaining ones are still bound.
    if (!button) return LogError(std::string("The test client has no button ") + name);
    button->GetOrAdd<PointerTarget>()->On(PointerEvent::Click).Add([this, operation] {
      (this->*operation)();
    });
  };
  bind("Btn_Connect", &Client::OnButton_Connect);
  bind("Btn_DisConnect", &Client::OnButton_DisConnect);
  bind("Btn_PostEvent_NoticeInfo", &Client::OnButton_PostEvent);
  bind("Btn_Login", &Client::OnButton_Message_SendMsg);
}

void Client::OnEnable() {
  // The token is kept because OnDisable needs it to remove this listener, which captures this
  // object.
  listening_ = MessageCenter::Instance()->AddEventListener(
      eGameLogicEventType::NoticeInfo, [this](const Value& parameter) { CallBack_PoseEvent(parameter); });
}

void Client::OnDisable() { listening_.Remove(); }

void Client::OnQuit() { SocketManager::Instance()->Close(); }

void Client::OnButton_Connect() { SocketManager::Instance()->Connect(GameConst::IP, GameConst::Port); }

void Client::OnButton_DisConnect() { SocketManager::Instance()->Close(); }

void Client::OnButton_PostEvent() {
  MessageCenter::Instance()->PostEvent(eGameLogicEventType::NoticeInfo, "GameLogicEvent");
}

std::string Client::OnButton_Binary_SendMsg() {
  const auto config = NetConfig::Import();
  ByteStreamBuff login;
  // The name comes first, then the password; both carry their length, so no separator is needed.
  login.Write_UniCodeString(config->testUserName);
  login.Write_UniCodeString(config->testPassword);
  return login.ToArray();
}

void Client::CallBack_PoseEvent(const Value& _eventParam) { QVLogger::Log(_eventParam.ToText()); }

void Client::CallBack_Binary_LoginServer(const std::string& _msgData) {
  ByteStreamBuff answer(_msgData);
  // The order of the reads is the format: another order would take the bytes of one value for the
  // length of the next.
  QVLogger::Log(std::to_string(answer.Read_Int()));
  QVLogger::Log(Value(answer.Read_Float()).ToText());
  QVLogger::Log(answer.Read_UniCodeString());
  QVLogger::Log(answer.Read_UniCodeString());
  answer.Close();
}

void Client::OnButton_Message_SendMsg() {}
void Client::CallBack_Message_LoginServer(const std::string& _msgData) {}
void Client::CallBack_Update_Location(const std::string& _msgData) {}

}  // namespace QV
