// The golden thief: darts across the screen and robs the hero on its way. It can be hit only during time stop; then
// it returns everything.
#include "actors/character_model.h"
#include "data/config/qv_config.h"
#include "data/enums/game.h"
#include "data/enums/motions.h"
#include "data/save/save_data.h"
#include "enemies/enemy.h"
#include "enemies/enemy_ai.h"
#include "enemies/enemy_service.h"
#include "enemies/enemy_states.h"
#include "engine/core/random.h"
#include "engine/core/world.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/screen.h"
#include "framework/helper/qv_helper.h"
#include "framework/helper/text.h"
#include "player/bag/bag_mgr.h"
#include "story/dialogue/dialogue_mgr.h"
#include "story/world/scene_proxy.h"
#include "ui/hud/hud_text.h"
#include "ui/screen/widgets.h"

namespace QV {

namespace {
constexpr ERoleState kSteal{201};
constexpr float kFlightSeconds = 2 / QVConfig::FrameRate;
constexpr float kPathWidth = 0.1f;
constexpr float kThinkInterval = 0.05f;

// Shows the text above the robbed character, without interrupting the fight.
void Tell(const Character& robbed, const std::string& text, const std::string& what = "") {
  if (DialogueMgr* words = GameFacade::GetDialogueMgr())
    words->HudText(&robbed.object(), FormatText(Say(text), {Say(what)}), {1, 1, 1, 1}, HudGuidance::Up,
                   static_cast<float>(Random(2, 5)), 35, static_cast<float>(Random(20, 30)));
}
}  // namespace

class GoldenThiefAIPolicy : public EnemyAIPolicy {
 public:
  GoldenThiefAIPolicy() {
    autoStatic = allowWander = false;
    aiType = EAIPolicyType::攻击;
    timeBar = kThinkInterval;
  }

  void ThinkFunction() override {
    if (CheckStatic()) return;
    attackInterval -= timeBar;
    if (attackInterval > 0) return enemy->SetAI(EAIBehaviour::静止);
    enemy->SetAI(EAIBehaviour::战斗);
    SetAttackInterval(0, false);
  }
};

class GoldenThief : public Enemy {
 public:
  RECORD(GoldenThief)
  std::vector<std::shared_ptr<ItemData>> itemDatas;  // the stolen items

  const StateTable& States() const override;

  bool IsBonus() const override { return true; }

  void TimeStop(bool isStop) override {
    Enemy::TimeStop(isStop);
    if (characterModel && characterModel->modelCollider) characterModel->modelCollider->SetEnabled(isStop);
  }

  void DropItems() {
    const auto items = std::exchange(itemDatas, {});
    BagMgr* bag = GameFacade::GetBagMgr();
    if (bag && !items.empty()) bag->IncreaseItemsInBag(items);
  }

  void Die(int attackerId) override {
    Enemy::Die(attackerId);
    EnemyService::Instance()->RemoveGolderSnitch(*this);
  }

  // No patrol at first: the AI starts with its first decision.
  void StartAI() override {}

  // It has no bar.
  void InitHpSlider() override {}
};

class GoldenThiefAICombat : public EnemyAICombat {
 public:
  ERoleState ChooseSkill() override { return kSteal; }
};

// --- Flight

class GoldenThiefStateFly : public EnemyStateSkill {
 public:
  GoldenThiefStateFly() { showDebugInfo = false; }

  // Flies to a random place on the screen.
  void OnStart() override {
    EnemyStateSkill::OnStart();
    passed.clear();
    startPos = targetPos = roleCharacter->object().position();
    if (const Camera* camera = Camera::Main())
      targetPos =
          camera->ScreenToPlane(ScreenSize() * Vec2{Random(0.0f, 1.0f), Random(0.0f, 1.0f)}, QVConfig::mapZ);
    attackAngle = AngleOf((targetPos - startPos).XY());
    EnableCombat(true);
  }

  void OnSkill() override {
    EnemyStateSkill::OnSkill();
    if (skillTimeCount >= kFlightSeconds) return Idle();
    const Vec3 next = Lerp(startPos, targetPos, skillTimeCount / kFlightSeconds);
    const float length = Distance(roleCharacter->object().position(), next);
    for (const Character* character : roleCharacter->RayBoxAtk(length, kPathWidth, attackAngle))
      if (QVHelper::IsPlayer(character->CharacterId()) &&
          std::ranges::find(passed, character) == passed.end()) {
        passed.push_back(character);
        StolenItem(*character);
      }
    roleCharacter->object().SetPosition(next);
  }

  void StolenItem(const Character& target) {
    if (Random(0.0f, 1.0f) > skill->hitProbability || !QVHelper::IsHero(target.CharacterId())) return;
    auto& thief = static_cast<GoldenThief&>(*roleCharacter);
    if (Random(0.0f, 1.0f) <= skill->goldRatio)
      StealGold(thief, target);
    else
      StealItem(thief, target);
  }

 private:
  void StealGold(GoldenThief& thief, const Character& target) {
    const int gold = skill->gold;
    const SaveData* save = SceneProxy::CurrentSave();
    BagMgr* bag = GameFacade::GetBagMgr();
    if (!bag || !save || gold >= save->playerData.goldCoin) return Tell(target, "金币不足，偷取失败");
    bag->DecreaseItemInBag(0, gold, EItemType::金币);
    thief.itemDatas.push_back(ItemData::Create(0, gold, EItemType::金币));
  }

  void StealItem(GoldenThief& thief, const Character& target) {
    BagMgr* bag = GameFacade::GetBagMgr();
    const auto items = bag ? bag->GetItemListByType(EItemType::消耗) : BagMgr::Items{};
    if (items.empty()) return Tell(target, "没有消耗品，偷取失败");
    const ItemData item = *RandomItem(items);
    if (!bag->DecreaseItemInBag(item.itemId, 1, EItemType::None)) return;
    thief.itemDatas.push_back(ItemData::Create(item.itemId, 1, item.itemType));
    Tell(target, "偷取物品：{0}", item.GetItemName());
  }

  Vec3 startPos, targetPos;
  std::vector<const Character*> passed;  // used only for comparison; may dangle
};

// --- Other states

class GoldenThiefStateIdle : public StateIdle {
 public:
  void OnMotion() override { PlayMotion(Motion::Always(EMotion::正下闲置)); }
};

class GoldenThiefStateDead : public EnemyStateDead {
 public:
  void OnDead() override {
    static_cast<GoldenThief*>(roleCharacter)->DropItems();
    roleCharacter->object().SetActive(false);
  }
};

const StateTable& GoldenThief::States() const {
  static const StateTable kStates = {
      Enemy::kBaseStates,
      {1, "闲置", New<GoldenThiefStateIdle>},
      {8, "死亡", New<GoldenThiefStateDead>, Motion::Always(EMotion::死亡), {.sound = kFall}},
      {99, "被攻击", New<EnemyStateBeAttack>, {}, {.sound = kStagger}},
      {kSteal, "偷窃", New<GoldenThiefStateFly>, {}, {.endless = true, .unturned = true}},
      {EAIBehaviour::战斗, New<GoldenThiefAICombat>},
      {New<GoldenThiefAIPolicy>},
  };
  return kStates;
}

}  // namespace QV
