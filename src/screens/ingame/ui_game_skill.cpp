#include "screens/ingame/ui_game_skill.h"

#include "player/partner/vod_eziz.h"
#include "player/player_service.h"

namespace QV {

constexpr Color kUsedColor{1, 0.5f, 0, 1};

std::string UIGameSkill::PictureOf(ERoleState skill) { return nameOf(static_cast<RoleStateHongLian>(skill)); }

void UIGameSkill::Init() {
  for (const auto button : {ESkillButtonType::X技能, ESkillButtonType::Y技能, ESkillButtonType::B技能}) {
    const Object* place = object().Child(nameOf(button));
    Object* icon = place ? place->Find("skill") : nullptr;
    Object* shade = place ? place->Find("skill/shade") : nullptr;
    if (icon) SkillSpriteDic[button] = icon->Get<SpriteWidget>();
    if (shade) SkillShadeSpriteDic[button] = shade->Get<SpriteWidget>();
  }
}

void UIGameSkill::SkillRefreshAll() {
  const VodEziz* partner = PlayerService::Instance()->VodEziz.get();
  const auto skills = partner && partner->info ? partner->info->skill : nullptr;
  if (!skills) return;
  SkillRefreshSingle(ESkillButtonType::X技能, skills->xSkill);
  SkillRefreshSingle(ESkillButtonType::Y技能, skills->ySkill);
}

void UIGameSkill::SkillRefreshSingle(ESkillButtonType button, ERoleState skill) {
  const std::string picture = PictureOf(skill);
  for (auto* icons : {&SkillSpriteDic, &SkillShadeSpriteDic})
    if (const auto found = icons->find(button); found != icons->end() && found->second)
      found->second->spriteName = picture;
}

void UIGameSkill::SkillFocus(ESkillButtonType button, ERoleState skill) {
  if (button != ESkillButtonType::None) SkillRefreshSingle(button, skill);
  for (const auto& [other, icon] : SkillSpriteDic)
    if (icon) icon->color = other == button ? kUsedColor : Color{};
}

}  // namespace QV
