#include <algorithm>
#include <chrono>
#include <cstdio>
#include <memory>
#include <optional>
#include <string>
#include <thread>
#include <vector>

#include "Figures.h"
#include "OwnFolder.h"
#include "app_shell/LoadingView.h"
#include "court/PitchData.h"
#include "engine/core/ProcessWide.h"
#include "engine/documents/Record.h"
#include "engine/interface/Hand.h"
#include "engine/loop/FrameLoop.h"
#include "engine/scene/Scenes.h"
#include "match_data/ClientAsset.h"
#include "sample_match/ClientConfiguration.h"
#include "sample_match/SampleService.h"
#include "sample_match/teams/WholeTeamMatch.h"
#include "screens/StartScenes.h"
#include "tennis_experience/ITimelineController.h"
#include "tennis_experience/UIManager.h"
#include "tracked_players/TrackingPlayersController.h"

using namespace orlax;
using Clock = std::chrono::steady_clock;

namespace {

constexpr double s_liveSeconds = 1526;  // in the middle of a game
constexpr double s_watched = 40;
constexpr double s_mostMissing = 0.2;  // a busy machine's; the network's are longer

/// Kilobits that a second of the recording has.
double NeedOf(const ITrackedMatch& p_match, std::int64_t p_time) {
  constexpr std::int64_t minute = 60'000;
  return static_cast<double>(p_match.Chunk(p_time, p_time + minute).size()) * 8 / minute;
}
double NeedOf(std::optional<Sport> p_sport) {
  if (!p_sport) {
    const SampleMatch match;
    return NeedOf(match, match.Start() + static_cast<std::int64_t>(s_liveSeconds * 1000));
  }
  const sample::TeamMatch match(sample::TeamSport::Football, {}, {.rounds = 5});
  return NeedOf(sample::WholeTeamMatch(match, 0), match.Start());
}

bool IsOpen() {
  const auto view = LoadingView::Instance();
  return view && !view->IsLoading();
}

struct Line {
  const char* name;
  double share;        // of what the recording needs; 0 for a fast line
  double delay;        // seconds before each answer
  double mostSeconds;  // until players are there; 0 where that depends on the match
  /// Seconds that viewers of a live match are behind its recording; 0 for the sample's own. Only live matches have it.
  double behind = 0;
  double mostMissing = s_mostMissing;  // seconds without players afterwards; close to live little is in store
};
constexpr Line s_lines[] = {{"1.7 times", 1.7, 0, 5},
                            {"1.3 times", 1.3, 0, 8},
                            {"1.3 times, 5 s behind", 1.3, 0, 8, 5, 0.5},
                            {"300 ms", 0, 0.3, 0}};

/// Somebody who opens a match for the first time, on a phone that draws 60 pictures a second. All seconds are real.
class Viewer : public Referable {
 public:
  Viewer(const SampleService::Options& p_options, std::optional<Sport> p_sport, const Line& p_line)
      : _service(p_options) {
    _service.SetFaults({.delaySeconds = p_line.delay});
    if (p_line.behind > 0) {
      _service.SetField("orlaxConfig/tennis/config/synchroSettings", "secondsBeforeMatchStartInLive", p_line.behind);
    }
    const auto client = ReadRecord<ClientAsset>(SampleClientConfiguration(_service.Url()));
    Scenes::Current().SetBuildList(StartScenes(std::make_shared<ClientAsset>(client), {}, p_sport));
    Scenes::Current().Load(0);
  }
  ~Viewer() { ResetProcessWideState(); }

  template <class F>
  double WaitFor(F p_holds) {
    constexpr double longest = 60;
    double seconds = 0;
    while (seconds < longest && !p_holds()) seconds += Frame();
    return seconds;
  }
  double WaitForPlayers(const char* p_session) {
    const double seconds = WaitFor([&] { return AreThere(p_session); });
    const auto players = Builder<TrackingPlayersController>::GetInstance(p_session);
    players->TrackingFrameReceivedEvent.Add(*this, [this](const TrackingFrame& p_frame) {
      _shown = p_frame.time;
      _pause = 0;
    });
    return seconds;
  }
  /// Seconds without players, or with players who stand still, while so many go by.
  double Miss(const char* p_session, double p_seconds) {
    constexpr double longestFrame = 0.1;  // a busy machine isn't the network's fault
    constexpr double longestPause = 0.5;  // between two frames of the recording
    double missing = 0;
    for (double seconds = 0; seconds < p_seconds;) {
      const double frame = std::min(Frame(), longestFrame);
      seconds += frame;
      _pause += frame;
      if (_pause > longestPause || !AreThere(p_session)) missing += frame;
    }
    return missing;
  }
  /// Taps on a point of which nothing has been loaded, and waits for its players.
  double GoToFarPoint() {
    std::optional<PointInfos> point;
    ITimelineController& timeline = *UIManager::Instance()->TimelineController;
    timeline.GetFirstPointOfMatch([&](const std::optional<PointInfos>& p_first) { point = p_first; });
    WaitFor([&] { return point.has_value(); });
    for (int i = 0; i < 20; ++i) point = timeline.GetNextPoint(point.value());
    constexpr std::int64_t minute = 60'000;
    const std::int64_t before = _shown;
    UIManager::Instance()->OnPointClicked(point.value());
    return WaitFor([&] { return _shown > before + minute && AreThere("Rally"); });
  }

 private:
  static bool AreThere(const char* p_session) {
    const auto players = Builder<TrackingPlayersController>::GetInstance(p_session);
    return players && players->GetPlayersOnPitchCount() >= 2;
  }
  static double Frame() {
    const auto begin = Clock::now();
    FrameLoop::Current().Step();
    std::this_thread::sleep_until(begin + std::chrono::microseconds(16'667));
    return std::chrono::duration<double>(Clock::now() - begin).count();
  }

  std::int64_t _shown = 0;  // the time of the last frame of the recording
  double _pause = 0;        // since it came
  OwnFolder _folder;
  SampleService _service;
};

bool CanTap(const char* p_name) {
  return std::ranges::any_of(Hand::Targets(),
                             [&](const Hand::Target& p_target) { return p_target.object->Name() == p_name; });
}

struct Match {
  const char* name;
  SampleService::Face face;
  std::optional<Sport> sport;
  double mostWithDelays;  // seconds until players are there
};
const Match s_matches[] = {{"tennis", SampleService::Face::Live, {}, 5},
                           {"a point", SampleService::Face::Finished, {}, 6},
                           {"football", SampleService::Face::Live, Sport::Football, 7.5},
                           {"finished football", SampleService::Face::Finished, Sport::Football, 7.5}};

int Watch(const Match& p_match, const Line& p_line) {
  Figures figures;
  const auto tell = [&](const char* p_what, double p_seconds, double p_bar) {
    figures.AtMost((std::string(p_match.name) + ", " + p_line.name + ": " + p_what).c_str(), p_seconds, "s", p_bar);
  };
  Files::SetAssetFolder(ORLAX_ASSETS);
  SampleService::Options options;
  options.face = p_match.face;
  options.kilobitsPerSecond = p_line.share * NeedOf(p_match.sport);
  if (p_match.sport) {
    options.current = "football";
    options.areTeamsWhole = true;
  } else if (p_match.face == SampleService::Face::Live) {
    options.liveSeconds = s_liveSeconds;
  }
  Viewer viewer(options, p_match.sport, p_line);
  const double mostSeconds = p_line.mostSeconds > 0 ? p_line.mostSeconds : p_match.mostWithDelays;
  if (p_match.sport || p_match.face == SampleService::Face::Live) {
    // The court is empty from when it opens, not from the start.
    const double opening = viewer.WaitFor(&IsOpen);
    const double waiting = viewer.WaitForPlayers("3D");
    if (p_line.mostSeconds > 0) tell("until it opens", opening, 3);
    tell("until players are there", p_line.mostSeconds > 0 ? waiting : opening + waiting, mostSeconds);
    tell("without them afterwards", viewer.Miss("3D", s_watched), p_line.mostMissing);
    return figures.Result();
  }
  constexpr const char* button = "Postmatch_All_Points_Button";
  viewer.WaitFor([] { return CanTap(button); });
  Hand::Tap(button);
  tell("from the first tap to players", viewer.WaitForPlayers("Rally"), mostSeconds);
  // There are 2 s between two points.
  tell("without them afterwards", viewer.Miss("Rally", s_watched), 4.5);
  tell("from a tap on another to players", viewer.GoToFarPoint(), mostSeconds);
  return figures.Result();
}

}  // namespace

/// Each match has a process of its own, all of one line side by side: they mostly wait. Two numbers run one alone:
/// which match, and which line.
int main(int p_count, char** p_texts) {
  if (p_count == 3) return Watch(s_matches[std::stoi(p_texts[1])], s_lines[std::stoi(p_texts[2])]);
  Figures figures;
  figures.AtMost("what the recording of tennis needs", NeedOf(std::nullopt) / 1000, "Mbit/s", 1);
  figures.AtMost("what that of football needs", NeedOf(Sport::Football) / 1000, "Mbit/s", 7);
  bool isMissed = figures.Result() != 0;
  for (std::size_t line = 0; line < std::size(s_lines); ++line) {
    std::vector<FILE*> runs;
    for (std::size_t match = 0; match < std::size(s_matches); ++match) {
      if (s_lines[line].behind > 0 && s_matches[match].face != SampleService::Face::Live) continue;
      runs.push_back(
          popen((std::string(p_texts[0]) + ' ' + std::to_string(match) + ' ' + std::to_string(line)).c_str(), "r"));
    }
    for (FILE* run : runs) {
      for (int letter = 0; (letter = std::fgetc(run)) != EOF;) std::putchar(letter);
      std::fflush(stdout);
      isMissed |= pclose(run) != 0;
    }
  }
  return isMissed ? 1 : 0;
}
