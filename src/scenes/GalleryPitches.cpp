/*
 * Shows sports pitches in turn to the page's camera. BuildPitchesPage puts the camera and the tour
 * on one object, and from then on the clock alone decides what is seen: each late step works out
 * the sport and the viewpoint anew, swaps the pitch when the sport has changed, and points the
 * camera.
 */
#include <array>
#include <utility>

#include "engine/loop/Clock.h"
#include "engine/render/Camera.h"
#include "scenes/GalleryPages.h"
#include "scenes/GalleryParts.h"
#include "scenes/sports/SportPitches.h"

namespace orlax {

namespace {

/// Shows the pitches one after the other, each from three places, four seconds each.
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
    // Counts viewpoints through the whole tour, 4 sports by 3 views, and wraps after 48 seconds.
    // At 30 seconds, 30 / 4 gives 7: 7 / 3 picks the third sport, basketball, and 7 % 3 its second
    // view.
    const int place = static_cast<int>(Time::Now() / 4) % static_cast<int>(sports.size() * viewsEach);
    const auto& [sport, views] = sports[static_cast<std::size_t>(place / viewsEach)];
    if (!_pitch || _pitch->PitchSport != sport) Build(sport);
    Look(*Object().FindComponent<Camera>(), views[static_cast<std::size_t>(place % viewsEach)]);
  }

 private:
  void Build(Sport p_sport) {
    if (_pitch) _pitch->Object().DestroyNow();
    const auto asset = SportPitchTemplates();
    for (const auto& entry : asset->Templates) {
      if (entry.Sport == p_sport) _pitch = entry.PitchTemplate.Make();
    }
    // OnLateStep compares this mark with the wanted sport, so the pitch stays until the sport
    // changes.
    _pitch->PitchSport = p_sport;
  }

  Ref<PitchData> _pitch;
};

}  // namespace

void BuildPitchesPage() {
  SceneObject& camera = SceneObject::Create("Camera");
  camera.SetTag("MainCamera");
  camera.AddComponent<Camera>();
  camera.AddComponent<PitchTour>();
}

}  // namespace orlax
