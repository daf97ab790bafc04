/*
 * Gives the nine named elements an index through a table of member pointers; rows, columns and
 * products all build on that access.
 */
#include "framework/geometry/matrix3x3.h"

namespace QVFw {
namespace {

// The order must match row * 3 + col, which the two-index Get and Set compute: row 1, column 2 is
// index 5, m12.
constexpr float Matrix3x3::*kElements[] = {&Matrix3x3::m00, &Matrix3x3::m01, &Matrix3x3::m02,
                                           &Matrix3x3::m10, &Matrix3x3::m11, &Matrix3x3::m12,
                                           &Matrix3x3::m20, &Matrix3x3::m21, &Matrix3x3::m22};

}  // namespace

const Matrix3x3 Matrix3x3::identity{1, 0, 0, 0, 1, 0, 0, 0, 1};
const Matrix3x3 Matrix3x3::zero;

float Matrix3x3::Get(int index) const { return index >= 0 && index < 9 ? this->*kElements[index] : 0; }

void Matrix3x3::Set(int index, float value) {
  if (index >= 0 && index < 9) this->*kElements[index] = value;
}

void Matrix3x3::Transpose() {
  // Swaps the pairs across the diagonal, which itself stays.
  std::swap(m01, m10);
  std::swap(m02, m20);
  std::swap(m12, m21);
}

Matrix3x3 operator*(const Matrix3x3& lhs, const Matrix3x3& rhs) {
  Matrix3x3 product;
  for (int row = 0; row < 3; ++row)
    for (int col = 0; col < 3; ++col) product.Set(row, col, Dot(lhs.GetRow(row), rhs.GetColumn(col)));
  return product;
}

Vec3 operator*(Vec3 v, const Matrix3x3& rhs) {
  // Treats v as a row, so each component comes from one column.
  return {Dot(v, rhs.GetColumn(0)), Dot(v, rhs.GetColumn(1)), Dot(v, rhs.GetColumn(2))};
}

}  // namespace QVFw
