/*
 * Passes the boss's notifications on to the bars, the texts and the row of buffs. Init creates the
 * mediator, whose table ties each notification to one method, and takes the boss from the screen's
 * data. Life and shield then go to the shared slider, while new buffs become icons in the list.
 * Init and OnClosed belong together, as the language listener lives between them.
 */
#include "ui/hud/ui_boss.h"

#include "actors/role_character.h"
#include "data/tables/table_service.h"
#include "data/text/localization_service.h"
#include "framework/event_types.h"
#include "ui/hud/ui_buff.h"
#include "ui/screen/answers.h"

namespace QV {

namespace {

constexpr Answer<UIBoss> kAnswers[] = {
    {QVEventType::CV_GAME_DISPLAY_BATTLE, Tell<&UIBoss::DisplayUI>},
    {QVEventType::CV_BOSSSHIELD_UPDATE, Tell<&UIBoss::UpdateShield>},
    {QVEventType::CV_BOSSHP_UPDATE, Tell<&UIBoss::UpdateHP>},
    {QVEventType::CV_BOSSHPDELAY_UPDATE, Tell<&UIBoss::UpdateHpDelay>},
    {QVEventType::CV_BOSSSHIELD_RETURN, Tell<&UIBoss::ReturnShield>},
    {QVEventType::CV_BOSSBUFF_ADD, Tell<&UIBoss::CreateBuff>},
};

constexpr float kBuffScale = 0.8f;
constexpr float kTouchX = -86;  // between the hero's bars and the missions

}  // namespace

// Repeats the operations of its base: scripts can replace those of a class, but not those of a template.
struct UIBossMediator : Listener<UIBoss, kAnswers> {
  using Listener::Listener;
  std::vector<std::string> ListNotificationInterests() const override {
    return Listener::ListNotificationInterests();
  }
  void HandleNotification(const Notification& told) override { Listener::HandleNotification(told); }
};

void UIBoss::Init(const Value::List& data) {
  CurMediator = std::make_shared<UIBossMediator>("UIBossMediator", this);
  UIBase::Init(data);
  // Without data the boss is null. The bars still work then, but name, level and buffs are left
  // out.
  boss = data.empty() ? nullptr : data[0].As<RoleCharacter*>();
  ShowName();
  // The callback holds this screen's pointer, so its token is kept for OnClosed to remove.
  listening_ = LocalizationService::onLanguageChanged.Add([this] { ShowName(); });
}

void UIBoss::ShowName() {
  if (boss) nameText->text = Say(TableService::GetCharacterName(boss->CharacterId()));
}

void UIBoss::InitMobile() {
  // The offset belongs to the slider's parent, so everything anchored by that parent moves along.
  if (auto* anchor = hPShieldSlider->object().parent()->Get<Anchor>()) anchor->offset.x = kTouchX;
}

void UIBoss::OnClosed() {
  UIBase::OnClosed();
  listening_.Remove();
}

// Only switches the object on or off; the boss and the mediator are kept.
void UIBoss::DisplayUI(bool flag) { object().SetActive(flag); }

void UIBoss::UpdateHP(float BossHP) {
  const RoleAttribute* worth = boss ? boss->GetAttribute() : nullptr;
  // The level is written here and not in Init, so it appears with the first change of life and
  // follows later changes of level at the next one.
  if (!setLevel && worth) lvText->text = "Lv" + std::to_string(worth->Level);
  hPShieldSlider->UpdateHPValue(BossHP);
}

void UIBoss::UpdateHpDelay(float ratio) { hPShieldSlider->ReduceHpDelay(ratio); }

void UIBoss::UpdateShield(float shieldHP) {
  hPShieldSlider->UpdateShieldValue(shieldHP);
  // The delayed part of the shield gets the same value at once. For life it has a notification of
  // its own.
  hPShieldSlider->ReduceShieldDelay(shieldHP);
}

void UIBoss::ReturnShield(float shieldHP) {
  hPShieldSlider->ReturnShieldDelay(shieldHP);
  // Below 1 only the delayed part grows: at 0.6 the shield's own fill stays as it was.
  if (shieldHP >= 1) hPShieldSlider->shield->fill = 1;
}

void UIBoss::CreateBuff(const std::shared_ptr<BuffInfo>& buffInfo) {
  if (boss) UIBuff::Create(*list, buffInfo, *boss, kBuffScale);
}

}  // namespace QV
