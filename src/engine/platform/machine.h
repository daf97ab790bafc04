// Facts about the player's machine.
#pragma once

#include <string>

namespace engine::machine {

struct Facts {
  std::string name;      // the player's name for it
  std::string system;    // "Debian GNU/Linux 12 (bookworm)"
  std::string graphics;  // the renderer; empty when nothing is drawn
  int processors = 1;
  int memory = 0;          // megabytes
  int graphicsMemory = 0;  // the card's own; 0 when there is none or it is unknown
};
const Facts& Get();

float Battery();  // 0..1; 1 without a battery

enum class Network { None = 0, Mobile = 1, Local = 2 };
Network Reachability();  // what kind of network there is, not whether a server answers

}  // namespace engine::machine
