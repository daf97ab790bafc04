// Maps the operation numbers of event scripts to functions. The functions are in the other files of this folder, sorted
// by what they act on.
#include <functional>

#include "data/enums/game.h"
#include "data/enums/story.h"
#include "story/host/event_mgr.h"

namespace QV {

namespace {

// One line of the table: the class of an event, the number of its operation and the member
// function to call. The constructor deduces Entry from the member function pointer, so a row can't
// name a class that doesn't fit its function.
struct Row {
  template <class Kind, class Entry, class Result>
  Row(Kind kind, Result (Entry::*operation)())
      : entry(typeid(Entry)),
        kind(static_cast<int>(kind)),
        run([operation](BaseEvent& event) { (static_cast<Entry&>(event).*operation)(); }) {}
  // A reference is enough: type_info objects live until the program ends.
  const std::type_info& entry;
  // Kept as int so that the values of different enums fit into one table. The number alone is
  // therefore ambiguous, and entry has to be compared as well.
  int kind;
  std::function<void(BaseEvent&)> run;
};

// Each pair of class and number should appear once, because Run stops at the first match. 移动到位置
// stands here for characters and for the camera, and the class tells them apart. EAudioType::背景音
// has no row: AudioEvt handles it by itself.
const Row kRows[] = {
    {EMapOperation::创建场景, &SceneOperation::ChangeMap},
    {EMapOperation::场景动画, &SceneOperation::AnimateMap},

    {EActorOperation::创建角色, &CharacterOperation::Create},
    {EActorOperation::创建互动角色, &CharacterOperation::CreateInteractiveCharacter},
    {EActorOperation::角色控制, &CharacterOperation::Controllable},
    {EActorOperation::角色朝向, &CharacterOperation::DirectionCharacter},
    {EActorOperation::角色显示, &CharacterOperation::ShowCharacter},
    {EActorOperation::角色跟随, &CharacterOperation::FollowCharacter},
    {EActorOperation::角色缩放, &CharacterOperation::ScaleCharacter},
    {EActorOperation::角色销毁, &CharacterOperation::DestroyRole},
    {EActorOperation::角色变身, &CharacterOperation::Transformation},
    {EActorOperation::释放技能, &CharacterOperation::ReleaseSkill},
    {EActorOperation::角色动画, &CharacterOperation::PlayMotion},
    {EActorOperation::移动到角色, &CharacterOperation::MoveToCharacter},
    {EActorOperation::移动到位置, &CharacterOperation::MoveToPos},
    {EActorOperation::移动一段距离, &CharacterOperation::MoveByPos},
    {EActorOperation::小表情, &CharacterOperation::PlayCharacterExpress},
    {EActorOperation::木头人, &CharacterOperation::WoodenChildCharacter},
    {EActorOperation::角色碰撞, &CharacterOperation::Collider2DCharacter},
    {EActorOperation::角色状态, &CharacterOperation::SetStateCharacter},
    {EActorOperation::动画控制, &CharacterOperation::ControlMotion},

    {ECameraOperation::屏幕遮罩, &CameraOperation::Fade},
    {ECameraOperation::镜头特效, &CameraOperation::Effect},
    {ECameraOperation::移动到位置, &CameraOperation::MoveByTarget},
    {ECameraOperation::匀速移动, &CameraOperation::MoveBySpeed},
    {ECameraOperation::移动一段距离, &CameraOperation::MoveByDistance},
    {ECameraOperation::跟随角色, &CameraOperation::Bind},
    {ECameraOperation::移动到角色, &CameraOperation::MoveToCharacter},

    {EDialogOperation::对白, &DialogOperation::ShowDialogue},
    {EDialogOperation::屏幕文字, &DialogOperation::ShowText},

    {EAudioType::音效, &AudioOperation::PlayEffect},
    {EAudioType::环境音, &AudioOperation::MapEffect},

    {EUIOperation::图片, &UIOperation::ShowTexture},
    {EUIOperation::动画, &UIOperation::PlayMotion},
    {EUIOperation::QTE, &UIOperation::DisplayQTE},
    {EUIOperation::首页背景, &UIOperation::SaveMainBG},
    {EUIOperation::打开关闭UI, &UIOperation::OpenUI},
    {EUIOperation::显示隐藏UI, &UIOperation::DisplayUI},

    {ESystemOperation::进入下一章, &SystemOperation::NextChapter},
    {ESystemOperation::时停, &SystemOperation::TimeStop},
    {ESystemOperation::获得物品, &SystemOperation::GetItem},
    {ESystemOperation::设置天气时段, &SystemOperation::SetTimePeriod},
    {ESystemOperation::开放时停技能, &SystemOperation::OpenTimeStop},
};

// Entry is the declared type of the event, so typeid needs no lookup at run time. For a camera
// event with 移动到位置, the scene and actor rows fail on the class, the first two camera rows fail on
// the number, and the third calls MoveByTarget. An operation without a row does nothing.
template <class Entry, class Kind>
void Run(Entry& entry, Kind kind) {
  for (const Row& row : kRows)
    if (row.entry == typeid(Entry) && row.kind == static_cast<int>(kind)) return row.run(entry);
}

}  // namespace

// Like the other functions below, dereferences the event at once, so it must not be null.
void EventMgr::SceneEvt(const std::shared_ptr<SceneOperation>& evt) { Run(*evt, evt->eMapOperation); }

void EventMgr::ActorEvt(const std::shared_ptr<CharacterOperation>& evt) { Run(*evt, evt->eActorOperation); }

void EventMgr::CameraEvt(const std::shared_ptr<CameraOperation>& evt) { Run(*evt, evt->eCameraOperation); }

void EventMgr::DialogEvt(const std::shared_ptr<DialogOperation>& evt) { Run(*evt, evt->eDialogOperation); }

void EventMgr::AudioEvt(const std::shared_ptr<AudioOperation>& evt) {
  // Effects and ambient sounds have one function each and go through the table. Background music
  // has two, chosen by the fade direction; a direction that is neither 淡入 nor 淡出 changes nothing.
  if (evt->AudioType != EAudioType::背景音) return Run(*evt, evt->AudioType);
  if (evt->InOut == EAudioFade::淡入) evt->PlayIn();
  if (evt->InOut == EAudioFade::淡出) evt->PlayOut();
}

void EventMgr::UIEvt(const std::shared_ptr<UIOperation>& evt) { Run(*evt, evt->eUIOperation); }

void EventMgr::SystemEvt(const std::shared_ptr<SystemOperation>& evt) { Run(*evt, evt->eSystemOperation); }

}  // namespace QV
