// The buttons of the test client: the children "Btn_Connect", "Btn_DisConnect", "Btn_PostEvent_NoticeInfo" and
// "Btn_Login" of BtnRoot.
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
  std::string OnButton_Binary_SendMsg();  // returns the body of a sample login; sends nothing
  void CallBack_PoseEvent(const Value& _eventParam);
  void CallBack_Binary_LoginServer(const std::string& _msgData);  // logs an integer, a float and two texts
  // Empty, for scripts that know the server's messages.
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
