#pragma once

namespace orlax {

class SceneObject;

namespace GalleryPages {

/// Every ease as a line with a ball that runs along it, and what sequences can do. Fills the parent's rectangle.
void ShowMotion(SceneObject& p_page);

}  // namespace GalleryPages

}  // namespace orlax
