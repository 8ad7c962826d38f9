#pragma once

#include <string>

#include "engine/loop/Task.h"
#include "engine/scene/Component.h"

namespace orlax {

// Bases of the steps that the splash takes before there is a match. A step that fails raises an error; these here
// succeed at once. The splash cancels a step that it no longer waits for, and calls `ResetBeforeRetry` before it takes
// it again. What a step gives back stands in the log.

class LoadingDatabaseController : public Component {
 public:
  virtual Task<std::string> InitDatabase() { co_return std::string(); }
  virtual Task<> LoadRemoteConfig() { co_return; }
  virtual void ResetBeforeRetry() {}
};

/// What the remote configuration sets up.
class PostLoadingDatabaseController : public Component {
 public:
  virtual void OnRemoteConfigReady() {}
};

class LoadingTranslationsController : public Component {
 public:
  /// The texts that came with the application, until there are newer ones.
  virtual void LoadStreamingAssetsTranslations() {}
  virtual Task<std::string> LoadTranslations() { co_return std::string(); }
};

/// Finds the matches to choose from.
class LoadingMatchesController : public Component {
 public:
  virtual Task<std::string> GetMatches() { co_return std::string(); }
  virtual void ResetBeforeRetry() {}
};

}  // namespace orlax
