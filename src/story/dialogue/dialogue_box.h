// A text over a character's head, written letter by letter. It rises a little and follows the character sideways.
#pragma once

#include "data/text/word_box.h"

namespace QV {

class DialogueBox : public WordBox {
 public:
  float startTime = 0.9f;  // seconds of rising
  RECORD(DialogueBox, startTime)

  using WordBox::Show;
  void Show(int character, const std::string& text, float waitTime);  // nothing while he is not here
  void SideUp();                                                      // rises once more
  Routine MoveWithSpd(Vec2 speed);  // x: how fast it rises; y: how fast its time passes

  void OnUpdate() override;

 protected:
  void LoadWords(const std::string& str) override;

 private:
  int characterId = 0;
  bool init = false;
  Ref<Object> characterTransform;  // the character's head
  float now = 0;
};

}  // namespace QV
