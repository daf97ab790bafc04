// The sample story, letter by letter.
#pragma once

#include "data/text/word_box.h"

namespace demo {

using namespace engine;

// Writes a text into the text box of its object, and again in every other language.
class Storyteller : public Component {
 public:
  std::uint32_t key = 0;
  RECORD(Storyteller, key)

  void OnStart() override;
  void OnDestroy() override { listening_.Remove(); }

 private:
  void Tell();
  Token listening_;
};

}  // namespace demo
