#pragma once

#include <chrono>
#include <memory>
#include <optional>
#include <string>
#include <thread>
#include <utility>

#include "app_shell/LoadingView.h"
#include "engine/core/ProcessWide.h"
#include "engine/documents/Record.h"
#include "engine/files/Files.h"
#include "engine/loop/Clock.h"
#include "engine/loop/FrameLoop.h"
#include "engine/scene/Scenes.h"
#include "match_data/ClientAsset.h"
#include "sample_match/ClientConfiguration.h"
#include "sample_match/SampleService.h"
#include "screens/MatchMode.h"
#include "screens/StartScenes.h"

namespace orlax {

/// The application with the live sample match in a rally, or with the minute of another sport, on a clock that only
/// `Step` moves.
class OpenedMatch {
 public:
  explicit OpenedMatch(MatchView p_view = MatchView::Broadcast, std::optional<Sport> p_sport = {},
                       const std::string& p_match = {}) {
    Files::SetAssetFolder(ORLAX_ASSETS);
    Time::UseClock(s_clock);
    SampleService::Options options;
    options.face = SampleService::Face::Live;
    options.now = [] { return Time::UtcNow(); };
    options.liveSeconds = 1526;
    if (!p_match.empty()) options.current = p_match;
    _service = std::make_unique<SampleService>(std::move(options));
    const auto client = ReadRecord<ClientAsset>(SampleClientConfiguration(_service->Url()));
    Scenes::Current().SetBuildList(StartScenes(std::make_shared<ClientAsset>(client), p_view, p_sport));
    Scenes::Current().Load(0);
    const auto isLoading = [] {
      const auto view = LoadingView::Instance();
      return !view || view->IsLoading();
    };
    while (isLoading()) {
      Step(0.005);  // no faster than the service can answer
      std::this_thread::sleep_for(std::chrono::milliseconds(5));
    }
  }

  ~OpenedMatch() { ResetProcessWideState(); }

  void Step(double p_seconds = 1.0 / 60) {
    s_clock.Advance(p_seconds);
    FrameLoop::Current().Step();
  }
  /// What has come over the network.
  std::int64_t SentBytes() const { return _service->SentBytes(); }
  /// Before every answer.
  void SetDelay(double p_seconds) { _service->SetFaults({.delaySeconds = p_seconds}); }

 private:
  static inline ManualClock s_clock;  // for whatever still asks for the time at the end

  std::unique_ptr<SampleService> _service;
};

}  // namespace orlax
