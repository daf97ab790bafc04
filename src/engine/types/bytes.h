// Bytes of a file, or of the memory. Each part is read when somebody asks for it.
#pragma once

#include <functional>
#include <stdexcept>
#include <string>
#include <string_view>

namespace engine {

class Bytes {
 public:
  // Copies so many from there on. Tells how many there were: a file may have become shorter meanwhile.
  using Reader = std::function<std::size_t(std::size_t from, char* to, std::size_t count)>;

  Bytes() = default;
  Bytes(std::size_t size, Reader read) : size_(size), read_(std::move(read)) {}
  explicit Bytes(std::string_view text)  // which stays where it is
      : Bytes(text.size(),
              [text](std::size_t from, char* to, std::size_t count) { return text.copy(to, count, from); }) {}

  std::size_t size() const { return size_; }
  std::size_t Read(std::size_t from, char* to, std::size_t count) const { return read_(from, to, count); }
  Bytes Part(std::size_t start, std::size_t size) const {
    return {size, [read = read_, start](std::size_t from, char* to, std::size_t count) {
              return read(start + from, to, count);
            }};
  }

  // All of them, in memory from then on.
  operator std::string_view() const {  // NOLINT
    if (all_.size() == size_) return all_;
    std::string all(size_, '\0');
    if (Read(0, all.data(), size_) < size_) throw std::runtime_error("it ends too early");
    return all_ = std::move(all);
  }

 private:
  std::size_t size_ = 0;
  Reader read_;
  mutable std::string all_;
};

}  // namespace engine
