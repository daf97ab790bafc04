// The state of hero and partner: life, buffs and levels, and for the partner also what she does, what she has left, and
// her murmurs.
#pragma once

#include <array>
#include <memory>
#include <string>
#include <vector>

#include "data/enums/names.h"
#include "engine/ui/bars.h"
#include "engine/ui/label.h"
#include "engine/ui/layout.h"
#include "framework/names.h"
#include "player/partner/diru_state.h"
#include "ui/hud/point_slider.h"

namespace QV {

struct BuffInfo;
struct MurmurInfo;
class Player;
class UIGame;

class UIGameRole : public Component {
 public:
  Ref<Object> hpParent, vodEzizHpTrans;  // bars of both characters; bars of the partner
  Ref<Label> heroName, vodEzizName;
  // The partner's first, then the hero's. The shadows follow more slowly.
  std::vector<Ref<Slider>> roleHP, roleHPShadow;
  std::vector<Ref<Label>> roleHPLabel;
  Ref<Label> roleLevel, statusDiru;
  Ref<Object> gasGo, knifeGo;  // gauges of what the partner's style uses up
  Ref<Slider> gasSlider;
  Ref<KnifeSlider> knifeSlider;
  Ref<Grid> buffHero, buffVodEziz;
  Ref<Object> murGo, murPos;  // the pattern of a murmur, and where it appears
  Ref<Object> levelup;        // list of what a new level brought
  Ref<Widget> levelupGround;
  Ref<Grid> attributeUpHeroParent, attributeUpVodEzizParent;
  Ref<Object> attributeUpTemplate;
  RECORD(UIGameRole, hpParent, vodEzizHpTrans, heroName, vodEzizName, roleHP, roleHPShadow, roleHPLabel,
         roleLevel, statusDiru, gasGo, knifeGo, gasSlider, knifeSlider, buffHero, buffVodEziz, murGo, murPos,
         levelup, levelupGround, attributeUpHeroParent, attributeUpVodEzizParent, attributeUpTemplate)

  void Init(UIGame& screen);
  void DisplayHP(bool flag);  // in a town, the bars show only while the hero has little life

  void RefreshHPVad();
  void RefreshHPDiru();
  void RefreshLevel(int level);
  void RefreshDiruState(EDiruState state);
  void DisplayVodEzizSkill(EPlayerId style);
  void RefreshGas();
  void RefreshKnife();

  // --- Buffs, found by their goName and the character's id
  void RefreshBuff(int characterId);
  void CreateBuff(const std::shared_ptr<BuffInfo>& buff, int characterId);
  void RemoveBuff(const std::string& goName, int characterId);
  void EnableBuff(const std::string& goName, int characterId, bool enabled);
  void ExtendBuff(const std::string& goName, int characterId);

  // --- Attributes gained by a new level. The partner joined later, and usually reaches a level after the hero.
  // Several levels in one frame are shown as one
  void LevelUp(int level);
  void AnnounceLevel(int side, int levelBefore);
  void CheckAttributeUp(EPlayerId who, int levelBefore, Grid& parent);
  void CreateAttributeUp(const std::string& text, Grid& parent);
  Routine Level_Up();

  // Shows the partner's face with a murmur, in place of the one before.
  void Murmur(const std::shared_ptr<MurmurInfo>& murmur, float seconds);

 private:
  struct Side {  // a character, and the row of its buffs
    Grid* buffs = nullptr;
    Player* player = nullptr;
  };
  Side SideOf(int characterId) const;
  void RefreshHP(int index, Player* player);
  Routine PlayMur(std::shared_ptr<MurmurInfo> murmur, float seconds);

  Ref<UIGame> uiGame;
  EDiruState currentDiruState = EDiruState::None;
  std::vector<std::string> attributeUpTips;
  // The partner's and the hero's level before the gains that are not shown yet; 0: there are none.
  std::array<int, 2> levelBefore_{};
  int partnerLevel_ = 0;  // at the last CV_VODEZIZ_HP, which also tells of her new levels
  std::array<RoutineSlot, 2> hp_, shadow_;
  RoutineSlot gas_, levelup_, murmur_;
};

}  // namespace QV
