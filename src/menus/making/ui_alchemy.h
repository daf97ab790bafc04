// Alchemy: medicine, furniture and stranger things, made at once. There is more of it in later chapters.
#pragma once

#include "menus/making/ui_making.h"

namespace QV {

class UIAlchemy : public UIMaking {
 public:
  RECORD(UIAlchemy)

  std::vector<Making> Offers(int tab) const override;
  void StartMaking() override;
};

}  // namespace QV
