// The parts of an island map: places, the ways between them, and the clouds over unseen places. Each shows one record
// of the map; in the editing mode (QVConfig::edittingSecondMap) it has a window that changes the record.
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
  bool isSelect = false;  // its window is open; true for at most one part
  Vec2 mpos;              // position of the window: pixels, from below

  bool Enable() const;  // false while a road is drawn

  // --- Editing
  void AllowShowPlane();  // selects only this one
  void CloseGUI();
  void OnGui() override;
  void HoverBtn(), OverBtn();  // the pointer enters, and leaves
  void OnRelease();            // selects it, unless another part is selected
  void OnDrag(), OnDragEnd();  // moves it with the pointer

 protected:
  void Begin(UISecondMap& screen, Vec2 window, bool isMovable = true);
  bool ishover = false;
  Ref<Object> selected;              // shown while the part is selected
  virtual void ShowPlane() = 0;      // draws the contents of its window
  virtual std::string Info() const;  // text beside the pointer
  virtual void Moved(bool finished);

 private:
  Vec2 windowSize_;  // pixels
  bool isMovable_ = true;
};

class SecondMapLineView;

class SecondMapNodeView : public SecondMapView {
 public:
  Ref<TextureWidget> nodetexture;
  Ref<Widget> sign;  // sign with its name, shown once the place is unlocked
  Ref<Label> name;
  RECORD(SecondMapNodeView, nodetexture, sign, name)

  std::shared_ptr<SecondMapNode> secondMapNode;
  bool clickFlag = false;  // the player is on his way there, or its event has been played

  void Init(UISecondMap& screen, const std::shared_ptr<SecondMapNode>& node);
  void ShowIcon();
  void UnLock();  // the clouds drift off, and the map moves there
  void Click();
  bool CheckCondition() const;

  // --- Editing
  void BeginLine();  // draws a way to the place that is pressed next
  void OnUpdate() override;

 protected:
  void ShowPlane() override;
  std::string Info() const override;
  void Moved(bool finished) override;

 private:
  Routine BeClick();
  bool PlayEvent();
  const char* SaveLine(const SecondMapNodeView* target);  // null, or the reason why no way can lead there
  Ref<SecondMapLineView> line;                            // the way being drawn
};

class SecondMapNodeMaskView : public SecondMapView {
 public:
  float dissipationTimeFix = -1;  // seconds; 0 or less: random
  float dissipationTimeRangeMin = 0.8f, dissipationTimeRangeMax = 1.6f;
  float dissipationSpeedRangeMin = 0.1f, dissipationSpeedRangeMax = 2;  // units per frame
  float dissipationDelayTimeMax = 0.18f;
  Ref<Object> cloudObj;
  Ref<TextureWidget> cloudTexture;
  RECORD(SecondMapNodeMaskView, dissipationTimeFix, dissipationTimeRangeMin, dissipationTimeRangeMax,
         dissipationSpeedRangeMin, dissipationSpeedRangeMax, dissipationDelayTimeMax, cloudObj, cloudTexture)

  std::shared_ptr<SecondMapNodeMask> secondMapNodeMask;

  void Init(UISecondMap& screen, const std::shared_ptr<SecondMapNodeMask>& mask);
  void ShowCloud();               // shows the record's picture and size
  void ShowAlways(float alpha);   // back at its place, with that opacity
  void Dissipation(float delay);  // the cloud drifts off

 protected:
  void ShowPlane() override;
  std::string Info() const override;
  void Moved(bool finished) override;

 private:
  Routine IEDissipation(float delay);
};

class SecondMapLineView : public SecondMapView {
 public:
  Ref<TextureWidget> uItexture;    // a bar from place to place, visible while editing
  Ref<TextureWidget> pathtexture;  // the painted way
  Ref<Object> bg, points;
  RECORD(SecondMapLineView, uItexture, pathtexture, bg, points)

  std::shared_ptr<SecondMapLine> secondMapLine;

  void Init(UISecondMap& screen, const std::shared_ptr<SecondMapLine>& line);
  void ShowPath();                      // shows the record's picture, size and position
  void MoveLine(Vec3 start, Vec3 end);  // the bar, between two places of the world
  void MoveLineLoop();                  // the bar, between the way's two places

  // --- Editing
  void ChangeUIAlpha(float alpha), ChangePathAlpha(float alpha);
  void BeginDraw();       // hides all but its picture, to draw a road on it
  void RecoverSetting();  // undoes BeginDraw
  void ShowLinePoint(bool flag);

 protected:
  void ShowPlane() override;

 private:
  float oldalpha = 1;
  int oldDepth = 0;
};

}  // namespace QV
