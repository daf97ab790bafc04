// A matrix of nine numbers, stored by rows. Vectors are row vectors: both products with a vector give the same.
#pragma once

#include "engine/math/vector.h"
#include "framework/names.h"

namespace QVFw {

struct Matrix3x3 {
  float m00 = 0, m01 = 0, m02 = 0, m10 = 0, m11 = 0, m12 = 0, m20 = 0, m21 = 0, m22 = 0;
  RECORD(Matrix3x3, m00, m01, m02, m10, m11, m12, m20, m21, m22)

  static const Matrix3x3 identity, zero;

  // By index, 0 to 8, or by row and column. For any other index Get returns 0 and Set does nothing.
  float Get(int index) const;
  void Set(int index, float value);
  float Get(int row, int col) const { return Get(row * 3 + col); }
  void Set(int row, int col, float value) { Set(row * 3 + col, value); }

  void Clear() { *this = zero; }
  void Identity() { *this = identity; }
  void Transpose();
  Vec3 GetRow(int row) const { return {Get(row, 0), Get(row, 1), Get(row, 2)}; }
  Vec3 GetColumn(int col) const { return {Get(0, col), Get(1, col), Get(2, col)}; }
  bool operator==(const Matrix3x3&) const = default;
};

Matrix3x3 operator*(const Matrix3x3& lhs, const Matrix3x3& rhs);
Vec3 operator*(Vec3 v, const Matrix3x3& rhs);
inline Vec3 operator*(const Matrix3x3& lhs, Vec3 v) { return v * lhs; }

}  // namespace QVFw
