// More skills of the partner. Only events and scripts start them.
#include "actors/camp_attack.h"
#include "actors/skill_range.h"
#include "app/host/game.h"
#include "data/config/qv_config.h"
#include "data/enums/head_words.h"
#include "data/enums/players.h"
#include "data/enums/screens.h"
#include "data/enums/story.h"
#include "enemies/enemy_service.h"
#include "engine/core/random.h"
#include "engine/core/world.h"
#include "framework/event_types.h"
#include "framework/geometry/qv_graphic.h"
#include "framework/timer_service.h"
#include "fx/go_cache_service.h"
#include "fx/scene_camera_mgr.h"
#include "player/hero/hero.h"
#include "player/partner/vod_eziz.h"
#include "player/partner/vod_eziz_combat.h"
#include "player/player_service.h"
#include "story/dialogue/dialogue_mgr.h"
#include "ui/hud/hud_text.h"

namespace QV {

namespace {

constexpr float kHeroDistance = 0.6f, kBackSeconds = 2 / QVConfig::FrameRate;
constexpr float kBehindEnemy = 1, kAtEnemy = 0.1f;  // kAtEnemy is used when a wall is too near
constexpr float kRadius = 10;
constexpr float kButtonSeconds = 0.2f;

constexpr int kDaggerHealing = 5;
constexpr float kDaggerSeconds = 0.1f, kDaggerStep = 4, kDaggerReach = 0.1f;

// Shows nothing when there is no DialogueMgr. The random values keep texts that rise together from
// looking alike.
void ShowRisingText(const RoleCharacter& role, const std::string& text) {
  if (DialogueMgr* words = GameFacade::GetDialogueMgr())
    words->HudText(&role.object(), text, {1, 1, 1, 1}, HudGuidance::Up, static_cast<float>(Random(2, 5)), 35,
                   static_cast<float>(Random(20, 30)));
}

// Without attack data a skill counts as over, so it ends at its first check instead of running
// forever.
bool IsOver(const StateConcurrent& state) {
  return !state.attackData || state.timeCount > state.attackData->attackDuration;
}

}  // namespace

// Dashes back to the hero.
class DiruStateHLGuiChao : public VodEzizStateCombat {
 public:
  // The goal is measured from the hero towards her, so she stops on her own side of him: with him
  // at x = 0 and her at x = 5, the goal is x = 0.6. Without a hero she dashes to where she stands,
  // and idleAfter still takes her out of the state.
  void OnStart() override {
    VodEzizStateCombat::OnStart();
    const Vec3 self = vodEziz->object().position();
    const Hero* hero = PlayerService::Instance()->Hero.get();
    DashTo(hero ? MoveToward(hero->object().position(), self, kHeroDistance) : self,
           {.seconds = kBackSeconds, .passes = true, .idleAfter = true, .flies = true});
  }

  void OnMotion() override {
    VodEzizStateCombat::OnMotion();
    EnableCombat(true);
  }
};

class DiruStateHLGuiChaoPlus : public DiruStateHLGuiChao {
 public:
  // Also makes her invincible for a while.
  void OnStart() override {
    // The dash is started first; the protection comes on top of it and does not change its goal.
    DiruStateHLGuiChao::OnStart();
    ProtectForAWhile();
  }
};

// Jumps behind the farthest enemy in front of her.
class DiruStateHLGuiJiFeng : public VodEzizStateCombat {
 public:
  // She turns to an enemy before the goal is worked out, because GetSkillTarget looks along her
  // target angle. The jump is a single change of position, so nothing on the way stops her except
  // what GetSkillTarget itself checks.
  void OnStart() override {
    FaceNearestEnemy(true, true);
    VodEzizStateCombat::OnStart();
    vodEziz->object().SetPosition(GetSkillTarget());
  }

  // Damage time and push come from the PlayerSkill row. With no row, or a row of another type, the
  // cast gives null and nobody is harmed.
  void HandleHarm(const std::vector<Character*>& targets) override {
    const auto* skill = dynamic_cast<const PlayerSkill*>(attackData.get());
    if (!skill) return;
    vodEziz->AttackHarm(targets, {.damageTime = skill->damageTime,
                                  .attackBuff = CaculateAttackBuff(),
                                  .beAttackedMove = skill->beAttackedMove});
  }

  // Looks along a segment of length attackRange. With enemies 3 and 5 away the goal is 5 + 1 = 6
  // ahead, or 5.1 if the map blocks the way to 6. The distance is taken to the enemy's position
  // and not to the point where the segment meets it, so the goal can lie beyond attackRange.
  Vec3 GetSkillTarget() {
    const Vec3 self = vodEziz->object().position();
    const Vec3 ahead{Direction(vodEziz->GetTargetAngle())};
    const Vec2 from = self.XY(), to = (self + ahead * attackRange).XY();
    // Zero also means that no enemy was found, so an enemy exactly at her position does not count.
    float farthest = 0;
    for (const RoleCharacter* enemy : QVGraphic::GetColliderRole(CastSegment(from, to), {"Enemy"}))
      farthest = std::max(farthest, Distance(self, enemy->object().position()));
    if (farthest > 0) {
      const Vec3 behind = self + ahead * (farthest + kBehindEnemy);
      const bool blocked = QVGraphic::CheckMapRangeBlock(vodEziz, self, behind);
      return blocked ? self + ahead * (farthest + kAtEnemy) : behind;
    }
    // No enemy ahead: she stops at the first map collider in the order of the hits, or goes the
    // full attackRange when there is none.
    for (const Hit& hit : CastSegment(from, to, {LayerMask("Collision")}))
      if (hit.collider->object().tag == "Map") return self + ahead * hit.distance;
    return self + ahead * attackRange;
  }
};

// Returns the angles to the enemies around her, one after another. For scripts.
class DiruStateSanHua : public VodEzizStateCombat {
 public:
  // The enemies found when the state began; those who come near later are not added.
  std::vector<Ref<Enemy>> enemyList;
  // Place in enemyList of the enemy whose angle is returned next.
  int index = 0;

  void OnStart() override {
    VodEzizStateCombat::OnStart();
    EnableCombat(true);
    const auto around = vodEziz->GetAroundEnemy(kRadius);
    enemyList.assign(around.begin(), around.end());
    index = 0;
  }

  // Degrees; random without enemies.
  float GetAngle() {
    // Enemies may be gone since the start. They are removed before the count is used, and the
    // check for an empty list must stay ahead of the modulo, which would otherwise divide by zero.
    std::erase_if(enemyList, [](const Ref<Enemy>& enemy) { return !enemy; });
    if (enemyList.empty()) return static_cast<float>(Random(0, 360));
    // The list may have become shorter than index. With index 2 and two enemies left, 2 % 2 = 0
    // begins again at the front, and index becomes 1 for the next call.
    const std::size_t next = static_cast<std::size_t>(index) % enemyList.size();
    index = static_cast<int>((next + 1) % enemyList.size());
    return vodEziz->GetTargetAngle(&enemyList[next]->object());
  }
};

// Hits every enemy on the screen.
class DiruStateScreenAttack : public VodEzizStateCombat {
 public:
  // Does all its work at once and goes to idle. Without a camera there is no view to test against,
  // so nobody is hit.
  void OnMotion() override {
    const SceneCameraMgr* camera = GameFacade::GetCameraMgr();
    if (!camera) return Idle();
    std::vector<Character*> seen;
    // The test uses the enemy's position only: one whose edge is visible but whose position is
    // outside the view is left out.
    for (const DistanceEnemy& one :
         EnemyService::Instance()->GetSortedDistanceEnemyList(vodEziz->object().position()))
      if (camera->IsInView(one.enemy->object().position())) seen.push_back(one.enemy);
    JiFengAttack(seen, 1);
    // The effect appears at a random place and angle within the view, even when no enemy was seen.
    ShowAt(GoCacheService::Instance()->GetEffectTimeStopExtraAttack(), camera->RadomWordPosInView(),
           static_cast<float>(Random(-180, 180)));
    Idle();
  }
};

// --- Passive skills

// Draws a circle around her when the hero is near, or after `waitTime`.
class DiruStateHuiTian : public StateConcurrent {
 public:
  int waitTime = 10;  // seconds
  // False while she waits, true once the circle is open; it decides what timeCount means in
  // MyUpdate.
  bool startFlag = false;
  Ref<SkillRange> skillRange;

  void OnStart() override {
    StateConcurrent::OnStart();
    ShowRisingText(*roleCharacter, "回天");
    const bool near = PlayerService::Instance()->GetTwoRoleDistance() <= attackRange;
    // Sends the focus event with None for both values a little later, and not during the start
    // itself.
    if (StoppedTime::IsOn())
      After(kButtonSeconds, roleCharacter,
            [] { Notify(QVEventType::CV_SKILL_FOCUS, ESkillButtonType::None, ERoleState::None); });
    // Sets the wait as already over, so the next MyUpdate opens the circle. Otherwise she asks for
    // the hero with a murmur.
    if (StoppedTime::IsOn() || near)
      timeCount = static_cast<float>(waitTime);
    else if (DialogueMgr* words = GameFacade::GetDialogueMgr())
      words->HitMurmurCondition(EMurmurOpenType::迪鲁使用回天);
  }

  // timeCount serves twice: first for the wait, then for the life of the circle. If the hero comes
  // near after 4 of the 10 seconds, OpenSkill sets it back to 0, and the full attackDuration
  // counts from there.
  void MyUpdate() override {
    StateConcurrent::MyUpdate();
    if (startFlag) {
      if (IsOver(*this)) OnStop();
    } else if (timeCount >= static_cast<float>(waitTime) ||
               PlayerService::Instance()->GetTwoRoleDistance() <= attackRange) {
      OpenSkill();
    }
  }

  // The field is emptied before the circle is switched off, so a second stop does not touch it
  // again. It is still null when the skill stops during the wait.
  void OnStop() override {
    if (const auto circle = std::exchange(skillRange, nullptr)) circle->Deactive();
    StateConcurrent::OnStop();
  }

  // The reset of timeCount is needed: with the 10 seconds of waiting still in it, a shorter
  // attackDuration would be over at once. The circle is made to follow her, since ShowReach is
  // only given the place where she stands now.
  void OpenSkill() {
    timeCount = 0;
    startFlag = true;
    skillRange = ShowReach(roleCharacter->CharacterId(), roleCharacter->object().position(), attackRange);
    if (skillRange) skillRange->object().GetOrAdd<FollowTarget>()->Follow(&roleCharacter->object(), {});
  }
};

// Has no effect of its own beyond the text; it keeps the state running until attackDuration has
// passed.
class DiruStateYuHui : public StateConcurrent {
 public:
  void OnStart() override {
    StateConcurrent::OnStart();
    ShowRisingText(*roleCharacter, "余晖");
  }

  void MyUpdate() override {
    StateConcurrent::MyUpdate();
    if (IsOver(*this)) OnStop();
  }
};

// VodEziz::kBaseStates takes this whole table in, so a number used here must not clash with one
// there.
const StateTable VodEziz::kScriptedStates = {
    Player::kBaseStates,
    {211, "归巢", New<DiruStateHLGuiChao>, Motion::ByFacing(41), {.word = EHeadWord::嗵1}},
    {212, "归巢强化", New<DiruStateHLGuiChaoPlus>, Motion::ByFacing(41), {.word = EHeadWord::嗵1}},
    {213, "鬼疾风", New<DiruStateHLGuiJiFeng>, Motion::ByFacing(44)},
    {214, "散花", New<DiruStateSanHua>, {}, {.word = EHeadWord::嗖}},
    {215, "全屏攻击", New<DiruStateScreenAttack>, {}, {.hitSound = 101}},
    {311, "回天", New<DiruStateHuiTian>},
    {312, "余晖", New<DiruStateYuHui>},
};

// --- A thrown knife. It stays where it hit; when the hero picks it up, it heals him and flies back to the partner.

NAMED_ENUM(EDaggerState, 攻击 = 0, 落地, 飞回)

class Dagger : public PropAttack {
 public:
  RECORD(Dagger)
  EDaggerState HoverSign = EDaggerState::攻击;

  // A lying knife does no harm. One on its way back still does, and the touch drops it again: the
  // state leaves 飞回, FlyDiru ends, and the hero has to pick it up once more.
  void DifferentCamp(Character& character) override {
    if (HoverSign != EDaggerState::落地) PropAttack::DifferentCamp(character);
    Stand(EDaggerState::落地);
  }

  void SameCamp(Character& character) override {
    // A knife just thrown passes its own side, so she cannot catch it at the moment of the throw.
    if (HoverSign == EDaggerState::攻击) return;
    if (auto* hero = dynamic_cast<Hero*>(&character); hero && HoverSign == EDaggerState::落地) {
      hero->AddHP(kDaggerHealing, true);
      Stand(EDaggerState::飞回);
      Run(FlyDiru());
    }
    // She takes the knife while it lies as well as while it flies back. Only here does it return
    // to her count, so a knife that never touches her is not added.
    auto* diru = dynamic_cast<VodEziz*>(&character);
    if (!diru || diru->playerId != EPlayerId::浮叶 || !diru->info) return;
    object().SetActive(false);
    HoverSign = EDaggerState::攻击;
    ++diru->info->attr.Knife;
    Notify(QVEventType::CV_VODEZIZ_KNIFE_REFRESH);
  }

  // Lands from any state, including the flight back.
  void Other(const std::string& tag, Object& node) override { Stand(EDaggerState::落地); }

  // A knife that is switched on again must not keep the state of its last use, or it would lie
  // there without doing harm.
  void OnEnable() override {
    PropAttack::OnEnable();
    HoverSign = EDaggerState::攻击;
  }

 private:
  // Forget earlier hits: the same character may touch the knife again.
  void Stand(EDaggerState state) {
    // FlyDiru moves the knife by setting its position, so speed left over from the throw would
    // carry it off course.
    if (auto* body = object().Get<Body>()) body->velocity = {};
    HoverSign = state;
    hitTargets.Clear();
  }

  // Moves 4 units every 0.1 seconds towards where she is at that moment: from 10 away it comes to
  // 6, then 2, then reaches her. The routine only brings the knife there; SameCamp does the
  // catching and changes the state.
  Routine FlyDiru() {
    while (HoverSign == EDaggerState::飞回) {
      co_await Seconds{kDaggerSeconds};
      const auto* diru = PlayerService::Instance()->VodEziz.get();
      if (!diru) co_return;
      const Vec3 place = object().position(), goal = diru->object().position();
      if (Distance(place, goal) <= kDaggerReach) co_return;
      object().SetPosition(MoveToward(place, goal, kDaggerStep));
    }
  }
};

}  // namespace QV
