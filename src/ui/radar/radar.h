// The six ways of the hero: how often he was rough, sensible, hot-blooded, thievish, feeling and thrifty. A small list of
// them, and two large charts that take its place when the player asks for them.
//
// A screen has a UIRadar as a member, whose anchors its template names, and calls Init once:
//
//   "UIDialog": {"uiRadar": {"smallRadarTrans": "radar/small", "bigRadarTrans": "radar/big"}}
//
// They are drawn in the panel of that screen, at the depths 10 to 21.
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
  RECORD(RadarBig)

  std::shared_ptr<CharacterStyle> nowCharacterStyle;  // as it is drawn; null before the first refresh
  Ref<RadarMesh> TopFigureMesh, BottomFigureMesh;
  Ref<Widget> TopUpMesh, BottomUpMesh;  // the lines over them
  Ref<Label> JieTou_Num, LiXing_Num, ReXue_Num, TouQie_Num, GanZhi_Num, JiaoYi_Num;
  Ref<Object> JieTou_Icon, LiXing_Icon, ReXue_Icon, TouQie_Icon, GaneZhi_Icon, JiaoYi_Icon;
  Ref<Object> wordBlueAnimation, wordRedAnimation;  // something changed in the upper chart, or the lower one

  void InitRadar(int meshSortOrderStart, int intervalX);
  void RefreshRadar();  // what has changed since the last time is shown by a pulse

  void OnCreate() override;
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
  void ShowBigRadar();  // or hides them again
};

}  // namespace QV
