// Turns that lead into one another, an ease, and the clock hand of cooldowns.
#pragma once

#include "engine/math/vector.h"
#include "framework/names.h"

namespace engine {
class Texture;
}

namespace QVFw::MathUtil {

// Quaternions are taken as they are, and no result is normalised.
float GetQuatLength(const Quat& q);
Quat GetQuatConjugate(const Quat& q);
Quat GetQuatLog(const Quat& q);
Quat GetQuatExp(const Quat& q);
Quat Slerp(const Quat& p, const Quat& q, float t);  // maybe the longer way
// A smooth way through many turns: q0 to q1, with what GetSquadIntermediate makes of each and its neighbours.
Quat GetQuatSquad(float t, const Quat& q0, const Quat& q1, const Quat& a0, const Quat& a1);
Quat GetSquadIntermediate(const Quat& q0, const Quat& q1, const Quat& q2);

// From 0 to 1: faster until k1, evenly until k2, then slower.
float Ease(float t, float k1, float k2);

// Paints the sector that a clock hand passes on its way from the top through so many degrees, and the rest.
void CalMaskTex(Texture& tex, const Color& colMask, const Color& colNoMask, float angle);

}  // namespace QVFw::MathUtil
