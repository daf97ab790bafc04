// The dialogue screen. DialogueMgr::ShowDialog opens it with a line; the table says what follows: another line, answers to
// choose from, or the end.
//
// A line is written letter by letter; the first confirmation shows all of it, the next one goes on. What was said can be
// read again, and the hero's ways looked at, in between.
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
  Ref<TextureWidget> textureTarget, textureVad, textureDiru;  // whom the hero talks to, the hero, the partner
  UIRadar uiRadar;
  Ref<Object> dialogContent;   // has "content/dialogue" and "content/monologue", each with a "Box"
  Ref<Object> logTemplate;     // an entry of what was said
  Ref<Object> dialogContinue;  // behind the last letter, when the dialogue goes on
  Ref<UIDialogOption> dialogOption;
  Ref<Label> characterName;  // on its panel
  RECORD(UIDialog, labelHaoGanDu, textureTarget, textureVad, textureDiru, uiRadar, dialogContent, logTemplate,
         dialogContinue, dialogOption, characterName)

  int dialogTargetCharacter = 0;  // whom the hero talks to; 0: nobody
  std::shared_ptr<DialogInfo> dialogInfo =
      std::make_shared<DialogInfo>();  // without a row until the first line
  bool showLog = false;

  void NewDialog(
      const std::shared_ptr<DialogInfo>& info);  // from outside: takes the place of the line before
  void FinishDialog();
  // Plays what belongs to the line, once; of several names "a|b" one by chance.
  void HandleDialogMovie();
  // What missions gave meanwhile; the player gets it when the dialogue is over. The last one decides about the box.
  void AddRewardItems(const std::vector<std::shared_ptr<ItemData>>& items, bool showRewardBox);

  void Offer();        // a talk or answers have come; in a fight, whoever still strikes lets go first
  void ClickDialog();  // goes on
  void DisplayLog();
  void DisplayRadar();
  void DisplayDialog(bool flag);  // hidden it goes on all the same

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
  void AddLogEntry(const std::string& name, const std::string& text);
  void SetPortrait(const DialogTable* row);
  std::string SetCharacterName(int characterId);

  Ref<PortraitBox> dialogBox;
  Ref<Object> chatWindowp, chatWindow;  // what was said, and its entries
  Ref<ScrollView> scrollView;
  float logHeight = 0;
  bool firstDialog = true, bindHeroAtClose = false, showRewardBox = false;
  bool strikes_ = false;             // since it was offered
  std::function<void()> nextAction;  // of the next confirmation
  std::vector<std::shared_ptr<ItemData>> rewardItems;
  OrderedSet<std::uint32_t> dialogMovieSet;  // lines whose scripts were played
  RoutineSlot line_, next_;
  AxisRepeat steps_{.crossStep = 2};
};

}  // namespace QV
