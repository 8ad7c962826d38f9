/*
 * Checks that rays hit capsules, boxes and meshes where their surfaces are. Most rays come from
 * one helper that looks along x, so the expected distances can be worked out by hand. Further
 * tests place a collider through its object and parent, and choose among several by distance,
 * layer and state.
 */
#include "engine/scene/Collider.h"
#include "engine/scene/Layers.h"
#include "support/TestWorld.h"

namespace orlax {
namespace {

using ColliderTest = TestWorld;

/// Looks along +x from far away.
std::optional<RayHit> Look(float p_y, float p_z = 0) {
  // It starts at x -10, so a distance of 9 means a hit at x -1.
  return CastRay({{-10, p_y, p_z}, {1, 0, 0}}, 1000);
}

TEST_F(ColliderTest, HitsShapesOnTheirSurface) {
  SceneObject& object = SceneObject::Create("Shape");
  auto& capsule = object.AddComponent<CapsuleCollider>();
  capsule.radius = 1;
  // The height includes both caps: the top is at 2, and the centre of the upper cap at 1.
  capsule.height = 4;
  EXPECT_NEAR(Look(0)->distance, 9.0f, 1e-4f);
  EXPECT_NEAR(Look(1.8f)->distance, 9.4f, 1e-4f);  // on the cap: 0.8 above its centre
  EXPECT_FALSE(Look(2.01f));
  EXPECT_FALSE(Look(0, 1.01f));
  EXPECT_NEAR(CastRay({{0, 10, 0}, {0, -1, 0}}, 100)->distance, 8.0f, 1e-4f);
  capsule.Destroy();
  Frame();

  auto& box = object.AddComponent<BoxCollider>();
  box.size = {2, 4, 6};
  box.centre = {0, 1, 0};
  EXPECT_NEAR(Look(2.9f, 2.9f)->distance, 9.0f, 1e-4f);
  EXPECT_FALSE(Look(-1.1f));
  EXPECT_FALSE(CastRay({{-10, 0, 0}, {-1, 0, 0}}, 1000));
  // Left enabled, the box would be hit at 9, in front of the mesh.
  box.SetEnabled(false);

  auto& mesh = object.AddComponent<MeshCollider>();
  mesh.positions = {{0, 0, 0}, {0, 1, 0}, {0, 0, 1}, {3, 0, 0}, {3, 1, 0}, {3, 0, 1}};
  // The farther triangle comes first, so the nearest hit must win, not the first found. The two
  // are also wound opposite ways, and a ray may meet either side.
  mesh.indices = {3, 4, 5, 0, 2, 1};
  EXPECT_NEAR(Look(0.4f, 0.4f)->distance, 10.0f, 1e-4f);
  EXPECT_FALSE(Look(0.6f, 0.6f));
}

TEST_F(ColliderTest, FollowsThePlaceOfItsObject) {
  SceneObject& parent = SceneObject::Create("Court");
  parent.SetLocalScale({0.5f, 0.5f, 0.5f});
  SceneObject& object = SceneObject::Create("Player", &parent);
  object.SetLocalPosition({4, 0, 0});
  object.SetLocalEulerAngles({0, 0, 90});  // lies along x
  auto& capsule = object.AddComponent<CapsuleCollider>();
  capsule.radius = 1;
  capsule.height = 4;
  const auto hit = Look(0.3f);
  ASSERT_TRUE(hit);
  // The parent halves everything: the centre is at 2, the cap's centre 0.5 before it, and at 0.3
  // from the axis a radius of 0.5 reaches 0.4 further.
  EXPECT_NEAR(hit->point.x, 2.0f - 0.5f - 0.4f, 1e-4f);
  EXPECT_FALSE(Look(0.51f));
}

TEST_F(ColliderTest, GivesTheNearestOnTheAskedLayers) {
  const auto make = [](float p_x, int p_layer) -> SceneObject& {
    SceneObject& object = SceneObject::Create("Object");
    object.SetLocalPosition({p_x, 0, 0});
    object.SetLayer(p_layer);
    object.AddComponent<BoxCollider>();
    return object;
  };
  SceneObject& far = make(8, Layers::Players);
  SceneObject& near = make(4, Layers::Interactable);
  make(0, Layers::Default);
  // The direction is 2 long, but distances count in units of length: near is about 14 away, not 7,
  // and so beyond the limit of 13 below.
  const Ray ray{{-10, 0, 0}, {2, 0, 0}};
  const std::uint32_t layers = 1u << Layers::Players | 1u << Layers::Interactable;
  EXPECT_EQ(&CastRay(ray, 300, layers)->Object(), &near);
  EXPECT_FALSE(CastRay(ray, 13, layers));
  near.SetActive(false);
  EXPECT_EQ(&CastRay(ray, 300, layers)->Object(), &far);
  far.DestroyNow();
  EXPECT_FALSE(CastRay(ray, 300, layers));
}

}  // namespace
}  // namespace orlax
