#include "data/story/event_data.h"

#include <algorithm>
#include <cmath>
#include <nlohmann/json.hpp>

#include "data/enums/story.h"
#include "engine/assets/described_json.h"

namespace QV {

// --- What all entries have

void BaseEvent::TakeFrom(const BaseEvent& other) {
  bools = other.bools;
  eventType = other.eventType;
  Delay = other.Delay;
  name = other.name;
  debugMode = other.debugMode;
}

bool BaseEvent::Has(Flag flag) const {
  return bools && bools->size() > static_cast<std::size_t>(flag) && (*bools)[flag];
}

std::string BaseEvent::SaveString() const { return "基类不需要ToJson."; }

std::string DefaultOperation::SaveString() const {
  return engine::ToJson(type(), dynamic_cast<const void*>(this)).dump();
}

// --- Texts on screen

void ColorInfo::WasRead() { color = {0, 0, 0, 0}; }

void ColorInfo::Init() {
  inited = true;
  if (colorStr.empty())
    UpdateColor();
  else
    color = ParseColor();
}

void ColorInfo::UpdateColor() {
  const auto byte = [](float part) {
    return static_cast<unsigned>(std::nearbyint(std::clamp(part, 0.0f, 1.0f) * 255));
  };
  char text[8];
  std::snprintf(text, sizeof text, "#%02X%02X%02X", byte(color.r), byte(color.g), byte(color.b));
  colorStr = text;
}

engine::Color ColorInfo::ParseColor() const { return engine::Color::Hex(colorStr); }

std::string DialogOperation::SetRunTime(float clipTime) {
  RunTime = (clipTime > 0 ? clipTime : 2) + AdditionalTime;
  return "语音时长" + engine::Value(clipTime).ToText() + "秒，总时长" + engine::Value(RunTime).ToText() +
         "秒";
}

}  // namespace QV
