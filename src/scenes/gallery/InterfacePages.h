#pragma once

namespace orlax {

class SceneObject;

/// Pages of the gallery that show texts and the interface. Each fills an element of 1600 x 800 units.
namespace GalleryPages {

void ShowTexts(SceneObject& p_page);
void ShowList(SceneObject& p_page);
void ShowControls(SceneObject& p_page);
void ShowMasks(SceneObject& p_page);
/// Boards that stand in the scene, around its origin.
void ShowBoards(SceneObject& p_page);

}  // namespace GalleryPages

}  // namespace orlax
