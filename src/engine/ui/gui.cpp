#include "engine/ui/gui.h"

#include <imgui.h>
#include <imgui_internal.h>
#include <imgui_stdlib.h>

#include "engine/core/world.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/draw_list.h"
#include "engine/graphics/screen.h"
#include "engine/input/input.h"
#include "engine/ui/font.h"

namespace engine::gui {
namespace {

constexpr float kFontSize = 28, kFullWidth = 1920;  // font size in pixels, and the screen width it is for
constexpr float kCameraDistance = 1;

std::shared_ptr<Texture> letters;
Ref<Camera> camera;  // draws the panels
std::uint64_t frame = 0;
bool isWriting = false;

// The letters that panels have used so far. Only these are drawn: all of a font, tens of thousands, would
// take half a second.
ImFontGlyphRangesBuilder used;
bool isNewUsed = false;

void Begin();  // any function may be the first of a frame: scripts also use them without a window

// Records the letters of a text and returns the text. New letters are visible from the next frame.
const char* Use(const std::string& text) {
  Begin();
  const char* const end = text.data() + text.size();
  for (const char* at = text.data(); at < end;) {
    unsigned letter = 0;
    at += std::max(ImTextCharFromUtf8(&letter, at, end), 1);
    if (letter > IM_UNICODE_CODEPOINT_MAX || used.GetBit(letter)) continue;
    used.SetBit(letter);
    isNewUsed = true;
  }
  return text.c_str();
}

// Draws the recorded letters in the default font, as soon as there is one.
void LoadLetters() {
  static std::shared_ptr<Font> loaded;
  const auto& font = Font::Default();
  if (letters && loaded == font && !isNewUsed) return;
  loaded = font;
  isNewUsed = false;
  ImFontAtlas& atlas = *ImGui::GetIO().Fonts;
  atlas.Clear();
  ImVector<ImWchar> ranges;  // has to live until the atlas is built
  if (font) {
    used.AddRanges(atlas.GetGlyphRangesDefault());
    used.BuildRanges(&ranges);
    ImFontConfig config;
    config.FontNo = font->face();
    config.FontDataOwnedByAtlas = false;
    const std::string& bytes = font->bytes();
    atlas.AddFontFromMemoryTTF(const_cast<char*>(bytes.data()), static_cast<int>(bytes.size()), kFontSize,
                               &config, ranges.Data);
  }
  unsigned char* pixels = nullptr;
  int width = 0, height = 0;
  atlas.GetTexDataAsAlpha8(&pixels, &width, &height);
  std::vector<std::uint32_t> white(std::size_t(width) * height);
  for (std::size_t i = 0; i < white.size(); ++i) white[i] = pixels[i] * 0x01010101u;
  letters = std::make_shared<Texture>(width, height, std::move(white));
  atlas.ClearTexData();
}

// True when there were panels in this frame or the last.
bool WasWritten() { return camera && frame + 1 >= World::Get().FrameCount(); }

void Draw(DrawList& list) {
  const ImDrawData* data = WasWritten() ? ImGui::GetDrawData() : nullptr;
  if (!data) return;
  const float top = ScreenSize().y;
  for (int i = 0; i < data->CmdListsCount; ++i) {
    const ImDrawList& from = *data->CmdLists[i];
    std::vector<Vertex> vertices;
    for (const ImDrawVert& v : from.VtxBuffer)
      vertices.push_back({{v.pos.x, top - v.pos.y}, {v.uv.x, v.uv.y}, v.col});
    for (const ImDrawCmd& part : from.CmdBuffer) {
      const ImVec4& edge = part.ClipRect;  // left, top, right, bottom
      const DrawClip clip{{edge.x, top - edge.w, edge.z - edge.x, edge.w - edge.y}, {}};
      list.Add({}, letters, nullptr, vertices, {from.IdxBuffer.Data + part.IdxOffset, part.ElemCount}, &clip);
    }
  }
}

void PlaceCamera() {
  if (!camera) {
    Object* eye = NewObject("developer panels");
    eye->KeepAcrossScenes();
    camera = eye->Add<Camera>();
    camera->depth = 1000;
    camera->clears = false;
    camera->layers = 0;
    camera->beforeDraw = Draw;
  }
  const Vec2 half = ScreenSize() / 2;
  camera->size = half.y;
  camera->object().SetPosition(Vec3(half, -kCameraDistance));
}

// Passes the input to ImGui. The first finger is its mouse.
void TakeInput() {
  ImGuiIO& io = ImGui::GetIO();
  const auto touches = input::Touches();
  const input::Pointer& hand = touches.empty() ? input::Pointers().front() : touches.front();
  const Vec2 screen = ScreenSize(), mouse = hand.position;
  io.DisplaySize = {screen.x, screen.y};
  io.DeltaTime = std::max(World::Get().RealFrameTime(), 0.001f);
  io.MousePos = {mouse.x, screen.y - mouse.y};
  io.MouseDown[0] = hand.held || hand.pressed;
  io.FontGlobalScale = screen.x / kFullWidth;
  io.MouseWheel = input::Wheel();
  io.AddInputCharactersUTF8(input::TypedText().c_str());
  constexpr std::pair<int, const char*> kKeys[] = {{ImGuiKey_Backspace, "Backspace"},
                                                   {ImGuiKey_Delete, "Delete"},
                                                   {ImGuiKey_Enter, "Return"},
                                                   {ImGuiKey_LeftArrow, "Left"},
                                                   {ImGuiKey_RightArrow, "Right"}};
  for (const auto& [key, name] : kKeys) {
#if IMGUI_VERSION_NUM < 18700  // in Debian 12
    io.KeyMap[key] = key;
    io.KeysDown[key] = input::KeyHeld(name);
#else
    io.AddKeyEvent(ImGuiKey(key), input::KeyHeld(name));
#endif
  }
}

// Prepares a frame's panels; only its first call in a frame has an effect.
void Begin() {
  if (std::exchange(isWriting, true)) return;
  if (!ImGui::GetCurrentContext()) {
    ImGui::CreateContext();
    ImGui::GetIO().IniFilename = nullptr;
    static const Token atBegin = World::Get().Join(Phase::Input, [] { input::SetTyping(HasKeyboard()); });
    static const Token atEnd = World::Get().Join(Phase::Gui, [] {
      if (std::exchange(isWriting, false)) ImGui::Render();
    });
  }
  frame = World::Get().FrameCount();
  LoadLetters();
  PlaceCamera();
  TakeInput();
  ImGui::NewFrame();
}

}  // namespace

Window::Window(const std::string& title, Vec2 position, Vec2 size) {
  Begin();
  ImGui::SetNextWindowPos({position.x, position.y}, ImGuiCond_Appearing);
  ImGui::SetNextWindowSize({size.x, size.y}, ImGuiCond_FirstUseEver);
  ImGui::Begin(Use(title));
}
Window::~Window() { ImGui::End(); }

List::List(const std::string& name, float height) {
  Begin();
  ImGui::BeginChild(name.c_str(), {0, height}, true);
}
List::~List() { ImGui::EndChild(); }

void Text(const std::string& text, const Color& color) {
  const char* const words = Use(text);
  ImGui::PushStyleColor(ImGuiCol_Text, {color.r, color.g, color.b, color.a});
  ImGui::TextWrapped("%s", words);
  ImGui::PopStyleColor();
}
bool Button(const std::string& text) { return ImGui::Button(Use(text)); }
bool Toggle(const std::string& text, bool& value) { return ImGui::Checkbox(Use(text), &value); }
bool Input(const std::string& name, std::string& text) {
  Use(text);
  return ImGui::InputText(Use(name), &text);
}
bool Command(const std::string& name, std::string& line) {
  Use(line);
  const bool entered = ImGui::InputText(Use(name), &line, ImGuiInputTextFlags_EnterReturnsTrue);
  if (entered || !ImGui::IsAnyItemActive()) ImGui::SetKeyboardFocusHere(-1);
  return entered;
}
bool Slide(const std::string& name, float& value, float low, float high) {
  return ImGui::SliderFloat(Use(name), &value, low, high);
}
void SameLine() { ImGui::SameLine(); }

bool HasKeyboard() { return WasWritten() && ImGui::GetIO().WantTextInput; }
bool Covers(Vec2 pixel) {
  if (!WasWritten()) return false;
  const ImVec2 place{pixel.x, ScreenSize().y - pixel.y};
  return std::ranges::any_of(ImGui::GetCurrentContext()->Windows, [&](const ImGuiWindow* window) {
    return window->Active && !window->Hidden && window->Rect().Contains(place);
  });
}

}  // namespace engine::gui
