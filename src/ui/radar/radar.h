// The hero's six style values: how often he was rough, sensible, hot-blooded, thievish, feeling and thrifty. They show
// in a small list, and in two large charts that replace it when the player asks for them.
//
// A screen has a UIRadar as a member, whose anchors its template names, and calls Init once:
//
//   "UIDialog": {"uiRadar": {"smallRadarTrans": "radar/small", "bigRadarTrans": "radar/big"}}
//
// The charts are drawn in the screen's panel, at the depths 10 to 21.
#pragma once

#include <memory>
#include <vector>

#include "data/characters/player_info.h"
#include "engine/ui/label.h"
#include "ui/radar/radar_mesh.h"

namespace QV {

class RadarSmall : public Component {
 public:
  std::vector<Ref<Label>> shuXing;  // kanJia, touQie, ganXing, liXing, jieTou, reXue
  RECORD(RadarSmall, shuXing)

  void RefreshRadar();
};

class RadarBig : public Component {
 public:
  Ref<RadarMesh> TopFigureMesh, BottomFigureMesh;
  Ref<Widget> TopUpMesh, BottomUpMesh;  // the lines over them
  Ref<Label> JieTou_Num, LiXing_Num, ReXue_Num, TouQie_Num, GanZhi_Num, JiaoYi_Num;
  Ref<Object> JieTou_Icon, LiXing_Icon, ReXue_Icon, TouQie_Icon, GaneZhi_Icon, JiaoYi_Icon;
  Ref<Object> wordBlueAnimation, wordRedAnimation;  // shown when a value of the upper or lower chart changed
  RECORD(RadarBig, TopFigureMesh, BottomFigureMesh, TopUpMesh, BottomUpMesh, JieTou_Num, LiXing_Num,
         ReXue_Num, TouQie_Num, GanZhi_Num, JiaoYi_Num, JieTou_Icon, LiXing_Icon, ReXue_Icon, TouQie_Icon,
         GaneZhi_Icon, JiaoYi_Icon, wordBlueAnimation, wordRedAnimation)

  std::shared_ptr<CharacterStyle> nowCharacterStyle;  // as drawn; null before the first refresh

  void InitRadar(int meshSortOrderStart, int intervalX);
  void RefreshRadar();  // pulses values that changed since the last refresh

  void OnStart() override;

 private:
  struct Axis;
  static const Axis kAxes[6];
  void ShowSingle(const std::vector<int>& values, bool isTop);
};

struct UIRadar : engine::Record {
  Ref<Object> bigRadarTrans;  // its child "mask" shows with the charts
  Ref<Object> smallRadarTrans;
  RECORD(UIRadar, bigRadarTrans, smallRadarTrans)

  bool showFlag = false;  // the charts show
  Ref<RadarSmall> smallRadar;
  Ref<RadarBig> bigRadar;

  void Init();
  void Refresh();       // "CV_RADAR_REFRESH"
  void ShowBigRadar();  // shows the charts, or hides them
};

}  // namespace QV
