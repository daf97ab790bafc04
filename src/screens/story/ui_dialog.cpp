/*
 * Runs a dialogue line by line. AddDialog looks up the row of a line and starts the routine that
 * leads to InitDialog, which picks the layout and lets the box write the text. When the box is
 * done, LineFinished offers the answers or calls NextDialog, which stores in nextAction what the
 * next confirmation does. Clicks, keys and the automatic mode spend that action through Confirmed.
 * A script or mission can bring in another line in between, so the steps that go on to a further
 * line first check that dialogInfo is still theirs.
 */
#include "screens/story/ui_dialog.h"

#include "actors/role_character.h"
#include "app/input/input_service.h"
#include "app/input/input_sources.h"
#include "data/characters/partner.h"
#include "data/config/qv_config.h"
#include "data/enums/languages.h"
#include "data/enums/screens.h"
#include "data/enums/story.h"
#include "data/save/save_service.h"
#include "data/tables/table_service.h"
#include "data/text/localization_service.h"
#include "engine/core/log.h"
#include "engine/core/random.h"
#include "engine/core/world.h"
#include "engine/input/input.h"
#include "framework/event_types.h"
#include "framework/helper/text.h"
#include "framework/timer_service.h"
#include "fx/scene_camera_mgr.h"
#include "player/bag/bag_mgr.h"
#include "player/player_service.h"
#include "story/flow/track_mgr.h"
#include "story/host/event_mgr.h"
#include "story/interaction/player_event_listener.h"
#include "story/world/scene_proxy.h"
#include "ui/screen/answers.h"
#include "ui/screen/ui_service.h"
#include "world/map_mgr.h"

namespace QV {

namespace {

constexpr float kFirstLineDelay = 0.5f, kLetterSeconds = 0.045f, kAutoSeconds = 1;
constexpr float kLongestPressSeconds = 2;
constexpr float kScrollSpeed = 900;  // layout units per second
constexpr float kPaperHeight = 250, kPaperY = -370, kNameY = -235;
constexpr int kPaperLines = 3;
constexpr int kLastLine = -1, kShootingGame = -2;  // values of nextOperationType that name no line
const std::string kStyleLesson = "性格教程";

constexpr Answer<UIDialog> kNotificationAnswers[] = {
    {QVEventType::CV_RADAR_REFRESH, [](UIDialog& screen, const Notification&) { screen.uiRadar.Refresh(); }},
    {QVEventType::CV_DIALOG_NEW, Tell<&UIDialog::NewDialog>},
    {QVEventType::CV_DIALOG_DISPLAY, Tell<&UIDialog::DisplayDialog>},
};

}  // namespace

// --- Opening and closing

void UIDialog::Init(const Value::List& data) {
  CurMediator = std::make_shared<Listener<UIDialog, kNotificationAnswers>>("UIDialogMediator", this);
  UIService::Instance()->CloseOfMenu();  // the menu pauses the game, and with it every dialogue
  UIBase::Init(data);
  // The press that opened the talk may still be held, and must not confirm the first line.
  WaitForRelease();
  uiRadar.Init();
  InitClicks();
  chatWindowp->SetActive(false);
  dialogContinue->SetActive(false);
  for (AdapterTip* keys : object().InChildren<AdapterTip>(true)) keys->Init();
  for (const auto& portrait : {textureTarget, textureVad, textureDiru}) portrait->object().SetActive(false);
  // Opened without a line, the screen stays empty until a notification brings one.
  if (const auto info = data.empty() ? nullptr : data[0].As<std::shared_ptr<DialogInfo>>()) NewDialog(info);
  if (!labelHaoGanDu) return;  // there is no such line, and the screen has closed
  labelHaoGanDu->text =
      FormatText("{0}好感度：{1}", {dialogTargetCharacter, sceneProxy->GetHaoGanDu(dialogTargetCharacter)});
  labelHaoGanDu->object().SetActive(QVConfig::showDebug);
}

// The log hangs on two children with the same toggle, so a click on either opens it when closed
// and closes it when open.
void UIDialog::InitClicks() {
  const auto onClick = [this](const char* child, void (UIDialog::*act)()) {
    RigisterButtonObjectEvent(child, [this, act] {
      if (CheckClickEffective()) (this->*act)();
    });
  };
  onClick("mask", &UIDialog::ClickDialog);
  onClick("聊天框/mask", &UIDialog::DisplayLog);
  onClick("history", &UIDialog::DisplayLog);
  onClick("radar/small", &UIDialog::DisplayRadar);
  onClick("radar/big/mask", &UIDialog::DisplayRadar);
}

void UIDialog::CountsAsOpen(bool open) { UIService::IsDialogOpen = open; }

// Also called when something else than the talk has closed the screen.
void UIDialog::OnClosed() {
  UIBase::OnClosed();
  // What was stored for the last line must not run on a closed screen.
  nextAction = nullptr;
  QVConfig::chatSign = false;
  SceneCameraMgr* camera = GameFacade::GetCameraMgr();
  if (bindHeroAtClose && camera && sceneProxy->saveData)
    camera->SetBind(static_cast<int>(sceneProxy->saveData->currentHeroId), nullptr);
  // The list is emptied before anything is given, so a second call can't give the same items
  // again.
  const auto items = std::exchange(rewardItems, {});
  BagMgr* bag = GameFacade::GetBagMgr();
  if (items.empty() || !bag) return;
  // Without a map the game is being left: the items still go into the bag, but no box opens for
  // them.
  const bool leavesGame = !GameFacade::GetMapMgr()->nowMapTrans;
  showRewardBox && !leavesGame ? bag->IncreaseItemsWithBox(items) : bag->IncreaseItemsInBag(items);
}

void UIDialog::AddRewardItems(const std::vector<std::shared_ptr<ItemData>>& items, bool showBox) {
  showRewardBox = showBox;
  rewardItems.insert(rewardItems.end(), items.begin(), items.end());
}

// Closes the screen even if the script has brought in another line, unlike the last action in
// NextDialog, which leaves a new line alone.
void UIDialog::FinishDialog() {
  HandleDialogMovie();
  Close(&object());
}

// --- A line

bool UIDialog::Involves(int characterId) const {
  const int speaker = dialogInfo->dialogTable ? static_cast<int>(dialogInfo->dialogTable->characterId) : 0;
  const int id = QVFw::StoryNumber(characterId);
  return id == QVFw::StoryNumber(dialogTargetCharacter) || id == speaker;
}

void UIDialog::NewDialog(const std::shared_ptr<DialogInfo>& info) {
  PATCHABLE(UIDialog::NewDialog, maybe(info));
  if (!info) return;
  // An action left over from the line before would otherwise answer the first click on this one.
  nextAction = nullptr;
  bindHeroAtClose = info->bindHeroAtClose;
  if (PlayerEventListener::HasCurrentEvent())
    dialogTargetCharacter = PlayerEventListener::GetCurrentEvent()->pe.characterId;
  // A character named in the info wins over that of the running event. With no event and 0 here,
  // the one from the line before stays.
  if (info->dialogCharacter != 0) dialogTargetCharacter = info->dialogCharacter;
  AddDialog(info);
}

// Both ways to a line meet here: NewDialog for lines from outside, ContinueDialog for the next row
// of the same talk. What is left of the line before goes first: its pending routine, the continue
// sign and its answers.
void UIDialog::AddDialog(const std::shared_ptr<DialogInfo>& info) {
  dialogInfo = info;
  info->dialogTable = ConfigDataManager::GetDataById<DialogTable>(info->dialogId);
  next_.Stop();
  dialogContinue->SetActive(false);
  dialogOption->Reset();  // removes the answers to the line before
  const DialogTable* row = info->dialogTable;
  if (!row) {
    LogError("没有对话：" + std::to_string(info->dialogId));
    return Close(&object());
  }
  if (row->characterId != 0) sceneProxy->CheckAndOpenIllustration(static_cast<int>(row->characterId));
  SetPortrait(row);
  // The portrait is already up while the routine may still wait; the text follows from there.
  line_.Run(this, CurrentDialog());
  if (DialogueMgr* words = GameFacade::GetDialogueMgr()) words->PlayDialog(row->dubName);
}

Routine UIDialog::CurrentDialog() {
  // The exchange makes the pause happen once per screen, not before every line.
  if (std::exchange(firstDialog, false)) co_await Seconds{kFirstLineDelay};
  InitDialog();
}

void UIDialog::InitDialog() {
  if (!dialogInfo->dialogTable) return;
  const DialogTable& row = *dialogInfo->dialogTable;
  sceneProxy->ChangeStyle(row.attributeBuff);
  // Used as an index below: type 1 picks the monologue at 1, any other type the dialogue at 0. A
  // monologue shows no name.
  const bool alone = row.dialogType == 1;
  Object* const layouts[] = {dialogContent->Find("content/dialogue"),
                             dialogContent->Find("content/monologue")};
  for (Object* layout : layouts)
    if (layout) layout->SetActive(layout == layouts[alone]);
  Object* used = layouts[alone];
  dialogBox = used ? used->Find<PortraitBox>("Box") : nullptr;
  characterName->object().parent()->SetActive(!alone);
  const std::string name = alone ? "" : SetCharacterName(static_cast<int>(row.characterId));
  std::string text = Say(row.text);
  // For a text of blanks alone the search gives npos, which min cuts to the length, so everything
  // is erased. On the then empty text npos + 1 is 0, which erases nothing more.
  text.erase(0, std::min(text.find_first_not_of(" \t\r\n"), text.size()));
  text.erase(text.find_last_not_of(" \t\r\n") + 1);
  AddLogEntry(name, text);
  // Must come before the text is written, because LineFinished asks whether the line has answers.
  dialogOption->LoadOption(row.id);
  // A row without text counts as read at once, so it can serve just to offer answers or lead on.
  if (!dialogBox || text.empty()) return LineFinished();

  DestroyChildren(dialogBox->object());
  dialogBox->wordInterval = SaveService::Instance()->settingData->autoDialog ? kLetterSeconds : 0;
  dialogBox->finishAction = [this] { LineFinished(); };
  // Has to follow the assignment above, since it may replace finishAction with one that also shows
  // the face.
  ShowFace(row);
  const bool indents = LocalizationService::language != ELauguage::英语;
  dialogBox->Show((indents ? "　　" : "") + text, 0);
  // Measures the letters, so the box must have laid them out first.
  FitPaper(*used);
}

// Shows the speaker's face over his head: "3,1" shows face 3 at once, "3,2" after the line.
void UIDialog::ShowFace(const DialogTable& row) {
  // Anything but two parts with a number in front means no face; so does a speaker who is not on
  // the map.
  const auto face = Split(row.smallExpression, ',');
  const auto kind = face.size() == 2 ? ParseNumber<int>(face[0]) : std::nullopt;
  const auto speaker = static_cast<int>(row.characterId);
  RoleCharacter* role = kind ? GameFacade::GetMapMgr()->FoundRole(speaker) : nullptr;
  if (role && face[1] == "1") role->ShowExpress(static_cast<ECharacterExpress>(*kind));
  // The line can take long to write, and the character may be gone by then; the Ref tells.
  if (role && face[1] == "2")
    dialogBox->finishAction = [this, kind, role = Ref<RoleCharacter>(role)] {
      LineFinished();
      if (role) role->ShowExpress(static_cast<ECharacterExpress>(*kind));
    };
}

// The paper grows upwards with a long text.
void UIDialog::FitPaper(Object& layout) {
  const auto& letters = dialogBox->object().children();
  if (letters.empty() || !dialogBox->boxGrid) return;
  const float line = dialogBox->boxGrid->cellHeight;
  // Three lines fit. With cells 40 high, a last letter at y = -80 gives 80 - 40 * 2 = 0, and one
  // at -160 gives 80 more.
  const float more = std::max(0.0f, -letters.back()->localPosition().y - line * (kPaperLines - 1));
  layout.SetLocalPosition({0, more});
  if (auto* back = layout.Find<Widget>("back")) {
    back->SetHeight(kPaperHeight + more);
    // The layout has risen by the whole amount, so the back rises by half of it while it grows.
    // With 80 more, its centre goes from -370 to -330 and its height from 250 to 330: the bottom
    // edge stays at -495.
    back->object().SetLocalPosition({0, kPaperY - more / 2});
  }
  Object& panel = *characterName->object().parent();
  // The name is no child of the layout and has to be raised separately. Its x comes from
  // SetCharacterName and is kept.
  panel.SetLocalPosition({panel.localPosition().x, kNameY + more});
  // PlaceOptions adds this to the lower end of the view, so the answers stay above the taller
  // paper.
  dialogOption->floor = more;
}

// Called when the whole line can be read.
void UIDialog::LineFinished() {
  if (!dialogInfo->dialogTable) return;
  const DialogTable& row = *dialogInfo->dialogTable;
  sceneProxy->SaveDialog(row.id);
  // HasOptions also counts answers whose conditions fail now, which is why InitOption below can
  // still find none to offer.
  if (!dialogOption->HasOptions()) return NextDialog();
  // A line with answers stores no action that would report it later, so it is reported here.
  CheckDialogMission(row.id);
  // This lesson has to run while the answers are on screen. Later calls for the same line find its
  // script already played.
  if (row.movie.find(kStyleLesson) != std::string::npos) HandleDialogMovie();
  if (!dialogOption->InitOption()) nextAction = [this] { FinishDialog(); };  // no answer is offered now
}

// --- What follows

void UIDialog::NextDialog() {
  if (!dialogInfo->dialogTable) return;
  const DialogTable& row = *dialogInfo->dialogTable;
  if (row.nextOperationType == kShootingGame) {
    nextAction = [this] {
      FinishDialog();
      GameFacade::GetEventMgr()->PlayMovie("事件/射击小游戏");
    };
    return;
  }
  // 0 takes the row with id + 1 and index + 1. A positive number is itself an id, so 305 leads to
  // row 305. Other negative numbers find no row.
  const DialogTable* next =
      row.nextOperationType == 0  ? TableService::Instance()->GetDialogTableByIndex(row.id + 1, row.index + 1)
      : row.nextOperationType > 0 ? ConfigDataManager::GetDataById<DialogTable>(row.nextOperationType)
                                  : nullptr;
  if (next) return GoOnWith(next->id);
  // A next row that can't be found ends the talk like a proper last line, but leaves a message in
  // the log.
  if (row.nextOperationType != kLastLine) LogError("对话没有下一句：" + std::to_string(row.id));
  nextAction = [this, line = dialogInfo] {  // another line may replace this one meanwhile
    HandleDialogMovie();
    CheckDialogMission(line->dialogId);
    if (dialogInfo == line) Close(&object());
  };
}

void UIDialog::GoOnWith(std::uint32_t dialogId) {
  if (dialogBox) {
    dialogContinue->SetPosition(dialogBox->GetLastWordPos() + Vec3{0.08f, 0, 0});
    dialogContinue->SetActive(true);
  }
  nextAction = [this, dialogId, line = dialogInfo] {
    HandleDialogMovie();
    CheckDialogMission(line->dialogId);
    // The script or the mission check may have called NewDialog. Then that line goes on, and this
    // one must not put its successor in its place.
    if (dialogInfo == line) next_.Run(this, ContinueDialog(dialogId));
  };
  if (SaveService::Instance()->settingData->autoDialog) next_.Run(this, AutoDialog());
}

// Shares its slot with ContinueDialog. AddDialog stops the slot, so a late confirmation can't
// reach the next line.
Routine UIDialog::AutoDialog() {
  co_await Seconds{kAutoSeconds};
  Confirmed();
}

// Waits for the scripts that the line began.
Routine UIDialog::ContinueDialog(std::uint32_t dialogId) {
  while (AnyEventRuns()) co_await NextFrame{};
  // Goes to AddDialog and not to NewDialog, so the character talked to and the camera setting of
  // the talk stay as they are.
  auto info = std::make_shared<DialogInfo>();
  info->dialogId = dialogId;
  AddDialog(info);
}

void UIDialog::Confirmed() {
  // The action is taken out before it runs: a second confirmation can't repeat it, and what the
  // action itself stores isn't wiped afterwards.
  if (const auto action = std::exchange(nextAction, nullptr)) action();
}

void UIDialog::ClickDialog() {
  if (!CanBeAnswered()) return;
  // While letters are still being written there is no action, and the click completes the text
  // instead.
  if (nextAction) return Confirmed();
  if (dialogBox) dialogBox->SkipDialog();
}

void UIDialog::CheckDialogMission(std::uint32_t dialogId) {
  TrackMgr* track = GameFacade::GetTrackMgr();
  if (!track) return;  // null at the title
  // Reported under both kinds, because the line doesn't tell which of them a mission waits for.
  for (const auto kind : {EMissionCondition::单NPC对话, EMissionCondition::多NPC对话})
    track->CheckMission(kind, {EDialogType::对话, dialogId});
}

void UIDialog::HandleDialogMovie() {
  const DialogTable* row = dialogInfo->dialogTable;
  // The insertion comes last, so just rows with a script are remembered. It fails for a known id,
  // which lets several paths call this method without playing a script twice.
  if (!row || row->movie.empty() || !dialogMovieSet.insert(row->id)) return;
  const auto names = Split(row->movie, '|');
  const auto script = TrackMgr::ImportEvent(std::string(RandomItem(names)));
  if (!script) return;
  EventMgr* events = GameFacade::GetEventMgr();
  // While this is set, HandleKeys lets OK choose a focused answer but not continue the talk.
  events->IsDialogMovieRun = true;
  SetPortrait(nullptr);
  events->PlayEvent(script);
}

// --- The log of lines, and the hero's style values

void UIDialog::AddLogEntry(const std::string& name, const std::string& text) {
  constexpr float kGap = 20;
  Object* entry = CloneEntry(*logTemplate, chatWindow.get());
  auto* who = entry->Find<Label>("name");
  auto* what = entry->Find<Label>("content");
  if (!who || !what) return;
  who->text = name;
  what->text = text;
  entry->SetLocalPosition({0, -logHeight});
  if (!name.empty()) what->object().SetLocalPosition({what->object().localPosition().x, -who->Size().y});
  // Entries hang from the top downwards. A name 30 high and a text 60 high put the next entry 30 +
  // 60 + 20 = 110 lower; without a name it is 80.
  logHeight += what->Size().y + kGap + (name.empty() ? 0 : who->Size().y);
}

void UIDialog::DisplayLog() {
  // Log and radar exclude each other: each refuses to open while the other one shows.
  if (uiRadar.showFlag) return;
  showLog = !showLog;
  chatWindowp->SetActive(showLog);
  // Opens at the end, where the newest lines are.
  if (showLog) scrollView->ScrollTo({0, 1});
}

void UIDialog::DisplayRadar() {
  if (!showLog) uiRadar.ShowBigRadar();
}

void UIDialog::DisplayDialog(bool flag) { SetScale(object(), flag ? 1 : 0); }

// --- Keys and pads

void UIDialog::WaitForRelease() {
  Ask();
  buttonsHeld_ = true;
  releaseAwaited_ = World::Get().RealTime();
}

void UIDialog::OnUpdate() {
  const auto isHeld = [this](const input::Pointer& pointer) {  // a thumb may rest elsewhere all the while
    const PointerTarget* on = pointers::HeldBy(pointer.id);
    return on && on->object().InParents<UIDialog>() == this;
  };
  // What is held for longer is not a press: perhaps a palm lies on the screen, or something on a pad.
  const bool isPress = World::Get().RealTime() - releaseAwaited_ < kLongestPressSeconds;
  // Once false, it stays false until the next WaitForRelease, so a press that begins later doesn't
  // block the talk.
  buttonsHeld_ = buttonsHeld_ && isPress &&
                 (input::AnyPadButtonHeld() || std::ranges::any_of(input::Pointers(), isHeld));
  if (buttonsHeld_) Ask();
  UIBase::OnUpdate();
}

// The focus can move between answers at once, before they can be chosen.
void UIDialog::HandleKeys() {
  if (TimerService::IsPause) return;
  const bool isRead = CanBeAnswered();
  if (InputService::CheckUIHandleXMouseDown())  // first: the right mouse button also means "back"
    return isRead ? DisplayLog() : void();
  if (isRead && InputService::CheckUIHandleYKeybordRDown()) return DisplayRadar();
  const bool ok = InputService::CheckUIOK(), cancel = InputService::CheckUICancel();
  const bool leaves = QVConfig::handlerActive && (ok || cancel);  // for pads; keys close what they opened
  // An open log takes the input for itself, so that neither the line nor an answer reacts behind
  // it; the radar does the same below.
  if (showLog) {
    const float turn = HandleInput::GetRightStickV();
    if (turn != 0) scrollView->ScrollBy({0, -turn * kScrollSpeed * World::Get().FrameTime()});
    if (leaves) DisplayLog();
    return;
  }
  if (uiRadar.showFlag) {
    if (leaves) DisplayRadar();
    return;
  }
  if (ok) input::Consume();  // the press that closes a talk must not use anything in the room
  const EventMgr* events = GameFacade::GetEventMgr();
  if (ok && dialogOption->HasFocus())
    dialogOption->OptionAction();
  else if (ok && !(events && events->IsDialogMovieRun))
    ClickDialog();
  // OK may just have ended the talk; its answers must not be touched after that.
  if (IsClosed()) return;
  // Cancel never ends a talk by itself. It moves the focus to the closing answer, which still
  // needs OK.
  if (cancel) dialogOption->FocusClosing();
  const float cross = HandleInput::GetCrossY();
  const int step = steps_.Poll(InputService::GetMoveV(), cross);
  if (step == 0) return;
  step < 0 ? dialogOption->NextOption() : dialogOption->LastOption();
  steps_.Wait(cross == 0 ? 1 : 3);
}

}  // namespace QV
