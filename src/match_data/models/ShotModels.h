#pragma once

#include <string>

#include "engine/documents/Record.h"

namespace orlax::match {

/// A place on the court as a share of its size along x and along the other ground axis; z is a height.
struct ShotCoordinates {
  float x = 0, y = 0, z = 0;
  ORLAX_RECORD(ShotCoordinates, x, y, z)
};

struct VisuShotCoordinates {
  std::optional<ShotCoordinates> bounce, hit;
  ORLAX_RECORD(VisuShotCoordinates, bounce, hit)
};

struct ShotResult {
  static constexpr int Ace = 1;

  int id = 0;
  ORLAX_RECORD(ShotResult, id)
};

/// One shot of a 3D statistics document.
struct ARVisuShot {
  std::string id;
  int serve = 0;  // 1 or 2
  ShotResult result;
  VisuShotCoordinates coordinates;
  ORLAX_RECORD(ARVisuShot, id, serve, result, coordinates)
};

struct HeatmapRootModel {
  int column = 0, row = 0, width = 0, height = 0;
  ORLAX_RECORD(HeatmapRootModel, column, row, width, height)
};

}  // namespace orlax::match
