// Buttons that drive the test client. The children of BtnRoot that it knows: "Btn_Connect", "Btn_DisConnect",
// "Btn_PostEvent_NoticeInfo", "Btn_Login".
#pragma once

#include "engine/core/object.h"
#include "framework/names.h"

namespace QV {

class Client : public Component {
 public:
  Ref<Object> BtnRoot;
  RECORD(Client, BtnRoot)

  void OnButton_Connect();
  void OnButton_DisConnect();
  void OnButton_PostEvent();
  std::string OnButton_Binary_SendMsg();  // what a login could say; sends nothing
  void CallBack_PoseEvent(const Value& _eventParam);
  void CallBack_Binary_LoginServer(const std::string& _msgData);  // logs a number, a fraction and two texts
  // Empty, for scripts that know what a server says.
  void OnButton_Message_SendMsg();
  void CallBack_Message_LoginServer(const std::string& _msgData);
  void CallBack_Update_Location(const std::string& _msgData);

  void OnStart() override;
  void OnEnable() override;
  void OnDisable() override;
  void OnQuit() override;

 private:
  Token listening_;
};

}  // namespace QV
