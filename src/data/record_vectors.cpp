/*
 * Converts between the engine's vectors and the ones kept in files by copying members one to one.
 * SVector3Int can also serve as a key, so it brings a comparison with a boxed value and a hash.
 */
#include "data/record_vectors.h"

#include "engine/core/patch.h"

namespace QV {

using engine::Vec2;
using engine::Vec3;
using engine::Vec3Int;

SVector2::SVector2(float x, float y) : x(x), y(y) {}
SVector2::SVector2(Vec2 v) : x(v.x), y(v.y) {}

void SVector2::Fill(Vec2 v) { x = v.x, y = v.y; }

Vec2 SVector2::V2() const { return {x, y}; }

SVector3::SVector3(float all) : x(all), y(all), z(all) {}
SVector3::SVector3(float x, float y, float z) : x(x), y(y), z(z) {}
SVector3::SVector3(Vec3 v) : x(v.x), y(v.y), z(v.z) {}

void SVector3::Fill(Vec3 v) { x = v.x, y = v.y, z = v.z; }

Vec3 SVector3::V3() const { return {x, y, z}; }

void SVector3::SetV3(Vec3 v) { x = v.x, y = v.y, z = v.z; }

SVector3 SVector3::one() { return {1, 1, 1}; }

SVector3 SVector3::zero() { return {0, 0, 0}; }

SVector3 SVector3::left() { return {-1, 0, 0}; }

SVector3 SVector3::right() { return {1, 0, 0}; }

SVector3Int::SVector3Int(std::int32_t x, std::int32_t y, std::int32_t z) : x(x), y(y), z(z) {}
SVector3Int::SVector3Int(Vec3Int v) : x(v.x), y(v.y), z(v.z) {}

Vec3Int SVector3Int::V3() const { return {x, y, z}; }

void SVector3Int::SetV3(Vec3Int v) { x = v.x, y = v.y, z = v.z; }

bool SVector3Int::Equals(const engine::Value& other) const {
  // The type is checked before the cast, which is valid only for a boxed SVector3Int; an empty box
  // gives false.
  const auto* boxed = other.boxed();
  return boxed && boxed->type == &description() &&
         *static_cast<const SVector3Int*>(boxed->object.get()) == *this;
}

std::int32_t SVector3Int::GetHashCode() const {
  // Unsigned arithmetic wraps around, where signed overflow would be undefined. The cell (0, 0, 0)
  // gives 70778232 and (1, 0, 0) gives -2017051127.
  const auto bits = [](std::int32_t n) { return static_cast<std::uint32_t>(n); };
  return static_cast<std::int32_t>(bits(z) - 2087829359u * bits(x) - 1521134295u * bits(y) + 70778232u);
}

}  // namespace QV
