/*
 * Drives the whole application for a test: Serve starts a sample service on the test's clock,
 * Launch loads the scenes with a configuration for it, and the rest lets time pass, taps and looks
 * for faults. PlayUntil is the core of Play, Tap and OpensAtLast. It mixes simulated frames with
 * real messages to the service, so it needs a service that is running, while Launch can do without
 * one.
 */
#include "application/Application.h"

#include <algorithm>
#include <chrono>
#include <thread>

#include "app_shell/LoadingView.h"
#include "application/ScreenFaults.h"
#include "engine/documents/Record.h"
#include "engine/interface/Hand.h"
#include "engine/network/Http.h"
#include "sample_match/ClientConfiguration.h"
#include "screens/StartScenes.h"
#include "tracked_players/TrackingPlayersController.h"

namespace orlax {

namespace {

/// Clocks go on.
std::string WithoutFigures(std::string p_text) {
  // Two looks at one fault may differ in a running time alone: "0:59" and "1:00" both become ":"
  // and count as the same.
  std::erase_if(p_text, [](char p_letter) { return p_letter >= '0' && p_letter <= '9'; });
  return p_text;
}

}  // namespace

void Application::Serve(SampleService::Options p_options) {
  // Either the options or the test can ask for the odd service; neither takes it back from the
  // other.
  p_options.isOdd |= isOdd;
  p_options.now = [this] { return clock.WallMilliseconds(); };
  // The new service is built before the assignment destroys an old one. Whoever wants the same
  // port again has to reset the old one first.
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
  // Added before the first scene loads, so that no phase is missed; IsPlaying goes by the last one
  // noted.
  MainSceneManager::LoadingPhaseChangedEvent().Add([this](LoadingPhase p_phase) { phases.push_back(p_phase); });
  Scenes::Current().Load(0);
}

bool Application::IsPlaying() const {
  const auto players = Builder<TrackingPlayersController>::GetInstance("3D");
  return !phases.empty() && phases.back() == LoadingPhase::StartMainExperience && players &&
         players->GetPlayersOnPitchCount() >= 2;
}

std::vector<std::string> Application::PlayerNames() const {
  return isOdd ? std::vector<std::string>{"Jo Ng", "Konstantin von Hohenlichtenberg"}
               : std::vector<std::string>{"Anders Holmqvist", "Matteo Rinaldi"};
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
    // Looks first and moves on a second afterwards, up to 60 times, so that a screen that waits
    // for time to run out gets its minute.
    if (AdvanceUntil([&] { return ShownScreen() == p_name; }, 0.5)) return true;
    Advance(1);
  }
  return false;
}

bool Application::OpensAtLast(const std::function<bool()>& p_isOpen) {
  // An empty function must not be called, so the match itself is the condition then.
  const auto isOpen = [&] { return p_isOpen ? p_isOpen() : IsPlaying(); };
  for (int attempt = 0; attempt < 10; ++attempt) {
    // Ends at success or at the fail screen, whichever comes first; only a minute with neither
    // gives up at once.
    if (!PlayUntil([&] { return isOpen() || ShownScreen() == "Fail"; }, 60)) return false;
    if (isOpen()) return true;
    Hand::Tap("Retry_Btn");
    // PlayUntil asks before any time passes. A fail screen still standing after the tap would use
    // up the next attempt.
    Advance(0.2);
  }
  return false;
}

void Application::Play(double p_seconds) {
  PlayUntil([] { return false; }, p_seconds);
}

void Application::LetNetworkKeepUp() const {
  HttpRequest message(service->Url() + "/");
  message.queue = "test";  // the application's own requests take no turns with it
  const HttpCall call = Http::Send(std::move(message));
  while (!call.IsDone()) std::this_thread::sleep_for(std::chrono::microseconds(100));
}

bool Application::PlayUntil(const std::function<bool()>& p_condition, double p_seconds, double p_frame) {
  constexpr int messages = 3;  // that follow on each other within a step
  // Only p_frame counts as time. With the defaults, 30 s are about 300 steps, each with three
  // short frames of 1 ms on top and up to three looks at the condition.
  for (double left = p_seconds; left > 0; left -= p_frame) {
    for (int i = 0; i < messages; ++i) {
      if (p_condition()) return true;
      LetNetworkKeepUp();
      Frame(0.001);
    }
    Frame(p_frame);
    // Kept between calls, so that many short plays add up to a cut as one long one does.
    _sinceCut += p_frame;
    if (cutsEverySeconds > 0 && _sinceCut > cutsEverySeconds) {
      service->LoseConnections();
      _sinceCut = 0;
    }
  }
  // The last frame may have brought it about.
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

void Application::LookAround(const std::string& p_where) {
  // A fault counts only if it is there at each look: up to six more, half a second apart, strike
  // out whatever has gone meanwhile.
  std::vector<std::string> faults = ScreenFaults();
  for (int i = 0; i < 6 && !faults.empty(); ++i) {
    Play(0.5);
    const std::vector<std::string> later = ScreenFaults();
    std::erase_if(faults, [&](const std::string& p_fault) {
      return std::ranges::none_of(
          later, [&](const auto& p_other) { return WithoutFigures(p_other) == WithoutFigures(p_fault); });
    });
  }
  for (const std::string& fault : faults) ADD_FAILURE() << p_where << ": " << fault;
  // The place in the log moves on for expected lines too, so a later look does not report them.
  for (; _linesRead < log.size(); ++_linesRead) {
    const LogLine& line = log[_linesRead];
    if (line.level >= LogLevel::Warning && !expectsFaults) ADD_FAILURE() << p_where << ": " << line.text;
  }
}

}  // namespace orlax
