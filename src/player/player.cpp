#include "player/player.h"

#include <array>
#include <cmath>

#include "actors/character_model.h"
#include "app/audio/audio_system.h"
#include "app/host/game.h"
#include "app/resources/resource_mgr.h"
#include "data/characters/character_config.h"
#include "data/characters/weapons.h"
#include "data/config/qv_config.h"
#include "data/enums/bearing.h"
#include "data/enums/fighting.h"
#include "data/enums/maps.h"
#include "data/enums/motions.h"
#include "data/enums/players.h"
#include "data/enums/states.h"
#include "data/enums/story.h"
#include "data/save/save_service.h"
#include "data/save/setting_data.h"
#include "data/tables/table_service.h"
#include "enemies/enemy.h"
#include "engine/assets/template.h"
#include "engine/core/random.h"
#include "engine/ui/picture.h"
#include "framework/event_types.h"
#include "framework/geometry/qv_graphic.h"
#include "framework/helper/qv_helper.h"
#include "framework/helper/text.h"
#include "framework/timer_service.h"
#include "fx/effect_parts.h"
#include "fx/go_cache_service.h"
#include "player/party.h"
#include "player/player_service.h"
#include "story/dialogue/dialogue_mgr.h"
#include "story/flow/track_mgr.h"
#include "story/operations/express_mgr.h"
#include "story/world/scene_proxy.h"
#include "world/map_mgr.h"

namespace QV {

namespace {

// Buffs of food last from room to room outside the town.
constexpr EBuff kFoodBuffs[] = {EBuff::烤栗子, EBuff::巨大化, EBuff::萌布朗, EBuff::烤肉干};
constexpr Color kHitColor{1, 0, 0, 1};
constexpr float kHitColorSeconds = 0.3f;
constexpr std::uint32_t kLevelUpSound = 148;

}  // namespace

// --- Identity

int Player::CharacterId() const { return static_cast<int>(playerId); }

std::string Player::CharacterName() const { return nameOf(playerId); }

std::string Player::GetModelPath() const {
  return "Animation\\角色\\Player\\" + CharacterName() + "\\vantri";
}

const StateTable& Player::States() const { return kBaseStates; }

void Player::CreateMiniMapIcon() { PlaceMiniMapIcon("Prefabs\\MapIco\\" + CharacterName()); }

void Player::OnAwake() {
  RoleCharacter::OnAwake();
  if (characterModel) characterModel->object().tag = "Player";
  Object* arrows = object().Find("形影箭头");
  const auto arrow = arrows ? ResourceMgr::Load<Template>("Animation\\特效\\形影指示\\形影指示") : nullptr;
  if (arrow) {
    xingYingPoint = arrow->Make(arrows, false);
    xingYingPoint->SetLocalPosition({});
    xingYingPoint->SetLocalScale({1, 1 / QVConfig::ovalLWTextureRatio, 1});
  }
  if (MapMgr::currentMapType == EMapType::副本) GoCacheService::Instance()->InitPlayerGo(CharacterId());
}

void Player::InitAI() {}

void Player::InitAttribute() {
  info = sceneProxy ? sceneProxy->GetPlayerInfo(playerId) : nullptr;
  if (!info) return;
  if (MapMgr::currentMapType == EMapType::主城) {
    info->buffDic = {};
    return;
  }
  const auto buffs = info->buffDic;  // a copy: the loop erases entries
  for (const auto& [id, instances] : buffs)
    if (!std::ranges::count(kFoodBuffs, static_cast<EBuff>(id))) info->buffDic.erase(id);
  RefreshBuffUI();
}

void Player::ChangeStateDirection(float angle, bool executeMotion) {
  // Models with one view turn to the side where the angle points, also to look up or down. Almost straight up
  // or down, they stay as they are: a target that moves there would turn them to and fro.
  const float right = std::cos(angle * kDegrees);
  if (std::abs(right) > 0.05f && characterModel && characterModel->oneView)
    ChangeDirection(right > 0 ? EDirection::向右 : EDirection::向左);
  ChangeStateDirection(DirectionOf(angle), executeMotion);
}

EDirection Player::DirectionOf(float angle) {
  using enum EDirection;
  constexpr EDirection kDirections[] = {向右, 上右, 向上, 上左, 向左, 下左, 向下, 下右, 向右};
  const float whole = std::fmod(angle + 360, 360.0f);
  const float way = std::max(0.0f, std::ceil((whole - 22.5f) / 45));  // in this order, NaN gives 0
  return kDirections[static_cast<int>(way)];
}

// --- Skills

void Player::Settle() {
  if (!info) return;
  InitSkill();
  info->attr.HP = std::min(info->attr.HP, GetMaxHp());
  UpdateHP();
}

std::shared_ptr<BasicAttack> Player::GetAttack(ERoleState state) const {
  const auto known = allAttacks.find(state);
  return known == allAttacks.end() ? nullptr : known->second;
}

bool Player::CheckAttack(ERoleState state) const { return GetAttack(state) != nullptr; }

void Player::ClearAllCD() {
  for (const auto& [state, attack] : allAttacks) attack->nowCooldownDuration = 0;
}

std::shared_ptr<BasicAttack> Player::GetAttackData(ERoleState state, EWeaponMode weaponMode) {
  const auto character = QVConfig::GetPlayerConfigItem(CharacterId());
  if (!character) return nullptr;
  const auto& weapon = weaponMode == EWeaponMode::基础武器 ? weaponConfigBasic : weaponConfigRefit;
  const int item = weaponMode != EWeaponMode::None && weapon ? static_cast<int>(weapon->weaponItemId) : 0;
  for (const auto& row : character->physics)
    if (row->roleState == state && (weaponMode == EWeaponMode::None || row->weaponItemId == item))
      return Own(row);
  return Own(character->GetSkill(state));
}

std::shared_ptr<Equip> Player::GetStrengthenBasic() const {
  return weaponInfoBasic ? weaponInfoBasic->equipAttribute : nullptr;
}

std::shared_ptr<Equip> Player::GetStrengthenRefit() const {
  return weaponInfoRefit ? weaponInfoRefit->equipAttribute : nullptr;
}

bool Player::CheckStrengthenBuff(EBuff buff) const {
  return weaponInfoRefit && weaponInfoRefit->equipBuffSet.contains(buff);
}

// --- Attributes

int Player::GetMaxHp() const {
  return info && sceneProxy->saveData ? info->GetMaxHp(sceneProxy->saveData->weaponData) : 0;
}

float Player::GetMoveSpeed() const {
  const auto lame = info ? info->GetBuff(EBuff::瘸腿) : nullptr;
  return RoleCharacter::GetMoveSpeed() * (lame ? lame->table.speedBuff : 1);
}

RoleAttribute* Player::GetAttribute() const { return info ? &info->attr : nullptr; }

RoleInfo* Player::GetInfo() const { return info.get(); }

void Player::FullAttribute() { FullHP(); }

void Player::UpdateLevel(int expNum) {
  const int most = TableService::Instance()->GetMaxPlayerLevel();
  if (!info || info->attr.Level >= most) return;
  const auto row = [this](int level) { return QVConfig::GetPlayerLevelTable(CharacterId(), level); };
  int level = info->attr.Level, total = info->attr.NowExp + expNum;
  const auto canRise = [&] {
    return row(level) && row(level + 1) && row(level)->expNeed > 0 && total >= row(level)->expNeed;
  };
  if (!canRise()) return HandleLevelUp(level, total, false);
  while (canRise()) {
    Log("等级提升 " + std::to_string(level) + "-" + std::to_string(level + 1));
    total -= row(level++)->expNeed;
    HandleLevelUp(level, total, true);
    ShowOn(GoCacheService::Instance()->GetLevelUp(), modelBottom.get(), {}, 0, 1);
    PlayEffect(kLevelUpSound);
    if (playerId == EPlayerId::瓦德)
      if (TrackMgr* story = GameFacade::GetTrackMgr())
        story->CheckMission(EMissionCondition::等级升级, {level});
    if (level >= most) return Log("满级", LogType::Error);
  }
}

void Player::HandleLevelUp(int newLevel, int newExp, bool levelUp) {
  const auto* row = QVConfig::GetPlayerLevelTable(CharacterId(), newLevel);
  for (PlayerInfo* who : Party::RecordsOf(playerId)) {
    who->attr.NowExp = newExp;
    if (!levelUp) continue;
    if (row) {
      who->attr.LevelExp = row->expNeed;
      who->attr.InitLevelAttribute(newLevel);
      if (who->skill) who->skill->AddPoint(row->skillPoint);
    }
    who->attr.HP = who->GetMaxHp(sceneProxy->saveData->weaponData);
  }
  if (!levelUp) return;
  Settle();
  if (QVHelper::IsHero(playerId)) Notify(QVEventType::CV_LEVELUP, newLevel);
}

void Player::UpdateRadarAttribute(EAttributeType attributeType) {
  constexpr float kHeight = 0.1f, kScale = 0.015f, kSeconds = 3;
  Object* icon = headGrid ? GoCacheService::Instance()->GetAttributeUp() : nullptr;
  if (!icon) return;
  icon->SetActive(true);
  icon->SetParent(&headGrid->object());
  icon->SetLocalPosition({0, kHeight, 0});
  icon->GetOrAdd<ObjectScale>()->Scale({kScale, kScale, kScale});
  if (auto* picture = icon->Find<SpriteWidget>("属性")) picture->spriteName = nameOf(attributeType);
  ResortHeadGrid();
  After(kSeconds, icon, [icon = Ref<Object>(icon), role = Ref<Player>(this)] {
    icon->SetActive(false);
    if (role) role->ResortHeadGrid();
  });
}

// --- Attacking

std::shared_ptr<BeAttackParam> Player::CalculateHarm(const AttackParam& attackParam) {
  const auto hit = RoleCharacter::CalculateHarm(attackParam);
  AttackParam attack = attackParam;
  const Crit skill = GetCurrentCrit(true);
  const auto buff = info ? info->GetBuff(EBuff::暴击伤害) : nullptr;
  attack.SetCrit(skill.rate, skill.damage, 0);
  const float basic = attack.critDamageRateBasic, made = attack.critDamageRateBuff,
              eaten = buff ? buff->table.critDamangeBuff : 0, factor = (1 + basic) * (1 + made + eaten);
  hit->SetCrit(attack.critRate, factor);
  Log(FormatText("暴击伤害加成{0}=(1+装备技能基础暴击加成{1})*(1+强化暴击加成{2}+Buff暴击加成{3})",
                 {factor, basic, made, eaten}));
  return hit;
}

// --- Being hit

float Player::CalculateDef() {
  const auto weak = info ? info->GetBuff(EBuff::加伤) : nullptr;
  const float buff = weak ? -weak->table.harmBuff : 0;
  const auto made = GetStrengthenRefit();
  const float strengthen = made ? made->Def : 0;
  const float sum = RoleCharacter::CalculateDef() + strengthen + buff;
  Log(FormatText("加减伤加成：{0}=Buff加减伤{1}+强化减伤{2}", {sum, buff, strengthen}));
  return sum;
}

void Player::BeATK(const std::shared_ptr<BeAttackParam>& hit) {
  Log("被" + hit->GetAttackerGoName() + "攻击");
  hitColor_.Run(this, hitColorChange());
  const bool enemy = QVHelper::IsEnemy(hit->GetAttackerId());
  if (ExpressMgr* faces = GameFacade::GetExpressMgr(); faces && enemy)
    faces->HitMurmurExpress(EMurmurExpressOpenType::怪物造成伤害时,
                            {hit->GetAttackerId(), &hit->attacker->object()});
  PlayerService::Instance()->DiruDefaultATKTarget(enemy ? dynamic_cast<Enemy*>(hit->attacker.get())
                                                        : nullptr);
}

Routine Player::hitColorChange() {
  if (characterModel) characterModel->Tint(kHitColor);
  co_await Seconds{kHitColorSeconds};
  if (characterModel) characterModel->Tint({});
}

void Player::DirectHarm(int atkValue, int attackId) {
  ReduceHP(atkValue);
  DialogueMgr* words = GameFacade::GetDialogueMgr();
  if (words && SaveService::Instance()->settingData->showHarm)
    words->ShowNumbers(atkValue, GetTipPos(), EBloodColor::红色, 1, 0);
  CheckDie(nullptr);
}

void Player::Weaken(int harm) {
  if (info) ReduceHP(std::min(harm, info->attr.HP - 1));
}

void Player::BeHarmByLaceration() {
  constexpr float kScale = 0.3f;
  Weaken(TableService::Instance()->GetLacerationHarm());
  ShowOn(GoCacheService::Instance()->GetBuffLaceration(), modelParent.get(), {}, 0, kScale);
}

void Player::OnFixedUpdate() {
  RoleCharacter::OnFixedUpdate();
  const bool wounded = info && info->HasBuff(EBuff::裂伤);
  if (!wounded) rested_ = 0;
  if (!wounded || !IsResting()) return;
  rested_ += kFixedStep;
  if (rested_ > TableService::Instance()->GetLacerationInterval()) info->DeleteBuff(EBuff::裂伤, *this);
}

bool Player::IsResting() const { return sequentState == ERoleState::闲置; }

void Player::ShowAfterImage(Object* image) {
  constexpr float kSize = 2;
  if (image) SetSpriteOrder(image, 1);
  ShowOn(image, modelParent.get(), {}, GetDefaultAngle() + 180, kSize);
}

void Player::Die(int attackerId) {
  if (SaveFromDeath()) return;
  if (QVConfig::heroUndead) return FullHP();
  RoleCharacter::Die(attackerId);
}

// --- Current state

bool Player::IsDefend() const { return false; }

bool Player::IsControllable() const {
  // Dizzy, or hit. The others mean different things for the hero (hero_states.h) and his partner (vod_eziz.h).
  constexpr int kHelplessStates[] = {4, 99, 101, 102, 104, 511};
  const int state = static_cast<int>(sequentState);
  return !std::ranges::count(kHelplessStates, state) && state % 100 <= QVConfig::commonSkillStart;
}

float Player::GetSecurityAngle() {
  constexpr float kRadius = 5, kQuarter = 90;
  constexpr int kTries = 10;
  std::array<int, 4> enemies{};
  for (const Enemy* enemy : GetAroundEnemy(kRadius)) {
    const float angle = QVGraphic::LineToStartXAngle(object().position(), enemy->object().position()) + 360;
    ++enemies[static_cast<std::size_t>(angle / kQuarter) % enemies.size()];
  }
  int quarter = Random(0, 4);
  for (int draw = 1; draw < kTries && enemies[quarter] != 0; ++draw) quarter = Random(0, 4);
  return Random(kQuarter * quarter, kQuarter * (quarter + 1));
}

// --- Buffs on the game's screen

void Player::RefreshBuffUI() { Notify(QVEventType::CV_BUFF_REFRESH, CharacterId()); }

void Player::ExtendBuffUI(const std::string& goName) {
  Notify(QVEventType::CV_BUFF_TIMEEXTEND, goName, CharacterId());
}

void Player::CreateBuffUI(const std::shared_ptr<BuffInfo>& buffInfo) {
  Notify(QVEventType::CV_BUFF_CREATE, buffInfo, CharacterId());
}

void Player::RemoveBuffUI(std::uint32_t buffId, const std::string& goName) {
  Notify(QVEventType::CV_BUFF_REMOVE, goName, CharacterId());
}

// --- Defined by the hero and the partner

void Player::InitSkill() {}
void Player::ReleaseDodge() {}

}  // namespace QV
