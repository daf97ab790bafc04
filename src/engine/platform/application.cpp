#include "engine/platform/application.h"

#include <GLES3/gl3.h>
#include <SDL.h>

#include <csignal>
#include <thread>

#include "engine/assets/assets.h"
#include "engine/audio/audio_source.h"
#include "engine/core/run.h"
#include "engine/core/world.h"
#include "engine/graphics/screen.h"
#include "engine/graphics/texture.h"
#include "engine/input/devices.h"
#include "engine/platform/frame_clock.h"
#include "engine/platform/machine.h"
#include "engine/ui/controls.h"
#include "engine/ui/gui.h"

namespace engine::application {
namespace {

struct State {
  SDL_Window* window = nullptr;
  SDL_threadID thread = 0;  // the main thread
  SDL_GLContext drawing = nullptr;
  bool visible = false;  // the player sees the window
  bool fullScreen = false;
  bool runInBackground = true;
  bool inBackground = false, hasFocus = true;
  bool paused = false;
  int frameRate = 60;
  bool displayPaces = false;  // frames wait for the display
  SDL_Cursor* cursor = nullptr;
  bool cursorVisible = true;
};
State s;
const PerRun perRun(s.fullScreen);

// --- Window

void FitScreen() {
  int width = 0, height = 0;
  SDL_GL_GetDrawableSize(s.window, &width, &height);
  SetScreenSize(width, height);
}

// Frames wait for the display; otherwise, it would show the upper part of one above the lower part of another. When it
// is faster than the game, the clock sets the pace.
void ChoosePace() {
  SDL_DisplayMode mode{};
  if (!s.visible || SDL_GetCurrentDisplayMode(SDL_GetWindowDisplayIndex(s.window), &mode) != 0) return;
  constexpr int kToleranceHertz = 2;
  const bool slow = mode.refresh_rate <= s.frameRate + kToleranceHertz;
  s.displayPaces = SDL_GL_SetSwapInterval(1) == 0 && slow;
}

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;

Surface SurfaceOf(const Texture& picture) {
  const int width = picture.width(), height = picture.height();
  Surface surface(SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, SDL_PIXELFORMAT_RGBA32),
                  SDL_FreeSurface);
  const std::vector<std::uint32_t> pixels = picture.PixelsForFile();
  auto* row = static_cast<std::uint32_t*>(surface->pixels);  // from the top down
  for (int y = height - 1; y >= 0; --y, row += width)
    std::copy_n(pixels.begin() + static_cast<std::ptrdiff_t>(y) * width, width, row);
  return surface;
}

int HearBackground(void*, SDL_Event* event);

// Returns false when there is no display.
bool FindDisplay(const Options& options) {
  SetScreenSize(options.width, options.height);
  SDL_SetHint(SDL_HINT_APP_NAME, options.title.c_str());  // for the desktop: who keeps the display on
  SDL_setenv("SDL_VIDEO_X11_WMCLASS", options.windowClass.c_str(), false);  // for Wayland, too
  SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");  // UseFingerAsMouse does it; SDL 2 would lose some taps
  SDL_SetHint(SDL_HINT_ORIENTATIONS, "LandscapeLeft LandscapeRight");
  SDL_SetHint(SDL_HINT_ANDROID_TRAP_BACK_BUTTON, "1");  // it is a key; otherwise it would end the game
  if (!options.window)
    // No events are read: Ctrl+C has to end the program itself.
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
  if (SDL_VideoInit(options.window ? nullptr : "offscreen") != 0) {
    Log("Nothing is drawn: " + std::string(SDL_GetError()));
    return false;
  }
  // SDL falls back to this driver when there is no display.
  const bool unseen = SDL_GetCurrentVideoDriver() == std::string_view("offscreen");
  return !options.window || !unseen || std::getenv("SDL_VIDEODRIVER");
}

// Returns false and logs the reason when nothing can be drawn.
bool OpenWindow(const Options& options) {
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
  SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);  // the window only receives finished pictures
  const std::uint32_t mode = s.fullScreen ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0;
  s.window = SDL_CreateWindow(options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                              options.width, options.height,
                              SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI | mode);
  s.drawing = s.window ? SDL_GL_CreateContext(s.window) : nullptr;
  if (!s.drawing) {
    LogError("Nothing is drawn: " + std::string(SDL_GetError()));
    return false;
  }
  if (!StartDrawing()) return false;
  s.visible = options.window;
  if (s.visible) {
    if (const auto icon = options.icon.empty() ? nullptr : assets::Load<Texture>(options.icon))
      SDL_SetWindowIcon(s.window, SurfaceOf(*icon).get());
    FitScreen();
    glClear(GL_COLOR_BUFFER_BIT);  // black until the first frame; otherwise, the desktop would show through
    SDL_GL_SwapWindow(s.window);
    ChoosePace();
    const machine::Facts& here = machine::Get();  // players send the log
    Log(here.system + ", " + here.graphics + ", " + SDL_GetCurrentVideoDriver() + " " +
        std::to_string(int(ScreenSize().x)) + "x" + std::to_string(int(ScreenSize().y)));
    SDL_InitSubSystem(SDL_INIT_GAMECONTROLLER);
    input::ReadKeyboard();
    s.thread = SDL_ThreadID();
    SDL_AddEventWatch(HearBackground, nullptr);
  }
  return true;
}

void CloseWindow() {
  SDL_DelEventWatch(HearBackground, nullptr);
  SetCursor(nullptr);
  StopDrawing();
  if (s.visible) {  // Mesa 25 crashes when plays, which run with GALLIUM_NOOP, delete theirs
    SDL_GL_DeleteContext(s.drawing);
    SDL_DestroyWindow(s.window);
  }
  s = State();  // the rest stays: leak checkers complain about drawing libraries that are unloaded
}

// --- Events

void UpdatePause() {
  const bool paused = s.inBackground || (!s.hasFocus && !s.runInBackground);
  if (std::exchange(s.paused, paused) == paused) return;
  audio::Pause(paused);
  World::Get().Pause(paused);
}

void SetInBackground(bool inBackground) {
  s.inBackground = inBackground;
  UpdatePause();
}

// The system doesn't report what is released while another program has the focus.
void SetFocus(bool hasFocus) {
  if (!hasFocus) input::CancelAll();
  s.hasFocus = hasFocus;
  UpdatePause();
}

void Handle(const SDL_Event& event) {
  switch (event.type) {
    case SDL_QUIT:
      return World::Get().Quit();
    case SDL_APP_WILLENTERBACKGROUND:
      input::CancelAll();
      return SetInBackground(true);
    case SDL_APP_DIDENTERFOREGROUND:
      return SetInBackground(false);
    case SDL_RENDER_DEVICE_RESET:  // a phone has replaced the drawing context by a new one
      s.drawing = SDL_GL_GetCurrentContext();
      StartDrawing();
      return ChoosePace();
    case SDL_WINDOWEVENT:
      ChoosePace();  // the window may be on another display, or seen again
      // In full screen, the mouse stays on the game's display: beside it, a shot would be a click in another program.
      // With one display it is not held, because some screen locks and password prompts fail while it is.
      SDL_SetWindowMouseGrab(s.window, SDL_bool(s.fullScreen && SDL_GetNumVideoDisplays() > 1));
      if (event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) FitScreen();
      if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) SetFocus(false);
      if (event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED) SetFocus(true);
      return;
    default:
      return input::Translate(event);
  }
}

// A phone may suspend or end the program as soon as it has announced the background, before the event is read.
int HearBackground(void*, SDL_Event* event) {
  if (event->type == SDL_APP_WILLENTERBACKGROUND && SDL_ThreadID() == s.thread) SetInBackground(true);
  return 0;
}

// Returns when all events are handled; in the background, when the game has come back or quits.
void HandleEvents() {
  if (!s.visible) return;
  SDL_Event event;
  const auto next = [&] {
    return s.paused && !World::Get().quitting() ? SDL_WaitEvent(&event) : SDL_PollEvent(&event);
  };
  while (next()) Handle(event);
}

// While texts can be written, an input method, as for Chinese, keeps all letters: the hero would not walk.
void LetWrite(bool write) {
  if (write == SDL_IsTextInputActive()) return;
  write ? SDL_StartTextInput() : SDL_StopTextInput();
}

}  // namespace

void Start(const Options& options) {
  if (FindDisplay(options)) OpenWindow(options);
  if (options.sound) audio::OpenDevice();
}

void Frame(double seconds) {
  HandleEvents();
  if (World::Get().quitting()) return;  // perhaps in the background, where nothing can be drawn
  const bool minimized = s.visible && (SDL_GetWindowFlags(s.window) & SDL_WINDOW_MINIMIZED);
  if (s.visible) DrawWhenRead(minimized);
  World::Get().Step(seconds);
  if (!s.visible || minimized) return;
  LetWrite(gui::HasKeyboard() || TextInput::AnyHasKeyboard());
  FillWindow();
  SDL_GL_SwapWindow(s.window);
}

void Stop() {
  ResetAll();
  CloseWindow();
}

int Run(const Options& options, const std::function<void()>& boot) {
  boot();
  const bool display = FindDisplay(options);
  if (!display || !OpenWindow(options)) {
    Stop();
    SDL_Quit();  // removes a window in which nothing can be drawn
    ShowMessage(display ? "无法显示游戏：显示设备需要支持 OpenGL ES 3。更新显卡驱动也许有用。\n"
                          "The game cannot be shown: it needs a display with OpenGL ES 3. "
                          "A newer graphics driver may help."
                        : "无法显示游戏：没有显示设备。项目的 README 说明了怎样看到它的画面。\n"
                          "The game cannot be shown: there is no display. "
                          "The project's README says how to see pictures of it.",
                options.title);
    return EXIT_FAILURE;
  }
  if (options.sound) audio::OpenDevice();
  for (FrameClock clock(FrameClock::Clock::now()); !World::Get().quitting();) {
    const double seconds = clock.Next(FrameClock::Clock::now(), s.frameRate, s.displayPaces);
    std::this_thread::sleep_until(clock.due());
    Frame(seconds);
  }
  Stop();
  return EXIT_SUCCESS;
}

std::string SystemLanguage() {
  const std::unique_ptr<SDL_Locale, decltype(&SDL_free)> locales(SDL_GetPreferredLocales(), SDL_free);
  return locales && locales->language ? locales->language : "";
}

void ShowMessage(const std::string& text, const std::string& title) {
  std::fprintf(stderr, "%s\n", text.c_str());
  SDL_SetWindowMouseGrab(s.window, SDL_FALSE);  // otherwise, the box would get no clicks
  // No events are read meanwhile: Ctrl+C has to end the program itself.
  const auto before = std::signal(SIGINT, SIG_DFL);
  const char* shown = title.empty() ? SDL_GetWindowTitle(s.window) : title.c_str();
  SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_INFORMATION, shown, text.c_str(), s.window);
  std::signal(SIGINT, before);
}

void SetFrameRate(int framesPerSecond) {
  s.frameRate = std::clamp(framesPerSecond, 1, 500);
  ChoosePace();
}

void SetRunInBackground(bool on) { s.runInBackground = on; }
void SetScreenSleep(bool allowed) { allowed ? SDL_EnableScreenSaver() : SDL_DisableScreenSaver(); }

// --- Screen

bool FullScreen() { return s.fullScreen; }

static SDL_Rect Place() {
  SDL_Rect place{};
  SDL_GetWindowPosition(s.window, &place.x, &place.y);
  SDL_GetWindowSize(s.window, &place.w, &place.h);
  return place;
}

void SetFullScreen(bool on) {
  s.fullScreen = on;
  if (!s.visible) return;
  const SDL_Rect before = Place();
  SDL_SetWindowFullscreen(s.window, on ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
  const SDL_Rect now = Place();
  // The window may have returned to a display that is unplugged. The one that showed the full screen is still there.
  if (!on && !SDL_HasIntersection(&before, &now))
    SDL_SetWindowPosition(s.window, before.x + (before.w - now.w) / 2, before.y + (before.h - now.h) / 2);
}

void SetResolution(Resolution resolution) {
  s.fullScreen = true;
  if (!s.visible) return SetScreenSize(resolution.width, resolution.height);
  SDL_DisplayMode wanted{};
  wanted.w = resolution.width;
  wanted.h = resolution.height;
  SDL_DisplayMode closest;
  if (SDL_GetClosestDisplayMode(SDL_GetWindowDisplayIndex(s.window), &wanted, &closest))
    SDL_SetWindowDisplayMode(s.window, &closest);
  SDL_SetWindowFullscreen(s.window, SDL_WINDOW_FULLSCREEN);
}

// --- Mouse cursor

void SetCursor(const Texture* picture) {
  if (!s.visible) return;
  SDL_Cursor* cursor = picture ? SDL_CreateColorCursor(SurfaceOf(*picture).get(), 0, 0) : nullptr;
  SDL_SetCursor(cursor ? cursor : SDL_GetDefaultCursor());
  if (s.cursor) SDL_FreeCursor(s.cursor);
  s.cursor = cursor;
}

void SetCursorVisible(bool visible) {
  s.cursorVisible = visible;
  if (s.visible) SDL_ShowCursor(visible ? SDL_ENABLE : SDL_DISABLE);
}

bool CursorVisible() { return s.cursorVisible; }

}  // namespace engine::application
