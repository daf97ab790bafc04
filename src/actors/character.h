// Whoever and whatever stands on a map under a number of its own: people and enemies, doors, things thrown, things to
// open.
//
// Its object has these parts, at any depth: "AnimatorP", which its model is put under, with "Head" in it, where words
// appear; "底部", with the shadow; "Chart", for shapes that developers see. Each may be missing.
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
  int defaultSortingOrder = 100;  // of its pictures, before the map's depth counts
  std::uint32_t bgmId = 0;        // a sound that it makes as long as it exists; 0 is none
  bool flashes = false;           // before it strikes; the others glow
  bool hasShield = false;         // rings when it is hit; how well it stands depends on the side
  bool keepsLook = false;         // wherever the light of a region changes the others
  RECORD(Character, defaultSortingOrder, bgmId, flashes, hasShield, keepsLook)

  // --- Its parts
  Ref<Object> modelParent, modelHead, modelChart, modelBottom;
  Ref<Object> modelFollow;   // of roles: what the camera follows
  Ref<Object> bottomShadow;  // of roles
  Ref<Object> miniMapIcon;
  Ref<CharacterModel> characterModel;
  Ref<Animator> animator;              // of kinds without a CharacterModel
  Ref<CircleCollider> bottomCollider;  // what it stands on
  Vec3 headPos;                        // of the head in its place

  SceneProxy* sceneProxy = nullptr;
  int roleSortingOrder = 0;  // the default one on this map
  float directionX = 1;      // -1: mirrored, it looks to the right
  float motionTime = 0;      // the event scripts'
  bool trackLog = false;     // its log lines are errors, so that nobody misses them

  // --- Who it is
  virtual int CharacterId() const;            // 0
  virtual std::string CharacterName() const;  // also the folder of its model; empty
  virtual std::string GetModelPath() const;

  // --- Its life. Subclasses override these and leave the component's callbacks alone.
  virtual void OnAwake();  // when it is made, with its parts found
  virtual void HandleTriggerEnter(Collider& other);
  virtual void HandleTriggerExit(Collider& other);
  virtual void HandleDestroy();

  // --- What can happen to it
  virtual bool CanBeReached() const;  // by blows, harm, buffs, ice: everything that is done to it asks
  virtual void BeATK(const std::shared_ptr<BeAttackParam>& hit);
  virtual void TimeStop(bool isStop);  // freezes the frame animations below it
  virtual InteractiveEvent* CreateInteractiveIcon(Object* icon, bool addEvent);  // null

  // --- Looks
  virtual void PlayMotion(EMotion state, float speed);
  void OffsetHead(float offsetY);  // 0 puts it back
  void HeadWord(EHeadWord word);   // somewhere about its head
  void HeadWord(EHeadWord word, Vec3 position, float scale);
  void SetSpriteOrder(Object* parent, int offset);  // of all pictures below, from the character's own order
  void HightLightLayer(const std::string& layerName);
  void RecoverLayer();

  // --- Place
  virtual float GetDefaultAngle() const;  // where it looks, in degrees
  Object& Middle() const;                 // what its model hangs from; itself without one
  virtual Vec3 GetTipPos() const;         // its head; its own place without one
  virtual Vec3 GetColliderPos() const;    // what others aim at
  // The unit vector to that place, and to where it looks when it stands there. Away from it is the other way.
  Vec3 Towards(Vec3 place) const;
  BeAttackedDirection GetBeAttackedDirection(const Character* attacker) const;
  // Moves there evenly, through everybody. Two such moves add up.
  void UniformToTarget(Vec3 target, float moveTime);
  // The nearest place to that one where its body fits between the walls.
  Vec3 PlaceFor(Vec3 place) const;
  // So far from here, unless a wall is nearer.
  Vec3 PlaceBeside(Vec3 away) const;
  virtual bool CanBeMoved() const;  // pushed, pulled, carried
  // Somebody takes it there: along the walls, and never through one.
  virtual void Carry(Vec3 to);

  // Makes what that template shows, below the parent; null without either.
  static Object* MakePart(const std::string& path, Object* parent, Vec3 place = {}, float size = 1);

  // --- Collider
  void InitCollider();  // the first solid circle on its own object
  virtual void EnableCollider(bool flag);
  virtual void TriggerCollider(bool flag);       // lets others through
  float GetColliderRadius(bool hasSpace) const;  // a little less with space; 0 without a collider

  void Log(const std::string& text, LogType level = LogType::Plain) const;

  void OnCreate() override;
  void OnTriggerEnter(Collider& other) override;
  void OnTriggerExit(Collider& other) override;
  void OnDestroy() override;

 protected:
  virtual void InitHightLight();  // which pictures HightLightLayer moves
  struct RenderLayerMsg {
    Ref<Object> go;
    int layer;  // where it was
  };
  std::vector<RenderLayerMsg> hightLightRenders;
  void RecordLayers(const Object* parent);  // of all pictures below

 private:
  Routine MoveEvenly(Vec3 target, float moveTime);
  Ref<AudioSource> bgm;
};

}  // namespace QV
