#pragma once

#include "engine/scene/Component.h"
#include "stats3d/HeatmapController.h"

namespace orlax {

/// Raises the mesh on its object to the hills of a grid, to try shapes and materials without any data of a match. The
/// mesh has to lie flat, with corners enough.
class SmoothHeatmapMesh final : public Component {
 public:
  SmoothHeatmapMesh();

  float courtWidth = 20, courtHeight = 17;  // metres along x and z, about the object's place
  float heightMultiplier = 0.2f;            // metres for each of the values from 0 to 9
  HeatGrid heatData;                        // its columns run along z; a single hill at the start

  void OnStep() override;

 private:
  float ValueAt(float p_row, float p_column) const;
};

}  // namespace orlax
