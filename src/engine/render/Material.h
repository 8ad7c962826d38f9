#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "engine/maths/Color.h"
#include "engine/render/Shader.h"
#include "engine/render/Texture.h"

namespace orlax {

/// Values of a shader's properties, by name.
class PropertyValues {
 public:
  struct Entry {
    PropertyName name;
    Vector4 value;
    std::shared_ptr<Texture> texture;
  };

  void SetFloat(PropertyName p_name, float p_value) { SetVector(p_name, {p_value, 0, 0, 0}); }
  void SetVector(PropertyName p_name, Vector4 p_value);
  void SetColor(PropertyName p_name, const Color& p_color) {
    SetVector(p_name, {p_color.r, p_color.g, p_color.b, p_color.a});
  }
  /// None draws with the ready-made texture of the shader.
  void SetTexture(PropertyName p_name, std::shared_ptr<Texture> p_texture);
  void Clear();

  const Entry* Find(PropertyName p_name) const;
  bool IsEmpty() const { return _entries.empty(); }

 private:
  friend class Painter;
  Entry& Make(PropertyName p_name);

  std::vector<Entry> _entries;
};

/// How a surface looks: a shader, and values for its properties. Colours are display colours, as a designer gives them.
///
/// Renderers share materials; `Renderer::OwnMaterial` gives one a copy of its own. Common shaders: "Lit", "Unlit".
class Material final : public EngineObject {
 public:
  /// Raises ArgumentError when there is no such shader.
  explicit Material(std::string_view p_shader);
  explicit Material(std::shared_ptr<Shader> p_shader);
  static std::shared_ptr<Material> Create(std::string_view p_shader) { return std::make_shared<Material>(p_shader); }

  std::shared_ptr<Material> Copy() const;

  /// Values of properties that both shaders have stay.
  void SetShader(std::shared_ptr<Shader> p_shader);

  /// Whether the shader knows that property. Setting others is no error, and has no effect.
  bool Has(PropertyName p_name) const { return _shader->Has(p_name); }

  float GetFloat(PropertyName p_name) const { return GetVector(p_name).x; }
  Vector4 GetVector(PropertyName p_name) const;
  Color GetColor(PropertyName p_name) const;
  std::shared_ptr<Texture> GetTexture(PropertyName p_name) const;

  void SetFloat(PropertyName p_name, float p_value) { _values.SetFloat(p_name, p_value); }
  void SetVector(PropertyName p_name, Vector4 p_value) { _values.SetVector(p_name, p_value); }
  void SetColor(PropertyName p_name, const Color& p_color) { _values.SetColor(p_name, p_color); }
  void SetTexture(PropertyName p_name, std::shared_ptr<Texture> p_texture) {
    _values.SetTexture(p_name, std::move(p_texture));
  }

  /// What the shader says at first; each material may differ.
  DrawState state;

 private:
  friend class Painter;

  std::shared_ptr<Shader> _shader;
  PropertyValues _values;
};

}  // namespace orlax
