/*
 * Turns match documents into flags that tell whether a match may be entered and which videos it
 * offers. A received document replaces the stored one and goes through Evaluate, which takes the
 * flags from the document's status word if there is one and a handler to read it, and otherwise
 * from rules on blocking, videos, kickoff and end. The rules build on the previous flags, so the
 * order of documents matters. While kickoff is still too far off, a wait runs Evaluate again at
 * the opening time.
 */
#include "match_data/receivers/MatchAccessibilityReceiver.h"

#include <algorithm>
#include <utility>

#include "engine/loop/Clock.h"
#include "engine/loop/Waits.h"
#include "match_data/DatabaseUtils.h"
#include "match_data/Viewer.h"

namespace orlax {

namespace {

constexpr int s_preGame = match::MatchInfosModel::PERIOD_ID_PRE_GAME;
constexpr int s_fullTime = match::MatchInfosModel::PERIOD_ID_FULL_TIME;
// In milliseconds, like the time differences below; only WaitForOpening takes seconds.
constexpr std::int64_t s_minute = 60'000;
constexpr std::int64_t s_day = 24 * 60 * s_minute;

}  // namespace

MatchAccessibilityReceiver::MatchAccessibilityReceiver(const orlax::MatchConfig& p_match,
                                                       const AppAccessOptions& p_options, AdditionalInfos p_infos)
    : _match(p_match), _options(p_options), _infos(std::move(p_infos)) {}

void MatchAccessibilityReceiver::Start() {
  const Ref<MatchAccessibilityReceiver> self(*this);  // the first answer may end it
  Listening listening =
      Listen<DataDocument>("matchInfosStatic", {*this, &MatchAccessibilityReceiver::OnReceived}, {.match = _match});
  // If the first answer has destroyed this object, _listening is gone too, and the new
  // subscription stays with the local variable, which ends with the call.
  if (self) _listening = std::move(listening);
}

void MatchAccessibilityReceiver::OnReceived(const Received<DataDocument>& p_document) {
  // An answer without a document leaves the last one and its flags standing.
  if (!p_document) return;
  _document = *p_document;
  Evaluate();
}

// Runs for each document and again when the wait for the opening ends. A document without an
// accessibility record leaves the flags alone but still makes the receiver ready.
void MatchAccessibilityReceiver::Evaluate() {
  // The new document may name another kickoff, so the old wait goes; IsTooEarly starts a fresh one
  // if it is still needed.
  std::exchange(_waitForOpening, {}).Cancel();
  const auto accessibility = _document.TryGetClassValue<match::Accessibility>("accessibility");
  bool hasChanged = false;
  if (accessibility) {
    const auto videos = accessibility->videosAvailable.find(_infos.ContextName);
    if (videos != accessibility->videosAvailable.end()) _videos = videos->second;
    // The word is compared as well as the flags, since two words can have the same flags, as
    // "replay-upcoming" and "replay-only" do in the default handler, and listeners hear of that
    // change too.
    const auto wordBefore = _matchStatus;
    const auto statusBefore = _status;
    _status = accessibility->status && _infos.StatusHandler ? FromWord(*accessibility) : FromRules(*accessibility);
    hasChanged = _status != statusBefore || _matchStatus != wordBefore;
  }
  const Ref<MatchAccessibilityReceiver> self(*this);  // listeners may end it
  // At the first document IsReady() is still false during this call; it turns true just before
  // EverythingReadyEvent is raised.
  if (hasChanged) AccessibilityChangedEvent.Raise(*this);
  if (self && !std::exchange(_isReady, true)) EverythingReadyEvent.Raise();
}

// Looks for this context's word, then for the one under "default". An unchanged word gives back
// the present flags without asking the handler. A new one replaces them all, so nothing carries
// over from FromRules, and _options play no part.
MatchStatusResult MatchAccessibilityReceiver::FromWord(const match::Accessibility& p_accessibility) {
  auto word = p_accessibility.status->find(_infos.ContextName);
  if (word == p_accessibility.status->end()) word = p_accessibility.status->find("default");
  const auto status = word == p_accessibility.status->end() ? std::nullopt : std::optional(word->second);
  if (status == _matchStatus) return _status;
  _matchStatus = status;
  _isTrackingAvailable = true;
  // Gets here without a word only when an earlier one has vanished from the document.
  return _infos.StatusHandler->HandleStatus(status.value_or(""));
}

// Starts from the present flags, because too early and too late depend on what they were. A
// blocked match returns at once, with its other flags as they were and no wait started; a
// forbidden one goes through all the steps.
MatchStatusResult MatchAccessibilityReceiver::FromRules(const match::Accessibility& p_accessibility) {
  MatchStatusResult status = _status;
  status.IsMatchBlocked = p_accessibility.accessBlocked && !_options.overrideMatchBlockedOK;
  status.IsMatchForbidden = p_accessibility.accessForbidden && !_options.overrideMatchForbiddenOK;
  if (status.IsMatchBlocked) return status;

  if (!p_accessibility.videos.empty()) {
    const auto& videos = p_accessibility.videos;
    const Viewer viewer = CurrentViewer();
    auto video = std::ranges::find_if(videos, [&](const match::VideoAccessibility& p_video) {
      return _infos.GetAccessibilityFromCountryCode ? p_video.countryCode == viewer.countryCode
                                                    : p_video.language == viewer.language;
    });
    // Nothing for the viewer's country or language: the video marked as default stands in, and
    // failing that a default-constructed offer.
    if (video == videos.end()) video = std::ranges::find(videos, true, &match::VideoAccessibility::isDefault);
    const auto offer = video == videos.end() ? match::VideoAccessibility() : *video;
    ApplyVideos(status, offer.liveAvailable, offer.catchUpAvailable, offer.catalogAvailable);
  }
  // Comes second, so this list decides when a document has both: ApplyVideos overwrites all the
  // flags it deals with.
  if (!p_accessibility.videosAvailable.empty()) {
    const auto videos = _videos.value_or(match::VideoTypeAvailable());
    ApplyVideos(status, !videos.liveAvailable.empty(), !videos.catchUpAvailable.empty(),
                !videos.catalogAvailable.empty());
  }
  // A match that has opened stays open, and one that has closed stays closed.
  status.IsMatchTooEarly = status.IsMatchTooEarly && IsTooEarly(p_accessibility);
  status.IsMatchTooLate = status.IsMatchTooLate || IsTooLate();
  _isTrackingAvailable = true;
  return status;
}

// An override counts as the video being there, so it also ends the waiting for it. Waiting is
// worked out for the Video and Shazam types; otherwise both waiting flags become false.
void MatchAccessibilityReceiver::ApplyVideos(MatchStatusResult& p_status, bool p_live, bool p_catchup,
                                             bool p_catalog) const {
  const bool live = p_live || _options.overrideLiveVideoOK;
  const bool catchup = p_catchup || _options.overrideCatchupVideoOK;
  const bool catalog = p_catalog || _options.overrideCatalogOK;
  const int period = _document.GetValueOrSetDefault<int>("period.id");
  bool waitsForLive = false;
  bool waitsForCatchup = false;
  if (_infos.AppType == AppType::Video && !live && !catchup) {
    const auto kickoff = _document.TryGetTimestamp("kickoff.timestamp");
    waitsForLive = period == s_preGame;
    // Whole days are counted: 47 hours after kickoff give 1 and still wait, 48 hours give 2 and
    // don't. An unknown kickoff means no waiting.
    waitsForCatchup = period == s_fullTime && kickoff && (Time::UtcNow() - kickoff->ToMilliseconds()) / s_day < 2;
  } else if (_infos.AppType == AppType::Shazam && !catalog) {
    waitsForLive = period == s_preGame;
  }
  p_status.IsLiveVideoOn = p_status.IsLiveAvailable = live;
  p_status.IsCatchupVideoOn = p_status.IsCatchupAvailable = catchup;
  p_status.IsCatalogAvailable = catalog;
  p_status.IsWaitingForLive = waitsForLive && !_options.overrideWaitingForLiveOK;
  p_status.IsWaitingForCatchup = waitsForCatchup && !_options.overrideWaitingForCatchupOK;
}

// Called only while the match still counts as too early, so one that has opened starts no further
// wait. Without lineups it stays shut with no wait either, and the next document decides.
bool MatchAccessibilityReceiver::IsTooEarly(const match::Accessibility& p_accessibility) {
  if (_options.overrideTooEarlyOK) return false;
  if (!p_accessibility.lineupsAvailable) return true;
  // One that is missing, as in tennis, or that can't be read counts as now, and the match opens.
  const std::string kickoff = _document.GetValueOrSetDefault<std::string>("kickoff.dateTime");
  const std::int64_t left = DatabaseUtils::GetDateTime(kickoff) - Time::UtcNow();
  // With kickoff 90 minutes away and a lead of 60, left is 5,400,000 and untilOpening 1,800,000,
  // which makes a wait of 1800 seconds before the margin. From kickoff on the match is open,
  // whatever the lead.
  const std::int64_t untilOpening = left - _options.nbMinutesBeforeOpeningMatch * s_minute;
  if (left <= 0 || untilOpening <= 0) return false;
  _waitForOpening = WaitForOpening(static_cast<double>(untilOpening) / 1000);
  return true;
}

// Goes by the minutes since the end, and at full time only: with a setting of 120, 121 minutes are
// too late and exactly 120 are not. A negative setting turns the check off.
bool MatchAccessibilityReceiver::IsTooLate() const {
  if (_options.overrideTooLateOK || _options.nbMinutesBeforeClosingMatch < 0) return false;
  if (_document.GetValueOrSetDefault<int>("period.id") != s_fullTime) return false;
  const std::int64_t end = _document.GetTimestampOrSetDefault("end.timestamp").ToMilliseconds();
  return Time::UtcNow() - end > _options.nbMinutesBeforeClosingMatch * s_minute;
}

Task<> MatchAccessibilityReceiver::WaitForOpening(double p_seconds) {
  constexpr double margin = 10;  // not a moment too early
  co_await RealSeconds(p_seconds + margin);
  // Emptied first, so that the Cancel at the start of Evaluate doesn't hit the wait that is
  // calling it.
  _waitForOpening = {};
  Evaluate();
}

// Two labels differ from their getters: IsMatchLive prints IsLiveAvailable() and IsMatchCatchup
// prints IsCatchupAvailable(). A missing word is printed as "null".
std::string MatchAccessibilityReceiver::ToLog() const {
  const std::pair<const char*, bool> values[] = {{"IsMatchBlocked", IsMatchBlocked()},
                                                 {"IsMatchForbidden", IsMatchForbidden()},
                                                 {"IsMatchTooEarly", IsMatchTooEarly()},
                                                 {"IsMatchTooLate", IsMatchTooLate()},
                                                 {"IsLiveVideoOn", IsLiveVideoOn()},
                                                 {"IsCatchupVideoOn", IsCatchupVideoOn()},
                                                 {"IsCatalogAvailable", IsCatalogAvailable()},
                                                 {"IsWaitingForCatchup", IsWaitingForCatchup()},
                                                 {"IsWaitingForLive", IsWaitingForLive()},
                                                 {"IsMatchLive", IsLiveAvailable()},
                                                 {"IsMatchCatchup", IsCatchupAvailable()},
                                                 {"IsTrackingOnly", IsTrackingOnly()},
                                                 {"IsReady", IsReady()},
                                                 {"IsTrackingAvailable", IsTrackingAvailable()}};
  std::string line;
  for (const auto& [name, value] : values) line += std::string(name) + " : " + (value ? "True" : "False") + "; ";
  return line + "MatchStatus : " + _matchStatus.value_or("null");
}

}  // namespace orlax
