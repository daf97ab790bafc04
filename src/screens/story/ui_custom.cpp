/*
 * Shows a picture for an event script and moves, fades or closes it on request. Init keeps the
 * operation that opened the screen: its values place the picture and set the panel's depth, and
 * its image name later decides which notifications concern this screen. OnUpdate counts the time
 * and can close the picture by itself. Both this and a script's request end in CheckClose, which
 * closes at once or starts a fade.
 */
#include "screens/story/ui_custom.h"

#include "app/resources/texture_service.h"
#include "data/enums/story.h"
#include "engine/core/log.h"
#include "engine/core/world.h"
#include "framework/event_types.h"
#include "ui/adapters/size_adapters.h"
#include "ui/screen/answers.h"
#include "ui/screen/ui_service.h"

namespace QV {

namespace {

constexpr int kDepth = 1011, kOverPortraits = 2, kOverDialogue = 6;

bool HasPicture(const UICustom& screen, const UIOperation& operation) {
  return screen.uiOperation && screen.uiOperation->ImageName == operation.ImageName;
}

template <void (UICustom::*act)(const UIOperation&)>
void PassOperation(UICustom& screen, const Notification& told) {
  const auto operation = told.body.As<std::shared_ptr<UIOperation>>();
  if (operation) (screen.*act)(*operation);
}
constexpr Answer<UICustom> kAnswers[] = {{QVEventType::UI_CUSTOM_CLOSE, PassOperation<&UICustom::PicClose>},
                                         {QVEventType::UI_CUSTOM_MOVE, PassOperation<&UICustom::PicMove>}};

}  // namespace

void UICustom::Init(const Value::List& data) {
  if (!data.empty()) uiOperation = data[0].As<std::shared_ptr<UIOperation>>();
  CurMediator = std::make_shared<Listener<UICustom, kAnswers>>(MediatorName("UICustomMediator_"), this);
  UIBase::Init(data);
  // SetSprite reads the operation unchecked, so a screen that got none must leave before it.
  if (!uiOperation) {
    LogError("剧情图片没有内容");
    return UIService::Instance()->CloseUI(this);
  }
  useAlpha = uiOperation->picShowType == EPicShowType::淡入;
  if (useAlpha) alphaTime = uiOperation->picShowTime;
  SetSprite();
}

void UICustom::SetSprite() {
  imageSprite->texture = TextureService::Instance()->LoadTexture("UICustom\\" + uiOperation->ImageName);
  if (!imageSprite->texture) LogError("没有剧情图片：" + uiOperation->ImageName);
  imageSprite->SetNaturalSize();
  Object& picture = imageSprite->object();
  if (uiOperation->fullScreen) {
    if (imageSprite->texture) picture.Add<AdapterUITextureCustom>();
    return;
  }
  SetScale(picture, uiOperation->Scale);
  picture.SetLocalPosition({uiOperation->OffsetX, uiOperation->OffsetY, 0});
}

void UICustom::Show() {
  UIBase::Show();
  if (!basePanel || !uiOperation) return;
  const ECoverType covers = uiOperation->coverType;
  // A picture that covers portraits gets depth 1011 + 2 = 1013, one that covers the dialogue 1017,
  // any other stays at 1011.
  basePanel->depth = kDepth + (covers == ECoverType::遮住立绘   ? kOverPortraits
                               : covers == ECoverType::遮住对话 ? kOverDialogue
                                                                : 0);
  SetPanelZ();
}

void UICustom::OnUpdate() {
  UIBase::OnUpdate();
  // This frame's time is added after the test. While a fade runs, closing_ keeps the test from
  // asking again.
  if (uiOperation && !closing_ && uiOperation->AutoClose && closeTime > uiOperation->RunTime)
    CheckClose(*uiOperation);
  closeTime += FrameTime();
}

// --- Requests of scripts

void UICustom::PicClose(const UIOperation& operation) {
  if (HasPicture(*this, operation)) CheckClose(operation);
}

void UICustom::PicMove(const UIOperation& operation) {
  if (HasPicture(*this, operation)) Run(IEPicMove(operation.moveTarget.V2(), operation.moveTime));
}

void UICustom::CheckClose(const UIOperation& operation) {
  const auto close = WhileThere(this, [this] { UIService::Instance()->CloseUI(this); });
  const bool fades = operation.picCloseType == EPicCloseType::淡出;
  if (!fades) return close();
  // The first request to fade sets closing_; later ones start no second fade, which would begin at
  // full opacity again.
  if (!std::exchange(closing_, true)) Run(AlphaUI(&object(), 1, 0, operation.picCloseTime, close));
}

Routine UICustom::IEPicMove(Vec3 target, float seconds) {
  const Ref<Object> picture = &imageSprite->object();
  // The start is read once, so a move from x = 100 to 300 stands at 200 when k is 0.5. The picture
  // can vanish during the wait, hence the Ref and its test.
  co_await Animate(Clock::Game, seconds, [picture, target, from = picture->localPosition()](float k) {
    if (picture) picture->SetLocalPosition(from + (target - from) * k);
  });
}

}  // namespace QV
