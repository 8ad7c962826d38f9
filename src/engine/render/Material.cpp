/*
 * Keeps the values that a material lays over its shader's defaults, and answers what a property is
 * worth. Make finds or adds the entry that the setters fill, and Find serves the getters. A
 * property without an entry falls back to the shader's value, or to zeros when the shader lacks it
 * too.
 */
#include "engine/render/Material.h"

#include <algorithm>

#include "engine/core/Error.h"

namespace orlax {

// The reference holds only until another entry is added, which may move the list.
PropertyValues::Entry& PropertyValues::Make(PropertyName p_name) {
  const auto found = std::ranges::find(_entries, p_name, &Entry::name);
  return found == _entries.end() ? _entries.emplace_back(Entry{p_name, {}, nullptr}) : *found;
}

void PropertyValues::SetVector(PropertyName p_name, Vector4 p_value) {
  Make(p_name).value = p_value;
}

void PropertyValues::SetTexture(PropertyName p_name, std::shared_ptr<Texture> p_texture) {
  Make(p_name).texture = std::move(p_texture);
}

void PropertyValues::Clear() {
  _entries.clear();
}

const PropertyValues::Entry* PropertyValues::Find(PropertyName p_name) const {
  const auto found = std::ranges::find(_entries, p_name, &Entry::name);
  return found == _entries.end() ? nullptr : &*found;
}

namespace {

std::shared_ptr<Shader> FindShader(std::string_view p_name) {
  auto shader = Shader::Find(p_name);
  if (!shader) throw ArgumentError("there is no shader named " + std::string(p_name));
  return shader;
}

}  // namespace

Material::Material(std::string_view p_shader) : Material(FindShader(p_shader)) {}

// The state is declared before the shader, so it is read before the pointer is moved away.
Material::Material(std::shared_ptr<Shader> p_shader) : state(p_shader->State()), _shader(std::move(p_shader)) {}

// Textures and shader are shared with the copy, values and state are not.
std::shared_ptr<Material> Material::Copy() const {
  auto copy = std::make_shared<Material>(_shader);
  copy->state = state;
  copy->_values = _values;
  return copy;
}

// Changes made to the old state are lost.
void Material::SetShader(std::shared_ptr<Shader> p_shader) {
  _shader = std::move(p_shader);
  state = _shader->State();
}

Vector4 Material::GetVector(PropertyName p_name) const {
  if (const auto* entry = _values.Find(p_name)) return entry->value;
  for (const Shader::Property& property : _shader->Properties()) {
    if (property.name == p_name) return property.value;
  }
  return {};
}

Color Material::GetColor(PropertyName p_name) const {
  const Vector4 value = GetVector(p_name);
  return {value.x, value.y, value.z, value.w};
}

std::shared_ptr<Texture> Material::GetTexture(PropertyName p_name) const {
  const auto* entry = _values.Find(p_name);
  return entry ? entry->texture : nullptr;
}

}  // namespace orlax
