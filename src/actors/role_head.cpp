// RoleCharacter: what shows above its head: icons, little faces, murmurs.
#include "actors/role_character.h"
#include "engine/core/log.h"
#include "fx/go_cache_service.h"
#include "player/stopped_time.h"
#include "story/dialogue/bubble_dialog.h"
#include "story/dialogue/dialogue_mgr.h"
#include "story/interaction/interactive_event.h"

namespace QV {

InteractiveEvent* RoleCharacter::CreateInteractiveIcon(Object* icon, bool addEvent) {
  if (!headGrid || !icon) return nullptr;
  icon->SetActive(true);
  const Vec3 size = icon->localScale();
  icon->SetParent(&headGrid->object());
  icon->SetLocalScale(size);
  icon->SetLocalPosition({});
  ResortHeadGrid();
  return addEvent ? icon->GetOrAdd<RoleEvent>() : nullptr;
}

void RoleCharacter::ResortHeadGrid() {
  if (headGrid) headGrid->Reposition();
}

void RoleCharacter::ShowExpress(ECharacterExpress express) {
  if (!headGrid) return;
  expressGo = GoCacheService::Instance()->GetInteractiveExpress();
  if (!expressGo) return;
  CreateInteractiveIcon(expressGo.get(), false);
  if (auto* face = expressGo->Get<Animator>()) face->SetInt("EExpress", static_cast<int>(express));
  Log("显示小表情" + nameOf(express));
}

void RoleCharacter::HideExpress() {
  if (!IsExpressPlaying()) return;
  expressGo->SetActive(false);
  ResortHeadGrid();
  Log("关闭小表情");
}

bool RoleCharacter::IsExpressPlaying() const { return expressGo && expressGo->active(); }

void RoleCharacter::PlayMurmur(const std::shared_ptr<MurmurInfo>& murmurInfo, float delayTime) {
  PATCHABLE(RoleCharacter::PlayMurmur, maybe(murmurInfo), delayTime);
  if (murmurInfo) Run(SayMurmur(murmurInfo, delayTime));
}

Routine RoleCharacter::SayMurmur(std::shared_ptr<MurmurInfo> murmurInfo, float delayTime) {
  if (delayTime > 0) co_await Seconds{delayTime};
  if (murmurInfo->comesAgain && StoppedTime::IsOn()) co_return;  // it would come late, and a second time
  Object* bubble = GoCacheService::Instance()->GetBubbleDialog();
  if (!bubble) co_return;
  bubble->SetParent(modelHead.get());
  auto* words = bubble->Get<BubbleDialog>();
  if (!words) co_return;
  words->Init(this);
  words->Show(murmurInfo, BubbleDialogType::叙述);
}

void RoleCharacter::DisplayBottom(bool flag) {
  if (modelBottom) modelBottom->SetLocalScale(flag ? Vec3{1, 1, 1} : Vec3{});
}

}  // namespace QV
