/*
 * Four walls around the field go into a single mesh: for each a board, a bright line on top and as
 * many names as fit. The names' numbers run on from wall to wall, and their colours take turns.
 */
#include "venues/NightBoards.h"

#include <cmath>

#include "ui_kit/styles/Styles.h"
#include "venues/ArenaPictures.h"
#include "venues/MeshSketch.h"

namespace orlax {

void AddNightBoards(SceneObject& p_parent, Vector2 p_half, float p_height) {
  const Color board = Color::Hex(0x0e1a38);
  const float line = p_height * 0.05f, letters = p_height * 0.56f, length = letters * 8;  // of a name
  MeshSketch sketch;
  int name = 0;
  for (const Vector3 in : {Vector3{0, 0, -1}, Vector3{-1, 0, 0}, Vector3{0, 0, 1}, Vector3{1, 0, 0}}) {
    const Vector3 right = Cross(in, Vector3::Up());  // of who looks at it
    // Walls at the ends of z run along x, so length and distance swap their halves.
    const float half = in.x == 0 ? p_half.x : p_half.y, distance = in.x == 0 ? p_half.y : p_half.x;
    const auto at = [&](float p_right, float p_up, float p_in = 0) {
      return in * (p_in - distance) + right * p_right + Vector3{0, p_up, 0};
    };
    sketch.AddFace(at(-half, 0), at(half, 0), at(half, p_height), at(-half, p_height), board);
    sketch.AddFace(at(-half, p_height), at(half, p_height), at(half, p_height + line), at(-half, p_height + line),
                   Paint::Accent);
    // With a height of 1 a name is 4.48 long and takes 4.704, so a wall of 20 holds four, in the
    // middles -7.5, -2.5, 2.5 and 7.5. A wall too short for one gets none, and the loop's division
    // by zero is never reached.
    const int count = static_cast<int>(half * 2 / (length * 1.05f));
    for (int i = 0; i < count; ++i, ++name) {
      const float middle =
          half * (2 * static_cast<float>(i) + 1 - static_cast<float>(count)) / static_cast<float>(count);
      // Names stand a little before the board, as faces in one plane would flicker.
      const float low = (p_height - letters) / 2, before = p_height * 0.02f;
      sketch.AddPicture(at(middle - length / 2, low, before), at(middle + length / 2, low, before),
                        at(middle + length / 2, low + letters, before), at(middle - length / 2, low + letters, before),
                        name % 2 == 0 ? Paint::Ink : Paint::Accent, ArenaPictures::NameOnWall(name));
    }
  }
  auto material = Material::Create("NightBoards");
  material->SetTexture("_MainTex", ArenaPictures::Signs());
  material->SetColor("_Board", board);
  AddMesh(p_parent, "Night boards", sketch.Finish(), material).castsShadow = false;
}

}  // namespace orlax
