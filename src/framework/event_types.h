// Names of the notifications between the parts of the game, and the types of their bodies.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math/vector.h"
#include "engine/types/foreach.h"
#include "framework/names.h"

namespace QV {

enum class EDiruState : std::int32_t;
enum class EMaskTyple : std::int32_t;
enum class EPlayerId : std::int32_t;
enum class ERoleState : std::int32_t;
enum class ESkillButtonType : std::int32_t;
enum class EUpdateState : std::int32_t;
enum class MotionNormal : std::int32_t;
struct BuffInfo;
struct DialogInfo;
struct ItemData;
struct MsgBoxPara;
struct MurmurInfo;
struct SVector3;
struct TextInfo;
struct UIOperation;

// The name of a notification. `Body` tells what it carries: void() nothing, void(float) a number, void(int, float) a
// list of two. Notify (app/host/game.h) sends it.
template <class Body>
struct Notice : std::string_view {
  operator std::string() const { return std::string(data(), size()); }  // NOLINT
};

// NOTICES((int, float), A, B): constants A and B, whose values are their own names.
#define NOTICES(body, first, ...) \
  static constexpr Notice<void body> first = {#first} FOR_EACH_FIELD(NEXT_NOTICE, __VA_ARGS__)
#define NEXT_NOTICE(name) , name = {#name}

// Why a part of the screen is hidden, such as OverFight::kAiming. Notify sends it as the notification's type, so that the
// body is only the bool.
struct Reason : std::string_view {
  using std::string_view::string_view;
};

// CV_: a state of the game that screens show has changed. UI_: a screen or a part of one opens or closes.
// UPDATE_: the resource update. NET_: the network. CAM_: the framework camera. REDDOT_: badge marks.
struct QVEventType {
  NOTICES((), NET_SEND_NETWORK_NEWS, NET_RECEIVES_NETWORK_NEWS, SHOW_NET_CONNECTION_TIPS,
          HIDE_NET_CONNECTION_TIPS, CAM_ROTATE_BEGIN, CAM_ROTATE_END, SCENE_LOAD_END, NOTIFY_SHOW_BACK_MASK,
          BACK_TO_LOGIN, UI_GAMEOVER_SHOW, UI_MAIN_SHOW, UI_TIMER_SHOW, UI_MINIMAP_CHANGE, UI_MINIMAP_UPDATE,
          UI_MINIMAP_TIMEPERIOD, CV_TOUCH_REFRESH_TYPE, CV_TOUCH_REFRESH_INTERACTIVE, CV_TOUCH_REFRESH_REFIT,
          CV_MISSION_REFRESH, CV_RADAR_REFRESH, CV_ITEM_REFRESH, CV_KE_REFRESH, CV_TIMER_STOP, CV_TIP_ACQUIRE,
          CV_HERO_HP, CV_HERO_REFIT_INIT, CV_HERO_REFIT_REFRESH, CV_VODEZIZ_HP, CV_VODEZIZ_GAS_REFRESH,
          CV_VODEZIZ_KNIFE_REFRESH, CV_SKILL_REFRESH_ALL, CV_TIMESTOP_MAX, CV_TIMESTOP_USE, CV_TIMESTOP_END,
          CV_TIMESTOP_CLOSE, REDDOT_NOTE, REDDOT_NOTICE);
  static constexpr Notice<void()> CV_VODEZIZ_UI_REFRESH{"CV_VODEZIZ_REFRESHUI"};

  NOTICES((bool), CV_GAME_DISPLAY_BATTLE, CV_DIALOG_DISPLAY, CV_TOUCH_ENABLE, CV_TOUCH_DISPLAY_QTECOPY,
          CV_ENEGYCOLLECTION_DISPLAY, CV_TIMESTOP_HITCOUNT, CV_TIMESTOP_HITDISPLAY);
  NOTICES((bool, Reason), UI_GAME_INFO_DISPLAY, UI_MISSION_DISPLAY, UI_MINIMAP_DISPLAY);
  NOTICES((int), CV_BUFF_REFRESH, CV_LEVELUP);
  NOTICES((float), UPDATE_PROGRESS, UPDATE_SRCBYTE, CAM_ZOOMING, CV_KE_ADD, CV_ENEGYCOLLECTION_REFRESH,
          CV_HERO_CD_DODGE, CV_VAD_CD_NAILGUN, CV_VAD_CD_JUJIFULL, CV_VAD_CD_JUJIBULLET, CV_BOSSHP_UPDATE,
          CV_BOSSHPDELAY_UPDATE, CV_BOSSSHIELD_UPDATE, CV_BOSSSHIELD_RETURN);
  NOTICES((std::string), SHOW_FLOAT_TEXT, SEND_MSG_TO_GAME_LOGIC, CV_TIPTEXT_SHOW);
  NOTICES((Vec2), CAM_ROTATE);

  NOTICES((EUpdateState), UPDATE_STATE);
  NOTICES((MotionNormal), CV_GAME_MOTION);
  NOTICES((EDiruState), CV_VODEZIZ_STATE);
  NOTICES((EPlayerId), CV_VODEZIZ_SKILL_DISPLAY);
  NOTICES((ESkillButtonType, ERoleState), CV_SKILL_FOCUS, CV_SKILL_REFRESH_SINGLE);
  NOTICES((bool, EMaskTyple, float), CV_UIMASK);
  NOTICES((int, float), CV_VAD_CD_DOLL);
  NOTICES((SVector3, float), CV_KE_COLLECT);

  NOTICES((std::shared_ptr<BuffInfo>), CV_BOSSBUFF_ADD);
  NOTICES((std::shared_ptr<BuffInfo>, int), CV_BUFF_CREATE);
  NOTICES((std::string, int), CV_BUFF_REMOVE, CV_BUFF_TIMEEXTEND);
  NOTICES((std::string, int, bool), CV_BUFF_ENABLE);
  NOTICES((std::vector<std::shared_ptr<ItemData>>), CV_TIPITEM_ADD, CV_TIPITEM_REMOVE);
  NOTICES((std::shared_ptr<MurmurInfo>, float), CV_MURMUR);
  NOTICES((UIOperation*), UI_CUSTOM_CLOSE, UI_CUSTOM_MOVE);
  NOTICES((MsgBoxPara), SHOW_GLOBAL_TIP);
  static constexpr Notice<void(TextInfo)> CV_GAME_INFOCENTER{"CV_GAME_INFO"};
  static constexpr Notice<void(std::shared_ptr<DialogInfo>)> CV_DIALOG_NEW{"CV_DIALOG_ADDITEM"};
};

// Text constants whose value is their own name.
#define TEXT_CONSTANTS(...) FOR_EACH_FIELD(TEXT_CONSTANT, __VA_ARGS__)
#define TEXT_CONSTANT(name) static constexpr const char* name = #name;

struct QVConst {
  TEXT_CONSTANTS(LAST_LOGIN_SERVER, LAST_FIRST_LOGIN_TIME, ENTER_CREATE_ROLE_STATE,
                 ENTER_MAIN_GAME_CITY_STATE, CLICK_CITY_NPC, NET_NOTIFY_MAIL_LIST, NET_NOTIFY_NEW_MAIL,
                 NET_NOTIFY_DELETE_MAIL, NET_NOTIFY_GET_MAIL_TIEMS, NET_NOTIFY_READ_MAIL)
};

// Message numbers. Camera commands use them to reach the framework camera.
enum LDMsgType : std::int32_t {
  MSG_ONPENCONSOLE = 100,
  MSG_EXITGAME = 101,
  MSG_SERVERTIME = 102,
  MSG_HST_PUSHMOVE = 200,
  MSG_HST_JUMP = 201,
  MSG_HST_PRESSCANCEL = 202,
  MSG_HST_SEL_TM = 203,
  MSG_HST_AUTOSELECT = 204,
  MSG_HST_ASSIST = 205,
  MSG_HST_NEAREST_NPC = 206,
  MSG_HST_SKILLMOVE = 207,
  MSG_HST_CLOSEMENU = 208,
  MSG_HST_TAP = 209,
  MSG_CAST_SKILL = 210,
  MSG_CAM_ROTATE = 300,
  MSG_CAM_ZOOMING = 301,
  MSG_CAM_QUICKRECOVER = 302,
  MSG_CAM_PUSH = 303,
  MSG_CAM_HOME_MOVE = 304,
  MSG_HOME_FURNITURE_SELECT = 400,
  MSG_HOME_FURNITURE_MOVE_STAR = 401,
  MSG_HOME_FURNITURE_MOVING = 402,
  MSG_HOME_FURNITURE_MOVE_END = 403,
};

struct LDMsg {
  std::int32_t id = 0;                                          // an LDMsgType
  std::int32_t param1 = 0, param2 = 0, param3 = 0, param4 = 0;  // fixed-point numbers, 16.16
  std::int32_t subID = 0;
};

}  // namespace QV
