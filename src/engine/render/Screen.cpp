/*
 * Opens a window through SDL, or keeps a drawing context without one through EGL, and turns what
 * the person and the system do into events. OpenWindow adds Poll to the frame loop; Poll lets each
 * waiting message change quit flag, focus, size or density, then passes it through MessageReader
 * to Received. StartDrawing makes one of the two contexts current, and Present shows the picture
 * and paces the frames. Size, margins and density are plain fields that work without a window.
 */
#include "engine/render/Screen.h"

#include <SDL2/SDL.h>
#include <dlfcn.h>
#include <epoxy/egl.h>

#include <array>
#include <cstdint>
#include <cstdlib>
#include <cstring>
#include <optional>
#include <utility>

#include "engine/core/Error.h"
#include "engine/core/ProcessWide.h"
#include "engine/loop/Clock.h"
#include "engine/loop/FrameLoop.h"
#include "engine/render/Gl.h"

namespace orlax {

namespace {

ProcessWide<Screen> s_screen;

/// The drawing context of a process without a window. Made once, and kept: making one takes long.
struct ContextWithoutWindow {
  // Each step needs the one before it, and a failure leaves context at EGL_NO_CONTEXT, so the
  // check at the end covers them all. When it throws, the static in UseContextWithoutWindow counts
  // as not made, and the next call tries again.
  ContextWithoutWindow() {
    if (epoxy_has_egl() && epoxy_has_egl_extension(EGL_NO_DISPLAY, "EGL_MESA_platform_surfaceless")) {
      display = eglGetPlatformDisplayEXT(EGL_PLATFORM_SURFACELESS_MESA, EGL_DEFAULT_DISPLAY, nullptr);
    }
    // EGL_SURFACE_TYPE has to be named: its default asks for configurations that can draw to
    // windows, which a display without surfaces need not have.
    const EGLint configAttributes[] = {EGL_SURFACE_TYPE, EGL_PBUFFER_BIT, EGL_RENDERABLE_TYPE, EGL_OPENGL_ES3_BIT,
                                       EGL_NONE};
    const EGLint contextAttributes[] = {EGL_CONTEXT_MAJOR_VERSION, 3, EGL_NONE};
    EGLConfig config = nullptr;
    EGLint count = 0;
    if (display != EGL_NO_DISPLAY && eglInitialize(display, nullptr, nullptr) && eglBindAPI(EGL_OPENGL_ES_API) &&
        eglChooseConfig(display, configAttributes, &config, 1, &count) && count > 0) {
      context = eglCreateContext(display, config, EGL_NO_CONTEXT, contextAttributes);
    }
    if (context == EGL_NO_CONTEXT) throw Error("there is no way to draw: no OpenGL ES 3.0 without a window");
  }
  ~ContextWithoutWindow() {
    eglMakeCurrent(display, EGL_NO_SURFACE, EGL_NO_SURFACE, EGL_NO_CONTEXT);
    eglDestroyContext(display, context);
  }
  ContextWithoutWindow(const ContextWithoutWindow&) = delete;
  ContextWithoutWindow& operator=(const ContextWithoutWindow&) = delete;

  EGLDisplay display = EGL_NO_DISPLAY;
  EGLContext context = EGL_NO_CONTEXT;
};

void UseContextWithoutWindow() {
  static const ContextWithoutWindow s_one;
  // No surface is bound, so there is no default framebuffer to draw into: pictures have to go to
  // framebuffer objects.
  eglMakeCurrent(s_one.display, EGL_NO_SURFACE, EGL_NO_SURFACE, s_one.context);
  gl::SetContext(1);
}

Key KeyOf(SDL_Keycode p_code) {
  switch (p_code) {
    // These codes are equal in SDL and in Key (8, 9, 27, 32 and 127), so a cast is enough;
    // changing one in Key breaks that.
    case SDLK_BACKSPACE:
    case SDLK_TAB:
    case SDLK_ESCAPE:
    case SDLK_SPACE:
    case SDLK_DELETE:
      return static_cast<Key>(p_code);
    case SDLK_AC_BACK:
      return Key::Escape;
    case SDLK_RETURN:
    case SDLK_KP_ENTER:
      return Key::Enter;
    case SDLK_LEFT:
      return Key::Left;
    case SDLK_RIGHT:
      return Key::Right;
    case SDLK_UP:
      return Key::Up;
    case SDLK_DOWN:
      return Key::Down;
    case SDLK_HOME:
      return Key::Home;
    case SDLK_END:
      return Key::End;
    case SDLK_PAGEUP:
      return Key::PageUp;
    case SDLK_PAGEDOWN:
      return Key::PageDown;
    case SDLK_LSHIFT:
    case SDLK_RSHIFT:
      return Key::Shift;
    case SDLK_LCTRL:
    case SDLK_RCTRL:
      return Key::Control;
    case SDLK_LALT:
    case SDLK_RALT:
      return Key::Alt;
    default:
      // SDL names letter keys by their small letters and Key by the capitals: 'y' is 121, and 121
      // - 97 + 65 = 89 is 'Y'. Other printable codes, such as digits, keep their value.
      if (p_code >= 'a' && p_code <= 'z') return static_cast<Key>(p_code - 'a' + 'A');
      return p_code > 32 && p_code < 127 ? static_cast<Key>(p_code) : Key::Unknown;
  }
}

/// Turns messages of the window library into what the application knows.
class MessageReader {
 public:
  using Kind = WindowEvent::Kind;

  MessageReader(SDL_Window* p_window, int p_width, int p_height)
      : _width(static_cast<float>(p_width)), _height(static_cast<float>(p_height)) {
    SDL_GetWindowSize(p_window, &_pointWidth, &_pointHeight);
  }

  /// None for what isn't done by a person.
  std::optional<WindowEvent> Read(const SDL_Event& p_message) const {
    switch (p_message.type) {
      case SDL_FINGERDOWN:
        return Finger(p_message.tfinger, Kind::FingerDown);
      case SDL_FINGERMOTION:
        return Finger(p_message.tfinger, Kind::FingerMoved);
      case SDL_FINGERUP:
        return Finger(p_message.tfinger, Kind::FingerUp);
      case SDL_MOUSEMOTION:
        return Mouse(p_message.motion.x, p_message.motion.y, Kind::MouseMoved);
      case SDL_MOUSEBUTTONDOWN:
        return Button(p_message.button, Kind::MouseDown);
      case SDL_MOUSEBUTTONUP:
        return Button(p_message.button, Kind::MouseUp);
      case SDL_MOUSEWHEEL:
        return Wheel(p_message.wheel);
      case SDL_KEYDOWN:
        return Press(p_message.key, Kind::KeyDown);
      case SDL_KEYUP:
        return Press(p_message.key, Kind::KeyUp);
      case SDL_TEXTINPUT:
        return Text(p_message.text.text, Kind::Text);
      case SDL_TEXTEDITING:
        return Text(p_message.edit.text, Kind::Composition);
      case SDL_WINDOWEVENT:
        if (p_message.window.event == SDL_WINDOWEVENT_LEAVE) return WindowEvent{.kind = Kind::MouseLeft};
        return std::nullopt;
      default:
        return std::nullopt;
    }
  }

 private:
  WindowEvent Finger(const SDL_TouchFingerEvent& p_finger, Kind p_kind) const {
    return {.kind = p_kind, .position = {p_finger.x * _width, (1 - p_finger.y) * _height}, .finger = p_finger.fingerId};
  }
  // Goes from window points to a share of the window to pixels, and turns the vertical axis round.
  // In a window of 800 x 600 points with 1600 x 1200 pixels, the mouse at (200, 150) is at 0.25
  // both ways and comes out at (400, 900).
  WindowEvent Mouse(int p_x, int p_y, Kind p_kind) const {
    const float across = static_cast<float>(p_x) / static_cast<float>(_pointWidth);
    const float down = static_cast<float>(p_y) / static_cast<float>(_pointHeight);
    return {.kind = p_kind, .position = {across * _width, _height - down * _height}};
  }
  WindowEvent Button(const SDL_MouseButtonEvent& p_button, Kind p_kind) const {
    WindowEvent event = Mouse(p_button.x, p_button.y, p_kind);
    event.button = p_button.button == SDL_BUTTON_RIGHT ? 1 : p_button.button == SDL_BUTTON_MIDDLE ? 2 : 0;
    return event;
  }
  WindowEvent Wheel(const SDL_MouseWheelEvent& p_wheel) const {
    int x = 0, y = 0;
    SDL_GetMouseState(&x, &y);
    WindowEvent event = Mouse(x, y, Kind::Wheel);
    event.wheel = {p_wheel.preciseX, p_wheel.preciseY};
    return event;
  }
  static WindowEvent Press(const SDL_KeyboardEvent& p_key, Kind p_kind) {
    return {.kind = p_kind,
            .key = KeyOf(p_key.keysym.sym),
            .repeated = p_key.repeat != 0,
            .shift = (p_key.keysym.mod & KMOD_SHIFT) != 0,
            .control = (p_key.keysym.mod & (KMOD_CTRL | KMOD_GUI)) != 0};
  }
  static WindowEvent Text(const char* p_text, Kind p_kind) { return {.kind = p_kind, .text = p_text}; }

  float _width, _height;                  // of the screen, in pixels
  int _pointWidth = 1, _pointHeight = 1;  // the same as the mouse counts
};

/// Of the monitor that a window is on, or what most have when it doesn't say.
float DensityBelow(SDL_Window* p_window) {
  float density = 0;
  const bool isKnown = SDL_GetDisplayDPI(SDL_GetWindowDisplayIndex(p_window), &density, nullptr, nullptr) == 0;
  return isKnown && density > 0 ? density : 96;
}

/// Shows three almost black pictures. A window with several buffers has an older one of them in hand then, and one
/// whose picture is copied to the display has the last.
bool HoldsWhatItShowed(SDL_Window* p_window) {
  constexpr int pictures = 3;
  // Picture i has the red value i of 255. After the third swap the pixel reads 3 when the buffer
  // still holds the last picture, and something else, such as 1 or 2, when another buffer came up.
  for (int i = 1; i <= pictures; ++i) {
    glClearColor(static_cast<float>(i) / 255, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);
    SDL_GL_SwapWindow(p_window);
  }
  std::array<std::uint8_t, 4> pixel{};
  glReadPixels(0, 0, 1, 1, GL_RGBA, GL_UNSIGNED_BYTE, pixel.data());
  glClearColor(0, 0, 0, 1);
  glClear(GL_COLOR_BUFFER_BIT);
  return pixel[0] == pictures;
}

}  // namespace

// Made after SDL_InitSubSystem has succeeded, so its destructor can give that back. It also cleans
// up when OpenWindow throws halfway, which is why context and window may be null. The context goes
// before the window it was made for.
struct Screen::Surface {
  SDL_Window* window = nullptr;
  SDL_GLContext context = nullptr;
  double shownAt = 0;  // seconds

  ~Surface() {
    gl::SetContext(0);
    if (context) SDL_GL_DeleteContext(context);
    if (window) SDL_DestroyWindow(window);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
  }
};

Screen& Screen::Current() {
  return *s_screen;
}

Screen::Screen() = default;
// Stands here because destroying _surface needs the whole of Surface, which the header only
// declares.
Screen::~Screen() = default;

void Screen::OpenWindow(const std::string& p_title, int p_width, int p_height) {
  SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");  // fingers are fingers, the mouse is the mouse
  SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
  if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) throw Error(std::string("no window can be opened: ") + SDL_GetError());
  // Without a display the library would open one that nobody sees. That is for those who ask for it.
  if (std::strcmp(SDL_GetCurrentVideoDriver(), "offscreen") == 0 && !std::getenv("SDL_VIDEODRIVER")) {
    throw Error("no window can be opened: there is no display");
  }
  auto surface = std::make_unique<Surface>();
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
  SDL_GL_SetAttribute(SDL_GL_DOUBLEBUFFER, 1);
  SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 24);
  SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 8);
  constexpr unsigned flags = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
  surface->window =
      SDL_CreateWindow(p_title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, p_width, p_height, flags);
  if (surface->window) surface->context = SDL_GL_CreateContext(surface->window);
  if (!surface->context) throw Error(std::string("no window can be opened: ") + SDL_GetError());
  SDL_GL_SetSwapInterval(1);
  SDL_StopTextInput();
  // Until here _surface is untouched, so a failed call leaves the screen as it was. Density is set
  // before Resize, so that listeners to Changed find both new. Poll uses _surface unchecked and is
  // therefore added last.
  _surface = std::move(surface);
  _density = DensityBelow(_surface->window);
  int width = 0, height = 0;
  SDL_GL_GetDrawableSize(_surface->window, &width, &height);
  Resize(width, height);
  FrameLoop::Current().During(FramePhase::Time).Add(Callback<>([this] { Poll(); }));
}

bool Screen::HasWindow() const {
  return _surface != nullptr;
}

void Screen::StartDrawing() {
  // Before each function that epoxy finds, it asks for this one, and searches the disk until somebody has it.
  [[maybe_unused]] static void* const s_library = dlopen("libGL.so.1", RTLD_LAZY);
  if (!_surface) {
    UseContextWithoutWindow();
    return;
  }
  SDL_GL_MakeCurrent(_surface->window, _surface->context);
  // Number 0 stands for no context and 1 for the one without a window, so windows count from 2.
  static int s_windows = 1;
  gl::SetContext(++s_windows);
  // The test draws and swaps, so it needs the context made current above. With a chip it is
  // skipped and the answer is false.
  _keepsPicture = !gl::HasChip() && HoldsWhatItShowed(_surface->window);  // a chip would have to wait for the display
}

void Screen::Present() {
  SDL_GL_SwapWindow(_surface->window);
  // Without a graphics chip nothing waits for the display, and quick frames would keep a core busy for nothing.
  SDL_DisplayMode mode{};
  SDL_GetCurrentDisplayMode(SDL_GetWindowDisplayIndex(_surface->window), &mode);
  // At 60 Hz a frame is 16.7 ms. If 5 ms have gone by since the last picture, 16.7 - 5 - 1 = 10.7
  // is left and the delay is 10 ms; the 1 ms is spare for a sleep that lasts too long. An unknown
  // rate counts as 60.
  const double frame = 1.0 / (mode.refresh_rate > 0 ? mode.refresh_rate : 60);
  const double left = _surface->shownAt + frame - Time::RealSinceStart() - 0.001;
  // When the clock stands a millisecond or more before shownAt, left reaches a whole frame; the
  // upper bound then prevents a long sleep.
  if (left > 0 && left < frame) SDL_Delay(static_cast<Uint32>(left * 1000));
  _surface->shownAt = Time::RealSinceStart();
}

// --- Size

void Screen::Resize(int p_width, int p_height) {
  // Keeps Changed quiet when nothing is different: after SetSize the window reports its size as
  // well, and that comes through here a second time.
  if (p_width == _width && p_height == _height) return;
  _width = p_width;
  _height = p_height;
  Changed.Raise();
}

void Screen::SetSize(int p_width, int p_height) {
  if (_surface) SDL_SetWindowSize(_surface->window, p_width, p_height);
  Resize(p_width, p_height);
}

void Screen::SetDensity(float p_density) {
  _density = p_density;
  Changed.Raise();
}

Rect Screen::SafeArea() const {
  const auto width = static_cast<float>(_width);
  const auto height = static_cast<float>(_height);
  // With 1000 x 2000 pixels and margins of 0.05 below and 0.1 above, the area begins at y = 100
  // and is 2000 * 0.85 = 1700 high.
  return {width * _safe[0], height * _safe[1], width * (1 - _safe[0] - _safe[2]), height * (1 - _safe[1] - _safe[3])};
}

void Screen::SetSafeMargins(float p_left, float p_bottom, float p_right, float p_top) {
  _safe[0] = p_left;
  _safe[1] = p_bottom;
  _safe[2] = p_right;
  _safe[3] = p_top;
  Changed.Raise();
}

// --- Events

void Screen::SetFocus(bool p_hasFocus) {
  if (p_hasFocus == _focus) return;
  // _focus is set first, so HasFocus already tells listeners the new state. On leaving,
  // Interrupted goes out before FocusChanged.
  _focus = p_hasFocus;
  if (!_focus) Interrupt();
  FocusChanged.Raise(_focus);
}

void Screen::Interrupt() {
  WindowEvent event;
  event.kind = WindowEvent::Kind::Interrupted;
  Received.Raise(event);
}

void Screen::Poll() {
  // Time goes on in a window that nobody sees, but ten frames a second do.
  if (!_focus) SDL_WaitEventTimeout(nullptr, 100);
  // Waiting with a null pointer leaves the message in the queue, so this loop gets it too.
  for (SDL_Event message; SDL_PollEvent(&message);) {
    switch (message.type) {
      case SDL_QUIT:
      case SDL_APP_TERMINATING:
        _quit = true;
        break;
      case SDL_APP_DIDENTERFOREGROUND:
      case SDL_APP_WILLENTERBACKGROUND:
        SetFocus(message.type == SDL_APP_DIDENTERFOREGROUND);
        break;
      case SDL_WINDOWEVENT:
        FollowWindow(message.window.event);
        break;
      default:
        break;
    }
    // Comes after the switch, because the message may just have changed the size; the reader is
    // made anew for each message to use the current one.
    const auto event = MessageReader(_surface->window, _width, _height).Read(message);
    if (event) Received.Raise(*event);
  }
}

void Screen::FollowWindow(int p_change) {
  switch (p_change) {
    case SDL_WINDOWEVENT_SIZE_CHANGED: {
      int width = 0, height = 0;
      SDL_GL_GetDrawableSize(_surface->window, &width, &height);
      Resize(width, height);
      break;
    }
    case SDL_WINDOWEVENT_DISPLAY_CHANGED:
      if (const float density = DensityBelow(_surface->window); density != _density) SetDensity(density);
      break;
    case SDL_WINDOWEVENT_MINIMIZED:
    case SDL_WINDOWEVENT_RESTORED:
    case SDL_WINDOWEVENT_MAXIMIZED:  // also what comes when a large window is seen again
      SetFocus(p_change != SDL_WINDOWEVENT_MINIMIZED);
      break;
    case SDL_WINDOWEVENT_FOCUS_LOST:
      // The window may still be in sight, so _focus stays as it is and Poll doesn't slow down;
      // held keys and buttons still have to be let go.
      Interrupt();
      break;
    default:
      break;
  }
}

// --- Services

void Screen::StartTextInput(const Rect& p_area) {
  if (!_surface) return;
  // SDL wants the upper left corner, counted from the top: with a height of 720, an area at y =
  // 100 that is 40 high begins at 720 - 140 = 580.
  const SDL_Rect area{static_cast<int>(p_area.x), _height - static_cast<int>(p_area.y + p_area.height),
                      static_cast<int>(p_area.width), static_cast<int>(p_area.height)};
  SDL_SetTextInputRect(&area);
  SDL_StartTextInput();
}

void Screen::StopTextInput() {
  if (_surface) SDL_StopTextInput();
}

std::string Screen::Clipboard() const {
  if (!_surface) return _clipboard;
  const std::unique_ptr<char, void (*)(void*)> text(SDL_GetClipboardText(), SDL_free);
  return text ? text.get() : "";
}

void Screen::SetClipboard(const std::string& p_text) {
  _clipboard = p_text;
  if (_surface) SDL_SetClipboardText(p_text.c_str());
}

void Screen::SetSleepAllowed(bool p_allowed) {
  _sleepAllowed = p_allowed;
  if (!_surface) return;
  if (p_allowed) {
    SDL_EnableScreenSaver();
  } else {
    SDL_DisableScreenSaver();
  }
}

}  // namespace orlax
