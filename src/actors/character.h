// Everything on a map that has a character id: people, enemies, doors, things thrown, things to open.
//
// Its object may have these children, at any depth: "AnimatorP", the parent of its model, with "Head" in it, where
// words appear; "底部", with the shadow; "Chart", for debug shapes.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "actors/be_attack_param.h"
#include "data/enums/names.h"
#include "engine/animation/animator.h"
#include "engine/audio/audio_source.h"
#include "engine/core/log.h"
#include "engine/physics/collider.h"
#include "framework/names.h"

namespace QV {

class CharacterModel;
class InteractiveEvent;
class SceneProxy;

class Character : public Component {
 public:
  // --- Set in the template
  int defaultSortingOrder = 100;  // of its sprites, before the map's depth is added
  std::uint32_t bgmId = 0;        // a sound played as long as it exists; 0: none
  bool flashes = false;           // flashes white before an attack; others show a glow
  bool hasShield = false;         // hits ring, and its toughness depends on the side that is hit
  bool keepsLook = false;         // keeps its own material in the redwoods
  RECORD(Character, defaultSortingOrder, bgmId, flashes, hasShield, keepsLook)

  // --- Its parts
  Ref<Object> modelParent, modelHead, modelChart, modelBottom;
  Ref<Object> modelFollow;   // roles only: what the camera follows
  Ref<Object> bottomShadow;  // roles only
  Ref<Object> miniMapIcon;
  Ref<CharacterModel> characterModel;
  Ref<Animator> animator;              // for kinds without a CharacterModel
  Ref<CircleCollider> bottomCollider;  // the circle that it stands on
  Vec3 headPos;                        // modelHead's local position, before OffsetHead

  SceneProxy* sceneProxy = nullptr;
  int roleSortingOrder = 0;  // defaultSortingOrder on this map
  float directionX = 1;      // 1: faces left; -1: mirrored, faces right
  float motionTime = 0;      // set by event scripts
  bool trackLog = false;     // logs its lines as errors, so that they stand out

  // --- Who it is
  virtual int CharacterId() const;            // 0 by default
  virtual std::string CharacterName() const;  // also names the folder of its model; empty by default
  virtual std::string GetModelPath() const;

  // --- Its life. Subclasses override these functions, not the component's callbacks below.
  virtual void OnAwake();  // called when it is made, after its parts are found
  virtual void HandleTriggerEnter(Collider& other);
  virtual void HandleTriggerExit(Collider& other);
  virtual void HandleDestroy();

  // --- What can happen to it
  virtual bool CanBeReached() const;  // false: attacks, harm, buffs and ice do not affect it
  virtual void BeATK(const std::shared_ptr<BeAttackParam>& hit);
  virtual void TimeStop(bool isStop);  // pauses or resumes the frame animations below it
  virtual InteractiveEvent* CreateInteractiveIcon(Object* icon, bool addEvent);  // null by default

  // --- Looks
  virtual void PlayMotion(EMotion state, float speed);
  void OffsetHead(float offsetY);  // 0 puts it back
  void HeadWord(EHeadWord word);   // at a random place near its head
  void HeadWord(EHeadWord word, Vec3 position, float scale);
  // Sets all sprites below the parent to the character's sorting order plus the offset.
  void SetSpriteOrder(Object* parent, int offset);
  void HightLightLayer(const std::string& layerName);
  void RecoverLayer();

  // --- Place
  virtual float GetDefaultAngle() const;  // where it looks, in degrees
  Object& Middle() const;                 // the parent of its model; its own object without one
  virtual Vec3 GetTipPos() const;         // place of its head; its own place without one
  virtual Vec3 GetColliderPos() const;    // what others aim at
  // The unit vector towards that place; when it stands there already, the direction that it faces.
  Vec3 Towards(Vec3 place) const;
  BeAttackedDirection GetBeAttackedDirection(const Character* attacker) const;
  // Moves there at constant speed, through other characters. Two such moves add up.
  void UniformToTarget(Vec3 target, float moveTime);
  // The place nearest to `place` where its body fits between the walls.
  Vec3 PlaceFor(Vec3 place) const;
  // The place that it reaches when it moves by `away`: it slides along walls and never passes one.
  Vec3 PlaceBeside(Vec3 away) const;
  virtual bool CanBeMoved() const;  // whether others can push, pull and carry it
  // Another character moves it there; it slides along walls and never passes one.
  virtual void Carry(Vec3 to);

  // --- Collider
  void InitCollider();  // finds bottomCollider: the first solid circle on its own object
  virtual void EnableCollider(bool flag);
  virtual void TriggerCollider(bool flag);       // true lets others through
  float GetColliderRadius(bool hasSpace) const;  // a little smaller with space; 0 without a collider

  void Log(const std::string& text, LogType level = LogType::Plain) const;

  void OnCreate() override;
  void OnTriggerEnter(Collider& other) override;
  void OnTriggerExit(Collider& other) override;
  void OnDestroy() override;

 protected:
  virtual void InitHightLight();  // chooses the sprites that HightLightLayer moves
  struct RenderLayerMsg {
    Ref<Object> go;
    int layer;  // the original layer
  };
  std::vector<RenderLayerMsg> hightLightRenders;
  void RecordLayers(const Object* parent);  // of all sprites below the parent

 private:
  Routine MoveEvenly(Vec3 target, float moveTime);
  Ref<AudioSource> bgm;
};

}  // namespace QV
