// The gang of smugglers.
#include "actors/ai/behaviours.h"
#include "enemies/enemy.h"
#include "story/operations/express_mgr.h"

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
