/*
 * Puts switches and sliders on a tools page that act on live objects. A switch walks the instances
 * that exist when it is changed and touches those that pass its stadium check, so one built later
 * isn't reached until the next change. The sliders share one placement, which goes as a whole to
 * the match's court at each change.
 */
#include "court/CourtDebugPage.h"

#include <memory>

#include "app_shell/debug/DebugControls.h"
#include "app_shell/debug/DebugOptionsController.h"
#include "court/PitchController.h"
#include "tracked_players/TrackingPlayersController.h"

namespace orlax {

namespace {

void AddSwitch(SceneObject& p_page, const char* p_name, Callback<bool> p_changed) {
  // Choice 0, "Hidden", is the one shown at first, and only choice 1 passes true on.
  AddDebugChoice(p_page, p_name, {"Hidden", "Shown"}, 0,
                 [changed = std::move(p_changed)](int p_choice) { changed(p_choice == 1); });
}

void ShowLines(bool p_isOn) {
  for (const auto& service : Builder<IPitchController>::GetAllInstances()) {
    auto* court = dynamic_cast<PitchController*>(&*service);
    if (!court || !court->GetPitchData() || court->GetPitchData()->PitchType != PitchType::Stadium) continue;
    court->SetStyle(p_isOn ? Style::StadiumWithDebugLines : Style::Default);
  }
}

void ShowCapsules(bool p_isOn) {
  for (const auto& players : Builder<TrackingPlayersController>::GetAllInstances()) {
    // The template named in the build options decides, so players that were built visible keep
    // their look.
    if (players->BuildOptions().PlayerTemplateId != NameOf(PlayerType::InvisibleStadium)) continue;
    players->SetPlayerTemplate(p_isOn ? PlayerType::CapsuleStadium : PlayerType::InvisibleStadium);
  }
}

void ShowBall(bool p_isOn) {
  for (const auto& players : Builder<TrackingPlayersController>::GetAllInstances()) {
    if (players->BuildOptions().BallTemplateId != NameOf(BallType::InvisibleStadium)) continue;
    players->SetBallTemplate(p_isOn ? BallType::FootballStadium : BallType::InvisibleStadium);
  }
}

/// Where the sliders have put the court. A later match's begins at its own place again.
struct Placement {
  // Scales begin at one, so that moving a single slider doesn't shrink the court to nothing along
  // the others.
  Vector3 position, degrees, scale = Vector3::One();
  float uniformScale = 1;

  void Apply() const {
    // Looked up at each change, since the match's court may not be there yet or may have been
    // replaced.
    const auto court = Builder<IPitchController>::GetInstance<PitchController>(Instances::Match);
    if (!court || !court->Root()) return;
    court->Root()->SetLocalPosition(position);
    court->Root()->SetLocalEulerAngles(degrees);
    // Both scales multiply: 2 along x with a uniform 0.5 gives 1.
    court->Root()->SetLocalScale(scale * uniformScale);
  }
};

void AddPlaceSliders(SceneObject& p_page) {
  const auto place = std::make_shared<Placement>();
  const auto add = [&](const char* p_name, float p_least, float p_most, float& p_value) {
    // The value is a field of the shared placement; holding the pointer too keeps that field alive
    // for as long as the slider can call back.
    AddDebugSlider(p_page, p_name, p_least, p_most, p_value, [place, &p_value](float p_now) {
      p_value = p_now;
      place->Apply();
    });
  };
  constexpr float metres = 20, degrees = 180, smallest = 0.1f, largest = 2;
  add("position x", -metres, metres, place->position.x);
  add("position y", -metres, metres, place->position.y);
  add("position z", -metres, metres, place->position.z);
  add("rotation x", -degrees, degrees, place->degrees.x);
  add("rotation y", -degrees, degrees, place->degrees.y);
  add("rotation z", -degrees, degrees, place->degrees.z);
  add("scale x", smallest, largest, place->scale.x);
  add("scale y", smallest, largest, place->scale.y);
  add("scale z", smallest, largest, place->scale.z);
  add("scale", smallest, largest, place->uniformScale);
}

}  // namespace

void AddCourtDebugPage(DebugOptionsController& p_tools) {
  p_tools.AddMenuItem("Court", [](SceneObject& p_page) {
    AddSwitch(p_page, "In a stadium: the pitch's lines", &ShowLines);
    AddSwitch(p_page, "In a stadium: players as capsules", &ShowCapsules);
    AddSwitch(p_page, "In a stadium: the ball", &ShowBall);
    AddPlaceSliders(p_page);
  });
}

}  // namespace orlax
