/*
 * Offers the answers to a line and carries out the chosen one. LoadOption gathers the rows that
 * belong to a line; InitOption drops those that can't be offered now, orders the rest, builds an
 * entry for each and fits them into the free height. The methods share optionList: focus and
 * clicks use indices into it, and its entries are the objects under optionGo, so Reset gives up
 * both together. A choice ends in ChooseOption, which shows other answers, starts a line, or
 * finishes the dialogue, if need be after opening another screen.
 */
#include "screens/story/ui_dialog_option.h"

#include <algorithm>

#include "app/resources/atlas_service.h"
#include "data/config/qv_config.h"
#include "data/enums/screens.h"
#include "data/enums/story.h"
#include "data/tables/config_data.h"
#include "engine/core/world.h"
#include "engine/ui/layout.h"
#include "engine/ui/picture.h"
#include "engine/ui/pointer.h"
#include "engine/ui/screen_root.h"
#include "framework/helper/text.h"
#include "player/bag/bag_mgr.h"
#include "screens/story/ui_dialog.h"
#include "story/flow/track_mgr.h"
#include "story/world/scene_proxy.h"
#include "ui/screen/ui_service.h"

namespace QV {

namespace {

constexpr int kItemOrFavour = 7, kMoney = 8;  // smaller numbers are the hero's style values

// Gives at least three numbers, so callers can read the first three unchecked. Missing or
// unreadable parts are 0: "7,120" becomes 7, 120, 0.
std::vector<int> Numbers(std::string_view text) {
  std::vector<int> numbers;
  for (const std::string_view part : Split(text, ',')) numbers.push_back(ParseNumber<int>(part).value_or(0));
  numbers.resize(std::max<std::size_t>(numbers.size(), 3));
  return numbers;
}

EAttributeType StyleValue(int number) { return static_cast<EAttributeType>(number); }

constexpr Color kChosenColor{0.296f, 0.519f, 0.859f, 1};
constexpr Color kGainColor{0.384f, 0.882f, 0.616f, 1}, kScreenColor{0.996f, 0.647f, 0.376f, 1};
constexpr float kGap = 24, kTouchGap = 50, kMinGap = 4;  // between answers; layout units
constexpr float kTouchScale = 1.2f;                      // of few answers
constexpr float kPadding = 36;
constexpr float kTop = 510, kTopBelowStyle = 360, kBottom = -180;  // of the view
constexpr float kWidthBesideStyle = 2180;  // of screens on which answers have room beside the style values
constexpr float kCentreY = 100;            // of few answers
// Offset away from the speaker; to the left below the style values. The second one is for larger answers.
constexpr float kSideOffset = 75, kTouchSideOffset = 180;
constexpr float kSignsRight = 495, kSignGap = 16, kLinkGap = 8;  // where the row of signs ends; gaps

float RightOf(const Rect& box) { return box.x + box.width; }

// Where an answer leads. Other numbers are lines.
enum Next { kEnd = 0, kOtherAnswers, kTrade, kStrengthen, kAlchemy, kPartner };

struct Destination {
  int kind, value;
};
Destination NextOf(const DialogOptionTable& row) {
  const auto next = Numbers(row.dialogIdNext);
  return {next[0], next[1]};
}

// Several conditions are separated by "#" when one of them is enough, by "|" when all are needed.
char SeparatorOf(const std::string& conditions) {
  return conditions.find('#') != std::string::npos ? '#' : '|';
}

// A picture with a text, beside an answer.
struct Sign {
  std::string text = {};
  Color color = QVConfig::uiNormalColor;
  std::string atlas = {}, sprite = {};
  int item = 0;           // id of an item, whose picture replaces the sprite
  std::string link = {};  // word between this sign and the one before
};

// The sprite of a style value is named by the first two letters of its name.
Sign SignOfStyle(int number, const std::string& text, const Color& color) {
  // Cut as UTF-16, since a cut after two bytes of UTF-8 could split a character.
  return {text, color, "ingame", Utf8(Utf16(nameOf(StyleValue(number))).substr(0, 2))};
}

Sign SignOfNeed(std::string_view condition) {
  const auto need = Numbers(condition);
  // Style values count in tenths of a level: "2,35" is shown as 3.5, while the check of the
  // condition compares the plain 35.
  if (need[0] < kItemOrFavour)
    return SignOfStyle(need[0], FormatText("{0}", {static_cast<float>(need[1]) / 10}) + Say("级"),
                       QVConfig::uiNormalColor);
  if (need[0] == kItemOrFavour) return {.item = need[1]};
  return {.text = std::to_string(need[1]), .atlas = "UI", .sprite = "coin"};
}

// Signs for what the answer needs, what it gives, and where it leads, from right to left.
std::vector<Sign> SignsOf(const DialogOptionTable& row) {
  std::vector<Sign> signs;
  if (row.attributeCondition.size()) {
    const char separator = SeparatorOf(row.attributeCondition);
    for (const std::string_view condition : Split(row.attributeCondition, separator)) {
      signs.push_back(SignOfNeed(condition));
      // The first sign needs no word. A later one stands to the left of its predecessor, so a word
      // at its right end falls between the two.
      if (signs.size() > 1) signs.back().link = Say(separator == '#' ? "或" : "与");
    }
  }
  if (row.attributeBuff.size()) {
    const int gain = Numbers(row.attributeBuff)[0];
    // In a gain, 7 and above mean favour, whereas in a condition 7 means an item.
    signs.push_back(gain < kItemOrFavour ? SignOfStyle(gain, Say("提升"), kGainColor)
                                         : Sign{.text = Say("好感度提升"), .atlas = "UI", .sprite = "heart"});
  }
  constexpr std::pair<const char*, const char*> kScreens[] = {
      {"交易", "标题背包"}, {"强化", "标题强化"}, {"炼金", "book"}};
  const int kind = NextOf(row).kind;
  // The table starts at kTrade, so kStrengthen, one higher, takes index 1. kPartner and the ids of
  // lines lie outside the range and get no sign.
  if (kind >= kTrade && kind <= kAlchemy) {
    const auto& [name, sprite] = kScreens[kind - kTrade];
    signs.push_back({Say(name), kScreenColor, "UI", sprite});
  }
  return signs;
}

// True when the story has come as far as the answer needs.
bool IsOffered(const DialogOptionTable& row) {
  const SceneProxy& state = *SceneProxy::Get();
  for (const std::string_view condition : Split(row.triggerCondition, '|')) {
    if (!condition.starts_with("task,")) continue;
    // The word "task" itself reads as 0, so the mission is at index 1. "task,12,1" wants mission
    // 12 finished, "task,12,0" wants it unfinished.
    const auto mission = Numbers(condition);
    if (state.CheckMissionFinished(mission[1]) != (mission[2] != 0)) return false;
  }
  return state.CheckChapter(row.chapterCondition);
}

void Draw(const Sign& sign, const Object& icon) {
  SetText(&icon, "num", sign.text);
  SetTextColor(icon.Find("num"), sign.color);
  if (auto* picture = icon.Find<SpriteWidget>("icon"); picture && !sign.sprite.empty()) {
    picture->atlas = AtlasService::Instance()->GetAtlas(sign.atlas);
    picture->spriteName = sign.sprite;
    // A picture that can't be found is hidden, and the text stands alone.
    picture->object().SetActive(picture->atlas != nullptr);
  }
  if (auto* item = icon.Find<TextureWidget>("item"); item && sign.item != 0) {
    item->texture = QVConfig::GetItemTexture(sign.item);
    item->object().SetActive(item->texture != nullptr);
  }
  auto* link = icon.Find<Label>("link");
  if (!link || sign.link.empty()) return;
  link->text = sign.link;
  link->object().SetLocalPosition({RightOf(ContentOf(icon)) + kLinkGap, 0});
}

}  // namespace

// --- Selection

void UIDialogOption::LoadOption(std::uint32_t dialogId) {
  // Shows nothing yet. The id is kept for the name of the object that will hold the entries.
  dialogId_ = dialogId;
  allOptionList.clear();
  for (const Row* row : ConfigDataManager::GetDataArrByName<Row>()) {
    // An answer can belong to several lines: "101;102" offers it after both. The answers keep the
    // order of the table.
    const auto lines = Split(row->dialogIdPre, ';');
    if (std::any_of(lines.begin(), lines.end(),
                    [=](auto line) { return ParseNumber<std::uint32_t>(line) == dialogId; }))
      allOptionList.push_back(row);
  }
}

// Rows that fail here don't appear at all. Those that fail CheckOptionEnable do appear, but can't
// be chosen.
std::vector<const UIDialogOption::Row*> UIDialogOption::FilterOptionTable() const {
  std::vector<const Row*> offered;
  std::ranges::copy_if(allOptionList, std::back_inserter(offered),
                       [this](const Row* row) { return IsOffered(*row) && CheckOptionTime(*row); });
  return offered;
}

bool UIDialogOption::CheckOptionTime(const Row& row) const {
  const auto period = static_cast<ETimePeriod>(row.triggerTimePeriod);
  return period == ETimePeriod::None || period == SceneProxy::Get()->CurrentTimePeriod();
}

// "2,30#8,100" is met by style value 2 at 30 or by 100 coins; with "|" in between, both are
// needed.
bool UIDialogOption::CheckOptionEnable(const Row& row) const {
  if (row.attributeCondition.empty()) return true;
  const char separator = SeparatorOf(row.attributeCondition);
  const auto conditions = Split(row.attributeCondition, separator);
  const auto holds = [this](std::string_view one) { return CheckOptionCondtionEnable(std::string(one)); };
  return separator == '#' ? std::ranges::any_of(conditions, holds) : std::ranges::all_of(conditions, holds);
}

bool UIDialogOption::CheckOptionCondtionEnable(const std::string& condition) const {
  const SceneProxy& state = *SceneProxy::Get();
  const auto need = Numbers(condition);
  if (need[0] < kItemOrFavour) return state.GetStyleAttribute(StyleValue(need[0])) >= need[1];
  if (need[0] == kItemOrFavour) return GameFacade::GetBagMgr()->HasItem(need[1], need[2]);
  // Kinds above kMoney are not tested and count as met.
  return need[0] != kMoney || state.saveData->playerData.goldCoin >= need[1];
}

bool UIDialogOption::HasOptions() const { return !allOptionList.empty(); }

// --- Display

bool UIDialogOption::InitOption() {
  // Answers can follow answers without a new line between them, so the old entries have to go
  // first.
  Reset();
  ListOptions();
  // Tells the caller that there is nothing to choose. It must then see to the end of the talk, or
  // the player would be stuck.
  if (optionList.empty()) return false;
  optionGo = NewObject("对话" + std::to_string(dialogId_) + "选项", &view->object());
  optionGo->layer = object().layer;
  int number = 0;
  for (Shown& option : optionList) CreateOption(option, ++number);
  // Needs the finished entries, because their texts decide the heights.
  PlaceOptions();
  // The press that completed the line may still be down and must not choose an answer.
  uiDialog->WaitForRelease();
  return true;
}

void UIDialogOption::ListOptions() {
  std::vector<Shown> closing;
  for (const Row* row : FilterOptionTable()) {
    const bool repeatable = row->repeatable == 1, enabled = CheckOptionEnable(*row);
    const Shown option{row, {}, enabled, SceneProxy::Get()->CheckOptionChoosed(row->id, repeatable)};
    // An answer for one use disappears once chosen; a repeatable one stays and is just coloured.
    if (!repeatable && option.chosenBefore) continue;
    (repeatable && enabled && NextOf(*row).kind == kEnd ? closing : optionList).push_back(option);
  }
  // Closing answers go to the end, so a single one gets the index behind the others: 3 after three
  // of them. With several, it stays unclear which one cancel means, and the index remains -1.
  if (closing.size() == 1) defaultDloseOptionIndex = static_cast<int>(optionList.size());
  optionList.insert(optionList.end(), closing.begin(), closing.end());
}

void UIDialogOption::PlaceOptions() {
  float rows = 0;
  std::vector<float> heights;
  for (const Shown& option : optionList) {
    const auto* text = option.entry->Find<Label>("text");
    rows += heights.emplace_back((text ? text->Size().y : 0) + kPadding);
  }
  const Object& face = uiDialog->textureTarget->object();
  float highest = face.activeSelf() ? kTopBelowStyle : kTop;
  const float lowest = kBottom + floor;
  // Few answers are larger on touch screens, since most can't be taken back.
  const bool touch = QVConfig::IsTouchMode();
  const float count = static_cast<float>(heights.size());
  // From -180 to 360 there are 540 units, or 450 when enlarged by 1.2. Three answers 80 high need
  // 240 + 3 * 24 = 312, so they are enlarged.
  const float scale = touch && rows + count * kGap < (highest - lowest) / kTouchScale ? kTouchScale : 1;
  SetScale(object(), scale);
  const ScreenRoot* screens = ScreenRoot::Get();
  // Comes after the choice of scale, which counts on the lower limit; enlarged answers don't use
  // the extra height.
  if (scale == 1 && screens && screens->Visible().x >= kWidthBesideStyle) highest = kTop;
  const float side = scale > 1 ? kTouchSideOffset : kSideOffset;
  if (auto* anchor = object().Get<Anchor>()) anchor->offset.x = face.activeSelf() ? -side : side;
  // The object is scaled as a whole, so the free height is divided by the scale first. In the
  // example above, (450 - 240) / 3 = 70 is cut to the 50 of touch screens. Too many answers keep a
  // gap of 4 and have to be scrolled.
  const float space =
      std::clamp(((highest - lowest) / scale - rows) / count, kMinGap, touch ? kTouchGap : kGap);
  float total = 0;
  for (std::size_t i = 0; i < heights.size(); ++i) {
    Object& entry = *optionList[i].entry;
    StackRow(entry, heights[i], space, total);
    auto* target = entry.FirstInChildren<PointerTarget>(true);
    // A finger may miss the text a little. An answer 80 high with a gap of 50 reacts on 105, which
    // leaves 25 between neighbours.
    if (target && touch) target->size = {target->Area().width, heights[i] + space / 2};
  }
  // By now StackRow has summed up the rows in total.
  MakeRoom(total, lowest / scale, highest / scale);
}

// Sets the view to the free height. Few answers are centred around a fixed place, as far as the view allows; of many,
// the first ones show.
void UIDialogOption::MakeRoom(float height, float lowest, float highest) {
  Panel* window = view->object().Get<Panel>();
  if (!window) return;
  window->clipSize.y = highest - lowest;
  window->clipCenter.y = (highest + lowest) / 2;
  if (ScrollBar* bar = view->verticalBar.get()) {
    bar->object().SetLocalPosition({bar->object().localPosition().x, window->clipCenter.y});
    bar->track->SetHeight(window->clipSize.y);
  }
  const bool fit = height <= window->clipSize.y;
  view->ScrollTo({0, fit ? 0.5f : 0});
  // A view from -180 to 510 has its centre at 165, so the scroll of 100 - 165 = -65 leads from
  // there to the fixed place.
  if (fit) view->ScrollBy({0, kCentreY - window->clipCenter.y});
}

void UIDialogOption::CreateOption(Shown& option, int number) {
  const Row& row = *option.row;
  Object* entry = CloneEntry(*optionTemplate, optionGo.get());
  entry->name = std::to_string(row.id);
  option.entry = entry;
  // The icons come first, since their width is taken from the text, and the text's height then
  // decides that of the background.
  const float taken = AddIcons(row, *entry);
  auto* text = entry->Find<Label>("text");
  if (!text) return;
  text->text = FormatText(Say("{0}.{1}"), {number, Say(row.text)});
  text->SetWidth(text->Width() - taken);
  // With 100 taken, the text is 100 narrower and its centre moves 50 to the left: the left edge
  // stays, and the right side is free for the icons.
  text->object().SetLocalPosition(text->object().localPosition() - Vec3{taken / 2, 0, 0});
  if (Object* back = entry->Find("bg"))
    for (auto* picture : back->InChildren<Widget>(true))
      picture->SetSize(picture->Width(), text->Size().y + kPadding);
  // Leaves before any handler is added, so the answer can be read but neither lit nor chosen.
  if (!option.enabled) return SetEntryLook(*entry, EntryLook::Disabled);
  if (option.chosenBefore) text->color = kChosenColor;
  // Recorded after the colour for earlier choices is set, so that an answer losing the focus gets
  // that colour back.
  for (Label* label : entry->InChildren<Label>()) option.texts.emplace_back(label, label->color);

  auto* target = entry->FirstInChildren<PointerTarget>(true);
  if (!target) return;
  const auto focus = [this, index = number - 1] { SetCurrentOption(index); };
  if (QVConfig::IsTouchMode()) {
    // A tap that comes too early lights nothing, and a finger that slides off chooses nothing.
    target->On(PointerEvent::Press).Add([this, focus] {
      if (uiDialog->CanBeAnswered()) focus();
    });
    target->On(PointerEvent::Release).Add([this, entry] {
      // Another answer may have taken the focus meanwhile; its light must stay.
      if (currentOption == entry) Light(nullptr);
    });
  } else {
    target->On(PointerEvent::HoverOver).Add(focus);
  }
  target->clicked = [this, index = number - 1] {
    if (!uiDialog->CheckClickEffective() || !uiDialog->CanBeAnswered()) return;
    // A choice by pointer doesn't depend on the focus, so the index is set here too.
    currentOptionIndex = index;
    // Passes the row of the table, not the list element, because ChooseOption may clear the list
    // while it still reads the row.
    ChooseOption(*optionList[index].row);
  };
}

// Returns the width that the icons take.
float UIDialogOption::AddIcons(const Row& row, Object& entry) {
  if (row.missionIcon >= 1 && row.missionIcon <= 2) {
    Object* mark = CloneEntry(*missionIconTmplate, &entry);
    mark->SetLocalPosition(missionIconTmplate->localPosition());
    ShowPart(mark, row.missionIcon == 1 ? "主线" : "支线", true);
  }
  float taken = 0;
  for (const Sign& sign : SignsOf(row)) {
    Object* icon = CloneEntry(*attributeIconTmplate, &entry);
    Draw(sign, *icon);
    const Rect size = ContentOf(*icon);
    // Signs are lined up from the right end. If the first is 60 wide, it ends at 495 and the next
    // one at 495 - 60 - 16 = 419. The last gap stays in the sum and keeps the text apart.
    icon->SetLocalPosition({kSignsRight - taken - RightOf(size), 0});
    taken += size.width + kSignGap;
  }
  return taken;
}

// Leaves allOptionList alone, since InitOption calls this first and then builds the new list from
// it.
void UIDialogOption::Reset() {
  optionList.clear();
  currentOption = nullptr;
  defaultDloseOptionIndex = -1;
  if (!optionGo) return;
  Destroy(optionGo.get());
  view->UpdatePosition();  // hides the bar
}

// --- The focus

bool UIDialogOption::HasFocus() const { return static_cast<bool>(currentOption); }

void UIDialogOption::SetCurrentOption(int index) {
  // The index must be valid. Without the first test, a pointer resting on an answer could repeat
  // the sound.
  if (optionList[index].entry == currentOption || !optionList[index].enabled) return;
  currentOptionIndex = index;
  Light(optionList[index].entry.get());
  PlayUISound(kMoveSound);
}

void UIDialogOption::Light(Object* entry) {
  currentOption = entry;
  for (const Shown& option : optionList) {
    // Disabled answers keep their own look. With a null entry no answer counts as focused, and the
    // recorded colours return.
    if (!option.enabled || !option.entry) continue;
    const bool focused = option.entry == currentOption;
    ShowPart(option.entry.get(), "bg/normal", !focused);
    ShowPart(option.entry.get(), "bg/focus", focused);
    for (const auto& [label, color] : option.texts)
      if (label) label->color = focused ? QVConfig::uiWindowNormalColor : color;
  }
}

void UIDialogOption::NextOption() { MoveFocus(1); }

void UIDialogOption::LastOption() { MoveFocus(-1); }

void UIDialogOption::MoveFocus(int step) {
  const int count = static_cast<int>(optionList.size());
  // The index survives Reset and may come from a longer list. Cut to the count, a step down wraps
  // to the first answer and a step up finds the last.
  int index = std::min(currentOptionIndex, count);
  // At most one round, so the search ends even when every answer is disabled.
  for (int tried = 0; tried < count; ++tried) {
    index += step;
    if (index < 0 || index >= count) index = step > 0 ? 0 : count - 1;
    if (!optionList[index].enabled) continue;
    SetCurrentOption(index);
    return Reveal(*optionList[index].entry);
  }
}

void UIDialogOption::FocusClosing() {
  // With no closing answer, or several, cancel does nothing.
  if (defaultDloseOptionIndex < 0) return;
  SetCurrentOption(defaultDloseOptionIndex);
  Reveal(*optionList[defaultDloseOptionIndex].entry);
}

void UIDialogOption::Reveal(const Object& entry) {
  const Panel* window = view->object().Get<Panel>();
  if (!window) return;
  const Rect seen = window->ClipArea(), answer = ContentOf(entry);
  const float y = optionGo->localPosition().y + entry.localPosition().y + answer.y;
  // For a view from -180 to 360, an answer 80 high at y = -200 sticks out 20 below and scrolls by
  // 20; one at 300 ends at 380 and scrolls by -20.
  const float below = seen.y - y, above = y + answer.height - seen.y - seen.height;
  if (below > 0 || above > 0) view->ScrollBy({0, below > 0 ? below : -above});
}

// --- Choosing

void UIDialogOption::OptionAction() {
  // The focus is tested first because the index alone may be left from earlier answers.
  if (HasFocus() && uiDialog->CanBeAnswered()) ChooseOption(*optionList[currentOptionIndex].row);
}

void UIDialogOption::ChooseOption(const Row& row) {
  SceneProxy& state = *SceneProxy::Get();
  const Destination next = NextOf(row);
  const bool goesOn = next.kind == kOtherAnswers || next.kind > kPartner;
  // A repeatable answer that ends the talk or opens a screen isn't saved here, so choosing it
  // doesn't mark it as used.
  if (row.repeatable != 1 || goesOn) state.SaveDialogOption(row.id, row.repeatable == 1);
  PlayUISound(next.kind == kEnd ? kCloseSound : kChooseSound);
  GameFacade::GetTrackMgr()->CheckMission(EMissionCondition::单NPC对话, {EDialogType::对话选项, row.id});
  // The mission check may have closed the dialogue; then nothing must follow.
  if (!uiDialog || uiDialog->IsClosed()) return;
  if (goesOn) CheckOptionBuff(row);
  constexpr UIName kScreens[] = {UIName::UIDeal, UIName::UIEquipStrenthen, UIName::UIAlchemy,
                                 UIName::UIRoleConfig};
  if (next.kind == kOtherAnswers) {
    // Just the answers change. The line on screen stays, and its script runs when the talk goes on
    // or finishes.
    LoadOption(next.value);
    if (!InitOption()) uiDialog->FinishDialog();
  } else if (goesOn) {
    GoOnWith(next.kind);
  } else {
    // kTrade is 2 and kPartner 5, so the difference picks one of the four screens. kEnd skips this
    // and simply finishes.
    if (next.kind >= kTrade)
      UIService::Instance()->OpenUI(kScreens[next.kind - kTrade],
                                    next.kind == kTrade ? Value::List{next.value} : Value::List{});
    uiDialog->FinishDialog();
  }
}

void UIDialogOption::CheckOptionBuff(const Row& row) { SceneProxy::Get()->ChangeStyle(row.attributeBuff); }

void UIDialogOption::GoOnWith(int dialogId) {
  // An unknown line ends the talk, instead of leaving a screen without answers.
  if (!ConfigDataManager::GetDataById<DialogTable>(static_cast<std::uint32_t>(dialogId)))
    return uiDialog->FinishDialog();
  Reset();
  // Has to come before the next line is shown, as it finds the script through the current one.
  uiDialog->HandleDialogMovie();
  auto line = std::make_shared<DialogOperation>();
  line->dialogId = dialogId;
  line->ShowDialogue();
}

}  // namespace QV
