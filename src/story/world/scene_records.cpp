// What the running game remembers: dialogue, choices, favour, weapons, style values. Without a save, it returns
// defaults and stores nothing.
#include "app/audio/audio_system.h"
#include "app/host/game.h"
#include "data/config/qv_config.h"
#include "data/enums/fighting.h"
#include "data/enums/players.h"
#include "data/lookup.h"
#include "framework/event_types.h"
#include "framework/helper/qv_helper.h"
#include "framework/helper/text.h"
#include "player/hero/vad.h"
#include "player/partner/vod_eziz.h"
#include "player/player_service.h"
#include "story/world/scene_proxy.h"

namespace QV {

namespace {

constexpr std::uint32_t kReloadSound = 119;

}  // namespace

// --- What happened

int SceneProxy::GetHaoGanDu(int characterId) const {
  // The -1 tells a character without a record, or a game without a save, from one whose favour is
  // 0.
  const int* known = saveData ? saveData->haoGanDuDic.find(characterId) : nullptr;
  return known ? *known : -1;
}

void SceneProxy::AddHaoGanDu(int characterId, int increase) {
  if (!saveData) return;
  // The sum starts from Lookup and not from GetHaoGanDu, whose -1 for an unknown character would
  // turn a first gain of 5 into 4.
  const int favour = data::Lookup(saveData->haoGanDuDic, characterId) + increase;
  // With the old entry gone, the result does not depend on how insert treats a key that is already
  // there.
  saveData->haoGanDuDic.erase(characterId);
  saveData->haoGanDuDic.insert(characterId, favour);
}

void SceneProxy::SaveDialog(std::uint32_t dialogId) {
  if (saveData) saveData->dialogAppeared.insert(dialogId);
}

bool SceneProxy::CheckDialogAppeared(std::uint32_t dialogId) const {
  return saveData && saveData->dialogAppeared.contains(dialogId);
}

// Repeatable and one-time options have separate sets, so CheckOptionChoosed must be asked with the
// same repeat flag that was used here.
void SceneProxy::SaveDialogOption(std::uint32_t optionId, bool repeat) {
  if (!saveData) return;
  (repeat ? saveData->dialogOptionRepeatedChecked : saveData->dialogOptionNoRepeatChecked).insert(optionId);
}

bool SceneProxy::CheckOptionChoosed(std::uint32_t optionId, bool repeat) const {
  return saveData && (repeat ? saveData->dialogOptionRepeatedChecked : saveData->dialogOptionNoRepeatChecked)
                         .contains(optionId);
}

bool SceneProxy::CheckMurmurRecord(const std::string& key) const {
  return saveData && saveData->murmurRecordSet.contains(key);
}

void SceneProxy::AddMurmurRecord(const std::string& key) {
  if (saveData) saveData->murmurRecordSet.insert(key);
}

bool SceneProxy::CheckExpressMurmur(const std::string& key) const {
  return saveData && saveData->murmurExpressRecordSet.contains(key);
}

void SceneProxy::AddExpressMurmur(const std::string& key) {
  if (saveData) saveData->murmurExpressRecordSet.insert(key);
}

bool SceneProxy::GetRedDot(const std::string& key) const {
  return saveData && data::Lookup(saveData->RedDot, key);
}

void SceneProxy::SetRedDot(const std::string& key, bool show) {
  // Hiding a dot stores false under its key and keeps the entry.
  if (saveData) saveData->RedDot[key] = show;
}

void SceneProxy::SetFlowFinished(int taskId) {
  if (saveData) saveData->finishedTask.insert(taskId);
}

bool SceneProxy::CheckFlowFinished(int taskId) const {
  return saveData && saveData->finishedTask.contains(taskId);
}

bool SceneProxy::CheckMissionFinished(int missionId) const {
  return saveData && saveData->missionInfo.finishedMission.contains(missionId);
}

// --- The player's characters

std::shared_ptr<PlayerInfo> SceneProxy::GetPlayerInfo(EPlayerId playerId) const {
  return saveData ? data::Lookup(saveData->playerData.infoDic, playerId) : nullptr;
}

int SceneProxy::GetPlayerMaxHp(EPlayerId playerId) const {
  const auto info = GetPlayerInfo(playerId);
  // A record can only come from a save, so saveData needs no check of its own here.
  return info ? info->GetMaxHp(saveData->weaponData) : 0;
}

float SceneProxy::GetPlayerAttributeCrit(EPlayerId playerId) const {
  // For an id that IsTimeSoul rejects, the record is not even looked up and the result is 0.
  const auto info = QVHelper::IsTimeSoul(playerId) ? GetPlayerInfo(playerId) : nullptr;
  return info ? info->GetLearned(EVodEzizAttribute::暴击率) : 0;
}

bool SceneProxy::CheckOrnamentEquiped(std::uint32_t itemId) const {
  if (!saveData) return false;
  // The search covers all recorded characters, so an ornament counts as equipped whoever wears it.
  // Entries without a record are skipped.
  for (const auto& [id, info] : saveData->playerData.infoDic)
    if (info && info->ornament.CheckContain(itemId)) return true;
  return false;
}

OrnamentInfo* SceneProxy::GetPlayerOrnament(EPlayerId playerId) const {
  const auto info = GetPlayerInfo(playerId);
  if (!info) return nullptr;
  // With no ids in the list, whatever else the ornament record holds goes back to its defaults.
  // The save is changed here although the method is const.
  if (info->ornament.idList.empty()) info->ornament = {};
  // The pointer leads into the record and does not own it, so it must not be kept longer than the
  // save keeps that record.
  return &info->ornament;
}

std::shared_ptr<WeaponInfo> SceneProxy::InitWeaponInfo(int playerId, std::uint32_t weaponItemId) {
  const auto weapon = QVConfig::GetWeaponConfig(playerId, weaponItemId);
  if (!weapon || !saveData) return nullptr;
  // Only 枪 and 盾 are set up with their magazine's attack. For other types the result is just what
  // GetInfo finds, so callers must expect null.
  if (weapon->weaponType == EWeaponType::枪 || weapon->weaponType == EWeaponType::盾)
    saveData->weaponData.InitWeapon(playerId, weaponItemId, weapon->GetMagazineAttack().get());
  return saveData->weaponData.GetInfo(playerId, weaponItemId);
}

void SceneProxy::UpdateBulletCount(int playerId, std::uint32_t weaponItemId, int number) {
  if (!saveData) return;
  // Sets the count outright, without the lower limit of 0 that ConsumeBullet keeps.
  if (const auto weapon = saveData->weaponData.GetInfo(playerId, weaponItemId)) weapon->bulletCount = number;
}

void SceneProxy::ConsumeBullet(int playerId, EWeaponMode mode, std::uint32_t weaponItemId, int number) {
  if (!saveData) return;
  const auto weapon = saveData->weaponData.GetInfo(playerId, weaponItemId);
  if (!weapon) return;
  // A shot that costs more than is left empties the magazine: 2 bullets minus 3 gives 0, not -1.
  weapon->bulletCount = std::max(weapon->bulletCount - number, 0);
  auto* vad = dynamic_cast<Vad*>(PlayerService::Instance()->Hero.get());
  // The automatic reload needs the current hero to be a Vad with this very id. For another
  // character, the count stays at 0.
  if (mode == EWeaponMode::基础武器 && weapon->bulletCount == 0 && vad && vad->CharacterId() == playerId) {
    vad->FullBasicBullet();
    PlayEffect(kReloadSound);
  } else if (mode == EWeaponMode::改装武器) {
    // A refitted weapon sends this after every use, not only when it is empty.
    Notify(QVEventType::CV_HERO_REFIT_INIT);
  }
}

// --- Style values

int* SceneProxy::StyleAttribute(EAttributeType type) const {
  // The order must match EAttributeType, which counts from 1 here: 1 is jieTou and 6 is kanJia.
  constexpr int CharacterStyle::*kValues[] = {&CharacterStyle::jieTou,  &CharacterStyle::liXing,
                                              &CharacterStyle::reXue,   &CharacterStyle::touQie,
                                              &CharacterStyle::ganXing, &CharacterStyle::kanJia};
  // Type 0 wraps round to the largest size_t, so the single upper bound below rejects it along
  // with types above 6.
  const auto index = static_cast<std::size_t>(type) - 1;
  return saveData && index < std::size(kValues) ? &(saveData->characterStyle.*kValues[index]) : nullptr;
}

int SceneProxy::GetStyleAttribute(EAttributeType type) const {
  const int* way = StyleAttribute(type);
  return way ? *way : 0;
}

// Adds amount to the value and does not replace it. The event goes out after the change, so that
// listeners read the new value; it is sent even if there was no value to change.
void SceneProxy::SetStyleAttribute(EAttributeType type, int amount) {
  int* way = StyleAttribute(type);
  if (way) *way += amount;
  Notify(QVEventType::CV_RADAR_REFRESH);
  const PlayerService& players = *PlayerService::Instance();
  Player* owner = players.VodEziz.get();
  // Types up to 热血笨蛋 belong to the hero's radar, later ones to the partner's.
  if (type <= EAttributeType::热血笨蛋) owner = players.Hero.get();
  if (way && owner) owner->UpdateRadarAttribute(type);
}

// Applies a change written as numbers with commas. "3,5" adds 5 to style value 3, reXue, and
// "7,12,5" adds 5 to the favour of character 12. Lists that are too short do nothing.
void SceneProxy::ChangeStyle(const std::string& change) {
  constexpr int kFavourKind = 7;  // lower numbers are style values
  std::vector<int> numbers;
  // An unreadable part becomes 0 instead of being dropped, so the numbers after it keep their
  // places. A kind of 0 then matches no style value.
  for (const std::string_view part : Split(change, ','))
    numbers.push_back(ParseNumber<int>(part).value_or(0));
  if (numbers.size() > 1 && numbers[0] < kFavourKind)
    SetStyleAttribute(static_cast<EAttributeType>(numbers[0]), numbers[1]);
  if (numbers.size() > 2 && numbers[0] == kFavourKind) AddHaoGanDu(numbers[1], numbers[2]);
}

}  // namespace QV
