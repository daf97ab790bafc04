// An island map: places joined by ways, and clouds over places that nobody has been near. The player chooses a place;
// his icon travels there, and the place's event script takes him into it.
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
  // Records choose among these pictures by index.
  std::vector<std::shared_ptr<Texture>> cloudMasks, NodeIcos, LineIcos;
  std::vector<std::string> mapBgs;  // textures of the islands, in order; only the one that shows is loaded
  float playerMoveTime = 1;         // seconds for a way without a road
  float youhuayuzhi = 0.08f;        // least distance between points of a drawn road, in world units
  Ref<UIDragScrollView2> dragScrollView;
  Ref<Object> content;     // parent of places and ways; their positions are in its space
  Ref<Object> playerIcon;  // the player's; positioned in the same space
  RECORD(UISecondMap, cloudMasks, NodeIcos, LineIcos, mapBgs, playerMoveTime, youhuayuzhi, dragScrollView,
         content, playerIcon)

  // Empty until one is given.
  std::shared_ptr<SecondMapConfig> mapConfig = std::make_shared<SecondMapConfig>();
  bool isTravelling = false;  // the player travels to a place, and can choose no other

  void Init(const Value::List& data) override;  // data: a SecondMapConfig, or nothing
  void Show() override;
  void RefreshMap(const std::shared_ptr<SecondMapConfig>& config);  // null: the same map again

  // The map's parts, in the order of their records
  std::vector<SecondMapNodeView*> allNode() const;
  std::vector<SecondMapNodeMaskView*> allMask() const;
  std::vector<SecondMapLineView*> allLine() const;

  // --- How far the player has come
  std::shared_ptr<SecondMapNode> GetCurrentNode();
  bool CheckNodeLock(int nodeId) const;
  void UnlockNode(int nodeId);
  bool BeginsOnce(int nodeId);  // true for the first call in a game: for scripts that play only once

  // --- Travelling
  void MovePlayer(const std::shared_ptr<SecondMapNode>& target, bool direction, float delay);
  void MovePlayerStraight(const SecondMapNode& node, float delay);  // the new place is not saved
  void LinkCells();  // sets which places keys and pads reach from each other

  void Trigger(Object* obj) override;
  void OnFocus(Object* obj, bool isFocus, bool pickOn) override;
  void HandleKeys() override;
  void Back() override;  // does nothing: the player leaves by choosing a place

  // --- Editing. The New functions create a record when they get none.
  SecondMapNodeView* NewNode(Vec3 place, std::shared_ptr<SecondMapNode> node = nullptr);
  SecondMapNodeMaskView* NewMask(const std::shared_ptr<SecondMapNode>& node,
                                 std::shared_ptr<SecondMapNodeMask> mask = nullptr);
  SecondMapLineView* NewLine(Vec3 place, std::shared_ptr<SecondMapLine> line = nullptr);
  void DeleteNode(std::shared_ptr<SecondMapNode> node);
  void DeleteMask(std::shared_ptr<SecondMapNodeMask> mask);
  void ClearLine(std::shared_ptr<SecondMapLine> line);

  bool isLine = false;    // a way is being drawn, or was just finished: the next release selects nothing
  bool DrawMode = false;  // a road is being drawn: the map and its parts do not move
  void BeginDraw(SecondMapLineView& way);
  void OnUpdate() override;

  static inline int showUILine = 0, showMask = 1;  // what the next call of the two functions below shows
  void SwitchLineStyle(int value = -1);            // shows painted ways or bars; -1: the other style
  void ShowOrHideMask();                           // switches the clouds: faint, full, hidden
  void DisplayLinePoint(bool flag);
  void ReLoadLine(const SecondMapNode& node);  // marks the points of the roads that begin there
  bool HasSelected() const;
  void HideOtherPlane();                            // closes every window
  bool IsMoved(const PointerTarget* target) const;  // true when a drag moves that part instead of the map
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
