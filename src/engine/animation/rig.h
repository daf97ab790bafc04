// Clips that move the parts of a template, and the parameters that choose among them:
//
//   { "frameRate": 12, "start": "闲",
//     "clips": {
//       "走": { "frames": 12, "loop": true,
//         "tracks": [
//           { "of": "躯干/手", "field": "angle", "keys": [[0, -20], [6, 20], [12, -20]] },
//           { "of": "帧:SpriteRenderer", "field": "sprite", "keys": [[0, "Atlas/瓦德:走1"], [4, "Atlas/瓦德:走2"]] } ],
//         "events": [ { "frame": 3, "call": "Footstep" }, { "frame": 12, "call": "AttackEnd", "with": 2 } ] } },
//     "play": { "EMotion": { "1": "闲", "2": "走" }, "Active": { "true": "开" } } }
//
// A track changes one thing of an object at or below the animator's: its position, angle, scale or active flag, its
// rotation in space (degrees about x, y and z), or any described field of a component there. Decimal numbers, vectors
// and colours are blended between keys; everything else holds until the next key.
#pragma once

#include <array>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/value.h"
#include "engine/types/asset.h"

namespace engine {

struct AnimationKey {
  float frame = 0;
  Value value;
  RECORD(AnimationKey, frame, value)
};

struct AnimationTrack {
  std::string of, field;
  bool smooth = false;  // eases in and out at the keys
  std::vector<AnimationKey> keys;
  RECORD(AnimationTrack, of, field, smooth, keys)

  std::size_t target = 0;                     // index in the rig's targets
  const Value& At(float frame) const;         // for tracks that hold each value until the next key
  std::vector<std::array<float, 4>> numbers;  // for tracks that blend: the keys' values
  std::array<float, 4> NumbersAt(float frame) const;
};

struct AnimationEvent {
  float frame = 0;
  std::string call;
  Value with;
  RECORD(AnimationEvent, frame, call, with)
};

struct AnimationClip {
  float frames = 1;
  bool loop = false;
  float stride = 0;                    // how far one round of steps leads, at the rig's own size
  std::string next;                    // the clip that follows; if empty, the last frame stays
  std::vector<AnimationTrack> tracks;  // sorted by target
  std::vector<AnimationEvent> events;  // sorted by frame
  RECORD(AnimationClip, frames, loop, stride, next, tracks, events)
};

class Rig final : public Asset {
 public:
  float frameRate = 12;
  float ease = 0;  // seconds in which a clip that loops takes over the pose before it
  std::string start;
  Dictionary<std::string, AnimationClip> clips;
  Dictionary<std::string, Dictionary<std::string, std::string>> play;  // parameter → value → clip
  RECORD(Rig, frameRate, ease, start, clips, play)

  // One thing that a clip of this rig changes.
  struct Target {
    enum class Place { None, Position, Scale, Rotation, Angle };

    std::string path;
    const RecordType* component = nullptr;  // null: the object itself
    std::string field;
    const Type* type = nullptr;
    int numbers = 0;            // how many numbers to blend; 0 for values that hold until the next key
    Place place = Place::None;  // which part of the object's own place it is, if any
    bool operator==(const Target&) const = default;
  };
  std::vector<Target> targets;

  // Throws a DataError that tells what is wrong and where.
  static std::shared_ptr<Rig> Parse(std::string_view json);
};

}  // namespace engine
