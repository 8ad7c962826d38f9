/*
 * Shows a team's shots as pins on the pitch and, for a selected one, the goalmouth, a trail to it
 * and a panel of totals. New events pass through OnEventsReceived to ShowPinsForCurrentTeam, which
 * reuses the pins it has. A touch on a pin goes to MatchEventSelection and comes back through
 * OnEventSelected to SelectPin; ActivateMainView undoes the selection. _chosenEventId keeps the
 * wish apart from the selected pin, so it outlives a rebuild of the pins. Show and Hide must
 * alternate, as they register handlers and swap the camera's blend.
 */
#include "multisport/statistics/VisualizationControllerTeamShotmapFootball.h"

#include <algorithm>

#include "engine/interface/Label.h"
#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
#include "match_data/receivers/TwoTeamsMatchInfos.h"
#include "multisport/statistics/Canvas3DStatsController.h"
#include "multisport/statistics/FootballShots.h"
#include "multisport/statistics/GoalmouthPositionController.h"
#include "multisport/statistics/GrowingLine.h"
#include "multisport/statistics/ShotPinControllerFootball.h"
#include "multisport/statistics/StatisticsView.h"
#include "ui_kit/translations/TranslationsExtensions.h"

namespace orlax {

namespace {

Ref<CameraBrain> MainBrain() {
  const Ref<Camera> camera = Camera::Main();
  return camera ? camera->GetComponent<CameraBrain>() : Ref<CameraBrain>();
}

}  // namespace

// --- Shown and hidden

void VisualizationControllerTeamShotmapFootball::LoadTranslation() {
  Write(*_PlaceholderText, Translate("3DStats_Shotmap_Placeholder"));
}

void VisualizationControllerTeamShotmapFootball::Show() {
  // A second run would register the handlers twice and save _CameraBlend as if it were the
  // camera's own blend.
  if (Object().IsActive()) return;
  VisualizationControllerTeam::Show();
  MatchEventSelection::RegisterToObjectSelectedEvent(
      {*this, &VisualizationControllerTeamShotmapFootball::OnEventSelected});
  MatchEventSelection::RegisterToObjectUnSelectedEvent(
      {*this, &VisualizationControllerTeamShotmapFootball::OnEventUnSelected});
  if (const Ref<CameraBrain> brain = MainBrain()) _defaultBlend = std::exchange(brain->defaultBlend, _CameraBlend);
  _pinCount = 0;  // all of them come anew
  ShowPinsForCurrentTeam();
  using Self = VisualizationControllerTeamShotmapFootball;
  _events.Follow(ShotsIn(Infos().databaseId), [this] { return SynchroTimestamp(); }, {*this, &Self::OnEventsReceived});
}

void VisualizationControllerTeamShotmapFootball::Hide() {
  if (!Object().IsActive()) return;
  _events.Stop();
  ActivateMainView();
  MatchEventSelection::UnregisterToObjectSelectedEvent(
      {*this, &VisualizationControllerTeamShotmapFootball::OnEventSelected});
  MatchEventSelection::UnregisterToObjectUnSelectedEvent(
      {*this, &VisualizationControllerTeamShotmapFootball::OnEventUnSelected});
  const Ref<CameraBrain> brain = MainBrain();
  if (brain && _defaultBlend) brain->defaultBlend = *_defaultBlend;
  _defaultBlend.reset();
  VisualizationControllerTeam::Hide();
}

void VisualizationControllerTeamShotmapFootball::OnEventsReceived(const DataCollection& p_events) {
  auto shots = ShotsAmong(p_events);
  // The first answer is handled even when it has no shots: the list is then equal to the empty one
  // at the start, but the placeholder has to appear. The exchange stands first so that it runs in
  // any case.
  if (std::exchange(_haveShotsCome, true) && shots == _shotEvents) return;
  _shotEvents = std::move(shots);
  ShowPinsForCurrentTeam();
  // The rebuild may have dropped the selected shot. If it is still there, or was found again, just
  // the totals are renewed.
  if (_currentShotPinController) {
    ShowStatsPanel();
  } else {
    ActivateMainView();
  }
}

void VisualizationControllerTeamShotmapFootball::ChangeTeamSelected(const match::Team& p_team) {
  if (p_team.id == _currentTeamId) return;
  _currentTeamId = p_team.id;
  const bool isHome = TwoTeamsStaticMatchInfosController::Current().IsHomeTeam(p_team.id);
  // Shots are placed as if the team attacked towards +x; half a turn of the root sends the
  // visitors' shots to the other end.
  _ShotPinsRoot->SetLocalEulerAngles({0, isHome ? 0.0f : 180.0f, 0});
  _StatsPanel->UpdateTeamInfo(p_team);
  // Comes before the new pins, so that the choice made for the former team is forgotten and not
  // looked for among them.
  ActivateMainView();
  ShowPinsForCurrentTeam();
}

// --- The pins

void VisualizationControllerTeamShotmapFootball::ShowPinsForCurrentTeam() {
  const Vector2 pitch = Pitch().PitchSize;
  const auto& teams = TwoTeamsStaticMatchInfosController::Current();
  const Color color = (teams.IsHomeTeam(_currentTeamId) ? teams.Home : teams.Away).team;
  std::size_t count = 0, newCount = 0;
  for (const match::FootBallMatchEvent& event : _shotEvents) {
    if (event.teamId != _currentTeamId) continue;
    // Pins are added when there are more shots than ever before, and surplus ones are hidden below
    // for later use.
    if (count == _shotPins.size()) {
      ShotPinControllerFootball& pin = _PinTemplate(_ShotPinsRoot);
      pin.Clicked.Add(*this, &VisualizationControllerTeamShotmapFootball::OnPinClicked);
      _shotPins.emplace_back(pin);
    }
    ShotPinControllerFootball& pin = *_shotPins[count];
    // Compares by position in the list, so a shot inserted in the middle renews the pins after it.
    // Pins from _pinCount on hold nothing current and are always filled.
    if (count++ < _pinCount && pin.MatchEvent() == event) continue;  // whoever looks at it isn't disturbed
    // The selected pin is about to get another event, so its trail and goalmouth must go first.
    if (_currentShotPinController.Get() == &pin) HideShot();
    pin.UpdateValues(event, color);
    // From shares of the pitch to metres around its centre: (0.9, 0.5) on 105 by 68 lies at x =
    // 42, z = 0.
    pin.Object().SetLocalPosition({(event.coordinates.x - 0.5f) * pitch.x, 0, (event.coordinates.y - 0.5f) * pitch.y});
    // Counts renewed pins alone, so a single late shot appears without waiting for the old ones.
    pin.Show(static_cast<float>(newCount++) * _PinAppearanceDelay);
    if (_currentShotPinController) pin.SetFaded(true);
  }
  for (std::size_t i = count; i < _shotPins.size(); ++i) {
    if (_currentShotPinController == _shotPins[i]) HideShot();
    _shotPins[i]->Hide();
  }
  // Must be set before SelectPin, which searches just this many pins.
  _pinCount = count;
  ChooseView();
  _Placeholder->SetActive(_haveShotsCome && count == 0);
  // Finds a shot again whose pin was refilled above, or one that was asked for before the first
  // answer.
  if (!_chosenEventId.empty()) SelectPin(_chosenEventId);
}

void VisualizationControllerTeamShotmapFootball::ChooseView() {
  const bool isUpright = Screen::Current().Height() > Screen::Current().Width();
  // A shot at 0.6 is in the main view on an upright screen, but on a wide one it switches on the
  // whole view.
  const float start = isUpright ? 0.5f : 2 / 3.0f;  // from there on, the main view shows the pitch
  _WholeView->Object().SetActive(std::ranges::any_of(_shotEvents, [&](const match::FootBallMatchEvent& p_event) {
    return p_event.teamId == _currentTeamId && p_event.coordinates.x < start;
  }));
}

void VisualizationControllerTeamShotmapFootball::OnPinClicked(const match::FootBallMatchEvent& p_event) {
  if (_currentShotPinController && _currentShotPinController->MatchEvent().id == p_event.id) {
    // A shot chosen through OnDataReceived was not passed to MatchEventSelection here, so the main
    // view is also called directly.
    MatchEventSelection::UnSelectObject({});
    ActivateMainView();
  } else {
    MatchEventSelection::SelectObject(std::make_shared<match::FootBallMatchEvent>(p_event), {});
  }
}

void VisualizationControllerTeamShotmapFootball::OnEventSelected(const EventPtr& p_event, const SelectionInfo&) {
  SelectPin(p_event->id);
}

void VisualizationControllerTeamShotmapFootball::OnEventUnSelected(const EventPtr&, const UnselectionInfo&) {
  ActivateMainView();
}

void VisualizationControllerTeamShotmapFootball::OnDataReceived(const std::any& p_data) {
  if (const auto* event = std::any_cast<match::FootBallMatchEvent>(&p_data)) {
    SelectPin(event->id);
  } else {
    ActivateMainView();
  }
}

// --- One shot

void VisualizationControllerTeamShotmapFootball::SelectPin(const std::string& p_eventId) {
  const auto end = _shotPins.begin() + static_cast<std::ptrdiff_t>(_pinCount);
  const auto pin = std::find_if(_shotPins.begin(), end, [&](const Ref<ShotPinControllerFootball>& p_pin) {
    return p_pin->MatchEvent().id == p_eventId;
  });
  const bool isKnown = pin != end;
  // An unknown id is remembered while no shots have come. After that it is ignored, and the
  // present selection stays.
  if (isKnown || !_haveShotsCome) _chosenEventId = p_eventId;
  if (!isKnown || *pin == _currentShotPinController || !Object().IsActive()) return;
  // Unselects the former pin, so it has to run before the new one is stored.
  HideShot();
  _currentShotPinController = *pin;
  for (auto other = _shotPins.begin(); other != end; ++other) (*other)->SetFaded(other != pin);
  const match::FootBallMatchEvent& event = (*pin)->MatchEvent();
  // The pin and the trail both take their target from the goalmouth, so it is placed before them.
  PositionGoalmouth(event);
  (*pin)->Select(_GoalmouthPosition->Object().Position(), _CameraBlend.seconds * _SelectAnimBlendThreshold);
  if (_GoalmouthPosition->Show(event)) RenderTrail(**pin);
  ShowStatsPanel();
}

void VisualizationControllerTeamShotmapFootball::HideShot() {
  if (_currentShotPinController) _currentShotPinController->UnSelect();
  _currentShotPinController = nullptr;
  _Trail->Clear();
  _GoalmouthPosition->Hide();
}

void VisualizationControllerTeamShotmapFootball::ActivateMainView() {
  _chosenEventId.clear();
  // SelectPin ends by showing the panel, so without it there is no selection to undo; the
  // remembered id is cleared in either case.
  if (!_StatsPanel->IsShown()) return;
  HideShot();
  for (std::size_t i = 0; i < _pinCount; ++i) _shotPins[i]->SetFaded(false);
  _StatsPanel->Hide();
  _MainView->Return();
  _WholeView->Return();
}

bool VisualizationControllerTeamShotmapFootball::IsForOtherEnd(const match::FootBallMatchEvent& p_event) const {
  // A team's shots of one period go for the same goal. Most lie before it; a single one may come from the midfield.
  constexpr float midfield = 1 / 3.0f;
  // Adds up how far the shots lie beyond a third of the pitch, so that one odd shot is outweighed:
  // 0.2 and 0.9 give -0.13 + 0.57, which is the usual end. A shot without a period is judged by
  // its own place alone.
  float ahead = 0;
  for (const match::FootBallMatchEvent& shot : _shotEvents) {
    const bool isOfSamePeriod = p_event.period.id != 0 ? shot.period.id == p_event.period.id : shot.id == p_event.id;
    if (isOfSamePeriod && shot.teamId == p_event.teamId) ahead += shot.coordinates.x - midfield;
  }
  return ahead < 0;
}

void VisualizationControllerTeamShotmapFootball::PositionGoalmouth(const match::FootBallMatchEvent& p_event) {
  const float side = IsForOtherEnd(p_event) ? -0.5f : 0.5f;
  // Goes through the turned root, so the same sign serves both teams.
  Vector3 goal = _ShotPinsRoot->ToWorld({side * Pitch().PitchSize.x, 0, 0});
  for (const Ref<SceneObject>& known : {Infos().LeftGoalPos, Infos().RightGoalPos}) {
    constexpr float sameEnd = 20;
    // Prefers the goal's known position to the computed one. The opposite goal is far more than 20
    // away and can't be mistaken for it.
    if (known && Distance(known->Position(), goal) < sameEnd) goal = known->Position();
  }
  // Just x is used for the direction, so the goalmouth faces straight along the pitch even if the
  // goal lies a little off the middle.
  const Vector3 toPitch = _ShotPinsRoot->Position() - goal;
  _GoalmouthPosition->Object().SetPositionAndRotation({goal.x, _ShotPinsRoot->Position().y, goal.z},
                                                      Quaternion::LookRotation({toPitch.x, 0, 0}));
}

void VisualizationControllerTeamShotmapFootball::RenderTrail(const ShotPinControllerFootball& p_pin) {
  // Height runs ahead of distance: at 0.55 of the way the ball has 0.8 of its rise, so from 0.11
  // to 2.11 it is at 1.71.
  static const Curve s_height = Curve::Smooth({{0, 0}, {0.55f, 0.8f}, {1, 1}});
  constexpr float seconds = 0.5f, ballRadius = 0.11f;
  const SceneObject& space = _Trail->Object();
  const Vector3 start = space.ToLocal(p_pin.Object().Position() + Vector3::Up() * ballRadius);
  const Vector3 end = space.ToLocal(_GoalmouthPosition->PositionTransform().Position());
  constexpr int parts = 24;
  std::vector<Vector3> way;
  // Includes both ends, which makes 25 points for 24 parts.
  for (int i = 0; i <= parts; ++i) {
    const float share = static_cast<float>(i) / parts;
    Vector3 place = Lerp(start, end, share);
    place.y = Lerp(start.y, end.y, s_height.At(share));
    way.push_back(place);
  }
  _Trail->SetColor(OutcomeOf(p_pin.MatchEvent()) == ShotOutcome::Goal ? _GoalColor : Color::White());
  _Trail->Grow(std::move(way), seconds, _CameraBlend.seconds * _SelectAnimBlendThreshold);
}

void VisualizationControllerTeamShotmapFootball::ShowStatsPanel() {
  int total = 0, onTarget = 0, missed = 0;
  for (const match::FootBallMatchEvent& event : _shotEvents) {
    if (event.teamId != _currentTeamId) continue;
    const ShotOutcome outcome = OutcomeOf(event);
    ++total;
    if (outcome == ShotOutcome::OffTarget) ++missed;
    // Other counts in the total alone, so the two parts may not add up to it: 2 goals, 3 off
    // target and 1 other give 6, 2 and 3.
    if (outcome != ShotOutcome::OffTarget && outcome != ShotOutcome::Other) ++onTarget;
  }
  const std::array figures{total, onTarget, missed};
  // The panel is written again when a figure has changed or when it is about to appear.
  if (std::exchange(_figures, figures) != figures || !_StatsPanel->IsShown()) {
    _StatsPanel->UpdateCanvasStats("3DStats_Shotmap_Title", {std::to_string(total), "3DStats_Shotmap_Total"},
                                   {std::to_string(onTarget), "3DStats_Shotmap_StatsOnTarget"},
                                   {std::to_string(missed), "3DStats_Shotmap_StatsMissed"});
  }
  _StatsPanel->Show();
}

}  // namespace orlax
