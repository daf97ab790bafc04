#include "screens/ingame/ui_game_role.h"

#include "app/resources/texture_service.h"
#include "data/characters/buffs.h"
#include "data/config/qv_config.h"
#include "data/enums/game.h"
#include "data/enums/maps.h"
#include "data/enums/players.h"
#include "data/enums/screens.h"
#include "data/tables/characters.h"
#include "data/tables/config_data.h"
#include "engine/core/log.h"
#include "engine/core/world.h"
#include "framework/helper/qv_helper.h"
#include "framework/helper/text.h"
#include "player/hero/hero.h"
#include "player/partner/fuye.h"
#include "player/partner/honglian.h"
#include "player/player_service.h"
#include "screens/ingame/ui_game.h"
#include "screens/ingame/ui_game_info.h"
#include "story/dialogue/dialogue_mgr.h"
#include "story/world/scene_proxy.h"
#include "ui/hud/over_fight.h"
#include "ui/hud/ui_buff.h"
#include "ui/screen/ui_service.h"
#include "ui/screen/widgets.h"
#include "world/map_mgr.h"

namespace QV {

namespace {

constexpr int kPartner = 0, kHero = 1;  // indices in the lists of bars

// Seconds
constexpr float kBarSeconds = 0.1f, kShadowSeconds = 1;
constexpr float kLevelUpSeconds = 4;

// The list of a new level; layout units
constexpr Vec2 kLevelUpPlace{-82, -24};              // from the top: beside the missions
constexpr Vec2 kLevelUpPlaceInBossFight{-270, 195};  // from the right edge: below them
constexpr float kLevelUpMargin = 86;                 // extra height of its background

constexpr float kLowLife = 0.3f;  // share of the hero's life below which his bars show in a town
constexpr float kBuffScale = 0.8f;

// Murmurs of these lengths have larger frames.
constexpr std::size_t kMediumMurmur = 13, kLongMurmur = 20;

// What can grow with a level, in the order of the list.
struct Gain {
  const char* text;
  float (*of)(const PlayerLevelTable& row);
};
const Gain kGains[] = {
    {"血量+", [](auto& row) { return static_cast<float>(row.hp); }},
    {"移动速度+", [](auto& row) { return static_cast<float>(row.moveSpeed); }},
    {"攻击力+", [](auto& row) { return static_cast<float>(row.atk); }},
    {"攻击速度+", [](auto& row) { return static_cast<float>(row.atkSpeed); }},
    {"护盾+", [](auto& row) { return static_cast<float>(row.shield); }},
    {"韧性+", [](auto& row) { return static_cast<float>(row.toughness); }},
    {"减伤+", [](auto& row) { return static_cast<float>(row.def); }},
    {"气槽+", [](auto& row) { return static_cast<float>(row.gas); }},
    {"匕首+", [](auto& row) { return static_cast<float>(row.knife); }},
};

std::string NameOf(EPlayerId character) {
  return Say(SceneProxy::Get()->KnownName(static_cast<int>(character)));
}

std::string NameOfState(EDiruState state) {
  return state == EDiruState::None ? "" : QVHelper::BoldText(Say(nameOf(state)));
}

Routine Slide(Ref<Slider> bar, float seconds, float target) {
  const float start = bar->value();
  return Animate(Clock::Game, seconds,
                 [bar, start, target](float k) { bar->SetValue(start + (target - start) * k); });
}

}  // namespace

void UIGameRole::Init(UIGame& screen) {
  uiGame = &screen;
  DisplayHP(false);
  if (const Player* partner = PlayerService::Instance()->VodEziz.get(); partner && partner->info)
    partnerLevel_ = partner->info->attr.Level;
}

// --- Life

void UIGameRole::DisplayHP(bool flag) {
  const Hero* hero = PlayerService::Instance()->Hero.get();
  const bool inTown = MapMgr::currentMapType == EMapType::主城;
  const bool shown = flag && hero && !(inTown && (UIService::IsDialogOpen || hero->GetHpRate() > kLowLife));
  hpParent->SetActive(shown);
  const SaveData* save = SceneProxy::CurrentSave();
  if (!shown || !save) return;
  heroName->text = QVHelper::BoldText(NameOf(hero->playerId));
  const EPlayerId partner = save->currentVodEzizId;
  const bool together = QVConfig::runningMode == ERunningMode::测试演出 ||
                        save->openData.CheckCharacterOpen(static_cast<int>(partner));
  SetScale(*vodEzizHpTrans, together ? 1 : 0);
  if (!together) return;
  vodEzizName->text = QVHelper::BoldText(NameOf(partner));
  statusDiru->text = NameOfState(currentDiruState);  // the language may have changed
}

void UIGameRole::RefreshHPVad() {
  Hero* hero = PlayerService::Instance()->Hero.get();
  RefreshHP(kHero, hero);
  if (hero && hero->GetAttribute()) RefreshLevel(hero->GetAttribute()->Level);
  DisplayHP(true);
}

void UIGameRole::RefreshHPDiru() {
  Player* partner = PlayerService::Instance()->VodEziz.get();
  RefreshHP(kPartner, partner);
  DisplayHP(hpParent->activeSelf());  // the partner may have joined him just now
  if (!partner || !partner->info) return;
  const int before = std::exchange(partnerLevel_, partner->info->attr.Level);
  if (before && before < partnerLevel_) AnnounceLevel(kPartner, before);
}

// After a loss, the shadow drains behind the bar. A shadow below the bar was still rising: it jumps to the new value.
void UIGameRole::RefreshHP(int index, Player* player) {
  const RoleAttribute* worth = player ? player->GetAttribute() : nullptr;
  if (!worth) return;
  const float rate = player->GetHpRate();
  const Ref<Slider>&bar = roleHP[index], &shadow = roleHPShadow[index];
  roleHPLabel[index]->text = QVHelper::BoldText(std::to_string(std::max(worth->HP, 0)));
  if (bar->value() > shadow->value()) {
    shadow_[index].Stop();
    shadow->SetValue(rate);
  } else {
    shadow_[index].Run(this, Slide(shadow, kShadowSeconds, rate));
  }
  hp_[index].Run(this, Slide(bar, kBarSeconds, rate));
}

void UIGameRole::RefreshLevel(int level) { roleLevel->text = QVHelper::BoldText(std::to_string(level)); }

// --- The partner

void UIGameRole::RefreshDiruState(EDiruState state) {
  if (state == currentDiruState) return;
  currentDiruState = state;
  statusDiru->text = NameOfState(state);
}

void UIGameRole::DisplayVodEzizSkill(EPlayerId style) {
  gasGo->SetActive(style == EPlayerId::红莲);
  knifeGo->SetActive(style == EPlayerId::浮叶);
}

void UIGameRole::RefreshGas() {
  const auto* partner = dynamic_cast<const HongLian*>(PlayerService::Instance()->VodEziz.get());
  if (partner) gas_.Run(this, Slide(gasSlider, 0.1f, partner->GetGasRate()));
}

void UIGameRole::RefreshKnife() {
  const auto* partner = dynamic_cast<const FuYe*>(PlayerService::Instance()->VodEziz.get());
  if (partner && partner->info) knifeSlider->UpdateValue(partner->maxKnife, partner->info->attr.Knife);
}

// --- Buffs

UIGameRole::Side UIGameRole::SideOf(int characterId) const {
  const PlayerService& players = *PlayerService::Instance();
  if (QVHelper::IsHero(characterId)) return {buffHero.get(), players.Hero.get()};
  if (QVHelper::IsTimeSoul(characterId)) return {buffVodEziz.get(), players.VodEziz.get()};
  return {};
}

void UIGameRole::RefreshBuff(int characterId) {
  const Side side = SideOf(characterId);
  if (!side.buffs) return;
  DestroyChildren(side.buffs->object());
  const RoleInfo* book = side.player ? side.player->GetInfo() : nullptr;
  if (!book) return;
  for (const auto& [id, instances] : book->buffDic)
    for (const auto& [name, buff] : instances) UIBuff::Create(*side.buffs, buff, *side.player, kBuffScale);
}

void UIGameRole::CreateBuff(const std::shared_ptr<BuffInfo>& buff, int characterId) {
  const Side side = SideOf(characterId);
  if (buff && side.player) UIBuff::Create(*side.buffs, buff, *side.player, kBuffScale);
}

void UIGameRole::RemoveBuff(const std::string& goName, int characterId) {
  if (Grid* buffs = SideOf(characterId).buffs) UIBuff::Remove(*buffs, goName);
}

void UIGameRole::EnableBuff(const std::string& goName, int characterId, bool enabled) {
  const Grid* buffs = SideOf(characterId).buffs;
  if (UIBuff* icon = buffs ? UIBuff::Find(*buffs, goName) : nullptr) icon->SetMask(enabled);
}

void UIGameRole::ExtendBuff(const std::string& goName, int characterId) {
  const Grid* buffs = SideOf(characterId).buffs;
  if (UIBuff* icon = buffs ? UIBuff::Find(*buffs, goName) : nullptr) icon->ResetTime();
}

// --- Levels

void UIGameRole::LevelUp(int level) {
  RefreshLevel(level);
  AnnounceLevel(kHero, level - 1);
}

void UIGameRole::AnnounceLevel(int side, int levelBefore) {
  if (!levelBefore_[side]) levelBefore_[side] = levelBefore;
  levelup_.Run(this, Level_Up());
}

void UIGameRole::CheckAttributeUp(EPlayerId who, int levelBefore, Grid& parent) {
  const auto info = SceneProxy::Get()->GetPlayerInfo(who);
  const auto row = [&](int level) { return QVConfig::GetPlayerLevelTable(static_cast<int>(who), level); };
  const PlayerLevelTable *last = row(levelBefore), *now = info ? row(info->attr.Level) : nullptr;
  if (!last || !now) return;
  DestroyChildren(parent.object());
  const std::string name = Say(nameOf(who));  // tells which of her styles it was
  const auto tell = [&](const char* text, float gain) {
    const std::string line = FormatText("{0}{1}", {Say(text), gain});
    attributeUpTips.push_back(name + line);
    if (parent.Cells().empty()) CreateAttributeUp(name, parent);
    CreateAttributeUp(line, parent);
  };
  for (const Gain& gain : kGains)
    if (const float grown = gain.of(*now) - gain.of(*last); grown > 0) tell(gain.text, grown);
  int points = 0;
  for (int one = levelBefore + 1; one <= info->attr.Level; ++one)
    if (const auto* risen = row(one)) points += risen->skillPoint;
  if (points != 0) tell("技能点+", static_cast<float>(points));
}

void UIGameRole::CreateAttributeUp(const std::string& text, Grid& parent) {
  SetText(CloneEntry(*attributeUpTemplate, &parent.object()), "Label", QVHelper::BoldText(text));
  parent.Reposition();
}

Routine UIGameRole::Level_Up() {
  co_await EndOfFrame{};  // after several levels in one frame, the last call shows them all
  const SaveData* save = SceneProxy::CurrentSave();
  if (!save) co_return;
  attributeUpTips.clear();
  if (!levelup->activeSelf())
    for (const auto& list : {attributeUpHeroParent, attributeUpVodEzizParent})
      DestroyChildren(list->object());
  CheckAttributeUp(save->currentHeroId, std::exchange(levelBefore_[kHero], 0), *attributeUpHeroParent);
  CheckAttributeUp(save->currentVodEzizId, std::exchange(levelBefore_[kPartner], 0),
                   *attributeUpVodEzizParent);
  // The partner's lines stand beside the hero's, or in their place when she rises alone.
  Vec3 place = attributeUpHeroParent->object().localPosition();
  if (!attributeUpHeroParent->Cells().empty()) place.x += attributeUpHeroParent->cellWidth;
  attributeUpVodEzizParent->object().SetLocalPosition(place);
  if (attributeUpTips.empty() && !levelup->activeSelf()) co_return;
  const std::size_t lines =
      std::max(attributeUpHeroParent->Cells().size(), attributeUpVodEzizParent->Cells().size());
  levelupGround->SetHeight(kLevelUpMargin + static_cast<float>(lines) * attributeUpHeroParent->cellHeight);
  if (auto* anchor = levelup->Get<Anchor>()) {
    const bool boss = UIService::Instance()->IsOpened(UIName::UIBoss);
    anchor->side = boss ? engine::Side::Right : engine::Side::Top;
    anchor->offset = boss ? kLevelUpPlaceInBossFight : kLevelUpPlace;
  }
  levelup->SetActive(true);
  uiGame->uiInfo->ShowTextTips(attributeUpTips);
  for (float left = kLevelUpSeconds; left > 0; co_await NextFrame{}) {
    const bool alone = !uiGame->uiInfo->HasNews() && !UIService::IsDialogOpen;
    levelup->Get<OverFight>()->Show(alone, OverFight::kNews);
    if (alone) left -= World::Get().FrameTime();
  }
  levelup->SetActive(false);
}

// --- Murmurs

void UIGameRole::Murmur(const std::shared_ptr<MurmurInfo>& murmur, float seconds) {
  if (!murmur) return;
  DestroyChildren(*murPos);
  Log("立绘自语：" + murmur->content);
  murmur_.Run(this, PlayMur(murmur, seconds));
}

Routine UIGameRole::PlayMur(std::shared_ptr<MurmurInfo> murmur, float seconds) {
  const Ref<Object> shown = CloneEntry(*murGo, murPos.get());
  const std::string face =
      QVConfig::setupConfig->forAudit ? "迪鲁过审" : std::to_string(murmur->characterExpress);
  if (auto* portrait = shown->Find<TextureWidget>("Role"))
    portrait->texture =
        TextureService::Instance()->LoadTextureFullPath("Texture\\自语立绘\\" + face + ".png");
  const std::string text = Say(murmur->content);
  const std::size_t length = Utf16(text).size();
  const char* size = length >= kLongMurmur ? "Frame3" : length >= kMediumMurmur ? "Frame2" : "Frame1";
  if (Object* frame = shown->Child(size)) {
    frame->SetActive(true);
    SetText(frame, "Label", text);
  }
  co_await Seconds{seconds};
  Destroy(shown.get());
}

}  // namespace QV
