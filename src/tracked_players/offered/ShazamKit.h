#pragma once

#include <functional>
#include <mutex>
#include <string>
#include <vector>

#include "engine/core/Event.h"
#include "foundation/QuillmarSingleton.h"

// How a device that recognises the broadcast by its sound tells where in the match it is. The recognition itself is the
// device's; what it reports comes in here.

namespace orlax {

struct ShazamKitConfig {
  std::string catalogUrl;
  int catalogUpdateInterval = 0;
};

struct ShazamKitMatchResult {
  std::string sourceID;       // the entry of the catalogue
  double matchTimestamp = 0;  // the place in it
};

/// Base of a device's recognition.
class ShazamKitManager {
 public:
  virtual ~ShazamKitManager() = default;

  Event<const ShazamKitMatchResult&> OnMatchEvent;
  Event<const std::string&, const std::string&> OnErrorEvent;
  Event<const std::string&, const std::string&> OnNoMatchEvent;
};

/// What a device calls on a thread of its own. Its listeners run on that thread.
class ShazamKitCallback final {
 public:
  /// The first text is the result, or the address; the second what went wrong there.
  using Listener = std::function<void(const std::string&, const std::string&)>;
  enum class Report { Match, NoMatch, Error };

  void Add(Report p_report, Listener p_listener);

  void onMatch(const std::string& p_result) const { Tell(Report::Match, p_result, {}); }
  void onNoMatch(const std::string& p_url, const std::string& p_data) const { Tell(Report::NoMatch, p_url, p_data); }
  void onError(const std::string& p_url, const std::string& p_error) const { Tell(Report::Error, p_url, p_error); }

 private:
  void Tell(Report p_report, const std::string& p_first, const std::string& p_second) const;

  mutable std::mutex _lock;
  std::vector<std::pair<Report, Listener>> _listeners;
};

/// Takes a device's messages on the main thread.
class ShazamKitEventReceiver final : public QuillmarSingleton<ShazamKitEventReceiver> {
 public:
  Event<const std::string&> OnShazamMatchFound, OnShazamFailed, OnShazamLogInfo;

  void ShazamKitMatchFound(const std::string& p_matchResult) { OnShazamMatchFound.Raise(p_matchResult); }
  void ShazamKitFailed(const std::string& p_error) { OnShazamFailed.Raise(p_error); }
  void ShazamKitLogInfo(const std::string& p_info) { OnShazamLogInfo.Raise(p_info); }
};

}  // namespace orlax
