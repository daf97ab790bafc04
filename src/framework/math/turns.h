// Interpolation of rotations, an easing function, and the clock-like mask of cooldowns.
#pragma once

#include "engine/math/vector.h"
#include "framework/names.h"

namespace engine {
class Texture;
}

namespace QVFw::MathUtil {

// Quaternions are used as they are, and results are not normalised.
float GetQuatLength(const Quat& q);
Quat GetQuatConjugate(const Quat& q);
Quat GetQuatLog(const Quat& q);
Quat GetQuatExp(const Quat& q);
Quat Slerp(const Quat& p, const Quat& q, float t);  // may take the longer way
// Interpolates smoothly through a series of rotations, here from q0 to q1. GetSquadIntermediate gives a0 and
// a1, from q0 and q1 with their neighbours.
Quat GetQuatSquad(float t, const Quat& q0, const Quat& q1, const Quat& a0, const Quat& a1);
Quat GetSquadIntermediate(const Quat& q0, const Quat& q1, const Quat& q2);

// Eases from 0 to 1: accelerates until k1, moves evenly until k2, then slows down.
float Ease(float t, float k1, float k2);

// Fills the texture like a clock: the sector of that many degrees clockwise from the top in one colour, the
// rest in the other.
void CalMaskTex(Texture& tex, const Color& colMask, const Color& colNoMask, float angle);

}  // namespace QVFw::MathUtil
