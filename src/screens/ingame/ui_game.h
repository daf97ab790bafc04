// The game's own display over the world. It is open from the first room until the player leaves the game. Its parts are
// components of child objects, each with a file of its own; this class has the chosen weapon, the cooldowns and the
// edges of the screen.
//
// The game sends its changes as notifications. A table in the .cpp names the operation that answers each of them; to
// listen to another one, add a row there.
#pragma once

#include <map>

#include "actors/motion_normal.h"
#include "data/enums/screens.h"
#include "engine/ui/label.h"
#include "engine/ui/layout.h"
#include "engine/ui/picture.h"
#include "ui/hud/over_fight.h"
#include "ui/screen/ui_base.h"

namespace QV {

class UIGameInfo;
class UIGameItem;
class UIGameRole;
class UIGameSkill;
class UIGameStopTime;
class UIGameTouch;

class UIGame : public UIBase {
 public:
  Ref<UIGameStopTime> uiStopTime;  // the gauge of Ke, and time stop
  Ref<UIGameItem> uiItem;          // items in the hero's pockets
  Ref<UIGameTouch> uiTouch;        // touch controls
  Ref<UIGameRole> uiRole;          // health, gauges, buffs
  Ref<UIGameInfo> uiInfo;          // missions and short messages
  Ref<UIGameSkill> uiSkill;        // the partner's skills, while time is stopped

  Ref<Object> BattleParent;  // parent of what only fights need
  Ref<Object> LBBg;          // background in the lower left corner
  Ref<Object> RefitPanel, StatePanel;
  Ref<SpriteWidget> dodgeMask, nailGunMask;  // dark during their cooldowns
  Ref<SpriteWidget> zhiYuanPingPic;          // how full the supply bottle is
  std::vector<Ref<Object>> weaponStyle;      // the bottle, dolls, bullets
  std::vector<Ref<SpriteWidget>> dollArr;    // the shades of the three dolls
  Ref<Object> bulletTemplate;                // pattern of a bullet, with a "shade"
  Ref<Grid> bulletGrid;
  Ref<Label> enegyCollection;
  std::vector<Ref<Widget>> maskTexture;  // by EMaskTyple
  std::vector<Ref<OverFight>> hiddenByScreens;
  RECORD(UIGame, uiStopTime, uiItem, uiTouch, uiRole, uiInfo, uiSkill, BattleParent, LBBg, RefitPanel,
         StatePanel, dodgeMask, nailGunMask, zhiYuanPingPic, weaponStyle, dollArr, bulletTemplate, bulletGrid,
         enegyCollection, maskTexture, hiddenByScreens)

  void DisplayGameInfo(bool flag);  // false while other screens are open
  void RefreshVodEzizUI();          // called when the partner came, or learned to stop time

  // --- For fights only
  bool showBattle = false;  // for scripts; the game asks the parts whether they are shown
  void DisplayBattle(bool flag);
  void DisplayLeftBottomBg(bool flag);

  // --- The glass of Ke is a button for the mouse
  void PressStopTime(Object* go);
  void ReleaseStopTime(Object* go);

  // --- Cooldowns: shades that shrink to nothing in that many seconds
  void StartDodgeCD(float seconds);
  void StartXCD(float seconds);
  void StartYCD(float seconds);  // also for the magazine
  void StartBulletCD(float seconds);
  void DollCD(int dollIndex, float seconds);  // afterwards the doll can be thrown again
  void SetDodgeFill(float fill);
  void SetXFill(float fill);
  void SetYFill(float fill);
  void SetBulletCD(float fill);  // for bullets that were fired

  // --- The chosen weapon
  void RefreshBulletRefit();  // another weapon was chosen
  void InitBulletRefit();     // the same weapon has other contents
  void InitRefitDollInfo(int dolls);
  void InitRefitJuJiInfo(int bullets, int capacity);

  void DisplayEnegyCollection(bool flag);
  void RefreshEnegyCollection(float energy);
  void PlayNormalMotion(MotionNormal motion);

  // --- The edges of the screen
  std::map<EMaskTyple, float> maskInfoDic;  // pulses per second, for the effects that pulse
  void MaskMgr(bool show, EMaskTyple kind, float speed);
  void ShowMask(EMaskTyple kind, bool show);  // without a pulse

  void Init(const Value::List& data) override;
  void InitMobile() override;
  void FocusSprite(Object* obj, bool isFocus, bool pickOn) override;
  void OnClosed() override;

 private:
  Routine MaskEffect(EMaskTyple kind);

  RoutineSlot dodgeCD, xCD, yCD, bulletCD;
};

}  // namespace QV
