// What a model knows of its actions: the state of a search among them.
#pragma once

#include <cstdint>
#include <string>

#include "engine/types/lent.h"
#include "framework/names.h"

namespace Lodra {

class LDModel;

class UEActionMan : public Lent {
 public:
  explicit UEActionMan(LDModel* actor);

  LDModel* Parent;
  std::string mCurSearchText;  // as it is being typed
  std::string mSearchText;     // as it counts
  Dictionary<std::int32_t, std::int32_t> searchIndexToRealIndex;

  void DoSearch();  // what was typed counts

  // --- Hooks; here they do nothing
  bool CloneData(const UEActionMan* man);  // true
  void CheckAnimation();
  void Destroy();
  void DoChangeHanger();
};

class UELogicActionBarMan : public Lent {
 public:
  explicit UELogicActionBarMan(LDModel* actor);
  virtual ~UELogicActionBarMan() = default;

  LDModel* Parent;
  bool mActionChanged = false;

  void Update();  // tells once of a change

  // Under which letter a name stands: that of its first letter's own, or 200 + the number of the letter that its
  // Chinese character is spoken with, A being 0. 0 when there is none.
  static std::int32_t GetSpellByOneChar(char16_t onechar);

  // --- Hooks; here they do nothing
  virtual void OnActionChanged();
  virtual void UpdateActionChannels();
  void CheckAnimation();
  void Destroy();
  void DoChangeHanger();
};

}  // namespace Lodra
