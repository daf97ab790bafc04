// The words of one line of a script, taken one after the other.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine::play {

std::optional<double> NumberIn(const std::string& word);  // nothing unless the whole word is a number

class Line {
 public:
  // Words are separated by spaces or enclosed in quotes; # begins a comment.
  explicit Line(std::string_view text);

  bool Empty() const { return next_ == words_.size(); }
  // Returns the next word. When there is none, throws a Failure that says what is missing.
  std::string Word(std::string_view what);
  float Number(std::string_view what);
  int Count(std::string_view what);
  bool NextIsNumber() const;
  bool Take(std::string_view word);  // the next word, if it is this one
  std::size_t Mark() const { return next_; }
  void Return(std::size_t mark) { next_ = mark; }

 private:
  std::vector<std::string> words_;
  std::size_t next_ = 0;
};

}  // namespace engine::play
