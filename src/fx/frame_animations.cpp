#include "fx/frame_animations.h"

#include <cmath>

#include "data/enums/bearing.h"
#include "engine/core/world.h"
#include "engine/ui/picture.h"

namespace QV {

namespace {
constexpr float kTurnDelay = 1;
constexpr float kAlphaStep = 0.06f;

float SecondsOf(int frameRate) { return 1.0f / static_cast<float>(std::max(frameRate, 1)); }

// True while the delay lasts, and in the step that ends it, which sets the delay and timeCount to 0. A delay below 0
// never ends.
bool IsDelayed(float& delay, float& timeCount) {
  if (delay == 0) return false;
  if (delay > 0 && timeCount >= delay) delay = timeCount = 0;
  return true;
}
}  // namespace

// --- SpriteArrayAnimation

void SpriteArrayAnimation::OnEnable() {
  stop = backward = false;
  index = held = 0;
  delayCount = delay;
  timeCount = SecondsOf(frameRate);  // the first one shows at once
  if (auto* picture = object().Get<SpriteRenderer>()) picture->sprite = nullptr;
}

void SpriteArrayAnimation::OnFixedUpdate() {
  if (!stop) ShowFrame();
}

void SpriteArrayAnimation::Stop() { stop = true; }

void SpriteArrayAnimation::End() {
  stop = true;
  if (endEvent) endEvent();
  if (inactiveWhenStop) object().SetActive(false);
  if (destroyWhenStop) Destroy(&object());
}

void SpriteArrayAnimation::ShowFrame() {
  auto* picture = object().Get<SpriteRenderer>();
  const int count = static_cast<int>(spriteArr.size());
  if (stop && picture && !picture->sprite && count > 0) picture->sprite = spriteArr.back();
  if (!picture || index < 0 || index >= count) return End();
  timeCount += kFixedStep;
  if (IsDelayed(delayCount, timeCount) || timeCount < SecondsOf(frameRate)) return;
  timeCount = 0;
  picture->sprite = spriteArr[index];
  if (index == stayIndex && held < stayCount) {
    ++held;
    return;
  }
  index += backward ? -1 : 1;
  if (index != count) return;
  if (hasOut) {
    delayCount = kTurnDelay;
    index = count - 1;
    backward = true;
  } else if (loop) {
    index = 0;
  }
}

void ComposeArrayAnimation::OnCreate() {
  const auto once = spriteArr;
  spriteArr.insert(spriteArr.end(), once.begin(), once.end());
  const std::size_t others = std::min(addtitionArr.size(), spriteArr.size());
  std::copy_n(addtitionArr.end() - others, others, spriteArr.end() - others);
}

void MultiArrayAnimation::OnEnable() {
  nowIndex = 0;
  for (const auto& animation : animationArr)
    if (animation) {
      animation->stop = false;
      animation->object().SetActive(false);
    }
}

void MultiArrayAnimation::OnFixedUpdate() {
  if (nowIndex < animationArr.size() && (!animationArr[nowIndex] || animationArr[nowIndex]->stop)) {
    if (animationArr[nowIndex]) animationArr[nowIndex]->object().SetActive(false);
    ++nowIndex;
  }
  if (nowIndex < animationArr.size() && animationArr[nowIndex])
    animationArr[nowIndex]->object().SetActive(true);
}

// --- TextureArrayAnimation

void TextureArrayAnimation::Play() { isPlay = true; }

void TextureArrayAnimation::Pause() { isPlay = false; }

void TextureArrayAnimation::PlayBack() {
  index = 0;
  isPlay = true;
}

float TextureArrayAnimation::PlayTime() const {
  return static_cast<float>(textureArr.size()) * SecondsOf(frameRate);
}

void TextureArrayAnimation::OnDisable() { PlayBack(); }

void TextureArrayAnimation::OnFixedUpdate() {
  auto* widget = object().Get<TextureWidget>();
  const int count = static_cast<int>(textureArr.size());
  if (!widget || count == 0) return;
  if (!pingPang) {
    forward = true;  // it may have been on its way back
    if (index >= count) {
      index = 0;
      if (!Loop) return Pause();
    }
  } else if (index >= count - 1) {
    forward = false;
  } else if (index <= 0) {
    forward = true;
  }
  index = std::clamp(index, 0, count - 1);
  timeCount += kFixedStep;
  if (IsDelayed(delay, timeCount) || !isPlay || timeCount < SecondsOf(frameRate)) return;
  timeCount = 0;
  widget->texture = textureArr[index];
  index += forward ? 1 : -1;
}

// --- SpriteAlphaAnimation

void SpriteAlphaAnimation::OnStart() { now = from; }

void SpriteAlphaAnimation::OnDisable() { Reset(); }

void SpriteAlphaAnimation::OnFixedUpdate() {
  if (!stop) ShowFrame();
}

void SpriteAlphaAnimation::Reset() {
  timeCount = 0;
  stop = false;
}

void SpriteAlphaAnimation::Stop() { stop = true; }

void SpriteAlphaAnimation::ShowFrame() {
  if (now <= to) {
    stop = true;
    if (endEvent) endEvent();
    if (endHide) {
      now = from;
      object().SetActive(false);
    }
    if (endRemove) Destroy(&object());
    return;
  }
  timeCount += kFixedStep;
  if (IsDelayed(delay, timeCount) || timeCount < interval) return;
  timeCount = 0;
  now -= kAlphaStep;
  if (auto* picture = object().Get<SpriteRenderer>()) picture->color = Color{}.WithAlpha(std::max(now, 0.0f));
  if (loop && now <= to) now = from;
}

void SpriteAlphaRoleAnimation::Direction(EDirection direction) {
  const std::shared_ptr<Sprite> looks[] = {nullptr, up,          upOblique, leftRight, downOblique,
                                           down,    downOblique, leftRight, upOblique};
  const auto facing = static_cast<std::size_t>(direction);
  auto* picture = object().Get<SpriteRenderer>();
  if (!picture || facing >= std::size(looks) || !looks[facing]) return;
  picture->sprite = looks[facing];
  picture->flipX = direction >= EDirection::下右;
  Reset();
}

// --- RedFlag

void RedFlag::OnUpdate() {
  auto* picture = object().Get<SpriteRenderer>();
  timeCount += FrameTime();
  if (!picture || spriteArr.empty() || timeCount < interval) return;
  timeCount = 0;
  picture->sprite = spriteArr[index % spriteArr.size()];
  index = (index + 1) % spriteArr.size();
}

// --- QVSpriteCycle

void QVSpriteCycle::OnCreate() { SetPosition(0); }

void QVSpriteCycle::SetPosition(float position) {
  const float size = object().localScale().x;
  mPosition = size > 0 ? position / size : position;
  std::vector<Object*> tiles;
  for (const Ref<Object>& tile : spriteNodeList)
    if (tile) tiles.push_back(tile.get());
  const float width = xRange * static_cast<float>(tiles.size());
  if (width <= 0) return;
  const float shift = std::fmod(mPosition, width);
  for (std::size_t i = 0; i < tiles.size(); ++i) {
    float x = static_cast<float>(i) * xRange + shift;
    if (x <= -xRange)
      x += width;
    else if (x > width)
      x -= width;
    tiles[i]->SetLocalPosition({x - offset * width, 0, 0});
  }
}

float QVSpriteCycle::Position() const { return mPosition; }

void QVSpriteCycleParallax::OnUpdate() {
  auto* row = object().Get<QVSpriteCycle>();
  if (row && target) row->SetPosition(target->position().x * factorX);
}

}  // namespace QV
