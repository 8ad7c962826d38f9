#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/core/Event.h"
#include "match_data/Listening.h"
#include "match_data/models/AccessibilityModels.h"
#include "match_data/models/MatchInfosModels.h"
#include "match_data/receivers/MatchStatusHandler.h"

namespace orlax {

enum class AppType { Video = 0, Shazam = 1, Other = 2 };

/// Whether a person may enter a match, and what there is to see. Follows the match document; see
/// `MatchAccessibilityReceiverController`, which makes these. Until the first document it is blocked, forbidden and too
/// early.
class MatchAccessibilityReceiver final : public Referable {
 public:
  struct AdditionalInfos {
    std::string ContextName = "default";  // whose word and videos of the document count
    orlax::AppType AppType = AppType::Video;
    bool GetAccessibilityFromCountryCode = false;  // videos go by the viewer's country, not by the language
    std::shared_ptr<const IMatchStatusHandler> StatusHandler = {};
  };

  MatchAccessibilityReceiver(const MatchConfig& p_match, const AppAccessOptions& p_options, AdditionalInfos p_infos);
  /// Everything may be called back within the call, when the document is known already.
  void Start();

  /// After every change of what is below.
  Event<MatchAccessibilityReceiver&> AccessibilityChangedEvent;
  /// Once, after the first document.
  Event<> EverythingReadyEvent;

  bool IsReady() const { return _isReady; }
  bool IsMatchBlocked() const { return _status.IsMatchBlocked; }
  bool IsMatchForbidden() const { return _status.IsMatchForbidden; }
  bool IsMatchTooEarly() const { return _status.IsMatchTooEarly; }
  bool IsMatchTooLate() const { return _status.IsMatchTooLate; }
  bool IsLiveAvailable() const { return _status.IsLiveAvailable; }
  bool IsCatchupAvailable() const { return _status.IsCatchupAvailable; }
  bool IsLiveVideoOn() const { return _status.IsLiveVideoOn; }
  bool IsCatchupVideoOn() const { return _status.IsCatchupVideoOn; }
  bool IsCatalogAvailable() const { return _status.IsCatalogAvailable; }
  bool IsWaitingForCatchup() const { return _status.IsWaitingForCatchup; }
  bool IsWaitingForLive() const { return _status.IsWaitingForLive; }
  bool IsTrackingOnly() const { return _status.IsTrackingOnly; }
  bool IsTrackingAvailable() const { return _isTrackingAvailable; }
  /// The videos of this context; none when the document lists none.
  const std::optional<match::VideoTypeAvailable>& VideoTypeAvailable() const { return _videos; }
  /// The document's word for all this, if it has one.
  const std::optional<std::string>& MatchStatus() const { return _matchStatus; }
  const orlax::MatchConfig& MatchConfig() const { return _match; }

  /// All of it in one line.
  std::string ToLog() const;

 private:
  void OnReceived(const Received<DataDocument>& p_document);
  void Evaluate();
  /// The word's meaning; what we have when it is the same word as before.
  MatchStatusResult FromWord(const match::Accessibility& p_accessibility);
  /// The rules for documents without such a word.
  MatchStatusResult FromRules(const match::Accessibility& p_accessibility);
  void ApplyVideos(MatchStatusResult& p_status, bool p_live, bool p_catchup, bool p_catalog) const;
  /// Starts the wait for the opening when that is known.
  bool IsTooEarly(const match::Accessibility& p_accessibility);
  bool IsTooLate() const;
  Task<> WaitForOpening(double p_seconds);

  orlax::MatchConfig _match;
  AppAccessOptions _options;
  AdditionalInfos _infos;
  DataDocument _document;  // the newest one
  MatchStatusResult _status{.IsMatchBlocked = true, .IsMatchForbidden = true, .IsMatchTooEarly = true};
  bool _isTrackingAvailable = false;
  bool _isReady = false;
  std::optional<match::VideoTypeAvailable> _videos;
  std::optional<std::string> _matchStatus;
  Task<> _waitForOpening;
  Listening _listening;
};

}  // namespace orlax
