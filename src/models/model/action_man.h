// The search in the list of a model's actions.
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
  std::string mCurSearchText;  // the text being typed
  std::string mSearchText;     // the text searched for
  Dictionary<std::int32_t, std::int32_t> searchIndexToRealIndex;

  void DoSearch();  // searches for the typed text

  // --- Hooks; here they do nothing
  bool CloneData(const UEActionMan* man);  // returns true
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

  void Update();  // calls OnActionChanged once after a change

  // Returns a code for sorting: for an ASCII character its own, in upper case; for a Chinese character 200 + the first
  // letter of its pronunciation, where A is 0; else 0.
  static std::int32_t GetSpellByOneChar(char16_t onechar);

  // --- Hooks; here they do nothing
  virtual void OnActionChanged();
  virtual void UpdateActionChannels();
  void CheckAnimation();
  void Destroy();
  void DoChangeHanger();
};

}  // namespace Lodra
