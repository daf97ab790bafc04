/*
 * Holds the text search over a model's actions, the update step that reports a changed action, and
 * the sort code for a character. Typed text takes effect in DoSearch, which copies it to the text
 * in use.
 */
#include "models/model/action_man.h"

#include <algorithm>
#include <iterator>

#include "engine/core/patch.h"
#include "framework/helper/text.h"
#include "models/model/ld_model.h"

namespace Lodra {

// --- UEActionMan

UEActionMan::UEActionMan(LDModel* actor) : Parent(actor) {}

void UEActionMan::DoSearch() { mSearchText = mCurSearchText; }

bool UEActionMan::CloneData(const UEActionMan* man) { return true; }
void UEActionMan::CheckAnimation() {}
void UEActionMan::Destroy() {}
void UEActionMan::DoChangeHanger() {}

// --- UELogicActionBarMan

UELogicActionBarMan::UELogicActionBarMan(LDModel* actor) : Parent(actor) {}

void UELogicActionBarMan::Update() {
  // Runs first, so that a change it flags is reported in the same update. The flag is cleared
  // last, so one set during OnActionChanged is dropped.
  UpdateActionChannels();
  if (!mActionChanged) return;
  OnActionChanged();
  mActionChanged = false;
}

std::int32_t UELogicActionBarMan::GetSpellByOneChar(char16_t onechar) {
  // GB2312 sorts the common characters by pronunciation. These are the first codes of each letter; none begins with I, U
  // or V.
  static constexpr std::int32_t kFirstCodes[] = {
      45217, 45253, 45761, 46318, 46826, 47010, 47297, 47614, 48119, 48119, 49062, 49324, 49896, 50371,
      50614, 50622, 50906, 51387, 51446, 52218, 52698, 52698, 52698, 52980, 53689, 54481, 55290};
  const std::string bytes = QV::Encode(QV::Utf8(std::u16string(1, onechar)), "GB2312");
  if (bytes.empty()) return 0;
  const auto first = static_cast<unsigned char>(bytes[0]);
  if (bytes.size() == 1) return first >= 95 && first <= 122 ? first - 32 : first;
  // The first byte counts 256 times: bytes 176 and 161 give 45217.
  const std::int32_t code = first * 256 + static_cast<unsigned char>(bytes[1]);
  // upper_bound passes equal entries, so 48119, which is listed twice, yields index 10 and the
  // result 209, for J. The first code, 45217, yields index 1 and so 200; codes from 55290 on give
  // 0.
  const auto next = std::upper_bound(std::begin(kFirstCodes), std::end(kFirstCodes), code);
  return next == std::begin(kFirstCodes) || next == std::end(kFirstCodes)
             ? 0
             : 199 + static_cast<std::int32_t>(next - std::begin(kFirstCodes));
}

void UELogicActionBarMan::OnActionChanged() {}
void UELogicActionBarMan::UpdateActionChannels() {}
void UELogicActionBarMan::CheckAnimation() {}
void UELogicActionBarMan::Destroy() {}
void UELogicActionBarMan::DoChangeHanger() {}

}  // namespace Lodra
