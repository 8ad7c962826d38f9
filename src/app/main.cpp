#include <algorithm>
#include <cctype>
#include <charconv>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <future>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "app/Capture.h"
#include "app_shell/LoadingScreenTemplatesAsset.h"
#include "app_shell/LoadingView.h"
#include "app_shell/analytics/Analytics.h"
#include "app_shell/host/HostApplication.h"
#include "court/PitchData.h"
#include "engine/core/Log.h"
#include "engine/core/ProcessWide.h"
#include "engine/documents/Json.h"
#include "engine/documents/Record.h"
#include "engine/files/Files.h"
#include "engine/loop/Clock.h"
#include "engine/loop/FrameLoop.h"
#include "engine/loop/Workers.h"
#include "engine/render/Drawing.h"
#include "engine/render/Screen.h"
#include "engine/scene/Scenes.h"
#include "gallery/Gallery.h"
#include "match_data/ClientAsset.h"
#include "match_data/receivers/TwoTeamsMatchInfos.h"
#include "sample_match/ClientConfiguration.h"
#include "sample_match/SampleMatch.h"
#include "sample_match/SampleService.h"
#include "sample_match/ServiceProgram.h"
#include "screens/LoadingScreens.h"
#include "screens/MatchMode.h"
#include "screens/StartScenes.h"
#include "tracked_players/TrackingPlayersController.h"
#include "ui_kit/controls/Accessibility.h"

using namespace orlax;

namespace {

constexpr const char* s_help = R"(Orlax shows a tennis match in 3D.

  orlax [OPTION...]

  --match NAME     which match of the sample to open: final, womens, doubles, older or broken
  --live, --finished, --not-started
                   how far the final is; live at the start
  --from SECONDS   how far it is, when it is live
  --moment NAME    opens it shortly before a changeover, suspension, delay, medical (time-out), new-set, tiebreak,
                   match-point or its end; other sports: before-match, half-time, extra-time or end, football and ice
                   hockey also penalties, football also suspension
  --odd-names      gives the players names that are hard to show
  --odd-service    the same match as another service might tell it: late, in other forms, with gaps
  --test-device    as on the devices of those who test the application, with their tools
  --sport NAME     a minute of another sport in place of tennis: football, ice-hockey, basketball or american-football
  --view NAME      from where to see the match: broadcast, side or player
  --config FILE    opens the match of another service; "orlax --serve" prints such a file
  --loading NAME   another loading screen: on-boarding, which lets a person start the match, or bouncing-ball
  --scene gallery  what the engine can draw, in place of a match
  --page N         which page of the gallery
  --size WxH       size of the picture in pixels
  --density N      pixels per inch of the screen that a capture stands for: 96 for a monitor, 458 for a phone
  --capture FILE   opens no window; writes the picture as a PNG file and ends
  --read           also prints what a screen reader would say of the picture
  --at SECONDS     how much time passes before the capture, from the end of loading
  --tap WHAT@SECONDS
                   taps what shows this text or has this name, or a place: 0.5,0.9 is near the middle of the lower edge
  --drag X,Y,X,Y@SECONDS
                   drags a finger from one place to another. Both can be given several times
  --while-loading  counts the seconds from the program's start

  orlax --serve [--port N] [--seed N] [--live | --not-started]

offers the sample match to other programs on this machine, and prints the client configuration that opens it.

A host application names the match and the person's country by ORLAX_SDK_MATCH_ID and ORLAX_SDK_COUNTRY_CODE in the
environment.
)";

struct Arguments {
  std::string scene = "match";
  std::string match;  // empty for the one that the service names
  SampleService::Face face = SampleService::Face::Live;
  double from = 0;
  SampleService::Moment moment = SampleService::Moment::Play;
  bool hasOddNames = false;
  bool isOdd = false;
  bool isTestDevice = false;
  MatchView view = MatchView::Broadcast;
  std::optional<Sport> sport;  // none for tennis
  std::string config;          // empty for the sample
  std::string loading;         // empty for the client's
  int page = 0;
  int width = 1280;
  int height = 720;
  float density = 96;
  std::string capture;
  bool isRead = false;
  CapturePlan plan;
};

/// "match-point" is MatchPoint.
std::optional<SampleService::Moment> MomentNamed(std::string p_text) {
  bool isFirst = true;
  std::string name;
  for (const char letter : p_text) {
    if (letter != '-') name += isFirst ? static_cast<char>(std::toupper(letter)) : letter;
    isFirst = letter == '-';
  }
  return EnumFromName<SampleService::Moment>(name);
}

constexpr std::pair<std::string_view, Sport> s_sports[] = {{"football", Sport::Football},
                                                           {"ice-hockey", Sport::Hockey},
                                                           {"basketball", Sport::Basketball},
                                                           {"american-football", Sport::USFootball}};

bool HasMoment(std::optional<Sport> p_sport, SampleService::Moment p_moment) {
  using enum SampleService::Moment;
  if (p_moment == Play) return true;
  const bool isOfTeams = p_moment >= BeforeMatch;
  if (!p_sport) return !isOfTeams;
  const bool hasPenalties = *p_sport == Sport::Football || *p_sport == Sport::Hockey;
  if (p_moment == Suspension) return *p_sport == Sport::Football;
  return p_moment == Penalties ? hasPenalties : isOfTeams || p_moment == End;
}

/// Raises ArgumentError that names what it can't use.
Arguments Read(int p_count, char** p_texts) {
  Arguments arguments;
  for (int i = 1; i < p_count; ++i) {
    const std::string option = p_texts[i];
    const auto text = [&]() -> std::string {
      if (++i == p_count) throw ArgumentError(option + " needs a value");
      return p_texts[i];
    };
    const auto number = [&](const std::string& p_text, auto& p_value, auto p_least, auto p_most) {
      const auto [end, error] = std::from_chars(p_text.data(), p_text.data() + p_text.size(), p_value);
      const bool isNumber = error == std::errc() && end == p_text.data() + p_text.size();
      if (!isNumber || !(p_value >= p_least && p_value <= p_most)) {
        throw ArgumentError(option + " can't be " + p_texts[i]);
      }
    };
    constexpr double longest = 24 * 60 * 60;
    if (option == "--scene") {
      arguments.scene = text();
    } else if (option == "--view") {
      const std::string value = text();
      std::string name = value;
      if (!name.empty()) name.front() = static_cast<char>(std::toupper(name.front()));
      const auto view = EnumFromName<MatchView>(name);
      if (!view) throw ArgumentError("there is no view named " + value);
      arguments.view = *view;
    } else if (option == "--sport") {
      const std::string name = text();
      const auto sport = std::ranges::find(s_sports, name, &std::pair<std::string_view, Sport>::first);
      if (sport == std::end(s_sports)) throw ArgumentError("there is no sport named " + name);
      arguments.sport = sport->second;
      arguments.match = name;
      arguments.plan.speed = 2;  // so many people are much to be sent
    } else if (option == "--match") {
      arguments.match = text();
    } else if (option == "--live") {
      arguments.face = SampleService::Face::Live;
    } else if (option == "--finished") {
      arguments.face = SampleService::Face::Finished;
    } else if (option == "--not-started") {
      arguments.face = SampleService::Face::NotStarted;
    } else if (option == "--moment") {
      const std::string name = text();
      const auto moment = MomentNamed(name);
      if (!moment) throw ArgumentError("the match has no moment named " + name);
      arguments.moment = *moment;
    } else if (option == "--odd-names") {
      arguments.hasOddNames = true;
    } else if (option == "--odd-service") {
      arguments.isOdd = true;
    } else if (option == "--test-device") {
      arguments.isTestDevice = true;
    } else if (option == "--config") {
      arguments.config = text();
    } else if (option == "--loading") {
      arguments.loading = text();
      if (!OwnLoadingScreens()->Find(arguments.loading)) {
        throw ArgumentError("there is no loading screen named " + arguments.loading);
      }
    } else if (option == "--from") {
      number(text(), arguments.from, 0.0, longest);
      const SampleMatch match;
      const std::int64_t length = (match.End() - match.Start()) / 1000;
      if (arguments.from >= static_cast<double>(length)) {
        throw ArgumentError("the match is over after " + std::to_string(length) + " seconds");
      }
    } else if (option == "--page") {
      number(text(), arguments.page, 0, static_cast<int>(Gallery::Pages().size()) - 1);
    } else if (option == "--capture") {
      arguments.capture = text();
    } else if (option == "--read") {
      arguments.isRead = true;
    } else if (option == "--at") {
      number(text(), arguments.plan.at, 0.0, longest);
    } else if (option == "--tap" || option == "--drag") {
      arguments.plan.gestures.push_back(ReadGesture(text(), option == "--drag"));
    } else if (option == "--while-loading") {
      arguments.plan.whileLoading = true;
    } else if (option == "--density") {
      number(text(), arguments.density, 1.0f, 2000.0f);
    } else if (option == "--size") {
      const std::string size = text();
      const auto cross = size.find('x');
      constexpr int largest = 16'384;  // most devices draw nothing larger
      number(size.substr(0, cross), arguments.width, 1, largest);
      number(cross == std::string::npos ? "" : size.substr(cross + 1), arguments.height, 1, largest);
    } else {
      throw ArgumentError("unknown option " + option + "; see --help");
    }
  }
  if (!HasMoment(arguments.sport, arguments.moment)) {
    throw ArgumentError("this match has no moment named " + std::string(NameOf(arguments.moment)) + "; see --help");
  }
  return arguments;
}

ClientAsset ReadClient(const std::string& p_file) {
  const auto text = Files::ReadText(p_file);
  if (!text) throw ArgumentError("the client configuration " + p_file + " can't be read");
  return ReadRecord<ClientAsset>(ParseJson(*text), Reading::Strict);
}

/// The sample match as the arguments want it. None when they name another service.
std::unique_ptr<SampleService> OpenSample(const Arguments& p_arguments) {
  if (!p_arguments.config.empty()) return nullptr;
  constexpr double delay = 30;  // the live match is shown that much later
  SampleService::Options options;
  options.face = p_arguments.face;
  // The match goes by the application's clock, so that a capture sees it go on as fast as all the rest.
  options.now = [] { return Time::UtcNow(); };
  if (p_arguments.from > 0) options.liveSeconds = p_arguments.from + delay;
  options.moment = p_arguments.moment;
  // Who opens a match that is over sees its summary and not how it ends.
  const bool isBegun = options.moment != SampleService::Moment::Play && options.moment != SampleService::Moment::End;
  if (isBegun) options.viewerDelay = delay;
  options.hasOddNames = p_arguments.hasOddNames;
  options.isOdd = p_arguments.isOdd;
  if (!p_arguments.match.empty()) options.current = p_arguments.match;
  auto service = std::make_unique<SampleService>(std::move(options));
  if (p_arguments.isTestDevice) {
    service->SetField("orlaxConfig/tennis/config/lifeSaverOptions", "otherOptions.isDebugDevice", true);
    service->SetField("orlaxConfig/tennis/config/modules", "showSuccessMainScene", true);
  }
  return service;
}

void OpenScene(const Arguments& p_arguments, const SampleService* p_sample) {
  HostApplication& host = HostApplication::Current();
  for (const char* name : {"ORLAX_SDK_MATCH_ID", "ORLAX_SDK_COUNTRY_CODE"}) {
    if (const char* value = std::getenv(name)) host.LaunchParameters[name] = value;
  }
  if (!p_arguments.match.empty()) host.LaunchParameters["ORLAX_SDK_MATCH_ID"] = p_arguments.match;

  const auto client = std::make_shared<ClientAsset>(
      p_sample ? ReadRecord<ClientAsset>(SampleClientConfiguration(p_sample->Url(), p_sample->Languages()))
               : ReadClient(p_arguments.config));
  if (!p_arguments.loading.empty()) client->AppConfig.LoadingScreen = {true, p_arguments.loading};
  auto recipes = StartScenes(client, p_arguments.view, p_arguments.sport);
  Scenes& scenes = Scenes::Current();
  if (p_arguments.scene == "gallery") {
    // One of its pages opens the match.
    recipes.push_back({"gallery", &Gallery::Build});
    scenes.SetBuildList(std::move(recipes));
    Gallery::Choose(p_arguments.page);
    scenes.Load("gallery");
  } else if (p_arguments.scene == "match") {
    scenes.SetBuildList(std::move(recipes));
    scenes.Load(0);
  } else {
    throw ArgumentError("there is no scene named " + p_arguments.scene);
  }
}

/// Notices when players stand still because the network is slower than a capture.
class MissingFrames : public Referable {
 public:
  bool AreMissing() {
    constexpr std::int64_t usual = 3;  // there are fewer of them than the application has
    const auto players = Builder<TrackingPlayersController>::GetInstance(Instances::Match);
    if (players != _players && players) {
      players->TrackingFrameReceivedEvent.Add(*this, [this](const TrackingFrame&) {
        _steps = 0;
        _hasBegun = true;
      });
      _steps = 0;
      _hasBegun = false;
    }
    _players = players;
    // Hidden players get none.
    return players && ++_steps > usual && (!_hasBegun || players->GetPlayersOnPitchCount() > 0);
  }

 private:
  Ref<TrackingPlayersController> _players;
  std::int64_t _steps = 0;
  bool _hasBegun = false;
};

void Capture(const Arguments& p_arguments) {
  Screen::Current().SetSize(p_arguments.width, p_arguments.height);
  Screen::Current().SetDensity(p_arguments.density);
  std::unique_ptr<SampleService> sample;
  const auto open = [&] {
    sample = OpenSample(p_arguments);
    OpenScene(p_arguments, sample.get());
  };
  const auto isLoading = [&] {
    const auto view = LoadingView::Instance();
    return Scenes::Current().Active().Name() != "gallery" && (!view || view->IsLoading());
  };
  MissingFrames frames;
  const auto isWaiting = [&] {
    const auto& match = TwoTeamsMatchInfosController::Current();
    const auto period = static_cast<float>(match.PeriodId.Value());
    const bool isBreak =
        period > match::MatchInfosModel::PERIOD_ID_LIVE_THRESHOLD || !match.ExceptionalStatus.Value().empty();
    return p_arguments.sport && !isLoading() && frames.AreMissing() && !isBreak;  // nobody is tracked in a break
  };
  Files::Write(p_arguments.capture, RunCapture(p_arguments.plan, open, isLoading, isWaiting).EncodePng());
  if (!p_arguments.isRead) return;
  for (const std::string& line : AccessibilityManager::ReadScreen()) std::puts(line.c_str());
}

void Play(const Arguments& p_arguments) {
  // It plans its match while the graphics library wakes up.
  auto opened = std::async(std::launch::async, [&] { return OpenSample(p_arguments); });
  Screen& screen = Screen::Current();
  screen.OpenWindow("Orlax", p_arguments.width, p_arguments.height);
  Drawing::Current().patience = Drawing::WhilePeopleWatch;
  Drawing::Current().Start();
  const auto sample = opened.get();
  OpenScene(p_arguments, sample.get());
  while (!screen.IsQuitWanted()) FrameLoop::Current().Step();
  screen.FocusChanged.Raise(false);
  for (const Task<> reports = Analytics::Finish(); reports.IsRunning();) FrameLoop::Current().Step();
}

}  // namespace

int main(int p_count, char** p_texts) {
  const auto asksForHelp = [](std::string_view p_text) { return p_text == "--help" || p_text == "-h"; };
  if (std::any_of(p_texts + 1, p_texts + p_count, asksForHelp)) {
    std::fputs(s_help, stdout);
    return 0;
  }
  // The program stands in build/<preset>/bin of its source folder, or beside its assets.
  const auto here = std::filesystem::canonical("/proc/self/exe").parent_path();
  const auto source = here / "../../../assets";
  const auto assets = std::filesystem::exists(source) ? std::filesystem::canonical(source) : here / "assets";
  if (!std::filesystem::exists(assets)) {
    std::fprintf(stderr, "orlax: there is no folder %s, without which nothing can be shown\n", assets.c_str());
    return 1;
  }
  Files::SetAssetFolder(assets);
  if (p_count >= 2 && std::strcmp(p_texts[1], "--serve") == 0) return RunSampleService(p_count - 1, p_texts + 1);
  int result = 0;
  try {
    const Arguments arguments = Read(p_count, p_texts);
    if (arguments.capture.empty() && !arguments.plan.gestures.empty()) {
      throw ArgumentError("--tap and --drag go with --capture");
    }
    if (arguments.capture.empty()) {
      Play(arguments);
    } else {
      Capture(arguments);
    }
  } catch (const std::exception& failure) {
    std::fprintf(stderr, "orlax: %s\n", failure.what());
    result = 1;
  }
  ResetProcessWideState();
  Workers::Finish();  // what still runs uses static objects, which end after this
  return result;
}
