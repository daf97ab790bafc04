/*
 * A square picture is cut into triangles that are thrown apart, and a timed sequence decides when.
 * BreakRect counts the lifetime and, on a hit or at the end of it, runs the flash, the cut and the
 * push one after another. MeshCut makes the pieces as children of its own object and hides the
 * whole; each piece then shrinks in a routine and moves by its speed. The pieces keep reading the
 * size curve and colour from the whole, so that object has to stay while they live. Birth starts
 * the cycle again.
 */
#include "fx/mesh_cut.h"

#include <array>

#include "engine/core/random.h"
#include "engine/core/world.h"
#include "framework/geometry/map_plane.h"

namespace QV {

namespace {

// In order around the square, so that two neighbours, the last and the first included, share an
// outer edge.
constexpr std::array<Vec3, 4> kSpriteCorners{Vec3{-0.5f, -0.5f}, {-0.5f, 0.5f}, {0.5f, 0.5f}, {0.5f, -0.5f}};
using Triangle = std::array<Vec3, 3>;

// The sprite covers the whole square, so a place in the square is a place in the sprite.
void ShowPart(MeshRenderer& mesh, const Sprite& sprite, std::vector<Vec3> outline, Vec3 middle) {
  // The outline is relative to `middle`, which is added back to find the place in the sprite. A
  // corner at (0.1, 0) of a piece whose middle is (0.15, 0.25) lies at (0.25, 0.25), which is 0.75
  // of the sprite's width and height. SetFan comes first because the loop reads the vertices that
  // it makes.
  const Rect area = sprite.Uv();
  mesh.texture = sprite.texture;
  mesh.SetFan(std::move(outline));
  for (const Vec3& corner : mesh.vertices) {
    const Vec3 place = corner + middle;
    mesh.uv.push_back({area.x + (place.x + 0.5f) * area.width, area.y + (place.y + 0.5f) * area.height});
  }
}

Vec3 MiddleOf(const Triangle& piece) { return (piece[0] + piece[1] + piece[2]) / 3; }

float RandomAround(float middle, float range) { return Random(middle - range, middle + range); }

// Splits one of the first four pieces. Its last corner is the first crack.
std::array<Triangle, 4> OneSplitFour(const Triangle& piece, const MeshCut& rules) {
  // Cuts off the three corners and keeps the triangle between the breaks, so the four parts always
  // fill the piece. With `inner` 0.4, one break lies 0.4 of the way from the crack to b, the other
  // 0.4 of the way from a to the crack. Neighbouring pieces may thus break their common edge at
  // different places without leaving a gap.
  const auto& [a, b, c] = piece;
  const float edge = RandomAround(0.5f, rules.twiceedge),
              inner = RandomAround(rules.twicenearcenter, rules.twicenearcenterrandom);
  const Vec3 ab = Lerp(b, a, edge), bc = Lerp(c, b, inner), ca = Lerp(a, c, inner);
  return {{{ca, a, ab}, {ab, b, bc}, {bc, c, ca}, {ab, bc, ca}}};
}

void ShowFor(float seconds, const std::shared_ptr<Template>& effect, Vec3 place) {
  if (!effect) return;
  Object* shown = effect->Make(nullptr);
  shown->SetPosition(place);
  World::Get().Destroy(shown, seconds);
}

// A piece must outlive its routine: 2 seconds of shrinking and up to 0.3 of waiting for the star
// stay below 3.
constexpr float kPieceSeconds = 3, kStarSeconds = 2, kBoomSeconds = 2;
constexpr float kShrinkSeconds = 2, kMaxStarDelay = 0.3f;
constexpr float kForceRange = 10;  // the force falls with the distance
constexpr float kGravity = 9.81f;
constexpr float kFlashSeconds = 0.3f, kRepaintSeconds = 2;

}  // namespace

// --- The picture

void MeshCut::OnCreate() {
  meshrender = object().GetOrAdd<MeshRenderer>();
  // Kept because Show overwrites the renderer's order; adding to the current order would let it
  // grow with each Show.
  selflayer = meshrender->sortingOrder;
  if (sprite) ShowPart(*meshrender, *sprite, {kSpriteCorners.begin(), kSpriteCorners.end()}, {});
}

void MeshCut::Show() {
  if (!meshrender) return;  // not created yet: it begins in one piece
  meshrender->SetEnabled(true);
  meshrender->sortingOrder = MapPlane::Order(sortinglayeradd + selflayer);
}

void MeshCut::DollExplosion() {
  if (!sprite) return;
  // With 0.3 the crack lies within 0.15 of the middle on both axes. Up to 1 it stays inside the
  // square, which keeps the four triangles from overlapping.
  ran = Vec3{Random(-0.5f, 0.5f), Random(-0.5f, 0.5f)} * nearcenterl;
  int number = 0;
  for (std::size_t i = 0; i < kSpriteCorners.size(); ++i) {
    // One triangle for each side of the square, with the crack as its last corner, as OneSplitFour
    // expects.
    for (const Triangle& piece :
         OneSplitFour({kSpriteCorners[i], kSpriteCorners[(i + 1) % kSpriteCorners.size()], ran}, *this)) {
      const Vec3 middle = MiddleOf(piece);
      Object* made = NewObject("碎片" + std::to_string(number++), &object());
      // The object stands in the middle of its piece, so that shrinking draws the piece towards
      // its own centre.
      made->SetLocalPosition(middle);
      auto* picture = made->Add<MeshRenderer>();
      ShowPart(*picture, *sprite, {piece[0] - middle, piece[1] - middle, piece[2] - middle}, middle);
      picture->material = meshrender->material;
      picture->color = meshrender->color;
      picture->sortingOrder = meshrender->sortingOrder;
      made->Add<MeshPiece>()->StartBoom();
      World::Get().Destroy(made, kPieceSeconds);
    }
  }
  // Only the renderer is switched off. The pieces still look up this component and the renderer's
  // colour.
  meshrender->SetEnabled(false);
}

void MeshCut::Explode() {
  // The crack is a place in the picture, but Push compares places in the world.
  const Vec3 middle = object().LocalToWorld().Point(ran + offset);
  for (auto* piece : object().InChildren<MeshPiece>()) {
    // Pieces that were thrown before are passed over, so a second call cannot speed them up again.
    if (std::exchange(piece->flies, true)) continue;
    piece->falls = mass != 0;
    piece->Push(middle, force, mass);
  }
}

void MeshCut::Explosion() {
  // Unlike Explode, this neither looks at `flies` nor makes pieces fall, so every call adds speed.
  for (auto* piece : object().InChildren<MeshPiece>()) piece->Push(ran, force, mass);
}

// --- Its pieces

void MeshPiece::StartBoom() { Run(Boom()); }

// The force acts for one fixed step and fades linearly with distance. At distance 4 with force 100
// and mass 2, the speed grows by 100 * 0.6 / 2 = 30 times kFixedStep; from distance 10 on it does
// not change. Mass 0 counts as 1 here, to avoid a division by zero.
void MeshPiece::Push(Vec3 from, float force, float mass) {
  const Vec3 way = object().position() - from;
  const float share = std::max(0.0f, 1 - way.Length() / kForceRange);
  speed += way.Normalized() * (force * share * kFixedStep / (mass > 0 ? mass : 1));
}

void MeshPiece::OnUpdate() {
  if (falls) speed.y -= kGravity * FrameTime();
  object().SetPosition(object().position() + speed * FrameTime());
}

Routine MeshPiece::Boom() {
  // Pieces run through the curve at slightly different paces: at age 0.4 a stretch of 0.8 reads it
  // at 0.5.
  const float stretch = Random(0.8f, 1.0f);
  bool stared = false;
  for (float age = 0; age < kShrinkSeconds; age += FrameTime()) {
    // Looked up anew each frame, because the whole may have gone since the last one.
    const auto* whole = object().InParents<MeshCut>();
    if (!whole) co_return;
    const float size = whole->sizeCurve.At(age / stretch);
    object().SetLocalScale({size, size, size});
    if (size <= 0) co_return;
    // Copied each frame, so that the flash painted on the hidden whole shows on its pieces.
    object().Get<MeshRenderer>()->color = whole->object().Get<MeshRenderer>()->color;
    // Sizes of 0 or less have already ended the routine, so a starRange of 0 never gives a star.
    // The exchange runs only for a piece that is small enough, and lets it leave one star.
    if (size <= whole->starRange && !std::exchange(stared, true)) {
      // Star and place are taken before the wait, after which `whole` is not touched. The
      // shrinking pauses meanwhile, since `age` grows by a single frame.
      const auto star = whole->star;
      const Vec3 place = object().position();
      co_await Seconds{Random(0.0f, kMaxStarDelay)};
      ShowFor(kStarSeconds, star, place);
    }
    co_await NextFrame{};
  }
}

// --- When it breaks

void BreakRect::OnCreate() {
  mc = object().FirstInChildren<MeshCut>(true);
  Paint(alpha);
}

void BreakRect::Paint(float toAlpha, int flashFrame) {
  auto* picture = mc ? mc->object().Get<MeshRenderer>() : nullptr;
  if (!picture) return;
  const auto more = static_cast<float>(flashFrame);
  // The flash grows with its frames: at rest 0.2 and 0.1 for each frame make 0.5 in the third.
  // Frame 0 is the colour at rest.
  picture->color = {color.r + scolor.r * more, color.g + scolor.g * more, color.b + scolor.b * more, toAlpha};
}

void BreakRect::Birth() {
  lifetime = 0;
  CanBoomByPlayer = true;
  isDie = false;
  if (!mc) return;
  // Show reads this number, so it must be set first.
  mc->sortinglayeradd = sortingLayerAddition;
  mc->Show();
  Run(BirthLight());
}

Routine BreakRect::BirthLight() {
  co_await Animate(Clock::Game, kFlashSeconds, [this](float k) {
    // A flash that begins during the fade-in takes over the colour; without this check both would
    // paint.
    if (!isDie) Paint(alpha * k);
  });
}

void BreakRect::OnUpdate() {
  lifetime += FrameTime();
  if (lifetime <= lifetimeMax || isDie) return;
  // Its time is over, so hits by the player no longer count; `isDie` then keeps this method from
  // starting the break again.
  CanBoomByPlayer = false;
  BoomForce();
}

void BreakRect::Boom() {
  if (CanBoomByPlayer) BoomForce();
}

void BreakRect::BoomForce() {
  // Set before the routine runs, so that OnUpdate and the fade-in stand back at once.
  isDie = true;
  Run(Stop());
}

Routine BreakRect::Stop() {
  // The flash runs beside this routine, so it can still be going on when the pieces appear, and
  // they take on its colour. The picture must be cut before Explode, which finds nothing to push
  // otherwise. `mc` is checked after each wait because it may have gone in the meantime.
  Run(Light());
  ShowFor(kBoomSeconds, boom, object().position());
  co_await Seconds{Explosiondelay};
  if (mc) mc->DollExplosion();
  co_await Seconds{Explosiondelay2};
  if (mc) mc->Explode();
  co_await Seconds{kRepaintSeconds};
  // The flash leaves its last colour behind; this brings back the colour at rest.
  Paint(alpha);
}

Routine BreakRect::Light() {
  int frame = 0;
  for (float time = 0; time < kFlashSeconds; time += FrameTime()) {
    // The curve is read in seconds, from 0 to 0.3, and not as a share of the flash. Counting first
    // makes even the first frame brighter than at rest.
    Paint(colorCurve.At(time), ++frame);
    co_await NextFrame{};
  }
}

}  // namespace QV
