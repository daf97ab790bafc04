// An island map: places joined by ways, under clouds as long as nobody has been near. The player chooses a place; his icon
// travels there, and the place's event script takes him into it.
//
//   UIService::Instance()->OpenUI(UIName::UISecondMap, {QVConfig::secondMapData->GetConfig(ESecondMapType::陆珊瑚)});
//
// While QVConfig::edittingSecondMap is on, the same screen changes the map in memory (second_map_editing.cpp).
#pragma once

#include "data/world/second_map_data.h"
#include "engine/graphics/line_renderer.h"
#include "screens/maps/second_map_view.h"
#include "screens/maps/ui_drag_scroll_view2.h"
#include "ui/screen/ui_base.h"

namespace QV {

class UISecondMap : public UIBase {
 public:
  // The records' numbers choose among these.
  std::vector<std::shared_ptr<Texture>> cloudMasks, NodeIcos, LineIcos;
  std::vector<std::string>
      mapBgs;                 // textures of the islands, in their order; only the one that shows is loaded
  float playerMoveTime = 1;   // seconds of a way without a road
  float youhuayuzhi = 0.08f;  // how close points of a drawn road may lie, in the world
  RECORD(UISecondMap, cloudMasks, NodeIcos, LineIcos, mapBgs, playerMoveTime, youhuayuzhi)

  std::shared_ptr<SecondMapConfig> mapConfig =
      std::make_shared<SecondMapConfig>();  // empty until one is given
  Ref<UIDragScrollView2> dragScrollView;
  Ref<Object> content;        // of the places and ways; their positions are in its space
  Ref<Object> playerIcon;     // as is his
  bool isTravelling = false;  // to a place: no other can be chosen

  void Init(const Value::List& data) override;  // given a SecondMapConfig, or nothing
  void Show() override;
  void RefreshMap(const std::shared_ptr<SecondMapConfig>& config);  // null: the same map again

  // What is there, in the records' order
  std::vector<SecondMapNodeView*> allNode() const;
  std::vector<SecondMapNodeMaskView*> allMask() const;
  std::vector<SecondMapLineView*> allLine() const;

  // --- How far the player has come
  std::shared_ptr<SecondMapNode> GetCurrentNode();
  bool CheckNodeLock(int nodeId) const;
  void UnlockNode(int nodeId);
  bool BeginsOnce(int nodeId);  // what happens there only once in a game. False: it did

  // --- Travelling
  void MovePlayer(const std::shared_ptr<SecondMapNode>& target, bool direction, float delay);
  void MovePlayerStraight(const SecondMapNode& node, float delay);  // nothing is remembered
  void LinkCells();  // which places keys and pads reach from which

  void Trigger(Object* obj) override;
  void OnFocus(Object* obj, bool isFocus, bool pickOn) override;
  void HandleKeys() override;
  void Back() override;  // leads nowhere: the place where he stands does

  // --- Editing. Without a record these make one.
  SecondMapNodeView* NewNode(Vec3 place, std::shared_ptr<SecondMapNode> node = nullptr);
  SecondMapNodeMaskView* NewMask(const std::shared_ptr<SecondMapNode>& node,
                                 std::shared_ptr<SecondMapNodeMask> mask = nullptr);
  SecondMapLineView* NewLine(Vec3 place, std::shared_ptr<SecondMapLine> line = nullptr);
  void DeleteNode(std::shared_ptr<SecondMapNode> node);
  void DeleteMask(std::shared_ptr<SecondMapNodeMask> mask);
  void ClearLine(std::shared_ptr<SecondMapLine> line);

  bool isLine = false;    // two places were just joined; the pointer is still down
  bool DrawMode = false;  // a road is drawn: the map and what is on it stand still
  void BeginDraw(SecondMapLineView& way);
  void OnUpdate() override;

  static inline int showUILine = 0, showMask = 1;  // what the next call of these two shows
  void SwitchLineStyle(int value = -1);            // painted ways or bars; -1: the other one
  void ShowOrHideMask();                           // clouds: faint, full, gone
  void DisplayLinePoint(bool flag);
  void ReLoadLine(const SecondMapNode& node);  // marks on the roads that begin there
  bool HasSelected() const;
  void HideOtherPlane();                            // closes every window
  bool IsMoved(const PointerTarget* target) const;  // a drag there moves the thing and not the map
  void OnGui() override;

 private:
  void ReSaveLine(const std::shared_ptr<SecondMapLine>& line);
  void Record(const std::shared_ptr<SecondMapNode>& node);
  Routine PlayerArrive();
  Routine IEMovePlayerStraight(Vec3 target, float delay);
  Routine IEMovePlayer(std::vector<Vec3> road, float delay);
  void SetIcon(Vec3 place);

  void FinishRoad();
  Ref<SecondMapLineView> drawn_;
  Ref<LineRenderer> stroke_;
  bool drawModeClose_ = false;  // the next release ends the road
};

}  // namespace QV
