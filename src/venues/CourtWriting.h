#pragma once

#include <vector>

#include "engine/interface/Rectangle.h"
#include "engine/render/CameraFollower.h"

namespace orlax {

class Camera;
class Label;
class Renderer;

/// Stands on the half of the court that is nearer to the main camera, at a distance from the net, and turns to it: its
/// right is the reader's right, and it looks to the net.
class ReadFromCamera final : public CameraFollower {
 public:
  explicit ReadFromCamera(float p_distance) : _distance(p_distance) {}

  void OnWake() override { Turn(); }

 private:
  void FollowCamera(const Camera& p_camera) override;
  void Turn();

  float _distance;
  float _side = -1;  // where television stands
};

/// Lays something upright flat on the court, with its top to the net.
void LayOnCourt(SceneObject& p_object);

/// How much longer letters are along the court than high, so that they look right where it is seen flat. An upright
/// screen shows it from higher up.
constexpr float StretchOnCourt(bool p_isUpright) {
  return p_isUpright ? 1.3f : 2.15f;
}

/// The spaces of the large letters are so narrow that words run together where they are seen flat.
void SetWordsApart(Label& p_text);

/// A label that a camera films for a field of the court: only when its letters have changed, while its opacity goes to
/// the field's material. Balls between the repeats keep their size beside the letters.
class FilmedLabel final : public Component {
 public:
  /// What only films see.
  static constexpr int Layer = 12;

  Ref<Label> Text;
  Ref<Camera> Film;
  Ref<Renderer> Field;
  std::vector<Ref<Rectangle>> Balls;

  void OnEnable() override;
  void OnDisable() override;

 private:
  void Refresh();

  std::string _filmedText;
  float _filmedSize = 0;
};

}  // namespace orlax
