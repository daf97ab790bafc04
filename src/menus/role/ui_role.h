// The party: its members, their attributes, and their equipment. Two tabs open over it: one fills the chosen slot, the
// other spends the partner's skill points.
#pragma once

#include <unordered_map>

#include "data/characters/player_info.h"
#include "engine/ui/bars.h"
#include "menus/role/ui_item_setting.h"
#include "menus/role/ui_vod_eziz_setting.h"
#include "ui/menu/ui_frame.h"
#include "ui/radar/radar.h"

namespace QV {

NAMED_ENUM(EUIRoleChild, UIItemSetting = 0, UIVodEzizSetting)

class UIRole : public UIFrame {
 public:
  UIItemSetting playerSetting;
  UIVodEzizSetting vodEzizSetting;
  Ref<Object> playerTemplate;  // pattern of a character: "unOpen", "lv", "team", "bgPickOn", "border"
  Ref<Grid> vodEzizGrid, playerGrid;
  Ref<TextureWidget> portrait;
  Ref<Object> animatedPortraitParent;
  Ref<Object> playerDescribe;  // "name" and "exp"
  Ref<Slider> hP;
  Ref<Label> hPNum;
  Ref<Object> attributeTemplate;
  Ref<Grid> leftAttributeGrid;
  Ref<Object> battleBtn;
  Ref<Object> rootTip;           // key hints of the sheet itself
  Ref<Object> itemCellTemplate;  // "icon" and "pickOn"
  Ref<Grid> equipGrid, pocketGrid, ornamentGrid;
  Ref<Label> pocketText;
  UIRadar uiRadar;
  RECORD(UIRole, playerSetting, vodEzizSetting, playerTemplate, vodEzizGrid, playerGrid, portrait,
         animatedPortraitParent, playerDescribe, hP, hPNum, attributeTemplate, leftAttributeGrid, battleBtn,
         rootTip, itemCellTemplate, equipGrid, pocketGrid, ornamentGrid, pocketText, uiRadar)

  Ref<UIInteractivePlayer> nowPlayerInteractive;  // the shown character
  Ref<UIInteractiveEquip> nowEquipInteractive;    // the last chosen slot
  std::shared_ptr<PlayerInfo> nowRoleInfo;        // null for a character without a record in the save
  std::vector<Ref<UIInteractive>> playerInteractiveList, equipedInteractiveList;
  static constexpr int kSheet = -1, kItems = 0, kSkills = 1;
  int nowPanelIndex = kSheet;  // the open tab; kSheet: none
  int nowPlayerIndex = -1;
  std::unordered_map<EPlayerId, Ref<Object>> animatedPortraitDic;
  Ref<Object> nowAnimatedPortrait;
  Ref<UIInteractive> smallRadarInteractive;

  void Init(const Value::List& data) override;
  void Show() override;
  void Close(Object* go) override;  // one step back: closes the tab, the charts, or the screen
  void OnUpdate() override;
  void HandleKeys() override;
  void Trigger(Object* obj) override;
  void PickOn(Object* obj) override;
  void EndPickOn(Object* obj) override;
  void OnClick(Object* obj) override;
  void FocusSprite(Object* obj, bool isFocus, bool pickOn) override;

  void OpenTab(int index);
  void CloseTab();
  void SetRootInteractive(bool focus);
  void InitEquipInfo();  // creates the slots of the shown character
  void SwitchPlayerByOffset(int offset);
  void SwitchPlayerByIndex(int index);
  void SetBattle();  // the shown character replaces the one in play
  void DisplayRadar();

 private:
  UITabChild* Tab(int index);  // null when there is none
  void InitPlayerList();
  bool InitPlayerGridItem(EPlayerId id, Grid& grid, bool isVodEziz, int index);
  void SetPlayerFocus(int index, bool focus);
  void ShowPlayerInfo(EPlayerId id);
  void ShowLife();
  void ShowPortrait(EPlayerId id);
  void ShowAttributes();
  void InitAttributeEntry(const std::string& text);
  UIInteractiveEquip* CreateItem(Grid& grid, EEquipType type, int slotId, std::uint32_t itemId,
                                 EItemType kind);
  void InitRadar();
  void ShowBattleButton(bool shown);
  void ChangeParty(EPlayerId id);
};

}  // namespace QV
