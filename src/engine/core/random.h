// The game's only source of random numbers. With the same seed, a run repeats itself.
#pragma once

#include <algorithm>
#include <cstdint>
#include <functional>

namespace engine {

void SeedRandom(std::uint64_t seed);
int Random(int from, int below);       // from <= result < below; from when the range is empty
float Random(float from, float upTo);  // both ends included

// Returns a random item of the list, which must not be empty.
template <class List>
auto& RandomItem(const List& list) {
  return list[Random(0, static_cast<int>(list.size()))];
}

// Returns an iterator to a random row, each as likely as its weight says; the end when all weights are 0.
template <class Rows, class Weight>
auto RandomByWeight(const Rows& rows, Weight weight) {
  int sum = 0;
  for (const auto& row : rows) sum += std::invoke(weight, row);
  int left = Random(0, sum);
  return std::ranges::find_if(rows, [&](const auto& row) { return (left -= std::invoke(weight, row)) < 0; });
}

}  // namespace engine
