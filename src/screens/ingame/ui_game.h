// What the player sees of his game beside its world. It stays open from the first room until he leaves the game; its
// parts stand on its children, each in a file of its own. Here are the weapon that he chose, what has to cool down, and
// the edges of the screen.
//
// Nobody calls it: the game tells of its changes by notifications, and a table in the .cpp says which operation answers
// each of them. What a new part wants to hear is a row there.
#pragma once

#include <map>

#include "actors/motion_normal.h"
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

// What colours the edges of the screen.
NAMED_ENUM(EMaskTyple, 受伤 = 0, 时停, 超时停, Length)

class UIGame : public UIBase {
 public:
  Ref<UIGameStopTime> uiStopTime;  // Ke, and what it stops
  Ref<UIGameItem> uiItem;          // what the pockets hold
  Ref<UIGameTouch> uiTouch;        // buttons for fingers
  Ref<UIGameRole> uiRole;          // health, gauges, buffs
  Ref<UIGameInfo> uiInfo;          // missions and short messages
  Ref<UIGameSkill> uiSkill;        // the partner's, while time is stopped

  Ref<Object> BattleParent;  // of what only fights need
  Ref<Object> LBBg;          // the ground in the lower left corner
  Ref<Object> RefitPanel, StatePanel;
  Ref<SpriteWidget> dodgeMask, nailGunMask;  // dark as long as they cool down
  Ref<SpriteWidget> zhiYuanPingPic;          // how full the supply bottle is
  std::vector<Ref<Object>> weaponStyle;      // the bottle, dolls, bullets
  std::vector<Ref<SpriteWidget>> dollArr;    // the shades of the three dolls
  Ref<Object> bulletTemplate;                // with a "shade"
  Ref<Grid> bulletGrid;
  Ref<Label> enegyCollection;
  std::vector<Ref<Widget>> maskTexture;  // by EMaskTyple
  std::vector<Ref<OverFight>> hiddenByScreens;
  RECORD(UIGame, uiStopTime, uiItem, uiTouch, uiRole, uiInfo, uiSkill, BattleParent, LBBg, RefitPanel,
         StatePanel, dodgeMask, nailGunMask, zhiYuanPingPic, weaponStyle, dollArr, bulletTemplate, bulletGrid,
         enegyCollection, maskTexture, hiddenByScreens)

  void DisplayGameInfo(bool flag);  // false while other screens are open
  void RefreshVodEzizUI();          // the partner came, or learned to stop time

  // --- What belongs to fights alone
  bool showBattle = false;
  void DisplayBattle(bool flag);
  void DisplayLeftBottomBg(bool flag);

  // --- The glass of Ke is a button for the mouse
  void PressStopTime(Object* go);
  void ReleaseStopTime(Object* go);

  // --- What cools down: shades that shrink to nothing in so many seconds
  void StartDodgeCD(float seconds);
  void StartXCD(float seconds);
  void StartYCD(float seconds);  // the magazine, too
  void StartBulletCD(float seconds);
  void DollCD(int dollIndex, float seconds);  // then it can be thrown again
  void SetDodgeFill(float fill);
  void SetXFill(float fill);
  void SetYFill(float fill);
  void SetBulletCD(float fill);  // of the bullets that were fired

  // --- The weapon that he chose
  void RefreshBulletRefit();  // another one
  void InitBulletRefit();     // the same, with other contents
  void InitRefitDollInfo(int dolls);
  void InitRefitJuJiInfo(int bullets, int capacity);

  void DisplayEnegyCollection(bool flag);
  void RefreshEnegyCollection(float energy);
  void PlayNormalMotion(MotionNormal motion);

  // --- The edges of the screen
  std::map<EMaskTyple, float> maskInfoDic;  // pulses a second, of those that pulse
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
