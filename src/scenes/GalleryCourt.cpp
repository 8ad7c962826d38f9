/*
 * Shows the first court template lengthwise from 9.2 units up, through a camera with a narrow view
 * of 30 degrees.
 */
#include "engine/render/Camera.h"
#include "scenes/GalleryPages.h"
#include "scenes/TennisCourtTemplate.h"

namespace orlax {

void BuildCourtPage() {
  SceneObject& camera = SceneObject::Create("Camera");
  camera.SetTag("MainCamera");
  camera.SetPosition({-27.5f, 9.2f, 0});
  camera.LookAt({-1.5f, 0, 0});
  camera.AddComponent<Camera>().fieldOfView = 30;
  TennisPitchTemplates()->Templates.front().PitchTemplate.Make();
}

}  // namespace orlax
