// How the two are: health, what the partner is busy with and has left, buffs, levels, and what she mutters to herself.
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
  Ref<Object> hpParent, vodEzizHpTrans;  // the bars of both; of the partner
  Ref<Label> heroName, vodEzizName;
  // Of the partner, and of the hero. The shadows follow more slowly.
  std::vector<Ref<Slider>> roleHP, roleHPShadow;
  std::vector<Ref<Label>> roleHPLabel;
  Ref<Label> roleLevel, statusDiru;
  Ref<Object> gasGo, knifeGo;  // what the partner's style uses up
  Ref<Slider> gasSlider;
  Ref<KnifeSlider> knifeSlider;
  Ref<Grid> buffHero, buffVodEziz;
  Ref<Object> murGo, murPos;  // the pattern of a murmur, and where it appears
  Ref<Object> levelup;        // what a new level brought
  Ref<Widget> levelupGround;
  Ref<Grid> attributeUpHeroParent, attributeUpVodEzizParent;
  Ref<Object> attributeUpTemplate;
  RECORD(UIGameRole, hpParent, vodEzizHpTrans, heroName, vodEzizName, roleHP, roleHPShadow, roleHPLabel,
         roleLevel, statusDiru, gasGo, knifeGo, gasSlider, knifeSlider, buffHero, buffVodEziz, murGo, murPos,
         levelup, levelupGround, attributeUpHeroParent, attributeUpVodEzizParent, attributeUpTemplate)

  void Init(UIGame& screen);
  void DisplayHP(bool flag);  // in a town only while the hero needs care

  void RefreshHPVad();
  void RefreshHPDiru();
  void RefreshLevel(int level);
  void RefreshDiruState(EDiruState state);
  void DisplayVodEzizSkill(EPlayerId style);
  void RefreshGas();
  void RefreshKnife();

  // --- Buffs, by the name of their own and the character's number
  void RefreshBuff(int characterId);
  void CreateBuff(const std::shared_ptr<BuffInfo>& buff, int characterId);
  void RemoveBuff(const std::string& goName, int characterId);
  void EnableBuff(const std::string& goName, int characterId, bool enabled);
  void ExtendBuff(const std::string& goName, int characterId);

  // --- What a new level of both added to the one before; several at once are told as one
  void LevelUp(int level);
  void CheckAttributeUp(int characterId, int level, Grid& parent);
  void CreateAttributeUp(const std::string& text, Grid& parent);
  Routine Level_Up();

  // The partner's face, with what she says to herself. A new one takes the place of the last.
  void Murmur(const std::shared_ptr<MurmurInfo>& murmur, float seconds);

 private:
  struct Side {  // the row of icons of one of them, and who that is
    Grid* buffs = nullptr;
    Player* player = nullptr;
  };
  Side SideOf(int characterId) const;
  void RefreshHP(int index, Player* player);
  Routine PlayMur(std::shared_ptr<MurmurInfo> murmur, float seconds);

  Ref<UIGame> uiGame;
  EDiruState currentDiruState = EDiruState::None;
  std::vector<std::string> attributeUpTips;
  int levelBefore_ = 0;         // those that are new in this frame
  std::uint64_t levelsOn_ = 0;  // the frame
  std::array<RoutineSlot, 2> hp_, shadow_;
  RoutineSlot gas_, levelup_, murmur_;
};

}  // namespace QV
