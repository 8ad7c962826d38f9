/*
 * Turns the command line into Arguments in two passes. Read looks each text up in the table
 * s_switches and lets that entry's function write its value, which Given reads and checks. Check
 * then judges the switches together, when all are known, so that its rules don't depend on their
 * order. Whatever can't be used ends in an ArgumentError that names the switch and, for a bad
 * value, what it accepts. What a switch has to do with, its Use, decides most of what it may stand
 * beside.
 */
#include "app/Arguments.h"

#include <algorithm>
#include <cctype>
#include <sstream>
#include <string_view>
#include <utility>
#include <vector>

#include "app_shell/LoadingScreenTemplatesAsset.h"
#include "court/PitchData.h"
#include "engine/core/Error.h"
#include "engine/core/Number.h"
#include "gallery/Gallery.h"
#include "sample_match/SampleMatch.h"
#include "screens/LoadingScreens.h"

namespace orlax {

namespace {

using Face = SampleService::Face;
using Moment = SampleService::Moment;

// A day in seconds, the most that --from and --at accept.
constexpr double s_longest = 24 * 60 * 60;
constexpr double s_delay = 30;  // seconds that the live match is shown later

// --- Values

/// "MatchPoint" is match-point here.
std::string AsWords(std::string_view p_name) {
  std::string words;
  for (const char letter : p_name) {
    // Each capital but the first gets a hyphen before it, so two capitals in a row are parted as
    // well.
    if (std::isupper(letter) && !words.empty()) words += '-';
    words += static_cast<char>(std::tolower(letter));
  }
  return words;
}

/// A switch with the text that follows it.
struct Given {
  // Points into the texts of the command line, which outlive it.
  std::string_view name;
  std::string text;

  [[noreturn]] void Refuse(const std::string& p_expected) const {
    throw ArgumentError(std::string(name) + " can't be " + text + ", only " + p_expected);
  }
  // Needs at least one name. Three of them read as "a, b or c".
  [[noreturn]] void Refuse(const std::vector<std::string>& p_expected) const {
    std::string all = p_expected.front();
    for (std::size_t i = 1; i < p_expected.size(); ++i) {
      // Only the last name is joined with "or"; i + 1 equals the size there.
      all += (i + 1 == p_expected.size() ? " or " : ", ") + p_expected[i];
    }
    Refuse(all);
  }

  // Both limits are allowed values. The value and its limits share one type, so a call has to
  // write 1.0f for a float and 0u for an unsigned field. When the text is refused, the field keeps
  // what it had.
  template <class Number>
  void ReadNumber(Number& p_value, Number p_least, Number p_most) const {
    const auto number = NumberFromText<Number>(text);
    // Asks whether the number lies inside and negates that, instead of asking whether it lies
    // outside: every comparison with NaN is false, so NaN is refused too.
    if (!number || !(*number >= p_least && *number <= p_most)) {
      std::ostringstream range;
      range << "a number from " << p_least << " to " << p_most;
      Refuse(range.str());
    }
    p_value = *number;
  }
  // Compares the text with the names of the enumerators as AsWords writes them, so a new
  // enumerator can be given without any change here. The names collect on the way, and when none
  // fits, the list for the message is already complete.
  template <class Choice>
  Choice ReadName() const {
    std::vector<std::string> names;
    for (const auto& [value, name] : EnumNamesOf(Choice())) {
      names.push_back(AsWords(name));
      if (names.back() == text) return value;
    }
    Refuse(names);
  }
};

void ReadSize(Arguments& p_arguments, const Given& p_given) {
  const std::string_view text = p_given.text;
  const auto cross = text.find('x');
  const auto read = [&](std::string_view p_side) {
    const auto pixels = NumberFromText<int>(p_side);
    // The message below has this number as text, so both change together.
    constexpr int largest = 16'384;  // most devices draw nothing larger
    if (!pixels || *pixels < 1 || *pixels > largest) p_given.Refuse("two numbers from 1 to 16384, as 1280x720");
    return *pixels;
  };
  // In 1280x720 the x is at 4: the width is the four characters before it, the height what begins
  // at 5. Without an x, find gives npos and the whole text is read as the width.
  p_arguments.width = read(text.substr(0, cross));
  p_arguments.height = read(cross == text.npos ? "" : text.substr(cross + 1));
}

void ReadFrom(Arguments& p_arguments, const Given& p_given) {
  double from = 0;
  p_given.ReadNumber(from, 0.0, s_longest);
  p_arguments.sample.face = Face::Live;
  // The viewer sees the live match 30 seconds late, so the service has to be that much further:
  // --from 60 sets 90. Check allows for the same 30 seconds when it looks for the end of the
  // match.
  p_arguments.sample.liveSeconds = from + s_delay;
}

// Every moment makes the match live. match-point also sets a viewerDelay of 30 seconds, while end
// leaves that as it was.
void ReadMoment(Arguments& p_arguments, const Given& p_given) {
  SampleService::Options& sample = p_arguments.sample;
  sample.face = Face::Live;
  sample.moment = p_given.ReadName<Moment>();
  // Who opens a match that is over sees its summary and not how it ends.
  if (sample.moment != Moment::Play && sample.moment != Moment::End) sample.viewerDelay = s_delay;
}

// Gives null for a name that isn't there. Check also uses it, to notice a sport's id that was
// given as --match.
const std::pair<std::string_view, Sport>* FindSport(std::string_view p_name) {
  const auto sport = std::ranges::find(TeamSportIds, p_name, &std::pair<std::string_view, Sport>::first);
  return sport == std::end(TeamSportIds) ? nullptr : sport;
}

// Sets the match to the sport's id as well, which Read then passes on to the sample service.
void ReadSport(Arguments& p_arguments, const Given& p_given) {
  const auto* sport = FindSport(p_given.text);
  if (!sport) {
    std::vector<std::string> ids;
    for (const auto& [id, known] : TeamSportIds) ids.emplace_back(id);
    p_given.Refuse(ids);
  }
  p_arguments.sport = sport->second;
  p_arguments.match = p_given.text;
  // RunCapture divides its sleep by this, so 2 gives the network half of each frame's time.
  p_arguments.plan.speed = 2;  // so many people are much to be sent
}

// Which screens there are depends on the sport that has been read so far: with no --sport before
// this switch, the names are looked up among those of tennis.
void ReadLoading(Arguments& p_arguments, const Given& p_given) {
  const auto screens = OwnLoadingScreens(p_arguments.sport.value_or(Sport::Tennis));
  if (!screens->Find(p_given.text)) {
    std::vector<std::string> modes;
    for (const auto& screen : screens->LoadingScreensInfoList) modes.push_back(screen.Mode);
    p_given.Refuse(modes);
  }
  p_arguments.loading = p_given.text;
}

// --- Switches

enum class Use { Sample, Screen, Picture, Service };

// One entry is all that Read knows of a switch. hasValue decides whether the next text belongs to
// it. take is a plain function pointer, so its lambdas can't capture anything and work on the
// Arguments they are given.
struct Switch {
  std::string_view name;
  Use use;  // what it has to do with
  bool hasValue;
  void (*take)(Arguments& p_arguments, const Given& p_given);
};

// A new switch needs an entry here and a line in Arguments::Help. If it shuts out others of the
// same use, it belongs in s_alternatives too.
constexpr Switch s_switches[] = {
    {"--live", Use::Sample, false, [](Arguments& p_to, const Given&) { p_to.sample.face = Face::Live; }},
    {"--finished", Use::Sample, false, [](Arguments& p_to, const Given&) { p_to.sample.face = Face::Finished; }},
    {"--not-started", Use::Sample, false, [](Arguments& p_to, const Given&) { p_to.sample.face = Face::NotStarted; }},
    {"--from", Use::Sample, true, &ReadFrom},
    {"--moment", Use::Sample, true, &ReadMoment},
    {"--odd-names", Use::Sample, false, [](Arguments& p_to, const Given&) { p_to.sample.hasOddNames = true; }},
    {"--odd-service", Use::Sample, false, [](Arguments& p_to, const Given&) { p_to.sample.isOdd = true; }},
    {"--damage", Use::Sample, true,
     [](Arguments& p_to, const Given& p_given) { p_to.sample.damage = p_given.ReadName<SampleService::Damage>(); }},
    {"--line", Use::Sample, true,
     [](Arguments& p_to, const Given& p_given) {
       // A slow line takes real seconds, so a capture has to follow the real clock as well.
       p_given.ReadNumber(p_to.sample.kilobitsPerSecond, 1.0, 1e6);
       p_to.plan.isRealTime = true;
     }},
    {"--test-device", Use::Sample, false, [](Arguments& p_to, const Given&) { p_to.sample.isTestDevice = true; }},
    {"--match", Use::Screen, true, [](Arguments& p_to, const Given& p_given) { p_to.match = p_given.text; }},
    {"--sport", Use::Screen, true, &ReadSport},
    {"--view", Use::Screen, true,
     [](Arguments& p_to, const Given& p_given) { p_to.view = p_given.ReadName<MatchView>(); }},
    {"--config", Use::Screen, true,
     [](Arguments& p_to, const Given& p_given) {
       p_to.config = p_given.text;
       p_to.plan.isRealTime = true;
     }},
    {"--loading", Use::Screen, true, &ReadLoading},
    {"--scene", Use::Screen, true,
     [](Arguments& p_to, const Given& p_given) {
       if (p_given.text != "gallery" && p_given.text != "match") p_given.Refuse("gallery or match");
       p_to.scene = p_given.text;
     }},
    {"--page", Use::Screen, true,
     [](Arguments& p_to, const Given& p_given) {
       // The limit is a size_t and the page an int; the cast gives ReadNumber its one type.
       p_given.ReadNumber(p_to.page, 1, static_cast<int>(Gallery::Pages().size()));
     }},
    {"--size", Use::Screen, true, &ReadSize},
    {"--capture", Use::Screen, true, [](Arguments& p_to, const Given& p_given) { p_to.capture = p_given.text; }},
    {"--density", Use::Picture, true,
     [](Arguments& p_to, const Given& p_given) { p_given.ReadNumber(p_to.density, 1.0f, 2000.0f); }},
    {"--read", Use::Picture, false, [](Arguments& p_to, const Given&) { p_to.isRead = true; }},
    {"--at", Use::Picture, true,
     [](Arguments& p_to, const Given& p_given) { p_given.ReadNumber(p_to.plan.at, 0.0, s_longest); }},
    {"--tap", Use::Picture, true,
     [](Arguments& p_to, const Given& p_given) { p_to.plan.gestures.push_back(ReadGesture(p_given.text, false)); }},
    {"--drag", Use::Picture, true,
     [](Arguments& p_to, const Given& p_given) { p_to.plan.gestures.push_back(ReadGesture(p_given.text, true)); }},
    {"--while-loading", Use::Picture, false, [](Arguments& p_to, const Given&) { p_to.plan.whileLoading = true; }},
    {"--serve", Use::Service, false, [](Arguments& p_to, const Given&) { p_to.isService = true; }},
    {"--port", Use::Service, true,
     [](Arguments& p_to, const Given& p_given) { p_given.ReadNumber(p_to.sample.port, 0, 65'535); }},
    {"--seed", Use::Service, true,
     [](Arguments& p_to, const Given& p_given) { p_given.ReadNumber(p_to.sample.seed, 0u, ~0u); }},
};

// --- What goes together

/// Of each line, only one can be given: the others would do nothing.
const std::vector<std::string_view> s_alternatives[] = {{"--live", "--finished", "--not-started"},
                                                        {"--from", "--moment", "--finished", "--not-started"},
                                                        {"--sport", "--match"},
                                                        {"--sport", "--view"}};

// Relies on the order of the enumerators: those up to BeforeMatch are for tennis, which has no
// sport here, and those from BeforeMatch on for team sports. Suspension and End lie outside that
// rule for teams, and Penalties narrows it: with Hockey it is true, with Basketball false. A new
// enumerator in the wrong place would be offered for the wrong sport.
bool HasMoment(std::optional<Sport> p_sport, Moment p_moment) {
  using enum SampleService::Moment;
  if (p_moment == Play) return true;
  const bool isOfTeams = p_moment >= BeforeMatch;
  if (!p_sport) return p_moment <= BeforeMatch;
  const bool hasPenalties = *p_sport == Sport::Football || *p_sport == Sport::Hockey;
  if (p_moment == Suspension) return *p_sport == Sport::Football;
  return p_moment == Penalties ? hasPenalties : isOfTeams || p_moment == End;
}

// Needs the switches in the order they were given, since messages name the first that fits. It
// throws at the first rule that is broken and changes nothing.
void Check(const Arguments& p_arguments, const std::vector<const Switch*>& p_given) {
  // Gives the name of the first switch that fits, or an empty text for none. need and refuse do
  // nothing with an empty one, so their callers needn't ask first.
  const auto find = [&](const auto& p_isMeant) {
    const auto found = std::ranges::find_if(p_given, p_isMeant);
    return found == p_given.end() ? std::string() : std::string((*found)->name);
  };
  const auto findUse = [&](Use p_use) { return find([&](const Switch* p_one) { return p_one->use == p_use; }); };
  const auto has = [&](std::string_view p_name) {
    return !find([&](const Switch* p_one) { return p_one->name == p_name; }).empty();
  };
  const auto need = [&](const std::string& p_given, const char* p_other) {
    if (!p_given.empty() && !has(p_other)) throw ArgumentError(p_given + " goes with " + p_other);
  };
  const auto refuse = [](const std::string& p_one, const std::string& p_other) {
    if (!p_one.empty() && !p_other.empty()) throw ArgumentError(p_one + " does nothing beside " + p_other);
  };

  for (const auto& alternatives : s_alternatives) {
    std::string first;
    for (const Switch* one : p_given) {
      // The same switch twice is no conflict; its later value has already replaced the earlier
      // one. With --live --finished, first is --live when --finished comes, and the message says
      // that --finished does nothing beside --live.
      if (!std::ranges::count(alternatives, one->name) || one->name == first) continue;
      refuse(std::string(one->name), first);
      first = one->name;
    }
  }
  // Only the other service tells of more than a minute of another sport.
  const bool isWhole = has("--odd-service");
  for (const char* name : {"--live", "--finished", "--not-started", "--from"}) {
    // With --odd-service, --live, --finished and --from may stand beside --sport, but
    // --not-started still may not. The string_view makes this compare the text, where two char
    // pointers would compare addresses.
    if (has("--sport") && has(name) && !(isWhole && name != std::string_view("--not-started"))) refuse(name, "--sport");
  }
  if (p_arguments.isService) {
    // What belongs to the screen is refused for a service, and what belongs to the service is
    // refused without --serve.
    refuse(findUse(Use::Screen), "--serve");
  } else {
    need(findUse(Use::Service), "--serve");
  }
  // As --capture itself belongs to the screen, no switch for pictures gets through together with
  // --serve, whether --capture is given or not.
  need(findUse(Use::Picture), "--capture");
  if (p_arguments.scene != "gallery") need(has("--page") ? "--page" : "", "--scene");
  if (!p_arguments.config.empty()) {
    refuse(findUse(Use::Sample), "--config");
    // The rules below are about the sample match, which --config replaces.
    return;
  }

  if (has("--from") && !p_arguments.sport) {
    const auto event = p_arguments.sample.isOdd ? SampleMatch::Event::FiveSets : SampleMatch::Event::Men;
    const SampleMatch tennis(1, SampleMatch::DefaultStart, event);
    const std::int64_t length = (tennis.End() - tennis.Start()) / 1000;
    // Both sides include the delay. For a match of 7200 seconds, --from 7199 passes and --from
    // 7200 is refused.
    if (p_arguments.sample.liveSeconds >= static_cast<double>(length) + s_delay) {
      throw ArgumentError("the match is over after " + std::to_string(length) + " seconds");
    }
  }

  const std::string& match = p_arguments.match;
  if (!p_arguments.sport && FindSport(match)) throw ArgumentError("that match is opened by --sport " + match);
  // Only the match that opens by itself and "final" can be set to a state or a time, so --match
  // womens --live is refused.
  if (!match.empty() && match != "final" && !p_arguments.sport) {
    for (const char* name : {"--live", "--finished", "--not-started", "--from"})
      refuse(has(name) ? name : "", "--match " + match);
  }
  if (!HasMoment(p_arguments.sport, p_arguments.sample.moment)) {
    throw ArgumentError("this match has no such moment: " + std::string(NameOf(p_arguments.sample.moment)) +
                        "; see --help");
  }
}

}  // namespace

Arguments Arguments::Read(int p_count, char** p_texts) {
  Arguments arguments;
  // Looked for ahead of the others because the state at the start depends on it. Were it set when
  // --serve is reached, it would overwrite a --live that stands before it. The first text is the
  // program's name, so p_count has to be at least 1.
  const bool isService =
      std::any_of(p_texts + 1, p_texts + p_count, [](std::string_view p_text) { return p_text == "--serve"; });
  arguments.sample.face = isService ? Face::Finished : Face::Live;
  std::vector<const Switch*> all;
  for (int i = 1; i < p_count; ++i) {
    const std::string_view name = p_texts[i];
    const auto known = std::ranges::find(s_switches, name, &Switch::name);
    if (known == std::end(s_switches)) throw ArgumentError("unknown option " + std::string(name) + "; see --help");
    Given given{name, {}};
    if (known->hasValue) {
      // Takes the next text whatever it looks like, even one that begins with two hyphens.
      if (++i == p_count) throw ArgumentError(std::string(name) + " needs a value");
      given.text = p_texts[i];
    }
    known->take(arguments, given);
    all.push_back(known);
  }
  // Comes after the loop, as a rule may concern a switch that stands further on.
  Check(arguments, all);
  if (!arguments.match.empty()) arguments.sample.current = arguments.match;
  return arguments;
}

}  // namespace orlax
