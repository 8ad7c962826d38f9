/*
 * Draws one picture by plain OpenGL calls in a fixed order: depth from the sun, depth from below,
 * two blurs of the latter, the scene with four samples, its resolve, then the flat layer on top.
 * The constructor makes the targets, while MakeProgram and MakeThing prepare what callers put into
 * inScene and onScreen. Draw then sends batches and bones anew and runs the passes through DrawAll
 * and Blur. The helpers leave what they create bound, and the code after them builds on that, as
 * it does on the active texture unit. A GL context must be current throughout.
 */
#include "BareDrawing.h"

#include <sstream>

#include "engine/render/DrawableParts.h"

namespace orlax {

namespace {

// Each skinned thing takes a whole slot, however few bones it has, so that Draw and DrawAll arrive
// at the same offsets. glBindBufferRange accepts only multiples of
// GL_UNIFORM_BUFFER_OFFSET_ALIGNMENT, so this size has to be one.
constexpr std::size_t s_boneBytes = SkinnedMeshRenderer::MaxBones * sizeof(Matrix4);

// Leaves the texture bound, so that the caller can set further parameters. There are no mipmaps,
// so p_filter must be GL_NEAREST or GL_LINEAR; a mipmap filter would make the texture incomplete.
// Without pixels the content is undefined until a pass draws into it.
GLuint MakeTexture(GLint p_inner, int p_width, int p_height, GLenum p_format, GLenum p_type, GLint p_filter,
                   const void* p_pixels = nullptr) {
  GLuint texture = 0;
  glGenTextures(1, &texture);
  glBindTexture(GL_TEXTURE_2D, texture);
  glTexImage2D(GL_TEXTURE_2D, 0, p_inner, p_width, p_height, 0, p_format, p_type, p_pixels);
  for (const GLenum side : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T}) {
    glTexParameteri(GL_TEXTURE_2D, side, GL_CLAMP_TO_EDGE);
  }
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, p_filter);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, p_filter);
  return texture;
}

// Leaves the framebuffer bound: the calls to glDrawBuffers and AddRenderbuffer that follow in the
// constructor act on it.
GLuint MakeTarget(GLuint p_texture, GLenum p_attachment) {
  GLuint target = 0;
  glGenFramebuffers(1, &target);
  glBindFramebuffer(GL_FRAMEBUFFER, target);
  glFramebufferTexture2D(GL_FRAMEBUFFER, p_attachment, GL_TEXTURE_2D, p_texture, 0);
  return target;
}

// Attaches to whichever framebuffer is bound. With p_samples at 0 the storage has a single sample,
// as it must beside a plain texture, since all attachments of a framebuffer need the same number
// of samples.
void AddRenderbuffer(GLenum p_attachment, GLenum p_format, int p_samples, int p_width, int p_height) {
  GLuint buffer = 0;
  glGenRenderbuffers(1, &buffer);
  glBindRenderbuffer(GL_RENDERBUFFER, buffer);
  glRenderbufferStorageMultisample(GL_RENDERBUFFER, p_samples, p_format, p_width, p_height);
  glFramebufferRenderbuffer(GL_FRAMEBUFFER, p_attachment, GL_RENDERBUFFER, buffer);
}

// Reads from the buffer bound to GL_ARRAY_BUFFER at this moment and records it in the bound vertex
// array, so it has to follow the MakeBuffer call it belongs to. A stride of 0 means tightly packed
// values.
void SetFloats(Attribute p_attribute, int p_floats, std::size_t p_stride, std::size_t p_offset) {
  glEnableVertexAttribArray(p_attribute);
  glVertexAttribPointer(p_attribute, p_floats, GL_FLOAT, GL_FALSE, static_cast<GLsizei>(p_stride),
                        reinterpret_cast<const void*>(p_offset));
}

// Leaves the buffer bound. For GL_ELEMENT_ARRAY_BUFFER the binding belongs to the vertex array,
// which therefore has to be bound before.
template <class T>
GLuint MakeBuffer(GLenum p_kind, const std::vector<T>& p_values) {
  GLuint buffer = 0;
  glGenBuffers(1, &buffer);
  glBindBuffer(p_kind, buffer);
  glBufferData(p_kind, static_cast<GLsizeiptr>(p_values.size() * sizeof(T)), p_values.data(), GL_STATIC_DRAW);
  return buffer;
}

}  // namespace

// Builds both stages from one file. Lines before the first marker go to both, those after
// "#vertex" or "#fragment" to that stage alone, and "#draw" lines are dropped. GLSL ES allows no
// initial values for uniforms, so "uniform float _X = 0.5;" becomes "uniform float _X;", and a
// value that matters has to be set by a call.
GLuint BareDrawing::MakeProgram(const std::string& p_shader, const std::string& p_defines) {
  const auto folder = Files::AssetFolder() / "shaders";
  std::string shared, vertex, fragment;
  std::string* part = &shared;
  std::istringstream lines(Files::ReadText(folder / (p_shader + ".glsl")).value());
  for (std::string line; std::getline(lines, line);) {
    if (line == "#vertex") {
      part = &vertex;
    } else if (line == "#fragment") {
      part = &fragment;
    } else if (!line.starts_with("#draw")) {
      *part += (line.starts_with("uniform") ? line.substr(0, line.find(" =")) + ";" : line) + "\n";
    }
  }
  const std::string common = Files::ReadText(folder / "Common.glsl").value();
  const GLuint program = glCreateProgram();
  for (const GLenum kind : {GL_VERTEX_SHADER, GL_FRAGMENT_SHADER}) {
    const bool isVertex = kind == GL_VERTEX_SHADER;
    // The version has to be the very first line. The defines come before the common and shared
    // text, so that conditionals there can see them.
    const std::string source = "#version 300 es\n" + p_defines +
                               (isVertex ? "#define VERTEX\n" : "#define FRAGMENT\n") + common + shared +
                               (isVertex ? vertex : fragment);
    const char* text = source.c_str();
    const GLuint shader = glCreateShader(kind);
    glShaderSource(shader, 1, &text, nullptr);
    glCompileShader(shader);
    glAttachShader(program, shader);
  }
  glLinkProgram(program);
  // glUniform calls write to the program in use, so this has to come before them. A name that the
  // program lacks has location -1, which GL ignores, so the same calls serve each shader.
  glUseProgram(program);
  glUniformBlockBinding(program, glGetUniformBlockIndex(program, "View"), ViewBlock);
  const GLuint bones = glGetUniformBlockIndex(program, "Bones");
  // Unlike a location of -1, an invalid block index would raise a GL error.
  if (bones != GL_INVALID_INDEX) glUniformBlockBinding(program, bones, BonesBlock);
  // Samplers hold unit numbers, not textures; Draw binds the maps to these same units.
  glUniform1i(glGetUniformLocation(program, "u_shadowMap"), ShadowMapUnit);
  glUniform1i(glGetUniformLocation(program, "u_contactMap"), ContactMapUnit);
  glUniform1i(glGetUniformLocation(program, "_MainTex"), FirstPropertyUnit);
  glUniform1f(glGetUniformLocation(program, "_Roughness"), 0.7f);
  return program;
}

// Uses the first submesh alone, so the mesh needs at least one. The caller still has to set the
// programs, which stay 0 here. Colors are not enabled as an array, so the constant that Draw sets
// applies.
BareDrawing::Thing BareDrawing::MakeThing(const Mesh& p_mesh) {
  Thing thing;
  glGenVertexArrays(1, &thing.array);
  glBindVertexArray(thing.array);
  MakeBuffer(GL_ARRAY_BUFFER, p_mesh.positions);
  SetFloats(PositionAttribute, 3, 0, 0);
  MakeBuffer(GL_ARRAY_BUFFER, p_mesh.normals);
  SetFloats(NormalAttribute, 3, 0, 0);
  if (!p_mesh.boneWeights.empty()) {
    MakeBuffer(GL_ARRAY_BUFFER, p_mesh.boneWeights);
    glEnableVertexAttribArray(BonesAttribute);
    // The integer variant keeps the bytes whole, to serve as indices, where glVertexAttribPointer
    // would turn them into floats. The offset is 0, so the indices have to lie at the start of
    // BoneWeights.
    glVertexAttribIPointer(BonesAttribute, 4, GL_UNSIGNED_BYTE, sizeof(BoneWeights), nullptr);
    SetFloats(WeightsAttribute, 4, sizeof(BoneWeights), offsetof(BoneWeights, weights));
  }
  MakeBuffer(GL_ELEMENT_ARRAY_BUFFER, p_mesh.submeshes.front());
  thing.count = static_cast<GLsizei>(p_mesh.submeshes.front().size());
  return thing;
}

// Keeps a pointer to the batch, which has to outlive the thing and stay in place. Draw sends the
// batch's current content, but the count is taken here once, so the batch must not shrink below
// that many indices.
BareDrawing::Thing BareDrawing::MakeThing(const Batch& p_batch) {
  Thing thing;
  thing.batch = &p_batch;
  thing.castsShadow = false;
  glGenVertexArrays(1, &thing.array);
  glBindVertexArray(thing.array);
  thing.vertices = MakeBuffer(GL_ARRAY_BUFFER, p_batch.vertices);
  constexpr std::size_t stride = sizeof(BatchVertex);
  SetFloats(PositionAttribute, 3, stride, offsetof(BatchVertex, position));
  SetFloats(UvAttribute, 2, stride, offsetof(BatchVertex, uv));
  SetFloats(ColorAttribute, 4, stride, offsetof(BatchVertex, color));
  thing.indices = MakeBuffer(GL_ELEMENT_ARRAY_BUFFER, p_batch.indices);
  thing.count = static_cast<GLsizei>(p_batch.indices.size());
  return thing;
}

BareDrawing::BareDrawing(int p_width, int p_height, const Matrix4& p_viewProjection, const Matrix4& p_sun,
                         ViewValues p_view)
    : _width(p_width), _height(p_height), _viewProjection(p_viewProjection), _sun(p_sun), _view(p_view) {
  // Swaps y and z: (3, 0.5, 7) becomes (3, 7, 0.5). Height thus takes the place of depth, and the
  // projection spans 44 units along x and 26 along z. The matrix is symmetric, so it reads the
  // same by rows and by columns.
  const Matrix4 upward{{1, 0, 0, 0, 0, 0, 1, 0, 0, 1, 0, 0, 0, 0, 0, 1}};
  _fromBelow = Matrix4::Orthographic(-22, 22, -13, 13, 0.012f, 0.9f) * upward;
  glGenBuffers(1, &_viewBuffer);
  glGenBuffers(1, &_boneBuffer);
  glGenVertexArrays(1, &_nothing);
  glActiveTexture(GL_TEXTURE0 + FirstPropertyUnit);
  // All bits set gives four bytes of 255, opaque white in either byte order.
  const unsigned white = ~0u;
  _white = MakeTexture(GL_RGBA8, 1, 1, GL_RGBA, GL_UNSIGNED_BYTE, GL_NEAREST, &white);
  _blur = MakeProgram("Contact");

  const GLenum none = GL_NONE;
  _sunMap = MakeTexture(GL_DEPTH_COMPONENT24, 2048, 2048, GL_DEPTH_COMPONENT, GL_UNSIGNED_INT, GL_LINEAR);
  // Applies to the sun's map, still bound. Lookups now return the result of a comparison, which
  // linear filtering can blend. The height map stays without it and with GL_NEAREST, because Blur
  // reads its plain depths.
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
  _sunTarget = MakeTarget(_sunMap, GL_DEPTH_ATTACHMENT);
  // There is no color attachment, so color output is turned off. This is state of the framebuffer
  // that MakeTarget has just bound.
  glDrawBuffers(1, &none);
  _heightMap = MakeTexture(GL_DEPTH_COMPONENT24, 1024, 512, GL_DEPTH_COMPONENT, GL_UNSIGNED_INT, GL_NEAREST);
  _heightTarget = MakeTarget(_heightMap, GL_DEPTH_ATTACHMENT);
  glDrawBuffers(1, &none);
  // Each blur halves one side: 1024x512 becomes 512x512 here, then 512x256 in the contact map.
  _halfMap = MakeTexture(GL_R8, 512, 512, GL_RED, GL_UNSIGNED_BYTE, GL_LINEAR);
  _halfTarget = MakeTarget(_halfMap, GL_COLOR_ATTACHMENT0);
  _contactMap = MakeTexture(GL_R8, 512, 256, GL_RED, GL_UNSIGNED_BYTE, GL_LINEAR);
  _contactTarget = MakeTarget(_contactMap, GL_COLOR_ATTACHMENT0);

  _plain =
      MakeTarget(MakeTexture(GL_RGBA8, p_width, p_height, GL_RGBA, GL_UNSIGNED_BYTE, GL_LINEAR), GL_COLOR_ATTACHMENT0);
  AddRenderbuffer(GL_DEPTH_STENCIL_ATTACHMENT, GL_DEPTH24_STENCIL8, 0, p_width, p_height);
  // Has the size and color format of _plain, which the resolve in Draw needs.
  glGenFramebuffers(1, &_sharp);
  glBindFramebuffer(GL_FRAMEBUFFER, _sharp);
  AddRenderbuffer(GL_COLOR_ATTACHMENT0, GL_RGBA8, 4, p_width, p_height);
  AddRenderbuffer(GL_DEPTH_STENCIL_ATTACHMENT, GL_DEPTH24_STENCIL8, 4, p_width, p_height);
}

// Draws the list in its order, with the shadow programs and without things that cast no shadow if
// p_forShadow is set. It overwrites the matrix in _view, so each pass has to pass its own.
void BareDrawing::DrawAll(const std::vector<Thing>& p_things, const Matrix4& p_viewProjection, bool p_forShadow) {
  _view.viewProjection = p_viewProjection;
  glBindBuffer(GL_UNIFORM_BUFFER, _viewBuffer);
  // New storage for each pass: draws already queued keep the values they were issued with.
  glBufferData(GL_UNIFORM_BUFFER, sizeof(ViewValues), &_view, GL_STREAM_DRAW);
  glBindBufferBase(GL_UNIFORM_BUFFER, ViewBlock, _viewBuffer);
  // The first skinned thing drawn reads its bones at 0, the second at s_boneBytes. That matches
  // what Draw has filled as long as no skinned thing before it is skipped.
  std::size_t bones = 0;
  for (const Thing& thing : p_things) {
    if (p_forShadow && !thing.castsShadow) continue;
    const GLuint program = p_forShadow ? thing.shadowProgram : thing.program;
    glUseProgram(program);
    glUniform4fv(glGetUniformLocation(program, "_Color"), 1, &thing.color.x);
    glUniformMatrix4fv(glGetUniformLocation(program, "u_model"), 1, GL_FALSE, thing.transform.m.data());
    // The identity leaves normals as the mesh has them, so a thing's transform should not turn it.
    const float turn[] = {1, 0, 0, 0, 1, 0, 0, 0, 1};
    glUniformMatrix3fv(glGetUniformLocation(program, "u_normalMatrix"), 1, GL_FALSE, turn);
    if (!thing.bones.empty()) {
      glBindBufferRange(GL_UNIFORM_BUFFER, BonesBlock, _boneBuffer, static_cast<GLintptr>(bones), s_boneBytes);
      bones += s_boneBytes;
    }
    glBindVertexArray(thing.array);
    glDrawElements(GL_TRIANGLES, thing.count, GL_UNSIGNED_INT, nullptr);
  }
}

// Binds the source to the active unit, which Draw has set to FirstPropertyUnit, where _MainTex
// reads. The vertex array has no attributes, so the vertex shader has to find the triangle's
// corners by itself.
void BareDrawing::Blur(GLuint p_target, int p_width, int p_height, GLuint p_texture, float p_fromDepth,
                       Vector2 p_step) {
  glBindFramebuffer(GL_FRAMEBUFFER, p_target);
  glViewport(0, 0, p_width, p_height);
  glBindTexture(GL_TEXTURE_2D, p_texture);
  glUseProgram(_blur);
  glUniform1f(glGetUniformLocation(_blur, "_FromDepth"), p_fromDepth);
  glUniform4f(glGetUniformLocation(_blur, "_Step"), p_step.x, p_step.y, 0, 0);
  glBindVertexArray(_nothing);
  glDrawArrays(GL_TRIANGLES, 0, 3);
}

void BareDrawing::Draw() {
  const auto send = [](const std::vector<Thing>& p_things) {
    for (const Thing& thing : p_things) {
      if (!thing.batch) continue;
      const Batch& batch = *thing.batch;
      // Brings along the thing's index buffer, so that the second upload reaches it. The array
      // buffer is no part of that state and is bound by itself.
      glBindVertexArray(thing.array);
      glBindBuffer(GL_ARRAY_BUFFER, thing.vertices);
      glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(batch.vertices.size() * sizeof(BatchVertex)),
                   batch.vertices.data(), GL_STREAM_DRAW);
      glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(batch.indices.size() * 4), batch.indices.data(),
                   GL_STREAM_DRAW);
    }
  };
  send(inScene);
  send(onScreen);
  glBindBuffer(GL_UNIFORM_BUFFER, _boneBuffer);
  // Room for two skinned things in the scene, with fresh storage, so that draws of the last frame
  // can still read theirs. Each may have at most MaxBones matrices, or it would write past its
  // slot.
  glBufferData(GL_UNIFORM_BUFFER, 2 * s_boneBytes, nullptr, GL_STREAM_DRAW);
  GLintptr place = 0;
  for (const Thing& thing : inScene) {
    if (thing.bones.empty()) continue;
    glBufferSubData(GL_UNIFORM_BUFFER, place, static_cast<GLsizeiptr>(thing.bones.size() * sizeof(Matrix4)),
                    thing.bones.data());
    place += s_boneBytes;
  }
  // The color of things whose vertex array has no color array, such as those made from a mesh.
  glVertexAttrib4f(ColorAttribute, 1, 1, 1, 1);

  // The last frame left the maps bound here. They are drawn into next, and sampling a texture that
  // is also the target gives undefined results.
  glActiveTexture(GL_TEXTURE0 + ShadowMapUnit);
  glBindTexture(GL_TEXTURE_2D, 0);
  glActiveTexture(GL_TEXTURE0 + ContactMapUnit);
  glBindTexture(GL_TEXTURE_2D, 0);
  glActiveTexture(GL_TEXTURE0 + FirstPropertyUnit);
  glBindTexture(GL_TEXTURE_2D, _white);
  glEnable(GL_DEPTH_TEST);
  // glClear obeys the mask too; without it the depth would stay uncleared.
  glDepthMask(GL_TRUE);
  glDisable(GL_CULL_FACE);
  glDisable(GL_BLEND);
  // Pushes depths away a little, more on steep surfaces, so that a surface doesn't shade itself in
  // the later comparison.
  glEnable(GL_POLYGON_OFFSET_FILL);
  glPolygonOffset(1.5f, 1.5f);
  glBindFramebuffer(GL_FRAMEBUFFER, _sunTarget);
  glViewport(0, 0, 2048, 2048);
  glClear(GL_DEPTH_BUFFER_BIT);
  DrawAll(inScene, _sun, true);
  glBindFramebuffer(GL_FRAMEBUFFER, _heightTarget);
  glViewport(0, 0, 1024, 512);
  glClear(GL_DEPTH_BUFFER_BIT);
  DrawAll(inScene, _fromBelow, true);
  glDisable(GL_POLYGON_OFFSET_FILL);
  glDisable(GL_DEPTH_TEST);
  // The steps are one texel of the source: 1/1024 across the height map, then 1/512 down the half
  // map. Only the first source holds depths, hence the 1 and the 0.
  Blur(_halfTarget, 512, 512, _heightMap, 1, {1 / 1024.0f, 0});
  Blur(_contactTarget, 512, 256, _halfMap, 0, {0, 1 / 512.0f});

  glActiveTexture(GL_TEXTURE0 + ShadowMapUnit);
  glBindTexture(GL_TEXTURE_2D, _sunMap);
  glActiveTexture(GL_TEXTURE0 + ContactMapUnit);
  glBindTexture(GL_TEXTURE_2D, _contactMap);
  // Blur has left the half map on this unit, so white has to come back.
  glActiveTexture(GL_TEXTURE0 + FirstPropertyUnit);
  glBindTexture(GL_TEXTURE_2D, _white);
  glBindFramebuffer(GL_FRAMEBUFFER, _sharp);
  glViewport(0, 0, _width, _height);
  glEnable(GL_DEPTH_TEST);
  glEnable(GL_CULL_FACE);
  glEnable(GL_BLEND);
  glBlendFunc(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA);
  glClearColor(0, 0, 0, 1);
  glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
  DrawAll(inScene, _viewProjection, false);

  // Resolves four samples into one. For that, both rectangles must be equal.
  glBindFramebuffer(GL_READ_FRAMEBUFFER, _sharp);
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, _plain);
  glBlitFramebuffer(0, 0, _width, _height, 0, 0, _width, _height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
  glBindFramebuffer(GL_FRAMEBUFFER, _plain);
  // Without depth, the order of onScreen alone decides what covers what. This comes after the
  // resolve, which would overwrite it.
  glDisable(GL_DEPTH_TEST);
  glDisable(GL_CULL_FACE);
  const auto width = static_cast<float>(_width), height = static_cast<float>(_height);
  // One unit is one pixel, with the origin in the lower left corner.
  DrawAll(onScreen, Matrix4::Orthographic(0, width, 0, height, -10'000, 10'000), false);
}

}  // namespace orlax
