// The short-lived objects that fights show, one row for each template: POOL(getter, parent of new objects, template,
// component that the code expects on it, size, place). Size 0 and a missing place leave them as in the template. The
// packer checks that template and component exist; those that are NotShipped could only come with an update.
#pragma once

// Applies a macro of the caller's choice to every row, so that declarations, tables and checks can
// all be made from one list and cannot drift apart. The macro that is passed in must accept a
// varying number of arguments, since the place is left out in most rows. Vec3() as a place is not
// the same as none: it sets the origin. A size may also be a Vec3, whose brackets keep its commas
// from splitting the argument. Each row but the last needs a backslash as its final character, and
// a line comment between rows would swallow the rest.
#define POOLS(POOL)                                                                                 \
  POOL(GetHeadWord, UI夹, "Animation/UI/字/字", Animator, 0.2f)                                     \
  POOL(GetNumber, UI夹, "Animation/UI/数字/数字", QVNumber, 0.5f)                                   \
  POOL(GetAimNormal, UI夹, "Animation/UI/准镜/普通准镜", Object, 1)                                 \
  POOL(GetAimJuJi, UI夹, "Animation/UI/准镜/狙击准镜", Object, 1)                                   \
  POOL(GetAimDoll, UI夹, "Animation/UI/准镜/娃娃准镜", Object, 1)                                   \
  POOL(GetEnemyCountDown, UI夹, "Animation/UI/倒计时/倒计时", Object, 1)                            \
  POOL(GetIndicatorPlayer, UI夹, "Animation/UI/玩家技能区", SkillRange, 1, Vec3())                  \
  POOL(GetIndicatorEnemy, UI夹, "Animation/UI/怪物技能区", SkillRange, 1, Vec3())                   \
  POOL(GetThunderIndicator, UI夹, "Animation/UI/落雷预警", Object, 1)                               \
  POOL(GetShootingIndicator, UI夹, "Animation/UI/射击预警", Object, 1)                              \
  POOL(GetBubbleDialog, NoParent, "Animation/UI/BubbleDialog/BubbleDialog", BubbleDialog, 0)        \
  POOL(GetInteractiveOk, NoParent, "Animation/UI/提示/InteractiveOk", AdapterTip, 0)                \
  POOL(GetInteractiveName, NoParent, "Animation/UI/提示/Interactive5Name", Object, 0.02f)           \
  POOL(GetInteractiveUp, NoParent, "Animation/UI/提示/Interactive1Up", NotShipped, 2)               \
  POOL(GetInteractiveTip, NoParent, "Animation/UI/提示/Interactive2Tip", Object, 1.5f)              \
  POOL(GetInteractiveExpress, NoParent, "Animation/UI/提示/Interactive4Express", Animator, 1.5f)    \
  POOL(GetAttributeUp, NoParent, "Animation/UI/提示/Interactive3Attribute", Object, 0)              \
  POOL(GetLevelUp, NoParent, "Animation/特效/Particle/升级", Object, 0)                             \
  POOL(GetShootingEffectJuJi, NoParent, "Animation/特效/Particle/瓦德狙击枪口", Object, 0)          \
  POOL(GetOperationProgress, UiRoot, "Prefabs/UI/UIOperationProgress", OperationProgress, 1,        \
       Vec3(0, -300, 0))                                                                            \
  POOL(GetQTE, UiRoot, "Prefabs/UI/UIQTE", QTE, 1, Vec3())                                          \
  POOL(GetKe, 血刻夹, "Animation/特效/Particle/血刻", Object, 1)                                    \
  POOL(GetKeBroken, 血刻夹, "Animation/特效/Particle/血刻护盾破碎", Object, 1)                      \
  POOL(GetHPIncreaseSingle, 血刻夹, "Animation/特效/Particle/角色回血特效", Object, 0)              \
  POOL(GetHPIncreaseContinued, 血刻夹, "Animation/特效/Particle/持续回血", Object, 1)               \
  POOL(GetHPCollect, 血刻夹, "Animation/特效/Particle/能量爆发", Object, 1)                         \
  POOL(GetHPFly, 血刻夹, "Animation/特效/Particle/能量飞行", Object, 1)                             \
  POOL(GetDustRun, 物理夹, "Animation/特效/灰尘/奔跑", Object, 0.5f)                                \
  POOL(GetDustJump, 物理夹, "Animation/特效/灰尘/起跳", Object, 1)                                  \
  POOL(GetDustDrop, 物理夹, "Animation/特效/灰尘/落地", Object, 1)                                  \
  POOL(GetSmokeBomb1, 物理夹, "Animation/特效/烟雾弹/烟雾弹1", Object, 0.7f)                        \
  POOL(GetSmokeBomb2, 物理夹, "Animation/特效/烟雾弹/烟雾弹2", Object, 0.7f)                        \
  POOL(GetGhostVad, 物理夹, "Animation/特效/残影/瓦德残影", Object, 1)                              \
  POOL(GetGhostDiru, 物理夹, "Animation/特效/残影/迪鲁残影", Object, 1)                             \
  POOL(GetChainsLine, 物理夹, "Animation/特效/锁链/锁链", Object, 1)                                \
  POOL(GetMapThunder1, 物理夹, "Animation/特效/落雷/落雷1", Object, 1)                              \
  POOL(GetMapThunder2, 物理夹, "Animation/特效/落雷/落雷2", Object, 1)                              \
  POOL(GetLineThunder, 物理夹, "Animation/特效/落雷/电线", Object, 1)                               \
  POOL(GetExplodeBomb, 物理夹, "Animation/特效/爆炸/手雷爆炸", Object, 1)                           \
  POOL(GetExplodeMultiBomb, 物理夹, "Animation/特效/爆炸/火药桶连爆", Object, 1)                    \
  POOL(GetExplodeMedicalBottle, 物理夹, "Animation/特效/爆炸/药瓶爆裂", Object, 1)                  \
  POOL(GetExplodeChiWen, 物理夹, "Animation/特效/爆炸/赤纹石爆炸", ParticleDeactive, 1)             \
  POOL(GetExplodeBox1, 物理夹, "Animation/特效/爆炸/娃娃爆炸", NotShipped, 1)                       \
  POOL(GetExplodeBox2, 物理夹, "Animation/特效/爆炸/榴弹爆炸", NotShipped, 1)                       \
  POOL(GetExplodeThunderBall, 物理夹, "Animation/特效/爆炸/雷球爆炸", Object, 1)                    \
  POOL(GetThunderShield, 物理夹, "Animation/特效/护盾/雷电护盾", Object, 1)                         \
  POOL(GetSnipeBullet, 道具夹, "Prefabs/Characters/Prop/狙击子弹", SnipeBullet, 1)                  \
  POOL(GetGangsterArrow, 道具夹, "Prefabs/Characters/Prop/女混混箭", EnemyMissile, 1)               \
  POOL(GetSwordManArrow, 道具夹, "Prefabs/Characters/Prop/剑客箭", EnemyMissile, 1)                 \
  POOL(GetAntelopeDart, 道具夹, "Prefabs/Characters/Prop/羚羊回旋镖", AntelopeDart, 1)              \
  POOL(GetDagger, 道具夹, "Prefabs/Characters/Prop/匕首", NotShipped, 1)                            \
  POOL(GetCrabPlier, 道具夹, "Prefabs/Characters/Prop/蟹钳", CrabPlier, 1)                          \
  POOL(GetBomb, 道具夹, "Prefabs/Characters/Prop/手雷", EnemyBomb, 1)                               \
  POOL(GetMedicalBottle, 道具夹, "Prefabs/Characters/Prop/药瓶", MedicalBottle, 1)                  \
  POOL(GetWinePot, 道具夹, "Prefabs/Characters/Prop/酒壶", EnemyWinePot, 1)                         \
  POOL(GetPipe, 道具夹, "Prefabs/Characters/Prop/水管", EnemyMissile, 1)                            \
  POOL(GetBoomerang, 道具夹, "Prefabs/Characters/Prop/回旋镖", NotShipped, 1)                       \
  POOL(GetSpiderBall, 道具夹, "Prefabs/Characters/Prop/蜘蛛丝", SpiderBall, 1)                      \
  POOL(GetSpiderBallDrop, 道具夹, "Prefabs/Characters/Prop/蛛丝落地", Object, 1)                    \
  POOL(GetThunderTrackBall, 道具夹, "Prefabs/Characters/Prop/跟踪雷球", ThunderBall, 1)             \
  POOL(GetThunderAttackBall, 道具夹, "Prefabs/Characters/Prop/攻击雷球", ThunderBall, 1)            \
  POOL(GetShootingBullet, 道具夹, "Prefabs/Characters/Prop/子弹", EnemyMissile, 0.6f)               \
  POOL(GetBeAttackDefault, 受击夹, "Animation/特效/Particle/手枪打中", Object, 0.5f)                \
  POOL(GetBeAttackByNailGun, 受击夹, "Animation/特效/Particle/钉枪打中", Object, 1)                 \
  POOL(GetBeAttackByChain, 受击夹, "Animation/特效/Particle/锁链打中", Object, 1)                   \
  POOL(GetBeAttackByQiJian, 受击夹, "Animation/特效/Particle/气剑打中", Object, 1)                  \
  POOL(GetBeAttackByJuJi, 受击夹, "Animation/特效/Particle/狙击打中", Object, 1)                    \
  POOL(GetBeAttackByJuJiCRIT, 受击夹, "Animation/特效/Particle/狙击暴击打中", Object, 1)            \
  POOL(GetBeAttackByJuJiTrick, 受击夹, "Animation/特效/Particle/狙击瞄点", Object, 1)               \
  POOL(GetBeAttackByJiFeng, 受击夹, "Animation/特效/Particle/疾风打中", Object, 1)                  \
  POOL(GetBeAttackByFeiNiao, 受击夹, "Animation/特效/Particle/飞鸟打中", Object, 1)                 \
  POOL(GetAttackAnimation, 攻击夹, "Animation/特效/蓄力/蓄力", Animator, 1)                         \
  POOL(GetAttackHold, 攻击夹, "Animation/特效/火花/火花", Object, 1)                                \
  POOL(GetAttackShouHuZhiShi, 攻击夹, "Animation/特效/守护之誓/守护之誓", Object, 1)                \
  POOL(GetAttackShieldGround, 攻击夹, "Animation/特效/砸地/木盾砸地", Object, 1)                    \
  POOL(GetAttackMouseGround, 攻击夹, "Animation/特效/砸地/巨鼠砸地", Object, 1)                     \
  POOL(GetAttackThunder, 攻击夹, "Animation/特效/雷击/雷击", Object, 0.5f)                          \
  POOL(GetBuffAttackEnhance, 攻击夹, "Animation/特效/Particle/攻击强化", Object, 1)                 \
  POOL(GetShootingEffectGun, 射击夹, "Animation/特效/火枪/火枪原", Object, 0)                       \
  POOL(GetShootingEffectShield, 射击夹, "Animation/特效/盾牌/盾牌激光", Object, 1)                  \
  POOL(GetAttackJiFeng, 时灵夹, "Animation/特效/Particle/疾风", Object, 0)                          \
  POOL(GetAttackFeiNiao, 时灵夹, "Animation/特效/Particle/飞鸟", Object, 1)                         \
  POOL(GetAttackFeiNiaoCharge, 时灵夹, "Animation/特效/Particle/飞鸟蓄力", Object, 1)               \
  POOL(GetAttackDiruFanJi, 时灵夹, "Animation/特效/Particle/迪鲁反击", Object, 1)                   \
  POOL(GetEffectTimeStopAttackRemain, 时灵夹, "Animation/特效/时停/时停斩痕", Object, 1)            \
  POOL(GetEffectTimeStopExtraAttack, 时灵夹, "Animation/特效/时停/超级时停", Object, 1)             \
  POOL(GetFuYeTimeStop, 时灵夹, "Animation/特效/时停/浮叶时停", Object, 1)                          \
  POOL(GetFuYeAttackArrow, 时灵夹, "Animation/特效/Particle/浮叶飞镖", Object, 1)                   \
  POOL(GetFuYeAttackShooting, 时灵夹, "Animation/特效/Particle/浮叶发射", Object, 1)                \
  POOL(GetFuYeAttackExplode, 时灵夹, "Animation/特效/Particle/浮叶飞镖爆炸", Object, 1)             \
  POOL(GetFuYeSupportDrop, 时灵夹, "Animation/特效/浮叶守护/浮叶守护", Object, Vec3(0.3f, 0.4f, 1)) \
  POOL(GetFuYeSupportShield, 时灵夹, "Animation/特效/Particle/浮叶守护盾", Object, 1)               \
  POOL(GetFuYeSupportExplode, 时灵夹, "Animation/特效/Particle/浮叶守护爆发", Object, 1)            \
  POOL(GetDollFallToGround, 娃娃夹, "Animation/特效/Particle/娃娃落地", Object, 1)                  \
  POOL(GetDollDrop, 娃娃夹, "Animation/特效/Particle/娃娃下落", Object, 1)                          \
  POOL(GetDollSnowStorm, 娃娃夹, "Animation/特效/Particle/娃娃暴风雪", Object, 1)                   \
  POOL(GetDollExplode, 娃娃夹, "Animation/特效/Particle/DollBoom", Object, 1)                       \
  POOL(GetDollExplodeRemain, 娃娃夹, "Animation/特效/Particle/娃娃余火", Object, 1)                 \
  POOL(GetDollRangeA, 娃娃夹, "Animation/特效/Particle/DollA", Object, 1)                           \
  POOL(GetDollRangeB, 娃娃夹, "Animation/特效/Particle/DollB", Object, 1)                           \
  POOL(GetTriangleAttack, 罗贝尔夹, "Animation/特效/三角攻击/三角攻击", Object, 1.2f)               \
  POOL(GetTriangleRange, 罗贝尔夹, "Animation/特效/三角攻击/三角范围", Object, 1)                   \
  POOL(GetWuXinCounterAttack, 罗贝尔夹, "Animation/特效/无心/无心反击", Object, 1)                  \
  POOL(GetHuaLiuAttack, 罗贝尔夹, "Animation/特效/花流/花流攻击", Object, 1)                        \
  POOL(GetHuaLiuRange, 罗贝尔夹, "Animation/特效/花流/花流范围", Object, 1)                         \
  POOL(GetMiniSlimer, MapRoot, "Prefabs/Characters/Enemy/迷你史莱姆", MiniLimer, 1)                 \
  POOL(GetMiniPlimer, MapRoot, "Prefabs/Characters/Enemy/迷你毒莱姆", MiniLimer, 1)                 \
  POOL(GetMantaStone, 角色夹, "Animation/特效/蝠鲼/岩突", Object, 1)                                \
  POOL(GetMantaVoice, 角色夹, "Animation/特效/蝠鲼/声波", Object, 1)                                \
  POOL(GetMantaLaser, 角色夹, "Animation/特效/Particle/蝠鲼激光", Object, 1)                        \
  POOL(GetSoheiJianQi, 角色夹, "Prefabs/Characters/Prop/僧兵剑气", EnemyMissile, 1)                 \
  POOL(GetSoheiAttract, 角色夹, "Animation/特效/Particle/僧兵吸引", Object, 1)                      \
  POOL(GetGovernorZhaoLaiRange, 角色夹, "Animation/特效/召雷/召雷范围", Object, 1)                  \
  POOL(GetBuffBleeding, Buff夹, "Animation/特效/Debuff/blood_04", Object, 0)                        \
  POOL(GetBuffLaceration, Buff夹, "Animation/特效/Debuff/裂伤", Object, 1)                          \
  POOL(GetBuffPoisoning, Buff夹, "Animation/特效/Debuff/中毒", Object, 1)                           \
  POOL(GetBambooLeaves, 环境夹, "Animation/特效/Particle/LeavesPS", Object, 1)
