/*
 * Encodes a picture as ETC2 blocks of 4 by 4 pixels. EncodeBlocks collects the pixels of each
 * block, has WriteColors and, if needed, WriteAlphas turn them into 64 bits each, and appends
 * these with the highest byte first. The Try functions share one Written, the best so far: each
 * works out the error that its encoding would leave, and Take keeps the bits if that is less. The
 * same error is the limit at which Paint gives up, so a good early find makes the later attempts
 * cheaper.
 */
#include "pack/etc2.h"

#include <algorithm>
#include <array>
#include <bit>
#include <cmath>

namespace pack {
namespace {

// ETC2 has several encodings for a block of pixels: for even colours and gradients, for one colour in several shades,
// and for two different colours. They are tried in turn, and the one that differs least from the picture is taken.

using std::uint64_t;

// The parts are ints, so that sums and differences fit. Adding a number clamps each part to 0 to
// 255, as a decoder does with shades; sums of pixels must therefore be built part by part.
struct Rgb {
  int r, g, b;
  Rgb operator+(int more) const {
    return {std::clamp(r + more, 0, 255), std::clamp(g + more, 0, 255), std::clamp(b + more, 0, 255)};
  }
};
using Block = std::array<Rgb, 16>;  // column by column, as the format counts them

// The first error is above any real one: 16 pixels with three parts wrong by 255 make 3121200. So
// the first complete attempt is always taken.
struct Written {
  int error = 1 << 30;
  uint64_t bits = 0;
};

int Square(int v) { return v * v; }
int Difference(const Rgb& a, const Rgb& b) {
  return Square(a.r - b.r) + Square(a.g - b.g) + Square(a.b - b.b);
}

// Rounds to the nearest value of so many bits, and Extend goes back to eight bits by repeating the
// top bits below. With 4 bits, 200 becomes 12, and 12 becomes 204. Extend needs at least 4 bits,
// or its second shift would be negative.
int Shorten(int v, int bits) { return (v * ((1 << bits) - 1) + 127) / 255; }
Rgb Shorten(const Rgb& c, int bits) { return {Shorten(c.r, bits), Shorten(c.g, bits), Shorten(c.b, bits)}; }
int Extend(int v, int bits) { return v << (8 - bits) | v >> (2 * bits - 8); }
Rgb Extend(const Rgb& c, int bits) { return {Extend(c.r, bits), Extend(c.g, bits), Extend(c.b, bits)}; }

// Paints each pixel for which `wanted` is true in the nearest of four colours. Gives up when the error reaches `most`.
template <class Wanted>
Written Paint(const Block& block, const std::array<Rgb, 4>& colors, int most, Wanted wanted) {
  Written painted{0, 0};
  for (int i = 0; i < 16 && painted.error < most; ++i) {
    if (!wanted(i)) continue;
    int least = 1 << 30;
    uint64_t chosen = 0;
    for (uint64_t c = 0; c < 4; ++c)
      if (const int error = Difference(block[i], colors[c]); error < least) least = error, chosen = c;
    painted.error += least;
    // A colour's number is split: its low bit goes to bit i, its high bit to bit 16 + i. Colour 2
    // at pixel 5 sets only bit 21. The order of the four colours is thus part of the format.
    painted.bits |= (chosen & 1) << i | (chosen >> 1) << (16 + i);
  }
  // After giving up, the error is at least `most` and the bits are incomplete. Callers must
  // compare the error before they use them, as Take does.
  return painted;
}

void Take(Written& best, const Written& painted, uint64_t head) {
  // Equal errors keep the earlier find. The head must leave the low 32 bits free if there are
  // painted ones.
  if (painted.error < best.error) best = {painted.error, head | painted.bits};
}

// Writes two fields of two bits, with further bits that make their sum overflow: this marks the newer encodings.
uint64_t Overflow(uint64_t high, uint64_t low, int place) {
  // Read as a colour of five bits and a signed step of three, the result leaves 0 to 31. Fields 1
  // and 2 give 1 + (2 - 4) = -1; fields 3 and 2 give 31 + 2 = 33.
  return (high + low < 4 ? 0b000'00'1'00ull : 0b111'00'0'00ull) << place | high << (place + 3) | low << place;
}

// --- One colour in several shades, for each half of the block

constexpr int kShades[8][2] = {{2, 8}, {5, 17}, {9, 29}, {13, 42}, {18, 60}, {24, 80}, {33, 106}, {47, 183}};

struct Half {
  Written painted;
  uint64_t shades = 0;
};

// Tries the eight pairs of shades around one base colour. Each attempt may only go as far as the
// best error until then.
template <class Wanted>
Half PaintHalf(const Block& block, const Rgb& base, Wanted wanted) {
  Half best;
  for (uint64_t i = 0; i < 8; ++i) {
    const auto [small, large] = kShades[i];
    const Written painted =
        Paint(block, {base + small, base + large, base + -small, base + -large}, best.painted.error, wanted);
    if (painted.error < best.painted.error) best = {painted, i};
  }
  return best;
}

void TryShades(const Block& block, Written& best) {
  for (const uint64_t flipped : {0, 1}) {
    const auto isIn = [flipped](int half) {
      // Pixels count down the columns, so i / 8 parts left from right and i % 4 / 2 top from
      // bottom. Pixel 6, in column 1 and row 2, is in half 0 unflipped and in half 1 flipped.
      return [=](int i) { return (flipped ? i % 4 / 2 : i / 8) == half; };
    };
    Rgb average[2] = {};
    for (int i = 0; i < 16; ++i) {
      Rgb& sum = average[isIn(1)(i)];
      sum = {sum.r + block[i].r, sum.g + block[i].g, sum.b + block[i].b};
    }
    // Either way of halving gives each half eight pixels.
    for (Rgb& sum : average) sum = {sum.r / 8, sum.g / 8, sum.b / 8};
    for (const int bits : {4, 5}) {
      const Rgb a = Shorten(average[0], bits), b = Shorten(average[1], bits);
      const int step[3] = {b.r - a.r, b.g - a.g, b.b - a.b};
      // With five bits, the second colour is stored as a step of three bits from the first. A red
      // of 10 and then 14 would need the step 4, which does not fit, so only the form with four
      // bits each remains.
      if (bits == 5 && !std::ranges::all_of(step, [](int s) { return s >= -4 && s <= 3; })) continue;
      const Half first = PaintHalf(block, Extend(a, bits), isIn(0)),
                 second = PaintHalf(block, Extend(b, bits), isIn(1));
      const int from[3] = {a.r, a.g, a.b}, to[3] = {b.r, b.g, b.b};
      uint64_t head = first.shades << 37 | second.shades << 34 | flipped << 32 | uint64_t(bits == 5) << 33;
      // Red is in the top byte, then green, then blue. A red of 20 with the step -1 is stored as
      // 20 << 3 | 7. As the second colour is itself within 0 to 31, the sum cannot overflow and be
      // taken for a newer encoding.
      for (int i = 0; i < 3; ++i)
        head |= uint64_t(bits == 5 ? from[i] << 3 | (step[i] & 7) : from[i] << 4 | to[i]) << (56 - 8 * i);
      Take(best, {first.painted.error + second.painted.error, first.painted.bits | second.painted.bits},
           head);
    }
  }
}

// --- Even colours and gradients

void TryGradient(const Block& block, Written& best) {
  int field[3][3];  // red, green, blue; each at the first pixel, four columns on, four rows on
  Rgb corner[3];
  for (int part = 0; part < 3; ++part) {
    // Fits a plane by least squares: the mean, and the slopes per column and per row. The 20 is
    // the sum of the squared distances from the middle, 4 * (2.25 + 0.25 + 0.25 + 2.25).
    float sum = 0, along = 0, on = 0;
    for (int i = 0; i < 16; ++i) {
      const int v = part == 0 ? block[i].r : part == 1 ? block[i].g : block[i].b;
      sum += static_cast<float>(v) / 16;
      along += (static_cast<float>(i / 4) - 1.5f) * static_cast<float>(v) / 20;
      on += (static_cast<float>(i % 4) - 1.5f) * static_cast<float>(v) / 20;
    }
    // The mean belongs to the middle of the block, 1.5 pixels from the first one both ways.
    // Columns of 0, 10, 20 and 30 have the mean 15 and the slope 10, so the first pixel gets 0 and
    // the corner four columns on gets 40.
    const float first = sum - 1.5f * (along + on);
    const int bits = part == 1 ? 7 : 6, most = (1 << bits) - 1;
    for (int i = 0; i < 3; ++i) {
      const float v = first + (i == 1 ? 4 * along : i == 2 ? 4 * on : 0);
      // The corners lie beyond the pixels, so a steep slope can take them out of range.
      field[part][i] = std::clamp(static_cast<int>(std::lround(v * static_cast<float>(most) / 255)), 0, most);
      (part == 0 ? corner[i].r : part == 1 ? corner[i].g : corner[i].b) = Extend(field[part][i], bits);
    }
  }
  int error = 0;
  for (int i = 0; i < 16; ++i) {
    // Repeats the decoder's whole-number arithmetic on the shortened corners, so the error is that
    // of the finished picture. With corners 0 and 40, column 3 gets (3 * 40 + 2) >> 2 = 30.
    const auto at = [&](int Rgb::*part) {
      const int first = corner[0].*part;
      return std::clamp(
          (i / 4 * (corner[1].*part - first) + i % 4 * (corner[2].*part - first) + 4 * first + 2) >> 2, 0,
          255);
    };
    error += Difference(block[i], {at(&Rgb::r), at(&Rgb::g), at(&Rgb::b)});
  }
  const uint64_t r = field[0][0], g = field[1][0], b = field[2][0], alongR = field[0][1];
  // Only blue may overflow here, as that marks this encoding. Bits 63 and 55 therefore copy the
  // sign bit of the step below them: a negative step then meets a colour of 16 or more, and a
  // positive one a colour below 16. Bit 33 is fixed, and cuts the second red in two.
  uint64_t bits = (r >> 1 & 1) << 63 | r << 57 | (g >> 6) << 56 | (g >> 1 & 1) << 55 | (g & 63) << 49 |
                  (b >> 5) << 48 | Overflow(b >> 3 & 3, b >> 1 & 3, 40) | (b & 1) << 39 |
                  (alongR >> 1) << 34 | 1ull << 33 | (alongR & 1) << 32;
  bits |= uint64_t(field[1][1]) << 25 | uint64_t(field[2][1]) << 19 | uint64_t(field[0][2]) << 13 |
          uint64_t(field[1][2]) << 6 | uint64_t(field[2][2]);
  Take(best, {error, 0}, bits);
}

// --- Two different colours

constexpr int kDistances[8] = {3, 6, 11, 16, 23, 32, 41, 64};

// Paints with one colour as it is, and three shades of the other.
void TryOneAndShades(const Block& block, const Rgb& one, const Rgb& other, Written& best) {
  const Rgb a = Extend(one, 4), b = Extend(other, 4);
  // An overflow in red marks this encoding, so the red of the first colour is split into two pairs
  // of bits around it.
  const uint64_t head = Overflow(one.r >> 2, one.r & 3, 56) | uint64_t(one.g) << 52 | uint64_t(one.b) << 48 |
                        uint64_t(other.r) << 44 | uint64_t(other.g) << 40 | uint64_t(other.b) << 36 |
                        1ull << 33;
  for (uint64_t i = 0; i < 8; ++i) {
    const int d = kDistances[i];
    // The number of the distance is also cut in two by the fixed bit 33.
    Take(best, Paint(block, {a, b + d, b, b + -d}, best.error, [](int) { return true; }),
         head | (i >> 1) << 34 | (i & 1) << 32);
  }
}

// Paints with two shades of each colour.
void TryShadesOfBoth(const Block& block, Rgb one, Rgb other, Written& best) {
  const auto number = [](const Rgb& c) { return c.r << 8 | c.g << 4 | c.b; };
  for (uint64_t i = 0; i < 8; ++i) {
    // The order of the two colours stands for the last bit of the distance.
    if ((number(one) >= number(other)) != (i & 1)) std::swap(one, other);
    if ((number(one) >= number(other)) != (i & 1)) continue;  // equal colours have only one order
    const Rgb a = Extend(one, 4), b = Extend(other, 4);
    const int d = kDistances[i];
    const uint64_t g = one.g, blue = one.b;
    // Here green must overflow but red must not, so the top bit of green stands both in bit 63 and
    // as the sign of red's step.
    const uint64_t head = (g >> 3) << 63 | uint64_t(one.r) << 59 | (g >> 1) << 56 |
                          Overflow((g & 1) << 1 | blue >> 3, blue >> 1 & 3, 48) | (blue & 1) << 47 |
                          uint64_t(other.r) << 43 | uint64_t(other.g) << 39 | uint64_t(other.b) << 35 |
                          (i >> 2) << 34 | 1ull << 33 | (i >> 1 & 1) << 32;
    Take(best, Paint(block, {a + d, a + -d, b + d, b + -d}, best.error, [](int) { return true; }), head);
  }
}

void TryTwoColors(const Block& block, Written& best) {
  Rgb a = block[0], b = a;
  // Starting at -1 lets even a pair of equal pixels be taken.
  for (int i = 0, farthest = -1; i < 16; ++i)
    for (int j = i + 1; j < 16; ++j)
      if (const int far = Difference(block[i], block[j]); far > farthest)
        farthest = far, a = block[i], b = block[j];
  // Each round sorts the pixels to the nearer colour and moves both colours to the averages of
  // their groups. Only rounds 0 and 3 try the encodings, so three such moves lie between the two
  // attempts.
  for (int round = 0; round < 4; ++round) {
    if (round % 3 == 0) {  // first the two most different pixels, last the averages around them
      const Rgb one = Shorten(a, 4), other = Shorten(b, 4);
      TryOneAndShades(block, one, other, best);
      TryOneAndShades(block, other, one, best);
      TryShadesOfBoth(block, one, other, best);
    }
    Rgb sum[2] = {};
    int count[2] = {};
    for (const Rgb& c : block) {
      const bool isB = Difference(c, b) < Difference(c, a);
      sum[isB] = {sum[isB].r + c.r, sum[isB].g + c.g, sum[isB].b + c.b};
      ++count[isB];
    }
    // An empty group, as in a block of one colour, would mean a division by zero, and there is
    // nothing left to improve.
    if (!count[0] || !count[1]) return;
    const auto middle = [&](int i) {
      return Rgb{sum[i].r / count[i], sum[i].g / count[i], sum[i].b / count[i]};
    };
    a = middle(0), b = middle(1);
  }
}

uint64_t WriteColors(const Block& block) {
  // Errors are sums over the whole block: 48 is what remains if each of its 48 colour values is
  // wrong by one. With 30 left after the gradient, shades are tried but two colours are not.
  constexpr int kGoodError = 16, kFairError = 48;  // errors so small that a better encoding would not be seen
  Written best;
  TryGradient(block, best);
  if (best.error > kGoodError) TryShades(block, best);
  if (best.error > kFairError) TryTwoColors(block, best);
  return best.bits;
}

// --- Alpha

constexpr int kSteps[16][8] = {
    {-3, -6, -9, -15, 2, 5, 8, 14}, {-3, -7, -10, -13, 2, 6, 9, 12}, {-2, -5, -8, -13, 1, 4, 7, 12},
    {-2, -4, -6, -13, 1, 3, 5, 12}, {-3, -6, -8, -12, 2, 5, 7, 11},  {-3, -7, -9, -11, 2, 6, 8, 10},
    {-4, -7, -8, -11, 3, 6, 7, 10}, {-3, -5, -8, -11, 2, 4, 7, 10},  {-2, -6, -8, -10, 1, 5, 7, 9},
    {-2, -5, -8, -10, 1, 4, 7, 9},  {-2, -4, -8, -10, 1, 3, 7, 9},   {-2, -5, -7, -10, 1, 4, 6, 9},
    {-3, -4, -7, -10, 2, 3, 6, 9},  {-1, -2, -3, -10, 0, 1, 2, 9},   {-4, -6, -8, -9, 3, 5, 7, 8},
    {-3, -5, -7, -9, 2, 4, 6, 8}};

// Describes the 16 values by a base, a multiplier and one of the tables of eight steps. It
// searches near the multipliers that stretch a table over the range of the block, and stops at the
// first exact result.
uint64_t WriteAlphas(const std::array<int, 16>& alphas) {
  const auto [low, high] = std::ranges::minmax(alphas);
  Written best;
  for (uint64_t table = 0; table < 16 && best.error > 0; ++table) {
    const auto& steps = kSteps[table];
    // Steps 3 and 7 are the ends of each table. For values from 10 to 97, the first table spans
    // 29, so the multipliers 3 and 4 are tried. The narrowest tables span 17, where 255 / 17 + 1
    // would be 16, too much for the four bits of the field: hence the limit of 15.
    const int about = (high - low) / (steps[7] - steps[3]);
    for (int times = std::max(about, 1); times <= std::min(about + 1, 15); ++times)
      for (int shift = -2; shift <= 2; ++shift) {
        // Puts the lowest step on the lowest value, give or take 2. In the example with multiplier
        // 3, the base 55 reaches from 55 - 45 = 10 to 55 + 42 = 97.
        const int base = std::clamp(low - steps[3] * times + shift, 0, 255);
        Written tried{0, uint64_t(base) << 56 | uint64_t(times) << 52 | table << 48};
        for (int i = 0; i < 16 && tried.error < best.error; ++i) {
          int least = 1 << 30;
          uint64_t chosen = 0;
          for (uint64_t s = 0; s < 8; ++s) {
            const int error = Square(std::clamp(base + steps[s] * times, 0, 255) - alphas[i]);
            if (error < least) least = error, chosen = s;
          }
          tried.error += least;
          // The first pixel has the highest three of the 48 bits, the last pixel the lowest three.
          tried.bits |= chosen << (45 - 3 * i);
        }
        if (tried.error < best.error) best = tried;
      }
  }
  return best.bits;
}

void Append(std::vector<std::uint32_t>& blocks, uint64_t bits) {  // the highest byte first
  for (const int half : {32, 0}) {
    const auto part = static_cast<std::uint32_t>(bits >> half);
    // Reverses the four bytes, so that 0x11223344 becomes 0x44332211. In the memory of a
    // little-endian machine the bytes then stand in the order 11 22 33 44.
    blocks.push_back(part >> 24 | (part >> 8 & 0xFF00) | (part & 0xFF00) << 8 | part << 24);
  }
}

}  // namespace

std::vector<std::uint32_t> EncodeBlocks(const std::vector<std::uint32_t>& pixels, int width, int height) {
  // Decided once for the whole picture, since its blocks must all have the same size. A single
  // pixel that is not opaque gives every block its alpha half.
  const bool opaque = std::ranges::all_of(pixels, [](std::uint32_t p) { return p >> 24 == 255; });
  std::vector<std::uint32_t> blocks;
  std::array<std::uint32_t, 16> here{}, before{};
  uint64_t colors = 0, alphas = 0;
  for (int top = 0; top < height; top += 4)
    for (int left = 0; left < width; left += 4) {
      for (int i = 0; i < 16; ++i)  // repeats the last row and column beyond the edge
        here[i] = pixels[static_cast<std::size_t>(std::min(top + i % 4, height - 1)) * width +
                         std::min(left + i / 4, width - 1)];
      // The first block needs the second condition: if it is all zeros it equals the initial
      // `before`, though nothing has been encoded yet.
      if (here != before || blocks.empty()) {  // most blocks are equal to the one before
        Block block;
        std::array<int, 16> alpha{};
        for (int i = 0; i < 16; ++i) {
          const auto part = [&](int shift) { return static_cast<int>(here[i] >> shift & 0xFF); };
          block[i] = {part(0), part(8), part(16)};
          alpha[i] = part(24);
        }
        colors = WriteColors(block);
        if (!opaque) alphas = WriteAlphas(alpha);
        before = here;
      }
      // The alpha half comes before the colours in each block.
      if (!opaque) Append(blocks, alphas);
      Append(blocks, colors);
    }
  return blocks;
}

}  // namespace pack
