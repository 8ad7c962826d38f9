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
    static constexpr std::array<std::pair<Sport, std::array<View, viewsEach>>, 1> sports{{
        {Sport::Football,
         {{{{12, 17, -58}, {22, 0, -2}, 21}, {{0, 54, -58}, {0, 0, -2}, 38}, {{38, 1.7f, -7}, {52, 1.2f, 1}, 40}}}},
    }};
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
