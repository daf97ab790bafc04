// What buffs do to a role while they last, and how they show.
#include <chrono>

#include "actors/character_model.h"
#include "actors/role_character.h"
#include "actors/running_time.h"
#include "data/enums/fighting.h"
#include "data/save/save_service.h"
#include "data/save/setting_data.h"
#include "data/tables/config_data.h"
#include "engine/core/world.h"
#include "engine/math/rounded.h"
#include "framework/helper/qv_helper.h"
#include "fx/go_cache_service.h"
#include "player/player_service.h"
#include "player/stopped_time.h"
#include "story/dialogue/dialogue_mgr.h"
#include "ui/screen/ui_service.h"

namespace QV {

namespace {

// How a buff shows. The marked colour channels fall from `high` to `low` in one second, and rise again in the next.
struct BuffLook {
  EBuff buff;
  bool r, g, b;
  float high = 1, low = 0.2f;
  Object* (GoCacheService::*effect)() = nullptr;
  Vec3 place = {};
};
const BuffLook kBuffLooks[] = {
    {EBuff::无敌, false, false, true},
    {EBuff::减速, true, false, false},
    {EBuff::瘸腿, true, false, false},
    {EBuff::剧毒, true, false, true, 1, 0.2f, &GoCacheService::GetBuffPoisoning, {0, 1.27f, 0}},
    {EBuff::中毒, true, false, true, 1, 0.2f, &GoCacheService::GetBuffPoisoning, {0, 1.27f, 0}},
    {EBuff::出血, false, true, true, 1, 0.2f, &GoCacheService::GetBuffBleeding, {0.2f, 0, 0}},
    {EBuff::裂伤, false, true, false, 0.6f, 0.9f},
};
constexpr float kBuffEffectSize = 0.3f;

// Buffs with an effect that repeats each time the interval of their row has passed.
struct BuffTick {
  EBuff buff;
  bool endless = false, atOnce = false;  // atOnce: the first time at the start of the buff
};
constexpr BuffTick kBuffTicks[] = {{EBuff::剧毒, true},
                                   {EBuff::中毒},
                                   {EBuff::出血},
                                   {EBuff::毒雾, false, true},
                                   {EBuff::一次性毒, false, true},
                                   {EBuff::红杉果}};

template <class Row, std::size_t N>
const Row* RowOf(EBuff buff, const Row (&rows)[N]) {
  const Row* row = std::ranges::find(rows, buff, &Row::buff);
  return row == std::end(rows) ? nullptr : row;
}

// A unique name for one instance of a buff, "12-133480…": the buff and the time when it was added.
std::string InstanceName(EBuff buff) {
  static std::int64_t last = 0;
  constexpr std::int64_t kFrom1601 = 116'444'736'000'000'000;  // to 1970, in units of 100 ns
  using Ticks = std::chrono::duration<std::int64_t, std::ratio<1, 10'000'000>>;
  const auto now = std::chrono::duration_cast<Ticks>(std::chrono::system_clock::now().time_since_epoch());
  last = std::max(last + 1, now.count() + kFrom1601);
  return std::to_string(static_cast<int>(buff)) + "-" + std::to_string(last);
}

}  // namespace

std::shared_ptr<BuffInfo> RoleInfo::AddBuff(EBuff eBuff, RoleCharacter& roleCharacter, bool checkStack) {
  if (!roleCharacter.CanBeReached()) return nullptr;
  const auto id = static_cast<std::uint32_t>(eBuff);
  const int count = GetBuffCount(eBuff);
  if (checkStack && count > 0) {
    const auto instances = buffDic[id];  // a copy: ExtendBuffUI may change buffDic
    const BuffTable row = instances.begin()->value->table;
    if (count >= static_cast<int>(row.stackCount)) {
      if (row.time <= 0) return nullptr;
      for (const auto& [name, instance] : instances) {
        instance->leftTime = row.time;
        roleCharacter.ExtendBuffUI(name);
        roleCharacter.Log("Buff" + row.name + "延长时间");
      }
      return nullptr;
    }
  }
  const auto* row = ConfigDataManager::GetDataById<BuffTable>(id);
  if (!row) return nullptr;
  const auto added = BuffInfo::Create(*row);
  added->goName = InstanceName(eBuff);
  buffDic[id][added->goName] = added;
  roleCharacter.BuffDisplay(eBuff);
  roleCharacter.CreateBuffUI(added);
  roleCharacter.Log("新增Buff" + row->name);
  return added;
}

void RoleInfo::DeleteBuff(EBuff eBuff, RoleCharacter& roleCharacter) {
  const auto id = static_cast<std::uint32_t>(eBuff);
  if (!buffDic.contains(id)) return;
  const auto instances = std::exchange(buffDic[id], {});
  for (const auto& [name, instance] : instances) roleCharacter.RemoveBuffUI(id, name);
  if (!HasBuff(eBuff)) roleCharacter.BuffDisplayEnd(eBuff);
}

void RoleCharacter::RunBuffs() {
  RoleInfo* book = GetInfo();
  if (!book || book->buffDic.empty() || isDead || RunningStep() == 0) return;
  // Poison must not kill the player behind a talk, or while he looks for a remedy in his bag.
  if (UIService::Instance()->HasFuntionUIOpened()) return;
  std::vector<std::shared_ptr<BuffInfo>> buffs;  // a copy: some buffs end now, and some kill the role
  for (const auto& [id, instances] : book->buffDic)
    for (const auto& [name, buff] : instances) buffs.push_back(buff);
  for (const auto& buff : buffs)
    if (Active() && !isDead && book->buffDic[buff->id].contains(buff->goName)) RunBuff(*book, *buff);
}

void RoleCharacter::RunBuff(RoleInfo& book, BuffInfo& buff) {
  const BuffTable& row = buff.table;
  const bool endless = row.time == -1;
  if (!endless && row.time <= 0) return;
  const BuffTick* tick = RowOf(static_cast<EBuff>(buff.id), kBuffTicks);
  if (tick && tick->endless == endless && row.interval > 0) {
    if (buff.total == 0 && tick->atOnce) buff.sinceTick = row.interval;
    buff.sinceTick += kFixedStep;
    buff.total += kFixedStep;
    constexpr float kInexact = kFixedStep / 2;  // the sum of many steps is inexact
    const bool isDue = buff.sinceTick >= row.interval - kInexact;
    const bool endsNow = !endless && buff.leftTime < kInexact;
    if (isDue && !(tick->atOnce && endsNow)) {  // a tick at the start replaces the one at the very end
      buff.sinceTick = 0;
      TickBuff(book, buff);
    }
  }
  if (endless) return;
  buff.leftTime -= kFixedStep;
  if (buff.leftTime < 0) book.DeleteBuff(static_cast<EBuff>(buff.id), *this);
}

void RoleCharacter::TickBuff(const RoleInfo& book, BuffInfo& buff) {
  const BuffTable& row = buff.table;
  const auto kind = static_cast<EBuff>(buff.id);
  if (kind == EBuff::红杉果) {
    AddHP(row.hp, true);
    return;
  }
  float rate = 1;
  if (kind == EBuff::剧毒 && buff.total >= row.strengthenInterval &&
      buff.strengthened < row.strengthenCount) {
    rate = row.strengthenRate;
    ++buff.strengthened;
  }
  if ((kind == EBuff::剧毒 || kind == EBuff::中毒) && book.HasBuff(EBuff::微毒免疫)) rate *= row.harmBuff + 1;
  const int harm = Rounded(rate * row.hp);
  if (QVHelper::IsEnemy(CharacterId())) return DirectHarm(harm, 0);
  if (!PlayerService::Instance()->CheckControllable()) return;  // on the rope home, he could take no remedy
  ReduceHP(harm);
  if (CheckDie(nullptr)) return;
  if (!SaveService::Instance()->settingData->showHarm) return;
  if (DialogueMgr* words = GameFacade::GetDialogueMgr())
    words->ShowNumbers(harm, (modelBottom ? *modelBottom : object()).position(), EBloodColor::白色, 1, 0);
}

void RoleCharacter::BuffDisplay(EBuff buff) {
  const BuffLook* look = RowOf(buff, kBuffLooks);
  if (!look) return;
  Object* effect = look->effect ? (GoCacheService::Instance()->*look->effect)() : nullptr;
  if (effect) {
    effect->SetActive(true);
    effect->SetParent(modelParent.get());
    effect->SetLocalPosition(look->place);
    effect->SetLocalScale({kBuffEffectSize, kBuffEffectSize, kBuffEffectSize});
  }
  BuffDisplayBegin(buff, effect);
}

void RoleCharacter::BuffDisplayBegin(EBuff eBuff, Object* debuffObj) {
  if (debuffObj) {
    Ref<Object>& shown = buffObjDic[eBuff];
    if (shown) shown->SetActive(false);
    shown = debuffObj;
  }
  buffDisplayDic[eBuff].Run(this, BuffColor(eBuff));
}

void RoleCharacter::BuffDisplayEnd(EBuff buff) {
  if (const auto shown = buffObjDic.extract(buff); shown && shown.mapped()) shown.mapped()->SetActive(false);
  EndPulse(buff);
}

void RoleCharacter::BuffClear() {
  for (const auto& [buff, shown] : std::exchange(buffObjDic, {}))
    if (shown) shown->SetActive(false);
  while (!buffDisplayDic.empty()) EndPulse(buffDisplayDic.begin()->first);
}

void RoleCharacter::EndPulse(EBuff buff) {
  if (auto pulse = buffDisplayDic.extract(buff)) pulse.mapped().Stop();
  if (characterModel) characterModel->Tint({}, static_cast<int>(buff));
}

Routine RoleCharacter::BuffColor(EBuff buff) {
  const BuffLook* look = RowOf(buff, kBuffLooks);
  if (!look) co_return;
  bool rising = false;
  for (float time = 0;; time += FrameTime()) {
    if (!StoppedTime::IsOn()) {
      if (time >= 1) {
        time = 0;
        rising = !rising;
      }
      const float value = rising ? Lerp(look->low, look->high, time) : Lerp(look->high, look->low, time);
      if (characterModel)
        characterModel->Tint({look->r ? value : 1, look->g ? value : 1, look->b ? value : 1, 1},
                             static_cast<int>(buff));
    }
    co_await NextFrame{};
  }
}

}  // namespace QV
