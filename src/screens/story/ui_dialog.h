// The dialogue screen. DialogueMgr::ShowDialog opens it with a line; the table says what follows: another line, answers
// to choose from, or the end.
//
// A line is written letter by letter; the first confirmation shows all of it, the next one continues. Meanwhile the
// player can read earlier lines again, and look at the hero's style values.
#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "data/items/items.h"
#include "data/text/word_box.h"
#include "engine/ui/picture.h"
#include "engine/ui/scroll_view.h"
#include "screens/story/ui_dialog_option.h"
#include "story/dialogue/dialogue_mgr.h"
#include "ui/radar/radar.h"
#include "ui/screen/ui_base.h"

namespace QV {

class UIDialog : public UIBase {
 public:
  Ref<Label> labelHaoGanDu;                                   // for developers
  Ref<TextureWidget> textureTarget, textureVad, textureDiru;  // partner in dialogue, hero, his own partner
  UIRadar uiRadar;
  Ref<Object> dialogContent;   // has "content/dialogue" and "content/monologue", each with a "Box"
  Ref<Object> logTemplate;     // pattern of an entry in the log of lines
  Ref<Object> dialogContinue;  // shown behind the last letter when the dialogue continues
  Ref<UIDialogOption> dialogOption;
  Ref<Label> characterName;             // on a panel of its own
  Ref<Object> chatWindowp, chatWindow;  // the log of lines, and the parent of its entries
  Ref<ScrollView> scrollView;           // of the log
  RECORD(UIDialog, labelHaoGanDu, textureTarget, textureVad, textureDiru, uiRadar, dialogContent, logTemplate,
         dialogContinue, dialogOption, characterName, chatWindowp, chatWindow, scrollView)

  int dialogTargetCharacter = 0;  // character the hero talks to; 0: nobody
  // Without a row until the first line.
  std::shared_ptr<DialogInfo> dialogInfo = std::make_shared<DialogInfo>();
  bool showLog = false;

  // True for the character that the hero talks to, and for the one who says the current line.
  bool Involves(int characterId) const;
  void NewDialog(const std::shared_ptr<DialogInfo>& info);  // replaces the current line
  void FinishDialog();
  // Plays the script that belongs to the line, once; of several names "a|b", a random one.
  void HandleDialogMovie();
  // Keeps what missions give during the dialogue; the player gets it at the end. The last call decides about the box.
  void AddRewardItems(const std::vector<std::shared_ptr<ItemData>>& items, bool showRewardBox);

  // Takes no input until pad buttons, and pointers that press the talk, are released, for at most 2 s.
  void WaitForRelease();
  void ClickDialog();  // shows the whole line, or continues
  void DisplayLog();
  void DisplayRadar();
  void DisplayDialog(bool flag);  // a hidden dialogue still runs

  void Init(const Value::List& data) override;
  void CountsAsOpen(bool open) override;
  void OnClosed() override;
  void OnUpdate() override;
  void HandleKeys() override;

 private:
  void InitClicks();
  void AddDialog(const std::shared_ptr<DialogInfo>& info);
  Routine CurrentDialog();
  void InitDialog();
  void LineFinished();
  void NextDialog();
  void GoOnWith(std::uint32_t dialogId);
  Routine AutoDialog();
  Routine ContinueDialog(std::uint32_t dialogId);
  void CheckDialogMission(std::uint32_t dialogId);
  void Confirmed();
  void FitPaper(Object& layout);
  void ShowFace(const DialogTable& row);
  void AddLogEntry(const std::string& name, const std::string& text);
  void SetPortrait(const DialogTable* row);
  std::string SetCharacterName(int characterId);

  Ref<PortraitBox> dialogBox;
  float logHeight = 0;
  bool firstDialog = true, bindHeroAtClose = false, showRewardBox = false;
  bool buttonsHeld_ = false;         // since WaitForRelease
  double releaseAwaited_ = 0;        // real time of WaitForRelease
  std::function<void()> nextAction;  // run by the next confirmation
  std::vector<std::shared_ptr<ItemData>> rewardItems;
  OrderedSet<std::uint32_t> dialogMovieSet;  // lines whose scripts were played
  RoutineSlot line_, next_;
  AxisRepeat steps_{.crossStep = 2};
};

}  // namespace QV
