#include "scenes/Gallery.h"

#include <algorithm>

#include "engine/interface/Canvas.h"
#include "engine/render/Camera.h"
#include "scenes/GalleryPages.h"
#include "scenes/gallery/MotionPage.h"

namespace orlax {

namespace {

/// A page that fills the screen with interface elements.
template <void (*Show)(SceneObject&)>
void BuildOnScreen() {
  SceneObject& eye = SceneObject::Create("Camera");
  eye.SetTag("MainCamera");
  auto& camera = eye.AddComponent<Camera>();
  camera.background = Camera::Background::Color;

  SceneObject& screen = CreateRectangle("Screen", nullptr).Object();
  screen.AddComponent<Canvas>();
  screen.AddComponent<CanvasScaler>().SetReferenceResolution({1600, 900});
  Show(screen);
}

}  // namespace

const std::vector<Gallery::Page>& Gallery::Pages() {
  static const std::vector<Page> pages{{"light", &BuildLightPage},
                                       {"motion", &BuildOnScreen<&GalleryPages::ShowMotion>}};
  return pages;
}

void Gallery::Build(int p_page) {
  const int last = static_cast<int>(Pages().size()) - 1;
  Pages()[static_cast<std::size_t>(std::clamp(p_page, 0, last))].build();
}

}  // namespace orlax
