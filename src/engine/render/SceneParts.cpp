/*
 * Puts renderers, cameras, lights and skies into process-wide lists in their constructors and
 * takes them out in their destructors. The lists hold plain pointers and own nothing; a renderer
 * is entered before its derived part is built.
 */
#include "engine/render/SceneParts.h"

#include <algorithm>

#include "engine/core/ProcessWide.h"
#include "engine/render/Camera.h"
#include "engine/render/Light.h"
#include "engine/render/Renderer.h"

namespace orlax {

namespace {
ProcessWide<SceneParts> s_parts;
}

SceneParts& SceneParts::Current() {
  return *s_parts;
}

Renderer::Renderer() {
  s_parts->renderers.push_back(this);
}
Renderer::~Renderer() {
  std::erase(s_parts->renderers, this);
}
Camera::Camera() {
  s_parts->cameras.push_back(this);
}
Camera::~Camera() {
  std::erase(s_parts->cameras, this);
}
Light::Light() {
  s_parts->lights.push_back(this);
}
Light::~Light() {
  std::erase(s_parts->lights, this);
}
Sky::Sky() {
  s_parts->skies.push_back(this);
}
Sky::~Sky() {
  std::erase(s_parts->skies, this);
}

}  // namespace orlax
