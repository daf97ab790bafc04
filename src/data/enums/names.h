// Declares the game's enumerations. Headers include this; code that names a member includes the header with that
// member, so that a new member recompiles little.
#pragma once

#include "engine/types/enum.h"
#include "engine/types/foreach.h"

// The list is expanded twice: with NAMED below, and with NAMES_OF in names.cpp. A new enumeration
// needs its name here, its members in a header through MEMBERS_OF, and that header among the
// includes of names.cpp. The groups follow the order of those includes: EDirection belongs to
// bearing.h, EMotion to motions.h. Enumerations written with NAMED_ENUM, such as MotionHero, are
// not listed. Each line but the last ends in a comma and a backslash; without the backslash the
// list would stop there.
#define GAME_ENUMS                                                                                       \
  EDirection, EModelPosture, ECharacterExpress,                                                          \
  ECharacterType, ENpcId, EObjectId, EResouceId, EPropId, EDoorId,                                       \
  EEnemyId,                                                                                              \
  EEquipType, RoleStateHongLian, RoleStateFuYe,                                                          \
  EWeaponType, EWeaponMode, AttackRangeType, ESkillAoeOrSingle, ThrowType, EBuff, ESkillStyle,           \
  EVodEzizAttribute,                                                                                     \
  ERunningMode, EServerEnv, EConfirmStyle, EItemType, EAudioType,                                        \
  EHeadWord,                                                                                             \
  EItemId,                                                                                               \
  ELauguage, ELanguage,                                                                                  \
  EMapRange, EMapType, EMapMotion, EGlobalMap, EMiniMap, EMiniMapType, ESecondMapType, EMapResourceType, \
  EMapMarkPointType, EResourceType, EResourceDirection, EBoxMaterial, ECollectionMaterial,               \
  EBrokenMaterial, EBombBarrelType, ETrapType, EResourceOpenType, EResourceShowCondition,                \
  EMotion,                                                                                               \
  EPlayerId, EAttributeType,                                                                             \
  EGameMap,                                                                                              \
  UIName, UIFormMode, ESaveUIMode, EGameGuide,                                                           \
  ERoleState,                                                                                            \
  EChapter, ETimePeriod, EOnOff, EAllow, EControl, ETaskType, EFlowCondition, EOperator, WaitTimeType,   \
  EMiniGameType, EPlayerEvent, EPlayerEvtLifeRange, EInteractiveIconType, EMurmurOpenType, EMissionType, \
  EMissionCondition, EDialogType, EMissionReward, EConsumeType, EVaryOperation, MyEventType,             \
  EDefaultOperation, EMapOperation, EActorOperation, EMoveType, EMoveMode, ECameraOperation, MotionMask, \
  ECameraEffect, EDialogOperation, ELabelArrange, ETextShowType, ETextCloseType, ELabelEffect,           \
  EAudioFade, EUIOperation, ECoverType, EUIFunction, Hint, MotionPicture, EPicShowType, EPicCloseType,   \
  EInstructionType, EDisplay, EQTEType, ESystemOperation

namespace QV {

// From here on the names can be used as types without their members. SetupConfig, for example,
// holds an EServerEnv by value and includes only this header; its {} is 0, which game.h calls Prd.
// The underlying type has to stay std::int32_t for EGameGuide, because qv_config.h declares that
// one again with this type and also receives this header through setup_config.h.
FOR_EACH_FIELD(NAMED, GAME_ENUMS)

}  // namespace QV
