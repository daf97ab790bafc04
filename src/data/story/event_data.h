// Event scripts, "Data/Movies/….gmov": a list of entries, each an operation of one family. The game makes entries
// of its own, too:
//
//   auto enemy = std::make_shared<CharacterOperation>();
//   enemy->characterId = 1003;
//
// The code of the operations is in src/story/operations.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "data/enums/story.h"
#include "data/record.h"
#include "data/record_vectors.h"
#include "data/story/flow_data.h"
#include "engine/math/vector.h"

namespace QV {

class Character;
class RoleCharacter;

// --- What all entries have

struct BaseEvent : ClonableObject {
  enum Flag : std::int32_t { Selected = 1, Wait = 2 };  // Wait: later entries wait for this one
  std::shared_ptr<engine::Array<bool>> bools = std::make_shared<engine::Array<bool>>(3);  // by Flag
  MyEventType eventType = {};    // the family; the entry never runs when it does not match the class
  float Delay = 0, RunTime = 0;  // seconds
  std::string name = "未命名事件";
  bool debugMode = false;  // runs only when event scripts are tested
  SVector2 box;
  RECORD(BaseEvent, bools, AS(eventType, "type"), Delay, RunTime, name, debugMode, box)

  // Copies flags, family, delay, name and debugMode of another entry. Both share the flags from then on.
  void TakeFrom(const BaseEvent& other);
  bool Has(Flag flag) const;
  virtual std::string SaveString() const;
};

struct DefaultOperation : BaseEvent {
  EDefaultOperation eDefaultOperation = {};
  RECORD(DefaultOperation, eDefaultOperation)

  std::string SaveString() const override;  // JSON
};

template <MyEventType family>
struct OperationOf : DefaultOperation {
  OperationOf() { eventType = family; }
};

// --- The families. Members without a comment may be unused; files contain them.

struct SceneOperation : OperationOf<MyEventType::场景> {
  EGameMap map = {};
  bool isRestoredMap = false;
  EMapOperation eMapOperation = {};
  EMapMotion motion = {};
  EOnOff onOff = {};
  float ChangeTime = 0;
  bool weatherAnimation = false;
  EMapRange mapRange = {};
  RECORD(SceneOperation, map, isRestoredMap, eMapOperation, motion, onOff, ChangeTime, weatherAnimation,
         mapRange)

  void ChangeMap();
  void AnimateMap();
  void ChangeWeather(), RefreshWeather(), ChangeRoleSkin();  // do nothing
};

struct CharacterOperation : OperationOf<MyEventType::角色> {
  SVector3 MoveSpeed;
  SVector3 InitPosition;  // of a new character, on the map
  SVector2 MoveVector;    // target or distance of a move
  float scale = 1;
  bool ignoreX = false, ignoreY = false;  // a move to a position leaves these as they are
  bool setX = false, setY = false;        // a move by a distance changes only these
  EDirection direction = {};
  EModelPosture posture = {};
  EActorOperation eActorOperation = {};
  float MoveTime = 0;
  ECharacterType characterType = {};
  int characterId = 0;
  int createSign = 0;
  EMotion motion = {};
  EMoveType moveType = EMoveType::跑步;
  float playSpeed = 1;  // of the motion
  ECharacterType aimCharacterType = {};
  int aimCharacterId = 0;  // the other character: to follow, to move to, to turn into
  bool hasSetInitPosition = false;
  EOnOff onOff = {};
  EControl control = {};
  EMoveMode moveMode = {};
  bool allowControl = true;
  bool saveFlag = false;
  ECharacterExpress eCharacterExpress = {};
  ERoleState eRoleState = {};
  std::string characterName;         // names a new character's scene object, to find it later
  bool ignoreOpenDetection = false;  // also creates characters that are still locked
  bool childWood = false;
  float hpKeResetRate = 0;
  int level = 1;
  bool disable = false;              // creates no enemies
  bool forbiddenCameraBind = false;  // the camera does not follow the new hero
  RECORD(CharacterOperation, MoveSpeed, InitPosition, MoveVector, scale, ignoreX, ignoreY, setX, setY,
         direction, posture, eActorOperation, MoveTime, characterType, characterId, createSign, motion,
         moveType, playSpeed, aimCharacterType, aimCharacterId, hasSetInitPosition, onOff, control, moveMode,
         allowControl, saveFlag, eCharacterExpress, eRoleState, characterName, ignoreOpenDetection, childWood,
         hpKeResetRate, level, disable, forbiddenCameraBind)

  // Returns the character; null when it is not in the room.
  Character* GetCharacter() const;
  RoleCharacter* GetRoleCharacter() const;
  Character* GetAimCharacter() const;

  // Puts the character into the room. Returns null when it is locked, already present or without a template. The player
  // can interact with an interactive character and with the partner.
  RoleCharacter* Create(int id);
  RoleCharacter* Create();  // creates characterId
  RoleCharacter* CreateInteractiveCharacter();
  void ShowCharacter();
  void DestroyRole();
  void Transformation();

  void Controllable();
  void DirectionCharacter();
  void FollowCharacter();
  void ScaleCharacter();
  void PlayMotion();
  void ControlMotion();
  void PlayCharacterExpress();
  void WoodenChildCharacter();
  void Collider2DCharacter();
  void SetStateCharacter();
  void ReleaseSkill();
  void MoveToCharacter();
  void MoveToPos();
  void MoveByPos();
};

struct CameraOperation : OperationOf<MyEventType::相机> {
  SVector3 MovePosition;  // target, distance, or distance per second
  float MoveTime = 0;
  float alpha = 1;  // of the snow screen
  bool hideLoading = false;
  ECameraOperation eCameraOperation = ECameraOperation::移动到位置;
  MotionMask fadeAction = MotionMask::淡出;
  ECharacterType characterType = {};
  int characterId = 0;
  EOnOff onOff = {};
  ECameraEffect cameraEffect = {};
  float rainIntensity = 0, rainSpeed = 0.23f;
  float fadeLeft = 0, fadeRight = 0;  // the movie blur's first and last strength
  RECORD(CameraOperation, MovePosition, MoveTime, alpha, hideLoading, eCameraOperation, fadeAction,
         characterType, characterId, onOff, cameraEffect, rainIntensity, rainSpeed, fadeLeft, fadeRight)

  void Fade();
  void Effect();
  void MoveByTarget();
  void MoveBySpeed();
  void MoveByDistance();
  void Bind();
  void MoveToCharacter();
};

struct ColorInfo : engine::Record {
  std::string colorStr;  // "#FFCC00"
  engine::Color color;   // not stored: call Init
  bool inited = false;
  RECORD(ColorInfo, colorStr)

  void WasRead();                    // called after reading: clears the colour
  void Init();                       // sets the colour from the text, or an empty text from the colour
  void UpdateColor();                // sets the text from the colour
  engine::Color ParseColor() const;  // white for a text that is no colour
};

struct DialogOperation : OperationOf<MyEventType::文字> {
  EDialogOperation eDialogOperation = {};
  float AdditionalTime = 0;
  int dialogId = 0;
  std::string dialogText;
  int textId = 0;
  EOnOff onOff = {};
  SVector2 textOffset, textSpace;
  int textSize = 35;
  ELabelArrange textArrange = {};
  ETextShowType textShowType = {};
  ETextCloseType textCloseType = {};
  float textCloseTime = 3;
  float textShowInterval = 0.1f;  // seconds between letters
  ColorInfo textColor;
  ELabelEffect textEffect = {};
  float textEffectSize = 2;
  ColorInfo textEffectColor;
  ECharacterType characterType = {};
  int characterId = 0;  // who speaks
  bool bindHeroAtClose = false;
  RECORD(DialogOperation, eDialogOperation, AdditionalTime, dialogId, dialogText, textId, onOff, textOffset,
         textSpace, textSize, textArrange, textShowType, textCloseType, textCloseTime, textShowInterval,
         textColor, textEffect, textEffectSize, textEffectColor, characterType, characterId, bindHeroAtClose)

  // Sets RunTime to the length of the voice (2 seconds without one) plus AdditionalTime. Returns a text that says so.
  std::string SetRunTime(float clipTime);
  void ShowDialogue();
  void ShowText();
};

struct AudioOperation : OperationOf<MyEventType::音频> {
  int AudioId = 0;
  EAudioFade InOut = {};
  EAudioType AudioType = {};
  float VolumeOffset = 0;
  float Duration = 0;  // 0: the sound's own
  bool IsLoop = false;
  bool isPlay = true;  // true pauses the sounds of the map, false resumes them
  RECORD(AudioOperation, AudioId, InOut, AudioType, VolumeOffset, Duration, IsLoop, isPlay)

  void PlayIn();   // plays the story's music and pauses the room's
  void PlayOut();  // stops it and resumes the room's
  void PlayEffect();
  void MapEffect();
};

struct UIOperation : OperationOf<MyEventType::UI> {
  EUIOperation eUIOperation = {};
  std::string ImageName;
  float OffsetX = 0, OffsetY = 0, Scale = 1;
  bool fullScreen = false;
  ECoverType coverType = {};
  EUIFunction motion = {};
  Hint hint = {};
  MotionPicture picture = {};
  bool isPlay = false;
  int mainBGindex = 0;
  std::string mainBG;
  UIName uiName = {};
  bool AutoClose = false;  // closes the picture after RunTime
  EPicShowType picShowType = {};
  float picShowTime = 0;
  EPicCloseType picCloseType = {};
  float picCloseTime = 0;
  EGameGuide eGameGuide = {};
  EInstructionType eInstructionType = {};
  EDisplay display = {};
  EOnOff onOff = {};
  EQTEType qteType = {};
  bool movable = false;  // moves an open picture to moveTarget
  SVector2 moveTarget;
  float moveTime = 0;
  RECORD(UIOperation, eUIOperation, ImageName, OffsetX, OffsetY, Scale, fullScreen, coverType, motion, hint,
         picture, isPlay, mainBGindex, mainBG, uiName, AutoClose, picShowType, picShowTime, picCloseType,
         picCloseTime, eGameGuide, eInstructionType, display, onOff, qteType, movable, moveTarget, moveTime)

  void ShowTexture();
  void PlayMotion();
  void DisplayQTE();
  void SaveMainBG();  // does nothing
  void OpenUI();
  void DisplayUI();
};

struct SystemOperation : OperationOf<MyEventType::系统> {
  ESystemOperation eSystemOperation = {};
  EOnOff onOff = {};
  EItemType itemType = {};
  int itemId = 0;
  ETimePeriod timePeriod = {};
  int timeAdd = 0;  // seconds to add when no period is given
  RECORD(SystemOperation, eSystemOperation, onOff, itemType, itemId, timePeriod, timeAdd)

  void NextChapter();
  void TimeStop();
  void GetItem();
  void SetTimePeriod();
  void OpenTimeStop();
};

// --- Scripts

struct EventData : engine::Record {
  int Version = 5;
  std::vector<std::shared_ptr<BaseEvent>> events;
  int a = 0;
  RECORD(EventData, Version, events, a)
};

// Used by scripts only.
struct PlaySpecialMovie : engine::Record {
  std::vector<SpecMov> SpeMovs;
  RECORD(PlaySpecialMovie, SpeMovs)
};

}  // namespace QV
