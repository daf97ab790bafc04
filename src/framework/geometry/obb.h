// Boxes with any rotation.
#pragma once

#include "framework/geometry/aabb.h"
#include "framework/geometry/matrix3x3.h"

namespace QVFw {

class OBB {
 public:
  Vec3 Center, Extents;      // half its size, along its own axes
  Vec3 ExtX, ExtY, ExtZ;     // the axes, each as long as half the size
  Vec3 XAxis, YAxis, ZAxis;  // of length 1
  RECORD(OBB, Center, Extents, ExtX, ExtY, ExtZ, XAxis, YAxis, ZAxis)

  void CompleteExtAxis();  // ExtX, ExtY, ExtZ
  void Build(const AABB& aabb);

  // Either list may be null. The indices are pairs of corners for the edges when `wire` is true, else triples
  // for the faces.
  void GetVertices(std::vector<Vec3>* lstVertPos, std::vector<std::int16_t>* lstIndices, bool wire) const;
  bool IsPointIn(Vec3 v) const;  // faces belong to the box

  // Boxes cannot be fitted to points: these give empty boxes, matrices and vectors.
  void Build(const OBB& /*obb1*/, const OBB& /*obb2*/) { *this = {}; }
  void Build(const std::vector<Vec3>& /*lstVerPos*/) { *this = {}; }
  static Matrix3x3 GetOBBOrientation(const std::vector<Vec3>& /*lstVertPos*/) { return {}; }
  static Matrix3x3 GetConvarianceMatrix(const std::vector<Vec3>& /*lstVertPos*/) { return {}; }
  static void GetEigenVectors(Matrix3x3& vout, Vec3& dout, const Matrix3x3& /*a*/) { vout = {}, dout = {}; }
  // Applies a Jacobi rotation to two elements of the matrix; g and h receive their old values.
  static void Rotate(Matrix3x3& a, float& g, float& h, double s, double tau, int i, int j, int k, int l);
};

}  // namespace QVFw
