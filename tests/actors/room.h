// A room for tests of fights. The test sets all numbers of its roles; no files are read.
#pragma once

#include "actors/role_character.h"
#include "actors/states/shared_states.h"
#include "app/audio/audio_system.h"
#include "app/host/game.h"
#include "data/config/qv_config.h"
#include "engine/core/world.h"
#include "engine/input/input.h"
#include "engine/physics/physics.h"
#include "player/stopped_time.h"
#include "story/host/game_facade.h"
#include "world/map_mgr.h"

namespace room {

using namespace QV;

// A role without defence: it loses the full damage of each hit. Its toughness decides whether it has a hit reaction.
class Fighter : public RoleCharacter {
 public:
  RECORD(Fighter)
  int id = 1001, attack = 10;
  float speed = 2;
  std::map<ERoleState, std::shared_ptr<BasicAttack>> rows;  // its attacks; fighters may share them
  std::vector<std::shared_ptr<BeAttackParam>> hits;
  bool vanishes = false;  // destroyed when its life is 0; else it stays
  mutable RoleInfo book;
  mutable RoleAttribute attr;
  int& hp = attr.HP;
  Fighter() { hp = 100; }
  RoleAttribute* GetAttribute() const override { return &attr; }
  RoleInfo* GetInfo() const override { return &book; }
  std::vector<std::string> extended;

  int CharacterId() const override { return id; }
  std::string CharacterName() const override { return "Fighter"; }
  std::string GetModelPath() const override { return ""; }
  static const StateTable kStates;
  const StateTable& States() const override { return kStates; }
  std::shared_ptr<BasicAttack> GetAttackData(ERoleState state, EWeaponMode) override {
    const auto row = rows.find(state);
    return row == rows.end() ? nullptr : Own(row->second);
  }
  int GetMaxHp() const override { return 100; }
  float GetMoveSpeed() const override { return speed; }
  int GetAttackValue() const override { return attack; }
  void BeATK(const std::shared_ptr<BeAttackParam>& hit) override;
  void Die(int attackerId) override;
  void ExtendBuffUI(const std::string& name) override { extended.push_back(name); }
};

// The game's scene, without screens and cameras.
class Room {
 public:
  Room();
  ~Room();

  Object* root = nullptr;
  Fighter* AddFighter(const std::string& tag, Vec3 place, int id = 1001);
  Object* AddWall(Vec3 place, Vec2 size, const std::string& tag = "Map");
  static void Steps(int count) {
    while (count-- > 0) World::Get().Step(kFixedStep);
  }

 private:
  Game game;
  AudioSystem audio;
  Token heard;  // fails the test when a callback throws
};

struct RoomTest : testing::Test, Room {};

inline void StopTime(bool stands) {
  StoppedTime::Enter(stands ? StoppedTime::Phase::Stands : StoppedTime::Phase::Runs);
}

std::shared_ptr<BasicAttack> Box(float length, float width);
std::shared_ptr<BasicAttack> Fan(float radius, float opening);

}  // namespace room
