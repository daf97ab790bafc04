/*
 * Builds icons for buffs from a template and keeps their seconds current. Create names each icon
 * by the buff's goName, and Find and Remove look it up in the row by that name. In every update an
 * icon asks its owner whether the buff still runs, then either destroys itself or rewrites its
 * time. The BuffInfo is shared with the caller, so a changed leftTime shows without a further
 * call. EnemyBuff applies these operations to its own grid.
 */
#include "ui/hud/ui_buff.h"

#include <cmath>

#include "actors/role_character.h"
#include "app/resources/resource_mgr.h"
#include "data/characters/buffs.h"
#include "engine/assets/template.h"
#include "engine/core/world.h"
#include "engine/ui/picture.h"
#include "ui/screen/looks.h"
#include "ui/screen/widgets.h"

namespace QV {

constexpr int kHarmfulType = 2;  // BuffTable::buffType
constexpr Color kDisabledColor{0.4f, 0.4f, 0.4f, 1};

UIBuff* UIBuff::Create(Grid& row, const std::shared_ptr<BuffInfo>& buffInfo, RoleCharacter& roleCharacter,
                       float scale) {
  const auto pattern = ResourceMgr::Load<Template>("Prefabs\\UI\\BuffItem");
  if (!pattern) return nullptr;
  Object* icon = pattern->Make(&row.object());
  // This name is the key for Find and Remove, so it must be unique within the row.
  icon->name = buffInfo->goName;
  // The copied widgets take the layer of the row in place of the template's.
  for (const Widget* part : icon->InChildren<Widget>()) part->object().layer = row.object().layer;
  SetScale(*icon, scale);
  row.Reposition();
  auto* buff = icon->GetOrAdd<UIBuff>();
  buff->Init(buffInfo, roleCharacter);
  return buff;
}

UIBuff* UIBuff::Find(const Grid& row, const std::string& goName) {
  const Object* icon = row.object().Child(goName);
  return icon ? icon->Get<UIBuff>() : nullptr;
}

void UIBuff::Remove(Grid& row, const std::string& goName) { Destroy(row.object().Child(goName)); }

void UIBuff::Init(const std::shared_ptr<BuffInfo>& buff, RoleCharacter& role) {
  buffInfo = buff;
  roleCharacter = &role;
  Ref<SpriteWidget> icon;
  // Finds the parts by the names of the children. Either may be missing, so both are tested before
  // use.
  BindChildren(object(), {{"Icon", icon}, {"Label", timeLabel}});
  if (icon) icon->spriteName = std::to_string(buff->id);
  if (auto* frame = object().Get<SpriteWidget>())
    frame->spriteName = buff->table.buffType == kHarmfulType ? "红箭头框" : "绿箭头框";
  // Decided once: a buff that starts without time left never shows a number, though its text is
  // still updated.
  if (timeLabel) timeLabel->object().SetActive(buff->leftTime > 0);
  ResetTime();
  SetMask(buff->enable);
}

void UIBuff::SetMask(bool flag) {
  // This writes to the shared BuffInfo, so whoever else holds it sees the change too.
  buffInfo->enable = flag;
  SetPictureColor(&object(), flag ? Color{} : kDisabledColor);
}

void UIBuff::ResetTime() {
  if (timeLabel)
    timeLabel->text = std::to_string(static_cast<int>(std::ceil(std::max(0.0f, buffInfo->leftTime))));
}

// True when the buff is over, or its owner is dead or gone.
static bool IsOver(const BuffInfo& buff, const RoleCharacter* who) {
  // The owner's buffDic lists the running instances by the buff's id. One id can have several
  // instances, so the icon looks for its own goName among them.
  const RoleInfo* book = who && !who->isDead ? who->GetInfo() : nullptr;
  const auto* instances = book ? book->buffDic.find(buff.id) : nullptr;
  return !instances || !instances->contains(buff.goName);
}

void UIBuff::OnUpdate() { IsOver(*buffInfo, roleCharacter.get()) ? Destroy(&object()) : ResetTime(); }

// --- Over an enemy's head

void EnemyBuff::CreateBuff(const std::shared_ptr<BuffInfo>& buffInfo, RoleCharacter& enemy) {
  UIBuff::Create(*grid, buffInfo, enemy, 1);
}

void EnemyBuff::ExtendBuff(const std::string& goName) {
  // Shows the new time at once; the time itself comes from the shared BuffInfo and is not set
  // here.
  if (UIBuff* buff = UIBuff::Find(*grid, goName)) buff->ResetTime();
}

void EnemyBuff::DestroyBuff(const std::string& goName) {
  UIBuff::Remove(*grid, goName);
  // UIBuff::Remove does not arrange the row, so it is done here.
  grid->Reposition();
}

}  // namespace QV
