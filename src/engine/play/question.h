// What a script can ask about the running game.
#pragma once

#include <string>
#include <vector>

#include "engine/core/event.h"
#include "engine/play/line.h"

namespace engine {
class Object;
}

namespace engine::play {

struct Answer {
  bool yes = false;
  std::string seen;  // what was found instead, for the message of a Failure
};

class Questions {
 public:
  static const char* const kUsage;

  Questions();
  ~Questions() { listening_.Remove(); }
  // Reads a question from the line and answers it for this moment.
  Answer Ask(Line& line) const;

 private:
  Answer AskLog(Line& line) const;
  Answer AskErrors() const;
  Token listening_;
  std::vector<std::string> log_, errors_;
};

// The first object with that path; active objects come first. The path may begin at any object of the scene.
Object* FindObject(const std::string& path);

}  // namespace engine::play
