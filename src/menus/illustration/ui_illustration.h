// The book of the people that the player has met, and of the powers in the town.
#pragma once

#include "engine/ui/label.h"
#include "engine/ui/picture.h"
#include "ui/menu/row_list.h"
#include "ui/menu/ui_tab_with_child.h"

namespace QV {

// A page: a list of names, and the picture of the focused one. Entries without a texture in the folder "图鉴" are not
// listed.
class UIIllustrationChild : public UITabChild {
 public:
  Ref<RowList> list;
  Ref<TextureWidget> picture;
  Ref<Label> title;  // title of the picture
  RECORD(UIIllustrationChild, list, picture, title)

  void Init(UIBase& parent) override;
  void OpenUI() override;
  void PickOn(Object* obj) override;
  void EndPickOn(Object* obj) override;

 protected:
  struct Entry {
    std::uint32_t id = 0;
    std::string name, shownName;  // `name` is also the name of the texture
  };
  virtual std::vector<Entry> Entries() const;  // none by default

 private:
  std::vector<Entry> entries_;
  const Entry* EntryOf(std::uint32_t id) const;
};

class UIIllustrationRole : public UIIllustrationChild {
 public:
  RECORD(UIIllustrationRole)

 protected:
  std::vector<Entry> Entries() const override;
};

class UIIllustrationInfluence : public UIIllustrationChild {
 public:
  RECORD(UIIllustrationInfluence)
  std::vector<std::string> nameArr{"阿斯特拉海港", "鬣狗帮", "羚羊帮", "总督府"};

 protected:
  std::vector<Entry> Entries() const override;
};

class UIIllustration : public UITabWithChild {
 public:
  UIIllustrationRole uiRole;
  UIIllustrationInfluence uiInfluence;
  RECORD(UIIllustration, uiRole, uiInfluence)

  void Init(const Value::List& data) override;
};

}  // namespace QV
