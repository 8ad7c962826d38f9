#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "engine/core/Event.h"
#include "engine/maths/Geometry.h"

namespace orlax {

/// Keys that the application knows. Letters and digits have their ASCII value: `static_cast<Key>('Y')`.
enum class Key : int {
  Unknown = 0,
  Backspace = 8,
  Tab = 9,
  Enter = 13,
  Escape = 27,  // also the back button of phones
  Space = 32,
  Delete = 127,
  Left = 256,
  Right,
  Up,
  Down,
  Home,
  End,
  PageUp,
  PageDown,
  Shift,
  Control,
  Alt,
};

/// What the window tells, as it comes. Positions are screen pixels from the lower left corner.
struct WindowEvent {
  enum class Kind {
    FingerDown,
    FingerMoved,
    FingerUp,
    MouseMoved,
    MouseDown,
    MouseUp,
    MouseLeft,  // the pointer left the window
    Wheel,
    KeyDown,
    KeyUp,
    Text,         // typed text, complete
    Composition,  // text that an input method still works on; empty when it ends
    Interrupted,  // from here on nobody tells when a finger, button or key comes up
  };
  Kind kind = Kind::MouseMoved;
  Vector2 position{};
  std::int64_t finger = 0;  // same from down to up
  int button = 0;           // 0 left, 1 right, 2 middle
  Vector2 wheel{};          // notches, positive to the right and away from the person
  Key key = Key::Unknown;
  bool repeated = false;  // the key is still held
  bool shift = false;
  bool control = false;
  std::string text{};
};

/// Where the picture goes: a window, or a plain area in memory when there is none. The only part that knows the
/// library for windows.
class Screen {
 public:
  static Screen& Current();

  Screen();
  ~Screen();

  /// Opens a window; raises Error when the system has none to give. Without this call everything works the same, but
  /// nobody sees it.
  void OpenWindow(const std::string& p_title, int p_width, int p_height);
  bool HasWindow() const;

  // --- Size. All in pixels.

  int Width() const { return _width; }
  int Height() const { return _height; }
  /// Also resizes the window, if there is one.
  void SetSize(int p_width, int p_height);
  /// Pixels per inch, 0 when unknown.
  float Density() const { return _density; }
  void SetDensity(float p_density);
  /// The part that no notch, rounded corner or system bar covers; from the lower left corner.
  Rect SafeArea() const;
  /// As a share of the screen on each side; for tests and captures of other devices.
  void SetSafeMargins(float p_left, float p_bottom, float p_right, float p_top);
  /// Size, density or safe area are others than before.
  Event<> Changed;

  // --- What the person and the system do. Raised before the frame's input phase.

  Event<const WindowEvent&> Received;
  /// True when the application comes to the front, false when it leaves it.
  Event<bool> FocusChanged;
  bool HasFocus() const { return _focus; }
  /// The window was closed, or the system ends us.
  bool IsQuitWanted() const { return _quit; }
  void Quit() { _quit = true; }

  // --- Services of the window. None of them does anything without one.

  /// Begins text input, with the on-screen keyboard where there is one. The area is where the text stands.
  void StartTextInput(const Rect& p_area);
  void StopTextInput();
  std::string Clipboard() const;
  void SetClipboard(const std::string& p_text);
  /// Whether the screen may go dark while nobody touches it.
  bool IsSleepAllowed() const { return _sleepAllowed; }
  void SetSleepAllowed(bool p_allowed);

 private:
  friend class Drawing;
  struct Surface;

  void Poll();
  /// `p_change` is the window library's name for what became of the window.
  void FollowWindow(int p_change);
  /// Makes the drawing context, once. Raises Error when there is no way to draw.
  void StartDrawing();
  /// Whether the window still holds its picture after that was shown, so that the next one can be built on it.
  bool KeepsPicture() const { return _keepsPicture; }
  /// Shows what was drawn into the window.
  void Present();
  void Resize(int p_width, int p_height);
  void SetFocus(bool p_hasFocus);
  void Interrupt();

  std::unique_ptr<Surface> _surface;
  std::string _clipboard;
  int _width = 1280;
  int _height = 720;
  float _density = 0;
  float _safe[4] = {0, 0, 0, 0};
  bool _keepsPicture = false;
  bool _focus = true;
  bool _quit = false;
  bool _sleepAllowed = true;
};

}  // namespace orlax
