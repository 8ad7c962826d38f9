/*
 * Checks the surface mesh that RoundedMeshGenerator makes: its counts of points and indices, the
 * roundness of its corners, the winding of its faces and its bounds. The first mesh exists as soon
 * as the component is enabled. After changing a setting, a test calls Regenerate and fetches the
 * mesh again before measuring it.
 */
#include <map>

#include "court/offered/RoundedMeshGenerator.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Collider.h"
#include "support/TestWorld.h"

namespace orlax {
namespace {

class RoundedMeshTest : public TestWorld {
 public:
  /// Every face looks to the side of its normal.
  static void ExpectFacesOutward(const Mesh& p_mesh) {
    const auto& indices = p_mesh.submeshes.front();
    for (std::size_t i = 0; i < indices.size(); i += 3) {
      // For a = (0, 0, 0), b = (1, 0, 0), c = (0, 0, 1) the cross product is (0, -1, 0), and its
      // dot with an upward normal is -1. A triangle without area gives 0 and fails as well.
      const Vector3 a = p_mesh.positions[indices[i]], b = p_mesh.positions[indices[i + 1]];
      const Vector3 c = p_mesh.positions[indices[i + 2]];
      // Counter-clockwise as seen from outside, in left-handed axes
      EXPECT_LT(Dot(Cross(b - a, c - a), p_mesh.normals[indices[i]]), 0) << "triangle " << i / 3;
    }
  }

  // Must stay declared before generator, whose initializer uses it.
  SceneObject& object = SceneObject::Create("Surface");
  RoundedMeshGenerator& generator = object.AddComponent<RoundedMeshGenerator>();
};

TEST_F(RoundedMeshTest, FlatUnitShapeWithRoundCorners) {
  const Mesh& mesh = *generator.GetMesh();  // made when it was enabled
  // One point in the middle and 12 for each of the four corners, 49 in all.
  EXPECT_EQ(mesh.positions.size(), 1u + 4 * 12);
  EXPECT_EQ(mesh.GetBounds().Size(), Vector3(1, 0, 1));
  // Points of the corner lie on its circle.
  constexpr float radius = 1.0f / 26;
  for (std::size_t i = 1; i <= 12; ++i) {
    EXPECT_NEAR(Distance(mesh.positions[i], {0.5f - radius, 0, 0.5f - radius}), radius, 1e-5f);
  }
  ExpectFacesOutward(mesh);

  // Without a radius each corner shrinks to one point: 1 + 4 points, and four triangles around the
  // middle.
  generator.radiusMeters = 0;
  generator.Regenerate();
  EXPECT_EQ(generator.GetMesh()->positions.size(), 5u);
  EXPECT_EQ(generator.GetMesh()->Indices().size(), 12u);
}

TEST_F(RoundedMeshTest, CornersStayRoundWhenTheScaleStretchesThem) {
  object.SetLocalScale({60, 1, 26});
  generator.compensateNonUniformScale = true;
  generator.Regenerate();
  EXPECT_EQ(generator.GetMesh()->GetBounds().Size(), Vector3(1, 0, 1));
  for (std::size_t i = 1; i <= 12; ++i) {
    // In the scene the shape is 60 by 26, so a corner of radius 1 has its centre at (30 - 1, 13 -
    // 1). Uncompensated, a radius of 1 / 26 would become 60 / 26, about 2.3, along x.
    EXPECT_NEAR(Distance(object.ToWorld(generator.GetMesh()->positions[i]), {29, 0, 12}), 1, 1e-3f);
  }
}

TEST_F(RoundedMeshTest, APrismIsClosedAndSolid) {
  generator.thickness = 0.2f;
  generator.centerThicknessOnY = true;
  generator.updateMeshCollider = true;
  generator.cornerSegments = 100;  // 64 at most
  generator.Regenerate();
  Mesh& mesh = *generator.GetMesh();
  const std::size_t ring = 4 * 64;
  // Two caps, each with a middle and a ring, take 2 + 2 rings of points, which leaves 4 rings for
  // the sides. Indices are 3 per ring point for each cap and 6 for the two side triangles: 12 in
  // all.
  EXPECT_EQ(mesh.positions.size(), 2 + 6 * ring);
  EXPECT_EQ(mesh.Indices().size(), 12 * ring);
  EXPECT_EQ(mesh.GetBounds().Size(), Vector3(1, 0.2f, 1));
  EXPECT_NEAR(mesh.GetBounds().centre.y, 0, 1e-6f);
  ExpectFacesOutward(mesh);
  EXPECT_EQ(object.GetComponent<MeshCollider>()->indices, mesh.Indices());
}

TEST_F(RoundedMeshTest, BoundsFollowTheShaderThatStretchesIt) {
  auto& renderer = object.AddComponent<MeshRenderer>();
  renderer.SetMaterial(Material::Create("Lit"));
  generator.Regenerate();
  EXPECT_EQ(renderer.mesh, generator.GetMesh());
  EXPECT_EQ(renderer.mesh->GetBounds().Size(), Vector3(1, 0, 1));
  renderer.SetMaterial(Material::Create("TennisCourt"));
  renderer.OwnMaterial().SetFloat("_Surface_Mesh_Length", 38);
  renderer.OwnMaterial().SetFloat("_Surface_Mesh_Height", 1);
  renderer.OwnMaterial().SetFloat("_Surface_Mesh_Width", 20);
  // The stretching happens in the shader, so the positions alone would give bounds that are too
  // small; they are taken from the material's values when the mesh is regenerated.
  generator.Regenerate();
  EXPECT_EQ(renderer.mesh->GetBounds().Size(), Vector3(38, 1, 20));
}

}  // namespace
}  // namespace orlax
