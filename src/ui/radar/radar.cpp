#include "ui/radar/radar.h"

#include <cmath>

#include "framework/logger.h"
#include "story/world/scene_proxy.h"
#include "ui/screen/ui_service.h"
#include "ui/screen/widgets.h"

namespace QV {

namespace {

constexpr float kMaxValue = 5;          // value at the end of an axis
constexpr float kMinFactor = 0.05f;     // so that a chart of zeros is still seen
constexpr int kPulseCount = 3;          // when a value has changed
constexpr float kPulseSeconds = 0.35f;  // each
constexpr float kIconScale = 0.82f, kIconGrowth = 0.3f, kLabelGrowth = 0.5f;

const CharacterStyle* Style() {
  const SaveData* save = SceneProxy::CurrentSave();
  return save ? &save->characterStyle : nullptr;
}

// Returns the value that the player sees: a tenth.
int ShownValue(int value) { return static_cast<int>(std::floor(static_cast<float>(value) * 0.1f)); }

float Factor(int shown) {
  const float factor = std::nearbyint(static_cast<float>(shown) / kMaxValue * 100) / 100;
  return factor == 0 ? kMinFactor : factor;
}

// Icon and label grow and shrink again, a few times.
Routine Pulse(Ref<Object> icon, Ref<Label> label) {
  for (int i = 0; i < kPulseCount; ++i)
    co_await Animate(Clock::Game, kPulseSeconds, [=](float k) {
      const float grown = 1 - std::abs(2 * k - 1);
      SetScale(*icon, kIconScale + kIconGrowth * grown);
      SetScale(label->object(), 1 + kLabelGrowth * grown);
    });
}

}  // namespace

// --- Small

void RadarSmall::RefreshRadar() {
  const CharacterStyle* style = Style();
  if (!style) return;
  const int values[] = {style->kanJia, style->touQie, style->ganXing,
                        style->liXing, style->jieTou, style->reXue};
  for (std::size_t i = 0; i < std::min(shuXing.size(), std::size(values)); ++i)
    shuXing[i]->text = std::to_string(ShownValue(values[i]));
}

// --- Big

struct RadarBig::Axis {
  int CharacterStyle::*value;
  Ref<Label> RadarBig::*number;
  Ref<Object> RadarBig::*icon;
};
// Axes of the upper chart, then those of the lower one: upper left, upper right, below.
const RadarBig::Axis RadarBig::kAxes[] = {
    {&CharacterStyle::jieTou, &RadarBig::JieTou_Num, &RadarBig::JieTou_Icon},
    {&CharacterStyle::liXing, &RadarBig::LiXing_Num, &RadarBig::LiXing_Icon},
    {&CharacterStyle::reXue, &RadarBig::ReXue_Num, &RadarBig::ReXue_Icon},
    {&CharacterStyle::touQie, &RadarBig::TouQie_Num, &RadarBig::TouQie_Icon},
    {&CharacterStyle::ganXing, &RadarBig::GanZhi_Num, &RadarBig::GaneZhi_Icon},
    {&CharacterStyle::kanJia, &RadarBig::JiaoYi_Num, &RadarBig::JiaoYi_Icon},
};

void RadarBig::OnStart() { RefreshRadar(); }

void RadarBig::InitRadar(int meshSortOrderStart, int intervalX) {
  for (const auto& figure : {TopFigureMesh, BottomFigureMesh}) figure->depth = meshSortOrderStart;
  for (const auto& lines : {TopUpMesh, BottomUpMesh}) lines->depth = meshSortOrderStart + 1;
  for (const auto& word : {wordBlueAnimation, wordRedAnimation})
    if (auto* picture = word->Get<Widget>()) picture->depth = meshSortOrderStart + 5;
}

void RadarBig::RefreshRadar() {
  const CharacterStyle* style = Style();
  if (!object().active() || !style) return;
  QVLogger::Log("雷达属性：街头" + std::to_string(style->jieTou) + "，理性" + std::to_string(style->liXing) +
                "，热血" + std::to_string(style->reXue) + "，偷窃" + std::to_string(style->touQie) +
                "，感性" + std::to_string(style->ganXing) + "，砍价" + std::to_string(style->kanJia));
  std::vector<int> shown;
  Object* word = nullptr;
  for (const Axis& axis : kAxes) {
    const int value = style->*axis.value;
    const bool isTop = shown.size() < RadarMesh::arraySize;
    shown.push_back(ShownValue(value));
    if (!nowCharacterStyle || nowCharacterStyle.get()->*axis.value == value) continue;
    Run(Pulse(this->*axis.icon, this->*axis.number));
    word = (isTop ? wordBlueAnimation : wordRedAnimation).get();
  }
  if (word) {
    for (const Ref<Object>& last : {wordBlueAnimation, wordRedAnimation}) last->SetActive(false);
    word->SetActive(true);
  }
  nowCharacterStyle = std::make_shared<CharacterStyle>(*style);
  ShowSingle({shown.begin(), shown.begin() + RadarMesh::arraySize}, true);
  ShowSingle({shown.begin() + RadarMesh::arraySize, shown.end()}, false);
}

void RadarBig::ShowSingle(const std::vector<int>& values, bool isTop) {
  std::vector<float> factors;
  for (const int value : values) {
    if (factors.size() == RadarMesh::arraySize) break;
    const Axis& axis = kAxes[factors.size() + (isTop ? 0 : RadarMesh::arraySize)];
    (this->*axis.number)->text = std::to_string(value);
    factors.push_back(Factor(value));
  }
  RadarMesh* figure = (isTop ? TopFigureMesh : BottomFigureMesh).get();
  figure->object().SetActive(true);
  figure->Rise(factors);
}

// --- Both

void UIRadar::Init() {
  UIService& ui = *UIService::Instance();
  if (Object* made = ui.CreatePart("RadarSmall", smallRadarTrans.get())) {
    smallRadar = made->Get<RadarSmall>();
    if (smallRadar) smallRadar->RefreshRadar();
  }
  if (Object* made = ui.CreatePart("RadarBig", bigRadarTrans.get())) {
    bigRadar = made->Get<RadarBig>();
    if (bigRadar) bigRadar->InitRadar(16, 150);
    made->SetLocalScale({});
  }
}

void UIRadar::Refresh() {
  if (smallRadar) smallRadar->RefreshRadar();
  if (bigRadar) bigRadar->RefreshRadar();
}

void UIRadar::ShowBigRadar() {
  showFlag = !showFlag;
  if (bigRadar) SetScale(bigRadar->object(), showFlag ? 1 : 0);
  if (smallRadar) SetScale(smallRadar->object(), showFlag ? 0 : 1);
  ShowPart(bigRadarTrans.get(), "mask", showFlag);
}

}  // namespace QV
