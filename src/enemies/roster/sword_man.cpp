// The hired swordsman: parries hits from the front, and after several hits those from behind, too. He enters phase 2
// if the story allows it. With little life left he prepares his strongest attack, which enough harm interrupts.
#include "actors/camp_attack.h"
#include "actors/running_time.h"
#include "app/host/game.h"
#include "data/enums/equipment.h"
#include "data/enums/fighting.h"
#include "data/enums/head_words.h"
#include "data/enums/motions.h"
#include "data/enums/states.h"
#include "data/enums/story.h"
#include "data/save/save_data.h"
#include "enemies/boss.h"
#include "enemies/enemy_ai.h"
#include "enemies/enemy_service.h"
#include "enemies/enemy_states.h"
#include "engine/core/random.h"
#include "engine/core/world.h"
#include "engine/math/rounded.h"
#include "framework/event_types.h"
#include "framework/helper/qv_helper.h"
#include "fx/go_cache_service.h"
#include "player/hero/hero.h"
#include "player/partner/vod_eziz.h"
#include "player/player_service.h"
#include "story/dialogue/dialogue_mgr.h"
#include "story/host/event_mgr.h"
#include "story/world/scene_proxy.h"
#include "ui/tips/tip_records.h"
#include "world/map_mgr.h"
#include "world/path_engine.h"

namespace QV {

namespace {

constexpr ERoleState kParry{101}, kDash{201}, kNearStrike{202}, kFarDash{203}, kChainDash{204}, kCharge{209},
    kUltimateCharge{210};

constexpr float kUltimateLife = 0.3f;  // share of life
constexpr int kChainStrikes = 3;
constexpr int kArrowCount = 5;
constexpr float kPotFlightSeconds = 0.3f;
constexpr float kArrowAngle = 10;  // degrees
constexpr float kStepLength = 2;   // units of a step
constexpr Vec3 kWordOffset{0.3f, 0, 0};

void Announce(const char* text) { Notify(QVEventType::CV_GAME_INFOCENTER, TextInfo{.text = text}); }

}  // namespace

class SwordmanAIPolicy : public EnemyAIPolicy {
 public:
  SwordmanAIPolicy() { aiType = EAIPolicyType::攻击; }

  void ThinkFunction() override {
    if (CheckStatic()) return;
    const EnemyService& enemies = *EnemyService::Instance();
    const Character* old = enemy->ATKTarget.get();
    if (old && old->object().active()) {
      if (!enemies.CheckTargetEffective(old)) enemy->ChangeATKTarget(nullptr, true, true);
    } else if (changeTargetInterval <= 0) {
      Hero* hero = PlayerService::Instance()->Hero.get();  // he also watches a hero outside the battle area
      if (hero && !enemies.CheckTargetEffective(hero)) enemy->ChangeATKTarget(hero, false, true);
      SetChangeInterval(0);
    }
    if (!enemy->IsAIFree()) return;
    attackInterval -= timeBar;
    if (attackInterval > 0) return SetPatrol();
    if (RoleCharacter* target = enemy->GetATKTarget(false)) {
      enemy->ChangeATKTarget(target, false, true);
      enemy->SetAI(EAIBehaviour::战斗);
    }
    SetAttackInterval(0, true);
  }
};

class SwordMan : public Boss {
 public:
  RECORD(SwordMan)
  int harmCumulativeInChargeState = 0;  // attack values taken while he prepares his strongest attack
  Vec3 parriedFrom;

  const StateTable& States() const override;

  void InitAttribute() override {
    Boss::InitAttribute();
    const MapMgr* map = GameFacade::GetMapMgr();
    const float share = map ? map->boss1HpRatio : 1;
    info->attr.HP = Rounded(static_cast<float>(GetMaxHp()) * share);
    UpdateHP();
  }

  RoleCharacter* ChooseATKTarget(const std::vector<RoleCharacter*>& players) override {
    return players.empty() ? nullptr : RandomItem(players);
  }

  void BeATK(const std::shared_ptr<BeAttackParam>& hit) override {
    Boss::BeATK(hit);
    if (QVHelper::IsPlayer(hit->GetAttackerId())) harmCumulativeInChargeState += hit->attackValue;
    if (realeaseXueYueHua || GetHpRate() <= 0 || GetHpRate() >= kUltimateLife) return;
    realeaseXueYueHua = true;
    if (sequentState == ERoleState::被攻击 && sequentStateHandler)
      sequentStateHandler->nextState = kUltimateCharge;
    else
      SetSequentState(kUltimateCharge);
  }

  BeAttackedDirection HandleDefend(const Character* attacker) override {
    const auto habits =
        std::dynamic_pointer_cast<EnemyPhysics>(GetAttackData(ERoleState::被攻击, EWeaponMode::None));
    if (std::exchange(allowMonitor, false)) Run(MonitorZhaoJiaTime(habits ? habits->timeChangeState : 0));
    ++monitorZhaoJiaTime;
    const BeAttackedDirection side = Boss::HandleDefend(attacker);
    if (!IsFree()) return side;

    const bool enough = habits && monitorZhaoJiaTime >= habits->beAttackCount;
    if (!enough && side == BeAttackedDirection::背面) return side;
    if (attacker) parriedFrom = attacker->object().position();
    SetSequentState(kParry);
    if (!enough) return BeAttackedDirection::None;
    Log(std::to_string(monitorZhaoJiaTime) + "次被攻击触发招架");
    monitorZhaoJiaTime = 0;
    if (auto* policy = dynamic_cast<EnemyAIPolicy*>(aiPolicy.get())) policy->attackInterval = 0;
    return BeAttackedDirection::None;
  }

  int ReduceKe(int attackerId, int harm) override {
    const int taken = Boss::ReduceKe(attackerId, harm);
    SaveData* save = SceneProxy::CurrentSave();
    if (taken > 0 && info->attr.Ke <= 0 && phase == 1 && save && save->openData.openSwordManAttackPeriod2)
      ChangePeriod();
    return taken;
  }

  void Die(int attackerId) override {
    Boss::Die(attackerId);
    Announce("Boss已死亡");
  }

 private:
  void ChangePeriod() {
    phase = 2;
    Announce("Boss进入第二阶段");
    StartIdle();
    if (EventMgr* events = GameFacade::GetEventMgr()) events->PlayMovie("雇佣剑客切换阶段演出");
    const PlayerService& players = *PlayerService::Instance();
    if (players.Hero) players.Hero->StartIdle();
    if (players.VodEziz) players.VodEziz->StartIdle();
  }

  Routine MonitorZhaoJiaTime(float seconds) {
    monitorZhaoJiaTime = 0;
    co_await Seconds{seconds};
    monitorZhaoJiaTime = 0;
    allowMonitor = true;
  }

  int monitorZhaoJiaTime = 0;  // hits taken lately
  bool allowMonitor = true;
  bool realeaseXueYueHua = false;
};

namespace {
SwordMan& ManOf(const StateSequent& state) { return static_cast<SwordMan&>(*state.roleCharacter); }
}  // namespace

// --- Skills. His sword and his arrows make players bleed.

class SwordmanStateCombat : public EnemyStateSkill {
 public:
  void HandleHarm(const std::vector<Character*>& targets) override {
    EnemyStateSkill::HandleHarm(targets);
    for (Character* target : targets) Afflict(*target, EBuff::裂伤);
  }

  void OnClipEvent(std::string_view name, const Value& argument) override {
    if (name == "SwordmanArrow") ShootArrow(argument.As<float>());
  }

  void ShootArrow(float offsetAngle) {
    const auto hit = FixedHarm();
    const float middle = roleCharacter->GetTargetAngle() + offsetAngle;
    for (int i = 0; i < kArrowCount; ++i)
      Shoot(GoCacheService::Instance()->GetSwordManArrow(), PartPlace("箭"),
            middle + kArrowAngle * static_cast<float>(i - kArrowCount / 2), hit);
  }
};

class SwordmanStateZhaoJia : public SwordmanStateCombat {
 public:
  void OnStart() override {
    SwordmanStateCombat::OnStart();
    roleCharacter->HeadWord(EHeadWord::叮, roleCharacter->GetTipPos() + kWordOffset, 0.2f);
    roleCharacter->UpdateMoveDirection(ManOf(*this).parriedFrom);
  }

  // There are two motions: 340 for facing left, 140 for facing right.
  void OnMotion() override {
    const float facing = roleCharacter->GetDefaultAngle();
    PlayMotion(Motion::Always(EMotion(facing > 90 && facing <= 270 ? 340 : 140)));
  }
};

class SwordmanStateAngLong : public SwordmanStateCombat {
 public:
  void OnStart() override {
    SwordmanStateCombat::OnStart();
    DashTo(ShortOfTarget(0.8f), {.seconds = kFrameSeconds, .passes = true});
  }

  // Start data: whether the motion halts at its freeze mark.
  void OnParam(const StartData& data) override {
    freezeFrame = false;
    Take(data, 0, freezeFrame);
  }

  bool HandleHit() override {
    ShowPart("昂龙冲刺");
    return SwordmanStateCombat::HandleHit();
  }
};

class SwordmanStateFengYue : public SwordmanStateCombat {
 public:
  void OnStart() override {
    SwordmanStateCombat::OnStart();
    CreateAttackIndicator();
    ShowAttackIndicator(attackRange);
  }

  bool HandleHit() override {
    ShowPart("风月");
    return SwordmanStateCombat::HandleHit();
  }
};

// Dashes past his target.
class SwordmanStateLong : public SwordmanStateCombat {
 public:
  void OnStart() override {
    SwordmanStateCombat::OnStart();
    Dash();
  }

  bool HandleHit() override {
    EnableCombat(false);
    ShowPart("风月");
    return SwordmanStateCombat::HandleHit();
  }

 protected:
  void Dash() {
    if (!roleCharacter->ATKTarget) return;  // without a target he strikes where he stands
    const Vec3 place = roleCharacter->object().position(), past = ShortOfTarget(-0.7f);
    const float way = FreeWay();
    const Vec3 goal = Distance(place, past) > way ? place + Vec3(Direction(attackAngle) * way) : past;
    DashTo(goal, {.seconds = 2 * kFrameSeconds, .passes = true, .idleAfter = true});
  }
};

// The same against several targets, one after another.
class SwordmanStateXueYueHua : public SwordmanStateLong {
 public:
  void OnStart() override {
    SwordmanStateLong::OnStart();
    strikes = 1;
  }

  void NextState() override {
    RoleCharacter* next = strikes < kChainStrikes ? ManOf(*this).GetATKTarget(true) : nullptr;
    if (!next) return SwordmanStateLong::NextState();
    ++strikes;
    roleCharacter->ChangeATKTarget(next, false, true);
    attackAngle = roleCharacter->GetTargetAngle();
    Run(NextAttack());
  }

 private:
  Routine NextAttack() {
    PlayMotion(Motion::Always(EMotion::斜下闲置));
    co_await WaitTimeStopAction(2 * kFrameSeconds);
    Dash();
    OnMotion();
  }

  int strikes = 0;
};

// A wine pot that flies straight and stuns the players that it touches.
class EnemyWinePot : public PropAttack {
 public:
  RECORD(EnemyWinePot)

  void Init(Vec3 targetPos, float time) {
    harmTime = time;
    Run(IEFly(targetPos));
  }

  void DifferentCamp(Character& character) override {
    if (!QVHelper::IsPlayer(character.CharacterId())) return;
    if (auto* player = dynamic_cast<RoleCharacter*>(&character))
      player->SetSequentState(ERoleState::眩晕, {harmTime});
  }

 private:
  Routine IEFly(Vec3 targetPos) {
    const Vec3 from = object().position();
    const std::function<void(float)> fly = [this, from, targetPos](float share) {
      object().SetPosition(Lerp(from, targetPos, share));
    };
    co_await RunningTime(kPotFlightSeconds, fly);
    object().SetActive(false);
  }

  float harmTime = 0;
};

class SwordmanStateQianKunYiZhi : public SwordmanStateCombat {
 public:
  void NextState() override {
    const Character* target = roleCharacter->ATKTarget.get();
    if (!target) return SwordmanStateCombat::NextState();
    Sound();
    Object* pot = ShowAt(GoCacheService::Instance()->GetWinePot(), roleCharacter->object().position());
    if (pot)
      pot->GetOrAdd<EnemyWinePot>()->Init(target->object().position() + Vec3{0, 0.5f, 0}, skill->harmTime);
    roleCharacter->SetSequentState(kCharge);
  }
};

class SwordmanStateHeJiu : public SwordmanStateCombat {
 public:
  void OnStop() override {
    SwordmanStateCombat::OnStop();
    Recover();
  }
};

// Charges for a random time. The next attack depends on the phase and on the target's distance.
class SwordmanStateChargeJuHe : public SwordmanStateCombat {
 public:
  void OnClipEvent(std::string_view name, const Value& argument) override {
    if (name == "SwormanCharge") Run(IECharge());
  }

 private:
  Routine IECharge() {
    const auto hundredths = [](float seconds) { return Rounded(seconds * 100); };
    const float time =
        static_cast<float>(Random(hundredths(skill->chargeTimeMin), hundredths(skill->chargeTimeMax))) / 100;
    roleCharacter->Log("居合蓄力时间：" + Value(time).ToText() + "秒");
    co_await WaitTimeStopAction(time);
    const auto target = roleCharacter->GetTargetPos();
    if (ManOf(*this).phase == 2) {
      roleCharacter->SetSequentState(kFarDash);
    } else if (target) {
      const bool far = Distance(*target, roleCharacter->object().position()) > roleCharacter->Reach();
      roleCharacter->SetSequentState(far ? kDash : kNearStrike);
    }
  }
};

class SwordmanStateChargeDaZhao : public SwordmanStateCombat {
 public:
  void OnStart() override {
    SwordmanStateCombat::OnStart();
    if (DialogueMgr* words = GameFacade::GetDialogueMgr())
      words->HitMurmurCondition(EMurmurOpenType::雇佣剑客进入大招蓄力状态, {});
  }

  void OnClipEvent(std::string_view name, const Value& argument) override {
    if (name == "SwormanCharge") Run(IECharge());
  }

 private:
  Routine IECharge() {
    ManOf(*this).harmCumulativeInChargeState = 0;
    co_await WaitTimeStopAction(skill->chargeTime);
    if (skill->harmCumulative > static_cast<float>(ManOf(*this).harmCumulativeInChargeState)) {
      roleCharacter->SetSequentState(kChainDash);
      co_return;
    }
    Hero* hero = PlayerService::Instance()->Hero.get();
    const auto broken = BeAttackParam::Create(hero, 0, 0);
    broken->beAttackedDirection = roleCharacter->GetBeAttackedDirection(hero);
    roleCharacter->SetSequentState(ERoleState::被攻击, {broken});
  }
};

class SwordmanStateDead : public EnemyStateDead {
 public:
  // His first two defeats each improve a skill of the partner.
  void OnStart() override {
    SaveData* save = SceneProxy::CurrentSave();
    if (!roleCharacter->isDead && save) {
      const int deaths = ++save->openData.swordManDeadTime;
      if (deaths == 1) Boss::Teach(RoleStateHongLian::飞燕, 1);
      if (deaths == 2) Boss::Teach(RoleStateHongLian::疾风, 2);
    }
    EnemyStateDead::OnStart();
  }
};

// --- AI

class SwordmanAIWander : public EnemyAIWander {
 public:
  void OnInit() override { timeCheckMove = randomInterval = 0.1f * static_cast<float>(Random(5, 15)); }

  void CheckMove() override { search.Run(aiRole, Search()); }

 private:
  // Takes a step towards his target or back, as soon as a path is found.
  Routine Search() {
    while (aiRole->ATKTarget && aiRole->sequentState == ERoleState::闲置) {
      const bool back = Random(0, 100) > 50;
      MapMgr* map = GameFacade::GetMapMgr();
      const MapMgr::Cells* blocked = map ? map->GetTileObstacle() : nullptr;
      const TileGrid* grid = blocked && map->pathEngine ? map->pathEngine->Grid() : nullptr;
      if (!grid) co_return;
      const Vec3 goal = GetNextRandomPos(back);
      if (blocked->contains(grid->WorldToCell(goal))) {
        co_await FixedStep{};
        continue;
      }
      const auto path = map->GetPathLine(aiRole, goal, true);
      if (path && !path->empty()) {
        if (back)
          aiRole->StartBacking(*path);
        else
          aiRole->StartRunning(*path);
        co_return;
      }
      co_await Seconds{0.1f};
    }
  }

  Vec3 GetNextRandomPos(bool isBack) const {
    const Vec3 place = aiRole->object().position();
    const auto target = aiRole->GetTargetPos();
    if (!target) return place;
    const Vec3 way = aiRole->Towards(*target) * kStepLength;
    return isBack ? place - way : place + way;
  }

  RoutineSlot search;
};

const StateTable& SwordMan::States() const {
  static const StateTable kStates = {
      Enemy::kBaseStates,
      {8, "死亡", New<SwordmanStateDead>, Motion::Always(EMotion::死亡), {.sound = kFall}},
      {kParry, "招架", New<SwordmanStateZhaoJia>, {}, {.sound = 114}},
      {kDash, "昂龙", New<SwordmanStateAngLong>, Motion::ByAttackAngle(41), {.sound = kWindUp}},
      {kNearStrike, "风月", New<SwordmanStateFengYue>, Motion::ByAttackAngle(42), {.sound = kWindUp}},
      {kFarDash, "胧", New<SwordmanStateLong>, Motion::ByAttackAngle(43), {.sound = kWindUp}},
      {kChainDash, "雪月花", New<SwordmanStateXueYueHua>, Motion::ByAttackAngle(43), {.sound = kWindUp}},
      {205,
       "鸣神射法",
       New<SwordmanStateCombat>,
       Motion::ByAttackAngle(45),
       {.hitSound = 136, .far = 40, .phase = 1}},
      {206,
       "射法二连",
       New<SwordmanStateCombat>,
       Motion::ByAttackAngle(46),
       {.hitSound = 136, .far = 90, .phase = 2}},
      {207,
       "乾坤一掷",
       New<SwordmanStateQianKunYiZhi>,
       Motion::ByAttackAngle(48),
       {.sound = kHeavyWindUp, .hitSound = 137, .near = 20, .far = 90, .phase = 2}},
      {208, "喝酒", New<SwordmanStateHeJiu>, Motion::Always(EMotion(347))},
      {kCharge,
       "居合",
       New<SwordmanStateChargeJuHe>,
       Motion::ByAttackAngle(49),
       {.sound = kHeavyWindUp, .near = 60, .far = 60}},
      {kUltimateCharge,
       "大招蓄力",
       New<SwordmanStateChargeDaZhao>,
       Motion::ByAttackAngle(50),
       {.sound = kHeavyWindUp, .near = 20, .far = 60, .phase = 2}},
      {EAIBehaviour::巡逻, New<SwordmanAIWander>},
      {New<SwordmanAIPolicy>},
  };
  return kStates;
}

}  // namespace QV
