#include "engine/play/line.h"

#include <charconv>

#include "engine/play/play.h"

namespace engine::play {

std::optional<double> NumberIn(const std::string& word) {
  double number = 0;
  const auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), number);
  if (error != std::errc() || end != word.data() + word.size()) return std::nullopt;
  return number;
}

Line::Line(std::string_view text) {
  for (std::size_t i = 0; i < text.size() && text[i] != '#';) {
    if (text[i] == ' ' || text[i] == '\t' || text[i] == '\r') {
      ++i;
      continue;
    }
    const bool quoted = text[i] == '"';
    const std::size_t begin = quoted ? i + 1 : i;
    const std::size_t end = std::min(text.find_first_of(quoted ? "\"" : " \t\r", begin), text.size());
    if (quoted && end == text.size()) throw Failure("a quote is not closed");
    words_.emplace_back(text.substr(begin, end - begin));
    i = end + quoted;
  }
}

std::string Line::Word(std::string_view what) {
  if (Empty()) throw Failure(std::string(what) + " is missing");
  return words_[next_++];
}

float Line::Number(std::string_view what) {
  const std::string word = Word(what);
  if (const auto number = NumberIn(word)) return static_cast<float>(*number);
  throw Failure(std::string(what) + " must be a number, not \"" + word + "\"");
}

int Line::Count(std::string_view what) { return static_cast<int>(Number(what)); }

bool Line::NextIsNumber() const { return !Empty() && NumberIn(words_[next_]); }

bool Line::Take(std::string_view word) {
  if (Empty() || words_[next_] != word) return false;
  ++next_;
  return true;
}

}  // namespace engine::play
