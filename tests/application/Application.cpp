#include "application/Application.h"

#include <algorithm>
#include <cmath>

#include "app_shell/LoadingView.h"
#include "engine/documents/Record.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/CanvasRenderer.h"
#include "engine/interface/Hand.h"
#include "engine/interface/Label.h"
#include "engine/interface/Mask.h"
#include "engine/render/Screen.h"
#include "multisport/breaks/HalftimeBreakAnimation.h"
#include "multisport/football/StingerController.h"
#include "multisport/statistics/PlayerChipController.h"
#include "sample_match/ClientConfiguration.h"
#include "screens/StartScenes.h"
#include "stats3d/CourtLabels.h"
#include "tracked_players/TrackingPlayersController.h"
#include "ui_kit/kit/TextKey.h"

namespace orlax {

void Application::Serve(SampleService::Options p_options) {
  p_options.now = [this] { return clock.WallMilliseconds(); };
  service = std::make_unique<SampleService>(std::move(p_options));
}

void Application::Serve(SampleService::Face p_face, int p_port) {
  SampleService::Options options;
  options.port = p_port;
  options.face = p_face;
  Serve(std::move(options));
}

void Application::Launch(const std::string& p_serviceUrl, std::optional<Sport> p_sport) {
  auto client = ReadRecord<ClientAsset>(service ? SampleClientConfiguration(p_serviceUrl, service->Languages())
                                                : SampleClientConfiguration(p_serviceUrl));
  client.AppConfig.LoadingScreen = loadingScreen;
  Scenes::Current().SetBuildList(StartScenes(std::make_shared<ClientAsset>(client), {}, p_sport));
  MainSceneManager::LoadingPhaseChangedEvent().Add([this](LoadingPhase p_phase) { phases.push_back(p_phase); });
  Scenes::Current().Load(0);
}

bool Application::IsPlaying() const {
  const auto players = Builder<TrackingPlayersController>::GetInstance("3D");
  return !phases.empty() && phases.back() == LoadingPhase::StartMainExperience && players &&
         players->GetPlayersOnPitchCount() >= 2;
}

std::string Application::ShownScreen() {
  const auto view = LoadingView::Instance();
  if (!view) return {};
  for (const auto& screen : {view->LoadingScreen, view->FailScreen, view->MatchIdScreen, view->BlockedScreen,
                             view->TooEarlyScreen, view->RegionScreen}) {
    if (screen->IsActive()) return screen->Name();
  }
  return {};
}

bool Application::AdvanceUntilScreen(const std::string& p_name) {
  for (int second = 0; second < 60; ++second) {
    if (AdvanceUntil([&] { return ShownScreen() == p_name; }, 0.5)) return true;
    Advance(1);
  }
  return false;
}

bool Application::OpensAtLast(const std::function<bool()>& p_isOpen) {
  const auto isOpen = [&] { return p_isOpen ? p_isOpen() : IsPlaying(); };
  for (int attempt = 0; attempt < 10; ++attempt) {
    if (!PlayUntil([&] { return isOpen() || ShownScreen() == "Fail"; }, 60)) return false;
    if (isOpen()) return true;
    Hand::Tap("Retry_Btn");
    Advance(0.2);
  }
  return false;
}

void Application::Play(double p_seconds) {
  PlayUntil([] { return false; }, p_seconds);
}

bool Application::PlayUntil(const std::function<bool()>& p_condition, double p_seconds) {
  constexpr double step = 0.1;
  constexpr double way = 0.005;  // real seconds that a message takes
  for (double left = p_seconds; left > 0; left -= step) {
    service->CurrentLoad();  // it has answered all that was asked
    if (AdvanceUntil(p_condition, way)) return true;
    Frame(step);
    _sinceCut += step;
    if (cutsEverySeconds > 0 && _sinceCut > cutsEverySeconds) {
      service->LoseConnections();
      _sinceCut = 0;
    }
  }
  return p_condition();
}

testing::AssertionResult Application::CanTap(const std::string& p_name) {
  try {
    Hand::Find(p_name);
    return testing::AssertionSuccess();
  } catch (const ArgumentError& error) {
    return testing::AssertionFailure() << error.what();
  }
}

testing::AssertionResult Application::Tap(const std::string& p_name, double p_rest) {
  if (!CanTap(p_name)) {  // the buttons may be away because nobody has touched the screen for a while
    const Task<> touch = Hand::Tap(Vector2(0.5f, 0.3f));
    // There is one finger: it has to be up again before it can tap.
    if (!PlayUntil([&] { return !touch.IsRunning() && CanTap(p_name); }, 40)) return CanTap(p_name);
  }
  Hand::Tap(p_name);
  Play(p_rest);
  return testing::AssertionSuccess();
}

namespace {

std::string Quoted(const SceneObject& p_object, const std::string& p_text) {
  std::string path = p_object.Name();
  const SceneObject* above = p_object.Parent();
  for (int i = 0; above && i < 3; ++i, above = above->Parent()) path = above->Name() + "/" + path;
  return '"' + p_text + "\" (" + path + ")";
}

bool IsSeen(const Graphic& p_graphic, float p_leastAlpha = 0.05f) {
  return p_graphic.IsActiveAndEnabled() &&
         p_graphic.GetColor().a * CanvasGroup::Over(p_graphic.Object()).alpha > p_leastAlpha;
}

/// The row of words behind a break's title goes on beyond the screen.
bool IsBehindTitle(const SceneObject& p_object) {
  return p_object.Parent() && p_object.Parent()->GetComponentInParents<MainBreakAnimController>();
}

void CheckText(const Label& p_label, std::vector<std::string>& p_complaints) {
  const std::string& text = p_label.Text();
  if (std::ranges::count(TextKey::All, text) > 0 && text.find('_') != std::string::npos) {
    p_complaints.push_back("a key in place of its text: " + Quoted(p_label.Object(), text));
  }
  const auto& rectangle = *p_label.Object().FindComponent<Rectangle>();
  const Rect letters = p_label.TextBounds();
  constexpr float leeway = 1.5f;
  const Rect room = rectangle.Area();
  const bool fits = letters.x >= room.x - leeway && letters.x + letters.width <= room.x + room.width + leeway;
  if (!fits) p_complaints.push_back("a text leaves its place: " + Quoted(p_label.Object(), text));
  const SceneObject& object = p_label.Object();
  // What is scrolled out, stands over somebody in the scene, or slides across the screen.
  if (object.GetComponentInParents<Mask>() || object.GetComponentInParents<CourtLabels>() ||
      object.GetComponentInParents<StingerController>() || IsBehindTitle(object)) {
    return;
  }
  const Vector3 from = p_label.Object().ToWorld({letters.x, letters.y, 0});
  const Vector3 to = p_label.Object().ToWorld({letters.x + letters.width, letters.y + letters.height, 0});
  const auto [left, right] = std::minmax(from.x, to.x);
  const auto [low, high] = std::minmax(from.y, to.y);
  const Screen& screen = Screen::Current();
  if (left < -leeway || low < -leeway || right > static_cast<float>(screen.Width()) + leeway ||
      high > static_cast<float>(screen.Height()) + leeway) {
    p_complaints.push_back("a text leaves the screen: " + Quoted(p_label.Object(), text));
  }
}

Rect OnScreen(const SceneObject& p_object, const Rect& p_area) {
  const Vector3 from = p_object.ToWorld({p_area.x, p_area.y, 0}),
                to = p_object.ToWorld({p_area.Max().x, p_area.Max().y, 0});
  return {std::min(from.x, to.x), std::min(from.y, to.y), std::abs(to.x - from.x), std::abs(to.y - from.y)};
}

bool Overlap(const Rect& p_a, const Rect& p_b) {
  constexpr float leeway = 3;
  return std::min(p_a.Max().x, p_b.Max().x) - std::max(p_a.x, p_b.x) > leeway &&
         std::min(p_a.Max().y, p_b.Max().y) - std::max(p_a.y, p_b.y) > leeway;
}

/// A text may lie behind a whole panel, but neither behind a button nor behind another text.
void CheckCover(const std::vector<Hand::Target>& p_targets, std::vector<std::string>& p_complaints) {
  const auto isButton = [&](const SceneObject* p_object) {
    for (; p_object; p_object = p_object->Parent()) {
      if (std::ranges::any_of(p_targets, [&](const auto& p_target) { return &*p_target.object == p_object; }))
        return true;
    }
    return false;
  };
  struct Seen {
    const Graphic* graphic;
    Rect place;
    bool isPanel;
  };
  std::vector<Seen> inFront;
  for (const Canvas* canvas : Canvas::All()) {  // from the front to the back
    if (!canvas->GetRenderer().onScreen) continue;
    const auto& elements = canvas->GetRenderer().Elements();
    for (auto element = elements.rbegin(); element != elements.rend(); ++element) {
      const Graphic& graphic = *element->graphic;
      const SceneObject& object = graphic.Object();
      // What is scrolled out, players who stand close together on the pitch, and the row of words behind a break's.
      if (!IsSeen(graphic) || object.GetComponentInParents<Mask>() || IsBehindTitle(object) ||
          object.GetComponentInParents<PlayerChipController>() || object.GetComponentInParents<CourtLabels>()) {
        continue;
      }
      const auto* label = dynamic_cast<const Label*>(&graphic);
      constexpr float legible = 0.3f;  // fainter words are decoration
      if (label && (label->Text().empty() || !IsSeen(*label, legible))) continue;
      const Rect place = OnScreen(object, label ? label->TextBounds() : element->rectangle->Area());
      if (label) {
        const auto covers = [&](const Seen& p_other) { return Overlap(p_other.place, place); };
        const bool isBehindPanel =
            std::ranges::any_of(inFront, [&](const Seen& p_other) { return p_other.isPanel && covers(p_other); });
        const auto cover = std::ranges::find_if(inFront, covers);
        if (!isBehindPanel && cover != inFront.end()) {
          p_complaints.push_back(Quoted(cover->graphic->Object(), "") + " covers " + Quoted(object, label->Text()));
        }
      }
      inFront.push_back({&graphic, place, !label && !isButton(&object)});
    }
  }
}

}  // namespace

std::vector<std::string> Application::Complaints() {
  std::vector<std::string> complaints;
  for (const Canvas* canvas : Canvas::All()) {
    if (!canvas->GetRenderer().onScreen) continue;
    for (const auto& element : canvas->GetRenderer().Elements()) {
      const auto* label = dynamic_cast<const Label*>(element.graphic);
      if (label && !label->Text().empty() && IsSeen(*label)) CheckText(*label, complaints);
    }
  }
  const auto targets = Hand::Targets();
  CheckCover(targets, complaints);
  for (const Hand::Target& target : targets) {
    const auto graphics = target.object->GetComponentsInTree<Graphic>();
    if (std::ranges::none_of(graphics, [](const Ref<Graphic>& p_graphic) { return IsSeen(*p_graphic); })) {
      complaints.push_back("something invisible takes taps: " + Quoted(*target.object, ""));
    }
  }
  return complaints;
}

void Application::LookAround(const std::string& p_where) {
  for (const std::string& complaint : Complaints()) ADD_FAILURE() << p_where << ": " << complaint;
  for (; _linesRead < log.size(); ++_linesRead) {
    const LogLine& line = log[_linesRead];
    if (line.level >= LogLevel::Warning && !expectsFaults) ADD_FAILURE() << p_where << ": " << line.text;
  }
}

}  // namespace orlax
