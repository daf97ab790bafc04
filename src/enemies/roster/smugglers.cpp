// The gang of smugglers.
#include "data/save/save_data.h"
#include "enemies/enemy.h"
#include "enemies/enemy_ai.h"
#include "story/operations/express_mgr.h"
#include "story/world/scene_proxy.h"

namespace QV {

// Behind a shield of wood.
class SmuggleShield : public Enemy {
 public:
  RECORD(SmuggleShield)
  const CharacterTraits& Traits() const override {
    static const CharacterTraits kTraits{.hasShield = true};
    return kTraits;
  }
};
REGISTER(SmuggleShield)

// Who helps the others
class SmuggleSupport : public Enemy {
 public:
  RECORD(SmuggleSupport)
  void InitAI() override;
};
REGISTER(SmuggleSupport)

void SmuggleSupport::InitAI() {
  PATCHABLE(SmuggleSupport::InitAI);
  aiPolicy = std::make_unique<EnemySupportAIPolicy>();
  aiPolicy->Init(*this);
}

// Their captain. The story knows of his death.
class MiSiTe : public Enemy {
 public:
  RECORD(MiSiTe)
  void Die(int attackerId) override;
};
REGISTER(MiSiTe)

void MiSiTe::Die(int attackerId) {
  PATCHABLE(MiSiTe::Die, attackerId);
  if (sceneProxy && sceneProxy->saveData) sceneProxy->saveData->openData.miSiTeDead = true;
  Enemy::Die(attackerId);
}

// Who heals the others says so when somebody comes near.
class SmuggleSupportAIConfront : public AIConfront {
 public:
  void OnStart() override;
};
BEHAVIOURS({EAIBehaviour::对峙, 1008, New<SmuggleSupportAIConfront>})

void SmuggleSupportAIConfront::OnStart() {
  PATCHABLE(SmuggleSupportAIConfront::OnStart);
  AIConfront::OnStart();
  if (ExpressMgr* faces = GameFacade::GetExpressMgr())
    faces->HitMurmurExpress(EMurmurExpressOpenType::治疗走私犯触发逃脱逻辑时触发, {&aiRole->object()});
}

}  // namespace QV
