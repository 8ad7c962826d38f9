/*
 * Builds in code the app's loading screen with its failure screens, the exit button and the splash
 * logo. Each is a template, a function that fills the root it is given and returns its main
 * component. The loading template makes full-size screens under one canvas and stores them, their
 * buttons and their groups in the LoadingView's fields, which is how the view reaches them.
 */
#include "scenes/LoadingScreens.h"

#include "app_shell/LoadingView.h"
#include "app_shell/host/ExitAppButton.h"
#include "app_shell/splash/SplashScreenTemplate.h"
#include "engine/interface/Button.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Label.h"
#include "engine/interface/Picture.h"
#include "engine/interface/Rectangle.h"

namespace orlax {

namespace {

Label& Write(SceneObject* p_parent, const char* p_text, float p_y, float p_size) {
  Label& label = CreateElement<Label>(p_text, p_parent);
  label.SetText(p_text);
  label.SetFontSize(p_size);
  label.GetRectangle().SetSize({500, 40});
  label.GetRectangle().SetAnchoredPosition({0, p_y});
  return label;
}

// The Button goes on the picture's own object, so a caller can reach the Rectangle of the whole
// button through button.Object(), as ExitButton does.
Button& MakeButton(SceneObject* p_parent, const char* p_text) {
  Picture& ground = CreateElement<Picture>(p_text, p_parent);
  ground.GetRectangle().SetSize({200, 44});
  ground.SetColor(Color::Hex(0xc9f24d));
  Write(&ground.Object(), p_text, 0, 14).SetColor(Color::Black());
  return ground.Object().AddComponent<Button>();
}

}  // namespace

const Template<LoadingView> LoadingScreens("Loading", [](SceneObject& p_root) -> LoadingView& {
  Canvas& canvas = p_root.AddComponent<Canvas>();
  canvas.SetSortingOrder(1000);
  auto& scaler = p_root.AddComponent<CanvasScaler>();
  scaler.SetReferenceResolution({812, 375});
  scaler.SetMatchHeight(1);
  auto& view = p_root.AddComponent<LoadingView>();
  view.RootCanvasGroup = p_root.AddComponent<CanvasGroup>();
  // Anchors at opposite corners make the ground cover the root at any screen size. As a touch
  // target it takes the touches that land on it.
  const auto screen = [&](const char* p_name) -> SceneObject& {
    Picture& ground = CreateElement<Picture>(p_name, &p_root);
    ground.GetRectangle().SetAnchors({0, 0}, {1, 1});
    ground.GetRectangle().Fill();
    ground.SetColor(Color::Hex(0x0a101c));
    ground.SetTouchTarget(true);
    return ground.Object();
  };
  const auto group = [](SceneObject& p_parent, const char* p_name) -> CanvasGroup& {
    return CreateElement<CanvasGroup>(p_name, &p_parent);
  };
  view.LoadingScreen = screen("LoadingScreen");
  view.Logo = CreateRectangle("Logo", view.LoadingScreen.Get()).Object();
  view.LogoGroup = view.Logo->AddComponent<CanvasGroup>();
  view.AuraGroup = group(*view.LoadingScreen, "Aura");
  view.LoadingGroup = group(*view.LoadingScreen, "Dots");
  view.SponsorGroup = group(*view.LoadingScreen, "Sponsor");
  for (int i = 0; i < 3; ++i) view.Dots.push_back(group(view.LoadingGroup->Object(), "Dot"));
  const auto failure = [&](const char* p_name, const char* p_title) -> SceneObject& {
    SceneObject& made = screen(p_name);
    Write(&made, p_title, 60, 26);
    return made;
  };
  view.FailScreen = failure("Fail", "Something went wrong on our side.");
  view.RetryButton = MakeButton(view.FailScreen.Get(), "Try again");
  // Lies at -60 where the title lies at 60; both boxes are 40 high, which leaves the 44 high
  // button room between them.
  view.ErrorCode = Write(view.FailScreen.Get(), "", -60, 11);
  view.MatchIdScreen = failure("MatchId", "There is no such match");
  view.BlockedScreen = failure("Blocked", "This match isn't available");
  view.TooEarlyScreen = failure("TooEarly", "Not long now");
  view.RegionScreen = failure("Region", "Not available in your region");
  // The first failure screen isn't in this list, since it has a retry button instead. BackButtons
  // keeps the order of the list.
  for (const auto& one : {view.MatchIdScreen, view.BlockedScreen, view.TooEarlyScreen, view.RegionScreen}) {
    view.BackButtons.push_back(MakeButton(one.Get(), "Go back"));
  }
  return view;
});

const Template<ExitAppButton> ExitButton("Exit", [](SceneObject& p_root) -> ExitAppButton& {
  auto& exit = p_root.AddComponent<ExitAppButton>();
  exit.Canvas = p_root.AddComponent<Canvas>();
  exit.CanvasGroup = p_root.AddComponent<CanvasGroup>();
  Button& button = MakeButton(&p_root, "X");
  // MakeButton gave a width of 200; the two insets replace its size with 44 by 44, 12 units from
  // the top right corner.
  button.Object().GetComponent<Rectangle>()->SetInset(Edge::Right, 12, 44);
  button.Object().GetComponent<Rectangle>()->SetInset(Edge::Top, 12, 44);
  button.Clicked.Add(exit, &ExitAppButton::OnExitClicked);
  return exit;
});

std::shared_ptr<const SplashScreenTemplatesAsset> SplashLogos() {
  const Template<SplashScreenTemplate> logo("Logo", [](SceneObject& p_root) -> SplashScreenTemplate& {
    auto& splash = p_root.AddComponent<SplashScreenTemplate>();
    // Root is the label's object, a child of p_root, and not p_root itself.
    splash.Root = Write(&p_root, "ORLAX", 18, 62).Object();
    return splash;
  });
  return std::make_shared<SplashScreenTemplatesAsset>(SplashScreenTemplatesAsset{{{"one-logo", logo}}});
}

}  // namespace orlax
