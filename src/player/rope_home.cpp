// The rope to the town: pulls the hero and the partner up, then changes to the town.
#include "app/audio/audio_system.h"
#include "data/enums/fighting.h"
#include "data/enums/head_words.h"
#include "data/enums/motions.h"
#include "data/enums/rooms.h"
#include "data/enums/states.h"
#include "data/enums/story.h"
#include "enemies/enemy_service.h"
#include "fx/scene_camera_mgr.h"
#include "player/hero/hero.h"
#include "player/partner/vod_eziz.h"
#include "player/player_service.h"
#include "story/dialogue/dialogue_mgr.h"
#include "story/host/event_mgr.h"
#include "ui/screen/ui_service.h"
#include "world/map_mgr.h"

namespace QV {

namespace {
constexpr std::uint32_t kPullSound = 117;
constexpr int kSteps = 100;
}  // namespace

bool PlayerService::HandleBackCity() {
  // A finger that was on the rope as the last enemy fell may let go of it when a script already brings the next ones.
  if (isGoingHome || AnyEventRuns()) return false;
  if (!EnemyService::Instance()->CheckEnemyAllDead()) {
    if (DialogueMgr* words = GameFacade::GetDialogueMgr())
      words->HitMurmurCondition(EMurmurOpenType::房间里有怪物导致无法使用功能);
    return false;
  }
  isGoingHome = true;
  for (Player* player : GetAllPlayer()) Run(CharacterMoveUp(player));
  GameFacade* game = GameFacade::Get();  // the timers below end with the running game
  After(1, game, [] { UIService::Instance()->ShowFade(MotionMask::淡入, false, 1); });
  After(2, game, [] {
    GameFacade::GetMapMgr()->ChangeMap(EGameMap::生活区, false,
                                       [] { GameFacade::GetEventMgr()->PlayMovie("穿洞绳主城"); });
    MapMgr::MapIsValid = true;  // no need to wait: the script that shows the town comes last
  });
  return true;
}

Routine PlayerService::CharacterMoveUp(Ref<Player> character) {
  character->SetSequentState(ERoleState::闲置);
  character->woodenChild = true;
  character->allowControl = false;
  character->PlayMotion(EMotion::旋转逆时针, 0.5f);
  for (auto* circle : character->object().InChildren<CircleCollider>()) circle->SetEnabled(false);
  co_await Seconds{1};
  if (!character) co_return;
  if (SceneCameraMgr* camera = GameFacade::GetCameraMgr()) camera->SetUnBind();
  if (Hero.get() == character.get()) {
    character->HeadWord(EHeadWord::叮, character->Middle().position() + Vec3{0.3f, 0, 0}, 0.2f);
    PlayEffect(kPullSound);
  }
  const Vec3 ground = character->bottomShadow ? character->bottomShadow->position() : Vec3{};
  for (int i = 1; i <= kSteps && character; ++i) {
    character->object().SetPosition(character->object().position() + Vec3{0, 0.2f, 0});
    if (character->bottomShadow) {
      const float size = 1 - i / static_cast<float>(kSteps);
      character->bottomShadow->SetPosition(ground);
      character->bottomShadow->SetLocalScale({size, size, size});
    }
    co_await Seconds{0.01f};
  }
}

}  // namespace QV
