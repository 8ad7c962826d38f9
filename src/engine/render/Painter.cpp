/*
 * Turns draw items into calls of the graphics library. BeginFrame sends the bones of all figures
 * over, SetView the values of the view, and Draw then uploads a shape, picks a program, sets
 * values and state and draws a submesh. Program and state are remembered, so that only differences
 * are sent; ForgetState must follow whenever other code has changed them. PlaceOf, LookOf and
 * IsNew draw nothing: they boil an item down to numbers that tell whether its place, its look or
 * its kind of drawing has been met before.
 */
#include "engine/render/Painter.h"

#include <algorithm>
#include <bit>

#include "engine/core/Log.h"
#include "engine/files/Files.h"
#include "engine/loop/Clock.h"
#include "engine/render/DrawableParts.h"
#include "engine/render/TextureParts.h"

namespace orlax {

namespace {

// A failure is logged, but the shader's name is returned all the same, so the caller goes on to
// link with it.
GLuint Compile(GLenum p_kind, const std::string& p_source, const std::string& p_name) {
  const GLuint shader = glCreateShader(p_kind);
  const char* text = p_source.c_str();
  glShaderSource(shader, 1, &text, nullptr);
  glCompileShader(shader);
  GLint compiled = 0;
  glGetShaderiv(shader, GL_COMPILE_STATUS, &compiled);
  if (!compiled) {
    char message[2000] = "";
    glGetShaderInfoLog(shader, sizeof(message), nullptr, message);
    Log::Error("Shader " + p_name + ": " + message);
  }
  return shader;
}

const std::string& CommonSource() {
  static const std::string source = Files::ReadText(Files::AssetFolder() / "shaders/Common.glsl").value_or("");
  return source;
}

// The size of the block bound for each figure, however few bones it has. BeginFrame leaves that
// much room behind the last one.
constexpr std::size_t s_boneBlockBytes = SkinnedMeshRenderer::MaxBones * sizeof(Matrix4);

}  // namespace

// Without a known variant the next Use binds its program, and without a known state the next Apply
// sets everything.
void Painter::ForgetState() {
  _variant = nullptr;
  _stateKnown = false;
}

void Painter::BeginFrame(const std::vector<DrawItem*>& p_skinned) {
  ForgetState();
  glVertexAttrib4f(ColorAttribute, 1, 1, 1, 1);  // for meshes without colours
  glVertexAttrib4f(NormalAttribute, 0, 1, 0, 0);
  draws = triangles = 0;
  _bonePoses.clear();
  _boneOffsets.clear();
  for (const DrawItem* item : p_skinned) {
    // The address of the bones tells figures apart, and Draw looks them up by it. They must not
    // move in memory between here and there.
    const Matrix4* first = item->bones.data();
    if (std::ranges::find(_boneOffsets, first, &std::pair<const Matrix4*, std::size_t>::first) != _boneOffsets.end()) {
      continue;  // another submesh of the same figure
    }
    // A figure of 30 bones is filled up to 32 matrices, so the next one starts at byte 2048.
    _boneOffsets.emplace_back(first, _bonePoses.size() * sizeof(Matrix4));
    _bonePoses.insert(_bonePoses.end(), item->bones.begin(), item->bones.end());
    while (_bonePoses.size() % 4 != 0) _bonePoses.emplace_back();  // offsets are multiples of 256 bytes
  }
  if (_bonePoses.empty()) return;
  if (!_bones.Exists()) _bones.Make();
  glBindBuffer(GL_UNIFORM_BUFFER, _bones.Name());
  const std::size_t bytes = _bonePoses.size() * sizeof(Matrix4);
  // The last figure's block reaches beyond its bones.
  glBufferData(GL_UNIFORM_BUFFER, static_cast<GLsizeiptr>(bytes + s_boneBlockBytes), nullptr, GL_STREAM_DRAW);
  glBufferSubData(GL_UNIFORM_BUFFER, 0, static_cast<GLsizeiptr>(bytes), _bonePoses.data());
}

void Painter::SetView(const ViewValues& p_values) {
  if (!_view.Exists()) _view.Make();
  glBindBuffer(GL_UNIFORM_BUFFER, _view.Name());
  glBufferData(GL_UNIFORM_BUFFER, sizeof(ViewValues), &p_values, GL_STREAM_DRAW);
  glBindBufferBase(GL_UNIFORM_BUFFER, ViewBlock, _view.Name());
}

// Each combination of flags has a program of its own, built when first asked for. The program
// returned is also the current one, which ApplyValues relies on.
Shader::Program::Variant& Painter::Use(Shader& p_shader, int p_flags) {
  Shader::Program::Variant& variant = p_shader._program->variants[p_flags];
  if (!variant.program.Exists()) {
    variant.program.Make();
    const GLuint program = variant.program.Name();
    // The version has to be the very first line of a shader, so the defines and the common source
    // come after it.
    std::string head = "#version 300 es\n";
    if (p_flags & Shader::Program::Skinned) head += "#define SKINNED\n";
    if (p_flags & Shader::Program::Shadow) head += "#define SHADOW\n";
    const GLuint vertex =
        Compile(GL_VERTEX_SHADER, head + "#define VERTEX\n" + CommonSource() + p_shader._vertex, p_shader._name);
    const GLuint fragment =
        Compile(GL_FRAGMENT_SHADER, head + "#define FRAGMENT\n" + CommonSource() + p_shader._fragment, p_shader._name);
    glAttachShader(program, vertex);
    glAttachShader(program, fragment);
    glLinkProgram(program);
    // The library keeps a deleted shader for as long as it is attached to a program.
    glDeleteShader(vertex);
    glDeleteShader(fragment);
    GLint linked = 0;
    glGetProgramiv(program, GL_LINK_STATUS, &linked);
    if (!linked) {
      char message[2000] = "";
      glGetProgramInfoLog(program, sizeof(message), nullptr, message);
      Log::Error("Shader " + p_shader._name + ": " + message);
    }
    // Uniforms are set on the current program, so this must come before the texture units are
    // given out below.
    glUseProgram(program);
    const auto bind = [&](const char* p_block, GLuint p_binding) {
      const GLuint index = glGetUniformBlockIndex(program, p_block);
      if (index != GL_INVALID_INDEX) glUniformBlockBinding(program, index, p_binding);
    };
    bind("View", ViewBlock);
    bind("Bones", BonesBlock);
    variant.model = glGetUniformLocation(program, "u_model");
    variant.normalMatrix = glGetUniformLocation(program, "u_normalMatrix");
    glUniform1i(glGetUniformLocation(program, "u_shadowMap"), ShadowMapUnit);
    glUniform1i(glGetUniformLocation(program, "u_contactMap"), ContactMapUnit);
    glUniform1i(glGetUniformLocation(program, "u_groundMap"), GroundMapUnit);
    variant.locations.clear();
    int unit = FirstPropertyUnit;
    for (const Shader::Property& property : p_shader._properties) {
      const GLint location = glGetUniformLocation(program, property.text.c_str());
      // Properties that the program doesn't use are kept as -1, so that locations and properties
      // share their indices.
      variant.locations.push_back(location);
      // A texture takes up a unit even when the program doesn't use it. ApplyValues counts in the
      // same way, and the two must stay alike.
      if (property.type == Shader::Type::Texture) glUniform1i(location, unit++);
    }
    _variant = &variant;
  }
  if (_variant != &variant) {
    glUseProgram(variant.program.Name());
    _variant = &variant;
  }
  return variant;
}

// Made at first need and then kept. An unknown name gives white, and both choices below must know
// the same names.
const std::shared_ptr<Texture>& Painter::ReadyMade(const std::string& p_name) {
  auto& texture = p_name == "black"    ? _black
                  : p_name == "grey"   ? _grey
                  : p_name == "normal" ? _normal
                  : p_name == "clear"  ? _clear
                                       : _white;
  if (!texture) {
    const float grey = 0.5f;
    texture = Texture::FromColor(p_name == "black"    ? Color::Black()
                                 : p_name == "grey"   ? Color{grey, grey, grey, 1}
                                 : p_name == "clear"  ? Color::Clear()
                                 : p_name == "normal" ? Color{grey, grey, 1, 1}
                                                      : Color::White());
  }
  return texture;
}

namespace {

/// Mixes numbers into one.
class Mixer {
 public:
  // The order of the numbers matters: each is mixed into the result of those before. The shift
  // brings the upper half down, as a product carries changes only upwards.
  void Add(std::uint64_t p_number) {
    _mixed = (_mixed ^ p_number) * 0x9E3779B97F4A7C15ull;
    _mixed ^= _mixed >> 32;
  }
  // Compares bits, not values: 0 and -0 count as different.
  void Add(float p_a, float p_b) {
    Add(std::uint64_t{std::bit_cast<std::uint32_t>(p_a)} << 32 | std::bit_cast<std::uint32_t>(p_b));
  }
  void Add(const Matrix4& p_matrix) {
    for (std::size_t i = 0; i < p_matrix.m.size(); i += 2) Add(p_matrix.m[i], p_matrix.m[i + 1]);
  }
  void Add(const EngineObject& p_object, std::uint32_t p_version) {
    Add(static_cast<std::uint64_t>(p_object.InstanceId()));
    Add(p_version);
  }
  // Each field gets bits of its own. A field that is added to DrawState must be added here too, or
  // a change of it goes unnoticed.
  void Add(const DrawState& p_state) {
    const Stencil& stencil = p_state.stencil;
    Add(static_cast<std::uint64_t>(p_state.queue) << 32 | static_cast<std::uint64_t>(p_state.blend) << 16 |
        static_cast<std::uint64_t>(p_state.cull) << 8 | std::uint64_t{p_state.depthTest} << 2 |
        std::uint64_t{p_state.depthWrite} << 1 | std::uint64_t{p_state.colorWrite});
    Add(std::uint64_t{std::bit_cast<std::uint32_t>(p_state.depthOffset)} << 32 |
        static_cast<std::uint64_t>(stencil.compare) << 24 | static_cast<std::uint64_t>(stencil.pass) << 16);
    Add(std::uint64_t{stencil.reference} << 16 | std::uint64_t{stencil.readMask} << 8 | stencil.writeMask);
  }
  void Add(const TextureOptions& p_options) {
    Add(static_cast<std::uint64_t>(p_options.wrap) << 16 | static_cast<std::uint64_t>(p_options.filter) << 8 |
        std::uint64_t{p_options.sharpWhenSlanted});
  }
  // Entries count in the order in which they were first set. The version of a texture is mixed in,
  // so new pixels in the same texture change the number too.
  void Add(const std::vector<PropertyValues::Entry>& p_values) {
    for (const PropertyValues::Entry& entry : p_values) {
      Add(entry.name.hash);
      Add(entry.value.x, entry.value.y);
      Add(entry.value.z, entry.value.w);
      if (entry.texture) Add(*entry.texture, entry.texture->Version());
    }
    Add(p_values.size());
  }
  std::uint64_t Mixed() const { return _mixed; }

 private:
  std::uint64_t _mixed = 0;
};

}  // namespace

// Tells where an item is and in which pose. A change of its shadow's shape counts, but not one of
// the drawable itself.
std::uint64_t Painter::PlaceOf(const DrawItem& p_item) {
  Mixer place;
  place.Add(p_item.transform);
  for (const Matrix4& bone : p_item.bones) place.Add(bone);
  if (p_item.shadow) place.Add(*p_item.shadow, p_item.shadow->Version());
  return place.Mixed();
}

std::uint64_t Painter::LookOf(const DrawItem& p_item) {
  const Material& material = *p_item.material;
  Mixer look;
  look.Add(*material._shader, 0);
  // A shader that uses time looks different whenever the clock has moved on, even if no value was
  // set.
  if (material._shader->_program->usesTime) look.Add(std::bit_cast<std::uint64_t>(Time::Now()));
  look.Add(material.state);
  look.Add(material._values._entries);
  if (p_item.values) look.Add(p_item.values->_entries);
  return look.Mixed();
}

// Asking also remembers: a second call with the same item and pass gives false.
bool Painter::IsNew(const DrawItem& p_item, Pass p_pass) {
  const Material& material = *p_item.material;
  Mixer kind;
  kind.Add(*material._shader, p_item.bones.empty() ? 0 : 1);
  // Draw uses a fixed state for shadows, so the material's makes no difference there.
  if (p_pass != Pass::Shadow) kind.Add(material.state);
  kind.Add(static_cast<std::uint64_t>(p_pass));
  bool isNew = false;
  constexpr std::size_t large = 256 * 1024;  // bytes; smaller pictures are sent over in no time
  for (const auto& entry : material._values._entries) {
    if (!entry.texture) continue;
    kind.Add(entry.texture->_options);  // drivers make a program for each way of reading it
    if (!entry.texture->_handle->whole || entry.texture->_handle->whole->pixels.size() <= large) continue;
    // The first time only: nothing may wait for ever for a picture that changes in each frame.
    isNew |= _known.insert(static_cast<std::uint64_t>(entry.texture->InstanceId())).second;
  }
  // The insertion stands first so that it happens even when a picture has already made the item
  // new.
  return _known.insert(kind.Mixed()).second || isNew;
}

GLuint Painter::NameOf(Texture& p_texture) {
  // The name is asked for afterwards, because the upload may be what creates the texture.
  p_texture.Upload();
  return p_texture._handle->texture.Name();
}

// The item's own values win over those of the material, and these over the shader's defaults. An
// entry wins as a whole: one without a texture leads to the ready-made one, even if the material
// has a texture.
void Painter::ApplyValues(const Material& p_material, const PropertyValues* p_values,
                          Shader::Program::Variant& p_variant) {
  const auto& properties = p_material._shader->Properties();
  int unit = FirstPropertyUnit - 1;
  for (std::size_t i = 0; i < properties.size(); ++i) {
    const Shader::Property& property = properties[i];
    const GLint location = p_variant.locations[i];
    // Counts before anything is skipped. If the first of two textures is unused, the second still
    // gets FirstPropertyUnit + 1, as set in Use.
    if (property.type == Shader::Type::Texture) ++unit;
    if (location < 0) continue;  // the shadow needs few of them
    const auto* entry = p_values ? p_values->Find(property.name) : nullptr;
    if (!entry) entry = p_material._values.Find(property.name);
    if (property.type == Shader::Type::Texture) {
      Texture* texture = entry ? entry->texture.get() : nullptr;
      if (!texture) texture = ReadyMade(property.texture).get();
      if (texture->IsReleased()) texture = ReadyMade("clear").get();
      glActiveTexture(static_cast<GLenum>(GL_TEXTURE0 + unit));  // sending a texture over binds it too
      GLuint name = NameOf(*texture);
      if (name == 0) name = NameOf(*ReadyMade(property.texture));
      // Bound again in any case, since an upload with nothing to send need not have bound it.
      glBindTexture(GL_TEXTURE_2D, name);
      continue;
    }
    const Vector4 value = entry ? entry->value : property.value;
    switch (property.type) {
      case Shader::Type::Float:
        glUniform1f(location, value.x);
        break;
      case Shader::Type::Vector2:
        glUniform2f(location, value.x, value.y);
        break;
      case Shader::Type::Vector3:
        glUniform3f(location, value.x, value.y, value.z);
        break;
      default:
        glUniform4f(location, value.x, value.y, value.z, value.w);
        break;
    }
  }
}

namespace {

void Switch(GLenum p_what, bool p_on) {
  if (p_on) {
    glEnable(p_what);
  } else {
    glDisable(p_what);
  }
}

void ApplyBlend(Blend p_blend) {
  Switch(GL_BLEND, p_blend != Blend::None);
  switch (p_blend) {
    case Blend::None:
      break;
    case Blend::Alpha:
      // Alpha has factors of its own, so that cover adds up: 0.5 over 0.5 gives 0.75, where the
      // colour factors would give 0.5.
      glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
      break;
    case Blend::Add:
      // Adds light only; the alpha of the target stays as it was.
      glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE, GL_ZERO, GL_ONE);
      break;
    case Blend::Premultiplied:
      glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
      break;
  }
}

void ApplyStencil(const Stencil& p_stencil) {
  // Both tables are read by the number of the enum value, so their order must follow Compare and
  // Stencil::Action.
  static constexpr GLenum compares[] = {GL_ALWAYS, GL_NEVER,  GL_EQUAL,   GL_NOTEQUAL,
                                        GL_LESS,   GL_LEQUAL, GL_GREATER, GL_GEQUAL};
  static constexpr GLenum actions[] = {GL_KEEP, GL_REPLACE, GL_INCR, GL_DECR, GL_ZERO};
  const bool used = p_stencil.compare != Compare::Always || p_stencil.pass != Stencil::Action::Keep;
  Switch(GL_STENCIL_TEST, used);
  if (!used) return;
  glStencilFunc(compares[static_cast<int>(p_stencil.compare)], p_stencil.reference, p_stencil.readMask);
  // Only pixels that pass both the stencil and the depth test change the stencil.
  glStencilOp(GL_KEEP, GL_KEEP, actions[static_cast<int>(p_stencil.pass)]);
  glStencilMask(p_stencil.writeMask);
}

}  // namespace

// Sends only what differs from the last state, or everything after ForgetState. A mirrored shape
// has its corners running the other way round, so the front side is turned too.
void Painter::Apply(const DrawState& p_state, bool p_mirrored) {
  const bool all = !_stateKnown;
  if (all || _state.blend != p_state.blend) ApplyBlend(p_state.blend);
  if (all || _state.cull != p_state.cull) {
    Switch(GL_CULL_FACE, p_state.cull != Cull::None);
    glCullFace(p_state.cull == Cull::Front ? GL_FRONT : GL_BACK);
  }
  if (all || _mirrored != p_mirrored) glFrontFace(p_mirrored ? GL_CW : GL_CCW);
  if (all || _state.depthTest != p_state.depthTest || _state.depthWrite != p_state.depthWrite) {
    // The library writes no depth while the test is off. For writing alone the test is therefore
    // on, but lets everything pass.
    Switch(GL_DEPTH_TEST, p_state.depthTest || p_state.depthWrite);
    glDepthFunc(p_state.depthTest ? GL_LEQUAL : GL_ALWAYS);
    glDepthMask(p_state.depthWrite);
  }
  if (all || _state.depthOffset != p_state.depthOffset) {
    Switch(GL_POLYGON_OFFSET_FILL, p_state.depthOffset != 0);
    glPolygonOffset(p_state.depthOffset, p_state.depthOffset);
  }
  if (all || _state.colorWrite != p_state.colorWrite) {
    const GLboolean write = p_state.colorWrite;
    glColorMask(write, write, write, write);
  }
  if (all || _state.stencil != p_state.stencil) ApplyStencil(p_state.stencil);
  _state = p_state;
  _mirrored = p_mirrored;
  _stateKnown = true;
}

void Painter::Draw(const DrawItem& p_item, bool p_forShadow) {
  Drawable& drawable = p_forShadow && p_item.shadow ? *p_item.shadow : *p_item.drawable;
  drawable.Upload(*drawable._handle);  // also makes it the current one
  const Drawable::Handle& handle = *drawable._handle;
  const auto submesh = static_cast<std::size_t>(p_item.submesh);
  // Ranges come from the upload above, so a submesh that doesn't exist or has no indices ends
  // here.
  if (submesh >= handle.ranges.size() || handle.ranges[submesh].count == 0) return;

  const bool skinned = !p_item.bones.empty();
  const int flags = (skinned ? Shader::Program::Skinned : 0) | (p_forShadow ? Shader::Program::Shadow : 0);
  Shader::Program::Variant& variant = Use(*p_item.material->_shader, flags);
  ApplyValues(*p_item.material, p_item.values, variant);
  if (p_forShadow) {
    // Shadows need depth alone. Both sides are drawn, whatever the material says, and pushed back
    // a little so that a surface doesn't shade itself.
    DrawState state;
    state.cull = Cull::None;
    state.depthOffset = 1.5f;
    state.colorWrite = false;
    Apply(state, false);
  } else {
    // A negative determinant means mirrored: a scale of (-1, 1, 1) gives -1.
    Apply(p_item.material->state, !skinned && p_item.transform.Determinant3() < 0);
  }
  if (skinned) {
    const auto found =
        std::ranges::find(_boneOffsets, p_item.bones.data(), &std::pair<const Matrix4*, std::size_t>::first);
    // A figure that wasn't handed to BeginFrame has no bones in the buffer, and is not drawn.
    if (found == _boneOffsets.end()) return;
    glBindBufferRange(GL_UNIFORM_BUFFER, BonesBlock, _bones.Name(), static_cast<GLintptr>(found->second),
                      static_cast<GLsizeiptr>(s_boneBlockBytes));
  }
  if (variant.model >= 0) glUniformMatrix4fv(variant.model, 1, GL_FALSE, p_item.transform.m.data());
  if (variant.normalMatrix >= 0) {
    // Normals turn with the inverse transposed; the cofactors are that, but for the length.
    const auto& m = p_item.transform.m;
    const Vector3 x{m[0], m[1], m[2]}, y{m[4], m[5], m[6]}, z{m[8], m[9], m[10]};
    // The cofactors are the inverse transposed times the determinant, so a mirrored shape would
    // get its normals inside out without the sign. A scale of (2, 1, 1) gives (1, 2, 2), which is
    // (0.5, 1, 1) but for the length.
    const float sign = p_item.transform.Determinant3() < 0 ? -1.0f : 1.0f;
    const Vector3 a = Cross(y, z) * sign, b = Cross(z, x) * sign, c = Cross(x, y) * sign;
    const float cofactors[] = {a.x, a.y, a.z, b.x, b.y, b.z, c.x, c.y, c.z};
    glUniformMatrix3fv(variant.normalMatrix, 1, GL_FALSE, cofactors);
  }
  const Drawable::Handle::Range& range = handle.ranges[submesh];
  glDrawElements(GL_TRIANGLES, range.count, GL_UNSIGNED_INT, reinterpret_cast<const void*>(range.first));
  ++draws;
  triangles += range.count / 3;
}

// Limits clearing as well as drawing, and lasts until StayAnywhere; ForgetState doesn't lift it.
void Painter::StayWithin(const Patch& p_patch) {
  glEnable(GL_SCISSOR_TEST);
  glScissor(p_patch.left, p_patch.bottom, p_patch.Width(), p_patch.Height());
}

void Painter::StayAnywhere() {
  glDisable(GL_SCISSOR_TEST);
}

// The units must be those that Use gives to the shadow samplers. Programs keep these, so one call
// serves all that are drawn after it.
void Painter::SetShadowMaps(GLuint p_sun, GLuint p_contact, GLuint p_ground) {
  glActiveTexture(GL_TEXTURE0 + ShadowMapUnit);
  glBindTexture(GL_TEXTURE_2D, p_sun);
  glActiveTexture(GL_TEXTURE0 + ContactMapUnit);
  glBindTexture(GL_TEXTURE_2D, p_contact);
  glActiveTexture(GL_TEXTURE0 + GroundMapUnit);
  glBindTexture(GL_TEXTURE_2D, p_ground);
}

void Painter::DrawBackground(Material& p_material, GLuint p_texture) {
  if (!_nothing.Exists()) _nothing.Make();
  // Drawing needs some vertex array, even one without attributes. The shader has to make the three
  // corners by itself, from the number of the vertex.
  glBindVertexArray(_nothing.Name());
  ApplyValues(p_material, nullptr, Use(*p_material._shader, 0));
  // Must come after ApplyValues, which binds the material's own texture to this unit. It takes the
  // place of the shader's first texture property.
  if (p_texture) {
    glActiveTexture(GL_TEXTURE0 + FirstPropertyUnit);
    glBindTexture(GL_TEXTURE_2D, p_texture);
  }
  Apply(p_material.state, false);
  glDrawArrays(GL_TRIANGLES, 0, 3);
  ++draws;
}

}  // namespace orlax
