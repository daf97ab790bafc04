// A row of a data table, filled in place.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>

template <class T>
std::shared_ptr<T> Row(
    std::uint32_t id, std::function<void(T&)> fill = [](T&) {}) {
  auto row = std::make_shared<T>();
  row->id = id;
  fill(*row);
  return row;
}
