// A flat picture that breaks into sixteen pieces, which fly apart, shrink and disappear.
#pragma once

#include "engine/assets/template.h"
#include "engine/graphics/mesh_renderer.h"
#include "engine/math/curve.h"
#include "framework/names.h"

namespace QV {

// Shows its sprite as a square of one unit until BreakRect breaks it.
class MeshCut : public Component {
 public:
  std::shared_ptr<Sprite> sprite;
  float nearcenterl = 0.3f;  // how far from the middle the first crack may be, 0..1
  // Each of the four pieces then breaks into four: twicenearcenter, give or take twicenearcenterrandom, is the place
  // of the break on its inner edges; twiceedge is the greatest distance from the middle of its outer edge.
  float twicenearcenter = 0.5f, twicenearcenterrandom = 0.1f, twiceedge = 0.2f;
  Curve sizeCurve;                 // size of a piece, over about a second
  std::shared_ptr<Template> star;  // left by each piece, once it is no larger than starRange; may be null
  float starRange = 0;
  float mass = 1;     // of a piece; without mass the pieces do not fall
  float force = 100;  // drives the pieces apart, from the first crack plus `offset`
  Vec3 offset;
  RECORD(MeshCut, sprite, nearcenterl, twicenearcenter, twicenearcenterrandom, twiceedge, sizeCurve, star,
         starRange, mass, force, offset)

  int sortinglayeradd = 0;  // added to its own sorting order
  void Show();              // shows it in one piece
  void DollExplosion();     // breaks it into pieces
  void Explode();           // drives the pieces apart
  void Explosion();         // drives the pieces on, from the first crack as a place in the world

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
  void StartBoom();                               // starts to shrink, in the colour of the whole
  void Push(Vec3 from, float force, float mass);  // adds the force of an explosion at `from`

  void OnUpdate() override;

 private:
  Routine Boom();
};

// Breaks the MeshCut on its object or below it: when the player hits it, or when its time is over.
class BreakRect : public Component {
 public:
  float lifetimeMax = 10;
  std::shared_ptr<Template> boom;  // shown where it breaks; may be null
  int sortingLayerAddition = 0;
  Color color, scolor;   // at rest, and what each frame of the flash adds
  float alpha = 0.248f;  // at rest
  Curve colorCurve;      // alpha of the flash, over 0.3 s
  // Seconds from the flash to the break, and from there until the pieces fly apart.
  float Explosiondelay = 0, Explosiondelay2 = 0;
  RECORD(BreakRect, lifetimeMax, boom, sortingLayerAddition, color, scolor, alpha, colorCurve, Explosiondelay,
         Explosiondelay2)

  float lifetime = 0;
  bool CanBoomByPlayer = true;
  bool isDie = false;

  virtual void Birth();  // shows it whole again
  void Boom();           // the player hits it; does nothing once its time is over
  void BoomForce();      // breaks it in any case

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
