#include "actors/head_word.h"

#include <algorithm>
#include <cmath>

#include "data/enums/head_words.h"
#include "data/text/localization_service.h"
#include "engine/animation/animator.h"
#include "engine/ui/label.h"
#include "fx/go_cache_service.h"

namespace QV {

constexpr std::uint32_t kFirstWordId = 304100;  // id of the first word's text; the others follow
constexpr float kWidth = 76;                    // width for the letters, in units of the label

void ShowWord(EHeadWord word, Vec3 place, float size) {
  Object* shown = GoCacheService::Instance()->GetHeadWord();
  if (!shown) return;
  shown->SetActive(true);
  if (auto* clip = shown->Get<Animator>()) clip->SetInt("EHeadWord", static_cast<int>(word));
  if (auto* label = shown->FirstInChildren<Label>(true)) {
    label->text = LocalizationService::Instance()->GetUIText(kFirstWordId + static_cast<std::uint32_t>(word));
    label->fontSize = std::floor(label->fontSize * std::min(kWidth / std::max(label->Width(), 1.0f), 1.0f));
  }
  ShowAt(shown, place, 0, size);
}

}  // namespace QV
