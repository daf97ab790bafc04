// Background life in a room: passers-by, birds, cats.
#pragma once

#include <optional>
#include <vector>

#include "actors/role_character.h"
#include "data/story/event_data.h"
#include "engine/assets/template.h"

namespace QV {

// Sends passers-by across the street while `isOpen` is set. Some stop to listen to the guitarist, if there is one.
// They look like known characters, but never like one who is in the room or whom the story needs there.
class PasserbyManager : public Component {
 public:
  Ref<Object> WallGuitarist;
  float appearTime = 10;  // seconds between two passers-by
  bool isOpen = false;
  RECORD(PasserbyManager, WallGuitarist, appearTime, isOpen)

  void ON_OFF(bool on);
  void MakeRoomFor(int person);  // removes a passer-by who looks like this character
  void OnUpdate() override;
  void OnDestroy() override;

 private:
  void CreatePasserby();
  float timeCount = 0;
  std::vector<Ref<Object>> passerbyList;
  std::shared_ptr<std::vector<float>> WallGuitaristPosX;  // free places to listen from
};

// A passer-by: walks on until he has left the room.
class PasserbyAI : public Component {
 public:
  RECORD(PasserbyAI)
  float speed = 0;                                 // units per second; below 0 to the left
  std::shared_ptr<std::vector<float>> GuiterPosX;  // shared by all passers-by; null without a guitarist
  void OnStart() override;
  void OnUpdate() override;
  void OnTriggerEnter(Collider& other) override;

 private:
  void Go();
  void Listen(float from, float to);  // may stop at a free place between `from` and `to`
  void Talking(PasserbyAI& other);    // may stop when they meet
  void Stop(int least, int most);     // for a random time between both, in seconds
  Routine Walk(float seconds);        // goes on after `seconds`
  Running pause;
  std::optional<float> listeningSpot;
  bool isTalk = false;  // the other one may stop for a talk
};

// Now and then, lets a bird land where the player can see it.
class BirdManager : public Component {
 public:
  std::shared_ptr<Template> bridPre;
  std::vector<Ref<Object>> fallPosArr;  // seven places to land, from left to right
  Ref<Object> intoPosArr;               // where birds appear and disappear
  RECORD(BirdManager, bridPre, fallPosArr, intoPosArr)
  void OnUpdate() override;

 private:
  Object* ChoosePlace() const;
  float timeCount = 0, timeBrid = 1;
};

// The animator's "Behavior" is 1 while the bird flies. An object named "惊鸟者" scares it away.
class BirdAI : public Component {
 public:
  RECORD(BirdAI)
  Vec3 intoPos, Flypos;
  float Dtime = 0;  // seconds that it stays on the ground
  void OnUpdate() override;
  void OnTriggerEnter(Collider& other) override;

 private:
  void Fly(bool flies);
  bool isFly = true, isDes = false;
  float timeCount = 0;
};

// Plays the motions of `motion` in random order.
class CatAI : public Component {
 public:
  float frequency = 0.6f;  // seconds between two motions
  std::vector<int> motion;
  RECORD(CatAI, frequency, motion)
  void OnStart() override;
  void OnUpdate() override;

 private:
  float startTime = 0;
};

}  // namespace QV
