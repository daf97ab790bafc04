// Who only passes by: people in the street, birds, cats.
#pragma once

#include <optional>
#include <vector>

#include "actors/role_character.h"
#include "data/story/event_data.h"
#include "engine/assets/template.h"

namespace QV {

// Sends people across the street while it is open. They stop to hear a guitarist, if there is one. They are nobody of the
// room, only look like people whom the player knows, and never like one who is there or whom the story awaits.
class PasserbyManager : public Component {
 public:
  Ref<Object> WallGuitarist;
  float appearTime = 10;  // seconds between two of them
  bool isOpen = false;
  RECORD(PasserbyManager, WallGuitarist, appearTime, isOpen)

  void ON_OFF(bool on);
  void MakeRoomFor(int person);  // he comes himself
  void OnUpdate() override;
  void OnDestroy() override;

 private:
  void CreatePasserby();
  float timeCount = 0;
  std::vector<Ref<Object>> passerbyList;
  std::shared_ptr<std::vector<float>> WallGuitaristPosX;  // free places to listen from
};

// One of them: goes on until he is out of the room.
class PasserbyAI : public Component {
 public:
  RECORD(PasserbyAI)
  float speed = 0;                                 // units a second; below 0 to the left
  std::shared_ptr<std::vector<float>> GuiterPosX;  // where he may stop to listen, if nobody else does
  void OnStart() override;
  void OnUpdate() override;
  void OnTriggerEnter(Collider& other) override;

 private:
  void Go();
  void Listen(float from, float to);  // perhaps, at a place between
  void Talking(PasserbyAI& other);    // perhaps, when they meet
  void Stop(int least, int most);     // seconds
  Routine Walk(float seconds);        // after a stop
  Running pause;
  std::optional<float> listensAt;
  bool isTalk = false;  // likes to talk
};

// Now and then a bird comes to sit where the player can see it. Its places go from the left to the right.
class BirdManager : public Component {
 public:
  std::shared_ptr<Template> bridPre;
  std::vector<Ref<Object>> fallPosArr;  // seven
  Ref<Object> intoPosArr;               // where birds come from, and go to
  RECORD(BirdManager, bridPre, fallPosArr, intoPosArr)
  void OnUpdate() override;

 private:
  Object* ChoosePlace() const;
  float timeCount = 0, timeBrid = 1;
};

// Its animator's "Behavior" is 1 while it flies. "惊鸟者" frightens it.
class BirdAI : public Component {
 public:
  RECORD(BirdAI)
  Vec3 intoPos, Flypos;
  float Dtime = 0;  // seconds that it stays
  void OnUpdate() override;
  void OnTriggerEnter(Collider& other) override;

 private:
  void Fly(bool flies);
  bool isFly = true, isDes = false;
  float timeCount = 0;
};

// Does one thing after the other, as it likes.
class CatAI : public Component {
 public:
  float frequency = 0.6f;  // seconds
  std::vector<int> motion;
  RECORD(CatAI, frequency, motion)
  void OnStart() override;
  void OnUpdate() override;

 private:
  float startTime = 0;
};

}  // namespace QV
