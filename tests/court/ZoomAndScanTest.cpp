/*
 * Checks a magnifier worked by two fingers, the pages of a pitch scan and the debug pages that
 * belong to it. In the zoom test a watched camera is drawn into a picture while magnified, and a
 * second camera narrows its field of view; touches and clicks come from simulated window input.
 * The scan tests call the view or tap the debug menu and then look at which objects are active and
 * what the labels say. Components that need references are put on an inactive root, filled in and
 * only then activated.
 */
#include <algorithm>

#include "app_shell/debug/DebugOptionsController.h"
#include "court/CameraController.h"
#include "court/offered/PitchRecoPages.h"
#include "court/offered/PitchRecoView.h"
#include "court/offered/ZoomInZoomOut.h"
#include "engine/interface/Button.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/Hand.h"
#include "engine/interface/Label.h"
#include "engine/interface/Picture.h"
#include "engine/scene/Collider.h"
#include "engine/scene/Layers.h"
#include "foundation/touch/IInteractable.h"
#include "foundation/touch/InteractablesManager.h"
#include "support/TestWorld.h"
#include "support/WindowInput.h"

namespace orlax {
namespace {

/// A magnifier before a camera that looks at one thing.
class ZoomTest : public TestWorld {
 public:
  // Counts its clicks, which shows whether a click still finds the object straight ahead while the
  // picture is magnified.
  struct Thing final : Component, IInteractable {
    void OnClickAction() override { ++clicks; }
    int clicks = 0;
  };

  ZoomTest() {
    Screen::Current().SetSize(1000, 500);
    const Template<BaseCamera> camera("Camera", [](SceneObject& p_root) -> BaseCamera& {
      // The field of view without zoom. The tests divide it by the magnification: 60 / 2 = 30 and
      // 60 / 3 = 20.
      p_root.AddComponent<Camera>().fieldOfView = 60;
      return p_root.AddComponent<BaseCamera>();
    });
    const auto options = std::make_shared<CameraTypeOptions>();
    options->CameraTemplates =
        std::make_shared<CameraTemplatesAsset>(std::vector<CameraTemplate>{{CameraMode::NoAR, camera}});
    Builder<CameraController>::Build("AR", options)->ActivateCamera();
    watched = Builder<CameraController>::GetInstance("AR")->GetCamera();

    SceneObject& object = SceneObject::Create("Thing");
    object.SetPosition({0, 0, 20});
    object.AddComponent<BoxCollider>();
    thing = object.AddComponent<Thing>();

    SceneObject& root = SceneObject::Create("Zoom");
    // Stays inactive until the zoom's fields are set, because it may need them as soon as it is
    // enabled.
    root.SetActive(false);
    SceneObject& canvas = SceneObject::Create("Canvas", &root);
    canvas.AddComponent<Canvas>();
    picture = CreateElement<Picture>("Picture", &canvas);
    picture->Object().SetLayer(Layers::IgnoreRaycast);
    near = SceneObject::Create("Near", &root).AddComponent<Camera>();
    zoom = root.AddComponent<ZoomInZoomOut>();
    zoom->_ImageBackground = picture;
    zoom->_Camera = near;
    zoom->_LayerNameZoomTexture = "Slide";
    root.SetActive(true);
    Frame();
  }

  void Spread(float p_from, float p_to) {
    // Two fingers stand at equal distances left and right of the middle, so the pinch enlarges by
    // p_to / p_from: 50 to 100 is twice. Both are lifted at the end, and the next pinch starts
    // afresh from the zoom reached.
    for (const float half : {p_from, p_to}) {
      input.Touch(0, {500 - half, 250});
      input.Touch(1, {500 + half, 250});
      Frame();
    }
    Frame();
    input.Lift(0);
    input.Lift(1);
    Frame();
  }
  void Click() {
    input.MoveMouse({500, 250});
    input.Press();
    Frame();
    input.Release();
    Frame();
  }

  WindowInput input;
  Ref<Camera> watched, near;
  Ref<Picture> picture;
  Ref<ZoomInZoomOut> zoom;
  Ref<Thing> thing;
};

TEST_F(ZoomTest, APinchMagnifiesThePictureUpToThreeTimes) {
  // Without Init the same pinch must change nothing; the watched camera keeps drawing to the
  // screen.
  Spread(50, 100);  // before anybody wants it
  EXPECT_FALSE(watched->target);

  zoom->Init(true, "AR");
  Spread(50, 100);
  EXPECT_TRUE(watched->target);
  EXPECT_NEAR(near->fieldOfView, 30, 0.1);
  EXPECT_FALSE(InteractablesManager::CurrentZoomValueIsDefault());
  Click();
  EXPECT_EQ(thing->clicks, 1);  // what is seen there

  // Twice from before times four would be eight, but three is the limit, for the field of view and
  // the picture's scale alike.
  Spread(50, 200);
  EXPECT_NEAR(near->fieldOfView, 20, 0.1);
  EXPECT_NEAR(picture->Object().LocalScale().x, 3, 0.01);
  // A tenth of three is below one, so the zoom ends completely: the camera gets the screen back
  // and the shared zoom state is reset.
  Spread(200, 20);
  EXPECT_FALSE(watched->target);  // back on the screen
  EXPECT_TRUE(InteractablesManager::CurrentZoomValueIsDefault());
  EXPECT_FALSE(InteractablesManager::IsInZoomMode());
}

using ScanTest = TestWorld;

TEST_F(ScanTest, ShowsOnePageAtATimeAndWhatWentWrong) {
  SceneObject& root = SceneObject::Create("Scan");
  root.SetActive(false);
  const auto child = [&](const char* p_name) { return Ref<SceneObject>(SceneObject::Create(p_name, &root)); };
  auto& view = root.AddComponent<TemplatePitchRecoView>();
  view._Root = child("Root");
  view._ButtonScan = child("Scan")->AddComponent<Button>();
  view._ButtonScanAgain = child("Again")->AddComponent<Button>();
  view._ButtonPage = child("Start"), view._WaitForResponsePage = child("Wait");
  view._SuccessPage = child("Success"), view._FailPage = child("Fail");
  view._FailClient = child("Client"), view._FailServer = child("Server"), view._FailTimeout = child("Timeout");
  root.SetActive(true);
  // Joins the names of all active pages, so a page left open by mistake makes the comparison fail.
  const auto shown = [&] {
    std::string names;
    for (const auto& part : {view._ButtonPage, view._WaitForResponsePage, view._SuccessPage, view._FailPage}) {
      if (part->IsActiveSelf()) names += part->Name();
    }
    return names;
  };
  EXPECT_FALSE(view._Root->IsActiveSelf());
  view.ShowStartPRView();
  EXPECT_TRUE(view._Root->IsActiveSelf());
  EXPECT_EQ(shown(), "Start");
  int photos = 0;
  view.TakePhotoClickedEvent.Add(view, [&] { ++photos; });
  // Both scan buttons raise the same event, which is why the count is 2 after the other one is
  // pressed.
  view._ButtonScan->Clicked.Raise();
  view.ShowPROnGoingView();
  EXPECT_EQ(shown(), "Wait");
  // A failed camera image is shown under the timeout message, not as a fault of the client.
  view.ShowPRFailedView(PitchRecoView::FailDescription::ErrorCPUImage);
  EXPECT_EQ(shown(), "Fail");
  EXPECT_TRUE(view._FailTimeout->IsActiveSelf() && !view._FailClient->IsActiveSelf());
  view._ButtonScanAgain->Clicked.Raise();
  EXPECT_EQ(photos, 2);

  bool isDone = false;
  // The callback comes about two seconds later, between 1.9 and 2.1, and hiding the view in the
  // meantime does not cancel it.
  view.ShowPRSuccessView([&] { isDone = true; });
  EXPECT_EQ(shown(), "Success");
  view.Hide();
  Advance(1.9);
  EXPECT_FALSE(isDone);
  Advance(0.2);
  EXPECT_TRUE(isDone);
}

TEST_F(ScanTest, TestDevicesCorrectTheCourtAndReadTheLatestScans) {
  Screen::Current().SetSize(812, 375);
  auto& menu = SceneObject::Create("Menu").AddComponent<DebugOptionsController>();
  auto& offset = SceneObject::Create("Offset").AddComponent<DebugMenuPagePROffset>();
  auto& scans = SceneObject::Create("Scans").AddComponent<DebugMenuPagePRLogs>();
  scans._VersionInfos = "version 3";
  // All six values start further than 4 from zero. The tap in the middle of one slider brings that
  // value near 0, so exactly one is counted below.
  offset.Position = {-5, -5, -5};
  offset.Rotation = {-180, -180, -180};
  Frame();
  menu.SetRemoteConfigAsReceived(true);
  const auto tap = [&](const char* p_name) {
    Hand::Tap(p_name);
    Advance(0.1);
  };
  for (const char* name : {"Debug", "Settings", "PROffset", "Slider"}) tap(name);  // one of six, in its middle
  const float values[] = {offset.Position.x, offset.Position.y, offset.Position.z,
                          offset.Rotation.x, offset.Rotation.y, offset.Rotation.z};
  EXPECT_EQ(std::ranges::count_if(values, [](float p_value) { return std::abs(p_value) < 4; }), 1);

  tap("PRLogs");
  // Only the last ten scans are kept, oldest first under the version: after twelve, 1 and 2 are
  // gone and the list runs from 3 to 12.
  for (int i = 1; i <= 12; ++i) scans.AddPitchRecoLog("scan " + std::to_string(i));
  EXPECT_TRUE(std::ranges::any_of(Scenes::Current().FindAll<Label>(), [](const auto& p_label) {
    return p_label->Text().starts_with("version 3\nscan 3\n") && p_label->Text().ends_with("scan 12");
  }));
}

}  // namespace
}  // namespace orlax
