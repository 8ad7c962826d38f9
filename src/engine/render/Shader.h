#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/maths/Vector.h"
#include "engine/scene/EngineObject.h"

namespace orlax {

/// The name of a material's property. Compares as a number, which the compiler makes from a literal.
struct PropertyName {
  std::uint64_t hash;

  constexpr PropertyName(const char* p_name) : PropertyName(std::string_view(p_name)) {}
  constexpr PropertyName(std::string_view p_name) : hash(14695981039346656037ull) {
    for (const char c : p_name) hash = (hash ^ static_cast<unsigned char>(c)) * 1099511628211ull;
  }
  PropertyName(const std::string& p_name) : PropertyName(std::string_view(p_name)) {}
  constexpr bool operator==(const PropertyName&) const = default;
};

enum class Blend : std::uint8_t { None, Alpha, Add, Premultiplied };
enum class Cull : std::uint8_t { Back, Front, None };
enum class Compare : std::uint8_t { Always, Never, Equal, NotEqual, Less, LessOrEqual, Greater, GreaterOrEqual };

struct Stencil {
  enum class Action : std::uint8_t { Keep, Replace, Increase, Decrease, Zero };
  Compare compare = Compare::Always;
  Action pass = Action::Keep;  // where the comparison and the depth test pass
  std::uint8_t reference = 0;
  std::uint8_t readMask = 255;
  std::uint8_t writeMask = 255;
  bool operator==(const Stencil&) const = default;
};

/// When things are drawn. Within the opaque ones the nearest come first, within the later ones the farthest.
namespace Queue {
inline constexpr int Background = 1000;
inline constexpr int Ground = 1500;  // and the marks on it: later they would cover the soles of who stands there
inline constexpr int Opaque = 2000;  // throws shadows
inline constexpr int Translucent = 3000;
inline constexpr int Overlay = 4000;
}  // namespace Queue

/// How a thing meets what is already in the picture.
struct DrawState {
  int queue = Queue::Opaque;
  Blend blend = Blend::None;
  Cull cull = Cull::Back;
  bool depthTest = true;
  bool depthWrite = true;
  bool colorWrite = true;
  float depthOffset = 0;  // below 0 toward the camera: for marks that lie on a surface
  Stencil stencil;
  bool operator==(const DrawState&) const = default;
};

/// A program for the graphics chip: a file of assets/shaders, which anybody can add. Its form:
///
///   #draw blend=alpha cull=none depth-write=off queue=translucent
///   uniform vec4 _Color = vec4(1.0);             // properties, each with the value it has by itself
///   uniform sampler2D _MainTex = white;          // white, black, grey or normal
///   #vertex
///   out vec2 v_uv;
///   void main() { v_uv = a_uv; gl_Position = ToScreen(ToWorld(a_position)); }
///   #fragment
///   in vec2 v_uv;
///   void main() { o_color = _Color * texture(_MainTex, v_uv); }
///
/// Common.glsl stands before each of them and lists what there is to use. A line "#include Night" stands for all lines
/// of Night.glsl.
class Shader final : public EngineObject {
 public:
  enum class Type : std::uint8_t { Float, Vector2, Vector3, Vector4, Texture };
  struct Property {
    PropertyName name;
    std::string text;
    Type type;
    Vector4 value;        // of a number
    std::string texture;  // of a texture: the name of the ready-made one
  };

  /// By the file's name without its ending; null when there is none. Each is made once.
  static std::shared_ptr<Shader> Find(std::string_view p_name);

  Shader(std::string p_name, std::string_view p_source);
  ~Shader() override;

  const std::string& Name() const { return _name; }
  const std::vector<Property>& Properties() const { return _properties; }
  bool Has(PropertyName p_name) const;
  const DrawState& State() const { return _state; }

 private:
  friend class Painter;
  struct Program;

  std::string _name;
  std::string _vertex;
  std::string _fragment;
  std::vector<Property> _properties;
  DrawState _state;
  std::unique_ptr<Program> _program;
};

}  // namespace orlax
