#pragma once

#include "engine/scene/Component.h"

namespace orlax {

/// Lays its object on the half of the court that is nearer to the main camera, at a distance from the net, so that it
/// can be read from there: its right is the reader's right, its top points to the net.
class ReadFromCamera final : public Component {
 public:
  explicit ReadFromCamera(float p_distance) : _distance(p_distance) {}

  void OnEnable() override;
  void OnDisable() override;

 private:
  void Lay();

  float _distance;
  float _side = -1;  // where television stands
};

}  // namespace orlax
