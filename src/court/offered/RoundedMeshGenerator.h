#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/render/Mesh.h"
#include "engine/scene/Component.h"

namespace orlax {

/// Makes a court surface: a rectangle with round corners, one unit long and wide, flat or with a thickness. The
/// object's scale stretches it to the field. Made when the component is enabled, and anew by `Regenerate`.
class RoundedMeshGenerator final : public Component {
 public:
  enum class ScaleSource { Transform, Manual };

  float radiusMeters = 1;
  float fieldWidthMeters = 26;
  float fieldLengthMeters = 60;
  int cornerSegments = 12;  // points of each corner, 1 to 64
  float thickness = 0;
  bool centerThicknessOnY = false;  // else it stands on y = 0
  /// Keeps the corners round when the scale stretches the shape unevenly.
  bool compensateNonUniformScale = false;
  ScaleSource scaleSource = ScaleSource::Transform;
  Vector2 manualScaleXZ{1, 1};
  bool generateUVs = true;
  bool updateMeshCollider = false;
  /// The surface's shader stretches the mesh by these properties of its material; the bounds follow it.
  bool useShaderScaledBounds = true;
  std::string shaderLengthProperty = "_Surface_Mesh_Length";
  std::string shaderWidthProperty = "_Surface_Mesh_Width";
  std::string shaderHeightProperty = "_Surface_Mesh_Height";

  void Regenerate();
  const std::shared_ptr<Mesh>& GetMesh() const { return _mesh; }

  void OnEnable() override { Regenerate(); }

 private:
  Vector3 CompensationScale() const;
  void AddPrism(const std::vector<Vector3>& p_top, const std::vector<Vector3>& p_bottom);
  void AddCap(const std::vector<Vector3>& p_ring, Vector3 p_normal);
  void AddVertex(Vector3 p_position, Vector3 p_normal, Vector2 p_uv);
  void AddTriangle(std::size_t p_a, std::size_t p_b, std::size_t p_c);
  void ApplyShaderBounds();

  std::shared_ptr<Mesh> _mesh;
};

}  // namespace orlax
