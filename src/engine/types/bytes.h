// The bytes of a file or of a memory block. Each part is read only when it is needed.
#pragma once

#include <functional>
#include <stdexcept>
#include <string>
#include <string_view>

namespace engine {

class Bytes {
 public:
  // Copies `count` bytes, beginning at `from`, and returns how many there were: the file may have become
  // shorter.
  using Reader = std::function<std::size_t(std::size_t from, char* to, std::size_t count)>;

  Bytes() = default;
  Bytes(std::size_t size, Reader read) : size_(size), read_(std::move(read)) {}
  explicit Bytes(std::string_view text)  // not copied: the text must outlive this object
      : Bytes(text.size(),
              [text](std::size_t from, char* to, std::size_t count) { return text.copy(to, count, from); }) {}

  std::size_t size() const { return size_; }
  std::size_t Read(std::size_t from, char* to, std::size_t count) const { return read_(from, to, count); }
  Bytes Part(std::size_t start, std::size_t size) const {
    return {size, [read = read_, start](std::size_t from, char* to, std::size_t count) {
              return read(start + from, to, count);
            }};
  }

  // Returns all bytes. The first call reads them into memory and keeps them there.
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
