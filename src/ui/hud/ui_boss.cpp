#include "ui/hud/ui_boss.h"

#include "actors/role_character.h"
#include "data/tables/characters.h"
#include "data/tables/config_data.h"
#include "data/text/localization_service.h"
#include "engine/core/patch.h"
#include "framework/event_types.h"
#include "framework/helper/qv_helper.h"
#include "ui/hud/ui_buff.h"

namespace QV {

REGISTER(UIBoss)

namespace {

struct Answer {
  const char* notification;
  void (*call)(UIBoss& ui, const Value& body);
};
const Answer kAnswers[] = {
    {QVEventType::CV_GAME_DISPLAY_BATTLE,
     [](auto& ui, auto& body) { ui.DisplayUI(body.template As<bool>()); }},
    {QVEventType::CV_BOSSSHIELD_UPDATE,
     [](auto& ui, auto& body) { ui.UpdateShield(body.template As<float>()); }},
    {QVEventType::CV_BOSSHP_UPDATE, [](auto& ui, auto& body) { ui.UpdateHP(body.template As<float>()); }},
    {QVEventType::CV_BOSSHPDELAY_UPDATE,
     [](auto& ui, auto& body) { ui.UpdateHpDelay(body.template As<float>()); }},
    {QVEventType::CV_BOSSSHIELD_RETURN,
     [](auto& ui, auto& body) { ui.ReturnShield(body.template As<float>()); }},
    {QVEventType::CV_BOSSBUFF_ADD,
     [](auto& ui, auto& body) { ui.CreateBuff(body.template As<std::shared_ptr<BuffInfo>>()); }},
};

constexpr float kBuffSize = 0.8f;

}  // namespace

void UIBoss::Init(const Value::List& data) {
  PATCHABLE(UIBoss::Init, data);
  CurMediator = std::make_shared<UIBossMediator>(UIBossMediator::NAME, this);
  UIBase::Init(data);
  useAlpha = false;
  boss = data.empty() ? nullptr : data[0].As<RoleCharacter*>();
  if (!boss) return;
  if (const CharacterTable* row =
          ConfigDataManager::GetDataById<CharacterTable>(static_cast<std::uint32_t>(boss->CharacterId())))
    nameText->text = LocalizationService::Instance()->Translate(row->characterName);
}

void UIBoss::DisplayUI(bool flag) {
  PATCHABLE(UIBoss::DisplayUI, flag);
  object().SetActive(flag);
}

void UIBoss::UpdateHP(float BossHP) {
  PATCHABLE(UIBoss::UpdateHP, BossHP);
  const RoleAttribute* worth = boss ? boss->GetAttribute() : nullptr;
  if (!setLevel && worth) lvText->text = "Lv" + std::to_string(worth->Level);
  hPShieldSlider->UpdateHPValue(BossHP);
}

void UIBoss::UpdateHpDelay(float ratio) {
  PATCHABLE(UIBoss::UpdateHpDelay, ratio);
  hPShieldSlider->ReduceHpDelay(ratio);
}

void UIBoss::UpdateShield(float shieldHP) {
  PATCHABLE(UIBoss::UpdateShield, shieldHP);
  hPShieldSlider->UpdateShieldValue(shieldHP);
  hPShieldSlider->ReduceShieldDelay(shieldHP);
}

void UIBoss::ReturnShield(float shieldHP) {
  PATCHABLE(UIBoss::ReturnShield, shieldHP);
  hPShieldSlider->ReturnShieldDelay(shieldHP);
  if (shieldHP >= 1) hPShieldSlider->shield->fill = 1;
}

void UIBoss::CreateBuff(const std::shared_ptr<BuffInfo>& buffInfo) {
  PATCHABLE(UIBoss::CreateBuff, buffInfo);
  if (boss) UIBuff::Create(*list, buffInfo, *boss, kBuffSize);
}

// --- Mediator

std::vector<std::string> UIBossMediator::ListNotificationInterests() const {
  PATCHABLE(UIBossMediator::ListNotificationInterests);
  std::vector<std::string> names;
  for (const Answer& answer : kAnswers) names.emplace_back(answer.notification);
  return names;
}

void UIBossMediator::HandleNotification(const Notification& notification) {
  PATCHABLE(UIBossMediator::HandleNotification, notification);
  auto* ui = View<UIBoss>();
  if (!ui) return;
  for (const Answer& answer : kAnswers)
    if (notification.name == answer.notification) answer.call(*ui, notification.body);
}

}  // namespace QV
