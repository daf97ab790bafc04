// What an island map shows: its places, the ways between them, and the clouds over those that nobody has seen. Each belongs to
// one record of the map, and in the editing mode (QVConfig::edittingSecondMap) has a window that changes it.
#pragma once

#include "data/world/second_map_data.h"
#include "engine/ui/label.h"
#include "engine/ui/picture.h"
#include "framework/names.h"
#include "ui/screen/ui_base.h"

namespace QV {

class UISecondMap;

class SecondMapView : public Component {
 public:
  RECORD(SecondMapView)

  Ref<UISecondMap> uiSecondMap;
  bool isSelect = false;  // its window is open; of at most one
  Vec2 mpos;              // where that stands: pixels, from below

  bool Enable() const;  // not while a road is drawn

  // --- Editing
  void AllowShowPlane();  // selects only this one
  void CloseGUI();
  void OnGui() override;
  void HoverBtn(), OverBtn();  // the pointer comes, and goes
  void OnRelease();            // selects it, unless another one is
  void OnDrag(), OnDragEnd();  // with the pointer

 protected:
  void Begin(UISecondMap& screen, Vec2 window, bool isMovable = true);
  bool ishover = false;
  Ref<Object> selected;              // shines
  virtual void ShowPlane() = 0;      // what stands in its window
  virtual std::string Info() const;  // what stands beside the pointer
  virtual void Moved(bool finished);

 private:
  Vec2 windowSize_;  // pixels
  bool isMovable_ = true;
};

class SecondMapLineView;

class SecondMapNodeView : public SecondMapView {
 public:
  RECORD(SecondMapNodeView)

  std::shared_ptr<SecondMapNode> secondMapNode;
  Ref<TextureWidget> nodetexture;
  Ref<Object> sign;  // with its name, once it is unlocked
  Ref<Label> name;
  bool clickFlag = false;  // the player is on his way there, or its event has been played

  void Init(UISecondMap& screen, const std::shared_ptr<SecondMapNode>& node);
  void ShowIcon();
  void UnLock();  // the clouds drift off, and the map glides there
  void Click();
  bool CheckCondition() const;

  // --- Editing
  void BeginLine();  // to the place that is pressed next
  void OnUpdate() override;

 protected:
  void ShowPlane() override;
  std::string Info() const override;
  void Moved(bool finished) override;

 private:
  Routine BeClick();
  bool PlayEvent();
  const char* SaveLine(const SecondMapNodeView* target);  // null, or why not
  Ref<SecondMapLineView> line;                            // being drawn
};

class SecondMapNodeMaskView : public SecondMapView {
 public:
  float dissipationTimeFix = -1;  // seconds; 0 and less: by chance
  float dissipationTimeRangeMin = 0.8f, dissipationTimeRangeMax = 1.6f;
  float dissipationSpeedRangeMin = 0.1f, dissipationSpeedRangeMax = 2;  // units a frame
  float dissipationDelayTimeMax = 0.18f;
  RECORD(SecondMapNodeMaskView, dissipationTimeFix, dissipationTimeRangeMin, dissipationTimeRangeMax,
         dissipationSpeedRangeMin, dissipationSpeedRangeMax, dissipationDelayTimeMax)

  std::shared_ptr<SecondMapNodeMask> secondMapNodeMask;
  Ref<Object> cloudObj;
  Ref<TextureWidget> cloudTexture;

  void Init(UISecondMap& screen, const std::shared_ptr<SecondMapNodeMask>& mask);
  void ShowCloud();               // as the record says
  void ShowAlways(float alpha);   // in its place
  void Dissipation(float delay);  // drifts off

 protected:
  void ShowPlane() override;
  std::string Info() const override;
  void Moved(bool finished) override;

 private:
  Routine IEDissipation(float delay);
};

class SecondMapLineView : public SecondMapView {
 public:
  RECORD(SecondMapLineView)

  std::shared_ptr<SecondMapLine> secondMapLine;
  Ref<TextureWidget> uItexture;    // a bar from place to place, seen when editing
  Ref<TextureWidget> pathtexture;  // the painted way
  Ref<Object> bg, points;

  void Init(UISecondMap& screen, const std::shared_ptr<SecondMapLine>& line);
  void ShowPath();                      // as the record says
  void MoveLine(Vec3 start, Vec3 end);  // the bar, between two places of the world
  void MoveLineLoop();                  // between its nodes

  // --- Editing
  void ChangeUIAlpha(float alpha), ChangePathAlpha(float alpha);
  void BeginDraw();       // its picture stands alone, for a road to be drawn on it
  void RecoverSetting();  // afterwards
  void ShowLinePoint(bool flag);

 protected:
  void ShowPlane() override;

 private:
  float oldalpha = 1;
  int oldDepth = 0;
};

}  // namespace QV
