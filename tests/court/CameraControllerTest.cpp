/*
 * Checks how a camera controller gets its camera from a template, keeps it across scenes and fits
 * its field of view to the screen. Each test builds controllers by name from MakeOptions, which
 * offers a template for NoAR alone, and then reads the resulting Camera.
 */
#include "court/CameraController.h"
#include "engine/render/Screen.h"
#include "support/TestWorld.h"

namespace orlax {
namespace {

class CameraControllerTest : public TestWorld {
 public:
  static std::shared_ptr<CameraTypeOptions> MakeOptions() {
    const Template<BaseCamera> camera("Camera", [](SceneObject& p_root) -> BaseCamera& {
      // The 33 marks a camera as made from this template, which the first test relies on.
      SceneObject::Create("Eye", &p_root).AddComponent<Camera>().fieldOfView = 33;
      return p_root.AddComponent<BaseCamera>();
    });
    const auto options = std::make_shared<CameraTypeOptions>();
    options->CameraTemplates =
        std::make_shared<CameraTemplatesAsset>(std::vector<CameraTemplate>{{CameraMode::NoAR, camera}});
    return options;
  }
};

TEST_F(CameraControllerTest, TheFirstCameraServesLaterScenes) {
  auto& scenes = Scenes::Current();
  scenes.SetBuildList({{"Preload", [] {}}, {"Main", [] {}}});
  scenes.Load("Preload");
  const auto first = Builder<CameraController>::Build("InitialCamera", MakeOptions());
  first->ActivateCamera();
  scenes.Load("Main");
  Frame();
  const auto second = Builder<CameraController>::Build("3D", MakeOptions());
  // Another name and fresh options still yield the controller built before the scene changed.
  EXPECT_EQ(first, second);
  ASSERT_TRUE(second->GetCamera());
  EXPECT_EQ(second->GetCamera()->fieldOfView, 33.0f);
  EXPECT_EQ(second->GetCamera()->nearPlane, 0.01f);
  EXPECT_EQ(Camera::Main(), second->GetCamera());
  second->DeactivateCamera();
  EXPECT_FALSE(second->GetCamera()->IsEnabled());
  EXPECT_EQ(second->GetCamera()->Object().Tag(), "Untagged");
}

TEST_F(CameraControllerTest, AModeWithoutATemplateHasNoCamera) {
  const auto options = MakeOptions();
  options->CameraMode = CameraMode::AR;
  const auto controller = Builder<CameraController>::Build("AR", options);
  EXPECT_FALSE(controller->GetCamera());
  // The count takes in both Build and the GetCamera call above.
  EXPECT_EQ(CountLog("the mode AR", LogLevel::Error), 2);
}

TEST_F(CameraControllerTest, FitsTheFieldOfViewToTheScreen) {
  const auto fieldOfView = [](int p_width, int p_height) {
    Screen::Current().SetSize(p_width, p_height);
    const auto options = MakeOptions();
    // At 1.7 wide to 1 high the result is the fixed 45. At 16:9 and wider it is a polynomial of
    // the aspect ratio: for 2000 by 1000 the ratio is 2, so 60 + 2 * 2 + 0 * 4 + 1 * 8 = 72.
    options->ComputeFOVValues = ComputeFOVValues{45, 60, 2, 0, 1};
    const auto controller = Builder<CameraController>::Build("3D", options);
    controller->ActivateCamera();
    const auto base = controller->GetCamera()->Object().GetComponentInParents<BaseCamera>();
    base->SetCameraFov(-1);
    const float computed = controller->GetCamera()->fieldOfView;
    // Each size needs a controller of its own, so the name is freed and the camera's object
    // destroyed, after the result was read.
    Builder<CameraController>::Destroy("3D");
    base->Object().DestroyNow();
    return computed;
  };
  EXPECT_EQ(fieldOfView(1700, 1000), 45.0f);
  EXPECT_FLOAT_EQ(fieldOfView(1600, 900), 60 + 2 * 16 / 9.0f + std::pow(16 / 9.0f, 3.0f));
  EXPECT_FLOAT_EQ(fieldOfView(2000, 1000), 72.0f);
}

}  // namespace
}  // namespace orlax
