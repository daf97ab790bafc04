// Vectors as files store them, with conversions to and from the engine's vectors.
#pragma once

#include "engine/math/vector.h"

namespace QV {

struct SVector2 {
  float x = 0, y = 0;
  RECORD(SVector2, x, y)

  SVector2() = default;
  SVector2(float x, float y);
  explicit SVector2(engine::Vec2 v);
  void Fill(engine::Vec2 v);
  engine::Vec2 V2() const;
  bool operator==(const SVector2&) const = default;
};

struct SVector3 {
  float x = 0, y = 0, z = 0;
  RECORD(SVector3, x, y, z)

  SVector3() = default;
  explicit SVector3(float all);
  SVector3(float x, float y, float z);
  explicit SVector3(engine::Vec3 v);
  void Fill(engine::Vec3 v);
  engine::Vec3 V3() const;
  void SetV3(engine::Vec3 v);
  bool operator==(const SVector3&) const = default;

  static SVector3 one();
  static SVector3 zero();
  static SVector3 left();
  static SVector3 right();
};

// A cell of a map.
struct SVector3Int {
  std::int32_t x = 0, y = 0, z = 0;
  RECORD(SVector3Int, x, y, z)

  SVector3Int() = default;
  SVector3Int(std::int32_t x, std::int32_t y, std::int32_t z);
  explicit SVector3Int(engine::Vec3Int v);
  engine::Vec3Int V3() const;
  void SetV3(engine::Vec3Int v);
  // True only for an SVector3Int with the same members.
  bool Equals(const engine::Value& other) const;
  std::int32_t GetHashCode() const;  // the same on every device
  bool operator==(const SVector3Int&) const = default;
};

}  // namespace QV

template <>
struct std::hash<QV::SVector3Int> {
  std::size_t operator()(const QV::SVector3Int& v) const {
    return static_cast<std::uint32_t>(v.GetHashCode());
  }
};
