// A flat picture that breaks into sixteen pieces, which fly apart, shrink and are gone.
#pragma once

#include "engine/assets/template.h"
#include "engine/graphics/mesh_renderer.h"
#include "engine/math/curve.h"
#include "framework/names.h"

namespace QV {

// Shows its sprite as a square of one unit until it is broken. BreakRect says when.
class MeshCut : public Component {
 public:
  std::shared_ptr<Sprite> sprite;
  float nearcenterl = 0.3f;  // how far from the middle it may crack first, 0..1
  // Each of the four pieces then cracks into four: where along the cracks to the middle, give or take, and how far from
  // the middle of its outer edge.
  float twicenearcenter = 0.5f, twicenearcenterrandom = 0.1f, twiceedge = 0.2f;
  Curve sizeCurve;                 // of a piece, over about a second
  std::shared_ptr<Template> star;  // left by each piece, once it is no larger than starRange; may be null
  float starRange = 0;
  float mass = 1;     // without any they do not fall
  float force = 100;  // that drives them apart, from the first crack and this far beside it
  Vec3 offset;
  RECORD(MeshCut, sprite, nearcenterl, twicenearcenter, twicenearcenterrandom, twiceedge, sizeCurve, star,
         starRange, mass, force, offset)

  int sortinglayeradd = 0;  // to its own order, above the room's ground
  void Show();              // in one piece
  void DollExplosion();     // it cracks
  void Explode();           // and flies apart
  void Explosion();         // whatever is loose is driven on, from the first crack as a place in the world

  void OnCreate() override;

 private:
  Ref<MeshRenderer> meshrender;
  int selflayer = 0;
  Vec3 ran;  // the first crack
};

// One of the pieces.
class MeshPiece : public Component {
 public:
  RECORD(MeshPiece)
  Vec3 speed;  // units a second
  bool flies = false, falls = false;
  void StartBoom();                               // shrinks, in its whole's colour
  void Push(Vec3 from, float force, float mass);  // an explosion there

  void OnUpdate() override;

 private:
  Routine Boom();
};

// Says when a MeshCut on its object, or below it, breaks: when the player hits it, or its time is over.
class BreakRect : public Component {
 public:
  float lifetimeMax = 10;
  std::shared_ptr<Template> boom;  // shown where it breaks; may be null
  int sortingLayerAddition = 0;
  Color color, scolor;                            // at rest, and what each frame of the flash adds
  float alpha = 0.248f;                           // at rest
  Curve colorCurve;                               // alpha of the flash, over 0.3 s
  float Explosiondelay = 0, Explosiondelay2 = 0;  // from the flash to the crack, and on until it flies apart
  RECORD(BreakRect, lifetimeMax, boom, sortingLayerAddition, color, scolor, alpha, colorCurve, Explosiondelay,
         Explosiondelay2)

  float lifetime = 0;
  bool CanBoomByPlayer = true;
  bool isDie = false;

  virtual void Birth();  // it appears, whole again
  void Boom();           // the player hits it: nothing once its time is over
  void BoomForce();      // whatever happened before

  void OnCreate() override;
  void OnUpdate() override;

 protected:
  virtual Routine Stop();
  Routine BirthLight();
  Routine Light();
  void Paint(float toAlpha, int flashFrame = 0);

  Ref<MeshCut> mc;
};

}  // namespace QV
