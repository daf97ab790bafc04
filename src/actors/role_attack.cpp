// RoleCharacter: the characters in reach, and what a hit does.
#include <algorithm>

#include "actors/contact.h"
#include "actors/role_character.h"
#include "data/config/qv_config.h"
#include "data/enums/fighting.h"
#include "data/enums/states.h"
#include "enemies/enemy_service.h"
#include "engine/core/world.h"
#include "engine/math/rounded.h"
#include "framework/geometry/qv_graphic.h"
#include "framework/geometry/ray_cast_drawer.h"
#include "framework/helper/qv_helper.h"
#include "framework/helper/text.h"
#include "fx/go_cache_service.h"
#include "fx/impulse_source.h"
#include "ui/screen/ui_service.h"

namespace QV {

namespace {

constexpr float kHitInterval = 0.1f;

// The characters that were hit and pass the test.
template <class Test>
RoleCharacter::Targets Select(const std::vector<Hit>& hits, Test test) {
  return EachOnce(hits, [&](const Collider& met) {
    Character* character = met.object().InParents<Character>();
    return character && test(*character) ? character : nullptr;
  });
}

// Limits a cast to other camps than the attacker's: in a crowd this saves most of the work. Without a limit when casts
// are drawn for testers, or when a script replaces CanStrike.
Sought OtherCamps(const std::string& camp) {
  static Operation* const choice = findOperations("QV.RoleCharacter.CanStrike").front();
  if ((QVConfig::setupConfig && QVConfig::setupConfig->testEnable) || choice->Current()) return {};
  return {.test = [&camp](const Collider& met) {
    const auto* character = met.object().InParents<Character>();
    return character && character->object().tag != camp;
  }};
}

}  // namespace

// --- Characters in reach

RoleCharacter::Targets RoleCharacter::RayGroupAtkRange(const BasicAttack& basicAttack, float offAngle,
                                                       float attackLen) {
  const float length = attackLen == 0 ? basicAttack.attackRangeA : attackLen;
  switch (basicAttack.attackRangeType) {
    case AttackRangeType::方形:
      return RayBoxAtk(length, basicAttack.attackRangeB, offAngle);
    case AttackRangeType::扇形:
      return RayCircleAtk(length, basicAttack.attackRangeB, offAngle);
    default:
      LogOnce(CharacterName() + "'s " + nameOf(basicAttack.roleState) +
              " hits nobody: its row has no attackRangeType");
      return {};
  }
}

RoleCharacter::Targets RoleCharacter::RayBoxAtk(float length, float wight, float angle,
                                                std::optional<Vec3> center) {
  const Vec2 middle = center.value_or(object().position()).XY() + Direction(angle) * (length / 2);
  const auto hits = CastBox(middle, {length, wight}, angle, {}, OtherCamps(object().tag));
  if (QVConfig::setupConfig && QVConfig::setupConfig->testEnable)
    RayCastDrawer::DrawBox(hits, middle, {length, wight}, angle, {}, 0);
  return Select(hits, [this](const Character& other) { return CanStrike(other); });
}

RoleCharacter::Targets RoleCharacter::RayCircleAtk(float radius, float angle, float offAngle,
                                                   std::optional<Vec3> center) {
  const Vec3 self = object().position(), middle = center.value_or(self);
  // This range is drawn on the ground, and hits everybody who stands in it.
  const bool ring = angle >= 360 && QVHelper::IsEnemy(CharacterId());
  const auto hits = CastCircle(middle.XY(), radius, {}, OtherCamps(object().tag));
  return Select(hits, [&](const Character& other) {
    const Vec3 place = other.object().position();
    if (!CanStrike(other) || (ring && !IsInCircle(other, middle, radius))) return false;
    // The angle that this role's radius takes at that distance.
    const float own = AngleOf({Distance(self, place), GetColliderRadius(false)});
    return QVGraphic::IsInAngle(self, place, offAngle) <= angle / 2 + own;
  });
}

bool RoleCharacter::CanStrike(const Character& other) const {
  return other.object().tag != object().tag && other.CanBeReached();
}

bool RoleCharacter::RayMonomerAtkRange(const BasicAttack& basicAttack, Character* target) {
  const Targets targets = RayGroupAtkRange(basicAttack, GetTargetAngle(), 0);
  return std::find(targets.begin(), targets.end(), target) != targets.end();
}

RoleCharacter::Targets RoleCharacter::GetAroundRole(float range) {
  return Select(CastCircle(object().position().XY(), range),
                [this](const Character& other) { return &other != this; });
}

std::vector<Enemy*> RoleCharacter::GetAroundEnemy(float range) {
  std::vector<Enemy*> enemies;
  for (Character* character : GetAroundRole(range))
    if (auto* enemy = dynamic_cast<Enemy*>(character)) enemies.push_back(enemy);
  return enemies;
}

Character* RoleCharacter::GetNearestEnemy() { return EnemyService::Instance()->GetNearestEnemy(&object()); }

Object* RoleCharacter::DrawAttackRange(const BasicAttack& basicSkill, float len, float offAngle,
                                       const std::string& meshName, Object* meshParent, bool hitFlag) {
  constexpr Color kHit{0, 1, 0, 1};
  const Color color = hitFlag ? kHit : QVGraphic::GetColor(static_cast<int>(basicSkill.roleState));
  const std::string name = object().name + meshName;
  const Vec3 place = meshParent ? Vec3{} : object().position();
  Object* parent = meshParent ? meshParent : GoCacheService::Instance()->GetCacheParent(ECacheFolder::None);
  switch (basicSkill.attackRangeType) {
    case AttackRangeType::方形:
      return QVGraphic::DrawMeshRectangle(parent, name, place, len, basicSkill.attackRangeB, offAngle, color);
    case AttackRangeType::扇形:
      return QVGraphic::DrawMeshSector(parent, name, place, len, basicSkill.attackRangeB, offAngle, color);
    default:
      return nullptr;
  }
}

// --- Attacking

void RoleCharacter::AttackHarm(const Targets& hitTargetList, AttackParam attackParam) {
  if (!hitTargetList.empty()) Run(HarmRoutine({hitTargetList.begin(), hitTargetList.end()}, attackParam));
}

Routine RoleCharacter::HarmRoutine(std::vector<Ref<Character>> targets, AttackParam attack) {
  // All targets share one hit. What depends on the target is decided by the first one.
  std::shared_ptr<BeAttackParam> hit;
  if (attack.distanceBuff == 0 && attack.attackEnemyDebuff == 0) hit = CalculateHarm(attack);
  for (int i = 0; i < attack.damageTime; ++i) {
    if (i > 0) co_await Seconds{kHitInterval};
    for (const Ref<Character>& target : targets) {
      if (!target) continue;
      if (!hit) {
        if (QVHelper::IsEnemy(target->CharacterId())) attack.attackBuff -= attack.attackEnemyDebuff;
        if (Distance(object().position(), target->object().position()) < attack.distance)
          attack.attackBuff += attack.distanceBuff;
        hit = CalculateHarm(attack);
      }
      target->BeATK(hit);
    }
    std::erase_if(targets, [](const Ref<Character>& target) { return !target; });
    Targets alive;
    for (const Ref<Character>& target : targets) alive.push_back(target.get());
    HandleAttackHarm(alive);
  }
}

std::shared_ptr<BeAttackParam> RoleCharacter::CalculateHarm(const AttackParam& attackParam) {
  const int attack = GetAttackValue();
  const float buffs = GetBuffAttackAddition();
  const int value = Rounded(attack * (1 + buffs + attackParam.attackBuff));
  Log(FormatText("伤害{0}=当前攻击力{1}*(1+技能加成{2}+Buff加成{3})",
                 {value, attack, attackParam.attackBuff, buffs}));
  return BeAttackParam::Create(this, value, attackParam.beAttackedMove, attackParam.effectType);
}

int RoleCharacter::GetAttackValue() const {
  const RoleAttribute* attr = GetAttribute();
  return attr ? attr->GetATK() : 0;
}

float RoleCharacter::GetBuffAttackAddition() const {
  const RoleInfo* info = GetInfo();
  return info ? info->GetBuffAttack() : 0;
}

std::shared_ptr<BasicAttack> RoleCharacter::CurrentSkill() {
  return QVHelper::IsSkill(sequentState) ? GetAttackData(sequentState, EWeaponMode::None) : nullptr;
}

RoleCharacter::Crit RoleCharacter::GetCurrentCrit(bool showLog) {
  const auto skill = std::dynamic_pointer_cast<PlayerSkill>(CurrentSkill());
  const Crit crit = skill ? Crit{skill->criteRate, skill->criteDamage} : Crit{};
  if (showLog) Log(FormatText("技能暴击率{0}，技能暴击伤害加成={1}", {crit.rate, crit.damage}));
  return crit;
}

void RoleCharacter::VibrateScreen(Vec3 directionRange) {
  if (auto* source = object().Get<ImpulseSource>()) source->Raise(Middle().position(), directionRange);
}

// --- Being hit

float RoleCharacter::CalculateDef() {
  const auto skill = CurrentSkill();
  const float share = skill ? skill->defIncrease : 0;
  Log(FormatText("技能减伤：{0}", {share}));
  return share;
}

bool RoleCharacter::HandleHardStraight(const std::shared_ptr<BeAttackParam>& beAttackParam) {
  const auto skill = CurrentSkill();
  float toughness = skill ? skill->toughnessIncrease : 0;
  if (hasShield) {
    const auto row = GetAttackData(ERoleState::被攻击, EWeaponMode::None);
    const auto side = beAttackParam->beAttackedDirection;
    if (row && side == BeAttackedDirection::正面) toughness += row->toughnessIncreaseFront;
    if (row && side == BeAttackedDirection::背面) toughness += row->toughnessIncreaseBack;
  }
  beAttackParam->toughnessIncrease = toughness;
  return IntoHardStraight(beAttackParam);
}

bool RoleCharacter::IntoHardStraight(const std::shared_ptr<BeAttackParam>& beAttackParam) {
  const RoleAttribute* attr = GetAttribute();
  if (!attr) return false;
  const bool staggers =
      attr->IsHardStraight(beAttackParam->beHarm, beAttackParam->toughnessIncrease, GetMaxHp());
  Log(staggers ? "硬直True" : "硬直False");
  if (staggers)
    SetSequentState(ERoleState::被攻击, {beAttackParam});
  else
    CheckDie(nullptr);
  return staggers;
}

void RoleCharacter::SetInvincible(bool flag) {
  invincible = flag;
  if (QVConfig::showDebug)
    UIService::Instance()->ShowFloatText(CharacterName() + (flag ? "进入无敌状态" : "解除无敌状态"),
                                         CharacterId());
}

void RoleCharacter::AutoInvincible(float duration) { Run(InvincibleFor(duration)); }

Routine RoleCharacter::InvincibleFor(float seconds) {
  SetInvincible(true);
  co_await Seconds{seconds};
  SetInvincible(false);
}

bool RoleCharacter::CanBeReached() const { return sequentState != ERoleState::死亡; }

bool RoleCharacter::CheckInvicible() const {
  const RoleInfo* info = GetInfo();
  return invincible || (info && info->HasBuff(EBuff::无敌));
}

}  // namespace QV
