// Icons of a character's buffs, with the seconds left. They only display: the character runs the buffs, and an icon is
// removed when its buff is over.
#pragma once

#include <memory>
#include <string>

#include "engine/ui/label.h"
#include "engine/ui/layout.h"
#include "framework/names.h"

namespace QV {

struct BuffInfo;
class RoleCharacter;

class UIBuff : public Component {
 public:
  RECORD(UIBuff)

  // Adds an icon at the end of a row. Without a template, it logs that and returns null.
  static UIBuff* Create(Grid& row, const std::shared_ptr<BuffInfo>& buffInfo, RoleCharacter& roleCharacter,
                        float scale);
  static UIBuff* Find(const Grid& row, const std::string& goName);  // null when there is none
  static void Remove(Grid& row, const std::string& goName);         // the others keep their places

  std::shared_ptr<BuffInfo> buffInfo;
  Ref<RoleCharacter> roleCharacter;

  void Init(const std::shared_ptr<BuffInfo>& buffInfo, RoleCharacter& roleCharacter);
  void SetMask(bool flag);  // grey while the buff is of no use
  void ResetTime();         // shows the seconds left, as every frame does
  void OnUpdate() override;

 private:
  Ref<Label> timeLabel;
};

// The row of buffs over an enemy's head.
class EnemyBuff : public Component {
 public:
  Ref<Grid> grid;
  RECORD(EnemyBuff, grid)

  void CreateBuff(const std::shared_ptr<BuffInfo>& buffInfo, RoleCharacter& enemy);
  void ExtendBuff(const std::string& goName);
  void DestroyBuff(const std::string& goName);
};

}  // namespace QV
