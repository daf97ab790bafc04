#include "engine/platform/machine.h"

#include <GLES3/gl3.h>
#include <SDL.h>
#include <ifaddrs.h>
#include <net/if.h>
#include <sys/utsname.h>

#include <fstream>

namespace engine::machine {
namespace {

std::string SystemName(const utsname& kernel) {
  constexpr std::string_view kKey = "PRETTY_NAME=";
  std::ifstream release("/etc/os-release");
  for (std::string line; std::getline(release, line);) {
    if (!line.starts_with(kKey)) continue;
    line.erase(0, kKey.size());
    std::erase(line, '"');
    return line;
  }
  return std::string(kernel.sysname) + " " + kernel.release;
}

std::string GraphicsName() {
  const GLubyte* name = SDL_GL_GetCurrentContext() ? glGetString(GL_RENDERER) : nullptr;
  return name ? reinterpret_cast<const char*>(name) : "";  // null also from a context that was lost
}

int GraphicsMemory() {
  constexpr unsigned kDedicatedKilobytes = 0x9047;  // GL_GPU_MEMORY_INFO_DEDICATED_VIDMEM_NVX
  if (!SDL_GL_GetCurrentContext() || !SDL_GL_ExtensionSupported("GL_NVX_gpu_memory_info")) return 0;
  int kilobytes = 0;
  glGetIntegerv(kDedicatedKilobytes, &kilobytes);
  return kilobytes / 1024;
}

}  // namespace

const Facts& Get() {
  static const Facts facts = [] {
    utsname kernel{};
    uname(&kernel);
    return Facts{kernel.nodename,   SystemName(kernel), GraphicsName(),
                 SDL_GetCPUCount(), SDL_GetSystemRAM(), GraphicsMemory()};
  }();
  return facts;
}

float Battery() {
  int percent = -1;
  SDL_GetPowerInfo(nullptr, &percent);
  return percent < 0 ? 1 : static_cast<float>(percent) / 100;
}

Network Reachability() {
  ifaddrs* all = nullptr;
  if (getifaddrs(&all) != 0) return Network::None;
  Network best = Network::None;
  for (const ifaddrs* i = all; i; i = i->ifa_next) {
    const bool connected = i->ifa_addr && (i->ifa_flags & IFF_RUNNING) && !(i->ifa_flags & IFF_LOOPBACK) &&
                           (i->ifa_addr->sa_family == AF_INET || i->ifa_addr->sa_family == AF_INET6);
    if (!connected) continue;
    const std::string_view name = i->ifa_name;
    const bool mobile = name.starts_with("ww") || name.starts_with("ppp");
    best = std::max(best, mobile ? Network::Mobile : Network::Local);
  }
  freeifaddrs(all);
  return best;
}

}  // namespace engine::machine
