/*
 * Runs an endless tour of four sports pitches, with three camera views for each. The page sets up
 * an image loader and a tagged camera, and the component on that camera does the rest at each late
 * step: it works out from the clock which view is due, builds another pitch if the sport has
 * changed, and aims the camera. All pitches are built under one id, so the old one is destroyed
 * before the next is made, and the last goes with the component.
 */
#include <array>
#include <utility>

#include "engine/loop/Clock.h"
#include "engine/render/Camera.h"
#include "foundation/picture/ImageLoader.h"
#include "gallery/GalleryPages.h"
#include "gallery/GalleryParts.h"
#include "multisport/pitches/FootballPitch.h"
#include "multisport/pitches/HockeyPitch.h"
#include "venues/pitches/SportPitches.h"

namespace orlax {

namespace {

/// Shows the pitches one after the other, each from three places, four seconds each. Their boards have news.
class PitchTour final : public Component {
 public:
  void OnLateStep() override {
    static constexpr int viewsEach = 3;
    static constexpr std::array<std::pair<Sport, std::array<View, viewsEach>>, 4> sports{{
        {Sport::Football,
         {{{{12, 17, -58}, {22, 0, -2}, 21}, {{0, 54, -58}, {0, 0, -2}, 38}, {{38, 1.7f, -7}, {52, 1.2f, 1}, 40}}}},
        {Sport::USFootball,
         {{{{28, 17, -48}, {38, 0, -2}, 30}, {{0, 54, -58}, {0, 0, -2}, 38}, {{36, 1.8f, -6}, {55, 3.5f, 0}, 45}}}},
        {Sport::Basketball,
         {{{{8, 6.4f, -20}, {9, 1.2f, 0}, 30}, {{0, 17, -20.5f}, {0, 0, 0}, 32}, {{7, 1.7f, -2}, {13, 2.6f, 0}, 45}}}},
        {Sport::Hockey,
         {{{{16, 10.6f, -27}, {17, 0, 0}, 26}, {{0, 34, -34}, {0, 0, 0}, 38}, {{17, 1.7f, -4}, {26, 0.8f, 0}, 45}}}},
    }};
    // Four seconds for each of 4 x 3 = 12 places, so the tour repeats after 48 seconds. At 30
    // seconds the place is 7: 7 / 3 = 2 picks basketball, and 7 % 3 = 1 its second view.
    const int place = static_cast<int>(Time::Now() / 4) % static_cast<int>(sports.size() * viewsEach);
    const auto& [sport, views] = sports[static_cast<std::size_t>(place / viewsEach)];
    // The three views of a sport share one pitch; only the first step and a change of sport build.
    if (!_pitch || _pitch->GetPitchData()->PitchSport != sport) Build(sport);
    Look(*Object().FindComponent<Camera>(), views[static_cast<std::size_t>(place % viewsEach)]);
  }
  void OnDestroy() override { Builder<IPitchController>::Destroy(s_id); }

 private:
  static constexpr const char* s_id = "Gallery";

  void Build(Sport p_sport) {
    Builder<IPitchController>::Destroy(s_id);
    const auto options = std::make_shared<PitchOptions>();
    options->Sport = p_sport;
    options->PitchSize = FieldSizeOf(p_sport);
    options->Templates = SportPitchTemplates();
    if (p_sport == Sport::Hockey) {
      const auto rink = Builder<IPitchController>::Build<HockeyPitchController>(s_id, options);
      // Subscribed before either border is shown, so that no completion is missed.
      rink->BorderAnimCompleted.Add(*rink, &HockeyPitchController::HideBorderAnim);
      const Color team = Color::Hex(0x1f4fb0);
      rink->ShowGoalBorder(team, true);
      rink->ShowShotSpeedBorder({team, "17", "LINDHOLM", "148 km/h"});
      // The member has the base type, so calls that only a hockey rink knows go through the local
      // reference first.
      _pitch = rink;
    } else if (p_sport == Sport::Football) {
      const auto pitch = Builder<IPitchController>::Build<FootballPitchController>(s_id, options);
      pitch->ShowGoalBorder(Color::Hex(0xc22f2f));
      _pitch = pitch;
    } else {
      _pitch = Builder<IPitchController>::Build<PitchController>(s_id, options);
    }
    _pitch->SetActive(true);
  }

  Ref<PitchController> _pitch;
};

}  // namespace

void BuildPitchesPage() {
  SceneObject::Create("Images").AddComponent<ImageLoader>();
  SceneObject& camera = SceneObject::Create("Camera");
  camera.SetTag("MainCamera");
  camera.AddComponent<Camera>();
  camera.AddComponent<PitchTour>();
}

}  // namespace orlax
