/*
 * Computes points on Bézier curves, and random paths made from them. BuildMoveMatrix sets the
 * shared axes, length and point list, RandomPoint fills the list by recursion, and
 * DrawBezierCurves smooths it. Each call overwrites that shared state, so two calls must not
 * overlap.
 */
#include "engine/core/random.h"
#include "framework/geometry/qv_graphic.h"

namespace QV {

Vec3 QVGraphic::CalculateCubicBezierPoint(float t, Vec3 p0, Vec3 p1, Vec3 p2) {
  // A quadratic curve: the three weights add up to 1, for example 0.25, 0.5 and 0.25 at t = 0.5.
  const float u = 1 - t;
  return p0 * (u * u) + p1 * (2 * u * t) + p2 * (t * t);
}

std::vector<Vec3> QVGraphic::GetBeizerList(Vec3 startPoint, Vec3 controlPoint, Vec3 endPoint,
                                           int segmentNum) {
  std::vector<Vec3> points;
  points.reserve(static_cast<std::size_t>(std::max(segmentNum, 0)));
  // Four segments give t = 0.25, 0.5, 0.75 and 1. Zero or fewer give an empty list.
  for (int i = 1; i <= segmentNum; ++i)
    points.push_back(CalculateCubicBezierPoint(static_cast<float>(i) / static_cast<float>(segmentNum),
                                               startPoint, controlPoint, endPoint));
  return points;
}

std::vector<Vec3> QVGraphic::BuildMoveMatrix(Vec3 start, Vec3 end) {
  const Vec3 z = (end - start).Normalized();
  // A direction across the path. For a path in the plane of the map, the one in that plane.
  m_AxisY = (std::abs(z.z) > 1e-5f ? Vec3{1, 1, -(z.x + z.y) / z.z} : Vec3{-z.y, z.x}).Normalized();
  m_AxisX = Cross(z, m_AxisY).Normalized();
  m_OriLength = Distance(start, end);
  // RandomPoint only adds what lies between, so the start must go in before it and the end after
  // it.
  m_PointList = {start};
  RandomPoint(start, end, m_OriLength);
  m_PointList.push_back(end);
  return DrawBezierCurves(m_PointList, static_cast<int>(m_PointList.size()), 0.005f);
}

void QVGraphic::RandomPoint(Vec3 start, Vec3 end, float length) {
  // Pieces shorter than 30% of the whole path stay straight: below 3 for a path of 10. The axes
  // belong to the whole path, not to the piece, so a part can also come out longer; the upper
  // limit stops that.
  if (!(length > 0 && length <= m_OriLength && length >= m_OriLength * 0.3f)) return;
  Vec3 middle = start + (end - start).Normalized() * Random(length * 0.2f, length * 0.8f);
  middle += m_AxisX * Random(-0.3f * length, 0.3f * length);
  middle += m_AxisY * Random(-0.3f * length, 0.3f * length);
  RandomPoint(start, middle, Distance(start, middle));
  // Added between the two recursive calls, so that the list stays in order from start to end.
  m_PointList.push_back(middle);
  RandomPoint(middle, end, Distance(middle, end));
}

std::vector<Vec3> QVGraphic::DrawBezierCurves(const std::vector<Vec3>& points, int count, float step) {
  std::vector<Vec3> curve{BezierInterpolation(0, points, count)};
  if (count >= 2 && step > 1e-5f)  // else the loop would never end
    for (float t = step; t <= 1; t += step) curve.push_back(BezierInterpolation(t, points, count));
  return curve;
}

Vec3 QVGraphic::BezierInterpolation(float t, const std::vector<Vec3>& points, int count) {
  // A count beyond the list is cut to its size; with no points the degree is -1 and the loop is
  // skipped.
  const int degree = std::clamp(count, 0, static_cast<int>(points.size())) - 1;
  Vec3 sum;
  for (int i = 0; i <= degree; ++i) {
    // Degree 3 at t = 0.5 weighs the points 1/8, 3/8, 3/8 and 1/8. At t = 0 the first weight is 1,
    // because std::pow(0, 0) is 1.
    const double weight = static_cast<double>(CalcCombinationNumber(degree, i)) *
                          std::pow(1.0 - t, degree - i) * std::pow(static_cast<double>(t), i);
    sum += points[static_cast<std::size_t>(i)] * static_cast<float>(weight);
  }
  return sum;
}

std::uint64_t QVGraphic::CalcCombinationNumber(int n, int k) {
  if (n > 1000) throw std::invalid_argument("Curves have no " + std::to_string(n) + " points");
  std::vector<std::uint64_t> row{1};  // of Pascal's triangle
  for (int i = 1; i <= n; ++i) {
    row.push_back(1);
    // Runs downwards so that the left neighbour still holds the previous row's value: 1 3 3 1
    // becomes 1 4 6 4 1.
    for (int j = i - 1; j > 0; --j) row[static_cast<std::size_t>(j)] += row[static_cast<std::size_t>(j) - 1];
  }
  // at() throws for a k below 0 or above n.
  return row.at(static_cast<std::size_t>(k));
}

}  // namespace QV
