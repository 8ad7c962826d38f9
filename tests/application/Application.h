#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "app_shell/main_scene/MainSceneManager.h"
#include "match_data/ClientAsset.h"
#include "sample_match/SampleService.h"
#include "support/TestWorld.h"

namespace orlax {

enum class Sport;

/// The whole application, from its first scene on, against a sample service. Without a window, and touched like one:
///
///   Serve({.face = SampleService::Face::Live});
///   Launch(service->Url());
///   ASSERT_TRUE(AdvanceUntil([&] { return IsPlaying(); }));
///   ASSERT_TRUE(Tap("Timeline"));
///   LookAround();
class Application : public TestWorld {
 public:
  void Serve(SampleService::Options p_options);
  void Serve(SampleService::Face p_face = SampleService::Face::Live, int p_port = 0);
  /// A match of another sport has to be the service's current one.
  void Launch(const std::string& p_serviceUrl, std::optional<Sport> p_sport = {});

  /// The match is on the screen, with both players.
  bool IsPlaying() const;
  /// Of both tennis players, as the service tells them.
  std::vector<std::string> PlayerNames() const;
  /// The name of the screen that covers everything; empty when none does.
  static std::string ShownScreen();
  /// Some screens come over the network, and some when time has run out.
  bool AdvanceUntilScreen(const std::string& p_name);
  /// Tries again for as long as a person would: on a busy machine the network may take longer than the application
  /// waits. Without a condition, until the match is on.
  bool OpensAtLast(const std::function<bool()>& p_isOpen = {});

  /// Time passes as it does for a person: the network keeps up with it. Ten frames a second are enough to watch, and
  /// fewer where nothing happens.
  void Play(double p_seconds);
  bool PlayUntil(const std::function<bool()>& p_condition, double p_seconds = 30, double p_frame = 0.1);
  /// By text or name. Tells otherwise what can be tapped.
  static testing::AssertionResult CanTap(const std::string& p_name);
  /// Waits for something to tap, taps it and lets the screen come to rest.
  testing::AssertionResult Tap(const std::string& p_name, double p_rest = 0.6);

  /// Fails the test for whatever would trouble a person on the screen, and for each line of the log since the last look
  /// that tells of a fault. What still moves may come to rest first.
  void LookAround(const std::string& p_where);

  std::unique_ptr<SampleService> service;
  LoadingScreenSettings loadingScreen;  // of the client
  bool isOdd = false;                   // the service is another one
  std::vector<LoadingPhase> phases;
  bool expectsFaults = false;   // then the log may tell of them
  double cutsEverySeconds = 0;  // all connections, while time is played

 private:
  /// Takes as long as a message to the service and back, and as many threads: the busier the machine, the longer.
  void LetNetworkKeepUp() const;

  std::size_t _linesRead = 0;
  double _sinceCut = 0;
};

}  // namespace orlax
