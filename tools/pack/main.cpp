/*
 * The command line of the packer: it either packs a folder of sources or prints one record file.
 * It returns 0 on success, 1 if the work fails and 2 if the arguments do not fit. Exceptions from
 * both tasks end in main, which prints their message.
 */
#include <cstdio>
#include <cstring>

#include "data/record.h"
#include "engine/assets/assets.h"
#include "engine/core/log.h"
#include "pack/packer.h"

namespace {

int Show(const char* file) {
  std::string bytes;
  if (!engine::ReadFile(file, bytes)) throw std::runtime_error(std::string(file) + " cannot be read");
  engine::Log(data::ShowRecord(bytes));
  return 0;
}

}  // namespace

int main(int count, char** arguments) {
  try {
    if (count == 3 && std::strcmp(arguments[1], "--show") == 0) return Show(arguments[2]);
    // With --phone the two paths stand one place further on, so they are counted from the end.
    // Without it, a first argument that starts with a dash is taken for an unknown option and
    // leads to the usage text.
    const bool forPhones = count == 4 && std::strcmp(arguments[1], "--phone") == 0;
    if (forPhones || (count == 3 && arguments[1][0] != '-'))
      return pack::Pack(arguments[count - 2], arguments[count - 1], forPhones) ? 0 : 1;
  } catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
  }
  std::puts(
      "usage: pack [--phone] CONTENT DATA   makes the game's data from its sources; for phones, the\n"
      "                                     game has touch controls, and pictures take a quarter of the memory\n"
      "       pack --show FILE              prints a record file as text");
  return 2;
}
